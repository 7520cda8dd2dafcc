// Names that passes and lamp share with their content.
#pragma once
#include "engine/base/Math.h"
#include <string_view>

namespace PassText { // Locale keys.
// Some of these take values: Progress the amount and then the goal, Times the full rounds of a
// repeated quest, HeartsGift the most hearts with a pass, MoreFromQuests the multiple, and
// OverCoins the gold paid for medals.
constexpr std::string_view Progress = "PASS_PROGRESS", RewardTitle = "PASS_REWARD", RepeatTitle = "PASS_REPEAT_REWARD",
                           PastTitle = "PASS_PAST_REWARD", MoreMedals = "PASS_MORE_MEDALS",
                           HeartsGift = "PASS_GIFT_HEARTS", MedalsGift = "PASS_GIFT_MEDALS",
                           SecondRewards = "PASS_GIFT_STEPS", MoreFromQuests = "PASS_GIFT_QUESTS", Times = "PASS_TIMES",
                           OverText = "PASS_OVER_TEXT", OverCoins = "PASS_OVER_COINS";
// Pass and Claim are the two captions of the same quest button: Pass where the quest pays nothing
// without the pass, Claim otherwise.
constexpr std::string_view NeedsPass = "PASS_NEEDS_PASS", LastRewardTitle = "PASS_LAST_REWARD",
                           BeyondLast = "PASS_BEYOND_LAST", Pass = "PASS_PAID", Claim = "STEP_CLAIM",
                           TicketsLocked = "PASS_TICKETS_LOCKED", Waiting = "PASS_WAITING",
                           WaitingHelp = "PASS_WAITING_HELP", QuestHelp = "PASS_QUEST_HELP_";
// Done replaces the numbers of a claimed quest in a fair, while a trail goes on showing them.
constexpr std::string_view FairHelp = "FAIR_GUIDE_3", Done = "UNIT_DONE";
// Each takes the guest's name. The target of the guest's ability decides between them.
constexpr std::string_view GuestLamp = "PASS_GUEST_LAMP", GuestPlay = "PASS_GUEST_PLAY";
}
namespace PassClip {
constexpr std::string_view Idle = "PassIdle";
}
namespace PassColor {
constexpr Color Doubled = Color::FromRgb(0xf9b708);
}
namespace PassSound {
constexpr std::string_view Close = "popup-close", Select = "select";
// Fanfare and Shimmer start together when the thanks for a purchase open.
constexpr std::string_view Step = "goal", Claim = "purchase", Fanfare = "fanfare",
                           Shimmer = "reward-shimmer"; // Plays until it is stopped.
}
namespace PassFx {
constexpr std::string_view CoinFlies = "Money_Fly", CoinLands = "Money_Land";
}
namespace WishText {                                     // Locale keys.
constexpr std::string_view OnTheWay = "WISH_ON_THE_WAY"; // {0}: the zone.
}
namespace WishColor {
constexpr Color Raised = Color::FromRgb(0xf9b708); // What friends add, and the time that they save.
}
