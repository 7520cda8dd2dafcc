#include "scenes/title/UITitleController.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"

DESCRIBED(UITitleController)

void UITitleController::OnCreated() {
    HideUpdate();
    SetDownloadVisible(false);
}

void UITitleController::LoadTexts() {
    updateText = TableManager::GetBuildInText(BuildInKey::TitleCheck);
    countFormat = TableManager::GetBuildInText(BuildInKey::TitleCount);
    sizeFormat = TableManager::GetBuildInText(labelDownload->KeyText());
    tips.clear();
    for (int i = 1; i <= 9; ++i)
        tips.push_back(TableManager::GetBuildInText(fmt::format("{}{}", BuildInKey::TitleTip, i)));
}

void UITitleController::HideUpdate() {
    labelUpdate->SetText("");
    labelUpdate->GetObject()->SetActive(false);
}

void UITitleController::ShowUpdate() {
    SetDownloadVisible(false);
    labelUpdate->GetObject()->SetActive(true);
    labelUpdate->SetText(updateText);
    labelDownloadTip->SetText("");
}

void UITitleController::SetDownloadVisible(bool show) {
    sliderDownload->GetObject()->SetActive(show);
    StopSequence(tipRoutine);
    if (show) StartSequence(tipRoutine, ShowTips());
}

Sequence UITitleController::ShowTips() {
    for (size_t i = 0; !tips.empty(); i = (i + 1) % tips.size()) {
        labelDownloadTip->SetText(tips[i]);
        co_await Seconds(1);
    }
}

void UITitleController::ResetDownloadText() {
    labelDownload->SetText(countFormat);
}

void UITitleController::SetProgress(int done, int total) {
    sliderDownload->SetValue(done && total ? float(done) / total : 0);
    labelDownload->SetText(Text::Format(countFormat, done, total));
}

void UITitleController::SetSizeProgress(uint64_t done, uint64_t total) {
    sliderDownload->SetValue(float(double(done) / total));
    labelDownload->SetText(Text::Format(sizeFormat, Texts::FormatMegabytes(done), Texts::FormatMegabytes(total)));
}

void UITitleController::PlayTitleAnimation(std::string_view clip) {
    if (animationTitle) animationTitle->Play(clip);
}
bool UITitleController::IsTitleAnimationPlaying() const {
    return animationTitle && animationTitle->IsPlaying();
}
