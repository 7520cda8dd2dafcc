// The options: volumes, the player's number, and the way to all that is about the game rather than in it.
#pragma once
#include "ui/BasePopup.h"

class Label;
class UISimpleSlider;

// The options popup as other code sees it: an ordinary BasePopup found by PopupId::Option. Behind
// that stand two volume sliders, each with a handler that takes the new value, and a set of
// buttons whose handlers take no argument.
class PopupOption : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::Option; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void CleanUp() override;
    void OnCreated() override;

private:
    void RefreshVolumeSliders();
    void OnChange_EffectVolume(float value);
    void OnChange_BGVolume(float value);
    // Both arguments are views that own no characters, so a key needed after the call has to be
    // copied first.
    void OpenText(std::string_view titleKey, std::string_view textKey);

    void OnClicked_Language();
    void OnClicked_Credit();
    void OnClicked_Accessibility();
    void OnClicked_GoodsInfo();
    void OnClicked_Notification();
    void OnClicked_Operation();
    void OnClicked_Service();
    void OnClicked_Help();
    void OnClicked_OpenSourceLicense();
    void OnClicked_Privacy();
    void OnClicked_CopyAccount();
    void OnClicked_Intro();
    void OnClicked_Epilogue();
    void OnClicked_Cookie();

    std::vector<Ref<Label>> _arrayLabelLocaleText;
    Ref<UISimpleSlider> _sliderEffectVolume, _sliderBGVolume;
    Ref<Label> _labelAccountID, _labelCurrentVersion;
    Ref<SceneObject> _buttonEpilogue, _buttonCookie; // look locked until their story may be told
    // The macro takes member names as its arguments, so a renamed or removed member has to be
    // changed here as well. The click handlers stand here beside the widgets, while the two volume
    // handlers do not.
    DESCRIBE(PopupOption, BasePopup, _arrayLabelLocaleText, _sliderEffectVolume, _sliderBGVolume, _labelAccountID,
             _labelCurrentVersion, _buttonEpilogue, _buttonCookie, OnClicked_Language, OnClicked_Credit,
             OnClicked_Accessibility, OnClicked_GoodsInfo, OnClicked_Notification, OnClicked_Operation,
             OnClicked_Service, OnClicked_Help, OnClicked_OpenSourceLicense, OnClicked_Privacy, OnClicked_CopyAccount,
             OnClicked_Intro, OnClicked_Epilogue, OnClicked_Cookie)
};
