#include "rules/passes/WishLamps.h"
#include "engine/base/FixedRandom.h"
#include "engine/base/JsonRecord.h"
#include "protocol/PCommon.pb.h"
#include "protocol/SharedFields.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Characters.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/SavedZone.h"
#include "rules/stages/StageRules.h"
#include "tables/Buff.h"
#include "tables/CompleteCost.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Zone.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

int WishLamp::GetRemainingMinutes() const {
    const int seconds = std::max(0, endTime - TimeStamp::GetServerNow());
    return (seconds + TimeStamp::SecondsPerMinute - 1) / TimeStamp::SecondsPerMinute;
}

namespace WishLamps {
using ClientLogManager::CrystalEndKind, ClientLogManager::CrystalLog;

// ---- As the player's file keeps them ----

namespace {
struct WishLampCharacters {
    std::vector<WishLampCharacter> list;
    DESCRIBE_RECORD(WishLampCharacters, void, list)
};

std::vector<WishLampCharacter> ReadCharacters(const PMWishLamp& lamp) {
    std::vector<WishLampCharacter> characters;
    for (const PMWishLampCharacter& message : lamp.characters()) {
        WishLampCharacter& character = characters.emplace_back();
        Protocol::CopyFields(message, character);
        character.skins.assign(message.skins().begin(), message.skins().end());
    }
    return characters;
}

void WriteCharacters(const std::vector<WishLampCharacter>& characters, PMWishLamp& lamp) {
    for (const WishLampCharacter& character : characters) {
        PMWishLampCharacter& message = *lamp.add_characters();
        Protocol::CopyFields(character, message);
        message.mutable_skins()->Add(character.skins.begin(), character.skins.end());
    }
}
}

void SetServerState(const PMWishLamp& lamp) {
    WishLampServerDB& record = UserData::GetWishLampServerDB();
    const int teamId = record.teamId;
    Protocol::CopyFields(lamp, record);
    record.teamId = teamId;
    record.characters = ToJson(WishLampCharacters{ReadCharacters(lamp)});
    UserData::SaveRecord(record);
}

std::unique_ptr<PMWishLamp> GetServerState() {
    const WishLampServerDB& record = UserData::GetWishLampServerDB();
    const auto infos = TryFromJson<WishLampCharacters>(record.characters);
    if (!infos) return nullptr;
    auto lamp = std::make_unique<PMWishLamp>();
    Protocol::CopyFields(record, *lamp);
    WriteCharacters(infos->list, *lamp);
    return lamp;
}

void ClearServerState() {
    WishLampServerDB& record = UserData::GetWishLampServerDB();
    record = {.teamId = record.teamId};
    UserData::SaveRecord(record);
}

void SetProgress(const PMWishLamp& lamp) {
    WishLampDB& record = UserData::GetWishLampDB();
    record.ProgressZoneId = lamp.zoneid();
    record.ProgressStartTime = lamp.starttime();
    record.ProgressEndTime = lamp.endtime();
    record.ProgressCharacterLevel0 = record.ProgressCharacterLevel1 = record.ProgressCharacterLevel2 = 0;
    for (const PMWishLampCharacter& character : lamp.characters()) {
        if (character.id() == record.CharacterId0)
            record.ProgressCharacterLevel0 = character.level();
        else if (character.id() == record.CharacterId1)
            record.ProgressCharacterLevel1 = character.level();
        else if (character.id() == record.CharacterId2)
            record.ProgressCharacterLevel2 = character.level();
    }
    UserData::SaveRecord(record);
}

void ClearProgress() {
    SetProgress({});
}

void SetCharacter(int slot, int characterId) {
    WishLampDB& record = UserData::GetWishLampDB();
    int* const slots[] = {&record.CharacterId0, &record.CharacterId1, &record.CharacterId2};
    if (slot < 0 || slot >= std::ssize(slots)) return;
    *slots[slot] = characterId;
    UserData::SaveRecord(record);
}

namespace {
void CopyLamp(const PMWishLamp& message, WishLamp& lamp) {
    Protocol::CopyFields(message, lamp);
    lamp.characters = ReadCharacters(message);
}

void FollowCourse(const PMWishLamp& lamp) {
    SetProgress(lamp);
    TimerManager::SetTimer(TimerManager::KeyWishLamp, lamp.endtime());
}

std::unique_ptr<PMWishLamp> ReadStoredLamp() {
    auto lamp = GetServerState();
    const int64_t ahead = lamp ? int64_t(lamp->starttime()) - TimeStamp::GetServerNow() : 0;
    if (ahead <= 0) return lamp;
    lamp->set_starttime(lamp->starttime() - ahead); // The clock was ahead, so the wish begins now.
    lamp->set_endtime(lamp->endtime() - ahead);
    SetServerState(*lamp);
    FollowCourse(*lamp);
    return lamp;
}

// By team. They are read again with the player's rows, so that an undone step leaves no lamp behind, and takes none.
class LampCache final : UserData::RowCache {
public:
    std::map<int, WishLamp>& All() {
        const auto own = lamps_.find(PlayersTeam);
        const bool isFromFuture = own != lamps_.end() && own->second.startTime > TimeStamp::GetServerNow();
        if (!std::exchange(isLoaded_, true) || isFromFuture)
            if (const auto stored = ReadStoredLamp()) CopyLamp(*stored, lamps_[stored->teamid()]);
        return lamps_;
    }

private:
    void Forget() override {
        lamps_.clear();
        isLoaded_ = false;
    }

    std::map<int, WishLamp> lamps_;
    bool isLoaded_ = false;
};
LampCache wishLamps;

CrystalLog DescribeForLog(const WishLamp& lamp) {
    std::vector<int> characterIds;
    for (const WishLampCharacter& character : lamp.characters) characterIds.push_back(character.id);
    return {lamp.zoneId,
            Stages::GetZoneStarTier(lamp.zoneId, lamp.areaStarCount),
            lamp.areaStarCount,
            std::max(0, TimeStamp::GetServerNow() - lamp.startTime),
            Values::JoinIntList(characterIds),
            lamp.wishNo};
}

void LogEnd(CrystalEndKind kind, const WishLamp& lamp) {
    ClientLogManager::WriteCrystalEndLog(kind, DescribeForLog(lamp), 0, 0, 0);
}
}

// ---- The lamps that burn ----

const WishLamp* TryGetByTeamId(int teamId) {
    const auto found = wishLamps.All().find(teamId);
    return found == wishLamps.All().end() ? nullptr : &found->second;
}

const WishLamp* TryGetByZoneId(int zoneId) {
    for (const auto& [teamId, lamp] : wishLamps.All())
        if (lamp.zoneId == zoneId) return &lamp;
    return nullptr;
}

std::vector<WishLamp> GetAll() {
    std::vector<WishLamp> lamps;
    for (const auto& [teamId, lamp] : wishLamps.All()) lamps.push_back(lamp);
    return lamps;
}

void Load() {
    if (const auto lamp = ReadStoredLamp()) Keep(*lamp);
}

void Keep(const PMWishLamp& message) {
    CopyLamp(message, wishLamps.All()[message.teamid()]);
    FollowCourse(message);
}

void Save(const PMWishLamp& lamp) {
    SetServerState(lamp);
    Keep(lamp);
}

void Clear() {
    wishLamps.All().clear();
    ClearServerState();
    ClearProgress();
}

void Cancel() {
    UserData::Transaction([] {
        if (const auto* lamp = TryGetByTeamId(PlayersTeam)) LogEnd(CrystalEndKind::Cancelled, *lamp);
        Clear();
        UserData::WhenStored([] { Changed(News::Cancelled); });
    });
}

// ---- Its course ----

namespace {
int GetWishSeconds(const Table::tb_Zone& zone, const std::vector<WishLampCharacter>& characters) {
    float percent = 0;
    for (const WishLampCharacter& character : characters) {
        const auto ability = Abilities::GetInfoForPlay(character.id, IngameType::None);
        if (ability && ability->type == AbilityType::LampReduceTimePercent) percent += ability->value;
    }
    return GetReducedSeconds(zone.ProbeTime, percent);
}
}

int GetReducedSeconds(int minutes, float percent) {
    const int seconds = minutes * TimeStamp::SecondsPerMinute;
    return seconds - int(std::clamp(percent, 0.0f, 100.0f) * float(seconds / 100));
}

void Start(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    const auto* burning = TryGetByTeamId(teamId);
    if (!zone || (burning && !burning->rewarded)) return;
    PMWishLamp lamp;
    lamp.set_teamid(teamId);
    lamp.set_areastarcount(areaStarCount);
    lamp.set_zoneid(zoneId);
    lamp.set_starttime(TimeStamp::GetServerNow());
    lamp.set_endtime(lamp.starttime() + GetWishSeconds(*zone, characters));
    WriteCharacters(characters, lamp);

    const bool isStored = UserData::Transaction([&] {
        Save(lamp);
        UserData::SetWishCount(UserData::GetWishCount() + 1);
        QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::Wishlamp, 1}});
    });
    if (isStored) Changed(News::Started);
}

void ApplyWork(ServerWorkType work) {
    if (work == ServerWorkType::WishCancel) Cancel();
    if (work != ServerWorkType::WishClear) return;
    constexpr int longestPricedMinutes = 300;
    const auto* lamp = TryGetByTeamId(PlayersTeam);
    if (!lamp || lamp->GetRemainingMinutes() == 0) return; // A wish that has ended costs nothing.
    const int minutes = std::min(lamp->GetRemainingMinutes(), longestPricedMinutes);
    PayInstantCompletion(TimeStamp::GetServerNow(), minutes);
}

const Table::tb_CompleteCost* GetCompleteCost(int minutes) {
    return Table::CompleteCost.TryGetCompleteCostById(CompleteCostOffset + minutes);
}

bool PayInstantCompletion(int now, int minutes) {
    const auto* cost = GetCompleteCost(minutes);
    return cost && RewardManager::GetGoodsCount(Items::GetGoodsType(cost->CostItemId)) >= cost->Cost &&
           Complete(now, minutes);
}

bool Complete(int now, int minutes) {
    const auto* cost = GetCompleteCost(minutes);
    const auto stored = GetServerState();
    if (!cost || !stored || !TryGetByTeamId(PlayersTeam)) return false;
    const ShopGoodsType currency = Items::GetGoodsType(cost->CostItemId);
    const int price = std::min(cost->Cost, RewardManager::GetGoodsCount(currency));

    constexpr auto logType = MorvLogType::WishlampDirectClear;
    return UserData::Transaction([&] {
        RewardManager::SpendShopGoods(currency, price, logType, ClientLogManager::CreateLogContext(logType).key);
        ClientLogManager::WriteCrystalEndLog(CrystalEndKind::CompletedInstantly,
                                             DescribeForLog(*TryGetByTeamId(PlayersTeam)), cost->CostItemId, price,
                                             RewardManager::GetGoodsCount(currency));
        stored->set_endtime(now);
        stored->set_direct(true);
        Save(*stored);
        QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::WishlampImmediateCommit, 1}});
        UserData::WhenStored([] { Changed(News::Completed); });
    });
}

// ---- Its result ----

namespace {
constexpr RewardInfo Line(DataGroupType type, int id, int count) {
    return {.type = type, .id = id, .count = count};
}

void AddZoneReward(RewardLines& lines, DataGroupType type, int id, int count) {
    if (!Rewards::IsPackageItem(type, id)) return lines.push_back(Line(type, id, count));
    const auto* package = Table::ItemPackage.TryGetPackageGroupById(id);
    if (!package) return;
    for (const int rowId : package->PickRowIds())
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(rowId))
            lines.push_back(Line(row->DataGroupType, row->ItemId, row->ItemCount));
}

RewardLines GetZoneRewards(const Table::tb_Zone& zone, int stars) {
    RewardLines lines;
    for (const auto& gift : zone.GetGifts())
        if (stars >= gift.stars) AddZoneReward(lines, gift.type, gift.id, gift.count);
    return lines;
}

// A friend never brings less than at the start: if its pass has ended in the meantime, a guest has lost its level.
std::vector<CharacterAbilityInfo> GetLampAbilities(const std::vector<WishLampCharacter>& characters) {
    std::vector<CharacterAbilityInfo> abilities;
    for (const WishLampCharacter& character : characters) {
        const int level = std::max(character.level, Characters::GetLevelForPlay(character.id));
        if (auto ability = Abilities::GetInfo(character.id, level, IngameType::None))
            abilities.push_back(std::move(*ability));
    }
    return abilities;
}

// How much one ability adds to one gift of the zone.
int CountItemBonus(const RewardInfo& reward, const CharacterAbilityInfo& ability) {
    const auto* item = reward.type == DataGroupType::Item ? Table::Item.TryGetItemById(reward.id) : nullptr;
    if (!item || reward.count == 0 || ability.value == 0) return 0;
    if (ability.type == AbilityType::LampBonusGetRandomPartPercent)
        return item->Type == ItemType::GradeRandomCharacterpart && Values::RollGenerousPercent(ability.value);
    if (reward.id != ability.connectId) return 0;
    switch (ability.type) {
    case AbilityType::LampAddPercent: return Abilities::ApplyPercentCeil(reward.count, ability.value);
    case AbilityType::LampAddCount: return int(ability.value);
    case AbilityType::LampBonusGetPercent: return Values::RollGenerousPercent(ability.value);
    default: return 0;
    }
}

// A buff among the gifts brings a second one, whose length is that of the ability.
void AddBuffBonus(RewardLines& bonus, const RewardLines& zoneRewards, const CharacterAbilityInfo& ability) {
    if (ability.connectId < 1 || int(ability.value) <= 0) return;
    const int buffId = Items::MakePackedId(ability.connectId, int(ability.value));
    if (!Table::Buff.TryGetBuffById(buffId)) return;
    for (const RewardInfo& reward : zoneRewards) {
        const auto* buff = reward.IsBuffItem() ? Table::Buff.TryGetBuffById(reward.id) : nullptr;
        if (buff && buff->ItemId == ability.connectId) bonus.push_back(Line(DataGroupType::Item, buffId, 1));
    }
}

void AddPartBonus(RewardLines& bonus, const RewardLines& zoneRewards, const CharacterAbilityInfo& ability) {
    if (ability.value <= 0 || !Values::RollGenerousPercent(ability.value)) return;
    for (const RewardInfo& reward : zoneRewards)
        if (reward.type == DataGroupType::Characterpart)
            bonus.push_back(Line(DataGroupType::Characterpart, reward.id, ability.addCount));
}
}

void OpenResult(int zoneId) {
    constexpr int secondsTooEarly = 30;
    const auto* lamp = TryGetByTeamId(PlayersTeam);
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!lamp || !zone || lamp->zoneId != zoneId || lamp->endTime == 0 || lamp->rewarded) return;
    if (TimeStamp::GetServerNow() < lamp->endTime - secondsTooEarly) return;
    RewardLines rewards = GetZoneRewards(*zone, lamp->areaStarCount), bonus;
    {
        const FixedRandom luck(uint64_t(lamp->startTime)); // A result that is opened again brings the same.
        bonus = RewardManager::PickCharactersOfParts(GetBonusRewards(rewards, GetLampAbilities(lamp->characters)));
        rewards = RewardManager::PickCharactersOfParts(rewards);
    }
    ResultOpened(rewards, bonus);
}

RewardLines GetBonusRewards(const RewardLines& zoneRewards, const std::vector<CharacterAbilityInfo>& abilities) {
    RewardLines bonus;
    for (RewardInfo reward : zoneRewards) {
        for (const CharacterAbilityInfo& ability : abilities) // Percents raise these too, as the preview promises.
            if (ability.type == AbilityType::LampAddCount) reward.count += CountItemBonus(reward, ability);
        for (const CharacterAbilityInfo& ability : abilities)
            if (const int count = CountItemBonus(reward, ability))
                bonus.push_back(Line(DataGroupType::Item, reward.id, count));
    }
    for (const CharacterAbilityInfo& ability : abilities) {
        if (ability.type == AbilityType::LampAddMinute) AddBuffBonus(bonus, zoneRewards, ability);
        if (ability.type == AbilityType::LampGetPercent && Values::RollGenerousPercent(ability.value))
            bonus.push_back(Line(DataGroupType::Item, ability.connectId, 1));
    }
    constexpr int mostParts = 5;
    for (int count = 1; count <= mostParts; ++count) // The smallest gifts first.
        for (const CharacterAbilityInfo& ability : abilities)
            if (ability.type == AbilityType::LampBonusGetFixedPartPercent && ability.addCount == count)
                AddPartBonus(bonus, zoneRewards, ability);
    return bonus;
}

void GrantRewards(int zoneId, const RewardLines& rewards, const RewardLines& bonusRewards) {
    const WishLamp* lamp = TryGetByZoneId(zoneId);
    if (!lamp) return;
    const int startTime = lamp->startTime;
    UserData::Transaction([&] {
        auto* zone = UserData::SavedZone::GetSavedZone(zoneId);
        if (!zone) zone = &UserData::Create<UserData::SavedZone>(zoneId);
        if (zone->CheckProbeRewardDuplication(startTime)) {
            RewardLines granted;
            for (const RewardLines* lines : {&rewards, &bonusRewards})
                for (const RewardInfo& line : *lines) {
                    const LogKey key = ClientLogManager::CreateLogContext(line.logType).key;
                    const RewardLines given =
                        RewardManager::GiveReward(line.type, line.id, line.count, line.logType, key);
                    granted.insert(granted.end(), given.begin(), given.end());
                }
            zone->SetProbeRewardTime(startTime);
            LogReward(granted);
        }
        Clear();
    });
}

void LogReward(const RewardLines& rewards) {
    const auto* lamp = TryGetByTeamId(PlayersTeam);
    if (!lamp) return;
    if (!lamp->direct) LogEnd(CrystalEndKind::Finished, *lamp);
    ClientLogManager::WriteCrystalRewardLog(DescribeForLog(*lamp), lamp->direct, rewards);
}
}
