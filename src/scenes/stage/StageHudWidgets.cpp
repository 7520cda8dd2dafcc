/*
 * Draws the score, the arc with its stars and the gravity arrows of a running stage. Points enter
 * through AddScore, which the arc extends to move its gauge and light stars; Setup prepares the
 * thresholds before it resets the score, since the reset already draws with them. The arrows keep
 * a lock and a state, redraw after each change, and turn clicks into requests to the stage.
 */
#include "scenes/stage/StageHudWidgets.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "protocol/Enums.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "ui/UIBaseTooltip.h"
#include "userdata/UserData.h"

DESCRIBED(UIStageScore)
DESCRIBED(UIStageScoreInfo)
DESCRIBED(UIStageOccupyScoreInfo)
DESCRIBED(UIStageGravityButton)

namespace {
constexpr int WholeArc = 160, StarWidth = 27; // Degrees.
constexpr float FillSeconds = 1;
}

// ---- Points ----

void UIStageScore::Reset() {
    score = 0;
    // The call is virtual, so it also redraws the gauge where there is one. Zero points make no
    // hop.
    AddScore(0);
    SetBoostColours(false);
}

void UIStageScore::AddScore(int points) {
    score += points;
    labelScore->SetText(Text::Format("{0:N0}", score));
    if (points > 0) TweenScale::Begin(labelScore->GetObject(), 0.2f, {1.15f, 1.15f, 1}, {1, 1, 1});
}

void UIStageScore::SetBoostColours(bool on) {
    // The label's own colour is remembered before the first change; later it couldn't be told from
    // the boost colour.
    if (!plain_) plain_ = labelScore->GetColor();
    labelScore->SetColor(on ? StageColor::Boost : *plain_);
    labelScore->SetEdge(on ? std::optional(Label::Edge{StageColor::BoostEdge, 0.16f}) : std::nullopt);
}

void UIStageScoreInfo::Setup(int star1, int star2, int star3) {
    starScores_ = {star1, star2, star3};
    // Cleared before Reset, or the gauge would keep what an earlier FillUp had reached.
    filledScore_ = 0;
    // Runs from the last star down, as each place depends on the next one: at least 27 degrees
    // before it, but not below 0. With 40,000, 45,000 and 50,000 points, the second star moves
    // from 144 to 133 and the first from 128 to 106. The product is 64 bits wide because large
    // scores times 160 would overflow an int.
    for (size_t i = 3; i-- > 0;) {
        const int angle = star3 > 0 ? int(int64_t(starScores_[i]) * WholeArc / star3) : 0;
        starAngles_[i] = i == 2 ? WholeArc : std::clamp(starAngles_[i + 1] - StarWidth, 0, angle);
        pivotStar[i]->SetLocalRotation(Quaternion::FromAxis({0, 0, 1}, -float(starAngles_[i]) - 10));
        pivotStar[i]->Child(0)->SetRotation({}); // The stars stay upright.
        objStar[i]->SetActive(false);
    }
    Reset();
}

// Stars that would overlap are placed side by side. The arc still reaches each when the score does.
float UIStageScoreInfo::GetAngle(int score) const {
    float from = 0, angle = 0;
    for (size_t i = 0; i < 3; ++i) {
        const float to = float(starScores_[i]), next = float(starAngles_[i]);
        // With the stars at 106 and 133 degrees for 40,000 and 45,000 points, a score of 42,500
        // gives 119.5. For scores from 0 up, the divisor can't be 0 here: the score has reached
        // from but not to.
        if (float(score) < to) return Maths::Lerp(angle, next, (float(score) - from) / (to - from));
        from = to;
        angle = next;
    }
    return WholeArc;
}

void UIStageScoreInfo::AddScore(int points) {
    UIStageScore::AddScore(points);
    ShowGauge(std::max(score, filledScore_));
}

void UIStageScoreInfo::ShowGauge(int reached) {
    // The 10 degrees match the offset of the star pivots in Setup: an angle of 64 fills 74 / 180
    // of the circle's half.
    const float angle = GetAngle(reached);
    // The gauge has round ends.
    spriteGauge->SetFillAmount(angle == 0 ? 0 : angle == WholeArc ? 1 : (10 + angle) / 180);
    for (size_t i = 0; i < 3; ++i) {
        // A star that is already lit is skipped, so its effect and sound come once per Setup. A
        // single large gain can light several.
        if (reached < starScores_[i] || objStar[i]->IsActiveSelf()) continue;
        objStar[i]->SetActive(true);
        TweenScale::Begin(objStar[i], 0.35f, {2.2f, 2.2f, 1}, {1, 1, 1})->method = Easing::BounceIn;
        FxManager::PlayFx("Star_Earned", {.parent = objStar[i]->Parent(), .layer = SortingLayer::UIFx});
        SoundManager::PlaySound(fmt::format("star-{}", i + 1));
    }
}

void UIStageScoreInfo::FillUp() {
    StartSequence(Fill());
}
Sequence UIStageScoreInfo::Fill() {
    const int from = score, full = starScores_.back();
    // Only the gauge is filled; score and its label stay as they are. From 10,000 to 50,000
    // points, half a second gives 30,000. Points earned meanwhile still count, as score is read
    // anew each frame.
    for (float seconds = 0; filledScore_ < full; seconds += Time::Delta()) {
        filledScore_ = Maths::Round(Maths::Lerp(float(from), float(full), Maths::Clamp01(seconds / FillSeconds)));
        ShowGauge(std::max(score, filledScore_));
        co_await NextFrame();
    }
}

void UIStageOccupyScoreInfo::Setup(FootholdType type, int bestScore) {
    labelBestScore->GetObject()->SetActive(bestScore > 0);
    labelBestScore->SetText(Say(StageText::BestScore, bestScore));
    objFlag->SetActive(type == FootholdType::Flag);
    objItem->SetActive(type == FootholdType::Item);
    labelFootHoldType->SetText(Say(type == FootholdType::Flag   ? StageText::FootholdFlag
                                   : type == FootholdType::Item ? StageText::FootholdItem
                                                                : StageText::Foothold));
    Reset();
}

// ---- Gravity ----

void UIStageGravityButton::Setup(::Direction direction) {
    Direction = direction;
    Show();
}
void UIStageGravityButton::Lock() {
    isLocked_ = true;
    SetState(GravityButtonState::Normal);
}
void UIStageGravityButton::Unlock() {
    isLocked_ = false;
    SetState(GravityButtonState::StandBy);
}
void UIStageGravityButton::SetState(GravityButtonState state) {
    state_ = state;
    Show();
}
void UIStageGravityButton::Show() {
    // A locked arrow shows the lock only in the Normal state, and an unlocked one is dimmed there.
    // Other states show their own picture at full strength.
    const bool isNormal = state_ == GravityButtonState::Normal;
    sprite->SetSpriteName(
        fmt::format("Board/Gravity{}_{}", EnumText(Direction), isNormal && isLocked_ ? "Lock" : EnumText(state_)));
    sprite->SetColor(Color(1, 1, 1, isNormal && !isLocked_ ? 0.7f : 1));
}

void UIStageGravityButton::OnClicked_Arrow() {
    StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) return;
    stage->CancelPendingInput();
    if (isLocked_) {
        // The selection is shown only if the request is accepted. A locked arrow requests nothing,
        // and explains itself just in Normal stages.
        SoundManager::PlayButtonSound();
        if (IngameState::CurrentType == IngameType::Normal && state_ == GravityButtonState::Normal) ShowTooltip();
    } else if (stage->CanChangeGravity() && stage->gravity.Request(Direction))
        StageSceneUI::GetInstance()->SetGravitySelection(Direction, true);
}

// Names the stage from which on the arrow is there; later stages may still do without it, and some arrows never come.
void UIStageGravityButton::ShowTooltip() const {
    // The constant's key ends in the direction's name. If its value is 30, stage 29 shows the text
    // for locked arrows and stage 30 the one for calm.
    const int stage = TableManager::GetConstInt(fmt::format("{}{}", ConstKey::GravityStage, EnumText(Direction)));
    const bool isLater = UserData::GetCurrentStageId() < stage;
    UIBaseTooltip::ShowText(transTooltip, Camera::Main(),
                            Direction == ::Direction::Left ? TooltipArrow::DownLeft : TooltipArrow::DownRight,
                            Say(isLater ? StageText::GravityLocked : StageText::GravityCalm, stage), true);
}
