/*
 * Checks what the start of the game gives, repairs and leaves alone in a player's saved data. The
 * constructor already runs one full start, so a test begins with a player who has the first
 * things, unless it calls ResetAll. A test then changes records or tables, starts again and looks
 * at the result. Starts must be repeatable: whatever was given before may not be given twice.
 */
#include "rules/StartChecks.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/plays/PlayNote.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/SavedStage.h"
#include "tables/StarAdventure.h"
#include "tables/Words.h"
#include "tests/rules/Fixture.h"

using namespace UserData;
using testing::AnyOf;

namespace {
class StartChecksTest : public PlayerTest {
protected:
    StartChecksTest() {
        // Loaded before the first start, because the new player's nickname is drawn from this
        // table.
        Load(Table::TempNickname, "Locale\nWREN\nFINCH\nROBIN\n");
        Start();
    }
    // Restart comes first, so that the checks see stored data and not what the test left in
    // memory.
    void Start() {
        Restart();
        RewardManager::Initialize();
        StartChecks::Run();
    }
    static void ExpectFirstThings() {
        EXPECT_EQ(GetMainCharacterId(), 100'100);
        EXPECT_TRUE(SavedCharacter::IsOwned(100'100));
        EXPECT_EQ(SavedCharacter::GetCharacterCount(), 1);
        // Exact counts, so a second gift would show up as 6 instead of 3.
        for (const int itemId : {21, 22, 23}) EXPECT_EQ(SavedItem::GetItemCount(itemId), 3);
        EXPECT_EQ(GetProfileId(), 1);
        EXPECT_EQ(GetFrameId(), 10'001);
        EXPECT_EQ(GetBackId(), 20'001);
        EXPECT_THAT(GetNickname(), AnyOf("WREN", "FINCH", "ROBIN"));
        EXPECT_EQ(GetVersion(), 3);
    }
};
}

TEST_F(StartChecksTest, ANewPlayerGetsTheFirstThingsOnce) {
    ExpectFirstThings();
    Start();
    ExpectFirstThings();
}

TEST_F(StartChecksTest, ANewPlayerWhoStopsAnywhereGetsTheRestNextTime) {
    // The constructor has already given everything, so the player must be made new again for the
    // gifts to be interrupted.
    ResetAll();
    KillAtEveryCommit(
        [] {
            RewardManager::Initialize();
            StartChecks::Run();
        },
        [this] {
            Start();
            ExpectFirstThings();
        });
}

TEST_F(StartChecksTest, APlayerWhoseCharacterIsGoneWearsAnother) {
    // The player doesn't own this character, so the start has to choose one they do own.
    GetAccountDB().MainCharacter = 999'900;
    SaveRecord(GetAccountDB());
    Start();
    ExpectFirstThings();
}

TEST_F(StartChecksTest, WithoutACharacterToBeginWithTheyComeLater) {
    ResetAll();
    // The only character here is one from the shop, which can't be given as the first. The main
    // character stays 0, and the next start with a default one makes up for everything.
    Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active\n100200,100200,1,1,getType_SHOP,1\n");
    Start();
    EXPECT_EQ(GetMainCharacterId(), 0);
    Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active\n100100,100100,1,1,getType_DEFAULT,1\n");
    Start();
    ExpectFirstThings();
}

TEST_F(StartChecksTest, RecountsWhatStagesGave) {
    Create<SavedStage>(3, 2, 100, "");
    Create<SavedStage>(5, 2, 100, "");
    Create<SavedStage>(1'000'001, 3, 100, "");
    Start();
    // Stage 3 was stored with 2 stars and goes up to 3, while stage 5 keeps its 2. The total is 3
    // + 2 = 5, and the 3 stars of the night stage would have made it 8.
    EXPECT_EQ(SavedStage::GetSavedStage(3)->starCount, 3);
    EXPECT_EQ(SavedStage::GetSavedStage(5)->starCount, 2);
    EXPECT_EQ(GetStarCount(), 5) << "the night gives no stars";
}

TEST_F(StartChecksTest, AFriendWhoWasClaimedWithStarsIsThere) {
    Load(Table::StarAdventure, "Id,ReferenceId,Point,DataGroupType,RewardId,RewardCount,Active\n"
                               "100,100,6,dataGroupType_CHARACTER,100200,1,1\n");
    Create<SavedStarAdventure>(100).UpdateDataToDB();
    Start();
    EXPECT_FALSE(SavedCharacter::IsOwned(100'200)) << "not claimed yet";
    // The block is looked up anew because Start has reloaded the player's data. Once the reward is
    // marked as taken, the next start adds the character it stood for.
    FindBlock<SavedStarAdventure>(100)->AddRewarded(100);
    Start();
    EXPECT_TRUE(SavedCharacter::IsOwned(100'200));
}

TEST_F(StartChecksTest, NothingIsTakenBecauseATableLacksIt) {
    Create<SavedCharacter>(100'900).Activate(MorvLogType::Init);
    Start();
    EXPECT_TRUE(FindBlock<SavedCharacter>(100'900));
}

TEST_F(StartChecksTest, AWinOfAStageThatIsGoneLeavesThePlayerWhereTheyWere) {
    const int gold = GetFreeGold(), stage = GetCurrentStageId();
    // These two notes are what a won play leaves behind until the next start settles it. Stage 999
    // doesn't exist, so neither the 40 gold nor the 3 stars may arrive, and the start note must go
    // so that it isn't tried again.
    SaveIngameStartNote(999, TimeStamp::GetServerNow(), IngameType::Normal);
    SaveIngameWinNote("play", {.stars = 3, .gold = 40});
    Start();
    EXPECT_EQ(GetFreeGold(), gold);
    EXPECT_EQ(GetCurrentStageId(), stage);
    EXPECT_EQ(GetStarCount(), 0);
    EXPECT_FALSE(HasIngameStartNote());
}
