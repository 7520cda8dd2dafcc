#include "scenes/stage/StageHudWidgets.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "protocol/Enums.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageNames.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"
#include "ui/ScreenHelpers.h"
#include "ui/UIBaseTooltip.h"
#include "userdata/UserData.h"

DESCRIBED(UIStageScore)
DESCRIBED(UI_Stage_ScoreInfo)
DESCRIBED(UIStageOccupyScoreInfo)
DESCRIBED(UI_Stage_GravityButton)

// ---- Points ----

void UIStageScore::Reset() {
    Score = 0;
    AddScore(0);
    SetBoostColours(false);
}

void UIStageScore::AddScore(int points) {
    Score += points;
    label_Score->SetText(Text::Format("{0:N0}", Score));
    if (points > 0) TweenScale::Begin(label_Score->GetObject(), 0.2f, {1.15f, 1.15f, 1}, {1, 1, 1});
}

void UIStageScore::SetBoostColours(bool on) {
    if (!plain_) plain_ = label_Score->GetColor();
    label_Score->SetColor(on ? StageColor::Boost : *plain_);
}

void UI_Stage_ScoreInfo::Setup(int star1, int star2, int star3) {
    starScores_ = {star1, star2, star3};
    for (size_t i = 0; i < 3; ++i) {
        const int angle = i == 2 ? 160 : star3 > 0 ? int(int64_t(starScores_[i]) * 160 / star3) : 0;
        pivot_Star[i]->SetLocalRotation(Quaternion::FromAxis({0, 0, 1}, -float(angle) - 10));
        pivot_Star[i]->Child(0)->SetRotation({}); // the stars themselves stand upright
        obj_Star[i]->SetActive(false);
    }
    Reset();
}

void UI_Stage_ScoreInfo::AddScore(int points) {
    UIStageScore::AddScore(points);
    const float part = starScores_[2] > 0 ? Maths::Clamp01(float(Score) / float(starScores_[2])) : 1;
    sprite_Gauge->SetFillAmount(part == 0 ? 0 : part == 1 ? 1 : (10 + 160 * part) / 180); // its ends are round
    for (size_t i = 0; i < 3; ++i) {
        if (Score < starScores_[i] || obj_Star[i]->IsActiveSelf()) continue;
        obj_Star[i]->SetActive(true);
        TweenScale::Begin(obj_Star[i], 0.35f, {2.2f, 2.2f, 1}, {1, 1, 1})->method = Easing::BounceIn;
        SoundManager::PlaySound(fmt::format("star-{}", i + 1));
    }
}

int UI_Stage_ScoreInfo::GetStarCount() const {
    return Score >= starScores_[2] ? 3 : Score >= starScores_[1] ? 2 : 1;
}

void UIStageOccupyScoreInfo::Setup(FootholdType type, int bestScore) {
    labelBestScore->GetObject()->SetActive(bestScore > 0);
    labelBestScore->SetText(Text::Format(TableManager::GetLocaleText(StageText::BestScore), bestScore));
    objFlag->SetActive(type == FootholdType::Flag);
    objItem->SetActive(type == FootholdType::Item);
    labelFootHoldType->SetText(TableManager::GetLocaleText(type == FootholdType::Flag   ? StageText::FootholdFlag
                                                           : type == FootholdType::Item ? StageText::FootholdItem
                                                                                        : StageText::Foothold));
    Reset();
}

// ---- Gravity ----

void UI_Stage_GravityButton::Setup(::Direction direction) {
    Direction = direction;
    Show();
}
void UI_Stage_GravityButton::Lock() {
    isLocked_ = true;
    SetState(GravityButtonState::Normal);
}
void UI_Stage_GravityButton::Unlock() {
    isLocked_ = false;
    SetState(GravityButtonState::StandBy);
}
void UI_Stage_GravityButton::SetState(GravityButtonState state) {
    state_ = state;
    Show();
}
void UI_Stage_GravityButton::Show() {
    sprite->SetSpriteName(
        fmt::format("Board/Gravity{}_{}", EnumText(Direction), isLocked_ ? "Lock" : EnumText(state_)));
}

void UI_Stage_GravityButton::OnClicked_Arrow() {
    StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) return;
    stage->CancelPendingInput(true, true);
    if (isLocked_) {
        SoundManager::PlayButtonSound();
        if (IngameState::CurrentType == IngameType::Normal) ShowTooltip();
    } else if (stage->CanChangeGravity() && stage->RequestGravityDirection(Direction))
        StageSceneUI::GetInstance()->SetGravitySelection(Direction, true);
}

// From which stage on it is there; later stages may still do without it.
void UI_Stage_GravityButton::ShowTooltip() const {
    const int stage = TableManager::GetConstInt(fmt::format("{}{}", ConstKey::GravityStage, EnumText(Direction)));
    UIBaseTooltip* tooltip = stage > 0 ? GameUtil::SpawnTooltip(false, trans_Tooltip) : nullptr;
    if (!tooltip) return;
    const bool isLater = UserData::GetCurrentStageId() < stage;
    tooltip->SetupText(
        Camera::Main(), E_TooltipArrowType::DownRight,
        Text::Format(TableManager::GetLocaleText(isLater ? StageText::GravityLocked : StageText::GravityCalm), stage));
    PopupScene::ShowTooltip(tooltip);
}
