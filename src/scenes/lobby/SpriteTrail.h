// An icon that flies with a trail, and goes back to its pool by itself when that is asked for.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"

class Label;
class Renderer;
class SpriteWidget;

class SpriteTrail : public Component {
public:
    float duration = 0.6f; // Seconds of the flight, which its users play.
    float endDelay = 0.5f; // Seconds until the trail has faded.
    bool isAutoRecycle = false;

    SpriteWidget* GetSprite() const { return sprite; }
    // Set it on a trail that was taken from the pool just now: it is forgotten whenever the trail goes.
    void SetOnRecycle(Action onRecycle) { onRecycle_ = std::move(onRecycle); }
    void CopySprite(const SpriteWidget& other);
    void SetSprite(std::string_view atlas, std::string_view name); // An unknown atlas keeps the present one.
    void SetSpriteWithCount(std::string_view atlas, std::string_view name, int count);
    void SetParticleSorting(int order, SortingLayer layer);

    void OnShown() override;
    void OnHidden() override { onRecycle_ = {}; }

private:
    Sequence RecycleAfter(float seconds);
    Ref<SpriteWidget> sprite;
    Ref<Label> labelCount;
    std::vector<Ref<Renderer>> particleSystems;
    Action onRecycle_;
    DESCRIBE(SpriteTrail, Component, duration, endDelay, isAutoRecycle, sprite, labelCount, particleSystems)
};
