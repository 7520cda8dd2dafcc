/*
 * Decides which lessons are due by comparing the condition text in a lesson's row with a value
 * text that tells what happened. CheckTrigger picks the comparison by trigger, and FindDue applies
 * it to the rows whose lesson is not completed. FindOccasions builds the values for the player's
 * present progress and keeps those for which FindDue finds something. HasStageProgressTutorial
 * only asks for that list, while RaiseStageProgressTriggers sends an event for each entry. The
 * form of a value must fit the helper that splits it, or the lesson is not found.
 */
#include "rules/tutorial/TutorialTriggers.h"
#include "engine/base/Text.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/plays/StageRules.h"
#include "rules/tutorial/SavedTutorial.h"
#include "tables/Character.h"
#include "tables/Tutorial.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/ItemKinds.h"
#include "util/Parsing.h"

namespace {
using Pieces = std::vector<std::string>;
using UserData::SavedCharacter;

// Both texts must be numbers: two equal words do not match, and neither do two empty texts.
bool IsSameNumber(std::string_view condition, std::string_view value) {
    const auto wanted = Text::ParseInt(condition), number = Text::ParseInt(value);
    return wanted && number && *wanted == *number;
}

// "stage[,lesson …]": one that explains what others would have explained before is due until all of them are known.
bool StartsLevel(const Pieces& condition, std::string_view value) {
    // With the condition "12,3,4", stage 12 is a match while lesson 3 or lesson 4 is unfinished.
    // Once both are completed there is nothing left to explain, and the result is false. A plain
    // "12" has no such limit.
    const auto isKnown = [](const std::string& id) {
        return Tutorials::IsTutorialCompleted(Parsing::ParseIntOrZero(id));
    };
    return IsSameNumber(condition[0], value) &&
           (condition.size() == 1 || !std::all_of(condition.begin() + 1, condition.end(), isKnown));
}

// "menu", or "menu,data group,id[,count]": what the player must own as well.
bool OpensMenu(const Pieces& condition, std::string_view menu) {
    if (Parsing::ParseEnum<TutorialMenuKind>(condition[0]) != Parsing::ParseEnum<TutorialMenuKind>(menu)) return false;
    if (condition.size() == 1) return true;
    if (condition.size() != 3 && condition.size() != 4) return false;
    const auto id = Text::ParseInt(condition[2]);
    // The count is 1 if the condition leaves it out. A count that is present but unreadable makes
    // the whole condition fail, rather than falling back to 1.
    const auto count = condition.size() == 4 ? Text::ParseInt(condition[3]) : 1;
    if (!id || !count) return false;
    const auto* character = SavedCharacter::GetSavedCharacter(*id);
    switch (Parsing::ParseProtoEnumName<DataGroupType>(condition[1])) {
    case DataGroupType::Character: return character;
    case DataGroupType::Characterpart: return character && character->partCount >= *count;
    case DataGroupType::Item: return RewardManager::GetCount(*id) >= *count;
    // The pass has no use for the id, yet the condition must still hold a readable one to get past
    // the check above.
    case DataGroupType::Pass: return Passes::IsCurrentPurchased();
    default: return false;
    }
}

// "kind[,id]" against "kind,id".
bool GetsReward(const Pieces& condition, const Pieces& value) {
    if (value.size() < 2) return false;
    const auto kind = Parsing::ParseEnum<TutorialGetRewardKind>(condition[0]);
    if (kind != Parsing::ParseEnum<TutorialGetRewardKind>(value[0])) return false;
    const int id = Parsing::ParseIntOrZero(value[1]);
    // A condition with an id wants exactly that one. An unreadable id in the condition matches
    // nothing, since an empty optional is not equal to a number.
    if (condition.size() > 1) return Text::ParseInt(condition[1]) == id;
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    // Without an id, a character reward needs just an active row, and a skin reward needs one that
    // is not the base look. Other kinds must name their id to match.
    return row && (kind == TutorialGetRewardKind::Character || (kind == TutorialGetRewardKind::Skin && !row->IsBase()));
}

bool OpensLevel(const Pieces& condition, const Pieces& value) {
    // The mode must be the same and the level at least the wanted one: "Normal,30" is met by
    // "Normal,31" but not by "Normal,29". Both texts need their two pieces.
    return condition.size() > 1 && value.size() > 1 &&
           Parsing::ParseEnum<IngameType>(condition[0]) == Parsing::ParseEnum<IngameType>(value[0]) &&
           Parsing::ParseIntOrZero(value[1]) >= Parsing::ParseIntOrZero(condition[1]);
}

// "[Normal,30][League,5]" against "mode,level": the first node of the mode decides.
bool ClearsLevel(std::string_view condition, const Pieces& value) {
    const auto nodes = BracketListParser::Parse(condition);
    if (!nodes || value.size() < 2) return false;
    const auto isMode = [](const BracketListNode& node, IngameType mode) {
        return node.words.size() > 1 && Parsing::ParseEnum<IngameType>(node.words[0]) == mode;
    };
    // A Night node with level 0 is a gate for the whole condition, whatever mode the value names.
    // "[Normal,30][Night,0]" against "Normal,31" is met only if there is a night to clear; without
    // the gate, 31 against 30 would be enough.
    const bool hasNightGate = std::ranges::any_of(*nodes, [&](const BracketListNode& node) {
        return isMode(node, IngameType::Night) && Parsing::ParseIntOrZero(node.words[1]) == 0;
    });
    if (hasNightGate && !Stages::HasNightToClear()) return false;
    const auto mode = Parsing::ParseEnum<IngameType>(value[0]);
    // Later nodes of the same mode are not tried: "[Normal,50][Normal,30]" against "Normal,40"
    // gives false.
    const auto node = std::ranges::find_if(*nodes, [&](const auto& n) { return isMode(n, mode); });
    return node != nodes->end() && Parsing::ParseIntOrZero(value[1]) >= Parsing::ParseIntOrZero(node->words[1]);
}
}

namespace Tutorials {
bool CheckTrigger(TutorialTrigger trigger, std::string_view condition, std::string_view value) {
    switch (trigger) {
    case TutorialTrigger::LevelPopupOpen:
    case TutorialTrigger::LevelClear:
    case TutorialTrigger::CompleteTutorial: return IsSameNumber(condition, value);
    case TutorialTrigger::LevelStart: return StartsLevel(Text::Split(condition, ","), value);
    case TutorialTrigger::FirstOpenMenu: return OpensMenu(Text::Split(condition, ","), value);
    case TutorialTrigger::GetReward: return GetsReward(Text::Split(condition, ","), Text::Split(value, ","));
    case TutorialTrigger::OverLevelPopupOpen: return OpensLevel(Text::Split(condition, ","), Text::Split(value, ","));
    case TutorialTrigger::OverClearLevelMode: return ClearsLevel(condition, Text::Split(value, ","));
    // What happened does not matter here, only whether the character in the condition is owned
    // now.
    case TutorialTrigger::GetZentilLevelPopupOpen: {
        const auto id = Text::ParseInt(condition);
        return id && SavedCharacter::IsOwned(*id);
    }
    // Triggers without a case have no condition to check. Their lessons are due each time until
    // completed, and the empty value of EnterNightLobby relies on this.
    default: return true;
    }
}

bool IsTutorialCompleted(int id) {
    const auto* block = UserData::SavedTutorial::GetSavedTutorial(id);
    // True for skipped lessons as well, as these have their end set too. A lesson without a block
    // is not completed.
    return block && block->end == 1;
}

std::vector<const Table::tb_Tutorial*> FindDue(TutorialTrigger trigger, std::string_view value) {
    std::vector<const Table::tb_Tutorial*> due;
    // Going through the ordered rows first puts them at the front of the result, and within each
    // group the order of the table is kept. The pointers lead to table rows, which the caller does
    // not own.
    for (const auto* rows : {&Table::Tutorial.GetOrderedTutorials(), &Table::Tutorial.GetUnorderedTutorials()})
        for (const auto* row : *rows)
            if (row->TriggerType == trigger && !IsTutorialCompleted(row->Id) &&
                CheckTrigger(trigger, row->ConnectId, value))
                due.push_back(row);
    return due;
}

namespace {
using Occasion = std::pair<TutorialTrigger, std::string>;

std::vector<Occasion> FindOccasions() {
    const bool isNight = UserData::IsNightMode();
    // In night mode the stage just cleared counts, otherwise the highest one reached.
    const int stage = isNight ? UserData::GetLastClearedStageId() : UserData::GetMaxStageId();
    // The second value must have the "mode,level" form that ClearsLevel splits. Outside night
    // mode, a highest stage of 30 gives "30" and "Normal,30"; in night mode, four clears give
    // "Night,4".
    std::vector<Occasion> found{{TutorialTrigger::LevelClear, std::to_string(stage)},
                                {TutorialTrigger::OverClearLevelMode,
                                 isNight
                                     ? fmt::format("{},{}", EnumText(IngameType::Night), UserData::GetNightClearCount())
                                     : fmt::format("{},{}", EnumText(IngameType::Normal), UserData::GetMaxStageId())}};
    if (isNight) found.emplace_back(TutorialTrigger::EnterNightLobby, "");
    // Dropping occasions without a due lesson is what lets both callers treat a list that is not
    // empty as work to do.
    std::erase_if(found, [](const Occasion& one) { return FindDue(one.first, one.second).empty(); });
    return found;
}
}

bool HasStageProgressTutorial() {
    return !FindOccasions().empty();
}

bool RaiseStageProgressTriggers() {
    // The list is complete before the first event goes out, so a handler that finishes a lesson
    // changes neither the loop nor the result. There is one event per occasion, even if several
    // lessons are due for it.
    const auto occasions = FindOccasions();
    for (const auto& [trigger, value] : occasions)
        EventBus::GetEvent<TutorialTriggerEvent>().SetTrigger(trigger).SetTriggerValue(value).Raise();
    return !occasions.empty();
}
}
