// Names that the friends' screens and the results share with their content.
#pragma once
#include <string_view>

namespace RewardSound {                                                                  // Rows of the Sound table.
constexpr std::string_view Shimmer = "reward-shimmer", RevealShimmer = "reveal-shimmer"; // Loops.
constexpr std::string_view Appears = "reward", Reveal = "fanfare", FriendMoves = "friend-arrives";
}
namespace ResultText {                                                              // Locale keys.
constexpr std::string_view Title = "REWARD_TITLE", ZoneTitle = "REWARD_ZONE_TITLE"; // {0}: the zone.
constexpr std::string_view TapToOpen = "REWARD_TAP_OPEN", TapToClose = "REWARD_TAP_CLOSE";
constexpr std::string_view Lamp = "REWARD_LAMP_TITLE", TopLevelNote = "REWARD_TOP_LEVEL_NOTE";
constexpr std::string_view Came = "REWARD_CAME_{}"; // The number is that of a GetType.
}
namespace FriendText {                                 // Locale keys.
constexpr std::string_view Level = "FRIEND_LEVEL";     // {0}.
constexpr std::string_view Opens = "LOBBY_MENU_OPENS"; // {0}: a stage.
constexpr std::string_view MeetByQuest = "HINT_QUEST"; // {0}: what it asks for.
constexpr std::string_view Bonus =
    "FRIEND_BONUS_{}"; // The number is that of an IngameType; {0}: the size of the bonus.
}
namespace InviteText { // Locale keys.
constexpr std::string_view NotYet = "INVITE_NOT_YET";
}
