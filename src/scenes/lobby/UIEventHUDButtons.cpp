/*
 * Fills the lobby's timed buttons and the event banner, and handles the taps on them. Bind keeps a
 * copy of the event and then refreshes picture, texts, red dot and time from it; Setup does the
 * same for a package. Time left is the end minus the server's time, shown as a clock while above
 * zero and replaced by a text after that. PlayAddCoin raises a flag that AddCoins lowers after the
 * last reward, so that others can wait for the coins.
 */
#include "scenes/lobby/UIEventHUDButtons.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/passes/PassRewards.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/Names.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/shop/PopupPurchasePackage.h"
#include "tables/EventHub.h"
#include "tables/Pass.h"
#include "tables/ShopPopupGroup.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "util/AssetManager.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

DESCRIBED(UIHUDBtnBase)
DESCRIBED(UIHUDBtnPackage)
DESCRIBED(UIEventHUDBtnBase)
DESCRIBED(UIEventHUDBtnBattlePass)
DESCRIBED(UIEventHUDBase)

namespace {
void ShowTime(Label& label, int64_t seconds) {
    using enum RemainTimeFormat;
    constexpr Color plenty = Color::FromRgb(0xfef176);
    label.SetColor(Texts::PickRemainTimeColor(seconds, plenty, *Color::Parse(HudColor::Warning)));
    label.SetText(Texts::FormatRemainTimeClock(seconds, {DH, HM, MS, S}));
}
}

// One of the two labels is shown at a time: with 1 second left it is the clock, with 0 the other.
// An end of 0 counts as over too.
void UIHUDBtnBase::ShowRemainTime(int64_t endTime) {
    const int64_t remaining = endTime - TimeStamp::GetServerNow();
    SetShown(labelTime, remaining > 0);
    SetShown(labelComplete, remaining < 1);
    if (remaining > 0) ShowTime(*labelTime, remaining);
}

void UIHUDBtnBase::SimulateClick() {
    if (Button* button = Get<Button>()) button->OnClick();
}

// ---- Products ----

void UIHUDBtnPackage::Setup(int groupId, unsigned endTime) {
    // Both values must be stored before RefreshTexts, which chooses its text by endTime.
    this->groupId = groupId;
    this->endTime = endTime;
    const auto* group = Table::ShopPopupGroup.TryGetShopPopupGroupById(groupId);
    spriteIcon->SetSpriteName(group ? group->HudIcon : Texts::DefaultText);
    RefreshTexts();
    ShowRemainTime(endTime);
}

void UIHUDBtnPackage::RefreshTexts() {
    // ShowRemainTime shows this label for an end of 0 as well as for one that has passed. An offer
    // without a sale therefore needs its own text here, or it would be called over.
    Texts::SetLocaleText(labelComplete, endTime == 0 ? LobbyText::OfferForYou : LobbyText::OfferOver);
}

void UIHUDBtnPackage::OnHidden() {
    endTime = 0;
    groupId = 0;
}

void UIHUDBtnPackage::OnClicked_Package() {
    SoundManager::PlayButtonSound();
    // Products are looked up at the tap, not in Setup, so the list may have become empty since the
    // button was shown.
    const auto products = ShopManager::GetPopupGroupProducts(groupId);
    if (products.empty()) return;
    auto* popup = PopupScene::Open<PopupPurchasePackage>(PopupId::PurchasePackage, {}, true);
    if (!popup) return;
    if (products.size() == 1)
        popup->SetupSingle(groupId, *products.front(), endTime);
    else
        popup->SetupMultiple(groupId, products, endTime);
}

// ---- Events ----

void UIEventHUDBtnBase::Bind(const ServerEventDB& event) {
    event_ = event;
    Refresh();
    RefreshTexts();
    RefreshRedDot();
    ShowRemainTime(event.CloseTime);
}

// Without a bound event, or without a row for its group, the order is 0.
int UIEventHUDBtnBase::GetOrder() const {
    const EventHubType type = ServerEvents::ToHubType(GetContentType());
    const auto* row = event_ ? Table::EventHub.TryGetEventHubByTypeAndTableId(type, event_->Group) : nullptr;
    return row ? row->Order : 0;
}

void UIEventHUDBtnBase::RefreshTexts() {
    if (labelComplete) Texts::SetLocaleText(labelComplete, LobbyText::OfferOver);
}

void UIEventHUDBtnBase::OnHidden() {
    if (aniAddCoin) SetShown(aniAddCoin, false);
    // A button hidden in the middle of its coins must not go on counting as playing for those who
    // wait on the flag.
    isPlayingAddCoin = false;
}

void UIEventHUDBtnBase::PlayAddCoin() {
    if (!aniAddCoin) return;
    // Raised before the sequence starts: if AddCoins finds nothing to show and ends at once, its
    // lowering of the flag has to come last.
    isPlayingAddCoin = true;
    StartSequence(AddCoins());
}

Sequence UIEventHUDBtnBase::AddCoins() {
    // This is a copy, because the loop waits between rewards and the shared list may change
    // meanwhile.
    const auto rewards = ServerEventManager::ListEventReward;
    for (const EventRewardEntry& reward : rewards) {
        using enum ServerEventKind;
        const bool isDice = reward.kind == Dice;
        // A reward plays only on the button of its own kind, and only for these three kinds. A
        // pass button, for example, skips every entry and lowers the flag without waiting.
        if (reward.kind != GetContentType() || (!isDice && reward.kind != GuildConquest && reward.kind != RunningRank))
            continue;
        SetShown(aniAddCoin, true);
        if (isDice) spriteEventCoin->SetSpriteName("");
        labelCoinCount->SetText(fmt::format("+{}", reward.count));
        SoundManager::PlaySound(LobbySound::GoldFlies);
        // The wait lasts as long as the clip, so several rewards are shown one after the other. If
        // the clip doesn't start, the next reward follows at once.
        if (aniAddCoin->Play()) co_await Seconds(aniAddCoin->Clips().front()->Length());
    }
    isPlayingAddCoin = false;
}

// ---- The season pass ----

bool UIEventHUDBtnBattlePass::IsAvailable() const {
    const auto* pass = Passes::IsOpen() ? Passes::GetSaved() : nullptr;
    // The pass's end isn't checked here, so the button can outlast it and lead to the notice that
    // OnClicked_BattlePass opens.
    return pass && !pass->CheckRewarded() && pass->startTime <= TimeStamp::GetServerNow();
}

void UIEventHUDBtnBattlePass::Refresh() {
    if (!spriteBattlePassIcon) return;
    const auto* row = Table::Pass.TryGetPassByGroup(Passes::GetSavedGroup());
    const EventFormType form = row ? row->EventFormType : EventFormType();
    if (const auto atlas = AssetManager::LoadAtlas(Passes::GetAtlasName(form))) spriteBattlePassIcon->SetAtlas(atlas);
}

void UIEventHUDBtnBattlePass::RefreshRedDot() {
    SetShown(objReddot, HasPassRedDot());
}

bool UIEventHUDBtnBattlePass::HasPassRedDot() {
    const auto* pass = Passes::GetSaved();
    if (!pass) return false;
    // A pass not yet joined has the dot whatever its quests say. Only after joining does the kind
    // of pass decide which rewards are asked for.
    if (!pass->CheckJoin()) return true;
    if (!Passes::IsQelGroup(pass->eventGroup)) return QuestManager::HasPassQuestRewardReady();
    return Quests::HasRewardToReceive() || Passes::HasRewardToReceive();
}

void UIEventHUDBtnBattlePass::OnClicked_BattlePass() {
    SoundManager::PlayButtonSound();
    const auto* pass = Passes::GetSaved();
    const int64_t now = TimeStamp::GetServerNow();
    if (!pass || now < pass->startTime) return;
    // The start belongs to the pass, the end doesn't: with a start of 100 and an end of 200, taps
    // from 100 to 199 go on, and one at 200 opens the notice.
    if (now >= pass->endTime) return PassPopups::OpenUnavailable(pass->eventGroup);
    const bool isJoined = Passes::IsCurrentJoined();
    // Players who neither joined nor bought see the sales pitch, which gets GoToPassScene as its
    // callback. Those who bought without joining are marked as joined first and go straight in.
    if (!isJoined && !Passes::IsCurrentPurchased())
        return PassPopups::OpenSalesPitch(pass->eventGroup, {this, &UIEventHUDBtnBattlePass::GoToPassScene});
    if (!isJoined) Passes::SetCurrentJoined();
    GoToPassScene();
}

void UIEventHUDBtnBattlePass::GoToPassScene() {
    const bool isQelPass = Passes::IsQel();
    // The sales pitch can call this long after the tap, so the end is checked again here for this
    // kind of pass.
    if (isQelPass && Passes::IsEndedUnrewarded()) return;
    SceneEscapeEventManager::Open(isQelPass ? SceneType::QelPass : SceneType::BattlePass);
}

// ---- The banner ----

void UIEventHUDBase::Setup(const ServerEventDB& event, IngameType mode) {
    using enum ServerEventKind;
    Texts::LocalizeLabel(labelEventTitle);
    const auto kind = ServerEventKind(event.ContentId);
    const bool isContest = IngameState::IsGuildType(mode);
    // The mode decides: Coffee is dim in a guild mode but not for None, while RunningRank is dim
    // for None but not in a guild mode.
    SetShown(objEventDimmed, ((kind == Coffee || kind == PrivateConClear) && isContest) ||
                                 ((kind == BlockMaking || kind == RunningRank) && mode == IngameType::None));
    endTime_ = event.CloseTime;
}

void UIEventHUDBase::ShowState() {
    const int64_t remaining = endTime_ - TimeStamp::GetServerNow();
    // ShowTime sets the colour as well, so a label left in the warning colour recovers when Setup
    // brings a later end.
    if (remaining > 0) return ShowTime(*labelTime, remaining);
    labelTime->SetColor(*Color::Parse(HudColor::Warning));
    Texts::SetLocaleText(labelTime, LobbyText::OfferOver);
}
