// The moments at which a lesson may start.
#pragma once
#include "engine/base/Reflect.h"

enum class TutorialTrigger {
    // Numbered by position from 0, so an entry inserted in the middle changes the number of each
    // one after it.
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
    // Its value, 17, is the number of triggers.
    Max
};
// Max is described like a trigger, so code that goes through the described entries has to leave it
// out itself.
DESCRIBE_ENUM(TutorialTrigger, CompleteIntro, LevelPopupOpen, LevelClear, LevelStart, CompleteTutorial, FirstOpenMenu,
              GetReward, LevelAllClear, EnterNightLobby, OverLevelPopupOpen, OverClearLevelMode, FirstHeartNone,
              FirstNHeartNone, FirstWishLamp, FirstGuildOccupyTicketNone, FirstGuildTowerTicketNone,
              GetZentilLevelPopupOpen, Max)

enum class TutorialMenuKind { Character, GuildOccupy, GuildTower, League, WishOrb, Max };
// Max, here 5, counts the menus before it.
DESCRIBE_ENUM(TutorialMenuKind, Character, GuildOccupy, GuildTower, League, WishOrb, Max)
