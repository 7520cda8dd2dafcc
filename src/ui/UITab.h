// Tab bars: one of several buttons is chosen. UITab has the tabs of its template, UISimpleTab those that code adds.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"

class Button;
class Grid;
class Label;

class TabGroup : public Component {
public:
    void SelectTab(int index);
    void SetReddot(int index, bool isShown);
    int CurrentIndex() const { return currentIndex_; }
    void OnClickedTab(int tabIndex);

protected:
    struct Look {
        std::optional<Color> text, edge; // Empty: it stays as it is.
    };
    virtual int TabCount() const = 0;
    virtual void ShowTab(int index, bool isSelected, const Look& look) = 0;
    virtual void ShowReddot(int index, bool isShown) = 0;
    void ShowNone();
    void ChangeTo(int index);

    int currentIndex_ = 0;

private:
    Look LookOf(bool isSelected) const;

    bool isChangeTextEffectColor = false; // Changes the colour of the label's outline.
    Color selectedEffectColor, normalEffectColor;
    bool isChangeTextColor = false;
    Color selectedColor, normalColor;
    EventList tabChangeEv; // Called with the new index.
    DESCRIBE(TabGroup, Component, isChangeTextEffectColor, selectedEffectColor, normalEffectColor, isChangeTextColor,
             selectedColor, normalColor, tabChangeEv, OnClickedTab)
};

class UITab : public TabGroup { // At first no tab is chosen: -1.
public:
    struct TabInfo {
        Ref<Button> button;
        Ref<Label> label;
        Ref<SceneObject> objSelected, objReddot;
        DESCRIBE_RECORD(TabInfo, void, button, label, objSelected, objReddot)
    };
    UITab() { currentIndex_ = -1; }
    void ClearSelection();
    SceneObject* GetSelectedButtonTransform() const;

    void OnCreated() override { Init(); }

private:
    void Init();
    int TabCount() const override { return int(tabInfos.size()); }
    void ShowTab(int index, bool isSelected, const Look& look) override;
    void ShowReddot(int index, bool isShown) override;

    std::vector<TabInfo> tabInfos;
    EventList tabClickEV; // A listener decides what a click does.
    bool isInitialised_ = false;
    DESCRIBE(UITab, TabGroup, tabInfos, tabClickEV)
};

class UISimpleTabButton : public Component {
public:
    void Setup(std::string_view labelKey, const Action& onClick);
    void Clear();
    void SetReddot(bool isShown);
    void SetSelected(bool isSelected);
    void SetLabelColor(Color color);
    void SetLabelEffectColor(Color color);

private:
    Ref<Button> buttonTab;
    Ref<Label> labelTab;
    Ref<SceneObject> objSelected, objReddot;
    DESCRIBE(UISimpleTabButton, Component, buttonTab, labelTab, objSelected, objReddot)
};

class UISimpleTab : public TabGroup { // Tab 0 counts as chosen at first.
public:
    void AddTab(std::string_view labelKey, int index, const Delegate<void(int)>& onClick = {});
    // It is kept, but the tabs don't call it.
    void SetCallback(const Delegate<void(bool)>& callback) { callback_ = callback; }

    void OnCreated() override;

private:
    int TabCount() const override { return int(buttons_.size()); }
    void ShowTab(int index, bool isSelected, const Look& look) override;
    void ShowReddot(int index, bool isShown) override;

    Ref<UISimpleTabButton> uiSimpleTabButton; // The template of the buttons.
    Ref<Grid> cellGrid;
    std::vector<Ref<UISimpleTabButton>> buttons_;
    Delegate<void(bool)> callback_;
    DESCRIBE(UISimpleTab, TabGroup, uiSimpleTabButton, cellGrid)
};
