/*
 * Joins tables that have a column for each language into one table of keys and values for a single
 * language. Both public functions read the first line through ReadHead, which checks it and leaves
 * the rows in rest. FindLanguages gathers the column names, and WriteTexts takes one of them and
 * looks up its column in each source anew. The pack is replaced at the very end, so bad input
 * throws before anything is written.
 */
#include "tools/content/Texts.h"
#include "engine/base/Csv.h"
#include "engine/base/Files.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

using std::filesystem::path;

namespace {
std::string Quoted(std::string_view text) {
    std::string quoted = "\"";
    // A quote inside a field is doubled: a"b becomes "a""b".
    for (const char c : text) quoted += c == '"' ? "\"\"" : std::string(1, c);
    return quoted + '"';
}

std::vector<std::string> ReadHead(std::string_view& rest, const path& source) {
    // An empty file counts as one empty field, so that head[0] exists and the error below is
    // thrown.
    const auto head = rest.empty() ? std::vector<std::string>(1) : TakeCsvRow(rest);
    if (head[0] != "AliasID")
        throw std::runtime_error(
            fmt::format("{}: expected AliasID and languages in the first line, found {}", source.string(), head[0]));
    return head;
}
}

std::set<std::string> FindLanguages(const std::vector<path>& sources) {
    std::set<std::string> languages;
    for (const path& source : sources) {
        const Bytes bytes = Files::Read(source);
        std::string_view rest = bytes.Text();
        const auto head = ReadHead(rest, source);
        languages.insert(head.begin() + 1, head.end());
    }
    return languages;
}

void WriteTexts(const std::vector<path>& sources, const std::string& language, const path& pack) {
    std::string texts = "AliasID,Value\n";
    // Shared by all sources: a key may stand in only one of them, even where its text is empty.
    std::set<std::string> keys;
    for (const path& source : sources) {
        const Bytes bytes = Files::Read(source);
        std::string_view rest = bytes.Text();
        const auto head = ReadHead(rest, source);
        // A source without the language gives head.size(). With AliasID, en and de that is 3, and
        // as longer rows are refused below, no row has a field 3 and nothing is added.
        const size_t column = size_t(std::ranges::find(head, language) - head.begin());
        while (!rest.empty()) {
            const auto row = TakeCsvRow(rest);
            if (row[0].empty()) continue;
            if (!keys.insert(row[0]).second)
                throw std::runtime_error(fmt::format("{}: {} has a text already", source.string(), row[0]));
            if (row.size() > head.size())
                throw std::runtime_error(fmt::format("{}: {}: expected {} fields, found {}; are there quotes missing?",
                                                     source.string(), row[0], head.size(), row.size()));
            if (column < row.size() && !row[column].empty()) texts += Quoted(row[0]) + ',' + Quoted(row[column]) + '\n';
        }
    }
    Files::Replace(pack, texts);
}
