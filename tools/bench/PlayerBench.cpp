/*
 * Times the work on a player's saved progress with Google Benchmark: loading it, looking for red
 * dots, storing and paying a cleared stage, and the checks at the start. Most cases build a
 * Veteran, which fills a database in a temporary folder and deletes it when the case ends; the new
 * player's case wipes and opens a folder of its own. What is built before the loop over the state
 * isn't timed. Tables belong to the whole process, so the rows that a case loads outlive it, and
 * each case has to load those that it depends on.
 */
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/service/LocalSchedule.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/StartChecks.h"
#include "tables/AllTables.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Quest.h"
#include "userdata/UserData.h"
#include <benchmark/benchmark.h>
#include <unistd.h>

namespace fs = std::filesystem;
using namespace UserData;

namespace {
// A player far up the map.
struct Veteran {
    // The process id keeps two runs at once apart. Within a run the name stays the same, so one
    // Veteran has to be gone before the next is built.
    const fs::path folder = fs::temp_directory_path() / fmt::format("bench-player-{}", getpid());

    Veteran() {
        std::string characters = "Id,ReferenceId,Grade,Active\n";
        // From 100'100 up to 110'000 in steps of 100, which makes 100 rows. The id is written
        // twice, as in "100100,100100,1,1", so each character refers to itself.
        for (int id = 100'100; id < 110'100; id += 100) characters += fmt::format("{0},{0},1,1\n", id);
        Table::Character.Load(characters);
        Table::Character.PostLoad();
        OpenDatabase(folder);
        // One transaction for all the rows, or each would be committed by itself. The 4,900 stages
        // and up to 100 characters are the blocks that the first case counts. The character table
        // has to be loaded by now, as its ids are walked here.
        Transaction([] {
            for (int stage = 1; stage <= 4'900; ++stage) Create<SavedStage>(stage, 3, 12'345, "5f2c81d0a6-77");
            for (int id : Table::Character.BaseCharacterIds) Create<SavedCharacter>(id);
        });
    }
    ~Veteran() {
        // The database lets go of its files before their folder is deleted.
        Database().Close();
        fs::remove_all(folder);
    }
};

void LoadFiveThousandBlocks(benchmark::State& state) {
    Veteran player;
    for (auto _ : state) LoadSavedBlocks();
}
BENCHMARK(LoadFiveThousandBlocks)->Name("load 5,000 blocks of progress")->Unit(benchmark::kMillisecond);

void RedDotRoundOfHundredCharacters(benchmark::State& state) {
    Veteran player;
    for (auto _ : state) benchmark::DoNotOptimize(SavedCharacter::CheckCharacterReddot());
}
BENCHMARK(RedDotRoundOfHundredCharacters)->Name("red dots of 100 characters")->Unit(benchmark::kMillisecond);

void StoreAClearedStage(benchmark::State& state) {
    Veteran player;
    for (auto _ : state) {
        // The last stage that Veteran has created, so the calls meet a row that exists. No
        // transaction is put around the four of them here, unlike in PayAClearedStage.
        SavedStage::AddTryCount(4'900);
        SavedStage::UpdateStageRecord(4'900, int(state.iterations()) + 20'000, 3, "5f2c81d0a6-78");
        SavedStage::AddRepeatCount(4'900);
        SavedZone::AddZoneStarCount(4'900, 1);
    }
}
BENCHMARK(StoreAClearedStage)->Name("store the records of a cleared stage")->Unit(benchmark::kMillisecond);

// The news of a play for the quests, forty in one batch, and the gold that it brings.
void PayAClearedStage(benchmark::State& state) {
    Veteran player;
    std::string quests = "Id,QuestCategoryType,QuestConditionType,ConnectId,QuestGoalCount,Step,Active\n";
    // 60 chains of 4 steps, 240 quests. Step 3 of chain 2 becomes
    // "203,Achieve,ItemUseSum,2,3000,3,1"; ids can't collide as long as a chain has fewer than 100
    // steps.
    for (int chain = 1; chain <= 60; ++chain)
        for (int step = 1; step <= 4; ++step)
            quests += fmt::format("{},Achieve,ItemUseSum,{},{},{},1\n", chain * 100 + step, chain, step * 1'000, step);
    Table::Quest.Load(quests);
    Table::Quest.PostLoad();
    Table::Item.Load("Id,Type\n1,itemType_GOLD\n");
    QuestProgressUpdater::Batch batch;
    // News for the ConnectIds 1 to 40, one step forward each; the chains 41 to 60 get none.
    for (int chain = 1; chain <= 40; ++chain) batch.push_back({QuestConditionType::ItemUseSum, chain, 1});
    for (auto _ : state) {
        // Quests and gold share one transaction, so a round commits them together.
        Transaction([&] {
            QuestProgressUpdater::ApplyQuestUpdates(batch);
            RewardManager::AddGold(50, MorvLogType::IngameClear, ClientLogManager::NewKey(MorvLogType::IngameClear));
        });
    }
}
BENCHMARK(PayAClearedStage)->Name("pay and count a cleared stage")->Unit(benchmark::kMillisecond);

// The game's own tables, for what depends on their rows.
void LoadGameTables() {
    // All tables are loaded before the first PostLoad, so that one which looks into another table
    // finds its rows there. A table without a text is skipped.
    for (const auto& table : Table::AllTables())
        if (const auto text = Content::Load<TextAsset>(fmt::format("Table/{}", table.name)))
            table.table.Load(text->Text());
    for (const auto& table : Table::AllTables()) table.table.PostLoad();
}

void StartOfANewPlayer(benchmark::State& state) {
    const fs::path folder = fs::temp_directory_path() / fmt::format("bench-new-player-{}", getpid());
    LoadGameTables();
    for (auto _ : state) {
        // Only the feed and the checks are timed. The folder is emptied before the database is
        // opened, so each round starts with a player who has no progress.
        state.PauseTiming();
        fs::remove_all(folder);
        OpenDatabase(folder);
        LoadSavedData();
        PlayState::Init();
        RewardManager::Initialize();
        state.ResumeTiming();
        LocalSchedule::Feed();
        StartChecks::Run();
    }
    Database().Close();
    fs::remove_all(folder);
}
BENCHMARK(StartOfANewPlayer)->Name("start checks of a new player")->Unit(benchmark::kMillisecond);

void RedDotsOfTheLobby(benchmark::State& state) {
    Veteran player;
    // After Veteran, whose constructor loads character rows of its own: the game's rows have to be
    // the last ones loaded.
    LoadGameTables();
    RewardManager::Initialize();
    LocalSchedule::Feed();
    StartChecks::Run();
    for (auto _ : state)
        benchmark::DoNotOptimize(int(SavedCharacter::CheckCharacterReddot()) + QuestManager::HasPassQuestRewardReady() +
                                 HasQuestRewardToReceive(QuestTitleType::None));
}
BENCHMARK(RedDotsOfTheLobby)->Name("red dots of the lobby")->Unit(benchmark::kMillisecond);
}
