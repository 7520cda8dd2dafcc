// Values that this device remembers besides the player's state: whole numbers and texts by key. A write is seen by the
// next read and is on disk by the end of the frame; what is written within one frame is stored as a whole or not at
// all.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace Settings {
// A value of the other type reads as absent.
int GetInt(std::string_view key, int absent = 0);
std::string GetText(std::string_view key, std::string_view absent = {});
void SetInt(std::string_view key, int value);
void SetText(std::string_view key, std::string_view value);
bool Has(std::string_view key);
void DeleteAll();
int CountChanges(); // Since the program began.

void Load(std::filesystem::path file);
// Writes all changes, at the end of each frame. Before the application pauses or quits it is flushed, to outlive a
// power cut too: that costs some milliseconds.
void Save(bool flush = false);
}
