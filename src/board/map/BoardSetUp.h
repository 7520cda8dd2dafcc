// Builds the board of the chosen stage from its map (StageBuilder.h): cells, chips and goals.
#pragma once

namespace BoardSetUp {
void Build();
void RegisterMissions();
void FindFirstMove(); // Changes chips that the map leaves to chance until there is a move.
void ShowWhole();
}
