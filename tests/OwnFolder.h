// A folder of this process alone, so that test programs can run beside each other. It goes with the process.
#pragma once
#include <filesystem>
#include <fmt/format.h>
#include <unistd.h>

inline std::filesystem::path OwnFolder(const char* name) {
    static const struct Own {
        std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("petalkin-{}", getpid());
        ~Own() {
            std::error_code ignored;
            std::filesystem::remove_all(folder, ignored);
        }
    } own;
    return own.folder / name;
}
