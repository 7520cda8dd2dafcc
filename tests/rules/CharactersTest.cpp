/*
 * Checks the rules built on the saved characters: levels and their price, abilities during play,
 * drops of album pieces, collections and summoning. The fixture loads small tables and gives the
 * player a fox with one skin. Each case then replaces only the tables it needs, so its expected
 * numbers follow from the rows in sight. Gold is asked of RewardManager, and a case that writes
 * the stored gold directly calls LoadCounts before relying on it.
 */
#include "rules/characters/Characters.h"
#include "engine/base/Random.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Collections.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/Summon.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Collection.h"
#include "tables/Locale.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "tables/Texts.h"
#include "tests/rules/Fixture.h"
#include "util/Values.h"

using testing::UnorderedElementsAre;

namespace {

// Fox 100100 with the skins 100101 and 100102, whose abilities add to the fox's own.
class CharactersTest : public PlayerTest {
protected:
    CharactersTest() {
        // 100102 is out of use and never given, and 100200 is in use but not owned. Several cases
        // need exactly these two to show what must not count.
        Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active,BonusIngameType,BonusIngameValue\n"
                               "100100,100100,1,1,Default,true,Night,5\n100101,100100,2,2,Skin,true,,\n"
                               "100102,100100,3,2,Skin,false,,\n100200,100200,4,1,Summon,true,,\n");
        Load(Table::Grade, "Id,MaxLevel,ToGold\n1,10,100\n2,20,200\n");
        // The level-up costs of grade 1: 5 parts to reach level 2 and 8 more to reach level 3.
        Load(Table::CharacterLevel, "Id,Grade,Level,PartCount\n102,1,2,5\n103,1,3,8\n");
        LoadAbilities("PlayAddPercent");
        RewardManager::GiveCharacter(100100, MorvLogType::None);
        RewardManager::GiveCharacter(100101, MorvLogType::None);
        // A fixed seed gives the cases about chance the same draws in every run.
        Random::SetSeed(1);
    }
    // The fox's: 10 at level 1, and 2 for its skin.
    static void LoadAbilities(const std::string& foxColumns) {
        // A bare type name is completed with the other columns, among them the base value 10. Text
        // with a comma must bring all columns itself. The 50 belongs to the skin the player lacks,
        // so it would stand out in a sum.
        Load(Table::CharacterAbility, "Id,Type,ConnectId,AddCount,RepeatTurn,BaseStat,ConnectChip\n1," + foxColumns +
                                          (foxColumns.find(',') == std::string::npos ? ",0,0,0,10," : "") +
                                          "\n2,None,0,0,0,2,\n3,None,0,0,0,50,\n4,None,0,0,0,1,\n");
    }
};
}

TEST_F(CharactersTest, KnowsWhoIsShownAndAtWhichLevel) {
    EXPECT_EQ(Characters::GetBaseGrade(100101), 1);
    EXPECT_EQ(Characters::GetMaxLevel(100101), 20); // Of the skin's own grade.
    // For a character not owned this gives 1, a level to show, while GetLevelOrNone further down
    // gives 0.
    EXPECT_EQ(Characters::GetOwnedLevel(100200), 1);
    EXPECT_EQ(Characters::GetShownId(100200), 0);
    // From level 1 the grade needs 5 + 8 = 13 parts, and with 3 in hand 10 are missing. Having
    // more than enough gives 0 and not a negative number, which leaves -1 free for an unknown
    // grade.
    EXPECT_EQ(Characters::GetPartsToMaxLevel(1, 1, 3), 10);
    EXPECT_EQ(Characters::GetPartsToMaxLevel(1, 1, 30), 0);
    EXPECT_EQ(Characters::GetPartsToMaxLevel(9, 1, 0), -1);
    UserData::SavedCharacter::GetSavedCharacter(100100)->SetSkin(100101);
    EXPECT_EQ(Characters::GetShownId(100100), 100101);
    EXPECT_EQ(Characters::GetLevelOrNone(100200), 0);
    EXPECT_EQ(Characters::GetAcquireLogCode(100100, MorvLogType::InappPurchase), 8);
    EXPECT_EQ(Characters::GetAcquireLogCode(100100, MorvLogType::None), 1);
    Table::Locale.Load("AliasID,Value\nACQUIRE_FRAME,You will meet {0}.\nACQUIRE_SHOP,at the shop\n");
    // The text of the source is put into the frame at {0}.
    EXPECT_EQ(Characters::GetAcquireText(GetType::Shop), "You will meet at the shop.");
}

TEST_F(CharactersTest, StarsAndNightsUnlockThoseWhoWaitForThem) {
    Load(Table::Character, "Id,ReferenceId,AcquireType,GetTableId,Active\n1,1,Star,100,true\n2,2,Achieve,7,true\n"
                           "3,3,Achieve,8,true\n4,4,Shop,0,true\n5,4,Star,100,true\n");
    Load(Table::StarAdventure, "Id,ReferenceId,Point,Active\n100,100,6,true\n");
    Load(Table::Quest, "Id,QuestConditionType,QuestGoalCount,Active\n7,questConditionType_NIGHTCLEAR_ZONE,3,true\n"
                       "8,questConditionType_GET_STAR,1,true\n");
    // 4 comes from the shop and 5 is a costume, so neither waits for zones, although 5 names the
    // same star goal as 1. Character 1 follows with two zones and 2 with three. The quest of 3
    // counts no zones, so it never appears here.
    EXPECT_THAT(Characters::GetUnlockedByZones(1), UnorderedElementsAre(4, 5));
    EXPECT_THAT(Characters::GetUnlockedByZones(2), UnorderedElementsAre(1, 4, 5));
    EXPECT_THAT(Characters::GetUnlockedByZones(3), UnorderedElementsAre(1, 2, 4, 5));
}

TEST_F(CharactersTest, AbilityGrowsWithLevelSkinsAndMode) {
    const auto plain = Abilities::GetInfoForPlay(100100, IngameType::Normal);
    ASSERT_TRUE(plain);
    // The owned skin counts although the fox is not wearing it, and the 50 of the missing one does
    // not.
    EXPECT_EQ(plain->skinBonus, 2);
    EXPECT_EQ(plain->value, plain->levelStat + 2);
    // The 5 comes from the bonus columns in the fox's row, which name the night.
    EXPECT_EQ(Abilities::GetInfoForPlay(100100, IngameType::Night)->value, plain->value + 5);
    EXPECT_FALSE(Abilities::GetInfoForPlay(100200, IngameType::Normal)); // Not owned.
    EXPECT_EQ(Abilities::ApplyToAmount(100100, 0, IngameType::Normal), 0);
    // The value is a percentage, so on an amount of 100 it is added as it stands.
    EXPECT_EQ(Abilities::ApplyToAmount(100100, 100, IngameType::Normal), 100 + int(plain->value));
}

TEST_F(CharactersTest, TooSmallASharePaysNothingAndTooLargeOneStopsAtTheMaximum) {
    const auto value = Abilities::GetInfoForPlay(100100, IngameType::Normal)->value;
    ASSERT_GT(value, 0);
    // The share is rounded down. With a value of 12 the amount is 99 / 12 = 8, and 12 percent of 8
    // is 0.96, which pays nothing and is reported as false.
    EXPECT_FALSE(Abilities::GrantReward(100100, MorvLogType::None, IngameType::Normal, int(99 / value)));
    const int gold = RewardManager::GetGold();
    EXPECT_TRUE(Abilities::GrantReward(100100, MorvLogType::None, IngameType::Normal, 1000));
    // The value in percent of 1,000 is ten times the value: 120 gold for 12.
    EXPECT_EQ(RewardManager::GetGold(), gold + int(value * 10));
    EXPECT_EQ(Abilities::ApplyToAmount(100100, INT32_MAX, IngameType::Normal), INT32_MAX);
}

TEST_F(CharactersTest, ChipsFireOnTheirTurnsByChance) {
    std::vector<std::string> names;
    // Two chips on every third turn, at 99 percent. The skin's 2 lifts this above 100, so it fires
    // without fail.
    LoadAbilities("PlayEveryturnCreateRandomSpecialchip,0,2,3,99,\"BombH,BombV\"");
    for (const int turn : {0, 1, 2, 3, 4, 5, 6}) Abilities::RollEveryTurnChips(100100, turn, names, IngameType::Normal);
    // Each call appends to the same list, so three turns with two chips each make six.
    EXPECT_EQ(names.size(), 6u); // On the turns 0, 3 and 6.
    // An ability answers only to its own occasion. Failing or starting a level must not set off
    // one meant for turns.
    EXPECT_FALSE(Abilities::RollFailureChips(100100, names, IngameType::Normal));
    EXPECT_FALSE(Abilities::RollStartChips(100100, false, names, IngameType::Normal));

    LoadAbilities("FailurelevelSpecialMatch,0,1,0,18,BombH"); // With the skin's 2: 20 percent.
    int fired = 0;
    for (int i = 0; i < 10'000; ++i) fired += Abilities::RollFailureChips(100100, names, IngameType::Normal);
    // With 10,000 rolls the spread is about 41, so a margin of 150 leaves ample room for chance.
    EXPECT_NEAR(fired, 2'100, 150); // 0 to 20 pass: 21 of 100.
}

TEST_F(CharactersTest, AlbumPiecesDropFromTheHeaviestAlbumAlone) {
    // Reloads both albums and varies only the chance of the heavier one. 901 drops by day on
    // levels 3 and 5, and 902 by day and in the league on level 3.
    const auto albums = [](int heavyChance) {
        Load(Table::PhotoAlbum,
             fmt::format("Id,FileName,PieceGoalCount,RewardDropMode,RewardDropNormalArea,"
                         "RewardDropLevelNumber,RewardDropProb,RewardDropWeight\n"
                         "901,a,5,NORMAL,10001,\"3,5\",100,1\n902,b,5,\"NORMAL,LEAGUE\",10001,3,{},9\n",
                         heavyChance));
    };
    albums(100);
    // Both albums fit level 3, and the weight of 9 wins against 1. Level 5 below fits only the
    // lighter one, and level 4 neither.
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Normal, 3), 902);
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Normal, 5), 901);
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Normal, 4), 0);
    // 70,003 counts as level 3 by its last digit, and the zone in the album's row does not matter
    // in the league.
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::League, 70'003), 902); // Any zone.
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::League, 70'005), 0);
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Night, 3), 0);
    albums(0);
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Normal, 3), 0); // The lighter one is not tried.
    // Five pieces are the goal of 902. A full album leaves the selection, and the lighter one
    // moves up.
    UserData::SavedPhotoAlbum::AddPiece(902, 5, MorvLogType::PhotoAlbumPiece);
    EXPECT_EQ(Collections::PickPhotoAlbumForStage(IngameType::Normal, 3), 901) << "unless the heavier one is full";
    // In C++ -17 % 10 is -7, so the sign has to be removed.
    EXPECT_EQ(Values::LastDigit(-17), 7);
}

// Charms and costumes may come before the friend does.
TEST_F(CharactersTest, CostumesCountWhetherTheirFriendIsThereOrNot) {
    Load(Table::Character, "Id,ReferenceId,Grade,Active\n100200,100200,1,true\n100201,100200,1,true\n");
    // Looks the block up on each call and needs it to exist, which is why the parts are added
    // before the first count.
    const auto count = [] {
        return UserData::SavedCharacter::GetSavedCharacter(100200)->GetConditionCount(
            CharacterGetCondition::GroupAllskincount);
    };
    const LogKey key = ClientLogManager::NewKey(MorvLogType::Admin);
    UserData::SavedCharacter::AddPartCount(100200, 3, MorvLogType::Admin, key, false);
    EXPECT_EQ(count(), 0);
    UserData::SavedCharacter::AddSkin(100200, 100201, MorvLogType::None, {});
    EXPECT_EQ(count(), 1);
    RewardManager::GiveCharacter(100200, MorvLogType::None);
    // The friend's own look is no costume, so its arrival leaves the count at 1.
    EXPECT_EQ(count(), 1);
}

TEST_F(CharactersTest, CollectionPaysOnceWhenAllIsOwned) {
    // Both lines belong to group 1. The first is its head and carries the reward of 500 gold, and
    // the second only adds a target.
    Load(Table::Collection, "Id,GroupId,TargetDataGroupType,TargetId,RewardDataGroupType,RewardID,RewardCount,Active\n"
                            "1,1,Character,100100,Item,1,500,true\n2,1,Character,100200,None,0,0,true\n");
    EXPECT_EQ(Collections::CountOwnedTargets(1), 1);
    EXPECT_FALSE(Collections::IsGroupComplete(1));
    EXPECT_FALSE(Collections::ClaimReward(1)) << "one is missing";
    EXPECT_FALSE(Collections::HasNewReward());
    RewardManager::GiveCharacter(100200, MorvLogType::None);
    const auto& log = ClientLogManager::GetFinishedRecords();
    // Searches from the newest record backwards, since earlier gifts may have left records of the
    // same name.
    const auto told = std::ranges::find(log.rbegin(), log.rend(), "CollectionCollected", &LogD::log_name);
    ASSERT_NE(told, log.rend());
    EXPECT_EQ(told->new_str3, Texts::FormatIdPair(2, 2)) << "the new friend counts";
    EXPECT_EQ(Collections::CountCompleteGroups(), 1);
    EXPECT_TRUE(Collections::HasNewReward());
    const int gold = RewardManager::GetGold();
    EXPECT_FALSE(Collections::ClaimReward(2)) << "its head alone carries the reward";
    EXPECT_TRUE(Collections::ClaimReward(1));
    EXPECT_FALSE(Collections::ClaimReward(1));
    EXPECT_EQ(RewardManager::GetGold(), gold + 500);
    EXPECT_FALSE(Collections::HasNewReward());
}

TEST_F(CharactersTest, RewardLinesAsTexts) {
    using enum DataGroupType;
    // One line of each kind. The pass has no place in any of the texts, so it must drop out
    // without leaving a stray comma.
    const RewardLines lines = {{Item, 1, 500}, {Characterpart, 100100, 3}, {Profile, 10001, 1}, {Pass, 1, 1}};
    EXPECT_EQ(RewardTexts::FormatAll(lines), "1:500,100100:3,10001:1");
    EXPECT_EQ(RewardTexts::FormatCharacters(lines), "100100:3");
    EXPECT_EQ(RewardTexts::FormatItemLog(lines), "1:500");
    // The second argument picks the kinds to print, and with none picked the text is empty.
    EXPECT_EQ(RewardTexts::FormatLines(lines, {}), "");
    EXPECT_EQ(RewardTexts::ToJson({{Item, 1, 2}}), R"({"list":[{"type":2,"id":1,"count":2}]})");
    Load(Table::Item, "Id,Type,UiMaxCount\n1,Gold,999\n4,Diamond,0\n");
    // Above its largest shown count of 999 the gold is cut to that number and a plus sign. A limit
    // of 0 means none, so the diamonds are written out in full.
    EXPECT_EQ(RewardTexts::FormatGoodsCount(ItemType::Gold, 1500), "999+");
    EXPECT_EQ(RewardTexts::FormatGoodsCount(ItemType::Diamond, 1500), "1,500");
}

TEST_F(CharactersTest, ALevelCostsGoldAndCharmsAllOrNothing) {
    // Grade 1 ends at level 3, and a part left over there is worth 100 gold. Level 2 costs 5 parts
    // and 50 gold, level 3 costs 8 and 70.
    Load(Table::Grade, "Id,MaxLevel,ToGold\n1,3,100\n");
    Load(Table::CharacterLevel, "Id,Grade,Level,PartCount,ReqGold\n102,1,2,5,50\n103,1,3,8,70\n");
    constexpr auto cause = MorvLogType::Admin;
    // Each gift gets a log key of its own. Negative amounts take away, which lets the case stop
    // exactly one coin short.
    const auto give = [](int parts, int gold) {
        const auto newKey = [] { return ClientLogManager::NewKey(cause); };
        UserData::SavedCharacter::AddPartCount(100100, parts, cause, newKey(), false);
        RewardManager::AddGold(gold, cause, newKey());
    };
    const auto expect = [](int level, int parts, int gold) {
        EXPECT_EQ(Characters::GetLevelUpState(100100).level, level);
        EXPECT_EQ(Characters::GetLevelUpState(100100).parts, parts);
        EXPECT_EQ(RewardManager::GetGold(), gold);
    };
    give(4, 50);
    EXPECT_FALSE(Characters::LevelUp(100100)) << "a charm is missing";
    give(1, -1);
    EXPECT_FALSE(Characters::LevelUp(100100)) << "a coin is missing";
    // Both refusals must have left everything as it was: 5 parts and 49 gold, with nothing taken
    // in advance.
    expect(1, 5, 49);
    give(0, 1);
    // A refusal is an empty result, so this 0 is a success.
    EXPECT_EQ(Characters::LevelUp(100100), 0); // Exactly enough.
    expect(2, 0, 0);

    give(15, 80);
    // Wherever the run is cut off, the level must be either untouched or fully paid. Paid means 80
    // - 70 = 10 gold, and of the 15 parts 7 are left over at the top level, which turn into 700
    // more: 710.
    KillAtEveryCommit([] { Characters::LevelUp(100100); },
                      [&] { Characters::GetLevelUpState(100100).level == 2 ? expect(2, 15, 80) : expect(3, 0, 710); });
    Restart();
    // Gives the full price of the last level again, so a lack of parts or gold cannot be the
    // reason for the refusal.
    give(8, 70);
    EXPECT_FALSE(Characters::LevelUp(100100)) << "at the top";
    EXPECT_FALSE(Characters::LevelUp(100200)) << "not met yet";
}

TEST_F(CharactersTest, TheFirstNicknameIsFree) {
    LoadConstants("NicknamePrice,30\n");
    UserData::SetFreeGold(100);
    // SetFreeGold writes the stored amount, and RewardManager has to read it again before it pays
    // from it.
    RewardManager::LoadCounts();
    PlayerCards::PayNicknameChange();
    EXPECT_EQ(RewardManager::GetGold(), 100);
    // The price becomes 30 only after the free change has been used.
    EXPECT_EQ(PlayerCards::GetNicknameChangePrice(), 30);
    PlayerCards::PayNicknameChange();
    EXPECT_EQ(RewardManager::GetGold(), 70);
}

TEST_F(CharactersTest, ASummonedCharacterIsPaidForOnce) {
    // The summon asks for stage 5 and 50 gold. 60 gold is enough from the start, so the first
    // refusal is due to the stage.
    Load(Table::CharacterGet, "GroupId,CharId,QuestCondition,QuestValue,ReqGold\n"
                              "100300,100300,characterGetCondition_LEVEL,5,50\n");
    Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active\n100300,100300,1,1,getType_SUMMON,1\n");
    UserData::SetFreeGold(60);
    RewardManager::LoadCounts();
    EXPECT_FALSE(Characters::CanSummon(100'300)) << "stage 5 is not reached";
    UserData::SetMaxStageId(5);
    EXPECT_TRUE(Characters::CanSummon(100'300));
    // A friend who can be summoned counts as news of its own, apart from the dots for costumes and
    // for the pass.
    EXPECT_TRUE(UserData::SavedCharacter::CheckCharacterAllReddot(100'300));
    EXPECT_FALSE(UserData::SavedCharacter::CheckCharacterSkinReddot(100'300)) << "it has no costume that is new";
    EXPECT_FALSE(UserData::SavedCharacter::CheckCharacterPassReddot(100'300)) << "no pass lends it";
    Characters::Summon(100'300);
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(100'300));
    EXPECT_EQ(RewardManager::GetGold(), 10);
    // Fills the gold up again, so that only the ownership can stop the second payment. With the 10
    // left over, the price alone would have prevented it.
    UserData::SetFreeGold(60);
    RewardManager::LoadCounts();
    Characters::Summon(100'300);
    EXPECT_EQ(RewardManager::GetGold(), 60);
}
