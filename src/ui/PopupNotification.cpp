/*
 * Shows a long text as a table with one row per line. The setup methods all end in SetupText,
 * which splits the text into lines_ and gives each line an entry in sizes_. The table then calls
 * GetRowSize, which measures a line when first asked and remembers the result, and FillRow, which
 * writes it.
 */
#include "ui/PopupNotification.h"
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "util/LocalPrefs.h"

DESCRIBED(PopupReuseLabelCellUnit)
DESCRIBED(PopupNotification)

// ---- A line ----

void PopupReuseLabelCellUnit::SetText(int index, std::string_view text) {
    dataIndex = index;
    labelText->SetWidth(GetWidget()->Width()); // A row from the pool may have been in a wider list.
    labelText->SetText(text);
}

int PopupReuseLabelCellUnit::MeasureHeight(std::string_view text) {
    // The index -1 marks the cell as holding no line. SetText also sets the width, on which
    // wrapping and so the height depend.
    SetText(-1, text);
    const int height = Maths::Round(labelText->PrintedSize().y);
    Clear();
    return std::max(height, GetWidget()->Height());
}

void PopupReuseLabelCellUnit::Clear() {
    labelText->SetText("");
}

// ---- The popup ----

void PopupNotification::SetupLocale(std::string_view titleKey, std::string_view textKey) {
    SetupText(titleKey, TableManager::GetLocaleText(textKey));
}
void PopupNotification::SetupConst(std::string_view titleKey, std::string_view constKey) {
    SetupText(titleKey, TableManager::GetConstString(constKey));
}

void PopupNotification::SetupText(std::string_view titleKey, const std::string& text) {
    Texts::SetLocaleText(labelTitle, titleKey);
    // The fonts differ by language. A text that was shown before needs not be measured again.
    if (const std::string shown = LocalPrefs::GetLanguageCode() + text; shown != shown_) {
        shown_ = shown;
        lines_ = Text::Split(text, "\n");
        lines_.insert(lines_.begin(), "");
        // Must stay as long as lines_, since both are read by the same index.
        sizes_.assign(lines_.size(), 0);
    }
    reuseTable->Clear();
    reuseTable->Init(std::vector<ReuseTableItemInfo>(lines_.size()), {this, &PopupNotification::GetRowSize},
                     {this, &PopupNotification::FillRow});
    PlayOpenTween();
}

int PopupNotification::GetRowSize(int index, int, ReuseTableItem* originCell) {
    const Widget& cell = *originCell->GetWidget();
    if (!originCell->GetType().Is(PopupReuseLabelCellUnit::StaticType())) return cell.Height();
    const std::string& line = lines_[size_t(index)];
    // Blank lines within the text take half a cell, but the one on top a whole one. With cells 40
    // high, "A", a blank line and "B" give rows of 40, 40, 20 and 40, if no line wraps.
    if (index > 0 && line.empty()) return cell.Height() / 2;
    int& size = sizes_[size_t(index)];
    if (size == 0) size = static_cast<PopupReuseLabelCellUnit*>(originCell)->MeasureHeight(line);
    return size;
}

void PopupNotification::FillRow(ReuseTableItem* row, int index) {
    if (row->GetType().Is(PopupReuseLabelCellUnit::StaticType()))
        static_cast<PopupReuseLabelCellUnit*>(row)->SetText(index, lines_[size_t(index)]);
}

void PopupNotification::CleanUp() {
    // The lines and their heights are kept, so the same text can open again without being
    // measured.
    reuseTable->Clear();
}
