// Gimmicks with numbers, which can only be removed in their order.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <map>
#include <vector>

class Chip;

class OrderRemoveHandler : public GimmickHandlerBase {
public:
    int currentOrder = 1;

    void Register(int order, Chip* chip);
    bool IsLockedByOrder(const Chip* chip) const; // False for chips without a number.

private:
    int GetOrder(const Chip* chip) const;
    void Refresh(Chip* chip, int order);
    void OnGone(Chip* chip, int order);

    std::map<int, std::vector<UseRef<Chip>>> chips_; // Those that are left, by their order.
    bool orderSoundPlayed_ = false;                  // One sound is enough for all that are unlocked together.
};
