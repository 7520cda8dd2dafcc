#include "scenes/passes/PassPopups.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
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
#include "rules/shop/ShopManager.h"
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
#include "ui/Tooltips.h"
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

void PassPopups::OpenGuide() {
    PopupScene::Open(Passes::IsQel() ? PopupId::QelPassGuide : PopupId::BattlePassGuide, {}, true);
}
void PassPopups::OpenSalesPitch(int group, const Action& onClose) {
    const auto id = Passes::IsQelGroup(group) ? PopupId::QelPassSalesPitch : PopupId::BattlePassSalesPitch;
    if (auto* popup = PopupScene::Open<PopupQelPassSalesPitch>(id, onClose, true)) popup->SetupPass(group);
}
void PassPopups::OpenPurchased(int group) {
    const auto id = Passes::IsQelGroup(group) ? PopupId::QelPassPurchase : PopupId::PurchaseBattlePass;
    if (auto* popup = PopupScene::Open<PopupQelPassPurchase>(id, {}, true)) popup->Setup(group);
}
void PassPopups::OpenTickets(const Action& onClose) {
    const auto id = Passes::IsQel() ? PopupId::QelPassTicketPocket : PopupId::BattlePassTicketPocket;
    if (auto* popup = PopupScene::Open<PopupQelPassTicketPocket>(id, onClose)) popup->Setup();
}
void PassPopups::OpenUnavailable(int group, const Action& onClose) {
    if (!Passes::IsQelGroup(group)) {
        if (auto* popup = PopupScene::Open<PopupBattlePassUnavailable>(PopupId::BattlePassUnavailable, onClose))
            popup->SetupPass(group);
    } else if (auto* popup = PopupScene::Open<PopupQelPassUnavailable>(PopupId::QelPassUnavailable, onClose))
        popup->SetupPass(group);
}

const Table::tb_Pass* PassPopup::ShowPass(int group) {
    const auto* pass = Table::Pass.TryGetPassByGroup(group);
    look->ShowGroup(group);
    labelTitle->SetText(pass ? Say(pass->Title) : "");
    return pass;
}

void PopupQelPassGuide::Open(Camera* camera, const Action& onClose) {
    PassPopup::Open(camera, onClose);
    ShowPass(Passes::GetSavedGroup());
    PlayOpenTween();
}

// ---- What the pass brings ----

const Table::tb_Pass* PassGiftsPopup::ShowGifts(int group) {
    const auto* pass = ShowPass(group);
    if (!pass) return nullptr;
    labelMore->SetText(Passes::IsQelGroup(group) ? Say(PassText::SecondRewards)
                                                 : Say(PassText::MoreFromQuests, pass->StageCoinMultiple));
    labelMedals->SetText(Say(PassText::MedalsGift, pass->RewardCount));
    labelHearts->SetText(Say(PassText::HeartsGift, TableManager::GetConstInt(ConstKey::MaxHeartWithPass)));

    guest_ = Table::Character.TryGetActiveCharacterById(pass->TrialCharacterId);
    objGuest->SetActive(guest_);
    spriteGrade->GetObject()->SetActive(guest_);
    if (guest_) spriteGrade->SetSpriteName(CharacterLooks::BadgeOfGrade(guest_->Grade));
    const auto* ability = guest_ ? Table::CharacterAbility.TryGetCharacterAbilityById(guest_->Ability) : nullptr;
    if (!ability) return pass;
    const bool isForLamp = Abilities::GetTarget(ability->Type) == AbilityTargetType::Lamp;
    labelGuest->SetText(Say(isForLamp ? PassText::GuestLamp : PassText::GuestPlay, Say(guest_->Locale)));
    Icons::Show(spriteAbility, "Icons", ability->Icon);
    return pass;
}

// ---- The offer ----

void PopupQelPassSalesPitch::SetupPass(int group) {
    group_ = group;
    const auto* pass = ShowGifts(group);
    const auto* product = Table::Shop.TryGetPassShopByGroup(group);
    if (!pass || !product) return OnClose();
    ShopManager::RebuildGoodsLists(); // The lists may be older than the pass.
    labelDesc->SetText(Say(pass->Desc));
    spritePassIcon->SetSpriteName(Passes::GetSpriteName(group, pass->Img));
    Prices::Show(*labelPrice, product->Price, RewardManager::GetGoodsCount(product->ShopGoodsType) >= product->Price);
    Icons::ShowCurrency(product->ShopGoodsType, spritePriceIcon);
    UIShopOffer::ShowTag(*product, *spriteTag, *labelTag);
    ShowGuest(*pass);
    if (const auto* held = Passes::GetSaved()) {
        const Action close{this, &BasePopup::OnDefaultClose};
        timer->StartTimer(unsigned(held->endTime), Passes::IsQelGroup(group) ? close : Action());
        if (Passes::IsQelGroup(group)) Passes::SetCurrentJoined();
    }
    PlayOpenTween();
}

void PopupQelPassSalesPitch::ShowGuest(const Table::tb_Pass& pass) {
    for (const auto& badge : objBonusStageType) badge->SetActive(false);
    if (guest_)
        for (const IngameType type : guest_->BonusIngameType) { // The badges are in the order of the table.
            SceneObject* badge = objBonusStageType[size_t(BonusIconOf(type))];
            badge->SetActive(true);
            badge->MoveToEnd();
        }
    tableSkillInfo->RepositionNow();

    const auto* costume = Table::Character.TryGetActiveCharacterById(pass.MainSkinId);
    const bool isWornByGuest = costume && (!guest_ || costume->ReferenceId == guest_->ReferenceId);
    const auto* shown = isWornByGuest ? costume : guest_;
    if (!shown) return;
    figure_ = Figures::Spawn(shown->ChrPrefabs, transCharacterPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::StartFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(CharacterAniState::Front_Special);
}

void PopupQelPassSalesPitch::CleanUp() {
    timer->StopTimer();
    Figures::Return(figure_);
}

void PopupQelPassSalesPitch::OnClicked_AbilityTooltip() {
    SoundManager::PlayButtonSound();
    const auto* ability = guest_ ? Table::CharacterAbility.TryGetCharacterAbilityById(guest_->Ability) : nullptr;
    const int level = guest_ ? Characters::GetMaxLevel(guest_->Id) : 0; // Guests come at their top level.
    const auto info = ability ? Abilities::GetInfo(guest_->Id, level, IngameType::None) : std::nullopt;
    if (info)
        UIBaseTooltip::ShowAbility(spriteAbility->GetObject(), GetParentCamera(), TooltipArrow::DownLeft,
                                   Abilities::FormatAbilityText(Say(ability->Locale), *ability, info->value), *guest_,
                                   IngameType::None);
}

void PopupQelPassSalesPitch::OnClicked_Purchase() {
    SoundManager::PlayButtonSound();
    if (Passes::IsHeldPurchased()) return OnClose();
    if (Passes::IsEndedUnrewarded()) {
        CloseWithoutCallback();
        return PassPopups::OpenUnavailable(group_);
    }
    if (Passes::GetSavedGroup() != group_) return CloseWithoutCallback(); // Without medals the next season has begun.
    // Continues after the thanks, which the callback's screen would close before they are seen.
    ShopPurchases::BuyProduct(Table::Shop.TryGetPassShopByGroup(group_), {this, [this] { CloseWithoutCallback(); }});
}

void PopupBattlePassSalesPitch::CloseStep(bool callBack) {
    PopupQelPassSalesPitch::CloseStep(callBack);
    if (Passes::GetSavedGroup() == group_) Passes::SetCurrentJoined();
}

// ---- The thanks ----

void PopupQelPassPurchase::Setup(int group) {
    if (!ShowGifts(group)) return OnClose();
    profile->SetUserProfile(PlayerCards::BuildOwn());
    profile->SetClickable(false);
    isMusicPaused_ = true;
    SoundManager::PauseBgm(true);
    for (const auto sound : {PassSound::Fanfare, PassSound::Shimmer}) SoundManager::PlaySound(sound);
    PlayOpenTween();
}

void PopupQelPassPurchase::CleanUp() {
    if (!std::exchange(isMusicPaused_, false)) return;
    SoundManager::StopLoopSound(PassSound::Shimmer);
    SoundManager::PauseBgm(false);
}

void PopupQelPassPurchase::CloseStep(bool callBack) {
    PassPopup::CloseStep(callBack);
    const SceneType screen = Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass;
    const bool leadsOn = Passes::IsQel() || SceneLoadingManager::IsSceneShown(SceneType::Shop);
    if (leadsOn && SceneLoadingManager::GetMainSceneType() == SceneType::Lobby &&
        !SceneLoadingManager::IsSceneShown(screen))
        SceneEscapeEventManager::Open(screen);
}

// ---- More medals ----

void PopupQelPassTicketPocket::Setup() {
    look->ShowGroup(Passes::GetSavedGroup());
    RefreshTickets();
    const auto* held = Passes::GetSaved();
    timer->StartTimer(unsigned(held ? held->endTime : 0), {this, &PopupQelPassTicketPocket::OnTimeOver});
    PlayOpenTween();
}

void PopupQelPassTicketPocket::CleanUp() {
    timer->StopTimer();
}

void PopupQelPassTicketPocket::RefreshTickets() {
    const auto& products = Table::Shop.GetPasscoinProducts();
    for (size_t i = 0; i < tickets.size(); ++i) {
        tickets[i]->GetObject()->SetActive(i < products.size());
        if (i < products.size()) ShowTicket(*tickets[i], products[i]);
    }
}

// Once the pass is over, its price can still be read.
void PopupQelPassTicketPocket::ShowTicket(UIShopBaseItem& ticket, const Table::tb_Shop* product) {
    ticket.SetProduct(product, {this, &PopupQelPassTicketPocket::RefreshTickets});
    const bool isOver = Passes::IsEndedUnrewarded();
    for (Button* button : ticket.GetObject()->GetAllBelow<Button>(true)) {
        button->SetEnabled(!isOver);
        Label* price = button->GetObject()->GetBelow<Label>(true);
        if (!price) continue;
        if (isOver) Prices::Show(*price, product->Price, true);
        price->SetDisabledLook(false);
        Prices::ShowReady(*price, !isOver);
    }
}

void PopupQelPassTicketPocket::OnTimeOver() {
    RefreshTickets();
}

void PopupBattlePassTicketPocket::OnClicked_Help() {
    SoundManager::PlayButtonSound();
    auto* tooltip = Tooltips::Spawn(buttonHelp);
    if (!tooltip) return;
    tooltip->SetupText(GetParentCamera(), TooltipArrow::UpLeft, Say(PassText::FairHelp));
    PopupScene::ShowTooltip(tooltip);
}

// ---- The end of a trail ----

void PopupQelPassUnavailable::SetupPass(int group) {
    if (!ShowPass(group) || !Passes::IsEndedUnrewarded()) return OnClose();
    const int before = RewardManager::GetGold();
    auto lines = Passes::SettleEnded();
    if (Passes::IsEndedUnrewarded()) return OnClose(); // The device is full: the next visit tries again.
    const int gold = RewardManager::GetGold() - before - Rewards::SumGold(lines); // It was paid for medals.
    labelDesc->SetText(gold > 0 ? Say(PassText::OverCoins, gold) : Say(PassText::OverText));
    PlayOpenTween();
    std::erase_if(lines, [](const RewardInfo& line) { // Medals are gold now.
        return line.type == DataGroupType::Item && line.id == FixedItemId::Qelcoin;
    });
    if (!lines.empty())
        RewardResults::OpenDefault(Say(PassText::RewardTitle), lines.front().type, lines.front().id,
                                   Rewards::MergeLines(lines), {});
}

void PopupQelPassUnavailable::OnClicked_Confirm() {
    SoundManager::PlayButtonSound();
    OnClose();
}

// ---- The end of a shop ----

void PopupBattlePassUnavailable::SetupPass(int group) {
    if (!Passes::IsEndedUnrewarded()) return OnClose();
    Passes::ClaimAllQuests(); // Before the last stall opens, so that their medals can be spent there.
    ShowPass(group);
    const bool isOpen = Passes::HasCoinsFromOther();
    objShop->SetActive(isOpen);
    objExpire->SetActive(!isOpen);
    PlayOpenTween();
    ShowCoins();
    if (isOpen) stall->Show(group, true, GetParentCamera(), {this, &PopupBattlePassUnavailable::ShowCoins});
}

void PopupBattlePassUnavailable::ShowCoins() {
    labelCoins->SetText(Text::Format("{0:N0}", UserData::GetPassCoin()));
}

void PopupBattlePassUnavailable::OnClicked_Close() {
    if (UserData::GetPassCoin() > 0)
        PopupScene::OpenNotice(NoticeId::LeavePassOffer, {this, &BasePopup::OnDefaultClose});
    else
        OnClose();
}

void PopupBattlePassUnavailable::CloseStep(bool callBack) {
    PassPopup::CloseStep(callBack);
    if (!Passes::IsEndedUnrewarded()) return;
    const int gold = Passes::GetGoldAtEnd();
    Passes::SettleEnded();
    if (Passes::IsEndedUnrewarded()) return; // The device is full.
    if (SceneLoadingManager::IsSceneShown(SceneType::BattlePass))
        SceneLoadingManager::GetController(SceneType::BattlePass)->CloseScene();
    if (gold == 0) return;
    const RewardInfo line{
        .type = DataGroupType::Item, .id = FixedItemId::Gold, .count = gold, .logType = MorvLogType::PasscoinToGold};
    RewardResults::OpenWithDescription(Say(PassText::RewardTitle), Say(PassText::OverCoins, gold), line.type, line.id,
                                       {line}, {});
}
