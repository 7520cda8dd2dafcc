// Finds what rows refer to and is not there. One message for each finding names table, row and column.
#include "tables/TableManager.h"
#include "tables/Attendance.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Collection.h"
#include "tables/Grade.h"
#include "tables/GuildBattle.h"
#include "tables/GuildContribution.h"
#include "tables/IngameStage.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/League.h"
#include "tables/Locale.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/service/DiceEvent.h"
#include "tables/service/EventReward.h"
#include "tables/service/LevelClearEvent.h"
#include "tables/service/RankReward.h"
#include "tables/Shop.h"
#include "tables/StarAdventure.h"
#include "tables/Zone.h"
#include <set>

namespace {
// The row that is being checked, as messages name it.
struct Place {
    // Only a view, so the name must outlive the Place, as the literals used here do.
    std::string_view table;
    std::string id;

    // Formats the finding first and then puts table and id in front, as in "Shop 12: TargetId:
    // there is no item 7". The finding goes in as an argument, so braces in it are not read as a
    // format.
    template <class... Args> void Report(fmt::format_string<Args...> format, Args&&... args) const {
        TableManager::AddTableVerificationResult(
            fmt::format("{} {}: {}", table, id, fmt::format(format, std::forward<Args>(args)...)));
    }
};

// Calls check(place, row) for each row of a table.
template <class Table, class Check> void ForEachRow(std::string_view name, const Table& table, const Check& check) {
    // Messages name a row by its key. Rows that Load dropped for a repeated key are not seen here.
    for (const auto& [key, row] : table.GetRows()) check(Place{name, fmt::format("{}", key)}, row);
}

// ---- References ----

void CheckLocaleKey(const Place& place, std::string_view column, const std::string& key) {
    // An empty key means that the row has no text. Only the loaded language is searched, not
    // FallbackLocale, so the findings depend on the current language.
    if (!key.empty() && !Table::Locale.TryGetLocaleByAliasId(key)) place.Report("{}: there is no text {}", column, key);
}

// ItemType::None for expected or forbidden means that there is no such demand. A missing item is
// reported once and ends the check, since there is no type left to compare.
void CheckItemReference(const Place& place, std::string_view column, int id, ItemType expected = ItemType::None,
                        ItemType forbidden = ItemType::None) {
    const auto* item = Table::Item.TryGetItemById(id);
    if (!item) return place.Report("{}: there is no item {}", column, id);
    if (expected != ItemType::None && item->Type != expected)
        place.Report("{}: expected an item of type {}, found {} of type {}", column, EnumText(expected), id,
                     EnumText(item->Type));
    if (forbidden != ItemType::None && item->Type == forbidden)
        place.Report("{}: item {} must not be of type {}", column, id, EnumText(forbidden));
}

void CheckCharacterReference(const Place& place, std::string_view column, int id) {
    if (!Table::Character.TryGetCharacterById(id)) place.Report("{}: there is no character {}", column, id);
}

void CheckStageReference(const Place& place, int id) {
    // Stage 0 stands for no stage.
    if (id != 0 && !Table::IngameStage.TryGetIngameStageById(id)) place.Report("StageId: there is no stage {}", id);
}

// Whether a reward of type None is a finding or a row that simply gives nothing.
enum class IfNone { Reported, Accepted };
void CheckReward(const Place& place, std::string_view column, DataGroupType type, int id,
                 IfNone ifNone = IfNone::Reported) {
    // Only types whose ids are looked up in a table have a case; the others pass unchecked. A new
    // type that refers to a table needs its own case, or its wrong ids go unnoticed.
    switch (type) {
    case DataGroupType::None:
        if (ifNone == IfNone::Reported) place.Report("{}: there is no reward", column);
        return;
    case DataGroupType::Character:
    case DataGroupType::Characterpart: return CheckCharacterReference(place, column, id);
    case DataGroupType::Item: return CheckItemReference(place, column, id);
    default: return;
    }
}

// Of a table whose rows give one reward each.
template <class Table> void CheckRewards(std::string_view name, const Table& table, IfNone ifNone = IfNone::Reported) {
    ForEachRow(name, table, [&](const Place& place, const auto& row) {
        // The tables spell this column in two ways, and the message should name the real one. The
        // test works because row is a template parameter: the branch that doesn't fit is never
        // compiled. A row with neither spelling fails to build.
        if constexpr (requires { row.RewardID; })
            CheckReward(place, "RewardID", row.DataGroupType, row.RewardID, ifNone);
        else
            CheckReward(place, "RewardId", row.DataGroupType, row.RewardId, ifNone);
    });
}

// ---- Friends ----

void CheckCharacterAbility(const Place& place, const Table::tb_Character& row) {
    // 0 means no ability, and then there is nothing to compare with the base either.
    if (row.Ability == 0) return;
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability);
    // Goes on after a missing ability so that a wrong ReferenceId is found in the same run;
    // therefore ability is tested again below.
    if (!ability) place.Report("Ability: there is no ability {}", row.Ability);
    if (row.IsBase()) return;
    const auto* base = Table::Character.TryGetCharacterById(row.ReferenceId);
    if (!base) return place.Report("ReferenceId: there is no character {}", row.ReferenceId);
    const auto* baseAbility = Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability);
    // Compares types, not ids: a character may have another ability than its base, but of the same
    // type. An ability of type None is accepted, and nothing is compared when either row is
    // missing.
    if (ability && baseAbility && ability->Type != AbilityType::None && ability->Type != baseAbility->Type)
        place.Report("Ability: expected {} as character {} has it, found {}", EnumText(baseAbility->Type), base->Id,
                     EnumText(ability->Type));
}

void CheckCharacterGet(const Place& place, const Table::tb_CharacterGet& row) {
    // A group is named by the id of a character. Without that character the rest of the row is not
    // checked.
    if (!Table::Character.TryGetCharacterById(row.GroupId)) return place.Report("GroupId: there is no such character");
    for (int id : row.CharId) CheckCharacterReference(place, "CharId", id);
    // Both lists must be equally long: 2 conditions with 3 values are reported.
    if (row.QuestCondition.size() != row.QuestValue.size())
        place.Report("{} QuestCondition, but {} QuestValue", row.QuestCondition.size(), row.QuestValue.size());
}

void CheckGradeLevels(const Place& place, const Table::tb_Grade& row) {
    const auto hasLevel = [&](int level) {
        return Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(row.Id, level) != nullptr;
    };
    // MaxLevel 5 needs a row for level 5 and none for level 6, so a value that is too high and one
    // that is too low give the same message. Gaps further down are not looked for.
    if (!hasLevel(row.MaxLevel) || hasLevel(row.MaxLevel + 1))
        place.Report("MaxLevel: {} is not the last level of the grade", row.MaxLevel);
}

// ---- Items and the player's way ----

void CheckItem(const Place& place, const Table::tb_Item& row) {
    CheckLocaleKey(place, "Locale", row.Locale);
    // 0 means that the limit is not set.
    if (row.MaxCount != 0 && row.UiMaxCount != 0) place.Report("MaxCount and UiMaxCount exclude each other");
    // The id of a package item is also the id of its group. This finds packages without contents;
    // CheckItemPackage goes the other way and finds contents without a package.
    if (row.Type == ItemType::Package && !Table::ItemPackage.TryGetPackageGroupById(row.Id))
        place.Report("Type: the package holds nothing");
}

void CheckItemPackage(const Place& place, const Table::tb_ItemPackage& row) {
    CheckReward(place, "ItemId", row.DataGroupType, row.ItemId);
    // CheckReward has already reported an item that doesn't exist; the look-up here avoids a
    // second message for it. What remains is the rule that a package must not contain another
    // package.
    if (row.DataGroupType == DataGroupType::Item && Table::Item.TryGetItemById(row.ItemId))
        CheckItemReference(place, "ItemId", row.ItemId, ItemType::None, ItemType::Package);
    CheckItemReference(place, "PackageId", row.PackageId, ItemType::Package);
}

void CheckBuffItems(const Place& place, const Table::tb_Buff& row) {
    // Both ids are those of items: Id is the item of the buff itself, ItemId the one that it makes
    // unlimited.
    CheckItemReference(place, "Id", row.Id);
    const auto* item = Table::Item.TryGetItemById(row.ItemId);
    if (!item) return place.Report("ItemId: there is no item {}", row.ItemId);
    using enum ItemType;
    // A further type that can be made unlimited has to be added here, or its buffs are reported.
    if (item->Type != Heart && item->Type != Starter && item->Type != Nheart && item->Type != DualHeart)
        place.Report("ItemId: item {} of type {} can't be made unlimited", row.ItemId, EnumText(item->Type));
}

// Makes its own Place, because the caller walks the open zones and not the whole table.
void CheckZone(const Table::tb_Zone& row) {
    const Place place{"Zone", std::to_string(row.Id)};
    CheckLocaleKey(place, "Locale", row.Locale);
    CheckReward(place, "RewardId1", row.DataGroupType1, row.RewardId1);
    CheckReward(place, "RewardId2", row.DataGroupType2, row.RewardId2);
    CheckReward(place, "RewardId3", row.DataGroupType3, row.RewardId3);
    CheckReward(place, "RewardIdClear", row.DataGroupTypeClear, row.RewardIdClear);
}

// The missions of a step need as many stars as it has more than the previous one.
void CheckStarAdventurePoints(const Table::tb_StarAdventure& step) {
    // The previous step is found by its id, which is 100 lower. If step 100 has 10 points and step
    // 200 has 30, the missions of step 200 must add up to 20. Without an active row 100 lower, as
    // for the first step, the full Point is expected.
    const auto* before = Table::StarAdventure.TryGetActiveStarAdventureById(step.Id - 100);
    const int expected = step.Point - (before ? before->Point : 0);
    int sum = 0;
    // A step without missions has no entry and keeps the sum 0. Using find instead of the index
    // operator keeps the check from adding empty entries to the look-up.
    if (const auto missions = Table::StarAdventure.MissionsByStepId.find(step.Id);
        missions != Table::StarAdventure.MissionsByStepId.end())
        for (const auto* mission : missions->second) sum += mission->Point;
    if (sum != expected)
        Place{"StarAdventure", std::to_string(step.Id)}.Report("Point: its missions have {} in sum, expected {}", sum,
                                                               expected);
}

void CheckPassReward(const Place& place, const Table::tb_PassReward& row) {
    // A step may leave out the free or the paid reward.
    CheckReward(place, "FreeRewardId", row.FreeRewardDataGroupType, row.FreeRewardId, IfNone::Accepted);
    CheckReward(place, "PayRewardId", row.PayRewardDataGroupType, row.PayRewardId, IfNone::Accepted);
    const auto* before = Table::PassReward.TryGetPassRewardById(row.PreId);
    const auto* after = Table::PassReward.TryGetPassRewardById(row.NextId);
    // The steps form a chain linked both ways, with 0 at its ends. If step 7 has PreId 6, step 6
    // must exist and have NextId 7. A link to itself is tested apart, since a step 7 with 7 in
    // both columns would otherwise confirm itself.
    if (row.PreId == row.Id || (row.PreId != 0 && (!before || before->NextId != row.Id)))
        place.Report("PreId: step {} does not lead here", row.PreId);
    if (row.NextId == row.Id || (row.NextId != 0 && (!after || after->PreId != row.Id)))
        place.Report("NextId: step {} does not follow this one", row.NextId);
}

// ---- Guilds ----

// Towers and grounds that guilds compete for: groups that still lack a reward for their ranking.
struct GuildGroups {
    // Filled by CheckTowers and CheckGrounds, then reduced by CheckRankRewards; what is left is
    // for ReportRest. The calls must keep this order.
    std::set<int> towers, grounds;

    void CheckTowers() {
        ForEachRow("GuildTower", Table::GuildTower, [&](const Place& place, const Table::tb_GuildTower& row) {
            CheckReward(place, "RewardId1", row.DataGroupType1, row.RewardId1);
            CheckStageReference(place, row.StageId);
            towers.insert(row.Group);
        });
    }
    void CheckGrounds() {
        ForEachRow("GuildOccupy", Table::GuildOccupy, [&](const Place& place, const Table::tb_GuildOccupy& row) {
            // Unlike a tower, a ground may have no reward of its own.
            CheckReward(place, "RewardId", row.DataGroupType, row.RewardId, IfNone::Accepted);
            CheckStageReference(place, row.StageId);
            grounds.insert(row.Group);
        });
    }
    void CheckRankRewards() {
        ForEachRow("RankReward", Table::RankReward, [&](const Place& place, const Table::tb_RankReward& row) {
            CheckReward(place, "RewardId", row.DataGroupType, row.RewardId);
            // The row holds its event twice, as a name and as a number, and the two must agree.
            if (int(row.EventType) != row.EventTypeValue)
                place.Report("EventTypeValue: expected {} for {}, found {}", int(row.EventType),
                             EnumText(row.EventType), row.EventTypeValue);
            // Erasing a group that isn't in the set does nothing, so several rewards for one group
            // are fine, and a reward for an unknown group is not reported.
            if (row.EventType == EventType::GuildTower) towers.erase(row.Group);
            if (row.EventType == EventType::GuildOccupation) grounds.erase(row.Group);
        });
    }
    // The sets are ordered and hold each group once, so there is one message for each group, by
    // rising number.
    void ReportRest() const {
        for (int group : towers) Place{"GuildTower", "group " + std::to_string(group)}.Report("has no RankReward");
        for (int group : grounds) Place{"GuildOccupy", "group " + std::to_string(group)}.Report("has no RankReward");
    }
};

void CheckGuildDeeds() {
    // A count that differs shows that deeds and rows don't match one to one, and the loop below
    // names the rows that belong to no deed. Both are needed: a wrong Id in place of a right one
    // leaves the count as it is.
    const size_t types = EnumTableOf(GuildDeed{}).Entries().size();
    const size_t rows = Table::GuildContribution.GetRows().Size();
    if (rows != types) Place{"GuildContribution", "rows"}.Report("expected {}, found {}", types, rows);
    ForEachRow("GuildContribution", Table::GuildContribution, [](const Place& place, const auto& row) {
        if (!ParseEnum<GuildDeed>(row.Id)) place.Report("Id: it is no GuildDeed");
    });
}
}

// Returns true if there are findings, not if the tables are right. It looks at the whole list, so
// entries added before this call count too. Tables must be loaded and their look-ups built, since
// ActiveCharacters, Steps and others are filled by PostLoad.
bool TableManager::VerifyTables() {
    for (const auto* row : Table::Character.ActiveCharacters) {
        const Place place{"Character", std::to_string(row->Id)};
        CheckLocaleKey(place, "Locale", row->Locale);
        CheckCharacterAbility(place, *row);
    }
    ForEachRow("CharacterAbility", Table::CharacterAbility,
               [](const Place& place, const auto& row) { CheckLocaleKey(place, "Locale", row.Locale); });
    ForEachRow("Item", Table::Item, CheckItem);
    ForEachRow("ItemPackage", Table::ItemPackage, CheckItemPackage);
    for (const auto* zone : Table::Zone.GetOpenZones()) CheckZone(*zone);
    // Covers steps and missions alike; the sums of their points are checked further down.
    for (const auto* row : Table::StarAdventure.ActiveRows)
        CheckReward({"StarAdventure", std::to_string(row->Id)}, "RewardId", row->DataGroupType, row->RewardId);
    ForEachRow("Shop", Table::Shop, [](const Place& place, const Table::tb_Shop& row) {
        CheckReward(place, "TargetId", row.DataGroupType, row.TargetId);
    });
    ForEachRow("Buff", Table::Buff, CheckBuffItems);
    CheckRewards("GuildContributionReward", Table::GuildContributionReward);
    GuildGroups groups;
    groups.CheckTowers();
    for (const auto* row : Table::Quest.ActiveQuests)
        CheckReward({"Quest", std::to_string(row->Id)}, "RewardId", row->DataGroupType, row->RewardId);
    CheckRewards("LeagueReward", Table::LeagueReward);
    groups.CheckGrounds();
    ForEachRow("Pass", Table::Pass, [](const Place& place, const Table::tb_Pass& row) {
        CheckReward(place, "RewardId", row.DataGroupType, row.RewardId, IfNone::Accepted);
        CheckReward(place, "GuildRewardId", row.GuildDataGroupType, row.GuildRewardId, IfNone::Accepted);
    });
    // Must follow CheckTowers and CheckGrounds. A group inserted after this point would be
    // reported even though it has a reward.
    groups.CheckRankRewards();
    CheckRewards("PrivateWinningEvent", Table::PrivateWinningEvent);
    CheckRewards("PlayReward", Table::PlayReward);
    CheckRewards("AttendanceReward", Table::AttendanceReward);
    ForEachRow("Collection", Table::Collection, [](const Place& place, const Table::tb_Collection& row) {
        // Only the head row of a collection has to give a reward.
        CheckReward(place, "RewardID", row.RewardDataGroupType, row.RewardID,
                    row.IsHead() ? IfNone::Reported : IfNone::Accepted);
    });
    CheckRewards("OnetimeReward", Table::OnetimeReward);
    CheckRewards("LevelClearEvent", Table::LevelClearEvent);
    CheckRewards("DiceEventReward", Table::DiceEventReward, IfNone::Accepted); // Some cells only move the player.
    ForEachRow("PassReward", Table::PassReward, CheckPassReward);
    ForEachRow("CharacterGet", Table::CharacterGet, CheckCharacterGet);
    ForEachRow("Grade", Table::Grade, CheckGradeLevels);
    // Steps holds active rows only, so points of inactive steps are not checked.
    for (const auto* step : Table::StarAdventure.Steps) CheckStarAdventurePoints(*step);
    CheckGuildDeeds();
    groups.ReportRest();
    return !listTableVerificationResult.empty();
}
