// Where the running program finds its own files. It looks nowhere else, so nobody's stray folder can get into the game.
#pragma once
#include <filesystem>

std::filesystem::path ProgramFolder();

// Beside the program or, once it is installed in PREFIX/lib/NAME, in PREFIX/share/NAME.
std::filesystem::path FindData(const std::filesystem::path& name);
