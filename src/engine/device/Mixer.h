// Mixes sounds into one. It runs on the sound device's thread, owns all sounds that play there, and gets its commands
// as messages.
#pragma once
#include "engine/device/Audio.h"
#include <array>
#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

// Hands out a sound's samples one after the other: pairs of left and right, 48,000 a second.
class SampleReader {
public:
    virtual ~SampleReader() = default;
    virtual int Read(float* pairs, int count) = 0; // Fewer than asked for: that was the end.
    virtual void Seek(int64_t pair) = 0;
};

// How a sound continues. The first command for an id contains the sound.
struct SoundOrder {
    int id = 0;
    SoundState state = {};
    bool isStopped = false;
    std::unique_ptr<SampleReader> reader = {};
    int64_t start = 0, loopStart = 0; // Pairs.
};

class Mixer {
public:
    static constexpr int Rate = 48000;

    void Order(SoundOrder order);      // Safe on any thread.
    void SetGain(float gain);          // Scales everything; safe on any thread.
    void Mix(float* pairs, int count); // The next ones, never louder than 1.

private:
    // Gains change over one block, so that nothing clicks. The limiter looks one block ahead.
    static constexpr int Block = 256;
    using Samples = std::array<float, 2 * Block>;

    struct Sound {
        SoundOrder order;
        float gain = 0; // The gain at the end of the last block.
        int64_t position = 0;
        bool hasEnded = false;

        void Start();
        void Seek(int64_t pair);
        int Read(float* pairs, int count);
        bool AddTo(Samples& mix); // False once it is over.
    };

    void TakeOrders();
    void MixBlock();
    void Limit();

    std::mutex mutex_;
    std::vector<SoundOrder> orders_;
    std::atomic<float> wantedGain_ = 1;

    std::vector<Sound> sounds_;
    Samples block_{}, next_{};
    int used_ = Block; // Samples of block_ that have been played.
    float gain_ = 1, limit_ = 1;
};
