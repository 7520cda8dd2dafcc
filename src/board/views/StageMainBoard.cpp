/*
 * Places and scales the drawn board for the present window, and runs its slide and shake. A change
 * of the screen or of the layout size leads to RefreshLayout, which puts the clip panel at its
 * place inside the root; Grow then scales and moves the root itself for an upright window. A
 * position on the screen thus has two steps, GetBoardPanelPosition and then ToLayout. The static
 * methods that use the instance check first that there is one, since callers may ask while no
 * board is drawn.
 */
#include "board/views/StageMainBoard.h"
#include "board/Board.h"
#include "board/BoardHud.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/views/ActionNames.h"
#include "board/views/ClipPanel.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/ScreenLayout.h"
#include "util/Definitions.h"
#include "util/GameEvents.h"
#include "util/LocalPrefs.h"

DESCRIBED(StageMainBoard)

namespace {
constexpr float Edge = 18;    // The frame round the cells.
constexpr float Flowers = 22; // They grow beyond its corners.

// In units before any scaling. A map beyond the limits counts only as far as the limits, so the
// scale is chosen for the part in view; without a board the size is zero.
Vector2 GetSeenSize() {
    const Board* board = Board::GetInstance();
    const int columns = board ? std::min(board->boardWidth, BoardConstants::MaxBoardWidth) : 0;
    const int rows = board ? std::min(board->boardHeight, BoardConstants::MaxBoardHeight) : 0;
    return {float(columns) * BoardSpace::CellSize, float(rows) * BoardSpace::CellSize};
}
}

void StageMainBoard::OnCreated() {
    GetInstance(); // Makes this one the instance.
    // OnDestroyed removes the same pair of object and method. Keep the two alike, or the event
    // would still call a destroyed stage.
    EventBus::AddListener<ScreenChangedEvent>({this, &StageMainBoard::RefreshLayout});
}
void StageMainBoard::OnDestroyed() {
    EventBus::RemoveListener<ScreenChangedEvent>({this, &StageMainBoard::RefreshLayout});
    MonoSingleton::OnDestroyed();
}

SceneObject* StageMainBoard::GetLayerTransform(BoardLayer layer) {
    if (HasNoInstance()) return nullptr;
    const StageMainBoard& board = GetInstance();
    const auto objectOf = [](Panel* panel) { return panel ? panel->GetObject() : nullptr; };
    switch (layer) {
    case BoardLayer::Main: return board.GetObject();
    case BoardLayer::Slot: return objectOf(board.panelSlot);
    case BoardLayer::Chip: return objectOf(board.panelChip);
    case BoardLayer::FX: return objectOf(board.panelFX);
    default: return nullptr;
    }
}

void StageMainBoard::SetLayoutSize(float size) {
    if (HasNoInstance()) return;
    GetInstance().layoutSize_ = size;
    GetInstance().RefreshLayout();
}

// Centres the map in the space that the HUD leaves free; of a higher map, its first nine rows.
Vector3 StageMainBoard::GetBoardPanelPosition() {
    const Board* board = Board::GetInstance();
    const int columns = board ? board->boardWidth : 0, rows = board ? board->boardHeight : 0;
    const float size = GetLayoutSize();
    // The size is 0 while there is no instance, and the next line divides by it.
    if (size <= 0) return {};
    // The halves of the layout cancel out, which leaves x = -376.5 - 0.035 * size. The usual 1560
    // gives -431.1, and a wider layout moves the board left by 0.035 of what it has more.
    float x = size * ((1 - (883 / size + 0.07f)) * 0.5f) - size * 0.5f + 25 + 40;
    // A missing column moves the map right by half a cell, which keeps a narrow map in the middle
    // of the full width. A map wider than the limit isn't moved.
    x += float(std::max(0, BoardConstants::MaxBoardWidth - columns)) * BoardSpace::CellSize * 0.5f;
    return {x, float(std::min(rows, BoardConstants::MaxBoardHeight)) * BoardSpace::CellSize * 0.5f, 0};
}

std::pair<float, float> StageMainBoard::GetRoomBeside() {
    const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits();
    const Board* board = Board::GetInstance();
    const float left = GetBoardPanelPosition().x;
    const float right = left + float(board ? board->boardWidth : 0) * BoardSpace::CellSize;
    return {left - Edge - safe.x, safe.Right() - right - Edge};
}

// The board is scaled first, as far as the width and the least room for the HUD allow, and the HUD
// grows into the height that remains. Example: a framed board 700 high at scale 1.5 in a safe
// height of 2100 leaves 1050. The HUD needs 596, so its scale is 1050 / 596, limited to 1.75;
// above becomes 553 + 3.5 = 556.5 and below 493.5. That is enough for HasFriend, which asks for
// 489.
std::optional<UprightStage> StageMainBoard::FitUpright() {
    constexpr float largestBoard = 2.25f, largestHud = 1.75f;
    constexpr float hudAbove = 316, hudBelow = 124; // What they need at least.
    constexpr float all = hudAbove + UprightStage::FriendHeight;
    if (WidgetRoot::ActiveHeight() < ScreenDefine::ReferenceWidth) return {};
    const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits();
    const Vector2 size = GetSeenSize() + Vector2{2 * Edge, 2 * Edge};
    UprightStage fit;
    fit.boardScale =
        std::min({safe.width / (size.x + 2 * Flowers), (safe.height - hudAbove - hudBelow) / size.y, largestBoard});
    // At least 440, since the scale of the board was limited by hudAbove and hudBelow. With just
    // 440 the HUD stays at scale 1, above is 316 and below 124, too little for the friend.
    const float rest = safe.height - size.y * fit.boardScale;
    fit.hudScale = Maths::Clamp(rest / all, 1.0f, largestHud);
    fit.above = hudAbove * fit.hudScale + std::max(0.0f, rest - all * fit.hudScale) / 2;
    fit.below = rest - fit.above;
    return fit;
}

float StageMainBoard::GetScale() {
    return HasNoInstance() ? 1 : GetInstance().GetObject()->LocalScale().x;
}
Vector3 StageMainBoard::ToLayout(Vector3 place) {
    return HasNoInstance() ? place : GetInstance().GetObject()->LocalPosition() + place * GetScale();
}

// Matches the shift in GetBoardPanelPosition: a layout of 1760 is 200 wider than usual, which
// moves the board by 7 units, and the result is 7 / 1760. Up to the usual size it is 0.
float StageMainBoard::GetBoardOffsetRatio(float layoutSize) {
    return std::max(0.0f, 0.035f * (layoutSize - UsualLayoutSize) / layoutSize);
}

void StageMainBoard::RefreshLayout() {
    if (!panelClip) return;
    // Must come before the new position is set, or a running slide would go on and overwrite it.
    StopBoardSlide();
    panelClip->GetObject()->SetLocalPosition(GetBoardPanelPosition());
    const Rect safe = ScreenLayout::GetAdjustedSafeArea();
    if (SceneObject* pivot = panelClip->GetPivotTransform())
        pivot->SetLocalPosition({Maths::Clamp(safe.x, 0.0f, 37.5f), safe.y * 0.5f, 0});
    Grow();
}

// Together with what flies between it and the HUD.
void StageMainBoard::Grow() {
    // In a wide window the scale is 1 and the place stays as constructed. Both are still written
    // below, which undoes what an earlier upright window has set.
    const auto upright = FitUpright();
    const float scale = upright ? upright->boardScale : 1;
    Vector3 place;
    if (upright) {
        const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits();
        const Vector2 size = GetSeenSize() * scale;
        // This is the corner of the cells, not of the frame: the frame's edge, scaled too, lies
        // between it and the room above.
        const Vector2 corner{safe.Center().x - size.x / 2, safe.Top() - upright->above - Edge * scale};
        // The pivot lies inside the root and is scaled with it, so its scaled position is taken
        // off to bring the cells' corner exactly there.
        place = Vector3(corner) - panelClip->GetPanelPivotPosition() * scale;
    }
    auto* hud = BoardHud::Get();
    for (SceneObject* panel : {GetObject(), hud ? hud->GetFxPanelTransform() : nullptr}) {
        if (!panel) continue;
        panel->SetLocalScale({scale, scale, 1});
        panel->SetLocalPosition(place);
    }
}

void StageMainBoard::SetBoardActive(bool active) {
    if (HasNoInstance()) return;
    GetInstance().GetObject()->SetActive(active);
    // Both ends of the rectangle belong to it, hence <= in the loops. Cells without a chip are
    // skipped.
    const Point4 seen = Board::GetBoardRect();
    for (int x = seen.xMin; x <= seen.xMax; ++x)
        for (int y = seen.yMin; y <= seen.yMax; ++y)
            if (Chip* chip = AreaInfoManager::GetChipAt(x, y)) Board::ReleaseChip(chip);
}

void StageMainBoard::PlayBoardSlide(float duration) {
    const ObjectAction* slide = ObjectActionList::GetSelfNamedAction(ActionName::BoardSlide);
    if (HasNoInstance() || !slide || !GetInstance().panelClip) return;
    SceneObject* panel = GetInstance().panelClip->GetObject();
    SoundManager::PlaySound("page");
    const Vector3 from = panel->LocalPosition();
    // High screens end farther below.
    const float height = float(ScreenLayout::GetUiRootHeight()) / 2 + GetInstance().GetObject()->LocalPosition().y;
    // The height is on the screen, so the division by the scale turns it into the root's own
    // units. At scale 1, with the root at 0 and a screen of the reference height, the terms cancel
    // and the end is the action's option; a screen 400 units higher ends 200 lower.
    const float end = slide->GetOptionFloat(0) + float(ScreenDefine::ReferenceHeight) / 2 - height / GetScale();
    TweenPosition::Begin(panel, duration, {from.x, end, from.z})->curve = slide->AnimCurve;
}
void StageMainBoard::StopBoardSlide() {
    if (HasNoInstance() || !GetInstance().panelClip) return;
    // The panel stays where the slide has brought it. RefreshLayout is what puts it back.
    if (auto* tween = GetInstance().panelClip->GetObject()->Get<TweenPosition>()) tween->SetEnabled(false);
}

void StageMainBoard::PlayShake() {
    if (HasNoInstance() || !LocalPrefs::IsCameraShakingEnabled()) return;
    ClipPlayer* shake = GetInstance().aniShake;
    // A shake that still runs isn't started again, so several hits in a row don't make it jump
    // back to its beginning.
    if (shake && !shake->IsPlaying()) shake->Play();
}
