// A win is stored once, whatever happens after the last goal.
#include "engine/base/Clock.h"
#include "engine/base/JsonRecord.h"
#include "rules/service/LocalSchedule.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/StartChecks.h"
#include "rules/tutorial/SavedTutorial.h"
#include "tables/Profile.h"
#include "tables/Tutorial.h"
#include "tests/board/TextBoard.h"
#include "tests/scenes/stage/Plays.h"
#include "tests/userdata/Commits.h"

using enum ChipElement;
using namespace Plays;
using UserData::SavedStage;

// From the last goal on: while its fruits still fall, while it is cheered, in the bonus, and in the frame after that.
TEST(PlayTest, ClosingTheWindowStoresWhatIsWon) {
    constexpr float atTheEnd = 60;
    for (const float seconds : {0.0f, 0.2f, 1.5f, 4.5f, 8.0f, atTheEnd}) {
        SCOPED_TRACE(seconds);
        TextBoard board(CalmBoard, {.turns = 1, .stage = 10}); // The last one.
        ASSERT_TRUE(board.Swap({2, 5}, Direction::Right));
        for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
        TextBoard::StepUntil([&] { return board.stage->board->IsOver(); }, seconds);
        EXPECT_TRUE(board.stage->AskBeforeClosing());
        EXPECT_TRUE(board.stage->AskBeforeClosing()) << "an impatient player";
        const auto isStored = [] { return SavedStage::GetRepeatCount(10) == 1; };
        EXPECT_GE(TextBoard::StepUntil(isStored, 2), 0);
    }
}

namespace {
void StartGame() {
    UserData::OpenDatabase(TextBoardParts::playerFolder);
    UserData::LoadSavedData();
    PlayState::Init();
    RewardManager::Initialize();
    LocalSchedule::Feed();
    StartChecks::Run();
}

std::vector<std::string> ListWhatThePlayerHas() {
    LocalSchedule::ConfirmBlocks(); // Whether they were before makes no difference.
    std::vector<std::string> all;
    const auto add = [&](auto record) {
        record.Id = 0; // It only counts the changes.
        all.push_back(ToJson(record));
    };
    add(UserData::GetAccountDB());
    add(UserData::GetMoneyDB());
    add(UserData::GetStageDB());
    add(UserData::GetEtcDB());
    all.push_back(UserData::GetIngameStartLog());
    for (const SyncDataDB& row : UserData::QueryTable<SyncDataDB>())
        if (UserData::GetSyncKind(row.Key) != SyncDataType::Shopbuyrecord) all.push_back(row.Info);
    std::ranges::sort(all);
    return all;
}
}

// Whenever it dies, the next start stores what the end of the bonus would have stored, once. Here the bonus itself
// brings nothing.
TEST(PlayTest, AWinOutlastsAGameThatDies) {
    struct Case {
        IngameType mode;
        int stage, reached;
    };
    Clock::Follow([] { return Clock::Moment(std::chrono::seconds(1'800'000'000)); });
    TextBoard::LoadContent();
    for (const auto& [id, album] : Table::PhotoAlbum.GetRows())
        const_cast<Table::tb_PhotoAlbum&>(album).RewardDropProb = 100; // Nothing is left to chance.
    for (const Case& one : {Case{IngameType::Normal, 10, 10},
                            {IngameType::Normal, 10, 30},
                            {IngameType::Normal, 20, 20}, // The next zone opens.
                            {IngameType::Normal, 60, 60}, // There is no next stage.
                            {IngameType::Night, FirstNight, 10},
                            {IngameType::Tower, TextBoardParts::TestStage, 40},
                            {IngameType::League, 10, 43},
                            {IngameType::Occupy, 10, 43}}) {
        std::vector<std::string> expected;
        for (const float seconds : {60.0f, 0.0f, 1.0f, 2.5f}) {
            SCOPED_TRACE(fmt::format("{} {}, {} s after the last goal", EnumText(one.mode), one.stage, seconds));
            const TextBoard board(CalmBoard, {.mode = one.mode, .stage = one.stage, .prepare = [&one] {
                                                  UserData::SetMaxStageId(one.reached);
                                                  SavedStage::AddRepeatCount(2); // Its night is open.
                                                  if (one.reached > one.stage) SavedStage::AddRepeatCount(one.stage);
                                                  for (const auto& [id, row] : Table::Tutorial.GetRows())
                                                      UserData::SavedTutorial::SetClear(id);
                                                  StartGame();
                                                  IngameState::SelectStage(one.stage);
                                              }});
            Move(board);
            board.stage->remainTurns = board.stage->shownTurns = 0;
            for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
            board.stage->FinishStage(true);
            TextBoard::StepUntil([&] { return board.stage->board->IsOver(); }, seconds);
            TextBoard::Step();
            for (int starts = 1; starts <= 2; ++starts) {
                StartGame();
                const auto found = ListWhatThePlayerHas();
                if (expected.empty()) expected = found;
                std::vector<std::string> missing, more;
                std::ranges::set_difference(expected, found, std::back_inserter(missing));
                std::ranges::set_difference(found, expected, std::back_inserter(more));
                EXPECT_THAT(missing, testing::IsEmpty());
                EXPECT_THAT(more, testing::IsEmpty());
            }
            EXPECT_EQ(IngameState::Outcome.result, StageResult::None);
            EXPECT_EQ(IngameState::CurrentType, IngameType::None);
        }
    }
    Clock::Follow({});
}

// Already while the last move goes on. But a last stone may bring back the goal of beds: there a win waits for its end.
TEST(PlayTest, AWinIsKeptFromTheLastGoalOn) {
    using Goals = std::vector<std::pair<ChipElement, int>>;
    for (const Goals& goals : {Goals{{Stone, 9}}, Goals{{Stone, 9}, {CoverBlock, 9}}}) {
        TextBoard board(CalmBoard, {.missions = goals, .stage = 10, .prepare = StartGame});
        ASSERT_TRUE(board.Swap({2, 5}, Direction::Right));
        for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
        TextBoard::Step();
        EXPECT_FALSE(board.stage->board->IsDecided());
        StartGame();
        EXPECT_EQ(SavedStage::GetRepeatCount(10), goals.size() == 1);
    }
}

// They bring most of the stars.
TEST(PlayTest, AWinOfADeadGameCountsTheTurnsThatWereLeft) {
    std::vector<std::pair<int, int>> found; // Stars and gold.
    for (const bool dies : {false, true}) {
        const TextBoard board(CalmBoard, {.turns = 20, .stage = 10, .prepare = StartGame});
        if (dies) {
            for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
            board.stage->FinishStage(true);
            StartGame();
        } else {
            Clear(board);
        }
        found.emplace_back(SavedStage::GetSavedStage(10)->starCount, RewardManager::GetGold());
    }
    EXPECT_EQ(found[0].first, 2);
    EXPECT_EQ(found[1], found[0]);
}

// The lobby shows what is stored. If there was still room at the last goal, the next start finds the win.
TEST(PlayTest, AFullDeviceStoresNothingOfAClear) {
    for (const bool wasNoted : {false, true}) {
        SCOPED_TRACE(wasNoted);
        Commits::Hear([](sqlite3*) {});
        const TextBoard board(CalmBoard, {.stage = 10});
        const int gold = RewardManager::GetGold(), hearts = RewardManager::GetCount(FixedItemId::Heart);
        for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
        board.stage->bonus.Skip();
        Commits::areRefused = !wasNoted;
        board.stage->FinishStage(true);
        Commits::areRefused = true;
        EXPECT_GE(TextBoard::StepUntil([&] { return board.stage->board->IsOver(); }, 60), 0);
        TextBoard::Step(4); // Nobody answers the notice here, so the last try follows, too.
        Commits::areRefused = false;
        TextBoard::Step(3);
        Commits::Hear({});
        EXPECT_EQ(RewardManager::GetGold(), gold);
        EXPECT_EQ(RewardManager::GetCount(FixedItemId::Heart), hearts);
        EXPECT_EQ(SavedStage::GetRepeatCount(10), 0);
        EXPECT_EQ(IngameState::Outcome.result, StageResult::Fail);
        EXPECT_EQ(IngameState::Outcome.addedStars, 0);
        for (const bool isFull : {true, false}) {
            Commits::areRefused = isFull;
            StartGame();
            EXPECT_EQ(IngameState::Outcome.result, StageResult::None);
        }
        EXPECT_EQ(SavedStage::GetRepeatCount(10), wasNoted);
    }
}
