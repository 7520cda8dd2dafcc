/*
 * Keeps the owned images, frames and backgrounds as three id lists inside one block, found under a
 * fixed id. The static questions and additions pick a list by ProfileType and pass the call on to
 * that block. Additions and removals change the id list together with the times, then call
 * UpdateDataToDB. The id lists themselves aren't described fields: GetJson joins them into the
 * three texts, and AfterReading parses them back, so the texts can lag behind the lists between
 * two writes.
 */
#include "rules/characters/SavedProfile.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "userdata/BlankBlocks.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
DESCRIBED_BLOCK(SavedProfile)

namespace {
// RemoveProfileData and CheckValidation walk these types and dereference the list without a null
// check, so GetProfileList must return a list for each type named here.
constexpr std::array AllTypes{ProfileType::Image, ProfileType::Frame, ProfileType::Background};

// A player without the block owns nothing. Asking goes through the plain lookup, not through
// FindOrBlank.
bool Owns(ProfileType type, int id) {
    const auto* profile = SavedProfile::GetSavedProfile();
    return profile && profile->HasProfile(type, id);
}

// Backgrounds have no quest condition; None tells AddProfileData to leave the quests alone.
QuestConditionType GetQuestCondition(ProfileType type) {
    switch (type) {
    case ProfileType::Image: return QuestConditionType::GetProfileImage;
    case ProfileType::Frame: return QuestConditionType::GetProfileFrame;
    default: return QuestConditionType::None;
    }
}
}

SavedProfile::SavedProfile() {
    Key = MakeSyncKey(Kind, FixedId);
}

SavedProfile* SavedProfile::GetSavedProfile() {
    return FindBlock<SavedProfile>(FixedId);
}

SavedProfile& SavedProfile::GetSavedProfileData() {
    return FindOrBlank<SavedProfile>(FixedId);
}

bool SavedProfile::HasProfile(int id) {
    return Owns(ProfileType::Image, id);
}
bool SavedProfile::HasFrame(int id) {
    return Owns(ProfileType::Frame, id);
}
bool SavedProfile::HasBack(int id) {
    return Owns(ProfileType::Background, id);
}
bool SavedProfile::AddImage(int id, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    return GetSavedProfileData().AddProfileData(ProfileType::Image, id, logType, context);
}
bool SavedProfile::AddFrame(int id, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    return GetSavedProfileData().AddProfileData(ProfileType::Frame, id, logType, context);
}
bool SavedProfile::AddBack(int id, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    return GetSavedProfileData().AddProfileData(ProfileType::Background, id, logType, context);
}
void SavedProfile::RemoveProfile(int id) {
    GetSavedProfileData().RemoveProfileData(id);
}
void SavedProfile::SetBackId(int backId) {
    // The namespace has to be spelled out: the bare name would find this method itself and recurse
    // without end.
    if (HasBack(backId)) UserData::SetBackId(backId);
}

bool SavedProfile::HasProfile(ProfileType type, int id) const {
    const auto* list = GetProfileList(type);
    return list && std::ranges::find(*list, id) != list->end();
}

const std::vector<int>* SavedProfile::GetProfileList(ProfileType type) const {
    switch (type) {
    case ProfileType::Image: return &images_;
    case ProfileType::Frame: return &frames_;
    case ProfileType::Background: return &backs_;
    default: return nullptr;
    }
}

// Reuses the const lookup so that the mapping from type to list stands in one place. The result is
// null for a type without a list.
std::vector<int>* SavedProfile::ListOf(ProfileType type) {
    return const_cast<std::vector<int>*>(GetProfileList(type));
}

// An id that is already owned, or a type without a list, returns false before anything changes. A
// repeated grant therefore adds no second time entry, quest step or log.
bool SavedProfile::AddProfileData(ProfileType type, int id, MorvLogType logType,
                                  const std::optional<LogCounterSet>& context) {
    auto* list = ListOf(type);
    if (!list || HasProfile(type, id)) return false;
    list->push_back(id);
    times.push_back({id, TimeStamp::GetServerNow()});
    UpdateDataToDB();

    // Entries granted with the Init log type get no red dot, but they still count for quests and
    // are logged.
    if (logType != MorvLogType::Init) AddReddot(ReddotType::Profile, id);
    if (const auto condition = GetQuestCondition(type); condition != QuestConditionType::None)
        QuestProgressUpdater::ApplyQuestUpdates({{condition, 1}});
    SavedBaseData::AddToCheckData(DataGroupType::Profile, id, context ? context->tableId : 0);
    ClientLogManager::WriteProfileActiveLog(logType, id);
    return true;
}

// Searches images, frames and backgrounds in that order and ends at the first hit, so one call
// takes the id out of one list at most. An id found nowhere changes nothing and saves nothing.
void SavedProfile::RemoveProfileData(int id) {
    for (ProfileType type : AllTypes) {
        auto& list = *ListOf(type);
        const auto found = std::ranges::find(list, id);
        if (found == list.end()) continue;
        list.erase(found);
        // The time entry may be absent, and erasing the end iterator would be undefined behaviour,
        // hence the check.
        if (const auto time = std::ranges::find(times, id, &IdTime::id); time != times.end()) times.erase(time);
        return UpdateDataToDB();
    }
}

// The texts must be rebuilt before the base class writes the block; otherwise ids added or removed
// since the last write would be missing from the result.
std::string SavedProfile::GetJson() {
    profiles = Values::JoinIntList(images_);
    frames = Values::JoinIntList(frames_);
    backs = Values::JoinIntList(backs_);
    return SavedBlock::GetJson();
}

// Until this has run on a block that was read, the lists don't reflect its texts and ownership
// questions give wrong answers.
void SavedProfile::AfterReading() {
    images_ = Values::ParseColonIntList(profiles);
    frames_ = Values::ParseColonIntList(frames);
    backs_ = Values::ParseColonIntList(backs);
}

// Only reports ids without an active table row; the ids stay in the lists.
void SavedProfile::CheckValidation() {
    for (ProfileType type : AllTypes)
        for (int id : *GetProfileList(type))
            if (!Table::Profile.TryGetActiveProfileById(id))
                TableManager::AddTableVerificationResult(
                    fmt::format("the player has the unknown {} {}", EnumText(type), id));
}

void SavedProfile::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedProfile&>(serverData);
    // Compares the lists, not the texts, because the texts are refreshed only in GetJson. The
    // order of ids counts as a difference; the times are not compared.
    if (images_ != other.images_ || frames_ != other.frames_ || backs_ != other.backs_) KeepLocalState();
}
}
