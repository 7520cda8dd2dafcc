// Three players of different strength, none of whom ever changes: so what their plays say is about the map alone.
#pragma once
#include "board/moves/HintManager.h"
#include "util/Elements.h"
#include <optional>

enum class PlayerKind { Beginner, Steady, Expert }; // They take any move, the best of three, and the best of all.
DESCRIBE_ENUM(PlayerKind, Beginner, Steady, Expert)

namespace Players {
// The goals that the move itself hits, and the chips that it makes, while the board falls that way.
float Judge(const HintInfo& move, Direction gravity);
// Nothing if there is no move.
std::optional<HintInfo> Choose(PlayerKind kind, const std::vector<HintInfo>& moves);
// Where gravity can be turned: beginners turn it now and then, the others when the moves that they see do more that
// way, or none brings a goal nearer. Empty if it stays.
std::optional<Direction> ChooseGravity(PlayerKind kind, const std::vector<HintInfo>& moves);
void Make(const HintInfo& move);
}
