// What the friend who comes along adds to a play.
#include "board/ScoreManager.h"
#include "engine/animation/Figure.h"
#include "engine/device/Screen.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/goods/BoosterSlots.h"
#include "scenes/stage/UIStageCharacter.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tests/board/TextBoard.h"
#include "tests/scenes/stage/Plays.h"

using namespace Plays;

namespace {
// Comes along, and helps each time.
std::function<void()> With(int friendId) {
    // Runs later, as the board's prepare step, so it keeps its own copy of the id. The character
    // is given before its skin is chosen. The stats are overwritten in the shared table row
    // itself, which must be loaded by then.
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
    // Each entry holds the friend, the turns added to the 20, and the special chips expected on
    // the board.
    for (const auto& [id, turns, specials] :
         {std::tuple(Willow, 2, 0), std::tuple(Maple, 0, 2), std::tuple(Dandelion, 2, 1), std::tuple(Laurel, 0, 1)}) {
        SCOPED_TRACE(id);
        const TextBoard board(CalmBoard, {.turns = 20, .prepare = With(id)});
        EXPECT_EQ(board.stage->remainTurns, 20 + turns);
        EXPECT_EQ(CountSpecials(), specials);
        EXPECT_TRUE(board.stage->moves.canSwipe);
    }
    // Builds a new board for each friend, so both scores start from the same state. Clover serves
    // as the measure, since its help is in gold.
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
        // Maple brings two chips, as the test above shows, but only one fruit is free to take one.
        // The other is still owed.
        EXPECT_EQ(CountSpecials(), 1);
        // Frees the four chips of row 0, so the chip still owed has somewhere to go.
        for (int x = 0; x < 4; ++x) TextBoard::ChipAt(x, 0)->BreakBind();
        if (isTool) {
            IngameItemSlot* hammer = Boosters::GetSlot(FixedItemId::BoosterHammer);
            hammer->state = IngameItemSlotState::Free;
            board.stage->SelectBooster(hammer);
            board.stage->OnUseBoosterOnCell(&TextBoard::At(0, 0));
        } else {
            // Stands in for a turn: the move is reported first, then that the board has come to
            // rest.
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
            // The move below is counted on top of this. With a period of 5, four used turns make
            // it the fifth, on which the friend helps, while zero makes it the first.
            board.stage->usedTurns = turnsBefore;
            Move(board);
            EXPECT_TRUE(board.stage->moves.canSwipe);
            EXPECT_EQ(board.FindFault(), "");
            int broken = 0;
            for (const auto& [element, count] : board.stage->board->GetBrokenChipCounts()) broken += count;
            // Some friends break chips and others make special ones, so the sum shows either kind
            // of help.
            return broken + CountSpecials();
        };
        const int period = Table::CharacterAbility.TryGetCharacterAbilityById(id)->RepeatTurn;
        // Both plays make one move on the same board, so what the later one has more comes from
        // the friend.
        EXPECT_GT(play(period - 1), play(0));
    }
}

TEST(FriendTest, SavesALostStageOnce) {
    for (const auto& [id, turns] : {std::pair(Lily, 3), std::pair(Violet, 0)}) {
        SCOPED_TRACE(id);
        TextBoard board(CalmBoard, {.prepare = With(id)});
        board.stage->remainTurns = 0;
        board.stage->FinishStage(false);
        // StepUntil gives -1 if the condition is not met in time. A saved stage is one whose board
        // is no longer decided.
        EXPECT_GE(TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 20), 0);
        // Lily brings three turns, while Violet reopens the board without adding any.
        EXPECT_EQ(board.stage->remainTurns, turns);
    }
    TextBoard board(CalmBoard, {.turns = 5, .prepare = With(Lily)});
    // Five turns are left, so Lily's turns would not help, and the count must still be 5 after 120
    // steps.
    board.stage->FinishStage(false); // For want of a move.
    TextBoard::Step(120);
    EXPECT_EQ(board.stage->remainTurns, 5);
}

TEST(FriendTest, TheWindowWaitsForWhoMaySaveTheStage) {
    for (const int turns : {0, 1}) { // With turns left, only a move is missing.
        TextBoard board(CalmBoard, {.prepare = With(Lily)});
        board.stage->remainTurns = turns;
        board.stage->FinishStage(false);
        // True only with no turns left, the one case of the two in which Lily can save the stage.
        EXPECT_EQ(board.stage->AskBeforeClosing(), turns == 0);
    }
}

TEST(FriendTest, AddsToTheGoldOfAClear) {
    for (const auto& [id, more] : {std::pair(Clover, 60), std::pair(Sunny, 100)}) { // As much again; a hundred.
        SCOPED_TRACE(id);
        TextBoard board(CalmBoard, {.turns = 4, .stage = 10, .prepare = With(id)});
        // Read after the board is built, so that nothing given during preparation counts as a
        // reward.
        const int before = RewardManager::GetGold();
        Clear(board);
        // The clear alone is worth 60. Clover doubles it to 120, and Sunny makes it 160.
        EXPECT_EQ(RewardManager::GetGold() - before, 60 + more);
    }
}

TEST(FriendTest, ItsNumberIsColouredWhereItHelpsMore) {
    TextBoard::LoadContent();
    std::map<bool, int> counts;
    for (const auto& [id, row] : Table::Character.GetRows())
        for (const IngameType mode : {IngameType::Normal, IngameType::Night}) {
            const std::string text = GetPlayAbilityText(id, mode);
            if (text.empty()) continue;
            const bool isStronger = row.GetBonusIngameValue(mode) > 0;
            // The colour mark must be there exactly when the mode has a bonus above zero, and be
            // missing otherwise.
            EXPECT_EQ(text.find("<c=") != std::string::npos, isStronger) << text;
            ++counts[isStronger];
        }
    // Both keys must have come up, or one side of the rule was never tried.
    EXPECT_EQ(counts.size(), 2u);
}

TEST(FriendTest, IsGladWithoutAPauseOnceTheStageIsWon) {
    Screen::Resize(1280, 720); // It needs room beside the board.
    const TextBoard board(CalmBoard, {.turns = 30, .prepare = With(Clover)});
    const Ref<Figure> figure = FindLoaded<Figure>();
    for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
    board.stage->FinishStage(true);
    // The inner function is called after this one has returned, so it copies name but may refer to
    // figure. Only the start of the animation's name is compared.
    const auto plays = [&](std::string_view name) {
        return [&, name] { return figure->CurrentAnimation().starts_with(name); };
    };
    ASSERT_GE(TextBoard::StepUntil(plays("Side_Happy"), 5), 0);
    // Here -1 is the wanted result: in all that time the figure never falls back to idling.
    EXPECT_EQ(TextBoard::StepUntil(plays("Side_Idle"), 5), -1);
}
