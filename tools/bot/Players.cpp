#include "tools/bot/Players.h"
#include "board/AreaInfoMgr.h"
#include "board/ChipAbstract.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/StageMissionMgr.h"
#include "engine/base/Random.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include <algorithm>
#include <set>

namespace {
constexpr float goalHit = 10, obstacleHit = 2;

float WorthOf(ChipElement element) { // of a special chip that is made or set off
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
    return StageMissionMgr::HasOpenMissionFor(element) ? goalHit : obstacleHit;
}

// What a match in the cell hits: the chip or its bind, and what lies over and under it.
float HitInside(const AreaInfo& cell) {
    if (cell.HasCoverLayer()) return HitWorth(cell.coverLayer->row->Element);
    float worth = cell.HasSlotCover() ? HitWorth(cell.slotCover->row->Element) : 0;
    if (const ChipAbstract* chip = cell.chip) {
        const ChipElement hit = chip->IsBound() ? chip->bindElement : chip->record->Element;
        if (chip->IsBound() || StageMissionMgr::HasOpenMissionFor(hit)) worth += HitWorth(hit);
    }
    if (StageMissionMgr::HasOpenBrushPaintMission() && !cell.HasRug()) worth += goalHit / 2;
    return worth;
}

// A key comes down when something goes below it.
bool IsBelowKey(const AreaInfo& cell) {
    for (const AreaInfo* above = &cell; (above = above->GetSideArea(above->entryDirection));)
        if (above->chip && above->chip->record->Element == ChipElement::Merge_Key) return true;
    return false;
}

// What stands beside a match and minds it.
float HitBeside(const AreaInfo& cell, ChipElement colour) {
    if (cell.HasCoverLayer()) return HitWorth(cell.coverLayer->row->Element);
    const ChipAbstract* chip = cell.chip;
    if (!chip || !chip->record->HasRecvSplashDamageType(colour)) return 0;
    return HitWorth(chip->record->Element);
}
}

float Players::Judge(const HintInfo& move) {
    using enum Direction;
    const ChipAbstract* chip = move.movingChip;
    if (!chip) return -1;
    const ChipElement colour = chip->record->Element;
    std::set<const AreaInfo*> hit(move.cells.begin(), move.cells.end()), beside;
    for (const AreaInfo* cell : hit)
        for (const Direction side : {Left, Right, Top, Bottom})
            if (const AreaInfo* neighbour = cell->GetSideArea(side); neighbour && !hit.contains(neighbour))
                beside.insert(neighbour);
    float worth = WorthOf(move.createdElement) + WorthOf(colour);
    if (const AreaInfo* target = move.targetCell; target && target->chip && WorthOf(colour) > 0)
        worth += 1.5f * WorthOf(target->chip->record->Element); // two together do more
    for (const AreaInfo* cell : hit) worth += 1 + HitInside(*cell) + (IsBelowKey(*cell) ? goalHit : 0);
    for (const AreaInfo* cell : beside) worth += HitBeside(*cell, colour);
    return worth;
}

std::optional<HintInfo> Players::Choose(PlayerKind kind, const std::vector<HintInfo>& moves) {
    if (moves.empty()) return {};
    const auto random = [&] { return size_t(Random::Range(0, int(moves.size()))); };
    std::vector<size_t> seen;
    if (kind == PlayerKind::Expert)
        for (size_t i = 0; i < moves.size(); ++i) seen.push_back(i);
    else
        for (int i = 0; i < (kind == PlayerKind::Steady ? 3 : 1); ++i) seen.push_back(random());
    return moves[*std::max_element(seen.begin(), seen.end(),
                                   [&](size_t a, size_t b) { return Judge(moves[a]) < Judge(moves[b]); })];
}

void Players::Make(const HintInfo& move) {
    StageScene* stage = StageScene::GetInstance();
    if (!move.targetCell) return stage->TapSpecialChip(move.movingChip);
    const Point2 from = move.movingChip->cellPoint, to = move.targetCell->point;
    const Direction side = to.x < from.x   ? Direction::Left
                           : to.x > from.x ? Direction::Right
                           : to.y < from.y ? Direction::Top
                                           : Direction::Bottom;
    stage->TrySwapChip(move.movingChip, side);
}
