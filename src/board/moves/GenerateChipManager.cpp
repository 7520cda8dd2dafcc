/*
 * Picks the element of each new chip, spawns it and keeps count of what was made. ResetForStage
 * has to run before the colours are drawn, because it guarantees that the list of stage colours is
 * not empty. Supply points ask the limits through Choose before they create anything, while
 * balanced and replacement chips look at the combo and the neighbours instead. All chips are
 * finally made in CreateChip, which raises the counts that the next choice is measured against.
 */
#include "board/moves/GenerateChipManager.h"
#include "board/Board.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/SharedRandom.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/StageMainBoard.h"
#include "engine/base/Log.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageMap.h"
#include "tables/IngameBalance.h"
#include "tables/IngameObject.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "util/PoolManager.h"
#include "util/Values.h"

namespace {
using enum ChipElement;

constexpr int MaxSameColorRun = 3;

// The result serves as an index, so count must be at least 1. The source is shared: an added,
// dropped or reordered draw changes what later draws give.
int Draw(size_t count) {
    return SharedRandom::BoardSource.Range(0, int(count));
}

// Limits count potions of all colours together, and tubes too.
ChipElement GroupOf(ChipElement element) {
    return ChipTypeRule::IsColourPotion(element) ? PotionAll : ChipTypeRule::IsColourTube(element) ? TubeAll : element;
}

// Unknown names are logged and left out, so the list can come back empty. Duplicates stay, and a
// colour listed twice is drawn twice as often.
std::vector<ChipElement> ParseColors(const std::vector<std::string>& names) {
    std::vector<ChipElement> colors;
    for (const std::string& name : names)
        if (const ChipElement color = ChipNames::ParseColorName(name); color != Invalid)
            colors.push_back(color);
        else
            Log::Error("stage {}: \"{}\" is no colour of chips", IngameState::GetStageId(), name);
    return colors;
}

// The weights keep the order of point.random, so the result is an index into it. The caller takes
// a negative one to mean that nothing can be drawn.
int DrawSupplyItem(const SupplyPoint& point) {
    std::vector<int> weights;
    for (const SupplyItem& item : point.random) weights.push_back(item.weight);
    return SharedRandom::BoardSource.PickWeighted(weights);
}

// Accepts null, so that sides beyond the edge need no check of their own.
const Chip* NormalChipAt(const AreaInfo* cell) {
    const Chip* chip = cell ? cell->chip.Get() : nullptr;
    return chip && chip->record->Type == IngameObjectType::Normal ? chip : nullptr;
}

// True if a chip of the neighbour's element would match in the cell: in a row behind it, in a row across the cell, or
// in the square that lies clockwise from it.
bool WouldMatch(const AreaInfo& cell, Direction toNeighbour) {
    const AreaInfo* neighbour = cell.GetSideArea(toNeighbour);
    const Chip* chip = NormalChipAt(neighbour);
    if (!chip) return false;
    const auto isAlike = [&](const AreaInfo* other) {
        const Chip* standing = NormalChipAt(other);
        return standing && standing->record->Element == chip->record->Element;
    };
    // Just one of the four squares around the cell is tested here. The others are covered because
    // PickNoMatchColor asks for all four sides.
    const auto [corner, side] = Directions::GetClockwise(toNeighbour);
    return isAlike(neighbour->GetSideArea(toNeighbour)) ||
           (isAlike(cell.GetSideArea(corner)) && isAlike(cell.GetSideArea(side))) ||
           isAlike(cell.GetSideArea(Directions::GetOpposite(toNeighbour)));
}
}

// ---- The stage ----

void GenerateChipManager::ResetForStage() {
    regenLimits_.clear();
    regenCounts_.clear();
    missionRegenCounts_.clear();
    sameColorRun_.clear();
    regenColorFallback_ = false;
    // The points are used up during play, as sequences and weighted lists lose items, so they are
    // filled anew for each stage.
    supplyPoints_ = StageBuilder::GetSupplyPoints();
    const auto* stage = IngameState::GetStageRecord();
    balance_ = stage ? Table::IngameBalance.TryGetIngameBalanceById(stage->BalanceTableId) : nullptr;
    strictAvoidChance_ = TableManager::GetConstInt(ConstKey::StrictAvoidChance);
    avoidComboLimit_ = TableManager::GetConstInt(ConstKey::AvoidComboLimit);
    if (IngameState::GetStageMap())
        for (const MapRegenLimit& limit : IngameState::GetStageMap()->genData.regenData) {
            // A mission entry without a count is tracked only for its goal, and one with a count
            // of 5 gets a limit as well. Limits and counts are filled together and so share their
            // keys, which IsUnderRegenLimit relies on.
            if (limit.element == Invalid) continue;
            if (limit.isMission) missionRegenCounts_[limit.element] = 0;
            if (limit.count < 1) continue;
            regenCounts_[limit.element] = 0;
            regenLimits_[limit.element] = limit.count;
            // One limited basic colour is enough to make the supply choose fruits by
            // PickRegenColor for the whole stage.
            regenColorFallback_ |= ChipTypeRule::IsBasicColour(limit.element);
        }

    stageColors_ = ParseColors(Values::SplitToList(IngameState::GetFixedChips()));
    // Random colours come on top of the fixed ones. With five names and a count of 3, two names
    // are struck out by chance; with fewer names than the count, all stay.
    if (const int count = IngameState::GetRandomChipCount(); count > 0) {
        auto names = Values::SplitToList(IngameState::GetRandomChips());
        while (int(names.size()) > count) names.erase(names.begin() + Draw(names.size()));
        const auto colors = ParseColors(names);
        stageColors_.insert(stageColors_.end(), colors.begin(), colors.end());
    }
    // The colour picks draw an index from this list and PickRegenColor divides by its size, so it
    // must never be empty.
    if (stageColors_.empty()) stageColors_ = {Red, Green, Blue, Yellow};
}

// Colours are added in this fixed order and none are removed: {Red, Blue} with 4 wanted becomes
// {Red, Blue, Green, Yellow}. The list stays shorter if more are wanted than there are basic
// colours to add.
void GenerateChipManager::FillStageColors() {
    const size_t wanted = size_t(std::max(TableManager::GetConstInt(ConstKey::FeverColorCount), 0));
    for (const ChipElement color : {Red, Green, Blue, Yellow, Purple}) {
        if (stageColors_.size() >= wanted) return;
        if (std::ranges::find(stageColors_, color) == stageColors_.end()) stageColors_.push_back(color);
    }
}

// ---- Making chips ----

namespace {
// Chips come from a pool, so waiting events and actions of the old chip must not reach whatever
// the object is used for next.
void OnChipReleased(Chip* chip) {
    Board::GetChipEventQueue().ForgetChip(chip);
    chip->ClearActions();
}
}

Chip* GenerateChipManager::CreateChip(int x, int y, ObjectRow row, bool place, const LayerInfoRef& layer) {
    using enum IngameObjectType;
    if (!row || !ChipTypeRule::IsOneOf(row->Type, {Normal, SpecialChip, Block, BigBlock, BrushChip, Magnet}))
        return nullptr;
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::ChipContainer, row->ContainerPrefab,
                                                  StageMainBoard::GetLayerTransform(BoardLayer::Chip));
    auto* chip = object ? object->Get<Chip>() : nullptr;
    if (!chip) return nullptr;
    object->SetLayerOfAll(0);
    chip->InitFromRecord(x, y, row, layer);
    if (place) {
        // The chip has to be placed before its cell is asked for the curtain.
        Board::GetInstance()->PlaceChip(x, y, chip);
        if (const AreaInfo* cell = chip->GetCell(); cell && cell->curtain) chip->SetUnderCurtain(true);
    }
    chip->AddReleaseCallback(OnChipReleased);
    // Reached only when a chip was really made, so a failed spawn uses up no limit. Chips that are
    // not placed count too.
    CountGenerated(row->Element);
    return chip;
}

// An element without a row is no special case here: CreateChip turns it into null.
Chip* GenerateChipManager::CreateChipByElement(AreaInfo& cell, ChipElement element, int grade,
                                               const LayerInfoRef& layer) {
    return CreateChipInArea(cell, Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, grade), true, layer);
}

Chip* GenerateChipManager::CreateMapChip(const CellSetup& setup) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(setup.element, setup.level);
    return CreateChip(setup.x, setup.y, row, true, setup.GetLayerByElement(setup.element));
}

Chip* GenerateChipManager::CreateReplacementChip(AreaInfo& cell) {
    return CreateChipByElement(cell, PickNoMatchColor(cell), 1);
}

// Other than in CreateChip, the row must not be null. Covers lie on the slot layer and count
// towards no limit.
CoverContainer* GenerateChipManager::CreateCoverContainer(AreaInfo* cell, ObjectRow row,
                                                          const Delegate<void(AreaInfo*)>& gone) {
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::ChipContainer, row->ContainerPrefab,
                                                  StageMainBoard::GetLayerTransform(BoardLayer::Slot));
    auto* cover = object ? object->Get<CoverContainer>() : nullptr;
    if (!cover) return nullptr;
    object->SetLayerOfAll(0);
    cover->Init(cell, row, gone);
    return cover;
}

// ---- Supply points ----

Chip* GenerateChipManager::CreateSupplyChip(const AreaInfo& entry, AreaInfo& target) {
    // Once all goals are reached the supply points bring nothing more.
    if (StageMissionManager::AreAllMissionsComplete()) return nullptr;
    const auto found = supplyPoints_.find(entry.key);
    // A supply point works only while gravity runs in one of its directions. Its sequence goes
    // first; when that is empty or its front item has to wait, the weighted list steps in.
    if (found != supplyPoints_.end() && HasDirection(found->second.directions, Board::GetGravityDirection())) {
        if (Chip* chip = CreateFromSequence(found->second, target)) return chip;
        return CreateFromRandom(found->second, target);
    }
    // Without colour limits the colour stays Invalid, no chip is made, and the caller has to bring
    // the fruit itself.
    const ChipElement color = regenColorFallback_ ? PickRegenColor() : Invalid;
    Chip* chip = CreateChipByElement(target, color, 1);
    if (chip && color == Purple) Board::GetSpecialChipManager().CollectTargetsForChip(chip);
    return chip;
}

// Keeps two reasons for refusal apart. At the regeneration limit the element is Invalid but not
// used up, so it can return once UncountGenerated lowers the count. At the goal's total it is used
// up, and callers check that first, since both can hold at once.
GenerateChipManager::Choice GenerateChipManager::Choose(const SupplyItem& item) const {
    if (item.element == PotionRandom || item.element == AnyBasic) {
        const bool isPotion = item.element == PotionRandom;
        const ChipElement drawn = isPotion ? PickRandomPotion() : PickRegenColor();
        return {drawn, drawn != Invalid && !IsUnderMissionLimit(isPotion ? PotionAll : drawn)};
    }
    // Potions and tubes are measured as a group, but the item's own element is what gets created.
    const ChipElement group = GroupOf(item.element);
    return {IsUnderRegenLimit(group) ? item.element : Invalid, !IsUnderMissionLimit(group)};
}

Chip* GenerateChipManager::CreateFromSequence(SupplyPoint& point, AreaInfo& target) {
    while (!point.sequence.empty()) {
        // Copied, because the item is erased from the sequence before it is used.
        const SupplyItem item = point.sequence.front();
        const auto [element, isUsedUp] = Choose(item);
        // A waiting item blocks all those behind it. With a used-up item, a waiting one and a
        // fruit in line, the first is erased, the second stays in front, and null is returned.
        if (!isUsedUp && element == Invalid) return nullptr; // It waits for its turn.
        point.sequence.erase(point.sequence.begin());
        if (isUsedUp) continue;
        if (Chip* chip = CreateSupplied(item, element, target)) return chip;
    }
    return nullptr;
}

Chip* GenerateChipManager::CreateFromRandom(SupplyPoint& point, AreaInfo& target) {
    // Each further round follows an erased item, so the loop comes to an end.
    for (int drawn = DrawSupplyItem(point); drawn >= 0; drawn = DrawSupplyItem(point)) {
        const auto item = point.random.begin() + drawn;
        auto [element, isUsedUp] = Choose(*item);
        // The verdict holds only for the colour just drawn, and the next draw may give another, so
        // the item stays in the list.
        if (isUsedUp && item->element == AnyBasic) return nullptr;
        if (isUsedUp) {
            point.random.erase(item);
            continue;
        }
        const ChipElement group = GroupOf(item->element);
        const bool isFruit = ChipTypeRule::IsOneOf(group, {PotionRandom, AnyBasic, PotionAll, TubeAll}) ||
                             ChipTypeRule::IsBasicColour(group);
        // Something like a block that is held back by its limit gives way to a fruit here. Fruits,
        // potions and tubes get no such substitute and end in null.
        if (element == Invalid && regenColorFallback_ && !isFruit) element = PickRegenColor();
        return element == Invalid ? nullptr : CreateSupplied(*item, element, target);
    }
    return nullptr;
}

Chip* GenerateChipManager::CreateSupplied(const SupplyItem& item, ChipElement element, AreaInfo& target) {
    const bool hasDirection = item.direction != Direction::Invalid;
    Chip* chip = CreateChipByElement(
        target, element, item.level,
        hasDirection ? std::make_shared<DirectionLayerInfo>(element, item.level, item.direction) : LayerInfoRef());
    if (!chip) return nullptr;
    // The clip depends on gravity as well as on the item's direction, and is chosen for the
    // gravity at the time of creation.
    if (hasDirection) chip->SetIdleClip(Directions::GetClipName(item.direction, Board::GetGravityDirection()));
    Board::GetSpecialChipManager().CollectTargetsForChip(chip);
    return chip;
}

// ---- Limits ----

void GenerateChipManager::CountGenerated(ChipElement element) {
    for (Counts* counts : {&regenCounts_, &missionRegenCounts_})
        if (const auto found = counts->find(GroupOf(element)); found != counts->end()) ++found->second;
}

// Lowering the first count makes room for a new chip under the limit; the goal's count follows
// only on request. Call it once per counted chip, as nothing stops the counts at zero.
void GenerateChipManager::UncountGenerated(ChipElement element, bool ofMissionToo) {
    for (Counts* counts : {&regenCounts_, &missionRegenCounts_}) {
        const auto found = counts->find(GroupOf(element));
        if (found != counts->end() && (counts == &regenCounts_ || ofMissionToo)) --found->second;
    }
}

// Expects the group, such as PotionAll, and not a single potion colour. With a limit of 3 the
// third chip is still allowed and the fourth is not.
bool GenerateChipManager::IsUnderRegenLimit(ChipElement element) const {
    const auto limit = regenLimits_.find(element);
    return limit == regenLimits_.end() || regenCounts_.at(element) < limit->second;
}

// Compares chips created, not collected, with the goal's total; the first goal that fits decides.
// For a goal of 5 MagnetN, MagnetS stops after 5 as well. Elements that are not tracked, or that
// no goal names, are not held back.
bool GenerateChipManager::IsUnderMissionLimit(ChipElement element) const {
    const auto count = missionRegenCounts_.find(element);
    if (count == missionRegenCounts_.end()) return true;
    // Magnets and keys come for a goal that names their other half.
    const ChipElement partner = element == MagnetS ? MagnetN : element == Merge_Key ? Merge_Door : element;
    for (const MissionInfo& mission : StageMissionManager::GetMissions())
        if (mission.element == element || mission.element == partner) return count->second < mission.total;
    return true;
}

// Only the weighted lists are cleared. Sequences keep their items, and Choose sorts them out when
// their turn comes.
void GenerateChipManager::RemoveMissionSupply(ChipElement element) {
    if (!missionRegenCounts_.contains(element)) return;
    for (auto& [key, point] : supplyPoints_) {
        const auto item = std::ranges::find(point.random, element, &SupplyItem::element);
        if (item != point.random.end()) point.random.erase(item);
    }
}

// ---- Colours ----

ChipElement GenerateChipManager::PickRegenColor() const {
    // Starts at a random colour and takes the next one that has room. Of Red, Green and Blue with
    // Green at its limit, a start at Green gives Blue, so Blue comes twice as often as Red.
    // Invalid means that all are at their limits.
    const size_t start = size_t(Draw(stageColors_.size()));
    for (size_t i = 0; i < stageColors_.size(); ++i) {
        const ChipElement color = stageColors_[(start + i) % stageColors_.size()];
        if (IsUnderRegenLimit(color)) return color;
    }
    return Invalid;
}

ChipElement GenerateChipManager::PickRandomPotion() const {
    const ChipElement color = PickAnyColor();
    // Relies on the potions standing in the enum in the same order as the colours: the distance
    // from Red is carried over to PotionRed. The limit is that of all potions together.
    return IsUnderRegenLimit(PotionAll) ? ChipElement(int(PotionRed) + int(color) - int(Red)) : Invalid;
}

ChipElement GenerateChipManager::PickAnyColor() const {
    return stageColors_[size_t(Draw(stageColors_.size()))];
}

Chip* GenerateChipManager::CreateBalancedChip(AreaInfo& target) {
    const Board& board = *Board::GetInstance();
    // Combos 0 and 1 use the first ratio, combo 3 the third, and 5 or more the fifth. Without a
    // balance record the chance is 0.
    const int chance = balance_ ? balance_->GetComboRatio(std::clamp(board.GetComboCount() - 1, 0, 4)) : 0;
    ChipElement color = chance < 1 && !Board::IsInBoard(target.point)
                            ? PickNoMatchColor(target)
                            : PickNeighbourColor(target, balance_ ? std::min(chance, balance_->MaxRatio) : 0);
    // The new draw looks at neither neighbours nor limits and may give the same colour again, so
    // longer runs become rarer but remain possible.
    if (sameColorRun_.size() > MaxSameColorRun && color == sameColorRun_.back()) color = PickAnyColor();
    // Compared after the redraw, so the list holds one colour only: Red, Red followed by Blue
    // becomes just Blue.
    if (!sameColorRun_.empty() && color != sameColorRun_.back()) sameColorRun_.clear();
    sameColorRun_.push_back(color);
    return CreateChipByElement(target, color, 1);
}

ChipElement GenerateChipManager::PickNeighbourColor(const AreaInfo& cell, int chance) const {
    // The chance is in thousandths, so 250 copies a neighbour in a quarter of the cases.
    if (Draw(1000) < chance) {
        std::vector<ChipElement> colors;
        for (const Direction side : FourSides) {
            const Chip* chip = NormalChipAt(cell.GetSideArea(side));
            const auto isIn = [&](const std::vector<ChipElement>& list) {
                return std::ranges::find(list, chip->record->Element) != list.end();
            };
            // The chip must be tested first, because isIn reads its record. Each colour enters
            // once: two red neighbours and a blue one give Red and Blue the same odds.
            if (chip && isIn(stageColors_) && !isIn(colors)) colors.push_back(chip->record->Element);
        }
        if (!colors.empty()) return colors[size_t(Draw(colors.size()))];
    }
    return PickNoMatchColor(cell);
}

ChipElement GenerateChipManager::PickNoMatchColor(const AreaInfo& cell) const {
    std::vector<ChipElement> free = stageColors_;
    // A limit of 2 avoids matches at combos 0 to 2; from 3 on all stage colours are open.
    if (avoidComboLimit_ >= Board::GetInstance()->GetComboCount()) {
        // Strict: only colours that would match at once are avoided.
        const bool isStrict = Draw(1000) < strictAvoidChance_;
        // With Red to the left and right and Green above, the loose way strikes out both colours.
        // The strict way strikes out Red, which would make a row, and Green only if it would match
        // too.
        for (const Direction side : {Direction::Left, Direction::Top, Direction::Right, Direction::Bottom}) {
            const AreaInfo* neighbour = cell.GetSideArea(side);
            if (neighbour && neighbour->chip && (!isStrict || WouldMatch(cell, side)))
                std::erase(free, neighbour->chip->record->Element);
        }
    }
    // Four different neighbours can rule out four colours; then any stage colour is taken and a
    // match is accepted.
    return free.empty() ? PickAnyColor() : free[size_t(Draw(free.size()))];
}
