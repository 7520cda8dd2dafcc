// The graphics card: the picture of one frame, and what can be done to it as a whole.
#pragma once
#include "engine/base/Image.h"
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include <functional>

enum class ColorBlindMode {
    Normal,
    Protanopia,
    Protanomaly,
    Deuteranopia,
    Deuteranomaly,
    Tritanopia,
    Tritanomaly,
    Achromatopsia,
    Achromatomaly
};
DESCRIBE_ENUM(ColorBlindMode, Normal, Protanopia, Protanomaly, Deuteranopia, Deuteranomaly, Tritanopia, Tritanomaly,
              Achromatopsia, Achromatomaly)

namespace Graphics {
// From Start to Stop this thread has an OpenGL ES 3 context. Without one nothing is drawn, textures keep only their
// size, and everything else works.
void Start();
void Stop();
bool IsStarted();

void BeginFrame(int width, int height, Color background);
int Width();
int Height();
void Blur(float radius);                      // Blurs everything drawn so far; radius in pixels.
void ShowBlurredAgain();                      // Draws the last blurred picture again.
void HelpToTellColors(ColorBlindMode vision); // Recolours everything drawn so far.
// Keeps for ShowKept what `draw` draws; the frame stays as it is. In there, ShowKept shows what was kept before.
void KeepPicture(const std::function<void()>& draw);
void ShowKept(float alpha); // Over everything drawn so far.
Image ReadFrame();

int DrawCalls(); // Number since BeginFrame.
}
