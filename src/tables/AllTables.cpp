/*
 * Defines the table objects that have no other source file, and lists the loadable tables for code
 * that goes through all of them. An entry pairs a file's name with a reference to the global
 * table, so whatever is loaded through the list lands in the same object that others read, such as
 * Table::FX. A new table needs a definition, here or in its own source, and an entry in the list;
 * without the entry, code that goes by the list passes it over.
 */
#include "tables/AllTables.h"
#include "tables/Attendance.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Collection.h"
#include "tables/CompleteCost.h"
#include "tables/Const.h"
#include "tables/Content.h"
#include "tables/Credit.h"
#include "tables/EventHub.h"
#include "tables/FX.h"
#include "tables/Grade.h"
#include "tables/GuildBattle.h"
#include "tables/GuildContribution.h"
#include "tables/IngameBalance.h"
#include "tables/IngameObject.h"
#include "tables/IngameScore.h"
#include "tables/IngameSpecialChipMatch.h"
#include "tables/IngameStage.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "tables/ItemPackage.h"
#include "tables/League.h"
#include "tables/Locale.h"
#include "tables/Pass.h"
#include "tables/PiggyBank.h"
#include "tables/PopupType.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/service/Dessert.h"
#include "tables/service/DiceEvent.h"
#include "tables/service/EventReward.h"
#include "tables/service/LevelClearEvent.h"
#include "tables/service/Push.h"
#include "tables/service/RankReward.h"
#include "tables/service/Waffle.h"
#include "tables/Shop.h"
#include "tables/ShopPopupGroup.h"
#include "tables/ShopSuggest.h"
#include "tables/Sound.h"
#include "tables/StarAdventure.h"
#include "tables/Tutorial.h"
#include "tables/Words.h"
#include "tables/Zone.h"

// Those without a source of their own.
namespace Table {
// A table that its header declares extern needs exactly one definition in the program; none where
// it is used, or a second one, fails at link time. Tables in this file are constructed from top to
// bottom, but their order against those of other source files isn't fixed, so a constructor that
// read another table could find it not yet built.
BuffTable Buff;
ContentTable Content;
DessertTable Dessert;
DessertIngredientTable DessertIngredient;
DessertSlotTable DessertSlot;
OnetimeRewardTable OnetimeReward;
PlayRewardTable PlayReward;
PrivateWinningEventTable PrivateWinningEvent;
// FxManager::PlayFx takes an effect's resource name and resize type from here.
FXTable FX;
GradeTable Grade;
CharacterLevelTable CharacterLevel;
IngameStageTable IngameStage;
LocaleTable Locale;
// A second object of the type of Locale, with rows of its own. These two are the only tables
// defined here that AllTables leaves out.
LocaleTable FallbackLocale;
PiggyBankTable PiggyBank;
PopupTypeTable PopupType;
PopupNoticeTable PopupNotice;
ShopPopupGroupTable ShopPopupGroup;
ShopSuggestTable ShopSuggest;
SoundTable Sound;
WaffleTable Waffle;
WaffleRewardTable WaffleReward;
}

std::span<const Table::TableFile> Table::AllTables() {
    // The order counts where a table reads another one while it builds its look-ups: the one that
    // is read must stand earlier. AttendanceReward, Character, CharacterAbility, CharacterGet and
    // Collection use only their own rows in PostLoad, so they don't depend on their place. Entries
    // without a third value have staysWhenCleared at false.
    static const TableFile tables[] = {
        {"IngameBalance", IngameBalance},
        {"IngameObject", IngameObject},
        {"IngameStage", IngameStage},
        {"IngameTurnPurchase", IngameTurnPurchase},
        {"ItemIngame", ItemIngame},
        {"IngameSpecialChipMatch", IngameSpecialChipMatch},
        {"Const", Const},
        {"FX", FX},
        {"ForbiddenChat", ForbiddenChat, true},
        {"Character", Character},
        {"CharacterAbility", CharacterAbility},
        {"Grade", Grade},
        {"Item", Item},
        {"ItemPackage", ItemPackage},
        {"Zone", Zone},
        {"Country", Country},
        {"CharacterLevel", CharacterLevel},
        {"StarAdventure", StarAdventure},
        {"Shop", Shop},
        {"ShopPopupGroup", ShopPopupGroup},
        {"Sound", Sound},
        {"Profile", Profile},
        {"IngameScore", IngameScore},
        {"Content", Content},
        {"Pass", Pass},
        {"PrivateWinningEvent", PrivateWinningEvent, true},
        {"PiggyBank", PiggyBank, true},
        {"GuildEmblem", GuildEmblem},
        {"GuildContribution", GuildContribution},
        {"GuildContributionReward", GuildContributionReward},
        {"GuildTower", GuildTower},
        {"RankReward", RankReward},
        {"PopupNotice", PopupNotice},
        {"Quest", Quest},
        {"Buff", Buff},
        {"GuildOccupy", GuildOccupy},
        {"OccupyGrade", OccupyGrade, true},
        {"ConquestBoss", ConquestBoss},
        {"ConquestPointCondition", ConquestPointCondition},
        {"TempNickname", TempNickname},
        {"LeagueReward", LeagueReward},
        {"LeagueGrade", LeagueGrade, true},
        {"LeagueTurnInfo", LeagueTurnInfo},
        {"CompleteCost", CompleteCost},
        {"Tutorial", Tutorial},
        {"EventHub", EventHub},
        {"Attendance", Attendance},
        {"AttendanceReward", AttendanceReward},
        {"OnetimeReward", OnetimeReward},
        {"SeasonEvent", SeasonEvent},
        {"LevelClearEvent", LevelClearEvent},
        {"PopupType", PopupType},
        {"Credit", Credit},
        {"Push", Push},
        {"ForbiddenWordPart", ForbiddenWordPart},
        {"ForbiddenWordFull", ForbiddenWordFull},
        {"PlayReward", PlayReward},
        {"Collection", Collection},
        {"Dessert", Dessert},
        {"DessertSlot", DessertSlot},
        {"DessertIngredient", DessertIngredient},
        {"DiceEvent", DiceEvent},
        {"DiceEventReward", DiceEventReward},
        {"IngameDifficulty", IngameDifficulty},
        {"ShopSuggest", ShopSuggest, true},
        {"PassReward", PassReward},
        {"WaffleReward", WaffleReward},
        {"Waffle", Waffle},
        {"PhotoAlbum", PhotoAlbum},
        {"CharacterGet", CharacterGet},
    };
    // The array is static, so the span stays valid after the return.
    return tables;
}
