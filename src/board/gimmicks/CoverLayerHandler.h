// Fog and dark clouds: they protect the cell below until they are gone.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "board/Hold.h"
#include "engine/scene/Sequence.h"
#include "util/Elements.h"
#include <map>
#include <vector>

class AreaInfo;
class Chip;

class CoverLayerHandler : public GimmickHandlerBase {
public:
    bool hitSoundArmed = false; // Set once in each pass that breaks chips: the next cover that goes is heard.

    void Register(ChipElement element, AreaInfo* cell);
    void OnBoardBuilt();
    bool IsCoverLayerCell(const AreaInfo* cell) const;
    const std::vector<Ref<AreaInfo>>* GetCoverCells(ChipElement element) const; // Null if the map has no such cover.
    void RemoveCoverCell(const AreaInfo* cell);

    // Hits wait for the next pass of the board loop. False for a hit that waits already.
    bool QueueCoverHit(AreaInfo* cell, float delay);
    bool IsCoverHitQueued(const AreaInfo* cell, float delay) const;
    bool QueueSideCoverHits(const Chip* chip, AreaInfo* cell, float delay, Direction sides);
    int GetQueuedHitCount() const { return int(queuedHits_.size()); }
    void ApplyQueuedHits();

    bool Damage(AreaInfo* cell); // Hits at once. True if the cover is gone.
    bool ClearAllCovers();       // True if there were any.

    HoldList playingClouds; // Clouds whose idle effect plays, or is about to.

private:
    struct QueuedHit {
        Ref<AreaInfo> cell;
        float delay;
        bool operator==(const QueuedHit&) const = default;
    };
    static void UnlinkSide(AreaInfo& cell, Direction side);
    void PlayHitSound();
    Sequence DamageAfter(Ref<AreaInfo> cell, float delay);

    std::map<ChipElement, std::vector<Ref<AreaInfo>>> coverCells_;
    std::vector<QueuedHit> queuedHits_;
};
