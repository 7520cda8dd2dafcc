// A long text in a popup: terms, rules, refunds. Only the lines near the view exist.
#pragma once
#include "ui/BasePopup.h"
#include "ui/ReuseScrollListTable.h"
#include "util/PopupId.h"

class Label;

class PopupReuseLabelCellUnit : public ReuseTableItem { // A line of text.
public:
    void SetText(int index, std::string_view text);
    int MeasureHeight(std::string_view text); // Never less than the cell's own height.
    void Clear() override;

private:
    Ref<Label> labelText;
    DESCRIBE(PopupReuseLabelCellUnit, ReuseTableItem, labelText)
};

class PopupNotification : public BasePopup {
public:
    void SetupLocale(std::string_view titleKey, std::string_view textKey);
    void SetupConst(std::string_view titleKey, std::string_view constKey); // The text is a constant's value.
    void SetupText(std::string_view titleKey, const std::string& text);

    PopupId GetPopupId() const override { return PopupId::Notification; }
    void CleanUp() override;

private:
    int GetRowSize(int index, int type, ReuseTableItem* originCell);
    void FillRow(ReuseTableItem* row, int index);

    Ref<Label> labelTitle;
    Ref<ReuseScrollListTable> reuseTable;
    std::string shown_;
    std::vector<std::string> lines_; // An empty one first.
    std::vector<int> sizes_;         // Heights of the rows; 0: not measured yet.
    DESCRIBE(PopupNotification, BasePopup, labelTitle, reuseTable)
};
