// Base of the components that draw without a panel: sprites, trails, particles, figures.
#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/DrawList.h"
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"

class Material;

class Renderer : public Component, public Drawable {
public:
    void SetSortingLayer(std::string_view name) { sortingLayer = FindSortingLayer(name, sortingLayer); }

    SortingLayer sortingLayer = SortingLayer::Default;
    int sortingOrder = 0;
    AssetRef<Material> material; // Shared: copy it before you change it.
    int renderQueue = 0;         // Replaces the material's, unless it is 0.
    MaskMode mask = MaskMode::None;

    void OnShown() override; // Derived classes call these two.
    void OnHidden() override;

    DESCRIBE(Renderer, Component, sortingLayer, sortingOrder, material, mask)

protected:
    DrawOrder Order() const;
    DrawState State(const Texture* texture) const;
};
