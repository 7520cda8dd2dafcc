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
namespace Table {
struct tb_Shop;
}

class PopupPurchasePackage : public BasePopup {
public:
    void SetupSingle(int groupId, const Table::tb_Shop& product, unsigned endTime);
    void SetupMultiple(int groupId, const std::vector<const Table::tb_Shop*>& products, unsigned endTime);

    PopupId GetPopupId() const override { return PopupId::PurchasePackage; }
    void CleanUp() override;

private:
    void FillCell(ReuseScrollItem* cell, int index);
    void Show(UIShopPackageItem& card, const Table::tb_Shop* product);
    void Refresh();
    void OnTick(int64_t seconds);

    Ref<Label> labelPackageName, labelRemainTime;
    std::vector<Ref<Label>> labelDescs; // The host's words, and those above a list.
    Ref<TextureWidget> textureBod;
    Ref<SpriteWidget> spriteTime, spriteTitle, spriteBg, spriteInBod, spriteDeco; // The group's row has their looks.
    Ref<UIShopPackageItem> packageSingleUnit;
    Ref<ReuseScrollListGrid> multiplePackageUnit;
    Ref<SceneObject> objList;

    std::vector<const Table::tb_Shop*> products_;
    unsigned endTime_ = 0; // 0: never.
    std::string countdown_;
    DESCRIBE(PopupPurchasePackage, BasePopup, labelPackageName, labelDescs, labelRemainTime, textureBod, spriteTime,
             spriteTitle, spriteBg, spriteInBod, spriteDeco, packageSingleUnit, multiplePackageUnit, objList)
};
