// Loads the tables, checks them, and answers what most of the game asks them for: texts and constants. Rows are found
// through the tables themselves: Table::Quest.TryGetQuestById(5).
#pragma once
#include "engine/base/Delegate.h"
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class ScoreKind : int;

class TableManager {
public:
    // ---- Loading: all at once. The look-ups are there once the count is back at 0 ----
    inline static int BundleLoadCount = 0; // Still under way; goes down for a missing or damaged one too.
    static void LoadAllTables();
    // Replaces the texts of the current language, which stay if the new one has no table. Then calls back and tells
    // whether it has one. No code: the current one.
    static void LoadLocaleTable(std::string_view languageCode, const Delegate<void(bool)>& onLoaded = {});
    static void ResetLocaleTable(); // From now on all texts are those of the fallback.
    // False if one is missing or has a fault, or lacks rows that stages or the player's file need.
    static bool AreTablesWhole();
    static void Clear(); // All tables are loaded again after it.

    // The texts that launcher and title show before there are tables, in the current language.
    static std::string GetBuiltInText(std::string_view key);

    static std::string GetLocaleText(std::string_view key); // A key without a text is returned unchanged.

    static std::string GetConstString(std::string_view name);
    // The default, and a line in the log, when the name is missing or its float is no number.
    static int GetConstInt(std::string_view name, int otherwise = 0);
    static float GetConstFloat(std::string_view name, float otherwise = 0);
    static std::optional<std::vector<int>> GetConstIntArray(std::string_view name, bool isLogged = true);

    static int CalculateScore(ScoreKind kind, int count, int combo);

    // ---- For those who write tables: what rows refer to and is not there ----
    static bool VerifyTables();                                  // True if it found faults.
    static void AddTableVerificationResult(std::string message); // Also what the player has that the tables don't know.
    static inline std::vector<std::string> listTableVerificationResult;
};
