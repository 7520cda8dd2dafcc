// The screen on which a stage is played: the turns, the settling of the board, and the way from its first picture to
// its end. Each section below has a source of its own (StageScene.Turns.cpp …).
//
// One move: the player swaps or taps (Input, Swap), the board loop finds matches, lets hits and breaks play and chips
// fall until all rests (Loop, Matches), and SettleBoard gives the next turn or ends the stage.
#pragma once
#include "board/ChipEventSet.h"
#include "board/Directions.h"
#include "board/Hold.h"
#include "board/SwapPair.h"
#include "core/SceneSingleton.h"
#include "tables/IngameSpecialChipMatch.h"
#include "userdata/RewardInfo.h"
#include <map>
#include <set>

class AreaInfo;
class BigBlockContainer;
class BoardIntroSequence;
class BoardShuffler;
class BoardWaveEffect;
class ChipAbstract;
class ChipEventQueue;
class ChipLaunchManager;
class FxInstance;
class GenerateChipMgr;
class IngameItemManager;
class IngameItemSlot;
class IngameTouchInput;
class MatchManager;
class PrismEffect;
class ScoreManager;
class Slot;
class SpecialChipManager;
class StageMissionMgr;
class UIInGameBoosterItem;
struct DamageTarget;
struct QuestUpdateData;
struct StageCourse;
namespace ClientLogManager {
struct StageEnd;
}
struct MatchGroupInfo;
struct ObjectActionGroup;
enum class IngameFailureType : int;
enum class IngameItemUseType : int;
enum class IngameType : int;
enum class SideMask : int;
namespace Table {
struct tb_Character;
struct tb_CharacterAbility;
struct tb_IngameObject;
struct tb_IngameTurnPurchase;
struct tb_ItemIngame;
}

// Scans of the whole board that a turn begins with; one bit each.
enum class BoardScanFlags { Invalid = 0, MatchCheck = 1, MatchRecommendUpdate = 2 };
enum class MatchScanMode { NormalStage, Fever, CheckOnly }; // CheckOnly changes nothing
enum class ChipClipMode { None, All, InClipRect };          // which chips are shown
enum class SwapKind { Rollback, Normal, Combine, SpecialMatch, PrisimAndNormal, Error };

class StageScene : public SceneSingleton<StageScene> {
public:
    using ObjectRow = const Table::tb_IngameObject*;
    using ChipCallback = Delegate<void(ChipAbstract*)>;

    StageScene();
    ~StageScene() override;

    // ======== State ========
    // ---- What belongs to the running stage, and how all of the board reaches it ----
    static ChipEventQueue& GetChipEventQueue();
    static MatchManager& GetMatchManager();
    static GenerateChipMgr& GetGenerateChipMgr();
    static StageMissionMgr& GetStageMissionMgr();
    static BoardShuffler& GetBoardShuffler();
    static SpecialChipManager& GetSpecialChipManager();
    static PrismEffect& GetPrismEffect();
    static ChipLaunchManager& GetChipLaunchManager();
    static ScoreManager& GetScoreManager();
    static BoardIntroSequence& GetBoardIntroSequence();
    static BoardWaveEffect& GetBoardWaveEffect();
    static IngameItemManager& GetIngameItemManager();

    static Direction GetGravityDirection() { return Current().GravityDirection; }
    static const Point4& GetBoardRect() { return Current().BoardRect; } // the part of the board that is seen
    static SwapPair& GetSwapPair() { return Current().SwapChipInfo; }

    int BoardWidth = 0, BoardHeight = 0; // of the map, in cells
    Direction GravityDirection = Direction::Invalid;
    Direction PendingGravityDirection = Direction::Invalid; // waits for the board to rest
    Delegate<void(Direction)> OnGravityChanged;
    Point4 BoardRect;
    Point2 BoardOrigin{0, 1};  // round which the seen part lies at the start
    std::string ChipRandomKey; // the seed of the stage's chips
    float FxScreenScale = 0, ChipDropStep = 0;
    ChipClipMode ClipMode = ChipClipMode::None;

    int RemainTurns = 0, ShownTurns = 0, StartTurns = 0, UsedTurns = 0; // shown: never more than remain
    int KeepGoingCount = 0, ContinueCount = 0;                          // turns bought; times without any
    bool IsFinishHandled = false, IsTurnPending = true;
    int ComboCount = 0, MatchRoundCount = 0, MinCombo = 0, MaxCombo = 0;
    bool IsComboReset = true; // the next match begins the combo
    int ShuffleCount = 0, PlaySeconds = 0;
    double StartTime = 0;                         // in real seconds
    std::map<std::string, int> SpecialMakeCounts; // by the name of the special chip
    std::map<ChipElement, int> BrokenChipCounts;

    bool CanPressSlot = true, CanTapSpecialChip = true, CanSwipe = true, IsBoosterTargetMode = false;
    bool IsStart = false, IsTurnLoopStarted = false, IsFirstMovePending = true, IsReScanBoard = true;
    bool IsStageFinished = false; // the result is decided
    bool IsStageEnding = false, IsSkipRequested = false, IsFever = false;
    BoardScanFlags InitialScanFlags = BoardScanFlags::Invalid;
    std::map<int64_t, SideMask> FirstMatchRecommendDirections; // by cell, until the first move

    const Table::tb_Character* Character = nullptr;
    const Table::tb_CharacterAbility* CharacterAbility = nullptr; // none: it has none
    std::vector<std::string> TurnAbilityMatches, PendingAbilityChips;
    bool IsAbilityRunPending = false;

    void UpdateBoardRect(Point2 focus, Direction direction, bool rebuildGravity);
    void SetBoardInputEnabled(bool on);
    void CancelPendingInput(bool clearSelectFx, bool closeOption);
    void RestoreControl();
    void ClearHintAndSettle();
    int GetLowTurnThreshold() const; // the turns from which on the HUD warns
    void ForceFailStage();
    void ResumeStageAfterEnd();

    // ======== Set-up: the board of the chosen stage, behind the loading screen ========
    Sequence Preload() override;
    void SetTurns(int turns);
    int GetStageTurnCount() const;
    void RefreshBoardChipViews();
    // Kinds of the fever's special chips, each with its weight.
    std::vector<std::pair<ObjectRow, int>> FeverSpecialWeights;

    // ======== Turns ========
    void StartScene() override { OnStageStart(); }
    void OnStageStart();
    void OnIntroFinished();
    void StartTurnLoop(const Action& callback); // none: after a purchase
    void ResumeItemEffect(const Action& callback);
    void BeginFirstTurn();
    void BeginStartSequence();
    void NextTurn();
    bool IsPlayable() const;
    bool IsBoardBusy() const;
    bool CanChangeGravity() const;

    // ======== Loop: the board comes to rest ========
    void StartBoardLoop();
    void StopBoardLoop();
    void RestartBoardLoop(bool resetShuffles);
    static bool IsBoardLoopRunning() { return bool(Current().BoardLoopRoutine); }
    bool IsBoardIdle() const;
    void SettleBoard();
    void StartHintTimer();
    void StopHintTimer();
    bool CanShowHint() const;
    void ShuffleOrFinish();
    void StartShuffle();
    bool DelayBoardLoopStart = false; // the next loop first waits for a combination to be seen
    SequenceRef BoardLoopRoutine, HintRoutine;

    // ======== Matches: what they break, and what that sets going ========
    bool ProcessMatches(MatchScanMode mode);
    bool PlayPendingDamage();
    bool PlayPendingBreaks();
    void OnChipDamageFinished(ChipAbstract* chip);
    void OnChipBreakFinished(ChipAbstract* chip);
    void CountSpecialMake(const ChipAbstract* maker, const std::string& name);
    int GetSpecialMakeCount(const std::string& name) const;
    void PlaySoundDelayed(const std::string& name, float seconds);

    // ======== Board: cells, chips, and what is seen where ========
    void PlaceChip(int x, int y, ChipAbstract* chip, bool snap = false);
    void PlaceChipOnArea(AreaInfo* cell, ChipAbstract* chip, bool snap = false);
    void SetChipCell(int x, int y, ChipAbstract* chip); // keeps the way that it still has to fall
    void ChangeChipObject(ChipAbstract* chip, ObjectRow row);
    static void ReleaseChip(ChipAbstract* chip);
    bool IsMatchAble(const AreaInfo* areaInfo, bool isCheckClipRect) const;

    static bool IsInBoard(Point2 p) { return Current().BoardRect.Contains(p); }
    static bool IsChipInBoard(const ChipAbstract* chip);
    // The chips that are seen over a cell, in flight too.
    const ChipList* GetDisplayChips(Point2 p) const; // none: there is no such cell
    int GetDisplayChipCount(Point2 p) const;
    bool HasDisplayChipAt(Point2 p) const;
    void MoveDisplayChip(Point2& point, Point2 to, ChipAbstract* chip);
    // Chips step and are looked for in the order of their set-up, whichever object their pool gave.
    void AddChip(ChipAbstract* chip);
    void RemoveChip(ChipAbstract* chip);

    int NextDamageNo() { return ++DamageNo; }
    int DamageNo = 0;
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
    bool HasTurnsLeft() const { return ShownTurns > 0; }
    static float GetBoardOffsetRatio(float layoutWidth);
    void ShowBlockMakingInfo(SceneObject* place, int number);

    // ======== Input: presses, taps and swipes ========
    IngameTouchInput* GetTouchInput() const;
    bool OnPressSlot(Slot* slot); // true: taken
    void TapSpecialChip(ChipAbstract* chip);
    void TrySwapChip(ChipAbstract* chip, Direction direction);
    bool CanSwapToward(const ChipAbstract* chip, Direction direction) const;
    bool HasPrismTarget(const ChipAbstract* chip) const;
    void ClearSelectFx();
    void OnMoveCommitted();
    UseRef<FxInstance> SelectFx;

    // ======== Swap ========
    SwapPair SwapChipInfo;
    std::array<UseRef<ChipAbstract>, 2> CombinePair; // the special chips of a combination
    bool IsSwapping = false;
    Sequence StartSwap();
    void EndSwap();

    // ======== Specials: what special chips do to the board ========
    void ExecuteSpecialMatch(ChipAbstract* chip, const Action& finished, bool isBreaking);
    void DispatchDamageTargets(std::vector<DamageTarget> targets, DamageType cause, bool force);
    void ApplyDamageTarget(const DamageTarget& target, DamageType cause, bool force);
    void DispatchPrismTargets(std::vector<DamageTarget> targets);
    void OnSpecialEffectFinished(AreaInfo* cell);
    Sequence RunSpecialMatchList(std::vector<std::string> ids, Action done);
    void AssignPrismColour(ChipAbstract* chip);
    float CombineDropDelay = 0; // the longest that a fall waits for the effects of this turn

    // ======== Abilities of the character ========
    void StartStageAbilities(); // then the first turn begins
    void RunTurnAbility();      // then the player is given the board back
    void PlacePendingAbilityChips();

    // ======== Boosters ========
    void SelectBooster(IngameItemSlot* slot);
    bool OnUseBoosterOnCell(AreaInfo* cell);
    void CancelBooster();
    IngameItemSlot* SelectedBooster = nullptr;
    inline static const Table::tb_ItemIngame* PendingBoosterItem = nullptr; // to be chosen when the stage starts
    bool IsItemEffectPlaying = false, IsBoosterUsed = false;

    // ======== Gravity that the player turns ========
    bool RequestGravityDirection(Direction direction); // true: it waits for the board to rest
    bool ApplyPendingGravity();                        // true: changed now

    // ======== The end ========
    void FinishStage(bool isCleared);
    bool TryStartMissionWave();
    void ApplyChipClipMode(ChipClipMode mode, bool force);
    void StartFever();
    void StageFailed();
    void OfferTurns(); // again, after the shop
    void LeaveToLobby();
    void StopStage();
    void GiveUpByExit();
    void ContinueWithPurchase(const Table::tb_IngameTurnPurchase* row, int turns);
    void AddTurns(int turns, bool isShown);
    Sequence AddTurnsSequence(int turns, bool isPurchase); // counted when the number lands on the HUD
    void AddShownTurns(int turns);
    int GetRemainTurns() const { return RemainTurns; }
    bool SkipTurnAddOffer = false;

    // ======== Life cycle ========
    bool ProcessEsc() override;
    void OnScreenOpenedAbove() override;
    void OnEachFrame() override;
    void OnLateFrame() override;

private:
    static StageScene& Current() { return *MustHold(GetInstance()); }

    // Set-up
    void GetOrAddTouchInput();
    static void WarmEffects();
    void SetUpStageStart();
    void SpendHeart();
    void WriteStartLog();
    void ResetPlayState();
    void SeedRandomSources();
    void BuildBoard();
    void FillBoardWithoutMatches();
    void ApplyBindLayers();
    void CreateBorderOutlines();
    void RegisterMissions();
    void FinishSetUp();
    bool RegenerateRandomCells();
    // Turns
    void GoOnWithPurchase();
    Sequence StartWaveSequence();
    // Loop
    Sequence BoardLoopSequence();
    bool RunBoardPass(MatchScanMode mode);
    bool FinishBoardLoop();
    void ReleaseCombineMarks();
    void DecideNextStep();
    Sequence HintSequence();
    // Matches
    void TakeMatch(MatchGroupInfo& match, int index); // in its pass
    bool ShouldPaintMatch(const ChipList& chips) const;
    void PlayChipEventSound(ChipEventType kind, ChipAbstract* chip);
    void RecheckBigBlockGroup(const BigBlockContainer& block);
    // Input
    bool PressChip(AreaInfo& cell);
    bool CanFireByTap(const ChipAbstract* chip) const;
    void FireSpecialChip(ChipAbstract* chip);
    bool TrySetSwapPair(const ChipAbstract* chip, Direction direction);
    void ConsumeTurn();
    void PrepareTurnAbility();
    // Abilities
    Sequence PlayStartAbilities();
    Sequence PlayTurnAbility();
    Sequence PlayPendingAbilityChips();
    Sequence ShowSkill();
    Sequence PlaceAbilityChips(std::vector<std::string> names, bool isShown);
    Sequence RemoveAbilityBlocks(std::vector<std::string> names);
    Sequence ScoreBonusSequence(int percent);
    // Boosters
    bool CanUseBooster(const AreaInfo& cell) const;
    void ShowBoosterTargets();
    void ConsumeSelectedBooster();
    void EndBoosterMode(bool isUsed);
    Sequence BoosterSequence(Ref<AreaInfo> cell);
    // Gravity
    void ChangeGravity();
    float GetGravityDelay(Point2 cell) const;
    // Added turns
    Sequence PlayAddedTurns(int turns);
    // Swap
    struct Swap;
    Swap BeginSwap();
    SwapKind JudgeSwap(const Swap& swap);
    bool PrepareSpecialPair(const Swap& swap, ChipAbstract* chip, ChipAbstract* partner);
    Sequence ResolveSwap(Swap swap);
    void PaintSwappedCells(const Swap& swap);
    void PlayCombineEffect(ChipAbstract& moved, ChipAbstract& other);
    void QueueMatchChecksAround(const ChipAbstract* chip);

    // The end
    Sequence LoseSequence();
    Sequence ClearSequence();
    Sequence Celebrate();
    Sequence MissionWave(Point2 middle);
    void OpenStageClearReward();
    void OpenRetryPopup();
    Sequence LookAfterPlayer();
    static bool HasScreenAbove();
    static Sequence WaitForOwnScreen();
    Sequence WaitBelowScreen();
    // Fever
    Sequence FeverFlow();
    Sequence PlayFever();
    Sequence SettleFever();
    Sequence ReckonFever();
    Sequence ConvertTurns();
    Sequence FlyFeverChip(UseRef<ChipAbstract> chip, ObjectRow row);
    Sequence FlyFeverGold(Vector3 from);
    Sequence PulseTurnCounter(std::string_view name);
    void SlideBoardOut();
    void AddLeftoverGold();
    void QueueSpecialChips();
    void FireFeverChips();
    void PickFeverCells();
    ObjectRow DrawFeverKind(const std::function<int(int)>& draw) const;
    void AddSpecialChipScore(ChipElement element);
    void ClearGimmicksForFever();
    // Records
    void AddPlayQuestProgress(IngameType mode, std::vector<QuestUpdateData>& updates) const;
    bool RecordStageClear(); // false: it can't be stored
    StageCourse DescribeCourse() const;
    void RecordLeagueClear(ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void RecordNightClear(int stage, ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void RecordNormalClear(int stage, ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void GiveResult(DataGroupType type, int id, int count, morvLogType cause);
    void GrantCharacterBonus(IngameType mode);
    void RecordGiveUp(IngameFailureType failure);
    void ForgetPlay();

    int ClearBonusGold = 0;
    int goldBeforeClear_ = 0, resultGold_ = 0, resultStars_ = 0;
    std::vector<RewardInfo> resultRewards_; // that the clear has brought
    bool isMissionWaveStarted_ = false;
    bool isRecorded_ = false; // cleared or given up: once
    std::vector<AreaInfo*> feverCells_;
    int feverFlights_ = 0, unpaidTurns_ = 0; // turns on their way to a chip, and those that found none
    int feverHits_ = 0;                      // that were accepted

    struct Objects; // of the running stage
    std::unique_ptr<Objects> objects_;
    std::vector<Ref<ChipAbstract>> chips_; // in the order of their set-up
    std::vector<ChipList> displayChips_;   // by cell
    double boardWaitSince_ = 0;            // 0: it does not wait
    bool isBoardBuilt_ = false;
    bool areEffectsWarm_ = false;
    bool mustRestartLoop_ = false;  // something new came: quiet frames are counted anew
    bool mustRebuildHints_ = false; // the chips lie elsewhere

    DESCRIBE(StageScene, SceneSingleton<StageScene>, OfferTurns, LeaveToLobby)
};
