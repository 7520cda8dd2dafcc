#include "ui/Backdrop.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(Backdrop)
DESCRIBED(Gathering)

namespace {
constexpr float WidthAt4To3 = 960; // So much of a picture is seen there. Upright windows show less.

struct View {
    float scale; // Of the picture.
    float width; // What is seen of it, in its own units.
};
View GetView() {
    const Vector2 screen = WidgetRoot::ScreenSize();
    const float height = WidgetRoot::ActiveHeight(), width = height * screen.x / std::max(screen.y, 1.f);
    const float scale = std::max(height / 720, width / 1600);
    return {scale, width / scale};
}
}

void Backdrop::Cover() {
    const auto [scale, width] = GetView();
    if (GetObject()->LocalScale().x == scale) return;
    GetObject()->SetLocalScale({scale, scale, 1});
    if (uprightMiddle == 0) return;
    const float part = Maths::Clamp((WidthAt4To3 - width) / (WidthAt4To3 / 2), 0.f, 1.f);
    GetObject()->SetLocalPosition({-uprightMiddle * part * scale, 0, 0});
}

void Gathering::Fit() {
    const float scale = std::min(GetView().width / WidthAt4To3, 1.f);
    if (GetObject()->LocalScale().x == scale) return;
    GetObject()->SetLocalScale({scale, scale, 1});
    GetObject()->SetLocalPosition({0, ground * (1 - scale), 0});
}
