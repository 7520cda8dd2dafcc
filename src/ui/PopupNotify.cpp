/*
 * Asks the player something and reports the outcome through one of two callbacks: confirm_ runs
 * only on a confirming click, while result_ gets true for that click and false for other closings.
 * Open puts the default button labels back, so a setup method with its own labels must come after
 * it. The setup methods end in Show, which keeps the message key and arguments from which
 * ShowState makes the text.
 */
#include "ui/PopupNotify.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Names.h"

DESCRIBED(PopupNotify)

namespace {
// Indexes into labelButtons; DefaultLabels must keep the same order.
enum ButtonLabel { Confirm, Cancel, Ok };
constexpr std::array DefaultLabels{PopupText::Ok, PopupText::Cancel, PopupText::Ok};

void ShowObject(const Ref<Button>& button, bool shown) {
    if (button) button->GetObject()->SetActive(shown);
}
}

void PopupNotify::SetupAction(bool twoButtons, std::string_view messageKey, std::string_view titleKey,
                              const Action& confirm, const FormatArgs& args) {
    confirm_ = confirm;
    // The other callback is emptied, so that an earlier question's callback can't be called for
    // this one.
    result_ = {};
    Show(twoButtons, messageKey, titleKey, args);
}

void PopupNotify::SetupResult(std::string_view messageKey, std::string_view titleKey, const Result& result,
                              const FormatArgs& args) {
    confirm_ = {};
    result_ = result;
    Show(true, messageKey, titleKey, args);
}

void PopupNotify::SetupTwoButtons(std::string_view okKey, std::string_view cancelKey, std::string_view messageKey,
                                  std::string_view titleKey, const Action& confirm, const FormatArgs& args) {
    LabelButtons(okKey, cancelKey);
    SetupAction(true, messageKey, titleKey, confirm, args);
}

void PopupNotify::SetupTwoButtonsResult(const Result& result, std::string_view okKey, std::string_view cancelKey,
                                        std::string_view messageKey, std::string_view titleKey,
                                        const FormatArgs& args) {
    LabelButtons(okKey, cancelKey);
    SetupResult(messageKey, titleKey, result, args);
}

void PopupNotify::LabelButtons(std::string_view okKey, std::string_view cancelKey) {
    // The single Confirm button keeps its default label, as it is hidden when there are two.
    Texts::SetLocaleText(labelButtons[Ok], okKey);
    Texts::SetLocaleText(labelButtons[Cancel], cancelKey);
}

void PopupNotify::Show(bool twoButtons, std::string_view messageKey, std::string_view titleKey,
                       const FormatArgs& args) {
    messageKey_ = messageKey;
    args_ = args;
    Texts::SetLocaleText(labelTitle, titleKey);
    ShowObject(buttonConfirm, !twoButtons);
    ShowObject(buttonOk, twoButtons);
    ShowObject(buttonCancel, twoButtons);
    PlayOpenTween();
}

void PopupNotify::ShowState() {
    labelMsg->SetText(Text::FormatList(TableManager::GetLocaleText(messageKey_), args_));
}

void PopupNotify::Open(Camera* parentCamera, const Action& onClosed) {
    BasePopup::Open(parentCamera, onClosed);
    for (size_t i = 0; i < DefaultLabels.size(); ++i) Texts::SetLocaleText(labelButtons[i], DefaultLabels[i]);
}

// The message is taken first: the close callback may open this very dialog again.
void PopupNotify::OnClicked_Confirm() {
    // Taking result_ before OnClose also keeps ProcessClose and CleanUp from answering false to a
    // question that was confirmed.
    const Action confirm = std::exchange(confirm_, {});
    const Result result = std::exchange(result_, {});
    SoundManager::PlayButtonSound();
    OnClose();
    // At most one of the two was set up; the other is called while empty.
    confirm();
    result(true);
}

void PopupNotify::OnClicked_Closed() {
    // No answer is given here. ProcessClose sends the false.
    OnClose();
}

void PopupNotify::ProcessClose(const Action& finish) {
    // Taken before finish runs, so that CleanUp finds nothing left to answer and a new question
    // set up meanwhile keeps its callback.
    const Result result = std::exchange(result_, {});
    finish();
    result(false);
}

void PopupNotify::CleanUp() {
    confirm_ = {};
    std::exchange(result_, {})(false); // If it is hidden with all others, the code that asked still gets an answer.
}
