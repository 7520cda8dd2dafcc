// What is left of a damaged database file.
#pragma once
#include <filesystem>
#include <string_view>

struct RescuedDatabase {
    int rows = 0;
    bool isFromCopy = false;
    std::filesystem::path damaged; // the place where the old file is kept
};

// Puts a new file in the place of a damaged one, with every row that can still be read of it, or of its older copy when
// that holds more. Nobody may have them open. A process that ends in between leaves the old file as it was.
RescuedDatabase RescueDatabase(const std::filesystem::path& file, std::string_view password,
                               const std::filesystem::path& copy = {});
