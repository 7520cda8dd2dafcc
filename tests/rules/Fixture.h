// A player with a database of their own, a few rows of the tables, and a clock that stands still until a test moves it.
// No scene, no picture.
#pragma once
#include "engine/base/Clock.h"
#include "rules/goods/RewardManager.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Const.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tables/Tutorial.h"
#include "tables/Zone.h"
#include "tests/userdata/Commits.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

// Each test gets a new object and with it a new player: the constructor clears the folder, sets
// the clock, loads the tables and only then starts the game. Tests act on the global game state
// and move time by changing now.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        std::filesystem::remove_all(folder);
        // The clock asks for now at each reading, so a test only needs to change the member. The
        // lambda holds this, which is why the destructor has to take it away again.
        Clock::Follow([this] { return Clock::Moment(now); });
        LoadTables();
        Restart();
    }
    ~PlayerTest() override {
        // Closed first, so that the database is not left open on files that are then deleted.
        UserData::Database().Close();
        std::filesystem::remove_all(folder);
        Clock::Follow({});
    }

    // The next start of the game: all is read again from the same file.
    void Restart() const {
        UserData::OpenDatabase(folder);
        UserData::LoadSavedData();
        RewardManager::Initialize();
    }

    template <class Table> static void Load(Table& table, std::string_view csv) {
        table.Load(csv);
        table.PostLoad();
    }
    // Constants beside those of the small table set, or in their place: "PassQuestMinStage,5\n"
    static void LoadConstants(const std::string& rows) {
        Load(Table::Const, "ID,Value\n" + rows +
                               "MaxHeart,5\nMaxHeartWithPass,8\nHeartRefillMinutes,30\nNightHeartRefillMinutes,60\n"
                               "MaxFreeOccupyHeart,5\nMaxPaidOccupyHeart,99\nBonusTurnTries,5\n"
                               "NightModeZones,10001;10002\nItem31SeasonValue,10\n");
    }

    // The action runs in a process that dies at the first commit of the player's file. Then it runs again from the
    // same start, up to the second commit, and so on, until it gets to its end. Each time the game starts again and the
    // check looks at what is left.
    void KillAtEveryCommit(const std::function<void()>& action, const std::function<void()>& check);

    // The process id keeps test programs that run at the same time apart. A forked child keeps
    // this stored path, so parent and child work on the same files.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("player-{}", getpid());
    std::chrono::sys_seconds now = std::chrono::sys_days(std::chrono::year(2026) / 3 / 4); // A Wednesday, 00:00 UTC.

private:
    static void LoadTables();
    bool Survives(const std::function<void()>& action, int commits) const;
};

inline bool PlayerTest::Survives(const std::function<void()>& action, int commits) const {
    const pid_t child = fork();
    if (child == 0) {
        // No listener during the start, so commits made by Restart itself are not counted, only
        // those of the action.
        Commits::Hear({});
        Restart();
        // With commits = 2 the first two commits pass and the third kills the process. SIGKILL
        // cannot be caught, so no cleanup runs, as in a real crash.
        Commits::Hear([left = commits](sqlite3*) mutable {
            if (left-- == 0) kill(getpid(), SIGKILL);
        });
        action();
        // Leaves without destructors, since the fixture's would delete the folder that the parent
        // is about to look at. A failed EXPECT in the child does not reach the parent's result, so
        // expectations belong in the check.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // A child that ends by another signal fails the test instead of passing for a planned kill.
    EXPECT_TRUE(WIFEXITED(status) || WTERMSIG(status) == SIGKILL);
    return WIFEXITED(status);
}

inline void PlayerTest::KillAtEveryCommit(const std::function<void()>& action, const std::function<void()>& check) {
    const auto start = std::filesystem::path(folder.string() + "-start");
    // The parent must not hold the database open while its folder moves or while a child works on
    // the copy.
    UserData::Database().Close();
    std::filesystem::rename(folder, start);
    // An action with two commits runs three times: killed at the first, killed at the second, then
    // through to its end. Each round gets a new copy of the start, so nothing of a killed run
    // carries over.
    for (int commits = 0, survived = false; !survived; ++commits) {
        SCOPED_TRACE(fmt::format("killed after {} commits", commits));
        std::filesystem::remove_all(folder);
        std::filesystem::copy(start, folder, std::filesystem::copy_options::recursive);
        survived = Survives(action, commits);
        EXPECT_TRUE(commits > 0 || !survived) << "the action stored nothing";
        Restart();
        check();
        // Closed again before the next round replaces the folder. It also stays closed after the
        // last round, so a test that goes on has to call Restart first.
        UserData::Database().Close();
    }
    std::filesystem::remove_all(start);
}

inline void PlayerTest::LoadTables() {
    LoadConstants("");
    // Item 21 has a MaxCount of 3, so a few gifts reach it; 22 and 23 beside it allow 999.
    Load(Table::Item, "Id,Type,MaxCount,SpecialInfo\n"
                      "1,itemType_GOLD,,\n2,itemType_HEART,,\n3,itemType_SKINPART,,\n4,itemType_DIAMOND,,\n"
                      "5,itemType_NHEART,,\n6,itemType_OHEART,,\n7,itemType_TOWER_TICKET,99,\n8,itemType_PASSCOIN,,\n"
                      "11,itemType_STARTER,999,\n21,itemType_INGAME,3,\n22,itemType_INGAME,999,\n"
                      "23,itemType_INGAME,999,\n24,itemType_GRADE_CHOICE_CHARACTERPART,,\"1,0\"\n"
                      "25,itemType_GRADE_RANDOM_CHARACTERPART,,\"0,1\"\n31,itemType_OCCUPY_DEFENCE,99,\n"
                      "701,itemType_PHOTO_ALBUM_PIECE,,\n20000030,itemType_BUFF,,\n");
    Load(Table::Buff, "Id,ItemId,Minute\n20000030,2,30\n");
    Load(Table::Grade, "Id,MaxLevel,ToGold\n1,5,100\n2,10,200\n");
    // The rows for levels 2 to 5 add up to 10 + 20 + 30 + 40 = 100 parts. They end at 5, the
    // MaxLevel of grade 1 above, so the two tables have to change together.
    Load(Table::CharacterLevel, "Id,Grade,Level,PartCount\n102,1,2,10\n103,1,3,20\n104,1,4,30\n105,1,5,40\n");
    Load(Table::CharacterAbility, "Id,Type,BaseStat,AddStat10\n1,abilityType_PLAY_ADD_PERCENT,1,\"0,1,1,1,1\"\n"
                                  "2,abilityType_LAMP_ADD_PERCENT,1,\"0,1,1,1,1\"\n");
    Load(Table::Character, "Id,ReferenceId,Ability,Grade,AcquireType,Active\n"
                           "100100,100100,1,1,getType_DEFAULT,1\n100101,100100,1,1,getType_SHOP,1\n"
                           "100102,100100,1,1,getType_SHOP,1\n100200,100200,2,2,getType_SHOP,1\n"
                           "100300,100300,1,1,getType_SUMMON,0\n");
    Load(Table::Profile, "Id,ProfileType,GetType,Active\n1,profileType_IMAGE,getType_DEFAULT,1\n"
                         "2,profileType_IMAGE,getType_SHOP,1\n10001,profileType_FRAME,getType_DEFAULT,1\n"
                         "20001,profileType_BACKGROUND,getType_DEFAULT,1\n");
    Load(Table::PhotoAlbum, "Id,FileName,PieceGoalCount\n701,Album701,10\n");
    Load(Table::Zone, "Id,Open,OrderId,StartStage,LastStage,Reward2StarCount,Reward3StarCount\n"
                      "10001,1,1,1,20,20,40\n10002,1,2,21,40,20,40\n");
    Load(Table::Tutorial, "Id,TriggerType\n10,CompleteIntro\n");
    Load(Table::Shop, "Id,ShopCategoryType,ShopGoodsType,TargetCount,EventBonus\n"
                      "100101,shopCategoryType_SKIN,shopGoodsType_GOLD,1,0\n"
                      "100102,shopCategoryType_SKIN,shopGoodsType_SKINPART,1,0\n"
                      "501,shopCategoryType_DIAMOND,shopGoodsType_CASH,100,30\n");
    Load(Table::Quest,
         "Id,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,Active\n"
         "10100,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,questConditionType_FULL_CLEAR_ZONE,,1,1,1\n");
}
