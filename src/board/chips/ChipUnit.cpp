/*
 * Handles the look of a chip: its sorting, fades and effects, and the clips of the one ClipPlayer
 * that OnCreated finds below it. Without a player, clip calls do nothing and lengths are 0.
 * PlayAnimation and SetAnimationEnabled share endWait_, the pending switch-off of the player, and
 * each cancels it before doing anything else with the player.
 */
#include "board/chips/ChipUnit.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/widgets/Panel.h"
#include "ui/ScreenLayout.h"

DESCRIBED(ChipUnit)

static constexpr float ShortestClip = 0.001f; // Seconds. A length of 0 would mean that there is no clip.

void ChipUnit::OnCreated() {
    if (fitParticleToUiScale && particleRoot) particleRoot->SetLocalScale(ScreenLayout::GetUiRootScale());
    anim_ = GetObject()->GetBelow<ClipPlayer>(true);
}

// ---- Pictures ----

void ChipUnit::SetSortingOrder(int order, SortingLayer layer) {
    if (!spriteMain) return;
    // Everything moves by the same amount, which keeps the parts in order among themselves: with
    // the main sprite at 10 and another at 12, order 30 shifts by 20 and puts the other at 32.
    const int shift = order - spriteMain->sortingOrder;
    if (shift == 0 && spriteMain->sortingLayer == layer) return;
    for (Renderer* renderer : GetObject()->GetAllBelow<Renderer>(true)) {
        renderer->sortingLayer = layer;
        renderer->sortingOrder += shift;
    }
    for (Panel* panel : GetObject()->GetAllBelow<Panel>(true)) {
        panel->sortingLayer = layer;
        panel->sortingOrder += shift;
    }
}

void ChipUnit::SetFxActive(bool active) {
    for (const auto& fx : arrayFx)
        if (fx) fx->SetActive(active);
}

void ChipUnit::SetMainAlpha(float alpha) {
    if (spriteMain) spriteMain->color.a = alpha;
}

void ChipUnit::FadeMainSprite(float seconds, float alpha, float delay, const Action& finished) {
    // Calls back at once, without the delay, so that a caller waiting for the end isn't left
    // hanging.
    if (!spriteMain) return finished();
    auto* tween = TweenAlpha::Begin(spriteMain->GetObject(), seconds, alpha);
    tween->delay = delay;
    tween->usesGameTime = true;
    if (finished) tween->onFinished.Add(finished);
}

void ChipUnit::SetGradeSprite(int grade) {
    if (spriteGrade) spriteGrade->sprite = FindSprite(fmt::format("Blocks/Grade_{}", grade));
}

ChipUnitGroupEdge* ChipUnit::GetGroupEdge() const {
    return GetObject()->GetBelow<ChipUnitGroupEdge>();
}

void ChipUnit::AddGroupEdgeFlags(Direction flags) {
    if (ChipUnitGroupEdge* edge = GetGroupEdge()) edge->AddEdgeFlags(flags);
}

// ---- Clips ----

bool ChipUnit::HasClip(std::string_view name) const {
    return anim_ && !name.empty() && anim_->Find(name);
}

float ChipUnit::GetClipLength(std::string_view name) const {
    return HasClip(name) ? std::max(anim_->Find(name)->Length(), ShortestClip) : 0;
}

float ChipUnit::PlayAnimation(std::string_view name, float speed) {
    ClipState* clip = anim_ && !name.empty() ? anim_->Find(name) : nullptr;
    // An unknown name leaves the running clip and any pending switch-off alone.
    if (!clip) return 0;
    // A pending DisableAfterClip waits only for clips that end, so it could switch off a looping
    // one started now.
    Component::StopSequence(endWait_);
    anim_->SetEnabled(true);
    anim_->Play(name);
    clip->speed = speed;
    return std::max(clip->Length(), ShortestClip);
}

void ChipUnit::SetDefaultClip(std::string_view name) {
    // An unknown name clears the default clip.
    if (anim_) anim_->clip = HasClip(name) ? anim_->Find(name)->clip : nullptr;
}

void ChipUnit::PlayDefaultClip() {
    // A clip that is already running isn't cut off.
    if (anim_ && !anim_->IsPlaying()) anim_->Play();
}

void ChipUnit::StopAnimation() {
    if (anim_) anim_->Stop();
}

void ChipUnit::RewindAnimation() {
    if (anim_) anim_->Rewind();
}

void ChipUnit::SetAnimationEnabled(bool enabled) {
    Component::StopSequence(endWait_);
    if (enabled) {
        if (anim_) anim_->SetEnabled(true);
        return;
    }
    // Switching off waits for a running one-shot clip to finish, while the blur below is hidden
    // right away.
    if (anim_ && GetObject()->IsActive())
        StartSequence(endWait_, DisableAfterClip());
    else if (anim_) // Clips of hidden chips never end by themselves.
        anim_->SetEnabled(false);
    if (objBlur) objBlur->SetActive(false);
}

Sequence ChipUnit::DisableAfterClip() {
    const auto isEnding = [this] { // True while a clip plays that ends by itself.
        const auto clips = anim_->Clips();
        // Looping clips are left out, since waiting for them would never end.
        return std::ranges::any_of(clips,
                                   [&](const auto& clip) { return anim_->IsPlaying(clip->name) && !clip->Loops(); });
    };
    while (isEnding()) co_await NextFrame();
    anim_->SetEnabled(false);
}
