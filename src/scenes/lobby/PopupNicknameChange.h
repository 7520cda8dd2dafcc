// A new name: the first one is free, the others cost gold.
#pragma once
#include "ui/BasePopup.h"

class Button;
class Label;
class TextInput;

class PopupNicknameChange : public BasePopup {
public:
    void ShowGoldBarIfPaid();

    PopupId GetPopupId() const override { return PopupId::NicknameChange; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void CleanUp() override;

    // What may not stand in names is taken out first, so that what is checked, shown and paid for is what is kept.
    static std::string Clean(std::string_view name);
    static bool IsValidNickname(std::string_view name); // by its length, and another than the present one

private:
    static bool IsPaid();
    void RefreshButtons();
    void OnChange_Name();
    void OnSubmit_Name();
    void OnClicked_Change();

    std::vector<Ref<Label>> _arrayLabelLocale;
    Ref<Button> _btnFree, _btnPaid;
    Ref<SceneObject> _labelFreeDesc;
    Ref<Label> _labelPrices;
    Ref<TextInput> _inputNickname;
    std::string accepted_; // the last text that was not too long
    DESCRIBE(PopupNicknameChange, BasePopup, _arrayLabelLocale, _btnFree, _btnPaid, _labelFreeDesc, _labelPrices,
             _inputNickname, OnChange_Name, OnSubmit_Name, OnClicked_Change)
};
