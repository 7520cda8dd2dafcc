// Keeps the device in landscape, and fits the interface to the screen whenever its size or orientation changes.
#pragma once
#include "engine/device/Screen.h"
#include "util/MonoSingleton.h"

class ScreenOrientationManager : public MonoSingleton<ScreenOrientationManager> {
public:
    static void UpdateAnchors(); // Takes effect in the next frame.

    void Init() override;
    void OnLateFrame() override;
    void OnFocusChanged(bool) override { AllowLandscape(); }
    void OnPaused(bool) override { AllowLandscape(); }

private:
    struct Seen {
        int width = 0, height = 0;
        ScreenOrientation orientation = ScreenOrientation::Other;
        static Seen Now() { return {Screen::Width(), Screen::Height(), Screen::Orientation()}; }
        bool operator==(const Seen&) const = default;
    };
    static void AllowLandscape();
    Sequence ApplyScreenChange();

    Seen seen_;
    SequenceRef change_;
    DESCRIBE(ScreenOrientationManager, MonoSingleton<ScreenOrientationManager>)
};
