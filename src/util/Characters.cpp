#include "util/Characters.h"
#include "engine/base/Log.h"

namespace GameUtil {
const Table::tb_Character* GetBaseCharacterRow(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetBaseCharacterGrade(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsSameBaseCharacter(int /*id*/, int /*otherId*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterMaxLevel(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetOwnedCharacterLevel(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterLevelForPlay(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsAtMaxLevel(int /*id*/, int /*level*/) {
    NOT_BUILT();
    return {};
}
int GetPartsToMaxLevel(int /*grade*/, int /*level*/, int /*partsHeld*/) {
    NOT_BUILT();
    return {};
}
std::string FormatLevelUpPartsText(const UserData::SyncDataCharacter& /*character*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterShownId(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterShownId(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterSkinId(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterLevel(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterAcquireLogCode(int /*id*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
std::string GetCharacterAcquireText(GetType /*type*/) {
    NOT_BUILT();
    return {};
}
std::string GetCharacterObtainText(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsEventOrShopAcquireType(GetType /*type*/) {
    NOT_BUILT();
    return {};
}
bool IsEventShopCharacter(const Table::tb_Character& /*row*/) {
    NOT_BUILT();
    return {};
}
bool IsMonthlyAttendanceCharacter(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool HasSummonableCharacter() {
    NOT_BUILT();
    return {};
}
bool IsGroupGetCondition(characterGetCondition /*condition*/) {
    NOT_BUILT();
    return {};
}
FigureObject* SpawnFigureCharacter(std::string_view /*templateName*/, float /*scale*/, SceneObject* /*parent*/,
                                   bool /*isLeftFacing*/, bool /*isFrontFacing*/, bool /*hasSounds*/,
                                   bool /*isOutlineOff*/) {
    NOT_BUILT();
    return {};
}
}
