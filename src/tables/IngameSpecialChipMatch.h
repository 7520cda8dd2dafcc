// The effect of a special chip on the board when it goes off, alone or swapped with another one.
#pragma once
#include "tables/Table.h"
#include "util/ChipElement.h"
#include "util/Elements.h"
#include <map>

enum class DamageAreaType : int {
    Invalid,
    Vertical,
    Horizontal,
    Cross,
    Square,
    Diamond,
    Octagon,
    PrismTrail,
    PrismAllClear,
    DiamondKite,
    Dynamite
};
DESCRIBE_ENUM(DamageAreaType, Invalid, Vertical, Horizontal, Cross, Square, Diamond, Octagon, PrismTrail, PrismAllClear,
              DiamondKite, Dynamite)

namespace Table {
struct tb_IngameSpecialChipMatch {
    int Id = 0;
    DamageAreaType DamageType = DamageAreaType::Invalid;
    ChipElement Element1 = ChipElement::Invalid, Element2 = ChipElement::Invalid; // Invalid: a chip alone.
    int Line = 0;                                                                 // Width in cells.
    int Range = 0;                                      // Cells to each side, or the size of an area.
    int Count = 0;                                      // Targets of a launch.
    ChipElement GenerateElement = ChipElement::Invalid; // The targets turn into it.
    int SplashRange1 = 0, SplashRange2 = 0;             // Rings that are hit after it.
    float DelaySplashTime1 = 0, DelaySplashTime2 = 0;   // Seconds, as all times here.
    std::string BreakActionBundle, SplashActionBundle, StartFx, FxName, FxFly;
    float FxFlyMoveTime = 0;
    float StartFxDelay = 0, DelayAfterFX = 0;
    float PrismTrailMoveTime = 0, PrismTargetChangeTime = 0;
    float DropDelayLeftRight = 0, DropDelayTopBottom = 0; // Before chips fall again, by their way.
    float DelayDamage = 0;                                // Seconds from one cell to the next.
    float DelayCombineTime = 0;
    std::string CombineSFx;
    float CombineSfx_Delay = 0;
    std::string DestroySFx;
    float DestroySFx_Delay = 0;

    COLUMNS(tb_IngameSpecialChipMatch, Id, DamageType, Element1, Element2, Line, Range, Count, GenerateElement,
            SplashRange1, SplashRange2, DelaySplashTime1, DelaySplashTime2, BreakActionBundle, SplashActionBundle,
            StartFx, FxName, FxFly, FxFlyMoveTime, StartFxDelay, DelayAfterFX, PrismTrailMoveTime,
            PrismTargetChangeTime, DropDelayLeftRight, DropDelayTopBottom, DelayDamage, DelayCombineTime, CombineSFx,
            CombineSfx_Delay, DestroySFx, DestroySFx_Delay)
};

struct IngameSpecialChipMatchTable : TableOf<&tb_IngameSpecialChipMatch::Id> {
    const tb_IngameSpecialChipMatch* TryGetIngameSpecialChipMatchById(int id) const { return Find(id); }
    // In either order; Invalid as one of them: the other chip alone.
    const tb_IngameSpecialChipMatch* TryGetIngameSpecialChipMatchByElements(ChipElement a, ChipElement b) const;
    void PostLoad() override;

private:
    std::map<std::pair<ChipElement, ChipElement>, const tb_IngameSpecialChipMatch*> byElements_;
};
extern IngameSpecialChipMatchTable IngameSpecialChipMatch;
}
