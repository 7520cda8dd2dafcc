/*
 * Turns the marks of a place without a slot into the sprites of the frame. Init positions the
 * object and switches its pieces off, SetMark gathers directions as bits in marked_, and
 * BuildBorder shows the pieces that those bits call for. BuildBorder switches nothing off, so the
 * marks must be complete before it runs, and a second layout needs Init first.
 */
#include "board/cells/EmptySlot.h"
#include "board/cells/Slot.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"

DESCRIBED(EmptySlot)

namespace {
// The styles of the frame: three for the levels of difficulty, one for night stages, one for the league.
int GetBorderStyle() {
    // The kind of stage goes before the difficulty, so a night stage has style 4 at each level.
    // Otherwise the clamp keeps the number within the three level styles: a difficulty of 0 gives
    // 1, and one of 5 gives 3.
    if (IngameState::CurrentType == IngameType::Night) return 4;
    if (IngameState::CurrentType == IngameType::League) return 5;
    return Maths::Clamp(int(IngameState::GetDifficulty()), 1, 3);
}
}

void EmptySlot::Init(int x, int y) {
    point_ = {x, y};
    marked_ = Direction::Invalid;
    GetObject()->Name = fmt::format("Empty_{}_{}", x, y);
    GetObject()->SetLocalPosition(BoardSpace::CellToPosition(point_));
    for (const Pieces* pieces : {&sideLines, &cornerIn, &cornerOut, &spray, &sprayOut})
        for (const auto& piece : *pieces) piece->GetObject()->SetActive(false);
}

void EmptySlot::SetMark(Direction direction, BorderMark mark) {
    // Bits are added and stay until the next Init, so several neighbours can mark the same place
    // in any order.
    if (mark != BorderMark::Invalid) marked_ = marked_ | direction;
}

void EmptySlot::BuildBorder(const AreaInfo* cell) {
    using enum Direction;
    const int style = GetBorderStyle();
    const auto show = [&](SpriteWidget& piece, std::string_view kind) {
        piece.SetSpriteName(fmt::format("Board/{}_{}", kind, style));
        piece.GetObject()->SetActive(true);
    };
    // A null cell gets the plain line, and so does one that is no wall; isWall wins if both flags
    // are set.
    const std::string_view line = cell && cell->isWall ? "Wall1" : cell && cell->isWall2 ? "Wall2" : "Line";
    constexpr Direction sides[] = {Left, Right, Top, Bottom};
    for (size_t i = 0; i < 4; ++i)
        if (IsMarked(sides[i])) show(*sideLines[i], line);
    constexpr Direction corners[] = {TopLeft, TopRight, BottomLeft, BottomRight};
    // True where both axes lie outside the grid: on a board of 9 by 9 that is (-1, -1), (9, -1),
    // (-1, 9) and (9, 9).
    const bool isOutermost = (point_.x < 0 || point_.x == AreaInfoManager::Width()) &&
                             (point_.y < 0 || point_.y == AreaInfoManager::Height());
    constexpr Direction diagonals[] = {CornerTopLeft, CornerTopRight, CornerBottomLeft, CornerBottomRight};
    for (size_t i = 0; i < 4; ++i) {
        if ((marked_ & corners[i]) == corners[i]) show(*cornerIn[i], "CornerIn");
        // Needs exactly these two sides. With left, top and right marked, both upper inner corners
        // are shown, but no spray.
        if ((marked_ & All) == corners[i]) show(*spray[i], "Spray"); // Drawn where there is room for it.
        if (IsMarked(diagonals[i])) show(*cornerOut[i], "CornerOut");
        if (IsMarked(diagonals[i]) && isOutermost) show(*sprayOut[i], "Spray");
    }
}

void EmptySlot::PrepareAppear() {
    // The object stays active and is merely transparent until PlayAppear fades it in.
    Get<Widget>()->SetAlpha(0);
}
void EmptySlot::PlayAppear() {
    Slot::FadeIn(*GetObject());
}
