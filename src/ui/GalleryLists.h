// Fills the long lists of the gallery, which hold more than a template could, and plays its box and its stamp.
#pragma once
#include "ui/ReuseScrollListGrid.h"
#include "ui/ReuseScrollListTable.h"

class UIBoxOpenAnimation;
class UIPage;
class UIStampAnimation;

class GalleryLists : public Component {
public:
    void OnFirstFrame() override;

private:
    void FillStage(ReuseScrollItem* row, int index);
    int GetNoteSize(int index, int type, ReuseTableItem* row);
    void FillNote(ReuseTableItem* row, int index);
    void OnClicked_Page(int step);
    void OnClicked_Box();
    void OnClicked_Stamp();

    Ref<ReuseScrollListGrid> stages;
    Ref<ReuseScrollListTable> notes;
    Ref<UIPage> pages;
    Ref<UIBoxOpenAnimation> box;
    Ref<UIStampAnimation> stamp;
    DESCRIBE(GalleryLists, Component, stages, notes, pages, box, stamp, OnClicked_Page, OnClicked_Box, OnClicked_Stamp)
};
