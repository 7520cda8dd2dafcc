// Darkens the sprites below an object, and gives them their colours back.
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "util/Definitions.h"
#include <utility>
#include <vector>

class SceneObject;
class SpriteRenderer;

class DimColors {
public:
    void SetDimmed(const SceneObject& object, bool dim, Color dark = ColorDefine::DimGray);
    void Restore(); // Call it before a dark picture returns to its pool.

private:
    std::vector<std::pair<Ref<SpriteRenderer>, Color>> colors_; // Empty while all is bright.
};
