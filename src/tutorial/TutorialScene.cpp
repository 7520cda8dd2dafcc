/*
 * Shows what a lesson step asks for: holes in the dim, messages, a pointing guide, tap marks and
 * the skip buttons. A step shows its parts and then sets isWaitingInput, and ClearFocus takes the
 * pointing away and resets the tap flags. Targets are seen by other cameras, so their places are
 * converted to this overlay's camera, and all of them are placed again when the screen changes.
 * The skip buttons depend on what else is visible, so they are updated after the parts they are
 * measured against. The back key and the popups above a lesson are handled here as well.
 */
#include "tutorial/TutorialScene.h"
#include "board/Directions.h"
#include "board/views/ClipPanel.h"
#include "board/views/StageMainBoard.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UIIntroView.h"
#include "tutorial/UITutorialDimView.h"
#include "tutorial/UITutorialGuideView.h"
#include "tutorial/UITutorialMessages.h"
#include "tutorial/UITutorialTouch.h"
#include "ui/PopupNotify.h"
#include "ui/PopupScene.h"
#include "ui/ScreenLayout.h"
#include "util/PopupId.h"

DESCRIBED(TutorialScene)

namespace {
constexpr int CellSize = int(BoardSpace::CellSize), HalfCell = int(BoardSpace::HalfCell);

// An odd row has its middle on a cell, an even one between two cells. Three cells give CellSize,
// four give 2 * CellSize - HalfCell, and one gives 0.
int FromFirstToMiddle(int cells) { // The distance from the first cell of a row to the row's middle.
    return cells / 2 * CellSize - (cells % 2 ? 0 : HalfCell);
}

// Tells whether the target is one of the exits that the back key may press during a lesson. No
// target counts as no.
bool LeadsBack(const UIFindableObject* target) {
    using enum TutorialTarget;
    constexpr TutorialTarget exits[] = {StarAdventure_Close, WishLamp_Select_Close, Popup_Stage_SelectCharacter_Exit,
                                        Shop_Close};
    return target && std::ranges::count(exits, target->findableType);
}
}

// ---- As a whole ----

void TutorialScene::ShowForTutorial(bool canSkip) {
    SetSceneActive(true);
    canSkip_ = canSkip;
    UpdateSkipButtons();
}

void TutorialScene::PlayIntro(const Action& onFinished) {
    SetSceneActive(true);
    uiIntroView->GetObject()->SetActive(true);
    uiIntroView->Start(onFinished);
}

// canSkip_ is reset before the buttons are updated, so that both go away. It can be called when no
// lesson runs, as OnBackKey does.
void TutorialScene::Clear() {
    SetDimActive(false);
    HideMessage();
    ClearFocus();
    canSkip_ = false;
    UpdateSkipButtons();
    uiIntroView->GetObject()->SetActive(false);
    SetSceneActive(false);
}

// The lesson ends together with its overlay. The intro flag is reset here because the callback
// that normally does it may not have run yet.
void TutorialScene::OnDestroyed() {
    Lessons::Get().EndTutorial();
    Lessons::isIntroPlaying = false;
    SceneSingleton::OnDestroyed();
}

// Popups that no step speaks of are the player's.
bool TutorialScene::IsOverAll() const {
    return Lessons::isPlaying && (isWaitingInput || PopupScene::GetOpenPopupCount() == 0);
}

void TutorialScene::OnEachFrame() {
    // The buttons are measured again only when this state changes. Steps that alter the layout in
    // between must call UpdateSkipButtons themselves.
    if (screenTouch->IsActiveSelf() != IsOverAll()) {
        screenTouch->SetActive(IsOverAll());
        UpdateSkipButtons();
    }
    for (const auto& mark : nextMarks) mark->SetActive(isWaitingInput && !isScreenTapBlocked);
}

// ---- The dim ----

void TutorialScene::SetDimActive(bool active) {
    dimView->SetVisible(active);
}
bool TutorialScene::IsDimShown() const {
    return dimView->GetObject()->IsActiveSelf();
}
void TutorialScene::ClearDimHoles() {
    dimView->ClearHoles();
}

void TutorialScene::CloseDimHoles(DimHoleEnd end) {
    dimView->CloseHoles(end);
}

// The hole is tied to the target object and its camera, not to a fixed place, so UpdateHoles can
// find it again after a screen change.
void TutorialScene::CutTargetHole(UIFindableObject* target, DimHoleShape shape, DimHoleEnd end) {
    const Rect focus = target->GetFocus();
    dimView->AddAnchorHole(GetCameraOf(target->GetObject()), target->GetObject(), focus.Center(), focus.Size(), shape,
                           end);
}

// Rows count downwards while heights go up, hence the minus before y. For x 2, y 5, width 3 and
// height 2 the middle is at 3 * CellSize + HalfCell across and at -4 * CellSize - 2 * HalfCell,
// which covers columns 2 to 4 and rows 4 and 5.
void TutorialScene::CutChipHole(int x, int y, int width, int height, DimHoleEnd end) {
    SceneObject* hole = dimView->CreateHole(DimHoleShape::Rect, end);
    dimView->AddChipHole(hole,
                         {float(x * CellSize + HalfCell + FromFirstToMiddle(width)),
                          float(-y * CellSize - HalfCell + FromFirstToMiddle(height)), 0},
                         {float(width * CellSize), float(height * CellSize)});
    dimView->UpdateHoles(*MainCamera);
    // Shown only after UpdateHoles has placed it.
    hole->SetActive(true);
}

// Cuts a strip HalfCell thick along one side of a run of cells. Upright strips run down from the
// first cell, the others to the right. For x 1, y 2, size 2 and side Down the strip is 2 *
// CellSize long, and its middle lies at 3 * CellSize across and at -2 * CellSize - 2 * HalfCell,
// on the lower edge of columns 2 and 3.
void TutorialScene::CutBarrierHole(int x, int y, int size, TutorialBarrierSide side) {
    using Side = TutorialBarrierSide;
    const bool isUpright = side == Side::Left || side == Side::Right;
    const int length = size * CellSize, middle = FromFirstToMiddle(size);
    // One column to the right of the cell, as scripts count.
    Vector3 place{float((x + 1) * CellSize + HalfCell), float(-y * CellSize - HalfCell), 0};
    // Max shifts the strip to no side, so it lies level through the middle of the cells.
    const int toSide = side == Side::Max ? 0 : side == Side::Left || side == Side::Down ? -HalfCell : HalfCell;
    place += isUpright ? Vector3{float(toSide), float(-middle), 0} : Vector3{float(middle), float(toSide), 0};
    SceneObject* hole = dimView->CreateHole(DimHoleShape::Rect);
    dimView->AddChipHole(hole, place, {float(isUpright ? HalfCell : length), float(isUpright ? length : HalfCell)});
    dimView->UpdateHoles(*MainCamera);
    hole->SetActive(true);
}

// ---- Speaking and pointing ----

void TutorialScene::ShowMessage(const TutorialMessageData& message) {
    messageView->Show(message);
    UpdateSkipButtons();
}
void TutorialScene::HideMessage() {
    messageView->Hide();
}

void TutorialScene::ShowFocusMessage(UIFindableObject* target, std::string_view key, std::string_view characterName,
                                     TutorialMessagePosition position, int offsetX, int offsetY) {
    focusMessageView->SetMessage(key, characterName);
    // With an empty key nothing is placed at the target, so a step can point without speaking.
    if (!key.empty())
        focusMessageView->ShowAt(position, target->GetObject(), GetCameraOf(target->GetObject()), offsetX, offsetY);
}

void TutorialScene::WaitForTap(UIFindableObject* target, const Pointer& pointer, bool onTargetOnly) {
    SceneObject* object = target->GetObject();
    Camera* camera = GetCameraOf(object);
    focusGuideView->ShowAt(pointer.kind, pointer.direction, object, camera, pointer.offsetX, pointer.offsetY,
                           pointer.scale);
    touchAreaView->PlaceOnTarget(target, camera, ToOverlay(object->Position(), camera, *MainCamera));
    isWaitingInput = true;
    isScreenTapBlocked = onTargetOnly;
    // Comes last because it reads isWaitingInput and measures the guide and the touch area that
    // were just placed.
    UpdateSkipButtons();
}

void TutorialScene::WaitForTapAnywhere() {
    isWaitingInput = true;
    isScreenTapBlocked = false;
}

void TutorialScene::AddTargetMarker(SceneObject* target, Camera* camera, Rect focus, TutorialTargetMarkType mark,
                                    const Action& onTap, float scale) {
    SceneObject* original = tutorialTarget->GetObject();
    SceneObject* copy = Instantiate(original, original->Parent(), {.startActive = false});
    // Stores the target's scale at which the mark has its plain size. A target seen at 0.6 and a
    // scale of 1.2 give 0.5, so Place draws the mark at 1.2 now, and at 2 once the target is seen
    // at 1.
    markers_.push_back({target, camera, focus.Center(), UITutorialDimView::ScaleOnScreen(*target) / scale,
                        copy->Get<UITutorialTarget>()});
    markers_.back().view->SetTarget(focus.Size(), mark, onTap);
    Place(markers_.back());
    // The copy was made inactive, so that it can be set up and placed before it shows.
    copy->SetActive(true);
    UpdateSkipButtons();
}

void TutorialScene::Place(const Marker& marker) {
    // Without its target a mark stays where it was last.
    if (!marker.target) return;
    SceneObject* view = marker.view->GetObject();
    view->SetPosition(ToOverlay(marker.target->Position(), marker.camera, *MainCamera));
    const float scale = UITutorialDimView::ScaleOnScreen(*marker.target);
    // A target that had no size when it was marked would mean a division by zero, so its mark
    // keeps the plain size.
    const float growth = marker.plainScale > 0 ? scale / marker.plainScale : 1;
    // The middle of the focus is an offset from the target's own position and must grow with it.
    // This reads the local position, so SetPosition has to come first.
    view->SetLocalPosition(view->LocalPosition() + Vector3(marker.center * growth));
    view->SetLocalScale({growth, growth, 1});
}

void TutorialScene::ClearFocus() {
    touchAreaView->ResetArea();
    focusMessageView->ResetView();
    focusGuideView->Clear();
    // The marks are copies owned by this overlay. The list is emptied before they are destroyed,
    // so no later Place meets them.
    for (const Marker& marker : std::exchange(markers_, {})) Destroy(marker.view->GetObject());
    CloseDimHoles(DimHoleEnd::Tap);
    swipe_.reset();
    isWaitingInput = false;
    // Until the next step asks for input, a tap that misses the target does nothing.
    isScreenTapBlocked = true;
}

void TutorialScene::OnClicked_Next() {
    // Where any tap may continue, one beside the target is treated as a tap on it.
    if (isWaitingInput && !isScreenTapBlocked) touchAreaView->OnClicked_Target();
}

// ---- On the board ----

void TutorialScene::ShowDragGuide(int x, int y, int dx, int dy) {
    // Kept so that the guide can be drawn again after a screen change and GetAskedSwipe can tell
    // the direction.
    swipe_ = {x, y, dx, dy};
    const Vector3 corner = StageMainBoard::GetInstance().panelClip->GetPanelPivotPosition();
    const int left = x * CellSize + HalfCell, top = -y * CellSize;
    focusGuideView->ShowKind(TutorialGuideKind::Swipe);
    focusGuideView->PlaySwap(corner + Vector3{float(left), float(top), 0}, dx, dy);
    // The area spans the cell and its goal. From x 3, y 4 with dx 1 and dy 0 it is two cells wide
    // and one high, with its middle on the border between columns 3 and 4. With dx 0 and dy 1 it
    // is one wide and two high, and takes in row 3.
    const Vector3 middle{float(left + dx * HalfCell), float(top + dy * HalfCell - HalfCell), 0};
    const Vector2 size{float((std::abs(dx) + 1) * CellSize), float((std::abs(dy) + 1) * CellSize)};
    touchAreaView->ShowDragArea(StageMainBoard::ToLayout(corner + middle), size * StageMainBoard::GetScale());
}

UITutorialTouchAreaView& TutorialScene::GetTouchArea() const {
    return *touchAreaView;
}

// ---- Places ----

Vector3 TutorialScene::ToOverlay(Vector3 place, const Camera* seenBy, const Camera& overlay) {
    return seenBy ? ScreenLayout::MapViewportPoint(*seenBy, overlay, place) : place;
}

// A popup's camera comes before that of the screen around it. Otherwise the nearest parent screen
// that has a camera decides, and the result is null if there is none.
Camera* TutorialScene::GetCameraOf(const SceneObject* target) {
    if (const auto* popup = target->GetAbove<BasePopup>()) return popup->GetParentCamera();
    for (const SceneObject* object = target; object; object = object->Parent())
        if (const auto* screen = object->Get<SceneController>(); screen && screen->MainCamera)
            return screen->MainCamera;
    return nullptr;
}

Rect TutorialScene::FitWords(SceneObject& view, float largest) const {
    const float scale = ScreenLayout::GetUprightScale(largest);
    view.SetLocalScale({scale, scale, 1});
    const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits(MainCamera);
    // Dividing by the scale gives the area in the view's own units. At scale 1.5 a safe width of
    // 900 leaves 600 for the words.
    return {safe.x / scale, safe.y / scale, safe.width / scale, safe.height / scale};
}

void TutorialScene::KeepMessageOnScreen(Vector3 position, Label* label, const SpriteWidget* box, int headRoom) {
    const Rect safe = FitWords(*label->GetObject()->Parent());
    const int x = int(position.x), y = int(position.y);
    const int left = x + box->leftSide.absolute, right = x + label->Width() + box->rightSide.absolute;
    const int bottom = y + box->bottomSide.absolute - label->Height(), top = y + box->topSide.absolute + headRoom;
    // Returns how far to move a span so that it fits, or 0. A box from 560 to 740 on a screen that
    // ends at 700 moves by -40. The lower end is tested first, so a box that sticks out on both
    // sides is aligned to the left or the bottom.
    const auto wayBack = [](int low, int high, float first, float last) {
        return low < int(first) ? int(first) - low : high > int(last) ? int(last) - high : 0;
    };
    position.x += float(wayBack(left, right, safe.x, safe.Right()));
    position.y += float(wayBack(bottom, top, safe.y, safe.Top()));
    label->GetObject()->SetLocalPosition(position);
}

void TutorialScene::OnScreenChanged() {
    SceneSingleton::OnScreenChanged();
    if (!IsSceneActive()) return;
    // Restarting the wait means that several changes in quick succession lead to one new layout,
    // after the last of them.
    StopSequence(reposition_);
    StartSequence(reposition_, RepositionAfterScreenChange());
}

// A swipe area has no target object, so it can't lose one.
bool TutorialScene::HasLostTarget() const {
    const UIFindableObject* target = touchAreaView->GetTarget();
    return isWaitingInput && touchAreaView->IsAreaActive() && !swipe_ && !(target && target->GetObject()->IsActive());
}

Sequence TutorialScene::RepositionAfterScreenChange() {
    co_await Frames(2);    // Everything else is placed first.
    if (HasLostTarget()) { // The step runs again and looks for its target.
        // Cancels the increment in RunSteps, so that the same step comes next instead of the
        // following one.
        TutorialManager::JumpOver(-1);
        ClearDimHoles();
        ClearFocus();
        co_return;
    }
    dimView->UpdateHoles(*MainCamera);
    messageView->Relayout();
    focusMessageView->Relayout(*MainCamera);
    focusGuideView->Relayout(*MainCamera);
    touchAreaView->FollowTarget(*MainCamera);
    for (const Marker& marker : markers_) Place(marker);
    // The touch area of a swipe follows no target, so the whole guide is worked out anew from its
    // cell.
    if (swipe_) ShowDragGuide(swipe_->x, swipe_->y, swipe_->dx, swipe_->dy);
    UpdateSkipButtons();
}

// ---- Leaving ----

void TutorialScene::UpdateSkipButtons() {
    for (const auto& button : arraySkipButton) FitWords(*button, 1.2f);
    const SceneObject& skip = *arraySkipButton.front();
    skip.Get<Pin>()->UpdateNow(); // It isn't placed while it is hidden.
    const auto place = Widgets::BoundsBelow(skip, GetObject(), true);
    const auto isCovered = [&](const SceneObject* shown) {
        if (!shown || !shown->IsActive() || !place) return false;
        const auto box = Widgets::BoundsBelow(*shown, GetObject());
        return box && box->Intersects(*place);
    };
    const bool isAbove =
        isCovered(focusMessageView->GetMessageTransform()) || isCovered(messageView->GetObject()) ||
        isCovered(touchAreaView->GetObject()) || isCovered(focusGuideView->GetObject()) ||
        std::ranges::any_of(markers_, [&](const Marker& marker) { return isCovered(marker.view->GetObject()); });
    const bool isShown = canSkip_ && IsOverAll();
    arraySkipButton[0]->SetActive(isShown && !isAbove);
    arraySkipButton[1]->SetActive(isShown && isAbove);
}

void TutorialScene::OnClicked_Skip() {
    SoundManager::PlayButtonSound();
    Lessons::Get().SkipTutorial(false);
}

// The key is passed on if nothing runs or a popup is there to answer it. If the step asks for a
// tap on an exit, the key presses that exit, and otherwise it asks whether to leave the stage or
// the game.
bool TutorialScene::OnBackKey() {
    if (!uiIntroView->isPlaying && !Lessons::isPlaying) {
        Clear();
        return false;
    }
    if (IsPopupOpen()) return false; // The key answers it.
    if (isWaitingInput && LeadsBack(touchAreaView->GetTarget())) {
        touchAreaView->OnClicked_Target();
        return true;
    }
    const bool isInStage = SceneLoadingManager::GetMainSceneType() == SceneType::Ingame;
    ShowAbove(PopupScene::Open(isInStage ? PopupId::StageExit : PopupId::GameExit));
    return true;
}

// ---- Popups over a lesson ----

bool TutorialScene::IsPopupOpen() {
    constexpr PopupId popups[] = {PopupId::StageExit, PopupId::GameExit, PopupId::Notify};
    return std::ranges::any_of(popups, PopupScene::IsActive);
}

void TutorialScene::ShowAbove(const BasePopup* popup) const {
    // The popup's camera must draw after this overlay's, or the dim would hide it.
    if (popup) popup->GetParentCamera()->depth = MainCamera->depth + 1;
}

PopupNotify* TutorialScene::OpenNotify(bool viewCancel, std::string_view messageKey, std::string_view titleKey,
                                       const Action& confirm, const Action& close,
                                       const std::vector<FormatValue>& args) {
    // A notice or a question that is still open is closed first, so the new one doesn't pile up on
    // it.
    if (IsPopupOpen()) PopupScene::GetInstance()->OnBackKey();
    auto* notice = PopupScene::Open<PopupNotify>(PopupId::Notify, close, true);
    if (notice) notice->SetupAction(viewCancel, messageKey, titleKey, confirm, args);
    ShowAbove(notice);
    return notice;
}
