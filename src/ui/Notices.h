// The service's notices: the list of current ones, and a popup to read one.
#pragma once
#include "rules/events/ServerMessages.h"
#include "ui/BasePopup.h"
#include "ui/ReuseScrollListTable.h"
#include "util/PopupId.h"

class Label;
class UIToggleObject;

class PopupNoticeUnit : public ReuseTableItem { // One notice in the list.
public:
    void SetDataIndex(int index) { dataIndex = index; }
    void SetNotice(const NotificationInfo& notice);
    int MeasureHeight(const NotificationInfo& notice);
    void Clear() override;

private:
    void OnClicked_Unit();
    Ref<Widget> widgetBody;
    Ref<Label> labelTitle, labelDate;
    std::optional<NotificationInfo> notice_;
    DESCRIBE(PopupNoticeUnit, ReuseTableItem, widgetBody, labelTitle, labelDate, OnClicked_Unit)
};

class PopupNoticeList : public BasePopup {
public:
    void ShowNotices();
    PopupId GetPopupId() const override { return PopupId::NoticeList; }
    void LocalizeTexts() override;
    void ShowState() override;

private:
    int GetRowSize(int index, int type, ReuseTableItem* originCell);
    void FillRow(ReuseTableItem* row, int index);

    std::vector<Ref<Label>> arrayLabel;
    Ref<ReuseScrollListTable> reuseScrollTable;
    Ref<SceneObject> objNone; // Shown when there is no notice.
    std::vector<NotificationInfo> shown_;
    DESCRIBE(PopupNoticeList, BasePopup, arrayLabel, reuseScrollTable, objNone)
};

class PopupNoticeLabelUnit : public ReuseTableItem { // A line of a notice.
public:
    void SetText(int index, std::string_view text);
    int MeasureHeight(std::string_view text);

private:
    Ref<Label> labelText;
    DESCRIBE(PopupNoticeLabelUnit, ReuseTableItem, labelText)
};

class PopupNotifyNotice : public BasePopup {
public:
    void ShowNotice(const NotificationInfo& notice); // Closes at once when it does not run, or not in this language.
    PopupId GetPopupId() const override { return PopupId::NotifyNotice; }
    void LocalizeTexts() override;
    void OnCreated() override;

private:
    static std::vector<std::string> LinesOf(const NotificationInfo& notice, const NoticeText& text);
    int GetRowSize(int index, int type, ReuseTableItem* originCell);
    void FillRow(ReuseTableItem* row, int index);
    void OnChangeToggle(bool isHidden);
    void OnClicked_DontShowToday();
    void OnClicked_Shortcut();

    Ref<Label> labelTitle;
    std::vector<Ref<Label>> arrayLocaleLabel;
    Ref<UIToggleObject> toggleObjectNoticeNotShow; // The player's choice not to see it again today.
    Ref<SceneObject> objCheckBox, objMoveBtn;
    Ref<ReuseScrollListTable> reuseTable;
    std::optional<NoticeText> text_;
    std::vector<std::string> lines_; // An empty one first.
    DESCRIBE(PopupNotifyNotice, BasePopup, labelTitle, arrayLocaleLabel, toggleObjectNoticeNotShow, objCheckBox,
             objMoveBtn, reuseTable, OnClicked_DontShowToday, OnClicked_Shortcut)
};
