/*
 * Keeps a block for each friend with level, parts, costumes and the look that is worn, and does
 * the bookkeeping that follows a change. Most look-ups go through the character table, so the id
 * of a costume leads to the block of its friend. A block may exist for parts alone: a friend is
 * owned only once skin is set and the group id is among skins. Changes alter the fields before
 * logs, scores and quest updates run, because those read the new state. The choice of the
 * companion is kept in the account record instead.
 */
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/Characters.h"
#include "rules/characters/Collections.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/Summon.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "userdata/BlankBlocks.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
DESCRIBED_BLOCK(SavedCharacter)

namespace {
using enum QuestConditionType;

// Where a costume was bought or received, for the logs and the record of how it was obtained.
int GetSourceId(MorvLogType logType, const std::optional<LogCounterSet>& context) {
    const bool isAttendance = logType == MorvLogType::WeeklyAttendReward ||
                              logType == MorvLogType::MonthlyAttendReward ||
                              logType == MorvLogType::MonthlyAttendBonusReward;
    // Other log types give 0 even if a context is present. AddSkin passes the result on as the
    // proof for SavedBaseData, where 0 means that there is none.
    return context && (isAttendance || logType == MorvLogType::ShopBuyGet) ? context->tableId : 0;
}

QuestProgressUpdater::Batch GetNewCharacterUpdates(const Table::tb_Character& row) {
    QuestProgressUpdater::Batch updates{{GetGradeCharacter, row.Grade, 1}};
    // The ability is optional: without a row for it only the grade is counted.
    if (const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability))
        updates.push_back({GetTypeCharacter, int(Abilities::GetTarget(ability->Type)), 1});
    return updates;
}

QuestProgressUpdater::Batch GetNewSkinUpdates(const Table::tb_Character& row) {
    // The three entries count the costume in general, for its friend and by its own id.
    return {{QuestConditionType::GetSkin, 1}, {CharacterSkin, row.ReferenceId, 1}, {GetFixedSkin, row.Id, 1}};
}

bool IsSkinSoldFor(int skinId, ShopGoodsType goods) {
    // A costume is sold under its own id, so the same number serves as the product id. The
    // category check keeps other products with that number out.
    const auto* row = Table::Shop.TryGetShopById(skinId);
    return row && row->ShopCategoryType == ShopCategoryType::Skin && row->ShopGoodsType == goods;
}
}

// The id has to be that of the friend, not of a costume, as the sync key is built from it.
// GetSavedCharacterWithDefaultData passes the ReferenceId for this reason.
SavedCharacter::SavedCharacter(int id) : id(id), level(1), createdTime(TimeStamp::GetServerNow()) {
    Key = MakeSyncKey(Kind, id);
}

// ---- Look-ups ----

SavedCharacter* SavedCharacter::GetSavedCharacter(int id) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    // Null means either an id that the table doesn't know or a friend without a block. A result
    // alone doesn't prove ownership.
    return row ? FindBlock<SavedCharacter>(row->ReferenceId) : nullptr;
}

// Null only if the table doesn't know the id, so callers that add parts or costumes need no block
// beforehand.
SavedCharacter* SavedCharacter::GetSavedCharacterWithDefaultData(int id) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    return row ? &FindOrBlank<SavedCharacter>(row->ReferenceId, row->ReferenceId) : nullptr;
}

SavedCharacter* SavedCharacter::GetIsActivatedCharacter(int id) {
    // Looks for the id as it is, without the step through ReferenceId. It therefore expects the id
    // of a friend; a costume isn't led to its friend here.
    auto* character = FindBlock<SavedCharacter>(id);
    const bool isActivated = character && character->skin && character->CheckSkinExist(Characters::GetGroupId(id));
    return isActivated ? character : nullptr;
}

bool SavedCharacter::IsOwned(int id) {
    return GetIsActivatedCharacter(id);
}

std::vector<SavedCharacter*> SavedCharacter::GetAllCharacterInfo() {
    return GetObjectList<SavedCharacter>();
}

int SavedCharacter::GetCharacterCount() {
    // Counts along the table's list of friends, so a block whose id isn't in that list is left
    // out.
    return int(std::ranges::count_if(Table::Character.BaseCharacterIds, IsOwned));
}

int SavedCharacter::GetRandomExistCharacterId() {
    auto characters = GetAllCharacterInfo();
    std::erase_if(characters, [](const SavedCharacter* character) {
        return !Table::Character.TryGetCharacterById(character->id); // Its charms couldn't be obtained.
    });
    auto candidates = characters;
    // Owned friends below their top level come first, since they can still use the parts.
    std::erase_if(candidates, [](const SavedCharacter* character) {
        return !IsOwned(character->id) || Characters::IsAtMaxLevel(character->id, character->level);
    });
    // If none is left, any friend with a block and a table row will do, including one that isn't
    // owned. The result is 0 only if that list is empty too.
    if (candidates.empty()) candidates = std::move(characters);
    Values::ShuffleList(candidates);
    return candidates.empty() ? 0 : candidates.front()->id;
}

int SavedCharacter::GetGradeRandomCharacterId(const Table::tb_Item& itemRow) {
    // The grade is rolled first and the friend is then drawn from that grade alone. If the grade
    // has no friends the result is 0.
    auto ids = Table::Character.GetBaseCharacterIdsByGrade(Rewards::RollCharacterPartGrade(itemRow));
    Values::ShuffleList(ids);
    return ids.empty() ? 0 : ids.front();
}

// ---- By friend ----

void SavedCharacter::StopCharacter(int characterId) {
    if (auto* character = GetSavedCharacter(characterId)) character->StopCharacter();
}

void SavedCharacter::TakeSkin(int skinId) {
    // The id may be a friend or a costume, as both lead to the same block. If it was the
    // companion, the default one takes over.
    if (auto* character = GetSavedCharacter(skinId)) character->RemoveSkin(skinId);
    if (GetMainCharacterId() == skinId) ResetMainCharacter();
}

int SavedCharacter::AddPartCount(int characterId, int count, MorvLogType logType, LogKey key, bool isRandomPart) {
    auto* character = GetSavedCharacterWithDefaultData(characterId);
    // Returns the change that really took place, which can be smaller than count because of the
    // limits; 0 also for an unknown id.
    return character ? character->AddPartCount(count, logType, key, isRandomPart) : 0;
}

bool SavedCharacter::AddSkin(int characterId, int skinId, MorvLogType logType,
                             const std::optional<LogCounterSet>& context) {
    auto* character = GetSavedCharacterWithDefaultData(characterId);
    return character && character->AddSkin(skinId, logType, context);
}

bool SavedCharacter::SkinExist(int characterId, int skinId) {
    const auto* character = GetSavedCharacter(characterId);
    return character && character->CheckSkinExist(skinId);
}

std::vector<int> SavedCharacter::GetCharacterSkins(int id) {
    const auto* character = GetSavedCharacter(id);
    if (!character) return {};
    auto skins = character->skins;
    // The friend's own id stands in skins beside the costumes, as the mark of ownership. It is
    // taken out of a copy here, so the result holds costumes only.
    std::erase(skins, character->id);
    return skins;
}

void SavedCharacter::ResetTrialEquipSkin(int characterId) {
    // A friend that isn't owned can still have a look set; only that case is cleared. Expects the
    // id of a friend, because IsOwned doesn't lead from a costume to its friend.
    if (IsOwned(characterId)) return;
    auto* character = GetSavedCharacter(characterId);
    if (!character || !character->skin) return;
    character->skin = 0;
    character->UpdateDataToDB();
}

// ---- Changes ----

void SavedCharacter::Activate(MorvLogType logType) {
    createdTime = TimeStamp::GetServerNow(); // The block may be older, made for the first charms.
    if (!skin) skin = id;                    // First, so that whatever hears of the new friend counts it.
    // Entering the friend's own id into skins is what makes it owned. AddSkin does nothing if the
    // id is already there, so the new time and skin are stored separately below.
    AddSkin(id, logType, {});
    UpdateDataToDB();
    QuestProgressUpdater::ApplyQuestUpdates({{CharacterLevel, id, 1}});
}

void SavedCharacter::StopCharacter() {
    // Has to come before skin is cleared: RemoveSkin may set skin back to the friend's own id.
    // Level, parts and other costumes stay in the block.
    RemoveSkin(id);
    skin = 0;
    UpdateDataToDB();
}

bool SavedCharacter::AddSkin(int newSkin, MorvLogType logType, const std::optional<LogCounterSet>& context) {
    // A costume that is already there gets no second entry, log, quest progress or red dot.
    if (CheckSkinExist(newSkin)) return false;
    skins.push_back(newSkin);
    UpdateDataToDB();
    // Runs after the push, since the score counts the entries of skins.
    UpdateZentilScore();

    const int sourceId = GetSourceId(logType, context);
    ClientLogManager::WriteGetSkinLog(newSkin, logType == MorvLogType::ShopBuyGet ? sourceId : 0);
    ClientLogManager::WriteCharacterActiveLog(newSkin, Characters::GetBaseGrade(newSkin),
                                              Characters::GetAcquireLogCode(newSkin, logType));
    Collections::LogProgress(DataGroupType::Character, newSkin);
    SavedBaseData::AddToCheckData(DataGroupType::Character, newSkin, sourceId);

    // The friend's own id counts as a new friend, any other as a costume: in the block of friend
    // 100, adding 100 takes the first branch and 101 the second.
    if (const auto* row = Table::Character.TryGetCharacterById(newSkin))
        QuestProgressUpdater::ApplyQuestUpdates(newSkin == id ? GetNewCharacterUpdates(*row) : GetNewSkinUpdates(*row));
    // What the player gets at the start isn't marked as new.
    if (logType != MorvLogType::Init) AddReddot(ReddotType::Character, newSkin);
    return true;
}

bool SavedCharacter::SetSkin(int newSkin) {
    if (!CheckSkinExist(newSkin)) return false;
    const int oldSkin = std::exchange(skin, newSkin);
    UpdateDataToDB();
    // The log needs a look to change from, so none is written if skin was 0.
    if (oldSkin) ClientLogManager::WriteCharacterSkinChoiceLog(id, Characters::GetBaseGrade(id), level, oldSkin, skin);
    return true;
}

bool SavedCharacter::RemoveSkin(int oldSkin) {
    if (!CheckSkinExist(oldSkin)) return false;
    // The worn costume gives way to the friend's own look while the entry still exists. If the
    // friend's own id is being removed, skin keeps that id, and it is the missing entry in skins
    // that ends the ownership.
    if (oldSkin == skin) SetSkin(id);
    skins.erase(std::ranges::find(skins, oldSkin));
    UpdateDataToDB();
    return true;
}

bool SavedCharacter::CheckSkinExist(int otherSkin) const {
    return std::ranges::find(skins, otherSkin) != skins.end();
}

bool SavedCharacter::CheckSkinFlagExist(int flaggedSkin) const {
    return std::ranges::find(skinFlags, flaggedSkin) != skinFlags.end();
}

void SavedCharacter::AddSkinFlag(int flaggedSkin) {
    if (CheckSkinFlagExist(flaggedSkin)) return;
    skinFlags.push_back(flaggedSkin);
    UpdateDataToDB();
}

int SavedCharacter::AddPartCount(int count, MorvLogType logType, LogKey key, bool isRandomPart) {
    // Must be taken before the count changes, as the text is made from the block and the log shows
    // both states.
    const std::string textBefore = Characters::FormatLevelUpPartsText(*this);
    const int before = partCount;
    // The sum is made in 64 bits so that it can't overflow before it is limited. With 5 parts and
    // a count of -8 the sum is -3, the block keeps 0 and the method returns -5.
    partCount = int(std::clamp<int64_t>(int64_t(partCount) + count, 0, INT32_MAX));
    UpdateDataToDB();
    ClientLogManager::WriteCharacterExpChangeLog(id, Characters::GetBaseGrade(id), level, textBefore, count,
                                                 Characters::FormatLevelUpPartsText(*this), key, logType, isRandomPart);
    return partCount - before;
}

void SavedCharacter::LevelUP(int newLevel, int partChange, MorvLogType logType, int gold, LogKey key) {
    // The level is set before the parts are taken, so the log of the part change already carries
    // the new level.
    const int oldLevel = std::exchange(level, newLevel);
    AddPartCount(partChange, logType, key, false);
    UpdateZentilScore();
    ClientLogManager::WriteCharacterLevelUpLog(id, Characters::GetBaseGrade(id), level, oldLevel, gold,
                                               RewardManager::GetGold(), Characters::FormatLevelUpPartsText(*this));
    // A level that stays the same or falls is stored and logged but brings no quest progress.
    if (level <= oldLevel) return;
    // Going from level 3 to 4 for 20 parts, with partChange at -20, sends a gain of 1 for this
    // friend, 20 used parts and one friend who reached level 4.
    QuestProgressUpdater::Batch updates{{CharacterLevel, id, level - oldLevel}};
    if (partChange < 0) updates.push_back({QelstoneUseSum, -partChange});
    updates.push_back({GetCharacterLevel, level, 1});
    QuestProgressUpdater::ApplyQuestUpdates(updates);
}

void SavedCharacter::SetLevelForCheat(int newLevel, MorvLogType logType) {
    // Any other log type is ignored. This way of setting the level costs no parts or gold and
    // sends no quest updates.
    if (logType != MorvLogType::Cheat && logType != MorvLogType::Admin) return;
    const int oldLevel = std::exchange(level, newLevel);
    UpdateDataToDB();
    ClientLogManager::WriteCharacterLevelUpLog(id, Characters::GetBaseGrade(id), level, oldLevel, 0,
                                               RewardManager::GetGold(), Characters::FormatLevelUpPartsText(*this));
}

// ---- Scores and conditions ----

int SavedCharacter::GetLevelScore() const {
    // Level 1 is worth nothing, and a level of 0 doesn't pull the score below zero.
    return std::max(0, level - 1);
}

int SavedCharacter::GetSkinScore() const {
    return int(skins.size());
}

// Adds the score up anew from all friends rather than adjusting it. Level 5 with the friend's own
// entry and two costumes gives 4 + 3 = 7; a level 1 block that holds only parts adds 0.
void SavedCharacter::UpdateZentilScore() {
    int score = 0;
    for (int id : Table::Character.BaseCharacterIds)
        if (const auto* character = GetSavedCharacter(id))
            score += character->GetLevelScore() + character->GetSkinScore();
    SetZentilScore(score);
}

int SavedCharacter::GetConditionCount(CharacterGetCondition condition) const {
    const auto countSold = [this](ShopGoodsType goods) {
        return int(std::ranges::count_if(skins, [&](int skin) { return IsSkinSoldFor(skin, goods); }));
    };
    switch (condition) {
    case CharacterGetCondition::GroupMaxlevel: return level;
    // Leaves out the friend's own id, unlike GetSkinScore.
    case CharacterGetCondition::GroupAllskincount: return int(GetCharacterSkins(id).size());
    case CharacterGetCondition::GroupGoldskincount: return countSold(ShopGoodsType::Gold);
    case CharacterGetCondition::GroupSkincoinskincount: return countSold(ShopGoodsType::Skinpart);
    case CharacterGetCondition::GroupCharcount: return IsOwned(id);
    default: return 0;
    }
}

bool SavedCharacter::CheckCharacterGetState(const Table::SummonQuest& quest) const {
    switch (quest.Condition) {
    // Having the top level or the friend is a yes or no matter, so the quest's Value is used only
    // for the costume counts below.
    case CharacterGetCondition::GroupMaxlevel: return Characters::IsAtMaxLevel(id, level);
    case CharacterGetCondition::GroupCharcount: return IsOwned(id);
    case CharacterGetCondition::GroupAllskincount:
    case CharacterGetCondition::GroupGoldskincount:
    case CharacterGetCondition::GroupSkincoinskincount: return GetConditionCount(quest.Condition) >= quest.Value;
    default: return false;
    }
}

// ---- Red dots ----

bool SavedCharacter::CheckCharacterReddot() {
    const auto characters = GetAllCharacterInfo();
    // A player without any block gets no dot, not even for a trial character.
    if (characters.empty()) return false;
    return GetPassTrialCharacterReddot() >= 1 || std::ranges::any_of(characters, [](const auto* character) {
               return CheckCharacterAllReddot(character->id);
           });
}

bool SavedCharacter::CheckCharacterReddot(int id, CharacterReddotKind kind) {
    const bool isAll = kind == CharacterReddotKind::All;
    const auto has = [&](CharacterReddotKind wanted) { return isAll || kind == wanted; };
    const auto isMarked = [](int character) { return HasReddot(ReddotType::Character, character); };

    // The trial value is a group id, and anything below 1 means that there is none. A costume
    // matches through the group of its friend.
    if (has(CharacterReddotKind::Pass) && GetPassTrialCharacterReddot() >= 1 &&
        Characters::GetGroupId(id) == GetPassTrialCharacterReddot())
        return true;
    // Stands before the look-up of the block, because a friend who can be summoned may not have
    // one yet.
    if (isAll && Characters::CanBeSummoned(id)) return true;

    const auto* character = GetSavedCharacter(id);
    if (!character) return false;
    if (has(CharacterReddotKind::CharacterNew) && isMarked(id)) return true;
    // The list doesn't show a friend out of use, so a dot for its costumes would never go out.
    if (!has(CharacterReddotKind::Skin) || !Table::Character.TryGetActiveCharacterById(character->id)) return false;
    // For a friend this asks whether any costume is marked, for a costume only about its own mark.
    // The friend's own mark belongs to the CharacterNew check above.
    return id == character->id ? std::ranges::any_of(GetCharacterSkins(id), isMarked) : isMarked(id);
}

// ---- Checks ----

void SavedCharacter::CheckValidation() {
    constexpr int highestPartCount = 100'000;
    const auto report = [](std::string text) { TableManager::AddTableVerificationResult(std::move(text)); };
    // An unknown friend ends the check here, so the tests below run only for characters in use.
    if (!Table::Character.TryGetActiveCharacterById(id))
        return report(fmt::format("the player has the unknown character {}", id));
    // Exactly 100,000 parts still pass; 100,001 are reported.
    if (partCount > highestPartCount) report(fmt::format("the player has {} parts of character {}", partCount, id));
    if (level > Characters::GetMaxLevel(id)) report(fmt::format("character {} has level {}", id, level));
    for (int owned : skins)
        if (!Table::Character.TryGetActiveCharacterById(owned))
            report(fmt::format("the player has the unknown skin {}", owned));
}

// The server's block must be a SavedCharacter too. Only these four fields decide; a difference in
// createdTime or skinFlags alone doesn't keep the local state. The lists are compared in order, so
// the same costumes in another order count as different.
void SavedCharacter::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedCharacter&>(serverData);
    if (level != other.level || skin != other.skin || partCount != other.partCount || skins != other.skins)
        KeepLocalState();
}

// ---- The companion ----

void SetMainCharacter(int characterId) {
    // A block is required, but ownership isn't checked here. A costume is accepted through the
    // block of its friend, and its own id is what gets saved.
    const auto* chosen = SavedCharacter::GetSavedCharacter(characterId);
    if (!chosen) return;
    // Has to be read before the record is overwritten, as the log names the companion who was
    // replaced.
    const int previousId = GetMainCharacterId();
    GetAccountDB().MainCharacter = characterId;
    SaveRecord(GetAccountDB());

    const auto* previous = SavedCharacter::GetSavedCharacter(previousId);
    // A costume shares the block of its friend.
    if (previousId == characterId || !previous || previous == chosen) return;
    ClientLogManager::WriteCharacterChoiceLog(previousId, previous->level, characterId,
                                              Characters::GetBaseGrade(characterId), chosen->level);
}

// Needs no block for the default companion and writes no choice log, unlike SetMainCharacter.
void ResetMainCharacter() {
    GetAccountDB().MainCharacter = Characters::DefaultId;
    SaveRecord(GetAccountDB());
}
}
