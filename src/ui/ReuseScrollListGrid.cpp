/*
 * Shows any number of items with a limited pool of lines. UseCells decides how many of them the
 * data needs, hides the others and fills the first and the last; PlaceMiddleLines gives the ring
 * to the lines near the view. Cells are placed first and handed to Fill afterwards. Lines of the
 * ring that are still hidden because they are out of view are filled later by OnLateFrame, one in
 * a frame.
 */
#include "ui/ReuseScrollListGrid.h"
#include "engine/scene/Frame.h"
#include <fmt/format.h>

DESCRIBED(ReuseScrollListGrid)

void ReuseScrollListGrid::Init(int count, float startPosition, const Refresh& onRefresh) {
    Clear();
    onRefresh_ = onRefresh;
    // The pool's size is divided by the length of a line, so that must not be 0. Otherwise lines_
    // stays empty, and UseCells and the moves do nothing.
    if (prefab && GetScrollView() && LineLength() > 0) lines_.resize(GetPoolLineCount());
    itemCount_ = std::max(count, 0);
    UseCells(true);
    // In a hidden list this replaces the move to the beginning that UseCells has left waiting.
    SetScrollPosition(Maths::Clamp01(startPosition));
}

void ReuseScrollListGrid::Clear() {
    StopMove();
    DataChanged();
    for (const Line& line : std::exchange(lines_, {}))
        for (const auto& cell : line.cells)
            if (cell) DestroyNow(cell->GetObject());
    itemCount_ = middleLinesInUse_ = 0;
}

void ReuseScrollListGrid::OnViewResized(Vector2) {
    if (lines_.empty()) return;
    if (GetPoolLineCount() == int(lines_.size())) return ShowNearLines();
    // Clear sets the count to 0, so it is kept aside.
    const int count = itemCount_;
    Clear();
    lines_.resize(GetPoolLineCount());
    itemCount_ = count;
    UseCells(false);
}

// ---- The cells ----

int ReuseScrollListGrid::GetPoolLineCount() const {
    constexpr int head = 1, tail = 1, partlyVisible = 3;
    // A view of 1000 with lines of 200 gets 5 + 3 + 2 = 10 lines.
    return int(float(GetViewLength()) / LineLength()) + partlyVisible + head + tail;
}

ReuseScrollItem* ReuseScrollListGrid::MakeCell(int number) {
    SceneObject* cell = Instantiate(prefab, GetObject(), {.startActive = false}); // Until it has a place.
    cell->SetLayer(GetObject()->Layer());
    cell->SetLocalRotation({});
    cell->SetLocalScale(Vector3::One);
    const size_t digits = std::to_string(lines_.size() * PerLine()).size();
    cell->Name = fmt::format("{} {:0{}}", prefab->Name, number, digits);
    const auto& last = lines_.back().cells; // It stands behind the others, though it is made before most of them.
    if (number < int(lines_.size() - 1) * PerLine() && !last.empty() && last.front())
        cell->SetSiblingIndex(last.front()->GetObject()->SiblingIndex());
    return cell->GetOrAdd<ReuseScrollItem>();
}

Vector2 ReuseScrollListGrid::CellSize() const {
    const Widget* original = prefab ? prefab->Get<Widget>() : nullptr;
    const Vector2 own = original ? Vector2{float(original->Width()), float(original->Height())} : Vector2();
    return {cellGrid.cellWidth > 0 ? cellGrid.cellWidth : own.x, cellGrid.cellHeight > 0 ? cellGrid.cellHeight : own.y};
}

Vector3 ReuseScrollListGrid::PlaceOf(int line, int cell) const {
    // With three cells of width 100 in a line, a pivot.x of 0.5 puts them at -100, 0 and 100, and
    // one of 0 at 0, 100 and 200.
    const Vector2 pivot = OffsetOf(cellGrid.pivot);
    const float last = float(PerLine() - 1);
    const Vector2 size = CellSize();
    if (IsHorizontal()) return {size.x * line, size.y * (last * (1 - pivot.y) - cell)};
    return {size.x * (cell - last * pivot.x), -size.y * line};
}

void ReuseScrollListGrid::Place(Line& line, int index, std::vector<Ref<ReuseScrollItem>>& placed) {
    line.index = index;
    const int shown = index < 0 ? 0 : CellsInLine(index);
    const int number = int(&line - lines_.data()) * PerLine();
    while (int(line.cells.size()) < shown) line.cells.push_back(MakeCell(number + int(line.cells.size())));
    for (int i = 0; i < int(line.cells.size()); ++i) {
        ReuseScrollItem* cell = line.cells[i];
        if (!cell) continue;
        if (i < shown) {
            cell->GetObject()->SetLocalPosition(PlaceOf(index, i));
            cell->dataIndex = index * PerLine() + i;
            placed.push_back(cell);
        }
        cell->GetObject()->SetActive(i < shown);
    }
}

// ---- The lines ----

void ReuseScrollListGrid::SetCount(int count) {
    if (count == itemCount_) return RefreshAll(); // The list stays where it is.
    UseCells(std::exchange(itemCount_, std::max(count, 0)) == 0);
}

void ReuseScrollListGrid::UseCells(bool wasEmpty) {
    if (lines_.empty()) return;
    const int ring = int(lines_.size()) - 2;
    // Ten lines in the pool leave a ring of 8. Six lines of data need 4 of these between the first
    // and the last, so the other 4 are hidden.
    middleLinesInUse_ = Maths::Clamp(LineCount() - 2, 0, ring);
    std::vector<Ref<ReuseScrollItem>> none;
    for (int i = middleLinesInUse_; i < ring; ++i) Place(lines_[1 + i], -1, none);
    RefreshLines(!wasEmpty); // Which of the middle lines are near is only known once the view is at its beginning.
    ContentChanged(wasEmpty);
    ShowNearLines();
    nextLineIn_ = Time::FrameNumber() + 1;
}

void ReuseScrollListGrid::RefreshLines(bool withMiddle) {
    if (lines_.empty()) return;
    // ShowNearLines doesn't call this: it fills just the lines it has placed itself, so a Fill
    // that is under way must go on.
    DataChanged();
    std::vector<Ref<ReuseScrollItem>> placed;
    Place(lines_.front(), LineCount() > 0 ? 0 : -1, placed);
    if (withMiddle) PlaceMiddleLines(true, placed);
    Place(lines_.back(), LineCount() > 1 ? LineCount() - 1 : -1, placed);
    Fill(placed, onRefresh_);
}

int ReuseScrollListGrid::FirstMiddleLine() const {
    // With 20 lines of data and 8 in the ring, the first is 11 at most: the ring then shows 11 to
    // 18, and 19 belongs to the last line. Callers rule out an empty ring, since MiddleLine
    // divides by its size.
    const int atTheEnd = LineCount() - 1 - middleLinesInUse_;
    return Maths::Clamp(Maths::Floor(float(GetScrollOffset()) / LineLength()), 1, atTheEnd);
}

void ReuseScrollListGrid::PlaceMiddleLines(bool all, std::vector<Ref<ReuseScrollItem>>& placed) {
    if (middleLinesInUse_ == 0) return;
    constexpr float near = 100; // Beyond the view: badges and shadows stand out of their cells.
    const float end = float(GetScrollOffset() + GetViewLength()) + LineLength() / 2 + near;
    const int first = FirstMiddleLine();
    for (int index = first; index < first + middleLinesInUse_; ++index) {
        Line& line = MiddleLine(index);
        // A hidden line waits until it is near; one in use moves as soon as its turn comes. When
        // the first goes from 3 to 4 in a ring of 8, only the line that showed 3 changes, and
        // shows 11.
        const bool isWanted = line.index < 0 ? LineLength() * float(index) < end : all || line.index != index;
        if (isWanted) Place(line, index, placed);
    }
}

void ReuseScrollListGrid::ShowNearLines() {
    std::vector<Ref<ReuseScrollItem>> placed;
    PlaceMiddleLines(false, placed);
    Fill(placed, onRefresh_);
}

void ReuseScrollListGrid::OnLateFrame() {
    RecyclingList::OnLateFrame();
    if (middleLinesInUse_ == 0 || Time::FrameNumber() < nextLineIn_) return;
    // Stays so when no hidden line is found, which ends the search until UseCells starts it again.
    nextLineIn_ = Complete;
    const int first = FirstMiddleLine();
    for (int index = first; index < first + middleLinesInUse_; ++index) {
        if (MiddleLine(index).index >= 0) continue;
        nextLineIn_ = Time::FrameNumber() + 1;
        std::vector<Ref<ReuseScrollItem>> placed;
        Place(MiddleLine(index), index, placed);
        return Fill(placed, onRefresh_);
    }
}

// ---- Finding and moving ----

ReuseScrollItem* ReuseScrollListGrid::GetItemByIndex(int index) const {
    // Cells that are switched off keep their old dataIndex, so only active ones count.
    for (const Line& line : lines_)
        for (const auto& cell : line.cells)
            if (cell && cell->dataIndex == index && cell->GetObject()->IsActiveSelf()) return cell;
    return nullptr;
}

ReuseScrollListGrid::ItemVisibility ReuseScrollListGrid::GetIndexVisibility(int index) const {
    if (!GetPanel()) return ItemVisibility::Top;
    // A row is seen as long as any part of it is, a column as long as its middle is.
    const float middle = LineLength() * float(index / PerLine());
    const float reach = IsHorizontal() ? -GetPanel()->softness.x : LineLength() / 2;
    const int start = GetScrollOffset(), end = start + GetViewLength();
    if (middle - reach > end) return IsHorizontal() ? ItemVisibility::Right : ItemVisibility::Bottom;
    if (middle + reach < start) return IsHorizontal() ? ItemVisibility::Left : ItemVisibility::Top;
    return ItemVisibility::Show;
}

void ReuseScrollListGrid::MoveToIndexWithMargin(int index, Vector2 margin, const Action& onDone) {
    if (lines_.empty() || WaitsToBeShown({this, [=, this] { MoveToIndexWithMargin(index, margin, onDone); }})) return;
    const float middle = LineLength() * float(index / PerLine());
    // PlaceFor wants the offset of the view's beginning: item 10 at two per line and 200 a line
    // gives 1000 - 500 in a view of 1000.
    const Vector3 place = PlaceFor(middle - GetViewLength() / 2.0f, margin);
    if (isMoveSpringPanel)
        SpringTo(place, strength, onDone);
    else
        CurveTo(place, animCurve, duration, onDone);
}
