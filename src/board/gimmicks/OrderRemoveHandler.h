// Gimmicks with numbers, which can only be removed in their order.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <map>
#include <vector>

class ChipAbstract;

class OrderRemoveHandler : public GimmickHandlerBase {
public:
    int currentOrder = 1;

    void Register(int order, ChipAbstract* chip);
    bool IsLockedByOrder(const ChipAbstract* chip) const; // of other chips: never
    void ResetOrder();
    void Clear() override;

private:
    int GetOrder(const ChipAbstract* chip) const;
    void Refresh(ChipAbstract* chip, int order);
    void OnGone(ChipAbstract* chip, int order);

    std::map<int, std::vector<UseRef<ChipAbstract>>> chips_; // not yet broken, by order
    bool orderSoundPlayed_ = false;                          // once for all that are unlocked together
};
