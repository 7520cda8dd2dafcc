#include "scenes/shop/ShopCells.h"
#include "core/SceneSingleton.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardTexts.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/Names.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include "ui/ScreenHelpers.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIShopBaseItem)
DESCRIBED(UIShopGoodsItem)
DESCRIBED(UIShopSkinItem)
DESCRIBED(UIShopPackageItem)

namespace {
using PackageType = ShopPackageDisplay::PackageType;

// Hue of the card.
std::string_view HueOf(const Table::tb_Shop& row, PackageType type) {
    switch (type) {
    case PackageType::Event: return "Gold";
    case PackageType::Daily: return "Teal";
    case PackageType::Skin: return "Violet";
    case PackageType::Pass:
    case PackageType::Present: return "Leaf";
    default: return row.PopupGroup > 1 ? "Gold" : "Coral";
    }
}
}

void UIShopGoodsItem::SetProduct(const Table::tb_Shop* row, const Action& onChanged) {
    UIShopBaseItem::SetProduct(row, onChanged);
    if (!row) return;
    const bool isProfile = row->DataGroupType == DataGroupType::Profile;
    profile->GetObject()->SetActive(isProfile);
    sprite_Goods->GetObject()->SetActive(!isProfile);
    if (isProfile) profile->SetProfileItem(row->TargetId, {});
    GameUtil::ShowIcon(sprite_Goods, row->ThumbnailAtlas, row->Thumbnail);
    const ShopPackageDisplay::DisplayRewardInfo goods{row->DataGroupType, row->TargetId, row->TargetCount};
    const bool isCounted = row->TargetCount > 1 || row->DataGroupType == DataGroupType::Item;
    const auto* item = Table::Item.TryGetItemById(row->TargetId);
    const bool isPackage = item && item->Type == ItemType::Package;
    label_Amount->SetText(!isCounted                             ? ""
                          : isPackage                            ? TableManager::GetLocaleText(row->TitleLocale)
                          : item && item->Type == ItemType::Buff ? goods.GetCountText()
                                                                 : Text::Format("{0:N0}", row->TargetCount));
}

void UIShopSkinItem::SetProduct(const Table::tb_Shop* row, const Action& onChanged) {
    UIShopBaseItem::SetProduct(row, onChanged);
    const auto* skin = row ? Table::Character.TryGetActiveCharacterById(row->TargetId) : nullptr;
    if (skin) character->SetCharacter(*skin, true, false);
}

void UIShopPackageItem::SetProduct(const Table::tb_Shop* row, const Action& onChanged) {
    UIShopBaseItem::SetProduct(row, onChanged);
    if (!row) return;
    const PackageType type = ShopManager::GetDisplayModel(*row).Type;
    const std::string_view hue = HueOf(*row, type);
    card->SetSpriteName(fmt::format("Ui/Card_{}", hue));
    head->SetSpriteName(fmt::format("Ui/CardHead_{}", hue));
    obj_Present->SetActive(type == PackageType::Present);
    ShowMain(*row);
    ShowExtras(*row);
}

void UIShopPackageItem::ShowMain(const Table::tb_Shop& row) {
    const auto& main = ShopManager::GetDisplayModel(row).MainRewards;
    sprite_Alone->GetObject()->SetActive(main.empty());
    if (main.empty()) GameUtil::ShowIcon(sprite_Alone, row.ThumbnailAtlas, row.Thumbnail);
    const float step = 106, first = main.size() > 1 ? -step / 2 : 0;
    for (size_t i = 0; i < _arrayMainProductInfo.size(); ++i) {
        const MainProductInfo& view = _arrayMainProductInfo[i];
        view.ObjMain->SetActive(i < main.size());
        if (i >= main.size()) continue;
        view.ObjMain->SetLocalPosition({first + step * float(i), 0, 0});
        GameUtil::SetRewardIcon(main[i].DataGroupType, main[i].RewardId, view.SpriteIcon);
        view.LabelTitle->SetText(main[i].GetCountText());
    }
}

void UIShopPackageItem::ShowExtras(const Table::tb_Shop& row) {
    const auto& extras = ShopManager::GetDisplayModel(row).BonusRewards;
    const auto* popup = GetObject()->GetAbove<BasePopup>();
    const auto* screen = GetObject()->GetAbove<SceneController>();
    Camera* camera = popup ? popup->GetParentCamera() : screen ? screen->MainCamera.Get() : nullptr;
    for (size_t i = 0; i < _arrayRewardItem.size(); ++i) {
        _arrayRewardItem[i]->SetActive(i < extras.size());
        if (i < extras.size())
            _arrayRewardItem[i]->SetItemWithTooltip(extras[i].DataGroupType, extras[i].RewardId, extras[i].RewardCount,
                                                    E_TooltipArrowType::DownLeft, camera, false, false);
    }
    // Many small gifts stand in two lines, and what stands above them makes room.
    const bool isCrowded = extras.size() > 3;
    tray->SetSize(236, isCrowded ? 92 : 152);
    for (SceneObject* above : {tray->GetObject(), main.Get(), sprite_Alone->GetObject()})
        above->SetLocalPosition({0, isCrowded ? 98.f : 70.f, 0});
    sprite_Alone->GetObject()->SetLocalScale(Vector3(1, 1, 1) * (isCrowded ? 0.66f : 1));
    _gridReward->GetObject()->SetLocalPosition({0, isCrowded ? -30.f : -50.f, 0});
    _gridReward->RepositionNow();
}

void UIShopPackageItem::OnClicked_Present() {
    const auto* row = offer->GetProduct();
    if (!row) return;
    std::string text = TableManager::GetLocaleText(ShopText::GuildPresent);
    for (const auto& reward : ShopManager::GetDisplayModel(*row).PresentRewards)
        text += "\n" + TableManager::GetLocaleText(GameUtil::GetRewardNameKey(reward.DataGroupType, reward.RewardId)) +
                " " + reward.GetCountText();
    PopupScene::ShowToast(text, 3);
}
