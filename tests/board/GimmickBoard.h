// Random boards with everything that a stage's map can hold, random moves on them, and what has to be true after each.
#pragma once
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/moves/MatchManager.h"
#include "board/StageMissionManager.h"
#include "engine/base/Log.h"
#include "rules/goods/BoosterSlots.h"
#include "tables/IngameBalance.h"
#include "tests/board/TextBoard.h"
#include "util/ChipElement.h"

namespace GimmickBoards {
// One kind of thing for a map. Its codes make a single entry at its top left cell; width and
// height tell Maker which cells it covers. The name also serves to find its levels and to make a
// goal of it.
struct Piece {
    std::string name;               // The name of its element.
    std::vector<std::string> codes; // Codes of its map entry, without level and number.
    int width = 1, height = 1;
    bool isCover = false;    // Lies over or under the other things of its cell.
    bool isNumbered = false; // Each has a number of its own.
};

// All that maps may name, each once or with each of its sides.
inline const std::vector<Piece>& AllPieces() {
    // Built on the first call and kept. The lambda loads the tables itself, because the search for
    // the remaining elements below needs their rows.
    static const std::vector<Piece> all = [] {
        std::vector<Piece> pieces = {
            {"SmallDirection", {"SmallDirection", "Direction.Bottom"}},
            {"DragonEgg", {"DragonEgg", "Direction.Left"}},
            {"GroupNormal", {"GroupNormal", "GID.1"}},
            {"GroupMine", {"GroupMine", "GID.2"}},
            {"GroupMine_Empty", {"GroupMine_Empty", "GID.2"}},
            {"Knot_P", {"Knot_P", "GID.3"}},
            {"Knot_Y", {"Knot_Y", "GID.4"}},
            {"OrderRemove", {"OrderRemove", "SEQ.1"}},
            {"OrderRemove", {"OrderRemove", "SEQ.2"}},
            {"BoxGift", {"T", "boxID.BoxGift"}},
            {"BoxGift", {"T", "boxID.BoxGift", "Units.Stone/TubeRed/MagnetN"}},
            {"Biscuit_H", {"Biscuit_H"}, 2, 1},
            {"Biscuit_V", {"Biscuit_V"}, 1, 2},
            {"RockyRock", {"RockyRock", "Scale.2"}, 2, 2},
            {"RockyRock", {"RockyRock", "Scale.3"}, 3, 3},
            {"DuckBox", {"DuckBox", "Scale.2"}, 2, 2},
            {"BigBasic", {"BigBlock", "TableID.BigBasic", "Width.2", "Height.2"}, 2, 2},
            {"BigColor", {"BigBlock.C_[RED].2.C_[BLUE].2", "TableID.BigColor", "Width.2", "Height.2"}, 2, 2},
            {"BigColorBomb", {"BigBlock.C_[RED].3.C_[BLUE].3", "TableID.BigColorBomb", "Width.3", "Height.3"}, 3, 3},
            {"BigDirection", {"BigBlock", "TableID.BigDirection", "Width.2", "Height.2", "Direction.Bottom"}, 2, 2},
            {"Champagne_L", {"Champagne_L", "Width.2", "Height.1", "Unit.Blue"}, 2, 1, false, true},
            {"Champagne_R", {"Champagne_R", "Width.2", "Height.1", "Unit.Red"}, 2, 1, false, true},
            {"Champagne_U", {"Champagne_U", "Width.1", "Height.2", "Unit.Green"}, 1, 2, false, true},
            {"Champagne_D", {"Champagne_D", "Width.1", "Height.2", "Unit.BlockBasic"}, 1, 2, false, true},
            {"Curtain", {"Curtain", "Width.3", "Height.2", "Unit.Yellow"}, 3, 2, true, true},
            {"Curtain", {"Curtain", "Width.1", "Height.3", "Unit.Stone"}, 1, 3, true, true},
            {"HiddenPicture", {"HiddenPicture", "Width.2", "Height.2"}, 2, 2, true, true},
            {"Fog", {"F"}, 1, 1, true},
            {"CoverBlock", {"CB"}, 1, 1, true},
            {"BlockBrush", {"PaintSlot"}, 1, 1, true},
            {"WallWoodV", {"RMW", "Direction.Right"}, 1, 1, true},
            {"WallWoodH", {"RMW", "Direction.Bottom"}, 1, 1, true},
            {"WallIronV", {"RMW2", "Direction.Left"}, 1, 1, true},
            {"WallIronH", {"RMW2", "Direction.Top"}, 1, 1, true},
            {"Empty", {"SOFF"}},
            {"Empty", {"Wall"}},
            {"Empty", {"Wall2"}},
            {"Empty", {"C_[EMPTY]"}}};
        for (const std::string name : {"BindIce", "BindLeaf", "DarkCloud", "HiddenCoverTile"})
            pieces.push_back({name, {name}, 1, 1, true});
        // These are placed by the code NB with the name of their row, not by the name alone.
        for (const std::string name : {"BlockCommon", "ShieldBlock", "BoxPierrot", "BlockBrush", "Duck"})
            pieces.push_back({name, {"NB", "TableID." + name}});
        // All others are named by their element alone.
        TextBoard::LoadContent();
        for (int element = 0; element < int(ChipElement::Max); ++element) {
            const std::string name = EnumText(ChipElement(element));
            // An element without a row gives null and is passed over.
            const auto* row = Table::IngameObject.TryGetIngameObjectByNameId(name);
            const bool isPlaced = row && row->ContainerPrefab == "ChipContainer" &&
                                  row->Type != IngameObjectType::Normal && name != "FireworkRocket";
            // Names that are listed above are skipped, so that things which need more codes, such
            // as a side or a size, don't come a second time without them.
            if (isPlaced && !std::ranges::count(pieces, name, &Piece::name)) pieces.push_back({name, {name}});
        }
        return pieces;
    }();
    return all;
}

// Looks for rows named name_2, name_3 and so on, and stops at the first that is missing. With
// name_2 and name_3 but no name_4 the result is 3; without name_2 it is 1.
inline int HighestLevel(const std::string& name) {
    int level = 1;
    while (Table::IngameObject.TryGetIngameObjectByNameId(fmt::format("{}_{}", name, level + 1))) ++level;
    return level;
}

// Collects the entries of a map and remembers which cells are taken. It draws from the caller's
// generator, which has to outlive it and moves on with every thing placed.
class Maker {
public:
    Maker(RandomGenerator& random, int width, int height) : random_(random), width_(width), height_(height) {}

    // False if there is no room for it there.
    bool Place(const Piece& piece, int x, int y) {
        // Just the right and the lower edge are checked, so x and y must not be negative.
        if (x + piece.width > width_ || y + piece.height > height_) return false;
        std::vector<Point2> cells;
        for (int i = 0; i < piece.width; ++i)
            for (int k = 0; k < piece.height; ++k) cells.push_back({x + i, y + k});
        // Objects don't share a cell, nor do curtains or pictures.
        std::set<int64_t>& taken = taken_[piece.isCover ? piece.isNumbered ? piece.name : "cover" : "object"];
        // Three kinds of layer: objects share one, numbered covers have one for each name, and
        // plain covers are not checked at all. Ice may thus lie on a stone or on other ice, and a
        // curtain over a stone, but two curtains can't overlap.
        const bool isFree = (piece.isCover && !piece.isNumbered) ||
                            std::ranges::none_of(cells, [&](Point2 p) { return taken.contains(CellKey::MakeKey(p)); });
        if (!isFree) return false;
        // Cells are marked after the check has passed, so a refused piece leaves no trace.
        for (const Point2 p : cells) {
            taken.insert(CellKey::MakeKey(p));
            // A picture lies under tiles that hide it, so one of 2 by 2 brings four further
            // entries.
            if (piece.name == "HiddenPicture") things.push_back({CellKey::MakeKey(p), {"HiddenCoverTile"}});
        }
        MapData entry{CellKey::MakeKey(x, y), piece.codes};
        const bool isPaidFor = piece.name.starts_with("Champagne") || piece.name == "Curtain";
        // Range leaves out its upper bound: levels go from 1 to 8 for bottles and curtains, and
        // for the rest from 1 to their highest row, but not above 9.
        entry.data.push_back(
            fmt::format("lv.{}", random_.Range(1, 1 + (isPaidFor ? 8 : std::min(HighestLevel(piece.name), 9)))));
        // Five letters are enough to tell the families apart: the four kinds of Champagne count
        // together as Champ, while curtains and pictures have counts of their own. Numbers begin
        // at 1.
        if (piece.isNumbered) entry.data.push_back(fmt::format("SEQ.{}", ++numbers_[piece.name.substr(0, 5)]));
        things.push_back(std::move(entry));
        return true;
    }

    std::vector<MapData> things;

private:
    RandomGenerator& random_;
    int width_, height_;
    std::map<std::string, std::set<int64_t>> taken_;
    std::map<std::string, int> numbers_;
};

// A text with one dot for each cell and a line for each row. The things of the map are laid over
// it later.
inline std::string Fruits(int width, int height) {
    std::string text;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) text += ". ";
        text += '\n';
    }
    return text;
}

// The readable form of a map for the message of a failed board.
inline std::string Describe(const TextBoardRules& rules) {
    std::string text = fmt::format("gravity {}, version {}\n", EnumText(rules.gravity), int(rules.version));
    for (const MapData& thing : rules.things)
        text +=
            fmt::format("({}, {}) {}\n", CellKey::GetX(thing.id), CellKey::GetY(thing.id), fmt::join(thing.data, " "));
    for (const MapSupplyData& supply : rules.supplies)
        text += fmt::format("({}, {}) gives {} then {}\n", CellKey::GetX(supply.id), CellKey::GetY(supply.id),
                            supply.seq, supply.rand);
    return text;
}

// A piece by its number, alone; then all mixed.
inline TextBoardRules MakeRandom(RandomGenerator& random, int number, std::string& text) {
    const auto& pieces = AllPieces();
    // Numbers begin at 1, and the first goes with pieces[0]. Those beyond the end of the list get
    // a null here, which means a mix.
    const Piece* only = number <= int(pieces.size()) ? &pieces[size_t(number - 1)] : nullptr;
    const auto anyPiece = [&]() -> const Piece& { return pieces[size_t(random.Range(0, int(pieces.size())))]; };
    // Widths are 6 to 11 and heights 6 to 9. Every draw moves the same generator on, so a draw
    // added or moved here changes what each number stands for from that point.
    const int width = random.Range(6, 12), height = random.Range(6, 10);
    TextBoardRules rules;
    rules.seed = uint64_t(number);
    rules.colours = random.Range(0, 2) ? "Red,Green,Blue,Yellow" : "Red,Green,Blue,Yellow,Purple";
    rules.version = random.Range(0, 2) ? StageMapVersion::Version1 : StageMapVersion::None;
    rules.gravity = random.Range(0, 10) < 6 ? Direction::Bottom : FourSides[size_t(random.Range(0, 4))];
    // Goals far too high for a short play, so that the stage isn't won before the moves are done.
    rules.missions = {{ChipElement::Red, 9999}, {ChipElement::CoverBlock, 99}};
    Maker maker(random, width, height);
    // These are tries, not things: a piece that finds no room is dropped, and the board has fewer.
    for (int tries = random.Range(4, only ? 16 : 40); tries > 0; --tries)
        maker.Place(only ? *only : anyPiece(), random.Range(0, width), random.Range(0, height));
    rules.things = std::move(maker.things);
    for (int goal = 0; goal < 2; ++goal) // Short goals: their ends close and open things.
        if (const auto element = ParseEnum<ChipElement>((only ? *only : anyPiece()).name);
            element && *element != ChipElement::Empty)
            rules.missions.emplace_back(*element, random.Range(1, 6));
    for (int count = random.Range(0, 3); count > 0; --count) {
        const Piece& first = anyPiece();
        // A supply names its chip by the element alone, so it can't bring anything that is larger
        // than a cell, lies over others or needs further codes.
        const bool isSingle = first.width == 1 && first.height == 1 && !first.isCover && first.codes.size() == 1;
        const bool isAcross = rules.gravity == Direction::Left || rules.gravity == Direction::Right;
        // New chips enter at the edge opposite to the pull. With gravity to the left on 8 columns
        // that is x = 7; with gravity to the top it is the last row.
        const int x = isAcross ? (rules.gravity == Direction::Left ? width - 1 : 0) : random.Range(0, width);
        const int y = isAcross ? random.Range(0, height) : (rules.gravity == Direction::Top ? height - 1 : 0);
        const int64_t id = CellKey::MakeKey(x, y);
        // A cell can have one supply. A draw that doesn't fit is skipped and not repeated, so
        // there may be fewer than were drawn.
        if (!isSingle || first.name == "Empty" || std::ranges::count(rules.supplies, id, &MapSupplyData::id)) continue;
        // The thing comes once for certain; after that its weight is 1 against 9 for plain fruit,
        // about one chip in ten.
        rules.supplies.push_back(
            {id, true, true, true, true, "Good", first.name + ":1", fmt::format("{}:1:1,AnyBasic:1:9", first.name)});
    }
    if (random.Range(0, 2)) { // It may be won, or lost.
        // Replaces the goals from above, the short ones too. Twenty reds within eight turns can go
        // either way.
        rules.missions = {{ChipElement::Red, 20}};
        rules.turns = 8;
    }
    text = Fruits(width, height);
    return rules;
}

// 11 x 9 cells with one of every family; fruit stands between them.
inline TextBoardRules MakeFullest(std::string& text) {
    constexpr int width = 11, height = 9;
    // Cuts the name off where a colour begins: TubeRed gives Tube, and so do its siblings. A name
    // without a colour is a family of its own.
    const auto familyOf = [](std::string name) {
        for (const std::string_view colour : {"Red", "Green", "Blue", "Yellow", "Purple", "Pink"})
            if (const size_t at = name.find(colour); at != std::string::npos) return name.substr(0, at);
        return name;
    };
    // A fixed seed, so the board is the same on each call.
    RandomGenerator random{1};
    Maker maker(random, width, height);
    std::set<std::string> families;
    std::vector<Piece> pieces = AllPieces();
    // The largest go first, while there is still unbroken room for them. The sort is stable and
    // keeps the order of the list among equal sizes, which keeps the board the same.
    std::ranges::stable_sort(pieces, std::greater(), [](const Piece& piece) { return piece.width * piece.height; });
    for (const Piece& piece : pieces) {
        // The family is noted for objects alone: covers skip the insert and are all tried, as they
        // take no room from the objects.
        if (piece.name == "Empty" || (!piece.isCover && !families.insert(familyOf(piece.name)).second)) continue;
        // Covers begin at a random cell and so spread over the board; objects fill it up from the
        // last cell.
        const int first = piece.isCover ? random.Range(0, width * height) : 0;
        for (int i = 0; i < width * height; ++i) {
            // With first 0 the search begins at cell 98, which is (10, 8), and goes back to 0. A
            // piece two cells wide is refused at x = 10 and tried again one cell to the left.
            const int cell = width * height - 1 - (first + i) % (width * height); // From below.
            if (maker.Place(piece, cell % width, cell / width)) break;
        }
    }
    TextBoardRules rules;
    rules.things = std::move(maker.things);
    rules.missions = {{ChipElement::BlockBasic, 99},
                      {ChipElement::MagnetN, 99},
                      {ChipElement::Merge_Door, 99},
                      {ChipElement::BlockBrush, 99}};
    text = Fruits(width, height);
    return rules;
}

// Beside the faults of any board.
inline std::string FindFault(const TextBoard& board) {
    if (std::string fault = board.FindFault(); !fault.empty()) return fault;
    const auto check = [](const auto& units, std::string_view what) {
        // Each unit keeps what it still needs and what it shows. Once nothing moves the two have
        // to agree.
        for (const auto& [id, unit] : units)
            if (unit->remaining != unit->displayed)
                return fmt::format("{} {} waits for {} more and shows {}", what, id, unit->remaining, unit->displayed);
        return std::string();
    };
    if (std::string fault = check(GimmickManager::GetCurtainHandler().units, "curtain"); !fault.empty()) return fault;
    // A bottle that is still listed must have its chip.
    for (const auto& [id, unit] : GimmickManager::GetChampagneHandler().units)
        if (!unit->chip) return fmt::format("bottle {} has gone without a shot", id);
    return check(GimmickManager::GetChampagneHandler().units, "bottle");
}

// Two special chips side by side, somewhere among the fruit.
inline void PutPair(TextBoard& board, RandomGenerator& random) {
    constexpr ChipElement specials[] = {ChipElement::Vertical, ChipElement::Horizontal, ChipElement::BigBomb,
                                        ChipElement::SmallBomb, ChipElement::Prism};
    // The column stops one short of the last, so that the cell to its right exists.
    const Point2 cell{random.Range(0, AreaInfoManager::Width() - 1), random.Range(0, AreaInfoManager::Height())};
    const auto isFruit = [](Point2 p) {
        const AreaInfo* area = AreaInfoManager::GetArea(p);
        return area->chip && area->chip->record->Type == IngameObjectType::Normal && !area->chip->HasBind() &&
               !area->curtain && !area->HasCoverLayer();
    };
    const Point2 beside{cell.x + 1, cell.y};
    // Both cells need a plain chip without ice, curtain or cover. Otherwise nothing is done, and
    // this move is left out.
    if (!isFruit(cell) || !isFruit(beside)) return;
    for (const Point2 p : {cell, beside}) board.Put(p.x, p.y, specials[size_t(random.Range(0, 5))]);
    board.Swap(cell, Direction::Right);
}

inline void UseTool(TextBoard& board, RandomGenerator& random) {
    const std::vector<int>& tools = Boosters::GetIngameIds();
    IngameItemSlot* tool = Boosters::GetSlot(tools[size_t(random.Range(0, int(tools.size())))]);
    // Sets the tool free whatever its state was, so that it can be chosen on any board.
    tool->state = IngameItemSlotState::Free;
    board.stage->SelectBooster(tool);
    // Tries up to 20 random cells. A cell that the tool can't be used on leaves it Free; any other
    // state means that it has been taken.
    for (int tries = 20; tries > 0 && tool->state == IngameItemSlotState::Free; --tries)
        board.stage->OnUseBoosterOnCell(AreaInfoManager::GetArea(random.Range(0, AreaInfoManager::Width()),
                                                                 random.Range(0, AreaInfoManager::Height())));
    // Ends the choice in case no cell would do, so that the next swap isn't taken for the use of a
    // tool.
    board.stage->CancelBooster();
}

// Out of ten moves about one is a pair, one a tool and one a blind swap; the rest are legal moves.
// If there are no legal ones, their share goes to blind swaps too.
inline void MakeMove(TextBoard& board, RandomGenerator& random) {
    const auto swapAny = [&] {
        const Point2 cell{random.Range(0, AreaInfoManager::Width()), random.Range(0, AreaInfoManager::Height())};
        if (TextBoard::ChipAt(cell.x, cell.y)) board.Swap(cell, FourSides[size_t(random.Range(0, 4))]);
    };
    const auto legal = Board::GetMatchManager().FindMoves();
    const int kind = random.Range(0, 10);
    if (kind == 0) {
        PutPair(board, random);
    } else if (kind == 1) {
        UseTool(board, random);
    } else if (kind == 2 || legal.empty()) {
        swapAny();
    } else {
        const HintInfo& one = legal[size_t(random.Range(0, int(legal.size())))];
        const Point2 cell = one.movingChip->cellPoint;
        // A hint without a target cell is for a chip that works by a tap.
        if (one.targetCell)
            board.Swap(cell, Directions::FromTo(cell, one.targetCell->point));
        else
            board.Tap(cell);
    }
    // Now and then gravity is asked to turn while the move is still going on.
    if (random.Range(0, 6) == 0) board.stage->gravity.Request(FourSides[size_t(random.Range(0, 4))]);
    if (random.Range(0, 3) == 0) { // Another move while all still falls.
        TextBoard::Step(random.Range(10, 60));
        swapAny();
    }
}

struct Played {
    std::string fault;           // With the board before the move. Empty if all went well.
    std::vector<double> seconds; // Seconds until the board rested, for each move.
};

// As a player does who has lost. False if the play doesn't go on.
inline bool BuyTurns(TextBoard& board, RandomGenerator& random) {
    TextBoard::Step(95); // Until they are offered.
    board.stage->ContinueWithPurchase(Table::IngameTurnPurchase.TryGetIngameTurnPurchaseByIndex(random.Range(1, 4)), 1);
    // Three things must hold: the loss is taken back within ten seconds, the board comes to rest,
    // and the player can move again. Being decided anew is fine as well.
    return TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10) >= 0 && board.Rest() &&
           (board.stage->moves.canSwipe || board.stage->board->IsDecided());
}

// Plays one board and stops at its first fault. One generator, seeded with the number, makes both
// the map and the moves, so the number is enough to repeat a play.
inline Played PlayMoves(int number, int moves) {
    Played played;
    RandomGenerator random{uint64_t(number)};
    std::string text;
    const TextBoardRules rules = MakeRandom(random, number, text);
    TextBoard board(text, rules);
    std::string before = text;
    const auto fail = [&](int move, const std::string& what) {
        played.fault = fmt::format("board {}, move {}: {}\n--- before it\n{}--- the map\n{}", number, move, what,
                                   before, Describe(rules));
        return played;
    };
    const auto goals = [] {
        std::vector<int> left;
        for (const MissionInfo& mission : StageMissionManager::GetMissions())
            if (mission.element != ChipElement::CoverBlock) left.push_back(mission.remaining); // Stones lay new beds.
        return left;
    };
    if (const std::string fault = FindFault(board); !fault.empty()) return fail(0, fault);
    std::vector<int> left = goals();
    for (int move = 1; move <= moves; ++move) {
        const bool isDecided = board.stage->board->IsDecided();
        // A win ends the play here; a loss is followed by bought turns, and the moves go on.
        if (isDecided && StageMissionManager::AreAllMissionsComplete()) break;
        if (isDecided && !BuyTurns(board, random)) return fail(move, "doesn't go on with bought turns");
        before = TextBoard::Text();
        MakeMove(board, random);
        // A negative count means that the board was still busy after thirty seconds, and the
        // message then says what holds it.
        const int frames = TextBoard::StepUntil([&] { return board.IsAtRest(); }, 30);
        if (frames < 0 || !board.Rest(30)) return fail(move, "never rests: " + board.stage->board->DescribeHolds());
        played.seconds.push_back(frames / 60.0);
        if (const std::string fault = FindFault(board); !fault.empty()) return fail(move, fault);
        const std::vector<int> now = goals();
        // Compares goal by goal: each may stay or fall, and their number must stay the same. From
        // 5 and 2 to 4 and 2 is fine, from 5 and 2 to 4 and 3 is a fault.
        if (!std::ranges::equal(now, left, std::less_equal())) return fail(move, "a goal moved away");
        left = now;
    }
    if (board.stage->board->IsDecided()) {
        // A decided stage has to leave for another scene by itself within a minute.
        if (TextBoard::StepUntil(&SceneLoadingManager::IsChangingScene, 60) < 0) return fail(moves, "never ends");
        return played;
    }
    MakeMove(board, random); // The stage is left in the middle of it.
    // Waits for less than two seconds. Whether the scene changes by then doesn't matter: the board
    // is torn down with chips still on their way.
    TextBoard::StepUntil(&SceneLoadingManager::IsChangingScene, random.Range(0, 120) / 60.f);
    return played;
}

inline Played Play(int number, int moves) {
    TextBoard::LoadContent(); // The rows tell which levels there are.
    std::string logged;
    // Collects every line above the level Info. The sink writes into a local, so the former one
    // must be back before this method returns.
    const Log::Sink before = Log::Redirect([&](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) logged += fmt::format("board {} has logged: {}\n", number, line);
    });
    Played played = PlayMoves(number, moves);
    Log::Redirect(before);
    // Warnings and errors count as faults even if the moves went well. The board was torn down
    // inside PlayMoves, so what it logged at its end is included.
    played.fault += logged;
    return played;
}
}
