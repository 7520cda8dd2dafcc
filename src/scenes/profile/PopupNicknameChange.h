// A new name: the first one is free, the others cost gold.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Button;
class Label;
class TextInput;
class UIRefundRuleButtonBase;

class PopupNicknameChange : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::NicknameChange; }
    void LocalizeTexts() override;
    void SetupFor(int) override;
    void ShowState() override;
    void CleanUp() override;

    // Removes forbidden characters first, so that the name that is checked, shown and paid for is the one that is
    // stored.
    static std::string Clean(std::string_view name);
    static bool IsValidNickname(std::string_view name); // Short and long enough, and different from the present name.

protected:
    void CloseStep(bool callBack) override; // Not on the way to the shop.

private:
    static bool IsPaid();
    void OnChange_Name();
    void OnSubmit_Name();
    void OnClicked_Change();

    std::vector<Ref<Label>> arrayLabelLocale;
    Ref<Button> buttonFree, buttonPaid;
    Ref<SceneObject> labelFreeDesc;
    Ref<Label> labelPrices, labelLimit;
    Ref<TextInput> inputNickname;
    Ref<UIRefundRuleButtonBase> refundRule;
    std::string accepted_; // The last text that was not too long.
    bool wasTooLong_ = false;
    inline static std::string wanted_; // A name for which gold is missing: it is there again after the way to the shop.
    DESCRIBE(PopupNicknameChange, BasePopup, arrayLabelLocale, buttonFree, buttonPaid, labelFreeDesc, labelPrices,
             labelLimit, inputNickname, refundRule, OnChange_Name, OnSubmit_Name, OnClicked_Change)
};
