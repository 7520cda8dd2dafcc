// The folder of the running program.
#pragma once
#include <filesystem>

// In the program's folder or the nearest one above it that has this; if none has, beside the program.
std::filesystem::path FindBesideProgram(const std::filesystem::path& name);
