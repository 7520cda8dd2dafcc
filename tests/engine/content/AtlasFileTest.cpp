/*
 * Writes pixels to a file and reads them back, then checks that damaged copies of the file are
 * refused.
 */
#include "engine/content/AtlasFile.h"
#include "engine/base/Files.h"
#include <gtest/gtest.h>

TEST(Pixels, ComeBackAsTheyWereAndDamageIsNoticed) {
    const auto file = std::filesystem::path(testing::TempDir()) / "picture.pixels";
    Image image(300, 200);
    for (size_t i = 0; i < image.pixels.size(); i++) image.pixels[i] = uint8_t(i * i / 1000);
    WritePixels(file, image);
    EXPECT_EQ(ReadPixels(file).pixels, image.pixels);

    const std::string whole(Files::Read(file).Text());
    std::vector<std::string> damaged{"", "x", whole.substr(0, 8), whole.substr(0, whole.size() / 2),
                                     whole.substr(0, whole.size() - 1)};
    // The step is more than a hundredth of the size, so at most 100 copies are made, spread over
    // the whole file.
    for (size_t i = 0; i < whole.size(); i += 1 + whole.size() / 100) {
        damaged.push_back(whole);
        // XOR with a value other than zero changes the byte whatever it was.
        damaged.back()[i] ^= char(0x55);
    }
    for (const std::string& bytes : damaged) {
        Files::Replace(file, bytes);
        EXPECT_THROW(ReadPixels(file), std::runtime_error);
    }
    std::filesystem::remove(file);
}
