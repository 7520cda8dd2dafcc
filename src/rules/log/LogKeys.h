// The names of values in the client log, one set for each kind of entry. StageLogKeys also names the counters of the
// running stage. The misspelling "Ingaem" is the service's.
#pragma once
#include "engine/base/ForEach.h"
#include <string_view>

// Defines text constants that hold their own names. LOG_KEY turns each name in a FOR_EACH list
// into a string_view by stringizing it, so UseTurn holds "UseTurn", and renaming a constant also
// changes the text that is looked up or logged. The namespaces keep the sets apart, which lets
// StageID or Point occur in more than one of them. The macro is undefined at the end, so that it
// doesn't reach the files that include this one.
#define LOG_KEY(_, name) constexpr std::string_view name = #name;

namespace StageLogKeys {
// Initialize in ClientLogManager gives two of these a start value: StageClear as a text and
// BuyTurn as a counter. The two kinds live in separate maps, so a name set only with SetStatText
// reads as 0 from GetCounter.
FOR_EACH(LOG_KEY, _, Ver, R_Ver, V_Type, AccountID, Nickname, StageID, StageClear, UseTurn, BeginTurn, RemainTurn,
         PlayTime, BuyTurn, TimeStamp, GravityCount)
constexpr std::string_view NormalBlock = "NormalBlock{0}"; // {0} is the colour of the chips.
// The list is split around NormalBlock, whose text holds a placeholder and so can't be made from
// an identifier.
FOR_EACH(LOG_KEY, _, TotalGold, TotalAllItem, ComboMin, ComboMax, ShuffleCount, P_Score, StageMode, ClearCount,
         FailCount, FailTurnCount, FailLeaveCount, FailCloseCount, ClearGold, ComboCount, StarScore1, StarScore2,
         StarScore3, StarCount1, StarCount2, StarCount3, StarScoreRetry1, StarScoreRetry2, StarScoreRetry3,
         StarCountRetry1, StarCountRetry2, StarCountRetry3, UseStarterStripeCount, UseStartSpinner,
         UseStarterRainbowCount, UseStarterPointBoosterCount, UseIngaemHammer, UseIngaemStripe, UseIngaemRainbow,
         UseAllItem, TotalStartSpinner, TotalStarterStripe, TotalStarterRainbow, TotalStarterPointBooster,
         TotalIngaemHammer, TotalIngaemStripe, TotalIngaemRainbow, BuyStarterStripe, BuyStartSpinner,
         BuyStarterRainbowCount, BuyStarterPointBoosterCount, BuyIngaemHammer, BuyIngaemStripe, BuyIngaemRainbow,
         BuyAllItem, FirstBuyHeart, FirstBuyTurn, TurnClear, TurnFail, SpecialHorizontal, SpecialVertical,
         SpecialSmallBomb, SpecialBigBomb, SpecialRainbow, IngameType, P_Score_Base, P_Score_Turn, P_Score_Burst,
         P_Score_Ability, CheatClear)
}
namespace ItemLogKeys {
FOR_EACH(LOG_KEY, _, H_Type, P_Time, P_Stage, I_Id, I_Amount, C_Id, C_Amount)
}
namespace ItemRewardLogKeys {
// Inside this namespace MorvLogType is a text and hides the enum of the same name. I_Id and
// C_Amount have the same text as in ItemLogKeys.
FOR_EACH(LOG_KEY, _, MorvLogType, I_Id, C_Amount, R_Count, Level)
}
namespace CharacterLogKey {
FOR_EACH(LOG_KEY, _, MorvLogType, C_Id, B_Level, A_Level, B_PartCount, A_PartCount, GetFlag)
}
namespace ZoneLogKeys {
FOR_EACH(LOG_KEY, _, Z_Id, C_Id1, C_Id2, C_Id3, DiffSec, S_Count)
}
namespace SingleIdLogKeys {
FOR_EACH(LOG_KEY, _, MorvLogType, S_Id)
}
namespace GuildLogKeys {
FOR_EACH(LOG_KEY, _, G_Id, G_Name, Point, C_Type)
}
namespace GuildTowerLogKeys {
FOR_EACH(LOG_KEY, _, MorvLogType, G_Id, G_Name, T_Id)
}
namespace StarLogKeys {
FOR_EACH(LOG_KEY, _, MorvLogType, A_Star, S_Star, A_UStar, S_UStar, Level)
}
namespace EventLogKeys {
FOR_EACH(LOG_KEY, _, E_Id, T_Count, Floor, ClearFlag, C_Id, ReqFlag, SumPoint, AllClearFlag, Group, Point, PointBase,
         PointCharacter, PointChip, PointGrade, StageID)
constexpr std::string_view TowerCount = T_Count; // Named alike in the log.
}
// The way of a new player into the game.
namespace FunnelKeys {
// Underscores are part of the text: Login_Start has one and AgreementStart has none.
FOR_EACH(LOG_KEY, _, Install, Login_Start, Login_End, AgreementStart, AgreementEnd, PatchStart, PatchEnd, CDN_Start,
         CDN_Complete, IntroStart, IntroEnd)
}

#undef LOG_KEY
