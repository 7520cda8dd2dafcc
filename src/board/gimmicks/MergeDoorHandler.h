// Doors take a key from beside them, one after the other.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/scene/Sequence.h"

class MergeDoorHandler : public GimmickHandlerBase {
public:
    void RegisterDoor(AreaInfo* cell);
    bool CanMerge() const { return FindMerge().key; }
    Sequence MergeAll(); // until no door has a key, and all that took one are broken
    void Clear() override { doors_.clear(); }

private:
    struct Merge {
        AreaInfo* door = nullptr;
        Chip* key = nullptr; // none: there is nothing to merge
    };
    Merge FindMerge() const;
    static Sequence Report(Ref<AreaInfo> door);

    std::vector<Ref<AreaInfo>> doors_; // by x, then y
};
