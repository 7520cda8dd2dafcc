/*
 * Shows a lesson's words, with a figure that speaks them if one is named, either on a part of the
 * screen or beside a widget. Both views work out the upper left corner of the label, add the
 * step's offset and pass the result to KeepMessageOnScreen with the room for the figure's head.
 * Text and figure have to be set before the placing, because the label's size and the head room go
 * into it. Both views keep their input, so that Relayout can repeat the sums when the screen
 * changes.
 */
#include "tutorial/UITutorialMessages.h"
#include "board/Directions.h"
#include "board/views/ClipPanel.h"
#include "board/views/StageMainBoard.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "scenes/stage/StageScene.h"
#include "tables/Texts.h"
#include "tutorial/TutorialScene.h"
#include "ui/FigureObject.h"

DESCRIBED(UITutorialMessageView)
DESCRIBED(UITutorialFocusMessageView)

using Position = TutorialMessagePosition;
using BoxPoint = TutorialMessagePivot;

namespace {
// Parts of the label's size from its upper left corner to the point that is placed. In the upper right it is the left
// corner too: the screen's edge then pushes the box in.
Vector2 PartsTo(BoxPoint pivot) {
    switch (pivot) {
    case BoxPoint::Center: return {0.5f, -0.5f};
    case BoxPoint::Left: return {0, -0.5f};
    case BoxPoint::Right: return {1, -0.5f};
    case BoxPoint::Top: return {0.5f, 0};
    case BoxPoint::TopLeft:
    case BoxPoint::TopRight: return {0, 0};
    case BoxPoint::Bottom: return {0.5f, -1};
    case BoxPoint::BottomRight: return {1, -1};
    // The lower left corner, for whatever has no case above.
    default: return {0, -1};
    }
}

// The place of a box on a screen of this size.
Vector2 PlaceOnScreen(Position position, Vector2 screen, float labelHeight, float headRoom) {
    // The origin is the middle of the screen and y goes up. For 720 by 1280 and a head room of
    // 200, right is 360 and top is 640 - 200 = 440, which leaves the figure space above the box.
    const float right = screen.x / 2, top = screen.y / 2 - headRoom;
    switch (position) {
    // Raised by the label's height: 100 on a screen of 1280 gives -540, so with a pivot at the top
    // the label's lower edge lies on the screen's, at -640.
    case Position::Bottom: return {0, labelHeight - screen.y / 2};
    case Position::Up: return {0, top};
    case Position::Left: return {-right, 0};
    case Position::Right: return {right, 0};
    case Position::TopRight: return {right, top};
    case Position::TopLeft: return {-right, top};
    case Position::BottomLeft: return {-right, -screen.y / 2};
    case Position::BottomRight: return {right, -screen.y / 2};
    default: return {};
    }
}

float HalfOfBoard(int cells) {
    // The whole division drops the half of an odd count, so it is added back: 9 cells give 4 cells
    // and a half, 8 give 4.
    return float(cells / 2) * BoardSpace::CellSize + (cells % 2 ? BoardSpace::HalfCell : 0);
}

// From the middle of the screen to that of the board.
Vector2 WayToBoard(const StageScene& stage) {
    const ClipPanel* clip = StageMainBoard::HasNoInstance() ? nullptr : StageMainBoard::GetInstance().panelClip.Get();
    const Vector3 corner = clip ? clip->GetPanelPivotPosition() : Vector3();
    // Height is negative because the way starts at the board's upper left corner and y goes up.
    const Vector3 half{HalfOfBoard(stage.board->boardWidth), -HalfOfBoard(stage.board->boardHeight), 0};
    return StageMainBoard::ToLayout(corner + half).XY();
}
}

// ---- Who speaks ----

void TutorialSpeaker::Show(std::string_view name, SceneObject* place) {
    // Gives back the figure of the message before, also when the new one has no speaker.
    Hide();
    if (name.empty()) return;
    figure_ = Figures::Spawn(name, place,
                             {.scale = TutorialScene::DefaultScaleFigure, .facesFront = false, .hasSounds = true});
    // Spawn may yield no figure; the words then appear alone, and HeadRoom is 0.
    if (figure_) figure_->PlayImmediately(CharacterAniState::Front_Idle);
}

void TutorialSpeaker::Hide() {
    Figures::Return(figure_);
}

int TutorialSpeaker::HeadRoom() const {
    return figure_ ? Maths::Round(figure_->GetSkeletonHeight() * TutorialScene::DefaultScaleFigure) : 0;
}

// ---- Somewhere on the screen ----

void UITutorialMessageView::Show(const TutorialMessageData& message) {
    message_ = message;
    labelMessage->GetObject()->SetActive(true);
    Texts::SetLocaleText(labelMessage, message.MessageKey);
    speaker_.Show(message.CharacterName, transCharacter);
    // Comes last, as it measures the label with its new text and asks for the new figure's height.
    PlaceMessage(message);
}

void UITutorialMessageView::PlaceMessage(const TutorialMessageData& message) {
    TutorialScene* scene = TutorialScene::GetInstance();
    if (!scene) return;
    const Rect safe = scene->FitWords(*GetObject());
    const float width = float(labelMessage->Width()), height = float(labelMessage->Height());
    const int headRoom = speaker_.HeadRoom();
    const Vector2 parts = PartsTo(message.Pivot);

    Vector2 place = PlaceOnScreen(message.Position, {safe.width, safe.height}, height, float(headRoom));
    // Goes back from the pivot to the label's corner. For a label of 400 by 100 with its pivot in
    // the centre, the corner lies 200 to the left of the place and 50 above it.
    place -= {float(Maths::Round(parts.x * width)), float(Maths::Round(parts.y * height))};
    // These three follow the middle of the board during a stage; the others stay with the edges of
    // the screen.
    const bool isCentred = message.Position == Position::Bottom || message.Position == Position::Up ||
                           message.Position == Position::Center;
    const StageScene* stage = StageScene::GetInstance();
    // The way is in layout units, but the place is in those of this view, which may be scaled: a
    // way of 60 at scale 1.2 counts as 50.
    if (stage && isCentred) place += WayToBoard(*stage) / GetObject()->LocalScale().x;
    place += {float(message.OffsetX), float(message.OffsetY)};
    scene->KeepMessageOnScreen(Vector3(place), labelMessage, spriteMessageBox, headRoom);
}

void UITutorialMessageView::Relayout() {
    if (message_) PlaceMessage(*message_);
}

void UITutorialMessageView::Hide() {
    speaker_.Hide();
    labelMessage->GetObject()->SetActive(false);
    // With no message kept, a later Relayout leaves the hidden label alone.
    message_.reset();
}

bool UITutorialMessageView::IsShown() const {
    return labelMessage->IsActiveAndEnabled();
}

// ---- Beside a widget ----

void UITutorialFocusMessageView::SetMessage(std::string_view key, std::string_view characterName) {
    // An empty key hides the label, yet the speaker is still set by its own name below.
    labelFocusMessage->GetObject()->SetActive(!key.empty());
    Texts::SetLocaleText(labelFocusMessage, key);
    speaker_.Show(characterName, transFocusCharacter);
}

void UITutorialFocusMessageView::ShowAt(Position position, SceneObject* target, Camera* camera, int offsetX,
                                        int offsetY) {
    focusTarget_ = target;
    focusCamera_ = camera;
    position_ = position;
    offset_ = {float(offsetX), float(offsetY)};
    // SetMessage has to run before this, since the placing measures the label and the figure.
    if (const TutorialScene* scene = TutorialScene::GetInstance()) Relayout(*scene->MainCamera);
}

void UITutorialFocusMessageView::Relayout(const Camera& overlay) {
    const TutorialScene* scene = TutorialScene::GetInstance();
    if (!focusTarget_ || !scene) return;
    scene->FitWords(*GetObject());
    const Vector3 place = TutorialScene::ToOverlay(focusTarget_->Position(), focusCamera_, overlay);
    const Bounds box = Widgets::BoundsBelow(*focusTarget_, focusTarget_).value_or(Bounds());
    // Turns sizes in the widget's units into those of this view: a widget at twice the view's
    // scale makes a width of 100 count as 200. Offsets lose their fraction, so 15 at a scale of
    // 0.5 becomes 7.
    const float scale = focusTarget_->Scale().y / GetObject()->Scale().y; // The lobby's map may be enlarged.
    PlaceMessage(position_, box.Size().XY() * scale, box.Center().XY() * scale, place, int(offset_.x * scale),
                 int(offset_.y * scale));
}

void UITutorialFocusMessageView::PlaceMessage(Position position, Vector2 size, Vector2 center, Vector3 place,
                                              int offsetX, int offsetY) {
    TutorialScene* scene = TutorialScene::GetInstance();
    if (!scene) return;
    SceneObject* label = labelFocusMessage->GetObject();
    const Rect safe = scene->FitWords(*GetObject());
    // Puts the label on the target for a moment to get the world position in the label's local
    // units; KeepMessageOnScreen then gets the final place.
    label->SetPosition(place);
    const Vector3 local = label->LocalPosition();
    const float x = local.x + center.x, y = local.y + center.y;
    const float width = float(labelFocusMessage->Width()), height = float(labelFocusMessage->Height());
    const SpriteWidget& box = *spriteFocusMessageBox;
    const float leftMargin = float(box.leftSide.absolute), rightMargin = float(box.rightSide.absolute);

    // The label's upper left corner, for a box that touches the target.
    const float leftOf = x - (size.x / 2 + width + rightMargin - leftMargin), rightOf = x + size.x / 2 - leftMargin;
    // The sides are offsets of the box from the label, so the bottom is negative where the box
    // sticks out below. For a target 80 high around y 0, a bottom of -20 and a label 100 high,
    // this is 40 + 20 + 100 = 160.
    const float above = y + size.y / 2 - float(box.bottomSide.absolute) + height;
    const float below = y - size.y / 2 - float(box.topSide.absolute);
    const float headRoom = float(speaker_.HeadRoom());
    // The screen may end so close above the target that the box would cover it.
    const float covered = above + float(box.topSide.absolute) + headRoom - safe.Top();
    // The box may overlap the target by up to half the target's height before it changes sides.
    // With a target 80 high, 30 too much at the top keeps it above, 50 sends it below.
    const bool isPushedOnTarget = position == Position::Up && covered > size.y / 2;
    const auto corner = [&]() -> Vector2 {
        switch (position) {
        case Position::Bottom: return {x - width / 2, below};
        // Below the target the box goes down by the head room as well, because the figure stands
        // between the two.
        case Position::Up: return {x - width / 2, isPushedOnTarget ? below - headRoom : above};
        case Position::Left: return {leftOf, y + height / 2};
        case Position::Right: return {rightOf, y + height / 2};
        case Position::TopRight: return {rightOf, above};
        case Position::TopLeft: return {leftOf, above};
        case Position::BottomLeft: return {leftOf, below};
        case Position::BottomRight: return {rightOf, below};
        // Any other position puts the label's corner on the middle of the target.
        default: return {x, y};
        }
    }();
    scene->KeepMessageOnScreen({corner.x + float(offsetX), corner.y + float(offsetY), local.z}, labelFocusMessage,
                               spriteFocusMessageBox, speaker_.HeadRoom());
}

void UITutorialFocusMessageView::ResetView() {
    speaker_.Hide();
    // Without a target Relayout returns at once, so a changed screen doesn't move the label after
    // this.
    focusTarget_ = nullptr;
    focusCamera_ = nullptr;
    position_ = Position::Max;
    offset_ = {};
    labelFocusMessage->GetObject()->SetActive(false);
}

SceneObject* UITutorialFocusMessageView::GetMessageTransform() const {
    return labelFocusMessage->GetObject();
}
