// Colours that code gives to texts.
#pragma once
#include "engine/base/Math.h"

namespace TextColor {
constexpr Color Ink = Color::FromRgb(0x43284f), Soft = Color::FromRgb(0x6e4f64); // Templates have the same names.
constexpr Color Good = Color::FromRgb(0x2f7a45);                                 // What is reached, or helps.
constexpr Color Gold = Color::FromRgb(0xffe27a);                                 // On dark ground.
}
