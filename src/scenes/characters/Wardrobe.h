// A friend's wardrobe: itself and its costumes, and how to get those that are missing.
#pragma once
#include "scenes/characters/SlidingPanel.h"
#include "ui/ReuseScrollListGrid.h"

class Label;
class SpriteWidget;
class UICostUnit;
namespace Table {
struct tb_Character;
}

class UICharacterSkinListUnit : public Component { // The row of a costume, or of the friend without one.
public:
    void Set(const Table::tb_Character& row);
    const Table::tb_Character* GetRow() const { return row_; }

private:
    void ShowOffer();
    void OnClicked_Buy();

    Ref<SpriteWidget> spriteGrade, spriteSkin, spriteAbility;
    Ref<Label> labelName, labelAbility, labelGetType, labelRemainTime;
    Ref<SceneObject> objSelected, objLock, objPassIcon, objReddot, labelExpire, spriteTime;
    Ref<UICostUnit> cost;
    const Table::tb_Character* row_ = nullptr;
    int productId_ = 0; // The product that sells the costume now; 0: none.
    DESCRIBE(UICharacterSkinListUnit, Component, spriteGrade, spriteSkin, spriteAbility, labelName, labelAbility,
             labelGetType, labelRemainTime, objSelected, objLock, objPassIcon, objReddot, labelExpire, spriteTime, cost,
             OnClicked_Buy)
};

class UIPanelSelectSkinUnit : public ReuseScrollItem {
public:
    using Select = Delegate<void(int characterId)>;
    void Setup(const Table::tb_Character* row, const Select& select); // Without a row it says "More soon".

private:
    void OnClicked_Unit();
    Ref<UICharacterSkinListUnit> objSkin;
    Ref<SceneObject> objUpdate;
    Select select_;
    DESCRIBE(UIPanelSelectSkinUnit, ReuseScrollItem, objSkin, objUpdate, OnClicked_Unit)
};

class UIPanelSelectSkin : public SlidingPanel {
public:
    void Open(int characterId, const UIPanelSelectSkinUnit::Select& select);
    void ShowState() override { reuseGrid->RefreshAll(); }
    void OnShown() override;
    void OnHidden() override;

private:
    void OnScreenChanged() { reuseGrid->SetScrollPosition(0); }
    void MarkSeen(); // Clears the red dots of the costumes.
    std::vector<const Table::tb_Character*> GetCostumes() const;
    void FillCell(ReuseScrollItem* item, int index);

    Ref<ReuseScrollListGrid> reuseGrid;
    bool hidesStalls = false; // True: new players don't see what event stalls sell.
    int characterId_ = 0;
    std::vector<const Table::tb_Character*> costumes_; // The friend itself first; null for "More soon".
    UIPanelSelectSkinUnit::Select select_;
    DESCRIBE(UIPanelSelectSkin, SlidingPanel, reuseGrid, hidesStalls)
};
