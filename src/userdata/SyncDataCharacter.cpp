/*
 * Holds the bodies of SyncDataCharacter, in which several operations exist twice: as a static
 * function that takes a character id and as a member that works on one object. Each body runs
 * NOT_BUILT(), and those with a result then return zero, false, null or an empty list. No state is
 * shared between them here.
 */
#include "userdata/SyncDataCharacter.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataCharacter::SyncDataCharacter(int /*id*/) {
    NOT_BUILT();
}
// Returns null, as do the two lookups after it, so callers must test the pointer before use.
SyncDataCharacter* SyncDataCharacter::GetSyncDataCharacter(int /*id*/) {
    NOT_BUILT();
    return {};
}
SyncDataCharacter* SyncDataCharacter::GetSyncDataCharacterWithDefaultData(int /*id*/) {
    NOT_BUILT();
    return {};
}
SyncDataCharacter* SyncDataCharacter::GetIsActivatedCharacter(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::GetIsHave(int /*id*/) {
    NOT_BUILT();
    return {};
}
// The list is returned by value: callers may change the list itself without touching anything kept
// elsewhere.
std::vector<SyncDataCharacter*> SyncDataCharacter::GetAllCharacterInfo() {
    NOT_BUILT();
    return {};
}
int SyncDataCharacter::GetCharacterCount() {
    NOT_BUILT();
    return {};
}
int SyncDataCharacter::GetRandomExistCharacterId() {
    NOT_BUILT();
    return {};
}
int SyncDataCharacter::GetGradeRandomCharacterId(const Table::tb_Item& /*itemRow*/) {
    NOT_BUILT();
    return {};
}
// Takes the id first; the member overload further down has only the log type, since its object
// already stands for the character. AddPartCount and AddSkin are paired in the same way.
void SyncDataCharacter::StopCharacter(int /*characterId*/, morvLogType /*logType*/) {
    NOT_BUILT();
}
int SyncDataCharacter::AddPartCount(int /*characterId*/, int /*count*/, morvLogType /*logType*/, LogKey /*key*/,
                                    bool /*isRandomPart*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::AddSkin(int /*characterId*/, int /*skinId*/, morvLogType /*logType*/,
                                const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::SkinExist(int /*characterId*/, int /*skinId*/) {
    NOT_BUILT();
    return {};
}
std::vector<int> SyncDataCharacter::GetCharacterSkins(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataCharacter::ResetTrialEquipSkin(int /*characterId*/) {
    NOT_BUILT();
}
// Without arguments the question is about no particular character; the overload below narrows it
// to one id and one kind of red dot.
bool SyncDataCharacter::CheckCharacterReddot() {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::CheckCharacterReddot(int /*id*/, CharacterReddotKind /*kind*/) {
    NOT_BUILT();
    return {};
}
void SyncDataCharacter::UpdateZentilScore() {
    NOT_BUILT();
}
void SyncDataCharacter::Activate(morvLogType /*logType*/) {
    NOT_BUILT();
}
void SyncDataCharacter::StopCharacter(morvLogType /*logType*/) {
    NOT_BUILT();
}
bool SyncDataCharacter::AddSkin(int /*skin*/, morvLogType /*logType*/,
                                const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::SetSkin(int /*skin*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::RemoveSkin(int /*skin*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::checkSkinExist(int /*skin*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::checkSkinFlagExist(int /*skin*/) const {
    NOT_BUILT();
    return {};
}
void SyncDataCharacter::AddSkinFlag(int /*skin*/) {
    NOT_BUILT();
}
int SyncDataCharacter::AddPartCount(int /*count*/, morvLogType /*logType*/, LogKey /*key*/, bool /*isRandomPart*/) {
    NOT_BUILT();
    return {};
}
void SyncDataCharacter::LevelUP(int /*level*/, int /*partChange*/, morvLogType /*logType*/, int /*gold*/,
                                LogKey /*key*/) {
    NOT_BUILT();
}
void SyncDataCharacter::SetLevelForCheat(int /*level*/, morvLogType /*logType*/) {
    NOT_BUILT();
}
int SyncDataCharacter::GetLevelScore() const {
    NOT_BUILT();
    return {};
}
int SyncDataCharacter::GetSkinScore() const {
    NOT_BUILT();
    return {};
}
int SyncDataCharacter::GetCharacterGetStateCount(characterGetCondition /*condition*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataCharacter::CheckCharacterGetState(const Table::SummonQuest& /*quest*/) const {
    NOT_BUILT();
    return {};
}
void SyncDataCharacter::CheckValidation() {
    NOT_BUILT();
}
void SyncDataCharacter::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
