#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Clip.h"
#include "engine/base/Text.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"

DESCRIBED(ClipPlayer)

namespace {
constexpr float Tolerance = float(Time::Tolerance);

// Writes one described field of a component: a number, a flag, an enumeration or a text.
void WriteField(SceneObject& object, const AnimationClip::Track& track, float time) {
    const auto [className, fieldName] = Text::Cut(track.property, ".");
    const TypeInfo* type = Reflection::Find(className);
    Component* component = type ? object.GetComponent(*type) : nullptr;
    const FieldInfo* field = component ? component->GetType().FindField(fieldName) : nullptr;
    if (!field) return;
    void* value = field->In(component);
    const std::string* text = track.texts.At(time);
    const float number = track.numbers.At(time)[0];
    switch (field->value->kind) {
    case ValueKind::Text:
        if (text) *static_cast<std::string*>(value) = *text;
        break;
    case ValueKind::Float: *static_cast<float*>(value) = number; break;
    case ValueKind::Bool: *static_cast<bool*>(value) = number >= 0.5f; break;
    case ValueKind::Int32:
    case ValueKind::Enum: *static_cast<int*>(value) = Maths::Floor(number + Tolerance); break;
    default: break;
    }
}

void Apply(SceneObject& object, const AnimationClip::Track& track, float time) {
    const ClipProperty* property = track.known;
    if (!property)
        WriteField(object, track, time);
    else if (property->numbers > 0)
        property->write(object, track.numbers.At(time));
    else if (const std::string* text = track.texts.At(time))
        property->writeText(object, *text);
}

std::vector<Ref<ClipPlayer>>& Running() {
    static std::vector<Ref<ClipPlayer>> players;
    return players;
}
}

struct ClipAccess {
    static void Start(ClipPlayer& player, const std::shared_ptr<ClipState>& state) {
        if (player.current_) player.current_->enabled = false;
        player.current_ = state;
        player.startFrame_ = Time::FrameNumber();
        player.raisedUpTo_ = -1;
        ++player.plays_;
        state->enabled = true;
        const Ref<ClipPlayer> ref = &player;
        if (std::ranges::find(Running(), ref) == Running().end()) Running().push_back(ref);
    }

    static void AdvanceAll() {
        for (size_t i = 0; i < Running().size(); ++i) // More may start meanwhile.
            if (ClipPlayer* player = Running()[i]) Advance(*player);
        std::erase_if(Running(), [](const auto& player) { return !player || !player->current_; });
    }

private:
    static void Advance(ClipPlayer& player) {
        ClipState* state = player.current_.get();
        if (!state || !state->enabled || !player.IsActiveAndEnabled() || player.startFrame_ == Time::FrameNumber())
            return;
        const auto withEvents = state->events.empty() ? nullptr : player.current_;
        const float length = state->Length();
        const float from = std::min(player.raisedUpTo_, state->time);
        state->time += Time::Delta() * state->speed;
        const bool isOver = state->time >= length - Tolerance;
        const bool startsAgain = isOver && state->Loops();
        if (startsAgain)
            state->time = length > Tolerance ? std::max(0.0f, state->time - length) : 0;
        else if (isOver)
            state->time = length;
        const float reached = player.raisedUpTo_ = state->time;

        const int play = player.plays_;
        const Ref<ClipPlayer> self = &player;
        // Its events may start another clip. A pose without length was shown at the start.
        if (length > 0) player.Sample();
        if (!RaiseEvents(self, withEvents, play, from, isOver ? length : reached)) return;
        if (startsAgain)
            RaiseEvents(self, withEvents, play, -1, reached);
        else if (isOver)
            self->Stop();
    }

    // Those after `from` up to `to`. False: a handler started or stopped a clip, and this one does not count any more.
    static bool RaiseEvents(const Ref<ClipPlayer>& player, const std::shared_ptr<ClipState>& withEvents, int play,
                            float from, float to) {
        if (!player || !withEvents) return player && player->plays_ == play;
        const auto events = withEvents->events;
        for (const ClipEvent& event : events) {
            if (event.time <= from + Tolerance || event.time > to + Tolerance) continue;
            const auto components = player->GetObject()->Components();
            const std::vector<Ref<Component>> receivers(components.begin(), components.end());
            for (const Ref<Component>& receiver : receivers)
                if (const MethodInfo* method = receiver ? receiver->GetType().FindMethod(event.function) : nullptr)
                    Guarded(receiver, event.function, [&] { method->Call(receiver, {.text = event.text}); });
            if (!player || player->plays_ != play) return false;
        }
        return player && player->plays_ == play;
    }
};

static const bool advances = (Frame::AddStep(FramePhase::Animation, &ClipAccess::AdvanceAll), true);

float ClipState::Length() const {
    return clip ? clip->Length : 0;
}
bool ClipState::Loops() const {
    return clip && clip->Loops;
}
float ClipState::NormalizedTime() const {
    return Length() > 0 ? time / Length() : 0;
}
void ClipState::SetNormalizedTime(float share) {
    time = share * Length();
}

// The clips of the template become states on first use, since code may ask before the object is first active.
std::vector<std::shared_ptr<ClipState>>& ClipPlayer::States() const {
    if (std::exchange(statesMade_, true)) return states_;
    auto* self = const_cast<ClipPlayer*>(this);
    for (const AssetRef<AnimationClip>& entry : clips)
        if (entry) self->AddClip(entry, entry->Name);
    if (clip && !Find(clip->Name)) self->AddClip(clip, clip->Name);
    return states_;
}

std::shared_ptr<ClipState> ClipPlayer::FindState(std::string_view name) const {
    for (const auto& state : States())
        if (state->name == name) return state;
    return nullptr;
}

void ClipPlayer::AddClip(AssetRef<AnimationClip> added, std::string name) {
    RemoveClip(name);
    auto state = std::make_shared<ClipState>();
    state->name = std::move(name);
    if (added) state->events = added->Events;
    state->clip = std::move(added);
    States().push_back(std::move(state));
}

void ClipPlayer::RemoveClip(std::string_view name) {
    const auto state = FindState(name);
    if (!state) return;
    if (current_ == state) Stop();
    if (last_ == state) last_ = nullptr;
    std::erase(States(), state);
}

bool ClipPlayer::Play(std::string_view name) {
    const auto state = FindState(name);
    if (!state) return false;
    ClipAccess::Start(*this, state);
    state->speed = 1;
    state->time = 0;
    if (GetObject()->IsActive()) Sample();
    return true;
}

bool ClipPlayer::Play() {
    return clip && Play(clip->Name);
}

void ClipPlayer::SetAnimationSpeed(float speed) {
    for (const auto& state : States()) state->speed = speed;
}

void ClipPlayer::Stop() {
    if (!current_) return;
    current_->enabled = false;
    last_ = std::exchange(current_, nullptr);
    ++plays_;
}

void ClipPlayer::Rewind() {
    for (const auto& state : States()) state->time = 0;
}

void ClipPlayer::Sample() {
    const auto& state = current_ ? current_ : last_;
    if (!state || !state->clip) return;
    const AnimationClip* shown = state->clip.Get();
    const float time = Time::LoopsAreStill && state->Loops() && state->time > 0 ? state->Length() / 2 : state->time;
    if (posed_.Get() != shown) {
        posed_ = state->clip;
        objects_.assign(shown->Tracks.size(), nullptr);
    }
    // Objects that appear or vanish may start another clip.
    for (size_t i = 0; i < objects_.size() && posed_.Get() == shown; ++i) {
        const AnimationClip::Track& track = shown->Tracks[i];
        if (!objects_[i]) objects_[i] = track.object.empty() ? GetObject() : GetObject()->FindChild(track.object);
        if (SceneObject* object = objects_[i]) Apply(*object, track, time);
    }
}

bool ClipPlayer::IsPlaying() const {
    return current_ && current_->enabled;
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    return IsPlaying() && current_->name == name;
}

void ClipPlayer::OnShown() {
    if (current_) { // Started while hidden, or only switched off for a while.
        startFrame_ = Time::FrameNumber();
        Sample();
    } else if (playAutomatically)
        Play();
}

void ClipPlayer::OnHidden() {
    if (!GetObject()->IsActive()) Stop();
}
