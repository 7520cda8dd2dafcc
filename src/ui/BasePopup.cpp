#include "ui/BasePopup.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawPass.h"
#include "engine/scene/Guard.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "ui/ScreenLayout.h"
#include "util/PoolManager.h"

DESCRIBED(BasePopup)

namespace {
constexpr float DimSeconds = 0.2f;
constexpr float DimOverhang = 0.15f; // Share of the screen, beyond each side.
constexpr float SwellSeconds = 0.15f, SettleSeconds = 0.1f, LeaveSeconds = 0.12f;
constexpr const char* Place = "place"; // Stands between camera and popup: the popup's own scale belongs to its tween.
constexpr Vector3 Nearly0{0.01f, 0.01f, 0}, Swollen{1.15f, 1.15f, 0}, AtRest{1, 1, 1};
}

// ---- Opening ----

void BasePopup::BeginOpening() {
    isOpen_ = true;
    isClosing_ = false;
    ++openings_;
    GetObject()->SetLocalScale(AtRest); // First, so that whatever is shown now can be placed and measured.
    SetPopupActive(true);
}

void BasePopup::Open(Camera* parentCamera, const Action& onClosed) {
    LocalizeTexts();
    parentCamera_ = parentCamera;
    SceneObject* place = parentCamera->GetObject()->FindChild(Place);
    GetObject()->SetParent(place ? place : SceneObject::Create(Place, parentCamera->GetObject()));
    GetObject()->SetLocalPosition({});
    closeCallback_ = onClosed;
    parentCamera->SetEnabled(false);
    PlaceBelowCamera();
    SetupDim();
    SetupBackgroundButton();
}

void BasePopup::SetupDim() {
    if (!isDim) return;
    if (isSharedDim) {
        dim_ = PopupScene::GetInstance()->spriteSharedDim->GetObject();
    } else {
        ReleaseDim();
        dim_ = PoolManager::SpawnAsset(AssetCategory::Popup, PopupPiece::Dim, GetObject());
        if (!dim_) return;
        const Vector2 overhang = WidgetRoot::ScreenSize() * DimOverhang;
        const int x = Maths::Round(overhang.x), y = Maths::Round(overhang.y);
        dim_->GetOrAdd<SpriteWidget>()->AnchorTo(parentCamera_->GetObject(), -x, -y, x, y);
        for (Tween* tween : dim_->GetAllBelow<Tween>(true)) tween->SetEnabled(false);
        dimColor_ = dim_->Get<Widget>()->GetColor();
    }
    dim_->SetActive(true);
    if (isDimTween && DrawPass::IsFading()) // As fast as the dim of the popup before goes, or the screen would flash.
        TweenAlpha::Begin(dim_, LeaveSeconds, 0, dimAlpha)->method = Easing::EaseOut;
    else if (isDimTween)
        TweenAlpha::Begin(dim_, DimSeconds, 0, dimAlpha);
    else
        dim_->Get<Widget>()->SetColor(Color::Black.WithAlpha(dimAlpha));
}

void BasePopup::SetupBackgroundButton() {
    if (!background_) {
        background_ = PoolManager::SpawnAsset(AssetCategory::Popup, PopupPiece::Background, GetObject());
        if (!background_) return;
        background_->GetOrAdd<Button>()->onClick.Set({this, &BasePopup::OnClicked_Bg});
        if (Widget* widget = background_->Get<Widget>()) widget->AnchorTo(parentCamera_->GetObject());
    }
    background_->SetActive(true);
}

// Anchored widgets need the popup at its full size, so they come before the tween, which begins with next to none.
void BasePopup::PlayOpenTween() {
    if (!isOpen_) return; // Its set-up has closed it already.
    GetObject()->SetLocalScale(AtRest);
    ShowNow();
    if (!isOpen_) return; // There was nothing to show.
    AttachToCamera();
    if (parentCamera_) parentCamera_->SetEnabled(true);
    if (!isStartTween) return;
    // A popup that comes by itself follows no click.
    if (SoundManager::IsQuiet()) SoundManager::PlaySound(PopupSound::Open);
    TweenScale* swell = TweenScale::Begin(GetObject(), SwellSeconds, Nearly0, Swollen);
    swell->method = Easing::EaseIn;
    swell->onFinished.Set({this, &BasePopup::PlayOpenTweenSettle});
    openTween_ = swell;
}

void BasePopup::PlayOpenTweenSettle() {
    TweenScale* settle = TweenScale::Begin(GetObject(), SettleSeconds, Swollen, AtRest);
    settle->method = Easing::EaseOut;
    settle->onFinished.Set({this, &BasePopup::OnOpenTweenFinished});
    openTween_ = settle;
}

bool BasePopup::IsOpenTweenPlaying() const {
    return openTween_ != nullptr;
}

Camera* BasePopup::GetParentCamera() const {
    return parentCamera_;
}

void BasePopup::AttachToCamera() {
    if (!parentCamera_) return;
    PlaceBelowCamera();
    GetObject()->Broadcast(PopupMessage::Attached);
}

// All layouts have the same width, so that screens higher than 16:9 have room for larger popups. Popups that appear at
// once cover the screen anyway.
void BasePopup::FitToScreen() {
    const float scale = isStartTween ? ScreenLayout::GetHighScreenScale(largestScale) : 1;
    GetObject()->Parent()->SetLocalScale({scale, scale, 1});
}

void BasePopup::PlaceBelowCamera() {
    FitToScreen();
    for (Anchor* anchor : GetObject()->GetAllBelow<Anchor>()) {
        anchor->camera = parentCamera_;
        anchor->UpdateNow();
    }
    if (widgetResolution) widgetResolution->AnchorTo(parentCamera_->GetObject());
    Widgets::PlaceBelow(*GetObject());
}

// ---- Closing ----

void BasePopup::OnClicked_Bg() {
    if (closesOnBackgroundClick) OnClose();
}

void BasePopup::OnBackKey() {
    if (!PopupScene::GetInstance()->isBackKeyLocked) OnClose();
}

void BasePopup::OnClose() {
    if (isOpen_ && !isClosing_) CloseStep(true);
}
void BasePopup::CloseWithoutCallback() {
    if (isOpen_ && !isClosing_) CloseStep(false);
}

void BasePopup::CloseStep(bool callBack) {
    isClosing_ = true;
    ReleaseBackground();
    if (!callBack) {
        closeCallback_ = {};
        return FinishClose();
    }
    ProcessClose({this, [this, opening = openings_] {
                      if (opening == openings_) FinishClose();
                  }});
}

void BasePopup::FinishClose() {
    if (!isOpen_) return; // It was closed in another way in the meantime.
    const Action callback = std::exchange(closeCallback_, {});
    if (playsCloseSound) SoundManager::PlaySound(PopupSound::Close);
    PopupScene::OnPopupClosed(this);
    callback();
}

void BasePopup::FadeOut() const {
    if (parentCamera_) DrawPass::FadeOut(*parentCamera_, PopupScene::GetCameraOfPurse(*this), LeaveSeconds);
}

// Every way that a popup goes ends here, also when it is destroyed.
void BasePopup::OnHidden() {
    const bool wasOpen = std::exchange(isOpen_, false);
    ReleaseDim();
    ReleaseBackground();
    closeCallback_ = {};
    GetObject()->SetLocalScale({});
    if (Tween* running = std::exchange(openTween_, {})) running->SetEnabled(false);
    if (wasOpen) Guarded(this, "CleanUp", [&] { CleanUp(); }); // Last, because it may open this popup again.
}

void BasePopup::ReleaseDim() {
    const UseRef<SceneObject> dim = std::exchange(dim_, {});
    if (!dim) return;
    if (!isSharedDim) {
        dim->Get<Widget>()->SetColor(dimColor_); // Other popups get it from the pool.
        PoolManager::Despawn(dim);
    } else if (!dimNoRelease && !PopupScene::IsSharedDimUsed())
        dim->SetActive(false);
}

void BasePopup::ReleaseBackground() {
    PoolManager::Despawn(std::exchange(background_, {}));
}
