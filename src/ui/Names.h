// Names that the popups share with their content.
#pragma once
#include <string_view>

namespace PopupPiece { // templates in content/Popup, content/UI
constexpr std::string_view Dim = "Dim", Background = "Background", Toast = "Toast";
}
namespace PopupMessage { // broadcast to a popup's objects once it has its place before its camera
constexpr std::string_view Attached = "OnAttachedToCamera";
}
namespace PopupSound {
constexpr std::string_view Open = "popup-open", Close = "popup-close";
}
namespace WidgetConst { // rows of the Const table
constexpr std::string_view NicknamePattern =
                               "TypedNicknamePattern", // matches what may not be typed; {letters} stands for
    SentencePattern = "TypedSentencePattern";          // all letters and digits
constexpr std::string_view LoginRewardStage = "LoginRewardStage", LoginRewardCount = "LoginRewardCount";
}
namespace StarText { // locale keys
constexpr std::string_view GuideTitle = "STARS_MISSING", Guide = "STARS_MISSING_DESC";
}
namespace RewardText { // locale keys
constexpr std::string_view Level = "PROFILE_LEVEL", TopLevel = "REWARD_TOP_LEVEL";
}
namespace BoxSound {
constexpr std::string_view Lid = "box-open", Shake = "box-shake";
}
namespace StampSound {
constexpr std::string_view Hit = "stamp";
}
namespace PopupText { // locale keys
constexpr std::string_view Ok = "COMMON_OK", Cancel = "COMMON_CANCEL";
constexpr std::string_view Notice = "COMMON_NOTICE"; // title of questions without one of their own
}
