/*
 * Hangs curtains over rectangles of cells and opens them once their condition is met or OpenAll is
 * called. Init creates a curtain on each cell that exists and sorts the cells by row; BuildEdges
 * then draws one outline around the whole. Open may be called repeatedly but starts a single
 * sequence, which lifts the rows from the bottom, breaks the cell curtains and at last has the
 * handler remove the unit. That removal sets targets, gravity and the board loop going again.
 */
#include "board/gimmicks/CurtainHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickConditionTarget.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/IngameClock.h"
#include "board/map/CellSetup.h"
#include "board/moves/GravityManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using namespace ObjectAnimDefine;

bool CurtainUnit::Init(AreaInfo* cell, const CurtainCoverInfo& record) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(ChipElement::Curtain, 1);
    // Checked before any cell is touched, so a failed Init leaves no curtain behind.
    if (!row || !SetCondition(record.conditionElement, record.conditionCount)) return false;
    id = record.sequence;
    const auto [x, y] = cell->point;
    for (int i = 0; i < record.width; ++i)
        for (int k = 0; k < record.height; ++k) {
            // The given cell is the corner with the lowest x and y. Places without a cell are left
            // out, so the curtain may have gaps.
            AreaInfo* covered = AreaInfoManager::GetArea(x + i, y + k);
            if (!covered) continue;
            covered->CreateCurtain(id, {});
            if (!covered->curtain) continue;
            rows_[y + k].push_back(covered);
        }
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Object, row->OptionPrefab,
                                                  StageMainBoard::GetLayerTransform(BoardLayer::Slot));
    // From here on a missing counter is no failure: the curtain hangs and counts without showing
    // its number.
    if (!object) return true;
    object->SetLocalScale(Vector3::One * (record.width == 1 || record.height == 1 ? 0.7f : 1));
    // Half the sum of the first and last cell's positions is the middle of the rectangle. A
    // curtain of 3 by 2 at (2, 4) ends at (4, 5), so its counter sits at (3, 4.5) in cells.
    object->SetLocalPosition((cell->centre + BoardSpace::CellToPosition(x + record.width - 1, y + record.height - 1)) /
                             2);
    counter = object->Get<GimmickConditionTarget>();
    if (!counter) {
        PoolManager::Despawn(object);
        return true;
    }
    counter->Setup(conditionRow->MissionIcon, displayed);
    // Dimming a cell's curtain dims the shared counter too. This needs the curtains made above and
    // a counter that exists.
    for (const auto& [row, cells] : rows_)
        for (const Ref<AreaInfo>& covered : cells)
            covered->curtain->setDim = {counter.Get(), &GimmickConditionTarget::SetDim};
    return true;
}

void CurtainUnit::BuildEdges() {
    for (const auto& [y, cells] : rows_)
        for (const Ref<AreaInfo>& cell : cells) {
            ChipUnitGroupEdge* edge = cell->curtain->GetGroupEdge();
            if (!edge) continue;
            edge->areaInfo = cell;
            for (const Direction side : FourSides) {
                const AreaInfo* next = cell->GetSideArea(side);
                // Sides are joined only within one id, so two curtains that touch keep the outline
                // between them. The neighbours must have their curtains before this runs.
                edge->SetJoined(side, next && next->curtain && next->curtainId == id);
            }
            edge->ShowOutline();
        }
}

std::string_view CurtainUnit::GetArrivalSound() const {
    return conditionRow->MissionCountSfx;
}

void CurtainUnit::Open() {
    // The last event and OpenAll can both get here; the second call does nothing.
    if (std::exchange(isOpening_, true)) return;
    const float wait = counter ? counter->PlayComplete(true) : 0;
    // The sequence owns a share of the unit, so the unit outlives its removal from the handler's
    // map.
    IngameClock::StartRoutine(OpenSequence(shared_from_this(), wait));
}

Sequence CurtainUnit::OpenSequence(std::shared_ptr<CurtainUnit> unit, float wait) {
    Board::GetInstance()->onTargetsGone();
    const Hold effect = Board::BeginPlayingEffect("curtain");
    co_await Seconds(wait);
    SoundManager::PlaySoundUnlimited("curtain-hit"); // The louder sound comes when the cells break.
    const auto& rows = unit->rows_;
    // Each row plays its clip as many times faster as there are rows, so the whole takes one clip
    // length. With 4 rows and a clip of 1.2 seconds, each row takes 0.3. Without rows the speed is
    // 0, but then the loop that divides by it doesn't run.
    const float speed = float(rows.size());
    const float length = rows.empty() ? 0 : rows.begin()->second.front()->curtain->GetClipLength(OB_remove);
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) { // From below.
        for (const Ref<AreaInfo>& cell : row->second) {
            if (Chip* chip = cell->chip) {
                chip->SetUnderCurtain(false);
                // Big blocks and blocks of several cells are shown without the appear animation.
                if (!ChipTypeRule::IsBigBlockType(chip->record->Element) &&
                    !GimmickManager::GetMultiCellBlockHandler().GetUnit(chip))
                    chip->PlayAppear();
            }
            cell->curtain->PlayClip(OB_remove, speed);
            // True for the top row, which opens last: only there is the destroy effect played.
            if (std::next(row) == rows.rend())
                FxManager::PlayFx(
                    FxNameDefine::Block_Object_Curtain_Destroy,
                    {.parent = cell->curtain->GetObject()->Parent(), .target = cell->curtain->GetObject()});
        }
        co_await Seconds(length / speed);
    }
    // Match checks and breaking wait until all rows are open, so no match starts under a half-open
    // curtain.
    for (const auto& [y, cells] : rows)
        for (const Ref<AreaInfo>& cell : cells) {
            if (cell->chip)
                Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, cell->chip);
            if (cell->curtain) cell->curtain->Break(true);
        }
    if (unit->counter) PoolManager::Despawn(unit->counter->GetObject());
    GimmickManager::GetCurtainHandler().RemoveUnit(unit->id);
}

void CurtainHandler::Register(AreaInfo* cell, const CurtainCoverInfo& record) {
    const auto unit = std::make_shared<CurtainUnit>();
    // The first curtain with a sequence number wins; later ones are ignored, as is one whose Init
    // fails.
    if (!units.contains(record.sequence) && unit->Init(cell, record)) units[unit->id] = unit;
}

void CurtainHandler::BuildEdges() {
    for (const auto& [id, unit] : units) unit->BuildEdges();
}

bool CurtainHandler::OpenAll() {
    // The loop walks a copy, because opening a unit ends in RemoveUnit, which erases from the map.
    const auto all = units;
    for (const auto& [id, unit] : all) unit->Open();
    return !all.empty();
}

void CurtainHandler::RemoveUnit(int id) {
    // The unit leaves the map first; then targets are rebuilt and chips may fall through the cells
    // that were closed.
    units.erase(id);
    Board::GetSpecialChipManager().RebuildTargets();
    GravityManager::EnqueueAllGravityStarts();
    Board::GetInstance()->RestartBoardLoop();
}
