/*
 * Adds up the playing sounds into one stream of stereo pairs, 256 at a time. Order and SetGain
 * only leave a message, which MixBlock picks up when Mix runs out of pairs. A block is mixed into
 * next_ and heard one block later as block_, so Limit knows a peak before it is played.
 */
#include "engine/device/Mixer.h"
#include <algorithm>
#include <cmath>

namespace {
constexpr float Ceiling = 0.97f;
constexpr float LimitRecovery = 0.02f; // A block: a quarter of a second from silence to full.

float LimitFor(std::span<const float> samples) {
    float peak = 0;
    for (const float sample : samples) peak = std::max(peak, std::abs(sample));
    return peak > Ceiling ? Ceiling / peak : 1;
}
}

void Mixer::Order(SoundOrder order) {
    const std::lock_guard lock(mutex_);
    orders_.push_back(std::move(order));
}

void Mixer::SetGain(float gain) {
    wantedGain_ = gain;
}

void Mixer::Mix(float* pairs, int count) {
    while (count > 0) {
        if (used_ == Block) MixBlock(), used_ = 0;
        // With 200 of 256 pairs used, a call for 300 copies 56, mixes a block and copies the other
        // 244.
        const int now = std::min(count, Block - used_);
        std::copy_n(block_.data() + 2 * used_, 2 * now, pairs);
        used_ += now, count -= now, pairs += 2 * now;
    }
}

// Locks only for the swap, so that no caller of Order waits while sounds are started. An order
// without a reader changes a sound that is already here; if that has ended, nothing matches.
void Mixer::TakeOrders() {
    std::vector<SoundOrder> orders;
    {
        const std::lock_guard lock(mutex_);
        orders.swap(orders_);
    }
    for (SoundOrder& order : orders) {
        if (order.reader) {
            sounds_.push_back({std::move(order)});
            sounds_.back().Start();
            continue;
        }
        for (Sound& sound : sounds_) {
            if (sound.order.id == order.id) sound.order.state = order.state, sound.order.isStopped = order.isStopped;
        }
    }
}

void Mixer::MixBlock() {
    TakeOrders();
    block_ = next_;
    next_.fill(0);
    std::erase_if(sounds_, [this](Sound& sound) { return !sound.AddTo(next_); });

    const float step = (wantedGain_ - gain_) / Block;
    for (int i = 0; i < Block; ++i) {
        gain_ += step;
        next_[2 * i] *= gain_, next_[2 * i + 1] *= gain_;
    }
    Limit();
}

// The loudness falls to what the next block needs before that one is heard, and recovers slowly.
void Mixer::Limit() {
    // A peak of 1.94 in next_ needs 0.97 / 1.94 = 0.5, and the limit reaches that by the end of
    // block_. The peak of block_ counts too, or the recovery could lift it above the ceiling.
    const float target = std::min({LimitFor(block_), LimitFor(next_), limit_ + LimitRecovery});
    const float step = (target - limit_) / Block;
    for (int i = 0; i < Block; ++i) {
        limit_ += step;
        block_[2 * i] *= limit_, block_[2 * i + 1] *= limit_;
    }
    limit_ = target;
}

void Mixer::Sound::Start() {
    if (order.start > 0)
        Seek(order.start); // A start in the middle of a tone is faded in, or it would click.
    else if (!order.state.isPaused)
        gain = order.state.gain;
}

void Mixer::Sound::Seek(int64_t pair) {
    order.reader->Seek(pair);
    position = pair;
}

int Mixer::Sound::Read(float* pairs, int count) {
    int read = 0;
    while (true) {
        const int now = order.reader->Read(pairs + 2 * read, count - read);
        read += now, position += now;
        if (read == count) return read;
        // An empty loop would never end.
        hasEnded = !order.state.isLooping || position <= order.loopStart;
        if (hasEnded) return read;
        Seek(order.loopStart);
    }
}

bool Mixer::Sound::AddTo(Samples& mix) {
    const bool isFadingOut = order.state.isPaused || order.isStopped;
    // A paused sound that has faded out is not read, so it keeps its position; a stopped one is
    // removed.
    if (isFadingOut && gain == 0) return !order.isStopped;

    Samples own;
    const int count = Read(own.data(), Block);
    const float target = isFadingOut ? 0 : order.state.gain;
    const float step = (target - gain) / Block;
    for (int i = 0; i < count; ++i) {
        gain += step;
        mix[2 * i] += own[2 * i] * gain, mix[2 * i + 1] += own[2 * i + 1] * gain;
    }
    gain = target;
    return !hasEnded;
}
