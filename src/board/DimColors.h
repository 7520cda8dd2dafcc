// The colours of the sprites below an object, so that it can be dimmed and bright again.
#pragma once
#include "engine/base/Ref.h"
#include "util/Definitions.h"
#include <utility>
#include <vector>

class SceneObject;
class SpriteRenderer;

class DimColors {
public:
    // Keeps the colours of visible sprites that are not known yet.
    void Remember(const SceneObject& object);
    void Set(bool dim, Color grey = ColorDefine::DimGray) const;
    void RestoreAndForget();
    bool IsEmpty() const { return colors_.empty(); }

private:
    std::vector<std::pair<Ref<SpriteRenderer>, Color>> colors_;
};
