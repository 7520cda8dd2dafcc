// The board of the running stage: what belongs to it, and how it comes to rest after each move: matches, hits, breaks
// and falls, pass by pass. It knows no screen. What a stage does about it stands in the hooks, and what its HUD shows
// in BoardHud.
#pragma once
#include "board/BoardHud.h"
#include "board/ChipEventSet.h"
#include "board/Directions.h"
#include "board/Hold.h"
#include "board/SwapPair.h"
#include "engine/scene/Component.h"
#include "tables/IngameSpecialChipMatch.h"
#include <map>

class BigBlockContainer;
class BoardIntroSequence;
class BoardShuffler;
class BoardWaveEffect;
class Chip;
class ChipEventQueue;
class ChipLaunchManager;
class GenerateChipManager;
class MatchManager;
class PrismEffect;
class ScoreManager;
class SpecialChipManager;
class StageMissionManager;
struct DamageTarget;
struct MatchGroupInfo;
enum class SideMask : int;

enum class MatchScanMode { NormalStage, Fever, CheckOnly }; // CheckOnly changes nothing
enum class SwapKind { Rollback, Normal, Combine, SpecialMatch, PrismAndNormal, Error };

class Board : public Component {
public:
    using ObjectRow = const Table::tb_IngameObject*;
    static Board* GetInstance() { return instance_; } // none: no stage is there

    Board();
    ~Board() override;

    // ---- What belongs to it ----
    static ChipEventQueue& GetChipEventQueue();
    static MatchManager& GetMatchManager();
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
    static const Point4& GetBoardRect() { return Current().boardRect; } // the part of the board that is seen
    static Vector3 GetCentre();                                         // of that part
    static SwapPair& GetSwapPair() { return Current().swapPair; }

    int boardWidth = 0, boardHeight = 0; // of the map, in cells
    Direction gravityDirection = Direction::Invalid;
    Delegate<void(Direction)> onGravityChanged;
    Point4 boardRect;
    Point2 boardOrigin{0, 1};  // round which the seen part lies at the start
    std::string chipRandomKey; // the seed of the stage's chips

    std::map<int64_t, SideMask> firstMatchRecommendDirections; // by cell, until the first move

    bool isStageFinished = false; // the result is decided
    bool isStageEnding = false, isSkipRequested = false;

    void ForgetPlay(); // all that the last one counted and held
    void StopPlay();   // nothing on the board goes on by itself
    void MakeCells();  // as many as the map has, without any chip
    const std::vector<Ref<Chip>>& GetChips() const { return chips_; }
    void UpdateBoardRect(Point2 focus, Direction direction, bool rebuildGravity);

    // ---- What a play has counted ----
    int GetComboCount() const { return comboCount_; } // of this move
    int GetMaxCombo() const { return maxCombo_; }
    void ResetCombo(); // the next match begins it
    void RaiseCombo(int matches);
    int GetShuffleCount() const { return shuffleCount_; }
    void CountShuffle() { ++shuffleCount_; }
    const std::map<ChipElement, int>& GetBrokenChipCounts() const { return brokenChipCounts_; }

    // ---- Loop: it comes to rest ----
    void StartBoardLoop();
    void StopBoardLoop();
    void RestartBoardLoop(bool resetShuffles);
    static bool IsBoardLoopRunning() { return bool(Current().boardLoopRoutine_); }
    bool IsBoardIdle() const;
    bool IsBoardBusy() const;
    void SettleBoard();
    void MarkForRescan() { isRescanned_ = false; } // once all rests, each chip is looked at again
    void StartHintTimer(Sequence hints);           // in place of the one that runs
    void StopHintTimer();

    // ---- Matches: what they break, and what that sets going ----
    bool RunBoardPass(MatchScanMode mode);
    bool ProcessMatches(MatchScanMode mode);
    bool PlayPendingDamage();
    bool PlayPendingBreaks();
    void OnChipDamageFinished(Chip* chip);
    void OnChipBreakFinished(Chip* chip);
    void CountSpecialMake(ChipElement element, const std::string& name); // a special chip was made
    int GetSpecialMakeCount(const std::string& name) const;
    void PlaySoundDelayed(const std::string& name, float seconds);
    bool IsSoundDue(std::string_view name, int frames); // so many passed since this was last answered with yes

    // ---- Cells, chips, and what is seen where ----
    void PlaceChip(int x, int y, Chip* chip, bool snap = false);
    void PlaceChipOnArea(AreaInfo* cell, Chip* chip, bool snap = false);
    void SetChipCell(int x, int y, Chip* chip); // keeps the way that it still has to fall
    void ChangeChipObject(Chip* chip, ObjectRow row);
    static void ReleaseChip(Chip* chip);
    bool IsMatchAble(const AreaInfo* areaInfo, bool isCheckClipRect) const;

    static bool IsInBoard(Point2 p) { return Current().boardRect.Contains(p); }
    static bool IsChipInBoard(const Chip* chip);
    // The chips that are seen over a cell, in flight too.
    const ChipList* GetDisplayChips(Point2 p) const; // none: there is no such cell
    int GetDisplayChipCount(Point2 p) const;
    bool HasDisplayChipAt(Point2 p) const;
    void MoveDisplayChip(Point2& point, Point2 to, Chip* chip);
    // Chips step and are looked for in the order of their set-up, whichever object their pool gave.
    void AddChip(Chip* chip);
    void RemoveChip(Chip* chip);

    int NextDamageNo() { return ++damageNo_; }
    // While such a value lives, the board takes no moves and gives no next turn.
    [[nodiscard]] static Hold BeginPlayingEffect(std::string_view owner) {
        return Current().playingEffects.Take(owner);
    }
    bool IsEffectPlaying() const { return !playingEffects.IsEmpty(); }
    HoldList playingEffects;
    HoldList damageLists; // hits of effects that have not all landed
    HoldList busyChips;   // chips that effects still move
    bool IsDamageDispatchDone() const { return damageLists.IsEmpty(); }
    std::string DescribeHolds() const; // all that keeps the board from resting, with its owners

    void InvokeAfterTicks(int ticks, const Action& callback);
    static float GetBoardOffsetRatio(float layoutWidth);
    void ShowBlockMakingInfo(SceneObject* place, int number);

    // ---- Swap ----
    SwapPair swapPair;
    bool isSwapping = false;
    Sequence StartSwap();
    void EndSwap();

    // ---- Specials: what special chips do to the board ----
    void ExecuteSpecialMatch(Chip* chip, const Action& finished, bool isBreaking);
    void DispatchDamageTargets(std::vector<DamageTarget> targets, DamageType cause, bool force);
    void ApplyDamageTarget(const DamageTarget& target, DamageType cause, bool force);
    void DispatchPrismTargets(std::vector<DamageTarget> targets);
    void OnSpecialEffectFinished(AreaInfo* cell);
    Sequence RunSpecialMatchList(std::vector<std::string> ids, Action done);
    void AssignPrismColour(Chip* chip);
    bool FireAlone(Chip& chip); // a special chip, where it stands. False: refused
    bool FireByTap(Chip& chip);
    static bool HasPrismTarget(); // for one that goes off by itself

    // ---- Hooks for the stage ----
    Action onRested;                            // nothing moves any more: the next turn, or the end
    Action onMoveCommitted;                     // the player's move counts
    Delegate<void(const Chip&)> onSpecialFired; // a special chip goes off
    Action onTargetsGone;                       // those of a chosen booster

    void OnCreated() override { instance_ = this; }
    void OnEachFrame() override;
    void OnLateFrame() override;

private:
    static Board& Current() { return *MustHold(GetInstance()); }

    // Loop
    Sequence BoardLoopSequence();
    bool FinishBoardLoop();
    void ReleaseCombineMarks();
    // Matches
    void TakeMatch(MatchGroupInfo& match, int index); // in its pass
    bool ShouldPaintMatch(const ChipList& chips) const;
    void PlayChipEventSound(ChipEventType kind, Chip* chip);
    void RecheckBigBlockGroup(const BigBlockContainer& block);
    // Swap
    struct Swap;
    Swap BeginSwap();
    SwapKind JudgeSwap(const Swap& swap);
    bool MakesMatch(const Swap& swap) const;
    bool PrepareSpecialPair(const Swap& swap, Chip* chip, Chip* partner);
    Sequence ResolveSwap(Swap swap);
    void PaintSwappedCells(const Swap& swap);
    void PlayCombineEffect(Chip& moved, Chip& other);
    void QueueMatchChecksAround(const Chip* chip);

    inline static Ref<Board> instance_;
    struct Objects;
    std::unique_ptr<Objects> objects_;
    SequenceRef boardLoopRoutine_, hintRoutine_;
    bool mustRestartLoop_ = false; // something new came: quiet frames are counted from the start
    bool isLoopDelayed_ = false;   // the next loop first waits for a combination to be seen
    bool isRescanned_ = true;
    bool isComboReset_ = true;             // the next match begins the combo
    int comboCount_ = 0, matchRounds_ = 0; // of this move
    int maxCombo_ = 0, shuffleCount_ = 0, damageNo_ = 0;
    std::map<std::string, int, std::less<>> soundFrames_;
    std::map<std::string, int> specialMakeCounts_; // by the name of the special chip
    std::map<ChipElement, int> brokenChipCounts_;
    std::vector<Ref<Chip>> chips_;       // in the order of their set-up
    std::vector<ChipList> displayChips_; // by cell
    double boardWaitSince_ = 0;          // 0: it does not wait

    DESCRIBE(Board, Component)
};
