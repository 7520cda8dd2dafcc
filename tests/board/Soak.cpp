/*
 * Plays a random board with random moves and reports the first fault. One seed drives the map, the
 * moves and the board itself, so a run can be repeated from its seed as long as the order of
 * random draws stays the same. After each move the board has to settle and pass the check before
 * the next one is chosen, and the log gathers the map, the moves and the boards that followed.
 */
#include "tests/board/Soak.h"
#include "board/moves/MatchManager.h"
#include "engine/base/Random.h"
#include "tests/board/TextBoard.h"

namespace {
constexpr float RestSeconds = 20;

// Holes, roofs, crates, ice, and each of the four gravities.
std::string MakeBoard(RandomGenerator& chance, TextBoardRules& rules) {
    // The upper bound is excluded, as the array lookups below rely on: widths run from 5 to 11 and
    // heights from 5 to 9.
    const int width = chance.Range(5, 12), height = chance.Range(5, 10);
    const int blocks = chance.Range(0, 12), ice = chance.Range(0, 25), holes = chance.Range(0, 10);
    // Bottom gets 60 percent outright and a quarter of the other 40, so 70 in all; the other sides
    // get 10 each.
    rules.gravity = std::array{Direction::Bottom, Direction::Top, Direction::Left,
                               Direction::Right}[size_t(chance.Range(0, 100) < 60 ? 0 : chance.Range(0, 4))];
    rules.signs = {{'w', {"Wall"}}, {'W', {"Wall2"}}};
    std::string text;
    for (int y = 0; y < height; ++y, text += '\n')
        for (int x = 0; x < width; ++x) {
            // One roll is split into bands. With holes 5, blocks 10 and ice 20, 0 to 4 is a hole,
            // 5 to 14 a crate, 15 to 34 ice, and the rest is free.
            const int roll = chance.Range(0, 100);
            if (roll < holes)
                text += std::array{"- ", "w ", "W "}[size_t(chance.Range(0, 3))];
            else if (roll < holes + blocks)
                text += fmt::format("#{} ", chance.Range(1, 4));
            else if (roll < holes + blocks + ice)
                text += fmt::format(".i{} ", chance.Range(1, 3));
            else
                text += ". ";
        }
    return text;
}

// Holds a place instead of a chip, so the chip is looked up afresh when the move is played.
struct Move {
    Point2 cell;
    Direction side; // Invalid if a special chip goes off where it stands.
};

std::vector<Move> LegalMoves() {
    std::vector<Move> moves;
    for (const HintInfo& hint : Board::GetMatchManager().FindMoves()) {
        if (!hint.movingChip) continue;
        const Point2 cell = hint.movingChip->cellPoint;
        moves.push_back({cell, hint.targetCell ? Directions::FromTo(cell, hint.targetCell->point) : Direction()});
    }
    return moves;
}
}

std::string SoakResult::LastLines(int count) const {
    // Walks back one line break per count, the closing one included, so 2 gives the last line with
    // the break before it. With too few breaks the whole log is returned.
    size_t at = log.size();
    while (count-- > 0 && at != std::string::npos && at > 0) at = log.rfind('\n', at - 1);
    return at == std::string::npos ? log : log.substr(at);
}

SoakResult PlayRandomBoard(uint64_t seed, int moves) {
    SoakResult result;
    RandomGenerator chance(seed);
    TextBoardRules rules;
    rules.seed = seed;
    const std::string map = MakeBoard(chance, rules);
    result.log = fmt::format("== seed {}, gravity {}\n{}", seed, EnumText(rules.gravity), map);
    const TextBoard board(map, rules);
    const auto check = [&](std::string_view after) {
        result.fault = board.FindFault();
        // Looked at only if the board itself has no fault: a game that is still undecided must
        // accept a swipe.
        if (result.fault.empty() && !board.stage->moves.canSwipe && !board.stage->board->IsDecided())
            result.fault = "no move is taken any more";
        if (!result.fault.empty()) result.fault = fmt::format("after {}: {}", after, result.fault);
        return result.fault.empty();
    };
    if (!check("the start")) return result;

    for (int i = 0; i < moves && !board.stage->board->IsDecided(); ++i) {
        result.boardBefore = TextBoard::Text();
        const std::vector<Move> legal = LegalMoves();
        if (legal.empty()) { // The board will shuffle itself.
            // Waits for the shuffle to begin first, since a board that has not started it could
            // already pass as resting. This round uses up one of the moves but is not counted in
            // the result.
            TextBoard::StepUntil(
                [&] { return board.stage->board->IsEffectPlaying() || board.stage->board->IsDecided(); }, 5);
            if (!board.Rest(RestSeconds)) result.fault = "a dead board stays dead";
            if (!result.fault.empty()) return result;
            continue;
        }
        const Move move = legal[size_t(chance.Range(0, int(legal.size())))];
        TextBoard::StepUntil([&] { return board.stage->moves.canSwipe; }, 5);
        Chip* moved = AreaInfoManager::GetArea(move.cell)->chip;
        // A move without a side is a press on the slot. The cast to void gives both branches the
        // same type.
        move.side == Direction::Invalid
            ? void(board.stage->moves.OnPressSlot(AreaInfoManager::GetArea(move.cell)->slot))
            : board.stage->moves.TrySwapChip(moved, move.side);
        result.log += fmt::format("{} {} {}\n", move.cell.x, move.cell.y, EnumText(move.side));
        ++result.moves;
        // And another one, legal or not, while chips still fall.
        TextBoard::Step(chance.Range(5, 60));
        // Braces evaluate from left to right, so x is drawn before y and the seed gives the same
        // cell again.
        const Point2 other{chance.Range(0, AreaInfoManager::Width()), chance.Range(0, AreaInfoManager::Height())};
        if (Chip* chip = AreaInfoManager::GetChipAt(other.x, other.y))
            board.stage->moves.TrySwapChip(chip, FourSides[size_t(chance.Range(0, 4))]);
        const int frames = TextBoard::StepUntil([&] { return board.IsAtRest(); }, RestSeconds);
        // Counted from after the second swap; a timeout is left out of the list.
        if (frames >= 0) result.settleSeconds.push_back(frames / 60.0);
        result.log += TextBoard::Text();
        // The check runs only on a board that came to rest, and it fills in the fault itself. An
        // empty fault below therefore means that resting failed.
        if (!board.Rest(RestSeconds) || !check(fmt::format("move {}", i))) {
            if (result.fault.empty()) result.fault = "it does not come to rest: " + board.FindFault();
            return result;
        }
    }
    return result;
}
