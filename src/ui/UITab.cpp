/*
 * Keeps one tab of a bar chosen and tells listeners when that changes. TabGroup holds the index
 * and the rules, while its subclasses draw their own buttons through TabCount, ShowTab and
 * ShowReddot. A click ends in SelectTab unless a listener or callback was given for it; then that
 * code decides.
 */
#include "ui/UITab.h"
#include "core/SoundManager.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "util/PoolManager.h"

DESCRIBED(TabGroup)
DESCRIBED(UITab)
DESCRIBED(UISimpleTabButton)
DESCRIBED(UISimpleTab)

// ---- What both have in common ----

void TabGroup::SelectTab(int index) {
    // Choosing the current tab again draws nothing and calls no listener. As UISimpleTab starts at
    // 0, SelectTab(0) does nothing there until another tab was chosen; UITab starts at -1, so
    // there it works.
    if (index < 0 || index >= TabCount() || index == currentIndex_) return;
    // Every tab is first drawn as not chosen, so the mark of the tab before needs no separate
    // step.
    ShowNone();
    ShowTab(index, true, LookOf(true));
    ChangeTo(index);
}

void TabGroup::ShowNone() {
    for (int i = 0; i < TabCount(); ++i) ShowTab(i, false, LookOf(false));
}

void TabGroup::ChangeTo(int index) {
    PopupScene::ClearTooltip(); // It may point at something that the other tab replaces.
    // Set before the event, so that a listener that asks for CurrentIndex gets the new tab.
    currentIndex_ = index;
    const CallArgument argument{.number = index};
    tabChangeEv(&argument);
}

// A colour is filled in only if its flag is set; otherwise ShowTab leaves the label's own colour
// alone.
TabGroup::Look TabGroup::LookOf(bool isSelected) const {
    Look look;
    if (isChangeTextColor) look.text = isSelected ? selectedColor : normalColor;
    if (isChangeTextEffectColor) look.edge = isSelected ? selectedEffectColor : normalEffectColor;
    return look;
}

void TabGroup::SetReddot(int index, bool isShown) {
    if (index >= 0 && index < TabCount()) ShowReddot(index, isShown);
}

void TabGroup::OnClickedTab(int tabIndex) {
    SoundManager::PlayButtonSound();
    SelectTab(tabIndex);
}

// ---- Tabs of a template ----

// Also by code that fills the tabs before they are first seen.
void UITab::Init() {
    // The work is done once, whichever of OnCreated, ShowTab or ShowReddot comes first. A second
    // run would hide marks and red dots that are already shown.
    if (std::exchange(isInitialised_, true)) return;
    for (int i = 0; i < TabCount(); ++i) {
        const TabInfo& tab = tabInfos[i];
        SetShown(tab.objReddot, false);
        SetShown(tab.objSelected, false);
        if (!tab.button) continue;
        tab.button->onClick.Set({this, [this, i] {
                                     const CallArgument argument{.number = i};
                                     // Looked up at each click, so a listener may be added after
                                     // Init. With one, neither the sound nor SelectTab happens
                                     // here.
                                     tabClickEV.IsEmpty() ? OnClickedTab(i) : tabClickEV(&argument);
                                 }});
    }
}

void UITab::ShowTab(int index, bool isSelected, const Look& look) {
    Init();
    const TabInfo& tab = tabInfos[index];
    SetShown(tab.objSelected, isSelected);
    if (tab.label && look.text) tab.label->SetColor(*look.text);
    if (tab.label && look.edge) tab.label->SetOutline(*look.edge);
}

void UITab::ShowReddot(int index, bool isShown) {
    Init();
    SetShown(tabInfos[index].objReddot, isShown);
}

// Listeners are called with -1 and have to expect it. Afterwards the tab chosen before can be
// selected again.
void UITab::ClearSelection() {
    ShowNone();
    ChangeTo(-1);
}

SceneObject* UITab::GetSelectedButtonTransform() const {
    // With -1 there is no entry to read in tabInfos.
    const Button* button = currentIndex_ < 0 ? nullptr : tabInfos[currentIndex_].button.Get();
    return button ? button->GetObject() : nullptr;
}

// ---- Tabs that code adds ----

void UISimpleTab::OnCreated() {
    SetShown(uiSimpleTabButton, false);
}

// The index goes to onClick or, without one, to SelectTab, which counts buttons in the order they
// were added. Without onClick it must therefore be 0 for the first tab, 1 for the second and so
// on.
void UISimpleTab::AddTab(std::string_view labelKey, int index, const Delegate<void(int)>& onClick) {
    if (!uiSimpleTabButton || !cellGrid) return;
    SceneObject* object = PoolManager::Spawn(uiSimpleTabButton->GetObject(), cellGrid->GetObject());
    if (!object) return;
    auto* button = object->Get<UISimpleTabButton>();
    // The object already hangs in the grid, so it goes back to the pool instead of staying there
    // as a tab that nothing controls.
    if (!button) return PoolManager::Despawn(object);
    object->MoveToEnd();
    button->Setup(labelKey, {this, [this, index, onClick] { onClick ? onClick(index) : OnClickedTab(index); }});
    buttons_.push_back(button);
    cellGrid->MarkForReposition();
}

void UISimpleTab::ShowTab(int index, bool isSelected, const Look& look) {
    UISimpleTabButton* button = buttons_[index];
    if (!button) return;
    button->SetSelected(isSelected);
    if (look.text) button->SetLabelColor(*look.text);
    if (look.edge) button->SetLabelEffectColor(*look.edge);
}

void UISimpleTab::ShowReddot(int index, bool isShown) {
    if (buttons_[index]) buttons_[index]->SetReddot(isShown);
}

void UISimpleTabButton::Setup(std::string_view labelKey, const Action& onClick) {
    if (buttonTab) buttonTab->onClick.Set(onClick);
    Texts::SetLocaleText(labelTab, labelKey);
}

void UISimpleTabButton::Clear() {
    if (buttonTab) buttonTab->onClick.Clear();
}

void UISimpleTabButton::SetReddot(bool isShown) {
    SetShown(objReddot, isShown);
}
void UISimpleTabButton::SetSelected(bool isSelected) {
    SetShown(objSelected, isSelected);
}
void UISimpleTabButton::SetLabelColor(Color color) {
    if (labelTab) labelTab->SetColor(color);
}
void UISimpleTabButton::SetLabelEffectColor(Color color) {
    if (labelTab) labelTab->SetOutline(color);
}
