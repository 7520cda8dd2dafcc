/*
 * Keeps numbers and texts in a map in memory and stores it as one JSON object. Setters change only
 * the map; Save replaces the whole file if anything differs, so many writes in a frame cost one.
 * Load has to come first, since it names the file and empties the map. A second file, the copy, is
 * written by flushes and read when the first cannot be.
 */
#include "engine/device/Settings.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include <map>
#include <variant>

namespace {
using Value = std::variant<int, std::string>;

std::map<std::string, Value, std::less<>> values;
std::filesystem::path file;
int changes = 0;
// hasChanged: the map is ahead of the file. isFlushed: a flush has nothing to add. hasFailed: the
// error is already in the log.
bool hasChanged = false, isFlushed = true, hasFailed = false;

// The state as it was last flushed, for the day on which the file itself is damaged.
std::filesystem::path CopyOf(std::filesystem::path path) {
    return path += ".copy";
}

bool TryRead(const std::filesystem::path& from) {
    try {
        // A missing file is normal on a first start and is not logged; damage is.
        if (!std::filesystem::exists(from)) return false;
        const Bytes text = Files::Read(from);
        const Json settings = Json::Parse(text.Text());
        if (!settings.IsObject()) throw JsonError("expected an object");
        for (const auto& [key, value] : settings.Members()) {
            if (value.IsNumber()) values[key] = value.AsInt();
            if (value.IsText()) values[key] = std::string(value.AsText());
        }
        return true;
    } catch (const std::exception& error) {
        Log::Error("{}: expected settings, found damage: {}", from.string(), error.what());
        return false;
    }
}

template <class T> const T* Find(std::string_view key) {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

void Set(std::string_view key, Value value) {
    const auto found = values.find(key);
    // Compares the type too: the number 1 and the text 1 differ.
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    hasChanged = true;
    ++changes;
}

std::string Write() {
    JsonWriter writer;
    writer.BeginObject();
    for (const auto& [key, value] : values) {
        writer.Name(key);
        std::visit([&](const auto& plain) { writer.Write(plain); }, value);
    }
    writer.EndObject();
    return writer.Take();
}
}

int Settings::GetInt(std::string_view key, int absent) {
    const int* value = Find<int>(key);
    return value ? *value : absent;
}

std::string Settings::GetText(std::string_view key, std::string_view absent) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(absent);
}

void Settings::SetInt(std::string_view key, int value) {
    Set(key, value);
}

void Settings::SetText(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

bool Settings::Has(std::string_view key) {
    return values.contains(key);
}

void Settings::DeleteAll() {
    // Keeps an earlier change that is not saved yet, even if the map is empty by now.
    hasChanged |= !values.empty();
    values.clear();
    ++changes;
}

int Settings::CountChanges() {
    return changes;
}

void Settings::Load(std::filesystem::path from) {
    file = std::move(from);
    values.clear();
    hasChanged = hasFailed = false;
    isFlushed = TryRead(file);
    // What came from the copy counts as a change, so the next Save restores the main file.
    if (!isFlushed) hasChanged = TryRead(CopyOf(file));
}

void Settings::Save(bool flush) {
    if (file.empty() || !(hasChanged || (flush && !isFlushed))) return;
    try {
        const std::string text = Write();
        Files::Replace(file, text);
        hasChanged = hasFailed = false;
        if (flush) Files::Replace(CopyOf(file), text, true);
        isFlushed = flush;
    } catch (const std::exception& error) {
        // Until a save succeeds, only the first failure is logged, or each frame could add a line.
        if (!std::exchange(hasFailed, true)) Log::Error("settings are kept in memory only: {}", error.what());
    }
}
