/*
 * Plays effects on pooled objects and ends them when their time is over. PlayFx finds the table
 * row, spawns the object hidden, resets and sizes its FxInstance, places it, shows it and adds it
 * to the list of running plays. OnLateFrame goes through that list, passes expired plays to StopFx
 * and then drops the empty references. An instance remembers its template's values on its first
 * play, and sorting and sizes are always worked out from these, so nothing adds up over plays or
 * window changes.
 */
#include "ui/FxManager.h"
#include "engine/animation/Clip.h"
#include "engine/animation/Movers.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/render/TrailRenderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "tables/FX.h"
#include "ui/FxComponents.h"
#include "ui/ScreenLayout.h"
#include "util/AssetManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

DESCRIBED(FxInstance)
DESCRIBED(FxManager)

namespace {
// On screens higher than 16:9 the layout is smaller. Effects of these types keep in step with it.
float ScaleOf(FxResizeType type) {
    if (type == FxResizeType::Invalid) return 1;
    constexpr int height = ScreenDefine::ReferenceHeight;
    // A screen 1.25 times as high as the reference gives 0.8; a lower one gives 1, since the
    // divisor never falls below the reference.
    return float(height) / float(std::max(height, ScreenLayout::GetReferenceScreenHeight()));
}

void SetScale(SceneObject& object, float scale, bool ofAllBelow) {
    // Replaces the scale that the object had. With all below included, the levels multiply: at 0.8
    // a child ends up at 0.64 of its size.
    object.SetLocalScale(Vector3::One * scale);
    if (ofAllBelow)
        for (SceneObject* child : object.Children()) SetScale(*child, scale, true);
}
}

// ---- One effect ----

void FxInstance::TakeParts() {
    // Only an object's first play may read these, because later the renderers hold values that
    // SetSorting and FitScreen have changed.
    if (!parts_.empty()) return;
    for (Renderer* renderer : GetObject()->GetAllBelow<Renderer>(true)) {
        const auto* particles = dynamic_cast<ParticleSystem*>(renderer);
        parts_.push_back({renderer, renderer->sortingLayer, particles ? particles->backLayer : SortingLayer::KeepOrder,
                          renderer->sortingOrder, particles ? particles->backOrder : 0,
                          particles ? particles->startSize : 1});
        if (!particles) continue;
        ownLifetime_ = std::max(ownLifetime_, particles->Duration());
        loopsItself_ |= particles->Loops();
    }
    for (const ClipPlayer* player : GetObject()->GetAllBelow<ClipPlayer>(true))
        if (player->clip) ownLifetime_ = std::max(ownLifetime_, player->clip->Length);
}

void FxInstance::Prepare(const FxPlace& place) {
    TakeParts();
    // Back to the template first: SetSorting leaves everything alone for KeepOrder, so the sorting
    // of the last play would remain.
    for (const Own& part : parts_) {
        if (!part.renderer) continue;
        part.renderer->sortingLayer = part.layer;
        part.renderer->sortingOrder = part.order;
        if (auto* trail = dynamic_cast<TrailRenderer*>(part.renderer.Get())) trail->Clear();
        auto* particles = dynamic_cast<ParticleSystem*>(part.renderer.Get());
        if (!particles) continue;
        particles->backLayer = part.backLayer;
        particles->backOrder = part.backOrder;
        particles->given = place.sprites;
    }
    SetSorting(place.layer, place.order);
    // These moved it in its last play.
    if (auto* tween = Get<TweenPosition>()) tween->SetEnabled(false);
    onFinish_ = place.onFinish;
}

void FxInstance::SetSorting(SortingLayer layer, int order) {
    // The order is ignored too in this case.
    if (layer == SortingLayer::KeepOrder) return;
    for (const Own& part : parts_) {
        if (!part.renderer) continue;
        part.renderer->sortingLayer = layer;
        // Counted from the template's order, so calls don't add up: with 3 there, an order of 10
        // gives 13 and a later 20 gives 23.
        part.renderer->sortingOrder = part.order + order;
        if (auto* particles = dynamic_cast<ParticleSystem*>(part.renderer.Get())) {
            // On its own layer, whatever is behind the chips stays there.
            particles->backLayer = layer == part.layer ? part.backLayer : layer;
            particles->backOrder = part.backOrder + order;
        }
    }
}

void FxInstance::FitScreen() {
    const bool scalesObject = resizeType_ == FxResizeType::CameraScale || resizeType_ == FxResizeType::UIScale;
    const float scale = ScaleOf(resizeType_), growth = FxGrowth::Above(*GetObject());
    // The colons reach the function above, which the member of the same name hides. For these
    // types, a scale set through that member lasts until the next fit.
    if (scalesObject) ::SetScale(*GetObject(), scale, resizesAllBelow_);
    // If the object itself was scaled, the particles take only the growth. A start size of 2 with
    // growth 1.5 and scale 0.8 becomes 3 then, and 2.4 otherwise.
    for (const Own& part : parts_)
        if (auto* particles = dynamic_cast<ParticleSystem*>(part.renderer.Get()))
            particles->startSize = part.startSize * growth * (scalesObject ? 1 : scale);
}

void FxInstance::SetLooping(bool isLooping) {
    // Repeating the current state must not restart the timer and so prolong the effect.
    if (isLooping_ == isLooping) return;
    isLooping_ = isLooping;
    StartTimer();
}

void FxInstance::UseAnimationLifetime() {
    const auto* player = GetObject()->GetBelow<ClipPlayer>();
    if (!player || !player->clip) return;
    lifetime_ = player->clip->Length;
    // Set directly, as SetLooping would keep the old end for an effect that wasn't looping.
    isLooping_ = false;
    StartTimer();
}

void FxInstance::StartTimer() {
    const bool isEndless = isLooping_ || lifetime_ <= 0;
    // No time reaches infinity, so OnLateFrame leaves endless plays to StopFx and StopAllFx.
    end_ = isEndless ? std::numeric_limits<double>::infinity() : Time::Now() + lifetime_;
}

// ---- All of them ----

FxInstance* FxManager::PlayFx(std::string_view name, const FxPlace& place) {
    // "Chip_Land#ff8a30" is split at 9: the row is looked up as "Chip_Land", and "#ff8a30" goes on
    // to the resource name. Without a # the tint is empty.
    const size_t tint = std::min(name.find('#'), name.size());
    const auto* row = Table::FX.TryGetFxByNameId(name.substr(0, tint));
    if (!row) return nullptr;
    const std::string resource = row->ResourceName + std::string(name.substr(tint));
    const auto loaded = AssetManager::LoadAsset<Template>(AssetCategory::Fx, resource);
    SceneObject* object = loaded ? PoolManager::SpawnHidden(loaded->Root(), place.parent) : nullptr;
    if (!object) return nullptr;

    auto* fx = object->GetOrAdd<FxInstance>();
    // Has to come before FitScreen, which sizes the parts that Prepare collects on the first play.
    fx->Prepare(place);
    fx->resizeType_ = row->ResizeType;
    fx->resizesAllBelow_ = row->ResizeRecursive;
    fx->FitScreen();
    if (place.target)
        object->SetPosition(place.target->Position());
    else
        object->SetLocalPosition(place.position);
    fx->SetRotation(place.angle);
    object->SetActive(true);

    fx->lifetime_ = place.lifetime > 0 ? place.lifetime : fx->ownLifetime_;
    // Loops that come from the particles win over any lifetime: the effect is endless until
    // SetLooping(false), which then counts the lifetime from that moment.
    fx->isLooping_ = fx->loopsItself_;
    GetInstance().playing_.push_back(fx);
    fx->StartTimer();
    return fx;
}

FxInstance* FxManager::PlayBezierFx(std::string_view name, Vector3 to, float duration, FxPlace place) {
    place.lifetime = duration + 1; // The arrival comes first.
    FxInstance* fx = PlayFx(name, place);
    // The callback holds an FxRef and not the pointer: if the effect ends before it arrives, the
    // object may already play another one, which must go on.
    if (fx) BezierMover::BeginRandom(fx->GetObject(), duration, to, {}, [fx = FxRef(fx)] { StopFx(fx); });
    return fx;
}

FxInstance* FxManager::PlayTweenTrailFx(std::string_view name, Vector3 to, float duration, FxPlace place) {
    place.lifetime = duration + 1;
    FxInstance* fx = PlayFx(name, place);
    if (!fx) return nullptr;
    auto* tween = TweenPosition::Begin(fx->GetObject(), duration, to);
    tween->usesGameTime = true;
    tween->onFinished.Add([fx = FxRef(fx)] { StopFx(fx); });
    return fx;
}

void FxManager::FitAll() {
    for (const FxRef& fx : GetInstance().playing_)
        if (fx) fx->FitScreen();
}

void FxManager::OnLateFrame() {
    // Loops go on while the window changes its shape.
    if (const int height = ScreenLayout::GetReferenceScreenHeight(); std::exchange(screenHeight_, height) != height)
        FitAll();
    // By index, with a copy of the reference, because a new play may move the vector's contents.
    // Stopped ones stay as empty entries until the loop is done, so no index shifts.
    for (size_t i = 0; i < playing_.size(); ++i) // A callback may play others.
        if (const FxRef fx = playing_[i]; fx && Time::Now() >= fx->end_ - Time::Tolerance) StopFx(fx);
    std::erase(playing_, nullptr);
}

void FxManager::StopFx(FxRef fx) {
    if (!fx) return;
    fx->GetObject()->SetActive(false);
    // The callback is taken out before it runs, so stopping the same effect from within can't call
    // it again. That is also why the reference is checked once more before the object goes back to
    // the pool.
    std::exchange(fx->onFinish_, {})(); // May play and stop other effects.
    if (fx) PoolManager::Despawn(fx->GetObject());
}

void FxManager::StopAllFx() {
    if (HasNoInstance()) return;
    // The list is emptied first. Callbacks are left in their instances, where the next Prepare
    // replaces them.
    for (const auto& fx : std::exchange(GetInstance().playing_, {}))
        if (fx) PoolManager::Despawn(fx->GetObject());
}
