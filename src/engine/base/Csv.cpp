/*
 * Splits one row off the front of a text and moves the view past its line break.
 */
#include "engine/base/Csv.h"

std::vector<std::string> TakeCsvRow(std::string_view& rest) {
    std::vector<std::string> fields(1);
    bool isQuoted = false;
    size_t i = 0;
    for (; i < rest.size() && (isQuoted || rest[i] != '\n'); ++i) {
        const char c = rest[i];
        if (c == '"') {
            // Two quotes inside a quoted field stand for one: "a""b" gives a"b.
            const bool isDoubled = isQuoted && i + 1 < rest.size() && rest[i + 1] == '"';
            if (isDoubled)
                fields.back() += rest[++i];
            else
                isQuoted = !isQuoted;
        } else if (c == ',' && !isQuoted) {
            fields.emplace_back();
        } else if (c != '\r' || isQuoted) {
            fields.back() += c;
        }
    }
    // Without a final line break, i already equals the size.
    rest.remove_prefix(std::min(i + 1, rest.size()));
    return fields;
}
