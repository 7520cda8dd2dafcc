// Names that the player's card shares with its content.
#pragma once
#include <string_view>

namespace ProfileText { // Locale keys.
constexpr std::string_view Level = "PROFILE_LEVEL", Stage = "PROFILE_STAGE", Friend = "PROFILE_FRIEND_HINT";
constexpr std::string_view Looks = "PROFILE_LOOKS", Frames = "PROFILE_FRAMES";
constexpr std::string_view ByCollection = "PROFILE_BY_COLLECTION", ByQuest = "HINT_QUEST",
                           PictureByQuest = "PROFILE_PICTURE_BY_QUEST", ByStars = "PROFILE_BY_STARS",
                           Locked = "PROFILE_LOCKED";
constexpr std::string_view NameRefused = "NICKNAME_REFUSED", NameLimit = "NICKNAME_LIMIT"; // {0}: letters.
}
