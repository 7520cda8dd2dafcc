// Builds the board of the chosen stage from its map (StageBuilder.h): cells, chips and goals.
#pragma once
#include "engine/scene/Sequence.h"

namespace BoardSetUp {
Sequence Build(); // Spread over several frames, so that the loading screen never freezes.
void RegisterMissions();
void FindFirstMove(); // Changes chips that the map leaves to chance until there is a move.
void ShowWhole();
}
