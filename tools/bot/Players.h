// Three players of different strength, none of whom ever changes: so what their plays say is about the map alone.
#pragma once
#include "board/HintManager.h"
#include <optional>

enum class PlayerKind { Beginner, Steady, Expert }; // takes any move; the best of three; the best of all
DESCRIBE_ENUM(PlayerKind, Beginner, Steady, Expert)

namespace Players {
// What the move itself hits of the goals, and what it makes.
float Judge(const HintInfo& move);
// None: there is no move.
std::optional<HintInfo> Choose(PlayerKind kind, const std::vector<HintInfo>& moves);
// Where gravity can be turned: beginners turn it now and then, the others when no move that they see brings a goal
// nearer.
bool WantsToTurn(PlayerKind kind, const std::vector<HintInfo>& moves);
void Make(const HintInfo& move);
}
