#include "engine/device/Audio.h"
#include "engine/base/Log.h"
#include "engine/device/Mixer.h"
#include "engine/scene/Frame.h"
#include <SDL.h>

namespace {
struct {
    std::unique_ptr<Mixer> mixer; // Null if nothing shall sound.
    bool needsDevice = false;
    SDL_AudioDeviceID device = 0;
    int lastId = 0;
    float gain = 0;
    double nextTry = 0; // To open a device that was missing or lost; 0 while there is none to replace.
} audio;

void Send(SoundOrder order) {
    if (audio.mixer) audio.mixer->Order(std::move(order));
}

void Play(void* mixer, uint8_t* stream, int size) {
    static_cast<Mixer*>(mixer)->Mix(reinterpret_cast<float*>(stream), size / int(2 * sizeof(float)));
}

// SDL converts to what the device takes.
SDL_AudioDeviceID OpenDevice(Mixer* mixer) {
    SDL_AudioSpec wanted{};
    wanted.freq = Mixer::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024; // 21 ms.
    wanted.callback = &Play;
    wanted.userdata = mixer;
    return SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
}

void DropSoundsOfOneFrame() {
    constexpr int count = Mixer::Rate / 60;
    float pairs[2 * count];
    audio.mixer->Mix(pairs, count);
}
}

void Audio::Start(Output output) {
    Stop();
    if (output == Output::None) return;
    audio.mixer = std::make_unique<Mixer>();
    audio.mixer->SetGain(audio.gain);
    if (output == Output::Caller) return;
    audio.needsDevice = true;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) audio.device = OpenDevice(audio.mixer.get());
    if (!audio.device)
        Log::Warning("expected a sound device, found none: {}; the game is silent until there is one", SDL_GetError());
    SetPaused(false);
}

void Audio::Stop() {
    if (audio.device) SDL_CloseAudioDevice(std::exchange(audio.device, 0));
    audio.mixer.reset();
    audio.needsDevice = false;
    audio.nextTry = 0;
}

void Audio::SetPaused(bool isPaused) {
    if (audio.device) SDL_PauseAudioDevice(audio.device, isPaused);
}

// SDL goes on with a lost device: it takes all sounds and drops them, so that the next one finds them about where they
// would be. Before the first device, this does the same.
void Audio::LookForDevice() {
    constexpr double pause = 2;
    if (!audio.needsDevice) return;
    if (!audio.device) {
        DropSoundsOfOneFrame();
        if (SDL_GetNumAudioDevices(0) < 1) return; // The system's library complains about each try.
    } else if (SDL_GetAudioDeviceStatus(audio.device) != SDL_AUDIO_STOPPED)
        return;
    if (Time::RealNow() < audio.nextTry) return;
    if (audio.device && !audio.nextTry)
        Log::Warning("the sound device is gone; the game is silent until there is another");
    audio.nextTry = Time::RealNow() + pause;
    const SDL_AudioDeviceID found = OpenDevice(audio.mixer.get());
    if (!found) return;
    Log::Info("there is a sound device now");
    if (audio.device) SDL_CloseAudioDevice(audio.device);
    audio.device = found;
    audio.nextTry = 0;
    SetPaused(false);
}

void Audio::SetListening(bool isListening) {
    audio.gain = isListening ? 1 : 0;
    if (audio.mixer) audio.mixer->SetGain(audio.gain);
}

void Audio::Mix(std::span<float> pairs) {
    if (audio.mixer) audio.mixer->Mix(pairs.data(), int(pairs.size() / 2));
}

Voice::Voice(const AudioClip& clip, float time, const SoundState& state)
    : id_(++audio.lastId),
      state_(state),
      length_(clip.Length()),
      loopStart_(clip.LoopStart()),
      time_(time),
      since_(Time::RealNow()) {
    if (audio.mixer) Send({id_, state_, false, clip.open_(), std::llround(time_ * Mixer::Rate), clip.loopStart_});
}

Voice& Voice::operator=(Voice&& other) noexcept {
    if (this == &other) return *this;
    Stop();
    id_ = std::exchange(other.id_, 0);
    state_ = other.state_;
    length_ = other.length_, loopStart_ = other.loopStart_;
    time_ = other.time_, since_ = other.since_;
    return *this;
}

void Voice::Set(const SoundState& state) {
    if (IsOver() || state == state_) return;
    time_ = Time(), since_ = Time::RealNow();
    state_ = state;
    Send({id_, state_});
}

void Voice::Stop() {
    // Sounds that ended by themselves may still be heard for a moment, since devices are a little late.
    if (!IsOver()) Send({id_, state_, true});
    id_ = 0;
}

bool Voice::IsOver() const {
    return !id_ || (!state_.isLooping && Time() >= length_ - Time::Tolerance);
}

float Voice::Time() const {
    const double time = time_ + (state_.isPaused ? 0 : Time::RealNow() - since_);
    const double round = length_ - loopStart_;
    if (time < length_ || !state_.isLooping || round <= 0) return float(std::min(time, length_));
    return float(loopStart_ + std::fmod(time - length_, round));
}
