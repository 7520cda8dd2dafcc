// A stage without a screen: made from a text, stepped by hand, read back as a text.
//
//     TextBoard board(R"(R G B
//                        G V Ri2)");       // a word for each cell
//     board.Swap({1, 1}, Direction::Top);
//     EXPECT_TRUE(board.Rest());
//
// The signs are those of the stages' maps: . any fruit, R G B Y P, - no cell, o empty, # crate, i ice, l leaves, f fog,
// c cloud, t bed, ~ carpet, ] fence to the right, _ below; special chips are V H (lines), K (kite), X (bomb) and O
// (prism). A digit is the level. Others are given with the codes of their map entry.
#pragma once
#include "board/AreaInfoMgr.h"
#include "board/ChipAbstract.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/StageScene.h"
#include "stage/StageBuilder.h"
#include <filesystem>

struct TextBoardRules {
    std::vector<std::pair<ChipElement, int>> missions{{ChipElement::Purple, 999}};
    std::map<char, std::vector<std::string>> signs; // {'S', {"Stone", "lv.2"}}
    std::string colours = "Red,Green,Blue,Yellow";
    Direction gravity = Direction::Bottom;
    StageMapVersion version = StageMapVersion::Version1;
    int turns = 1000;
    uint64_t seed = 1;
};

class TextBoard {
public:
    explicit TextBoard(std::string_view text, TextBoardRules rules = {});
    ~TextBoard();

    static void Step(int frames = 1);
    static int StepUntil(const std::function<bool()>& reached, float seconds); // the frames it took; -1: never
    bool Rest(float seconds = 30) const; // until the next move is possible; false: it never is
    bool IsAtRest() const;

    bool Swap(Point2 cell, Direction side); // false: refused
    bool Tap(Point2 cell);
    static AreaInfo& At(int x, int y) { return *AreaInfoMgr::GetArea(x, y); }
    static ChipAbstract* Chip(int x, int y) { return At(x, y).chip; }
    ChipAbstract* Put(int x, int y, ChipElement element); // in place of what is there
    static std::string Text();                            // as it was written, but for what only codes can say
    std::string FindFault() const; // of a board at rest: holds, marks, chips without their cell … empty: none

    StageScene* stage = nullptr;

private:
    static std::shared_ptr<const StageMapData> MakeMap(std::string_view text, const TextBoardRules& rules);
    static void LoadContent();
};
