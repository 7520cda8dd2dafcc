// Lessons: how their scripts are read, which one starts, and how each ends.
#include "rules/tutorial/SavedTutorial.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "tables/Tutorial.h"
#include "tests/ui/Fixture.h"
#include "tutorial/TutorialScene.h"
#include "ui/PopupNotify.h"
#include "util/AssetManager.h"
#include "util/GameEvents.h"

using testing::ElementsAre;
using testing::HasSubstr;

TEST(TutorialScriptTest, NamesTheLineOfAFault) {
    const auto faultOf = [](const std::string& nodes) -> std::string {
        try {
            TutorialScript::Read("TutorialType,Script\nActiveDim,1/\n" + nodes);
        } catch (const std::exception& fault) {
            return fault.what();
        }
        return "none";
    };
    EXPECT_EQ(faultOf("Message,KEY/Clover/True/0/Up/\nIngameDimBarrier,1/2/0/3/^4/5/1/2/^\nMessageClose,\n"), "none");
    // Step types may be written in any case or as their number.
    EXPECT_EQ(faultOf("message,KEY/\n3,Tap/Lobby_Star/KEY//1/\n"), "none") << "3 is FocusTarget";
    EXPECT_THAT(faultOf("37,1/\n"), HasSubstr("line 3"));
    EXPECT_THAT(faultOf("Mesage,KEY/\n"), HasSubstr("line 3"));
    EXPECT_THAT(faultOf("MessageClose,\nIngameDragEvent,3/4\n"), HasSubstr("line 4"));
    // The message has to quote the misspelt popup, not just the line.
    EXPECT_THAT(faultOf("WaitPopup,Stagestrat/\n"), HasSubstr("Stagestrat"));
}

TEST(TutorialScriptTest, WritesWhatItHasRead) {
    using TutorialScript::Rewrite;
    // Fields left out are written with their defaults, which makes those defaults visible here.
    EXPECT_EQ(Rewrite("CharacterSelect", "1005"), "1005///Bottom/Bottom/None/0/0/");
    // Directions given as numbers come back as names: 0 is Up and 1 is Left.
    EXPECT_EQ(Rewrite("IngameDimBarrier", "1/2/0/3/^4/5/1/2/^"), "1/2/Up/3/^4/5/Left/2/^");
    // The second caret closes the list at once, so 5/6/7/8 is dropped.
    EXPECT_EQ(Rewrite("IngameDimChip", "1/2/3/4/^^5/6/7/8/^"), "1/2/3/4/^") << "an empty entry ends a list";
    EXPECT_EQ(Rewrite("IngameFocusChip", "1/2/^3/4/^"), "1/2/^3/4/^");
    EXPECT_EQ(Rewrite("Message", "HELLO/Clover/True/1.5/Up/"), "HELLO/Clover/True/1.5/Up/1/0/0/Max/");
    // Only the word True switches it on; a 1 is read as False.
    EXPECT_EQ(Rewrite("Message", "HELLO//1/0/Up/"), "HELLO//False/0/Up/1/0/0/Max/") << "whether it waits is a word";
    EXPECT_EQ(Rewrite("FocusTarget", "Tap/Lobby_Star/KEY//1/Above/0/0/1/"), "Tap/Lobby_Star/KEY//1/Up/0/0/1/Bottom/")
        << "empty is 0, left out is the default";
    EXPECT_EQ(Rewrite("IngameDragEvent", "3/4/"), "3/4/Up/");
    // Unlike the step above, this one is read and written without a slash at the end.
    EXPECT_EQ(Rewrite("FocusZone", "tap/KEY/Clover/"), "Tap/KEY/Clover");
    EXPECT_EQ(Rewrite("waitsecond", "1.50"), "1.5");
}

TEST(TutorialScriptTest, ReadsAllLessons) {
    const auto scripts = AssetManager::LoadAllResources<TextAsset>(AssetCategory::Tutorial);
    // Without a lower limit the loop would also pass if no script were found at all.
    EXPECT_GT(scripts.size(), 50u);
    for (const auto& script : scripts) EXPECT_NO_THROW(TutorialScript::Read(script->Text()));
}

class LessonsTest : public PopupTest {
protected:
    void SetUp() override {
        PopupTest::SetUp();
        Table::Locale.Load("AliasID,Value\nHELLO,Hello\n");
        // Called only for its effect: the manager has to exist before a test raises a trigger.
        TutorialManager::GetInstance();
    }
    void TearDown() override {
        // The running lesson ends first, while the overlay it plays on still exists. A test may
        // have opened no overlay, hence the check below.
        Lessons::Get().EndTutorial();
        if (auto* overlay = TutorialScene::GetInstance()) DestroyNow(overlay->GetObject());
        // It keeps a list of screens, and so goes first.
        DestroyNow(SceneLoadingManager::GetInstance().GetObject());
        PopupTest::TearDown();
    }

    static std::string Script(const std::string& name, const std::string& nodes) {
        // The process id in the name keeps test runs at the same time from overwriting each
        // other's scripts. Within a run the same name replaces the file.
        const auto file = std::filesystem::temp_directory_path() / fmt::format("{}{}.csv", name, getpid());
        Files::Replace(file, "TutorialType,Script\n" + nodes);
        // The table names scripts by their path from the Tutorial folder, without extension, so
        // the temporary file is expressed that way too.
        return std::filesystem::relative(file, Content::Folder() / "Tutorial").replace_extension().string();
    }
    // ConnectId is compared with the value of the raised trigger, and among the lessons that
    // match, the lowest Order goes first.
    static void Load(const std::string& rows) {
        Table::Tutorial.Load("Id,ScriptName,TriggerType,ConnectId,EnableSkip,Order\n" + rows);
        Table::Tutorial.PostLoad();
    }
    static void Raise(TutorialTrigger trigger, const std::string& value) {
        // The wait afterwards gives the lesson time to start, so callers can check the state at
        // once.
        EventBus::GetEvent<TutorialTriggerEvent>().SetTrigger(trigger).SetTriggerValue(value).Raise();
        Wait(0.2f);
    }
    static void TapScreen() {
        Wait(0.6f); // Taps right after the last one don't count for what has just come.
        // Down and up carry the same touch number and place, which makes them one tap.
        Input::Post({InputEvent::TouchDown, 7, {float(Width) / 2, float(Height) / 4}});
        Input::Post({InputEvent::TouchUp, 7, {float(Width) / 2, float(Height) / 4}});
        Wait(0.2f);
    }
    // The result follows the order of the given ids, not the order in which lessons were
    // completed.
    static std::vector<int> Completed(const std::vector<int>& ids) {
        std::vector<int> found;
        for (const int id : ids)
            if (Tutorials::IsTutorialCompleted(id)) found.push_back(id);
        return found;
    }
};

TEST_F(LessonsTest, StartInTheirOrderAndEndWithATap) {
    const std::string hello = Script("hello", "Message,HELLO//True/0/Center/1/\n");
    // The first can't be read: the next gets its turn.
    Load(fmt::format("1,missing,LevelStart,5,1,1\n2,{0},LevelStart,5,1,3\n3,{0},LevelStart,5,1,2\n"
                     "4,{0},LevelStart,6,1,0\n",
                     hello));
    Raise(TutorialTrigger::LevelStart, "5");
    EXPECT_TRUE(Lessons::isPlaying);
    // Popups are refused while a lesson plays.
    EXPECT_FALSE(PopupScene::Open(PopupId::Option));
    Raise(TutorialTrigger::LevelStart, "6"); // Triggers are dropped while a lesson runs.
    TapScreen();
    // Lesson 1 has the lowest Order but no script, so 3 with Order 2 played before 2 with Order 3.
    // Lesson 4 is absent since its trigger was dropped and not kept for later.
    EXPECT_THAT(Completed({1, 2, 3, 4}), ElementsAre(3));
    EXPECT_FALSE(Lessons::isPlaying);
    EXPECT_FALSE(TutorialScene::GetInstance()->IsSceneActive());
    Raise(TutorialTrigger::LevelStart, "5");
    TapScreen();
    // The same trigger now passes over the completed lesson 3 and reaches 2.
    EXPECT_THAT(Completed({1, 2, 3, 4}), ElementsAre(2, 3));
}

TEST_F(LessonsTest, ANoticeSkipsThemAndClosesWhatTheyWouldHaveClosed) {
    // Lesson 2 is started by the completion of 1. Lesson 3 is never triggered; it can only be
    // completed by the TutorialSkip step at the end of 1.
    Load(fmt::format("1,{},LevelStart,5,0,0\n2,{},CompleteTutorial,1,1,0\n3,none,LevelStart,9,1,0\n",
                     Script("skipped", "Message,HELLO//True/0/Center/1/\nTutorialSkip,3/\n"),
                     Script("follows", "Message,HELLO//True/0/Center/1/\n")));
    Raise(TutorialTrigger::LevelStart, "5");
    Lessons::Get().SkipTutorial(false); // The lesson's row doesn't allow it.
    EXPECT_TRUE(Lessons::isPlaying);
    auto* notice = PopupScene::OpenNotify("HELLO", "HELLO");
    // The notice ends lesson 1 even though its row forbids skipping, and the TutorialSkip step it
    // had not reached still takes effect for 3.
    EXPECT_THAT(Completed({1, 2, 3}), ElementsAre(1, 3));
    Wait(0.5f);
    EXPECT_FALSE(Lessons::isPlaying) << "not over the notice";
    // Lesson 2 is already due but held back, so Lessons counts as busy although nothing plays.
    EXPECT_TRUE(Lessons::IsBusy());
    notice->OnClose();
    Wait(0.2f);
    EXPECT_TRUE(Lessons::isPlaying);
    // Lesson 2 has just started and needs a tap of its own to be completed.
    EXPECT_THAT(Completed({1, 2, 3}), ElementsAre(1, 3));
}

TEST_F(LessonsTest, GoOnAfterANoticeOfTheirOwn) {
    Load(fmt::format("1,{},LevelStart,5,0,0\n", Script("noticed", "Message,HELLO//True/0/Center/1/\n")));
    Raise(TutorialTrigger::LevelStart, "5");
    auto* overlay = TutorialScene::GetInstance();
    // Opened through the overlay, the notice belongs to the lesson and doesn't skip it, unlike one
    // opened through PopupScene.
    auto* notice = overlay->OpenNotify(false, "HELLO", "HELLO", {}, Say("closed"));
    Wait(0.5f);
    EXPECT_TRUE(Lessons::isPlaying);
    EXPECT_GT(notice->GetParentCamera()->depth, overlay->MainCamera->depth) << "it would take the notice's taps";
    notice->OnClose();
    Wait(0.5f);
    EXPECT_THAT(said, ElementsAre("closed"));
    // The message was still waiting underneath, so one tap finishes the lesson.
    TapScreen();
    EXPECT_THAT(Completed({1}), ElementsAre(1));
}

TEST_F(LessonsTest, OfLaterStagesExplainOnlyWhatIsNew) {
    const std::string hello = Script("new", "Message,HELLO//True/0/Center/1/\n");
    // Each JumpCondition leaps over the two steps after it if the named lesson is completed, so a
    // part already learnt is left out. Each TutorialSkip marks its part as learnt once it has been
    // shown.
    const std::string both = Script("both", "JumpCondition,2/TutorialCompleted/1/\nMessage,HELLO//True/0/Center/1/\n"
                                            "TutorialSkip,1\nJumpCondition,2/TutorialCompleted/2/\n"
                                            "Message,HELLO//True/0/Center/1/\nTutorialSkip,2\n");
    Load(fmt::format("1,{0},LevelStart,1,1,0\n2,{0},LevelStart,2,1,0\n3,{1},LevelStart,\"3,1,2\",1,0\n"
                     "4,{1},LevelStart,\"4,1,2\",1,0\n",
                     hello, both));
    Raise(TutorialTrigger::LevelStart, "1");
    TapScreen();
    Raise(TutorialTrigger::LevelStart, "3");
    EXPECT_TRUE(Lessons::isPlaying);
    // With lesson 1 completed, the first message is jumped over and only the second needs a tap.
    // That part then completes 2 as well as 3 itself.
    TapScreen(); // Just once.
    EXPECT_THAT(Completed({1, 2, 3, 4}), ElementsAre(1, 2, 3));
    // Lesson 2 was completed along the way, and both parts of 4 are known by now, so neither
    // trigger leaves anything playing.
    for (const char* stage : {"2", "4"}) Raise(TutorialTrigger::LevelStart, stage);
    EXPECT_FALSE(Lessons::isPlaying);
}

TEST_F(LessonsTest, WithoutAStepTheyOnlyBringTheirReward) {
    // The script has its header but no steps, so the lesson is completed right after the trigger,
    // without a tap.
    Load(fmt::format("1,{},LevelStart,5,1,0\n", Script("empty", "")));
    Raise(TutorialTrigger::LevelStart, "5");
    EXPECT_FALSE(Lessons::isPlaying);
    EXPECT_TRUE(Tutorials::IsTutorialCompleted(1));
}

TEST_F(LessonsTest, AreOverIfWhatTheyOfferIsSold) {
    const std::string offer = Script("sold", "ShopBuy,900/HELLO/\nMessage,HELLO//True/0/Center/1/\n");
    Load(fmt::format("1,{},LevelStart,5,1,0\n", offer));
    Raise(TutorialTrigger::LevelStart, "5");
    // No tap was made, so the message after the offer can't have been answered: the offer alone
    // ended the lesson, and it counts as completed.
    EXPECT_FALSE(Lessons::isPlaying);
    EXPECT_TRUE(Tutorials::IsTutorialCompleted(1));
}

TEST_F(LessonsTest, EndUnrecordedWhenTheyWaitInVain) {
    // Nothing in this test opens the Shop scene, so the step can only run out of time.
    Load(fmt::format("1,{},LevelStart,5,1,0\n", Script("vain", "WaitScene,Shop/\n")));
    Raise(TutorialTrigger::LevelStart, "5");
    // The two waits enclose the limit: after 8 the lesson still holds on, after 4 more it has
    // given up.
    Wait(8);
    EXPECT_TRUE(Lessons::isPlaying);
    Wait(4);
    EXPECT_FALSE(Lessons::isPlaying);
    // Left unrecorded, the lesson can still be started by a later trigger.
    EXPECT_FALSE(Tutorials::IsTutorialCompleted(1));
}

TEST_F(LessonsTest, AreLearntEvenIfTheirLastPopupIsClosedAtOnce) {
    // The scripts differ only in what follows the wait: in the first it is the last step, in the
    // second another step comes after it.
    Load(fmt::format("1,{},LevelStart,5,1,0\n2,{},LevelStart,6,1,0\n", Script("last", "WaitPopup,Option/\n"),
                     Script("more", "WaitPopup,Option/\nMessageClose,\n")));
    for (const char* stage : {"5", "6"}) {
        Raise(TutorialTrigger::LevelStart, stage);
        // The first lesson has to be over by the next round, as a trigger raised during a lesson
        // is dropped.
        Wait(2);
    }
    // Nothing was left to show after the wait in 1, so it counts as learnt. Lesson 2 never got to
    // its last step and stays open.
    EXPECT_THAT(Completed({1, 2}), ElementsAre(1));
}
