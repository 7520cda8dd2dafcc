#include "engine/device/AudioClip.h"
#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/device/Mixer.h"
#include <fmt/format.h>
extern "C" {
#include <libavutil/channel_layout.h>
#include <libswresample/swresample.h>
}
#include <vorbis/vorbisfile.h>

DESCRIBED(AudioClip)

namespace {
// Ogg Vorbis in memory.
class VorbisReader final : public SampleReader {
public:
    explicit VorbisReader(Bytes file) : file_(std::move(file)) {
        const ov_callbacks callbacks{&ReadBytes, &SeekBytes, nullptr, &TellBytes};
        const int error = ov_open_callbacks(this, &vorbis_, nullptr, 0, callbacks);
        if (error) throw std::runtime_error(fmt::format("expected an Ogg Vorbis sound, found error {}", error));
    }
    ~VorbisReader() override { ov_clear(&vorbis_); }

    int SourceRate() { return int(ov_info(&vorbis_, -1)->rate); }
    int Channels() { return ov_info(&vorbis_, -1)->channels; }
    int64_t Length() { return std::max<int64_t>(0, ov_pcm_total(&vorbis_, -1)); }
    int64_t LoopStart() {
        constexpr std::string_view name = "LOOPSTART=";
        const vorbis_comment& comments = *ov_comment(&vorbis_, -1);
        for (int i = 0; i < comments.comments; ++i) {
            const char* comment = comments.user_comments[i]; // ends with a zero
            if (std::string_view(comment).starts_with(name)) return std::max(0ll, std::atoll(comment + name.size()));
        }
        return 0;
    }

    int Read(float* pairs, int count) override {
        int read = 0;
        while (read < count) {
            float** channels;
            int section;
            const long now = ov_read_float(&vorbis_, &channels, count - read, &section);
            if (now == OV_HOLE) continue; // damaged data was left out
            if (now <= 0) break;
            const int right = std::min(2, Channels()) - 1;
            for (int i = 0; i < now; ++i, ++read) {
                pairs[2 * read] = channels[0][i];
                pairs[2 * read + 1] = channels[right][i];
            }
        }
        return read;
    }
    void Seek(int64_t pair) override { ov_pcm_seek(&vorbis_, pair); }

private:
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
};

struct Samples {
    int channels = 2;
    std::vector<int16_t> values; // of each channel by turns
    int64_t Count() const { return int64_t(values.size()) / channels; }
};

// A sound that is decoded already.
class MemoryReader final : public SampleReader {
public:
    explicit MemoryReader(std::shared_ptr<const Samples> samples) : samples_(std::move(samples)) {}

    int Read(float* pairs, int count) override {
        const int now = int(std::min<int64_t>(count, samples_->Count() - at_));
        const int right = samples_->channels - 1;
        for (int i = 0; i < now; ++i, ++at_) {
            const int16_t* from = samples_->values.data() + at_ * samples_->channels;
            pairs[2 * i] = float(from[0]) / 32768, pairs[2 * i + 1] = float(from[right]) / 32768;
        }
        return now;
    }
    void Seek(int64_t pair) override { at_ = std::clamp<int64_t>(pair, 0, samples_->Count()); }

private:
    std::shared_ptr<const Samples> samples_;
    int64_t at_ = 0;
};

// Reads to the end, at the mixer's rate.
std::shared_ptr<const Samples> Decode(VorbisReader& reader) {
    auto samples = std::make_shared<Samples>();
    samples->channels = std::min(2, reader.Channels());
    AVChannelLayout in, out;
    av_channel_layout_default(&in, 2);
    av_channel_layout_default(&out, samples->channels);
    SwrContext* created = nullptr;
    swr_alloc_set_opts2(&created, &out, AV_SAMPLE_FMT_S16, Mixer::Rate, &in, AV_SAMPLE_FMT_FLT, reader.SourceRate(), 0,
                        nullptr);
    const std::unique_ptr<SwrContext, void (*)(SwrContext*)> converter(created, [](SwrContext* c) { swr_free(&c); });
    if (!converter || swr_init(converter.get()) < 0)
        throw std::runtime_error(fmt::format("expected 48,000 samples a second, found {}", reader.SourceRate()));

    std::array<float, 2 * 4096> pairs;
    for (int read = 4096; read > 0;) {
        read = reader.Read(pairs.data(), 4096); // at the end nothing, which flushes the converter
        const size_t size = samples->values.size();
        const int room = swr_get_out_samples(converter.get(), read);
        samples->values.resize(size + size_t(std::max(0, room)) * samples->channels);
        auto* to = reinterpret_cast<uint8_t*>(samples->values.data() + size);
        const auto* from = reinterpret_cast<const uint8_t*>(pairs.data());
        const int written = swr_convert(converter.get(), &to, room, read ? &from : nullptr, read);
        samples->values.resize(size + size_t(std::max(0, written)) * samples->channels);
    }
    samples->values.shrink_to_fit();
    return samples;
}

constexpr int64_t LongestInMemory = 10 * Mixer::Rate;

const AssetKind sounds(AudioClip::StaticType(), ".ogg",
                       [](const AssetFile& file) { return AudioClip::Read(file.bytes); });
}

AudioClip::AudioClip() = default;
AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Read(const Bytes& file) {
    VorbisReader reader(file);
    auto clip = std::make_shared<AudioClip>();
    clip->length_ = reader.Length();
    clip->loopStart_ = reader.LoopStart();
    if (reader.SourceRate() == Mixer::Rate && clip->length_ > LongestInMemory) {
        clip->open_ = [file] { return std::make_unique<VorbisReader>(file); };
        return clip;
    }
    const auto samples = Decode(reader);
    clip->loopStart_ = clip->loopStart_ * Mixer::Rate / reader.SourceRate();
    clip->length_ = samples->Count();
    clip->open_ = [samples] { return std::make_unique<MemoryReader>(samples); };
    return clip;
}

float AudioClip::Length() const {
    return float(length_) / Mixer::Rate;
}
float AudioClip::LoopStart() const {
    return float(loopStart_) / Mixer::Rate;
}
