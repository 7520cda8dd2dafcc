// What the player's boosters do to the board.
#pragma once
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"

class AreaInfo;
namespace Table {
struct tb_ItemIngame;
}

namespace BoosterEffects {
bool CanHit(const Table::tb_ItemIngame& item, const AreaInfo& cell);
Sequence Play(const Table::tb_ItemIngame* booster, Ref<AreaInfo> cell);
Sequence StrikeSquare(Ref<AreaInfo> cell, int radius);
}
