/*
 * Hands hand-made protocol records to ServerMessages and marks notices in NoticeSeenTracker, then
 * checks what the player gets to see. No connection is needed, and time is moved by pushing the
 * fixture's `now`.
 */
#include "protocol/PMessageDataChange.pb.h"
#include "protocol/PNotification.pb.h"
#include "rules/events/NoticeSeenTracker.h"
#include "rules/events/ServerMessages.h"
#include "rules/log/EventLog.h"
#include "tests/rules/Fixture.h"
#include "util/Language.h"

using namespace std::chrono_literals;
using MessagesTest = PlayerTest;

TEST_F(MessagesTest, EachMessageIsShownAndConfirmedOnce) {
    PMMessageDataChange message;
    message.set_id(7);
    auto& text = *message.add_texts();
    text.set_language("ko");
    text.set_title("Gift");
    auto& change = *message.add_changes();
    change.set_value("22");
    change.set_amount(3);
    ServerMessages::SetMessages({message});

    // Taking a message uses up its showing, so the second take below finds none, yet it can still
    // be confirmed.
    MessageInfo* shown = ServerMessages::TakeNextUnshownMessage();
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->GetTextByLanguage(LanguageType::Korean)->title, "Gift");
    EXPECT_FALSE(shown->GetTextByLanguage(LanguageType::French));
    EXPECT_EQ(shown->changes.front().count, 3);
    EXPECT_FALSE(ServerMessages::TakeNextUnshownMessage());
    // The repeated confirmation is refused and must not add a second sync event.
    EXPECT_TRUE(ServerMessages::ConfirmMessage(7));
    EXPECT_FALSE(ServerMessages::ConfirmMessage(7));
    EXPECT_EQ(UserData::GetSyncEventRows().size(), 1u);
}

TEST_F(MessagesTest, ANoticeRunsUpToItsEnd) {
    PMNotification notice;
    notice.set_starttime(TimeStamp::GetServerNow());
    notice.set_endtime(TimeStamp::GetServerNow() + 10);
    auto& text = *notice.add_texts();
    text.set_language("en");
    text.set_text("one\n\ntwo");
    ServerMessages::SetNotifications({notice});
    // The empty line between the two breaks counts as a line: "one", "", "two".
    EXPECT_EQ(ServerMessages::Notifications.front().GetNoticeTextByLanguage(LanguageType::English)->lines.size(), 3u);
    EXPECT_TRUE(ServerMessages::HasRunningNotice());
    // Now is exactly the end time, which no longer belongs to the notice's run.
    now += 10s;
    EXPECT_FALSE(ServerMessages::HasRunningNotice());
}

TEST_F(MessagesTest, AHiddenNoticeComesBackTomorrowOrWhenItsTextIsNew) {
    constexpr int64_t updated = 1'000;
    NoticeSeenTracker::Init();
    // This is 23:00 UTC, so the mark holds for one hour: the calendar day decides, not 24 hours.
    now += 23h;
    NoticeSeenTracker::SetNoticeChecked(7, TimeStamp::GetServerNow(), updated);
    Restart();
    NoticeSeenTracker::Init();
    EXPECT_TRUE(NoticeSeenTracker::IsNoticeCheckedToday(7, updated));
    // The mark holds for the text updated at 1,000; one updated at 1,001 is new to the player.
    EXPECT_FALSE(NoticeSeenTracker::IsNoticeCheckedToday(7, updated + 1));
    EXPECT_FALSE(NoticeSeenTracker::IsNoticeCheckedToday(8, updated));
    now += 1h;
    EXPECT_FALSE(NoticeSeenTracker::IsNoticeCheckedToday(7, updated)) << "00:00 UTC";
}
