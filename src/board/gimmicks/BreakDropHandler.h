// The objects that chips hand out when they are hit or broken.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <unordered_map>
#include <vector>

class Chip;

class BreakDropHandler : public GimmickHandlerBase {
public:
    // Gifts named by the map replace those of the row.
    void Register(Chip* chip, const std::vector<ChipElement>& given = {});
    void LaunchDrops(Chip* chip); // Hands out the whole list, each time.
    bool HasDrops(const Chip* chip) const { return drops_.contains(chip); }
    const std::vector<ChipElement>* GetDrops(const Chip* chip) const; // Null if it hands out nothing.
    void RemoveDrops(const Chip* chip) { drops_.erase(chip); }
    void Clear() { drops_.clear(); }

private:
    std::unordered_map<Ref<Chip>, std::vector<ChipElement>> drops_;
};
