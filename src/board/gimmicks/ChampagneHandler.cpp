/*
 * Runs the champagnes: Register builds a unit for a chip, TryTake and CountArrived of the base
 * fill it, and Complete queues the chip to break. The end of that break calls Fire, which clears
 * the cells, shoots along the direction and has the handler drop the unit. RemoveUnit then
 * rebuilds targets and queues match checks and gravity, as the board has changed.
 */
#include "board/gimmicks/ChampagneHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickConditionTarget.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/gimmicks/PathShot.h"
#include "board/map/CellLayerInfo.h"
#include "board/moves/GravityManager.h"
#include "board/special/SpecialChipManager.h"
#include "tables/IngameObject.h"

bool ChampagneUnit::Init(Chip* champagne, const SizedTargetLayerInfo& record) {
    // Comes first, because Setup below reads conditionRow.
    if (!SetCondition(record.conditionElement, record.conditionCount)) return false;
    cells = MultiCellBlockHandler::CoverCells(champagne, record.width, record.height);
    if (cells.empty()) return false;
    id = record.sequence;
    chip = champagne;
    direction_ = record.direction;
    // The lambda shares ownership of the unit, which so outlives its removal from units while Fire
    // still runs.
    chip->onBreakEnd = {Board::GetInstance(), [self = shared_from_this()] { self->Fire(); }};
    if (chip->viewUnit) counter = chip->viewUnit->Get<GimmickConditionTarget>();
    if (counter) counter->Setup(conditionRow->MissionIcon, displayed);
    return true;
}

bool ChampagneUnit::TryTake(MissionType kind, ChipElement element) {
    // One covered or curtained cell is enough to block the whole bottle.
    const bool isCovered =
        std::ranges::any_of(cells, [](const auto& cell) { return cell->HasCoverLayer() || cell->curtain; });
    return !isCovered && ConditionUnit::TryTake(kind, element);
}

std::string_view ChampagneUnit::GetArrivalSound() const {
    return chip ? std::string_view(chip->record->DamageSfx) : std::string_view();
}

void ChampagneUnit::Complete() {
    if (counter) counter->PlayComplete(false);
    if (!chip) return;
    if (chip->IsBound()) chip->BreakBind();
    Board::GetChipEventQueue().QueueBreak(chip);
    chip->OnBreakBegin();
    Board::GetInstance()->RestartBoardLoop();
}

void ChampagneUnit::Fire() {
    // Emptied before RemoveUnit queues gravity, so that chips can fall into these cells.
    for (const Ref<AreaInfo>& cell : cells) AreaInfoManager::SetChipAt(cell->point.x, cell->point.y, nullptr);
    PathShot shot(chip, direction_);
    // To the left and up, the shot begins a cell behind the bottle's first one.
    const Direction back = Directions::GetOpposite(direction_);
    const Point2 behind = Directions::Offset(cells.front()->point, back);
    if (HasDirection(direction_, Direction::TopLeft) && AreaInfoManager::GetArea(behind)) shot.Hit(behind);
    for (const Point2 cell : shot.GetCells()) shot.Hit(cell);
    GimmickManager::GetChampagneHandler().RemoveUnit(id);
}

void ChampagneHandler::Register(Chip* chip) {
    const auto* record = dynamic_cast<const SizedTargetLayerInfo*>(chip->layerInfo.get());
    // Sequence 0 gets no unit, and a sequence already in use keeps its first.
    if (!record || record->sequence == 0 || units.contains(record->sequence)) return;
    const auto unit = std::make_shared<ChampagneUnit>();
    // A unit that Init turns down is not kept.
    if (unit->Init(chip, *record)) units[unit->id] = unit;
}

const ChampagneUnit* ChampagneHandler::GetUnit(const Chip* chip) const {
    for (const auto& [id, unit] : units)
        if (unit->chip == chip) return unit.get();
    return nullptr;
}

void ChampagneHandler::RemoveUnit(int id) {
    // Erased before the rebuild, so that units no longer holds it by then.
    units.erase(id);
    Board::GetSpecialChipManager().RebuildTargets();
    Board::GetChipEventQueue().QueueMatchCheckAll();
    GravityManager::EnqueueAllGravityStarts();
    Board::GetInstance()->RestartBoardLoop();
}
