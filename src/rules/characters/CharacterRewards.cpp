/*
 * Gives friends, costumes, charms and profiles, and supplies the handlers through which the
 * general reward code reaches them. A handler checks the table and the way of getting the thing,
 * changes the saved data, and adds a line to the granted list only for what was really given.
 * Charms first pass through a split that turns the surplus of a friend at the top level into gold.
 * Rewards of the service take another path: they are only rewritten so that charms for anybody
 * name a friend, and nothing is stored.
 */
#include "rules/characters/CharacterRewards.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedProfile.h"
#include "rules/goods/RewardKinds.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "userdata/UserData.h"
#include <deque>

namespace RewardManager {
namespace {
using ClientLogManager::FindLogContext, ClientLogManager::NewKey;
using UserData::SavedCharacter, UserData::SavedProfile;

bool IsRandomPart(ItemType type) {
    return type == ItemType::RandomCharacterpart || type == ItemType::GradeRandomCharacterpart;
}

// Returns 0 when nobody could be drawn, and the callers test for that.
int PickCharacter(const Table::tb_Item& item) {
    return item.Type == ItemType::RandomCharacterpart ? SavedCharacter::GetRandomExistCharacterId()
                                                      : SavedCharacter::GetGradeRandomCharacterId(item);
}

// The order of the checks matters: a cheat skips them all, and Init lets only Default friends
// through. After that only Star friends have a condition. If their step needs 30 points, 29 stars
// refuse and 30 pass. A missing step refuses too.
bool MayBeGiven(const Table::tb_Character& character, MorvLogType logType) {
    if (logType == MorvLogType::Cheat) return true;
    if (logType == MorvLogType::Init && character.AcquireType != GetType::Default) return false;
    if (character.AcquireType != GetType::Star) return true;
    const auto* step = Table::StarAdventure.TryGetStarAdventureById(character.GetTableId);
    return step && UserData::GetStarCount() >= step->Point;
}

// Only profiles of the type Achieve have a condition: their quest must exist, have saved progress
// and be cleared. Admin and Cheat skip it.
bool MayBeGiven(const Table::tb_Profile& profile, MorvLogType logType) {
    if (logType == MorvLogType::Admin || logType == MorvLogType::Cheat) return true;
    if (profile.GetType != GetType::Achieve) return true;
    const auto* quest = Table::Quest.TryGetQuestById(profile.TargetTableId);
    const auto* progress = quest ? UserData::SavedQuest::GetSavedQuest(*quest) : nullptr;
    return progress && progress->IsCleared(*quest);
}

bool AddProfile(const Table::tb_Profile& profile, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    switch (profile.ProfileType) {
    case ProfileType::Image: return SavedProfile::AddImage(profile.Id, logType, context);
    case ProfileType::Frame: return SavedProfile::AddFrame(profile.Id, logType, context);
    case ProfileType::Background: return SavedProfile::AddBack(profile.Id, logType, context);
    default: return false;
    }
}

// The id may be a friend's or a costume's, and each is looked up in its own way. The count plays
// no part, as neither can be held twice.
bool HasCharacter(int id, int /*count*/) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    if (!row) return false;
    return row->IsBase() ? SavedCharacter::IsOwned(id) : SavedCharacter::SkinExist(id, id);
}

bool HasProfile(int id, int /*count*/) {
    const auto* row = Table::Profile.TryGetActiveProfileById(id);
    if (!row) return false;
    switch (row->ProfileType) {
    case ProfileType::Image: return SavedProfile::HasProfile(id);
    case ProfileType::Frame: return SavedProfile::HasFrame(id);
    case ProfileType::Background: return SavedProfile::HasBack(id);
    default: return false;
    }
}

// A friend that isn't activated counts as having no charms, whatever its block holds.
bool HasParts(int id, int count) {
    const auto* character = SavedCharacter::GetIsActivatedCharacter(id);
    return character && character->partCount >= count;
}

// ---- For GiveReward and ApplyItem ----

const RewardKind characters(
    DataGroupType::Character,
    [](int id, int count, MorvLogType logType, LogKey key, RewardLines& granted) {
        // No line is added when the friend was refused or is owned already, so the list shows only
        // real gains.
        if (GiveCharacter(id, logType, FindLogContext(key)))
            granted.push_back({DataGroupType::Character, id, count, 0, logType});
    },
    HasCharacter);

const RewardKind profiles(
    DataGroupType::Profile,
    [](int id, int count, MorvLogType logType, LogKey key, RewardLines& granted) {
        if (GiveProfile(id, logType, FindLogContext(key)))
            granted.push_back({DataGroupType::Profile, id, count, 0, logType});
    },
    HasProfile);

const RewardKind parts(
    DataGroupType::Characterpart,
    [](int id, int count, MorvLogType logType, LogKey, RewardLines& granted) {
        // The key of the call isn't passed on: the grant makes a new one for the charms and
        // another for the gold.
        GrantCharacterParts(id, count, logType, granted, false);
    },
    HasParts);

void GiveToAnybody(const Table::tb_Item& item, int count, MorvLogType logType, RewardLines& granted) {
    if (const int id = PickCharacter(item)) GrantCharacterParts(id, count, logType, granted, true);
}
// Unlike GiveToAnybody, this adds the whole count as charms, without the split into gold. An empty
// result means that no friend could be drawn.
std::optional<int> AddToAnybody(const Table::tb_Item& item, int count, MorvLogType logType, LogKey key) {
    const int id = PickCharacter(item);
    return id == 0 ? std::nullopt : std::optional(SavedCharacter::AddPartCount(id, count, logType, key, true));
}
const ItemKind partsOfAnybody(ItemType::RandomCharacterpart, GiveToAnybody, AddToAnybody);
const ItemKind partsOfGrade(ItemType::GradeRandomCharacterpart, GiveToAnybody, AddToAnybody);
}

// Charms and gold are stored apart, and each gets its line only if its own step succeeded. For 10
// charms at the top level and a ToGold of 50, the list gets one line of 500 gold.
void GrantCharacterParts(int characterId, int count, MorvLogType logType, RewardLines& granted, bool isRandom) {
    if (!Table::Character.TryGetCharacterById(characterId))
        return Log::Error("parts of the unknown character {}", characterId);
    const auto [usable, gold] = SplitSurplusCharacterParts(characterId, count);
    if (usable > 0 && SavedCharacter::AddPartCount(characterId, usable, logType, NewKey(logType), isRandom) > 0)
        granted.push_back({DataGroupType::Characterpart, characterId, usable, 0, logType});
    if (gold > 0 && AddItem(FixedItemId::Gold, gold, logType, NewKey(logType))) {
        RewardInfo& line = granted.emplace_back(DataGroupType::Item, FixedItemId::Gold, gold, 0, logType);
        // The line's count is the gold, so the number of charms that it replaces is kept here,
        // beside the friend's id.
        line.displayCount = count - usable;
        line.ReplacedId = characterId;
        line.isReplacedPiece = true;
    }
}

// Below the top level the whole count stays usable, even if it is more than the friend will need.
// At the top level no further charms are needed, so 10 of them at a ToGold of 50 give {0, 500}. An
// unknown friend or grade gives zeros for both.
SplitParts SplitSurplusCharacterParts(int characterId, int count) {
    const auto* row = Table::Character.TryGetCharacterById(characterId);
    const auto* character = SavedCharacter::GetSavedCharacterWithDefaultData(characterId);
    if (!row || !character) return {};
    const auto* grade = Table::Grade.TryGetGradeById(row->Grade);
    if (!grade) {
        Log::Error("character {} has the unknown grade {}", characterId, row->Grade);
        return {};
    }
    if (character->level < grade->MaxLevel) return {count, 0};
    const int needed = Characters::GetPartsToMaxLevel(grade->Id, character->level, character->partCount);
    if (needed >= count) return {count, 0};
    // The product is made in 64 bits and capped, as a large count times the rate could overflow an
    // int.
    return {needed, int(std::min<int64_t>(int64_t(grade->ToGold) * (count - needed), INT32_MAX))};
}

// A costume is added to the friend that it refers to. A friend is activated on its saved block,
// and one that is owned already returns false, so the caller can tell that nothing new came.
bool GiveCharacter(int id, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    if (!row || !MayBeGiven(*row, logType)) return false;
    if (row->ReferenceId != 0 && !row->IsBase()) return SavedCharacter::AddSkin(row->ReferenceId, id, logType, context);
    if (SavedCharacter::IsOwned(id)) return false;
    // Having a block and owning the friend are different things: it is Activate that is called to
    // make the friend the player's.
    auto* character = SavedCharacter::GetSavedCharacterWithDefaultData(id);
    if (!character) return false;
    character->Activate(logType);
    return true;
}

bool GiveProfile(int id, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    const auto* row = Table::Profile.TryGetActiveProfileById(id);
    if (!row || !MayBeGiven(*row, logType) || !AddProfile(*row, logType, context)) return false;
    // Sent only after the profile was stored, so a refused or repeated one announces nothing.
    NotifyRewardAcquired(TutorialGetRewardKind::Profile, id, logType);
    return true;
}

// ---- Charms that anybody may get ----

RewardLines ConvertServerRewards(const std::vector<PMReward>& rewards) {
    // Type and log type come as plain numbers and are cast without a check, so the enums must keep
    // the values that the service uses.
    RewardLines lines;
    for (const PMReward& reward : rewards)
        lines.push_back({DataGroupType(reward.type()), reward.id(), reward.count(), 0, MorvLogType(reward.logtype())});
    return PickCharactersOfParts(lines);
}

// Draws a friend for each charm that anybody may get, and leaves other lines as they are. Draws
// wait in a queue for their bonuses: if two rewards drew friends 7 and 9, the first bonus goes to
// 7 and the second to 9. A bonus must therefore come after its reward. One that finds the queue
// empty draws for itself.
RewardLines PickCharactersOfParts(const RewardLines& rewards) {
    RewardLines lines;
    std::deque<int> partsOf; // A bonus goes to the friend that its reward went to.
    const auto pickFor = [&](const Table::tb_Item& item, MorvLogType logType) {
        const bool isBonus = logType == MorvLogType::WishRewardCharacterBonus;
        if (isBonus && !partsOf.empty()) {
            const int characterId = partsOf.front();
            partsOf.pop_front();
            return characterId;
        }
        const int characterId = PickCharacter(item);
        // A draw of 0 is queued as well. Its bonus then takes the 0 and is dropped with it, and
        // the later pairs stay in step.
        if (!isBonus) partsOf.push_back(characterId);
        return characterId;
    };
    // Each line is a copy, because its type and id are rewritten below while the input stays as it
    // was.
    for (RewardInfo line : rewards) {
        if (line.type == DataGroupType::Item) {
            const auto* item = Table::Item.TryGetItemById(line.id);
            // Items that the table doesn't know are left out of the result.
            if (!item) continue;
            if (IsRandomPart(item->Type)) {
                line.type = DataGroupType::Characterpart;
                line.id = pickFor(*item, line.logType);
                if (line.id == 0) continue;
            }
        }
        lines.push_back(line);
    }
    return lines;
}
}
