/*
 * Sends icons or whole covers from the board to a counter and reports their arrival through a
 * callback. Icons go through FlyIcon, covers are moved to the HUD themselves, and both end in
 * StartFlight, which pairs the curved movement with a timed sequence. If the HUD, the goal's
 * place, the effect or the motion is missing, the callback runs at once, so that counts go on
 * without the picture. Sounds and sorting orders share state across flights.
 */
#include "board/views/MissionCollectEffect.h"
#include "board/BoardHud.h"
#include "board/Directions.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/animation/Tween.h"
#include "engine/base/Random.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Panel.h"
#include "rules/stages/MissionInfo.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float GoalFlightTime = 0.7f;   // Seconds. Flights to gimmicks have a constant of their own.
constexpr float SizeInGoal = 0.35f;      // A picture that was found shrinks to this size.
constexpr double TickSeconds = 4.5 / 60; // Seconds between two sounds: at most every fifth frame has one.

// The place of a goal on the HUD, if it is shown.
std::optional<Vector3> FindSlot(const MissionInfo& mission) {
    const auto* hud = BoardHud::Get();
    const SceneObject* slot = hud ? hud->GetMissionSlotTransform(mission.index) : nullptr;
    return slot ? std::optional(slot->Position()) : std::nullopt;
}

Sequence Arrive(float seconds, Action arrived) {
    // The token lives as long as this sequence, so the board counts as busy until the callback has
    // returned, not just until the time is up.
    const Hold token = GimmickManager::AcquireBusyToken("collected");
    co_await Seconds(seconds);
    arrived();
}
}

void MissionCollectEffect::FlyMissionTarget(const MissionInfo& mission, Vector3 from, std::string_view icon) {
    // The callback runs after the flight and keeps references to this object and the mission, so
    // both must outlive it. The HUD is fetched again because it may have gone in the meantime.
    const auto arrived = [this, &mission] {
        // A door's goal ticks down with each key, all others show what is left by now.
        if (auto* hud = BoardHud::Get())
            hud->UpdateMissionCount(mission, mission.element == ChipElement::Merge_Door ? GoalCount::OneLess
                                                                                        : GoalCount::WhatIsLeft);
        PlayTick(mission);
    };
    const auto slot = FindSlot(mission);
    if (slot)
        FlyIcon(from, *slot, icon, GoalFlightTime, arrived);
    else
        arrived();
}

// Things that arrive together are heard one after the other, since all at once they would roar.
void MissionCollectEffect::PlayTick(const MissionInfo& mission) {
    // The limit is 0.075 seconds. At 60 frames per second, a sound 4 frames after the last (0.067)
    // is dropped and one 5 frames after it (0.083) is heard. The absolute value keeps a clock that
    // has jumped back from silencing the sounds for long.
    if (std::abs(Time::Now() - lastTick_) < TickSeconds) return;
    lastTick_ = Time::Now();
    SoundManager::PlaySound(mission.record->MissionCountSfx);
}

void MissionCollectEffect::FlyToPoint(Vector3 from, Vector3 to, std::string_view icon, const std::string& arrivalSound,
                                      const Action& arrived) {
    // The sound belongs to the arrival, so it is also heard when no icon can fly.
    FlyIcon(from, to, icon, TableManager::GetConstFloat(ConstKey::ConditionFlightTime), [arrivalSound, arrived] {
        SoundManager::PlaySound(arrivalSound);
        arrived();
    });
}

void MissionCollectEffect::FlyIcon(Vector3 from, Vector3 to, std::string_view icon, float seconds,
                                   const Action& arrived) {
    const auto* hud = BoardHud::Get();
    SceneObject* panel = hud ? hud->GetFxPanelTransform() : nullptr;
    const FxRef fx = panel ? FxManager::PlayFx("Mission_Fly", {.parent = panel,
                                                               .position = panel->ToLocal(from),
                                                               .layer = SortingLayer::UIFx,
                                                               .order = TakeSortingOrder(),
                                                               .sprites = {FindSprite(icon)}})
                           : nullptr;
    if (!fx) return arrived();
    // The callback holds the effect during the flight and stops it before it reports the arrival.
    StartFlight(*fx->GetObject(), to, seconds, [fx, arrived] {
        FxManager::StopFx(fx);
        arrived();
    });
}

void MissionCollectEffect::FlyCoverToMission(const MissionInfo& mission, CoverContainer* cover, const Action& arrived) {
    const auto slot = FindSlot(mission);
    // A slot is found only through the HUD, so the HUD exists whenever there is a slot.
    SceneObject* panel = slot ? BoardHud::Get()->GetFxPanelTransform() : nullptr;
    if (!panel || !cover) return arrived();
    // The new parent must be set before the flight starts, because StartFlight reads the local
    // position and converts the goal into the parent's space. The scale for the shrinking is read
    // after it for the same reason.
    cover->GetObject()->SetParent(panel, true);
    cover->GetObject()->SetLayerOfAll(panel->Layer());
    cover->SetSortingOrder(TakeSortingOrder(), SortingLayer::UIFx);
    cover->PlayClip(ObjectAnimDefine::OB_hit);
    auto* shrink = TweenScale::Begin(cover->GetObject(), GoalFlightTime, cover->GetObject()->LocalScale() * SizeInGoal);
    shrink->usesGameTime = true;
    // The cover is not removed here. What becomes of it at the goal is up to the callback.
    StartFlight(*cover->GetObject(), *slot, GoalFlightTime, arrived);
}

// Flies in an arch, no higher than the upper edge of the board.
void MissionCollectEffect::StartFlight(SceneObject& object, Vector3 to, float seconds, const Action& arrived) {
    constexpr float cell = BoardSpace::CellSize, top = 323.5f;
    const auto* action = ObjectActionList::GetSelfNamedAction(ActionName::MissionFlight);
    if (!action) return arrived();
    const auto option = [&](size_t index) { return action->GetOptionFloat(index); };
    const Vector3 start = object.LocalPosition();
    // Options 0 and 1 are measured in cells, 2 and 3 in plain units that widen the range. If a
    // cell measured 60, the options 1, 2, 20 and 30 would put the control point 60 to 80 to the
    // side and 120 to 150 up.
    const float side = option(0) * cell, rise = option(1) * cell;
    Vector3 middle = start + Vector3{Random::Range(side, side + option(2)), Random::Range(rise, rise + option(3)), 0};
    // Picking a new height at random, instead of cutting it off at the top, keeps the arches
    // apart. An object that starts above the top gets exactly the top.
    if (middle.y > top) middle.y = Random::Range(std::min(start.y, top), top);
    // Spreads the arrivals of things that set off together. The movement and the callback below
    // must both use this changed time, or the count would change before or after the picture
    // lands.
    seconds += Random::Range(0.0f, 0.2f);
    BezierQuadratic::BeginWithControlPoint(&object, seconds, middle, object.Parent()->ToLocal(to), action->AnimCurve);
    IngameClock::StartRoutine(Arrive(seconds, arrived));
}

int MissionCollectEffect::TakeSortingOrder() {
    // The HUD isn't tested here, so callers have to find its panel first, as both do.
    const SceneObject* object = BoardHud::Get()->GetFxPanelTransform();
    const auto* panel = object->Get<Panel>();
    // Leaves ten orders for each flight: over a panel at 100, the first gets 100, the next 110,
    // then 120.
    return (panel ? panel->sortingOrder : 0) + 10 * flightCount_++;
}
