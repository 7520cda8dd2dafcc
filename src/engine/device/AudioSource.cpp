/*
 * Keeps one voice for the source's own clip and a list of voices that overlap it, and stops them
 * all when the source is hidden. Volume, mute, loop and pause are stored first; then ApplyState
 * passes them to the voices. Listeners only count themselves, and the output is heard while the
 * count is above 0.
 */
#include "engine/device/AudioSource.h"

DESCRIBED(AudioSource)
DESCRIBED(AudioListener)

void AudioSource::SetClip(AssetRef<AudioClip> clip) {
    own_.Stop();
    start_ = 0;
    clip_ = std::move(clip);
}

void AudioSource::Play() {
    if (!clip_ || !IsActiveAndEnabled()) return;
    isPaused_ = false;
    own_ = Voice(*clip_, std::exchange(start_, 0.0f), State(loop_));
    // own_ has this state already; the call wakes PlayOnce voices that Pause had halted.
    ApplyState();
}

void AudioSource::PlayOnce(const AssetRef<AudioClip>& clip) {
    if (!clip || !IsActiveAndEnabled()) return;
    std::erase_if(once_, [](const Voice& voice) { return voice.IsOver(); });
    once_.emplace_back(*clip, 0.0f, State(false));
}

void AudioSource::Stop() {
    own_.Stop();
    once_.clear();
    isPaused_ = false, start_ = 0;
}

void AudioSource::Pause() {
    isPaused_ = true;
    ApplyState();
}

void AudioSource::Resume() {
    isPaused_ = false;
    ApplyState();
}

bool AudioSource::IsPlaying() const {
    const auto sounds = [](const Voice& voice) { return !voice.IsOver(); };
    return !isPaused_ && (sounds(own_) || std::ranges::any_of(once_, sounds));
}

float AudioSource::Time() const {
    return own_.IsOver() ? start_ : own_.Time();
}

void AudioSource::SetTime(float seconds) {
    start_ = std::max(0.0f, seconds);
    // A Voice can't jump, so a new one starts at that place. A voice that isn't over was made from
    // clip_, so clip_ is set here.
    if (!own_.IsOver()) own_ = Voice(*clip_, std::exchange(start_, 0.0f), State(loop_));
}

void AudioSource::SetVolume(float volume) {
    volume_ = Maths::Clamp01(volume);
    ApplyState();
}

void AudioSource::SetMuted(bool mute) {
    mute_ = mute;
    ApplyState();
}

void AudioSource::SetLooping(bool loop) {
    loop_ = loop;
    ApplyState();
}

void AudioSource::ApplyState() {
    own_.Set(State(loop_));
    for (Voice& voice : once_) voice.Set(State(false));
}

void AudioSource::OnShown() {
    if (playOnCreation) Play();
}

void AudioSource::OnHidden() {
    Stop();
}

namespace {
int listeners = 0;
}

void AudioListener::OnShown() {
    Audio::SetListening(++listeners > 0);
}

void AudioListener::OnHidden() {
    Audio::SetListening(--listeners > 0);
}
