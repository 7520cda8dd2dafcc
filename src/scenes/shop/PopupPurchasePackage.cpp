#include "scenes/shop/PopupPurchasePackage.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "tables/ShopPopupGroup.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/TextColors.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(PopupPurchasePackage)

void PopupPurchasePackage::SetupSingle(int groupId, const Table::tb_Shop& product, unsigned endTime) {
    SetupMultiple(groupId, {&product}, endTime);
}

void PopupPurchasePackage::SetupMultiple(int groupId, const std::vector<const Table::tb_Shop*>& products,
                                         unsigned endTime) {
    const auto* group = Table::ShopPopupGroup.TryGetShopPopupGroupById(groupId);
    if (!group || products.empty()) return OnClose();
    const bool isEndless = endTime == 0;
    if (!isEndless && int64_t(endTime) <= TimeStamp::GetServerNow()) return OnClose();
    products_ = products;
    endTime_ = endTime;
    UserData::Transaction([&] {
        for (const auto* product : products) UserData::SavedShopBuyRecord::SetPopuped(product->Id);
    });
    labelPackageName->SetText(TableManager::GetLocaleText(group->TitleLocale));
    Icons::Show(spriteTitle, group->TitleAtlas, group->TitleName);
    Icons::Show(spriteBg, group->BodAtlas, group->BodName);
    Icons::Show(spriteInBod, group->SingleInBodAtlas, group->SingleInBodName);
    Icons::Show(spriteDeco, group->DecoAtlas, group->DecoName);
    UIShopPackageItem::ShowBackdrop(*textureBod, group->BgName);
    for (const auto& desc : labelDescs) {
        desc->SetText(TableManager::GetLocaleText(group->DescLocale));
        if (const auto color = Color::Parse(group->DescTextColor)) desc->SetColor(*color);
        if (const auto edge = Color::Parse(group->DescOutlineColor)) desc->SetOutline(*edge);
    }
    const bool isAlone = products.size() == 1;
    packageSingleUnit->GetObject()->SetActive(isAlone);
    objList->SetActive(!isAlone);
    if (isAlone)
        Show(*packageSingleUnit, products.front());
    else
        multiplePackageUnit->Init(int(products.size()), 0, {this, &PopupPurchasePackage::FillCell});

    SetShown(spriteTime, !isEndless);
    if (!isEndless) {
        countdown_ = fmt::format(ShopManager::KeyShopPopupFormat, groupId);
        TimerManager::SetTimer(countdown_, endTime).RegisterTickCallback({this, &PopupPurchasePackage::OnTick});
    }
    if (IsOpen()) PlayOpenTween();
}

void PopupPurchasePackage::FillCell(ReuseScrollItem* cell, int index) {
    Show(*static_cast<UIShopPackageItem*>(cell), products_[size_t(index)]);
}

void PopupPurchasePackage::Show(UIShopPackageItem& card, const Table::tb_Shop* product) {
    card.SetShownEnd(endTime_);
    card.SetProduct(product, {this, &PopupPurchasePackage::Refresh});
}

void PopupPurchasePackage::Refresh() {
    if (products_.size() == 1)
        Show(*packageSingleUnit, products_.front());
    else
        multiplePackageUnit->RefreshAll();
}

void PopupPurchasePackage::OnTick(int64_t seconds) {
    if (seconds < 1) return OnClose();
    labelRemainTime->SetColor(Texts::PickRemainTimeColor(seconds, Color::White, TextColor::Gold));
    labelRemainTime->SetText(Texts::FormatRemainTimeClock(seconds, {RemainTimeFormat::DH}));
}

void PopupPurchasePackage::CleanUp() {
    if (auto* timer = countdown_.empty() ? nullptr : TimerManager::GetTimer(std::exchange(countdown_, {})))
        timer->UnregisterTickCallback({this, &PopupPurchasePackage::OnTick});
    multiplePackageUnit->Clear(); // A filled list would show old products in the next popup.
    const auto products = std::exchange(products_, {});
    if (products.size() == 1) return; // It is still new on its shelf.
    UserData::Transaction([&] {
        for (const auto* product : products) UserData::SavedShopBuyRecord::SetConfirmed(product->Id);
    });
}
