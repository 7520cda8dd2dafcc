// The names of the motions in ObjectActionList: each group, followed by its actions. A group without actions has a
// single one of its own name. Their options and types are in content/PrefabComponent/ObjectActionList.json.
#pragma once
#include "engine/base/ForEach.h"
#include <string_view>

namespace ActionName {
#define NAME(_, name) constexpr std::string_view name = #name;

// Chips: how they fall, land, yield to what lands on them, return to rest, and appear.
FOR_EACH(NAME, _, Fall, CellTime, BreakDelay, FallSpeed)
FOR_EACH(NAME, _, Landing, ReturnToRest, Bump, WaveNudge)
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
