// How the popups look: the pictures in tests/ui/pictures were compared with the art's targets.
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "tables/Item.h"
#include "tests/ui/Fixture.h"
#include "ui/Dialogs.h"
#include "ui/Notices.h"
#include "ui/PopupNotification.h"
#include "ui/PopupNotify.h"
#include "ui/UIBaseTooltip.h"
#include "userdata/RewardInfo.h"

class PopupPicturesTest : public PopupTest {
protected:
    void SetUp() override {
        PopupTest::SetUp();
        // Replaces the texts that the base set-up may have loaded, so it comes after it. The
        // pictures depend on the built English table being there.
        Table::Locale.Load(Files::Read("build/content/Locale/en.csv").Text());
        MakeScenery();
    }
    // Waits a second so that the opening movement is over, then draws and compares with the
    // picture of the same name. Closing everything afterwards keeps one popup out of the next
    // one's picture.
    void ExpectLooks(const std::string& name) {
        Wait(1);
        ExpectLooksLike(Draw(name), "tests/ui/pictures/" + name + ".png");
        PopupScene::CloseAllPopups();
    }
};

TEST_F(PopupPicturesTest, Dialogs) {
    PopupScene::OpenNotify("NOTICES_NONE", "COMMON_NOTICE");
    ExpectLooks("Notify_One");
    PopupScene::OpenQuestion("QUIT_TEXT", "COMMON_NOTICE");
    ExpectLooks("Notify_Two");
    PopupScene::Open(PopupId::GameExit);
    ExpectLooks("GameExit");
    PopupScene::ShowConnecting(true);
    ExpectLooks("Connecting");
    PopupScene::Open<PopupAuthority>(PopupId::Authority)->Setup();
    ExpectLooks("Authority");
    PopupScene::ShowToast("The number has been copied", 5);
    ExpectLooks("Toast");
}

TEST_F(PopupPicturesTest, CostsAndRewards) {
    // Item 4 is the one that the cost and the reward below refer to; its atlas and icon come from
    // this table.
    Table::Item.Load("Id,Atlas,Icon\n1,Items,Gold\n4,Items,Diamond\n");
    PopupScene::Open<PopupNotifyCost>(PopupId::NotifyCost)->Setup(480, "QUIT_TEXT", 4, "COMMON_NOTICE", {});
    ExpectLooks("NotifyCost");
    // The reward is 25 pieces of item 4.
    PopupScene::Open<PopupNotifyReward>(PopupId::NotifyReward)
        ->Setup({DataGroupType::Item, 4, 25}, "QUIT_TEXT", "COMMON_NOTICE", {});
    ExpectLooks("NotifyReward");
}

TEST_F(PopupPicturesTest, Tooltip) {
    Camera* top = PopupScene::GetTopCamera();
    // The spot hangs below the top camera, so its position is relative to that camera and the
    // tooltip lands at the same place in each run.
    SceneObject* spot = SceneObject::Create("spot", top->GetObject());
    spot->SetLocalPosition({-200, -60, 0});
    auto* tooltip = PoolManager::SpawnAsset(AssetCategory::UI, "Tooltip", spot)->Get<UIBaseTooltip>();
    tooltip->SetupNameAndDesc(top, TooltipArrow::DownLeft, "Gold", "It buys turns, boosters and new clothes.", 1);
    PopupScene::ShowTooltip(tooltip);
    ExpectLooks("Tooltip");
}

TEST_F(PopupPicturesTest, Notices) {
    // Has to come before the notices are added, as it pictures the empty list.
    PopupScene::Open<PopupNoticeList>(PopupId::NoticeList)->ShowNotices();
    ExpectLooks("NoticeList_None");
    for (const char* title : {"A picnic by the lake this Sunday", "The garden rests tonight from two to four",
                              "New clothes have come in, and there is a pair of tiny boots for everybody who asks"}) {
        NotificationInfo& notice = ServerMessages::Notifications.emplace_back();
        // The end is the largest int, so these notices are still running at the moment set below.
        notice.startTime = 1'800'000'000, notice.endTime = INT_MAX;
        notice.showMoveButton = true;
        notice.texts.push_back({.languageCode = "en", .title = title});
        // Short, empty and overlong lines together let one picture cover each of these cases.
        notice.texts[0].lines = {
            "Dear friends,",
            "",
            "bring a blanket, a cup and something that tastes of summer.",
            "Whoever comes by boat may moor it at the willow. There will be music, a cake as high as a "
            "hedgehog on a hedgehog, and fireflies from nine o'clock on.",
            "",
            "Maple"};
    }
    // Gives the same moment at each call: 1'800'086'400 - 1'800'000'000 = 86'400 seconds, one day
    // after the notices start. What depends on the clock then looks alike in each run.
    const auto now = [] { return Clock::Moment(std::chrono::seconds(1'800'086'400)); };
    // Must be set before ShowNotices, which compares the notices' times with the present one.
    Clock::Follow(now);
    PopupScene::Open<PopupNoticeList>(PopupId::NoticeList)->ShowNotices();
    ExpectLooks("NoticeList");
    PopupScene::Open<PopupNotifyNotice>(PopupId::NotifyNotice)->ShowNotice(ServerMessages::Notifications[0]);
    ExpectLooks("NotifyNotice");
    PopupScene::Open<PopupNotification>(PopupId::Notification)->SetupLocale("NOTICES_TITLE", "INTRO_1");
    ExpectLooks("Notification");
    // The clock is shared by the whole process, so it is given back for the tests that follow.
    Clock::Follow({});
}
