/*
 * Draws the border of one group cell by switching eight edge pieces on and off and swapping their
 * pictures. Two separate records of neighbours feed it: joined_, drawn by ShowOutline or
 * ShowJoinedSides, and edgeFlags_, drawn by ShowSidesByFlags and ApplyCornerLayout. Changing a
 * record redraws nothing, so one of these has to follow. Both paths reach the pieces through
 * GetPiece, and a piece that the template leaves out is skipped. The middle picture is picked
 * once, on the first frame.
 */
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/Directions.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Random.h"
#include "engine/render/SpriteRenderer.h"

DESCRIBED(ChipUnitGroupEdge)

void ChipUnitGroupEdge::OnFirstFrame() {
    // With one picture or none there is no choice to make, and the objects stay as they are.
    if (arrayCenter.size() < 2) return;
    for (const auto& centre : arrayCenter)
        if (centre) centre->SetActive(centre == arrayCenter.front());
    // Pooled outlines draw only once. With the board's own chance, the next chips would depend on the pool.
    const auto& chosen = arrayCenter[size_t(RandomGenerator(uint64_t(Id())).Range(0, int(arrayCenter.size())))];
    // An empty entry, or one without a renderer, leaves the first object with its own picture.
    const auto* picture = chosen ? chosen->Get<SpriteRenderer>() : nullptr;
    auto* shown = arrayCenter.front() ? arrayCenter.front()->Get<SpriteRenderer>() : nullptr;
    if (picture && shown) shown->sprite = picture->sprite;
}

// ---- Pieces ----

SpriteRenderer* ChipUnitGroupEdge::GetPiece(Direction place) const {
    // Matches whole values: a side, or exactly one vertical joined with one horizontal side.
    // Anything else gives null, which both setters below take as nothing to do.
    switch (place) {
    case Direction::Left: return sideLeft;
    case Direction::Right: return sideRight;
    case Direction::Top: return sideUp;
    case Direction::Bottom: return sideDown;
    case Direction::TopLeft: return cornerLeftUp;
    case Direction::TopRight: return cornerRightUp;
    case Direction::BottomLeft: return cornerLeftDown;
    case Direction::BottomRight: return cornerRightDown;
    default: return nullptr;
    }
}

void ChipUnitGroupEdge::SetEdgeActive(Direction place, bool active) {
    if (SpriteRenderer* piece = GetPiece(place)) piece->GetObject()->SetActive(active);
}

void ChipUnitGroupEdge::SetSprite(Direction place, const AssetRef<Sprite>& sprite) {
    if (SpriteRenderer* piece = GetPiece(place)) piece->sprite = sprite;
}

// ---- Joined sides ----

void ChipUnitGroupEdge::SetJoined(Direction side, bool joined) {
    // Sides are bits, so taking one back leaves the others: Left and Top without Top is Left.
    joined_ = joined ? joined_ | side : Direction(int(joined_) & ~int(side));
}

void ChipUnitGroupEdge::ShowOutline() {
    const auto isOpen = [&](Direction side) { return !HasDirection(joined_, side); };
    for (const Direction side : FourSides) SetEdgeActive(side, isOpen(side));
    // A corner needs both of its sides open. Joined on the right alone, the cell loses its right
    // side and both right corners, and keeps the left ones.
    for (const Direction vertical : {Direction::Top, Direction::Bottom})
        for (const Direction horizontal : {Direction::Left, Direction::Right})
            SetEdgeActive(vertical | horizontal, isOpen(vertical) && isOpen(horizontal));
}

// Corners are left as they were.
void ChipUnitGroupEdge::ShowJoinedSides() {
    for (const Direction side : FourSides) SetEdgeActive(side, HasDirection(joined_, side));
}

// ---- Flags ----

void ChipUnitGroupEdge::AddEdgeFlags(Direction flags) {
    edgeFlags_ = flags == Direction::Invalid ? flags : edgeFlags_ | flags;
}
void ChipUnitGroupEdge::RemoveEdgeFlags(Direction flags) {
    edgeFlags_ = Direction(int(edgeFlags_) & ~int(flags));
}

void ChipUnitGroupEdge::ShowSidesByFlags() {
    for (const Direction side : FourSides) SetEdgeActive(side, !HasDirection(edgeFlags_, side));
}

// Sets pictures and hides pieces, but shows none. To the right and below, the gap to a member is filled; to the left
// and above, that member has done so.
void ChipUnitGroupEdge::ApplyCornerLayout() {
    using enum Direction;
    const auto has = [&](Direction flag) { return HasDirection(edgeFlags_, flag); };
    const auto corner = [&](Direction flag) -> const AssetRef<Sprite>& {
        return has(flag) ? spriteCornerOut : spriteCornerPad;
    };
    // With Right alone, the right side gets the filling, the upper right corner a corner picture,
    // and the lower right corner is hidden. With Top and CornerTopRight as well, the upper right
    // corner is filled too, and the block for Top leaves it alone.
    if (has(Right)) {
        SetSprite(Right, spriteBgPad);
        if (!has(Top))
            SetSprite(TopRight, corner(CornerTopRight));
        else if (has(CornerTopRight))
            SetSprite(TopRight, spriteBgCorner);
        else
            SetEdgeActive(TopRight, false);
        if (!has(Bottom)) SetEdgeActive(BottomRight, false);
    }
    if (has(Bottom)) {
        SetSprite(Bottom, spriteBgPad);
        if (has(Right))
            SetEdgeActive(BottomRight, false);
        else
            SetSprite(BottomRight, corner(CornerBottomRight));
        if (!has(Left)) SetEdgeActive(BottomLeft, false);
    }
    if (has(Left)) {
        SetEdgeActive(Left, false);
        if (has(Bottom))
            SetEdgeActive(BottomLeft, false);
        else
            SetSprite(BottomLeft, corner(CornerBottomLeft));
        if (!has(Top)) SetEdgeActive(TopLeft, false);
    }
    if (has(Top)) {
        SetEdgeActive(Top, false);
        if (has(Left))
            SetEdgeActive(TopLeft, false);
        else
            SetSprite(TopLeft, corner(CornerTopLeft));
        if (!has(Right)) SetEdgeActive(TopRight, false);
    }
}

// ---- Looks ----

float ChipUnitGroupEdge::PlayClip(std::string_view name) {
    auto* player = Get<ClipPlayer>();
    return player && player->Play(name) ? player->Find(name)->Length() : 0;
}

// Adds to the orders, so the pieces keep their distances, and repeated calls add up.
void ChipUnitGroupEdge::ShiftSortingOrder(int offset) {
    for (SpriteRenderer* piece : GetObject()->GetAllBelow<SpriteRenderer>(true)) {
        piece->sortingLayer = SortingLayer::IngameChip;
        piece->sortingOrder += offset;
    }
}

void ChipUnitGroupEdge::SetDimmed(bool dim) {
    colors_.SetDimmed(*GetObject(), dim);
}
