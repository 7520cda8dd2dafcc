/*
 * Answers questions about quests from indices that are built out of the active quest rows.
 * Achievements form chains of steps that share one saved block, found through the chain's first
 * quest; pass quests are gathered by group. Queries take ids from the indices and then read the
 * state from the saved quests, so the indices hold no progress and need no update when it changes.
 * Counts for a title are sums over its chains, and totals are sums over the titles. Descriptions
 * fill a localized text with the goal count and, for some conditions, a target.
 */
#include "rules/quests/QuestManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "rules/events/PassState.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/GuildContribution.h"
#include "tables/IngameObject.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "util/GameIds.h"

namespace QuestManager {
namespace {
struct Indices {
    // Keyed by GetChainKey. A chain is created together with its first id, so it is never empty,
    // and front and back can be read without a check.
    std::map<int, std::vector<int>> chains; // Quest ids by their step.
    std::map<QuestTitleType, std::set<int>> chainsByTitle;
    std::map<int, QuestGroup> passGroups;
};
// Empty until the first query. FindChain, GetChainKeys and GetQuestGroup return pointers into it,
// which must not be kept across another BuildIndices.
std::optional<Indices> indices;

// Ids that differ only in their last two digits belong to one chain: 1203 and 1217 both give 1200.
int GetChainKey(int questId) {
    return questId / 100 * 100;
}

Indices& GetIndices() {
    if (!indices) BuildIndices();
    return *indices;
}

const std::vector<int>* FindChain(int chainKey) {
    const auto found = GetIndices().chains.find(chainKey);
    return found == GetIndices().chains.end() ? nullptr : &found->second;
}

void AddToChain(Indices& built, const Table::tb_Quest& quest) {
    const int key = GetChainKey(quest.Id);
    // The title is noted only when the chain is new, so a chain counts under the title of its
    // first row and totals do not count it twice.
    if (!built.chains.contains(key)) built.chainsByTitle[quest.QuestTitleType].insert(key);
    built.chains[key].push_back(quest.Id);
}

template <class Count> int SumOverChains(QuestTitleType title, Count&& count) {
    const auto* keys = GetChainKeys(title);
    if (!keys) return 0;
    int sum = 0;
    for (const int chainKey : *keys) sum += count(chainKey);
    return sum;
}
// Each chain is listed under one title, so summing over the titles meets each chain once.
template <class Count> int SumOverTitles(Count&& count) {
    int sum = 0;
    for (const auto& [title, keys] : GetIndices().chainsByTitle) sum += count(title);
    return sum;
}

bool IsAchieved(int questId) {
    return UserData::SavedQuest::GetQuestState(questId) == RewardStateType::Achieved;
}
}

// Builds into a local value and moves it in at the end, so a rebuild replaces the old indices as a
// whole.
void BuildIndices() {
    Indices built;
    for (const auto* quest : Table::Quest.ActiveQuests) {
        const auto group = [&]() -> QuestGroup& { return built.passGroups[quest->Group]; };
        switch (quest->QuestCategoryType) {
        case QuestCategoryType::Achieve: AddToChain(built, *quest); break;
        // If a group has several base quests, the last one stays.
        case QuestCategoryType::PassBase: group().baseQuestId = quest->Id; break;
        case QuestCategoryType::PassDaily: group().dailyQuestIds.push_back(quest->Id); break;
        case QuestCategoryType::PassWeekly: group().weeklyQuestIds.push_back(quest->Id); break;
        case QuestCategoryType::PassMonthly: group().monthlyQuestIds.push_back(quest->Id); break;
        // Quests against time are not indexed, so no group lists them.
        default: break;
        }
    }
    // The rows need not come in order of their steps, but GetSavedChain relies on the first step
    // being in front and HasNextStep on the last being at the back.
    for (auto& [key, questIds] : built.chains)
        std::ranges::stable_sort(questIds, {}, [](int id) { return Table::Quest.TryGetQuestById(id)->Step; });
    indices = std::move(built);
}

// ---- Achievements ----

int GetChainLength(int questId) {
    const auto* chain = FindChain(GetChainKey(questId));
    return chain ? int(chain->size()) : 0;
}

// All steps share the block of the first quest. Null if the key is unknown or that quest is not
// active.
UserData::SavedQuest* GetSavedChain(int chainKey) {
    const auto* chain = FindChain(chainKey);
    const auto* first = chain ? Table::Quest.TryGetActiveQuestById(chain->front()) : nullptr;
    if (first) return UserData::SavedQuest::GetSavedQuest(*first);
    if (chain) Log::Debug("the quest {} is no longer active", chain->front());
    return nullptr;
}

int GetCurrentQuestId(int chainKey) {
    const auto* block = GetSavedChain(chainKey);
    if (!block) return 0;
    // A block with questId 0 has not begun, so its first step is the current one. The chain is
    // known to exist here, since GetSavedChain found it.
    return block->questId != 0 ? block->questId : FindChain(chainKey)->front();
}

const std::set<int>* GetChainKeys(QuestTitleType title) {
    const auto found = GetIndices().chainsByTitle.find(title);
    return found == GetIndices().chainsByTitle.end() ? nullptr : &found->second;
}

int GetClearedStepCount(QuestTitleType title) {
    return SumOverChains(title, [](int chainKey) {
        const auto* block = GetSavedChain(chainKey);
        const auto* quest = block ? Table::Quest.TryGetActiveQuestById(block->questId) : nullptr;
        if (!quest) return 0;
        // The steps before the current one are done. On step 4, state None gives 3, and any other
        // state gives 4 because its goal is reached. A chain that has not begun adds 0.
        return block->state == RewardStateType::None ? quest->Step - 1 : quest->Step;
    });
}
int GetTotalClearedStepCount() {
    return SumOverTitles(GetClearedStepCount);
}

int GetQuestCount(QuestTitleType title) {
    return SumOverChains(title, GetChainLength);
}
int GetTotalQuestCount() {
    return SumOverTitles(GetQuestCount);
}

// Counts chains, not steps: a block holds one current quest, so a chain adds at most 1. Quests
// that are no longer active do not count.
int GetAchievedCount(QuestTitleType title) {
    return SumOverChains(title, [](int chainKey) {
        const auto* block = GetSavedChain(chainKey);
        return int(block && block->state == RewardStateType::Achieved &&
                   Table::Quest.TryGetActiveQuestById(block->questId));
    });
}

// Compares with the last step's number, not with the chain's length, so gaps between the steps do
// no harm.
bool HasNextStep(int questId, int step) {
    const auto* chain = FindChain(GetChainKey(questId));
    const auto* last = chain ? Table::Quest.TryGetActiveQuestById(chain->back()) : nullptr;
    return last && step < last->Step;
}

// ---- The pass ----

const QuestGroup* GetQuestGroup(int group) {
    const auto found = GetIndices().passGroups.find(group);
    return found == GetIndices().passGroups.end() ? nullptr : &found->second;
}

// Tells whether a tab has something to take. Without a group for the current pass, the answer is
// false before any leftovers are looked at.
bool HasPassTabRewardReady(RemainRewardType tab) {
    const auto* group = GetQuestGroup(Passes::GetCurrentGroup());
    if (!group) return false;
    const auto isReady = [&](const std::vector<int>& questIds) {
        // Leftover rewards count as well as the quests that are achieved now.
        return Passes::HasRemainReward(tab) || std::ranges::any_of(questIds, IsAchieved);
    };
    switch (tab) {
    // The base quest counts only for buyers, and leftovers are not asked about here.
    case RemainRewardType::Pass: return Passes::IsCurrentPurchased() && IsAchieved(group->baseQuestId);
    case RemainRewardType::PassQuestDaily: return isReady(group->dailyQuestIds);
    case RemainRewardType::PassQuestWeekly: return isReady(group->weeklyQuestIds);
    case RemainRewardType::PassQuestMonthly: return isReady(group->monthlyQuestIds);
    default: return false;
    }
}

bool HasPassQuestRewardReady() {
    constexpr RemainRewardType tabs[] = {RemainRewardType::Pass, RemainRewardType::PassQuestDaily,
                                         RemainRewardType::PassQuestWeekly, RemainRewardType::PassQuestMonthly};
    return std::ranges::any_of(tabs, HasPassTabRewardReady);
}

// ---- What a quest asks for ----

namespace {
// Takes the member that holds the text key, so one helper serves rows of different tables. A null
// row gives nullopt, which the caller can tell from an empty name.
template <class Row> std::optional<std::string> NameOf(const Row* row, std::string Row::*key) {
    return row ? std::optional(TableManager::GetLocaleText(row->*key)) : std::nullopt;
}

std::optional<std::string> GetCharacterName(int id) {
    return NameOf(Table::Character.TryGetActiveCharacterById(id), &Table::tb_Character::Locale);
}

// Says how a quest's ConnectId is to be read, and so which table gives its name.
enum class TargetKind { None, BoardObject, Grade, Character, CharacterKind, Number, Medal, Item, Skin };

TargetKind GetTargetKind(QuestConditionType condition) {
    using enum QuestConditionType;
    switch (condition) {
    case BlockNormal:
    case BlockNight:
    case BlockLeague:
    case BlockTower:
    case BlockOccupy:
    case CreateSpecialchipNormal:
    case CreateSpecialchipNight:
    case CreateSpecialchipLeague:
    case CreateSpecialchipTower:
    case CreateSpecialchipOccupy: return TargetKind::BoardObject;
    case GetGradeCharacter: return TargetKind::Grade;
    case CharacterLevel:
    case CharacterSkin: return TargetKind::Character;
    case GetTypeCharacter: return TargetKind::CharacterKind;
    case GetCharacterLevel:
    case GuildTowerRank:
    case OccupyAboveRank:
    case LeagueseasonAboveRank:
    case LeaguedailyAboveRank: return TargetKind::Number;
    case GuildContributionMedal: return TargetKind::Medal;
    case ItemUseSum: return TargetKind::Item;
    case GetFixedSkin: return TargetKind::Skin;
    default: return TargetKind::None;
    }
}

// Nullopt: the tables have no such quest.
std::optional<std::string> GetTargetName(TargetKind kind, const std::string& target) {
    // A target that is not a number becomes 0. This does not matter for board objects, which are
    // looked up by the text itself, or for plain numbers, which are shown as they stand.
    const int id = Text::ParseInt(target).value_or(0);
    switch (kind) {
    case TargetKind::BoardObject:
        return NameOf(Table::IngameObject.TryGetIngameObjectByNameId(target),
                      &Table::tb_IngameObject::ObjectNameString);
    case TargetKind::Grade: return NameOf(Table::Grade.TryGetGradeById(id), &Table::tb_Grade::Locale);
    case TargetKind::Character: return GetCharacterName(id);
    case TargetKind::CharacterKind: return Texts::GetAbilityTargetText(AbilityTargetType(id));
    case TargetKind::Medal:
        return NameOf(Table::GuildContributionReward.TryGetGuildContributionRewardById(id),
                      &Table::tb_GuildContributionReward::Name);
    case TargetKind::Item: return NameOf(Table::Item.TryGetItemById(id), &Table::tb_Item::Locale);
    // A missing character becomes "?", so this kind never gives nullopt. Line breaks become spaces
    // to keep the name on one line.
    case TargetKind::Skin: return Text::Replace(GetCharacterName(id).value_or("?"), "\n", " ");
    default: return target;
    }
}
}

// An inactive quest or a target without a row gives the default text rather than a sentence with a
// hole.
std::string GetQuestDescription(int questId) {
    const auto* quest = Table::Quest.TryGetActiveQuestById(questId);
    if (!quest) return Texts::DefaultText;
    const std::string text = TableManager::GetLocaleText(quest->QuestDesc);
    const TargetKind kind = GetTargetKind(quest->QuestConditionType);
    const std::string count = Text::Format("{0:N0}", quest->QuestGoalCount);
    // The position of the count depends on the kind: it is the first argument when there is no
    // target, and the second after the target's name.
    if (kind == TargetKind::None) return Text::Format(text, count);
    const auto target = GetTargetName(kind, quest->ConnectId);
    return target ? Text::Format(text, *target, count) : Texts::DefaultText;
}
}

bool UserData::HasQuestRewardToReceive(QuestTitleType title) {
    if (title != QuestTitleType::None) return QuestManager::GetAchievedCount(title) > 0;
    const auto titles = EnumTableOf(title).Entries();
    return std::ranges::any_of(titles, [](const EnumEntry& entry) {
        // Each entry comes back here with its own title and takes the short way above. The zero
        // entry is left out so that the call does not ask for None again.
        return entry.value != 0 && HasQuestRewardToReceive(QuestTitleType(entry.value));
    });
}
