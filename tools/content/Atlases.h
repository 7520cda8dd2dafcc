// Drawn sprites as textures.
#pragma once
#include <filesystem>
#include <set>
#include <string>

// A folder with atlas.json and NAME.png, as the art's build.mjs leaves it, without the sprites in `apart`.
void WriteAtlas(const std::filesystem::path& drawings, const std::set<std::string>& apart,
                const std::filesystem::path& pack);
void WritePicture(const std::filesystem::path& png, const std::filesystem::path& pack);
