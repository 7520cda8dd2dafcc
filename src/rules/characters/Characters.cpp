/*
 * Answers questions about friends and costumes by joining the tables with the saved friends, the
 * pass and the chosen modes. An id may belong to a friend or to a costume, and ReferenceId leads
 * from the costume to the friend. Lookups that fail give a neutral answer such as 0, null or
 * false, with a few exceptions noted below. Only WearCostume changes anything: it stores the
 * choice in a transaction and then raises flags for other code to see.
 */
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Attendance.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/StarAdventure.h"
#include "tables/Texts.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/ServerEventKind.h"

using UserData::SavedCharacter;

namespace Characters {
namespace {
const Table::tb_Grade* GetGradeRow(int characterId) {
    const auto* row = Table::Character.TryGetCharacterById(characterId);
    return row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
}
}

// A friend's own row comes back as it is, and a costume's leads to its friend. Null means that the
// id, or the friend it refers to, isn't in the table.
const Table::tb_Character* GetBaseRow(int id) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    return row && !row->IsBase() ? Table::Character.TryGetCharacterById(row->ReferenceId) : row;
}
int GetBaseGrade(int id) {
    const auto* row = GetBaseRow(id);
    return row ? row->Grade : 0;
}
// Both rows must exist, so an unknown id isn't even the same as itself.
bool IsSameBase(int id, int otherId) {
    const auto *row = Table::Character.TryGetCharacterById(id), *other = Table::Character.TryGetCharacterById(otherId);
    return row && other && row->ReferenceId == other->ReferenceId;
}
bool IsThere(int id) {
    return SavedCharacter::IsOwned(id) || Passes::IsTrialCharacter(id);
}
int GetMaxLevel(int id) {
    const auto* grade = GetGradeRow(id);
    return grade ? grade->MaxLevel : 0;
}
// At least 1 even for a friend that the player lacks. Use GetLevelOrNone where that difference
// matters.
int GetOwnedLevel(int id) {
    return std::max(GetLevelOrNone(id), 1);
}
// A saved level below 1 is raised to 1, which keeps 0 free to mean that there is no saved friend.
int GetLevelOrNone(int id) {
    const auto* owned = SavedCharacter::GetSavedCharacter(id);
    return owned ? std::max(owned->level, 1) : 0;
}
int GetLevelForPlay(int id) {
    return Passes::IsTrialCharacter(id) ? GetMaxLevel(id) : GetOwnedLevel(id);
}
// An unknown friend or grade counts as being at the top.
bool IsAtMaxLevel(int id, int level) {
    const auto* grade = GetGradeRow(id);
    return !grade || level == grade->MaxLevel;
}
// Adds up the charms of each level still ahead and takes off those held. From level 3 to 5, with
// steps of 20 and 30 and 12 held, 38 are left. Having more than enough gives 0, an unknown grade
// gives -1, and a level without a row adds nothing.
int GetPartsToMaxLevel(int grade, int level, int partsHeld) {
    const auto* gradeRow = Table::Grade.TryGetGradeById(grade);
    if (!gradeRow) return -1;
    int parts = 0;
    for (int next = level + 1; next <= gradeRow->MaxLevel; ++next)
        if (const auto* row = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(grade, next))
            parts += row->PartCount;
    return std::max(0, parts - partsHeld);
}
// At the top level there is no next row, so the default text is shown instead of a count.
std::string FormatLevelUpPartsText(const SavedCharacter& character) {
    const auto* grade = GetGradeRow(character.id);
    if (!grade) return Texts::DefaultText;
    const auto* next = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(grade->Id, character.level + 1);
    return next ? Texts::FormatCount(character.partCount, next->PartCount) : Texts::DefaultText;
}
// The worn costume comes first, then the friend itself if it is activated or on trial. Otherwise
// the result is 0, also for a block that exists but isn't activated.
int GetShownId(int id) {
    const auto* owned = SavedCharacter::GetSavedCharacter(id);
    const bool isTrial = Passes::IsTrialCharacter(id);
    // A friend on trial may have no saved block at all, so its id is worked out from the given
    // one.
    if (!owned) return isTrial ? GetGroupId(id) : 0;
    if (owned->skin != 0) return owned->skin;
    return isTrial || SavedCharacter::GetIsActivatedCharacter(id) ? owned->id : 0;
}
// Four modes keep a friend of their own, and the others show the companion. If nobody was chosen
// for one of the four, the companion doesn't step in.
int GetModeShownId(IngameType mode) {
    using enum IngameType;
    const bool hasOwn = mode == Normal || mode == Occupy || mode == Night || mode == League;
    return GetShownId(hasOwn ? IngameState::GetModeSkinId(mode) : UserData::GetMainCharacterId());
}
int GetModeLevel(IngameType mode) {
    return GetLevelOrNone(IngameState::GetModeSkinId(mode));
}
// The way of paying wins over the way that the table names: a Shop friend that came by
// InappPurchase logs 8, not 3. An unknown id logs 0.
int GetAcquireLogCode(int id, MorvLogType logType) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    if (!row) return 0;
    switch (logType) {
    case MorvLogType::BuyPass: return 9;
    case MorvLogType::InappPurchase: return 8;
    case MorvLogType::Coupon: return 7;
    case MorvLogType::PurchaseOrder: return 10;
    default: break;
    }
    switch (row->AcquireType) {
    case GetType::Default: return 1;
    case GetType::Star: return 2;
    case GetType::Shop: return 3;
    case GetType::Achieve: return 4;
    case GetType::Pass: return 5;
    case GetType::Collection: return 9;
    default: return 6;
    }
}
// The text is made in two steps: the phrase for the kind is looked up, then put into a common
// frame.
std::string GetAcquireText(GetType type) {
    static const std::map<GetType, std::string_view> kinds = {
        {GetType::Star, LocaleKey::AcquireStar},       {GetType::Shop, LocaleKey::AcquireShop},
        {GetType::Achieve, LocaleKey::AcquireAchieve}, {GetType::Summon, LocaleKey::AcquireSummon},
        {GetType::Train, LocaleKey::AcquireTrain},     {GetType::Event, LocaleKey::AcquireEvent}};
    const auto kind = kinds.find(type);
    return kind == kinds.end() ? Texts::DefaultText : Say(LocaleKey::AcquireFrame, Say(kind->second));
}
// Refuses a costume that is inactive, already shown or not owned, or whose friend has no saved
// block. After that the change must be stored before anything else learns of it.
bool WearCostume(int characterId) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* block = row ? SavedCharacter::GetSavedCharacter(row->ReferenceId) : nullptr;
    if (!block || GetShownId(row->ReferenceId) == characterId) return false;
    // The friend on trial isn't owned, but can take its costume off.
    const bool isTakenOff = row->IsBase() && Passes::IsTrialCharacter(characterId);
    if (!isTakenOff && !block->CheckSkinExist(characterId)) return false;
    const bool isCompanion = IsSameBase(characterId, UserData::GetMainCharacterId());
    // The costume and the companion change in one transaction, as the companion is kept by the
    // costume's id and the two must agree.
    const bool isStored = UserData::Transaction([&] {
        auto* wearer = SavedCharacter::GetSavedCharacter(row->ReferenceId);
        if (!wearer->SetSkin(characterId)) {
            // If SetSkin declines, the costume is cleared and stored here. GetShownId reads 0 as
            // wearing none and falls back to the friend.
            wearer->skin = 0;
            wearer->UpdateDataToDB();
        }
        if (isCompanion) UserData::SetMainCharacter(characterId);
    });
    if (!isStored) return false;
    // Raised only after the transaction succeeded, so nobody refreshes for a change that wasn't
    // stored.
    RewardManager::CharacterDataChanged = true;
    if (isCompanion) PlayState::MainCharacterChanged = true;
    return true;
}
bool IsEventOrShopAcquireType(GetType type) {
    using enum GetType;
    return type == Shop || type == Sns || type == Event || type == ConclearEvent || type == HelpieEvent ||
           type == HelpieNightEvent;
}
bool IsFromEventShop(const Table::tb_Character& row) {
    if (row.AcquireType != GetType::Shop) return false;
    const auto& products = Table::Shop.GetEventshopProducts();
    return std::ranges::any_of(products, [&](const Table::tb_Shop* product) {
        return product->DataGroupType == DataGroupType::Character && product->TargetId == row.Id;
    });
}
// Both the running event and the reward group that it names must exist, else the answer is false.
bool IsFromMonthlyAttendance(int id) {
    const auto* event = ServerEvents::GetActive(int(ServerEventKind::AttendM));
    const auto* rewards = event ? Table::AttendanceReward.TryGetMonthlyRewardsByGroupId(event->Group) : nullptr;
    return rewards && std::ranges::any_of(*rewards, [&](const Table::tb_AttendanceReward* reward) {
               return reward->DataGroupType == DataGroupType::Character && reward->RewardId == id;
           });
}
// The count is read in two ways. For Star friends it is stages at three stars each, so 10 stages
// meet a step of 30 points. For Achieve friends it is zones cleared by night, and any other kind
// of quest gives false. A costume is judged by its friend's row.
bool IsUnlockedByZones(int id, int count) {
    constexpr int starsOfStage = 3;
    const auto* own = Table::Character.TryGetActiveCharacterById(id);
    const auto* row = own ? Table::Character.TryGetCharacterById(own->ReferenceId) : nullptr;
    if (!row) return false;
    if (row->AcquireType == GetType::Star) {
        const auto* step = Table::StarAdventure.TryGetStarAdventureById(row->GetTableId);
        return step && count * starsOfStage >= step->Point;
    }
    if (row->AcquireType != GetType::Achieve) return true;
    const auto* quest = Table::Quest.TryGetQuestById(row->GetTableId);
    return quest && quest->QuestConditionType == QuestConditionType::NightclearZone && count >= quest->QuestGoalCount;
}

// Goes through costumes as well as friends, so a costume is listed whenever its friend passes.
// Those whose kind needs neither stars nor zones are listed for any count.
std::vector<int> GetUnlockedByZones(int count) {
    std::vector<int> ids;
    for (const auto& [id, row] : Table::Character.GetRows())
        if (IsUnlockedByZones(id, count)) ids.push_back(id);
    return ids;
}
}
