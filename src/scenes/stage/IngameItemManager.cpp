/*
 * Brings chosen and bought items onto the board of a stage. Items that stand for a chip gather in
 * waiting_, while a score bonus takes effect at once. ApplyStartItems pairs waiting items with
 * cells and starts a routine that changes the chips after a short delay. An item with a chip
 * counts as used only once that chip is placed; items that find no cell, or whose cell is no
 * longer free, stay in waiting_ for another call.
 */
#include "scenes/stage/IngameItemManager.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/ScoreManager.h"
#include "board/SharedRandom.h"
#include "board/StageMissionManager.h"
#include "board/views/BoardFx.h"
#include "core/SoundManager.h"
#include "engine/base/Text.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/log/AnalyticsEvents.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "ui/FxManager.h"

namespace {
constexpr std::string_view ScoreRateItem = "ScoreBonus";
// Seconds until the chips change, and from then on until the play continues.
constexpr float ChangeDelay = 0.4f, RestDelay = 0.1f;

// An empty slot is as free as one with an unbound normal chip. Put asks this again after the
// delay, since the cell was chosen before it.
bool IsFree(const AreaInfo& cell) {
    return cell.hasSlot && !cell.HasCoverLayer() && !cell.GetCurtain() &&
           (!cell.chip || (cell.chip->record->Type == IngameObjectType::Normal && !cell.chip->IsBound()));
}

// Fruit that the player still needs is only taken if nothing else is left.
std::vector<AreaInfo*> FindCellsAmidPlay(size_t count) {
    // May return more cells than asked for, as the empty ones are added all together; ChoosePlaces
    // cuts the surplus. With count 3, two chips that no mission needs, no empty cell and four
    // needed fruits, the result is the two chips and one fruit.
    std::vector<AreaInfo*> cells, empty;
    AreaInfoManager::CollectEmptyAndNormalCells(cells, empty);
    const std::vector<ChipElement> wanted = StageMissionManager::GetOpenMissionElements();
    // The partition moves needed fruit to the back and returns that tail. Each cell in this list
    // must hold a chip, because its element is read without a check.
    const auto needed = std::ranges::stable_partition(cells, [&](const AreaInfo* cell) {
        return std::ranges::find(wanted, cell->chip->record->Element) == wanted.end();
    });
    // Copied first, because the erase below makes the range in needed invalid.
    const std::vector<AreaInfo*> last(needed.begin(), needed.end());
    cells.erase(needed.begin(), needed.end());
    if (cells.size() < count) cells.insert(cells.end(), empty.begin(), empty.end());
    for (size_t i = 0; i < last.size() && cells.size() < count; ++i) cells.push_back(last[i]);
    return cells;
}
}

void IngameItemManager::ApplyScoreRateItem() {
    for (const IngameItemSlot* slot : Boosters::GetActiveSlots()) {
        const Table::tb_ItemIngame& row = *slot->ingameRow;
        if (row.GetObjectElement() != ChipElement::Invalid)
            waiting_.push_back({&row, false});
        else if (row.ObjectName == ScoreRateItem) {
            // A parameter of 15 adds a rate of 0.15 and shows 15 on the screen; text that isn't a
            // number counts as 0.
            const float percent = Text::ParseFloat(row.Parameter).value_or(0);
            Board::GetScoreManager().AddScoreRate(percent * 0.01f);
            if (auto* hud = StageSceneUI::GetInstance()) hud->ShowScoreBonus(int(percent));
            Use({&row, false});
        }
    }
}

void IngameItemManager::AddPendingItem(const Table::tb_ItemIngame* row) {
    if (row && row->ItemType == IngameItemKind::Starter && row->GetObjectElement() != ChipElement::Invalid)
        waiting_.push_back({row, true});
}

void IngameItemManager::Use(const Item& item) {
    if (!item.row->CountKey.empty()) AnalyticsEvents::AddCount(item.row->CountKey, 1);
    if (!item.row->StartSfx.empty()) SoundManager::PlaySound(item.row->StartSfx);
    // A bought item takes nothing out of a booster slot, even if the same item also lies in one.
    if (IngameItemSlot* slot = item.isBought ? nullptr : Boosters::GetSlot(item.row->Id)) slot->ConsumeBooster();
}

void IngameItemManager::ApplyStartItems(const Action& callback) {
    std::vector<Place> places = ChoosePlaces();
    // With nothing to place, the callback runs at once, without delay and without holding the
    // board.
    if (places.empty()) return callback();
    IngameClock::StartRoutine(PlaceAll(std::move(places), callback));
}

// Cells that lay amid others when the stage began come first.
std::vector<AreaInfo*> IngameItemManager::FindCells(size_t count) const {
    std::vector<AreaInfo*> cells;
    if (isPurchasePhase)
        cells = FindCellsAmidPlay(count);
    else
        cells = SharedRandom::ShuffleList(AreaInfoManager::CollectWeightedFillCells(int(count)));
    // Higher priority comes first. The sort is stable, so cells of equal priority keep the order
    // from above: shuffled at the start, or by need amid the play.
    std::ranges::stable_sort(cells, std::greater(), &AreaInfo::priority);
    return cells;
}

std::vector<IngameItemManager::Place> IngameItemManager::ChoosePlaces() {
    std::vector<Place> places;
    if (waiting_.empty()) return places;
    const std::vector<AreaInfo*> cells = FindCells(waiting_.size());
    // With three items and two cells, two places are made and the third item goes on waiting.
    const size_t count = std::min(cells.size(), waiting_.size());
    for (size_t i = 0; i < count; ++i) {
        ChipElement element = waiting_[i].row->GetObjectElement();
        // This element stands for either direction, so a random bit settles it before the table is
        // asked.
        if (element == ChipElement::HorizVert)
            element = SharedRandom::BoardSource.NextBit() ? ChipElement::Vertical : ChipElement::Horizontal;
        places.push_back({waiting_[i], Table::IngameObject.TryGetIngameObjectByElementAndGrade(element), cells[i]});
    }
    // Chosen items leave the list now, so a call during the delay can't place them twice. PlaceAll
    // puts back those that fail.
    waiting_.erase(waiting_.begin(), waiting_.begin() + long(count));
    return places;
}

// Both parameters are taken by value, because the routine goes on after its caller has returned
// and a reference could dangle.
Sequence IngameItemManager::PlaceAll(std::vector<Place> places, Action callback) {
    Hold hold = Board::BeginPlayingEffect("start items");
    co_await IngameClock::Wait(ChangeDelay);
    // Afterwards places holds only the items that reached the board, so the loop below uses up no
    // others.
    std::erase_if(places, [this](const Place& place) {
        const bool isPut = Put(place);
        if (!isPut) waiting_.push_back(place.item); // The cell has changed in the meantime.
        return !isPut;
    });
    co_await IngameClock::Wait(RestDelay);
    for (const Place& place : places) Use(place.item);
    // The hold ends before the callback, so whatever that starts doesn't run under this effect.
    hold.Release();
    callback();
}

bool IngameItemManager::Put(const Place& place) {
    if (!place.object || !place.cell || !IsFree(*place.cell)) return false;
    StageScene& stage = *StageScene::GetInstance();
    FxManager::PlayFx(place.object->StarterItemChangeFx, FxOnBoard(place.cell->centre));
    if (Chip* chip = place.cell->chip) {
        // Reported before the change, while the record still tells which element the chip had.
        Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, chip->record->Element, chip,
                                                           nullptr);
        stage.board->ChangeChipObject(chip, place.object);
        return true;
    }
    Chip* made = Board::GetGenerateChipManager().CreateChipInArea(*place.cell, place.object, false);
    if (made) stage.board->PlaceChipOnArea(place.cell, made, true);
    // Without a new chip this is false, and the item waits again.
    return made;
}
