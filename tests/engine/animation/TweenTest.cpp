/*
 * Runs tweens on one scene object and checks values and callbacks after a counted number of
 * frames, each 1/60 s. Begin starts a tween at once, while Prepare leaves time to set it up before
 * Launch. An object keeps one tween of a kind, so beginning another replaces the one before, and
 * the tests make sure that neither its callbacks nor its settings live on.
 */
#include "engine/animation/TweenValue.h"
#include "engine/base/Log.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Frame.h"
#include <gtest/gtest.h>

namespace {
void RunFrames(int count) {
    while (count-- > 0) Frame::Run(false);
}
class TweenTest : public testing::Test {
protected:
    SceneObject* frame = SceneObject::Create("frame");
    ~TweenTest() override { DestroyNow(frame); }
};
}

TEST_F(TweenTest, PopupSwellsAndComesToRest) {
    TweenScale* tween = TweenScale::Prepare<TweenScale>(frame, 0.25f);
    tween->from = {0, 0, 0};
    tween->to = {1, 1, 1};
    // A key holds time, value, and the slopes in and out. The duration of 0.25 s is 15 frames, so
    // frame 9 is at 0.6, on the peak of 1.15.
    tween->curve.keys = {{0, 0, 0, 2}, {0.6f, 1.15f, 0, 0}, {1, 1, 0, 0}};
    int finished = 0;
    tween->onFinished.Add([&, self = Ref(tween)] {
        if (++finished == 1) self->Launch(); // The callback may start the same tween again.
    });
    tween->Launch();
    RunFrames(9);
    EXPECT_FLOAT_EQ(frame->LocalScale().x, 1.15f);
    RunFrames(5);
    EXPECT_EQ(finished, 0);
    // The fifteenth frame ends the tween and calls back. As the callback launches it again, it is
    // still enabled afterwards.
    RunFrames(1);
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(tween->IsEnabled());
    RunFrames(15);
    EXPECT_EQ(frame->LocalScale().x, 1.0f);
    EXPECT_EQ(finished, 2);
    EXPECT_FALSE(tween->IsEnabled());
}

TEST_F(TweenTest, WithoutDurationEndsAtOnceAndCallsBackInTheNextFrame) {
    int calls = 0;
    const Action call = [&] { ++calls; };
    TweenPosition::Begin(frame, 0, {5, 0, 0})->onFinished.Add(call);
    EXPECT_EQ(frame->LocalPosition().x, 5);
    EXPECT_EQ(calls, 0);
    RunFrames(2);
    EXPECT_EQ(calls, 1);
    TweenPosition::Begin(frame, 0, {6, 0, 0})->onFinished.Add(call);
    TweenPosition::Begin(frame, 0.1f, {7, 0, 0}); // Replaces it without its callbacks.
    RunFrames(10);
    TweenPosition::Begin(frame, 0, {8, 0, 0})->onFinished.Add(call);
    // Hidden before its callback was due, so the call is dropped and the count stays at 1.
    frame->SetActive(false);
    RunFrames(2);
    EXPECT_EQ(calls, 1);
}

TEST_F(TweenTest, AFailedCallbackTakesNoOtherAlong) {
    std::string logged;
    int calls = 0;
    // The sink writes to locals of this test, so the former one is put back before they go.
    const Log::Sink before = Log::Redirect([&](Log::Level, std::string_view text) { logged = text; });
    TweenPosition::Begin(frame, 0, {1, 0, 0})->onFinished.Add([] { throw std::runtime_error("broken"); });
    // Ends in the same frame as the failing one and must still get its call.
    TweenPosition::Begin(SceneObject::Create("other", frame), 0, {1, 0, 0})->onFinished.Add([&] { ++calls; });
    RunFrames(1);
    Log::Redirect(before);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(logged, "frame:TweenPosition: the end of a tween failed: broken");
}

TEST_F(TweenTest, DelayWritesNothingAndBackwardReturns) {
    TweenPosition* tween = TweenPosition::Begin(frame, 0.1f, {0, 0, 0}, {6, 0, 0});
    tween->delay = 0.05f;
    frame->SetLocalPosition({-1, 0, 0});
    // The delay of 0.05 s is three frames, in which the -1 set from outside stays. Three more
    // frames are half of the 0.1 s, so x is 3.
    RunFrames(3);
    EXPECT_EQ(frame->LocalPosition().x, -1);
    RunFrames(3);
    EXPECT_FLOAT_EQ(frame->LocalPosition().x, 3);
    tween->PlayBackward();
    RunFrames(10);
    EXPECT_EQ(frame->LocalPosition().x, 0);
    EXPECT_FALSE(tween->IsEnabled());
    TweenPosition::Begin(frame, 0.1f, {6, 0, 0}); // The next one doesn't wait.
    // Half way after three frames shows that the old delay is gone.
    RunFrames(3);
    EXPECT_FLOAT_EQ(frame->LocalPosition().x, 3);
}

TEST_F(TweenTest, InterfaceMovesWhileTheGameStandsStill) {
    Time::SetScale(0);
    TweenPosition* real = TweenPosition::Begin(frame, 0.1f, {1, 0, 0});
    TweenScale* game = TweenScale::Begin(frame, 0.1f, {2, 2, 2});
    // Follows the scaled game time and so stands still at scale 0, while the other tween runs to
    // its end.
    game->usesGameTime = true;
    RunFrames(10);
    Time::SetScale(1);
    EXPECT_FALSE(real->IsEnabled());
    EXPECT_EQ(frame->LocalScale().x, 1);
    RunFrames(7);
    EXPECT_EQ(frame->LocalScale().x, 2);

    Time::SetScale(0);
    // Takes the place of the tween that used game time; it would not move here if it kept that
    // setting.
    TweenScale::Begin(frame, 0.1f, {3, 3, 3});
    RunFrames(10);
    Time::SetScale(1);
    EXPECT_EQ(frame->LocalScale().x, 3) << "each begins with the usual settings";
}

TEST_F(TweenTest, AlphaFadesAPlainSprite) {
    auto* sprite = frame->Add<SpriteRenderer>();
    sprite->color = {1, 0.5f, 0, 1};
    TweenAlpha::Begin(frame, 0.1f, 0);
    RunFrames(3);
    EXPECT_FLOAT_EQ(sprite->color.a, 0.5f);
    // Only the alpha is written; the colour stays as it was.
    EXPECT_EQ(sprite->color.g, 0.5f);
}

TEST_F(TweenTest, NumbersFollowTheirCurveBeyondTheirEndsUnlessClamped) {
    for (const auto& [isClamped, highest] : {std::pair(true, 10), {false, 12}}) {
        float most = 0, last = 0;
        TweenValue* tween = TweenValue::Begin(frame, 0.1f, 0, 10, [&](float value) {
            most = std::max(most, value);
            last = value;
        });
        // The curve peaks at 1.2 half way, in the third of six frames: 12 without the clamp, 10
        // with it. Both end on 10.
        tween->curve.keys = {{0, 0, 0, 0}, {0.5f, 1.2f, 0, 0}, {1, 1, 0, 0}};
        tween->isClamped = isClamped;
        RunFrames(8);
        EXPECT_NEAR(most, highest, 0.001);
        EXPECT_EQ(last, 10);
    }
}
