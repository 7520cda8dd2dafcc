// Names that the lobby shares with its content.
#pragma once
#include <string_view>

namespace LobbySound { // Rows of the Sound table.
// Arrow and Cover share one sound, so changing that row of the table changes both.
constexpr std::string_view Arrow = "page", StarFlies = "star-1", GoldFlies = "coin", Cover = "page",
                           WishStarts = "wish-lamp", ZoneChosen = "select";
constexpr std::string_view Epilogue = "meadow", NightStory = "lobby-night";
}
namespace LobbyFx {
constexpr std::string_view Figure = "Kit_Twinkles", Happy = "Creature_Joy", StarFlies = "Star_Fly",
                           StarLands = "Star_Earned", GoldFlies = "Event_Gold", GoldLands = "Money_Land";
}
namespace LobbyText {                             // Locale keys.
constexpr std::string_view Stage = "LOBBY_STAGE"; // {0}.
// AllPlayed has two places: the title of the start button by day, and the stage label itself by
// night.
constexpr std::string_view AllPlayed = "LOBBY_ALL_PLAYED", NightChoose = "LOBBY_NIGHT_CHOOSE";
constexpr std::string_view MenuOpens = "LOBBY_MENU_OPENS"; // {0}: the stage.
// Gets one number, the NightPlayStage constant plus one.
constexpr std::string_view NightOpens = "LOBBY_NIGHT_OPENS";
constexpr std::string_view NightFartherTitle = "LOBBY_NIGHT_FARTHER_TITLE", NightFarther = "LOBBY_NIGHT_FARTHER";
constexpr std::string_view OfferOver = "LOBBY_OFFER_OVER", OfferForYou = "SHOP_FOR_YOU";
constexpr std::string_view WelcomeTitle = "LOBBY_WELCOME_TITLE", Welcome = "LOBBY_WELCOME";
constexpr std::string_view StoryLocked = "STORY_LOCKED", NightStoryLocked = "NIGHT_STORY_LOCKED";
}
namespace HeartText { // Locale keys.
constexpr std::string_view Next = "HEARTS_NEXT", Full = "HEARTS_ALL", Endless = "HEARTS_ENDLESS";
constexpr std::string_view Refill = "HEARTS_REFILL", Refused = "HEARTS_REFUSED";
}
namespace MapText { // Locale keys.
// ZoneName is filled with both values. The night guide gives ZoneNumber only the first, so a {1}
// in that text would have nothing to show.
constexpr std::string_view ZoneName = "MAP_ZONE",
                           ZoneNumber = "MAP_ZONE_NUMBER"; // {0}: the zone's number, {1}: its name.
constexpr std::string_view Stages = "MAP_STAGES";          // {0}: the first stage, {1}: the last.
constexpr std::string_view Locked = "MAP_LOCKED", NoWish = "MAP_NO_WISH";
// The three texts of PopupZoneUpdateReady: title, line below and description.
constexpr std::string_view AllDays = "MAP_ALL_DAYS", AllDaysClear = "MAP_ALL_DAYS_CLEAR",
                           AllDaysDesc = "MAP_ALL_DAYS_DESC"; // {0}: the player's name.
// The same three for the night. AllNightsDesc is filled like AllDaysDesc, so {0} is the player's
// name here too.
constexpr std::string_view AllNights = "MAP_ALL_NIGHTS", AllNightsClear = "MAP_ALL_NIGHTS_CLEAR",
                           AllNightsDesc = "MAP_ALL_NIGHTS_DESC";
}
namespace HudColor { // Colours of the time that is left.
// Red, green and blue in hex: full red with the other two at 143 of 255, which makes a light red.
constexpr std::string_view Warning = "#ff8f8f";
}
