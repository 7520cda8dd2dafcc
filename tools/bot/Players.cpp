/*
 * Chooses moves and turns of gravity by adding up what a move would hit. Look picks the moves that
 * a player notices, Judge gives each a worth, and Choose and ChooseGravity compare these; Make
 * hands the chosen move to the stage as a tap or a swap. Judge counts the first blow and not what
 * falls afterwards. It reads the live board with its missions and gimmicks, so moves must be
 * judged and made while the board they were found on still stands.
 */
#include "tools/bot/Players.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/StageMissionManager.h"
#include "engine/base/Random.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include <algorithm>
#include <set>

namespace {
// Five obstacles weigh as much as one goal.
constexpr float GoalHit = 10, ObstacleHit = 2;

using Cells = std::set<const AreaInfo*>;

// Judge also takes a worth above 0 as the sign of a special chip, so an element without a case
// here gets no blow.
float WorthOf(ChipElement element) { // For special chips that are made, or set off with another.
    switch (element) {
    case ChipElement::Prism: return 30;
    case ChipElement::BigBomb: return 18;
    case ChipElement::Vertical:
    case ChipElement::Horizontal: return 13;
    case ChipElement::SmallBomb: return 12;
    default: return 0;
    }
}

float HitWorth(ChipElement element) {
    return StageMissionManager::HasOpenMissionFor(element) ? GoalHit : ObstacleHit;
}

// The objects that a match in the cell hits: the chip or its bind, and what lies over and under it. Curtains and
// bottles wait for some of the fruit.
float HitInside(const AreaInfo& cell, const std::vector<ChipElement>& awaited) {
    // A cover takes the hit alone; nothing under it adds to the worth.
    if (cell.HasCoverLayer()) return HitWorth(cell.coverLayer->row->Element);
    float worth = cell.HasSlotCover() ? HitWorth(cell.slotCover->row->Element) : 0;
    if (const Chip* chip = cell.chip) {
        const ChipElement hit = chip->IsBound() ? chip->bindElement : chip->record->Element;
        // A bind is hit in place of its chip and is worth 2 even without a goal. A free chip
        // counts only for an open goal, or each plain chip of a match would add 2. A goal chip
        // that is also awaited gives 10 + 5.
        if (chip->IsBound() || StageMissionManager::HasOpenMissionFor(hit)) worth += HitWorth(hit);
        if (std::ranges::find(awaited, hit) != awaited.end()) worth += GoalHit / 2;
    }
    if (StageMissionManager::HasOpenBrushPaintMission() && !cell.HasRug()) worth += GoalHit / 2;
    return worth;
}

// The cells that a special chip hits when it goes off. A prism takes the colour that it is swapped with.
void AddBlow(ChipElement element, Point2 at, ChipElement colour, Cells& hit) {
    // Plain chips and Invalid hit nothing, so Judge can pass both partners of a swap without
    // asking what they are. In the open a BigBomb covers 5 by 5 cells and a SmallBomb a cross of
    // five.
    const auto isHit = [&](const AreaInfo& cell) {
        const int x = std::abs(cell.point.x - at.x), y = std::abs(cell.point.y - at.y);
        switch (element) {
        case ChipElement::Vertical: return x == 0;
        case ChipElement::Horizontal: return y == 0;
        case ChipElement::BigBomb: return std::max(x, y) <= 2;
        case ChipElement::SmallBomb: return x + y <= 1;
        case ChipElement::Prism: return cell.chip && cell.chip->record->Element == colour;
        default: return false;
        }
    };
    // The set holds a cell once, so where two blows overlap it isn't paid for twice.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->hasSlot && isHit(*cell)) hit.insert(cell.get());
}

// A key comes down when something goes below it.
bool IsBelowKey(const AreaInfo& cell) {
    // The walk follows the entry of each cell in turn, so it also goes round corners, and it stops
    // where there is no neighbour. The cell itself isn't tested. The entries must not lead in a
    // circle.
    for (const AreaInfo* above = &cell; (above = above->GetSideArea(above->entryDirection));)
        if (above->chip && above->chip->record->Element == ChipElement::Merge_Key) return true;
    return false;
}

// A key that is moved aside no longer falls onto its door.
bool MovesKeyAside(const HintInfo& move) {
    const AreaInfo* target = move.targetCell;
    if (!target || !target->chip) return false;
    const auto isKey = [](const Chip& chip) { return chip.record->Element == ChipElement::Merge_Key; };
    const bool isSideways = target->point.x != move.movingChip->cellPoint.x;
    const bool fallsSideways = target->entryDirection == Direction::Left || target->entryDirection == Direction::Right;
    // Only a swap across the fall counts. Where chips come from the top, a sideways swap gives
    // true and one up or down gives false; where they come from the left it is the other way
    // round.
    return isSideways != fallsSideways && (isKey(*target->chip) || isKey(*move.movingChip));
}

// The objects beside a match that mind it. Some things do only while the board falls their way.
float HitBeside(const AreaInfo& cell, ChipElement colour, Direction gravity) {
    if (cell.HasCoverLayer()) return HitWorth(cell.coverLayer->row->Element);
    const Chip* chip = cell.chip;
    if (!chip || !chip->AcceptsSplashFrom(colour) || !HasDirection(chip->chipDirection, gravity)) return 0;
    return HitWorth(chip->record->Element);
}

// The moves that a player sees.
std::vector<const HintInfo*> Look(PlayerKind kind, const std::vector<HintInfo>& moves) {
    // The pointers lead into the caller's list, which has to outlive them. Draws may repeat, so a
    // steady player can see fewer than three different moves.
    std::vector<const HintInfo*> seen;
    if (kind == PlayerKind::Expert)
        for (const HintInfo& move : moves) seen.push_back(&move);
    else if (!moves.empty())
        for (int i = 0; i < (kind == PlayerKind::Steady ? 3 : 1); ++i)
            seen.push_back(&moves[size_t(Random::Range(0, int(moves.size())))]);
    return seen;
}

std::vector<Direction> GravityButtons() {
    std::vector<Direction> ways;
    // Commas only part the letters, as in L,R. A letter other than L, R or T means Bottom.
    for (const char way : IngameState::GetGravityKind())
        if (way != ',')
            ways.push_back(way == 'L'   ? Direction::Left
                           : way == 'R' ? Direction::Right
                           : way == 'T' ? Direction::Top
                                        : Direction::Bottom);
    return ways;
}
}

// Gravity is a parameter, so that ChooseGravity can ask about a direction not yet taken. It
// matters only to HitBeside: two directions differ in worth by the neighbours alone.
float Players::Judge(const HintInfo& move, Direction gravity) {
    const Chip* chip = move.movingChip;
    if (!chip) return -1;
    const ChipElement colour = chip->record->Element;
    // The neighbours are gathered before the blows widen the set, so only the cells of the move
    // itself splash onto what is beside them.
    Cells hit(move.cells.begin(), move.cells.end()), beside;
    for (const AreaInfo* cell : hit)
        for (const Direction side : FourSides)
            if (const AreaInfo* neighbour = cell->GetSideArea(side); neighbour && !hit.contains(neighbour))
                beside.insert(neighbour);
    float worth = WorthOf(move.createdElement) - (MovesKeyAside(move) ? 3 * GoalHit : 0);
    if (WorthOf(colour) > 0) {
        const AreaInfo* target = move.targetCell;
        const ChipElement partner = target && target->chip ? target->chip->record->Element : ChipElement::Invalid;
        const Point2 at = target ? target->point : chip->cellPoint;
        AddBlow(colour, at, partner, hit);
        AddBlow(partner, at, colour, hit);
        // A BigBomb as partner adds 1.5 * 18 = 27 to what the cells bring; a plain chip adds 0.
        worth += 1.5f * WorthOf(partner);                           // Two together do more.
        if (colour == ChipElement::SmallBomb) worth += 2 * GoalHit; // A kite flies to a goal.
    }
    std::vector<ChipElement> awaited;
    GimmickManager::GetCurtainHandler().CollectConditionElements(awaited);
    GimmickManager::GetChampagneHandler().CollectConditionElements(awaited);
    // Each cell is worth 1 by itself, so the larger match wins when nothing else differs. Three
    // plain chips, one of them a goal, come to 3 + 10 = 13.
    for (const AreaInfo* cell : hit) worth += 1 + HitInside(*cell, awaited) + (IsBelowKey(*cell) ? GoalHit : 0);
    for (const AreaInfo* cell : beside) worth += HitBeside(*cell, colour, gravity);
    return worth;
}

std::optional<HintInfo> Players::Choose(PlayerKind kind, const std::vector<HintInfo>& moves) {
    const auto seen = Look(kind, moves);
    // Of equal moves the first one seen wins. With none seen, the end comes back and the answer is
    // empty.
    const auto best = std::ranges::max_element(
        seen, {}, [](const HintInfo* move) { return Judge(*move, Board::GetGravityDirection()); });
    return best == seen.end() ? std::nullopt : std::optional(**best);
}

std::optional<Direction> Players::ChooseGravity(PlayerKind kind, const std::vector<HintInfo>& moves) {
    constexpr float chanceOfBeginners = 0.2f;
    std::vector<Direction> ways = GravityButtons();
    // The present direction is taken out, so whatever is picked below is a real turn.
    std::erase(ways, Board::GetGravityDirection());
    if (ways.empty() || moves.empty()) return {}; // A dead board is shuffled.
    // This is drawn before the kinds part, even if gravity then stays. Moving it would change what
    // a seed plays.
    const Direction any = ways[size_t(Random::Range(0, int(ways.size())))];
    if (kind == PlayerKind::Beginner)
        return Random::Range(0.0f, 1.0f) < chanceOfBeginners ? std::optional(any) : std::nullopt;
    const auto seen = Look(kind, moves);
    const auto worth = [&](Direction gravity) {
        float best = 0;
        for (const HintInfo* move : seen) best = std::max(best, Judge(*move, gravity));
        return best;
    };
    const float now = worth(Board::GetGravityDirection());
    const Direction best = *std::ranges::max_element(ways, {}, worth);
    if (worth(best) > now) return best;
    // A tie doesn't turn the board by itself. If now and best are both 7, no goal is in sight and
    // a random way is tried; if both are 13, gravity stays.
    return now < GoalHit ? std::optional(any) : std::nullopt;
}

void Players::Make(const HintInfo& move) {
    StageScene* stage = StageScene::GetInstance();
    if (!move.targetCell) return stage->moves.TapSpecialChip(move.movingChip);
    stage->moves.TrySwapChip(move.movingChip, Directions::FromTo(move.movingChip->cellPoint, move.targetCell->point));
}
