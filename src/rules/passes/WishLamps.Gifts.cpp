// What a wish brings: the gifts of the zone, and what the friends who were sent add to them.
#include "rules/passes/WishLamps.h"
#include "engine/base/FixedRandom.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Characters.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardRules.h"
#include "tables/Buff.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Zone.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace WishLamps {
namespace {
// The fields that are not named here, such as the log type, keep the defaults of RewardInfo.
constexpr RewardInfo Line(DataGroupType type, int id, int count) {
    return {.type = type, .id = id, .count = count};
}

// A package is replaced by the rows that it picks, so one gift can become several lines or none.
// An unknown package or row adds nothing.
void AddZoneReward(RewardLines& lines, DataGroupType type, int id, int count) {
    if (!Rewards::IsPackageItem(type, id)) return lines.push_back(Line(type, id, count));
    const auto* package = Table::ItemPackage.TryGetPackageGroupById(id);
    if (!package) return;
    for (const int rowId : package->PickRowIds())
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(rowId))
            lines.push_back(Line(row->DataGroupType, row->ItemId, row->ItemCount));
}

// A gift asks for a least number of stars: with 2 stars, gifts for 1 and 2 come and one for 3
// stays out.
RewardLines GetZoneRewards(const Table::tb_Zone& zone, int stars) {
    RewardLines lines;
    for (const auto& gift : zone.GetGifts())
        if (stars >= gift.stars) AddZoneReward(lines, gift.type, gift.id, gift.count);
    return lines;
}

// How much one ability adds to one gift of the zone.
int CountItemBonus(const RewardInfo& reward, const CharacterAbilityInfo& ability) {
    // Only items are looked up, so that the id of another kind of gift is not mistaken for that of
    // an item.
    const auto* item = reward.type == DataGroupType::Item ? Table::Item.TryGetItemById(reward.id) : nullptr;
    if (!item || reward.count == 0 || ability.value == 0) return 0;
    // This stands before the check of connectId, since it depends on the type of the item alone. A
    // roll that succeeds counts as 1.
    if (ability.type == AbilityType::LampBonusGetRandomPartPercent)
        return item->Type == ItemType::GradeRandomCharacterpart && Values::RollPercent(ability.value);
    if (reward.id != ability.connectId) return 0;
    switch (ability.type) {
    case AbilityType::LampAddPercent: return Abilities::ApplyPercentCeil(reward.count, ability.value);
    case AbilityType::LampAddCount: return int(ability.value);
    case AbilityType::LampBonusGetPercent: return Values::RollPercent(ability.value);
    default: return 0;
    }
}

// A buff among the gifts brings a second one, whose length is that of the ability.
void AddBuffBonus(RewardLines& bonus, const RewardLines& zoneRewards, const CharacterAbilityInfo& ability) {
    // The value is cut to a whole number first, so 0.5 brings no buff.
    if (ability.connectId < 1 || int(ability.value) <= 0) return;
    const int buffId = Items::MakePackedId(ability.connectId, int(ability.value));
    if (!Table::Buff.TryGetBuffById(buffId)) return;
    for (const RewardInfo& reward : zoneRewards) {
        // The item of the buff is compared, not its id, so the length of the given buff does not
        // matter. Two such gifts bring two bonus lines.
        const auto* buff = reward.IsBuffItem() ? Table::Buff.TryGetBuffById(reward.id) : nullptr;
        if (buff && buff->ItemId == ability.connectId) bonus.push_back(Line(DataGroupType::Item, buffId, 1));
    }
}

// There is one roll for the ability, not one for each gift: either all part lines bring addCount
// more parts or none does.
void AddPartBonus(RewardLines& bonus, const RewardLines& zoneRewards, const CharacterAbilityInfo& ability) {
    if (ability.value <= 0 || !Values::RollPercent(ability.value)) return;
    for (const RewardInfo& reward : zoneRewards)
        if (reward.type == DataGroupType::Characterpart)
            bonus.push_back(Line(DataGroupType::Characterpart, reward.id, ability.addCount));
}
}

// A friend whom a pass has lent loses its level when that ends.
std::vector<CharacterAbilityInfo> GetAbilities(const WishLamp& lamp) {
    std::vector<CharacterAbilityInfo> abilities;
    for (const WishLampCharacter& character : lamp.characters) {
        // The higher of the kept level and that of now counts: kept 30 and now 1 give 30, kept 10
        // and now 12 give 12.
        const int level = std::max(character.level, Characters::GetLevelForPlay(character.id));
        if (auto ability = Abilities::GetInfo(character.id, level, IngameType::None))
            abilities.push_back(std::move(*ability));
    }
    return abilities;
}

// Nothing is granted here: both lists are only handed to ResultOpened, and the lamp stays until
// GrantRewards clears it.
void OpenResult(int zoneId) {
    constexpr int secondsTooEarly = 30;
    const auto* lamp = TryGetByTeamId(PlayersTeam);
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!lamp || !zone || lamp->zoneId != zoneId || lamp->endTime == 0 || lamp->rewarded) return;
    // With an end at 1000, the result opens from 970 on.
    if (TimeStamp::GetServerNow() < lamp->endTime - secondsTooEarly) return;
    RewardLines rewards = GetZoneRewards(*zone, lamp->areaStarCount), bonus;
    {
        const FixedRandom luck(uint64_t(lamp->startTime)); // A result that is opened again brings the same.
        // The bonus is worked out from the gifts before the next line replaces them. The order of
        // the draws counts too, since they share one seed.
        bonus = RewardManager::PickCharactersOfParts(GetBonusRewards(rewards, GetAbilities(*lamp)));
        rewards = RewardManager::PickCharactersOfParts(rewards);
    }
    ResultOpened(rewards, bonus);
}

RewardLines GetBonusRewards(const RewardLines& zoneRewards, const std::vector<CharacterAbilityInfo>& abilities) {
    RewardLines bonus;
    // The gift is a copy, so raising its count changes the base for percents and not what the zone
    // itself gives.
    for (RewardInfo reward : zoneRewards) {
        // For a gift of 10, an added count of 5 makes 15, and 20 percent of that is 3. The next
        // loop then writes 5 and 3 as separate lines.
        for (const CharacterAbilityInfo& ability : abilities) // Percents raise these too, as the preview promises.
            if (ability.type == AbilityType::LampAddCount) reward.count += CountItemBonus(reward, ability);
        for (const CharacterAbilityInfo& ability : abilities)
            if (const int count = CountItemBonus(reward, ability))
                bonus.push_back(Line(DataGroupType::Item, reward.id, count));
    }
    for (const CharacterAbilityInfo& ability : abilities) {
        if (ability.type == AbilityType::LampAddMinute) AddBuffBonus(bonus, zoneRewards, ability);
        // This one needs no matching gift in the zone: the roll alone decides.
        if (ability.type == AbilityType::LampGetPercent && Values::RollPercent(ability.value))
            bonus.push_back(Line(DataGroupType::Item, ability.connectId, 1));
    }
    constexpr int mostParts = 5;
    // Each round takes the abilities with just that addCount, so one outside 1 to 5 brings
    // nothing.
    for (int count = 1; count <= mostParts; ++count) // The smallest gifts first.
        for (const CharacterAbilityInfo& ability : abilities)
            if (ability.type == AbilityType::LampBonusGetFixedPartPercent && ability.addCount == count)
                AddPartBonus(bonus, zoneRewards, ability);
    return bonus;
}
}
