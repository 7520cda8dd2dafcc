// A stage without a screen: made from a text, stepped by hand, read back as a text.
//
//     TextBoard board(R"(R G B
//                        G V Ri2)");       // A word for each cell.
//     board.Swap({1, 1}, Direction::Top);
//     EXPECT_TRUE(board.Rest());
//
// The signs are those of the stages' maps: . any fruit, R G B Y P, - no cell, o empty, # crate, i ice, l leaves, f fog,
// c cloud, t bed, ~ lawn, ] fence to the right, _ below; special chips are V H (lines), K (kite), X (bomb) and O
// (prism). A digit is the level. Others are given with the codes of their map entry.
#pragma once
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/special/SpecialChipManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Random.h"
#include "engine/content/Content.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include "tables/IngameStage.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/ChipElement.h"
#include "util/PoolManager.h"
#include <filesystem>
#include <sstream>
#include <unistd.h>

// Rests without matches. It has a move, or it would be shuffled.
constexpr std::string_view CalmBoard = "R G R G R G R\n"
                                       "B Y B Y B Y B\n"
                                       "R G R G R G R\n"
                                       "B Y B Y B Y B\n"
                                       "R G R G R G R\n"
                                       "B B Y B Y B Y\n";

namespace TextBoardParts {
constexpr int TestStage = 8'000'001;
}

// What a board needs besides its text. The defaults give a calm stage that a test can play without
// its ending by accident.
struct TextBoardRules {
    // Purple is not among the default colours, so this goal isn't met by the fruits that fall in.
    // MakeMap fills the map's mission slots by index, and there are four of them.
    std::vector<std::pair<ChipElement, int>> missions{{ChipElement::Purple, 999}};
    // Looked up before the built-in signs, so an entry can also give one of those another meaning.
    // Text doesn't know them: it writes what has no built-in sign as a question mark.
    std::map<char, std::vector<std::string>> signs; // {'S', {"Stone", "lv.2"}}.
    std::vector<MapData> things;                    // Further entries of the map.
    std::vector<MapSupplyData> supplies;
    std::string colours = "Red,Green,Blue,Yellow";
    Direction gravity = Direction::Bottom;
    StageMapVersion version = StageMapVersion::Version1;
    // Goes into the map's MapMove. A stage whose table row has its own TurnCount plays with that
    // instead.
    int turns = 1000;
    // Set before prepare runs and before the stage is made, so the fruits that fill the board
    // follow from it too.
    uint64_t seed = 1;
    IngameType mode = IngameType::Normal;
    int stage = TextBoardParts::TestStage; // The board replaces the one of this stage.
    // Runs with the database open, the saved data loaded and the seed set, but before the stage is
    // entered. Random numbers it draws change the ones the board gets afterwards.
    std::function<void()> prepare;         // Prepares the player before the play begins.
};

// The constructor plays the game's own loading up to the first move, the methods then act on the
// real scene, and the destructor takes it all down. Areas, stage and player data are static, so
// only one board may live at a time. Time passes only in Step and what calls it: after Swap or Tap
// the board has not moved until a test steps it or calls Rest.
class TextBoard {
public:
    explicit TextBoard(std::string_view text, TextBoardRules rules = {});
    ~TextBoard();

    static void Step(int frames = 1);
    static int StepUntil(const std::function<bool()>& reached, float seconds); // Returns the frames, or -1.
    bool Rest(float seconds = 30) const; // Waits for the next move. False if it never comes.
    bool IsAtRest() const;

    bool Swap(Point2 cell, Direction side); // False if the swap is refused.
    bool Tap(Point2 cell);
    // Reads through the pointer without a check, so the cell has to be on the board.
    static AreaInfo& At(int x, int y) { return *AreaInfoManager::GetArea(x, y); }
    static Chip* ChipAt(int x, int y) { return At(x, y).chip; }
    Chip* Put(int x, int y, ChipElement element); // Replaces the chip that is there.
    static std::string Text();                    // The board as it would be written, without things that have no sign.
    std::string FindFault() const;                // For a board at rest. Empty if nothing was left behind.

    static void LoadContent(); // The first board does it by itself.
    static std::shared_ptr<const StageMapData> MakeMap(std::string_view text, const TextBoardRules& rules);

    // Found by the constructor in the scene it makes, and destroyed by the destructor. Tests only
    // borrow it.
    StageScene* stage = nullptr;
};

namespace TextBoardParts {
// The words of one sign go into one map entry. The first is the thing itself, which SignOf
// compares with an element's name, and the others only describe it, such as the side of a fence.
inline const std::map<char, std::vector<std::string>> Signs = {{'R', {"Red"}},
                                                               {'G', {"Green"}},
                                                               {'B', {"Blue"}},
                                                               {'Y', {"Yellow"}},
                                                               {'P', {"Purple"}},
                                                               {'V', {"Vertical"}},
                                                               {'H', {"Horizontal"}},
                                                               {'K', {"SmallBomb"}},
                                                               {'X', {"BigBomb"}},
                                                               {'O', {"Prism"}},
                                                               {'-', {"SOFF"}},
                                                               {'o', {"C_[EMPTY]"}},
                                                               {'#', {"BlockBasic"}},
                                                               {'i', {"BindIce"}},
                                                               {'l', {"BindLeaf"}},
                                                               {'f', {"F"}},
                                                               {'c', {"DarkCloud"}},
                                                               {'t', {"CB"}},
                                                               {'~', {"PaintSlot"}},
                                                               {']', {"RMW", "Direction.Right"}},
                                                               {'_', {"RMW", "Direction.Bottom"}}};

// The process id keeps test runs at the same time from opening or deleting each other's player
// data.
inline const std::filesystem::path playerFolder =
    std::filesystem::temp_directory_path() / fmt::format("text-board-{}", getpid());

// Finds only signs whose code is spelled like the element. Fog and bed have short codes, so Text
// writes those two letters itself.
inline char SignOf(ChipElement element) {
    for (const auto& [sign, codes] : Signs)
        if (codes.front() == EnumText(element)) return sign;
    return '?';
}
}

// ---- Making it ----

inline std::shared_ptr<const StageMapData> TextBoard::MakeMap(std::string_view text, const TextBoardRules& rules) {
    auto map = std::make_shared<StageMapData>();
    StageSetupData& setup = map->SetupData;
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        int x = 0;
        // A column is a word, so the number of spaces between words doesn't matter. Each sign in a
        // word becomes an entry of its own for the same cell: Ri2 gives Red, and then BindIce with
        // lv.2.
        for (std::string word; words >> word; ++x)
            for (size_t i = 0; i < word.size(); ++i) {
                // Takes up its column but adds no entry, which leaves the choice of the fruit to
                // the game.
                if (word[i] == '.') continue;
                const auto own = rules.signs.find(word[i]);
                // A sign that is known nowhere makes at() throw, so a slip in a test's text shows
                // at once and doesn't give a different board.
                std::vector<std::string> codes =
                    own != rules.signs.end() ? own->second : TextBoardParts::Signs.at(word[i]);
                // The digit belongs to the sign just before it and is skipped here, or the loop
                // would look it up as a sign. One digit is the limit, so levels above 9 need an
                // entry in signs or things.
                if (i + 1 < word.size() && std::isdigit(word[i + 1])) codes.push_back(fmt::format("lv.{}", word[++i]));
                // MapHeight grows only after a row is done, so while a row is read it is that
                // row's y.
                map->mapData.push_back({CellKey::MakeKey(x, setup.MapHeight), codes});
            }
        // The longest row sets the width. A shorter one has no entries at its end, the same as if
        // dots stood there.
        setup.MapWidth = std::max(setup.MapWidth, x);
        // A line without words adds no row, so the text may begin or end with a line break.
        setup.MapHeight += x > 0;
    }
    // These come after the entries from the text and may name the same cells, to add to what is
    // written there.
    map->mapData.insert(map->mapData.end(), rules.things.begin(), rules.things.end());
    map->genData.supplyData = rules.supplies;
    setup.MapMove = rules.turns;
    setup.StartGravityType = rules.gravity;
    setup.FixedChips = rules.colours;
    setup.NumOfTarget = int(rules.missions.size());
    for (size_t i = 0; i < rules.missions.size(); ++i) {
        const auto [element, count] = rules.missions[i];
        setup.MissionInfos[i] = {std::string(EnumText(element)), element, count};
    }
    return map;
}

inline void TextBoard::LoadContent() {
    // The tables stay loaded from one board to the next, and Red serves as the mark for that. A
    // test that loads small tables of its own has to clear them, or the next board would take
    // those for the game's.
    if (Table::IngameObject.TryGetIngameObjectByNameId("Red")) return;
    // Loading goes on over several frames, so frames have to run until no bundle is outstanding.
    TableManager::LoadAllTables();
    while (TableManager::BundleLoadCount > 0) Frame::Run(false);
}

inline TextBoard::TextBoard(std::string_view text, TextBoardRules rules) {
    LoadContent();
    // A run that was broken off never reached the destructor. Its folder would otherwise give this
    // player old progress.
    std::filesystem::remove_all(TextBoardParts::playerFolder);
    UserData::OpenDatabase(TextBoardParts::playerFolder);
    UserData::LoadSavedData();
    RewardManager::Initialize();
    Random::SetSeed(rules.seed);
    if (rules.prepare) rules.prepare();
    // Entering sets the mode and the stage's record. The map is then exchanged with the record
    // kept, and this has to happen before the scene is made, since the scene builds its board from
    // the current stage.
    IngameState::EnterStage(rules.mode, rules.stage);
    IngameState::SetStage(IngameState::GetStageRecord(), rules.version, MakeMap(text, rules));

    Scenes::Make("text board");
    const auto screen = Content::Load<Template>("Scenes/Ingame");
    stage = Instantiate(screen->Root())->GetBelow<StageScene>();
    const SequenceRef preload = stage->StartSequence(stage->Preload());
    // The reference turns false when the sequence has ended. StartScene comes after it, so that
    // the stage starts with everything loaded.
    StepUntil([&] { return !preload; }, 10);
    stage->StartScene();
    StepUntil([this] { return stage->moves.canSwipe; }, 20);
    // What falls or matches at the start is over before the constructor returns, so a test begins
    // with a still board.
    Rest();
}

inline TextBoard::~TextBoard() {
    // The loading object belongs to the change of scene and not to this stage, so destroying the
    // stage alone would leave it to carry on into the next test.
    if (SceneLoadingManager::IsChangingScene()) // A lost stage goes to the lobby by itself.
        DestroyNow(SceneLoadingManager::GetInstance().GetObject());
    DestroyNow(stage->GetObject()); // In the same order as a change of the screen.
    // Comes after the stage, whose objects may still hand things back to the pools while they are
    // destroyed.
    PoolManager::DespawnAndDestroy();
    Scenes::Unload("text board");
    // The database is still open during these frames, for anything that finishes late. It closes
    // next, and its folder goes last.
    Step(5);
    UserData::Database().Close();
    std::filesystem::remove_all(TextBoardParts::playerFolder);
}

// ---- Playing ----

inline void TextBoard::Step(int frames) {
    while (frames-- > 0) Frame::Run(false);
}

// Looks before it steps, so something already true returns 0 and no frame passes. Time is counted
// at 60 frames a second: 10 seconds allow the frames 0 to 600, and then it gives up with -1.
inline int TextBoard::StepUntil(const std::function<bool()>& reached, float seconds) {
    for (int frame = 0; frame <= int(seconds * 60); ++frame) {
        if (reached()) return frame;
        Step();
    }
    return -1;
}

// Asks each part that can hold up the next move: the board loop, a swap, effects, damage on its
// way, special chips and gimmicks. One quiet part says little, as the next may take over from it.
inline bool TextBoard::IsAtRest() const {
    return !Board::IsBoardLoopRunning() && !stage->board->isSwapping && stage->board->swapPair.IsEmpty() &&
           !stage->board->IsEffectPlaying() && stage->board->IsDamageDispatchDone() &&
           !Board::GetSpecialChipManager().HasActiveFx() && !GimmickManager::IsBusy();
}

inline bool TextBoard::Rest(float seconds) const {
    // Asks for four quiet frames in a row, because a chain can pause for a moment between two of
    // its steps. Any busy frame sets the count back to 0. A board that is still already returns
    // after three steps.
    int quiet = 0;
    return StepUntil([&] { return (quiet = IsAtRest() ? quiet + 1 : 0) > 3; }, seconds) >= 0;
}

inline bool TextBoard::Swap(Point2 cell, Direction side) {
    stage->moves.TrySwapChip(AreaInfoManager::GetArea(cell)->chip, side);
    // Reads the flag right after the request, without a frame between. It would also be true for a
    // swap that was already running, so call this on a board at rest.
    return stage->board->isSwapping;
}

inline bool TextBoard::Tap(Point2 cell) {
    const int turns = stage->remainTurns;
    stage->moves.OnPressSlot(AreaInfoManager::GetArea(cell)->slot);
    // True only if the tap cost a turn, as when it sets off a special chip. A tap that merely
    // selects a fruit gives false.
    return stage->remainTurns < turns;
}

inline Chip* TextBoard::Put(int x, int y, ChipElement element) {
    // The old chip goes first, so that the cell is free when the new one is made in it.
    Board::ReleaseChip(ChipAt(x, y));
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    Chip* chip = Board::GetGenerateChipManager().CreateChip(x, y, row, true);
    chip->SyncPoints();
    return chip;
}

// ---- Looking ----

inline std::string TextBoard::Text() {
    std::string text;
    for (int y = 0; y < AreaInfoManager::Height(); ++y) {
        for (int x = 0; x < AreaInfoManager::Width(); ++x) {
            const AreaInfo& cell = At(x, y);
            std::string word;
            const auto add = [&](ChipElement element, int level) {
                word += TextBoardParts::SignOf(element);
                // Level 1 is left out, just as a test would write it: a plain fruit reads R, ice
                // of level 2 reads i2.
                if (level > 1) word += std::to_string(level);
            };
            if (!cell.hasSlot)
                word = "-";
            else if (!cell.chip)
                word = "o";
            else
                add(cell.chip->record->Element, cell.chip->life);
            // The order is chip, bind, fog, bed, so a Red in ice of level 2 under fog reads Ri2f.
            if (cell.chip && cell.chip->HasBind()) add(cell.chip->bindElement, cell.chip->bindLevel);
            if (cell.HasCoverLayer()) word += 'f';
            if (cell.HasSlotCover()) word += 't';
            // Shorter words are filled up to four characters, the last of a row too, so lines can
            // end in spaces. A test that compares whole texts has to count them.
            text += fmt::format("{:<4}", word);
        }
        text += '\n';
    }
    return text;
}

inline std::string TextBoard::FindFault() const {
    // Has to come first: falling chips and open damage are normal while the board moves, and the
    // checks below would report them.
    if (!IsAtRest()) return "it does not rest: " + stage->board->DescribeHolds();
    // The combo has to be back at 0 once the player may move again, unless the stage is already
    // decided.
    if (stage->moves.canSwipe && !stage->board->IsDecided() && stage->board->GetComboCount() > 0)
        return "the next move goes on with the last one's combo";
    // Asks gravity to look at the whole board again. If anything is then waiting to drop or slide,
    // the board had stopped too early. This fills gravity's queues, so the call is not a pure
    // look, though the method is const.
    GravityManager::EnqueueAllGravityStarts();
    if (GravityManager::HasPendingDrop() || GravityManager::HasPendingSlide())
        return "chips could still fall\n" + Text();
    const auto fault = [](const AreaInfo& cell, std::string_view what) {
        return fmt::format("({}, {}): {}\n{}", cell.GetX(), cell.GetY(), what, Text());
    };
    for (const auto& cell : AreaInfoManager::AllCells()) {
        const Chip* chip = cell->chip;
        if (!chip) continue;
        if (!cell->hasSlot) return fault(*cell, "a chip without a slot");
        if (chip->damageTargeted != 0) return fault(*cell, "still aimed at");
        if (chip->isCombinePlay) return fault(*cell, "still combining");
        if (chip->isDarkened) return fault(*cell, "still dark");
        // Behind a curtain a chip may be switched off, anywhere else it has to be seen.
        if (!cell->GetCurtain() && !chip->GetObject()->IsActiveSelf()) return fault(*cell, "hidden");
        // A large block is entered in each cell it covers but has just one point of its own, so
        // the comparison makes sense only for chips of one cell.
        if (!GimmickManager::CoversSeveralCells(*chip) && chip->cellPoint != cell->point)
            return fault(*cell, "elsewhere");
        const bool waits = !GimmickManager::GetGroupGimmickHandler().CanBreakAlone(chip); // It waits for its group.
        const bool isDone = chip->record->Grade == 0;                                     // It is done, and stays.
        // Waiting for the group or being done excuses a chip without life, but not damage that is
        // still open. Such damage is a fault for any chip at rest.
        if (chip->pendingDamage || chip->damageInFlight || (chip->life < 1 && !waits && !isDone))
            return fault(*cell, "half dead");
    }
    return {};
}
