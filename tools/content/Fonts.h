// Font files for the game. Those with thousands of letters keep only what is needed, and are packed as they are read:
// to open a compressed one would take up to 80 ms.
#pragma once
#include "engine/base/Reflect.h"
#include <filesystem>
#include <vector>

struct FontPart {
    std::string from;    // A file of an installed package.
    int index = 0;       // In a collection.
    std::string letters; // "texts": what these hold. Else all that a player may type.
    bool joined = false; // Letters change their forms with their neighbours.

    DESCRIBE_RECORD(FontPart, void, from, index, letters, joined)
};

std::filesystem::path FindFont(const std::filesystem::path& content, const std::string& name);
void WriteFontPart(const FontPart& part, const std::filesystem::path& font,
                   const std::vector<std::filesystem::path>& texts, const std::filesystem::path& pack);
