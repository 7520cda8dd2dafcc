// A friend's wardrobe: itself and its costumes, and how to get those that are missing.
#pragma once
#include "scenes/characters/SlidingPanel.h"
#include "ui/ReuseScrollListGrid.h"

class Label;
class SpriteWidget;
class UICostUnit;
enum class GoodsType;
namespace Table {
struct tb_Character;
}

class UICharacterSkinListUnit : public Component { // a costume, or the friend without one
public:
    void Set(const Table::tb_Character& row);
    const Table::tb_Character* GetRow() const { return row_; }
    bool IsExpired() const { return isExpired_; }
    void OnShown() override;

private:
    void ShowOffer();
    Sequence CountDown(int end);
    void ShowTime(int seconds);
    void OnClicked_Buy();

    Ref<SpriteWidget> spriteSkin, spriteAbility;
    Ref<Label> labelName, labelAbility, labelGetType, labelRemainTime;
    Ref<SceneObject> objSelected, objLock, objReddot, labelExpire, spriteTime;
    Ref<UICostUnit> cost;
    const Table::tb_Character* row_ = nullptr;
    int productId_ = 0; // that sells it now
    bool isExpired_ = false;
    DESCRIBE(UICharacterSkinListUnit, Component, spriteSkin, spriteAbility, labelName, labelAbility, labelGetType,
             labelRemainTime, objSelected, objLock, objReddot, labelExpire, spriteTime, cost, OnClicked_Buy)
};

class UIPanelSelectSkinUnit : public ReuseScrollItem {
public:
    using Select = Delegate<void(int characterId, bool isExpired)>;
    void Setup(const Table::tb_Character* row, const Select& select); // none: the first costume is still to come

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
    void OnHidden() override; // what is new has been seen

private:
    std::vector<const Table::tb_Character*> GetCostumes() const;
    void FillCell(ReuseScrollItem* item, int index);
    void OnClicked_Close();

    Ref<ReuseScrollListGrid> reuseGrid;
    bool hidesStalls = false; // what the stalls of events sell, until the player has come far enough
    int characterId_ = 0;
    std::vector<const Table::tb_Character*> costumes_; // the friend itself first; none: the first is still to come
    UIPanelSelectSkinUnit::Select select_;
    DESCRIBE(UIPanelSelectSkin, SlidingPanel, reuseGrid, hidesStalls, OnClicked_Close)
};
