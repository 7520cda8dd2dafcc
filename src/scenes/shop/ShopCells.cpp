/*
 * Fills the cells of the shop's lists from rows of the shop table. SetProduct is the way in: it
 * lets the cell draw its goods through ShowGoods, then gives the row and the action after a
 * purchase to the cell's offer. Package cells read ShopManager::GetDisplayModel for their type and
 * rewards, and draw in steps that share the widgets, so that ShowExtras has to follow ShowFriend.
 * Cells are used again for other rows, which is why most steps switch parts off as well as on.
 */
#include "scenes/shop/ShopCells.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/content/Content.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Characters.h"
#include "rules/shop/ShopManager.h"
#include "scenes/passes/PassCells.h"
#include "scenes/shop/Names.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Pass.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/ShopPopupGroup.h"
#include "ui/BasePopup.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/TextColors.h"
#include "ui/Tooltips.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "ui/UISlotItemTooltip.h"
#include "util/AssetPaths.h"

DESCRIBED(UIShopBaseItem)
DESCRIBED(UIShopGoodsItem)
DESCRIBED(UIShopSkinItem)
DESCRIBED(UIShopPackageItem)
DESCRIBED(PopupEventShopGridUnit)
DESCRIBED(PopupEventShopSpecialUnit)

namespace {
using PackageType = ShopPackageDisplay::PackageType;

// Hue of the card.
std::string_view HueOf(const Table::tb_Shop& row, PackageType type) {
    // The hue becomes the end of two sprite names, "Ui/Card_" and "Ui/CardHead_", so a new hue
    // needs a sprite for both. A type without a case of its own goes by PopupGroup: 0 or 1 gives
    // Coral, 2 gives Gold.
    switch (type) {
    case PackageType::Event: return "Gold";
    case PackageType::Daily: return "Teal";
    case PackageType::Skin: return "Violet";
    case PackageType::Pass:
    case PackageType::Present: return "Leaf";
    default: return row.PopupGroup > 1 ? "Gold" : "Coral";
    }
}

// The ability of a friend, or of the friend in a costume.
std::string AbilityOf(const Table::tb_Character& row) {
    // The text belongs to the row's own Id, but the level is the one owned under ReferenceId.
    return CharacterLooks::DescribeAbility(row.Id, Characters::GetOwnedLevel(row.ReferenceId));
}

// Beside it the card shows what the costume adds.
std::string AbilityWithoutCostume(const Table::tb_Character& costume) {
    // Goes back from the costume to its base row and describes that row's ability at the level at
    // which it is owned. Without a base row or an ability the text is empty.
    const auto* base = Characters::GetBaseRow(costume.Id);
    const auto* ability = base ? Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability) : nullptr;
    if (!ability) return {};
    const float stat = ability->GetStatByLevel(Characters::GetOwnedLevel(base->Id));
    return Abilities::FormatAbilityText(Say(ability->Locale), *ability, stat);
}

// Looks only at the main rewards, and the first character among them decides. If that one has no
// active row the result is null, even when another character follows, so callers must check it.
const Table::tb_Character* FriendIn(const Table::tb_Shop& row) {
    for (const auto& reward : ShopManager::GetDisplayModel(row).mainRewards)
        if (reward.dataGroupType == DataGroupType::Character)
            return Table::Character.TryGetActiveCharacterById(reward.rewardId);
    return nullptr;
}

// Goods that are not items have no item row and end up white, like items other than gold and
// diamonds.
Color AmountColorOf(const ShopPackageDisplay::DisplayRewardInfo& goods) {
    const auto* item =
        goods.dataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(goods.rewardId) : nullptr;
    if (item && item->Type == ItemType::Diamond) return Color::FromRgb(0xc4ecff);
    return item && item->Type == ItemType::Gold ? TextColor::Gold : Color::White;
}

void SetWords(Label& label, std::string_view text) { // An empty text takes no room.
    label.SetText(text);
    // Switching the object in both directions also brings back a label that an earlier row of the
    // same cell had hidden.
    label.GetObject()->SetActive(!text.empty());
}
}

// ShowGoods comes first because a package sets the offer's buyHue there, before the offer is
// shown. A null row skips the drawing, but the offer is still told of it.
void UIShopBaseItem::SetProduct(const Table::tb_Shop* row, const Action& bought) {
    if (row) ShowGoods(*row);
    offer->Show(row, bought);
}

// ---- Goods and costumes ----

void UIShopGoodsItem::ShowGoods(const Table::tb_Shop& row) {
    // TargetId means different things by DataGroupType: here the id of a profile item, below the
    // id of an item.
    const bool isProfile = row.DataGroupType == DataGroupType::Profile;
    profile->GetObject()->SetActive(isProfile);
    spriteGoods->GetObject()->SetActive(!isProfile);
    if (isProfile) profile->SetProfileItem(row.TargetId, {});
    Icons::Show(spriteGoods, row.ThumbnailAtlas, row.Thumbnail);

    // Stays null for goods that are not items. These then have no amount, and their name is not
    // held back by a purchase limit.
    const auto* item = row.DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(row.TargetId) : nullptr;
    const bool isBuff = item && item->Type == ItemType::Buff, isPackage = item && item->Type == ItemType::Package;
    const ShopPackageDisplay::DisplayRewardInfo goods{row.DataGroupType, row.TargetId, row.TargetCount};
    const bool isCounted = item && !isPackage;
    // Packages and goods that are not items show no amount. Buffs take the text of GetCountText in
    // place of the bare number.
    SetWords(*labelAmount, !isCounted ? "" : isBuff ? goods.GetCountText() : Text::Format("{0:N0}", row.TargetCount));
    labelAmount->SetColor(AmountColorOf(goods));
    constexpr ShopCategoryType nameless[] = {ShopCategoryType::Gold, ShopCategoryType::Diamond,
                                             ShopCategoryType::Eventshop};
    const bool hasName = std::ranges::find(nameless, row.ShopCategoryType) == std::end(nameless);
    const bool hasRoom = !isCounted || row.LimitCount == 0; // Whether the name fits below the amount.
    // The name needs both conditions. An item with an amount and a LimitCount of 3 shows only the
    // amount; with a LimitCount of 0 it shows both, unless its category is one of the nameless
    // ones.
    SetWords(*labelName, hasName && hasRoom ? Say(row.TitleLocale) : "");
}

void UIShopSkinItem::ShowGoods(const Table::tb_Shop& row) {
    // TargetId is the costume's own character row. The slot shows the costume, while the label
    // describes the base friend's ability.
    const auto* skin = Table::Character.TryGetActiveCharacterById(row.TargetId);
    labelAbout->SetText(skin ? AbilityWithoutCostume(*skin) : "");
    if (skin) character->SetCharacter(*skin);
}

// ---- Packages ----

void UIShopPackageItem::ShowGoods(const Table::tb_Shop& row) {
    const PackageType type = ShopManager::GetDisplayModel(row).type;
    // Has to be set before SetProduct calls the offer's Show.
    offer->buyHue = type == PackageType::Daily ? "Leaf" : "Violet";
    const std::string_view hue = HueOf(row, type);
    card->SetSpriteName(fmt::format("Ui/Card_{}", hue));
    head->SetSpriteName(fmt::format("Ui/CardHead_{}", hue));
    const auto* group =
        type == PackageType::Event ? Table::ShopPopupGroup.TryGetShopPopupGroupById(row.PopupGroup) : nullptr;
    // An event takes its backdrop from its popup group and a costume from its own row. Other types
    // pass an empty name, which hides the backdrop left by an earlier row.
    ShowBackdrop(*textureBG, group ? group->ShopBodName : type == PackageType::Skin ? row.BgTexture : "");
    objPresent->SetActive(type == PackageType::Present);
    ShowMain(row);
    ShowFriend(row);
    // Must come after ShowFriend, since it chooses the arrangement by whether the guest's sprite
    // is active.
    ShowExtras(row);
    ShowWords(row);
}

void UIShopPackageItem::ShowBackdrop(TextureWidget& backdrop, std::string_view name) {
    // An empty name returns no error and loads nothing; it only switches the object off.
    backdrop.GetObject()->SetActive(!name.empty());
    if (!name.empty())
        backdrop.SetTexture(Content::Load<Texture>(AssetPathUtil::GetAddress(AssetCategory::Tex_Popup, name)));
}

void UIShopPackageItem::ShowMain(const Table::tb_Shop& row) {
    const auto& display = ShopManager::GetDisplayModel(row);
    const auto& goods = display.mainRewards;
    // The product's own thumbnail stands in when the display model has no main rewards.
    spriteAlone->GetObject()->SetActive(goods.empty());
    if (goods.empty()) Icons::Show(spriteAlone, row.ThumbnailAtlas, row.Thumbnail);
    main->GetObject()->SetActive(display.type != PackageType::Skin);
    // Runs over the views and not over the goods, so that views left from an earlier row are
    // hidden. With three views and two goods, i = 2 is switched off and skipped. Goods beyond the
    // last view are not shown.
    for (size_t i = 0; i < arrayMainProductInfo.size(); ++i) {
        const MainProductInfo& view = arrayMainProductInfo[i];
        view.objMain->SetActive(i < goods.size());
        if (i >= goods.size()) continue;
        Icons::ShowReward(goods[i].dataGroupType, goods[i].rewardId, view.spriteIcon);
        view.labelTitle->SetText(goods[i].GetCountText());
        view.labelTitle->SetColor(AmountColorOf(goods[i]));
    }
    // Placed after the loop, when it is settled which views are active.
    main->RepositionNow();
}

void UIShopPackageItem::ShowFriend(const Table::tb_Shop& row) {
    const auto* shown = FriendIn(row);
    // The character and the tray exclude each other. A costume offer without an active character
    // among its main rewards falls back to the tray.
    const bool isAlone = ShopManager::GetDisplayModel(row).type == PackageType::Skin && shown;
    character->GetObject()->SetActive(isAlone);
    tray->GetObject()->SetActive(!isAlone);
    if (isAlone) character->SetCharacter(*shown);
    const auto* pass =
        row.ShopCategoryType == ShopCategoryType::Pass ? Table::Pass.TryGetPassByGroup(row.Group) : nullptr;
    spritePassBG->GetObject()->SetActive(pass);
    if (pass) spritePassBG->SetSpriteName(Passes::GetSpriteName(row.Group, "Banner"));
    // A guest appears only if the row is in the Pass category, its group has a pass, and the pass
    // names an active character. ShowExtras later reads this result from the sprite.
    const auto* guest = pass ? Table::Character.TryGetActiveCharacterById(pass->TrialCharacterId) : nullptr;
    spriteGuest->GetObject()->SetActive(guest);
    if (guest) Icons::Show(spriteGuest, guest->Atlas, guest->Icon);
}

void UIShopPackageItem::ShowExtras(const Table::tb_Shop& row) {
    const auto& display = ShopManager::GetDisplayModel(row);
    // Passes show no small goods, even if their display model lists some.
    const size_t count = display.type == PackageType::Pass ? 0 : display.bonusRewards.size();
    for (size_t i = 0; i < arrayRewardItem.size(); ++i) {
        arrayRewardItem[i]->SetActive(i < count);
        if (i >= count) continue;
        const auto& extra = display.bonusRewards[i];
        arrayRewardItem[i]->SetItemWithTooltip(extra.dataGroupType, extra.rewardId, extra.rewardCount,
                                               TooltipArrow::DownLeft, FindCamera());
    }
    // The first match wins: a daily offer is a Chest even with a guest, and a guest counts before
    // the question whether there are small goods.
    const Kind kind = display.type == PackageType::Daily         ? Kind::Chest
                      : spriteGuest->GetObject()->IsActiveSelf() ? Kind::WithGuest
                      : display.bonusRewards.empty()             ? Kind::Bare
                                                                 : Kind::Basket;
    // The entries must stand in the order of Kind: Basket is 0, Bare 1, Chest 2 and WithGuest 3. A
    // Kind without an entry makes at() throw.
    const Arrangement& place = arrangements.at(size_t(kind));
    tray->SetHeight(place.trayHeight);
    tray->GetObject()->SetLocalPosition({0, place.middle, 0});
    main->GetObject()->SetLocalPosition({0, place.middle, 0});
    spriteAlone->GetObject()->SetLocalPosition({place.picture.x, place.picture.y, 0});
    spriteAlone->GetObject()->SetLocalScale(Vector3::One * place.pictureScale);
    // Four small goods form two rows of two instead of three and one. Five still break into three
    // and two.
    gridReward->maxPerLine = count == 4 ? 2 : 3;
    constexpr float lift = 25; // No amounts hang down from the picture of an offer without large goods.
    // The lift is added to the arrangement's own height: extras of -40 would put the grid at -15.
    const bool isLifted = display.type == PackageType::Event && display.mainRewards.empty();
    gridReward->GetObject()->SetLocalPosition({0, place.extras + (isLifted ? lift : 0), 0});
    gridReward->RepositionNow();
}

void UIShopPackageItem::ShowWords(const Table::tb_Shop& row) {
    const PackageType type = ShopManager::GetDisplayModel(row).type;
    const auto* shown = FriendIn(row);
    const auto* pass = type == PackageType::Pass ? Table::Pass.TryGetPassByGroup(row.Group) : nullptr;
    // A pass is described by its own text and a costume by the ability of the friend who wears it.
    // For the rest the label is hidden.
    SetWords(*labelAbout, pass ? Say(pass->Desc) : type == PackageType::Skin && shown ? AbilityOf(*shown) : "");
    // For a daily offer TargetId names a package group, whose PickCount is put into the text about
    // draws.
    const auto* chest = type == PackageType::Daily ? Table::ItemPackage.TryGetPackageGroupById(row.TargetId) : nullptr;
    SetWords(*labelDraws, chest ? Say(ShopText::Draws, chest->PickCount) : "");
}

Camera* UIShopPackageItem::FindCamera() const {
    // A popup around the cell is asked before the screen, so a cell inside a popup gets the
    // popup's parent camera. Outside both the result is null.
    if (const auto* popup = GetObject()->GetAbove<BasePopup>()) return popup->GetParentCamera();
    const auto* screen = GetObject()->GetAbove<SceneController>();
    return screen ? screen->MainCamera.Get() : nullptr;
}

void UIShopPackageItem::OnClicked_Present() {
    const auto* row = offer->GetProduct();
    Camera* camera = FindCamera();
    SceneObject* place = objPresent;
    // The tooltip is spawned last in this condition, so none is made without a product or a camera
    // to place it with.
    UIBaseTooltip* tooltip = row && camera ? UIBaseTooltip::Spawn("TooltipPresent", place) : nullptr;
    if (!tooltip) return;
    // The arrow follows the half of the view in which the present lies: x = 0.7 gives UpRight,
    // while 0.3 and exactly 0.5 give UpLeft.
    const bool isRight = camera->WorldToViewport(place->Position()).x > 0.5f;
    RewardLines present;
    for (const auto& reward : ShopManager::GetDisplayModel(*row).presentRewards)
        present.push_back({reward.dataGroupType, reward.rewardId, reward.rewardCount});
    tooltip->SetupRewards(camera, isRight ? TooltipArrow::UpRight : TooltipArrow::UpLeft, Say(ShopText::GuildPresent),
                          present);
    PopupScene::ShowTooltip(tooltip);
}

// ---- The shop of an event ----

void PopupEventShopGridUnit::SetCamera(Camera* camera) {
    camera_ = camera;
}

void PopupEventShopGridUnit::OnClicked_ToolTip() {
    // The sound answers the touch even if no tooltip follows for want of a product or camera.
    SoundManager::PlayButtonSound();
    const auto* row = offer->GetProduct();
    if (!row || !camera_) return;
    Tooltips::ShowReward(TooltipArrow::DownRight, row->DataGroupType, row->TargetId, GetObject(), camera_);
}

void PopupEventShopSpecialUnit::ShowGoods(const Table::tb_Shop& row) {
    const auto* shown = Table::Character.TryGetActiveCharacterById(row.TargetId);
    if (!shown) return;
    characterSlot->SetCharacter(*shown);
    // In the Passshop category the text is for level 1, whatever level the player owns. Elsewhere
    // AbilityOf goes by the owned level.
    const bool isAtFair = row.ShopCategoryType == ShopCategoryType::Passshop; // It shows the first level.
    labelAbility->SetText(isAtFair ? CharacterLooks::DescribeAbility(shown->Id, 1) : AbilityOf(*shown));
}
