// Random boards with everything that a map can hold, played at random: each move has to end.
#include "board/gimmicks/GimmickManager.h"
#include "board/HintManager.h"
#include "board/MatchManager.h"
#include "tests/board/TextBoard.h"

namespace {
struct Piece {
    char sign;
    std::vector<std::string> codes;
    int width = 1, height = 1;
    bool isOver = false; // on a cell that keeps its fruit
};

const std::vector<Piece> Pieces = {
    {'a', {"TubeRed"}},
    {'b', {"TubeBlue"}},
    {'s', {"Stone"}},
    {'r', {"DirectionRocket"}},
    {'p', {"BombPopcorn"}},
    {'w', {"Candle", "lv.2"}},
    {'k', {"Knot_P", "GID.1"}},
    {'n', {"Knot_Y", "GID.2"}},
    {'g', {"GroupNormal", "GID.3"}},
    {'m', {"GroupMine", "GID.4"}},
    {'1', {"OrderRemove", "SEQ.1"}},
    {'2', {"OrderRemove", "SEQ.2"}},
    {'q', {"Merge_Key"}},
    {'d', {"Merge_Door"}},
    {'N', {"MagnetN"}},
    {'S', {"MagnetS"}},
    {'M', {"MailBox"}},
    {'y', {"Oyster"}},
    {'u', {"NB", "TableID.BlockBrush"}},
    {'x', {"T", "boxID.BoxGift"}},
    {'j', {"NB", "TableID.BoxPierrot"}},
    {'J', {"GenBlue", "lv.3"}},
    {'F', {"Firework", "lv.2"}},
    {'e', {"DragonEgg", "lv.3", "Direction.Left"}},
    {'D', {"SmallDirection", "Direction.Bottom"}},
    {'z', {"Cake", "lv.3"}},
    {'Q', {"PotionRed"}},
    {'E', {"BlockDropBasic"}},
    {'A', {"RockyRock", "lv.2", "Scale.2"}, 2, 2},
    {'h', {"Biscuit_H", "lv.2"}, 2, 1},
    {'v', {"Biscuit_V", "lv.2"}, 1, 2},
    {'C', {"Champagne_R", "Width.2", "Height.1", "SEQ.1", "Unit.Blue", "lv.4"}, 2, 1},
    {'c', {"Champagne_U", "Width.1", "Height.2", "SEQ.2", "Unit.Red", "lv.4"}, 1, 2},
    {'I', {"BigBlock.C_[RED].2.C_[BLUE].2", "TableID.BigColor", "Width.2", "Height.2"}, 2, 2},
    {'W', {"BigBlock.C_[RED].3.C_[BLUE].3", "TableID.BigColorBomb", "Width.3", "Height.3"}, 3, 3},
    {'Z', {"BigBlock", "TableID.BigBasic", "lv.4", "Width.2", "Height.2"}, 2, 2},
    {'L', {"DuckBox", "lv.3", "Scale.2"}, 2, 2},
    {'i', {"BindIce"}, 1, 1, true},
    {'l', {"BindLeaf"}, 1, 1, true},
    {'f', {"F"}, 1, 1, true},
    {'o', {"DarkCloud"}, 1, 1, true},
    {'t', {"CB", "lv.2"}, 1, 1, true},
    {'T', {"HiddenCoverTile"}, 1, 1, true},
    {']', {"RMW", "Direction.Right"}, 1, 1, true},
    {'}', {"RMW2", "Direction.Bottom"}, 1, 1, true},
    {'~', {"PaintSlot"}, 1, 1, true},
    {'K', {"Curtain", "Width.2", "Height.2", "SEQ.1", "Unit.Yellow", "lv.5"}, 2, 2, true},
    {'-', {"SOFF"}},
};

struct RandomBoard {
    std::string text;
    TextBoardRules rules;

    RandomBoard(RandomGenerator& random, uint64_t seed, std::optional<size_t> only) {
        rules.seed = seed;
        rules.colours = random.Range(0, 2) ? "Red,Green,Blue,Yellow" : "Red,Green,Blue,Yellow,Purple";
        rules.version = random.Range(0, 2) ? StageMapVersion::Version1 : StageMapVersion::None;
        rules.missions = {{ChipElement::Red, 9999}, {ChipElement::CoverBlock, 999}};
        const int width = random.Range(5, 12), height = random.Range(5, 10);
        std::vector<std::string> words(size_t(width * height), ".");
        std::vector<bool> isTaken(words.size());
        for (int tries = random.Range(4, 20); tries > 0; --tries) {
            const Piece& piece = Pieces[only ? *only : size_t(random.Range(0, int(Pieces.size())))];
            rules.signs[piece.sign] = piece.codes;
            const int x = random.Range(0, width - piece.width + 1), y = random.Range(0, height - piece.height + 1);
            const auto cell = [&](int i, int k) { return size_t((y + k) * width + x + i); };
            bool isFree = true;
            for (int i = 0; i < piece.width; ++i)
                for (int k = 0; k < piece.height; ++k) isFree = isFree && !isTaken[cell(i, k)];
            const bool isSingle = std::find(piece.codes.begin(), piece.codes.end(), "SEQ.1") != piece.codes.end() ||
                                  std::find(piece.codes.begin(), piece.codes.end(), "SEQ.2") != piece.codes.end();
            const bool isNumbered = isSingle && piece.width * piece.height > 1;
            if (!isFree || (isNumbered && used.contains(piece.sign))) continue;
            used.insert(piece.sign);
            for (int i = 0; i < piece.width; ++i)
                for (int k = 0; k < piece.height; ++k) isTaken[cell(i, k)] = true;
            words[cell(0, 0)] += piece.sign;
        }
        for (size_t i = 0; i < words.size(); ++i) text += words[i] + (int(i + 1) % width == 0 ? "\n" : " ");
    }
    std::set<char> used;
};

void SwapAny(TextBoard& board, RandomGenerator& random) {
    const Point2 cell{random.Range(0, AreaInfoMgr::Width()), random.Range(0, AreaInfoMgr::Height())};
    if (TextBoard::Chip(cell.x, cell.y)) board.Swap(cell, FourSides[random.Range(0, 4)]);
}
}

// SOAK=FIRST,BOARDS,MOVES plays more of them.
TEST(GimmickSoak, EveryMoveEnds) {
    int first = 1, boards = 12, moves = 12;
    if (const char* given = std::getenv("SOAK")) std::sscanf(given, "%d,%d,%d", &first, &boards, &moves);
    for (int number = first; number < first + boards; ++number) {
        RandomGenerator random{uint64_t(number)};
        const auto only = number % 3 == 0 ? std::optional(size_t(number / 3) % Pieces.size()) : std::nullopt;
        const RandomBoard made(random, uint64_t(number), only);
        TextBoard board(made.text, made.rules);
        for (int move = 0; move < moves; ++move) {
            const std::string before = TextBoard::Text();
            const std::string where = fmt::format("board {}, move {}\n{}\n{}", number, move, made.text, before);
            if (board.stage->IsStageFinished) break;
            const auto legal = StageScene::GetMatchManager().FindMoves();
            if (!legal.empty() && random.Range(0, 8) > 0) {
                const HintInfo& one = legal[size_t(random.Range(0, int(legal.size())))];
                if (one.targetCell)
                    board.Swap(one.movingChip->cellPoint,
                               GameUtil::GetDirectionBetweenAreas(one.movingChip->GetCell(), one.targetCell));
                else
                    board.Tap(one.movingChip->cellPoint);
            } else {
                SwapAny(board, random);
            }
            if (random.Range(0, 6) == 0) board.stage->RequestGravityDirection(FourSides[random.Range(0, 4)]);
            if (random.Range(0, 3) == 0) { // another one while all still falls
                TextBoard::Step(random.Range(10, 60));
                SwapAny(board, random);
            }
            ASSERT_TRUE(board.Rest(30)) << where << "holds: " << board.stage->DescribeHolds() << '\n'
                                        << TextBoard::Text();
            ASSERT_EQ(board.FindFault(), "") << where;
        }
    }
}
