/*
 * Keeps popups and their cameras for reuse and tracks which popups are open. Opening takes a
 * parked instance and a free camera, lists the popup in open_, runs its own opening and then
 * orders the camera depths. Closing goes through TakeAway, which removes the popup from open_ and
 * gives back both instance and camera. RefreshMoneyBar has to follow such changes, as the newest
 * entry of open_ decides on the bar and the blur.
 */
#include "ui/PopupScene.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Scrolling.h"
#include "tables/Names.h"
#include "tables/PopupType.h"
#include "tables/TableManager.h"
#include "ui/BasePopup.h"
#include "ui/Names.h"
#include "ui/UIBaseToastMessage.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UIMoney.h"
#include "userdata/DeviceFaults.h"
#include "util/AssetManager.h"
#include "util/PoolManager.h"

DESCRIBED(PopupScene)

namespace {
constexpr int MostCameras = 50;
constexpr int FirstDepth = 21;           // The depth of the first popup's camera.
constexpr float CameraDistance = 20'000; // Far enough that no camera sees another's popup.

UseRef<UIBaseToastMessage> toast;
UseRef<ITooltip> tooltip;

// During a lesson an empty list forbids every kind; without a lesson nothing is forbidden.
bool IsForbiddenByTutorial(PopupId kind) {
    if (!Lessons::isPlaying) return false;
    const auto allowed = Lessons::Get().GetAllowedPopups();
    return std::ranges::find(allowed, kind) == allowed.end();
}

// A set-up that failed or ended early would leave its popup open and unseen: the kind couldn't open again, and code
// that waits for its end would wait for ever.
Sequence CloseUnlessShown(Ref<BasePopup> popup) {
    // Callers set their popup up after Open has returned, so they get two frames for it. A camera
    // that is still disabled then means that PlayOpenTween wasn't reached.
    co_await Frames(2);
    const Camera* camera = popup && popup->IsOpen() ? popup->GetParentCamera() : nullptr;
    if (!camera || camera->IsEnabled()) co_return;
    Log::Error("{}: was opened, but its set-up never came to PlayOpenTween: it is closed again", popup->GetType().name);
    // ClosePopup would leave out the close step, on which waiting code depends.
    popup->OnClose();
}

bool OutlivesOthers(PopupId kind) {
    return kind == PopupId::RewardResultWishLamp || kind == PopupId::WishLampProceeding ||
           kind == PopupId::WishLampStart;
}
}

void PopupScene::Init() {
    SceneController::Init();
    MakePersistent();
    current = this;
    ScrollView::onAnyMoved.Set(&PopupScene::ClearTooltip);
    UserData::OnDeviceFull.Set(
        [] { Frame::Post([] { ShowToast(TableManager::GetBuiltInText(BuiltInKey::DeviceFullText), 4); }); });
    GetObject()->SetLocalPosition({0, 20, 0}); // Out of sight of the screens' cameras.
    if (spriteSharedDim) spriteSharedDim->GetObject()->SetActive(false);
    // Needed before RefreshMoneyBar, which puts the bar back under this parent.
    if (anchorMoney) moneyPlace_ = anchorMoney->GetObject()->Parent();
    RefreshMoneyBar();
    if (objCheat) objCheat->SetActive(false);
    icons_ = Content::Load<Atlas>("Atlas/Icons");
    cameras_ = {cameraPopup};
    // An inactive object marks a camera as free for TakeCamera, so the first one has to start that
    // way.
    cameraPopup->GetObject()->SetActive(false);
    for (const auto& [kind, row] : Table::PopupType.GetRows())
        if (row.PreCreate) PreCreatePopup(kind);
}

void PopupScene::OnScreenChanged() {
    SceneSingleton::OnScreenChanged();
    ClearTooltip(); // Its target has moved.
    for (const auto& popup : open_)
        if (popup) popup->FitToScreen();
}

void PopupScene::OnHidden() {
    ForgetScreen();
}

// ---- Making popups ----

void PopupScene::PreCreatePopup(PopupId popupId) {
    BasePopup* popup = CreatePopupInstance(popupId);
    if (!popup) return;
    instances_[popupId].push_back(popup);
}

BasePopup* PopupScene::CreatePopupInstance(PopupId popupId) {
    AssetRef<Template>& loaded = templates_[popupId];
    // The reference stays in templates_, so later instances of this kind need no new load. After a
    // failed load it is still empty, and the next call tries again.
    if (!loaded)
        loaded = AssetManager::LoadAsset<Template>(AssetCategory::Popup, Table::PopupType.GetPrefabByPopupId(popupId));
    if (!loaded) return nullptr;

    SceneObject* instance = Instantiate(loaded->Root(), GetObject(), {.startActive = false});
    BasePopup* popup = instance->Get<BasePopup>();
    if (!popup) {
        Destroy(instance);
        return nullptr;
    }
    instance->SetLocalPosition({});
    instance->SetLocalRotation({});
    instance->SetLocalScale({});
    return popup;
}

// Reuses an instance of this kind that isn't active, or makes one and keeps it. A kind that is
// open twice at once thus has two instances, and both are reused later.
BasePopup* PopupScene::TakeInstance(PopupId popupId) {
    auto& instances = instances_[popupId];
    for (const auto& popup : instances)
        if (popup && !popup->IsPopupActive()) return popup;
    BasePopup* popup = CreatePopupInstance(popupId);
    if (popup) instances_[popupId].push_back(popup);
    return popup;
}

// Nothing is reserved here. The camera counts as taken only once its object is active, which
// OpenInstance sees to before it calls BeginOpening.
Camera* PopupScene::TakeCamera() {
    for (const auto& camera : cameras_)
        if (!camera->GetObject()->IsActiveSelf()) return camera;
    return CreatePopupCamera();
}

Camera* PopupScene::CreatePopupCamera() {
    if (int(cameras_.size()) >= MostCameras) return nullptr;
    SceneObject* first = cameraPopup->GetObject();
    // Without what hangs below it, which may be an open popup.
    SceneObject* copy = Instantiate(first, first->Parent(), {.startActive = false, .withChildren = false});
    cameras_.push_back(copy->Get<Camera>());
    // The new camera is already counted: the first copy has number 2, the suffix _2 and x =
    // 40,000, and the next one lies at 60,000.
    const int number = int(cameras_.size());
    copy->Name = fmt::format("{}_{}", first->Name, number);
    copy->SetLocalPosition({number * CameraDistance, 0, 0});
    copy->SetLocalScale({1, 1, 1});
    return cameras_.back();
}

// ---- Opening ----

BasePopup* PopupScene::Open(PopupId popupId, const Action& onClosed, bool mayOverlap) {
    PopupScene* host = GetInstance();
    if (!host || IsForbiddenByTutorial(popupId) || (!mayOverlap && IsActive(popupId))) return nullptr;
    return host->OpenInstance(popupId, onClosed);
}

void PopupScene::Show(PopupId popupId, int id) {
    if (BasePopup* popup = Open(popupId, {}, true)) popup->SetupFor(id);
}

// Null means that no instance or camera was to be had, that the opening failed, or that the
// instance was opened anew from within it. If there was no camera, the callback has gone nowhere,
// and the callers answer instead.
BasePopup* PopupScene::OpenInstance(PopupId popupId, const Action& callback) {
    BasePopup* popup = TakeInstance(popupId);
    Camera* camera = popup ? TakeCamera() : nullptr;
    if (!camera) {
        RefreshMoneyBar();
        return nullptr;
    }
    ForgetScreen(); // A tooltip or toast would cover the popup.
    // Listed before it opens: one that finds nothing to show may close itself in there.
    open_.push_back(popup);
    // Claims the camera before the popup's own code runs, since that may open a further popup,
    // which must get another one.
    camera->GetObject()->SetActive(true);
    popup->BeginOpening();
    // If this instance closes and opens again during Open, the number differs afterwards. It then
    // belongs to the later opening, and this call must not hand it out.
    const int opening = popup->openings_;
    bool isWhole = false;
    Guarded(popup, "the opening of a popup", [&] { popup->Open(camera, callback), isWhole = true; });
    if (!isWhole) { // A popup that stays unseen would still take the back key.
        OnPopupClosed(popup);
        return nullptr;
    }
    if (opening != popup->openings_) return nullptr; // Its own callback has opened it again.
    ArrangeCameras();
    RefreshMoneyBar();
    // A popup that closed itself during Open is still returned, but needs no watch.
    if (popup->IsOpen()) StartSequence(CloseUnlessShown(popup));
    return popup;
}

// The camera that was free may have been below those of popups that are open. A lesson's question stays above it.
void PopupScene::ArrangeCameras() {
    // Depths follow the order of opening: three popups get 21, 22 and 23. A camera above cameraTop
    // keeps its depth and uses up no number. The newest popup is numbered in any case, because its
    // reused camera may still have such a raised depth from before.
    int depth = FirstDepth;
    for (const auto& popup : open_) {
        Camera* camera = popup ? popup->GetParentCamera() : nullptr;
        const bool isLifted = camera && cameraTop && camera->depth > cameraTop->depth && popup != open_.back();
        if (camera && !isLifted) camera->depth = float(depth++);
    }
}

// ---- What is open ----

bool PopupScene::Is(const BasePopup& popup, const TypeInfo& type) {
    return popup.GetType().Is(type);
}

BasePopup* PopupScene::FindOpen(PopupId popupId) {
    if (const PopupScene* host = GetInstance())
        for (const auto& popup : host->open_)
            if (popup && popup->GetPopupId() == popupId) return popup;
    return nullptr;
}

bool PopupScene::IsActive(PopupId popupId) {
    return FindOpen(popupId);
}
int PopupScene::GetOpenPopupCount() {
    const PopupScene* host = GetInstance();
    return host ? int(host->open_.size()) : 0;
}
BasePopup* PopupScene::Top() const {
    return open_.empty() ? nullptr : open_.back().Get();
}

bool PopupScene::IsSharedDimUsed() {
    const PopupScene* host = GetInstance();
    if (!host || !host->spriteSharedDim) return false;
    const SceneObject* dim = host->spriteSharedDim->GetObject();
    return std::ranges::any_of(host->open_, [&](const auto& popup) { return popup && popup->dim_ == dim; });
}

void PopupScene::RelocalizeOpenPopups() {
    PopupScene* host = GetInstance();
    if (!host) return;
    // The loop runs over a copy, so it stays valid if new texts make a popup open or close
    // another.
    const auto open = host->open_;
    for (const auto& popup : open)
        if (popup) popup->LocalizeTexts();
}

// ---- Closing ----

void PopupScene::ClosePopup(PopupId popupId) {
    PopupScene* host = GetInstance();
    if (!host) return;
    // This way also releases isBackKeyLocked, which closing by kind below does not.
    if (popupId == PopupId::None) return OnPopupClosed(nullptr);
    const auto isMeant = [&](const auto& popup) { return popup && popup->GetPopupId() == popupId; };
    const auto found = std::find_if(host->open_.rbegin(), host->open_.rend(), isMeant);
    if (found == host->open_.rend()) return;
    host->TakeAway(*found);
    RefreshMoneyBar();
}

void PopupScene::OnPopupClosed(BasePopup* popup) {
    PopupScene* host = GetInstance();
    // Null stands for the top popup, and with nothing open the call has no effect.
    if (!host || !(popup || (popup = host->Top()))) return;
    host->TakeAway(popup);
    RefreshMoneyBar();
    host->isBackKeyLocked = false;
}

void PopupScene::CloseAllPopups(bool noticesToo) {
    PopupScene* host = GetInstance();
    if (!host || host->open_.empty()) return;
    // TakeAway erases from open_, so the loop needs a copy. An entry that has left open_ in the
    // meantime is passed over by TakeAway's own search.
    const auto open = host->open_;
    for (auto place = open.rbegin(); place != open.rend(); ++place) { // From the top, as one by one.
        BasePopup* popup = *place;
        if (!popup || OutlivesOthers(popup->GetPopupId())) continue;
        if (noticesToo || popup->GetPopupId() != PopupId::Notify) host->TakeAway(popup);
    }
    RefreshMoneyBar();
}

void PopupScene::TakeAway(BasePopup* popup) {
    const auto place = std::find(open_.begin(), open_.end(), popup);
    if (place == open_.end()) return; // Another popup may have its camera by now.
    popup->FadeOut();
    open_.erase(place);
    ClearTooltip(); // The tooltip may point at something in this popup.
    Camera* camera = popup->GetParentCamera();
    // This frees the instance for TakeInstance; switching off the camera's object below frees that
    // for TakeCamera.
    popup->SetPopupActive(false);
    if (camera) camera->GetObject()->SetActive(false);
}

void PopupScene::CloseAll() {
    CloseAllPopups();
    ForgetScreen();
}

void PopupScene::ForgetScreen() {
    ClearTooltip();
    ReleaseToast();
}

bool PopupScene::OnBackKey() {
    ForgetScreen();
    BasePopup* top = Top();
    // False leaves the key to the caller, also while CharacterSkill is on top. True means that the
    // popup was told, not that it has closed.
    if (!top || top->GetPopupId() == PopupId::CharacterSkill) return false;
    top->OnBackKey();
    return true;
}

// ---- Money bar and blur ----

void PopupScene::RefreshMoneyBar() {
    PopupScene* host = GetInstance();
    if (!host) return;
    const SceneType scene = GameManager::GetCurrentSceneType();
    // Undoes an earlier ShowMoneyBar, which may have left the bar under the camera of a popup that
    // has closed since.
    host->PutMoneyBarBack();
    if (host->moneyBar) host->moneyBar->ResetForScene(scene); // Listeners may open or close popups.
    // Looked up only after the reset, for the same reason. If the top popup lists no currencies,
    // the bar stays as the scene has it.
    const BasePopup* top = host->Top();
    if (host->moneyBar && top && !top->activeMoneys.empty()) {
        for (const GoodsType goods : top->activeMoneys) host->moneyBar->ShowCurrency(goods, top->showsMoneyPlus);
        SetMoneyBarActive(top->startMoneyActive);
    }
    if (SceneLoadingManager::IsSceneShown(scene))
        if (SceneController* screen = SceneLoadingManager::GetController(scene))
            screen->SetBlur(top && top->blurActive);
}

void PopupScene::PutMoneyBarBack() {
    if (!anchorMoney || anchorMoney->GetObject()->Parent() == moneyPlace_) return;
    anchorMoney->GetObject()->SetParent(moneyPlace_);
    anchorMoney->camera = nullptr;
    anchorMoney->UpdateNow();
}

void PopupScene::ShowMoneyBar(bool show, Camera* camera) {
    PopupScene* host = GetInstance();
    if (!host) return;
    if (show && camera && host->anchorMoney) {
        host->anchorMoney->GetObject()->SetParent(camera->GetObject());
        host->anchorMoney->camera = camera;
        host->anchorMoney->UpdateNow();
    }
    SetMoneyBarActive(show);
}

void PopupScene::SetMoneyBarActive(bool active) {
    if (UIMoney* bar = GetMoneyBar()) bar->GetObject()->SetActive(active);
}

void PopupScene::ShowMoneyGoods(GoodsType goods) {
    PopupScene* host = GetInstance();
    BasePopup* top = host ? host->Top() : nullptr;
    if (!top) return;
    top->activeMoneys = {goods}; // It stays when another popup comes and goes above.
    RefreshMoneyBar();
    // The refresh has applied startMoneyActive, which may have hidden the bar.
    SetMoneyBarActive(true);
}

UIMoney* PopupScene::GetMoneyBar() {
    PopupScene* host = GetInstance();
    return host ? host->moneyBar.Get() : nullptr;
}

Camera* PopupScene::GetCameraOfPurse(const BasePopup& popup) {
    const PopupScene* host = GetInstance();
    if (!host) return nullptr;
    // For a popup that isn't listed the search gives the end, so the newest open popup counts as
    // the one below it. With none below, cameraTop draws the purse.
    const auto place = std::ranges::find(host->open_, &popup, &Ref<BasePopup>::Get);
    const BasePopup* below = place == host->open_.begin() ? nullptr : std::prev(place)->Get();
    return below && !below->activeMoneys.empty() ? nullptr : host->cameraTop.Get();
}

// ---- Toast and tooltip ----

Camera* PopupScene::GetTopCamera() {
    PopupScene* host = GetInstance();
    return host ? host->cameraTop.Get() : nullptr;
}

void PopupScene::ShowToast(std::string_view text, float seconds) {
    Camera* top = GetTopCamera();
    if (!top) return;
    ReleaseToast();
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::UI, PopupPiece::Toast, top->GetObject());
    toast = object ? object->Get<UIBaseToastMessage>() : nullptr;
    if (!toast) return;
    const BasePopup* message = FindOpen(PopupId::Notify); // Its text stays free.
    // While a message is open, the toast takes the scale of the message's parent and moves down in
    // proportion: at a scale of 0.8 it sits at y = -200.
    const Vector3 scale = message ? message->GetObject()->Parent()->LocalScale() : Vector3::One;
    object->SetLocalScale(scale);
    object->SetLocalPosition({0, message ? -250 * scale.y : 0, 0});
    toast->Show(text, seconds);
}

void PopupScene::ReleaseToast() {
    // The reference is emptied before the object goes back to the pool, so a nested call finds
    // nothing to release a second time.
    if (UIBaseToastMessage* shown = std::exchange(toast, {})) PoolManager::Despawn(shown->GetObject());
}

void PopupScene::ShowTooltip(ITooltip* shown) {
    ClearTooltip();
    tooltip = shown;
    if (shown) shown->Show();
}

void PopupScene::ClearTooltip() {
    if (ITooltip* shown = std::exchange(tooltip, {})) shown->Clear();
}

// ---- Other popups ----

void PopupScene::ShowConnecting(bool show) {
    if (show)
        Open(PopupId::Connecting, {}, true);
    else
        ClosePopup(PopupId::Connecting);
}

void PopupScene::OnClicked_OpenCheat() {
    Open(PopupId::Cheat);
}
