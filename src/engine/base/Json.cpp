/*
 * Reads JSON through simdjson's document tree and writes it by appending to a string. Parse puts a
 * whole text into one shared document; a Json is a position in it with a share in its ownership,
 * so members and items are reached without parsing again. JsonWriter keeps no state but its text,
 * and Separate decides from the last character whether a comma is due. Its calls must therefore
 * follow the order of the text: a name before its value, and an end for each beginning.
 */
#include "engine/base/Json.h"
#include "engine/base/JsonAccess.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include <charconv>

using Element = JsonAccess::Element;

namespace {
// The parser rejects texts that are not UTF-8, so such texts may not be written.
std::string Repair(std::string_view text) {
    std::string repaired;
    while (!text.empty()) Text::AppendCharacter(repaired, Text::TakeCharacter(text));
    return repaired;
}

// The result points into the caller's buffer, which must outlive it. to_chars writes the shortest
// form that reads back as the same number; 32 characters hold any int64_t or double.
template <class Number> std::string_view ToText(Number number, std::array<char, 32>& buffer) {
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), number).ptr;
    return {buffer.data(), size_t(end - buffer.data())};
}
}

Json Json::Parse(std::string_view text) {
    // The values live in this document and not in the parser, so the next Parse on the thread
    // leaves earlier ones intact.
    const auto document = std::make_shared<simdjson::dom::document>();
    thread_local simdjson::dom::parser parser; // Keeps its buffers.
    Element root;
    if (const auto error = parser.parse_into_document(*document, text.data(), text.size()).get(root))
        throw JsonError(
            fmt::format("expected JSON, found \"{}\": {}", text.substr(0, 60), simdjson::error_message(error)));
    return JsonAccess::Make(document, root);
}

Json Json::TryParse(std::string_view text, std::string_view source) try {
    return Parse(text);
} catch (const JsonError& error) {
    Log::Error("{}: {}", source, error.what());
    return {};
}

// True only for a null written in the text; a missing value gives false here.
bool Json::IsNull() const {
    return document_ && JsonAccess::Get(*this).is_null();
}

bool Json::IsNumber() const {
    return document_ && JsonAccess::Get(*this).is_number();
}

bool Json::IsText() const {
    return document_ && JsonAccess::Get(*this).is_string();
}

bool Json::IsList() const {
    return document_ && JsonAccess::Get(*this).is_array();
}

bool Json::IsObject() const {
    return document_ && JsonAccess::Get(*this).is_object();
}

Json Json::operator[](std::string_view member) const {
    Element found;
    // An error code counts as true, so an absent member gives a missing value, and a chain such as
    // json["a"]["b"] needs no checks between.
    if (!IsObject() || JsonAccess::Get(*this).at_key(member).get(found)) return {};
    return JsonAccess::Beside(*this, found);
}

Json Json::operator[](size_t index) const {
    Element found;
    // simdjson walks the list from its start to reach an index; to visit a whole list, Items is
    // quicker.
    if (!IsList() || JsonAccess::Get(*this).at(index).get(found)) return {};
    return JsonAccess::Beside(*this, found);
}

std::vector<Json> Json::Items() const {
    std::vector<Json> items;
    if (!IsList()) return items;
    for (const Element item : simdjson::dom::array(JsonAccess::Get(*this)))
        items.push_back(JsonAccess::Beside(*this, item));
    return items;
}

std::vector<Json::Member> Json::Members() const {
    std::vector<Member> members;
    if (!IsObject()) return members;
    for (const auto& [name, value] : simdjson::dom::object(JsonAccess::Get(*this)))
        members.push_back({std::string(name), JsonAccess::Beside(*this, value)});
    return members;
}

bool Json::AsBool(bool otherwise) const {
    bool value;
    return document_ && !JsonAccess::Get(*this).get(value) ? value : otherwise;
}

int Json::AsInt(int otherwise) const {
    const int64_t value = AsLong(otherwise);
    // A number that int can't hold gives the default: 3000000000 would turn into -1294967296,
    // which differs.
    return value == int(value) ? int(value) : otherwise;
}

int64_t Json::AsLong(int64_t otherwise) const {
    int64_t value;
    // simdjson doesn't turn fractions into whole numbers: even 2.0 gives the default here, while
    // AsDouble accepts 2 as well.
    return document_ && !JsonAccess::Get(*this).get(value) ? value : otherwise;
}

float Json::AsFloat(float otherwise) const {
    return float(AsDouble(otherwise));
}

double Json::AsDouble(double otherwise) const {
    double value;
    return document_ && !JsonAccess::Get(*this).get(value) ? value : otherwise;
}

std::string_view Json::AsText(std::string_view otherwise) const {
    std::string_view value;
    return document_ && !JsonAccess::Get(*this).get(value) ? value : otherwise;
}

void JsonWriter::Separate() {
    // No comma at the start or after an opening bracket or colon. A text value can't mislead this,
    // as it ends with its quote.
    if (!text_.empty() && std::string_view("{[:").find(text_.back()) == std::string_view::npos) text_ += ',';
}

void JsonWriter::Begin(char bracket) {
    Separate();
    text_ += bracket;
}

void JsonWriter::Name(std::string_view name) {
    // Write adds the comma and the escapes; the colon then keeps the value from getting a comma of
    // its own.
    Write(name);
    text_ += ':';
}

void JsonWriter::Null() {
    WriteRaw("null");
}

void JsonWriter::Write(std::string_view text) {
    // Repair must return valid UTF-8, or this call would repeat without end.
    if (!simdjson::validate_utf8(text)) return Write(Repair(text));
    Separate();
    text_ += '"';
    for (const char c : text) {
        if (c == '"' || c == '\\') text_ += '\\';
        if (uint8_t(c) >= 0x20)
            text_ += c;
        else
            text_ += fmt::format("\\u{:04x}", c);
    }
    text_ += '"';
}

void JsonWriter::Write(float number) {
    std::array<char, 32> buffer;
    // JSON has no infinity or NaN. A null in their place makes AsFloat return its default and
    // ReadValue leave its target alone.
    std::isfinite(number) ? WriteRaw(ToText(number, buffer)) : Null();
}

void JsonWriter::Write(double number) {
    std::array<char, 32> buffer;
    std::isfinite(number) ? WriteRaw(ToText(number, buffer)) : Null();
}

void JsonWriter::WriteRaw(std::string_view text) {
    Separate();
    text_ += text;
}

void JsonWriter::WriteNumber(int64_t number) {
    std::array<char, 32> buffer;
    WriteRaw(ToText(number, buffer));
}
