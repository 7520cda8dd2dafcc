// Stages for the book of pictures, whose fruit is no chance.
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/ScoreManager.h"
#include "board/SharedRandom.h"
#include "engine/base/Random.h"
#include "tables/IngameSpecialChipMatch.h"
#include "tables/Zone.h"
#include "tests/board/GimmickBoard.h"
#include "tools/robot/Board.h"
#include "tools/robot/Commands.h"
#include "util/AssetManager.h"

namespace {
using GimmickBoards::Piece;

// Refers to the piece without owning it, so the list of pieces must outlive its looks, as it does
// in MakeBoards.
struct Look {
    const Piece& piece;
    std::vector<std::string> codes;
};

// Each of its levels, then its other sides.
std::vector<Look> LooksOf(const Piece& piece) {
    constexpr int price = 12;
    const bool isPaidFor = piece.name == "Curtain" || piece.name.starts_with("Champagne");
    const bool isFilled = piece.codes.front().starts_with("BigBlock.");
    const bool holdsPieces = piece.name == "DuckBox" || piece.name.starts_with("Big");
    // What counts as the level depends on the piece: the price still to pay, the number of cells
    // for those that hold pieces, so 4 for one of 2 by 2, or the highest level known for the name.
    const int highest = isPaidFor     ? price
                        : holdsPieces ? piece.width * piece.height
                                      : GimmickBoards::HighestLevel(piece.name);
    std::vector<Look> looks;
    // Takes the codes by value, so that the level is added to a copy and the piece's own list
    // stays as it is.
    const auto add = [&](std::vector<std::string> codes, int level) {
        codes.push_back(fmt::format("lv.{}", level));
        looks.push_back({piece, std::move(codes)});
    };
    // With a highest level of 3 this adds lv.3, lv.2 and lv.1. Paid and filled pieces stop after
    // the highest, so a paid one has just lv.12 here.
    for (int level = highest; level > (isPaidFor || isFilled ? highest - 1 : 0); --level) add(piece.codes, level);
    for (size_t i = 0; i < piece.codes.size(); ++i)
        for (const Direction side : FourSides) {
            // Turns one direction at a time and leaves the others alone. The side that the piece
            // already has is passed over, since the loop above has shown it.
            auto codes = piece.codes;
            codes[i] = fmt::format("Direction.{}", EnumText(side));
            if (piece.codes[i].starts_with("Direction.") && codes != piece.codes) add(codes, highest);
        }
    return looks;
}

// Its fruit rests, and 2 5 right is a move. Things never take the last row.
class MadeBoard {
public:
    // No three alike stand in a line, so nothing goes off by itself. In the last row, RRGRRGR, the
    // move swaps the G at 2 with the R at 3, which puts R at 0, 1 and 2.
    std::vector<std::string> rows{"BYBYBYB", "RGPRGPR", "BYBYBYB", "RGPRGPR", "BYBYBYB", "RRGRRGR"};
    TextBoardRules rules{.missions = {}};

    // Takes the first free spot, row by row from the upper left. The comparison for y is strict
    // and keeps the last of the 6 rows free: a piece 2 high begins at row 3 at the latest. That
    // for x isn't, so a piece may reach the right edge.
    bool Place(const Look& look) { // False if there is no room left.
        for (int y = 0; y + look.piece.height < int(rows.size()); ++y)
            for (int x = 0; x + look.piece.width <= int(rows[0].size()); ++x) {
                const std::vector<Point2> cells = CellsOf(look.piece, x, y);
                const auto isTaken = [&](Point2 cell) { return taken_.contains(CellKey::MakeKey(cell)); };
                if (std::ranges::none_of(cells, isTaken)) return Put(look, cells), true;
            }
        return false;
    }

    // Changes nothing in this object: the map is built anew from the rows and rules. The fruit is
    // written with spaces between, "BYB" as "B Y B", a line for each row.
    void Enter(std::string_view stageAndMode) const {
        std::string text;
        for (const std::string& row : rows) text += fmt::format("{}\n", fmt::join(row, " "));
        const auto map = std::make_shared<StageMapData>(*TextBoard::MakeMap(text, rules));
        map->SetupData.GravityKind = "L,T";
        map->SetupData.StarScore1 = 1000, map->SetupData.StarScore2 = 3000, map->SetupData.StarScore3 = 5000;
        RobotBoard::Enter(stageAndMode, map);
        Do("until scene Ingame");
        Do("until rest");
        Run(90); // Until the board's frame has come, too.
        // The seed comes after the board has come to rest. Whatever was drawn on the way no longer
        // matters, and what falls from here on is the same in each run.
        RandomGenerator seeds{1};
        SharedRandom::BoardSource.Reseed(seeds);
    }

private:
    // Lists the cells row by row, so the first is the upper left one, on which Put sets the piece.
    // For a piece 3 by 2 at 1,0, the cell with i = 4 is 2,1.
    static std::vector<Point2> CellsOf(const Piece& piece, int x, int y) {
        std::vector<Point2> cells;
        for (int i = 0; i < piece.width * piece.height; ++i)
            cells.push_back({x + i % piece.width, y + i / piece.width});
        return cells;
    }
    // Marks the whole area as taken, but adds the piece once, at its first cell. Fruit gives way
    // to '.' unless the piece is a cover, which keeps the fruit under it. The number goes to the
    // thing added last, so it has to follow directly.
    void Put(const Look& look, const std::vector<Point2>& cells) {
        for (const Point2 cell : cells) {
            taken_.insert(CellKey::MakeKey(cell));
            if (!look.piece.isCover) rows[size_t(cell.y)][size_t(cell.x)] = '.';
            if (look.piece.name == "HiddenPicture")
                rules.things.push_back({CellKey::MakeKey(cell), {"HiddenCoverTile"}});
        }
        rules.things.push_back({CellKey::MakeKey(cells.front()), look.codes});
        if (look.piece.isNumbered) rules.things.back().data.push_back(fmt::format("SEQ.{}", ++numbers_));
    }

    // Kept apart from the rows, since a cover takes its cells without changing their letters.
    std::set<int64_t> taken_;
    int numbers_ = 0;
};

// Collects the distinct goals of the stages' maps in the order in which they first appear. Stages
// whose map can't be loaded or parsed are passed over, and so are goals without an item.
std::vector<ChipElement> AllGoals() {
    std::vector<ChipElement> goals;
    for (const auto& [id, stage] : Table::IngameStage.GetRows()) {
        const auto text = AssetManager::LoadStageMap(id);
        const auto map = text ? StageMapData::Parse(id, text->Text()) : nullptr;
        if (!map) continue;
        for (const MapMissionInfo& goal : map->SetupData.MissionInfos)
            if (!goal.itemID.empty() && !std::ranges::count(goals, goal.missionElement))
                goals.push_back(goal.missionElement);
    }
    return goals;
}

// New things and goals come behind the others, so that they change none of their pages.
std::vector<MadeBoard> MakeBoards() {
    // Starts with one empty board, because the loop below looks at the last one from the
    // beginning.
    std::vector<MadeBoard> boards(1);
    std::vector<Piece> pieces = GimmickBoards::AllPieces();
    const auto goesToAnother = [](const Piece& piece) { return piece.name == "MagnetS" || piece.name == "Merge_Key"; };
    std::ranges::stable_partition(pieces, std::not_fn(goesToAnother)); // On the same board they would be gone.
    // Tries just the last board, so gaps in earlier ones stay. A look must fit on an empty board,
    // at most 7 wide and 5 high, as the second attempt isn't checked.
    for (const Piece& piece : pieces)
        for (const Look& look : LooksOf(piece))
            if (!boards.back().Place(look)) boards.emplace_back().Place(look);
    const std::vector<ChipElement> goals = AllGoals();
    // Fills the slots of one board after the other. The board's index grows by one at most, so a
    // single new board is enough when it reaches the end. The amounts differ by goal: the first
    // asks for 10, the tenth for 19.
    for (size_t i = 0; i < goals.size(); ++i) {
        const size_t board = i / BoardConstants::MissionSlotCount;
        if (board == boards.size()) boards.emplace_back();
        boards[board].rules.missions.emplace_back(goals[i], 10 + int(i));
    }
    // They stand side by side in the top row of the first board, at x 2 and 3.
    for (int x = 2; const char* look : {"Good", "Bad"}) // Spouts, from which things come.
        boards.front().rules.supplies.push_back(
            {.id = CellKey::MakeKey(x++, 0), .l = true, .u = true, .view = look, .rand = "AnyBasic:1:1"});
    return boards;
}

// A stage and its mode for each backdrop.
std::vector<std::string> AllBackdrops() {
    std::vector<std::string> stages;
    for (const auto& [id, zone] : Table::Zone.GetRows())
        for (const char* mode : {"Normal", "Night"}) stages.push_back(fmt::format("{} {}", zone.StartStage, mode));
    // Takes the first stage of each difficulty, and names no mode for it. The table must have one
    // of both, since the result of the search is used unchecked.
    const auto& rows = Table::IngameStage.GetRows();
    for (const StageDifficulty difficulty : {StageDifficulty::Hard, StageDifficulty::VeryHard})
        stages.push_back(std::to_string(
            std::ranges::find(rows, difficulty, [](const auto& row) { return row.second.Difficult; })->first));
    for (const char* mode : {"League", "Tower", "Occupy"}) stages.push_back(fmt::format("1 {}", mode));
    return stages;
}

// Hits all at once, except for fruit and special chips. False if there is nothing else.
bool HitThings() {
    Board& board = *Board::GetInstance();
    bool isAnyHit = false;
    for (const auto& cell : AreaInfoManager::AllCells()) {
        Chip* chip = cell->chip;
        // Fruit that something binds doesn't count as fruit here, so it is hit as well.
        const bool isFruit = chip && chip->record->Type == IngameObjectType::Normal && !chip->HasBind();
        const bool isHit = chip && !isFruit && !ChipTypeRule::IsSpecialChip(chip->record->Element);
        isAnyHit |= isHit || cell->HasSlotCover() || cell->HasCoverLayer();
        if (isHit)
            Board::GetChipEventQueue().ApplyDamage(
                chip, {.cause = DamageType::Magic, .hitId = board.NextDamageNo(), .at = cell->point});
        if (cell->HasSlotCover()) GimmickManager::GetCoverBlockHandler().Damage(cell.get(), 1, true);
        if (cell->HasCoverLayer()) GimmickManager::GetCoverLayerHandler().Damage(cell.get());
    }
    // Barriers break too, but don't count for the result: a board with nothing else to hit still
    // gives false.
    GimmickManager::GetBarrierHandler().BreakAllWalls(1.f / 60);
    board.RestartBoardLoop();
    return isAnyHit;
}

// The made board without any pieces, so its known move is there in whichever stage and mode the
// words name.
const Command calm("calm", [](std::string_view stageAndMode) {
    MadeBoard board;
    board.rules.missions = {{ChipElement::Red, 6}};
    board.Enter(stageAndMode);
});

const Command things("things", [](std::string_view) {
    constexpr int splintersFly = 12; // Frames.
    Do("cleared 60 3");
    ChooseFriends();
    const auto backdrops = AllBackdrops();
    // The number grows between the two uses: the first board takes backdrop 0 and becomes page 01.
    // If there are more boards than backdrops, these begin again.
    for (int number = 0; const MadeBoard& board : MakeBoards()) {
        board.Enter(backdrops[size_t(number) % backdrops.size()]);
        Do(fmt::format("page {:02}", ++number));
        // A board of mere fruit has no second page, as it would look like the first.
        if (!HitThings()) continue;
        Run(splintersFly);
        Do(fmt::format("page {:02}-hit", number));
    }
});

const Command effects("effects", [](std::string_view) {
    constexpr int x = 2, y = 3;
    Do("cleared 60 3");
    for (const auto& [id, row] : Table::IngameSpecialChipMatch.GetRows()) {
        if (!ChipTypeRule::IsSpecialChip(row.Element1)) continue; // Large blocks go off, too.
        const bool isAlone = row.Element2 == ChipElement::Invalid;
        // In pairs both rockets do the same.
        if (!isAlone && std::ranges::count(std::array{row.Element1, row.Element2}, ChipElement::Horizontal)) continue;
        // A new board for each row, so that one effect leaves nothing behind for the next.
        MadeBoard board;
        // The board has 42 cells, so a single effect can't reach 99 and finish the stage before
        // the picture.
        board.rules.missions = {{ChipElement::Purple, 99}};
        // The rows are indexed by y first. A second chip goes directly to the right of the first,
        // where the swipe brings the two together; a single one is swapped with fruit instead.
        board.rows[y][x] = TextBoardParts::SignOf(row.Element1);
        if (!isAlone) board.rows[y][x + 1] = TextBoardParts::SignOf(row.Element2);
        board.Enter("1 Tower");
        Do(fmt::format("swipe {} {} right", x, y));
        // The first points tell that the merged pair has struck. The 9 frames are counted from
        // there, while the 12 of a single chip count from the swipe.
        if (!isAlone) // They merge first.
            RunUntil([] { return Board::GetScoreManager().GetScore() > 0; }, "a hit");
        Run(isAlone ? 12 : 9);
        Do(fmt::format("page {}{}", EnumText(row.Element1), isAlone ? "" : fmt::format("-{}", EnumText(row.Element2))));
    }
});
}
