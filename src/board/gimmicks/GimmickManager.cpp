/*
 * Hands the chips and covers of a new board to the handlers that look after them, then passes on
 * events such as a turn of gravity or the end of the stage. The handlers live in one tuple,
 * reached by type through the manager of the board. While a stage is built, chips and covers have
 * to be registered before OnBoardBuilt, which lets handlers link what they were given. At the end
 * of a move, Settle runs merges and magnets, while the busy tokens tell whether something else
 * still has to finish.
 */
#include "board/gimmicks/GimmickManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipContainer.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/DirectionRocketHandler.h"
#include "board/gimmicks/GeneratorDisplayHandler.h"
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/gimmicks/HiddenPictureHandler.h"
#include "board/gimmicks/MagnetHandler.h"
#include "board/gimmicks/MailBoxHandler.h"
#include "board/gimmicks/MergeDoorHandler.h"
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/gimmicks/PopcornBombHandler.h"
#include "board/gimmicks/StoneHandler.h"
#include "board/gimmicks/TubeHandler.h"
#include "board/map/CellSetup.h"
#include "tables/IngameObject.h"

// Defined here, where the handler headers are included: a tuple needs complete types, and the
// header only declares them.
struct GimmickManager::Handlers {
    std::tuple<GIMMICK_HANDLERS> all;
};

GimmickManager::GimmickManager() : handlers_(std::make_unique<Handlers>()) {}
// unique_ptr can delete Handlers only where that type is complete, so this can't be defaulted in
// the header.
GimmickManager::~GimmickManager() = default;

// std::get by type compiles only while each handler stands once in GIMMICK_HANDLERS.
#define GET_HANDLER(_, Handler)                                                                                        \
    Handler& GimmickManager::Get##Handler() {                                                                          \
        return std::get<Handler>(Board::GetGimmickManager().handlers_->all);                                           \
    }
FOR_EACH(GET_HANDLER, _, GIMMICK_HANDLERS)
#undef GET_HANDLER

// ---- The board of a stage is built ----

void GimmickManager::RegisterChip(const CellSetup& setup, Chip* chip) {
    using enum ChipElement;
    if (!chip) return;
    // The kinds listed here return from their case, so they never reach the break-drop or
    // generated-chip registration below.
    switch (chip->record->Element) {
    case MailBox: return GetMailBoxHandler().Register(static_cast<ChipContainer*>(chip));
    case Oyster: return GetOysterHandler().Register(static_cast<ChipContainer*>(chip));
    case GroupNormal:
    case Knot_P:
    case Knot_Y:
    case Candle:
    case GroupMine:
    case GroupMine_Empty: return GetGroupGimmickHandler().Register(setup.groupId, chip);
    case DirectionRocket: return GetDirectionRocketHandler().Register(chip);
    case Biscuit_H:
    case Biscuit_V:
    case RockyRock: return GetMultiCellBlockHandler().Register(chip);
    case Merge_Door: return GetMergeDoorHandler().RegisterDoor(chip->GetCell());
    case OrderRemove: return GetOrderRemoveHandler().Register(setup.groupId, chip);
    case Champagne_U:
    case Champagne_D:
    case Champagne_L:
    case Champagne_R: return GetChampagneHandler().Register(chip);
    default: break;
    }
    // A drop list set for the cell wins over the record: such a chip goes to the break-drop
    // handler and skips RegisterGeneratedChip.
    if (const auto given = setup.GetLayerOfType<ChipListLayerInfo>())
        GetBreakDropHandler().Register(chip, given->elements);
    else
        RegisterGeneratedChip(chip);
}

void GimmickManager::RegisterGeneratedChip(Chip* chip) {
    using enum ChipElement;
    if (!chip || !chip->record) return;
    const ChipElement element = chip->record->Element;
    const ::GenerateType gives = chip->record->GenerateType;
    // The first match wins, so a magnet or stone whose record also gives drops isn't entered as a
    // break-drop chip.
    if (element == MagnetS || element == MagnetN)
        GetMagnetHandler().Register(chip);
    else if (element == Stone)
        GetStoneHandler().Register(chip);
    else if (element == BombPopcorn)
        GetPopcornBombHandler().Register(chip);
    else if (ChipTypeRule::IsColourTube(element))
        GetTubeHandler().Register(chip);
    else if (gives == GenerateType::Damage || gives == GenerateType::Break)
        GetBreakDropHandler().Register(chip);
}

void GimmickManager::RegisterCellCovers(const CellSetup& setup) {
    AreaInfo* cell = AreaInfoManager::GetArea(setup.x, setup.y);
    if (!cell) return;
    if (setup.curtain) GetCurtainHandler().Register(cell, *setup.curtain);
    if (setup.hidden) GetHiddenPictureHandler().Register(cell, *setup.hidden);
}

void GimmickManager::OnBoardBuilt() {
    GetGroupGimmickHandler().OnBoardBuilt();
    GetCoverLayerHandler().OnBoardBuilt();
    GetCurtainHandler().BuildEdges();
    GetPaintSlotHandler().ShowPaintedSlotsAtOnce();
    GetGeneratorDisplayHandler().OnBoardBuilt();
}

void GimmickManager::HideBeforeIntro() {
    // Calls the handlers in the order of the tuple; those without an override run the empty base
    // method.
    std::apply([](auto&... handler) { (handler.HideBeforeIntro(), ...); }, Board::GetGimmickManager().handlers_->all);
}

void GimmickManager::ShowAfterIntro() {
    // GeneratorDisplayHandler has no ShowAfterIntro of its own, so its markers are refreshed by
    // this separate call.
    GetGeneratorDisplayHandler().RefreshAll();
    std::apply([](auto&... handler) { (handler.ShowAfterIntro(), ...); }, Board::GetGimmickManager().handlers_->all);
}

// ---- Play ----

void GimmickManager::OnGravityChanged() {
    GetGeneratorDisplayHandler().RefreshAll();
    GetDirectionRocketHandler().RefreshDirection();
    GetGroupGimmickHandler().OnGravityChanged(Board::GetGravityDirection());
}

void GimmickManager::SetDimmed(bool dim) {
    GetBarrierHandler().SetDim(dim);
    GetGroupGimmickHandler().SetDimmed(dim);
}

float GimmickManager::GetRocketWait(Chip* chip) {
    return GetDirectionRocketHandler().Fire(chip);
}

void GimmickManager::OnStageCleared() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Chip* chip = cell->chip; chip && ChipTypeRule::IsGenerator(chip->record->Element)) chip->damageable = false;
    GetGeneratorDisplayHandler().DeactivateAll();
}

bool GimmickManager::ClearCoversAndCurtains() {
    // Cleared ahead of the ||, so that OpenAll runs even when there were covers; with both calls
    // in one expression, the first true would skip the second.
    const bool hadCovers = GetCoverLayerHandler().ClearAllCovers();
    return GetCurtainHandler().OpenAll() || hadCovers;
}

bool GimmickManager::CoversSeveralCells(const Chip& chip) {
    return GetMultiCellBlockHandler().GetUnit(&chip) || GetChampagneHandler().GetUnit(&chip) ||
           ChipTypeRule::IsBigBlockType(chip.record->Element);
}

// ---- The end of a move ----

bool GimmickManager::RunSettleGimmicks() {
    GimmickManager& self = Board::GetGimmickManager();
    // Once a round is running the answer stays true, and no second one starts. Without one, a
    // possible merge or pull is needed to begin.
    if (!self.settling_ && !GetMergeDoorHandler().CanMerge() && !GetMagnetHandler().CanPull()) return false;
    if (!self.settling_) Board::GetInstance()->StartSequence(self.settling_, self.Settle());
    return true;
}

bool GimmickManager::IsMergeOrMagnetRunning() {
    return bool(Board::GetGimmickManager().settling_);
}

Hold GimmickManager::AcquireBusyToken(std::string_view owner) {
    return Board::GetGimmickManager().busyTokens.Take(owner);
}
bool GimmickManager::IsBusy() {
    return !Board::GetGimmickManager().busyTokens.IsEmpty();
}

Sequence GimmickManager::Settle() {
    Hold effect = Board::BeginPlayingEffect("merges and magnets");
    co_await GetMergeDoorHandler().MergeAll();
    co_await GetMagnetHandler().PullAll();
    effect.Release();
    // Cleared before the restart, so that the next RunSettleGimmicks can begin a new round for
    // merges that the magnets made possible.
    settling_ = nullptr;
    Board::GetInstance()->RestartBoardLoop();
}

Sequence GimmickManager::FinishHits() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto isOver = [&] {
        return events.CountChipEvents(ChipEventState::All, ChipEventType::Damage) == 0 &&
               events.CountChipEvents(ChipEventState::All, ChipEventType::Break) == 0;
    };
    // The counts are taken again each frame, so hits and breaks queued by earlier ones are played
    // too.
    while (!isOver()) {
        Board::GetInstance()->PlayPendingDamage();
        Board::GetInstance()->PlayPendingBreaks();
        co_await NextFrame();
    }
}
