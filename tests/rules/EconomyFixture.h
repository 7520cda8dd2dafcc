// A player among goods, packages, quests and passes.
#pragma once
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassSettlement.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "tables/ItemIngame.h"
#include "tables/ItemPackage.h"
#include "tables/Pass.h"
#include "tables/StarAdventure.h"
#include "tests/rules/Fixture.h"

// Loads fuller tables over the small ones of the base class and wraps the rules in short helpers.
// The ids that tests pass in must fit the rows loaded below, as the helpers do not check for a
// missing row.
class EconomyTest : public PlayerTest {
protected:
    static constexpr auto System = MorvLogType::System;
    static constexpr int Package = 300, BattleGroup = 1, QelGroup = 100;

    EconomyTest() {
        LoadConstants("StartBooster0,11\nIngameBooster0,21\nPassCoinGold,10\nTimeAttackMinutes,10\n"
                      "TimeAttackDrawLimit,3\n");
        LoadGoods();
        LoadQuests();
        LoadPasses();
        // The base constructor already started the game once on the small tables. This second
        // start comes last, so that saved data and goods rules are read against the rows just
        // loaded.
        Restart();
    }

    static RewardInfo Line(DataGroupType type, int id, int count, MorvLogType logType = System) {
        return {type, id, count, 0, logType};
    }
    static RewardInfo ItemLine(int id, int count, MorvLogType logType = System) {
        return Line(DataGroupType::Item, id, count, logType);
    }
    static LogKey NewKey() { return ClientLogManager::NewKey(System); }
    static RewardLines Give(int itemId, int count, MorvLogType logType = System) {
        return RewardManager::GiveReward(DataGroupType::Item, itemId, count, logType, NewKey());
    }
    static void Set(int gold, int freeGold) {
        UserData::SetPaidGold(gold);
        UserData::SetFreeGold(freeGold);
    }

    // As the service announces it: the event, then its run.
    void StartPass(int group, int uniqueId, int days = 28) const {
        // Whole days from the test clock: 28 * 86,400 = 2,419,200 seconds. The sum is unsigned
        // 32-bit, which the fixture's date in 2026 plus a few weeks does not overflow.
        const uint32_t start = uint32_t(TimeStamp::GetServerNow()), end = start + uint32_t(days) * 86'400;
        const ServerEventDB event{1, 1, uniqueId, start, end, group, end};
        // The record is stored before Load, which reads the saved events. The player's own pass
        // row is made only if there is none, so a second StartPass goes on with the existing row
        // and leaves the change of run to BeginRun.
        UserData::SaveRecord(event);
        ServerEvents::Load();
        if (!Passes::GetSaved()) UserData::Create<UserData::SavedPassEvent>(event);
        Passes::BeginRun(event);
    }

    // The achievement that counts this.
    static UserData::SavedQuest& Progress(QuestConditionType condition, std::string_view connectId = {}) {
        // Dereferenced without a check: the quest table must hold an achievement for the condition
        // and connectId, such as GoodsClearSum with "questTitleType_GOODS".
        return *UserData::SavedQuest::GetSavedAchieveQuest(condition, connectId);
    }
    static std::optional<RewardLines> ClaimQuest(int questId) {
        const auto& row = *Table::Quest.TryGetQuestById(questId);
        // The reward comes from the same row as the claim, so the two cannot disagree. A claim
        // that is refused gives an empty optional.
        return Rewards::ClaimReward(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
    }

private:
    static void LoadGoods() {
        Load(Table::Item,
             "Id,Type,MaxCount,UiMaxCount,SpecialInfo\n"
             "1,itemType_GOLD,,,\n2,itemType_HEART,,,\n3,itemType_SKINPART,,,\n4,itemType_DIAMOND,,,\n"
             "5,itemType_NHEART,,,\n6,itemType_OHEART,,,\n7,itemType_TOWER_TICKET,99,,\n8,itemType_PASSCOIN,,,\n"
             "11,itemType_STARTER,999,99,\n21,itemType_INGAME,999,99,\n24,itemType_GRADE_CHOICE_CHARACTERPART,,,\"1,"
             "0\"\n"
             "14,itemType_RANDOM_CHARACTERPART,,,\n31,itemType_OCCUPY_DEFENCE,99,,\n41,itemType_CONQUEST_POINT,,,\n"
             "94,itemType_GOLD,,,\n95,itemType_GOLD,,,\n96,itemType_EVENTCOIN,,,\n97,itemType_DIAMOND,,,\n"
             "98,itemType_DIAMOND,,,\n99,itemType_STAR,,,\n300,itemType_PACKAGE,,,\n301,itemType_PACKAGE,,,\n"
             "20000030,itemType_BUFF,,,\n90000030,itemType_BUFF,,,\n");
        Load(Table::Buff, "Id,ItemId,Minute\n20000030,2,30\n50000030,5,30\n90000030,9,30\n");
        Load(Table::ItemIngame, "Id,ItemType,NameAlias\n11,Starter,BOOSTER_11\n21,Booster,BOOSTER_21\n");
        // Package 300 opens into three lines: 100 of item 1, 2 of item 21 and a character. Package
        // 301 names itself as its content, the case where opening packages within packages would
        // have no end.
        Load(Table::ItemPackage, "Id,PackageId,DataGroupType,ItemId,ItemCount\n"
                                 "1,300,dataGroupType_ITEM,1,100\n2,300,dataGroupType_ITEM,21,2\n"
                                 "3,300,dataGroupType_CHARACTER,100100,1\n4,301,dataGroupType_ITEM,301,1\n");
        Load(Table::StarAdventure, "Id,ReferenceId,Point,DataGroupType,RewardId,RewardCount,Active\n"
                                   "100,100,25,dataGroupType_ITEM,4,5,1\n101,100,15,dataGroupType_ITEM,1,50,1\n"
                                   "102,100,10,dataGroupType_ITEM,1,70,1\n");
    }

    static void LoadQuests() {
        std::string quests =
            "Id,Group,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,DataGroupType,"
            "RewardId,RewardCount,Active\n";
        const auto add = [&](int id, int group, std::string_view category, std::string_view title,
                             std::string_view condition, std::string_view connectId, int goal, int step, int itemId,
                             int count) {
            quests += fmt::format("{},{},{},{},{},{},{},{},dataGroupType_ITEM,{},{},1\n", id, group, category, title,
                                  condition, connectId, goal, step, itemId, count);
        };
        add(10100, 0, "Achieve", "Adventure", "FullClearZone", "", 1, 1, 1, 10);
        // Two steps of one achievement: the first has a goal of 10 and pays 100 of item 1, the
        // second a goal of 15 and pays 7 of item 4.
        add(10200, 0, "Achieve", "Goods", "GoldUseSum", "", 10, 1, 1, 100);
        add(10201, 0, "Achieve", "Goods", "GoldUseSum", "", 15, 2, 4, 7);
        add(10300, 0, "Achieve", "Goods", "GoodsClearSum", "questTitleType_GOODS", 5, 1, 1, 10);
        add(10400, 0, "Achieve", "Adventure", "GetStarreward", "", 1, 1, 300, 1);
        add(20001, 0, "PassBase", "None", "SkincoinUseSum", "", 10, 1, 8, 5);
        // Seven days of four quests give 28 rows. Day 3 with slot 2 gets id 30000 + 30 + 2 =
        // 30032, group 3002 and connectId "2".
        for (int day = 1; day <= 7; ++day)
            for (int slot = 1; slot <= 4; ++slot)
                add(30000 + day * 10 + slot, day * 1000 + slot, "PassDaily", "None", "ItemUseSum", fmt::to_string(slot),
                    3, 1, 8, 20);
        add(40001, 0, "PassTime", "None", "DiaUseSum", "", 5, 1, 8, 50);
        add(40101, 0, "PassTime", "None", "PasscoinUseSum", "", 5, 1, 8, 50);
        add(50001, BattleGroup, "PassWeekly", "None", "GoldUseSum", "", 5, 1, 8, 30);
        add(50101, BattleGroup, "PassBase", "None", "SkincoinUseSum", "", 10, 1, 8, 5);
        Load(Table::Quest, quests);
    }

    static void LoadPasses() {
        // Only group 100 has a repeat reward: its row asks for 100 points and gives 3 of item 4.
        // Group 1 has 0 and no reward there, but a StageCoinMultiple of 2.
        Load(Table::Pass, "Group,StageCoinMultiple,DataGroupType,RewardId,RewardCount,TrialCharacterId,RepeatReqPoint,"
                          "RepeatDataGroupType,RepeatRewardId,RepeatRewardCount\n"
                          "1,2,dataGroupType_ITEM,1,500,100200,0,dataGroupType_NONE,0,0\n"
                          "100,0,dataGroupType_ITEM,1,500,100200,100,dataGroupType_ITEM,4,3\n");
        std::string steps = "Id,Group,Step,PreId,NextId,GoalCount,FreeRewardDataGroupType,FreeRewardId,FreeRewardCount,"
                            "PayRewardDataGroupType,PayRewardId,PayRewardCount\n";
        // The group number is put before each step number: group 1 gets ids 11, 12 and 13, group
        // 100 gets 1001, 1002 and 1003. PreId and NextId link them, with 0 at both ends, so a step
        // that is added or removed also changes its neighbours.
        for (int group : {BattleGroup, QelGroup})
            steps += fmt::format("{0}1,{0},1,0,{0}2,0,dataGroupType_NONE,0,0,dataGroupType_ITEM,4,10\n"
                                 "{0}2,{0},2,{0}1,{0}3,100,dataGroupType_ITEM,1,100,dataGroupType_ITEM,4,20\n"
                                 "{0}3,{0},3,{0}2,0,500,dataGroupType_ITEM,1,200,dataGroupType_ITEM,4,40\n",
                                 group);
        Load(Table::PassReward, steps);
    }
};
