/*
 * Registers a component for drawing while it is shown, and turns its fields into sort keys and
 * draw states.
 */
#include "engine/render/Renderer.h"
#include "engine/render/Material.h"

DESCRIBED(Renderer)

void Renderer::OnShown() {
    StartDrawing(*GetObject());
}

void Renderer::OnHidden() {
    StopDrawing();
}

DrawOrder Renderer::Order() const {
    return {.layer = int(sortingLayer),
            .order = sortingOrder,
            .queue = renderQueue ? renderQueue
                     : material  ? material->renderQueue
                                 : DrawOrder().queue,
            .z = GetObject()->ToWorld().Column(3).z,
            .creation = Id()};
}

DrawState Renderer::State(const Texture* texture) const {
    // The look is a pointer into the shared material, so the state must not outlive that material.
    return {.texture = texture, .look = material ? material->GetLook() : nullptr, .mask = mask};
}
