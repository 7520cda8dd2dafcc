// The screens of the game.
#pragma once
#include "engine/base/Reflect.h"

enum class SceneType {
    None,
    Empty,
    Launcher,
    Title,
    Lobby,
    Ingame,
    Popup,
    Character,
    StarAdventure,
    WishLamp,
    Shop,
    Achieve,
    BattlePass,
    QelPass,
    Loading, // Between two main scenes.
    Tutorial,
    // Its value, 16, is the number of screens and states before it, so a new entry belongs above.
    Max
};
// A new entry has to be added here too.
DESCRIBE_ENUM(SceneType, None, Empty, Launcher, Title, Lobby, Ingame, Popup, Character, StarAdventure, WishLamp, Shop,
              Achieve, BattlePass, QelPass, Loading, Tutorial, Max)
