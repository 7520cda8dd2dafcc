// A list of rows of several kinds and lengths. Only the rows near the view exist.
//
//     table->Clear();
//     table->Init(rows, {this, &PopupNotice::GetRowSize}, {this, &PopupNotice::FillRow});
#pragma once
#include "ui/ReuseScrollList.h"

class ReuseTableItem : public ReuseScrollItem {
public:
    int templateType = -1;  // The index of its template in the table.
    virtual void Clear() {} // Called before it goes back to the pool.
    DESCRIBE(ReuseTableItem, ReuseScrollItem)
};

struct ReuseTableItemInfo {
    explicit ReuseTableItemInfo(int type = 0) : type(type) {}
    int type;                   // The index of its template.
    int position = 0, size = 0; // Along the list; the table measures them.
};

class ReuseScrollListTable : public RecyclingList {
public:
    enum class Direction { None, Forward, Backward };
    // Returns the size of a row, measured on the template of its type, which may be filled for that.
    using DelegateGetItemSize = Delegate<int(int index, int type, ReuseTableItem* originCell)>;
    using FillRow = Delegate<void(ReuseTableItem* row, int index)>;

    // Ignored until the next Clear once it has rows.
    void Init(std::vector<ReuseTableItemInfo> rows, const DelegateGetItemSize& getItemSize, const FillRow& fill);
    void Clear();
    void RefreshAll(); // The data of the same rows has changed.

    // Replaces all rows; the list stays where it is. Rows like those before are only filled again.
    void SetRows(std::vector<ReuseTableItemInfo> rows);
    void AddRow(ReuseTableItemInfo row) { InsertRow(int(rows_.size()), row); }
    void InsertRow(int index, ReuseTableItemInfo row);
    void SetRowSize(int index, int size);

    // Bring the middle of a row to a part of the view: 0 its beginning, 1 its end.
    void MoveToIndex(int index, const Action& onDone = {}) { MoveToIndexAt(index, 0.5f, onDone); }
    void MoveToIndexAt(int index, float ratio, const Action& onDone = {});
    void MoveToIndexWithCurve(const Curve& curve, int index, float duration, float ratio, const Action& onDone = {});
    void JumpToIndex(int index);

    const std::vector<Ref<ReuseTableItem>>& GetActiveRows() const { return activeRows_; } // In the order of the list.
    ReuseTableItem* GetActiveRowAt(int place) const;                                      // Null beyond the last one.
    ReuseTableItem* GetRowByDataIndex(int index) const; // Null when the row doesn't exist now.
    ReuseTableItem* GetTemplate(int type) const;
    bool IsRowOutOfView(int index, float ratio) const; // ratio: 0 is the row's beginning, 1 its end.
    Direction GetMoveDirection() const;                // None as long as the rows needn't be placed again.
    Widget* GetContent();                              // Holds the rows, as long as the whole list.

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnMove(Panel&) override;
    void OnViewResized(Vector2 before) override;
    int Margin() const;
    void MeasureRows();
    int MeasureRow(int index) const;
    void StretchAcross(ReuseTableItem& row) const;
    void PlaceRows(bool wasEmpty = false); // Places all rows one after the other.
    void Layout();                         // Makes and fills the rows near the view.
    int FindRowAt(int position) const;
    Vector3 PlaceForRow(int index, float ratio) const;
    void PlaceRow(ReuseTableItem& row, int index);
    ReuseTableItem* ObtainRow(int type);
    ReuseTableItem* CreateRow(int type);
    void Recycle(ReuseTableItem* row);
    void GiveBackRows();

    float strength = 13;
    int rowSpacing = 0;
    std::vector<Ref<ReuseTableItem>> prefabs;

    std::vector<ReuseTableItemInfo> rows_;
    std::vector<Ref<ReuseTableItem>> activeRows_, idleRows_;
    DelegateGetItemSize getItemSize_;
    Refresh onRefresh_;
    Ref<Widget> content_;
    int totalLength_ = 0, lastLayoutPosition_ = 0;
    bool isInitialised_ = false;
    DESCRIBE(ReuseScrollListTable, RecyclingList, strength, rowSpacing, prefabs)
};
