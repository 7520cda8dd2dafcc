// What most of the game asks the tables for: texts and constants.
#pragma once
#include "engine/base/Delegate.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class TableManager {
public:
    // ---- Loading: all tables at once, each built as it arrives ----
    inline static int BundleLoadCount = 0; // still under way; goes down for a missing or damaged one too
    static void LoadAllTables();
    // Replaces the texts of the current language; a language without a table leaves the fallback's. Then calls back.
    static void LoadLocaleTable(std::string_view languageCode, const Action& onLoaded = {});
    static void Clear(); // before everything is loaded anew

    // The texts that launcher and title show before there are tables, in the current language.
    static std::string GetBuildInText(std::string_view key);

    static std::string GetLocaleText(std::string_view key); // a key without a text is answered as it stands

    static std::string GetConstString(std::string_view name);
    // The default, and a line in the log, when the name is missing.
    static int GetConstInt(std::string_view name, int otherwise = 0);
    static float GetConstFloat(std::string_view name, float otherwise = 0);
    static std::optional<std::vector<int>> GetConstIntArray(std::string_view name, bool isLogged = true);

    // What the player has that the tables don't know.
    static void AddTableVerificationResult(std::string message);
    static inline std::vector<std::string> listTableVerificatioResult;
};
