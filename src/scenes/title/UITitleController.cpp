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
    sizeFormat = TableManager::GetBuildInText(label_Download->KeyText());
    tips.clear();
    for (int i = 1; i <= 9; ++i)
        tips.push_back(TableManager::GetBuildInText(fmt::format("{}{}", BuildInKey::TitleTip, i)));
}

void UITitleController::HideUpdate() {
    label_Update->SetText("");
    label_Update->GetObject()->SetActive(false);
}

void UITitleController::ShowUpdate() {
    SetDownloadVisible(false);
    label_Update->GetObject()->SetActive(true);
    label_Update->SetText(updateText);
    label_DownloadTip->SetText("");
}

void UITitleController::SetDownloadVisible(bool show) {
    slider_Download->GetObject()->SetActive(show);
    StopSequence(tipRoutine);
    if (show) StartSequence(tipRoutine, ShowTips());
}

Sequence UITitleController::ShowTips() {
    for (size_t i = 0; !tips.empty(); i = (i + 1) % tips.size()) {
        label_DownloadTip->SetText(tips[i]);
        co_await Seconds(1);
    }
}

void UITitleController::ResetDownloadText() {
    label_Download->SetText(countFormat);
}

void UITitleController::SetProgress(int done, int total) {
    slider_Download->SetValue(done && total ? float(done) / total : 0);
    label_Download->SetText(Text::Format(countFormat, done, total));
}

void UITitleController::SetSizeProgress(uint64_t done, uint64_t total) {
    slider_Download->SetValue(float(double(done) / total));
    label_Download->SetText(
        Text::Format(sizeFormat, GameUtil::FormatMegabytes(done), GameUtil::FormatMegabytes(total)));
}

void UITitleController::PlayTitleAnimation(std::string_view clip) {
    if (animation_title) animation_title->Play(clip);
}
bool UITitleController::IsTitleAnimationPlaying() const {
    return animation_title && animation_title->IsPlaying();
}
