// Changes between the screens, with screens that only say what happens to them.
#include "core/GameManager.h"
#include "core/SceneEscapeEventManager.h"
#include "engine/base/Files.h"
#include "engine/scene/Template.h"
#include "rules/stages/IngameState.h"
#include "tests/core/Game.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameEvents.h"
#include "util/PoolManager.h"

using testing::ElementsAre;

namespace {
// Tries the game's scene managers on changes between screens, on screens opened over others and on
// the way back. SetUp writes a small template for each of eight scenes, and loading one creates a
// TestScreen that notes in a shared list what is called on it. A test asks for changes, lets game
// time pass, then compares the list and which screens are shown.
std::vector<std::string> said;
// SetUp resets neither flag, so a test that raises one has to lower it again before it ends.
bool isHiddenOnEntry = false, failsToOpen = false;

class TestScreen : public SceneController {
public:
    std::string kind;
    std::optional<SceneParam> shown;
    bool takesTouches = true, isLoading = false, hasShownState = false;

    SceneType GetSceneType() const override { return *ParseEnum<SceneType>(kind); }
    void OnCreated() override { Init(); }
    // isLoading spans the whole wait, so that ShowState can notice a call that comes in the middle
    // of it.
    Sequence Preload() override {
        said.push_back(kind + " loads");
        isLoading = true;
        co_await Seconds(0.2);
        isLoading = false;
    }
    void ShowState() override {
        EXPECT_FALSE(isLoading) << kind << " has nothing to show yet";
        hasShownState = true;
    }
    // With the flag set, the screen hides itself after 0.1 of its 0.2 seconds. Its sequence then
    // doesn't get to the end, and no "enters" is noted.
    Sequence EnterFromTitle() override {
        EXPECT_TRUE(hasShownState) << "its pictures would come too late";
        co_await Seconds(0.1);
        if (isHiddenOnEntry) SetSceneActive(false);
        co_await Seconds(0.1);
        said.push_back(kind + " enters");
    }
    void StartScene() override { said.push_back(kind + " starts"); }
    void SetCameraEventSystemsEnabled(bool on) override { takesTouches = on; }
    bool OnBackKey() override {
        said.push_back(kind + " goes back");
        return true;
    }
    // The screen is shown and noted before the fault, so one that fails to open is visible all the
    // same.
    void StartWith(const SceneParam* param) override {
        SetSceneActive(true);
        shown = param ? std::optional(*param) : std::nullopt;
        said.push_back(kind + " opens");
        if (failsToOpen) throw std::runtime_error("a fault");
    }
    std::optional<SceneParam> GetEscapeParam() const override { return shown; }
    DESCRIBE_HERE(TestScreen, SceneController, kind)
};

class ScreenFlowTest : public GameTest {
protected:
    void SetUp() override {
        Start();
        UserData::OpenDatabase();
        // A doubled brace prints as one, so the shop's file reads { "name": "Shop", "TestScreen":
        // { "kind": "Shop" } }. WishLamp is left out because a test below needs a scene that can't
        // be loaded.
        for (const char* kind : {"Launcher", "Title", "Lobby", "Ingame", "Character", "Shop", "Achieve", "BattlePass"})
            Files::Replace(MakeFolder() / fmt::format("{}.template", kind),
                           fmt::format(R"({{ "name": "{0}", "TestScreen": {{ "kind": "{0}" }} }})", kind));
        Content::SetFolder(folder / "content");
        Scenes::Load("Scenes/Launcher");
        Play(0.1);
        GameManager::GetInstance();
        IngameState::CurrentType = IngameType::League;
        Enter(SceneType::Title);
        said.clear();
    }
    void TearDown() override {
        Stop();
        // The content folder is a static setting and would otherwise still point into this test's
        // folder.
        Content::SetFolder({});
    }
    std::filesystem::path MakeFolder() const {
        std::filesystem::create_directories(folder / "content/Scenes");
        return folder / "content/Scenes";
    }
    static void Enter(SceneType scene) {
        SceneLoadingManager::ChangeScene(scene);
        FinishChange();
        EXPECT_EQ(SceneLoadingManager::GetMainSceneType(), scene);
    }
    static SceneController* Screen(SceneType scene) { return SceneLoadingManager::GetController(scene); }
    static bool IsShown(SceneType scene) { return SceneLoadingManager::IsSceneShown(scene); }
};
}

// Of the requests made during a change only the last is carried out: Ingame replaces Title, which
// therefore never loads. Ingame has no "enters" because it is reached from the lobby, not from the
// title.
TEST_F(ScreenFlowTest, TheLatestRequestFollowsARunningChange) {
    SceneLoadingManager::ChangeScene(SceneType::Lobby);
    // This is shorter than the preload's 0.2 seconds, so the next two requests fall into the
    // running change.
    Play(0.1);
    EXPECT_EQ(SceneLoadingManager::GetMainSceneType(), SceneType::Lobby);
    SceneLoadingManager::ChangeScene(SceneType::Title);
    SceneLoadingManager::ChangeScene(SceneType::Ingame);
    Play(5);
    EXPECT_THAT(said, ElementsAre("Lobby loads", "Lobby enters", "Lobby starts", "Ingame loads", "Ingame starts"));
    EXPECT_EQ(SceneLoadingManager::GetMainSceneType(), SceneType::Ingame);
    EXPECT_FALSE(SceneLoadingManager::IsSceneLoaded(SceneType::Lobby));
}

TEST_F(ScreenFlowTest, WaitsForWhatIsBeingLoaded) {
    int loaded = 0;
    // Each call asks for the next load until the 60th, which asks for none. A failed load would
    // end the chain early and leave the count short. The function and the counter are captured by
    // reference, so the change has to outwait the chain.
    std::function<void(const LoadHandle&)> loadNext = [&](const LoadHandle& last) { // One a frame, for a second.
        if (last.Result<Template>() && ++loaded < 60)
            AssetManager::LoadAssetAsync(Template::StaticType(), "Scenes/Lobby", loadNext);
    };
    AssetManager::LoadAssetAsync(Template::StaticType(), "Scenes/Lobby", loadNext);
    Enter(SceneType::Lobby);
    EXPECT_EQ(loaded, 60);
}

TEST_F(ScreenFlowTest, LeadsBackToTheScreenBefore) {
    Enter(SceneType::Lobby);
    SceneEscapeEventManager::Open(SceneType::Character, SceneParam{1, 100200});
    EXPECT_FALSE(IsShown(SceneType::Lobby));
    SceneEscapeEventManager::Open(SceneType::Shop);
    EXPECT_EQ(GameManager::GetCurrentSceneType(), SceneType::Shop);

    said.clear();
    // Closing goes back a single step, to Character, which gets the parameter of its first opening
    // again. The step is used up by this, so the history is empty afterwards.
    Screen(SceneType::Shop)->CloseScene();
    EXPECT_THAT(said, ElementsAre("Character opens"));
    EXPECT_EQ(Screen(SceneType::Character)->GetEscapeParam(), (SceneParam{1, 100200}));
    EXPECT_FALSE(IsShown(SceneType::Shop));
    EXPECT_FALSE(SceneEscapeEventManager::HasHistory()) << "the characters are returned to alone";
}

TEST_F(ScreenFlowTest, AScreenStartsAnewWhereItIsShownAlready) {
    Enter(SceneType::Lobby);
    SceneEscapeEventManager::Open(SceneType::Shop, SceneParam{1});
    // Opening the shop over itself replaces its parameter but adds no step to the way back, so one
    // close reaches the lobby.
    SceneEscapeEventManager::Open(SceneType::Shop, SceneParam{2});
    EXPECT_EQ(Screen(SceneType::Shop)->GetEscapeParam(), SceneParam{2});
    Screen(SceneType::Shop)->CloseScene();
    EXPECT_TRUE(IsShown(SceneType::Lobby));
    EXPECT_FALSE(IsShown(SceneType::Shop));
}

TEST_F(ScreenFlowTest, AScreenWithoutAWayBackLeadsToTheLobby) {
    Enter(SceneType::Lobby);
    SceneEscapeEventManager::Open(SceneType::Character);
    SceneEscapeEventManager::Open(SceneType::Shop);
    Screen(SceneType::Shop)->CloseScene();
    // The return to Character has used up the history, so this close falls back to the lobby.
    Screen(SceneType::Character)->CloseScene();
    EXPECT_TRUE(IsShown(SceneType::Lobby));
    EXPECT_FALSE(IsShown(SceneType::Character));
}

TEST_F(ScreenFlowTest, ScreensOverAStageLeadBackToEachOther) {
    Enter(SceneType::Lobby);
    Enter(SceneType::Ingame);
    int returns = 0;
    SceneEscapeEventManager::Open(SceneType::Character, {}, [&] { ++returns; });
    SceneEscapeEventManager::Open(SceneType::Shop, {}, [&] { ++returns; });
    EXPECT_FALSE(IsShown(SceneType::Character));
    // Only the reopening of Character is to fail, so the flag is up just for this close. The
    // shop's callback still has to run, while Character stays open and its callback waits: one
    // return.
    failsToOpen = true;
    Screen(SceneType::Shop)->CloseScene();
    failsToOpen = false;
    EXPECT_TRUE(IsShown(SceneType::Character));
    EXPECT_EQ(returns, 1) << "also when the screen fails that is returned to";
}

TEST_F(ScreenFlowTest, NoBackKeyReachesAScreenThatIsNotReady) {
    GameManager::SetTimeScale(0); // As a stage may leave it.
    SceneLoadingManager::ChangeScene(SceneType::Lobby);
    said.clear();
    // The key is pressed in every round of the change. A press that got through would put "Lobby
    // goes back" among the expected lines.
    PlayUntil([] {
        Press(Key::Escape);
        return !SceneLoadingManager::IsChangingScene();
    });
    EXPECT_THAT(said, ElementsAre("Lobby loads", "Lobby enters", "Lobby starts"));
    Press(Key::Escape);
    EXPECT_EQ(said.back(), "Lobby goes back");
}

TEST_F(ScreenFlowTest, AFailedLoadLeavesTheWayBackAsItWas) {
    Enter(SceneType::Lobby);
    SceneEscapeEventManager::Open(SceneType::WishLamp); // Has no template.
    EXPECT_FALSE(SceneEscapeEventManager::HasHistory());
    EXPECT_TRUE(IsShown(SceneType::Lobby));

    bool isReturned = false;
    SceneEscapeEventManager::Open(SceneType::Shop, {}, [&] { isReturned = true; });
    Screen(SceneType::Shop)->CloseScene();
    EXPECT_TRUE(isReturned);
    EXPECT_TRUE(IsShown(SceneType::Lobby));
    EXPECT_EQ(SceneEscapeEventManager::CurrentScene(), SceneType::None);
}

TEST_F(ScreenFlowTest, APassThatEndedMeanwhileIsNotReturnedTo) {
    Enter(SceneType::Lobby);
    // BattlePass is skipped on the way back, unlike Character in the tests above. The second round
    // relies on what the first must leave: the lobby shown and an empty history.
    for (const SceneType above : {SceneType::Shop, SceneType::Character}) {
        SceneEscapeEventManager::Open(SceneType::BattlePass);
        SceneEscapeEventManager::Open(above);
        Screen(above)->CloseScene();
        EXPECT_TRUE(IsShown(SceneType::Lobby));
        EXPECT_FALSE(IsShown(SceneType::BattlePass));
        EXPECT_FALSE(SceneEscapeEventManager::HasHistory());
    }
}

TEST_F(ScreenFlowTest, ATemplateCanBeLoadedFromTheCallOfAnother) {
    Enter(SceneType::Lobby);
    std::vector<SceneLoadResult> results;
    // The callbacks run before the call returns, so no time has to pass. Shop succeeds, Achieve
    // succeeds from inside Shop's callback, and the second request for Shop finds it present and
    // reports Loaded.
    SceneLoadingManager::LoadSceneTemplate(SceneType::Shop, [&](SceneLoadResult result) {
        results.push_back(result);
        SceneLoadingManager::LoadSceneTemplate(SceneType::Achieve, [&](SceneLoadResult r) { results.push_back(r); });
    });
    SceneLoadingManager::LoadSceneTemplate(SceneType::Shop, [&](SceneLoadResult r) { results.push_back(r); });
    EXPECT_THAT(results, ElementsAre(SceneLoadResult::Succeeded, SceneLoadResult::Succeeded, SceneLoadResult::Loaded));
    EXPECT_EQ(Screen(SceneType::Achieve)->GetObject()->LocalPosition().y, -30) << "out of the others' sight";
}

TEST_F(ScreenFlowTest, AScreenThatIsHiddenOnItsWayInHoldsUpNoChange) {
    isHiddenOnEntry = true;
    Enter(SceneType::Lobby);
    isHiddenOnEntry = false;
    EXPECT_THAT(said, ElementsAre("Lobby loads", "Lobby starts"));
    // If the first change still waited for the hidden screen's entrance, this one could not
    // finish.
    Enter(SceneType::Ingame);
}

TEST_F(ScreenFlowTest, AFaultAfterALoadLeavesTheLobbyInUse) {
    Enter(SceneType::Lobby);
    // The fault must stay inside the loader, or it would end the test here. Touches have to be on
    // in the lobby afterwards in spite of it.
    SceneLoadingManager::LoadSceneTemplate(SceneType::Shop,
                                           [](SceneLoadResult) { throw std::runtime_error("a fault"); });
    EXPECT_TRUE(static_cast<TestScreen*>(Screen(SceneType::Lobby))->takesTouches);
}

TEST_F(ScreenFlowTest, ChangesLeaveNothingBehind) {
    const auto countObjects = [] { return FindComponents(Component::StaticType()).size(); };
    SceneObject* chip = SceneObject::Create("chip");
    chip->KeepForever();
    // A round ends at the title, where it began, so that counts can be compared. It leaves a
    // listener and a spawned chip for the scene changes to clear away.
    const auto round = [&] {
        Enter(SceneType::Lobby);
        SceneEscapeEventManager::Open(SceneType::Shop);
        EventBus::AddListener<TouchEvent>([] { said.push_back("an old listener"); });
        Enter(SceneType::Ingame);
        PoolManager::Spawn(chip, nullptr);
        Enter(SceneType::Title);
    };
    // What is created once and kept is already there after this round and so isn't taken for a
    // leak. One component left per round would show as 10 too many.
    round();
    const size_t before = countObjects();
    for (int i = 0; i < 10; ++i) round();
    EXPECT_EQ(countObjects(), before);
    said.clear();
    EventBus::GetEvent<TouchEvent>().Raise();
    EXPECT_TRUE(said.empty());
}
