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
DamageTargets BuildAllClearTargets(Chip& prism, const Row& row);
Sequence PlayAllClearSequence(UseRef<Chip> prism, const Row* row);

DamageTargets BuildDynamiteTargets(const Chip& chip, const Row& row);
Sequence PlayDynamiteSequence(UseRef<Chip> chip, Action onFinished);
}
