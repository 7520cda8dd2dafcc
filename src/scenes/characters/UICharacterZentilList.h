// All friends, those whom the player has met first, in one of five orders.
#pragma once
#include "core/StateWatch.h"
#include "ui/ReuseScrollListTable.h"
#include "ui/UICharacterZentilUnit.h"

class UICharacterZentilTableItem : public ReuseTableItem {
public:
    void SetRow(const std::vector<int>& characterIds, const UICharacterZentilUnit::ClickAction& onClick);
    UICharacterZentilUnit* FindUnit(int characterId) const;

private:
    std::vector<Ref<UICharacterZentilUnit>> units;
    Ref<Grid> cards;              // A few cards are centred in the row.
    Ref<SceneObject> left, right; // The plants beside a short row.
    DESCRIBE(UICharacterZentilTableItem, ReuseTableItem, units, cards, left, right)
};

class UICharacterZentilList : public StateWatch {
public:
    void Open(int focusedId); // 0: from the top.
    void OnClose();           // Clears the red dots of what was seen here.
    void ShowState() override;

    int FindRowIndex(int characterId) const; // -1: nowhere.
    void MoveToRow(int row, const Action& onDone) { reuseTableList->MoveToIndex(row, onDone); }
    UICharacterZentilUnit* FindUnit(int row, int characterId) const;

private:
    enum class ListRowType { Line, Grid, TextLine }; // Values are indices of the table's templates.
    struct Row {
        ListRowType type;
        std::vector<int> characterIds;
    };
    static std::vector<Row> MakeRows(const std::vector<int>& owned, const std::vector<int>& toCome);
    int GetRowSize(int index, int type, ReuseTableItem* original) const;
    void FillRow(ReuseTableItem* row, int index);

    void OnClicked_DetailOpen(int characterId);
    void OnClicked_Sort();
    void OnClicked_Collection();
    void OnClicked_PhotoAlbum();

    Ref<Label> labelCharCount, labelType;
    Ref<SceneObject> objLow, objHigh;
    Ref<SceneObject> objCollectionBtn, objCollectionReddot, objPhotoAlbumReddot;
    Ref<ReuseScrollListTable> reuseTableList;

    std::vector<Row> rows_;
    DESCRIBE(UICharacterZentilList, StateWatch, labelCharCount, labelType, objLow, objHigh, objCollectionBtn,
             objCollectionReddot, objPhotoAlbumReddot, reuseTableList, OnClicked_Sort, OnClicked_Collection,
             OnClicked_PhotoAlbum)
};
