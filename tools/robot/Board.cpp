#include "tools/robot/Board.h"
#include "engine/base/Log.h"

bool Board::IsAtRest() {
    NOT_BUILT();
    return true;
}

std::string Board::AsText() {
    NOT_BUILT();
    return {};
}

void Board::Swipe(std::string_view, const std::function<void(Vector2 from, Vector2 to)>&) {
    NOT_BUILT();
}
