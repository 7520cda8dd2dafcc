// Described records as JSON objects: the fields of the base class first, then those of the class, in the order
// described. Enumerations are numbers, vectors and colours lists of numbers.
#pragma once
#include "engine/base/Json.h"
#include "engine/base/Reflect.h"
#include <functional>

template <class T> std::string ToJson(const T& record);
template <class T> T FromJson(std::string_view text); // Throws JsonError.
// Empty for an empty text, and for an unreadable one, which is logged.
template <class T> std::optional<T> TryFromJson(std::string_view text);

// Handles to objects and assets, and custom types, mean something only to their own layer, which reads them itself.
using ReadSpecialValue = std::function<void(const Json& json, const ValueInfo& info, void* value)>;

// After the fields the class's fix-up runs. Absent members and nulls change nothing, unknown ones are skipped. A value
// of a wrong type throws JsonError.
void ReadRecord(const Json& json, const TypeInfo& type, void* record, const ReadSpecialValue& special = {});
// Enumerations may also be names, and colours texts like #FF8000.
void ReadValue(const Json& json, const ValueInfo& info, void* value, const ReadSpecialValue& special = {});
void WriteRecord(JsonWriter& writer, const TypeInfo& type, const void* record);

template <class T> std::string ToJson(const T& record) {
    JsonWriter writer;
    WriteRecord(writer, T::StaticType(), &record);
    return writer.Take();
}

template <class T> T FromJson(std::string_view text) {
    T record;
    ReadRecord(Json::Parse(text), T::StaticType(), &record);
    return record;
}

void LogUnreadableRecord(const TypeInfo& type, const JsonError& error);
template <class T> std::optional<T> TryFromJson(std::string_view text) try {
    return text.empty() ? std::nullopt : std::optional(FromJson<T>(text));
} catch (const JsonError& error) {
    LogUnreadableRecord(T::StaticType(), error);
    return std::nullopt;
}
