/*
 * Stores the colours of visible sprites and switches them between grey and the stored colour,
 * skipping sprites that are gone.
 */
#include "board/DimColors.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include <algorithm>

void DimColors::Remember(const SceneObject& object) {
    for (SpriteRenderer* sprite : object.GetAllBelow<SpriteRenderer>(true)) {
        const bool isKnown = std::any_of(colors_.begin(), colors_.end(), [&](auto& c) { return c.first == sprite; });
        // Known sprites keep their first colour, so remembering again while dimmed doesn't store
        // the grey.
        if (!isKnown && sprite->GetObject()->IsActiveSelf() && sprite->color.a > 0)
            colors_.emplace_back(sprite, sprite->color);
    }
}

void DimColors::Set(bool dim, Color grey) const {
    for (const auto& [sprite, color] : colors_)
        if (sprite) sprite->color = dim ? grey : color;
}

void DimColors::RestoreAndForget() {
    Set(false);
    colors_.clear();
}
