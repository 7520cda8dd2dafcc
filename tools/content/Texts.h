// The texts that players read. A source has the keys in its first column, AliasID, and a column for each language,
// named by its code. Any number of sources, by theme, make one table for each language; empty fields are left out, so
// that the game falls back on English.
#pragma once
#include <filesystem>
#include <set>
#include <string>
#include <vector>

std::set<std::string> FindLanguages(const std::vector<std::filesystem::path>& sources);
void WriteTexts(const std::vector<std::filesystem::path>& sources, const std::string& language,
                const std::filesystem::path& pack);
