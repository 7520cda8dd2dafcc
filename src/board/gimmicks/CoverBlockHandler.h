// What lies in the slot under a chip, and is worn down by what happens on its cell: flower beds and the tiles over
// hidden pictures.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "board/Hold.h"
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <vector>

class AreaInfo;

class CoverBlockHandler : public GimmickHandlerBase {
public:
    void RegisterCover(AreaInfo* cell, ChipElement element, int grade);
    void Clear() override;

    bool CanDamage(const AreaInfo* cell) const;
    void Damage(AreaInfo* cell, int damage, bool isMissionCheck);
    bool HitNow(AreaInfo* cell, int damage); // true: no cover is left
    // One hit of each cover takes effect in a pass of the board loop; the others wait for the next ones. Not forced:
    // not where a hit is on its way already.
    bool QueueHit(AreaInfo* cell, bool force);
    void ApplyPendingHits();

private:
    struct PendingCoverHit {
        Ref<AreaInfo> cell;
        int count;
    };
    void AddPending(AreaInfo* cell, int count);

    std::vector<PendingCoverHit> pendingHits_;
    Hold token_; // while there are some
};
