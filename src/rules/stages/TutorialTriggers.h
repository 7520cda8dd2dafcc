// Whether something that happened starts a tutorial.
#pragma once
#include "engine/base/Reflect.h"

enum class TutorialTrigger {
    CompleteIntro,
    LevelPopupOpen,
    LevelClear,
    LevelStart,
    CompleteTutorial,
    FirstOpenMenu,
    GetReward,
    LevelAllClear,
    EnterNightLobby,
    OverLevelPopupOpen,
    OverClearLevelMode,
    FirstHeartNone,
    FirstNHeartNone,
    FirstWishLamp,
    FirstGuildOccupyTicketNone,
    FirstGuildTowerTicketNone,
    GetZentilLevelPopupOpen,
    Max
};
DESCRIBE_ENUM(TutorialTrigger, CompleteIntro, LevelPopupOpen, LevelClear, LevelStart, CompleteTutorial, FirstOpenMenu,
              GetReward, LevelAllClear, EnterNightLobby, OverLevelPopupOpen, OverClearLevelMode, FirstHeartNone,
              FirstNHeartNone, FirstWishLamp, FirstGuildOccupyTicketNone, FirstGuildTowerTicketNone,
              GetZentilLevelPopupOpen, Max)

enum class TutorialMenuKind { Character, GuildOccupy, GuildTower, League, WishOrb, Max };
DESCRIBE_ENUM(TutorialMenuKind, Character, GuildOccupy, GuildTower, League, WishOrb, Max)

namespace GameUtil {
// The condition stands in the tutorial's row, the value tells what happened.
bool CheckTutorialTrigger(TutorialTrigger trigger, std::string_view condition, std::string_view value);
}
