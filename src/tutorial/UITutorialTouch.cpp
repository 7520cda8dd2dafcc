/*
 * Lets a lesson point at something and take the player's input there. One component shows a mark
 * over a target and runs an action at a click; the other lays a collider over a target or a
 * stretch of the board, passes taps on and records the ends of a drag. A show call places the
 * area, adds its listeners and switches it on. A tap on a target undoes all of that and ends the
 * scene's wait for input.
 */
#include "tutorial/UITutorialTouch.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetInput.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/TutorialScene.h"

DESCRIBED(UITutorialTarget)
DESCRIBED(UITutorialTouchAreaView)

namespace {
constexpr float ColliderScale = 1.2f; // A tap just beside the target counts too.
constexpr float ArrowBounce = 30;

// Empty without a main camera; the drag handlers then leave their fields as they were.
std::optional<Vector3> PointerInWorld() {
    const Camera* camera = Camera::Main();
    return camera ? std::optional(camera->ScreenToWorld(Vector3(WidgetInput::PointerPosition()))) : std::nullopt;
}
}

// ---- The marker ----

void UITutorialTarget::SetTarget(Vector2 size, TutorialTargetMarkType mark, const Action& onClick) {
    touchWidget->SetSize(int(size.x), int(size.y));
    boxCollider->size = Vector3(size);
    SceneObject* arrow = objFocus[size_t(TutorialTargetMarkType::Arrow)];
    if (mark == TutorialTargetMarkType::Arrow && arrow) {
        // Half the height above the middle, so 40 for a target 80 high, while the tween's range of
        // 0 to 30 is the same for every size.
        arrow->SetLocalPosition({0, size.y * 0.5f, 0});
        tweenArrowPosition->from = {};
        tweenArrowPosition->to = {0, ArrowBounce, 0};
    }
    ShowMark(mark);
    clickAction_ = onClick;
}

void UITutorialTarget::ShowMark(TutorialTargetMarkType mark) {
    // A mark whose index has no object simply hides the others.
    for (size_t i = 0; i < objFocus.size(); ++i)
        if (objFocus[i]) objFocus[i]->SetActive(i == size_t(mark));
}

void UITutorialTarget::OnClicked_Target() {
    clickAction_();
    ShowMark(TutorialTargetMarkType::None);
}

// ---- The touch area ----

void UITutorialTouchAreaView::SetAreaActive(bool on) {
    eventTriggerTouchArea->GetObject()->SetActive(on);
}

bool UITutorialTouchAreaView::IsAreaActive() const {
    return eventTriggerTouchArea->GetObject()->IsActiveSelf();
}

void UITutorialTouchAreaView::SetAreaSize(Vector2 size, float scale) {
    // Only the collider grows with the scale: a focus of 100 by 50 at 1.2 takes taps over 120 by
    // 60, while the widget keeps 100 by 50.
    boxColliderTutorial->size = Vector3(size * scale);
    boxColliderTutorial->Get<Widget>()->SetSize(int(size.x), int(size.y)); // The Skip button makes room for this.
}

void UITutorialTouchAreaView::PlaceArea(Vector3 position, Vector2 center) {
    SceneObject* area = eventTriggerTouchArea->GetObject();
    // The world position must come first, because it would overwrite the centre, which is added in
    // local units.
    area->SetPosition(position);
    area->SetLocalPosition(area->LocalPosition() + Vector3(center));
}

void UITutorialTouchAreaView::ShowTouchArea(Vector2 size, Vector2 center, Vector3 position) {
    PlaceArea(position, center);
    SetAreaSize(size, ColliderScale);
    eventTriggerTouchArea->onClick.Add({this, &UITutorialTouchAreaView::OnClicked_Target});
    SetAreaActive(true);
}

void UITutorialTouchAreaView::SetTarget(UIFindableObject* target, Camera* camera) {
    target_ = target;
    targetCamera_ = camera;
}

void UITutorialTouchAreaView::PlaceOnTarget(UIFindableObject* target, Camera* camera, Vector3 position) {
    SetTarget(target, camera);
    // The target must not be null here, as it may be in SetTarget: its focus is read at once.
    const Rect focus = target->GetFocus();
    ShowTouchArea(focus.Size(), focus.Center(), position);
}

void UITutorialTouchAreaView::AddClickAction(const Action& action) {
    if (action) eventTriggerTouchArea->onClick.Add(action);
}

void UITutorialTouchAreaView::ShowForTarget(UIFindableObject* target, Camera* camera, Vector3 position,
                                            const Action& action) {
    // Added before PlaceOnTarget adds OnClicked_Target, so that it stands ahead of the press on
    // the target and of the reset that empties the list.
    AddClickAction(action);
    PlaceOnTarget(target, camera, position);
}

void UITutorialTouchAreaView::ShowDragArea(Vector3 middle, Vector2 size) {
    eventTriggerTouchArea->GetObject()->SetLocalPosition(middle);
    // Lists of delegates keep each only once.
    eventTriggerTouchArea->onDragStart.Add({this, &UITutorialTouchAreaView::OnDragStart_Area});
    eventTriggerTouchArea->onDragEnd.Add({this, &UITutorialTouchAreaView::OnDragEnd_Area});
    // No margin here, unlike for a target: the collider ends exactly where the given size does.
    SetAreaSize(size);
    SetAreaActive(true);
}

// Drops the listeners too, so each showing has to add its own again. The ends of the last drag
// stay readable.
void UITutorialTouchAreaView::ResetArea() {
    eventTriggerTouchArea->onClick.Clear();
    eventTriggerTouchArea->onDragStart.Clear();
    eventTriggerTouchArea->onDragEnd.Clear();
    SetAreaActive(false);
    SetTarget(nullptr, nullptr);
    isDragging = false;
}

void UITutorialTouchAreaView::FollowTarget(const Camera& overlay) {
    if (!target_) return;
    // The target may have moved or changed its size since the area was placed, so both are read
    // anew and brought from its own camera to the overlay.
    const Vector3 place = TutorialScene::ToOverlay(target_->GetObject()->Position(), targetCamera_, overlay);
    const Rect focus = target_->GetFocus();
    PlaceArea(place, focus.Center());
    SetAreaSize(focus.Size(), ColliderScale);
}

UIFindableObject* UITutorialTouchAreaView::GetTarget() const {
    return target_;
}

void UITutorialTouchAreaView::OnClicked_Target() {
    TutorialScene* scene = TutorialScene::GetInstance();
    // The press must come before ResetArea, which forgets the target. Unless the scene blocks taps
    // on the screen, nothing is passed on and only the wait ends.
    if (scene && scene->isScreenTapBlocked && target_) target_->InvokeEvents();
    ResetArea();
    if (scene) scene->isWaitingInput = false;
}

void UITutorialTouchAreaView::OnDragStart_Area() {
    const auto place = PointerInWorld();
    if (!place) return;
    dragStartPosition = *place;
    isDragging = true;
}

void UITutorialTouchAreaView::OnDragEnd_Area() {
    const auto place = PointerInWorld();
    if (!place) return;
    // Stored before the flag falls, so that code waiting for isDragging to end finds both
    // positions.
    dragEndPosition = *place;
    isDragging = false;
}
