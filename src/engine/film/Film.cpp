// Reads videos with FFmpeg.
#include "engine/device/Media.h"
#include <cstring>
#include <stdexcept>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {
// Owns what a library hands out.
template <class T, void (*Free)(T**)> struct Freed {
    // The library functions take the pointer's address and null what it points to; that is this
    // parameter's own copy, while unique_ptr clears its own.
    void operator()(T* thing) const { Free(&thing); }
};
using Frame = std::unique_ptr<AVFrame, Freed<AVFrame, av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, Freed<AVPacket, av_packet_free>>;
using Codec = std::unique_ptr<AVCodecContext, Freed<AVCodecContext, avcodec_free_context>>;
using Format = std::unique_ptr<AVFormatContext, Freed<AVFormatContext, avformat_close_input>>;
using Resampler = std::unique_ptr<SwrContext, Freed<SwrContext, swr_free>>;

// avio_context_free leaves the buffer alone. FFmpeg may have swapped it for another meanwhile, so
// the context's present buffer is freed, not the one allocated at first.
void FreeStream(AVIOContext** stream) {
    av_freep(&(*stream)->buffer);
    avio_context_free(stream);
}
using Stream = std::unique_ptr<AVIOContext, Freed<AVIOContext, FreeStream>>;

// One track of a file in memory, frame by frame.
class MediaTrack {
public:
    // Throws only when the container can't be opened. A track that is absent or has no working
    // decoder leaves codec_ null, which Exists() reports. The callbacks keep this object's
    // address, so a track must not be moved after construction; SoundTrackReader takes over a
    // pointer to it instead.
    MediaTrack(Bytes file, AVMediaType type) : file_(std::move(file)) {
        av_log_set_level(AV_LOG_QUIET); // We say ourselves what is wrong.
        constexpr int bufferSize = 32 << 10;
        stream_.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this, &ReadBytes,
                                         nullptr, &SeekBytes));
        AVFormatContext* format = avformat_alloc_context();
        // Must be set before opening, so that FFmpeg reads through our callbacks instead of
        // opening a file by name.
        format->pb = stream_.get();
        if (avformat_open_input(&format, "", nullptr, nullptr) < 0) // Frees it when it fails.
            throw std::runtime_error("expected a video, found something else");
        // Owned only from here on: a failed opening has already freed the context, and a second
        // owner would free it again.
        format_.reset(format);
        avformat_find_stream_info(format, nullptr);

        const AVCodec* decoder = nullptr;
        index_ = av_find_best_stream(format, type, -1, -1, &decoder, 0);
        // Without an index Info() has no stream to return, so callers must check Exists() before
        // anything that uses it.
        if (index_ < 0) return;
        codec_.reset(avcodec_alloc_context3(decoder));
        avcodec_parameters_to_context(codec_.get(), Parameters());
        // One decodes ahead of the pictures that are fetched.
        codec_->thread_count = type == AVMEDIA_TYPE_VIDEO ? 2 : 1;
        if (avcodec_open2(codec_.get(), decoder, nullptr) < 0) codec_.reset();
    }

    bool Exists() const { return codec_ != nullptr; }
    const AVCodecParameters* Parameters() const { return Info().codecpar; }
    double Length() const { return double(format_->duration) / AV_TIME_BASE; }
    // The inverse of the average rate: 30000/1001 pictures a second last 0.0334 seconds each. An
    // unknown rate gives 0.
    double FrameTime() const {
        const AVRational rate = Info().avg_frame_rate;
        return rate.num > 0 ? double(rate.den) / rate.num : 0;
    }
    // Counts from the track's own start. With a time base of 1/1000 and a start of 500, the
    // timestamp 2500 is second 2.
    double TimeOf(const AVFrame& frame) const {
        const int64_t start = Info().start_time == AV_NOPTS_VALUE ? 0 : Info().start_time;
        return double(frame.best_effort_timestamp - start) * av_q2d(Info().time_base);
    }

    // A packet can yield no frame or several, so the codec is asked first and fed only when it
    // answers EAGAIN. Any other error ends the track just as its real end does.
    bool Read(AVFrame& frame) { // False: that was the end.
        while (true) {
            const int result = avcodec_receive_frame(codec_.get(), &frame);
            if (result != AVERROR(EAGAIN)) return result >= 0;
            if (!SendPacket()) return false;
        }
    }

    void Seek(double seconds) { // Finds the frame at this time or the last one before it.
        const int64_t start = Info().start_time == AV_NOPTS_VALUE ? 0 : Info().start_time;
        // TimeOf backwards: second 2 becomes 2500 in a time base of 1/1000 that starts at 500. The
        // jump goes to a place where decoding can start, which may be well before the time asked
        // for.
        av_seek_frame(format_.get(), index_, start + std::llround(seconds / av_q2d(Info().time_base)),
                      AVSEEK_FLAG_BACKWARD);
        // Drops frames from before the jump. It also makes a codec that was drained at the end
        // accept packets again, which Rewind needs.
        avcodec_flush_buffers(codec_.get());
    }

private:
    const AVStream& Info() const { return *format_->streams[index_]; }

    // Read calls this only after the codec has asked for input, so a refused packet is a bad one
    // and not a sign of a full codec.
    bool SendPacket() {
        const Packet packet(av_packet_alloc());
        while (av_read_frame(format_.get(), packet.get()) >= 0) {
            const bool isOurs = packet->stream_index == index_;
            // A damaged packet is left out; the next ones may be whole.
            if (isOurs && avcodec_send_packet(codec_.get(), packet.get()) >= 0) return true;
            // The packet is used again, and av_read_frame doesn't release what it still holds.
            av_packet_unref(packet.get());
        }
        return avcodec_send_packet(codec_.get(), nullptr) >= 0; // The codec still holds some frames.
    }

    // Hands out what is left, perhaps less than asked for. At the end it must return AVERROR_EOF,
    // since 0 doesn't mean the end to FFmpeg.
    static int ReadBytes(void* self, uint8_t* to, int size) {
        auto& track = *static_cast<MediaTrack*>(self);
        const size_t now = std::min(size_t(size), track.file_.size - track.at_);
        std::memcpy(to, track.file_.data.get() + track.at_, now);
        track.at_ += now;
        return now ? int(now) : AVERROR_EOF;
    }
    // Keeps at_ within 0 and the file's size, on which the unsigned subtraction in ReadBytes
    // depends. A refused target leaves the position as it was, and AVSEEK_SIZE only asks for the
    // size.
    static int64_t SeekBytes(void* self, int64_t offset, int from) {
        auto& track = *static_cast<MediaTrack*>(self);
        const auto size = int64_t(track.file_.size);
        if (from == AVSEEK_SIZE) return size;
        const int64_t to = offset + (from == SEEK_CUR ? int64_t(track.at_) : from == SEEK_END ? size : 0);
        if (to < 0 || to > size) return AVERROR(EINVAL);
        track.at_ = size_t(to);
        return to;
    }

    Bytes file_;
    size_t at_ = 0;
    // Members are destroyed from the last to the first: the codec and the format go while the
    // stream and the bytes it reads still exist. Keep this order.
    Stream stream_;
    Format format_;
    Codec codec_;
    int index_ = -1;
};

// Holds the picture on show and at most one decoded ahead of its time, which waits in next_ while
// hasNext_ is set.
class FilmPictures final : public PictureReader {
public:
    explicit FilmPictures(const Bytes& file) : track_(file, AVMEDIA_TYPE_VIDEO) {
        if (!track_.Exists()) throw std::runtime_error("expected a video, found no pictures that can be decoded");
    }
    ~FilmPictures() override { sws_freeContext(converter_); }
    int Width() const override { return track_.Parameters()->width; }
    int Height() const override { return track_.Parameters()->height; }
    double Length() const override { return track_.Length(); }

    // Passes over all pictures that are already due and converts only the last. At 25 pictures a
    // second and time 0.1, those of 0, 0.04 and 0.08 are taken, and 0.12 waits in next_. When it
    // returns false, the picture is untouched.
    bool ReadTo(double time, Image& picture) override {
        bool isNew = false;
        while (!hasEnded_) {
            if (!hasNext_ && !track_.Read(*next_)) {
                hasEnded_ = true;
                break;
            }
            hasNext_ = true;
            // An empty shown_ means that nothing was read yet. The first picture is taken even
            // before it is due, so that there is something to show.
            const bool isFirst = !shown_->buf[0];
            if (track_.TimeOf(*next_) > time && !isFirst) break;
            // Moving a reference overwrites its target without releasing it, hence the unref
            // first. The move leaves next_ empty for the next Read.
            av_frame_unref(shown_.get());
            av_frame_move_ref(shown_.get(), next_.get());
            shownTime_ = track_.TimeOf(*shown_);
            hasNext_ = false, isNew = true;
        }
        if (isNew) Convert(picture);
        return isNew;
    }

    // The last picture stays for its full duration: one of 9.96 at 25 pictures a second ends at
    // 10.
    bool HasEnded(double time) const override {
        // The second condition is for damaged files, whose next picture may be due in a thousand years.
        return (hasEnded_ && time >= shownTime_ + track_.FrameTime()) || time > track_.Length() + 0.1;
    }

    // Both flags must fall: hasEnded_ would keep ReadTo from reading, and hasNext_ would bring up
    // a picture from before the jump. The old picture stays in shown_ until the next is due.
    void Rewind() override {
        track_.Seek(0);
        hasNext_ = hasEnded_ = false;
        av_frame_unref(next_.get());
    }

private:
    void Convert(Image& picture) {
        const AVFrame& frame = *shown_;
        if (picture.width != frame.width || picture.height != frame.height) picture = Image(frame.width, frame.height);
        // Returns the same converter while size and format stay, otherwise frees it and makes
        // another, so the result must replace the old pointer.
        converter_ =
            sws_getCachedContext(converter_, frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                                 frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!converter_) return;
        // The matrix follows the frame's colour space. Frames of limited range are stretched to
        // the full range of RGBA, with brightness, contrast and saturation unchanged (1 << 16 is
        // 1.0).
        const int* colors = sws_getCoefficients(int(frame.colorspace));
        sws_setColorspaceDetails(converter_, colors, frame.color_range == AVCOL_RANGE_JPEG, colors, 1, 0, 1 << 16,
                                 1 << 16);
        uint8_t* rows = picture.pixels.data();
        const int rowSize = 4 * frame.width;
        sws_scale(converter_, frame.data, frame.linesize, 0, frame.height, &rows, &rowSize);
    }

    MediaTrack track_;
    Frame shown_{av_frame_alloc()}, next_{av_frame_alloc()};
    double shownTime_ = 0;
    bool hasNext_ = false, hasEnded_ = false;
    SwsContext* converter_ = nullptr;
};

class SoundTrackReader final : public SampleReader {
public:
    explicit SoundTrackReader(std::unique_ptr<MediaTrack> track) : track_(std::move(track)) {}

    // Returns fewer pairs than asked for only when ReadFrame gives no more. Used pairs are merely
    // counted here; the next ReadFrame removes them.
    int Read(float* pairs, int count) override {
        while (Waiting() < count && ReadFrame()) {}
        const int now = int(std::min<int64_t>(count, Waiting()));
        std::copy_n(samples_.data() + 2 * used_, 2 * now, pairs);
        used_ += now;
        return now;
    }

    void Seek(int64_t pair) override {
        track_->Seek(double(pair) / Mixer::Rate);
        // The old converter may still hold sound from before the jump. ReadFrame makes a new one.
        converter_.reset();
        samples_.clear(), used_ = 0;
        if (!ReadFrame()) return;
        // If the frame begins 500 pairs before the wanted one, 500 pairs are skipped, over several
        // frames if need be. If it begins later, the number is negative and nothing is skipped.
        int64_t tooEarly = pair - std::llround(track_->TimeOf(*frame_) * Mixer::Rate);
        while (tooEarly > Waiting()) {
            tooEarly -= Waiting(), used_ += Waiting();
            if (!ReadFrame()) return;
        }
        used_ += std::max<int64_t>(0, tooEarly);
    }

private:
    int64_t Waiting() const { return int64_t(samples_.size() / 2) - used_; }

    bool ReadFrame() { // False: that was the end.
        if (!track_->Read(*frame_)) return false;
        // Made from the first frame, which tells the real layout, format and rate.
        if (!converter_ && !MakeConverter()) return false;
        // Setting used_ to 0 together with the removal keeps Waiting() the same.
        samples_.erase(samples_.begin(), samples_.begin() + 2 * std::exchange(used_, 0));
        const size_t size = samples_.size();
        // An upper bound that includes what the converter holds back; the vector is cut to the
        // pairs really written afterwards.
        const int room = std::max(0, swr_get_out_samples(converter_.get(), frame_->nb_samples));
        samples_.resize(size + 2 * size_t(room));
        auto* to = reinterpret_cast<uint8_t*>(samples_.data() + size);
        const auto** from = const_cast<const uint8_t**>(frame_->extended_data);
        const int written = swr_convert(converter_.get(), &to, room, from, frame_->nb_samples);
        samples_.resize(size + 2 * size_t(std::max(0, written)));
        return written >= 0;
    }

    bool MakeConverter() {
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        SwrContext* converter = nullptr;
        swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_FLT, Mixer::Rate, &frame_->ch_layout,
                            AVSampleFormat(frame_->format), frame_->sample_rate, 0, nullptr);
        converter_.reset(converter);
        return converter && swr_init(converter) >= 0;
    }

    std::unique_ptr<MediaTrack> track_;
    Frame frame_{av_frame_alloc()};
    Resampler converter_;
    std::vector<float> samples_; // Pairs.
    int64_t used_ = 0;           // Pairs of them.
};
}

extern "C" {
// A const object is local to its file unless it was declared extern before.
extern const FilmDecoder filmDecoder;
const FilmDecoder filmDecoder{
    [](const Bytes& file) -> std::unique_ptr<PictureReader> { return std::make_unique<FilmPictures>(file); },
    [](const Bytes& file) -> std::unique_ptr<SampleReader> {
        auto track = std::make_unique<MediaTrack>(file, AVMEDIA_TYPE_AUDIO);
        // A film without usable sound gives null, whereas one without usable pictures throws.
        return track->Exists() ? std::make_unique<SoundTrackReader>(std::move(track)) : nullptr;
    }};
}
