/*
 * Plays named effects out of a pool and gives them back when they end. PlayFx finds the table row,
 * spawns the object, has Prepare undo what the last play changed, places it and starts its timer.
 * The timer, a mover's arrival or a caller then ends it through StopFx. An FxInstance keeps the
 * first values of its renderers and its timer, the manager the list of what is playing. An effect
 * may be gone by the time a timer or callback gets to it, so FxRef is tested before use.
 */
#include "stage/FxManager.h"
#include "engine/animation/Clip.h"
#include "engine/animation/Movers.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/render/TrailRenderer.h"
#include "tables/FX.h"
#include "ui/ScreenHelpers.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

DESCRIBED(FxInstance)
DESCRIBED(FxManager)

namespace {
// Particles have the size that the layout has on a screen of its own shape; on a higher one all else is smaller.
float ScaleOf(FxResizeType type) {
    // A screen twice the reference height gives 0.5. One at or below it gives 1, because max keeps
    // the divisor from falling under height.
    if (type == FxResizeType::Invalid) return 1;
    constexpr int height = ScreenDefine::ReferenceHeight;
    return float(height) / float(std::max(height, GameUtil::GetReferenceScreenHeight()));
}
}

// ---- One effect ----

void FxInstance::TakeParts() {
    // Parts once recorded are kept: a pooled object comes back with the values of its last play,
    // and only the first look sees its own.
    if (!parts_.empty()) return;
    for (Renderer* renderer : GetObject()->GetAllBelow<Renderer>(true)) {
        const auto* particles = dynamic_cast<ParticleSystem*>(renderer);
        parts_.push_back({renderer, renderer->sortingLayer, particles ? particles->backLayer : SortingLayer::KeepOrder,
                          renderer->sortingOrder, particles ? particles->backOrder : 0,
                          particles ? particles->startSize : 1});
        if (!particles) continue;
        // The longest part sets the lifetime: particle systems of 1 and 2 seconds with a clip of
        // 1.5 give 2.
        ownLifetime_ = std::max(ownLifetime_, particles->Duration());
        loopsItself_ |= particles->Loops();
    }
    for (const ClipPlayer* player : GetObject()->GetAllBelow<ClipPlayer>(true))
        if (player->clip) ownLifetime_ = std::max(ownLifetime_, player->clip->Length);
}

void FxInstance::Prepare(const FxPlace& place, float particleScale) {
    TakeParts();
    for (const Own& part : parts_) {
        if (!part.renderer) continue;
        part.renderer->sortingLayer = part.layer;
        part.renderer->sortingOrder = part.order;
        if (auto* trail = dynamic_cast<TrailRenderer*>(part.renderer.Get())) trail->Clear();
        auto* particles = dynamic_cast<ParticleSystem*>(part.renderer.Get());
        if (!particles) continue;
        particles->backLayer = part.backLayer;
        particles->backOrder = part.backOrder;
        // Starts from the recorded size, or the scale would multiply with every reuse.
        particles->startSize = part.startSize * particleScale;
        particles->given = place.sprites;
    }
    // Comes after the reset, because with KeepOrder it returns at once and the parts must then
    // have their own layers and orders.
    SetSorting(place.layer, place.order);
    // What moved it in its last play.
    if (auto* tween = Get<TweenPosition>()) tween->SetEnabled(false);
    onFinish_ = place.onFinish;
}

void FxInstance::SetSorting(SortingLayer layer, int order) {
    if (layer == SortingLayer::KeepOrder) return;
    for (const Own& part : parts_) {
        if (!part.renderer) continue;
        part.renderer->sortingLayer = layer;
        part.renderer->sortingOrder = part.order + order;
        if (auto* particles = dynamic_cast<ParticleSystem*>(part.renderer.Get())) {
            // On its own layer, what lies behind the chips stays there.
            particles->backLayer = layer == part.layer ? part.backLayer : layer;
            particles->backOrder = part.backOrder + order;
        }
    }
}

void FxInstance::SetLooping(bool isLooping) {
    if (isLooping_ == isLooping) return;
    isLooping_ = isLooping;
    FxManager::GetInstance().StartTimer(*this);
}

void FxInstance::UseAnimationLifetime() {
    const auto* player = GetObject()->GetBelow<ClipPlayer>();
    if (!player || !player->clip) return;
    lifetime_ = player->clip->Length;
    isLooping_ = false;
    FxManager::GetInstance().StartTimer(*this);
}

// ---- All of them ----

FxInstance* FxManager::PlayFx(std::string_view name, const FxPlace& place) {
    // "Hit#red" finds the row of "Hit" and loads its ResourceName with "#red" added. Without a
    // '#', min turns npos into the length and the suffix is empty.
    const size_t tint = std::min(name.find('#'), name.size());
    const auto* row = Table::FX.TryGetFxByNameId(name.substr(0, tint));
    if (!row) return nullptr;
    const std::string resource = row->ResourceName + std::string(name.substr(tint));
    SceneObject* object = PoolManager::SpawnResource(AssetCategory::Fx, resource, place.parent);
    if (!object) return nullptr;

    object->SetActive(false); // it begins anew once it is in its place
    auto* fx = object->GetOrAdd<FxInstance>();
    fx->Prepare(place, ScaleOf(row->ResizeType));
    if (place.target)
        object->SetPosition(place.target->Position());
    else
        object->SetLocalPosition(place.position);
    fx->SetRotation(place.angle);
    object->SetActive(true);

    fx->lifetime_ = place.lifetime > 0 ? place.lifetime : fx->ownLifetime_;
    fx->isLooping_ = fx->loopsItself_;
    FxManager& manager = GetInstance();
    manager.playing_.push_back(fx);
    manager.StartTimer(*fx);
    return fx;
}

FxInstance* FxManager::PlayTweenTrailFx(std::string_view name, Vector3 to, float duration, FxPlace place) {
    FxInstance* fx = PlayFx(name, place);
    if (fx) TweenPosition::Begin(fx->GetObject(), duration, to);
    return fx;
}

// Its callback runs on arrival.
FxInstance* FxManager::PlayBezierFx(std::string_view name, Vector3 to, float duration, FxPlace place) {
    // With a duration of 0.5 the timer is set to 1.5 seconds, so it only ends the effect if the
    // mover hasn't done so.
    place.lifetime = duration + 1; // the arrival comes first
    FxInstance* fx = PlayFx(name, place);
    if (fx) BezierMover::BeginRandom(fx->GetObject(), duration, to, {}, [fx = FxRef(fx)] { StopFx(fx); });
    return fx;
}

// Replaces the running timer. A looping effect, or one with a lifetime of 0, gets none and plays
// on until it is stopped from elsewhere.
void FxManager::StartTimer(FxInstance& fx) {
    StopSequence(fx.timer_);
    if (!fx.isLooping_ && fx.lifetime_ > 0) fx.timer_ = StartSequence(StopLater(&fx, fx.lifetime_));
}

Sequence FxManager::StopLater(FxRef fx, float seconds) {
    co_await Seconds(seconds);
    if (fx) fx->timer_ = nullptr; // or it would stop itself before its callback has run
    StopFx(fx);
}

void FxManager::StopFx(FxRef fx) {
    if (HasNoInstance()) return;
    if (fx) {
        StopSequence(fx->timer_);
        fx->GetObject()->SetActive(false);
        // The callback is taken out before it runs, so a nested StopFx on the same effect can't
        // run it twice. That nested call may also despawn the effect, hence the second test of fx.
        std::exchange(fx->onFinish_, {})(); // may play and stop others
        if (fx) PoolManager::Despawn(fx->GetObject());
    }
    std::erase_if(GetInstance().playing_, [](const auto& other) { return !other; });
}

// Ends the timers first, then empties the list before despawning what was in it. The finish
// callbacks aren't called on this way out.
void FxManager::StopAllFx() {
    if (HasNoInstance()) return;
    GetInstance().StopAllSequences();
    for (const auto& fx : std::exchange(GetInstance().playing_, {}))
        if (fx) PoolManager::Despawn(fx->GetObject());
}
