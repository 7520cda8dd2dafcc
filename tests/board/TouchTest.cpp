// Fingers on the board.
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "scenes/stage/IngameTouchInput.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tests/board/TextBoard.h"
#include "ui/FxManager.h"
#include <gtest/gtest.h>

namespace {
// y grows downwards, so Below is the R in the middle row. Moved up, it changes places with the B
// and makes a row of four. Its swaps to the right and down match nothing.
constexpr std::string_view Fruits = "R R B R\nG Y R G\nB G Y B\n"; // The red one below the row completes it.
constexpr Point2 Below = {2, 1};

// Sends touches by way of Input, as a device would, to a TextBoard that each test makes for
// itself. The board is a local of the test, so it is gone before the destructor here lets go of
// the fingers.
class TouchTest : public testing::Test {
protected:
    TouchTest() { Screen::Resize(1280, 720); } // Makes a pixel a unit of the layout.
    ~TouchTest() override { Input::Reset(); }

    // Each call takes one whole frame, so two events sent this way never meet in the same frame.
    // The finger is always number 7; tests with a second one post its events themselves.
    static void Send(InputEvent::Kind kind, Vector2 pixel) {
        Input::Post({kind, 7, pixel});
        Input::Sample();
        TextBoard::Step();
    }
    // Uses the place where the chip is drawn now, so the cell needs a chip, and while it moves the
    // answer changes.
    static Vector2 PixelOf(Point2 cell) {
        return Camera::Main()->WorldToScreen(AreaInfoManager::GetArea(cell)->chip->GetObject()->Position()).XY();
    }
    static void Tap(Point2 cell) {
        Send(InputEvent::TouchDown, PixelOf(cell));
        Send(InputEvent::TouchUp, PixelOf(cell));
    }
};
}

TEST_F(TouchTest, ADragSwapsOnceItIsLongEnough) {
    struct Case {
        Vector2 way;
        std::optional<Point2> with;
    };
    const TextBoard board(Fruits);
    // The tables are loaded by the board, so it has to be made before this constant is read.
    const auto least = float(TableManager::GetConstInt(ConstKey::DragThreshold));
    // The diagonal goes up.
    for (const Case& c : {Case{{0, least}, {}}, Case{{0, -least - 1}, Point2{2, 2}},
                          Case{{least + 1, least}, Point2{3, 1}}, Case{{least, least}, Point2{2, 0}}}) {
        const Vector2 from = PixelOf(Below);
        Send(InputEvent::TouchDown, from);
        Send(InputEvent::TouchMove, from + c.way);
        // The second cell of the pair is the one swapped with. It is null as long as no swap has
        // begun.
        const AreaInfo* target = board.stage->board->swapPair.cells[1];
        EXPECT_EQ(target ? std::optional(target->point) : std::nullopt, c.with) << c.way.x << " " << c.way.y;
        Send(InputEvent::TouchUp, from + c.way);
        EXPECT_TRUE(board.Rest());
    }
}

TEST_F(TouchTest, TapsOnNeighboursSwapThem) {
    const TextBoard board(Fruits);
    Tap({0, 0});
    Tap({2, 0});
    EXPECT_FALSE(board.stage->board->isSwapping) << "they don't touch";
    // The refused tap on (2, 0) became the new selection, and Below is its neighbour, so this one
    // tap is enough.
    Tap(Below);
    EXPECT_TRUE(board.stage->board->isSwapping);
}

TEST_F(TouchTest, AFlickWithinOneFrameSwaps) {
    const TextBoard board(Fruits);
    const Vector2 from = PixelOf(Below), to = from + Vector2{0, -60};
    Send(InputEvent::TouchDown, from);
    // Only posted, not sampled, so the move and the lift reach the game in the same frame.
    Input::Post({InputEvent::TouchMove, 7, to});
    Send(InputEvent::TouchUp, to);
    EXPECT_TRUE(board.stage->board->isSwapping);
}

TEST_F(TouchTest, ASlipLeavesNothingBehind) {
    const TextBoard board(Fruits);
    // 21 pixels are a slip and not a swipe, and the grass is a point beside the board.
    const Vector2 from = PixelOf(Below), slipped = from + Vector2{0, 21}, grass{1200, 40};
    Send(InputEvent::TouchDown, from);
    EXPECT_TRUE(board.stage->moves.selectFx);
    Send(InputEvent::TouchMove, slipped);
    Send(InputEvent::TouchUp, slipped);
    EXPECT_FALSE(board.stage->moves.selectFx);
    Send(InputEvent::TouchDown, grass);
    Send(InputEvent::TouchMove, grass + Vector2{0, 60});
    // A drag that begins off the board must not move the chip that was touched before.
    EXPECT_FALSE(board.stage->board->isSwapping);
    Send(InputEvent::TouchUp, grass);
    // This cell is next to Below, so the tap would swap the two if the slip had left Below
    // selected.
    Tap({2, 0});
    EXPECT_FALSE(board.stage->board->isSwapping) << "the slip was no first tap";
}

TEST_F(TouchTest, ASwipeAmidASwapWaitsForItsEnd) {
    const TextBoard board(Fruits);
    const int turns = board.stage->remainTurns;
    const auto swipe = [](Point2 cell, Vector2 way) {
        const Vector2 from = PixelOf(cell);
        Send(InputEvent::TouchDown, from);
        Send(InputEvent::TouchMove, from + way);
        Send(InputEvent::TouchUp, from + way);
    };
    // The swap goes back by itself and costs no turn. The swipe during it is kept and played
    // afterwards, so in the end exactly one turn is gone.
    board.stage->moves.TrySwapChip(TextBoard::ChipAt(0, 2), Direction::Right); // Matches nothing.
    TextBoard::Step(10);
    swipe(Below, {0, 60});
    EXPECT_EQ(board.stage->remainTurns, turns);
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(board.stage->remainTurns, turns - 1);
}

TEST_F(TouchTest, AnotherFingerStopsNoSwipe) {
    for (const bool isOnBoard : {false, true}) {
        const TextBoard board(Fruits);
        const Vector2 from = PixelOf(Below), grass{1200, 40};
        Send(InputEvent::TouchDown, from);
        Input::Post({InputEvent::TouchDown, 8, isOnBoard ? PixelOf({0, 0}) : grass});
        Input::Sample();
        TextBoard::Step();
        Send(InputEvent::TouchMove, from + Vector2{0, 60});
        EXPECT_TRUE(board.stage->board->isSwapping);
        // Both fingers are still down here, and the second round would start with them.
        Input::Reset();
    }
}

TEST_F(TouchTest, AThumbThatRestsOnTheBoardStopsNoSwipe) {
    const TextBoard board(Fruits);
    Input::Post({InputEvent::TouchDown, 8, PixelOf({0, 0})});
    // Half a second at 60 frames a second, so the thumb has long been at rest when the second
    // finger comes.
    for (int frame = 0; frame < 30; ++frame) {
        Input::Sample();
        TextBoard::Step();
    }
    const Vector2 from = PixelOf(Below);
    Send(InputEvent::TouchDown, from);
    Send(InputEvent::TouchMove, from + Vector2{0, 60});
    EXPECT_TRUE(board.stage->board->isSwapping);
}

TEST_F(TouchTest, KnowsHowLongAFingerRests) {
    TouchTracker touches;
    const auto turn = [&](int frames) {
        while (frames-- > 0) {
            Input::Sample();
            TextBoard::Step();
            touches.Refresh();
        }
    };
    Input::Post({InputEvent::MouseDown, 0, {9, 9}});
    // 32 frames are about 0.53 seconds, between the two limits asked for below.
    turn(32);
    ASSERT_TRUE(touches.Find(0));
    EXPECT_TRUE(touches.Find(0)->IsHeldFor(0.5));
    EXPECT_FALSE(touches.Find(0)->IsHeldFor(0.6));
    touches.Find(0)->canLongPress = false; // It was answered.
    turn(1);
    // The finger has now rested even longer, so only the cleared flag can make this false.
    EXPECT_FALSE(touches.Find(0)->IsHeldFor(0.5));
    Input::Post({InputEvent::MouseMove, 0, {30, 9}});
    // The move of 21 pixels starts the time anew and allows a long press again. 20 frames are
    // about 0.33 seconds, though the button has been down for almost 0.9.
    turn(20);
    EXPECT_TRUE(touches.Find(0)->IsHeldFor(0.3));
    EXPECT_FALSE(touches.Find(0)->IsHeldFor(0.5));
    Input::Post({InputEvent::MouseUp, 0, {30, 9}});
    turn(2);
    EXPECT_FALSE(touches.Find(0));
}
