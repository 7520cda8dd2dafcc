#include "engine/content/AtlasFile.h"
#include "engine/content/PackFile.h"

namespace {
struct Size {
    uint32_t width, height;
};
}

Image ReadPixels(const std::filesystem::path& file) {
    const Bytes bytes = ReadPackFile(file);
    Size size{};
    if (bytes.size >= sizeof size) std::memcpy(&size, bytes.data.get(), sizeof size);
    const size_t expected = sizeof size + size_t(4) * size.width * size.height;
    if (bytes.size != expected)
        throw std::runtime_error(fmt::format("expected {} bytes for a picture of {} × {}, found {}", expected,
                                             size.width, size.height, bytes.size));
    Image image;
    image.width = int(size.width), image.height = int(size.height);
    image.pixels.assign(bytes.data.get() + sizeof size, bytes.data.get() + bytes.size);
    return image;
}

void WritePixels(const std::filesystem::path& file, const Image& image) {
    const Size size{uint32_t(image.width), uint32_t(image.height)};
    std::string bytes(reinterpret_cast<const char*>(&size), sizeof size);
    bytes.append(reinterpret_cast<const char*>(image.pixels.data()), image.pixels.size());
    WritePackFile(file, bytes);
}
