// Pictures under tiles: found when the last tile over them is gone.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "engine/scene/Sequence.h"
#include <map>

class AreaInfo;
class CoverContainer;
struct HiddenCoverInfo;
namespace Table {
struct tb_IngameObject;
}

struct HiddenPictureUnit {
    const Table::tb_IngameObject* record = nullptr;
    Ref<CoverContainer> pictureView; // Belongs to its upper left cell.
    int tileCount = 0;               // Tiles that still cover the picture.
};

class HiddenPictureHandler : public GimmickHandlerBase {
public:
    std::map<int, HiddenPictureUnit> pictures; // By id.

    void Register(AreaInfo* cell, const HiddenCoverInfo& info);
    void HideBeforeIntro() override { Show(false); }
    void ShowAfterIntro() override { Show(true); }

private:
    void Show(bool show);
    void OnTileGone(int id);
    Sequence Reveal(int id);
};
