/*
 * Loops a rest animation and, after each pause, plays one random gesture to its end. While
 * Time::LoopsAreStill holds, it sets the rest and ends.
 */
#include "ui/Gestures.h"
#include "engine/animation/Figure.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"

DESCRIBED(Gestures)

Sequence Gestures::Live() {
    Figure& figure = *Get<Figure>();
    for (float pause = firstAfter;; pause = Random::Range(shortestRest, longestRest)) {
        figure.SetAnimation(0, rest, true);
        if (Time::LoopsAreStill) co_return;
        co_await Seconds(pause);
        const auto isOver = std::make_shared<bool>(false);
        const std::string& gesture = gestures.at(size_t(Random::Range(0, int(gestures.size()))));
        // A gesture that can't start is skipped, and another rest begins.
        if (!figure.SetAnimation(0, gesture, false, [isOver] { *isOver = true; })) continue;
        const auto isDone = [isOver] { return *isOver; };
        co_await Until(isDone);
    }
}
