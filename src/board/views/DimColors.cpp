/*
 * Swaps the colours of visible sprites for a dark one and remembers the old ones until Restore
 * puts them back.
 */
#include "board/views/DimColors.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

void DimColors::SetDimmed(const SceneObject& object, bool dim, Color dark) {
    // Without this, dimming twice would save the dark colour as the original.
    Restore();
    if (!dim) return;
    for (SpriteRenderer* sprite : object.GetAllBelow<SpriteRenderer>(true))
        if (sprite->GetObject()->IsActiveSelf() && sprite->color.a > 0)
            colors_.emplace_back(sprite, std::exchange(sprite->color, dark));
}

void DimColors::Restore() {
    // A sprite may have been destroyed since it was dimmed.
    for (const auto& [sprite, color] : std::exchange(colors_, {}))
        if (sprite) sprite->color = color;
}
