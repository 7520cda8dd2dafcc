/*
 * Sends a small image through PNG and back, and checks that bad or unreachable pictures give an
 * empty or false answer.
 */
#include "engine/base/Image.h"
#include "engine/base/Log.h"
#include <gtest/gtest.h>

TEST(Image, KeepsItsPixelsThroughPng) {
    Image image(3, 2);
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        // i moves in steps of 4, so i = 0, 8, 16 get alpha 128 and i = 4, 12, 20 get 255.
        const uint8_t alpha = i % 8 ? 255 : 128;
        const uint8_t pixel[] = {uint8_t(i), uint8_t(alpha / 2), 0, alpha};
        std::copy_n(pixel, 4, &image.pixels[i]);
    }
    const std::optional<Image> read = DecodePng(EncodePng(image));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 3);
    EXPECT_EQ(read->height, 2);
    EXPECT_EQ(read->pixels, image.pixels);
}

TEST(Image, ATruncatedOrMissingPictureIsNoneAndLogged) {
    std::vector<uint8_t> bytes = EncodePng(Image(20, 20));
    bytes.resize(bytes.size() / 2);
    EXPECT_FALSE(DecodePng(bytes));

    std::string logged;
    const Log::Sink before = Log::Redirect([&](Log::Level, std::string_view text) { logged = text; });
    EXPECT_FALSE(ReadPng("no/such/picture.png"));
    EXPECT_FALSE(WritePng(Image(1, 1), "no/such/folder/picture.png"));
    Log::Redirect(before);
    // Each line replaces the one before, so this sees the failed write and not the earlier failed
    // read.
    EXPECT_NE(logged.find("no/such/folder/picture.png"), std::string::npos);
}
