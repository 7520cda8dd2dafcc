/*
 * Turns an Ogg Vorbis file into a clip whose readers each keep their own place in the sound.
 * AudioClip::Read takes rate, length and loop start from the raw bytes through Heading, and stores
 * in open_ how a reader is made. A long clip at the mixer's rate gets a VorbisReader, which
 * decodes while it plays. The others share one Job that runs Decode after the first call of open_,
 * and MemoryReaders walk through its samples. Both readers give stereo pairs, whatever the file's
 * channels.
 */
#include "engine/device/AudioClip.h"
#include "engine/base/Workers.h"
#include "engine/content/AssetKind.h"
#include "engine/device/Mixer.h"
#include <charconv>
#include <SDL_audio.h>
#include <vorbis/vorbisfile.h>

DESCRIBED(AudioClip)

namespace {
// Ogg Vorbis in memory. What can't be decoded is silent.
class VorbisReader final : public SampleReader {
public:
    // The library keeps this pointer as its data source, so a reader must stay at one address. No
    // close callback is needed, since file_ owns the bytes.
    explicit VorbisReader(Bytes file) : file_(std::move(file)) {
        const ov_callbacks callbacks{&ReadBytes, &SeekBytes, nullptr, &TellBytes};
        isOpen_ = ov_open_callbacks(this, &vorbis_, nullptr, 0, callbacks) == 0;
    }
    ~VorbisReader() override { ov_clear(&vorbis_); }

    int Channels() { return isOpen_ ? std::min(2, ov_info(&vorbis_, -1)->channels) : 1; }

    int Read(float* pairs, int count) override {
        int read = 0;
        // The library may give less than it is asked for, hence the loop: a result below count
        // means the end, an error or a file that didn't open. With one channel, right is 0 and
        // both sides get the same sample.
        while (isOpen_ && read < count) {
            float** channels;
            int section;
            const long now = ov_read_float(&vorbis_, &channels, count - read, &section);
            if (now == OV_HOLE) continue; // Damaged data was left out.
            if (now <= 0) break;
            const int right = Channels() - 1;
            for (int i = 0; i < now; ++i, ++read) {
                pairs[2 * read] = channels[0][i];
                pairs[2 * read + 1] = channels[right][i];
            }
        }
        return read;
    }
    void Seek(int64_t pair) override {
        if (isOpen_) ov_pcm_seek(&vorbis_, pair);
    }

private:
    // Works like fread: 0 at the end. SeekBytes refuses places outside the file and then leaves
    // at_ alone, so at_ never passes the size and the subtraction can't wrap.
    static size_t ReadBytes(void* to, size_t size, size_t count, void* self) {
        auto& reader = *static_cast<VorbisReader*>(self);
        const size_t now = std::min(size * count, reader.file_.size - reader.at_);
        std::memcpy(to, reader.file_.data.get() + reader.at_, now);
        reader.at_ += now;
        return now / size;
    }
    static int SeekBytes(void* self, ogg_int64_t offset, int from) {
        auto& reader = *static_cast<VorbisReader*>(self);
        const int64_t start = from == SEEK_SET ? 0 : int64_t(from == SEEK_CUR ? reader.at_ : reader.file_.size);
        if (start + offset < 0 || start + offset > int64_t(reader.file_.size)) return -1;
        reader.at_ = size_t(start + offset);
        return 0;
    }
    static long TellBytes(void* self) { return long(static_cast<VorbisReader*>(self)->at_); }

    Bytes file_;
    size_t at_ = 0;
    OggVorbis_File vorbis_{};
    bool isOpen_ = false;
};

// The header of a file. It is read here, since opening the file with the library also builds the tables for decoding,
// which takes a quarter of a millisecond.
struct Heading {
    int rate = 0;
    int64_t length = -1, loopStart = 0; // Samples.

    explicit Heading(std::string_view file) {
        constexpr std::string_view kind = "\1vorbis", loop = "LOOPSTART=";
        // The first page's header takes 27 bytes and its segment table one, so the packet starts
        // at 28. After 7 bytes of kind, 4 of version and 1 for the channels, the rate is at 40.
        constexpr size_t kindAt = 28, rateAt = 40;
        constexpr std::string_view page = "OggS";
        if (file.size() > rateAt + sizeof(rate) && file.starts_with(page) && file.substr(kindAt, kind.size()) == kind)
            std::memcpy(&rate, file.data() + rateAt, sizeof(rate));
        if (rate <= 0) throw std::runtime_error("expected an Ogg Vorbis sound");
        // A page says how far it reaches, if any sound ends on it.
        for (size_t at = file.size(); length < 0 && at > 0;) {
            // The last page that states a place gives the whole length. One on which nothing ends
            // says -1, and a header that is cut off isn't read: both lead on to the page before.
            // The file starts with a page, so the search ends at 0.
            at = file.rfind(page, at - 1);
            if (at + 6 + sizeof(length) <= file.size()) std::memcpy(&length, file.data() + at + 6, sizeof(length));
        }
        length = std::max<int64_t>(length, 0);
        if (const size_t mark = file.substr(0, 4096).find(loop); mark != std::string_view::npos)
            std::from_chars(file.data() + mark + loop.size(), file.data() + file.size(), loopStart);
    }
};

struct Samples {
    int channels = 2;
    std::vector<int16_t> values; // The channels' samples take turns.
    int64_t Count() const { return int64_t(values.size()) / channels; }
};

class MemoryReader final : public SampleReader {
public:
    explicit MemoryReader(Job<Samples> samples) : samples_(std::move(samples)) {}

    int Read(float* pairs, int count) override {
        const Samples& samples = samples_.Get();
        const int now = int(std::min<int64_t>(count, samples.Count() - at_));
        const int right = samples.channels - 1;
        for (int i = 0; i < now; ++i, ++at_) {
            const int16_t* from = samples.values.data() + at_ * samples.channels;
            pairs[2 * i] = float(from[0]) / 32768, pairs[2 * i + 1] = float(from[right]) / 32768;
        }
        return now;
    }
    void Seek(int64_t pair) override { at_ = std::clamp<int64_t>(pair, 0, samples_.Get().Count()); }

private:
    Job<Samples> samples_;
    int64_t at_ = 0;
};

// Reads to the end, at the mixer's rate.
Samples Decode(const Bytes& file, int rate) {
    VorbisReader reader(file);
    Samples samples{.channels = reader.Channels()};
    const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> converter(
        SDL_NewAudioStream(AUDIO_F32SYS, 2, rate, AUDIO_S16SYS, uint8_t(samples.channels), Mixer::Rate),
        SDL_FreeAudioStream);
    if (!converter) return samples; // Silence.

    std::array<float, 2 * 4096> pairs;
    while (const int read = reader.Read(pairs.data(), 4096))
        SDL_AudioStreamPut(converter.get(), pairs.data(), read * int(2 * sizeof(float)));
    // The converter holds back samples while it resamples; without the flush, the sound's end
    // would be missing.
    SDL_AudioStreamFlush(converter.get());
    const int size = SDL_AudioStreamAvailable(converter.get());
    samples.values.resize(size_t(size) / sizeof(int16_t));
    SDL_AudioStreamGet(converter.get(), samples.values.data(), size);
    return samples;
}

constexpr int64_t LongestInMemory = 10 * Mixer::Rate;

const AssetKind sounds(AudioClip::StaticType(), ".ogg",
                       [](const AssetFile& file) { return AudioClip::Read(file.bytes); });
}

AudioClip::AudioClip() = default;
AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Read(const Bytes& file) {
    const Heading heading(file.Text());
    auto clip = std::make_shared<AudioClip>();
    // Multiplies before it divides, to lose less: 88,200 samples at 44,100 a second become 88,200
    // * 48,000 / 44,100 = 96,000.
    clip->length_ = heading.length * Mixer::Rate / heading.rate;
    clip->loopStart_ = heading.loopStart * Mixer::Rate / heading.rate;
    // VorbisReader doesn't convert rates, so a long file with another rate is decoded into memory
    // too.
    if (heading.rate == Mixer::Rate && clip->length_ > LongestInMemory)
        clip->open_ = [file] { return std::make_unique<VorbisReader>(file); };
    else
        clip->open_ = [file, rate = heading.rate, samples = Job<Samples>()]() mutable {
            // The Job stays in this function object, so later calls find it. There is no lock:
            // calls must come one at a time.
            if (!samples) samples = Job<Samples>([file, rate] { return Decode(file, rate); });
            return std::make_unique<MemoryReader>(samples);
        };
    return clip;
}

float AudioClip::Length() const {
    return float(length_) / Mixer::Rate;
}
float AudioClip::LoopStart() const {
    return float(loopStart_) / Mixer::Rate;
}
