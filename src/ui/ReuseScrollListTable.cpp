/*
 * Lays out rows of differing lengths and keeps objects only for those near the view. PlaceRows
 * turns the measured sizes into positions and makes the content long enough for all rows; Layout
 * then picks the rows in a window around the view, reuses objects through idleRows_ and fills
 * them. Moving the view leads to a new Layout once it has gone a margin's length. Init must come
 * first and is ignored from then on until Clear; objects go back to PoolManager in GiveBackRows.
 */
#include "ui/ReuseScrollListTable.h"
#include "engine/base/Log.h"
#include "util/PoolManager.h"

DESCRIBED(ReuseTableItem)
DESCRIBED(ReuseScrollListTable)

void ReuseScrollListTable::OnCreated() {
    RecyclingList::OnCreated();
    // Templates that stand in the scene would be seen beside the rows; those outside any scene are
    // left as they are.
    for (const auto& original : prefabs)
        if (original && original->GetObject()->GetScene()) original->GetObject()->SetActive(false);
}

void ReuseScrollListTable::OnDestroyed() {
    RecyclingList::OnDestroyed();
    GiveBackRows();
}

void ReuseScrollListTable::Init(std::vector<ReuseTableItemInfo> rows, const DelegateGetItemSize& getItemSize,
                                const FillRow& fill) {
    if (isInitialised_ || !GetScrollView()) return;
    isInitialised_ = true;
    getItemSize_ = getItemSize;
    onRefresh_ = {this, [fill](ReuseScrollItem* row, int index) { fill(static_cast<ReuseTableItem*>(row), index); }};
    rows_ = std::move(rows);
    MeasureRows();
    PlaceRows(true);
}

void ReuseScrollListTable::Clear() {
    StopMove();
    DataChanged();
    GiveBackRows();
    rows_.clear();
    totalLength_ = lastLayoutPosition_ = 0;
    isInitialised_ = false;
    // In a hidden list this also replaces a waiting move to a row that is gone.
    SetScrollPosition(0);
}

void ReuseScrollListTable::GiveBackRows() {
    // Recycle adds the active rows to the idle ones, so this loop must come first for the second
    // to return them all.
    for (const auto& row : std::exchange(activeRows_, {})) Recycle(row);
    for (const auto& row : std::exchange(idleRows_, {})) {
        if (!row) continue;
        row->Clear();
        PoolManager::Despawn(row->GetObject());
    }
}

void ReuseScrollListTable::RefreshAll() {
    DataChanged();
    // Fill gets a copy, since a callback may lead to Layout, which rebuilds activeRows_.
    Fill({activeRows_.begin(), activeRows_.end()}, onRefresh_);
}

// ---- The data ----

void ReuseScrollListTable::SetRows(std::vector<ReuseTableItemInfo> rows) {
    if (!isInitialised_) return;
    const auto before = std::exchange(rows_, std::move(rows));
    MeasureRows();
    const auto isAlike = [](const auto& a, const auto& b) { return a.type == b.type && a.size == b.size; };
    if (!std::ranges::equal(before, rows_, isAlike)) return PlaceRows(before.empty());
    // The old rows are alike in type and size and already have their positions, which only
    // PlaceRows would give to the new ones.
    rows_ = before;
    RefreshAll(); // A move that is under way goes on.
}

void ReuseScrollListTable::InsertRow(int index, ReuseTableItemInfo row) {
    if (!isInitialised_ || index < 0 || index > int(rows_.size())) return;
    const bool wasEmpty = rows_.empty();
    rows_.insert(rows_.begin() + index, row);
    // Measured only now, because MeasureRow reads the row from its place in rows_. The size that
    // was passed in is overwritten.
    rows_[index].size = MeasureRow(index);
    PlaceRows(wasEmpty);
}

void ReuseScrollListTable::SetRowSize(int index, int size) {
    if (index < 0 || index >= int(rows_.size()) || rows_[index].size == size) return;
    // This size lasts until MeasureRows runs again.
    rows_[index].size = size;
    PlaceRows();
}

void ReuseScrollListTable::OnViewResized(Vector2 before) {
    if (!isInitialised_) return;
    const Vector2 now = GetPanel()->ViewSize();
    if (IsHorizontal() ? now.y != before.y : now.x != before.x) MeasureRows(); // Texts may wrap differently.
    PlaceRows();
}

ReuseTableItem* ReuseScrollListTable::GetTemplate(int type) const {
    return type >= 0 && type < int(prefabs.size()) ? prefabs[type].Get() : nullptr;
}

void ReuseScrollListTable::MeasureRows() {
    for (int i = 0; i < int(rows_.size()); ++i) rows_[i].size = MeasureRow(i);
}

int ReuseScrollListTable::MeasureRow(int index) const {
    const int type = rows_[index].type;
    ReuseTableItem* original = GetTemplate(type);
    if (!original) return 0;
    // The template itself is measured, at the breadth its rows will get. A type without a template
    // has length 0.
    StretchAcross(*original);
    return getItemSize_(index, type, original);
}

void ReuseScrollListTable::StretchAcross(ReuseTableItem& row) const {
    Widget* widget = row.GetWidget();
    if (!widget) return;
    const Vector2 view = GetPanel()->ViewSize();
    IsHorizontal() ? widget->SetHeight(int(view.y)) : widget->SetWidth(int(view.x));
}

void ReuseScrollListTable::PlaceRows(bool wasEmpty) {
    totalLength_ = 0;
    // Sizes of 100, 50 and 80 with a spacing of 10 give the positions 0, 110 and 170 and a total
    // of 250.
    for (ReuseTableItemInfo& row : rows_) {
        if (&row != &rows_.front()) totalLength_ += rowSpacing;
        row.position = totalLength_;
        totalLength_ += row.size;
    }
    const Vector2 view = GetPanel()->ViewSize(), room = GetScrollView()->ClearRegion().Size() / ScaleInView();
    const int length = std::max(totalLength_, Maths::Floor(IsHorizontal() ? room.x : room.y));
    IsHorizontal() ? GetContent()->SetSize(length, int(view.y)) : GetContent()->SetSize(int(view.x), length);
    Layout();
    ContentChanged(wasEmpty);
}

Widget* ReuseScrollListTable::GetContent() {
    if (content_) return content_;
    content_ = SceneObject::Create("content", GetObject())->Add<PlainWidget>();
    // The pivot is at the list's beginning, so the content grows away from it when its length
    // changes.
    content_->SetPivot(IsHorizontal() ? Pivot::Left : Pivot::Top);
    content_->SetSize(0, 0);
    content_->GetObject()->SetLocalPosition({});
    content_->GetObject()->SetLayer(GetObject()->Layer());
    GetScrollView()->content = content_;
    return content_;
}

// ---- The rows near the view ----

int ReuseScrollListTable::Margin() const {
    constexpr float partOfView = 0.15f;
    return Maths::Round(GetViewLength() * partOfView);
}

ReuseScrollListTable::Direction ReuseScrollListTable::GetMoveDirection() const {
    if (activeRows_.empty()) return Direction::None;
    const int moved = GetScrollOffset() - lastLayoutPosition_;
    // The window reaches a margin beyond the view, so a shorter move needs no new rows. In a view
    // of 1000, going 149 does nothing and 150 leads to Layout.
    if (std::abs(moved) < Margin()) return Direction::None;
    return moved > 0 ? Direction::Forward : Direction::Backward;
}

void ReuseScrollListTable::OnMove(Panel&) {
    if (GetMoveDirection() != Direction::None) Layout();
}

// The row at a position, or the previous one if that is in a gap.
int ReuseScrollListTable::FindRowAt(int position) const {
    // The search halves the list, so positions must ascend as PlaceRows sets them. With rows at 0,
    // 110 and 170, sizes of 100, 50 and 80 and a spacing of 10, position 105 finds row 0 and 115
    // finds row 1.
    const auto endsBefore = [&](const ReuseTableItemInfo& row) {
        return row.position + row.size + rowSpacing < position;
    };
    return int(std::ranges::partition_point(rows_, endsBefore) - rows_.begin());
}

void ReuseScrollListTable::Layout() {
    lastLayoutPosition_ = GetScrollOffset();
    // A view of 1000 has a window of 1300. In a list of 3000 that begins at 1700 at the latest.
    const int window = GetViewLength() + 2 * Margin();
    // Near the end of the list the window keeps its full length.
    const int start = Maths::Clamp(lastLayoutPosition_ - Margin(), 0, std::max(totalLength_ - window, 0));
    const int first = FindRowAt(start);
    int end = first;
    while (end < int(rows_.size()) && rows_[end].position <= start + window) ++end;

    DataChanged();
    // Rows that leave serve those that come.
    const auto before = std::exchange(activeRows_, {});
    // The rows that leave are all made idle before the second loop asks for any, or ObtainRow
    // would spawn more than it needs. A row stays only if its index is still in the window and has
    // the same type.
    std::vector<Ref<ReuseTableItem>> kept(end - first);
    for (const auto& row : before) {
        if (!row) continue;
        const int index = row->dataIndex;
        if (index >= first && index < end && row->templateType == rows_[index].type)
            kept[index - first] = row;
        else
            Recycle(row);
    }
    for (int index = first; index < end; ++index) {
        Ref<ReuseTableItem> row = kept[index - first];
        if (!row) row = ObtainRow(rows_[index].type);
        if (!row) continue;
        activeRows_.push_back(row);
        PlaceRow(*row, index);
    }
    // Kept rows are filled again too: their data may be new, and DataChanged has just ended any
    // Fill that was under way.
    Fill({activeRows_.begin(), activeRows_.end()}, onRefresh_);
}

void ReuseScrollListTable::PlaceRow(ReuseTableItem& row, int index) {
    const int position = rows_[index].position, size = rows_[index].size;
    StretchAcross(row);
    if (Widget* widget = row.GetWidget()) IsHorizontal() ? widget->SetWidth(size) : widget->SetHeight(size);
    const Rect view = GetView();
    // Places refer to the row's pivot: in a vertical list, a row at 110 with size 50 and a pivot.y
    // of 0.5 stands at y -135.
    const Vector2 pivot = row.GetWidget() ? row.GetWidget()->PivotOffset() : Vector2(0, 1);
    Vector3 place;
    if (IsHorizontal())
        place = {float(position + Maths::Round(pivot.x * size)), view.y + pivot.y * view.height};
    else
        place = {view.x + pivot.x * view.width, -float(position + Maths::Round((1 - pivot.y) * size))};
    row.GetObject()->SetLocalPosition(place);
    row.dataIndex = index;
    row.GetObject()->SetActive(true);
}

ReuseTableItem* ReuseScrollListTable::ObtainRow(int type) {
    const auto idle =
        std::ranges::find_if(idleRows_, [&](const auto& row) { return row && row->templateType == type; });
    if (idle == idleRows_.end()) return CreateRow(type);
    ReuseTableItem* row = *idle;
    idleRows_.erase(idle);
    return row;
}

ReuseTableItem* ReuseScrollListTable::CreateRow(int type) {
    ReuseTableItem* original = GetTemplate(type);
    SceneObject* made = original ? PoolManager::Spawn(original->GetObject(), GetContent()->GetObject()) : nullptr;
    // Layout leaves out a row it gets no object for, but its length stays reserved.
    if (!made) {
        Log::Error("{}: expected a template for rows of type {}, found none", GetObject()->Path(), type);
        return nullptr;
    }
    auto* row = made->Get<ReuseTableItem>();
    // ObtainRow and Layout match objects to rows by this number.
    row->templateType = type;
    return row;
}

void ReuseScrollListTable::Recycle(ReuseTableItem* row) {
    if (!row) return;
    row->dataIndex = -1;
    row->GetObject()->SetActive(false);
    idleRows_.push_back(row);
}

// ---- Finding and moving ----

ReuseTableItem* ReuseScrollListTable::GetActiveRowAt(int place) const {
    // Counts the rows laid out now, not the data: if these are 7 to 12, place 0 is row 7. It may
    // lie outside the view, within the margin.
    return place >= 0 && place < int(activeRows_.size()) ? activeRows_[place].Get() : nullptr;
}

ReuseTableItem* ReuseScrollListTable::GetRowByDataIndex(int index) const {
    for (const auto& row : activeRows_)
        if (row && row->dataIndex == index) return row;
    return nullptr;
}

bool ReuseScrollListTable::IsRowOutOfView(int index, float ratio) const {
    if (index < 0 || index >= int(rows_.size())) return false;
    // A ratio of 0.5 tests the row's middle, which is 135 for a row at 110 with size 50.
    const int point = rows_[index].position + Maths::Round(Maths::Clamp01(ratio) * rows_[index].size);
    return point < GetScrollOffset() || point > GetScrollOffset() + GetViewLength();
}

Vector3 ReuseScrollListTable::PlaceForRow(int index, float ratio) const {
    if (rows_.empty()) return PlaceFor(0);
    const ReuseTableItemInfo& row = rows_[Maths::Clamp(index, 0, int(rows_.size()) - 1)];
    // The ratio tells where in the view the row's middle goes, 0 being the view's beginning.
    // Position 1110, size 50 and a ratio of 0.5 in a view of 1000 give 1135 - 500 = 635.
    return PlaceFor(row.position + row.size / 2.0f - Maths::Clamp01(ratio) * GetViewLength());
}

void ReuseScrollListTable::MoveToIndexAt(int index, float ratio, const Action& onDone) {
    if (WaitsToBeShown({this, [=, this] { MoveToIndexAt(index, ratio, onDone); }})) return;
    SpringTo(PlaceForRow(index, ratio), strength, onDone);
}

void ReuseScrollListTable::MoveToIndexWithCurve(const Curve& curve, int index, float duration, float ratio,
                                                const Action& onDone) {
    if (WaitsToBeShown({this, [=, this] { MoveToIndexWithCurve(curve, index, duration, ratio, onDone); }})) return;
    CurveTo(PlaceForRow(index, ratio), curve, duration, onDone);
}

void ReuseScrollListTable::JumpToIndex(int index) {
    if (WaitsToBeShown({this, [=, this] { JumpToIndex(index); }})) return;
    // JumpTo leaves a curve running, which would pull the list away again at its next step.
    StopMove();
    JumpTo(PlaceForRow(index, 0.5f));
}
