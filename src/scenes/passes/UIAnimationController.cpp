/*
 * Plays a widget's clips by their index in arrayAnimationData and turns clip events into
 * callbacks. InitClips registers the clips once and gives each its key events and, unless it
 * loops, an end event; the player calls these back by method name. Play records the clip's name in
 * currentClip_, which the pause, time and speed methods use to find the state they change.
 */
#include "scenes/passes/UIAnimationController.h"
#include "engine/animation/Clip.h"

DESCRIBED(UIAnimationController)

namespace {
constexpr char KeySeparator = '/'; // Separates the clip's name from the key.
}

void UIAnimationController::InitClips() {
    // The flag is exchanged last, so a call made before the player or the clips are there does not
    // count as the one setup.
    if (!clipPlayer || arrayAnimationData.empty() || std::exchange(areClipsReady_, true)) return;
    clipPlayer->playAutomatically = false;
    clipPlayer->clip = nullptr;
    for (const AnimationData& data : arrayAnimationData)
        if (data.clip) AddClip(data);
}

// The clip's own events are cleared, since other widgets may share the clip.
void UIAnimationController::AddClip(const AnimationData& data) {
    const std::string& name = data.clip->Name;
    clipPlayer->AddClip(data.clip, name);
    auto& events = clipPlayer->Find(name)->events;
    events.clear();
    // The text carries both names: key "Hit" at tick 0.5 of clip "Open" becomes an event at 0.5
    // seconds with "Open/Hit".
    for (const AnimationCustomKey& key : data.arrayAnimationCustomKey)
        events.push_back({key.tick, "OnAnimationCustomTrigger", name + KeySeparator + key.key});
    if (!data.clip->Loops) events.push_back({data.clip->Length, "OnAnimationComplete", name});
}

ClipState* UIAnimationController::StateOf(int index) const {
    if (!clipPlayer || index < 0 || index >= int(arrayAnimationData.size())) return nullptr;
    const auto& clip = arrayAnimationData[index].clip;
    return clip ? clipPlayer->Find(clip->Name) : nullptr;
}

void UIAnimationController::Play(int index, const Action& onComplete) {
    InitClips();
    const ClipState* state = StateOf(index);
    if (!state) return onComplete();
    currentClip_ = state->name;
    onComplete_ = onComplete;
    clipPlayer->Rewind();
    clipPlayer->Play(currentClip_);
}

void UIAnimationController::OnAnimationComplete(std::string_view) {
    // The stored callback is taken out before it runs, so one that calls Play does not lose the
    // new callback stored there.
    std::exchange(onComplete_, {})();
    currentClip_.clear();
}

void UIAnimationController::OnAnimationCustomTrigger(std::string_view clipAndKey) {
    // Splits at the first separator, so "Open/Hit" passes on "Hit". Text without a separator is
    // ignored.
    const size_t separator = clipAndKey.find(KeySeparator);
    if (separator == std::string_view::npos) return;
    const CallArgument argument{.text = clipAndKey.substr(separator + 1)};
    triggerCallback(&argument);
}

void UIAnimationController::Finish() {
    ClipState* state = PlayingState();
    if (!state) return;
    // The order matters: Sample puts the pose for the new time on the object, and must do so
    // before Stop ends the clip.
    state->time = state->Length();
    clipPlayer->Sample();
    clipPlayer->Stop();
    currentClip_.clear();
}

void UIAnimationController::ResetClips() {
    InitClips();
    Finish();
    // Clips are posed in array order, so where two move the same property, the later one decides.
    for (int i = 0; i < int(arrayAnimationData.size()); ++i) {
        const ClipState* state = StateOf(i);
        if (!state) continue;
        clipPlayer->Play(state->name);
        clipPlayer->Sample(); // A hidden object gets its pose too.
        clipPlayer->Stop();
    }
}

// ---- The current clip ----

ClipState* UIAnimationController::CurrentState() const {
    return clipPlayer && !currentClip_.empty() ? clipPlayer->Find(currentClip_) : nullptr;
}
ClipState* UIAnimationController::PlayingState() const {
    ClipState* state = CurrentState();
    return state && clipPlayer->IsPlaying(state->name) ? state : nullptr;
}

void UIAnimationController::Pause() {
    // Only the state is switched off. currentClip_ keeps its name, so Resume finds the same clip
    // and its time can still be read.
    if (ClipState* state = CurrentState()) state->enabled = false;
}
void UIAnimationController::Resume() {
    if (ClipState* state = CurrentState()) state->enabled = true;
}

void UIAnimationController::SetTime(float seconds) {
    ClipState* state = PlayingState();
    if (!state) return;
    state->time = seconds;
    clipPlayer->Sample();
}

void UIAnimationController::SetSpeed(float speed) {
    ClipState* state = PlayingState();
    if (!state) return;
    state->speed = speed;
    clipPlayer->Sample();
}

bool UIAnimationController::IsPlaying() const {
    // Without a current clip the player itself is asked, which covers a clip that a completion
    // callback has started.
    return CurrentState() ? bool(PlayingState()) : clipPlayer && clipPlayer->IsPlaying();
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
    // A bad index, a missing clip and an unknown key all give 0, the same as a key at the clip's
    // start.
    if (index < 0 || index >= int(arrayAnimationData.size()) || !arrayAnimationData[index].clip) return 0;
    for (const AnimationCustomKey& entry : arrayAnimationData[index].arrayAnimationCustomKey)
        if (entry.key == key) return entry.tick;
    return 0;
}
