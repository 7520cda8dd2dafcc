#include "ui/UICharacterAbilityStat.h"
#include "engine/base/Log.h"

void UICharacterAbilityStat::SetCharacter(const Table::tb_Character&, IngameType) {
    NOT_BUILT();
}
