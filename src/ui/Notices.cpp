/*
 * Lists the notices that are running and have a text in the player's language, and opens one of
 * them to be read. ShowState copies the current notices into shown_, whose order is that of the
 * rows; a click on a row hands its own copy to PopupNotifyNotice. That popup checks the times
 * again, splits the text into lines_ and shows a row for each. Both tables ask for a row's height
 * through GetRowSize and for its content through FillRow, so the vectors must match the rows. The
 * choice not to see a notice again goes to NoticeSeenTracker.
 */
#include "ui/Notices.h"
#include "core/SoundManager.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "engine/widgets/Label.h"
#include "rules/events/NoticeSeenTracker.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "ui/UIToggleObject.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

DESCRIBED(PopupNoticeUnit)
DESCRIBED(PopupNoticeList)
DESCRIBED(PopupNoticeLabelUnit)
DESCRIBED(PopupNotifyNotice)

namespace {
constexpr int TitleWidth = 516, TextWidth = 908;
constexpr int GapsAroundTitle = 10;   // Above and below it, together.
// Added by LinesOf to texts from the locale table only.
constexpr int LinesBelowShortcut = 3; // Empty lines, so that the button covers no text.

// Null if the notice has no text in the current language, so callers must check.
const NoticeText* TextOf(const NotificationInfo& notice) {
    return notice.GetNoticeTextByLanguage(Language::GetLanguageType(LocalPrefs::GetLanguageCode()));
}

std::string TitleOf(const NoticeText& text) {
    return text.isLocale ? TableManager::GetLocaleText(text.title) : text.title;
}

// Measures by laying the text out in the label itself, so the label's former text is lost and its
// width stays changed. It is left empty.
int PrintedHeight(Label& label, int width, std::string_view text) {
    label.SetWidth(width);
    label.SetText(text);
    const int height = Maths::Round(label.PrintedSize().y);
    label.SetText("");
    return height;
}

void LocalizeAll(const std::vector<Ref<Label>>& labels) {
    for (const auto& label : labels) Texts::LocalizeLabel(label);
}
}

// ---- A notice in the list ----

void PopupNoticeUnit::SetNotice(const NotificationInfo& notice) {
    // Kept even if there is no text to show, since OnClicked_Unit needs it.
    notice_ = notice;
    const NoticeText* text = TextOf(notice);
    if (!text) return;
    labelTitle->SetText(TitleOf(*text));
    const std::chrono::year_month_day day =
        std::chrono::floor<std::chrono::days>(TimeStamp::ToDateTime(int(notice.startTime)));
    // Month and day are padded to two digits, so March reads 03.
    labelDate->SetText(fmt::format("{}-{:02}-{:02}", int(day.year()), unsigned(day.month()), unsigned(day.day())));
}

// A title that wraps makes the row higher; a short or missing one leaves it at least as high as
// the widget itself.
int PopupNoticeUnit::MeasureHeight(const NotificationInfo& notice) {
    const NoticeText* text = TextOf(notice);
    const int title = PrintedHeight(*labelTitle, TitleWidth, text ? TitleOf(*text) : "");
    const int beyondRow = widgetBody->topSide.absolute - widgetBody->bottomSide.absolute;
    return std::max(title + GapsAroundTitle + beyondRow, GetWidget()->Height());
}

void PopupNoticeUnit::Clear() {
    labelTitle->SetText("");
    labelDate->SetText("");
    // A row without a notice ignores clicks, so a cleared one can't open what it showed before.
    notice_.reset();
}

void PopupNoticeUnit::OnClicked_Unit() {
    SoundManager::PlayButtonSound();
    if (!notice_) return;
    // The notice may have ended while its row was on view; ShowNotice then closes the popup again.
    if (auto* popup = PopupScene::Open<PopupNotifyNotice>(PopupId::NotifyNotice, {}, true)) popup->ShowNotice(*notice_);
}

// ---- The list ----

void PopupNoticeList::ShowNotices() {
    reuseScrollTable->Clear();
    // The table starts without rows. ShowState sets them once it has filled shown_.
    reuseScrollTable->Init({}, {this, &PopupNoticeList::GetRowSize}, {this, &PopupNoticeList::FillRow});
    PlayOpenTween();
}

void PopupNoticeList::ShowState() {
    shown_.clear();
    const int now = TimeStamp::GetServerNow();
    for (const NotificationInfo& notice : ServerMessages::Notifications)
        if (notice.startTime < now && now < notice.endTime && TextOf(notice)) shown_.push_back(notice);
    objNone->SetActive(shown_.empty());
    // Set only after shown_ is complete, because GetRowSize and FillRow use the row's index in it
    // without a check.
    reuseScrollTable->SetRows(std::vector<ReuseTableItemInfo>(shown_.size()));
}

void PopupNoticeList::LocalizeTexts() {
    LocalizeAll(arrayLabel);
}

int PopupNoticeList::GetRowSize(int index, int, ReuseTableItem* originCell) {
    // The static cast below is valid only for a notice's row, so a row of another type keeps its
    // own height.
    if (!originCell->GetType().Is(PopupNoticeUnit::StaticType())) return originCell->GetWidget()->Height();
    return static_cast<PopupNoticeUnit*>(originCell)->MeasureHeight(shown_[size_t(index)]);
}

void PopupNoticeList::FillRow(ReuseTableItem* row, int index) {
    if (!row->GetType().Is(PopupNoticeUnit::StaticType())) return;
    auto* unit = static_cast<PopupNoticeUnit*>(row);
    unit->SetDataIndex(index);
    unit->SetNotice(shown_[size_t(index)]);
}

// ---- One notice ----

void PopupNoticeLabelUnit::SetText(int index, std::string_view text) {
    dataIndex = index;
    labelText->SetText(text);
}

int PopupNoticeLabelUnit::MeasureHeight(std::string_view text) {
    // An empty line prints little or nothing, and the row's own height then keeps the gap.
    return std::max(PrintedHeight(*labelText, TextWidth, text), GetWidget()->Height());
}

void PopupNotifyNotice::OnCreated() {
    toggleObjectNoticeNotShow->SetCallback({this, &PopupNotifyNotice::OnChangeToggle});
}

void PopupNotifyNotice::LocalizeTexts() {
    LocalizeAll(arrayLocaleLabel);
}

void PopupNotifyNotice::ShowNotice(const NotificationInfo& notice) {
    // Emptied first, so that after an early close OnChangeToggle has no earlier notice to record a
    // choice for.
    text_.reset();
    const int now = TimeStamp::GetServerNow();
    const NoticeText* text = TextOf(notice);
    // The start counts and the end does not: a notice from 100 to 200 opens from 100 to 199.
    if (now < notice.startTime || now >= notice.endTime || !text) return OnClose();

    // A copy, because OnChangeToggle needs the text's id and update time after this call has
    // returned.
    text_ = *text;
    labelTitle->SetText(TitleOf(*text));
    if (objMoveBtn) objMoveBtn->SetActive(notice.showMoveButton);
    objCheckBox->SetActive(!notice.comesOnce);
    lines_ = LinesOf(notice, *text);
    // The empty row on top comes after LinesOf has added its own lines. A locale text of 5 lines
    // with a move button gives 5 + 3 + 1 = 9 rows.
    lines_.insert(lines_.begin(), "");
    toggleObjectNoticeNotShow->SetValue(NoticeSeenTracker::IsNoticeCheckedToday(text->noticeId, text->updateTime),
                                        false);
    reuseTable->Clear();
    // The row count is taken from lines_, so lines_ must not change in size until the next Init.
    reuseTable->Init(std::vector<ReuseTableItemInfo>(lines_.size()), {this, &PopupNotifyNotice::GetRowSize},
                     {this, &PopupNotifyNotice::FillRow});
    PlayOpenTween();
}

std::vector<std::string> PopupNotifyNotice::LinesOf(const NotificationInfo& notice, const NoticeText& text) {
    // Lines that come with the notice are used as they are, without room added for the button.
    if (!text.isLocale) return text.lines;
    std::vector<std::string> lines = Text::Split(TableManager::GetLocaleText(text.text), "\n");
    if (notice.showMoveButton) lines.resize(lines.size() + LinesBelowShortcut);
    return lines;
}

int PopupNotifyNotice::GetRowSize(int index, int, ReuseTableItem* originCell) {
    if (!originCell->GetType().Is(PopupNoticeLabelUnit::StaticType())) return originCell->GetWidget()->Height();
    return static_cast<PopupNoticeLabelUnit*>(originCell)->MeasureHeight(lines_[size_t(index)]);
}

void PopupNotifyNotice::FillRow(ReuseTableItem* row, int index) {
    if (row->GetType().Is(PopupNoticeLabelUnit::StaticType()))
        static_cast<PopupNoticeLabelUnit*>(row)->SetText(index, lines_[size_t(index)]);
}

void PopupNotifyNotice::OnChangeToggle(bool isHidden) {
    if (!text_) return;
    // A ticked box stores the server's time and a cleared one stores 0. The update time goes
    // along, as it does when ShowNotice asks whether the notice was checked today.
    NoticeSeenTracker::SetNoticeChecked(text_->noticeId, isHidden ? TimeStamp::GetServerNow() : 0, text_->updateTime);
}

void PopupNotifyNotice::OnClicked_DontShowToday() {
    SoundManager::PlayButtonSound();
    // Nothing is stored here; that is left to OnChangeToggle, the toggle's callback. It needs
    // text_, so the value changes before the popup closes.
    toggleObjectNoticeNotShow->SetValue(!toggleObjectNoticeNotShow->GetValue(), true);
    OnClose();
}

void PopupNotifyNotice::OnClicked_Shortcut() {
    SoundManager::PlayButtonSound();
    Application::OpenAddress(TableManager::GetConstString(ConstKey::NoticeShortcut));
}
