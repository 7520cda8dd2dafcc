/*
 * Plays one of two clips as a sequence and calls back after the clip's length. A new Play stops
 * the running sequence first, and WaitUntilDone checks play_ once a frame.
 */
#include "ui/UICurtainAnimation.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"

DESCRIBED(UICurtainAnimation)

namespace {
constexpr std::string_view Sound = "page";
}

void UICurtainAnimation::Play(CurtainKind kind, const Action& onDone) {
    StopSequence(play_);
    StartSequence(play_, PlayRoutine(kind, onDone));
}

// onDone is a copy, because it is used after the wait, when the caller's own may be gone.
Sequence UICurtainAnimation::PlayRoutine(CurtainKind kind, Action onDone) {
    const std::string_view clip = kind == CurtainKind::Open ? "Open" : "Close";
    clipPlayer->Rewind();
    clipPlayer->Sample();
    if (kind == CurtainKind::Open) SoundManager::PlaySound(Sound);
    clipPlayer->Play(clip);
    const ClipState* state = clipPlayer->Find(clip);
    co_await Seconds(state ? state->Length() : 0);
    onDone();
}

Sequence UICurtainAnimation::WaitUntilDone() {
    while (IsPlaying()) co_await NextFrame();
}
