// Widgets that cover the screen, so that what is anchored to them follows it.
#pragma once
#include "engine/widgets/Widget.h"

class UIScreenWidget : public PlainWidget {
public:
    void UpdateAnchors() override;
    void OnParentChanged() override;
    void OnLateFrame() override;
    DESCRIBE(UIScreenWidget, PlainWidget)

protected:
    virtual Rect GetArea() const;                             // The area that it covers, in pixels.
    virtual SceneObject* GetPlace() const { return nullptr; } // If null, it is centred in its area.

private:
    void Cover();
    Rect seenArea_;
    Vector2 seenScreen_;
};

// Grows on screens that are higher than 16:9. All layouts have the same width, so there is room.
class UIHighScreenScale : public Component {
public:
    void OnShown() override { Fit(); }
    void OnLateFrame() override { Fit(); }

private:
    void Fit();
    float largest = 1.2f;
    DESCRIBE(UIHighScreenScale, Component, largest)
};

class UISafeAreaWidget : public UIScreenWidget { // The area that no notch or round corner hides.
protected:
    Rect GetArea() const override;
    SceneObject* GetPlace() const override;

private:
    bool isCameraAnchor = true; // If false, it is placed at the anchor above it.
    DESCRIBE(UISafeAreaWidget, UIScreenWidget, isCameraAnchor)
};
