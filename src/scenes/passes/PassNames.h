// Texts and sounds of the season pass.
#pragma once
#include <string_view>

namespace PassText { // locale keys
// Several of these constants are also defined in Names.h, in the same namespace. A source file
// can't include both headers, since the second definition of Progress would not compile.
constexpr std::string_view Progress = "PASS_PROGRESS", RewardTitle = "PASS_REWARD", RepeatTitle = "PASS_REPEAT_REWARD",
                           QuestTitle = "PASS_QUEST_REWARD", PastTitle = "PASS_PAST_REWARD",
                           MoreMedals = "PASS_MORE_MEDALS", GuideTitle = "PASS_GUIDE", Guide = "PASS_GUIDE_TEXT",
                           HeartsGift = "PASS_GIFT_HEARTS", MedalsGift = "PASS_GIFT_MEDALS",
                           GuestGift = "PASS_GIFT_GUEST", Times = "PASS_TIMES", OverText = "PASS_OVER_TEXT",
                           OverCoins = "PASS_OVER_COINS";
}
namespace PassSound {
// These values match those in Names.h.
constexpr std::string_view Step = "goal", Claim = "purchase", Fanfare = "fanfare";
}
