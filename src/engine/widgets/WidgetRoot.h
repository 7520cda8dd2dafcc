// The top of a widget tree. It is 2 world units high, whatever the screen.
#pragma once
#include "engine/scene/Component.h"

class WidgetRoot : public Component {
public:
    static const std::vector<WidgetRoot*>& All(); // The oldest first.
    static Vector2 ScreenSize();                  // Pixels.

    static int ActiveHeight(); // max(720, 1280 × screen height ÷ screen width), rounded.
    float PixelSizeAdjustment(int screenHeight) const {
        return screenHeight > 0 ? ActiveHeight() / float(screenHeight) : 1;
    }
    void UpdateScale();
    static void ReanchorAll(); // Needed after a change of the screen.

    void OnCreated() override;
    void OnDestroyed() override;
    void OnEachFrame() override { UpdateScale(); }
    static constexpr int HookOrder = -100; // Early enough for others to find the right scale in this frame.
    DESCRIBE(WidgetRoot, Component)

private:
    Vector2 seenScreen_;
};
