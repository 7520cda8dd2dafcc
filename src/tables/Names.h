// Names that the code and the tables share. Add one here, with its row, instead of writing it where it is used.
#pragma once
#include "engine/base/ForEach.h"
#include <string_view>

// Rows of the Const table: the key is the name as written here. A missing row reads as 0.
namespace ConstKey {
#define CONST_KEY(_, name) constexpr std::string_view name = #name;

// Hearts and tickets. The first six must never be missing.
FOR_EACH(CONST_KEY, _, MaxHeart, MaxHeartWithPass, HeartRefillMinutes, NightHeartRefillMinutes, MaxFreeOccupyHeart,
         MaxPaidOccupyHeart, OccupyHeartRefillMax, OccupyHeartPurchaseCap, TowerTicketRefillMax)

// The items in the slots of the stage start popup and of the stage's HUD.
FOR_EACH(CONST_KEY, _, StartBooster0, StartBooster1, StartBooster2, StartBooster3, IngameBooster0, IngameBooster1,
         IngameBooster2)

// Stages.
FOR_EACH(CONST_KEY, _,
         NightPlayStage, // Night play opens once the highest stage is above it.
         NightModeZones, // "10001;10002": with three stars in all their stages, the night counts as earned.
         BonusTurnTries, // More tries than these without a clear: the player is offered turns.
         CollectionOpenStage)

// The flow of the game.
FOR_EACH(CONST_KEY, _,
         BackgroundLimit, // Seconds of absence after which the title comes; 0: never.
         IngameMusic,     // Rows of the Sound table that stages play.
         NightMusic, HardMusic,
         SplashDamageDelay) // Seconds until a break on the board harms its neighbours.
// The items that may be chosen from a stage on: "10,11,12" are the items 11 and 12 from stage 10 on. Numbered from 0.
constexpr std::string_view StartItems = "StartItems", BoosterItems = "BoosterItems";

// The worth of one of the items 31, 32 and 33 at the end of their season.
FOR_EACH(CONST_KEY, _, Item31SeasonValue, Item32SeasonValue, Item33SeasonValue)

// The board. Seconds, but for counts, cells and per mille.
FOR_EACH(CONST_KEY, _,
         BoardFrame,        // A little less than a frame of the game, or whole frames would be rounded down.
         DragThreshold,     // A finger that moves farther swaps; 0 would make every touch a swipe.
         ShuffleLimit,      // Dead boards in a row that are shuffled; missing, the first one is lost.
         StrictAvoidChance, // Per mille of new chips that avoid matches alone, not equal neighbours.
         AvoidComboLimit,   // Up to this round of a cascade new chips avoid them at all.
         FeverColorCount,   // Colours of new chips during the bonus, at least.
         HintStartDelay, HintInterval, HintShowTime, RecommendHintStartDelay, RecommendHintInterval,
         RecommendHintShowTime, // The intervals and show times count ten frames for each 0.1.
         FeverWeightHorizontal, FeverWeightVertical, FeverWeightSmallBomb, FeverWeightBigBomb)

// The HUD of a stage.
FOR_EACH(CONST_KEY, _,
         LowTurns,     // From this number on, the player is warned.
         GravityStage) // "GravityStageLeft": from which stage on that direction is there.

// Gimmicks.
FOR_EACH(CONST_KEY, _, TubeChangeCount, AllClearWaveStep, KnotForceDelay, ConditionFlightTime, CoverIdleMaxPlaying,
         CoverIdleChance, CoverIdleDelayMin, CoverIdleDelayMax, CoverIdleSkipDelayMin, CoverIdleSkipDelayMax,
         CoverIdleMaxSkips)

// The end of a stage: gold for a clear, by difficulty and mode, and for each special chip that the turns left become.
FOR_EACH(CONST_KEY, _, ClearGold, HardClearGold, VeryHardClearGold, RepeatClearGold, LeagueClearGold, NightClearGold,
         LeftoverTurnGold,
         FeverSpeed,     // The speed of the game's time.
         TurnOfferLimit, // The most offers in one play; -1: no limit.
         BonusTurns)     // Turns that come after many tries.

// Quests and the pass.
FOR_EACH(CONST_KEY, _,
         PassQuestMinStage,   // Pass quests count from this highest stage on.
         TimeAttackMinutes,   // Reached within these, a quest pays twice.
         TimeAttackDrawLimit, // Quests against time that a day may bring.
         PassCoinGold)        // Gold for each medal that is left when the pass ends.

// Events: the highest stage from which the hub offers them, and the score that ends a running ranking early.
FOR_EACH(CONST_KEY, _, MonthlyAttendanceOpenStage, WeeklyAttendanceOpenStage, CoffeeOpenStage, ExperimentOpenStage,
         ExperimentNightOpenStage, GetSkinOpenStage, BlockMakingOpenStage, RunningRankTarget,
         EventShopSkinStage) // From this stage on, wardrobes show the costumes of event stalls.

// The shop.
FOR_EACH(CONST_KEY, _, ShopOpenStage, PassGoodsOpenStage, ShopBonusOpenStage, ShopBonusLimit, NicknamePrice,
         ShopBonusFriend, // The friend who invites to the shop while it gives more.
         ShopBonusCalls)  // The lines of that friend.

// The lobby: sizes of its animals, how fast one walks on, how long it speaks at least, and what opens when.
FOR_EACH(CONST_KEY, _, LobbyFigureScale, ProfileFigureScale, RevealFigureScale, StartFigureScale, FriendFigureScale,
         StepFigureScale, // Of those who wait on the star adventure.
         WishFigureScale, // Of those who are chosen for a wish.
         SentFigureScale, // Of those who are on their way for one.
         WalkSeconds, SpeechSeconds,
         PinchSpeed,           // Scale for each unit and second that two fingers move apart, times 1000.
         CharacterChoiceStage, // The player chooses who plays once this stage is reached.
         StartButtonStage, StarAdventureOpenStage, AchievementOpenStage, PassOpenStage, WishLampOpenStage)

// Names of players: in characters as UTF-16 counts them, and in bytes.
FOR_EACH(CONST_KEY, _, NicknameMinLength, NicknameMaxLength, NicknameMinBytes, NicknameMaxBytes)

constexpr std::string_view NoticeShortcut = "NoticeShortcut"; // The page that notices open.

// Texts that players write.
FOR_EACH(CONST_KEY, _,
         ChatMaskLength,       // The most marks that replace a removed word.
         NicknameFirstPattern, // Matches what names can't contain; {letters} means all letters and digits.
         NicknameThirdPattern) // The same where names are chosen elsewhere.

#undef CONST_KEY
}

// Rows of the PopupNotice table.
namespace NoticeId {
constexpr int NotEnoughItem = 1036, NoMoreMatch = 1043, GiveUpWish = 1045;
constexpr int NightStageClosed = 1049, OccupyStageClosed = 1058, LeagueStageClosed = 1059, StageTooEarly = 1065,
              StageClosed = 1076;
constexpr int LeavePassOffer = 1050, NotEnoughPassCoins = 1051, ProductNotOnSale = 1063, PurchaseImpossible = 1064;
}

// Rows of the BuiltInLocale table, which launcher and title read.
namespace BuiltInKey {
constexpr std::string_view AgeNotice = "AGE_NOTICE", Terms = "TERMS_TEXT";
constexpr std::string_view TitleCheck = "TITLE_CHECK", TitleCount = "TITLE_COUNT", TitleTip = "TITLE_TIP_"; // 1 to 9.
constexpr std::string_view Okay = "COMMON_OK", Cancel = "COMMON_CANCEL", Retry = "COMMON_RETRY";
constexpr std::string_view QuitTitle = "QUIT_TITLE", QuitText = "QUIT_TEXT";
constexpr std::string_view DataErrorTitle = "DATA_ERROR_TITLE", DataErrorText = "DATA_ERROR_TEXT",
                           DeviceFullText = "DEVICE_FULL_TEXT", GameDamagedText = "GAME_DAMAGED_TEXT",
                           FolderClosedText = "FOLDER_CLOSED_TEXT",
                           DataDamagedText = "DATA_DAMAGED_TEXT"; // In both, {0} is the folder.
constexpr std::string_view PermissionTitle = "PERMISSION_TITLE", PermissionAbout = "PERMISSION_ABOUT",
                           PermissionNotices = "PERMISSION_NOTICES", PermissionChange = "PERMISSION_CHANGE";
constexpr std::string_view LanguageName = "LANGUAGE_"; // A member of LanguageType in capitals follows.
}

namespace LocaleKey {
// Remaining time: {0} is the larger unit, {1} the smaller.
constexpr std::string_view RemainDays = "REMAIN_D", RemainDaysHours = "REMAIN_DH", RemainHours = "REMAIN_H",
                           RemainHoursMinutes = "REMAIN_HM", RemainMinutes = "REMAIN_M",
                           RemainMinutesSeconds = "REMAIN_MS", RemainSeconds = "REMAIN_S",
                           RemainUnderMinute = "REMAIN_UNDER_MINUTE";
constexpr std::string_view RemainLeft = "REMAIN_LEFT"; // {0} is one of these.

// How a friend is met: {0} in the frame is one of the kinds.
constexpr std::string_view AcquireFrame = "ACQUIRE_FRAME", AcquireStar = "ACQUIRE_STAR", AcquireShop = "ACQUIRE_SHOP",
                           AcquireAchieve = "ACQUIRE_ACHIEVE", AcquireSummon = "ACQUIRE_SUMMON",
                           AcquireTrain = "ACQUIRE_TRAIN", AcquireEvent = "ACQUIRE_EVENT";

// Where a friend can be got now.
constexpr std::string_view ObtainNoCharacter = "OBTAIN_NO_CHARACTER", ObtainDefault = "OBTAIN_DEFAULT",
                           ObtainSocial = "OBTAIN_SOCIAL", ObtainSpecialShop = "OBTAIN_SPECIAL_SHOP",
                           ObtainEventShop = "OBTAIN_EVENT_SHOP", ObtainSkinShop = "OBTAIN_SKIN_SHOP",
                           ObtainNotAvailable = "OBTAIN_NOT_AVAILABLE", ObtainAttendance = "OBTAIN_ATTENDANCE",
                           ObtainQelPass = "OBTAIN_QEL_PASS", ObtainBattlePass = "OBTAIN_BATTLE_PASS",
                           ObtainPreorder = "OBTAIN_PREORDER", ObtainSkinEvent = "OBTAIN_SKIN_EVENT",
                           ObtainTrain = "OBTAIN_TRAIN";

// Rewards.
constexpr std::string_view ProfileImageName = "PROFILE_IMAGE_NAME", ProfileFrameName = "PROFILE_FRAME_NAME";
constexpr std::string_view ProfileImageTitle = "PROFILE_IMAGE_TITLE", ProfileImageDesc = "PROFILE_IMAGE_DESC",
                           ProfileFrameTitle = "PROFILE_FRAME_TITLE", ProfileFrameDesc = "PROFILE_FRAME_DESC",
                           ProfileBackTitle = "PROFILE_BACKGROUND_TITLE", ProfileBackDesc = "PROFILE_BACKGROUND_DESC";
constexpr std::string_view AbilityForStages = "ABILITY_FOR_STAGES", AbilityForLamp = "ABILITY_FOR_LAMP";
constexpr std::string_view DiscountRate = "SHOP_DISCOUNT_RATE", ValueRate = "SHOP_TAG_VALUE"; // {0} percent
constexpr std::string_view ShopLocked = "SHOP_LOCKED", ItemLocked = "STAGE_ITEM_LOCKED"; // {0}: the stage that opens it
constexpr std::string_view HeartsFull = "HEARTS_FULL";
constexpr std::string_view WishLampRewards = "WISHLAMP_REWARDS";
}
