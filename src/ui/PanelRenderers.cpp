/*
 * Fits particles and world sprites in among widgets. UILayerMask lays a sprite mask over its
 * panel's box and follows it each late frame, while UIParticleWidget and UIParticleSystem copy the
 * panel's sorting and their own render queue to renderers before drawing. The other two work on a
 * SpriteRenderer beside them: one picks its sprite by number, the other sizes it to the screen.
 */
#include "ui/PanelRenderers.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/content/Content.h"
#include "engine/render/SpriteMask.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(UILayerMask)
DESCRIBED(UIParticleWidget)
DESCRIBED(UIParticleSystem)
DESCRIBED(SpriteFrameAnimator)
DESCRIBED(SpriteResolutionScaler)

// ---- UILayerMask ----

void UILayerMask::OnFirstFrame() {
    // Done once, so particles added below later are not masked by this.
    for (ParticleSystem* particles : GetObject()->GetAllBelow<ParticleSystem>(true)) particles->mask = MaskMode::Inside;
    mSpriteMask = SceneObject::Create("mask", GetObject())->Add<SpriteMask>();
    mSpriteMask->GetObject()->SetLayer(GetObject()->Layer());
    mSpriteMask->sprite = Content::Load<Sprite>("Ui/White");
    mSpriteMask->renderingLayers = mRenderingLayerMask;
}

void UILayerMask::OnLateFrame() {
    const Panel* panel = Get<Panel>();
    if (!panel || !mSpriteMask || !mSpriteMask->sprite) return;
    const Rect region = panel->LocalBox(), picture = mSpriteMask->sprite->PlainBox();
    mSpriteMask->GetObject()->SetLocalPosition(Vector3(region.Center()));
    // The scale is the ratio of the sizes: a panel 400 wide and a picture 4 wide give 100.
    mSpriteMask->GetObject()->SetLocalScale({region.width / picture.width, region.height / picture.height, 1});
}

// ---- Particles in the order of widgets ----

void UIParticleWidget::OnBeforeDrawing() {
    const Panel* panel = GetPanel();
    // Without a panel or with a render queue of 0, the renderers keep their former order.
    if (!panel || !RenderQueue()) return;
    for (Renderer* renderer : GetRenderers()) {
        renderer->sortingLayer = panel->sortingLayer;
        renderer->sortingOrder = panel->sortingOrder;
        renderer->renderQueue = RenderQueue();
    }
}

std::vector<Renderer*> UIParticleWidget::GetRenderers() const {
    Renderer* renderer = Get<Renderer>();
    return renderer ? std::vector{renderer} : std::vector<Renderer*>();
}

std::vector<Renderer*> UIParticleSystem::GetRenderers() const {
    return GetObject()->GetAllBelow<Renderer>();
}

// ---- Sprites ----

void SpriteFrameAnimator::OnLateFrame() {
    SpriteRenderer* renderer = Get<SpriteRenderer>();
    if (!renderer || frames.empty()) return;
    // With 4 frames, 2.7 shows frames[2]. At 4 or below 0 the number returns to 0, and the old
    // sprite stays until the next late frame.
    const int shown = Maths::Floor(frame);
    if (shown >= 0 && shown < int(frames.size()))
        renderer->sprite = frames[shown];
    else
        frame = 0;
}

void SpriteResolutionScaler::OnShown() {
    SpriteRenderer* renderer = Get<SpriteRenderer>();
    // Without a sprite the flag stays unset, so a later showing tries again.
    if (isApplied_ || !renderer || !renderer->sprite) return;
    isApplied_ = true;
    // Screen size in widget units: 1920 x 1080 with an active height of 720 gives 1280 x 720.
    const Vector2 screen = WidgetRoot::ScreenSize() * (WidgetRoot::ActiveHeight() / WidgetRoot::ScreenSize().y);
    // Read before fill and size are overwritten below, since the ratio depends on it: 200 x 100 at
    // width 1280 gives height 640.
    const Vector2 before = renderer->fill == SpriteFill::Plain ? renderer->sprite->VisibleSize() : renderer->size;
    renderer->fill = SpriteFill::Sliced;
    renderer->size = Vector2(screen.x, keepSpriteRatio ? screen.x * before.y / before.x : screen.y) * scaleFactor;
}
