/*
 * Dresses a pooled trail with an icon and an optional count, and when isAutoRecycle is set, runs
 * the callback and returns the object to the pool after its time.
 */
#include "scenes/lobby/SpriteTrail.h"
#include "engine/render/Renderer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "ui/Icons.h"
#include "util/PoolManager.h"

DESCRIBED(SpriteTrail)

void SpriteTrail::CopySprite(const SpriteWidget& other) {
    if (labelCount) labelCount->GetObject()->SetActive(false);
    sprite->SetAtlas(other.GetAtlas());
    sprite->SetSpriteName(other.SpriteName());
}
void SpriteTrail::SetSprite(std::string_view atlas, std::string_view name) {
    if (labelCount) labelCount->GetObject()->SetActive(false);
    Icons::Show(sprite, atlas, name);
}
void SpriteTrail::SetSpriteWithCount(std::string_view atlas, std::string_view name, int count) {
    // SetSprite hides the count, so the label can be switched on only after it.
    SetSprite(atlas, name);
    if (!labelCount) return;
    labelCount->GetObject()->SetActive(true);
    labelCount->SetText(fmt::format("+{}", count));
}

void SpriteTrail::SetParticleSorting(int order, SortingLayer layer) {
    for (const auto& particles : particleSystems) {
        particles->sortingLayer = layer;
        particles->sortingOrder = order;
    }
}

void SpriteTrail::OnShown() {
    // With the default values this waits 0.6 + 0.5 = 1.1 seconds.
    if (isAutoRecycle) StartSequence(RecycleAfter(duration + endDelay));
}
Sequence SpriteTrail::RecycleAfter(float seconds) {
    co_await Seconds(seconds);
    // The callback must run before Despawn, because OnHidden forgets it. It is taken out first, so
    // it cannot run twice.
    std::exchange(onRecycle_, {})();
    PoolManager::Despawn(GetObject());
}
