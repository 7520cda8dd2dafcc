/*
 * Plays the clips of boxes and stamps with their sounds, and starts and stops particles. A clip
 * runs in a sequence that waits for its length and then calls onDone. Each new Play of a box or
 * stamp first stops the sequences of its component, so an interrupted clip does not go on to
 * report. The state is set before the clip starts, so the queries are right from the first moment.
 */
#include "ui/UIAnimations.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/widgets/Pictures.h"
#include "ui/Names.h"

DESCRIBED(UIBoxOpenAnimation)
DESCRIBED(UIEventBoxAnimation)
DESCRIBED(UIStampAnimation)
DESCRIBED(UIParticlePlayer)

namespace {
float LengthOf(const ClipPlayer& player, std::string_view clip) {
    const ClipState* state = player.Find(clip);
    // A missing clip counts as 0 seconds, so the wait is brief and onDone still comes.
    return state ? state->Length() : 0;
}
void Hide(const std::vector<Ref<SceneObject>>& objects) {
    for (const auto& object : objects)
        if (object) object->SetActive(false);
}
}

// ---- Boxes ----

void UIBoxOpenAnimation::SetBoxSprites(std::string_view icon) {
    constexpr std::string_view shut = "_Closed";
    // Accepts the name with or without the suffix: "Gold_Closed" has 11 characters, less 7 leaves
    // "Gold", and plain "Gold" stays. Both give Grand/Gold_Open and Grand/Gold_Closed.
    const auto name = icon.substr(0, icon.size() - (icon.ends_with(shut) ? shut.size() : 0));
    spriteOpen->SetSpriteName(fmt::format("Grand/{}_Open", name));
    spriteClose->SetSpriteName(fmt::format("Grand/{}{}", name, shut));
    spriteOpen->GetObject()->SetActive(false);
    spriteClose->GetObject()->SetActive(false);
    Hide(objElement);
}

void UIBoxOpenAnimation::OnShake() {
    SoundManager::PlaySound(BoxSound::Shake);
}

BoxAnimState UIBoxOpenAnimation::IdleAfter(BoxAnimState state) {
    // Idle states and Max come back unchanged, which tells PlayClip that nothing follows.
    if (state == BoxAnimState::Open) return BoxAnimState::OpenIdle;
    return state == BoxAnimState::Close ? BoxAnimState::CloseIdle : state;
}

void UIBoxOpenAnimation::Play(BoxAnimState state, const Action& onDone) {
    StopAllSequences();
    // Counted before the test for a hidden box, so PlayClip notices even a Play that starts no
    // clip.
    ++plays_;
    if (!GetObject()->IsActive()) {
        state_ = IdleAfter(state);
        return onDone();
    }
    if (state == BoxAnimState::Close) SoundManager::PlaySound(BoxSound::Lid);
    StartSequence(PlayClip(state, onDone));
}

Sequence UIBoxOpenAnimation::PlayClip(BoxAnimState state, Action onDone) {
    // In the order of BoxAnimState, which is the index here. Max has no clip and must not be
    // passed.
    constexpr std::string_view clips[] = {"Open", "OpenIdle", "Close", "CloseIdle"};
    state_ = state;
    const std::string_view clip = clips[int(state)];
    aniBox->Play(clip);
    co_await Seconds(LengthOf(*aniBox, clip));
    // Taken just before onDone. If it is 3 and onDone calls Play, plays_ becomes 4 and the idle
    // below does not replace the new clip.
    const int plays = plays_;
    onDone();
    if (plays == plays_ && IdleAfter(state) != state) Play(IdleAfter(state));
}

void UIEventBoxAnimation::SetBoxType(EventBoxType type) {
    type_ = type;
    // Hides every kind; the chosen one appears only with Play and the state Idle.
    ShowBox(EventBoxType::Max);
    Hide(objElement);
}

void UIEventBoxAnimation::SetCustomBox(std::string_view atlas, std::string_view sprite) {
    SetBoxType(EventBoxType::Custom);
    const size_t place = size_t(EventBoxType::Custom);
    if (place < spriteBox.size() && spriteBox[place])
        spriteBox[place]->SetSpriteName(fmt::format("{}/{}", atlas, sprite));
}

void UIEventBoxAnimation::ShowBox(EventBoxType shown) {
    // The index is the type, so spriteBox must keep the order of EventBoxType. Three sprites have
    // the indices 0 to 2, so Max, which is 3, hides them all.
    for (size_t type = 0; type < spriteBox.size(); ++type)
        if (spriteBox[type]) spriteBox[type]->GetObject()->SetActive(EventBoxType(type) == shown);
}

void UIEventBoxAnimation::Play(EventBoxState state, const Action& onDone) {
    StopAllSequences();
    state_ = state;
    ShowBox(state == EventBoxState::Idle ? type_ : EventBoxType::Max);
    if (state == EventBoxState::Idle) return void(StartSequence(PlayIdle(onDone)));
    // Opening has no clip to wait for: the box is gone and onDone is called before Play returns.
    aniBox->Stop();
    Hide(objElement);
    SoundManager::PlaySound(BoxSound::Lid);
    onDone();
}

void UIEventBoxAnimation::OnShake() {
    SoundManager::PlaySound(BoxSound::Shake);
}

Sequence UIEventBoxAnimation::PlayIdle(Action onDone) {
    constexpr std::string_view clip = "Idle";
    aniBox->Play(clip);
    co_await Seconds(LengthOf(*aniBox, clip));
    onDone();
}

// ---- Stamps ----

namespace {
constexpr std::string_view StampClip = "Stamp";
}

void UIStampAnimation::Play(const Action& onDone) {
    StopAllSequences();
    if (!GetObject()->IsActive()) return onDone(); // A hidden stamp counts as finished.
    // Set before the sequence starts, so that OnShown leaves a running stamp alone.
    isPlaying_ = true;
    StartSequence(PlayStamp(onDone));
}

Sequence UIStampAnimation::PlayStamp(Action onDone) {
    constexpr float hit = 0.4f; // Seconds until the stamp meets the paper.
    clipPlayer->Play(StampClip);
    co_await Seconds(hit);
    SoundManager::PlaySound(StampSound::Hit);
    // The rest of the clip: 1 second leaves 0.6, while a clip of 0.3 seconds would give -0.1 and
    // is held at 0.
    co_await Seconds(std::max(LengthOf(*clipPlayer, StampClip) - hit, 0.0f));
    // Cleared before onDone, so that the callback already finds the stamp finished.
    isPlaying_ = false;
    onDone();
}

void UIStampAnimation::OnShown() {
    if (isPlaying_) return;
    // The clip is started, moved to its end and sampled, which gives the finished look without the
    // motion or the sound.
    clipPlayer->Play(StampClip);
    if (ClipState* stamp = clipPlayer->Find(StampClip)) stamp->SetNormalizedTime(1);
    clipPlayer->Sample();
}

void UIStampAnimation::OnHidden() {
    // A stamp hidden in the middle of its clip thus appears finished when it is shown again.
    isPlaying_ = false;
}

// ---- Particles ----

void UIParticlePlayer::Play() {
    // Looked up on each call, so particles added below it later are included.
    for (ParticleSystem* particles : GetObject()->GetAllBelow<ParticleSystem>(true)) particles->Play();
}

void UIParticlePlayer::Stop() {
    for (ParticleSystem* particles : GetObject()->GetAllBelow<ParticleSystem>(true)) particles->StopEmitting();
}

void UIParticlePlayer::OnShown() {
    if (isAutoPlay) Play();
}
