// Whole plays: what they cost, what they bring, and what items and offers add to them.
#include "tests/scenes/stage/Plays.h"
#include "board/moves/BoardShuffler.h"
#include "board/ScoreManager.h"
#include "engine/widgets/Label.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/RewardGrants.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "tables/IngameBalance.h"
#include "tables/Names.h"
#include "tests/board/TextBoard.h"

using enum ChipElement;
using namespace Plays;
using UserData::SavedQuest;
using UserData::SavedStage;

// The heart is taken as the stage starts, so it is already missing when the board has been built:
// 5 - 1 = 4. The clear brings it back to 5, and a stage that cost nothing must not end with a
// sixth.
TEST(PlayTest, CostsAHeartThatAClearGivesBack) {
    constexpr int day = FixedItemId::Heart, nightHeart = FixedItemId::NHeart;
    struct Case {
        IngameType mode;
        int stage, heart, endless, cost;
    };
    // An endless night heart also pays for a day stage, but an endless day heart does not pay for
    // a night: the last row still costs 1.
    for (const Case& one : {Case{IngameType::Normal, 10, day, 0, 1},
                            {IngameType::Normal, 10, day, day, 0},
                            {IngameType::Normal, 10, day, nightHeart, 0},
                            {IngameType::Night, FirstNight, nightHeart, 0, 1},
                            {IngameType::Night, FirstNight, nightHeart, nightHeart, 0},
                            {IngameType::Night, FirstNight, nightHeart, day, 1}}) {
        SCOPED_TRACE(fmt::format("{}, endless: {}", EnumText(one.mode), one.endless));
        TextBoard board(CalmBoard, {.mode = one.mode, .stage = one.stage, .prepare = [&one] {
                                        Own(one.heart, Full);
                                        // Rows with 0 get no endless heart. For the others the
                                        // reward's id is made of the item's id times 10,000,000
                                        // plus 60.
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

// Stopping must not clear or move chips: the board's text is compared again after ten more frames.
TEST(PlayTest, LeavesTheBoardAsItWasUntilTheNextScreenCoversIt) {
    const TextBoard board(CalmBoard);
    const std::string before = TextBoard::Text();
    board.stage->StopStage();
    TextBoard::Step(10);
    EXPECT_EQ(TextBoard::Text(), before);
}

// Each row gives the gold for the clear itself. The bonus for turns and special chips is worked
// out from the board and comes on top only for the first clear by day.
TEST(PlayTest, PaysWhatTheStageIsWorthAndCountsForQuests) {
    struct Case {
        std::string_view name;
        IngameType mode;
        int stage, gold;
        std::function<void()> prepare = [] {};
    };
    // Stage 15 shows the difference that a repeat makes: 70 the first time, 60 after that. By
    // night it is 80, then 60 once the night's reward is marked as taken.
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
        // Tells the board of a Prism without making one, so that the quest below has something to
        // count whatever the move brought.
        board.stage->board->CountSpecialMake(Prism, "Prism");
        // Must be read before the clear, which uses up turns and special chips. With 4 turns left
        // and no special chip it is 4 * 5 = 20, so the plain stage would pay 60.
        const int before = RewardManager::GetGold(), bonus = 5 * (board.stage->remainTurns + CountSpecials());
        Clear(board);
        const bool isByDay = one.mode == IngameType::Normal;
        // Read after the clear, which adds itself to the count: 1 means that there was none before
        // it. The row "again" starts at 1 and so ends at 2.
        const bool isFirst = isByDay && SavedStage::GetRepeatCount(one.stage) == 1;
        const int paid = one.gold + (isFirst ? bonus : 0);
        EXPECT_EQ(RewardManager::GetGold() - before, paid);
        if (isByDay) {
            // The panel has to show the whole sum, the stage's own gold together with the bonus.
            const auto* panel = StageSceneUI::GetInstance()->GetFeverTransform()->FindChild("labelFeverCount");
            EXPECT_EQ(panel->Get<Label>()->Text(), std::to_string(paid)) << "the bonus panel";
            EXPECT_EQ(IngameState::Outcome.addedStars, SavedStage::GetSavedStage(one.stage)->starCount)
                << "in the lobby";
        }
        EXPECT_EQ(SavedStage::CheckNightReward(FirstNight), !isByDay); // Never a second time.

        // A quest that has no saved entry yet counts as 0, so the checks below need not tell the
        // two apart.
        const auto countOf = [](QuestConditionType kind, std::string_view what) {
            const auto* quest = SavedQuest::GetSavedAchieveQuest(kind, what);
            return quest ? quest->value : 0;
        };
        // The flags stand for 1 and 0 here. Clears count for the quest only the first time,
        // special chips and broken fruits on each day stage, and nights for none of the three.
        EXPECT_EQ(countOf(QuestConditionType::StageClearNormal, ""), isFirst);
        EXPECT_EQ(countOf(QuestConditionType::CreateSpecialchipNormal, "Prism"), isByDay);
        int broken = 0;
        for (const auto& [colour, count] : board.stage->board->GetBrokenChipCounts()) {
            EXPECT_EQ(countOf(QuestConditionType::BlockNormal, EnumText(colour)), isByDay ? count : 0);
            broken += count;
        }
        // Makes sure that the loop above had something to compare: a match breaks at least three
        // fruits.
        EXPECT_GT(broken, 2);
    }
}

// Those that have gone off already, and still break, were paid by then.
TEST(PlayTest, SkippingTheBonusPaysEachSpecialChipOnce) {
    TextBoard board("R V G Y\n"
                    "B G R B\n"
                    "Y R B H",
                    {.stage = 10});
    // Without turns, just the two special chips on the board, V and H, can bring a bonus.
    board.stage->remainTurns = board.stage->shownTurns = 0;
    const int before = RewardManager::GetGold();
    // Waits for a moment at which a special chip is already breaking but still lies on the board.
    // Counted again by the skip, it would bring the gold to more than 40 + 2 * 5 = 50.
    Clear(board, [&] {
        return board.stage->bonus.IsFiring() && CountSpecials() > 0 &&
               Count([](const Chip& chip) { return IsSpecial(&chip) && chip.IsActionRunning(ChipActionType::Break); }) >
                   0;
    });
    EXPECT_EQ(RewardManager::GetGold() - before, 40 + 2 * 5);
}

TEST(PlayTest, SkippingTheBonusPaysTheTurnsThatFly) {
    const TextBoard board(CalmBoard, {.turns = 3, .stage = 10});
    const int before = RewardManager::GetGold();
    // The shown number has gone from 3 to 2, so one turn is on its way and two are left: 40 + 1 +
    // 2 * 5 = 51.
    Clear(board, [&] { return board.stage->shownTurns == 2; });
    EXPECT_EQ(RewardManager::GetGold() - before, 40 + 1 + 2 * 5) << "a turn under way brings less than those left";
}

// The run is set to two clears first, so that its fall to 0 can be seen. It has to fall at once,
// with no frame between giving up and the check.
TEST(PlayTest, ALossEndsTheRunOfClears) {
    TextBoard board(CalmBoard, {.stage = 10, .prepare = [] {
                                    PlayState::AddContinueClear();
                                    PlayState::AddContinueClear();
                                }});
    EXPECT_EQ(UserData::GetContinueClear(), 2);
    ASSERT_TRUE(board.Swap({2, 5}, Direction::Right));
    TextBoard::Step(12); // Amid the move.
    // Taken in the middle of the move. Had the match gone on after the player left, the score
    // would have risen in the 30 frames below.
    const int score = Board::GetScoreManager().GetScore();
    board.stage->GiveUpByExit();
    EXPECT_EQ(UserData::GetContinueClear(), 0);
    TextBoard::Step(30);
    EXPECT_EQ(Board::GetScoreManager().GetScore(), score); // Nothing plays on.
    EXPECT_FALSE(board.stage->moves.canSwipe);
}

TEST(PlayTest, TwoLossesInARowBringTheirOffer) {
    ShopManager::GetInstance(); // It hears of the losses.
    // Normal stages and the tower keep separate counts of losses, so each row carries the
    // functions that read and set its own.
    for (const auto& [mode, count, setCount] :
         {std::tuple(IngameType::Normal, &UserData::GetContinueFailure, &UserData::SetContinueFailure),
          {IngameType::Tower, &UserData::GetContinueFailureTower, &UserData::SetContinueFailureTower}}) {
        SCOPED_TRACE(EnumText(mode));
        const auto isOffered = [mode] { return Shop::FindContinueOfferGoods(mode) != nullptr; };
        int losses = 0;
        for (const bool isLeft : {false, true}) { // Out of turns, or left.
            // Each loss is played on a new board, and `prepare` sets the losses so far: 0 for the
            // first board, 1 for the second. One loss alone must not bring the offer yet.
            const TextBoard board(CalmBoard, {.mode = mode, .prepare = [&] { setCount(losses); }});
            EXPECT_FALSE(isOffered());
            isLeft ? board.stage->GiveUpByExit() : board.stage->ForceFailStage();
            // The loss may be counted some frames after the stage has ended, so it is waited for.
            EXPECT_GE(TextBoard::StepUntil([&] { return count() == losses + 1; }, 5), 0);
            ++losses;
        }
        EXPECT_TRUE(isOffered());
    }
}

TEST(PlayTest, TheFirstStagesGiveAllTheirStarsAtOnce) {
    // The rule ends between stages 4 and 5: without a single move, 4 still gives three stars and 5
    // gives one. Nothing was recorded before, so the stars added equal the stars saved.
    for (const auto& [stage, stars] : {std::pair(3, 3), {4, 3}, {5, 1}, {6, 1}}) {
        const TextBoard board(CalmBoard, {.turns = 1, .stage = stage});
        Clear(board);
        EXPECT_EQ(SavedStage::GetSavedStage(stage)->starCount, stars) << stage;
        EXPECT_EQ(IngameState::Outcome.addedStars, stars) << stage;
    }
}

// One star is recorded for stage 3 and counted in the total. The clear earns three, of which two
// are new: 1 + 2 = 3, where adding them all would give 4.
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
    // Kept under a name because the same listener has to be removed at the end. It refers to
    // `counts`, which must not be gone while it is still called.
    const Delegate<void(std::string_view, int)> listener(hear);
    TextBoard board(CalmBoard, {.turns = 5, .stage = 10});
    Move(board);
    for (int i = 0; i < 2; ++i) board.stage->board->RaiseCombo(6);
    // The score before the bonus, which the log has to report as the base.
    const int before = Board::GetScoreManager().GetScore();
    // Added only now, so that `counts` holds what is reported from the clear onwards.
    AnalyticsEvents::CountSet.Add(listener);
    Clear(board);
    AnalyticsEvents::CountSet.Remove(listener);
    EXPECT_EQ(counts["ComboMin"], 1);
    EXPECT_GE(counts["ComboMax"], 7);
    EXPECT_EQ(counts["P_Score_Base"], before);
    EXPECT_GT(counts["P_Score_Burst"], 0);
    // The points from bursts are just a part of what the bonus brought, so they must stay below
    // the whole gain.
    EXPECT_LT(counts["P_Score_Burst"], Board::GetScoreManager().GetScore() - before)
        << "turns bring points of their own";
}

TEST(PlayTest, StartItemsAreUsedUpAndWaitForTheirCells) {
    // Two of each item make 4 owned, and both slots are set to be used at the start, so two items
    // look for a fruit.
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
    // Both kinds are added up, because the test does not care which of the two gets the free
    // fruit.
    const auto countLeft = [] {
        return RewardManager::GetCount(FixedItemId::StarterStripe) +
               RewardManager::GetCount(FixedItemId::StarterRainbow);
    };
    // Only the B at the end of the second row is not iced. One item takes it and is used up, 4 - 1
    // = 3, while the other waits unspent.
    EXPECT_EQ(CountSpecials(), 1);
    EXPECT_EQ(countLeft(), 3);
    // Frees the top row, so that from here on a lack of fruits no longer holds the second item
    // back.
    for (int x = 0; x < 4; ++x)
        if (TextBoard::ChipAt(x, 0)->HasBind()) TextBoard::ChipAt(x, 0)->BreakBind();
    // With no turns left the item must not be placed or taken from the player, even though there
    // is room for it now.
    const int turns = std::exchange(board.stage->remainTurns, 0);
    board.stage->ResumeItemEffect({});
    TextBoard::Step(60);
    EXPECT_EQ(countLeft(), 3) << "it would come too late";
    board.stage->remainTurns = turns;
    // With the turns back, the next rest of the board lets the waiting item in: 3 - 1 = 2.
    board.stage->OnRested();
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(countLeft(), 2);
}

TEST(PlayTest, ThePointBoosterRaisesThePoints) {
    // Each state is measured on a board of its own, with the same three blocks, so that the slot
    // is the one thing that differs.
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
    // An offer is taken on a board that is already decided. Going on lifts that again, which is
    // what the wait below looks for.
    board.stage->board->Decide();
    board.stage->ContinueWithPurchase(offer, 2);
    TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10);
    ASSERT_TRUE(board.Rest());
    // Three turns were left, the offer brings 5, and the 2 handed over with it are added. The
    // number shown must have caught up with the real one once the board rests.
    EXPECT_EQ(board.stage->remainTurns, 3 + 5 + 2);
    EXPECT_EQ(board.stage->shownTurns, 3 + 5 + 2);
    EXPECT_EQ(CountSpecials(), 2);
    EXPECT_TRUE(board.stage->moves.canSwipe);
}

TEST(PlayTest, AnOfferOfTwoItemsOfAKindBringsBoth) {
    TextBoard board(CalmBoard, {.stage = 10, .prepare = [] { Own(FixedItemId::StarterStripe, 2); }});
    // A copy, since the row in the table is shared with other tests. It is handed over by address
    // and lives until the end of the test.
    Table::tb_IngameTurnPurchase offer = *Table::IngameTurnPurchase.TryGetIngameTurnPurchaseByIndex(1);
    offer.RewardId = FixedItemId::StarterStripe;
    offer.RewardCount = 2;
    board.stage->board->Decide();
    board.stage->ContinueWithPurchase(&offer, 5);
    TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10);
    ASSERT_TRUE(board.Rest());
    // The two chips come from the offer. Were they taken from the player's own stock instead, the
    // count below would be 0.
    EXPECT_EQ(CountSpecials(), 2);
    EXPECT_EQ(RewardManager::GetCount(FixedItemId::StarterStripe), 2) << "the player's own are kept";
}

TEST(PlayTest, CombosBringMoreAndBeginAnewWithEachMove) {
    TextBoard board(CalmBoard);
    ScoreManager& score = Board::GetScoreManager();
    // Combo and block counts are both reset first, so that neither an earlier call nor the order
    // of the two calls below changes the result.
    const auto worth = [&](int combo) {
        board.stage->board->ResetCombo();
        for (int i = 0; i < combo; ++i) board.stage->board->RaiseCombo(1);
        score.ResetBlockCounts();
        return score.AddNormalBlocks(3);
    };
    EXPECT_LT(worth(1), worth(4));
    Move(board);
    // The calls above leave a combo standing, so it is the move that has to bring it back to 0.
    EXPECT_EQ(board.stage->board->GetComboCount(), 0);
}

namespace {
// Uses up every shuffle that the table allows, and checks before each one that the limit is not
// reached too early. A failed wait ends just this function, not the test that called it.
void ShuffleToTheLimit() {
    BoardShuffler& shuffler = Board::GetBoardShuffler();
    for (int i = 0; i < TableManager::GetConstInt(ConstKey::ShuffleLimit); ++i) {
        EXPECT_FALSE(shuffler.IsLimitReached()) << i;
        bool isOver = false;
        // A shuffle takes several frames and reports its end through the callback, so the next one
        // has to wait for it.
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
    // A move in between starts the count again, as the limit is only on shuffles in a row.
    EXPECT_FALSE(Board::GetBoardShuffler().IsLimitReached());
}

// Ending the stage as lost after the last shuffle gives the heart back and keeps the run of clears
// at 1. Giving up, by contrast, sets that run to 0.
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
        // The start of the stage took one heart, so the count has to climb from 4 back to 5.
        EXPECT_GE(TextBoard::StepUntil([heart] { return RewardManager::GetCount(heart) == Full; }, 2), 0);
        EXPECT_EQ(UserData::GetContinueClear(), 1);
    }
}
