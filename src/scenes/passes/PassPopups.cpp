/*
 * Runs the popups of a season pass: guide, offer, thanks, medals for sale and the end of the
 * season. Open picks the popup of a trail or of a fair by the group and passes that group to
 * SetupPass, which loads the row that ShowState later relies on. Where something is missing or
 * already settled, SetupPass closes the popup instead. The two kinds end differently: a trail is
 * settled as its last popup opens, a fair only as it closes, so that medals can still be spent in
 * between.
 */
#include "scenes/passes/PassPopups.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Characters.h"
#include "rules/characters/PlayerCards.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassSettlement.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassStall.h"
#include "scenes/shop/ShopCells.h"
#include "scenes/shop/ShopPurchases.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/RewardResults.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UICharacterAbilityStat.h"
#include "ui/UIProfile.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"

DESCRIBED(PassPopup)
DESCRIBED(PopupQelPassGuide)
DESCRIBED(PopupBattlePassGuide)
DESCRIBED(PassGiftsPopup)
DESCRIBED(PopupQelPassSalesPitch)
DESCRIBED(PopupBattlePassSalesPitch)
DESCRIBED(PopupQelPassPurchase)
DESCRIBED(PopupPurchaseBattlePass)
DESCRIBED(PopupQelPassTicketPocket)
DESCRIBED(PopupBattlePassTicketPocket)
DESCRIBED(PopupQelPassUnavailable)
DESCRIBED(PopupBattlePassUnavailable)

namespace {
void Open(PopupId ofTrail, PopupId ofFair, int group, const Action& onClose, bool mayOverlap) {
    const PopupId id = Passes::IsQelGroup(group) ? ofTrail : ofFair;
    // Nothing is set up if no popup comes back from PopupScene.
    if (auto* popup = PopupScene::Open<PassPopup>(id, onClose, mayOverlap)) popup->SetupPass(group);
}
}

void PassPopups::OpenGuide() {
    Open(PopupId::QelPassGuide, PopupId::BattlePassGuide, Passes::GetSavedGroup(), {}, true);
}
void PassPopups::OpenSalesPitch(int group, const Action& onClose) {
    Open(PopupId::QelPassSalesPitch, PopupId::BattlePassSalesPitch, group, onClose, true);
}
void PassPopups::OpenPurchased(int group) {
    Open(PopupId::QelPassPurchase, PopupId::PurchaseBattlePass, group, {}, true);
}
void PassPopups::OpenTickets() {
    Open(PopupId::QelPassTicketPocket, PopupId::BattlePassTicketPocket, Passes::GetSavedGroup(), {}, false);
}
void PassPopups::OpenUnavailable(int group, const Action& onClose) {
    Open(PopupId::QelPassUnavailable, PopupId::BattlePassUnavailable, group, onClose, false);
}

void PassPopup::SetupPass(int group) {
    // ShowState here and in the derived popups uses pass_ without a check, so a group that isn't
    // in the table closes the popup.
    pass_ = Table::Pass.TryGetPassByGroup(group);
    if (!pass_) return OnClose();
    look->ShowGroup(group);
    PlayOpenTween();
}

void PassPopup::ShowState() {
    labelTitle->SetText(Say(pass_->Title));
}

// ---- What the pass brings ----

const Table::tb_Character* PassGiftsPopup::GetGuest() const {
    // May be null, when the pass lends no active character, so callers check it.
    return Table::Character.TryGetActiveCharacterById(pass_->TrialCharacterId);
}

void PassGiftsPopup::ShowState() {
    PassPopup::ShowState();
    // A trail advertises its second row of rewards, a fair the multiple that its quests pay.
    labelMore->SetText(Passes::IsQelGroup(pass_->Group) ? Say(PassText::SecondRewards)
                                                        : Say(PassText::MoreFromQuests, pass_->StageCoinMultiple));
    labelMedals->SetText(Say(PassText::MedalsGift, pass_->RewardCount));
    labelHearts->SetText(Say(PassText::HeartsGift, TableManager::GetConstInt(ConstKey::MaxHeartWithPass)));

    const auto* guest = GetGuest();
    objGuest->SetActive(guest);
    spriteGrade->GetObject()->SetActive(guest);
    if (guest) spriteGrade->SetSpriteName(CharacterLooks::BadgeOfGrade(guest->Grade));
    const auto* ability = guest ? Table::CharacterAbility.TryGetCharacterAbilityById(guest->Ability) : nullptr;
    // Without a guest, or one without an ability, there is nothing to fill in below.
    if (!ability) return;
    const bool isForLamp = Abilities::GetTarget(ability->Type) == AbilityTargetType::Lamp;
    labelGuest->SetText(Say(isForLamp ? PassText::GuestLamp : PassText::GuestPlay, Say(guest->Locale)));
    Icons::Show(spriteAbility, "Icons", ability->Icon);
}

// ---- The offer ----

void PopupQelPassSalesPitch::SetupPass(int group) {
    // Looked up before the base class sets up the pass, because ShowState takes the price and the
    // tag from it. A group without a product has no offer to show.
    product_ = Table::Shop.TryGetPassShopByGroup(group);
    if (!product_) return OnClose();
    if (const auto* held = Passes::GetSaved()) {
        const Action close{this, &BasePopup::OnDefaultClose};
        // The offer of a trail closes by itself when the season ends. That of a fair only counts
        // down, and the end is handled when the player presses the purchase button.
        timer->StartTimer(unsigned(held->endTime), Passes::IsQelGroup(group) ? close : Action());
        // A trail counts as joined as soon as its offer opens, a fair when the offer closes.
        if (Passes::IsQelGroup(group)) Passes::SetCurrentJoined();
    }
    PassGiftsPopup::SetupPass(group);
}

void PopupQelPassSalesPitch::ShowState() {
    PassGiftsPopup::ShowState();
    labelDesc->SetText(Say(pass_->Desc));
    spritePassIcon->SetSpriteName(Passes::GetSpriteName(pass_->Group, pass_->Img));
    UIShopOffer::ShowPrice(*product_, *labelPrice, *spritePriceIcon);
    UIShopOffer::ShowTag(*product_, *spriteTag, *labelTag);
    // ShowState may run again while the popup is open, and the figure is to be spawned just once.
    if (!figure_) ShowGuest();
}

void PopupQelPassSalesPitch::ShowGuest() {
    const auto* guest = GetGuest();
    // Clears all badges first, then shows those of the guest. Moving each to the end lines them up
    // in the guest's order, whatever order the array has.
    for (const auto& badge : objBonusStageType) badge->SetActive(false);
    if (guest)
        for (const IngameType type : guest->BonusIngameType) { // The badges are in the order of the table.
            SceneObject* badge = objBonusStageType[size_t(BonusIconOf(type))];
            badge->SetActive(true);
            badge->MoveToEnd();
        }
    tableSkillInfo->RepositionNow();

    const auto* costume = Table::Character.TryGetActiveCharacterById(pass_->MainSkinId);
    // The pass's costume is shown if it belongs to the guest, or if there is no guest. Otherwise
    // the guest appears in person, so that the figure fits the texts about the ability.
    const bool isWornByGuest = costume && (!guest || costume->ReferenceId == guest->ReferenceId);
    const auto* shown = isWornByGuest ? costume : guest;
    if (!shown) return;
    figure_ = Figures::Spawn(shown->ChrPrefabs, transCharacterPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::StartFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(CharacterAniState::Front_Special);
}

void PopupQelPassSalesPitch::CleanUp() {
    // The figure comes from Figures and goes back there, also when none was spawned.
    Figures::Return(figure_);
}

void PopupQelPassSalesPitch::OnClicked_AbilityTooltip() {
    SoundManager::PlayButtonSound();
    const auto* guest = GetGuest();
    const auto* ability = guest ? Table::CharacterAbility.TryGetCharacterAbilityById(guest->Ability) : nullptr;
    const int level = guest ? Characters::GetMaxLevel(guest->Id) : 0; // Lent friends are at their top level.
    // Without a guest or an ability there is no info, and the button just makes its sound.
    const auto info = ability ? Abilities::GetInfo(guest->Id, level, IngameType::None) : std::nullopt;
    if (info)
        UIBaseTooltip::ShowAbility(spriteAbility->GetObject(), GetParentCamera(), TooltipArrow::DownLeft,
                                   Abilities::FormatAbilityText(Say(ability->Locale), *ability, info->value), *guest,
                                   IngameType::None);
}

void PopupQelPassSalesPitch::OnClicked_Purchase() {
    SoundManager::PlayButtonSound();
    // The state may have changed while the offer was open, so it is checked again before anything
    // is bought: first whether the pass is owned, then whether it is over, then whether another
    // season is held.
    if (Passes::IsHeldPurchased()) return OnClose();
    if (Passes::IsEndedUnrewarded()) {
        // Closes first, so that the popup about the end takes the place of the offer. The offer's
        // callback is left out.
        CloseWithoutCallback();
        return PassPopups::OpenUnavailable(pass_->Group);
    }
    if (Passes::GetSavedGroup() != pass_->Group)
        return CloseWithoutCallback(); // Without medals the next season has begun.
    // Continues after the thanks, which the callback's screen would close before they are seen.
    ShopPurchases::BuyProduct(product_, {this, [this] { CloseWithoutCallback(); }});
}

void PopupBattlePassSalesPitch::CloseStep(bool callBack) {
    PopupQelPassSalesPitch::CloseStep(callBack);
    // pass_ is null if the setup failed. The groups are compared so that a season which has begun
    // in the meantime isn't marked as joined by the offer of the one before.
    if (pass_ && Passes::GetSavedGroup() == pass_->Group) Passes::SetCurrentJoined();
}

// ---- The thanks ----

void PopupQelPassPurchase::SetupPass(int group) {
    // Set before the base class gets to close the popup over an unknown group, so that CleanUp
    // knows it has music to resume.
    isMusicPaused_ = true;
    SoundManager::PauseBgm(true);
    for (const auto sound : {PassSound::Fanfare, PassSound::Shimmer}) SoundManager::PlaySound(sound);
    PassGiftsPopup::SetupPass(group);
}

void PopupQelPassPurchase::ShowState() {
    PassGiftsPopup::ShowState();
    profile->SetUserProfile(PlayerCards::BuildOwn());
    profile->SetClickable(false);
}

void PopupQelPassPurchase::CleanUp() {
    // The exchange makes a second call do nothing, so music is resumed once for each pause.
    if (!std::exchange(isMusicPaused_, false)) return;
    SoundManager::StopLoopSound(PassSound::Shimmer);
    SoundManager::PauseBgm(false);
}

void PopupQelPassPurchase::CloseStep(bool callBack) {
    PassPopup::CloseStep(callBack);
    const SceneType screen = Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass;
    // After the thanks a trail leads on to its screen, a fair only if it was bought with the shop
    // shown. Both need the lobby as the main scene, and a screen that is already shown isn't
    // opened again.
    const bool leadsOn = Passes::IsQel() || SceneLoadingManager::IsSceneShown(SceneType::Shop);
    if (leadsOn && SceneLoadingManager::GetMainSceneType() == SceneType::Lobby &&
        !SceneLoadingManager::IsSceneShown(screen))
        SceneEscapeEventManager::Open(screen);
}

// ---- More medals ----

void PopupQelPassTicketPocket::SetupPass(int group) {
    PassPopup::SetupPass(group);
    if (const auto* held = Passes::GetSaved()) timer->StartTimer(unsigned(held->endTime), {});
}

void PopupQelPassTicketPocket::ShowState() {
    const auto& products = Table::Shop.GetPasscoinProducts();
    // Tickets beyond the number of products are hidden, and products beyond the number of tickets
    // aren't shown.
    for (size_t i = 0; i < tickets.size(); ++i) {
        tickets[i]->GetObject()->SetActive(i < products.size());
        if (i < products.size()) ShowTicket(*tickets[i], products[i]);
    }
}

// Once the pass is over, its price can still be read.
void PopupQelPassTicketPocket::ShowTicket(UIShopBaseItem& ticket, const Table::tb_Shop* product) {
    ticket.SetProduct(product, {});
    const bool isOver = Passes::IsEndedUnrewarded();
    for (Button* button : ticket.GetObject()->GetAllBelow<Button>(true)) {
        // The button is disabled first and its price treated afterwards, as the price is meant to
        // keep its normal look on a disabled button.
        button->SetEnabled(!isOver);
        Label* price = button->GetObject()->GetBelow<Label>(true);
        if (!price) continue;
        if (isOver) Prices::Show(*price, product->Price, true);
        price->SetDisabledLook(false);
        Prices::ShowReady(*price, !isOver);
    }
}

void PopupBattlePassTicketPocket::OnClicked_Help() {
    SoundManager::PlayButtonSound();
    UIBaseTooltip::ShowText(buttonHelp, GetParentCamera(), TooltipArrow::UpLeft, Say(PassText::FairHelp));
}

// ---- The end of a trail ----

void PopupQelPassUnavailable::SetupPass(int group) {
    // Opening this popup settles the pass, so it closes if the run is still going or was settled
    // before.
    if (!Passes::IsEndedUnrewarded()) return OnClose();
    // Has to be read before SettleEnded, which pays out gold.
    const int before = RewardManager::GetGold();
    auto lines = Passes::SettleEnded();
    if (Passes::IsEndedUnrewarded()) return OnClose(); // The device is full: the next visit tries again.
    // What the settled lines don't explain was paid for medals: if gold rises from 1000 to 1600
    // and the lines hold 200, then 400 came from medals. ShowState names this amount.
    goldForMedals_ = RewardManager::GetGold() - before - Rewards::SumGold(lines);
    PassPopup::SetupPass(group);
    std::erase_if(lines, [](const RewardInfo& line) { // Medals are gold now.
        return line.type == DataGroupType::Item && line.id == FixedItemId::Qelcoin;
    });
    // Only a list that isn't empty has a front to take the picture from.
    if (!lines.empty())
        RewardResults::OpenDefault(Say(PassText::RewardTitle), lines.front().type, lines.front().id,
                                   Rewards::MergeLines(lines), {});
}

void PopupQelPassUnavailable::ShowState() {
    PassPopup::ShowState();
    labelDesc->SetText(goldForMedals_ > 0 ? Say(PassText::OverCoins, goldForMedals_) : Say(PassText::OverText));
}

void PopupQelPassUnavailable::OnClicked_Confirm() {
    SoundManager::PlayButtonSound();
    OnClose();
}

// ---- The end of a shop ----

void PopupBattlePassUnavailable::SetupPass(int group) {
    if (!Passes::IsEndedUnrewarded()) return OnClose();
    Passes::ClaimAllQuests(); // Before the last stall opens, so that their medals can be spent there.
    stall->Setup(group, GetParentCamera());
    PassPopup::SetupPass(group);
}

void PopupBattlePassUnavailable::ShowState() {
    PassPopup::ShowState();
    labelCoins->SetText(Text::Format("{0:N0}", UserData::GetPassCoin()));
    // The stall is shown or the notice in its place, never both.
    const bool isOpen = Passes::HasCoinsFromOther();
    objShop->SetActive(isOpen);
    objExpire->SetActive(!isOpen);
}

void PopupBattlePassUnavailable::OnClicked_Close() {
    // Closing gives up the medals that are left as something to spend, so the player is asked
    // first. With none left the popup just closes.
    if (UserData::GetPassCoin() > 0)
        PopupScene::OpenNotice(NoticeId::LeavePassOffer, {this, &BasePopup::OnDefaultClose});
    else
        OnClose();
}

void PopupBattlePassUnavailable::CloseStep(bool callBack) {
    PassPopup::CloseStep(callBack);
    // Nothing is left to settle if the popup closed itself in SetupPass for that reason.
    if (!Passes::IsEndedUnrewarded()) return;
    // Taken while the run is still unrewarded, since SettleEnded ends that state.
    const int gold = Passes::GetGoldAtEnd();
    Passes::SettleEnded();
    if (Passes::IsEndedUnrewarded()) return; // The device is full.
    // The screen of the fair would otherwise stay open for a season that has just been settled.
    if (SceneLoadingManager::IsSceneShown(SceneType::BattlePass))
        SceneLoadingManager::GetController(SceneType::BattlePass)->CloseScene();
    // Without gold there is no result to show, though the run is settled all the same.
    if (gold == 0) return;
    const RewardInfo line{
        .type = DataGroupType::Item, .id = FixedItemId::Gold, .count = gold, .logType = MorvLogType::PasscoinToGold};
    RewardResults::OpenWithDescription(Say(PassText::RewardTitle), Say(PassText::OverCoins, gold), line.type, line.id,
                                       {line}, {});
}
