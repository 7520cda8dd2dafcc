// Blows that hit every cell of the board: of two prisms, and of the colour bomb.
#pragma once
#include "board/special/DamageTarget.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"

namespace Table {
struct tb_IngameSpecialChipMatch;
}

namespace PrismPairEffect {
using Row = Table::tb_IngameSpecialChipMatch;
DamageTargets BuildAllClearTargets(ChipAbstract& prism, const Row& row);
Sequence PlayAllClearSequence(UseRef<ChipAbstract> prism, const Row* row);

DamageTargets BuildDynamiteTargets(const ChipAbstract& chip, const Row& row);
Sequence PlayDynamiteSequence(UseRef<ChipAbstract> chip, Action onFinished);
}
