/*
 * Compares freshly made screenshots with a stored set of smaller, lossily packed pictures and
 * reports the pages that differ. Compare shrinks a new PNG and packs it with Encode, then sets the
 * stored picture against both the shrunk page and its packed form. Differences rates the change
 * around each pixel, and a page whose highest rating is above MostUnseen gets a sheet from
 * SideBySide. Accepting writes the same packed bytes that were compared, so the stored set must be
 * read before it is replaced.
 */
#include "tools/robot/Pages.h"
#include "engine/base/Files.h"
#include "engine/base/Image.h"
#include "engine/base/Math.h"
#include <fmt/format.h>
#include <set>
#include <webp/decode.h>
#include <webp/encode.h>

namespace {
namespace fs = std::filesystem;
constexpr int Factor = 4;
constexpr float Quality = 40;  // Of 100.
constexpr int Reach = 1;       // Of the neighbours that count for a pixel.
constexpr int MostUnseen = 20; // Of 255. Other versions of the libraries make differences of up to 15.

// Takes the mean of blocks of 4 by 4 pixels. Columns and rows left over at the right and lower
// edges are dropped: a width of 1283 gives 320.
Image Shrunk(const Image& picture) {
    Image small(picture.width / Factor, picture.height / Factor);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x)
            for (int channel = 0; channel < 4; ++channel) {
                int sum = 0;
                // One counter walks the block: i = 6 is column 2, row 1.
                for (int i = 0; i < Factor * Factor; ++i)
                    sum += picture.At(x * Factor + i % Factor, y * Factor + i / Factor)[channel];
                // The sum is at most 16 * 255 = 4080, so the mean fits a byte; fractions are cut
                // off.
                small.At(x, y)[channel] = uint8_t(sum / (Factor * Factor));
            }
    return small;
}

// The library allocates the output, so it is copied into the string before WebPFree releases it. A
// failed encoding has size 0 and gives an empty text.
std::string Encode(const Image& image) {
    uint8_t* bytes = nullptr;
    const size_t size =
        WebPEncodeRGBA(image.pixels.data(), image.width, image.height, image.width * 4, Quality, &bytes);
    const std::string text(reinterpret_cast<const char*>(bytes), size);
    WebPFree(bytes);
    return text;
}

Image Decode(std::string_view text) {
    const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
    Image image;
    // The size must be known first, because the decoder writes into a buffer that the caller
    // provides. Bytes without a readable header give a default Image.
    if (!WebPGetInfo(bytes, text.size(), &image.width, &image.height)) return {};
    image = Image(image.width, image.height);
    WebPDecodeRGBAInto(bytes, text.size(), image.pixels.data(), image.pixels.size(), image.width * 4);
    return image;
}

// How the mean of a pixel and its neighbours has changed, in brightness, red and blue: letters and lines are the same
// if another library draws them a little differently.
std::array<int, 3> ChangeAround(int x, int y, const Image& before, const Image& after) {
    // Nine pixels with a Reach of 1. Nothing here checks bounds, so callers must keep x and y at
    // least Reach away from the edges.
    constexpr int Side = 2 * Reach + 1;
    std::array<int, 3> sums{};
    for (int i = 0; i < Side * Side; ++i) {
        const int column = x - Reach + i % Side, row = y - Reach + i / Side;
        const uint8_t *old = before.At(column, row), *now = after.At(column, row);
        for (size_t channel = 0; channel < 3; ++channel) sums[channel] += now[channel] - old[channel];
    }
    const auto [red, green, blue] = sums;
    // The weights add up to 1000, so an equal change of all three channels passes unaltered. If
    // only red rises, by 90 in all nine pixels, the sums are 810, 0, 0, the brightness sum is 242,
    // and the result is 26, 31, -13. Signs are kept, since Differences compares directions.
    const int brightness = (299 * red + 587 * green + 114 * blue) / 1000;
    constexpr int Count = Side * Side;
    return {brightness / Count, (red - brightness) / 2 / Count, (blue - brightness) / 2 / Count};
}

// From 0 to 255, around each pixel. Packing alters a picture, and does so differently after the smallest change. So
// only that counts in which the known one differs from the new one both as it is seen and as it is packed.
std::vector<int> Differences(const Image& known, const Image& seen, const Image& packed) {
    std::vector<int> all(size_t(seen.width) * size_t(seen.height));
    // Pictures of different sizes cannot be compared by pixels, so the whole page counts as
    // changed.
    if (known.width != seen.width || known.height != seen.height) return all.assign(all.size(), 255), all;
    // The outermost pixels keep 0, as their neighbourhood would reach outside the picture.
    for (int y = Reach; y < seen.height - Reach; ++y)
        for (int x = Reach; x < seen.width - Reach; ++x) {
            const auto one = ChangeAround(x, y, known, seen), other = ChangeAround(x, y, known, packed);
            int& most = all[size_t(y * seen.width + x)];
            // The weaker of two changes in the same direction counts: 30 as seen and 12 as packed
            // give 12, while 30 and -12 add nothing.
            for (size_t i = 0; i < one.size(); ++i)
                if ((one[i] > 0) == (other[i] > 0))
                    most = std::max(most, std::min(std::abs(one[i]), std::abs(other[i])));
        }
    return all;
}

// Before, after, and the different parts alone, with a little of what is around them.
Image SideBySide(const Image& before, const Image& after, const std::vector<int>& differences) {
    constexpr int Zoom = 2, Gap = 8, Around = 4;
    Image different(after.width, after.height);
    std::ranges::fill(different.pixels, uint8_t(255));
    for (int y = 0; y < after.height; ++y)
        for (int x = 0; x < after.width; ++x) {
            // The same limit as in Compare, so what is shown here is what made the page count as
            // different.
            if (differences[size_t(y * after.width + x)] <= MostUnseen) continue;
            // Cut off at the edges, with the right end exclusive: x = 2 copies columns 0 to 6,
            // which is 28 bytes a row.
            const int left = std::max(x - Around, 0), right = std::min(x + Around + 1, after.width);
            for (int row = std::max(y - Around, 0); row < std::min(y + Around + 1, after.height); ++row)
                std::copy(after.At(left, row), after.At(left, row) + 4 * (right - left), different.At(left, row));
        }
    // The larger of both sizes, so that a page that has grown or shrunk still fits its column; the
    // rest stays white.
    const int width = std::max(before.width, after.width), height = std::max(before.height, after.height);
    Image sheet(3 * Zoom * width + 2 * Gap, Zoom * height);
    std::ranges::fill(sheet.pixels, uint8_t(255));
    int left = 0;
    for (const Image& picture : {std::cref(before), std::cref(after), std::cref<Image>(different)}) {
        // Dividing by Zoom repeats each pixel in both directions, which keeps edges sharp.
        for (int y = 0; y < Zoom * picture.height; ++y)
            for (int x = 0; x < Zoom * picture.width; ++x)
                std::copy_n(picture.At(x / Zoom, y / Zoom), 4, sheet.At(left + x, y));
        left += Zoom * width + Gap;
    }
    return sheet;
}

// Names lack their extension, so that a seen .png and a known .webp match. A missing folder counts
// as empty, where the iterator alone would throw. The set also puts the report in order.
std::set<std::string> NamesIn(const fs::path& folder) {
    std::set<std::string> names;
    if (fs::exists(folder))
        for (const auto& entry : fs::directory_iterator(folder)) names.insert(entry.path().stem());
    return names;
}
}

std::string Pages::Compare(const fs::path& known, const fs::path& seen) {
    // Only whether the variable is set matters, not its value.
    const bool accepts = std::getenv("UPDATE_PICTURES");
    const fs::path sheets = fs::path("build/pictures/different") / known.stem();
    // Sheets of an earlier run must not pass for results of this one.
    fs::remove_all(sheets);
    std::string told;
    const std::set<std::string> pages = NamesIn(seen);
    for (const std::string& name : NamesIn(known)) {
        if (pages.contains(name)) continue;
        if (accepts) fs::remove(known / (name + ".webp"));
        told += fmt::format("\n{}: nothing shows this page any more", name);
    }
    for (const std::string& name : pages) {
        const fs::path file = known / (name + ".webp");
        const Image page = Shrunk(ReadPng(seen / (name + ".png")).value_or(Image()));
        const std::string now = Encode(page);
        const bool isNew = !fs::exists(file);
        if (!isNew) {
            const Image before = Decode(Files::Read(file).Text());
            const std::vector<int> differences = Differences(before, page, Decode(now));
            const int most = std::ranges::max(differences);
            // Also when accepting, a page within the limit keeps its old file, so stored pictures
            // do not change for mere noise.
            if (most <= MostUnseen) continue;
            fs::create_directories(sheets);
            const fs::path sheet = sheets / (name + ".png");
            WritePng(SideBySide(before, page, differences), sheet);
            told += fmt::format("\n{}: looks different by {}: {}", name, most, sheet.string());
        } else
            told += fmt::format("\n{}: this page is new", name);
        // Reached only by new pages and by those that differ.
        if (accepts) fs::create_directories(known), Files::Replace(file, now);
    }
    // Accepted changes are printed rather than returned.
    if (accepts) return fmt::print("{}\n", told), "";
    return told;
}
