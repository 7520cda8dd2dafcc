// Tweens and clips fade plain sprite renderers by their colour.
#include "engine/animation/Tween.h"
#include "engine/render/SpriteRenderer.h"

namespace {
// Registers at program start. TweenAlpha asks its targets in the order they were added, so an
// object without a SpriteRenderer must give an empty value from read and false from write, which
// passes the question on to the next target.
const bool isAdded = [] {
    TweenAlpha::AddTarget({.read = [](SceneObject& object) -> std::optional<float> {
                               const auto* renderer = object.Get<SpriteRenderer>();
                               if (!renderer) return {};
                               return renderer->color.a;
                           },
                           .write =
                               [](SceneObject& object, float alpha) {
                                   auto* renderer = object.Get<SpriteRenderer>();
                                   if (renderer) renderer->color.a = alpha;
                                   return renderer != nullptr;
                               }});
    return true;
}();
}
