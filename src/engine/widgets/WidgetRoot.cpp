/*
 * Keeps a list of the living widget roots and scales each one so that its active height spans 2
 * world units. A root scales itself when created, and UpdateScale wakes the anchors below it after
 * the screen has changed.
 */
#include "engine/widgets/WidgetRoot.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Layouts.h"

DESCRIBED(WidgetRoot)

namespace {
std::vector<WidgetRoot*>& Roots() {
    // Never freed, so a root destroyed while the program exits still finds the list.
    static auto& roots = *new std::vector<WidgetRoot*>;
    return roots;
}
constexpr float LayoutWidth = 1280;
constexpr int LeastHeight = 720;
}

const std::vector<WidgetRoot*>& WidgetRoot::All() {
    return Roots();
}

Vector2 WidgetRoot::ScreenSize() {
    return {float(Screen::Width()), float(Screen::Height())};
}

int WidgetRoot::ActiveHeight() {
    const Vector2 screen = ScreenSize();
    // A screen of 1536 × 2048 gives 1707, one of 1920 × 1080 gives 720; a width of 0 must not
    // reach the division.
    return screen.x > 0 ? std::max(LeastHeight, Maths::Round(LayoutWidth * screen.y / screen.x)) : LeastHeight;
}

void WidgetRoot::UpdateScale() {
    const float scale = 2.0f / ActiveHeight();
    if (GetObject()->LocalScale().x != scale) GetObject()->SetLocalScale({scale, scale, scale});
    // The exchange stores the new size and hands back the old one.
    if (std::exchange(seenScreen_, ScreenSize()) == ScreenSize()) return;
    for (Anchor* anchor : GetObject()->GetAllBelow<Anchor>(true)) anchor->ResumeAfterScreenChange();
}

void WidgetRoot::ReanchorAll() {
    // A copy, so that a root created meanwhile can't invalidate the loop.
    const auto roots = Roots();
    for (WidgetRoot* root : roots) {
        root->UpdateScale();
        for (Anchor* anchor : root->GetObject()->GetAllBelow<Anchor>()) anchor->UpdateNow();
        for (BoxComponent* box : root->GetObject()->GetAllBelow<BoxComponent>()) box->UpdateAnchors();
    }
}

void WidgetRoot::OnCreated() {
    Roots().push_back(this);
    UpdateScale();
}

void WidgetRoot::OnDestroyed() {
    std::erase(Roots(), this);
}
