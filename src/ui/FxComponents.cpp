/*
 * Adjusts the size, visibility and motion of effects and chips. For size, one component writes a
 * given scale to its parts, one writes the inverse of the layout's scale, and one only answers how
 * far an object above has grown. Arrows that aren't set are skipped. The gravity component keeps
 * state between calls: the last clip, the running sequence and the position to return to.
 */
#include "ui/FxComponents.h"
#include "engine/animation/Clip.h"
#include "ui/ScreenLayout.h"

DESCRIBED(FxChangeScaleComp)
DESCRIBED(FxInLayout)
DESCRIBED(FxGrowth)
DESCRIBED(FxDirectionControl)
DESCRIBED(GravityAnimationComp)

void FxChangeScaleComp::SetScale(Vector3 scale) {
    for (const auto& part : scaleTargetTrans)
        if (part) part->SetLocalScale(scale);
}

void FxInLayout::Fit(SceneObject& effect) {
    constexpr float any = std::numeric_limits<float>::infinity();
    // The reciprocal replaces the object's own scale: a layout scale of 1.25 gives 0.8 on each
    // axis.
    effect.SetLocalScale(Vector3::One / ScreenLayout::GetHighScreenScale(any));
}

float FxGrowth::Above(const SceneObject& effect) {
    const auto* growth = effect.GetAbove<FxGrowth>();
    // With a usual scale of 1.2, a scale of 1.5 gives 1.25, while 0.9 would give 0.75 and is
    // raised to 1.
    return growth ? std::max(1.0f, growth->GetObject()->LocalScale().x / growth->usual) : 1;
}

void FxDirectionControl::HideAll() {
    for (const auto& arrow :
         {objLeft, objRight, objTop, objBottom, objTopLeft, objTopRight, objBottomLeft, objBottomRight})
        if (arrow) arrow->SetActive(false);
}
void FxDirectionControl::SetDirection(Direction direction, bool isShown) {
    if (SceneObject* arrow = Arrow(direction)) arrow->SetActive(isShown);
}
SceneObject* FxDirectionControl::Arrow(Direction direction) const {
    switch (direction) {
    case Direction::Left: return objLeft;
    case Direction::Right: return objRight;
    case Direction::Top: return objTop;
    case Direction::Bottom: return objBottom;
    case Direction::TopLeft: return objTopLeft;
    case Direction::TopRight: return objTopRight;
    case Direction::BottomLeft: return objBottomLeft;
    case Direction::BottomRight: return objBottomRight;
    default: return nullptr;
    }
}

// A direction without a clip plays the previous one.
void GravityAnimationComp::OnGravityChanged(Direction direction) {
    if (!anim || !GetObject()->IsActive()) return;
    // Taken once, before the first clip moves the object. A later turn may come in the middle of a
    // clip, when the position is already off.
    if (!restPosition_) restPosition_ = anim->GetObject()->LocalPosition();
    const auto& clip = direction == Direction::Top      ? topAnimation
                       : direction == Direction::Bottom ? bottomAnimation
                       : direction == Direction::Left   ? leftAnimation
                       : direction == Direction::Right  ? rightAnimation
                                                        : chosen_;
    if (clip) chosen_ = clip;
    anim->Stop();
    // Otherwise the earlier sequence could still start its clip or reset the position during the
    // new one.
    StopSequence(playing_);
    if (chosen_) StartSequence(playing_, PlayAfter(delay_));
}

Sequence GravityAnimationComp::PlayAfter(float seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    if (!anim->Find(chosen_->Name)) anim->AddClip(chosen_, chosen_->Name);
    anim->Play(chosen_->Name);
    co_await Seconds(chosen_->Length);
    anim->GetObject()->SetLocalPosition(*restPosition_);
}
