// The top of a widget tree. It is 2 world units high, whatever the screen.
#pragma once
#include "engine/scene/Component.h"

class WidgetRoot : public Component {
public:
    static std::span<WidgetRoot* const> All();
    static Vector2 ScreenSize(); // in pixels

    int ActiveHeight() const;                          // max(720, 1280 × screen height ÷ screen width), rounded
    float PixelSizeAdjustment(int screenHeight) const; // units for one pixel of a screen so high
    void UpdateScale();
    static void ReanchorAll(); // after a screen change
    static void BroadcastAll(std::string_view method, const CallArgument& argument = {});

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnEachFrame() override;
    DESCRIBE(WidgetRoot, Component)
};
