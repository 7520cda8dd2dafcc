// Saves the readable rows of a damaged database file.
#pragma once
#include <filesystem>
#include <string_view>

struct RescuedDatabase {
    bool isWholeCopy = false;
    int rows = 0;                  // The number that was read one by one.
    std::filesystem::path damaged; // The place where the old file is kept, if there was one.
};

// Puts the older copy in the place of a damaged or missing file, as a whole: rows of two times would give goods twice
// or take them. Only if the copy is damaged too, the new file gets the rows that can still be read of either. If there
// is nothing to read, it throws: both may be sound files that this program doesn't understand. Neither file may be
// open. If the process ends in between, the old file is unchanged.
RescuedDatabase RescueDatabase(const std::filesystem::path& file, std::string_view password,
                               const std::filesystem::path& copy = {});

bool IsSoundDatabase(const std::filesystem::path& file, std::string_view password);
