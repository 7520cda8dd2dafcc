// The names of the motions in ObjectActionList: a group, and below it the actions in it. A group without any holds one
// action of its own name. What options an action has, and of which type, shows its entry in
// content/PrefabComponent/ObjectActionList.json.
#pragma once
#include "engine/base/ForEach.h"
#include <string_view>

namespace ActionName {
#define NAME(_, name) constexpr std::string_view name = #name;

// Chips: how they fall, land, give way to what lands on them, stand again, and come.
FOR_EACH(NAME, _, Fall, CellTime, BreakDelay, FallSpeed)
FOR_EACH(NAME, _, Landing, ReturnToRest, Bump, CellWaveBump)
FOR_EACH(NAME, _, ChipAppear, Appear, LargeAppear)
FOR_EACH(NAME, _, CellAppear, CoverAppear, SlotAppear)

// Bundles: what chips do when a blow hits them, or passes beside them. The table of combinations names them.
FOR_EACH(NAME, _, MoveAction, RotateAction, ScaleAction)

// Flights, and what magnets pull.
FOR_EACH(NAME, _, Launch, RocketFlight)
FOR_EACH(NAME, _, Magnet, PullCurve, CellDuration, StartDelay)
FOR_EACH(NAME, _, Shuffle, Gather, Spread)
FOR_EACH(NAME, _, MissionFlight)
FOR_EACH(NAME, _, NumberFlight)

// The board as a whole.
FOR_EACH(NAME, _, Intro, IntroStart, IntroRow)
FOR_EACH(NAME, _, StageStart, StartWaveDelay, StartWaveStep)
FOR_EACH(NAME, _, Periodic, PeriodicWaveStep, PeriodicInterval)
FOR_EACH(NAME, _, MissionWave, MissionWaveDelay, MissionWavePop, MissionWaveRing, GlowBatch, GlowWait)
FOR_EACH(NAME, _, Fever, FeverFlight, TurnCounterGrows, TurnCounterRests)
FOR_EACH(NAME, _, BoardSlide, HudMove)
FOR_EACH(NAME, _, ClipPanelMove, LeastTime, MostTime, Speed, MoveCurve)

#undef NAME
}
