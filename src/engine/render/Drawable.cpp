/*
 * Keeps the shown drawables in one list, in which each knows its own index, so that StopDrawing
 * can leave without a search.
 */
#include "engine/render/Drawable.h"
#include <vector>

namespace {
std::vector<Drawable*>& Shown() {
    static auto& shown = *new std::vector<Drawable*>;
    return shown;
}
}

std::span<Drawable* const> Drawable::All() {
    return Shown();
}

void Drawable::StartDrawing(const SceneObject& object) {
    if (object_) return;
    object_ = &object;
    place_ = Shown().size();
    Shown().push_back(this);
}

void Drawable::StopDrawing() {
    if (!object_) return;
    object_ = nullptr;
    // The last one fills the gap, which changes the order.
    Shown().back()->place_ = place_;
    Shown()[place_] = Shown().back();
    Shown().pop_back();
}
