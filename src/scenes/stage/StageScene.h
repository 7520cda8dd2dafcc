// The screen on which a stage is played: turns, boosters, and the way from its first picture to its end. Each section
// below has a source of its own (StageScene.Turns.cpp …). The player's moves, turned gravity, the friend's help, the
// bonus and the records of a play are classes of their own, which use little of this one.
//
// One move: the player swaps or taps (PlayerMoves.h), the board plays on until all rests (Board.h), and OnRested gives
// the next turn or ends the stage.
#pragma once
#include "board/Board.h"
#include "board/Directions.h"
#include "core/SceneSingleton.h"
#include "scenes/stage/ClearBonus.h"
#include "scenes/stage/FriendHelp.h"
#include "scenes/stage/GravityTurn.h"
#include "scenes/stage/PlayerMoves.h"
#include "scenes/stage/PlayRecorder.h"

class AreaInfo;
class IngameItemManager;
class IngameItemSlot;
class IngameTouchInput;
namespace Table {
struct tb_IngameTurnPurchase;
struct tb_ItemIngame;
}

enum class ChipClipMode { None, All, InClipRect }; // Which chips are shown.

class StageScene : public SceneSingleton<StageScene> {
public:
    StageScene();
    ~StageScene() override;

    Ref<Board> board;
    PlayerMoves moves{*this};
    GravityTurn gravity;
    ClearBonus bonus{*this};

    // ======== State ========
    static IngameItemManager& GetIngameItemManager();

    int remainTurns = 0, shownTurns = 0, usedTurns = 0; // Never more are shown than remain.

    bool isStart = false, isTurnLoopStarted = false;

    IngameTouchInput* GetTouchInput() const;
    void CancelPendingInput();
    void InvokeAfterTicks(int ticks, const Action& callback);
    int GetLowTurnThreshold() const; // With so few turns left the HUD warns.

    // ======== Set-up: the board of the chosen stage, behind the loading screen ========
    Sequence Preload() override;
    void SetTurns(int turns);

    // ======== Turns ========
    void StartScene() override { OnStageStart(); }
    void StartTurnLoop(const Action& callback); // Without a callback the play continues as after a purchase.
    void ResumeItemEffect(const Action& callback);
    bool IsPlayable() const;
    bool CanChangeGravity() const;
    bool HasTurnsLeft() const { return shownTurns > 0; }

    // ======== Once the board rests ========
    void OnRested() { ResumeItemEffect({this, &StageScene::DecideNextStep}); }
    void StartHintTimer();
    bool CanShowHint() const;
    void ClearHintAndSettle(); // For a board that has changed without a move.

    // ======== Boosters ========
    inline static const Table::tb_ItemIngame* pendingBoosterItem = nullptr;    // Selected as soon as the stage begins.
    const Table::tb_ItemIngame* GetCurrentItem() const;                        // Null if no booster is selected.
    bool IsCellAwaited() const { return selectedBooster_ && !isBoosterUsed_; } // By the selected booster.
    void SelectBooster(IngameItemSlot* slot);
    bool OnUseBoosterOnCell(AreaInfo* cell);
    void CancelBooster();

    // ======== The end ========
    void FinishStage(bool isCleared);
    void ForceFailStage(); // Lost at once: no turns are offered.
    void OfferTurns();     // Also opens the offer again after a visit to the shop.
    void LeaveToLobby();
    void StopStage();
    void StopMotion();
    void GiveUpByExit();
    void ContinueWithPurchase(const Table::tb_IngameTurnPurchase* row, int turns);
    Sequence AddTurnsSequence(int turns); // Turns count when the number lands on the HUD.
    void AddTurns(int turns);
    void AddShownTurns(int turns);
    static void ShowBlockMakingInfo(SceneObject* at, int count); // For the event in which blocks are collected.

    // ======== Life cycle ========
    void OnCreated() override;
    bool OnBackKey() override;
    bool AskBeforeClosing() override;
    void OnScreenOpenedAbove() override;

private:
    static StageScene& Current() { return *MustHold(GetInstance()); }

    // Set-up
    static void WarmEffects();
    void SetUpStageStart();
    void SeedRandomSources();
    int GetStageTurnCount() const;
    // Turns
    void OnStageStart();
    void LeaveUnplayed();
    void OnIntroFinished();
    Sequence BeginPlay();
    void BeginFirstTurn();
    void BeginStartSequence();
    void NextTurn();
    void OnMoveCommitted();
    void ConsumeTurn();
    void RestoreControl();
    void ResumeStageAfterEnd();
    void GoOnWithPurchase();
    Sequence StartWaveSequence();
    // Loop
    void DecideNextStep();
    Sequence WaitForFriend(Sequence help); // Then the player gets the board back.
    void ShuffleOrFinish();
    void StartShuffle();
    Sequence HintSequence();
    // Boosters
    void ShowBoosterTargets();
    Sequence SelectPendingBooster();
    void ConsumeSelectedBooster();
    void EndBoosterMode(bool isUsed);
    Sequence BoosterSequence(Ref<AreaInfo> cell);
    // Added turns
    Sequence PlayAddedTurns(int turns);
    // The end
    void ApplyChipClipMode(ChipClipMode mode);
    void StageFailed();
    Sequence LoseSequence();
    Sequence KeepWinAtLastGoal();
    void KeepWin();
    Sequence ClearSequence();
    Sequence EndClear();
    void ShowResult(bool isStored);
    void OnNotStoredAnswered(bool triesAgain);
    void OpenRetryPopup();
    Sequence LookAfterPlayer();
    // Life cycle
    static bool HasScreenAbove();
    static Sequence WaitForOwnScreen();
    Sequence WaitBelowScreen();
    Sequence AskOnceDecided();

    FriendHelp help_{*this};
    PlayRecorder recorder_{*this};
    std::unique_ptr<IngameItemManager> items_;

    bool hasMap_ = false;
    bool isBoardNew_ = true; // The first turn looks it over.
    ChipClipMode clipMode_ = ChipClipMode::None;

    bool isFirstMovePending_ = true;
    bool mustRebuildHints_ = false; // Old hints are useless once chips were moved.
    IngameItemSlot* selectedBooster_ = nullptr;
    bool isBoosterUsed_ = false;

    int continueCount_ = 0; // How often the turns ran out.
    bool skipsTurnOffer_ = false;
    bool isLost_ = false;      // Only bought turns can save the stage.
    bool isClosing_ = false;   // The game ends once the clear is stored.
    SequenceRef lateQuestion_; // Whether to leave, asked once the play can continue.

    DESCRIBE(StageScene, SceneController, OfferTurns, LeaveToLobby)
};
