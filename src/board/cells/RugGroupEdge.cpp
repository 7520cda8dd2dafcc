/*
 * Chooses the sprites for the sides and corners of one lawn cell from the neighbour bits in
 * connected_. A caller starts with Clear, adds each neighbour with AddConnected, and then calls
 * RefreshEdges, since adding a bit changes no picture by itself.
 */
#include "board/cells/RugGroupEdge.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"

DESCRIBED(RugGroupEdge)

namespace {
void Show(SpriteRenderer& piece, std::string_view sprite) { // An empty name hides the piece.
    if (!sprite.empty()) piece.sprite = FindSprite(sprite);
    piece.GetObject()->SetActive(!sprite.empty());
}
}

void RugGroupEdge::Clear() {
    connected_ = Direction::Invalid;
    // Until neighbours are added and refreshed, the cell is drawn as a lawn that stands alone.
    RefreshEdges();
}

void RugGroupEdge::RefreshEdges() {
    using enum Direction;
    const auto has = [&](Direction direction) { return HasDirection(connected_, direction); };
    // Of two cells side by side, the left one shows RugJoinSideRight and the right one hides its
    // left side, so the joint isn't drawn twice. Upper and lower cells share theirs in the same
    // way.
    Show(*sideLeft, has(Left) ? "" : "Board/RugSideLeft");
    Show(*sideRight, has(Right) ? "Board/RugJoinSideRight" : "Board/RugSideRight");
    Show(*sideUp, has(Top) ? "" : "Board/RugSideUp");
    Show(*sideDown, has(Bottom) ? "Board/RugJoinSideBottom" : "Board/RugSideDown");

    // The pictures are drawn for the right side, and mirrored on the left.
    const auto showCorners = [&](SpriteRenderer& upper, SpriteRenderer& lower, Direction side, Direction above,
                                 Direction below) {
        if (has(side)) {
            // With lawn beside it, the upper corner depends on two more cells. Lawn above and on
            // the diagonal fills it, lawn above alone hides it, the diagonal alone links it, and
            // neither leaves it open.
            Show(upper, has(Top)     ? has(above) ? "Board/RugCornerFill" : ""
                        : has(above) ? "Board/RugUpperCornerLinked"
                                     : "Board/RugUpperCornerOpen");
            // Lawn below hides this corner whatever the diagonal holds, because the cell below
            // draws the place as its upper corner.
            Show(lower, has(Bottom) ? "" : has(below) ? "Board/RugLowerCornerLinked" : "Board/RugLowerCornerOpen");
        } else {
            // Without lawn beside it, a corner is rounded off, unless lawn above continues the
            // edge straight on. If the diagonal has lawn as well, the corner is shown again.
            Show(upper, has(Top) && !has(above) ? "" : "Board/RugCornerUp");
            Show(lower, has(Bottom) && !has(below) ? "Board/RugBottomOpenCorner" : "Board/RugCornerDown");
        }
    };
    showCorners(*cornerRightUp, *cornerRightDown, Right, CornerTopRight, CornerBottomRight);
    showCorners(*cornerLeftUp, *cornerLeftDown, Left, CornerTopLeft, CornerBottomLeft);
}
