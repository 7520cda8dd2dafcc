/*
 * Drives the loading strip of the title: an update line, a progress bar with its text, a row of
 * tips and the logo's animation. LoadTexts fills the stored texts, which the other methods then
 * only read, so it has to run before ShowUpdate, the tips or either progress method.
 * SetDownloadVisible starts and stops the tip sequence through tipRoutine_, and ShowUpdate goes
 * through it to leave the loading view. Progress is pushed in from outside, as counts or as bytes,
 * and each kind has its own format.
 */
#include "scenes/title/UITitleController.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"

DESCRIBED(UITitleController)

void UITitleController::OnCreated() {
    // Both the update line and the bar start hidden, whatever the scene has authored, until a
    // caller asks for one of them.
    HideUpdate();
    SetDownloadVisible(false);
}

void UITitleController::LoadTexts() {
    updateText_ = TableManager::GetBuiltInText(BuiltInKey::TitleCheck);
    countFormat_ = TableManager::GetBuiltInText(BuiltInKey::TitleCount);
    // This key comes from the label itself, not from BuiltInKey, so changing the label's key
    // changes the format that SetSizeProgress uses.
    sizeFormat_ = TableManager::GetBuiltInText(labelDownload->KeyText());
    // Without this, a second call would append the same nine tips again.
    tips_.clear();
    // The keys are the TitleTip key with 1 to 9 appended. The numbers start at 1, while ShowTips
    // counts its index from 0.
    for (int i = 1; i <= 9; ++i)
        tips_.push_back(TableManager::GetBuiltInText(fmt::format("{}{}", BuiltInKey::TitleTip, i)));
}

void UITitleController::HideUpdate() {
    labelUpdate->SetText("");
    labelUpdate->GetObject()->SetActive(false);
}

void UITitleController::ShowUpdate() {
    // Comes first because it also stops the tip sequence, which could otherwise write a new tip
    // after the label is cleared below.
    SetDownloadVisible(false);
    labelUpdate->GetObject()->SetActive(true);
    labelUpdate->SetText(updateText_);
    // SetDownloadVisible leaves the last tip in its label, so it is cleared by hand.
    labelDownloadTip->SetText("");
}

// Switches the bar's object and the tips together. It doesn't touch the update line, so a caller
// coming from ShowUpdate has to call HideUpdate as well.
void UITitleController::SetDownloadVisible(bool show) {
    sliderDownload->GetObject()->SetActive(show);
    // Stopped in both cases: hiding ends the tips, and showing twice starts them again from the
    // first one.
    StopSequence(tipRoutine_);
    if (show) StartSequence(tipRoutine_, ShowTips());
}

// Changes the tip once a second and runs until SetDownloadVisible stops it. With nine tips, index
// 8 is followed by (8 + 1) % 9 = 0. If the list is empty at the start, the loop is never entered
// and the modulo by its size isn't reached.
Sequence UITitleController::ShowTips() {
    for (size_t i = 0; !tips_.empty(); i = (i + 1) % tips_.size()) {
        labelDownloadTip->SetText(tips_[i]);
        co_await Seconds(1);
    }
}

// Shows the count format as it is stored, with no numbers put in, and leaves the bar's value
// alone.
void UITitleController::ResetDownloadText() {
    labelDownload->SetText(countFormat_);
}

void UITitleController::SetProgress(int done, int total) {
    // A total of 0 gives an empty bar instead of a division by zero. The cast comes before the
    // division, so 3 of 12 gives 0.25 and not the 0 of an integer division.
    sliderDownload->SetValue(done && total ? float(done) / total : 0);
    labelDownload->SetText(Text::Format(countFormat_, done, total));
}

void UITitleController::SetSizeProgress(int64_t done, int64_t total) {
    // Unlike in SetProgress, a total of 0 or less fills the bar. The division is done in double
    // because large byte counts don't fit a float exactly; 50 of 200 million bytes gives 0.25.
    sliderDownload->SetValue(total > 0 ? float(double(done) / double(total)) : 1);
    labelDownload->SetText(Text::Format(sizeFormat_, Texts::FormatMegabytes(done), Texts::FormatMegabytes(total)));
}

void UITitleController::PlayTitleAnimation(std::string_view clip) {
    // The logo's player is optional; a strip without one ignores the call.
    if (animationTitle) animationTitle->Play(clip);
}
// False when there is no player, so code that waits for the animation to end isn't held up by a
// strip without one.
bool UITitleController::IsTitleAnimationPlaying() const {
    return animationTitle && animationTitle->IsPlaying();
}
