/*
 * Fits pictures to the screen: Backdrop enlarges or shrinks its object until no edge shows, and
 * Gathering shrinks its own where the screen shows too little of the picture's width. Both take
 * their numbers from GetView.
 */
#include "core/Backdrop.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(Backdrop)
DESCRIBED(Gathering)

namespace {
struct View {
    float width, scale; // Of the screen, in units; of the picture.
};
View GetView() {
    const Vector2 screen = WidgetRoot::ScreenSize();
    const float height = WidgetRoot::ActiveHeight(), width = height * screen.x / std::max(screen.y, 1.f);
    // The larger ratio covers both directions: a view of 960 × 720 units gives max(1, 0.6) = 1,
    // and the sides are cut off.
    return {width, std::max(height / 720, width / 1600)};
}
}

void Backdrop::Cover() {
    const float scale = GetView().scale;
    if (GetObject()->LocalScale().x != scale) GetObject()->SetLocalScale({scale, scale, 1});
}

void Gathering::Fit() {
    constexpr float widest = 960; // What a screen of 4:3 shows of the picture.
    const View view = GetView();
    const float scale = std::min(view.width / view.scale / widest, 1.f);
    if (GetObject()->LocalScale().x == scale) return;
    GetObject()->SetLocalScale({scale, scale, 1});
    // Keeps the point at height ground in place, since ground * scale + ground * (1 - scale) is
    // ground again.
    GetObject()->SetLocalPosition({0, ground * (1 - scale), 0});
}
