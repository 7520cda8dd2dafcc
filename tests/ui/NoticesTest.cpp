/*
 * Checks which server notices the list popup offers, when a single notice popup stays open, and
 * how texts are laid out in table rows. A test first fills ServerMessages::Notifications or the
 * text tables, then opens a popup through PopupScene and reads back the labels of its active rows.
 * Closed popups are opened again and looked at through the old pointer, so the tests rely on an
 * instance being kept after it closes.
 */
#include "ui/Notices.h"
#include "engine/widgets/Label.h"
#include "rules/events/NoticeSeenTracker.h"
#include "tables/Const.h"
#include "tests/ui/Fixture.h"
#include "ui/PopupNotification.h"
#include "util/TimeStamp.h"

using testing::ElementsAre;
using testing::IsEmpty;

class NoticesTest : public PopupTest {
protected:
    void SetUp() override {
        PopupTest::SetUp();
        // The quoted value keeps its line breaks, so TEXT is one entry of three lines, the middle
        // one empty.
        Table::Locale.Load("AliasID,Value\nTITLE,A picnic\nTEXT,\"Come along.\n\nBring a friend.\"\n");
        NoticeSeenTracker::Init();
    }
    // The times are offsets in seconds from the server's present time: -60 and 60 make a notice
    // that has run for a minute and has one left. Use the returned reference before the next Add,
    // because emplace_back may move the elements.
    NotificationInfo& Add(int id, int startsIn, int endsIn, std::string_view language = "en") const {
        NotificationInfo& notice = ServerMessages::Notifications.emplace_back();
        notice.id = id;
        notice.startTime = TimeStamp::GetServerNow() + startsIn;
        notice.endTime = TimeStamp::GetServerNow() + endsIn;
        notice.texts.push_back({.noticeId = id,
                                .languageCode = std::string(language),
                                .text = "one\ntwo",
                                .updateTime = 7,
                                .title = "Notice " + std::to_string(id),
                                .lines = {"one", "two"}});
        return notice;
    }
    // The texts of the rows that are shown.
    static std::vector<std::string> Lines(const BasePopup* popup) {
        std::vector<std::string> lines;
        auto* table = popup->GetObject()->GetBelow<ReuseScrollListTable>();
        // A row with an empty label adds "" to the result, so blank rows count in the comparisons
        // below.
        for (const auto& row : table->GetActiveRows()) lines.push_back(row->GetObject()->GetBelow<Label>()->Text());
        return lines;
    }
};

TEST_F(NoticesTest, ListsWhatRunsInThisLanguage) {
    auto* list = PopupScene::Open<PopupNoticeList>(PopupId::NoticeList);
    ASSERT_TRUE(list);
    list->ShowNotices();
    EXPECT_TRUE(list->GetObject()->FindBelow("objNone"));
    EXPECT_THAT(Lines(list), IsEmpty());
    list->OnClose();

    Add(1, -60, 60);
    Add(2, 0, 60); // Begins in this very second.
    Add(3, -60, 0);
    Add(4, -60, 60, "ko");
    Add(5, -60, 60);
    // The returned pointer is not needed: the closed instance is used again, so `list` shows the
    // new rows.
    PopupScene::Open<PopupNoticeList>(PopupId::NoticeList)->ShowNotices();
    EXPECT_FALSE(list->GetObject()->FindBelow("objNone"));
    // 2 starts and 3 ends in the present second, and both are left out, so a notice must have
    // started before now and end after it. 4 has only a Korean text. The others keep the order in
    // which they were added.
    EXPECT_THAT(Lines(list), ElementsAre("Notice 1", "Notice 5"));

    list->GetObject()->GetBelow<PopupNoticeUnit>()->CallMethod("OnClicked_Unit");
    auto* notice = PopupScene::GetOpenPopup<PopupNotifyNotice>(PopupId::NotifyNotice);
    ASSERT_TRUE(notice);
    EXPECT_THAT(Lines(notice), ElementsAre("", "one", "two"));
}

TEST_F(NoticesTest, ShowsANoticeUntilItIsHiddenForToday) {
    // ShowNotice closes the popup itself when the notice can't be shown. The pointer stays usable
    // for IsOpen, and the callback leaves one "closed" in `said`.
    const auto open = [&](const NotificationInfo& notice) {
        auto* popup = PopupScene::Open<PopupNotifyNotice>(PopupId::NotifyNotice, Say("closed"));
        popup->ShowNotice(notice);
        return popup;
    };
    // This one starts in a minute, and the next has no text in the language in use.
    EXPECT_FALSE(open(Add(1, 60, 120))->IsOpen());
    EXPECT_FALSE(open(Add(2, -60, 60, "ko"))->IsOpen());
    EXPECT_THAT(std::exchange(said, {}), ElementsAre("closed", "closed"));

    // A copy, so the changes below reach the popup only through `open` and leave the entry in
    // Notifications as it was.
    NotificationInfo picnic = Add(3, 0, 60);
    // With isLocale set, title and text are keys of the Locale table. The rows then come from the
    // table's text, not from the stored lines "one" and "two".
    picnic.texts[0].isLocale = true;
    picnic.texts[0].title = "TITLE", picnic.texts[0].text = "TEXT";
    auto* popup = open(picnic);
    EXPECT_THAT(Lines(popup), ElementsAre("", "Come along.", "", "Bring a friend."));
    EXPECT_FALSE(popup->GetObject()->FindBelow("objMoveBtn"));
    EXPECT_FALSE(popup->GetObject()->FindBelow("objActive"));
    // Besides closing the popup, this sets the mark that objActive shows at later openings.
    // ShowNotice still opens a marked notice when asked to.
    popup->CallMethod("OnClicked_DontShowToday");
    EXPECT_FALSE(popup->IsOpen());

    picnic.comesOnce = true;
    open(picnic);
    EXPECT_FALSE(popup->GetObject()->FindBelow("objCheckBox"));
    popup->OnClose();
    picnic.comesOnce = false;

    picnic.showMoveButton = true;
    open(picnic);
    EXPECT_TRUE(popup->GetObject()->FindBelow("objActive"));
    EXPECT_TRUE(popup->GetObject()->FindBelow("objMoveBtn"));
    // The text alone took four rows, as checked above; the move button brings three more.
    EXPECT_EQ(Lines(popup).size(), 7u) << "with room below the text";
    popup->OnClose();
    // The mark belongs to the text's updateTime. It was set at 7, so a text of time 8 counts as
    // not yet hidden.
    picnic.texts[0].updateTime = 8;
    open(picnic);
    EXPECT_FALSE(popup->GetObject()->FindBelow("objActive")) << "its text is new";
}

TEST_F(NoticesTest, ShowsLongTexts) {
    auto* popup = PopupScene::Open<PopupNotification>(PopupId::Notification);
    auto* list = popup->GetObject()->FindBelow("list")->Get<Widget>();
    const int width = list->Width();
    // The rows below the list take up the new width only through RefreshBelow, so it has to follow
    // SetWidth.
    const auto widen = [&](int by) {
        list->SetWidth(width + by);
        Widgets::RefreshBelow(*list->GetObject());
    };
    widen(100);
    popup->SetupLocale("TITLE", "TEXT");
    EXPECT_THAT(Lines(popup), ElementsAre("", "Come along.", "", "Bring a friend."));
    const auto& rows = popup->GetObject()->GetBelow<ReuseScrollListTable>()->GetActiveRows();
    const auto place = [&](int i) { return rows[size_t(i)]->GetObject()->LocalPosition().y; };
    // Row 2 is the empty one. Of the step from one row to the next, 14 stays the same and only the
    // rest is halved: a step of 54 after a full line would give (54 - 14) / 2 + 14 = 34 after the
    // empty one.
    EXPECT_NEAR(place(2) - place(3), (place(1) - place(2) - 14) / 2 + 14, 1) << "an empty line is half as high";
    popup->OnClose();

    // Without a single space there is no word boundary to break at, and the text must still stay
    // within the list's width.
    const std::string rules(200, 'x');
    Table::Const.Load("ID,Value\nRules," + rules + "\n");
    widen(0);
    PopupScene::Open<PopupNotification>(PopupId::Notification)->SetupConst("TITLE", "Rules");
    EXPECT_THAT(Lines(popup), ElementsAre("", rules));
    const Vector2 printed = rows[1]->GetObject()->GetBelow<Label>()->PrintedSize();
    EXPECT_GE(rows[1]->GetWidget()->Height(), printed.y) << "the line has more room than that of the text before";
    EXPECT_LE(printed.x, width) << "its row was in a wider list before";
}
