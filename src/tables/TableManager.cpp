#include "tables/TableManager.h"
#include "engine/base/Log.h"
#include "tables/BuildInLocale.h"
#include "tables/Const.h"
#include "tables/Locale.h"
#include "util/Parsing.h"

namespace {
const Table::tb_Const* FindConst(std::string_view name, std::string_view otherwise) {
    const auto* row = Table::Const.TryGetConstById(name);
    if (!row) DebugLog::Log(fmt::format("no constant {}: {} is used", name, otherwise));
    return row;
}
}

void TableManager::LoadAllTables() {
    NOT_BUILT();
}
void TableManager::LoadLocaleTable(std::string_view, const Action&) {
    NOT_BUILT();
}
void TableManager::Clear() {
    NOT_BUILT();
}
std::string TableManager::GetBuildInText(std::string_view key) {
    return Table::GetBuildInLocale().GetText(key);
}

std::string TableManager::GetLocaleText(std::string_view key) {
    const auto* text = Table::Locale.TryGetLocaleByAliasId(key);
    if (text && !text->Value.empty()) return text->Value;
    const auto* fallback = Table::FallbackLocale.TryGetLocaleByAliasId(key);
    return fallback ? fallback->Value : std::string(key);
}

std::string TableManager::GetConstString(std::string_view name) {
    const auto* row = Table::Const.TryGetConstById(name);
    return row ? row->Value : std::string();
}

int TableManager::GetConstInt(std::string_view name, int otherwise) {
    const auto* row = FindConst(name, std::to_string(otherwise));
    return row ? GameUtil::ParseIntOrZero(row->Value) : otherwise;
}

float TableManager::GetConstFloat(std::string_view name, float otherwise) {
    const auto* row = FindConst(name, fmt::to_string(otherwise));
    return row ? GameUtil::ParseFloat(row->Value) : otherwise;
}

std::optional<std::vector<int>> TableManager::GetConstIntArray(std::string_view name, bool isLogged) {
    const auto* row = isLogged ? FindConst(name, "no list") : Table::Const.TryGetConstById(name);
    return row ? std::optional(GameUtil::ParseIntArray(row->Value)) : std::nullopt;
}

void TableManager::AddTableVerificationResult(std::string message) {
    DebugLog::LogWarning(message);
    listTableVerificatioResult.push_back(std::move(message));
}
