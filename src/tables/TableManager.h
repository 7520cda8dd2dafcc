// What most of the game asks the tables for: texts and constants.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class TableManager {
public:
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
