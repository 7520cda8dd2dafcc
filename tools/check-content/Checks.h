// Each check logs what it finds; every warning and error is a fault.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

class Json;

void CheckEffects();   // Their sprites, and the effects that they use.
void CheckPlaces();    // The pieces of the maps and of the title.
void CheckTemplates(); // Parts of a view that a template has forgotten.
void CheckTexts();     // Keys without a text, and texts without a use or a language.
void CheckRoom();      // Labels that are too small for a language.
void CheckLessons();   // Steps that can't be played; after the tables.
void CheckTables();    // Rows that refer to what is not there.

std::vector<std::filesystem::path> PackFiles(std::string_view folder, std::string_view extension); // By name.
std::string AddressOf(const std::filesystem::path& file);
Json ReadJson(const std::filesystem::path& file);
bool IsTextKey(std::string_view text); // COMMON_OK.
