// What chips hand out when they are hit or broken.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <unordered_map>
#include <vector>

class ChipAbstract;

class BreakDropHandler : public GimmickHandlerBase {
public:
    // What the map gives it replaces what its row says.
    void Register(ChipAbstract* chip, const std::vector<ChipElement>& given = {});
    void LaunchDrops(ChipAbstract* chip); // the whole list, each time
    bool HasDrops(const ChipAbstract* chip) const { return drops_.contains(chip); }
    void RemoveDrops(const ChipAbstract* chip) { drops_.erase(chip); }
    void Clear() override { drops_.clear(); }

private:
    std::unordered_map<Ref<ChipAbstract>, std::vector<ChipElement>> drops_;
};
