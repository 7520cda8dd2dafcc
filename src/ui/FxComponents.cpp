#include "ui/FxComponents.h"
#include "engine/animation/Clip.h"

DESCRIBED(FxChangeScaleComp)
DESCRIBED(FxDirectionControl)
DESCRIBED(GravityAnimationComp)

void FxChangeScaleComp::SetScale(Vector3 scale) {
    for (const auto& part : m_scaleTargetTrans)
        if (part) part->SetLocalScale(scale);
}

void FxDirectionControl::HideAll() {
    for (const auto& arrow :
         {obj_Left, obj_Right, obj_Top, obj_Bottom, obj_TopLeft, obj_TopRight, obj_BottomLeft, obj_BottomRight})
        if (arrow) arrow->SetActive(false);
}
void FxDirectionControl::SetDirection(Direction direction, bool isShown) {
    if (SceneObject* arrow = Arrow(direction)) arrow->SetActive(isShown);
}
SceneObject* FxDirectionControl::Arrow(Direction direction) const {
    switch (direction) {
    case Direction::Left: return obj_Left;
    case Direction::Right: return obj_Right;
    case Direction::Top: return obj_Top;
    case Direction::Bottom: return obj_Bottom;
    case Direction::TopLeft: return obj_TopLeft;
    case Direction::TopRight: return obj_TopRight;
    case Direction::BottomLeft: return obj_BottomLeft;
    case Direction::BottomRight: return obj_BottomRight;
    default: return nullptr;
    }
}

// A direction without a clip plays the one before.
void GravityAnimationComp::OnGravityChanged(Direction direction) {
    if (!m_anim || !GetObject()->IsActive()) return;
    if (!restPosition_) restPosition_ = m_anim->GetObject()->LocalPosition();
    const auto& clip = direction == Direction::Top      ? m_topAnimation
                       : direction == Direction::Bottom ? m_bottomAnimation
                       : direction == Direction::Left   ? m_leftAnimation
                       : direction == Direction::Right  ? m_rightAnimation
                                                        : chosen_;
    if (clip) chosen_ = clip;
    m_anim->Stop();
    StopSequence(playing_);
    if (chosen_) StartSequence(playing_, PlayAfter(delay_));
}

Sequence GravityAnimationComp::PlayAfter(float seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    if (!m_anim->Find(chosen_->Name)) m_anim->AddClip(chosen_, chosen_->Name);
    m_anim->Play(chosen_->Name);
    co_await Seconds(chosen_->Length);
    m_anim->GetObject()->SetLocalPosition(*restPosition_);
}
