// Fog and dark clouds: what lies under them is out of reach until they are gone.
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
    bool hitSoundArmed = false; // the next hit that destroys a cover is heard: once in a pass that breaks chips

    void Register(ChipElement element, AreaInfo* cell);
    void OnBoardBuilt();
    void Clear() override;
    bool IsCoverLayerCell(const AreaInfo* cell) const;
    void RemoveCoverCell(const AreaInfo* cell);

    // Hits wait for the next pass of the board loop. Equal ones are one: true when this one is new.
    bool QueueCoverHit(AreaInfo* cell, float delay);
    bool IsCoverHitQueued(const AreaInfo* cell, float delay) const;
    bool QueueSideCoverHits(const Chip* chip, AreaInfo* cell, float delay, Direction sides);
    int GetQueuedHitCount() const { return int(queuedHits_.size()); }
    void ApplyQueuedHits();

    bool Damage(AreaInfo* cell); // one hit now; true when the cover is gone after it
    bool ClearAllCovers();       // true: there were some

    HoldList playingClouds; // whose idle effect waits to play or plays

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
