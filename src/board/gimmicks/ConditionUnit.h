// An object on the board that waits for a number of events of one kind, and shows how many are left: curtains and
// champagnes.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "util/Elements.h"
#include <map>
#include <memory>
#include <string_view>
#include <vector>

class GimmickConditionTarget;
namespace Table {
struct tb_IngameObject;
}

class ConditionUnit {
public:
    int id = 0;
    const Table::tb_IngameObject* conditionRow = nullptr;
    int remaining = 0; // Sinks as soon as an event is taken.
    int displayed = 0; // Sinks when the trail of an event arrives.
    Ref<GimmickConditionTarget> counter;

    virtual ~ConditionUnit() = default;
    virtual bool TryTake(MissionType kind, ChipElement element);
    virtual std::string_view GetArrivalSound() const = 0;
    Vector3 GetCounterPosition() const; // In the world.
    void CountArrived();
    void ShowCounter(bool show);
    void AddOpenElement(std::vector<ChipElement>& elements) const;

protected:
    bool SetCondition(ChipElement element, int count); // False for an unknown condition.
    virtual void Complete() = 0;
};

// The units of one kind, by id.
template <class Unit> class ConditionHandler : public GimmickHandlerBase {
public:
    std::map<int, std::shared_ptr<Unit>> units;

    // The event goes to the waiting unit with the lowest id. Null if none waits.
    std::shared_ptr<ConditionUnit> TakeMissionEvent(MissionType kind, ChipElement element) const {
        for (const auto& [id, unit] : units)
            if (unit->TryTake(kind, element)) return unit;
        return nullptr;
    }
    // Adds what the units that are not full yet wait for, each kind once.
    void CollectConditionElements(std::vector<ChipElement>& elements) const {
        for (const auto& [id, unit] : units) unit->AddOpenElement(elements);
    }
    void HideBeforeIntro() override {
        for (const auto& [id, unit] : units) unit->ShowCounter(false);
    }
    void ShowAfterIntro() override {
        for (const auto& [id, unit] : units) unit->ShowCounter(true);
    }
};
