/*
 * Keeps the members of each group and makes them react to hits, breaks and gravity together.
 * Register picks one of three unit classes by element, and its Init hooks the unit into the chip's
 * callbacks; once the board is full, Setup joins the outlines of neighbours. Hits then reach the
 * units through those callbacks, which ask the handler for the group and either queue breaks for
 * all of it or pass damage on to the next knots. Units leave the map through RemoveChip or
 * RemoveGroup, which also give back their outlines.
 */
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipUnit.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using namespace ObjectAnimDefine;

namespace {
constexpr int CandleGroup = 9999; // All candles of a stage are one group.
constexpr std::array Corners{Direction::CornerTopLeft, Direction::CornerTopRight, Direction::CornerBottomLeft,
                             Direction::CornerBottomRight};

GroupGimmickHandler& Handler() {
    return GimmickManager::GetGroupGimmickHandler();
}

void BreakAll(const GroupGimmickHandler::Group& group) {
    // Removed first, so that later callbacks of these chips find no group and can't break it
    // twice. The list passed in has to be the caller's copy, since this erases the one in the map.
    Handler().RemoveGroup(group.front()->groupId);
    for (const auto& member : group) {
        if (!member->chip) continue;
        if (member->chip->IsBound()) member->chip->BreakBind();
        Board::GetChipEventQueue().QueueBreak(member->chip);
        member->chip->PlayDamageFx();
    }
    Board::GetInstance()->RestartBoardLoop();
}

// ---- Flower beds and mines ----

class GroupCornerUnit : public GroupGimmickUnit {
public:
    void Init() override {
        // The captured self keeps the unit alive for the callback after RemoveGroup has dropped it
        // from the map.
        chip->onDamaged = {Board::GetInstance(), [self = shared_from_this(), this] { OnDamaged(); }};
    }

    void Setup() override {
        // Linked sides and corners are gathered into one set of flags, and both the chip's view
        // and the outline get the same set.
        Direction linked = Direction::Invalid;
        for (const Direction side : FourSides)
            if (IsLinked(side)) linked = linked | side;
        for (const Direction corner : Corners)
            if (IsLinked(corner)) linked = linked | corner;
        if (chip && chip->viewUnit) chip->viewUnit->AddGroupEdgeFlags(linked);
        if (!edge) return;
        edge->AddEdgeFlags(linked);
        edge->ApplyCornerLayout();
    }

private:
    // Every hit shakes the whole group. It breaks when its last member has no life left.
    void OnDamaged() {
        const GroupGimmickHandler::Group group = Handler().GetGroup(groupId);
        if (group.empty()) return;
        // Reported for this chip at once, even while the rest of the group still has life.
        if (chip->life < 1)
            Board::GetStageMissionManager().ReportMissionEvent(MissionType::LifeZero, element, chip, cell);
        // The loop doesn't stop early, so that each member with a chip shakes: lives of 0, 0 and 2
        // shake all three but leave isOver false.
        bool isOver = true;
        for (const auto& member : group) {
            if (!member->chip) continue;
            member->chip->PlayAnimationSequence(OB_quake, {}, OB_idle);
            if (member->edge) member->edge->PlayClip(OB_quake);
            isOver = isOver && member->chip->life < 1;
        }
        if (isOver) BreakAll(group);
    }
};

// ---- Knots ----

class GroupForceUnit : public GroupGimmickUnit {
public:
    // Makes CanBreakAlone true for knots, as each unties when its own chip breaks.
    bool BreaksWithGroup() const override { return false; }
    void Init() override {
        chip->onBreakStart = {Board::GetInstance(), [self = shared_from_this(), this] { Untie(); }};
    }

    void Setup() override {
        if (!edge) return;
        for (const Direction side : FourSides) edge->SetJoined(side, IsLinked(side));
        edge->ShowJoinedSides();
    }

private:
    void Untie() {
        if (Board::GetInstance()->IsDecided()) return;
        // Moved out of the unit first, since RemoveChip would despawn the edge at once and cut off
        // its fade.
        if (edge) IngameClock::StartRoutine(FadeOutEdge(std::exchange(edge, nullptr)));
        Handler().RemoveChip(chip);
        IngameClock::StartRoutine(UntieNext(cell, groupId, element));
    }

    static Sequence FadeOutEdge(Ref<ChipUnitGroupEdge> edge) {
        co_await Seconds(edge->PlayClip(OB_remove));
        if (edge) PoolManager::Despawn(edge->GetObject());
    }

    static Sequence UntieNext(Ref<AreaInfo> cell, int groupId, ChipElement element) {
        // Keeps the move from ending during the delay, before the neighbours have been hit.
        const Hold token = GimmickManager::AcquireBusyToken("knot");
        co_await Seconds(TableManager::GetConstFloat(ConstKey::KnotForceDelay));
        for (const Direction side : {Direction::Bottom, Direction::Top, Direction::Left, Direction::Right})
            Force(cell->GetSideArea(side), groupId, element);
        Board::GetInstance()->RestartBoardLoop();
    }

    static void Force(AreaInfo* next, int groupId, ChipElement element) {
        // A curtain shields the neighbour, while a bind is broken and a cover damaged along with
        // the hit. A neighbour that breaks from it starts its own Untie, so the force runs along
        // the group step by step.
        const UseRef<Chip> chip = next && !next->curtain ? next->chip : nullptr;
        if (!chip || Handler().GetGroupId(chip) != groupId) return;
        if (chip->IsBound()) chip->BreakBind();
        if (next->HasCoverLayer()) GimmickManager::GetCoverLayerHandler().Damage(next);
        Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Force,
                                                      .source = element,
                                                      .hitId = Board::GetInstance()->NextDamageNo(),
                                                      .at = next->point});
    }
};

// ---- Candles ----

class GroupBreakUnit : public GroupGimmickUnit {
public:
    void Init() override {
        chip->onDamaged = {Board::GetInstance(), [self = shared_from_this(), this] { OnDamaged(); }};
    }

private:
    void OnDamaged() {
        const GroupGimmickHandler::Group group = Handler().GetGroup(groupId);
        if (group.empty()) return;
        Board::GetSpecialChipManager().RemoveChipFromTargets(chip);
        const float wait = chip->viewUnit ? chip->viewUnit->GetClipLength(OB_hit) : 0;
        chip->PlayAnimationSequence(OB_hit, {}, OB_idle);
        // A candle counts as out at life 1, not 0: lives of 1, 1 and 2 go on, while 1, 1 and 1 end
        // the group.
        const bool isOver =
            std::ranges::all_of(group, [](const auto& member) { return !member->chip || member->chip->life < 2; });
        if (isOver) IngameClock::StartRoutine(BurnDown(wait));
    }

    static Sequence BurnDown(float wait) {
        const Hold token = GimmickManager::AcquireBusyToken("candles");
        co_await Seconds(wait);
        // Asked for again after the wait: two hits can both start this, and the second then finds
        // the group gone.
        const GroupGimmickHandler::Group group = Handler().GetGroup(CandleGroup);
        if (!group.empty()) BreakAll(group);
    }
};

// Candles lean one line of the board after the other.
float DelayOf(Direction gravity, Point2 p) {
    const Point4& board = Board::GetBoardRect();
    const int line = gravity == Direction::Left    ? board.xMax - p.x
                     : gravity == Direction::Right ? p.x - board.xMin
                     : gravity == Direction::Top   ? board.yMax - p.y
                                                   : p.y - board.yMin;
    return 0.04f * float(line);
}

Sequence Lean(UseRef<Chip> candle, std::string_view clip, float delay) {
    co_await Seconds(delay);
    if (candle) candle->PlayAnimationSequence(clip, OB_idle, {});
}
}

// Both the element and the group id have to match, so two beds side by side keep separate
// outlines.
bool GroupGimmickUnit::IsLinked(Direction direction) const {
    const AreaInfo* next = cell->GetSideArea(direction);
    return next && next->chip && next->chip->record->HasGroupElement(element) &&
           Handler().GetGroupId(next->chip) == groupId;
}

void GroupGimmickUnit::ReleaseEdge() {
    if (edge) PoolManager::Despawn(edge->GetObject());
    edge = nullptr;
}

void GroupGimmickHandler::Register(int groupId, Chip* chip) {
    std::shared_ptr<GroupGimmickUnit> unit;
    const ChipElement element = chip->record->Element;
    if (element == ChipElement::Candle)
        unit = std::make_shared<GroupBreakUnit>();
    else if (element == ChipElement::Knot_P || element == ChipElement::Knot_Y)
        unit = std::make_shared<GroupForceUnit>();
    else
        unit = std::make_shared<GroupCornerUnit>();
    unit->groupId = element == ChipElement::Candle ? CandleGroup : groupId;
    unit->element = element;
    unit->chip = chip;
    unit->cell = chip->GetCell();
    SceneObject* object =
        unit->cell && unit->cell->slot
            ? PoolManager::SpawnAsset(AssetCategory::Object, chip->record->OptionPrefab, unit->cell->slot->GetObject())
            : nullptr;
    if (object) unit->edge = object->Get<ChipUnitGroupEdge>();
    if (unit->edge) {
        unit->edge->areaInfo = unit->cell;
        unit->edge->groupId = unit->groupId;
        unit->edge->ShiftSortingOrder(15);
    }
    // Init comes after the fields are set because it writes to the chip's callbacks.
    unit->Init();
    // Takes a released chip out of its group, whatever released it, so the others no longer wait
    // for its life to run out.
    chip->AddReleaseCallback({Board::GetInstance(), [this](Chip* gone) { RemoveChip(gone); }});
    groups_[unit->groupId].push_back(unit);
}

void GroupGimmickHandler::OnBoardBuilt() {
    // Waits until the whole board is registered, since IsLinked needs the group ids of the
    // neighbours.
    for (const auto& [id, group] : groups_)
        for (const auto& unit : group) unit->Setup();
}

void GroupGimmickHandler::OnGravityChanged(Direction gravity) {
    for (const auto& candle : GetGroup(CandleGroup)) {
        if (!candle->chip || candle->chip->HasBind() || candle->cell->curtain || candle->cell->coverLayer) continue;
        const std::string_view clip = gravity == Direction::Left    ? OB_gravity_left
                                      : gravity == Direction::Right ? OB_gravity_right
                                      : gravity == Direction::Top   ? OB_gravity_top
                                                                    : OB_gravity_bottom;
        IngameClock::StartRoutine(Lean(candle->chip, clip, DelayOf(gravity, candle->chip->cellPoint)));
    }
}

// A group is dimmed only when all of its members are.
void GroupGimmickHandler::SetDimmed(bool dim) {
    for (const auto& [id, group] : groups_) {
        // A member without a chip also keeps the group bright.
        const bool isDimmed =
            dim && std::ranges::all_of(group, [](const auto& unit) { return unit->chip && unit->chip->isDarkened; });
        for (const auto& unit : group)
            if (unit->edge) unit->edge->SetDimmed(isDimmed);
    }
}

GroupGimmickHandler::Group GroupGimmickHandler::GetGroup(int groupId) const {
    // The copy shares the units, so callers may remove the group while they walk through it.
    const auto found = groups_.find(groupId);
    return found == groups_.end() ? Group() : found->second;
}

int GroupGimmickHandler::GetGroupId(const Chip* chip) const {
    for (const auto& [id, group] : groups_)
        for (const auto& unit : group)
            if (unit->chip == chip) return id;
    return 0;
}

std::vector<Chip*> GroupGimmickHandler::GetChipsOfGroup(const Chip* chip) const {
    std::vector<Chip*> chips;
    for (const auto& unit : GetGroup(GetGroupId(chip)))
        if (unit->chip) chips.push_back(unit->chip);
    return chips;
}

bool GroupGimmickHandler::CanBreakAlone(const Chip* chip) const {
    const Group group = GetGroup(GetGroupId(chip));
    // A chip without a group may break alone as well; the empty check also guards front().
    return group.empty() || !group.front()->BreaksWithGroup();
}

void GroupGimmickHandler::RemoveGroup(int groupId) {
    // An unknown id gets an empty entry here, which the erase takes away again.
    for (const auto& unit : groups_[groupId]) unit->ReleaseEdge();
    groups_.erase(groupId);
}

void GroupGimmickHandler::RemoveChip(const Chip* chip) {
    const int id = GetGroupId(chip);
    if (id == 0) return;
    Group& group = groups_[id];
    // Gives back the outline inside the predicate, while the unit can still be reached.
    std::erase_if(group, [&](const auto& unit) {
        if (unit->chip != chip) return false;
        unit->ReleaseEdge();
        return true;
    });
    if (group.empty()) groups_.erase(id);
}
