/*
 * Files the active quests into indexes at load and answers lookups from them. PostLoad empties
 * every index and then hands each active row to Index, which sorts it by key, group, rank and role
 * in the pass. The lists hold pointers to the table's rows, so they are good only as long as those
 * rows stay in place. Inactive quests are in no index and are found by id alone.
 */
#include "tables/Quest.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/Values.h"

Table::QuestTable Table::Quest;

namespace Quests {
std::string BuildLookupKey(int group, QuestCategoryType category, QuestConditionType condition,
                           std::string_view connectId, int step) {
    // With step 2, group 7 ends the key in 702, and group 12 in plain 2. Group 3'001 becomes 300
    // and ends it in 30002, as does 3'002, since the division drops the rest; under PassBase or
    // PassTime it counts as 0.
    int groupPart = group;
    if (group >= 1'000 && category != QuestCategoryType::PassBase && category != QuestCategoryType::PassTime)
        groupPart = group / 1'000 * 100; // A day of the week.
    else if (group >= 10)
        groupPart = 0;
    return fmt::format("{}{}{}{}", EnumText(category), EnumText(condition), connectId, step + groupPart * 100);
}
}

namespace Table {
namespace {
constexpr int FirstDailyGroup = 1'000;

// The pointer leads into the map, so it is good only until that entry is erased.
template <class Map, class Key> const typename Map::mapped_type* FindIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

bool IsRankCondition(QuestConditionType condition) {
    using enum QuestConditionType;
    return condition == GuildTowerRank || condition == OccupyAboveRank || condition == LeagueseasonAboveRank ||
           condition == LeaguedailyAboveRank;
}
}

const tb_Quest* QuestTable::TryGetActiveQuestById(int id) const {
    const tb_Quest* row = Find(id);
    return row && row->Active ? row : nullptr;
}

int QuestTable::TryGetQuestIdByKey(std::string_view key) const {
    if (const int* id = FindIn(idsByKey_, std::string(key))) return *id;
    Log::Warning("no quest has the key {}", key);
    return 0;
}

const QuestTable::RowList* QuestTable::TryGetQuestsByGroup(int group) const {
    return FindIn(byGroup_, group);
}

std::optional<QuestTable::RowList> QuestTable::TryGetQuestsByGroupAndCategory(int group,
                                                                              QuestCategoryType category) const {
    // Nothing at all means that the group has no active quest; an empty list means that it has
    // some, but none of this category.
    const RowList* rows = TryGetQuestsByGroup(group);
    if (!rows) return std::nullopt;
    RowList found;
    std::ranges::copy_if(*rows, std::back_inserter(found),
                         [&](const tb_Quest* row) { return row->QuestCategoryType == category; });
    return found;
}

std::vector<int> QuestTable::GetRankConnectIdsAtLeast(QuestConditionType condition, int lowestRank) const {
    std::vector<int> found;
    // Conditions that are not about ranks have no entry here, so they give an empty list.
    if (const auto* ranks = FindIn(ranks_, condition))
        std::ranges::copy_if(*ranks, std::back_inserter(found), [&](int rank) { return rank >= lowestRank; });
    return found;
}

const tb_Quest* QuestTable::DrawPassTimeQuest(int excludedId) const {
    RowList rows;
    std::ranges::copy_if(PassTimeQuests, std::back_inserter(rows),
                         [&](const tb_Quest* row) { return row->Id != excludedId; });
    // Shuffles the local copy; PassTimeQuests keeps its order.
    Values::ShuffleList(rows);
    return rows.empty() ? nullptr : rows.front();
}

int QuestTable::GetDailyQuestIdByGroup(int group) const {
    const int* id = FindIn(dailyIdsByGroup_, group);
    return id ? *id : 0;
}

void QuestTable::PostLoad() {
    ActiveQuests.clear();
    PassTimeQuests.clear();
    DailyResetQuests.clear();
    PassBaseQuest = nullptr;
    idsByKey_.clear();
    byGroup_.clear();
    dailyIdsByGroup_.clear();
    ranks_.clear();
    for (const auto& [id, row] : GetRows())
        if (row.Active) Index(row);
}

void QuestTable::Index(const tb_Quest& row) {
    using enum QuestCategoryType;
    ActiveQuests.push_back(&row);
    // The first row with a key keeps it: emplace ignores later ones without a message.
    idsByKey_.emplace(
        Quests::BuildLookupKey(row.Group, row.QuestCategoryType, row.QuestConditionType, row.ConnectId, row.Step),
        row.Id);
    // Group 0 stands for no group and gets no list, so asking for it gives null.
    if (row.Group) byGroup_[row.Group].push_back(&row);

    if (IsRankCondition(row.QuestConditionType)) {
        auto& ranks = ranks_[row.QuestConditionType];
        // ConnectId is text, and for these conditions it must be a number. Each rank is kept once,
        // however many quests name it.
        const auto rank = Text::ParseInt(row.ConnectId);
        if (!rank)
            Log::Error("quest {}: expected a rank, found {}", row.Id, row.ConnectId);
        else if (std::ranges::find(ranks, *rank) == ranks.end())
            ranks.push_back(*rank);
    }

    const bool isDaily = row.QuestCategoryType == PassDaily && row.Group >= FirstDailyGroup;
    if (row.QuestCategoryType == PassTime) PassTimeQuests.push_back(&row);
    if (row.QuestCategoryType == PassTime || isDaily) DailyResetQuests.push_back(&row);
    // The emplace runs only for daily quests. A second one in a group is logged and the first
    // stays, yet both are in DailyResetQuests.
    if (isDaily && !dailyIdsByGroup_.emplace(row.Group, row.Id).second)
        Log::Error("quest {}: group {} has a daily quest already", row.Id, row.Group);
    if (row.QuestCategoryType == PassBase && row.Group == 0) PassBaseQuest = &row;
}
}
