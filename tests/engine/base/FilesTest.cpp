/*
 * Writes, replaces and reads small files in a scratch folder, which is cleared first so that an
 * aborted run leaves nothing behind.
 */
#include "engine/base/Files.h"
#include <gtest/gtest.h>

TEST(Files, ReplacesWholeFilesAndTellsWhatFails) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "files-test";
    std::filesystem::remove_all(folder);
    const auto file = folder / "deep" / "note";
    Files::Replace(file, "one");
    // The explicit length 4 keeps the zero byte; without it the text would end after "t".
    Files::Replace(file, std::string_view("t\0wo", 4), true);
    EXPECT_EQ(Files::Read(file).Text(), std::string_view("t\0wo", 4));
    // A single entry shows that replacing left no helper file beside the note.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder / "deep"), {}), 1);

    std::filesystem::create_directory(folder / "taken");
    EXPECT_THROW(Files::Replace(folder / "taken", "x"), std::runtime_error);
    EXPECT_THROW(Files::Read(folder / "taken"), std::runtime_error);
    EXPECT_THROW(Files::Read(folder / "missing"), std::runtime_error);
    EXPECT_THROW(Files::Replace("/dev/full/x", "x"), std::runtime_error);
    std::filesystem::remove_all(folder);
}
