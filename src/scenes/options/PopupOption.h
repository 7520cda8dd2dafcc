// The options: volumes, the player's number, and everything that is about the game rather than in it.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class UISimpleSlider;

class PopupOption : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::Option; }
    void LocalizeTexts() override;
    void SetupFor(int) override;
    void ShowState() override;
    void CleanUp() override;
    void OnCreated() override;

    void ShowToastMessage(std::string_view key); // A line in the popup itself. The next waits until it has gone.

private:
    void ShowVolumes();
    void OnChange_EffectVolume(float value);
    void OnChange_BGVolume(float value);
    void OpenText(std::string_view titleKey, const std::string& text);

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

    std::vector<Ref<Label>> arrayLabelLocaleText;
    Ref<UISimpleSlider> sliderEffectVolume, sliderBGVolume;
    Ref<Label> labelAccountID, labelCurrentVersion, labelToastMessage;
    Ref<SceneObject> buttonEpilogue, buttonCookie; // Grey until their story may be told.
    SequenceRef toast_;
    DESCRIBE(PopupOption, BasePopup, arrayLabelLocaleText, sliderEffectVolume, sliderBGVolume, labelAccountID,
             labelCurrentVersion, labelToastMessage, buttonEpilogue, buttonCookie, OnClicked_Language, OnClicked_Credit,
             OnClicked_Accessibility, OnClicked_GoodsInfo, OnClicked_Notification, OnClicked_Operation,
             OnClicked_Service, OnClicked_Help, OnClicked_OpenSourceLicense, OnClicked_Privacy, OnClicked_CopyAccount,
             OnClicked_Intro, OnClicked_Epilogue, OnClicked_Cookie)
};
