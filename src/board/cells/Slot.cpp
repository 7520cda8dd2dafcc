/*
 * Shows the ground of one cell and lays the lawn on it. ShowPaint starts an effect and the delayed
 * LayRug, which gives the points and calls ShowRug; that links the lawn with the neighbouring
 * cells in both directions. Init has to undo whatever an earlier use left behind, and FadeIn
 * serves other objects on the board too.
 */
#include "board/cells/Slot.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/RugGroupEdge.h"
#include "board/chips/Chip.h"
#include "board/IngameClock.h"
#include "board/ScoreManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

DESCRIBED(Slot)

namespace {
constexpr float RugDelay = 0.3f; // Seconds in which the paint runs over the cell.

std::string_view GetPaintFx(Direction gravity) {
    switch (gravity) {
    case Direction::Left: return FxNameDefine::Block_Object_Yarn_Edge_Left;
    case Direction::Right: return FxNameDefine::Block_Object_Yarn_Edge_Right;
    case Direction::Top: return FxNameDefine::Block_Object_Yarn_Edge_Top;
    case Direction::Bottom: return FxNameDefine::Block_Object_Yarn_Edge_Bottom;
    default: return {};
    }
}
}

// A slot from the pool must look like a new one.
void Slot::Init(AreaInfo* area, SceneObject* parent) {
    area_ = area;
    x_ = area->GetX(), y_ = area->GetY();
    isPainted_ = false;
    GetObject()->SetParent(parent);
    GetObject()->SetLocalScale({1, 1, 1});
    GetObject()->SetLocalPosition(area->centre);
    const bool isNight = IngameState::CurrentType == IngameType::Night;
    for (int i = 0; i < 2; ++i) {
        SpriteWidget& tile = *spriteBg[size_t(i)];
        tile.SetSpriteName(fmt::format("Board/Cell{}{}", i ? "Dark" : "Light", isNight ? "_Night" : ""));
        // Neighbours alternate like a chessboard: at (2, 3) the sum is 5, so tile 1, the dark one,
        // is shown, and at (2, 4) tile 0.
        tile.GetObject()->SetActive((x_ + y_) % 2 == i);
    }
    // An earlier fade may have left another alpha.
    Get<Widget>()->SetAlpha(1);
    HideRug();
    objFlash->SetActive(false);
    // Shown until HideCoveredShadow finds that slots surround the cell.
    objShadow->SetActive(true);
}

// ---- Paint ----

void Slot::ShowPaint() {
    if (!isPainted_) return;
    if (FxInstance* fx = FxManager::PlayFx(
            GetPaintFx(Board::GetGravityDirection()),
            {.parent = GetObject(), .target = GetObject(), .layer = SortingLayer::IngameSlot, .order = 9999}))
        fx->SetLooping(false);
    // The routine gets a reference that it can test, because the slot may be gone when the delay
    // ends.
    IngameClock::StartRoutine(LayRug(this));
}

Sequence Slot::LayRug(UseRef<Slot> slot) {
    co_await Seconds(RugDelay);
    if (!slot) co_return;
    // Must come before ShowRug, which makes the lawn visible: a cell that already has its lawn
    // gives no second score.
    if (!slot->IsRugVisible()) Board::GetScoreManager().AddBlockScore(ChipElement::BlockBrush, 1);
    slot->ShowRug();
}

void Slot::ShowRug() {
    using enum Direction;
    rugEdge->GetObject()->SetActive(true);
    // Drops links from an earlier lawn; the loop below finds the present ones again.
    rugEdge->Clear();
    std::vector<RugGroupEdge*> neighbours;
    for (const Direction side :
         {Left, Right, Top, Bottom, CornerTopLeft, CornerTopRight, CornerBottomLeft, CornerBottomRight}) {
        const AreaInfo* beside = area_->GetSideArea(side);
        if (!beside || !beside->HasRug()) continue;
        neighbours.push_back(beside->slot->rugEdge);
        rugEdge->AddConnected(side);
        // The link is noted on both cells: if the neighbour lies to the right, it learns that it
        // has lawn on its left.
        neighbours.back()->AddConnected(Directions::GetOpposite(side));
    }
    // The neighbours were drawn before this lawn existed, so their edges have to be chosen again
    // as well.
    for (RugGroupEdge* neighbour : neighbours) neighbour->RefreshEdges();
    rugEdge->RefreshEdges();
}

bool Slot::IsRugVisible() const {
    // The active flag of the object is the record of whether lawn has been laid; LayRug reads it
    // to score once.
    return rugEdge && rugEdge->GetObject()->IsActiveSelf();
}
void Slot::HideRug() {
    rugEdge->GetObject()->SetActive(false);
}

// ---- Looks ----

void Slot::PlayDamageFlash() {
    objFlash->SetActive(true);
    // Fades from opaque to clear in 0.35 seconds. The object stays active afterwards, but can't be
    // seen.
    TweenAlpha::Begin(objFlash, 0.35f, 1, 0)->usesGameTime = true;
}

void Slot::PlayAppear() {
    GetObject()->SetActive(true);
    FadeIn(*GetObject());
}

void Slot::HideCoveredShadow() {
    // Tests the block of nine cells around and including this one. A single gap, such as the rim
    // of the board, keeps the shadow.
    bool isCovered = true;
    for (int x = x_ - 1; x <= x_ + 1; ++x)
        for (int y = y_ - 1; y <= y_ + 1; ++y) isCovered &= AreaInfoManager::HasSlotAt(x, y);
    objShadow->SetActive(!isCovered);
}

void Slot::FadeIn(SceneObject& object) {
    const ObjectAction* action = ObjectActionList::GetAction(ActionName::CellAppear, ActionName::SlotAppear);
    // Without a described action the object becomes opaque at once, so it can't stay invisible
    // after PrepareAppear.
    if (!action) return TweenAlpha::Write(object, 1);
    // Option 0 is the delay, options 1 and 2 are the alpha at the start and at the end.
    auto* fade = TweenAlpha::Begin(&object, action->Duration, action->GetOptionFloat(1), action->GetOptionFloat(2));
    fade->delay = action->GetOptionFloat(0);
    fade->curve = action->AnimCurve;
}
