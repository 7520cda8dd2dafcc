// How the colours of a picture are changed when it is drawn, in this order.
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"

struct Look {
    float grey = 0;             // 0 to 1.
    Color cover = Color::Clear; // Alpha: how much of the picture this colour replaces.
    Color tint = Color::White;
    float glow = 0; // 1: adds its light to what is below.

    // A line round the whole of what is drawn with this look in a row, and not round its parts.
    float outlineWidth = 0; // Layout units of a screen 720 high.
    Color outline = Color::White;
    float threshold = 0.25f; // Pixels with less alpha count as outside: soft shadows and glows.

    DESCRIBE_RECORD(Look, void, grey, cover, tint, glow, outlineWidth, outline, threshold)
};
