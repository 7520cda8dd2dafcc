/*
 * Stores bytes as an LZ4 frame where that saves enough, and otherwise as they are. No flag tells
 * which was chosen: ReadPackFile looks for the mark at the start of a frame and returns bytes
 * without it unchanged. The size that Pack puts into the header lets Unpack allocate the whole
 * result at once.
 */
#include "engine/content/PackFile.h"
#include <fmt/format.h>
#include <lz4frame.h>
#include <lz4hc.h>
#include <stdexcept>
#include <vector>

namespace {
constexpr uint32_t Lz4Mark = 0x184D2204;

// Fewer than four bytes leave the mark at 0, so a short or empty file counts as not packed.
bool IsPacked(const Bytes& bytes) {
    uint32_t mark = 0;
    if (bytes.size >= sizeof mark) std::memcpy(&mark, bytes.data.get(), sizeof mark);
    return mark == Lz4Mark;
}

Bytes Unpack(const Bytes& packed) {
    LZ4F_dctx* created = nullptr;
    LZ4F_createDecompressionContext(&created, LZ4F_VERSION);
    const std::unique_ptr<LZ4F_dctx, decltype(&LZ4F_freeDecompressionContext)> context(created,
                                                                                       LZ4F_freeDecompressionContext);
    LZ4F_frameInfo_t info{};
    // Goes in as the bytes at hand and comes out as those the header took, where unpacking then
    // continues.
    size_t used = packed.size;
    const size_t header = LZ4F_getFrameInfo(context.get(), &info, packed.data.get(), &used);
    // LZ4 packs no better than 1 : 255, so a larger size is damage, and no reason to ask for that much memory.
    if (LZ4F_isError(header) || info.contentSize > packed.size * 255)
        throw std::runtime_error("expected a whole packed file, found a damaged header");

    const size_t size = info.contentSize;
    const auto bytes = std::make_shared_for_overwrite<char[]>(size);
    // The rest is LZ4's hint of how much it still expects: 0 once the frame is complete, or an
    // error code.
    size_t read = used, written = 0, rest = header;
    while (rest && !LZ4F_isError(rest) && read < packed.size) {
        size_t room = size - written, taken = packed.size - read;
        rest =
            LZ4F_decompress(context.get(), bytes.get() + written, &room, packed.data.get() + read, &taken, nullptr);
        // Neither side moved, so another round would change nothing and the loop would not end.
        if (!room && !taken) break;
        read += taken, written += room;
    }
    if (rest) throw std::runtime_error(fmt::format("expected {} bytes, found damage after {}", size, written));
    return {bytes, size};
}

std::vector<char> Pack(std::string_view bytes) {
    LZ4F_preferences_t preferences{};
    preferences.frameInfo.blockSizeID = LZ4F_max4MB;
    preferences.frameInfo.contentSize = bytes.size();
    preferences.frameInfo.contentChecksumFlag = LZ4F_contentChecksumEnabled;
    preferences.compressionLevel = LZ4HC_CLEVEL_DEFAULT;
    std::vector<char> packed(LZ4F_compressFrameBound(bytes.size(), &preferences));
    packed.resize(LZ4F_compressFrame(packed.data(), packed.size(), bytes.data(), bytes.size(), &preferences));
    return packed;
}
}

Bytes ReadPackFile(const std::filesystem::path& file) {
    const Bytes bytes = Files::Read(file);
    if (!IsPacked(bytes)) return bytes;
    try {
        return Unpack(bytes);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
}

void WritePackFile(const std::filesystem::path& file, std::string_view bytes) {
    const std::vector<char> packed = Pack(bytes);
    // Packing must save more than a tenth: of 1000 bytes, 899 are stored packed, 900 are not.
    // Empty input stays as it is.
    const bool worthIt = packed.size() < bytes.size() * 9 / 10;
    Files::Replace(file, worthIt ? std::string_view(packed.data(), packed.size()) : bytes);
}
