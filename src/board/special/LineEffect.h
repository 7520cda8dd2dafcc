// Blows that run along rows and columns: of line chips, of crosses, and of the cross booster.
#pragma once
#include "board/special/DamageTarget.h"
#include "engine/scene/Sequence.h"
#include <string_view>

class AreaInfo;
namespace Table {
struct tb_IngameSpecialChipMatch;
}

struct LineHits {
    std::vector<UseRef<Chip>> chips; // In the order of the hits. A chip on several cells is in it once for each.
    std::vector<LineSegment> segments;
    DamageTargets targets;
};

class LineEffect {
public:
    using Row = Table::tb_IngameSpecialChipMatch;
    constexpr LineEffect(ChipElement element, Direction ahead, Direction back, Direction side, std::string_view fx)
        : element_(element), ahead_(ahead), back_(back), side_(side), fx_(fx) {}

    LineHits BuildDamageTargets(const Chip& chip, const Row& row, int hitId) const;
    LineHits BuildBoosterTargets(const AreaInfo& cell, int hitId) const;
    const Row* GetBoosterRow() const;

    // Shows the blow; the hits are applied elsewhere.
    Sequence PlaySequence(UseRef<Chip> chip, const Row* row, std::vector<UseRef<Chip>> hitChips,
                          std::vector<LineSegment> segments) const;

private:
    struct Blow {
        float stepDelay; // Seconds from cell to cell.
        bool paint;
        int hitId;
    };
    int CastLine(LineHits& hits, Point2 start, int length, const Blow& blow) const;
    static int CastRay(LineHits& hits, Point2 cell, Direction direction, int length, const Blow& blow);
    static bool HitCell(LineHits& hits, Point2 cell, float delay, bool paint, const Blow& blow);
    static void AddTarget(LineHits& hits, Chip* chip, Point2 cell, float delay, bool paint, const Blow& blow);
    void DelayBreaks(const LineHits& hits, float seconds) const;

    std::vector<UseRef<Chip>> CollectRing(Point2 center, int first, int last, int range) const;
    void PushChips(std::string_view bundle, const std::vector<UseRef<Chip>>& chips, Point2 center, float stepDelay,
                   bool areHit) const;

    ChipElement element_;
    Direction ahead_, back_, side_;
    std::string_view fx_; // The effect that runs along the line.
};
extern const LineEffect VerticalLineEffect, HorizontalLineEffect;
