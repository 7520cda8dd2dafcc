// Products that are offered together for a limited time: one in the centre, or several in a row.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class ReuseScrollItem;
class ReuseScrollListGrid;
class SpriteWidget;
class TextureWidget;
class UIShopPackageItem;
class UITimer;
namespace Table {
struct tb_Shop;
struct tb_ShopPopupGroup;
}

class PopupPurchasePackage : public BasePopup {
public:
    void SetupSingle(int groupId, const Table::tb_Shop& product, unsigned endTime);
    void SetupMultiple(int groupId, const std::vector<const Table::tb_Shop*>& products, unsigned endTime);

    PopupId GetPopupId() const override { return PopupId::PurchasePackage; }
    void ShowState() override;
    void CleanUp() override;

private:
    void FillCell(ReuseScrollItem* cell, int index);
    void Show(UIShopPackageItem& card, const Table::tb_Shop* product);

    Ref<Label> labelPackageName;
    std::vector<Ref<Label>> labelDescs; // The host's words, and those above a list.
    Ref<TextureWidget> textureBod;
    Ref<UITimer> timer;
    Ref<SpriteWidget> spriteTitle, spriteBg, spriteInBod, spriteDeco; // The group's row has their looks.
    Ref<UIShopPackageItem> packageSingleUnit;
    Ref<ReuseScrollListGrid> multiplePackageUnit;
    Ref<SceneObject> objList;

    const Table::tb_ShopPopupGroup* group_ = nullptr;
    std::vector<const Table::tb_Shop*> products_;
    unsigned endTime_ = 0; // 0: never.
    DESCRIBE(PopupPurchasePackage, BasePopup, labelPackageName, labelDescs, textureBod, timer, spriteTitle, spriteBg,
             spriteInBod, spriteDeco, packageSingleUnit, multiplePackageUnit, objList)
};
