// The licences of everything that ends up in the packs, for players to read.
#pragma once
#include <filesystem>
#include <vector>

std::vector<std::filesystem::path> CreditSources(const std::filesystem::path& content);
void WriteCredits(const std::filesystem::path& content, const std::filesystem::path& pack);
