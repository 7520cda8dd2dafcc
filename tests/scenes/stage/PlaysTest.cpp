// Whole plays: what they cost, what they bring, and what friends, items and offers add to them.
#include "board/BoardShuffler.h"
#include "board/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/StageMissionManager.h"
#include "engine/base/Clock.h"
#include "engine/base/JsonRecord.h"
#include "engine/widgets/Label.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/LocalSchedule.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/RewardGrants.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedTutorial.h"
#include "rules/StartChecks.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/CharacterAbility.h"
#include "tables/IngameBalance.h"
#include "tables/ItemIngame.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/Shop.h"
#include "tables/Tutorial.h"
#include "tests/board/TextBoard.h"
#include "tests/userdata/Commits.h"

using enum ChipElement;
using UserData::SavedQuest;
using UserData::SavedStage;

namespace {
constexpr MorvLogType Cause = MorvLogType::Cheat;
constexpr int FirstNight = 1'000'002, Full = 5; // Hearts.

LogKey Context() {
    return ClientLogManager::CreateLogContext(Cause).key;
}
void Own(int item, int count) {
    RewardManager::ApplyItem(ItemApplyMode::Set, item, count, Cause, Context());
}

// The stage is won, and its bonus skipped as soon as `isEnough` says so.
void Clear(const TextBoard& board, const std::function<bool()>& isEnough = {}) {
    for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
    if (!isEnough) board.stage->bonus.Skip();
    board.stage->FinishStage(true);
    if (isEnough) {
        EXPECT_GE(TextBoard::StepUntil(isEnough, 60), 0);
        StageSceneUI::GetInstance()->OnClicked_FeverSkip();
    }
    EXPECT_GE(TextBoard::StepUntil([&] { return board.stage->board->IsOver(); }, 60), 0);
    TextBoard::Step();
}

void Move(const TextBoard& board) {
    for (const HintInfo& move : Board::GetMatchManager().FindMoves()) {
        if (!move.targetCell) continue;
        board.stage->moves.TrySwapChip(move.movingChip,
                                       Directions::FromTo(move.movingChip->GetCell(), move.targetCell));
        EXPECT_TRUE(board.Rest()) << board.stage->board->DescribeHolds();
        return;
    }
    FAIL() << "no move\n" << TextBoard::Text();
}

int Count(const std::function<bool(const Chip&)>& isMeant) {
    return int(std::ranges::count_if(AreaInfoManager::AllCells(),
                                     [&](const auto& cell) { return cell->chip && isMeant(*cell->chip); }));
}
int CountSpecials() {
    return Count([](const Chip& chip) { return IsSpecial(&chip); });
}
}

TEST(PlayTest, CostsAHeartThatAClearGivesBack) {
    constexpr int day = FixedItemId::Heart, nightHeart = FixedItemId::NHeart;
    struct Case {
        IngameType mode;
        int stage, heart, endless, cost;
    };
    for (const Case& one : {Case{IngameType::Normal, 10, day, 0, 1},
                            {IngameType::Normal, 10, day, day, 0},
                            {IngameType::Normal, 10, day, nightHeart, 0},
                            {IngameType::Night, FirstNight, nightHeart, 0, 1},
                            {IngameType::Night, FirstNight, nightHeart, nightHeart, 0},
                            {IngameType::Night, FirstNight, nightHeart, day, 1}}) {
        SCOPED_TRACE(fmt::format("{}, endless: {}", EnumText(one.mode), one.endless));
        TextBoard board(CalmBoard, {.mode = one.mode, .stage = one.stage, .prepare = [&one] {
                                        Own(one.heart, Full);
                                        if (one.endless)
                                            RewardManager::GiveReward(DataGroupType::Item,
                                                                      one.endless * 10'000'000 + 60, 1, Cause,
                                                                      Context());
                                    }});
        EXPECT_EQ(RewardManager::GetCount(one.heart), Full - one.cost);
        Clear(board);
        EXPECT_EQ(RewardManager::GetCount(one.heart), Full);
    }
}

TEST(PlayTest, PaysWhatTheStageIsWorthAndCountsForQuests) {
    struct Case {
        std::string_view name;
        IngameType mode;
        int stage, gold;
        std::function<void()> prepare = [] {};
    };
    for (const Case& one : {Case{"plain", IngameType::Normal, 10, 40},
                            {"hard", IngameType::Normal, 15, 70},
                            {"very hard", IngameType::Normal, 60, 120},
                            {"again", IngameType::Normal, 15, 60, [] { SavedStage::AddRepeatCount(15); }},
                            {"by night", IngameType::Night, FirstNight, 80, [] { SavedStage::AddRepeatCount(2); }},
                            {"again by night", IngameType::Night, FirstNight, 60, [] {
                                 SavedStage::AddRepeatCount(2); // By day.
                                 SavedStage::SetNightReward(FirstNight);
                             }}}) {
        SCOPED_TRACE(one.name);
        TextBoard board(CalmBoard, {.turns = 5, .mode = one.mode, .stage = one.stage, .prepare = one.prepare});
        Move(board);
        board.stage->board->CountSpecialMake(Prism, "Prism");
        const int before = RewardManager::GetGold(), bonus = 5 * (board.stage->remainTurns + CountSpecials());
        Clear(board);
        const bool isByDay = one.mode == IngameType::Normal;
        const bool isFirst = isByDay && SavedStage::GetRepeatCount(one.stage) == 1;
        const int paid = one.gold + (isFirst ? bonus : 0);
        EXPECT_EQ(RewardManager::GetGold() - before, paid);
        if (isByDay) {
            const auto* panel = StageSceneUI::GetInstance()->GetFeverTransform()->FindChild("labelFeverCount");
            EXPECT_EQ(panel->Get<Label>()->Text(), std::to_string(paid)) << "the bonus panel";
            EXPECT_EQ(IngameState::Outcome.addedStars, SavedStage::GetSavedStage(one.stage)->starCount)
                << "in the lobby";
        }
        EXPECT_EQ(SavedStage::CheckNightReward(FirstNight), !isByDay); // Never a second time.

        const auto countOf = [](QuestConditionType kind, std::string_view what) {
            const auto* quest = SavedQuest::GetSavedAchieveQuest(kind, what);
            return quest ? quest->value : 0;
        };
        EXPECT_EQ(countOf(QuestConditionType::StageClearNormal, ""), isFirst);
        EXPECT_EQ(countOf(QuestConditionType::CreateSpecialchipNormal, "Prism"), isByDay);
        int broken = 0;
        for (const auto& [colour, count] : board.stage->board->GetBrokenChipCounts()) {
            EXPECT_EQ(countOf(QuestConditionType::BlockNormal, EnumText(colour)), isByDay ? count : 0);
            broken += count;
        }
        EXPECT_GT(broken, 2);
    }
}

// Those that have gone off already, and still break, were paid by then.
TEST(PlayTest, SkippingTheBonusPaysEachSpecialChipOnce) {
    TextBoard board("R V G Y\n"
                    "B G R B\n"
                    "Y R B H",
                    {.stage = 10});
    board.stage->remainTurns = board.stage->shownTurns = 0;
    const int before = RewardManager::GetGold();
    Clear(board, [&] {
        return board.stage->bonus.IsFiring() && CountSpecials() > 0 &&
               Count([](const Chip& chip) { return IsSpecial(&chip) && chip.IsActionRunning(ChipActionType::Break); }) >
                   0;
    });
    EXPECT_EQ(RewardManager::GetGold() - before, 40 + 2 * 5);
}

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
        TextBoard::Step();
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

TEST(PlayTest, ALossEndsTheRunOfClears) {
    TextBoard board(CalmBoard, {.stage = 10, .prepare = [] {
                                    PlayState::AddContinueClear();
                                    PlayState::AddContinueClear();
                                }});
    EXPECT_EQ(UserData::GetContinueClear(), 2);
    ASSERT_TRUE(board.Swap({2, 5}, Direction::Right));
    TextBoard::Step(12); // Amid the move.
    const int score = Board::GetScoreManager().GetScore();
    board.stage->GiveUpByExit();
    EXPECT_EQ(UserData::GetContinueClear(), 0);
    TextBoard::Step(30);
    EXPECT_EQ(Board::GetScoreManager().GetScore(), score); // Nothing plays on.
    EXPECT_FALSE(board.stage->moves.canSwipe);
}

TEST(PlayTest, LossesInTheTowerBringTheirOffer) {
    int losses = 0;
    const auto isOffered = [] { return Shop::FindContinueOfferGoods(IngameType::Tower) != nullptr; };
    ShopManager::GetInstance();               // It hears of the losses.
    for (const bool isLeft : {false, true}) { // Out of turns, or left.
        const TextBoard board(
            CalmBoard, {.mode = IngameType::Tower, .prepare = [&] { UserData::SetContinueFailureTower(losses); }});
        EXPECT_FALSE(isOffered());
        isLeft ? board.stage->GiveUpByExit() : board.stage->ForceFailStage();
        EXPECT_GE(TextBoard::StepUntil([&] { return UserData::GetContinueFailureTower() == losses + 1; }, 5), 0);
        ++losses;
    }
    EXPECT_TRUE(isOffered());
}

TEST(PlayTest, TheFirstStagesGiveAllTheirStarsAtOnce) {
    for (const auto& [stage, stars] : {std::pair(3, 3), {4, 3}, {5, 1}, {6, 1}}) {
        const TextBoard board(CalmBoard, {.turns = 1, .stage = stage});
        Clear(board);
        EXPECT_EQ(SavedStage::GetSavedStage(stage)->starCount, stars) << stage;
        EXPECT_EQ(IngameState::Outcome.addedStars, stars) << stage;
    }
}

TEST(PlayTest, ABetterClearAddsOnlyItsNewStars) {
    const TextBoard board(CalmBoard, {.stage = 3, .prepare = [] {
                                          SavedStage::UpdateStageRecord(3, 0, 1, {});
                                          UserData::SetStarCount(1);
                                      }});
    Clear(board);
    EXPECT_EQ(UserData::GetStarCount(), 3);
}

TEST(PlayTest, TheLogTellsCombosAndWhatTheBonusBrought) {
    std::map<std::string, int> counts;
    const auto hear = [&](std::string_view key, int count) { counts[std::string(key)] = count; };
    const Delegate<void(std::string_view, int)> listener(hear);
    TextBoard board(CalmBoard, {.turns = 5, .stage = 10});
    Move(board);
    for (int i = 0; i < 2; ++i) board.stage->board->RaiseCombo(6);
    const int before = Board::GetScoreManager().GetScore();
    AnalyticsEvents::CountSet.Add(listener);
    Clear(board);
    AnalyticsEvents::CountSet.Remove(listener);
    EXPECT_EQ(counts["ComboMin"], 1);
    EXPECT_GE(counts["ComboMax"], 7);
    EXPECT_EQ(counts["P_Score_Base"], before);
    EXPECT_GT(counts["P_Score_Burst"], 0);
    EXPECT_LT(counts["P_Score_Burst"], Board::GetScoreManager().GetScore() - before)
        << "turns bring points of their own";
}

TEST(PlayTest, StartItemsAreUsedUpAndWaitForTheirCells) {
    const auto choose = [] {
        for (const int item : {FixedItemId::StarterStripe, FixedItemId::StarterRainbow}) {
            Own(item, 2);
            Boosters::GetSlot(item)->SetCount(2);
            Boosters::GetSlot(item)->state = IngameItemSlotState::Use;
        }
    };
    TextBoard board("Ri Bi Gi Ri\n"
                    "Gi Ri Ri B\n" // One fruit alone is free.
                    "Bi Gi Yi Ri",
                    {.stage = 10, .prepare = choose});
    const auto countLeft = [] {
        return RewardManager::GetCount(FixedItemId::StarterStripe) +
               RewardManager::GetCount(FixedItemId::StarterRainbow);
    };
    EXPECT_EQ(CountSpecials(), 1);
    EXPECT_EQ(countLeft(), 3);
    for (int x = 0; x < 4; ++x)
        if (TextBoard::ChipAt(x, 0)->HasBind()) TextBoard::ChipAt(x, 0)->BreakBind();
    const int turns = std::exchange(board.stage->remainTurns, 0);
    board.stage->ResumeItemEffect({});
    TextBoard::Step(60);
    EXPECT_EQ(countLeft(), 3) << "it would come too late";
    board.stage->remainTurns = turns;
    board.stage->OnRested();
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(countLeft(), 2);
}

TEST(PlayTest, ThePointBoosterRaisesThePoints) {
    const auto pointsWith = [](IngameItemSlotState state) {
        const TextBoard board(CalmBoard, {.stage = 20, .prepare = [state] {
                                              Boosters::GetSlot(FixedItemId::StarterPointBooster)->state = state;
                                          }});
        return Board::GetScoreManager().AddNormalBlocks(3);
    };
    EXPECT_GT(pointsWith(IngameItemSlotState::Free), pointsWith(IngameItemSlotState::None));
}

TEST(PlayTest, OffersBringTheirTurnsThePromisedOnesAndItems) {
    TextBoard board(CalmBoard, {.turns = 3, .stage = 10});
    const auto* offer = Table::IngameTurnPurchase.TryGetIngameTurnPurchaseByIndex(3);
    board.stage->board->Decide();
    board.stage->ContinueWithPurchase(offer, 2);
    TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(board.stage->remainTurns, 3 + 5 + 2);
    EXPECT_EQ(board.stage->shownTurns, 3 + 5 + 2);
    EXPECT_EQ(CountSpecials(), 2);
    EXPECT_TRUE(board.stage->moves.canSwipe);
}

TEST(PlayTest, AnOfferOfTwoItemsOfAKindBringsBoth) {
    TextBoard board(CalmBoard, {.stage = 10, .prepare = [] { Own(FixedItemId::StarterStripe, 2); }});
    Table::tb_IngameTurnPurchase offer = *Table::IngameTurnPurchase.TryGetIngameTurnPurchaseByIndex(1);
    offer.RewardId = FixedItemId::StarterStripe;
    offer.RewardCount = 2;
    board.stage->board->Decide();
    board.stage->ContinueWithPurchase(&offer, 5);
    TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(CountSpecials(), 2);
    EXPECT_EQ(RewardManager::GetCount(FixedItemId::StarterStripe), 2) << "the player's own are kept";
}

TEST(PlayTest, CombosBringMoreAndBeginAnewWithEachMove) {
    TextBoard board(CalmBoard);
    ScoreManager& score = Board::GetScoreManager();
    const auto worth = [&](int combo) {
        board.stage->board->ResetCombo();
        for (int i = 0; i < combo; ++i) board.stage->board->RaiseCombo(1);
        score.ResetBlockCounts();
        return score.AddNormalBlocks(3);
    };
    EXPECT_LT(worth(1), worth(4));
    Move(board);
    EXPECT_EQ(board.stage->board->GetComboCount(), 0);
}

namespace {
void ShuffleToTheLimit() {
    BoardShuffler& shuffler = Board::GetBoardShuffler();
    for (int i = 0; i < TableManager::GetConstInt(ConstKey::ShuffleLimit); ++i) {
        EXPECT_FALSE(shuffler.IsLimitReached()) << i;
        bool isOver = false;
        shuffler.Shuffle([&] { isOver = true; });
        ASSERT_GE(TextBoard::StepUntil([&] { return isOver; }, 10), 0);
    }
    EXPECT_TRUE(shuffler.IsLimitReached());
}
}

TEST(PlayTest, BoardsAreShuffledAFewTimesInARow) {
    TextBoard board(CalmBoard);
    ShuffleToTheLimit();
    Move(board);
    EXPECT_FALSE(Board::GetBoardShuffler().IsLimitReached());
}

TEST(PlayTest, ABoardWithoutAMoveIsNoFaultOfThePlayers) {
    for (const auto& [mode, stage, heart] : {std::tuple(IngameType::Normal, 10, FixedItemId::Heart),
                                             {IngameType::Night, FirstNight, FixedItemId::NHeart}}) {
        SCOPED_TRACE(EnumText(mode));
        TextBoard board(CalmBoard, {.mode = mode, .stage = stage, .prepare = [heart] {
                                        Own(heart, Full);
                                        PlayState::AddContinueClear();
                                    }});
        ShuffleToTheLimit();
        board.stage->FinishStage(false);
        EXPECT_GE(TextBoard::StepUntil([heart] { return RewardManager::GetCount(heart) == Full; }, 2), 0);
        EXPECT_EQ(UserData::GetContinueClear(), 1);
    }
}

// ---- Friends ----

namespace {
// Comes along, and helps each time.
std::function<void()> With(int friendId) {
    return [friendId] {
        RewardManager::GiveCharacter(friendId, Cause);
        UserData::SetNormalCharacterSkinId(friendId);
        const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(friendId);
        std::ranges::fill(const_cast<Table::tb_CharacterAbility*>(ability)->LevelStats, 100);
    };
}
constexpr int Clover = 100'100, Lily = 100'200, Sunny = 100'400, Thistle = 100'500, Violet = 101'000, Maple = 101'100,
              Willow = 101'200, Acorn = 101'400, Iris = 101'500, Ginger = 101'600, Dandelion = 101'900,
              Saffron = 102'100, Laurel = 102'400;
}

TEST(FriendTest, HelpsAtTheStart) {
    for (const auto& [id, turns, specials] :
         {std::tuple(Willow, 2, 0), std::tuple(Maple, 0, 2), std::tuple(Dandelion, 2, 1), std::tuple(Laurel, 0, 1)}) {
        SCOPED_TRACE(id);
        const TextBoard board(CalmBoard, {.turns = 20, .prepare = With(id)});
        EXPECT_EQ(board.stage->remainTurns, 20 + turns);
        EXPECT_EQ(CountSpecials(), specials);
        EXPECT_TRUE(board.stage->moves.canSwipe);
    }
    const auto pointsOf = [](int id) {
        const TextBoard board(CalmBoard, {.prepare = With(id)});
        return Board::GetScoreManager().AddNormalBlocks(3);
    };
    EXPECT_GT(pointsOf(Iris), pointsOf(Clover));
}

TEST(FriendTest, ChipsWithoutACellComeWithALaterTurnOrTool) {
    for (const bool isTool : {false, true}) {
        const TextBoard board("Ri Bi Gi Ri\n"
                              "Gi Ri Ri B\n" // One fruit alone is free.
                              "Bi Gi Yi Ri",
                              {.prepare = With(Maple)});
        EXPECT_EQ(CountSpecials(), 1);
        for (int x = 0; x < 4; ++x) TextBoard::ChipAt(x, 0)->BreakBind();
        if (isTool) {
            IngameItemSlot* hammer = Boosters::GetSlot(FixedItemId::BoosterHammer);
            hammer->state = IngameItemSlotState::Free;
            board.stage->SelectBooster(hammer);
            board.stage->OnUseBoosterOnCell(&TextBoard::At(0, 0));
        } else {
            board.stage->board->onMoveCommitted();
            board.stage->OnRested();
        }
        ASSERT_TRUE(board.Rest());
        EXPECT_EQ(CountSpecials(), 2) << isTool;
    }
}

TEST(FriendTest, HelpsInEverySoManyTurnsAndGivesTheBoardBack) {
    for (const int id : {Thistle, Acorn, Ginger, Saffron}) {
        SCOPED_TRACE(id);
        const auto play = [&](int turnsBefore) { // And count what went, and what was made.
            TextBoard board(CalmBoard, {.prepare = With(id)});
            board.stage->usedTurns = turnsBefore;
            Move(board);
            EXPECT_TRUE(board.stage->moves.canSwipe);
            EXPECT_EQ(board.FindFault(), "");
            int broken = 0;
            for (const auto& [element, count] : board.stage->board->GetBrokenChipCounts()) broken += count;
            return broken + CountSpecials();
        };
        const int period = Table::CharacterAbility.TryGetCharacterAbilityById(id)->RepeatTurn;
        EXPECT_GT(play(period - 1), play(0));
    }
}

TEST(FriendTest, SavesALostStageOnce) {
    for (const auto& [id, turns] : {std::pair(Lily, 3), std::pair(Violet, 0)}) {
        SCOPED_TRACE(id);
        TextBoard board(CalmBoard, {.prepare = With(id)});
        board.stage->remainTurns = 0;
        board.stage->FinishStage(false);
        EXPECT_GE(TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 20), 0);
        EXPECT_EQ(board.stage->remainTurns, turns);
    }
    TextBoard board(CalmBoard, {.turns = 5, .prepare = With(Lily)});
    board.stage->FinishStage(false); // For want of a move.
    TextBoard::Step(120);
    EXPECT_EQ(board.stage->remainTurns, 5);
}

TEST(FriendTest, TheWindowWaitsForWhoMaySaveTheStage) {
    for (const int turns : {0, 1}) { // With turns left, only a move is missing.
        TextBoard board(CalmBoard, {.prepare = With(Lily)});
        board.stage->remainTurns = turns;
        board.stage->FinishStage(false);
        EXPECT_EQ(board.stage->AskBeforeClosing(), turns == 0);
    }
}

TEST(FriendTest, AddsToTheGoldOfAClear) {
    for (const auto& [id, more] : {std::pair(Clover, 60), std::pair(Sunny, 100)}) { // As much again; a hundred.
        SCOPED_TRACE(id);
        TextBoard board(CalmBoard, {.turns = 4, .stage = 10, .prepare = With(id)});
        const int before = RewardManager::GetGold();
        Clear(board);
        EXPECT_EQ(RewardManager::GetGold() - before, 60 + more);
    }
}
