/*
 * Lists a friend and its costumes in a sliding panel, with the state and the offer of each. Open
 * collects the table rows into costumes_, and the grid calls FillCell, which passes a row to a
 * cell and on to the costume unit inside it. A click travels back through the Select delegate
 * given to Open. characterId_ says whose red dots to clear when the panel is hidden or changes to
 * another friend.
 */
#include "scenes/characters/Wardrobe.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/shop/ObtainWays.h"
#include "rules/shop/ShopRules.h"
#include "scenes/shop/ShopPurchases.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/UICostUnit.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/TimeStamp.h"

DESCRIBED(UICharacterSkinListUnit)
DESCRIBED(UIPanelSelectSkinUnit)
DESCRIBED(UIPanelSelectSkin)

using UserData::SavedCharacter;

namespace {
constexpr float NameLeft = -112, NameAboveOffer = 40; // A friend has nothing below its name.

// The friend that a pass lends has its own fur to go back to.
bool IsTheirs(const Table::tb_Character& row) {
    // Costumes of a lent friend are not lent with it: they have to be in the save.
    return SavedCharacter::SkinExist(row.ReferenceId, row.Id) || (row.IsBase() && Passes::IsTrialCharacter(row.Id));
}
}

// ---- A costume ----

void UICharacterSkinListUnit::Set(const Table::tb_Character& row) {
    // Keeps the address, not a copy, so the table row has to outlive its use here. ShowOffer and
    // the cell's click handler read it later.
    row_ = &row;
    const bool isOwned = IsTheirs(row), isWorn = Characters::GetShownId(row.ReferenceId) == row.Id;
    // The friend's own row passes for one without an ability, which hides the icon and empties the
    // text.
    const auto* ability = row.IsBase() ? nullptr : Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability);
    Get<SpriteWidget>()->SetSpriteName(isWorn ? "Row_Chosen" : "Row");
    spriteGrade->SetSpriteName(CharacterLooks::FrameOfGrade(Characters::GetBaseGrade(row.Id)));
    Icons::Show(spriteSkin, row.Atlas, row.Icon);
    labelName->SetText(TableManager::GetLocaleText(row.Locale));
    labelName->GetObject()->SetLocalPosition({NameLeft, row.IsBase() ? 0 : NameAboveOffer, 0});
    SetShown(spriteAbility, ability);
    if (ability) spriteAbility->SetSpriteName(ability->Icon);
    labelAbility->SetText(ability ? CharacterLooks::GetAbilityText(*ability, ability->GetStatByLevel(1)) : "");
    SetShown(objSelected, isWorn);
    // Must be set before ShowOffer, which reads the lock to grey the friend's own picture.
    SetShown(objLock, !isOwned && !isWorn);
    SetShown(objPassIcon, row.IsBase() && Passes::IsTrialCharacter(row.Id));
    SetShown(objReddot, isOwned && !row.IsBase() && SavedCharacter::CheckCharacterSkinReddot(row.Id));
    ShowOffer();
}

// Shows one of three things for a missing costume: a price if a product sells it, a text on how to
// get it, or the mark that the offer is over. Owned costumes and the friend itself get an empty
// offer.
void UICharacterSkinListUnit::ShowOffer() {
    const bool isOffered = !row_->IsBase() && !IsTheirs(*row_);
    const ObtainState offer = isOffered ? Characters::GetObtainState(*row_) : ObtainState();
    const auto* product = offer.isOver ? nullptr : offer.product;
    // Reset on each call, so that a unit reused for another costume can't buy the former one.
    productId_ = product ? product->Id : 0;
    spriteSkin->SetDisabledLook(offer.isOver || offer.isAway || (row_->IsBase() && objLock->IsActiveSelf()));
    SetShown(cost, product);
    if (product) cost->SetCost(Shop::GetMoneyOf(*product), product->Price);
    const bool hasText = isOffered && !product && !offer.isOver;
    labelGetType->SetText(hasText ? TableManager::GetLocaleText(offer.text) : "");
    SetShown(labelExpire, offer.isOver);
    // An end of 0 means that there is no time limit to show.
    const bool hasTime = offer.end != 0 && !offer.isOver;
    SetShown(spriteTime, hasTime);
    if (!hasTime) return;
    constexpr Color plenty = Color::White, lastMinutes = Color::FromRgb(0xffd27a);
    const int left = offer.end - TimeStamp::GetServerNow();
    labelRemainTime->SetText(Texts::FormatRemainTimeClock(left, {RemainTimeFormat::DH}));
    labelRemainTime->SetColor(Texts::PickRemainTimeColor(left, plenty, lastMinutes));
}

void UICharacterSkinListUnit::OnClicked_Buy() {
    SoundManager::PlayButtonSound();
    if (productId_) ShopPurchases::BuySkinProduct(productId_);
}

// ---- Its cell ----

void UIPanelSelectSkinUnit::Setup(const Table::tb_Character* row, const Select& select) {
    select_ = select;
    SetShown(objSkin, row);
    SetShown(objUpdate, !row);
    // Without a row objSkin is hidden but keeps the row it had before.
    if (row) objSkin->Set(*row);
}

void UIPanelSelectSkinUnit::OnClicked_Unit() {
    SoundManager::PlayButtonSound();
    const Select select = select_; // A copy, since the action may fill this cell again.
    // The hidden unit may still hold an old row or none at all, so the active state decides
    // whether there is something to select.
    if (objSkin->GetObject()->IsActiveSelf()) select(objSkin->GetRow()->Id);
}

// ---- All of them ----

void UIPanelSelectSkin::Open(int characterId, const UIPanelSelectSkinUnit::Select& select) {
    // Opening the same friend again changes nothing, not even the select action.
    if (IsOpen() && characterId == characterId_) return;
    // Has to run before characterId_ changes, or the red dots of the wrong friend would be
    // cleared.
    if (IsOpen()) MarkSeen();
    characterId_ = characterId;
    select_ = select;
    // Needs the new characterId_, and has to be done before Init, which takes the count and leads
    // to FillCell.
    costumes_ = GetCostumes();
    SlideIn();
    reuseGrid->Init(int(costumes_.size()), 0, {this, &UIPanelSelectSkin::FillCell});
}

std::vector<const Table::tb_Character*> UIPanelSelectSkin::GetCostumes() const {
    const bool isEarly = UserData::GetMaxStageId() < TableManager::GetConstInt(ConstKey::EventShopSkinStage);
    std::vector<const Table::tb_Character*> costumes;
    if (const auto* ids = Table::Character.GetCharacterIdsByReferenceId(characterId_))
        for (const int id : *ids)
            if (const auto* row = Table::Character.TryGetActiveCharacterById(id);
                row && !(hidesStalls && isEarly && Characters::IsFromEventShop(*row)))
                costumes.push_back(row);
    // False sorts before true, so the friend comes first whatever its Order: a friend with Order 5
    // gives (false, 5), ahead of a costume's (true, 1).
    std::ranges::sort(costumes, {}, [](const auto* row) { return std::pair(!row->IsBase(), row->Order); });
    // Added after sorting, because the sort reads through each pointer and a null would crash it.
    if (costumes.size() == 1) costumes.push_back(nullptr);
    return costumes;
}

void UIPanelSelectSkin::FillCell(ReuseScrollItem* item, int index) {
    if (auto* cell = item->Get<UIPanelSelectSkinUnit>()) cell->Setup(costumes_[size_t(index)], select_);
}

void UIPanelSelectSkin::OnShown() {
    EventBus::AddListener<ScreenChangedEvent>({this, &UIPanelSelectSkin::OnScreenChanged});
}
void UIPanelSelectSkin::OnHidden() {
    // Has to name the same object and method as in OnShown, or the listener would stay registered.
    EventBus::RemoveListener<ScreenChangedEvent>({this, &UIPanelSelectSkin::OnScreenChanged});
    MarkSeen();
}
void UIPanelSelectSkin::MarkSeen() {
    for (const int id : SavedCharacter::GetCharacterSkins(characterId_))
        UserData::RemoveReddot(ReddotType::Character, id);
}
