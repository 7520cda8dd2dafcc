// Names that the results share with their content.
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
