// The gimmicks of the stage that is played: a handler for each kind, and what holds up the end of a move for them.
#pragma once
#include "board/Hold.h"
#include "engine/base/ForEach.h"
#include "engine/scene/Sequence.h"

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

class GimmickManager {
public:
    GimmickManager();
    ~GimmickManager();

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
    static void RegisterGeneratedChip(Chip* chip); // For chips that came later, or were turned into others.
    static void OnGravityChanged();
    static void SetDimmed(bool dim);
    static float GetRocketWait(Chip* chip); // Fires a rocket that breaks. Returns the seconds that its break takes.
    static void OnStageCleared();           // Nothing more is handed out.
    static bool ClearCoversAndCurtains();   // True if there were any.
    static bool CoversSeveralCells(const Chip& chip);

    // ---- The end of a move ----
    // Once nothing else moves: merges, then magnets, one after the other. True while they run; at their end they start
    // the board loop again.
    static bool RunSettleGimmicks();
    static bool IsMergeOrMagnetRunning();
    static Sequence FinishHits(); // Plays hits and breaks until there are none.

    // Whatever will still change the board holds a token until then, so that the move can't end before.
    [[nodiscard]] static Hold AcquireBusyToken(std::string_view owner);
    static bool IsBusy();
    HoldList busyTokens;

private:
    struct Handlers;
    Sequence Settle();

    std::unique_ptr<Handlers> handlers_;
    SequenceRef settling_;
};
