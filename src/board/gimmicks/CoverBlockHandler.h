// Covers in the slot under a chip, which are worn down by hits and matches on their cell: flower beds and the tiles
// over hidden pictures.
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

    bool CanDamage(const AreaInfo* cell) const;
    void Damage(AreaInfo* cell, int damage, bool isMissionCheck);
    bool HitNow(AreaInfo* cell, int damage); // True if no cover is left.
    // A cover takes one hit in each pass of the board loop; the others wait for the next passes. Without force, no hit
    // is added where one is on its way.
    bool QueueHit(AreaInfo* cell, bool force);
    void ApplyPendingHits();

private:
    struct PendingCoverHit {
        Ref<AreaInfo> cell;
        int count;
    };
    void AddPending(AreaInfo* cell, int count);

    std::vector<PendingCoverHit> pendingHits_;
    Hold token_; // Held while hits wait.
};
