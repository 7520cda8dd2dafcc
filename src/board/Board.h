// The board of the running stage; each play has a new one. After each move it settles pass by pass: matches, hits,
// breaks, falls. It knows nothing about screens: a stage reacts through the hooks below, and the HUD is reached through
// BoardHud.
#pragma once
#include "board/BoardHud.h"
#include "board/chips/ChipEventSet.h"
#include "board/Directions.h"
#include "board/Hold.h"
#include "board/moves/SwapPair.h"
#include "engine/scene/Component.h"
#include "tables/IngameSpecialChipMatch.h"
#include <map>

class AreaInfoManager;
class BoardIntroSequence;
class BoardShuffler;
class BoardWaveEffect;
class Chip;
class ChipEventQueue;
class ChipLaunchManager;
class GenerateChipManager;
class GimmickManager;
class GravityManager;
class MatchManager;
class PrismEffect;
class ScoreManager;
class SpecialChipManager;
class StageMissionManager;
struct DamageTarget;
struct MatchGroupInfo;
enum class SideMask : int;

enum class MatchScanMode { NormalStage, Fever, CheckOnly }; // CheckOnly changes nothing.
enum class SwapKind { Rollback, Normal, Combine, SpecialMatch, PrismAndNormal, Error };

class Board : public Component {
public:
    using ObjectRow = const Table::tb_IngameObject*;
    static Board* GetInstance() { return instance_; } // Null without a stage.

    Board();
    ~Board() override;

    // ---- What belongs to it, and lives as long ----
    static AreaInfoManager& GetAreaInfoManager();
    static ChipEventQueue& GetChipEventQueue();
    static MatchManager& GetMatchManager();
    static GravityManager& GetGravityManager();
    static GimmickManager& GetGimmickManager();
    static GenerateChipManager& GetGenerateChipManager();
    static StageMissionManager& GetStageMissionManager();
    static BoardShuffler& GetBoardShuffler();
    static SpecialChipManager& GetSpecialChipManager();
    static PrismEffect& GetPrismEffect();
    static ChipLaunchManager& GetChipLaunchManager();
    static ScoreManager& GetScoreManager();
    static BoardIntroSequence& GetBoardIntroSequence();
    static BoardWaveEffect& GetBoardWaveEffect();

    static Direction GetGravityDirection() { return Current().gravityDirection; }
    static const Point4& GetBoardRect() { return Current().boardRect; } // The cells that are seen.
    static Vector3 GetCentre();                                         // The middle of the cells that are seen.
    static SwapPair& GetSwapPair() { return Current().swapPair; }

    int boardWidth = 0, boardHeight = 0; // The size of the map, in cells.
    Direction gravityDirection = Direction::Invalid;
    Point4 boardRect;
    Point2 boardOrigin{0, 1};  // At the start, the visible part is centred on this cell.
    std::string chipRandomKey; // The seed of the stage's chips.

    std::map<int64_t, SideMask> firstMatchRecommendDirections; // By cell; empty after the first move.

    // ---- The play: it runs, is won or lost, and ends ----
    bool IsDecided() const { return phase_ != PlayPhase::Running; } // Won or lost. Bought turns can resume it.
    bool IsOver() const { return phase_ == PlayPhase::Over; }       // No blow goes off any more.
    bool Decide();                                                  // False if it was decided before.
    void End() { phase_ = PlayPhase::Over; }
    void Resume();    // Also ends an open swap and its hits.
    void StopPlay();  // Ends all sequences that run on the board.
    void MakeCells(); // Makes the map's cells, without any chip.
    const std::vector<Ref<Chip>>& GetChips() const { return chips_; }
    void UpdateBoardRect(Point2 focus, Direction direction, bool rebuildGravity);

    // ---- What a play has counted ----
    int GetComboCount() const { return comboCount_; } // Counts from the last move on.
    int GetMinCombo() const { return minCombo_; }     // 0 until something has matched.
    int GetMaxCombo() const { return maxCombo_; }
    void ResetCombo(); // The next match begins a new combo.
    void RaiseCombo(int matches);
    float frameSeconds = 0; // Set by IngameClock.
    // Seconds that chips wait before they fall. The special chips that go off set it, and the first chip that falls
    // again clears it.
    float combineDropDelay = 0;
    int GetShuffleCount() const { return shuffleCount_; }
    void CountShuffle() { ++shuffleCount_; }
    const std::map<ChipElement, int>& GetBrokenChipCounts() const { return brokenChipCounts_; }

    // ---- Loop: it comes to rest ----
    void StartBoardLoop();
    void RestartBoardLoop();
    static bool IsBoardLoopRunning() { return bool(Current().boardLoopRoutine_); }
    void MarkForRescan() { isRescanned_ = false; } // Once all rests, each chip is looked at again.
    void StartHintTimer(Sequence hints);           // Replaces the timer that runs.
    void StopHintTimer();

    // ---- Matches: what they break, and what that sets going ----
    bool RunBoardPass(MatchScanMode mode);
    bool ProcessMatches(MatchScanMode mode);
    bool PlayPendingDamage();
    bool PlayPendingBreaks();
    void CountSpecialMake(ChipElement element, const std::string& name);
    int GetSpecialMakeCount(const std::string& name) const;

    // ---- Cells, chips, and what is seen where ----
    void PlaceChip(int x, int y, Chip* chip, bool snap = false);
    void PlaceChipOnArea(AreaInfo* cell, Chip* chip, bool snap = false);
    void SetChipCell(int x, int y, Chip* chip); // A falling chip keeps the rest of its way.
    void ChangeChipObject(Chip* chip, ObjectRow row);
    static void ReleaseChip(Chip* chip);
    bool IsMatchAble(const AreaInfo* cell, bool onlyInView) const;

    static bool IsInBoard(Point2 p) { return Current().boardRect.Contains(p); }
    static bool IsChipInBoard(const Chip* chip);
    // The chips that are seen over a cell, also those that only pass it.
    const ChipList* GetDisplayChips(Point2 p) const; // Null outside the map.
    int GetDisplayChipCount(Point2 p) const;
    void MoveDisplayChip(Point2& point, Point2 to, Chip* chip);
    // Chips step in the order of their set-up, whichever object their pool gave, so that one seed gives one game.
    void AddChip(Chip* chip);
    void RemoveChip(Chip* chip);

    int NextDamageNo() { return ++damageNo_; }
    // While such a value lives, the board takes no moves and gives no next turn.
    [[nodiscard]] static Hold BeginPlayingEffect(std::string_view owner) {
        return Current().playingEffects_.Take(owner);
    }
    bool IsEffectPlaying() const { return !playingEffects_.IsEmpty(); }
    HoldList damageLists; // Effects whose hits have not all landed.
    HoldList busyChips;   // Effects that still move chips.
    bool IsDamageDispatchDone() const { return damageLists.IsEmpty(); }
    std::string DescribeHolds() const; // For the log: what keeps the board from resting.

    // ---- Swap ----
    SwapPair swapPair;
    bool isSwapping = false;
    Sequence StartSwap();

    // ---- Specials: what special chips do to the board ----
    void ExecuteSpecialMatch(Chip* chip, const Action& finished, bool onBoard);
    void DispatchDamageTargets(std::vector<DamageTarget> targets, DamageType cause, bool force);
    void ApplyDamageTarget(const DamageTarget& target, DamageType cause, bool force);
    void DispatchPrismTargets(std::vector<DamageTarget> targets);
    void OnSpecialEffectFinished(AreaInfo* cell);
    Sequence RunSpecialMatchList(std::vector<std::string> ids, Action done);
    void AssignPrismColour(Chip* chip);
    bool FireAlone(Chip& chip); // Sets off a special chip in its cell. False if it can't go off.
    bool FireByTap(Chip& chip);
    static bool HasPrismTarget(); // True if a prism would find fruit.

    // ---- Hooks for the stage ----
    Action onRested;                            // Nothing moves any more: time for the next turn, or for the end.
    Action onMoveCommitted;                     // The player's move counts.
    Delegate<void(const Chip&)> onSpecialFired; // A special chip goes off.
    Action onTargetsGone;                       // The targets of the selected booster may be gone.

    void OnCreated() override;
    void OnEachFrame() override;
    void OnLateFrame() override;

private:
    static Board& Current() { return *MustHold(GetInstance()); }

    // Loop
    void StopBoardLoop();
    bool IsBoardIdle() const;
    bool IsBoardBusy() const;
    void SettleBoard();
    Sequence BoardLoopSequence();
    bool FinishBoardLoop();
    void ReleaseCombineMarks();
    // Matches
    void OnChipDamageFinished(Chip* chip);
    void OnChipBreakFinished(Chip* chip);
    void PlaySoundDelayed(const std::string& name, float seconds);
    void TakeMatch(MatchGroupInfo& match, int index);
    bool ShouldPaintMatch(const ChipList& chips) const;
    void PlayChipEventSound(ChipEventType kind, Chip* chip);
    void RecheckBigBlockGroup(const Chip& chip); // Does nothing for other chips.
    // Swap
    struct Swap;
    Swap BeginSwap();
    void EndSwap();
    SwapKind JudgeSwap(const Swap& swap);
    bool MakesMatch(const Swap& swap) const;
    bool PrepareSpecialPair(const Swap& swap, Chip* chip, Chip* partner);
    Sequence ResolveSwap(Swap swap);
    void PaintSwappedCells(const Swap& swap);
    void PlayCombineEffect(Chip& moved, Chip& other);
    void QueueMatchChecksAround(const Chip* chip);

    enum class PlayPhase { Running, Decided, Over };

    inline static Ref<Board> instance_;
    PlayPhase phase_ = PlayPhase::Running;
    struct Objects;
    std::unique_ptr<Objects> objects_;
    HoldList playingEffects_;
    SequenceRef boardLoopRoutine_, hintRoutine_;
    bool mustRestartLoop_ = false; // Something new came: quiet frames are counted from 0 again.
    bool isLoopDelayed_ = false;   // The next loop waits until a combination was seen.
    bool isRescanned_ = true;
    bool isComboReset_ = true;             // The next match begins a new combo.
    int comboCount_ = 0, matchRounds_ = 0; // Counts from the last move on.
    int minCombo_ = 0, maxCombo_ = 0, shuffleCount_ = 0, damageNo_ = 0;
    std::map<std::string, int> specialMakeCounts_; // By the name of the special chip.
    std::map<ChipElement, int> brokenChipCounts_;
    std::vector<Ref<Chip>> chips_;       // In the order of their set-up.
    std::vector<ChipList> displayChips_; // By cell.
    double boardWaitSince_ = 0;          // 0 if it doesn't wait.

    DESCRIBE(Board, Component)
};
