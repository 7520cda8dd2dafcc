// The gimmicks of the stage that is played: a handler for each kind, and what holds up the end of a move for them.
#pragma once
#include "board/Hold.h"
#include "engine/base/ForEach.h"
#include "util/MonoSingleton.h"

class Chip;
struct CellSetup;

#define GIMMICK_HANDLERS                                                                                               \
    MailBoxHandler, OysterHandler, BreakDropHandler, CoverLayerHandler, CoverBlockHandler, BarrierHandler,             \
        PaintSlotHandler, GeneratorDisplayHandler, CurtainHandler, StoneHandler, DirectionRocketHandler,               \
        GroupGimmickHandler, MultiCellBlockHandler, MergeDoorHandler, MagnetHandler, PopcornBombHandler,               \
        HiddenPictureHandler, TubeHandler, OrderRemoveHandler, ChampagneHandler
#define DECLARE_HANDLER(_, Handler) class Handler;
FOR_EACH(DECLARE_HANDLER, _, GIMMICK_HANDLERS)
#undef DECLARE_HANDLER

class GimmickManager : public MonoSingleton<GimmickManager> {
public:
    GimmickManager();
    ~GimmickManager() override;
    void Init() override; // forgets all gimmicks

    // GimmickManager::GetBarrierHandler() and so on.
#define GET_HANDLER(_, Handler) static Handler& Get##Handler();
    FOR_EACH(GET_HANDLER, _, GIMMICK_HANDLERS)
#undef GET_HANDLER

    // ---- The board of a stage is built ----
    static void RegisterChip(const CellSetup& setup, Chip* chip);
    static void RegisterCellCovers(const CellSetup& setup);
    static void OnBoardBuilt();
    static void HideBeforeIntro();
    static void ShowAfterIntro();

    // ---- Play ----
    static void RegisterGeneratedChip(Chip* chip); // came, or was turned into another
    static void OnGravityChanged();
    static void SetDimmed(bool dim);
    static float GetRocketWait(Chip* chip); // fires a rocket that breaks; the seconds that its break then takes
    static void OnStageCleared();           // nothing more is handed out
    static bool ClearCoversAndCurtains();   // at the clear; true: there were some
    static bool CoversSeveralCells(const Chip& chip);

    // ---- The end of a move ----
    // Once nothing else moves: merges, then magnets, one after the other. True: they run, and start the board loop
    // again when the last has ended.
    static bool RunSettleGimmicks();
    static bool IsMergeOrMagnetRunning() {
        return bool(GetInstance().settling_);
    }
    static Sequence FinishHits(); // plays hits and breaks until there are none

    // Who will still change something on the board holds a token for as long, and the move can't end.
    [[nodiscard]] static Hold AcquireBusyToken(std::string_view owner) {
        return GetInstance().busyTokens.Take(owner);
    }
    static bool IsBusy() {
        return !GetInstance().busyTokens.IsEmpty();
    }
    HoldList busyTokens;

private:
    struct Handlers;
    Sequence Settle();

    std::unique_ptr<Handlers> handlers_;
    SequenceRef settling_;
    DESCRIBE(GimmickManager, MonoSingleton<GimmickManager>)
};
