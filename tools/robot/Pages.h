// The book of pictures: how the game looks, page by page. Each script of tests/book is a chapter; the folder beside it
// has its pages, made smaller.
#pragma once
#include <filesystem>

namespace Pages {
// Tells which pages look different from the known ones, and shows each in build/pictures/different: before, after, and
// what has changed. UPDATE_PICTURES=1 accepts them.
std::string Compare(const std::filesystem::path& known, const std::filesystem::path& seen);
}
