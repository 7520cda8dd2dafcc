// Particles and sprites of the world among the widgets of a panel.
#pragma once
#include "engine/render/Renderer.h"
#include "engine/widgets/Widget.h"

class Sprite;
class SpriteMask;

// On a panel: shows the particles below it only where the panel shows its widgets.
class UILayerMask : public Component {
public:
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    unsigned mRenderingLayerMask = 2; // The rendering layers that the mask applies to.
    Ref<SpriteMask> mSpriteMask;
    DESCRIBE(UILayerMask, Component, mRenderingLayerMask, mSpriteMask)
};

// Beside a renderer: draws it at this widget's place in the order of the panel.
class UIParticleWidget : public PlainWidget {
public:
    void OnBeforeDrawing() override;
    DESCRIBE(UIParticleWidget, PlainWidget)

protected:
    virtual std::vector<Renderer*> GetRenderers() const;
};

// The same for all particles below.
class UIParticleSystem : public UIParticleWidget {
protected:
    std::vector<Renderer*> GetRenderers() const override;
    DESCRIBE(UIParticleSystem, UIParticleWidget)
};

// Shows one of several sprites, by a number that clips may move.
class SpriteFrameAnimator : public Component {
public:
    float frame = 0;
    std::vector<AssetRef<Sprite>> frames;
    void OnLateFrame() override;
    DESCRIBE(SpriteFrameAnimator, Component, frame, frames)
};

// Stretches a sprite over the screen, once.
class SpriteResolutionScaler : public Component {
public:
    void OnShown() override;

private:
    float scaleFactor = 1;
    bool keepSpriteRatio = false; // The width is the screen's, the height follows from the sprite.
    bool isApplied_ = false;
    DESCRIBE(SpriteResolutionScaler, Component, scaleFactor, keepSpriteRatio)
};
