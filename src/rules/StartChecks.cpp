/*
 * Runs an ordered list of start-up steps over the stored player data, each in a transaction of its
 * own. The first steps hand out default characters, boosters, profile parts and names; later ones
 * repair star counts and achievement values from the saved stages, record a win that was
 * interrupted, and raise the data version. Each step checks the stored state to find what is still
 * to be done, so the list can run at every start. Order counts: stars are filled in before they
 * are recounted and before achievements are compared with them. Afterwards the play state is reset
 * and the random numbers are seeded.
 */
#include "rules/StartChecks.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/plays/PlayNote.h"
#include "rules/plays/StageClear.h"
#include "rules/plays/StageRules.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tables/Character.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "tables/Words.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace StartChecks {
using namespace UserData;

namespace {
// ---- What a new player begins with ----

std::vector<int> GiveDefaultCharacters() {
    // Runs for returning players too, so a default character added to the tables later reaches
    // them. GiveCharacter is therefore also called for characters that the player already has.
    std::vector<int> ids;
    for (const auto& [id, row] : Table::Character.GetRows()) {
        if (row.AcquireType != GetType::Default) continue;
        RewardManager::GiveCharacter(id, MorvLogType::Init);
        ids.push_back(id);
    }
    return ids;
}

void GiveCharactersAndStartItems() {
    std::vector<int> defaultIds = GiveDefaultCharacters();
    Values::ShuffleList(defaultIds);
    // A main character id of 0 marks a new player. Setting the main character below ends that
    // state, so the boosters are given once. If the tables have no default character, the id stays
    // 0 and the next start tries again.
    const bool isNewPlayer = GetMainCharacterId() == 0;
    if (isNewPlayer && defaultIds.empty()) return Log::Error("the tables have no character to begin with");
    if (isNewPlayer) {
        SetMainCharacter(defaultIds.front());
        for (const int itemId : {FixedItemId::BoosterHammer, FixedItemId::BoosterStripe, FixedItemId::BoosterRainbow})
            RewardManager::AddItem(itemId, 3, MorvLogType::Init, ClientLogManager::NewKey(MorvLogType::Init));
    } else if (!Table::Character.TryGetCharacterById(GetMainCharacterId())) {
        // The main character is no longer in the tables. The first owned one in the order of the
        // base ids replaces it; if none is owned, the old id stays.
        const auto& ids = Table::Character.BaseCharacterIds;
        const auto owned = std::ranges::find_if(ids, SavedCharacter::IsOwned);
        if (owned != ids.end()) SetMainCharacter(*owned);
    }
}

// The getter and setter let one routine serve the three kinds of profile part. A player who
// already has a part of this kind set gets nothing here, not even defaults that were added later.
void GiveDefaultProfile(ProfileType type, int (*get)(), void (*set)(int)) {
    if (get() != 0) return;
    std::vector<int> ids;
    for (const auto* row : Table::Profile.GetActiveProfiles()) {
        if (row->ProfileType != type || row->GetType != GetType::Default) continue;
        RewardManager::GiveProfile(row->Id, MorvLogType::Init);
        ids.push_back(row->Id);
    }
    Values::ShuffleList(ids);
    // Without a default in the tables the id stays 0, so the next start tries again.
    if (!ids.empty()) set(ids.front());
}

void GiveDefaultProfiles() {
    GiveDefaultProfile(ProfileType::Image, GetProfileId, SetProfileId);
    GiveDefaultProfile(ProfileType::Frame, GetFrameId, SetFrameId);
    GiveDefaultProfile(ProfileType::Background, GetBackId, SetBackId);
}

// A row's ReferenceId finds the saved step, and the row's own id tells which reward of that step
// was taken. Rewards not yet taken are left for the player to collect.
void GiveMissedStarAdventureCharacters() {
    for (const auto& [id, row] : Table::StarAdventure.GetRows()) {
        if (row.DataGroupType != DataGroupType::Character) continue;
        const auto* step = SavedStarAdventure::GetSavedStarAdventure(row.ReferenceId);
        if (step && step->GetRewarded(id)) RewardManager::GiveCharacter(row.RewardId, MorvLogType::StarAdventureReward);
    }
}

// ---- Quests ----

void CheckPassQuests() {
    QuestProgressUpdater::RefreshCategories();
    Passes::RefreshTimeAttackQuest(GetTimeAttackQuestId());
}

// Totals worked out afresh from the saved stages; the achievements are then raised to them.
struct StageCounts {
    int nightClears = 0;
    int fullZones = 0, nightZones = 0, fullStages = 0;
};

StageCounts CountStages() {
    StageCounts counts;
    for (const auto* stage : SavedStage::GetAllStageInfo()) counts.nightClears += stage->nightClear == 1;
    for (const auto& [zoneId, zone] : Table::Zone.GetRows()) {
        bool isFull = true, isNightCleared = true;
        // The loop has no early exit because fullStages needs each stage. In a zone of 20 stages
        // with three stars on 19 and two on the last, fullStages grows by 19 and fullZones by
        // nothing. A stage without a saved record fails both zone tests.
        for (int id = zone.StartStage; id <= zone.LastStage; ++id) {
            const auto* stage = SavedStage::GetSavedStage(id);
            const bool hasAllStars = stage && stage->starCount > 2;
            counts.fullStages += hasAllStars;
            isFull &= hasAllStars;
            isNightCleared &= stage && stage->nightClear != 0;
        }
        counts.fullZones += isFull;
        counts.nightZones += isNightCleared;
    }
    return counts;
}

// Achievements that came after what they count.
void CatchUpAchievement(QuestConditionType condition, int count) {
    const auto* quest = count > 0 ? SavedQuest::GetSavedAchieveQuest(condition) : nullptr;
    // Updates are increments, so only the difference is sent: with a stored value of 12 and a
    // count of 20, that is 8. A value at or above the count is never lowered.
    if (quest && quest->value < count) QuestProgressUpdater::ApplyQuestUpdates({{condition, count - quest->value}});
}

void CatchUpAchievements() {
    const StageCounts counts = CountStages();
    if (GetNightClearCount() != counts.nightClears) SetNightClearCount(counts.nightClears);
    CatchUpAchievement(QuestConditionType::GetStar, GetStarCount());
    CatchUpAchievement(QuestConditionType::FullClearZone, counts.fullZones);
    // Has to come before the comparison below, so that the difference is taken from the quest as
    // the migration leaves it.
    if (counts.nightZones > 0)
        if (auto* quest = SavedQuest::GetSavedAchieveQuest(QuestConditionType::NightclearZone))
            quest->MigrateNightZoneClear();
    CatchUpAchievement(QuestConditionType::NightclearZone, counts.nightZones);
    if (Quests::FindIdByKey(0, QuestCategoryType::Achieve, QuestConditionType::Normal3StarClear, {}, 1) != 0)
        CatchUpAchievement(QuestConditionType::Normal3StarClear, counts.fullStages);
    CatchUpAchievement(QuestConditionType::StageClearNight, counts.nightClears);
}

// For wins from before a win brought all of them.
void FillEarlyStars() {
    for (auto* stage : SavedStage::GetAllStageInfo()) {
        const int earned = Stages::GetEarnedStars(stage->id, stage->starCount);
        // Stages without a star are skipped, and a count is only ever raised.
        if (stage->starCount < 1 || stage->starCount >= earned) continue;
        // The exchange stores the new count and yields the old one, so the zone gets just the
        // difference. A stage going from 1 star to 3 adds 2 to its zone.
        SavedZone::AddZoneStarCount(stage->id, earned - std::exchange(stage->starCount, earned));
        stage->UpdateDataToDB();
    }
}

// ---- The last play ----

// The game may have died after the last goal, before the result was stored.
void SettleLastPlay() {
    // The stage is entered again and its play key restored before the clear is recorded, so that
    // the result belongs to the play that was interrupted. Without a stage record nothing is
    // recorded.
    if (const auto win = GetIngameWinNote()) {
        IngameState::EnterStage(IngameType(win->type), win->stage);
        IngameState::PlayKey = win->playKey;
        if (IngameState::GetStageRecord()) Stages::RecordClear(win->play);
        PlayState::Init();
    }
    ClearStaleIngameStartNote();
}

// ---- The version of the local data ----

void Migrate() {
    // The conditions are separate and read the version anew, so data at version 0 passes through
    // all three stages in one start. A new stage belongs at the end and must raise the version
    // itself, or it would run again at each start.
    if (GetVersion() == 0) {
        for (auto* zone : SavedZone::GetAllZoneInfo()) zone->ForcedUpdateToClearRewardedState();
        SetVersion(1);
    }
    if (GetVersion() == 1) {
        for (auto* zone : SavedZone::GetAllZoneInfo()) zone->UpdateEnterState();
        SetVersion(2);
    }
    if (GetVersion() == 2) {
        SetFinalFreeGold(GetFreeGold());
        SetFinalPaidGold(GetPaidGold());
        SetFinalFreeDia(GetFreeDiamond());
        SetFinalPaidDia(GetPaidDiamond());
        SetVersion(3);
    }
}

// By which the player can be named to others. The service gives its own; until then it follows from the account.
void EnsureAccountNo() {
    // Pads with zeros to at least ten digits: a hash of 12345 becomes 0000012345. A number that is
    // already set is kept.
    if (GetAccountNo().empty()) SetAccountNo(fmt::format("{:010}", Text::Hash(GetAccountId())));
}

void SeedRandom() { // Boards have seeds of their own, else two starts within a minute would give the same ones.
    const int stage = GetMaxStageId();
    // The first branch also avoids a division by zero. Otherwise the seed changes once in as many
    // seconds as the stage id: at stage 500 it stays the same for up to 500 seconds.
    Random::SetNumbers(uint64_t(stage < 1 ? int(Random::Range(0.0f, 100.0f)) : TimeStamp::GetServerNow() / stage));
}
}

void Run() {
    ShopManager::GetInstance(); // From now on it hears of plays and purchases, which may bring offers.
    // Each step is stored as a whole, so that a player who stops in the middle of one loses nothing.
    const std::initializer_list<void (*)()> steps = {
        GiveCharactersAndStartItems,
        GiveDefaultProfiles,
        GiveMissedStarAdventureCharacters,
        EnsureNickname,
        EnsureAccountNo,
        CheckPassQuests,
        [] {
            if (GetPassCoinBase() < 0) SetPassCoinBase(0);
        },
        SavedQuest::CheckNextQuestAtGameStart,
        FillEarlyStars,
        PlayState::RecountStars,
        CatchUpAchievements,
        [] { GrantMissedProfileReward(1'001'301); },
        [] { GrantMissedProfileReward(1'001'302); },
        SavedStarAdventure::RecountUsedStars,
        SettleLastPlay,
        Migrate,
        SavedCharacter::UpdateZentilScore,
    };
    for (const auto step : steps) Transaction(step);
    // Whatever was settled, or failed to be, the lobby greets somebody who hasn't played yet.
    IngameState::CurrentType = IngameType::None;
    IngameState::Outcome = {.result = StageResult::None};
    SeedRandom();
}

void EnsureNickname() {
    if (GetNickname().empty()) SetNickname(MakeRandomNickname());
}

std::string MakeRandomNickname() {
    std::vector<std::string> keys;
    // Only the chosen key is turned into text. EnsureNickname stores that text, so the name stays
    // as it is if the language changes later.
    for (const auto& [id, row] : Table::TempNickname.GetRows()) keys.push_back(row.Locale);
    if (keys.empty()) return "Petalkin";
    Values::ShuffleList(keys);
    return TableManager::GetLocaleText(keys.front());
}

void GrantMissedProfileReward(int questId) {
    const auto* row = Table::Quest.TryGetActiveQuestById(questId);
    if (!row || row->DataGroupType != DataGroupType::Profile) return;
    const auto* quest = SavedQuest::GetSavedAchieveQuest(row->QuestConditionType, row->ConnectId);
    // Passes only if the saved achievement has reached the goal and has moved on to a later quest.
    // For quest 1001301, a saved quest id of 1001302 qualifies, while 1001301 itself does not.
    if (!quest || quest->value < row->QuestGoalCount || quest->questId <= questId) return;
    // Keeps later starts from granting the same reward again.
    if (RewardManager::HasReward(row->DataGroupType, row->RewardId, 1)) return;
    RewardManager::GiveReward(row->DataGroupType, row->RewardId, row->RewardCount, MorvLogType::AchieveReward,
                              ClientLogManager::NewKey(MorvLogType::AchieveReward, RewardTableType::Quest, questId));
}
}
