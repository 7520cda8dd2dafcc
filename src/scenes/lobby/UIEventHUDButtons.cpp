#include "scenes/lobby/UIEventHUDButtons.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/passes/PassRewards.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/Names.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/shop/PopupPurchasePackage.h"
#include "tables/EventHub.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/ShopPopupGroup.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(UIHUDBtnBase)
DESCRIBED(UIHUDBtnPackage)
DESCRIBED(UIEventHUDBtnBase)
DESCRIBED(UIEventHUDBtnBattlePass)
DESCRIBED(UIEventHUDBase)

namespace {
constexpr Color PlentyOfTime = Color::FromRgb(0xfef176);
}

void UIHUDBtnBase::ShowRemaining(int64_t seconds) {
    const bool isOver = seconds < 1;
    SetShown(labelTime, !isOver);
    SetShown(labelComplete, isOver);
    if (isOver) return;
    using enum RemainTimeFormat;
    labelTime->SetColor(Texts::PickRemainTimeColor(seconds, PlentyOfTime, *Color::Parse(HudColor::Warning)));
    labelTime->SetText(Texts::FormatRemainTimeClock(seconds, {DH, HM, MS, S}));
}

void UIHUDBtnBase::SimulateClick() {
    if (Button* button = Get<Button>()) button->OnClick();
}

// ---- Products ----

void UIHUDBtnPackage::Setup(int groupId, unsigned endTime) {
    this->groupId = groupId;
    this->endTime = endTime;
    const auto* group = Table::ShopPopupGroup.TryGetShopPopupGroupById(groupId);
    spriteIcon->SetSpriteName(group ? group->HudIcon : Texts::DefaultText);
    ShowRemaining(0);
    RefreshTexts();
    if (endTime != 0) StartSequence(CountDown());
}

void UIHUDBtnPackage::RefreshTexts() {
    Texts::SetLocaleText(labelComplete, endTime == 0 ? LobbyText::OfferForYou : LobbyText::OfferOver);
}

Sequence UIHUDBtnPackage::CountDown() {
    int64_t remaining;
    do {
        remaining = int64_t(endTime) - TimeStamp::GetServerNow();
        ShowRemaining(remaining);
        co_await Seconds(1);
    } while (remaining > 0);
    ShopManager::Refresh(); // Takes this button away.
}

void UIHUDBtnPackage::OnHidden() {
    endTime = 0;
    groupId = 0;
}

void UIHUDBtnPackage::OnClicked_Package() {
    SoundManager::PlayButtonSound();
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
    StopTimer();
    event_ = event;
    if (!IsAvailable()) return NotifyContentUpdated();
    StartTimer();
    Refresh();
    RefreshTexts();
}

int UIEventHUDBtnBase::GetOrder() const {
    const EventHubType type = ServerEvents::ToHubType(GetContentType());
    const auto* row = event_ ? Table::EventHub.TryGetEventHubByTypeAndTableId(type, event_->Group) : nullptr;
    return row ? row->Order : 0;
}

void UIEventHUDBtnBase::StartTimer() {
    if (int64_t(event_->CloseTime) < TimeStamp::GetServerNow()) return ShowRemaining(0);
    timerKey_ = std::to_string(event_->Key);
    if (auto* timer = TimerManager::GetTimer(timerKey_))
        timer->RegisterTickCallback({this, &UIEventHUDBtnBase::OnTimerTick});
    else
        OnTimerTick(0);
}

void UIEventHUDBtnBase::StopTimer() {
    if (timerKey_.empty()) return;
    if (auto* timer = TimerManager::GetTimer(std::exchange(timerKey_, {})))
        timer->UnregisterTickCallback({this, &UIEventHUDBtnBase::OnTimerTick});
}

void UIEventHUDBtnBase::OnTimerTick(int64_t remaining) {
    ShowRemaining(remaining);
    if (remaining >= 1) return;
    StopTimer();
    RefreshRedDot();
    NotifyContentUpdated();
}

void UIEventHUDBtnBase::NotifyContentUpdated() {
    EventBus::GetEvent<ContentUpdatedEvent>().SetContentType(GetContentType()).Raise();
}

void UIEventHUDBtnBase::RefreshTexts() {
    if (labelComplete) Texts::SetLocaleText(labelComplete, LobbyText::OfferOver);
}

void UIEventHUDBtnBase::OnHidden() {
    StopTimer();
    if (aniAddCoin) SetShown(aniAddCoin, false);
    isPlayingAddCoin = false;
}

void UIEventHUDBtnBase::PlayAddCoin() {
    if (!aniAddCoin) return;
    isPlayingAddCoin = true;
    StartSequence(AddCoins());
}

Sequence UIEventHUDBtnBase::AddCoins() {
    const auto rewards = ServerEventManager::ListEventReward;
    for (const EventRewardEntry& reward : rewards) {
        using enum ServerEventKind;
        const bool isDice = reward.kind == Dice;
        if (reward.kind != GetContentType() || (!isDice && reward.kind != GuildConquest && reward.kind != RunningRank))
            continue;
        SetShown(aniAddCoin, true);
        if (isDice) spriteEventCoin->SetSpriteName("");
        labelCoinCount->SetText(fmt::format("+{}", reward.count));
        SoundManager::PlaySound(LobbySound::GoldFlies);
        if (aniAddCoin->Play()) co_await Seconds(aniAddCoin->Clips().front()->Length());
    }
    isPlayingAddCoin = false;
}

// ---- The season pass ----

bool UIEventHUDBtnBattlePass::IsAvailable() const {
    if (UserData::GetMaxStageId() < TableManager::GetConstInt(ConstKey::PassOpenStage)) return false;
    const auto* pass = Passes::GetSaved();
    return pass && !pass->CheckRewarded() && pass->startTime <= TimeStamp::GetServerNow();
}

void UIEventHUDBtnBattlePass::Refresh() {
    RefreshRedDot();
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
    if (!pass->CheckJoin()) return true;
    if (!Passes::IsQelGroup(pass->eventGroup)) return QuestManager::HasPassQuestRewardReady();
    return Quests::HasRewardToReceive() || Passes::HasRewardToReceive();
}

void UIEventHUDBtnBattlePass::OnClicked_BattlePass() {
    SoundManager::PlayButtonSound();
    const auto* pass = Passes::GetSaved();
    const int64_t now = TimeStamp::GetServerNow();
    if (!pass || now < pass->startTime) return;
    if (now >= pass->endTime) return PassPopups::OpenUnavailable(pass->eventGroup);
    const bool isJoined = Passes::IsCurrentJoined();
    if (!isJoined && !Passes::IsCurrentPurchased())
        return PassPopups::OpenSalesPitch(pass->eventGroup, {this, &UIEventHUDBtnBattlePass::GoToPassScene});
    if (!isJoined) Passes::SetCurrentJoined();
    GoToPassScene();
}

void UIEventHUDBtnBattlePass::GoToPassScene() {
    const bool isQelPass = Passes::IsQel();
    if (isQelPass && Passes::IsEndedUnrewarded()) return;
    SceneEscapeEventManager::Open(isQelPass ? SceneType::QelPass : SceneType::BattlePass);
}

// ---- The banner ----

void UIEventHUDBase::Setup(const ServerEventDB& event, IngameType mode) {
    using enum ServerEventKind;
    StopTimer();
    Texts::LocalizeLabel(labelEventTitle);
    const auto kind = ServerEventKind(event.ContentId);
    const bool isContest = IngameState::IsGuildType(mode);
    SetShown(objEventDimmed, ((kind == Coffee || kind == PrivateConClear) && isContest) ||
                                 ((kind == BlockMaking || kind == RunningRank) && mode == IngameType::None));
    timerKey_ = std::to_string(event.Key);
    if (auto* timer = TimerManager::GetTimer(timerKey_))
        timer->RegisterTickCallback({this, &UIEventHUDBase::OnTimerTick});
    else
        OnTimerTick(0);
}

void UIEventHUDBase::OnTimerTick(int64_t remaining) {
    const Color warning = *Color::Parse(HudColor::Warning);
    if (remaining < 1) {
        StopTimer();
        labelTime->SetColor(warning);
        Texts::SetLocaleText(labelTime, LobbyText::OfferOver);
        return;
    }
    using enum RemainTimeFormat;
    labelTime->SetColor(Texts::PickRemainTimeColor(remaining, PlentyOfTime, warning));
    labelTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
}

void UIEventHUDBase::StopTimer() {
    if (timerKey_.empty()) return;
    if (auto* timer = TimerManager::GetTimer(std::exchange(timerKey_, {})))
        timer->UnregisterTickCallback({this, &UIEventHUDBase::OnTimerTick});
}
