// The screen as the game sees it, in pixels. All of it may change at run time.
#pragma once
#include "engine/base/Math.h"

enum class ScreenOrientation { Other, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

namespace Screen {
int Width();
int Height();
ScreenOrientation Orientation();
Rect SafeArea(); // Without notches and rounded corners; from the lower left corner.

struct Rotations {
    bool portrait = false, portraitUpsideDown = false, landscapeLeft = false, landscapeRight = false;
};
void AllowRotations(Rotations allowed); // The rotations that the screen may take by itself.
void SetVerticalSync(bool on);

void Resize(int width, int height); // The window, or the screen that a run without one pretends to have.
// The room that the device keeps free at its sides. A desktop keeps nothing, but can pretend to.
void SetUnsafeMargins(int left, int bottom, int right, int top);
}
