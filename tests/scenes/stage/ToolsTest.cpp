// Everything that a player does to the board beside moves: boosters, gravity and bought turns.
#include "board/chips/ChipEventQueue.h"
#include "board/moves/BoosterEffects.h"
#include "board/StageMissionManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/SavedStage.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/PopupTurnAdd.h"
#include "scenes/stage/StageHudWidgets.h"
#include "scenes/stage/StageSceneUI.h"
#include "scenes/stage/UIInGameItem.h"
#include "tables/ItemIngame.h"
#include "tests/board/GimmickBoard.h"
#include "tests/board/TextBoard.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"
#include "ui/UIBaseTooltip.h"
#include "util/LocalPrefs.h"
#include <gmock/gmock.h>

using enum ChipElement;

namespace {
// Chooses one that costs nothing.
IngameItemSlot* Choose(TextBoard& board, IngameItemUseType use) {
    const auto* row = Table::ItemIngame.TryGetItemIngameByKind(IngameItemKind::Booster, use, "");
    IngameItemSlot* slot = Boosters::GetSlot(row->Id);
    // The state is set by hand, so a test can choose a booster that the player does not own. The
    // slot belongs to `Boosters`; the pointer is just for reading its state later.
    slot->state = IngameItemSlotState::Free;
    board.stage->SelectBooster(slot);
    return slot;
}

// Holds the popup scene for as long as it lives. Declare it after the board, so that it is taken
// down first.
class Popups { // Over a board.
public:
    Popups() {
        SceneLoadingManager::LoadSceneTemplate(SceneType::Popup);
        TextBoard::Step(10);
    }
    ~Popups() {
        // The scene's object is destroyed directly, without the loading manager, so the flag that
        // says it is loaded is cleared by hand. Left set, it would outlive the scene.
        SceneLoadingManager::isPopupSceneLoaded = false;
        DestroyNow(PopupScene::GetInstance()->GetObject());
    }
};
}

TEST(BoosterTest, StrikesWhatItIsMeantForAndNothingElse) {
    TextBoard board(CalmBoard);
    // The fog gives the hammer something to strike that can be looked up afterwards on the same
    // cell.
    TextBoard::At(3, 3).CreateCoverLayer(Fog, {});
    IngameItemSlot* hammer = Choose(board, IngameItemUseType::BreakChip);
    EXPECT_TRUE(board.stage->moves.isBoosterTargetMode);
    board.stage->OnUseBoosterOnCell(&TextBoard::At(3, 3));
    // The slot is spent as soon as the cell is struck, before the board comes to rest.
    EXPECT_EQ(hammer->state, IngameItemSlotState::None); // Spent.
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(TextBoard::At(3, 3).HasCoverLayer());
    EXPECT_TRUE(board.stage->moves.canSwipe);
    EXPECT_FALSE(board.stage->moves.isBoosterTargetMode);

    TextBoard::ChipAt(2, 2)->SetBind(BindIce, 1);
    IngameItemSlot* colour = Choose(board, IngameItemUseType::BreakChipColor);
    board.stage->OnUseBoosterOnCell(&TextBoard::At(2, 2)); // Bound: refused.
    // A refusal costs nothing and leaves the booster chosen, so it has to be cancelled before the
    // player can swipe again.
    EXPECT_EQ(colour->state, IngameItemSlotState::Free);
    board.stage->CancelBooster();
    EXPECT_TRUE(board.stage->moves.canSwipe);

    // Boosters are no moves: the number of turns must be the same after both strikes.
    const int turns = board.stage->remainTurns;
    for (const auto use : {IngameItemUseType::BreakChipStripe, IngameItemUseType::BreakChipColor}) {
        // Taken before the strike. It follows this one chip and turns false when the chip is gone,
        // even if another has fallen into the cell by then.
        const UseRef<Chip> hit = TextBoard::ChipAt(4, 4);
        Choose(board, use);
        board.stage->OnUseBoosterOnCell(&TextBoard::At(4, 4));
        EXPECT_TRUE(board.Rest()) << EnumText(use);
        EXPECT_FALSE(hit) << EnumText(use);
        EXPECT_EQ(board.FindFault(), "") << EnumText(use);
    }
    EXPECT_EQ(board.stage->remainTurns, turns);
}

TEST(BoosterTest, EachComesWithItsStage) {
    // The pairs stand on both sides of a step: the first booster opens at stage 8, the second at
    // 12, and by 17 all three are open.
    for (const auto& [stage, open] : {std::pair(7, 0), {8, 1}, {11, 1}, {12, 2}, {17, 3}}) {
        const TextBoard board(CalmBoard, {.stage = stage});
        int found = 0;
        for (int i = 0; i < 3; ++i) found += !StageSceneUI::GetInstance()->GetBoosterButton(i)->IsLocked();
        EXPECT_EQ(found, open) << stage;
    }
}

TEST(BoosterTest, ItsButtonTellsHowManyAreLeft) {
    constexpr MorvLogType cause = MorvLogType::Cheat;
    const TextBoard board(CalmBoard, {.stage = 40, .prepare = [] {
                                          RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::BoosterHammer, 3,
                                                                   cause, ClientLogManager::NewKey(cause));
                                      }});
    // The first button is the hammer's, of which `prepare` gives three.
    auto* button = StageSceneUI::GetInstance()->GetBoosterButton(0);
    const Label* count = button->GetObject()->FindBelow("objCount")->GetBelow<Label>();
    EXPECT_EQ(count->Text(), "3");
    button->OnClicked_Item();
    board.stage->OnUseBoosterOnCell(&TextBoard::At(3, 3));
    // One frame is enough. The number must fall when the hammer is used, not when the board has
    // come to rest.
    TextBoard::Step(1);
    EXPECT_EQ(count->Text(), "2");
    EXPECT_TRUE(board.Rest());
}

TEST(BoosterTest, AHeldButtonOnlyTellsWhatItIsFor) {
    const TextBoard board(CalmBoard, {.stage = 40});
    auto* button = StageSceneUI::GetInstance()->GetBoosterButton(0);
    button->GetSlot()->state = IngameItemSlotState::Free;
    // A press of 60 frames counts as holding, and the click that follows its release must not
    // choose the booster. The short press comes second because it leaves the target mode on, which
    // would spoil the check for the long one.
    for (const int frames : {60, 1}) {
        button->OnPress(true);
        TextBoard::Step(frames);
        button->OnPress(false);
        button->OnClicked_Item();
        EXPECT_EQ(board.stage->moves.isBoosterTargetMode, frames == 1);
    }
}

TEST(BoosterTest, HintsLeaveTheWidestBoardFree) {
    std::string widest;
    // Nine rows of eleven fruits in two alternating colours, so that no three of a kind lie side
    // by side.
    for (int row = 0; row < 9; ++row) widest += row % 2 ? "B Y B Y B Y B Y B Y B\n" : "R G R G R G R G R G R\n";
    for (const auto& [width, height] : {std::pair(1024, 768), {1280, 720}, {1600, 720}}) {
        // The size is set before the board is built, so that board and buttons are laid out for
        // it.
        Screen::Resize(width, height);
        const TextBoard board(widest, {.stage = 40});
        const Popups popups;
        const Vector3 last = TextBoard::ChipAt(10, 0)->GetObject()->Position();
        // The right edge of the board: half the distance between two neighbours beyond the centre
        // of the last fruit.
        const Vector3 end = last + (last - TextBoard::ChipAt(9, 0)->GetObject()->Position()) * 0.5f;
        for (int i = 0; i < 3; ++i) {
            auto* button = StageSceneUI::GetInstance()->GetBoosterButton(i);
            button->GetSlot()->state = IngameItemSlotState::Free;
            button->OnClicked_Item();
            TextBoard::Step(3);
            // The hint is drawn by the popup camera and the board by the main one. Their world
            // places cannot be compared, so both are turned into shares of the screen first.
            const Camera& camera = *PopupScene::GetTopCamera();
            const auto* hint = camera.GetObject()->GetBelow<UIBaseTooltip>();
            ASSERT_TRUE(hint) << i;
            // The arrow in use is measured together with what hangs below it. It has to begin
            // right of the board and end within the screen, where x is at most 1.
            const auto bubble = Widgets::BoundsBelow(*hint->CurrentArrow()->widgetActive->GetObject(), nullptr);
            EXPECT_GT(camera.WorldToViewport(bubble->min).x, Camera::Main()->WorldToViewport(end).x)
                << width << " " << i;
            EXPECT_LE(camera.WorldToViewport(bubble->max).x, 1) << width << " " << i;
            board.stage->CancelBooster();
        }
    }
    // The size of the screen is shared with the tests that follow.
    Screen::Resize(1280, 720);
}

TEST(BoosterTest, OneThatWaitsIsChosenAsTheStageBegins) {
    for (const int owned : {1, 0}) {
        // Has to be set before the board is built, since the stage looks for a waiting booster as
        // it begins.
        StageScene::pendingBoosterItem = Table::ItemIngame.TryGetItemIngameById(FixedItemId::BoosterHammer);
        const auto own = [owned] {
            RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::BoosterHammer, owned, MorvLogType::Cheat, {});
        };
        TextBoard board(CalmBoard, {.stage = 40, .prepare = own});
        TextBoard::Step(30);
        // A booster that the player has run out of is not chosen, but it must be forgotten all the
        // same. Otherwise it would still wait at the next stage.
        EXPECT_EQ(board.stage->GetCurrentItem() != nullptr, owned == 1);
        EXPECT_FALSE(StageScene::pendingBoosterItem);
        // Called in both rounds, so cancelling must also do no harm when nothing is chosen.
        board.stage->CancelBooster();
        EXPECT_TRUE(board.stage->moves.canSwipe);
    }
}

TEST(BoosterTest, AnAreaIsStruckAsFarAsTheBoardGoes) {
    TextBoard board(CalmBoard);
    // The references follow the chips and not their cells, so fruits that fall in later do not
    // hide that the first ones are gone.
    const UseRef<Chip> corner = TextBoard::ChipAt(0, 0), edge = TextBoard::ChipAt(1, 1),
                       beside = TextBoard::ChipAt(2, 1);
    // Reaches one cell in each direction. From the corner that leaves {0, 0} to {1, 1}; the rest
    // lies outside the board and is passed over, and {2, 1} is already too far.
    board.stage->StartSequence(BoosterEffects::StrikeSquare(&TextBoard::At(0, 0), 1));
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(corner);
    EXPECT_FALSE(edge);
    EXPECT_TRUE(beside);
    EXPECT_EQ(board.FindFault(), "");
}

TEST(OfferTest, BringsTheTurnsThatItPromises) {
    for (const auto& [mode, stage] : {std::pair(IngameType::Normal, 10), {IngameType::Night, 1'000'010}}) {
        SCOPED_TRACE(EnumText(mode));
        TextBoard board(CalmBoard, {.turns = 3, .mode = mode, .stage = stage, .prepare = [&] {
                                        // Enough gold to pay for the offer.
                                        RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::Gold, 9000,
                                                                 MorvLogType::Cheat, {});
                                        UserData::SavedStage::AddRepeatCount(10); // Its night is open.
                                        // Tries are counted under the day's number, 10, for the
                                        // night too, although the night stage itself is 1,000,010.
                                        for (int i = 0; i < 9; ++i)
                                            mode == IngameType::Night ? UserData::SavedStage::AddNightTryCount(10)
                                                                      : UserData::SavedStage::AddTryCount(10);
                                    }});
        const Popups popups;
        // The offer belongs to a stage that has come to its end, so the board is marked as decided
        // before the popup opens.
        board.stage->board->Decide();
        auto* offer = PopupScene::Open<PopupTurnAdd>(PopupId::TurnAdd);
        offer->Setup(1);
        SceneObject* marks = offer->GetObject()->FindBelow("places");
        EXPECT_EQ(marks->FindBelow("normal") != nullptr, mode == IngameType::Normal);
        EXPECT_EQ(marks->FindBelow("night") != nullptr, mode == IngameType::Night);
        // Adds up what the player reads on the popup. The first character of each text is cut off
        // before the number is read, and a label that is missing or holds no number adds nothing.
        int promised = 0;
        for (const char* label : {"labelAddTurnCount", "labelAddBonusTurnCount"})
            if (const SceneObject* shown = offer->GetObject()->FindBelow(label))
                promised += Text::ParseInt(shown->Get<Label>()->Text().substr(1)).value_or(0);
        EXPECT_EQ(promised, 5 + 2);
        // The method is found by its name at run time, so the compiler does not notice when it is
        // renamed.
        offer->CallMethod("OnClicked_Purchase");
        TextBoard::StepUntil([&] { return !board.stage->board->IsDecided(); }, 10);
        ASSERT_TRUE(board.Rest());
        // The turns are compared with the sum read from the labels, so the popup and the stage
        // cannot drift apart: 3 + 7 = 10.
        EXPECT_EQ(board.stage->remainTurns, 3 + promised);
    }
}

TEST(ExitTest, NobodyLeavesAStageThatIsWonMeanwhile) {
    const TextBoard board(CalmBoard);
    const Popups popups;
    auto* exit = PopupScene::Open<BasePopup>(PopupId::StageExit);
    // The goals are met while the popup is already open, so the check has to be made when the
    // button is clicked and not when the popup opens.
    for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
    exit->CallMethod("OnClicked_Exit"); // While the last fruits still fall.
    EXPECT_FALSE(board.stage->board->IsDecided());
}

TEST(OptionsTest, MusicAndSoundsAreSwitchedApart) {
    const TextBoard board(CalmBoard);
    // Presses one button and returns both settings, so each line below also shows that the other
    // one has not changed.
    const auto areMuted = [](const char* button) {
        StageSceneUI::GetInstance()->CallMethod(button);
        return std::pair(LocalPrefs::IsBGMuted(), LocalPrefs::IsEffectMuted());
    };
    // The settings carry over from line to line, so the order matters. The last two presses switch
    // both back on for later tests.
    EXPECT_EQ(areMuted("OnClicked_MusicOnOff"), std::pair(true, false));
    EXPECT_EQ(areMuted("OnClicked_SfxOnOff"), std::pair(true, true));
    EXPECT_EQ(areMuted("OnClicked_MusicOnOff"), std::pair(false, true));
    EXPECT_EQ(areMuted("OnClicked_SfxOnOff"), std::pair(false, false));
}

TEST(TapTest, FiresOnlyWhatIsFree) {
    TextBoard board("V  G  Hi R  Vf R  G\n"
                    "B  Y  B  Y  B  Y  B\n"
                    "R  G  R  G  R  G  R\n"
                    "B  B  Y  B  Y  B  Y");
    // Places are given as {x, y} with row 0 at the top. The tap that works comes last, because it
    // sets the board in motion.
    EXPECT_FALSE(board.Tap({2, 0})); // Iced.
    EXPECT_FALSE(board.Tap({4, 0})); // Below fog.
    EXPECT_FALSE(board.Tap({1, 0})); // A fruit.
    EXPECT_TRUE(board.Tap({0, 0}));
}

TEST(TapTest, SparesAPrismThatFindsNoFruit) {
    // There is no fruit whose colour the prism could take, so the tap is refused and the prism is
    // not wasted.
    EXPECT_FALSE(TextBoard("O #\n# #").Tap({0, 0}));
}

// With the turns that a player buys come items, and one of them may do what was still to be done.
TEST(PurchaseTest, ItemsOnTheLastGoalsClearTheStage) {
    TextBoard board("Ri Ri G  R\n"
                    "Yi Bi Bi Yi",
                    {.missions = {{Red, 1}, {Green, 1}}}); // Two fruits alone can be changed.
    // The ice leaves G and R in the top row as the only fruits that an item can change, and these
    // are just the two goals.
    IngameItemManager& items = StageScene::GetIngameItemManager();
    items.isPurchasePhase = true;
    const auto* rocket = Table::ItemIngame.TryGetItemIngameById(FixedItemId::StarterStripe);
    // One call for each item: the same row twice means two rockets.
    for (int i = 0; i < 2; ++i) items.AddPendingItem(rocket);
    board.stage->StartTurnLoop({});
    // No move is made, so it must be the placing of the items alone that decides the stage.
    TextBoard::StepUntil([&] { return board.stage->board->IsDecided(); }, 10);
    EXPECT_TRUE(board.stage->board->IsDecided());
    // The rockets go straight to the board and leave nothing in the player's stock.
    EXPECT_EQ(RewardManager::GetCount(FixedItemId::StarterStripe), 0);
}

// Each turn that is left becomes a special chip; those that find no fruit are paid, one after the other.
TEST(FeverTest, TurnsWithoutAFruitBringGold) {
    TextBoard board("R V G\n"
                    "B H Y",
                    {.missions = {{Purple, 1}}, .turns = 6});
    // The one goal is met by hand, so that the stage can be finished as won with all six turns
    // left.
    StageMissionManager::GetMissions().front().SetRemaining(0);
    board.stage->FinishStage(true);
    const auto* bonus = StageSceneUI::GetInstance()->GetFeverTransform()->FindChild("labelFeverCount")->Get<Label>();
    // Looks through the effects that exist at the moment for one whose name has this beginning,
    // whatever follows it.
    const auto glows = [] {
        return std::ranges::any_of(FindComponents(FxInstance::StaticType()), [](const Component* fx) {
            return fx->GetObject()->Name.starts_with("Ingame_Bonus_BG_Glow");
        });
    };
    // Collects each new text of the panel once, in order. The condition is evaluated again and
    // again while the board runs, so it serves to watch the label as well.
    std::vector<std::string> seen;
    TextBoard::StepUntil(
        [&] {
            if (seen.empty() || seen.back() != bonus->Text()) seen.push_back(bonus->Text());
            return board.stage->bonus.IsFiring();
        },
        30);
    // Four of the six turns find a fruit: R, G, B and Y. The two others are paid 5 each on top of
    // the 40 for the stage, in two steps and not as one sum.
    EXPECT_THAT(seen, testing::ElementsAre("40", "45", "50"));
    // The chips go off only after the last turn has been used.
    EXPECT_EQ(board.stage->shownTurns, 0);
    EXPECT_TRUE(glows());
    TextBoard::StepUntil([&] { return !board.stage->bonus.IsFiring(); }, 30);
    EXPECT_FALSE(glows()) << "the bonus is over";
}

TEST(FeverTest, TheButtonThatSkipsItTouchesNoBoard) {
    // From very wide to very tall, with sizes close to a square on both sides of the change
    // between the two layouts.
    for (const auto& [width, height] : {std::pair(2100, 900),
                                        {1280, 720},
                                        {1024, 768},
                                        {1010, 1000},
                                        {1000, 1010},
                                        {800, 1000},
                                        {768, 1024},
                                        {720, 1280},
                                        {900, 2000}}) {
        Screen::Resize(width, height);
        const TextBoard board(GimmickBoards::Fruits(9, 9));
        const auto seen = [](Vector3 place) { return Camera::Main()->WorldToViewport(place); };
        // Chips {0, 0} and {8, 8} lie in opposite corners, with eight steps from one centre to the
        // other.
        const Vector3 first = seen(TextBoard::ChipAt(0, 0)->GetObject()->Position());
        const Vector3 last = seen(TextBoard::ChipAt(8, 8)->GetObject()->Position());
        // An eighth of the way is one cell, so this lies three quarters of a cell beyond the last
        // centre.
        const Vector3 frame = last + (last - first) * (0.75f / 8); // Its lower right corner.
        auto* hud = StageSceneUI::GetInstance();
        // Shown by hand, as no bonus is running that would bring the button up.
        hud->SetFeverSkipVisible(true);
        const auto corners = hud->GetObject()->FindBelow("objFeverSkip")->Get<Widget>()->WorldCorners();
        // It is enough that the button begins right of the frame or lies below it. On the screen y
        // grows upwards, so below means smaller.
        EXPECT_TRUE(seen(corners[1]).x > frame.x || seen(corners[1]).y < frame.y) << width << " x " << height;
    }
    Screen::Resize(1280, 720);
}

TEST(GravityTest, WaitsForTheBoardAndTurnsBeforeTheNextMove) {
    TextBoard board(CalmBoard);
    const auto arrows = StageSceneUI::GetInstance()->GetObject()->GetAllBelow<UIStageGravityButton>(true);
    for (auto* arrow : arrows) {
        EXPECT_TRUE(arrow->IsLocked());                // The map allows no turn.
        arrow->GetObject()->Parent()->SetActive(true); // As if it allowed another one.
        // A click on a locked arrow must change nothing, even when the arrow can be seen.
        arrow->CallMethod("OnClicked_Arrow");
        EXPECT_EQ(board.stage->board->gravityDirection, Direction::Bottom);
    }
    // A turn to the side where gravity already points is refused, so it cannot be spent.
    EXPECT_FALSE(board.stage->gravity.Request(Direction::Bottom)); // It is so.
    ASSERT_TRUE(board.Swap({2, 5}, Direction::Right));
    // Twenty frames into the move the board is still busy, so the click below can only be noted
    // for later.
    TextBoard::Step(20);
    // The test relies on there being an arrow for the left; the result of the search is used
    // without a check.
    auto* left = *std::ranges::find(arrows, Direction::Left, &UIStageGravityButton::Direction);
    left->Unlock();
    left->CallMethod("OnClicked_Arrow"); // Once all rests.
    EXPECT_EQ(board.stage->board->gravityDirection, Direction::Bottom);
    ASSERT_TRUE(board.Rest());
    // The wait for rest includes the turn itself and the falling that comes with it, after which
    // the player may swipe again.
    EXPECT_EQ(board.stage->board->gravityDirection, Direction::Left);
    EXPECT_EQ(board.FindFault(), "");
    EXPECT_TRUE(board.stage->moves.canSwipe);
    // Cells emptied now are filled from the right.
    const UseRef<Chip> right = TextBoard::ChipAt(6, 2);
    TextBoard::ChipAt(3, 2)->specialActionId = 0;
    Board::GetChipEventQueue().ApplyDamage(
        TextBoard::ChipAt(3, 2), {.cause = DamageType::Force, .source = Invalid, .isForced = true, .at = Point2{3, 2}});
    // The damage was done outside any move, so the board has to be set going again to fill the
    // gap.
    board.stage->board->RestartBoardLoop();
    ASSERT_TRUE(board.Rest());
    // With gravity to the left, the gap at x 3 is closed from the right and the fruit at x 6 moves
    // on to x 5. It may also have been broken by a match on the way, which is fine too.
    EXPECT_TRUE(!right || right->cellPoint == (Point2{5, 2}));
}

// Else the fruit beside it would fall away, and the turn would be paid for nothing.
TEST(GravityTest, WaitsForTheEndOfASwap) {
    TextBoard board("W W W\n"
                    "W W o\n"
                    "R o R\n"
                    "B R G\n"
                    "Y B Y",
                    {.signs = {{'W', {"Wall2"}}}});
    // The red fruit moves up into the gap between the two others and completes R R R in the third
    // row. Turned too early, the one at {2, 2} would rise into the gap above it, and there would
    // be no match.
    ASSERT_TRUE(board.Swap({1, 3}, Direction::Top));
    TextBoard::Step(3);
    // Three frames into the swap the request is accepted, but it has to wait.
    EXPECT_TRUE(board.stage->gravity.Request(Direction::Top));
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(board.stage->board->gravityDirection, Direction::Top);
    // Broken red fruits show that the match was made first, and the line above that the turn still
    // came after it.
    EXPECT_TRUE(board.stage->board->GetBrokenChipCounts().contains(Red));
}
