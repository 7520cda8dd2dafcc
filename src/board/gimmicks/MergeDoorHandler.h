// Doors take a key from beside them, one after the other.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/scene/Sequence.h"

class MergeDoorHandler : public GimmickHandlerBase {
public:
    void RegisterDoor(AreaInfo* cell);
    bool CanMerge() const { return FindMerge().key; }
    Sequence MergeAll(); // Continues until no door has a key, and all doors that took one are broken.

private:
    struct Merge {
        AreaInfo* door = nullptr;
        Chip* key = nullptr; // Null if no door has a key.
    };
    Merge FindMerge() const;
    static Sequence Report(Ref<AreaInfo> door);

    std::vector<Ref<AreaInfo>> doors_; // By x, then y.
};
