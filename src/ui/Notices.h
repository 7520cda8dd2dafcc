// The service's notices: the list of those that run, and one of them to read.
#pragma once
#include "rules/events/ServerMessages.h"
#include "ui/BasePopup.h"
#include "ui/ReuseScrollListTable.h"

class Label;
class UIToggleObject;

class PopupNoticeUnit : public ReuseTableItem { // a notice in the list
public:
    void SetDataIndex(int index) { DataIndex = index; }
    void SetNotice(const NotificationInfo& notice);
    int MeasureHeight(const NotificationInfo& notice);
    void Clear() override;

private:
    void OnClicked_Unit();
    Ref<Widget> _widgetBod;
    Ref<Label> _labelTitle, _labelDate;
    std::optional<NotificationInfo> notice_;
    DESCRIBE(PopupNoticeUnit, ReuseTableItem, _widgetBod, _labelTitle, _labelDate, OnClicked_Unit)
};

class PopupNoticeList : public BasePopup {
public:
    void ShowNotices();
    PopupId GetPopupId() const override { return PopupId::NoticeList; }
    void LocalizeTexts() override;

private:
    int GetRowSize(int index, int type, ReuseTableItem* originCell);
    void FillRow(ReuseTableItem* row, int index);

    std::vector<Ref<Label>> _arrayLabel;
    Ref<ReuseScrollListTable> _reuseScrollTable;
    Ref<SceneObject> _objNone; // there is none
    std::vector<NotificationInfo> shown_;
    DESCRIBE(PopupNoticeList, BasePopup, _arrayLabel, _reuseScrollTable, _objNone)
};

class PopupNoticeLabelUnit : public ReuseTableItem { // a line of a notice
public:
    void SetText(int index, std::string_view text);
    int MeasureHeight(std::string_view text);

private:
    Ref<Label> _labelText;
    DESCRIBE(PopupNoticeLabelUnit, ReuseTableItem, _labelText)
};

class PopupNotifyNotice : public BasePopup {
public:
    void ShowNotice(const NotificationInfo& notice); // closes at once when it does not run, or not in this language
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

    Ref<Label> _labelTitle;
    std::vector<Ref<Label>> _arrayLocaleLabel;
    Ref<UIToggleObject> _toggleObjectNoticeNotShow; // not again today
    Ref<SceneObject> _objCheckBox, _objMoveBtn;
    Ref<ReuseScrollListTable> _reuseTable;
    std::optional<NoticeText> text_;
    std::vector<std::string> lines_; // an empty one first
    DESCRIBE(PopupNotifyNotice, BasePopup, _labelTitle, _arrayLocaleLabel, _toggleObjectNoticeNotShow, _objCheckBox,
             _objMoveBtn, _reuseTable, OnClicked_DontShowToday, OnClicked_Shortcut)
};
