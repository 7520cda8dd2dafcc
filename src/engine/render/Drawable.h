// Everything that takes part in drawing: renderers, panels and masks.
#pragma once
#include <span>

class DrawList;
class SceneObject;

class Drawable {
public:
    Drawable() = default;
    Drawable(const Drawable&) = delete;
    Drawable& operator=(const Drawable&) = delete;

    // Adds what is to be seen. Asked once for each camera that draws the layer of its object.
    virtual void Draw(DrawList& list) = 0;

    static std::span<Drawable* const> All(); // All that are shown, in no order.
    const SceneObject& DrawnObject() const { return *object_; }

protected:
    virtual ~Drawable() { StopDrawing(); }
    void StartDrawing(const SceneObject& object);
    void StopDrawing();

private:
    const SceneObject* object_ = nullptr;
    size_t place_ = 0; // Index into the list of all.
};
