// Collections of costumes and friends. A player who owns all of one can claim its gift.
#pragma once
#include "scenes/characters/UICharacterBaseView.h"
#include "ui/BasePopup.h"
#include "ui/ReuseScrollListGrid.h"
#include "util/PopupId.h"

class Grid;
class Label;
class SpriteWidget;
class UISlotItemTooltip;
namespace Table {
struct CollectionGroup;
struct tb_Collection;
}

class UICharacterCollectionUnit : public Component { // A friend or costume that belongs to a collection.
public:
    void Set(const Table::tb_Collection& row);

private:
    void OnClicked_Unit(); // Tells where to get what is missing.
    Ref<SpriteWidget> spriteCollection;
    Ref<SceneObject> objOwned;
    const Table::tb_Collection* row_ = nullptr; // Null once the player has it.
    DESCRIBE(UICharacterCollectionUnit, Component, spriteCollection, objOwned, OnClicked_Unit)
};

class UICharacterCollectionTableItem : public ReuseScrollItem {
public:
    void SetGroup(const Table::CollectionGroup& group, Camera* camera);

private:
    void OnClicked_Reward();

    Ref<Label> labelTitle, labelCount;
    Ref<Grid> cellGrid;
    std::vector<Ref<UICharacterCollectionUnit>> listUnits;
    Ref<UISlotItemTooltip> slotReward;
    Ref<SceneObject> objRewardBtn, objRewarded;
    float width = 600; // The units share this width.

    const Table::CollectionGroup* group_ = nullptr;
    DESCRIBE(UICharacterCollectionTableItem, ReuseScrollItem, labelTitle, labelCount, cellGrid, listUnits, slotReward,
             objRewardBtn, objRewarded, width, OnClicked_Reward)
};

class UICharacterCollectionView : public UICharacterBaseView {
public:
    void Open() override;
    void ShowState() override;

private:
    void FillRow(ReuseScrollItem* item, int index);
    void OnClicked_Guide();

    Ref<Label> labelCollectionCount;
    Ref<ReuseScrollListGrid> reuseTableList;
    DESCRIBE(UICharacterCollectionView, UICharacterBaseView, labelCollectionCount, reuseTableList, OnClicked_Guide)
};

class PopupCollectionGuide : public BasePopup { // Tells how it works.
public:
    PopupId GetPopupId() const override { return PopupId::CollectionGuide; }
    DESCRIBE(PopupCollectionGuide, BasePopup)
};
