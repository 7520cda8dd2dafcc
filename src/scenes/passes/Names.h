// Names that passes, lamp and star adventure share with their content.
#pragma once
#include "engine/base/Math.h"
#include <string_view>

namespace PassText { // locale keys
constexpr std::string_view Reward = "STARS_REWARD";
}
namespace PassSound {
constexpr std::string_view Close = "popup-close", StarsFly = "star-1", Missions = "page", Select = "select";
}
namespace PassFx {
constexpr std::string_view StarFlies = "Star_Fly", StarLands = "Star_Earned";
}
namespace WishText {                                     // locale keys
constexpr std::string_view OnTheWay = "WISH_ON_THE_WAY"; // to the zone {0}
}
namespace WishColor {
constexpr Color Raised = Color::FromRgb(0xf9b708), Time = Color::FromRgb(0x43284f), Sooner = Color::FromRgb(0x3f8f4a);
}
