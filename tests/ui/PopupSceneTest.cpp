/*
 * Pins down how PopupScene opens, stacks, shows and closes popups, together with their cameras,
 * dims, callbacks, toasts and the money bar. Most tests open a PopupProbe, whose static switches
 * make it close itself, end late or find nothing to show, or one of the PopupNotify dialogs.
 * Callbacks built with Say and Answer write into `said` and the probe's clean-up writes into
 * `told`, so the number and order of calls are checked by comparing lists. Where a test goes
 * through several rounds, std::exchange empties the list between them.
 */
#include "engine/base/Clock.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"
#include "tests/ui/Fixture.h"
#include "tests/UsedMemory.h"
#include "ui/PopupNotify.h"
#include "ui/UIBaseToastMessage.h"
#include "ui/UIMoney.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Stands for both title and text where a test does not look at what the dialog says.
constexpr const char* Words = "COMMON_NOTICE";

// Notes the scale, with that of its parents included, at the very moment OnShown runs. A test can
// then see whether a popup already had a size when its parts were told that they are shown.
struct SizeWhenShown : Component {
    float size = 0;
    void OnShown() override { size = GetObject()->Scale().x; }
    DESCRIBE_HERE(SizeWhenShown, Component)
};
}

TEST_F(PopupTest, OpensEachPopupBeforeItsOwnCameraAndKeepsItForTheNextTime) {
    PopupNotify* first = PopupScene::OpenNotify(Words, Words);
    PopupNotify* second = PopupScene::OpenQuestion(Words, Words);
    ASSERT_TRUE(first && second);
    EXPECT_NE(first, second);
    EXPECT_NE(first->GetParentCamera(), second->GetParentCamera());
    EXPECT_LT(first->GetParentCamera()->depth, second->GetParentCamera()->depth);
    // Open refuses a kind that is already open, while OpenNotify and OpenQuestion above put a
    // second dialog over the first.
    EXPECT_EQ(PopupScene::Open(PopupId::Notify), nullptr) << "without overlap";

    PressBack();
    EXPECT_FALSE(second->IsOpen());
    EXPECT_TRUE(first->IsOpen());

    // The first free camera may lie below those of popups that are open.
    PopupNotify* third = PopupScene::OpenNotify(Words, Words);
    EXPECT_EQ(third, second) << "parked instances are used again";
    first->OnClose();
    PopupNotify* fourth = PopupScene::OpenNotify(Words, Words);
    EXPECT_EQ(fourth, first);
    // The fourth dialog takes over the parked first instance, whose camera lay below the third's.
    // It must still end up in front, so depth can't depend on the camera alone.
    EXPECT_GT(fourth->GetParentCamera()->depth, third->GetParentCamera()->depth);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 2);

    // Lessons lift what they ask above themselves, and it stays there until it closes.
    const float aboveLessons = PopupScene::GetTopCamera()->depth + 11;
    // Opening another popup must not put this depth back, or the question would sink below the
    // lesson that asks it.
    third->GetParentCamera()->depth = aboveLessons;
    PopupScene::OpenNotify(Words, Words);
    EXPECT_EQ(third->GetParentCamera()->depth, aboveLessons);
    third->OnClose();
    // The raised depth ends with its popup. If the next one were stacked on top of it, new popups
    // would lie above the top camera.
    EXPECT_LT(PopupScene::OpenNotify(Words, Words)->GetParentCamera()->depth, PopupScene::GetTopCamera()->depth);
}

TEST_F(PopupTest, ShowsItsStateBeforeItIsSeenAndAfterEachChange) {
    // The clock stands still, so passing time can't add to the shows that are counted here.
    Clock::Follow([] { return Clock::Moment(std::chrono::seconds(1'800'000'000)); });
    Wait(0.1f);
    for (int opening = 0; opening < 2; ++opening) {
        PopupProbe::shows = 0;
        PopupProbe* popup = OpenProbe();
        EXPECT_EQ(PopupProbe::shows, 1);
        Wait(0.1f);
        EXPECT_EQ(PopupProbe::shows, 1);
        // Sets 1 in the first round and 2 in the second, so the second round is a real change too
        // and not the same value again.
        UserData::SetSkinPart(opening + 1);
        Wait(0.1f);
        EXPECT_EQ(PopupProbe::shows, 2);
        popup->OnClose();
    }
    // A probe with nothing to show is closed by the time it is returned, and its callback has run
    // once.
    PopupProbe::hasNothing = true;
    EXPECT_FALSE(OpenProbe(Say("closed"))->IsOpen());
    EXPECT_THAT(said, ElementsAre("closed"));
    Clock::Follow({});
}

// The scale starts near 0, reaches 1.15 after 0.15 s and is back at 1 after 0.25 s. The tween
// counts as playing until its end, which is past at 0.3 s.
TEST_F(PopupTest, SwellsOpenAndRests) {
    PopupNotify* popup = PopupScene::OpenNotify(Words, Words);
    const auto scale = [&] { return popup->GetObject()->LocalScale().x; };
    EXPECT_LT(scale(), 0.02f);
    EXPECT_TRUE(popup->IsOpenTweenPlaying());
    Wait(0.15f);
    EXPECT_NEAR(scale(), 1.15f, 0.001f);
    Wait(0.1f);
    EXPECT_NEAR(scale(), 1, 0.001f);
    Wait(0.05f);
    EXPECT_FALSE(popup->IsOpenTweenPlaying());
}

TEST_F(PopupTest, FillsHigherScreens) {
    // The scale is the height divided by 720, but at most 1.2: 810 / 720 = 1.125, while 960 / 720
    // = 1.33 is cut to 1.2.
    for (const auto& [height, scale] : {std::pair(720, 1.0f), {810, 1.125f}, {960, 1.2f}, {2000, 1.2f}}) {
        Screen::Resize(1280, height);
        PopupNotify* popup = PopupScene::OpenNotify(Words, Words);
        Wait(0.3f);
        // Dividing by the camera's scale leaves only what the popup itself adds. The wait before
        // it lets the opening tween come to rest, which would otherwise change the result.
        EXPECT_NEAR(popup->GetObject()->Scale().x / popup->GetParentCamera()->GetObject()->Scale().x, scale, 0.001f)
            << height;
        PopupScene::CloseAllPopups();
    }
}

TEST_F(PopupTest, OpensNothingWhereItCant) {
    EXPECT_EQ(PopupScene::Open(PopupId::Option), nullptr) << "its template is missing";
    EXPECT_EQ(PopupScene::Open(PopupId::Profile), nullptr) << "it has none";
    // Fifty popups may be open at once. The probes stay open, so the next attempts meet a full
    // stage.
    for (int i = 0; i < 50; ++i) ASSERT_TRUE(OpenProbe()) << i;
    EXPECT_EQ(OpenProbe(), nullptr) << "the 51st";
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 50);

    // Code that waits for the end of a popup goes on all the same.
    PopupScene::OpenOrGoOn<PopupProbe>(PopupId::GoodsInfo, Say("went on"), true);
    PopupScene::CloseAllPopups();
    // The popup of this kind is a PopupProbe, not a PopupNotify. The caller would get no pointer
    // to fill it with, so it must not stay open, and the callback runs at once.
    PopupScene::OpenOrGoOn<PopupNotify>(PopupId::GoodsInfo, Say("other class"));
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0) << "nobody could fill it";
    // This one opens normally, so its callback waits for OnClose.
    PopupScene::OpenOrGoOn<PopupProbe>(PopupId::GoodsInfo, Say("closed"))->OnClose();
    EXPECT_THAT(said, ElementsAre("went on", "other class", "closed"));
}

// However a popup goes, it cleans up once. Only its own close step calls back.
TEST_F(PopupTest, CleansUpOnceOnEveryWay) {
    // Each entry is one way to end a popup; isTold says whether the callback given at opening
    // should run.
    const struct {
        const char* way;
        std::function<void(PopupProbe*)> close;
        bool isTold;
    } ways[] = {
        {"twice in one frame", [](PopupProbe* p) { p->OnClose(), PressBack(), p->OnClose(); }, true},
        {"without callback", [](PopupProbe* p) { p->CloseWithoutCallback(); }, false},
        {"hidden by the host", [](PopupProbe*) { PopupScene::ClosePopup(PopupId::GoodsInfo); }, false},
        {"as the top popup", [](PopupProbe*) { PopupScene::ClosePopup(PopupId::None); }, false},
        {"with all others", [](PopupProbe*) { PopupScene::CloseAllPopups(); }, false},
        {"taken away", [](PopupProbe* p) { PopupScene::OnPopupClosed(p); }, false},
        {"destroyed", [](PopupProbe* p) { DestroyNow(p->GetObject()); }, false},
    };
    for (const auto& way : ways) {
        PopupProbe* probe = OpenProbe(Say("closed"));
        Wait(0.3f);
        // Fetched while the popup is open, because the camera is checked after the popup has gone.
        Camera* camera = probe->GetParentCamera();
        ASSERT_EQ(probe->GetObject()->ChildCount(), 2) << "dim and background";
        way.close(probe);
        EXPECT_THAT(std::exchange(PopupProbe::told, {}), ElementsAre("clean")) << way.way;
        EXPECT_EQ(std::exchange(said, {}).size(), size_t(way.isTold)) << way.way;
        // The probe no longer exists here, so the checks below can't touch it. The break also ends
        // the loop, so "destroyed" has to remain the last entry.
        if (way.way == std::string("destroyed")) break;
        EXPECT_EQ(probe->GetObject()->ChildCount(), 0) << way.way;
        EXPECT_FALSE(camera->GetObject()->IsActiveSelf()) << way.way;
        EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0) << way.way;
    }
}

TEST_F(PopupTest, LateAndEarlyEndsHarmNoOtherPopup) {
    // The probe now keeps the last step of its closing in `finish` instead of running it, and the
    // test decides when it comes.
    PopupProbe::finishesLate = true;
    PopupProbe* probe = OpenProbe(Say("first"));
    probe->OnClose();
    PopupScene::CloseAllPopups(); // While its end is still under way.
    // Copied before the reopening, since the same instance is used again and may get a new
    // `finish`.
    const Action late = probe->finish;
    ASSERT_EQ(OpenProbe(Say("second")), probe);
    // The end of the first opening arrives during the second. It must neither close the popup nor
    // call either callback.
    late();
    EXPECT_TRUE(probe->IsOpen());
    EXPECT_THAT(said, IsEmpty());

    // One that finds nothing to show closes itself when it opens, and may be set up all the same.
    PopupScene::CloseAllPopups();
    PopupProbe::finishesLate = false, PopupProbe::closesItself = true;
    // The pointer is returned although the popup has already closed, so code that goes on to set
    // it up does not meet a null.
    EXPECT_EQ(OpenProbe(Say("nothing to show")), probe);
    EXPECT_THAT(said, ElementsAre("nothing to show"));
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0);
    // At scale 0 nothing of it can be seen, even if the caller still plays the opening.
    EXPECT_EQ(probe->GetObject()->LocalScale().x, 0);
}

TEST_F(PopupTest, ItsEndMayOpenTheSameKindAnew) {
    // Opens a popup of the same kind in the middle of CloseAllPopups. The new one must survive
    // that call and keep its own dim and background.
    PopupProbe::whenCleaned = [this] { OpenProbe(Say("second")); };
    OpenProbe(Say("first"));
    PopupScene::CloseAllPopups();
    PopupProbe* second = PopupScene::GetOpenPopup<PopupProbe>(PopupId::GoodsInfo);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->GetObject()->ChildCount(), 2) << "with its dim";
    second->OnClose();
    // "first" is missing because CloseAllPopups runs no callback of this kind.
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("second"));

    // The opener of one that has closed itself must not fill the next one's.
    PopupProbe::closesItself = true;
    // Runs as the callback of a popup that closes itself while opening. The switch is turned off
    // first, or the new popup would close itself as well.
    const Action openAnother = [this] {
        PopupProbe::closesItself = false;
        OpenProbe(Say("another"));
    };
    // The instance now belongs to the popup opened by the callback. Returning it would let this
    // caller overwrite what the other one shows, so the result is null while one popup is open.
    EXPECT_EQ(PopupScene::Open(PopupId::GoodsInfo, openAnother), nullptr);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 1);
}

// Open only prepares a popup; PlayOpenTween makes it visible. When that call never comes, the
// popup is closed shortly after and its callback runs, so waiting code is not stuck.
TEST_F(PopupTest, OneThatNeverShowsIsClosedAgain) {
    PopupScene::Open(PopupId::GoodsInfo, Say("went on")); // Its set-up fails.
    Wait(0.1f);
    EXPECT_THAT(said, ElementsAre("went on"));
    EXPECT_FALSE(PopupScene::IsActive(PopupId::GoodsInfo));
}

TEST_F(PopupTest, HasItsFullSizeWhileItIsFilled) {
    auto* probe = PopupScene::Open<PopupProbe>(PopupId::GoodsInfo);
    // Layout done while filling needs real sizes, so the scale is 1 and the disabled camera hides
    // the popup instead.
    EXPECT_EQ(probe->GetObject()->LocalScale().x, 1);
    EXPECT_FALSE(probe->GetParentCamera()->IsEnabled()) << "nobody sees it yet";
    probe->PlayOpenTween();
    EXPECT_TRUE(probe->GetParentCamera()->IsEnabled());

    // The part hangs below the probe, and OpenProbe uses the same instance again, so OnShown
    // reaches the part at the second opening. A size of 0 there would mean that lists measure
    // themselves in a popup without extent.
    auto* part = SceneObject::Create("part", probe->GetObject())->Add<SizeWhenShown>();
    probe->OnClose();
    OpenProbe();
    EXPECT_GT(part->size, 0) << "lists find their beginning";
}

TEST_F(PopupTest, MessagesAnswerOnceAndInOrder) {
    // A null handler stands for the back key. A named one is called twice, and the lists compared
    // below show that the second call has no effect.
    const auto answer = [&](const char* handler) {
        PopupNotify* popup = PopupScene::GetOpenPopup<PopupNotify>(PopupId::Notify);
        ASSERT_TRUE(popup);
        if (!handler) return PressBack();
        popup->CallMethod(handler);
        popup->CallMethod(handler); // A second tap in the same frame.
    };
    PopupScene::OpenQuestion(Words, Words, Say("confirmed"), Say("closed"));
    answer("OnClicked_Confirm");
    // The close callback runs before the confirm callback, so the dialog is already free when the
    // confirmed action starts.
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("closed", "confirmed"));
    PopupScene::OpenQuestion(Words, Words, Say("confirmed"), Say("closed"));
    answer("OnClicked_Closed");
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("closed"));

    // The same action given for both ends runs once, not twice.
    const Action both = Say("both");
    PopupScene::OpenQuestion(Words, Words, both, both);
    answer("OnClicked_Confirm");
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("both"));

    // The cast gives all three elements one type; a bare nullptr would keep the compiler from
    // deducing the list.
    for (const char* handler : {"OnClicked_Confirm", "OnClicked_Closed", static_cast<const char*>(nullptr)}) {
        PopupScene::OpenNotifyResult(Words, Answer());
        answer(handler);
        PopupScene::OpenNotifyTwoButtonsResult("COMMON_OK", "COMMON_CANCEL", Words, Words, Answer());
        answer(handler);
    }
    // Two dialogs for each of the three ways make six answers. Only the confirm button says yes;
    // the close button and the back key both say no.
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("yes", "yes", "no", "no", "no", "no"));

    PopupScene::OpenNotifyResult(Words, Answer());
    PopupScene::CloseAllPopups();
    // Unlike plain callbacks, an asked result is still delivered when everything is closed,
    // because the asker waits for a yes or no.
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("no"));

    // The close callback asks the next question in the same dialog.
    PopupScene::OpenQuestion(Words, Words, Say("first"), [this] { PopupScene::OpenNotifyResult(Words, Answer()); });
    // Called only once, not through `answer`: a second call would reach the new question that has
    // taken over the dialog and confirm it.
    PopupScene::GetOpenPopup<PopupNotify>(PopupId::Notify)->CallMethod("OnClicked_Confirm");
    EXPECT_THAT(said, ElementsAre("first"));
    // The new question has stayed open and unanswered until now; the back key answers it with no.
    answer(nullptr);
    EXPECT_THAT(said, ElementsAre("first", "no"));
}

TEST_F(PopupTest, MessagesAnswerAtOnceWithoutAHost) {
    // Without a host no dialog can open, so each call answers at once. A question counts as
    // confirmed and skips its close callback, a plain message counts as closed, and an asked
    // result is no.
    SceneLoadingManager::isPopupSceneLoaded = false;
    const Action both = Say("both");
    PopupScene::OpenQuestion(Words, Words, Say("confirmed"), Say("closed"));
    PopupScene::OpenQuestion(Words, Words, both, both);
    PopupScene::OpenNotify(Words, Words, {}, Say("closed"));
    PopupScene::OpenNotifyResult(Words, Answer());
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("confirmed", "both", "closed", "no"));

    Table::PopupNotice.Load("Id,Titlelocale,DescLocale,ViewCancel\n5,T,D,1\n");
    // Only notice 5 is in the table. For an unknown id the callback is not run at all, as the
    // empty `said` at the end shows.
    EXPECT_EQ(PopupScene::OpenNotice(4, Say("no such notice")), nullptr);
    SceneLoadingManager::isPopupSceneLoaded = true;
    // ViewCancel is 1 for this row, which leaves the cancel button as the only one.
    PopupNotify* notice = PopupScene::OpenNotice(5);
    ASSERT_TRUE(notice);
    EXPECT_TRUE(notice->GetObject()->FindBelow("buttonCancel"));
    EXPECT_FALSE(notice->GetObject()->FindBelow("buttonConfirm"));
    EXPECT_THAT(said, IsEmpty());
}

TEST_F(PopupTest, NobodyAgreesToAQuestionThatCantOpen) {
    // The host is there but all fifty places are taken. In contrast to the case without a host, a
    // question now ends as closed, and a confirm callback alone is not run at all.
    for (int i = 0; i < 50; ++i) OpenProbe();
    PopupScene::OpenQuestion(Words, Words, Say("confirmed"), Say("closed"));
    PopupScene::OpenNotifyTwoButtons("COMMON_OK", "COMMON_CANCEL", Words, Words, Say("confirmed"));
    PopupScene::OpenNotifyResult(Words, Answer());
    EXPECT_THAT(said, ElementsAre("closed", "no"));
}

TEST_F(PopupTest, MessagesPassATutorialAndOthersDont) {
    // While a lesson plays, the probe is refused but the message opens.
    Lessons::isPlaying = true;
    EXPECT_EQ(OpenProbe(), nullptr);
    ASSERT_TRUE(PopupScene::OpenNotify(Words, Words)) << "also when another tutorial follows at once";
    Lessons::isPlaying = false;
    OpenProbe();
    // With false, the message stays open and the probe is closed.
    PopupScene::CloseAllPopups(false);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Notify));
    EXPECT_FALSE(PopupScene::IsActive(PopupId::GoodsInfo));
}

TEST_F(PopupTest, TheTopPopupGetsBackKeyAndBackgroundTaps) {
    // The result tells whether the key was used up: false with no popup open, true as soon as one
    // is, even while the key is locked and nothing closes.
    EXPECT_FALSE(host->OnBackKey());
    PopupProbe* probe = OpenProbe();
    host->isBackKeyLocked = true;
    EXPECT_TRUE(host->OnBackKey());
    EXPECT_TRUE(probe->IsOpen());
    host->isBackKeyLocked = false;
    Wait(0.3f);

    PopupNotify* above = PopupScene::OpenNotify(Words, Words);
    Wait(0.3f);
    const Vector2 corner{30, 30};
    // Presses and releases at one point outside the dialogs, then waits until the input has been
    // handled.
    const auto tapCorner = [&] {
        Input::Post({InputEvent::TouchDown, 7, corner});
        Input::Post({InputEvent::TouchUp, 7, corner});
        Wait(0.1f);
    };
    tapCorner();
    EXPECT_TRUE(above->IsOpen()) << "it does not close by its background";
    // Closes the upper popup by its button, after which the same tap in the corner reaches the
    // probe below and closes it.
    Tap(above->GetObject()->FindBelow("buttonConfirm"), above->GetParentCamera());
    EXPECT_FALSE(above->IsOpen());
    tapCorner();
    EXPECT_FALSE(probe->IsOpen());
}

TEST_F(PopupTest, DimsTheScreenBeyondItsEdges) {
    PopupProbe* probe = OpenProbe();
    Wait(0.3f);
    const SpriteWidget* dim = probe->GetObject()->FindBelow("dim")->Get<SpriteWidget>();
    EXPECT_NEAR(dim->Alpha(), 0.7f, 0.001f);
    // The dim reaches past each edge by 15 percent of the screen: 0.15 * 1280 = 192 and 0.15 * 720
    // = 108, giving 1664 by 936.
    EXPECT_EQ(dim->Width(), 1280 + 2 * 192);
    EXPECT_EQ(dim->Height(), 720 + 2 * 108);
    probe->OnClose();

    // Set on the closed instance, which the next OpenProbe uses again. Without the tween the dim
    // is black at 0.7 from the start; with it, the dim begins in another colour.
    probe->isDimTween = false;
    OpenProbe();
    EXPECT_EQ(probe->GetObject()->FindBelow("dim")->Get<SpriteWidget>()->GetColor(), Color::Black.WithAlpha(0.7f));
    probe->OnClose();
    probe->isDimTween = true;
    OpenProbe();
    EXPECT_NE(probe->GetObject()->FindBelow("dim")->Get<SpriteWidget>()->GetColor().WithAlpha(1), Color::Black);
    probe->OnClose();

    const SceneObject* shared = host->spriteSharedDim->GetObject();
    // The popup now uses the one dim that belongs to the host, which has to stay as long as any
    // open popup needs it.
    probe->isSharedDim = true;
    OpenProbe();
    EXPECT_TRUE(shared->IsActive());
    PopupProbe* above = OpenProbe();
    above->isSharedDim = true;
    above->OnClose();
    EXPECT_TRUE(shared->IsActive()) << "the lower popup still needs it";
    probe->OnClose();
    EXPECT_FALSE(shared->IsActive());
    // With dimNoRelease the shared dim stays on even after the popup has closed.
    probe->dimNoRelease = true;
    OpenProbe()->OnClose();
    EXPECT_TRUE(shared->IsActive());
}

TEST_F(PopupTest, ShowsTheMoneyThatTheTopPopupAsksFor) {
    const SceneObject* bar = PopupScene::GetMoneyBar()->GetObject();
    // Remembers where the bar hangs by default, to compare with after a popup has borrowed it.
    const SceneObject* place = bar->Parent()->Parent();
    PopupProbe* probe = OpenProbe();
    PopupScene::SetMoneyBarActive(false);
    PopupProbe* above = OpenProbe();
    EXPECT_FALSE(bar->IsActiveSelf()) << "without a wish it stays as it is";
    PopupScene::ShowMoneyGoods(GoodsType::Gold);
    EXPECT_TRUE(bar->IsActiveSelf());
    // Only now does the popup have a wish of its own. It takes effect with the refresh, not with
    // the assignment.
    above->startMoneyActive = false;
    PopupScene::RefreshMoneyBar();
    EXPECT_FALSE(bar->IsActiveSelf());

    // A popup may take it before its own camera. Once another is on top, the bar stands at its place again.
    PopupScene::ShowMoneyBar(true, above->GetParentCamera());
    EXPECT_EQ(bar->Parent()->Parent(), above->GetParentCamera()->GetObject());
    above->OnClose();
    EXPECT_EQ(bar->Parent()->Parent(), place);
    EXPECT_TRUE(probe->IsOpen());
}

TEST_F(PopupTest, ShowsAToastForItsTime) {
    const auto shown = [&] { return host->GetObject()->GetBelow<UIBaseToastMessage>(); };
    PopupScene::ShowToast("first", 2);
    Wait(1);
    PopupScene::ShowToast("second", 2);
    // The second toast came at 1 s and is checked 2.28 s later, still there, and gone 0.1 s after
    // that. Its time counts from its own start, and the end of the first must not take it away
    // early.
    Wait(2.28f);
    ASSERT_TRUE(shown());
    EXPECT_EQ(shown()->GetObject()->GetBelow<Label>()->Text(), "second");
    Wait(0.1f);
    EXPECT_FALSE(shown());

    // The keys are compared by address, so the order of the rounds is not fixed and none may build
    // on the one before.
    for (const auto& [way, go] :
         std::map<const char*, Action>{{"the back key", &PressBack},
                                       {"a popup", [] { OpenProbe(); }},
                                       {"another screen", [] { PopupHost::Get()->CloseAll(); }}}) {
        PopupScene::ShowToast("third", 2);
        go();
        EXPECT_FALSE(shown()) << way;
    }
}

TEST_F(PopupTest, LeavesNothingBehind) {
    const auto openAndCloseAll = [&] {
        for (const auto& [kind, row] : Table::PopupType.GetRows()) {
            // The template of this kind is missing, so it could not open.
            if (kind == PopupId::Option) continue;
            BasePopup* popup = PopupScene::Open(kind);
            ASSERT_TRUE(popup) << EnumText(kind);
            popup->PlayOpenTween();
            Application::Turn();
            popup->OnClose();
            PopupScene::ShowToast("toast", 1);
            PopupScene::ReleaseToast();
        }
    };
    // Waits first, so that objects whose removal is put off are gone before they are counted. The
    // numbers cover components, cameras, and what hangs below the host and the pool.
    const auto count = [] {
        Wait(0.1f);
        return std::tuple(FindComponents(Component::StaticType()).size(), Camera::All().size(),
                          host->GetObject()->GetAllBelow<Component>(true).size(),
                          PoolManager::GetInstance().GetObject()->GetAllBelow<Component>(true).size());
    };
    // The first pass creates the instances that are kept for later use. Counting before it would
    // take them for leaks.
    openAndCloseAll();
    const auto before = count();
    const size_t memory = UsedMemory();
    for (int i = 0; i < 1000; ++i) openAndCloseAll();
    EXPECT_EQ(count(), before);
    // Spread over 1000 passes, 100'000 leaves about 100 for each, so even a small object lost in
    // each pass would show.
    EXPECT_LT(UsedMemory(), memory + 100'000);
}
