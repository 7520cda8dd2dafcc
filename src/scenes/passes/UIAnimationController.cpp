#include "scenes/passes/UIAnimationController.h"
#include "engine/animation/Clip.h"

DESCRIBED(UIAnimationController)

namespace {
constexpr char KeySeparator = '/'; // between the clip's name and the key
}

void UIAnimationController::InitClips() {
    if (!_animation || _arrayAnimationData.empty() || std::exchange(areClipsReady_, true)) return;
    _animation->playAutomatically = false;
    _animation->clip = nullptr;
    for (const AnimationData& data : _arrayAnimationData)
        if (data.Clip) AddClip(data);
}

// The clip's own events go: the same clip may serve others.
void UIAnimationController::AddClip(const AnimationData& data) {
    const std::string& name = data.Clip->Name;
    _animation->AddClip(data.Clip, name);
    auto& events = _animation->Find(name)->events;
    events.clear();
    for (const AnimationCustomKey& key : data.ArrayAnimationCustomKey)
        events.push_back({key.Tick, "OnAnimationCustomTrigger", name + KeySeparator + key.Key});
    if (!data.Clip->Loops) events.push_back({data.Clip->Length, "OnAnimationComplete", name});
}

ClipState* UIAnimationController::StateOf(int index) const {
    if (!_animation || index < 0 || index >= int(_arrayAnimationData.size())) return nullptr;
    const auto& clip = _arrayAnimationData[index].Clip;
    return clip ? _animation->Find(clip->Name) : nullptr;
}

void UIAnimationController::Play(int index, const Action& onComplete) {
    InitClips();
    const ClipState* state = StateOf(index);
    if (!state) return onComplete();
    currentClip_ = state->name;
    onComplete_ = onComplete;
    _animation->Rewind();
    _animation->Play(currentClip_);
}

void UIAnimationController::OnAnimationComplete(std::string_view) {
    std::exchange(onComplete_, {})();
    currentClip_.clear();
}

void UIAnimationController::OnAnimationCustomTrigger(std::string_view clipAndKey) {
    const size_t separator = clipAndKey.find(KeySeparator);
    if (separator == std::string_view::npos) return;
    const CallArgument argument{.text = clipAndKey.substr(separator + 1)};
    _triggerCallback(&argument);
}

void UIAnimationController::Finish() {
    ClipState* state = PlayingState();
    if (!state) return;
    state->time = state->Length();
    _animation->Sample();
    _animation->Stop();
    currentClip_.clear();
}

void UIAnimationController::ResetClips() {
    InitClips();
    Finish();
    for (int i = 0; i < int(_arrayAnimationData.size()); ++i) {
        const ClipState* state = StateOf(i);
        if (!state) continue;
        _animation->Play(state->name);
        _animation->Sample(); // also of a hidden object
        _animation->Stop();
    }
}

// ---- The current clip ----

ClipState* UIAnimationController::CurrentState() const {
    return _animation && !currentClip_.empty() ? _animation->Find(currentClip_) : nullptr;
}
ClipState* UIAnimationController::PlayingState() const {
    ClipState* state = CurrentState();
    return state && _animation->IsPlaying(state->name) ? state : nullptr;
}

void UIAnimationController::Pause() {
    if (ClipState* state = CurrentState()) state->enabled = false;
}
void UIAnimationController::Resume() {
    if (ClipState* state = CurrentState()) state->enabled = true;
}

void UIAnimationController::SetTime(float seconds) {
    ClipState* state = PlayingState();
    if (!state) return;
    state->time = seconds;
    _animation->Sample();
}

void UIAnimationController::SetSpeed(float speed) {
    ClipState* state = PlayingState();
    if (!state) return;
    state->speed = speed;
    _animation->Sample();
}

bool UIAnimationController::IsPlaying() const {
    return CurrentState() ? bool(PlayingState()) : _animation && _animation->IsPlaying();
}
bool UIAnimationController::IsPaused() const {
    const ClipState* state = CurrentState();
    return state && !state->enabled;
}
float UIAnimationController::GetCurrentTime() const {
    const ClipState* state = CurrentState();
    return state ? state->time : -1;
}

float UIAnimationController::GetKeyTick(int index, std::string_view key) const {
    if (index < 0 || index >= int(_arrayAnimationData.size()) || !_arrayAnimationData[index].Clip) return 0;
    for (const AnimationCustomKey& entry : _arrayAnimationData[index].ArrayAnimationCustomKey)
        if (entry.Key == key) return entry.Tick;
    return 0;
}
