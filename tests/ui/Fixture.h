// The host of the popups over an empty screen, with the templates of the game.
#pragma once
#include "core/SceneLoadingManager.h"
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "rules/events/ServerMessages.h"
#include "tables/Locale.h"
#include "tables/PopupType.h"
#include "tests/engine/render/Screen.h"
#include "tutorial/TutorialManager.h"
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"
#include "util/PopupId.h"
#include <gmock/gmock.h>
#include <unistd.h>

// Tells what happens to it.
class PopupProbe : public BasePopup {
public:
    // Static, because the host creates and destroys the probes: a test can still read this after
    // its probe is gone. SetUp empties it.
    inline static std::vector<std::string> told;
    // A test sets these before it opens a probe. The first closes it from within Open, the second
    // holds its closing back until the test runs finish, the third closes it as it shows its
    // state. SetUp turns them off again.
    inline static bool closesItself = false, finishesLate = false, hasNothing = false;
    // SetUp doesn't reset this, so the count runs on from test to test.
    inline static int shows = 0;      // How often it has shown its state.
    inline static Action whenCleaned; // Once.
    // Filled by ProcessClose when finishesLate is set. The closing stays unfinished until the test
    // calls it.
    Action finish;

    PopupId GetPopupId() const override { return PopupId::GoodsInfo; }
    void Open(Camera* camera, const Action& callback) override {
        // The base goes first, so that the camera and the callback have been handed over when
        // OnClose runs. The closing then happens before Open has returned.
        BasePopup::Open(camera, callback);
        if (closesItself) OnClose();
    }
    void ShowState() override {
        ++shows;
        if (hasNothing) OnClose();
    }
    // Both branches must be void, hence the cast of the assignment.
    void ProcessClose(const Action& toFinish) override { finishesLate ? void(finish = toFinish) : toFinish(); }
    void CleanUp() override {
        told.push_back("clean");
        // The action is taken out before it runs, so a further cleanup that it causes doesn't run
        // it again. Where a test has set none, an empty Action is called.
        std::exchange(whenCleaned, {})();
    }
    DESCRIBE_HERE(PopupProbe, BasePopup)
};

// Each test gets an empty player folder, a scene named "under" and a new popup host. A derived
// fixture that needs the database or the host must run this SetUp first.
class PopupTest : public DrawnTest {
protected:
    // SetUp removes what the test before it left, so the files of the last test stay until here.
    // The database is closed before its folder goes.
    static void TearDownTestSuite() {
        DrawnTest::TearDownTestSuite();
        UserData::Database().Close();
        std::filesystem::remove_all(playerFolder);
    }
    void SetUp() override {
        // Removed before the database is opened, so that no test finds what another one saved.
        std::filesystem::remove_all(playerFolder);
        UserData::OpenDatabase(playerFolder);
        ServerMessages::Notifications.clear();
        Screen::Resize(Width, Height);
        // The added row leads PopupId::GoodsInfo to the probe's template, which is how OpenProbe
        // gets a PopupProbe through the usual way of opening.
        Table::PopupType.Load(popupTypes + "GoodsInfo," + MakeTemplate() + ",0\n");
        PopupProbe::told.clear();
        PopupProbe::closesItself = PopupProbe::finishesLate = PopupProbe::hasNothing = false;
        Scenes::Make("under");
        SceneLoadingManager::LoadSceneTemplate(SceneType::Popup);
        host = PopupScene::GetInstance();
        ASSERT_TRUE(host);
        Wait(0.1f);
    }
    void TearDown() override {
        Lessons::isPlaying = false;
        // Reset by hand, because the next line destroys the host directly instead of unloading its
        // scene.
        SceneLoadingManager::isPopupSceneLoaded = false;
        DestroyNow(host->GetObject());
        Scenes::Unload("under");
        Wait(0.1f);
        Input::Reset();
    }

    static void Wait(float seconds) {
        // Counts sixty frames to a second: 0.1 gives 6 turns, and less than half a frame gives
        // none.
        for (int frame = 0; frame < Maths::Round(seconds * 60); ++frame) Application::Turn();
    }
    static void PressBack() { host->OnBackKey(); }
    static PopupProbe* OpenProbe(const Action& closed = {}, bool overlap = true) {
        auto* probe = PopupScene::Open<PopupProbe>(PopupId::GoodsInfo, closed, overlap);
        // The host may return no popup, and then there is nothing to play and the caller gets
        // null.
        if (probe) probe->PlayOpenTween();
        return probe;
    }

    // A screen below the popups, for widgets.
    static SceneObject* MakeView() {
        SceneObject* view = SceneObject::Create("view");
        view->Add<WidgetRoot>();
        view->Add<Panel>();
        view->Add<Camera>()->isMain = true;
        return view;
    }

    // Taps a widget of what is open with a finger.
    static void Tap(const SceneObject* object, const Camera* camera) {
        // The camera must be the one that shows the object, otherwise the touch lands elsewhere.
        // Both events carry the same 7 and the same place, so they make one tap without a drag.
        const Vector2 place = camera->WorldToScreen(object->Position()).XY();
        Input::Post({InputEvent::TouchDown, 7, place});
        Input::Post({InputEvent::TouchUp, 7, place});
        Wait(0.1f);
    }

    // The action keeps a pointer to the test, so it must not be run after the test has ended. The
    // word is copied.
    Action Say(std::string word) {
        return [this, word] { said.push_back(word); };
    }
    PopupScene::ResultCallback Answer() {
        return [this](bool yes) { said.push_back(yes ? "yes" : "no"); };
    }

    // Of the probe, beside the game's content.
    static std::string MakeTemplate() {
        // The process number in the name keeps test programs that run side by side from
        // overwriting each other's template.
        const auto file = std::filesystem::temp_directory_path() / fmt::format("Probe{}.template", getpid());
        Files::Replace(file, R"({ "PopupProbe": { "isDim": true, "closesOnBackgroundClick": true }, "Panel": {} })");
        // The table names templates relative to the Popup folder and without extension. With
        // content in /game/content and the file /tmp/Probe12.template this gives
        // "../../../tmp/Probe12".
        return std::filesystem::relative(file, Content::Folder() / "Popup").replace_extension().string();
    }

    inline static const std::filesystem::path playerFolder =
        std::filesystem::temp_directory_path() / fmt::format("popup-test-{}", getpid());
    inline static PopupScene* host = nullptr;
    std::vector<std::string> said;
    // Has to end with a line break, because SetUp appends the probe's row to it. A derived fixture
    // can add rows before it calls SetUp.
    std::string popupTypes =
        "Id,Prefab,PreCreate\nNotify,PopupNotify,1\nNotifyCost,PopupNotifyCost,0\n"
        "NotifyReward,PopupNotifyReward,0\nGameExit,PopupGameExit,0\nConnecting,PopupConnecting,0\n"
        "Authority,PopupAuthority,0\nWishLampStart,PopupGameExit,0\nOption,PopupMissing,0\n"
        "Notification,PopupNotification,0\nNoticeList,PopupNoticeList,0\nNotifyNotice,PopupNotifyNotice,0\n";
};
