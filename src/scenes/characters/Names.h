// Names that the friends' screens share with their content.
#pragma once
#include <string_view>

namespace FriendText {                                 // Locale keys.
constexpr std::string_view Level = "FRIEND_LEVEL";     // {0}.
constexpr std::string_view Opens = "LOBBY_MENU_OPENS"; // {0}: a stage.
constexpr std::string_view MeetByQuest = "HINT_QUEST"; // {0}: what it asks for.
constexpr std::string_view Bonus =
    "FRIEND_BONUS_{}"; // The number is that of an IngameType; {0}: the size of the bonus.
}
