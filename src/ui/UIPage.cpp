/*
 * Builds a row of dots from pooled copies of a template and marks the current one. SetPages
 * returns the old dots to the pool, spawns new ones and ends in SelectPage, which also reports the
 * page.
 */
#include "ui/UIPage.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "util/PoolManager.h"

DESCRIBED(UIPageUnit)
DESCRIBED(UIPage)

void UIPageUnit::Show(bool isSelected) {
    selectObject->SetActive(isSelected);
    normalObject->SetActive(!isSelected);
}

void UIPage::OnCreated() {
    if (prefabPreview) prefabPreview->SetActive(false);
}

void UIPage::SetPages(int current, int lastPage, const PageChanged& onPageChanged) {
    ClearUnits();
    lastPageIndex = lastPage;
    spriteBG->GetObject()->SetActive(lastPage > 0);
    // lastPage is an index: 3 gives 4 dots, and with cells 20 wide a background of 4 * 20 + 30 =
    // 110.
    const int dots = lastPage > 0 ? lastPage + 1 : 0;
    for (int i = 0; i < dots; ++i) {
        SceneObject* dot = PoolManager::Spawn(pageUnit->GetObject(), gridPage->GetObject());
        if (!dot) return;
        units_.push_back(dot->Get<UIPageUnit>());
    }
    gridPage->RepositionNow();
    // Has to be stored before SelectPage below, which calls it even when there are no dots.
    onPageChanged_ = onPageChanged;
    constexpr int margins = 30;
    spriteBG->SetWidth(int(gridPage->cellWidth * float(dots)) + margins);
    SelectPage(current);
}

void UIPage::SelectPage(int index) {
    for (int i = 0; i < int(units_.size()); ++i) i == index ? units_[i]->Select() : units_[i]->Deselect();
    currentPage = index;
    onPageChanged_(index);
}

void UIPage::ClearUnits() {
    for (const auto& unit : std::exchange(units_, {}))
        if (unit) PoolManager::Despawn(unit->GetObject());
}
