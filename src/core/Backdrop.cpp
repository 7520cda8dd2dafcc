#include "core/Backdrop.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(Backdrop)

void Backdrop::Cover() {
    const Vector2 screen = WidgetRoot::ScreenSize();
    const float height = WidgetRoot::ActiveHeight(), width = height * screen.x / std::max(screen.y, 1.f);
    const float scale = std::max(height / 720, width / 1600);
    if (GetObject()->LocalScale().x != scale) GetObject()->SetLocalScale({scale, scale, 1});
}
