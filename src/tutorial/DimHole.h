// A hole in the dim, as large as its object's scale says. Its corners keep their size.
#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

class DimHole : public Component, public Drawable {
public:
    AssetRef<Sprite> sprite;
    void OnShown() override { StartDrawing(*GetObject()); }
    void OnHidden() override { StopDrawing(); }
    void Draw(DrawList& list) override;
    DESCRIBE(DimHole, Component, sprite)
};
