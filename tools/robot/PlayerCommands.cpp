// Commands that give the player goods and progress without playing for them.
#include "core/GameManager.h"
#include "core/SceneEscapeEventManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Frame.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "rules/tutorial/SavedTutorial.h"
#include "scenes/title/TitleScene.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "tables/Tutorial.h"
#include "tools/robot/Commands.h"
#include "ui/CheatCommands.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include <set>

namespace {
// Splits the words at the space and wants a number on both sides, so "8 430" becomes {8, 430}. If
// either half doesn't parse it throws, and a caller never goes on with half a pair.
std::pair<int, int> TwoNumbers(std::string_view words) {
    const auto [first, second] = Text::Cut(words, " ");
    const auto one = Text::ParseInt(first), other = Text::ParseInt(second);
    if (!one || !other) throw Fault("expected two numbers");
    return {*one, *other};
}

// Asks about the loading screen alone: popups may still be open, and the lobby or the title may be
// behind them.
bool IsAtRest() {
    return !SceneLoadingManager::IsChangingScene();
}

// Returns only after frames have run to the end of the loading, so that a caller can use the new
// scene at once.
void ChangeMainScene(SceneType scene) {
    PopupScene::CloseAllPopups(); // No way of the game leaves a screen with popups over it.
    SceneLoadingManager::ChangeScene(scene);
    RunUntil(IsAtRest, "the end of the loading screen");
}

// Title, Lobby and Ingame replace the main scene; other scenes are opened over it and must be
// shown two frames later, or the command fails. The name is parsed before the game is entered, so
// a wrong one costs no loading.
const Command scene("scene", [](std::string_view name) {
    const auto scene = ParseEnum<SceneType>(name);
    if (!scene) throw Fault("expected a name of src/util/SceneType.h");
    EnterGame();
    const bool isMain = *scene == SceneType::Title || *scene == SceneType::Lobby || *scene == SceneType::Ingame;
    if (isMain) return ChangeMainScene(*scene);
    // On the title the lobby is loaded first. During a stage nothing is changed, and the scene
    // opens over the stage.
    if (SceneLoadingManager::GetMainSceneType() == SceneType::Title) ChangeMainScene(SceneType::Lobby);
    SceneEscapeEventManager::Open(*scene);
    Run(2);
    if (!SceneLoadingManager::IsSceneShown(*scene)) throw Fault("it does not open");
});

// True makes KnowLessons return at once. It is set by KnowLessons when its work is done, and by
// the command below to keep that work from happening.
bool areLessonsKnown = false;
// Has an effect only before KnowLessons has run with loaded data, since marks that are already
// saved aren't taken back.
const Command lessons("lessons", [](std::string_view) { areLessonsKnown = true; });

// The item must be in the table, but the count is handed on as typed, even if it is zero or
// negative.
const Command give("give", [](std::string_view words) {
    EnterGame();
    const auto [item, count] = TwoNumbers(words);
    if (!Table::Item.TryGetItemById(item)) throw Fault("expected an id of content/rules/goods.py");
    CheatCommandHelper::GiveItem(item, count);
});

// Shared by charms and own. In both cases the id is looked up among the characters, even when
// charms are what is given; the type tells the reward manager which of the two is meant.
void GiveFriend(DataGroupType type, int id, int count) {
    if (!Table::Character.TryGetCharacterById(id)) throw Fault("expected an id of content/rules/figures.csv");
    constexpr MorvLogType cause = MorvLogType::Cheat; // Friends who wait for stars come too.
    RewardManager::GiveReward(type, id, count, cause, ClientLogManager::NewKey(cause));
}

const Command charms("charms", [](std::string_view words) { // Takes the friend's id and a number.
    EnterGame();
    const auto [character, count] = TwoNumbers(words);
    GiveFriend(DataGroupType::Characterpart, character, count);
});

// Doesn't enter the game by itself, unlike its neighbours, so an earlier command must have done
// that.
const Command level("level", [](std::string_view words) { // Takes the id of a friend who is there, and its level.
    const auto [character, level] = TwoNumbers(words);
    auto* friendState = UserData::SavedCharacter::GetSavedCharacter(character);
    if (!friendState) throw Fault("this friend isn't there");
    friendState->SetLevelForCheat(level, MorvLogType::Cheat);
});

// A word that is no number becomes 0, and GiveFriend then looks that up like any other id.
const Command own("own", [](std::string_view id) { // Takes the id of a friend or a costume.
    EnterGame();
    GiveFriend(DataGroupType::Character, Text::ParseInt(id).value_or(0), 1);
});

// Reports the same count for whatever the active quests ask for, in one batch.
const Command gather("gather", [](std::string_view count) {
    EnterGame();
    // Two quests may ask for the same condition and id. The set keeps one entry for both, so
    // "gather 100" puts 100 into the batch once and not twice.
    std::set<std::pair<QuestConditionType, std::string>> asked;
    for (const auto* row : Table::Quest.ActiveQuests) asked.emplace(row->QuestConditionType, row->ConnectId);
    QuestProgressUpdater::Batch batch;
    for (const auto& [type, what] : asked) batch.emplace_back(type, what, Text::ParseInt(count).value_or(0));
    QuestProgressUpdater::ApplyQuestUpdates(batch);
});

const Command cleared("cleared", [](std::string_view words) {
    EnterGame();
    const auto [last, stars] = TwoNumbers(words);
    CheatCommandHelper::ClearStages(last, stars);
});
}

// Commands call this first so that the player's data is there. With loaded data it only waits for
// a loading screen to end; otherwise it goes from the title to the lobby, as a new start would.
void EnterGame() {
    RunUntil(IsAtRest, "the end of the loading screen"); // It may lead back to the title.
    if (GameManager::IsDataLoaded()) return;
    // The title must be the main scene before its instance is used below, where nothing checks for
    // null.
    RunUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Title && IsAtRest(); }, "the title");
    LocalPrefs::SetTermsAgreed(true);
    if (Time::LoopsAreStill) Random::SetSeed(1); // A new player's first friend is the same on all pages.
    TitleScene::GetInstance()->SetState(TitleState::LoadData);
    RunUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Lobby && IsAtRest(); }, "the lobby");
}

// Marks every lesson of the table as done, once. While no data is loaded it returns without
// setting the flag, so a later call still does the work.
void KnowLessons() {
    if (areLessonsKnown || !GameManager::IsDataLoaded()) return;
    areLessonsKnown = true;
    UserData::Transaction([] {
        for (const auto& [id, row] : Table::Tutorial.GetRows()) UserData::SavedTutorial::SetClear(id);
    });
}
