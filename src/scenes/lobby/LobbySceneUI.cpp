#include "scenes/lobby/LobbySceneUI.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Movers.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/Collections.h"
#include "rules/characters/PlayerCards.h"
#include "rules/events/ServerEventManager.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/Reddots.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/stages/StageRules.h"
#include "rules/stages/TutorialTriggers.h"
#include "scenes/lobby/LobbyArrival.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/PopupOption.h"
#include "scenes/lobby/PopupProfile.h"
#include "scenes/lobby/SpriteTrail.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/UIHUDGrid.h"
#include "scenes/lobby/UIZoneLoading.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/passes/WishLampPopups.h"
#include "scenes/passes/WishLampScene.h"
#include "tables/IngameStage.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/Tooltips.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UIMoney.h"
#include "ui/UIProfile.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/LocalPrefs.h"
#include "util/PoolManager.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(LobbySceneUI)

namespace {
constexpr int NightIcon = 3, FirstTeam = 1;
constexpr float FlightSeconds = 0.5f, StarPause = 0.3f;

int ReadStage(std::string_view key) {
    return TableManager::GetConstInt(key);
}

StageButtonInfo* GetPlayedStage() { // The rewards of a play fly from its stage.
    const auto* lobby = LobbyScene::GetInstance();
    const ZoneInfo* zone = lobby ? lobby->currentZoneInfo.Get() : nullptr;
    return zone ? zone->GetStageButton(Stages::ToBaseId(UserData::GetCurrentStageId())) : nullptr;
}

void ShowLock(const SceneObject* tooltipPlace, bool isOpen) { // A locked menu button says when it opens.
    if (tooltipPlace) SetShown(tooltipPlace->Parent()->FindChild("lock"), !isOpen);
}
}

// ---- Life ----

void LobbySceneUI::OnCreated() {
    SceneSingleton::OnCreated();
    isLobbyReady = false;
    reachedWhenMade_ = UserData::GetMaxStageId();
    for (const RedDotInfo& dot : objRedDot) SetShown(dot.obj, false);
    gridLeftContents->Init(false, {HUDBtnType::Hub, HUDBtnType::Event});
    gridRightContents->Init(true, {HUDBtnType::Event, HUDBtnType::Package});
    gridRightContents->SetEventKinds({ServerEventKind::Pass});
    SetShown(labelWishLampTime, false);
    SetShown(aniAddAlbumPiece, false);
    WishLamps::Changed.Add({this, &LobbySceneUI::OnWishLampChanged});
    WishLamps::ResultOpened.Add({this, &LobbySceneUI::ShowWishLampResult});
}

void LobbySceneUI::OnDestroyed() {
    WishLamps::Changed.Remove({this, &LobbySceneUI::OnWishLampChanged});
    WishLamps::ResultOpened.Remove({this, &LobbySceneUI::ShowWishLampResult});
    waits_.Cancel();
    SceneSingleton::OnDestroyed();
}

void LobbySceneUI::OnShown() {
    stUIMoney->ResetForScene(SceneType::Lobby);
    for (const GoodsType goods : {GoodsType::Heart, GoodsType::Diamond, GoodsType::Gold, GoodsType::Star})
        stUIMoney->ShowCurrency(goods, true);
    zoneLoading->ResetForLobby();
    gridLeftContents->Rebuild();
    gridRightContents->Rebuild();
    RefreshProfile();
    RefreshWishLamp();
    RefreshStageInfo();
    RefreshRedDots();
    modeChange->Setup({this, &LobbySceneUI::OnModeChangeClicked});
    EventBus::AddListener<NoticeBadgeEvent>({this, &LobbySceneUI::RefreshRedDots});
    ShopManager::productsChanged.Add({this, &LobbySceneUI::RefreshRedDots});
    EventBus::AddListener<ProfileChangedEvent>({this, &LobbySceneUI::RefreshProfile});
    GameManager::RegisterLanguageChanged({this, &LobbySceneUI::RefreshTexts});
}

void LobbySceneUI::OnHidden() {
    StopWishLampTimer();
    isGoldFlying_ = false;
    SetShown(aniAddAlbumPiece, false);
    EventBus::RemoveListener<NoticeBadgeEvent>({this, &LobbySceneUI::RefreshRedDots});
    ShopManager::productsChanged.Remove({this, &LobbySceneUI::RefreshRedDots});
    EventBus::RemoveListener<ProfileChangedEvent>({this, &LobbySceneUI::RefreshProfile});
    GameManager::UnregisterLanguageChanged({this, &LobbySceneUI::RefreshTexts});
}

void LobbySceneUI::RefreshProfile() {
    profile->SetUserProfile(PlayerCards::BuildOwn());
    profile->SetReddot(UserData::HasReddotOfType(ReddotType::Profile));
    labelNickname->SetText(UserData::GetNickname());
    labelNickname->SetMaxLines(1);
    if (labelNickname->Layout().FontSize() < 16) labelNickname->SetMaxLines(2); // In one line it would be too small.
}

// ---- Arrival ----

void LobbySceneUI::ProcessOpenPopupSequence() {
    if (arrival_ && !arrival_->IsOver()) return;
    isLobbyReady = false;
    arrival_ = LobbyArrival::Run({this, waits_.Token()});
}

void LobbySceneUI::FinishOpenSequence() {
    isLobbyReady = true;
    RefreshStartButton();
    if (auto* lobby = LobbyScene::GetInstance()) lobby->SetCameraEventSystemsEnabled(true);
}

void LobbySceneUI::OnEachFrame() {
    RefreshStartButton();
    if (isLobbyReady && PlayState::MainCharacterChanged) GreetWithNewCharacter();
}

// Players who chose it on their card come back to the card first, which would hide its words.
void LobbySceneUI::GreetWithNewCharacter() {
    if (!LobbyScene::IsFree() || PopupScene::GetOpenPopupCount() > 0) return;
    PlayState::MainCharacterChanged = false;
    LobbyScene::GetInstance()->ShowMainCharacterGreeting();
}

void LobbySceneUI::CheckPassSettlement() {
    if (!isLobbyReady || Lessons::isPlaying || SceneEscapeEventManager::HasHistory() || !Passes::IsEndedUnrewarded())
        return;
    SoundManager::isGoingBack = false; // The way back is silent, but not what the season still brings.
    LobbyArrival::SettleEndedPass();
}

// ---- What flies to the purse ----

SceneObject* LobbySceneUI::SpawnFx(std::string_view name, Vector3 place) {
    SceneObject* fx = PoolManager::SpawnAsset(AssetCategory::Fx, name, GetObject());
    if (fx) fx->SetPosition(place);
    return fx;
}

int LobbySceneUI::PlayStarGain() {
    const int stars = std::exchange(IngameState::Outcome.addedStars, 0);
    StageButtonInfo* button = GetPlayedStage();
    if (stars < 1 || !button) return 0;
    button->AddStars(stars);
    StartSequence(FlyStars(button->GetObject()->Position(), stars));
    return stars;
}

Sequence LobbySceneUI::FlyStars(Vector3 from, int count) {
    SoundManager::PlaySound(LobbySound::StarFlies);
    for (int i = 0; i < count; ++i) {
        if (SceneObject* star = SpawnFx(LobbyFx::StarFlies, from))
            BezierQuadratic::BeginRandom(star, FlightSeconds, stUIMoney->GetStarTarget()->Position(), {}, {},
                                         {this, [this, star = UseRef<SceneObject>(star)] { OnStarArrived(star); }},
                                         true);
        co_await Seconds(StarPause);
    }
}

void LobbySceneUI::OnStarArrived(SceneObject* star) {
    PoolManager::Despawn(star);
    SpawnFx(LobbyFx::StarLands, stUIMoney->GetStarTarget()->Position());
    stUIMoney->OnStarArrived();
}

void LobbySceneUI::PlayEventRewards() {
    gridLeftContents->PlayAddCoin();
    gridRightContents->PlayAddCoin();
    if (IngameState::Outcome.albumPieceId != 0) StartSequence(albumPiece_, ShowAlbumPiece());
    FlyEventGold();
}

Sequence LobbySceneUI::ShowAlbumPiece() {
    const int id = std::exchange(IngameState::Outcome.albumPieceId, 0);
    labelAlbumPieceCount->SetText("+1");
    if (const auto* album = Table::PhotoAlbum.TryGetPhotoAlbumById(id))
        labelAlbumPieceNumber->SetText(std::to_string(album->PieceNumber));
    SetShown(aniAddAlbumPiece, true);
    if (aniAddAlbumPiece->Play()) co_await Seconds(aniAddAlbumPiece->Clips().front()->Length());
    SetShown(aniAddAlbumPiece, false);
}

void LobbySceneUI::FlyEventGold() {
    constexpr Vector3 aside{3, -1, 0}; // The gold swings past the purse before it comes back.
    const StageButtonInfo* button = GetPlayedStage();
    if (!button) return;
    const Vector3 purse = stUIMoney->transGold->Position();
    for (const EventRewardEntry& reward : ServerEventManager::ListEventReward) {
        if (!reward.item || reward.item->Type != ItemType::Gold) continue;
        SceneObject* gold = SpawnFx(LobbyFx::GoldFlies, button->GetObject()->Position());
        if (!gold) continue;
        auto& trail = *gold->Get<SpriteTrail>();
        trail.SetSpriteWithCount(reward.item->Atlas, reward.item->Icon, reward.count);
        trail.SetOnRecycle({this, &LobbySceneUI::OnEventGoldArrived});
        gold->SetLocalScale(Vector3::One * 1.5f);
        BezierQuadratic::BeginWithControlPoint(gold, trail.duration, purse + aside, purse, {}, {}, {}, true);
        isGoldFlying_ = true;
    }
}
void LobbySceneUI::OnEventGoldArrived() { // The arrival continues when the first gold lands.
    SpawnFx(LobbyFx::GoldLands, stUIMoney->transGold->Position());
    stUIMoney->RefreshGold();
    isGoldFlying_ = false;
}

void LobbySceneUI::ClickEventButton(ServerEventKind kind) {
    UIHUDGrid& row = gridRightContents->IsEventKindAllowed(kind) ? *gridRightContents : *gridLeftContents;
    row.ClickEventButton(kind);
}

UIMoney* LobbySceneUI::GetMoneyBar() const {
    return stUIMoney;
}
UIHUDGrid* LobbySceneUI::GetRightGrid() const {
    return gridRightContents;
}

bool LobbySceneUI::IsEventRewardPlaying() const {
    return albumPiece_ || isGoldFlying_ || gridLeftContents->IsAnyAddCoinPlaying() ||
           gridRightContents->IsAnyAddCoinPlaying();
}

// ---- The stage to play ----

void LobbySceneUI::RefreshStageInfo() {
    const int shown = std::min(UserData::GetMaxStageId(), Table::Zone.GetLastOpenStage());
    const auto* row = Table::IngameStage.TryGetIngameStageById(shown);
    const bool isNight = UserData::IsNightMode();
    labelStageNum->SetText(Say(LobbyText::Stage, shown));
    if (isNight) RefreshNightStageLabel();
    const int icon = isNight ? NightIcon : row && !PlayState::IsPastLastOpenStage() ? int(row->Difficult) - 1 : 0;
    for (int i = 0; i < int(spriteStagePlayDifficult.size()); ++i) SetShown(spriteStagePlayDifficult[i], i == icon);
    if (icon >= 0 && icon < int(colorDifficult.size())) labelStageNum->SetColor(colorDifficult[size_t(icon)]);
    RefreshStartButtonTitle();
    RefreshStartButton();
}

void LobbySceneUI::RefreshNightStageLabel() {
    labelStageNum->SetText(Say(PlayState::IsAllNightStagesCleared() ? LobbyText::AllPlayed : LobbyText::NightChoose));
    IngameState::NightStageId = 0;
    const bool isUntouched = PlayState::GetNightZoneId() == PlayState::GetReachedZoneId() &&
                             PlayState::GetLastClearedZoneId() != PlayState::GetNightZoneId();
    const auto* zone = Table::Zone.TryGetZoneById(PlayState::GetNightZoneId());
    if (isUntouched || !zone) return;
    int stage = zone->StartStage;
    while (stage <= zone->LastStage && UserData::SavedStage::IsNightCleared(stage)) ++stage;
    if (stage > zone->LastStage || stage >= UserData::GetMaxStageId()) return;
    labelStageNum->SetText(Say(LobbyText::Stage, stage));
    IngameState::NightStageId = stage + Stages::NightIdOffset;
}

void LobbySceneUI::RefreshStartButtonTitle() {
    const bool isAllPlayed = !UserData::IsNightMode() && PlayState::IsPastLastOpenStage();
    SetShown(labelStartButtonTitle, isAllPlayed);
    SetShown(labelStageNum, !isAllPlayed);
    if (isAllPlayed) Texts::SetLocaleText(labelStartButtonTitle, LobbyText::AllPlayed);
}

void LobbySceneUI::RefreshStartButton() {
    SetShown(activatorStartBtn,
             isLobbyReady && !Lessons::IsBusy() && UserData::GetMaxStageId() >= ReadStage(ConstKey::StartButtonStage));
}

void LobbySceneUI::OnClicked_Start() {
    SoundManager::PlayButtonSound();
    const bool isNight = UserData::IsNightMode();
    if (isNight ? PlayState::IsAllNightStagesCleared() : PlayState::IsPastLastOpenStage())
        return void(PopupScene::Open(PopupId::ZoneUpdateReady, {}, true));
    if (!isNight) return LobbyScene::OpenStageStart(IngameType::Normal, UserData::GetMaxStageId());
    if (IngameState::NightStageId != 0) return LobbyScene::OpenStageStart(IngameType::Night, IngameState::NightStageId);
    if (auto* popup = PopupScene::Open<PopupNightModeMoveGuide>(PopupId::NightModeMoveGuide, {}, true)) popup->Setup();
}

// ---- Zones ----

void LobbySceneUI::SetZoneName(int zoneId) {
    zoneId_ = zoneId;
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!zone) return;
    labelZoneName->SetText(Say(MapText::ZoneName, zone->OrderId, Say(zone->Locale)));
    if (!UserData::SavedZone::GetSavedZone(zoneId)) UserData::Create<UserData::SavedZone>(zoneId);
}

void LobbySceneUI::RefreshStarFindButton(int zoneId) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!zone) return;
    const bool isPassed = !UserData::IsNightMode() && zone->LastStage < UserData::GetMaxStageId();
    SetShown(objStarFindBtn, isPassed && UserData::SavedZone::GetZoneStarCount(zoneId) < zone->GetMaxStarCount());
}

void LobbySceneUI::PlayZoneTransition(float fadeSeconds, int zoneId, const Action& onFinished) {
    zoneLoading->Play(zoneId, fadeSeconds, {this, [this] { stUIMoney->ShowCurrency(GoodsType::Heart, true); }},
                      onFinished);
}
bool LobbySceneUI::IsZoneTransitionPlaying() const {
    return zoneLoading && zoneLoading->isPlaying;
}

void LobbySceneUI::RefreshModeChange(bool isOpen) {
    modeChange->RefreshMode();
    modeChange->SetOpen(isOpen);
}

void LobbySceneUI::OnModeChangeClicked() {
    if (modeChange->IsOpen()) {
        const int zoneId = UserData::IsNightMode() ? Stages::GetCurrentNightZoneId() : Stages::GetMaxStageZoneId();
        return LobbyScene::GetInstance()->MoveToZone(zoneId, {this, &LobbySceneUI::OnModeSwitched});
    }
    PopupScene::ShowToast(Say(LobbyText::NightOpens, ReadStage(ConstKey::NightPlayStage) + 1), 1);
}
void LobbySceneUI::OnModeSwitched() {
    Tutorials::RaiseStageProgressTriggers();
}

void LobbySceneUI::SetHUDAlpha(float alpha) {
    widgetHUDRoot->SetAlpha(alpha);
}

void LobbySceneUI::PlayHUDEnterTween() {
    constexpr float way = 200, seconds = 0.5f;
    constexpr Vector3 above{0, way, 0}, right{way, 0, 0};
    for (size_t i = 0; i < arrayTransformAnchor.size(); ++i) {
        SceneObject& part = *arrayTransformAnchor[i];
        const Vector3 place = part.LocalPosition(), from = i < 3 ? above : i < 6 ? -above : i == 6 ? -right : right;
        TweenPosition* tween = TweenPosition::Begin(&part, seconds, place + from, place);
        tween->method = Easing::EaseInOut;
        tween->delay = seconds;
        if (Pin* pin = part.Get<Pin>()) tween->onFinished.Set({pin, &Pin::UpdateNow}); // The view may have changed.
    }
}

// ---- Texts and red dots ----

void LobbySceneUI::RefreshOnTitleEntry() {
    RefreshWishLamp();
    RefreshRedDots();
    RefreshTexts();
}

void LobbySceneUI::RefreshTexts() {
    for (const auto& label : labelMenu) Texts::LocalizeLabel(label);
    Texts::LocalizeLabel(labelStarFind);
    if (zoneId_ != 0) SetZoneName(zoneId_);
    RefreshStageInfo();
    gridLeftContents->RefreshTexts();
    gridRightContents->RefreshTexts();
}

void LobbySceneUI::SetRedDot(LobbyMenuType menu, bool isShown) {
    for (const RedDotInfo& dot : objRedDot)
        if (dot.type == menu) SetShown(dot.obj, isShown);
}

void LobbySceneUI::RefreshRedDots() {
    profile->SetReddot(UserData::HasReddotOfType(ReddotType::Profile));
    gridLeftContents->RefreshRedDots();
    gridRightContents->RefreshRedDots();
    SetRedDot(LobbyMenuType::Character, Collections::HasCharacterRedDot());
    SetRedDot(LobbyMenuType::StartAdventure,
              IsMenuOpen(ConstKey::StarAdventureOpenStage) && Quests::HasStarAdventureRedDot());
    SetRedDot(LobbyMenuType::Shop, ShopManager::HasNewProducts());
    SetRedDot(LobbyMenuType::WishLamp, HasWishLampRedDot());
    SetRedDot(LobbyMenuType::Achievement,
              IsMenuOpen(ConstKey::AchievementOpenStage) && UserData::HasQuestRewardToReceive(QuestTitleType::None));
    ShowLock(transWishLampTooltip, IsMenuOpen(ConstKey::WishLampOpenStage));
    ShowLock(transAchievementLevelTooltip, IsMenuOpen(ConstKey::AchievementOpenStage));
    ShowLock(transStarAdventureTooltip, IsMenuOpen(ConstKey::StarAdventureOpenStage));
    ShowLock(transShopTooltip, ShopManager::IsShopUnlocked());
}

// ---- The wish lamp ----

bool LobbySceneUI::HasWishLampRedDot() const {
    if (!IsMenuOpen(ConstKey::WishLampOpenStage)) return false;
    const auto* lamp = WishLamps::TryGetByTeamId(FirstTeam);
    return !lamp || TimeStamp::GetServerNow() >= lamp->endTime;
}

void LobbySceneUI::RefreshWishLamp() {
    StopWishLampTimer();
    SetShown(labelWishLampTime, false);
    const auto* lamp = WishLamps::TryGetByTeamId(FirstTeam);
    if (!lamp) return;
    if (TimeStamp::GetServerNow() >= lamp->endTime) return SetRedDot(LobbyMenuType::WishLamp, !lamp->rewarded);
    auto* timer = TimerManager::GetTimer(TimerManager::KeyWishLamp);
    if (!timer) return;
    SetShown(labelWishLampTime, true);
    timer->RegisterTickCallback({this, &LobbySceneUI::OnWishLampTimerTick});
}

void LobbySceneUI::StopWishLampTimer() {
    if (auto* timer = TimerManager::GetTimer(TimerManager::KeyWishLamp))
        timer->UnregisterTickCallback({this, &LobbySceneUI::OnWishLampTimerTick});
}

// The timer may still count to a time of a clock that was ahead, so the lamp is asked.
void LobbySceneUI::OnWishLampTimerTick(int64_t) {
    using enum RemainTimeFormat;
    const auto* lamp = WishLamps::TryGetByTeamId(FirstTeam);
    const int64_t remaining = lamp ? lamp->endTime - TimeStamp::GetServerNow() : 0;
    if (remaining > 0) return labelWishLampTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
    StopWishLampTimer();
    SetShown(labelWishLampTime, false);
    SetRedDot(LobbyMenuType::WishLamp, lamp && !lamp->rewarded);
}

void LobbySceneUI::OnWishLampChanged(WishLamps::News news) {
    auto* running = PopupScene::GetOpenPopup<PopupWishLampProceeding>(PopupId::WishLampProceeding);
    switch (news) {
    case WishLamps::News::Started:
        if (auto* screen = WishLampScene::GetInstance()) screen->CloseScene();
        SoundManager::PlayButtonSound(); // As if the player had tapped on the lamp.
        PopupScene::Open(PopupId::WishLampProceeding, {}, true);
        SoundManager::PlaySound(LobbySound::WishStarts);
        if (!LocalPrefs::IsLightEffectReduced()) PopupScene::Open(PopupId::WishLampStart, {}, true);
        break;
    case WishLamps::News::Completed:
        if (running) running->ApplyWishCleared();
        RefreshRedDots();
        break;
    case WishLamps::News::Cancelled:
        if (!running) break;
        running->OnClose();
        OpenScreen(SceneType::WishLamp);
    }
    RefreshWishLamp();
}

void LobbySceneUI::ShowWishLampResult(const RewardLines& rewards, const RewardLines& bonusRewards) {
    OpenScreen(SceneType::WishLamp,
               {this, [rewards, bonusRewards] { RewardResults::ShowWishLampRewards(rewards, bonusRewards); }});
}

// ---- The menu: locked buttons say when they open ----

bool LobbySceneUI::IsMenuOpen(std::string_view openStageKey) const {
    return reachedWhenMade_ >= ReadStage(openStageKey);
}

void LobbySceneUI::ShowLockedMenu(SceneObject* anchor, int openStage) {
    UIBaseTooltip* tooltip = Tooltips::Spawn(anchor);
    if (!tooltip) return;
    const std::string text = Say(LobbyText::MenuOpens, openStage);
    tooltip->SetupText(LobbyScene::GetInstance()->MainCamera, TooltipArrow::DownLeft, text);
    PopupScene::ShowTooltip(tooltip);
}

// Not through the history: the pass is settled on return only while that is empty.
void LobbySceneUI::OpenScreen(SceneType screen, const Action& onOpened) {
    SceneLoadingManager::LoadSceneTemplate(screen, [screen, onOpened](SceneLoadResult result) {
        SceneController* controller = SceneLoadingManager::GetController(screen);
        if (result == SceneLoadResult::Failed || !controller) return;
        controller->StartWith(nullptr);
        onOpened();
        if (auto* lobby = LobbyScene::GetInstance()) lobby->SetSceneActive(false);
    });
}

void LobbySceneUI::OnClicked_Character() {
    SoundManager::PlayButtonSound();
    OpenScreen(SceneType::Character);
}

void LobbySceneUI::OnClicked_WishLamp() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::WishLampOpenStage))
        return ShowLockedMenu(transWishLampTooltip, ReadStage(ConstKey::WishLampOpenStage));
    const auto* lamp = WishLamps::TryGetByTeamId(FirstTeam);
    if (!lamp || lamp->rewarded) return OpenScreen(SceneType::WishLamp);
    if (TimeStamp::GetServerNow() >= lamp->endTime) return WishLamps::OpenResult(lamp->zoneId);
    PopupScene::Open(PopupId::WishLampProceeding, {}, true);
}

void LobbySceneUI::OnClicked_Worldmap() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap)) popup->Setup(false);
}

void LobbySceneUI::OnClicked_Shop() {
    SoundManager::PlayButtonSound();
    if (!ShopManager::IsShopUnlocked()) return ShowLockedMenu(transShopTooltip, ShopManager::GetOpenStage());
    ShopManager::OpenShop(ShopManager::GetFirstTab(), ShopEntryType::Lobby, 0);
}

void LobbySceneUI::OnClicked_Profile() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupProfile>(PopupId::Profile)) popup->ShowProfile(PlayerCards::BuildOwn());
}

void LobbySceneUI::OnClicked_Achievement() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::AchievementOpenStage))
        return ShowLockedMenu(transAchievementLevelTooltip, ReadStage(ConstKey::AchievementOpenStage));
    OpenScreen(SceneType::Achieve);
}

void LobbySceneUI::OnClicked_StarAdventure() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::StarAdventureOpenStage))
        return ShowLockedMenu(transStarAdventureTooltip, ReadStage(ConstKey::StarAdventureOpenStage));
    OpenScreen(SceneType::StarAdventure);
}

void LobbySceneUI::OnClicked_Option() {
    SoundManager::PlayButtonSound();
    PopupScene::Open(PopupId::Option, {}, true);
}

bool LobbySceneUI::OnBackKey() {
    if (!IsZoneTransitionPlaying()) PopupScene::Open(PopupId::GameExit);
    return true;
}
