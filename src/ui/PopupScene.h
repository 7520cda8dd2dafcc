// Opens popups over every screen, each under a camera of its own. The one opened last is the top popup: it gets the
// back key, and decides on the money bar and the blur of the screen under it. The host stays over all changes of the
// screen.
//
// All operations are static. Before the host is loaded nothing opens, and questions are answered at once; later, one
// that can't open counts as closed.
#pragma once
#include "core/PopupHost.h"
#include "engine/base/Format.h"
#include "engine/base/OrderedMap.h"
#include "util/ItemKinds.h"

class Anchor;
class Atlas;
class BasePopup;
class ITooltip;
class Panel;
class PopupNotify;
class SpriteWidget;
class Template;
class UIMoney;
enum class PopupId : int;

class PopupScene : public SceneSingleton<PopupScene, PopupHost> {
public:
    using ResultCallback = Delegate<void(bool)>;
    using FormatArgs = std::vector<FormatValue>; // They replace {0}, {1} … in a message.

    // Null if a running lesson forbids it, if the kind is open already and mayOverlap is false, if it has no
    // template, or if 50 popups are open. The callback runs after the popup has closed, not when it is only hidden.
    static BasePopup* Open(PopupId popupId, const Action& onClosed = {}, bool mayOverlap = false);
    template <class T> static T* Open(PopupId popupId, const Action& onClosed = {}, bool mayOverlap = false) {
        return As<T>(Open(popupId, onClosed, mayOverlap));
    }
    // Over all others, for callers that don't know its class.
    static void Show(PopupId popupId, int id = 0);
    // For code that continues when the popup has closed. If it doesn't open, goOn runs at once.
    template <class T> static T* OpenOrGoOn(PopupId popupId, const Action& goOn, bool mayOverlap = false) {
        BasePopup* popup = Open(popupId, goOn, mayOverlap);
        if (T* opened = As<T>(popup)) return opened;
        if (popup) OnPopupClosed(popup); // A popup of another class would stay empty.
        goOn();
        return nullptr;
    }

    static bool IsActive(PopupId popupId);
    template <class T> static T* GetOpenPopup(PopupId popupId) { return As<T>(FindOpen(popupId)); } // The oldest.
    static int GetOpenPopupCount();

    // Hides the newest popup of this kind without its close step. With None, the top one.
    static void ClosePopup(PopupId popupId);
    static void OnPopupClosed(BasePopup* popup); // Null for the top popup.
    // Without their close steps; those of the wish lamp stay. So do notices when a lesson starts after one that a
    // notice had ended.
    static void CloseAllPopups(bool noticesToo = true);
    static void RelocalizeOpenPopups(); // The language has changed.
    bool OnBackKey() override;
    void OnScreenChanged() override;
    void CloseAll() override;
    void ForgetScreen() override;
    void Relocalize() override { RelocalizeOpenPopups(); }

    // ---- Money bar ----
    static void RefreshMoneyBar();                       // Shows it in its own place, as the top popup wants it.
    static void ShowMoneyBar(bool show, Camera* camera); // Shows it before that camera until the next refresh.
    static void SetMoneyBarActive(bool active);
    static void ShowMoneyGoods(GoodsType goods); // Only this one, for the top popup.
    static UIMoney* GetMoneyBar();
    // Draws the purse that goes with this popup. Null if the one below it shows its own instead.
    static Camera* GetCameraOfPurse(const BasePopup& popup);

    // ---- One toast and one tooltip at a time ----
    static void ShowToast(std::string_view text, float seconds = 2);
    static void ReleaseToast();
    static void ShowTooltip(ITooltip* tooltip);
    static void ClearTooltip();
    static Camera* GetTopCamera(); // It draws above all popups.

    // ---- Messages. Texts are locale keys ----
    // Either button runs close, and Ok then runs confirm. If both are the same callback, it runs once.
    static PopupNotify* OpenNotify(std::string_view messageKey, std::string_view titleKey, const Action& confirm = {},
                                   const Action& close = {}, const FormatArgs& args = {});
    static PopupNotify* OpenQuestion(std::string_view messageKey, std::string_view titleKey, // With Cancel beside Ok.
                                     const Action& confirm = {}, const Action& close = {}, const FormatArgs& args = {});
    // A missing row of the PopupNotice table opens nothing.
    static PopupNotify* OpenNotice(int noticeId, const Action& confirm = {}, const Action& close = {},
                                   const FormatArgs& args = {});
    static PopupNotify* OpenNotifyTwoButtons(std::string_view okKey, std::string_view cancelKey,
                                             std::string_view messageKey, std::string_view titleKey,
                                             const Action& confirm = {}, const Action& close = {},
                                             const FormatArgs& args = {});
    // These call back exactly once: with true after Ok, with false after anything else.
    static PopupNotify* OpenNotifyTwoButtonsResult(std::string_view okKey, std::string_view cancelKey,
                                                   std::string_view messageKey, std::string_view titleKey,
                                                   const ResultCallback& result, const FormatArgs& args = {});
    static PopupNotify* OpenNotifyResultWithTitle(std::string_view messageKey, std::string_view titleKey,
                                                  const ResultCallback& result, const FormatArgs& args = {});
    static PopupNotify* OpenNotifyResult(std::string_view messageKey, const ResultCallback& result,
                                         const FormatArgs& args = {});
    static void ShowConnecting(bool show);

    static bool IsSharedDimUsed(); // Whether an open popup uses it.
    // While it is set, the back key closes nothing; the next popup that closes clears it.
    bool isBackKeyLocked = false;
    Ref<SpriteWidget> spriteSharedDim;
    Ref<SceneObject> objCheat; // Opens the developers' popup, which only their builds have.

    void Init() override;
    void OnHidden() override;

private:
    template <class T> static T* As(BasePopup* popup) {
        return popup && Is(*popup, T::StaticType()) ? static_cast<T*>(popup) : nullptr;
    }
    static bool Is(const BasePopup& popup, const TypeInfo& type);
    static BasePopup* FindOpen(PopupId popupId);
    BasePopup* Top() const;
    static PopupNotify* OpenMessage(const Action& close); // It opens during lessons too, and ends them.
    static PopupNotify* OpenWithButtons(bool hasCancel, std::string_view messageKey, std::string_view titleKey,
                                        const Action& confirm, const Action& close, const FormatArgs& args);

    BasePopup* OpenInstance(PopupId popupId, const Action& callback);
    BasePopup* TakeInstance(PopupId popupId);
    BasePopup* CreatePopupInstance(PopupId popupId);
    void PreCreatePopup(PopupId popupId);
    Camera* TakeCamera();
    Camera* CreatePopupCamera();
    void ArrangeCameras();
    void TakeAway(BasePopup* popup);
    void PutMoneyBarBack();
    void OnClicked_OpenCheat();

    Ref<Panel> panelRoot;
    Ref<Anchor> anchorMoney;
    Ref<UIMoney> moneyBar;
    Ref<Camera> cameraTop, cameraPopup; // Popups have copies of the second.

    OrderedMap<PopupId, AssetRef<Template>> templates_;
    OrderedMap<PopupId, std::vector<Ref<BasePopup>>> instances_; // Both open and parked ones.
    std::vector<Ref<Camera>> cameras_;
    std::vector<Ref<BasePopup>> open_; // In the order in which they were opened.
    Ref<SceneObject> moneyPlace_;      // The place of the money bar when no popup is open.
    AssetRef<Atlas> icons_;            // All screens show some, so that no change of the screen reads them anew.

    DESCRIBE(PopupScene, SceneController, isBackKeyLocked, spriteSharedDim, panelRoot, objCheat, anchorMoney, moneyBar,
             cameraTop, cameraPopup, OnClicked_OpenCheat)
};
