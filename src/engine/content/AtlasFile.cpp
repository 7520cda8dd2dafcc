#include "engine/content/AtlasFile.h"
#include "engine/base/Files.h"
#include <lz4frame.h>
#include <lz4hc.h>

namespace {
// A file begins with the size of the picture; the pixels follow as an LZ4 frame, whose blocks have checksums: those of
// what is packed take a third of the time.
struct Size {
    uint32_t width = 0, height = 0;
};

bool Unpack(std::string_view packed, std::vector<uint8_t>& pixels) {
    LZ4F_dctx* created = nullptr;
    LZ4F_createDecompressionContext(&created, LZ4F_VERSION);
    const std::unique_ptr<LZ4F_dctx, decltype(&LZ4F_freeDecompressionContext)> context(created,
                                                                                       LZ4F_freeDecompressionContext);
    LZ4F_decompressOptions_t options{};
    options.stableDst = 1;
    size_t written = pixels.size(), read = packed.size();
    const size_t missing = LZ4F_decompress(context.get(), pixels.data(), &written, packed.data(), &read, &options);
    return missing == 0 && written == pixels.size();
}

std::string Pack(std::span<const uint8_t> pixels) {
    LZ4F_preferences_t preferences{};
    preferences.frameInfo.blockSizeID = LZ4F_max4MB;
    preferences.frameInfo.blockChecksumFlag = LZ4F_blockChecksumEnabled;
    preferences.compressionLevel = LZ4HC_CLEVEL_OPT_MIN; // The lowest that can favour speed.
    preferences.favorDecSpeed = 1;
    std::string packed(LZ4F_compressFrameBound(pixels.size(), &preferences), '\0');
    packed.resize(LZ4F_compressFrame(packed.data(), packed.size(), pixels.data(), pixels.size(), &preferences));
    return packed;
}
}

Image ReadPixels(const std::filesystem::path& file) {
    const Bytes bytes = Files::Read(file);
    Size size;
    if (bytes.size >= sizeof size) std::memcpy(&size, bytes.data.get(), sizeof size);
    // No frame unpacks to more than 255 times its size: a damaged one must not ask for all memory.
    const bool isPossible = size.width && size.height <= bytes.size * 64 / size.width;
    Image image;
    if (isPossible) image = Image(int(size.width), int(size.height));
    if (!isPossible || !Unpack(bytes.Text().substr(sizeof size), image.pixels))
        throw std::runtime_error(
            fmt::format("{}: expected a picture of {} × {}, found damage", file.string(), size.width, size.height));
    return image;
}

void WritePixels(const std::filesystem::path& file, const Image& image) {
    const Size size{uint32_t(image.width), uint32_t(image.height)};
    Files::Replace(file, std::string(reinterpret_cast<const char*>(&size), sizeof size) + Pack(image.pixels));
}
