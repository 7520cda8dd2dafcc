// Names and colours that the screen of a stage shares with its content.
#pragma once
#include "engine/base/Math.h"
#include <string_view>

namespace StageText { // Locale keys; {0} is a number.
constexpr std::string_view Number = "STAGE_NUMBER", Bonus = "ABILITY_SKIN_PERCENT",
                           GravityLocked = "STAGE_GRAVITY_LOCKED", GravityCalm = "STAGE_GRAVITY_CALM",
                           BestScore = "STAGE_BEST_SCORE", Foothold = "STAGE_FOOTHOLD",
                           FootholdFlag = "STAGE_FOOTHOLD_FLAG", FootholdItem = "STAGE_FOOTHOLD_ITEM",
                           Leave = "STAGE_EXIT", LeavingCosts = "STAGE_EXIT_COSTS", LeavingIsFree = "STAGE_EXIT_FREE",
                           NotStored = "STAGE_NOT_STORED", LeavingTower = "STAGE_EXIT_TOWER",
                           LeavingField = "STAGE_EXIT_FIELD", LeaveTower = "STAGE_LEAVE_TOWER",
                           LeaveField = "STAGE_LEAVE_FIELD", GiveUp = "TURN_ADD_GIVE_UP", LeaveStage = "QUIT_LEAVE",
                           UsedItemsAreGone = "STAGE_EXIT_USED";
}
namespace StageSound {
constexpr std::string_view LowTurns = "turns-low", Clear = "cleared", ChooseBooster = "select";
constexpr std::string_view BoosterWaits = "reward-shimmer"; // Plays until it is stopped.
}
namespace StageColor {
constexpr Color Boost = Color::FromRgb(0xd6462f), BoostEdge = Color::FromRgb(0xffd35c); // Of points with a bonus.
constexpr Color Turns = Color::FromRgb(0x43284f), LowTurns = Color::FromRgb(0xd5303c);
}
