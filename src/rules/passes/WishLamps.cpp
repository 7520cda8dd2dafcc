/*
 * Carries a wish from its start to its rewards, and ends it early when it is cancelled or paid
 * for. The lamp is held as a server record, as a progress record and in a cache by team, which is
 * filled from the server record when first asked. Save brings all three in line and sets the timer
 * for the end, while Clear empties them. Starting, completing, cancelling and granting each run in
 * a transaction, and news of the first three goes out once that is stored. Log entries are written
 * before Clear, because they are made from the cached lamp.
 */
#include "rules/passes/WishLamps.h"
#include "engine/base/JsonRecord.h"
#include "protocol/PCommon.pb.h"
#include "protocol/SharedFields.h"
#include "rules/characters/Abilities.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "rules/passes/PassLog.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/SavedZone.h"
#include "tables/CompleteCost.h"
#include "tables/Zone.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

// Rounds up: 60 seconds left are 1 minute and 61 are 2. So 0 means that the end is reached.
int WishLamp::GetRemainingMinutes() const {
    const int seconds = std::max(0, endTime - TimeStamp::GetServerNow());
    return (seconds + TimeStamp::SecondsPerMinute - 1) / TimeStamp::SecondsPerMinute;
}

namespace WishLamps {
using ClientLogManager::CrystalEndKind, ClientLogManager::CrystalLog;

// ---- As the player's file keeps them ----

namespace {
// Wraps the list in a record, so that it can be turned into JSON for the one text field that holds
// it.
struct WishLampCharacters {
    std::vector<WishLampCharacter> list;
    DESCRIBE_RECORD(WishLampCharacters, void, list)
};

// The skins are a list and are copied apart from the plain fields.
std::vector<WishLampCharacter> ReadCharacters(const PMWishLamp& lamp) {
    std::vector<WishLampCharacter> characters;
    for (const PMWishLampCharacter& message : lamp.characters()) {
        WishLampCharacter& character = characters.emplace_back();
        Protocol::CopyFields(message, character);
        character.skins.assign(message.skins().begin(), message.skins().end());
    }
    return characters;
}

// Appends to what the message holds, so it needs one that has no characters yet.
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
    // CopyFields can overwrite the team id with that of the message, so the record's own is put
    // back before saving.
    record.teamId = teamId;
    record.characters = ToJson(WishLampCharacters{ReadCharacters(lamp)});
    UserData::SaveRecord(record);
}

// Null if the text of the characters cannot be read; ReadStoredLamp and Complete then act as if
// there were no lamp.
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

// Levels go to the slot that holds the same character id, whatever their order in the message.
// With 7 and 9 in the first two slots and a lamp with only 9 at level 4, the second gets 4 and the
// others 0.
void SetProgress(const PMWishLamp& lamp) {
    WishLampDB& record = UserData::GetWishLampDB();
    record.ProgressZoneId = lamp.zoneid();
    record.ProgressStartTime = lamp.starttime();
    record.ProgressEndTime = lamp.endtime();
    // Cleared first, or a slot whose character is not in this wish would keep the level of the
    // last one.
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
    // An empty message has zeros and no characters, so zone, times and levels become 0. The
    // characters chosen for the slots stay.
    SetProgress({});
}

void SetCharacter(int slot, int characterId) {
    WishLampDB& record = UserData::GetWishLampDB();
    int* const slots[] = {&record.CharacterId0, &record.CharacterId1, &record.CharacterId2};
    // Slots run from 0 to 2; for others nothing is changed or saved.
    if (slot < 0 || slot >= std::ssize(slots)) return;
    *slots[slot] = characterId;
    UserData::SaveRecord(record);
}

namespace {
void CopyLamp(const PMWishLamp& message, WishLamp& lamp) {
    Protocol::CopyFields(message, lamp);
    lamp.characters = ReadCharacters(message);
}

// Needed whenever the times of a wish change, so that the progress record and the timer agree with
// the lamp.
void FollowCourse(const PMWishLamp& lamp) {
    SetProgress(lamp);
    TimerManager::SetTimer(TimerManager::KeyWishLamp, lamp.endtime());
}

std::unique_ptr<PMWishLamp> ReadStoredLamp() {
    auto lamp = GetServerState();
    // Computed in 64 bits, so that the difference of the two times cannot overflow.
    const int64_t ahead = lamp ? int64_t(lamp->starttime()) - TimeStamp::GetServerNow() : 0;
    if (ahead <= 0) return lamp;
    // Both times move by the same amount, which keeps the length: a start of 1000 and an end of
    // 4600 at time 400 become 400 and 4000.
    lamp->set_starttime(lamp->starttime() - ahead); // The clock was ahead, so the wish begins now.
    lamp->set_endtime(lamp->endtime() - ahead);
    // Save would not do here, since its Keep asks the cache, which calls this function.
    SetServerState(*lamp);
    FollowCourse(*lamp);
    return lamp;
}

// By team. They are read again with the player's rows, so that an undone step leaves no lamp behind, and takes none.
class LampCache final : UserData::RowCache {
public:
    std::map<int, WishLamp>& All() {
        const auto own = lamps_.find(PlayersTeam);
        // A start in the future means that the clock was set back after loading. Reading again
        // lets ReadStoredLamp move the times.
        const bool isFromFuture = own != lamps_.end() && own->second.startTime > TimeStamp::GetServerNow();
        // The exchange comes first in the condition, so the flag is set on every call, and before
        // the read. If nothing is stored, no new read is tried until Forget.
        if (!std::exchange(isLoaded_, true) || isFromFuture)
            if (const auto stored = ReadStoredLamp()) CopyLamp(*stored, lamps_[stored->teamid()]);
        return lamps_;
    }

private:
    // Pointers from TryGetByTeamId and TryGetByZoneId are invalid after this.
    void Forget() override {
        lamps_.clear();
        isLoaded_ = false;
    }

    std::map<int, WishLamp> lamps_;
    bool isLoaded_ = false;
};
LampCache wishLamps;

// The time since the start is in seconds, and 0 if the clock is behind the start.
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
    // The zeros stand where Complete gives the cost item, the price and the goods left, as nothing
    // is paid here.
    ClientLogManager::WriteCrystalEndLog(kind, DescribeForLog(lamp), 0, 0, 0);
}
}

// ---- The lamps that burn ----

const WishLamp* TryGetByTeamId(int teamId) {
    // The pointer leads into the cache: a later Keep for the team changes the lamp behind it, and
    // Clear ends its life.
    const auto found = wishLamps.All().find(teamId);
    return found == wishLamps.All().end() ? nullptr : &found->second;
}

// If several lamps share the zone, the one with the lowest team id is found.
const WishLamp* TryGetByZoneId(int zoneId) {
    for (const auto& [teamId, lamp] : wishLamps.All())
        if (lamp.zoneId == zoneId) return &lamp;
    return nullptr;
}

// These are copies, so they outlast a change of the cache.
std::vector<WishLamp> GetAll() {
    std::vector<WishLamp> lamps;
    for (const auto& [teamId, lamp] : wishLamps.All()) lamps.push_back(lamp);
    return lamps;
}

void Load() {
    if (const auto lamp = ReadStoredLamp()) Keep(*lamp);
}

// Does not write the server record; a lamp that is new or changed goes through Save.
void Keep(const PMWishLamp& message) {
    CopyLamp(message, wishLamps.All()[message.teamid()]);
    FollowCourse(message);
}

void Save(const PMWishLamp& lamp) {
    // Stored first, so that if Keep makes the cache load, it reads this lamp and not the one
    // before.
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
        // Without a lamp only the log entry is left out: the records are still cleared and the
        // news is still sent.
        if (const auto* lamp = TryGetByTeamId(PlayersTeam)) LogEnd(CrystalEndKind::Cancelled, *lamp);
        Clear();
        UserData::WhenStored([] { Changed(News::Cancelled); });
    });
}

// ---- Its course ----

namespace {
// The percents of all characters add up; GetReducedSeconds limits the sum.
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
    // The division by 100 drops the rest, so the cut is reckoned in whole hundreds of seconds. For
    // 90 minutes, 25 percent take 25 * 54 = 1350 off 5400 and leave 4050; for 2 minutes, 50
    // percent take 50 and leave 70.
    return seconds - int(std::clamp(percent, 0.0f, 100.0f) * float(seconds / 100));
}

void Start(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    const auto* burning = TryGetByTeamId(teamId);
    // A wish whose time is up still blocks the team until it is rewarded or cleared.
    if (!zone || (burning && !burning->rewarded)) return;
    PMWishLamp lamp;
    lamp.set_teamid(teamId);
    lamp.set_areastarcount(areaStarCount);
    lamp.set_zoneid(zoneId);
    lamp.set_starttime(TimeStamp::GetServerNow());
    // The end is fixed here, so abilities that change later do not move it.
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
    // A wish with 480 minutes left is priced like one with 300.
    const int minutes = std::min(lamp->GetRemainingMinutes(), longestPricedMinutes);
    PayInstantCompletion(TimeStamp::GetServerNow(), minutes);
}

const Table::tb_CompleteCost* GetCompleteCost(int minutes) {
    // The table has its rows by minute: the id for 30 minutes is the offset plus 30. Without such
    // a row nothing is completed.
    return Table::CompleteCost.TryGetCompleteCostById(CompleteCostOffset + minutes);
}

bool PayInstantCompletion(int now, int minutes) {
    const auto* cost = GetCompleteCost(minutes);
    // The goods must cover the full cost here, since Complete itself does not refuse when they
    // fall short.
    return cost && RewardManager::GetGoodsCount(Items::GetGoodsType(cost->CostItemId)) >= cost->Cost &&
           Complete(now, minutes);
}

bool Complete(int now, int minutes) {
    const auto* cost = GetCompleteCost(minutes);
    const auto stored = GetServerState();
    if (!cost || !stored || !TryGetByTeamId(PlayersTeam)) return false;
    const ShopGoodsType currency = Items::GetGoodsType(cost->CostItemId);
    // Takes at most what the player has: a cost of 50 with 30 held takes 30.
    const int price = std::min(cost->Cost, RewardManager::GetGoodsCount(currency));

    constexpr auto logType = MorvLogType::WishlampDirectClear;
    return UserData::Transaction([&] {
        // Spent before the log entry, so that the count written there is what remains after
        // paying.
        RewardManager::SpendShopGoods(currency, price, logType, ClientLogManager::NewKey(logType));
        ClientLogManager::WriteCrystalEndLog(CrystalEndKind::CompletedInstantly,
                                             DescribeForLog(*TryGetByTeamId(PlayersTeam)), cost->CostItemId, price,
                                             RewardManager::GetGoodsCount(currency));
        // With the end at now, no minutes remain and OpenResult lets the result open at once.
        stored->set_endtime(now);
        stored->set_direct(true);
        Save(*stored);
        QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::WishlampImmediateCommit, 1}});
        UserData::WhenStored([] { Changed(News::Completed); });
    });
}

// ---- Its result ----

void GrantRewards(int zoneId, const RewardLines& rewards, const RewardLines& bonusRewards) {
    const WishLamp* lamp = TryGetByZoneId(zoneId);
    if (!lamp) return;
    // Copied, because the pointer leads into the cache, which can change during the transaction.
    const int startTime = lamp->startTime;
    UserData::Transaction([&] {
        auto* zone = UserData::SavedZone::GetSavedZone(zoneId);
        if (!zone) zone = &UserData::Create<UserData::SavedZone>(zoneId);
        // The start time tells one wish of the zone from another. If it was rewarded already,
        // nothing is given again, but the lamp is still cleared below.
        if (zone->CheckProbeRewardDuplication(startTime)) {
            RewardLines granted;
            for (const RewardLines* lines : {&rewards, &bonusRewards})
                for (const RewardInfo& line : *lines) {
                    // Each line gets a key of its own, made from its own log type.
                    const LogKey key = ClientLogManager::NewKey(line.logType);
                    Append(granted, RewardManager::GiveReward(line.type, line.id, line.count, line.logType, key));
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
    // A wish that was paid for got its end entry in Complete, so a second one is left out.
    if (!lamp->direct) LogEnd(CrystalEndKind::Finished, *lamp);
    ClientLogManager::WriteCrystalRewardLog(DescribeForLog(*lamp), lamp->direct, rewards);
}
}
