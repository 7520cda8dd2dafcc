// A list of any length that has only as many cells as fit into the view, and some more.
//
//     grid->Init(int(quests.size()), 0, {this, &AchieveScene::FillCell});     // void FillCell(ReuseScrollItem*, int)
//
// The first and the last line of cells always show the first and the last of the data, so that the view knows how far
// it may go; those between are a ring that follows the view.
#pragma once
#include "ui/ReuseScrollList.h"

class ReuseScrollListGrid : public RecyclingList {
public:
    struct InternalGrid {
        Pivot pivot = Pivot::TopLeft;        // How lines of several cells are aligned with the list's place.
        float cellWidth = 0, cellHeight = 0; // 0: as large as the original of the cells.
        int _maxPerLine = 1;
        DESCRIBE_RECORD(InternalGrid, void, pivot, cellWidth, cellHeight, _maxPerLine)
    };
    enum class ItemVisibility { Top, Bottom, Left, Right, Show, Max };

    void Init(int count, float startPosition, const Refresh& onRefresh); // onRefresh fills a cell.
    void SetCount(int count); // Other data for the same cells. While the count stays, the list doesn't move.
    void RefreshAll() { RefreshLines(true); } // The data of the same items has changed.
    void Clear();

    // Brings a cell into the middle, beyond the list's ends by no more than the margin.
    void MoveToIndex(int index, const Action& onDone = {}) { MoveToIndexWithMargin(index, {}, onDone); }
    void MoveToIndexWithMargin(int index, Vector2 margin, const Action& onDone = {});

    ReuseScrollItem* GetItemByIndex(int index) const; // Null when no cell shows it now.
    ItemVisibility GetIndexVisibility(int index) const;
    SceneObject* GetTemplate() const { return prefab; }
    void SetTemplate(SceneObject* original) { prefab = original; } // Takes effect at the next Init.
    InternalGrid& GetGrid() { return cellGrid; }

    void OnLateFrame() override;

private:
    struct Line {
        std::vector<Ref<ReuseScrollItem>> cells; // Made when the line is first shown.
        int index = -1;                          // Which line of the data it shows; -1: hidden.
    };
    void OnMove(Panel&) override { ShowNearLines(); }
    void OnViewResized(Vector2 before) override;
    ReuseScrollItem* MakeCell(int number);
    void UseCells(bool wasEmpty); // As many as the items need.
    void RefreshLines(bool withMiddle);
    int GetPoolLineCount() const;
    int PerLine() const { return std::max(cellGrid._maxPerLine, 1); }
    int LineCount() const { return (itemCount_ + PerLine() - 1) / PerLine(); }
    int CellsInLine(int line) const { return std::min(PerLine(), itemCount_ - line * PerLine()); }
    Vector2 CellSize() const;
    float LineLength() const { return IsHorizontal() ? CellSize().x : CellSize().y; }
    Vector3 PlaceOf(int line, int cell) const;
    void PlaceMiddleLines(bool all, std::vector<Ref<ReuseScrollItem>>& placed);
    int FirstMiddleLine() const;
    Line& MiddleLine(int index) { return lines_[1 + (index - 1) % middleLinesInUse_]; }
    void ShowNearLines();
    void Place(Line& line, int index, std::vector<Ref<ReuseScrollItem>>& placed);

    bool isMoveSpringPanel = true; // If false, it moves along the curve.
    float strength = 13, duration = 0.5f;
    Curve animCurve = Curve::Linear();
    MaybeRef<SceneObject> prefab;
    InternalGrid cellGrid;

    std::vector<Line> lines_; // The first line, those that take turns in the middle, the last line.
    int itemCount_ = 0, middleLinesInUse_ = 0;
    static constexpr int Complete = std::numeric_limits<int>::max();
    int nextLineIn_ = Complete; // The frame that fills one more of the lines out of view: they would hold up the first.
    Refresh onRefresh_;
    DESCRIBE(ReuseScrollListGrid, RecyclingList, isMoveSpringPanel, strength, duration, animCurve, prefab, cellGrid)
};
