// Champagnes fill up with what they wait for, burst, and shoot along their row or column to the edge of the board.
#pragma once
#include "board/gimmicks/ConditionUnit.h"

class AreaInfo;
class Chip;
struct SizedTargetLayerInfo;

class ChampagneUnit : public ConditionUnit, public std::enable_shared_from_this<ChampagneUnit> {
public:
    UseRef<Chip> chip;
    std::vector<Ref<AreaInfo>> cells; // The upper left cell comes first.

    bool Init(Chip* chip, const SizedTargetLayerInfo& record);    // False if it can't be placed there.
    bool TryTake(MissionType kind, ChipElement element) override; // Takes nothing under covers.
    std::string_view GetArrivalSound() const override;

private:
    void Complete() override;
    void Fire();
    Direction direction_ = Direction::Invalid;
};

class ChampagneHandler : public ConditionHandler<ChampagneUnit> {
public:
    void Register(Chip* chip);
    const ChampagneUnit* GetUnit(const Chip* chip) const; // Null for all other chips.
    void RemoveUnit(int id);
};
