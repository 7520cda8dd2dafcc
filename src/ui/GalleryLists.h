// Fills the long lists of the gallery, which hold more than a template could.
#pragma once
#include "ui/ReuseScrollListGrid.h"
#include "ui/ReuseScrollListTable.h"

class UIPage;

class GalleryLists : public Component {
public:
    void OnFirstFrame() override;

private:
    void FillStage(ReuseScrollItem* row, int index);
    int GetNoteSize(int index, int type, ReuseTableItem* row);
    void FillNote(ReuseTableItem* row, int index);
    void OnClicked_Page(int step);

    Ref<ReuseScrollListGrid> stages;
    Ref<ReuseScrollListTable> notes;
    Ref<UIPage> pages;
    DESCRIBE(GalleryLists, Component, stages, notes, pages, OnClicked_Page)
};
