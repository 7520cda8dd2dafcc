// The message dialog: one button, or Ok and Cancel. For the most part it is opened by PopupScene's OpenNotify and the
// operations beside it.
#pragma once
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"

class Button;
class Label;

// Holds one question at a time: each setup replaces the callbacks of the one before.
class PopupNotify : public BasePopup {
public:
    using Result = PopupScene::ResultCallback;
    using FormatArgs = PopupScene::FormatArgs;

    // Texts are locale keys.
    void SetupAction(bool twoButtons, std::string_view messageKey, std::string_view titleKey, const Action& confirm,
                     const FormatArgs& args = {});
    // Shows two buttons, as a single one would leave no way to choose no.
    void SetupResult(std::string_view messageKey, std::string_view titleKey, const Result& result,
                     const FormatArgs& args = {});
    // Call it after Open, which would otherwise put the default labels back over these.
    void SetupTwoButtons(std::string_view okKey, std::string_view cancelKey, std::string_view messageKey,
                         std::string_view titleKey, const Action& confirm, const FormatArgs& args = {});
    void SetupTwoButtonsResult(const Result& result, std::string_view okKey, std::string_view cancelKey,
                               std::string_view messageKey, std::string_view titleKey, const FormatArgs& args = {});

    PopupId GetPopupId() const override { return PopupId::Notify; }
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void ShowState() override;
    // Answers false after finish, if the question has no answer yet.
    void ProcessClose(const Action& finish) override;
    void CleanUp() override;

private:
    void Show(bool twoButtons, std::string_view messageKey, std::string_view titleKey, const FormatArgs& args);
    void LabelButtons(std::string_view okKey, std::string_view cancelKey);
    void OnClicked_Confirm();
    void OnClicked_Closed();

    Ref<Label> labelTitle, labelMsg;
    // Open writes to the first three without a check, so the template must supply them.
    std::vector<Ref<Label>> labelButtons; // The labels of Confirm, Cancel and Ok.
    // A template may leave out any of these; Show skips a missing one.
    Ref<Button> buttonConfirm, buttonOk, buttonCancel;
    // Kept with args_ so that ShowState can build the text anew whenever it runs.
    std::string messageKey_;
    FormatArgs args_;
    // Runs after the dialog has closed, and is dropped if it closes unconfirmed.
    Action confirm_;
    // Emptied before it is called, so that it answers once.
    Result result_;

    DESCRIBE(PopupNotify, BasePopup, labelTitle, labelMsg, labelButtons, buttonConfirm, buttonOk, buttonCancel,
             OnClicked_Confirm, OnClicked_Closed)
};
