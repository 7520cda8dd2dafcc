// Somebody curious taps every button of the screens and popups, and looks what comes of it. Taps.txt tells it, a line
// for each button; UPDATE_PLAYS=1 writes it again.
#include "core/SceneEscapeEventManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "rules/goods/RewardGrants.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/stage/StageScene.h"
#include "tests/life/Diary.h"
#include "tests/scenes/lobby/Lobby.h"
#include "util/SceneType.h"

using namespace std::chrono_literals;

// TapAll does the work: for each button it opens the place anew, notes what can be read, taps, and
// writes down the texts that have come since. ComeHome then brings the lobby back, where the next
// round starts. The diary has no days here; a line is named by place, parent and button.
class TapsTest : public LobbyTest {
protected:
    // The clock reads a variable of the test's body, which is gone by now, so it must not be asked
    // again.
    void TearDown() override { Clock::Follow({}); }

    static void ComeHome() {
        // A tap may have started a change of scene, so the loading has to finish before he leaves
        // a stage or looks for home.
        PlayUntil([] { return SceneLoadingManager::GetInstance().IsLoadingDone(); });
        if (StageScene* stage = StageScene::GetInstance()) stage->LeaveToLobby();
        for (int quiet = 0, tries = 0; quiet < 2 && tries < 100; ++tries) {
            Play(0.3);
            quiet = IsHome() ? quiet + 1 : 0;
            GoTowardsHome();
        }
        EXPECT_TRUE(IsHome()) << "no way home from " << EnumText(GameManager::GetCurrentSceneType());
    }
    static SceneObject& Top() { // The popup or the screen that the player sees.
        // From the highest id down: with several popups open, the one with the highest id counts
        // as the top.
        for (int id = int(PopupId::Max); id-- > 0;)
            if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId(id))) return *popup->GetObject();
        return *SceneLoadingManager::GetController(GameManager::GetCurrentSceneType())->GetObject();
    }
    static std::vector<std::string> ListPopups() {
        std::vector<std::string> names;
        for (int id = 0; id < int(PopupId::Max); ++id)
            if (PopupScene::IsActive(PopupId(id))) names.emplace_back(EnumText(PopupId(id)));
        return names;
    }
    // Everything that can be read, the popups' names included.
    static std::vector<std::string> Look() {
        std::vector<std::string> seen = ListPopups();
        seen.emplace_back(EnumText(GameManager::GetCurrentSceneType()));
        // All loaded scenes are read, not just the one that is named above.
        for (const Scene* scene : Scene::Loaded())
            for (SceneObject* root : scene->Roots())
                for (std::string& text : DiaryParts::ListTexts(*root)) seen.push_back(std::move(text));
        return seen;
    }
    // One of each kind: the cells of a list have the same buttons, and so have the stages of a map.
    static std::vector<Button*> ListButtons() {
        std::vector<Button*> buttons;
        std::set<std::string> kinds;
        for (Button* button : Top().GetAllBelow<Button>()) {
            const SceneObject* parent = button->GetObject()->Parent();
            // Stage buttons share one name here, so those under parents of the same name count as
            // one kind.
            const std::string name = button->Get<StageButtonInfo>() ? "stage" : button->GetObject()->Name;
            const std::string kind = fmt::format("{}/{}", parent ? parent->Name : "", name);
            // Asked in this order, a disabled button doesn't use up its kind, and an enabled one
            // further on can still stand for it.
            if (button->IsEnabled() && kinds.insert(kind).second) buttons.push_back(button);
        }
        return buttons;
    }

    void TapAll(std::string_view place, const std::function<void()>& open) {
        // The 1 only lets the first round begin; the list then gives the true count. It is made
        // anew in each round, because the screen was left in between and its buttons may be gone.
        size_t count = 1;
        for (size_t i = 0; i < count; ++i) {
            Random::SetNumbers(i);
            open();
            Play(1);
            const std::vector<Button*> buttons = ListButtons();
            count = buttons.size();
            // The list can be empty or shorter than in the last round, and buttons[i] must stay
            // inside it.
            if (i >= count) break;
            const SceneObject* object = buttons[i]->GetObject();
            // Put together before the tap, which may destroy the button and its parent.
            const std::string name = fmt::format("{}, {}/{}", place, object->Parent()->Name, object->Name);
            std::vector<std::string> before = Look(), news;
            buttons[i]->OnClick();
            Play(0.7);
            // Each text known from before is struck once: with "5" there before and "5", "5", "OK"
            // after, the news are "5; OK". Texts that have vanished are not told.
            for (const std::string& part : Look())
                if (const auto known = std::ranges::find(before, part); known != before.end())
                    before.erase(known);
                else
                    news.push_back(part);
            diary.Write(name, DiaryParts::Join(news));
            ComeHome();
        }
    }
    Diary diary;
};

TEST_F(TapsTest, EveryButtonDoesWhatItDid) {
    Start();
    std::chrono::sys_seconds now = std::chrono::sys_days(std::chrono::year(2026) / 4 / 10) + 12h;
    Clock::Follow([&now] { return Clock::Moment(now); });
    Log::Redirect([](Log::Level level, std::string_view text) {
        if (level != Log::Level::Info) ADD_FAILURE() << "the game has logged: " << text;
    });
    OpenTitle();
    Reach(34, 2);
    const auto give = [](DataGroupType type, int id, int count) {
        RewardManager::GiveReward(type, id, count, MorvLogType::Cheat, ClientLogManager::NewKey(MorvLogType::Cheat));
    };
    Set(FixedItemId::Gold, 9'000);
    Set(FixedItemId::Diamond, 900);
    give(DataGroupType::Characterpart, 100'100, 30);
    give(DataGroupType::Character, 100'101, 1);
    Frame::AddStep(FramePhase::Input, [] { Random::SetNumbers(1); });
    TitleScene::GetInstance()->SetState(TitleState::Success);
    PlayUntil(HasEntered);
    ComeHome();

    // Gives back a function for TapAll, which calls it once in each round. It keeps only a view of
    // the name, so the name has to outlive it, as a literal does.
    const auto lobby = [](std::string_view button) {
        return [button] { LobbySceneUI::GetInstance()->CallMethod(button); };
    };
    const auto screen = [](SceneType type, SceneParam param = {}) {
        return [type, param] { SceneEscapeEventManager::Open(type, param); };
    };
    const auto friends = [&](CharacterScene::ViewType view, int id = 0) {
        return screen(SceneType::Character, SceneParam{int(view), id});
    };
    using enum CharacterScene::ViewType;
    // Nothing to open: ComeHome has left him in the lobby already.
    TapAll("lobby", [] {});
    TapAll("stage", lobby("OnClicked_Start"));
    TapAll("map", lobby("OnClicked_Worldmap"));
    TapAll("card", lobby("OnClicked_Profile"));
    TapAll("options", lobby("OnClicked_Option"));
    TapAll("friends", lobby("OnClicked_Character"));
    TapAll("Clover", friends(CharacterDetail, 100'100));
    TapAll("Violet", friends(CharacterDetail, 101'000));
    TapAll("collections", friends(Collection));
    TapAll("albums", friends(PhotoAlbum));
    TapAll("achievements", lobby("OnClicked_Achievement"));
    TapAll("stars", lobby("OnClicked_StarAdventure"));
    TapAll("lamp", lobby("OnClicked_WishLamp"));
    TapAll("pass", screen(SceneType::QelPass));
    TapAll("quests of the pass", screen(SceneType::QelPass, SceneParam{1}));
    for (int tab = 0; tab < 5; ++tab) TapAll(fmt::format("shop {}", tab), screen(SceneType::Shop, SceneParam{tab}));
    // The clock stood at noon on 10 April until here and now jumps to 24 April. ComeHome follows,
    // so what opens with the new date is out of the way before the next taps.
    now += std::chrono::days(14); // Now a fair is open.
    ComeHome();
    TapAll("fair", screen(SceneType::BattlePass));
    give(DataGroupType::Item, FixedItemId::Qelcoin, 60); // As many wait for its pass.
    TapAll("quests of the fair", screen(SceneType::BattlePass, SceneParam{1}));
    Log::Redirect({});
    const std::string differences = diary.CompareWith("tests/life/Taps.txt");
    EXPECT_TRUE(differences.empty()) << differences;
}
