/*
 * Shows the guide that kind_ picks from objFocus and places it at a widget or on the board. ShowAt
 * keeps the target, camera, direction and offset, so that Relayout can repeat the placing on a
 * changed screen; both go through PlaceGuide, which also sets the ends between which arrows bob.
 * PlaySwap, SetGuidePosition and ApplyOffset move the guide of kind_, so ShowKind or ShowAt has to
 * come before them.
 */
#include "tutorial/UITutorialGuideView.h"
#include "board/Directions.h"
#include "board/views/StageMainBoard.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "tutorial/TutorialScene.h"

DESCRIBED(UITutorialGuideView)

using Kind = TutorialGuideKind;
using ArrowDirection = TutorialArrowDirection;

namespace {
constexpr float HandLength = 112; // The hand reaches this far below the place at which it points.
// By the way of the swap: up, down, left, right.
constexpr std::string_view SwapClips[] = {"SwapUp", "SwapDown", "SwapLeft", "SwapRight"};
}

SceneObject* UITutorialGuideView::Guide(Kind kind) const {
    return size_t(kind) < objFocus.size() ? objFocus[size_t(kind)].Get() : nullptr;
}

void UITutorialGuideView::ShowAt(Kind kind, ArrowDirection direction, SceneObject* target, Camera* camera, int offsetX,
                                 int offsetY, float scale) {
    const TutorialScene* scene = TutorialScene::GetInstance();
    if (kind == Kind::Max || !scene) return;
    target_ = target;
    camera_ = camera;
    direction_ = direction;
    offset_ = {float(offsetX), float(offsetY)};
    // Without bounds the box is empty, and the guide points at the target's own position.
    const Bounds box = Widgets::BoundsBelow(*target, target).value_or(Bounds());
    const Vector3 place = TutorialScene::ToOverlay(target->Position(), camera, *scene->MainCamera);
    PlaceGuide(kind, direction, place, box.Center().XY() + offset_, box.Size().XY(), scale);
    ShowKind(kind);
}

// Place is in the world, while center and size are in the guide's local units. The two are
// therefore applied one after the other, place first.
void UITutorialGuideView::PlaceGuide(Kind kind, ArrowDirection direction, Vector3 place, Vector2 center, Vector2 size,
                                     float scale) {
    SceneObject* guide = Guide(kind);
    if (!guide) return;
    guide->SetPosition(place);
    guide->SetLocalPosition(guide->LocalPosition() + Vector3(center));
    if (scale <= 0) scale = 1;
    const float lowerEdge = -float(WidgetRoot::ActiveHeight()) / 2;
    // The hand is turned upside down where it would leave the screen. At a height of 1280 the
    // lower edge is -640: a hand of scale 1 at y -560 would reach -672 and is turned, one at -500
    // reaches -612 and is not.
    const bool isFromAbove = kind == Kind::Tap && guide->LocalPosition().y - HandLength * scale < lowerEdge;
    guide->SetLocalScale({scale, isFromAbove ? -scale : scale, 1});

    // One picture serves both directions of its axis. The flips are set on each placing, so none
    // is left over from an earlier step.
    spriteArrowVertical->SetFlip(false, direction == ArrowDirection::Bottom);
    spriteArrowHorizontal->SetFlip(direction == ArrowDirection::Left, false);
    if (kind == Kind::Arrow_Vertical) {
        const float side = direction == ArrowDirection::Up ? 1 : direction == ArrowDirection::Bottom ? -1 : 0;
        // Half the box and half the arrow, so that their edges meet: a box 80 high and an arrow 60
        // high at scale 1 give 40 + 30 = 70.
        const float distance = size.y / 2 + scale * float(spriteArrowVertical->Height()) / 2;
        PlaceArrow(*guide, *tweenArrowVerticalPosition, {0, side, 0}, distance);
    } else if (kind == Kind::Arrow_Horizontal) {
        const float side = direction == ArrowDirection::Right ? 1 : direction == ArrowDirection::Left ? -1 : 0;
        const float distance = size.x / 2 + scale * float(spriteArrowHorizontal->Width()) / 2;
        PlaceArrow(*guide, *tweenArrowHorizontalPosition, {side, 0, 0}, distance);
    }
}

void UITutorialGuideView::PlaceArrow(SceneObject& guide, TweenPosition& tween, Vector3 way, float distance) const {
    const Vector3 place = guide.LocalPosition() + way * distance;
    tween.from = place;
    // An arrow 70 above the target's middle bobs between 70 and 75 with the default offset of 5.
    // Without a way the tween keeps its old end.
    if (!(way == Vector3())) tween.to = place + way * float(tweenOffsetPosition);
    tween.ResetToStart();
    tween.PlayForward();
    guide.SetLocalPosition(place);
}

void UITutorialGuideView::ShowKind(Kind kind) {
    kind_ = kind;
    for (size_t i = 0; i < objFocus.size(); ++i)
        if (objFocus[i]) objFocus[i]->SetActive(i == size_t(kind));
}

void UITutorialGuideView::PlaySwap(Vector3 boardPlace, int dx, int dy) {
    // The hand starts half a cell below boardPlace for a swap to the side, a whole cell below it
    // when dy is 1 or more, and right at it when dy is negative.
    if (dx != 0) boardPlace.y -= BoardSpace::HalfCell;
    if (dy >= 1) boardPlace.y -= BoardSpace::CellSize;
    if (SceneObject* guide = Guide(kind_)) {
        const float scale = StageMainBoard::GetScale();
        guide->SetLocalPosition(StageMainBoard::ToLayout(boardPlace));
        guide->SetLocalScale({scale, scale, 1});
    }
    animationSwap->Rewind();
    // A move to the side outranks dy: (1, 0) plays SwapRight, (0, -1) SwapDown, and (0, 1) SwapUp,
    // as does (0, 0).
    animationSwap->Play(SwapClips[dx > 0 ? 3 : dx < 0 ? 2 : dy < 0 ? 1 : 0]);
}

void UITutorialGuideView::SetGuidePosition(Vector3 position) {
    if (SceneObject* guide = Guide(kind_)) guide->SetPosition(position);
}

void UITutorialGuideView::ApplyOffset(float dx, float dy) {
    SceneObject* guide = Guide(kind_);
    if (!guide) return;
    const Vector3 offset{dx, dy, 0};
    TweenPosition* tween = kind_ == Kind::Arrow_Vertical     ? tweenArrowVerticalPosition.Get()
                           : kind_ == Kind::Arrow_Horizontal ? tweenArrowHorizontalPosition.Get()
                                                             : nullptr;
    // The tween sets an arrow's position itself, so both of its ends must move too, or the arrow
    // would jump back.
    if (tween) {
        tween->from += offset;
        tween->to += offset;
        tween->PlayForward();
    }
    guide->SetLocalPosition(guide->LocalPosition() + offset);
    offset_ = {dx, dy};
}

void UITutorialGuideView::Clear() {
    // Must come before ShowKind, which changes kind_ and with it the guide that is found here. The
    // next step then doesn't inherit a scale or an upturned hand.
    if (SceneObject* guide = Guide(kind_)) guide->SetLocalScale({1, 1, 1});
    ShowKind(Kind::Max);
    target_ = nullptr;
    camera_ = nullptr;
    direction_ = ArrowDirection::Max;
    offset_ = {};
}

void UITutorialGuideView::Relayout(const Camera& overlay) {
    const SceneObject* guide = Guide(kind_);
    if (!guide || !target_ || !camera_) return;
    const Bounds box = Widgets::BoundsBelow(*target_, target_).value_or(Bounds());
    // The scale is read from x, since y is negative for an upturned hand. The centre goes in
    // without the offset, which ApplyOffset adds next.
    PlaceGuide(kind_, direction_, TutorialScene::ToOverlay(target_->Position(), camera_, overlay), box.Center().XY(),
               box.Size().XY(), guide->LocalScale().x);
    ApplyOffset(offset_.x, offset_.y);
    const Kind kind = kind_;
    ShowKind(Kind::Max); // The hand moves from its start again: the Skip button makes room for it there.
    ShowKind(kind);
}
