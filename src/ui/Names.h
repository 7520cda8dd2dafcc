// Names that the popups share with their content.
#pragma once
#include <string_view>

namespace PopupPiece { // Templates in content/Popup, content/UI.
constexpr std::string_view Dim = "Dim", Background = "Background", Toast = "Toast";
}
namespace PopupMessage { // Broadcast to a popup's objects once it has its place before its camera.
constexpr std::string_view Attached = "OnAttachedToCamera";
}
namespace PopupSound {
constexpr std::string_view Open = "popup-open", Close = "popup-close";
}
namespace WidgetConst {                                              // Rows of the Const table.
constexpr std::string_view NicknamePattern = "TypedNicknamePattern", // Both match what can't be typed;
    SentencePattern = "TypedSentencePattern";                        // {letters} means all letters and digits.
constexpr std::string_view LoginRewardStage = "LoginRewardStage", LoginRewardCount = "LoginRewardCount";
}
namespace StarText { // Locale keys.
constexpr std::string_view GuideTitle = "STARS_MISSING", Guide = "STARS_MISSING_DESC";
}
namespace RewardText { // Locale keys.
constexpr std::string_view Level = "PROFILE_LEVEL", TopLevel = "REWARD_TOP_LEVEL";
}
namespace BoxSound {
constexpr std::string_view Lid = "box-open", Shake = "box-shake";
}
namespace StampSound {
constexpr std::string_view Hit = "stamp";
}
namespace PopupText { // Locale keys.
constexpr std::string_view Ok = "COMMON_OK", Cancel = "COMMON_CANCEL";
constexpr std::string_view Notice = "COMMON_NOTICE"; // Title of questions without one of their own.
}
