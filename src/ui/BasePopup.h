// Base of all popups. Opening one takes two steps, so that it never appears half filled:
//
//     if (auto* popup = PopupScene::Open<PopupOption>(PopupId::Option)) popup->ShowOptions();
//
// Open places it under a camera of its own, which is still switched off. The set-up of its class then takes what it is
// about, and ends with PlayOpenTween, which lets ShowState fill it and makes it visible. Instances are used again and
// keep their values: each set-up sets all that it needs.
#pragma once
#include "core/StateWatch.h"
#include "util/ItemKinds.h"

class Camera;
class Tween;
class Widget;
enum class PopupId : int;

class BasePopup : public StateWatch {
public:
    // ---- Set by each popup's template ----
    bool closesOnBackgroundClick = false; // A click beside its content closes it.
    bool isDim = false;                   // Darkens everything below it.
    bool isSharedDim = false;             // Uses the dim that all popups share.
    float dimAlpha = 0.7f;
    bool isDimTween = true;    // The dim fades in.
    bool isStartTween = true;  // Else the popup is there at once.
    float largestScale = 1.2f; // Of the popup, on screens that are higher than 16:9.
    // While it is the top popup:
    bool startMoneyActive = true;        // Else it is hidden; without activeMoneys it stays as it is.
    std::vector<GoodsType> activeMoneys; // Contents of the money bar, in this order.
    bool showsMoneyPlus = true;          // Shows the buttons that open the shop.
    bool blurActive = true;              // Blurs the screen under it.

    MaybeRef<Widget> widgetResolution; // Covers the camera's view.
    bool playsCloseSound = true;
    bool dimNoRelease = false; // The shared dim stays after it closes.

    // ---- Steps for each popup to override. Where the base does anything, call it ----
    virtual PopupId GetPopupId() const = 0;
    virtual void LocalizeTexts() {} // Fixed labels; again when the language changes.
    // The whole set-up, for callers that know the popup by its kind alone: what id names is the kind's own.
    virtual void SetupFor(int /*id*/) { PlayOpenTween(); }
    virtual void Open(Camera* parentCamera, const Action& onClosed);
    virtual void OnClicked_Bg();
    // Must run finish, now or later: this closes the popup and then runs its close callback, which may open it again.
    // So release things in CleanUp, not after finish.
    virtual void ProcessClose(const Action& finish) { finish(); }
    virtual void OnBackKey();
    // Runs exactly once for each opening, however the popup goes: closed, hidden by the host, with all others, with its
    // screen. Cameras, music, looping sounds, listeners, locks and pooled pieces are given back here.
    virtual void CleanUp() {}

    // ---- For the code that opens and closes it ----
    void PlayOpenTween();
    bool IsOpenTweenPlaying() const;
    // Both do nothing when it is closed already. Classes add theirs in CloseStep.
    void OnClose();
    void CloseWithoutCallback();
    void OnDefaultClose() { OnClose(); }

    Camera* GetParentCamera() const;
    void AttachToCamera(); // Call it after a change of size or content.
    void FitToScreen();
    void SetPopupActive(bool active) { GetObject()->SetActive(active); }
    bool IsPopupActive() const { return GetObject()->IsActiveSelf(); }
    bool IsOpen() const { return isOpen_; }

    void OnHidden() override;

protected:
    virtual void CloseStep(bool callBack);

private:
    friend class PopupScene;
    void BeginOpening();
    void FinishClose();
    void FadeOut() const; // As it was last seen, so call it before anything of it goes.
    void PlaceBelowCamera();
    void SetupDim();
    void SetupBackgroundButton();
    void ReleaseDim();
    void ReleaseBackground();
    void PlayOpenTweenSettle();
    void OnOpenTweenFinished() { openTween_ = nullptr; }

    Action closeCallback_;
    Ref<Camera> parentCamera_;
    UseRef<SceneObject> dim_, background_;
    Color dimColor_; // The dim's own colour, which it gets back in its pool.
    Ref<Tween> openTween_;
    bool isOpen_ = false, isClosing_ = false;
    int openings_ = 0; // Counted, so that a late finish can't close the next opening.

    DESCRIBE(BasePopup, StateWatch, closesOnBackgroundClick, isDim, isSharedDim, dimAlpha, isDimTween, isStartTween,
             largestScale, startMoneyActive, activeMoneys, showsMoneyPlus, blurActive, widgetResolution,
             playsCloseSound, dimNoRelease, OnDefaultClose, OnClicked_Bg)
};
