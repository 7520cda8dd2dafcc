// The shop's popups and cells in the gallery, also those that no screen opens yet.
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "rules/goods/RewardRules.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/PopupPurchasePackage.h"
#include "scenes/shop/PopupShopBonusJoin.h"
#include "scenes/shop/PopupStagePackageUnit.h"
#include "scenes/shop/PurchasePopups.h"
#include "scenes/shop/ShopCells.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Shop.h"
#include "ui/GalleryExamples.h"
#include "ui/GalleryPopups.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace {
// Basket, GoldPack and Costume are looked up in the shop table, and Costume also serves as the id
// of a skin. GuildBasket is given to a copied row further down.
constexpr int Basket = 911, GuildBasket = 999, GoldPack = 604, Costume = 101'901;

const Table::tb_Shop* Product(int id) {
    return Table::Shop.TryGetShopById(id);
}
// Counted from the server's clock at each call, so a popup that is opened again starts once more
// with 40 minutes.
unsigned SoonOver() {
    return unsigned(TimeStamp::GetServerNow() + 40 * TimeStamp::SecondsPerMinute);
}

const Table::tb_Shop* Offer(int id) { // On sale for as long as the popup says.
    constexpr int openForAll = 30;
    // Progress is raised here, not lowered: a player at stage 12 goes to 30, one at stage 45 stays
    // there.
    if (UserData::GetMaxStageId() < openForAll) UserData::SetMaxStageId(openForAll);
    // PopupStagePackageUnit takes the end of an offer from this record and not from its caller, so
    // it has to be written before the row is shown.
    UserData::SavedShopBuyRecord::SetEndTime(id, int(SoonOver()));
    return Product(id);
}

class GalleryShopCells : public Component {
public:
    void OnFirstFrame() override {
        const auto& products = Table::Shop.GetEventshopProducts();
        // Stops at the end of the shorter list. With four cells and six products the first four
        // products show; with six cells and four products the last two cells stay as they are.
        for (size_t i = 0; i < cells.size() && i < products.size(); ++i) {
            cells[i]->SetProduct(products[i], {});
            // The nearest camera above these cells is preferred, and the main one stands in when
            // there is none.
            cells[i]->SetCamera(GetObject()->GetAbove<Camera>() ? GetObject()->GetAbove<Camera>() : Camera::Main());
        }
        friendCell->SetProduct(Product(Costume), {});
        package->Setup(Offer(932), {});
    }

private:
    // The cells were instantiated and not opened as a popup, so closing means destroying the whole
    // object.
    void OnClicked_Close() { Destroy(GetObject()); }
    std::vector<Ref<PopupEventShopGridUnit>> cells;
    Ref<PopupEventShopSpecialUnit> friendCell;
    Ref<PopupStagePackageUnit> package;
    DESCRIBE_HERE(GalleryShopCells, Component, cells, friendCell, package, OnClicked_Close)
};

const GalleryExample examples[] = {
    {"Shop: question",
     [] {
         // The action for a yes is left empty: no purchase hangs on this question.
         if (auto* popup = PopupScene::Open<PopupPurchaseConfirm>(PopupId::PurchaseConfirm))
             popup->SetupProduct(Product(GoldPack), {});
     }},
    {"Shop: thanks",
     [] {
         // The basket is unpacked just for show. value() throws if there is nothing in it, so this
         // row must be one that can be expanded.
         const auto* row = Product(Basket);
         const auto lines =
             Rewards::ExpandPackageLines(row->DataGroupType, row->TargetId, row->TargetCount, MorvLogType::None);
         if (auto* popup = PopupScene::Open<PopupPurchaseComplete>(PopupId::PurchaseComplete))
             popup->Setup(row, lines.value());
     }},
    {"Shop: returns", [] { PopupScene::Show(PopupId::PurchaseRefundRule); }},
    {"Shop: new costume", [] { RewardResults::Popups.showSkin(Costume, true); }},
    {"Shop: too little gold",
     [] { ShopWays::OpenNotEnoughGoodsPopup(ShopTab::Gold, ShopEntryType::Lobby, 20'000, 0); }},
    {"Shop: one offer",
     [] {
         if (auto* popup = PopupScene::Open<PopupPurchasePackage>(PopupId::PurchasePackage))
             popup->SetupSingle(3, *Offer(930), SoonOver());
     }},
    {"Shop: three offers",
     [] {
         if (auto* popup = PopupScene::Open<PopupPurchasePackage>(PopupId::PurchasePackage))
             popup->SetupMultiple(2, {Offer(930), Offer(932), Offer(933)}, SoonOver());
     }},
    {"Shop: with a present",
     [] {
         // Static, because the popup keeps a pointer to the row and reads it after this function
         // has returned. The copy is made on the first run; the fields below are set again on
         // each.
         static Table::tb_Shop row = *Product(Basket); // Nothing on sale has one for a guild.
         // With an id of its own, the popup's mark in the buy record goes to 999 and not to the
         // real basket.
         row.Id = GuildBasket;
         row.UnlockTriggers.clear();
         row.DataGroupTypeGuild = DataGroupType::Item;
         row.TargetIdGuild = FixedItemId::Gold;
         row.TargetCountGuild = 500;
         row.BonusAmount = 1'000; // Of its gold.
         if (auto* popup = PopupScene::Open<PopupPurchasePackage>(PopupId::PurchasePackage))
             popup->SetupSingle(1, row, SoonOver());
     }},
    {"Shop: chances",
     [] {
         if (auto* popup = PopupScene::Open<PopupNotifyShop>(PopupId::NotifyShop)) popup->Show();
     }},
    {"Shop: market day",
     [] {
         if (auto* popup = PopupScene::Open<PopupShopBonusJoin>(PopupId::ShopBonusJoin)) popup->Setup();
     }},
    {"Shop: cells",
     [] {
         // Taking the front one relies on a gallery page being present. The cells become its
         // sibling, under the same parent.
         const auto pages = FindComponents(GalleryPopups::StaticType());
         Instantiate(Content::Load<Template>("Gallery/ShopCells")->Root(), pages.front()->GetObject()->Parent());
     }},
};
}
