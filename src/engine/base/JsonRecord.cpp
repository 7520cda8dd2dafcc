/*
 * Moves described records between memory and JSON, led by their TypeInfo and ValueInfo instead of
 * code for each type. For reading, Reader::Record pairs members with fields and hands each to
 * Value, which goes by the kind and returns to Record or List for what is nested. Writing mirrors
 * this with WriteRecord, WriteValue and WriteList. Objects, assets and custom types are read by
 * the caller's function, and fields of these kinds are left out in writing.
 */
#include "engine/base/JsonRecord.h"
#include "engine/base/JsonAccess.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"

using Element = JsonAccess::Element;

namespace {
[[noreturn]] void Refuse(std::string_view expected, Element found) {
    // Only the first 60 characters are shown, so that a large value doesn't flood the message.
    const std::string text = simdjson::minify(found);
    throw JsonError(fmt::format("expected {}, found {}", expected, std::string_view(text).substr(0, 60)));
}

template <class T> T Take(Element json, std::string_view expected) {
    T value;
    if (json.get(value)) Refuse(expected, json);
    return value;
}

template <class Int> Int TakeWhole(Element json) {
    const auto number = Take<int64_t>(json, "a whole number");
    // The cast changes what doesn't fit: -1 read as uint32_t becomes 4294967295, which differs
    // from -1 and is refused.
    if (number != Int(number)) Refuse(fmt::format("a whole number of {} bits", sizeof(Int) * 8), json);
    return Int(number);
}

int TakeEnum(Element json, const EnumTable& names) {
    std::string_view name;
    // What isn't a text must be a whole number. It is not looked up in the table, so numbers
    // without a name pass.
    if (json.get(name)) return TakeWhole<int>(json);
    const auto value = names.Find(name);
    if (!value) Refuse(fmt::format("a name of {}", names.Name()), json);
    return *value;
}

// Lives for one call and only refers to its arguments. The root is kept because special values are
// handed on as Json, which needs a share in the document.
class Reader {
public:
    Reader(const Json& root, const ReadSpecialValue& special) : root_(root), special_(special) {}

    void Record(Element json, const TypeInfo& type, void* record) const {
        const std::vector<FieldInfo>& fields = type.AllFields();
        size_t next = 0;
        for (const auto& [name, value] : Take<simdjson::dom::object>(json, "an object")) {
            // The search starts after the last match and wraps round. With fields a, b, c in order
            // each is found at the first comparison; an a that follows c is found in the second
            // loop.
            const FieldInfo* field = FindFrom(next, fields, name);
            if (!field) continue;
            next = size_t(field - fields.data()) + 1;
            try {
                Value(value, *field->value, field->In(record));
            } catch (const JsonError& error) {
                // Each level puts its own place in front, so an error deep inside reads like
                // "Outer.inner: Inner.x: expected a number, found true".
                throw JsonError(fmt::format("{}.{}: {}", type.name, name, error.what()));
            }
        }
        // Runs for nested records too, and for an object without members. After an error it
        // doesn't run, and the fields read so far keep their new values.
        if (type.afterReading) type.afterReading(record);
    }

    void Value(Element json, const ValueInfo& info, void* to) const {
        if (json.is_null()) return;
        // The type of the argument decides how many bytes are written, so each case must pass
        // exactly the field's type. Without the cast to float below, a double would overwrite
        // whatever follows the field.
        const auto set = [to](auto value) { *static_cast<decltype(value)*>(to) = value; };
        switch (info.kind) {
        case ValueKind::Bool: return set(Take<bool>(json, "true or false"));
        case ValueKind::Int32: return set(TakeWhole<int32_t>(json));
        case ValueKind::UInt32: return set(TakeWhole<uint32_t>(json));
        case ValueKind::Int64: return set(Take<int64_t>(json, "a whole number"));
        case ValueKind::Float: return set(float(Take<double>(json, "a number")));
        case ValueKind::Double: return set(Take<double>(json, "a number"));
        case ValueKind::Text: *static_cast<std::string*>(to) = Take<std::string_view>(json, "a text"); return;
        case ValueKind::Enum: return set(TakeEnum(json, *info.names));
        case ValueKind::Floats: return Floats(json, info.count, static_cast<float*>(to));
        case ValueKind::Record: return Record(json, info.record(), to);
        case ValueKind::List: return List(json, info, to);
        case ValueKind::Object:
        case ValueKind::Asset:
        case ValueKind::Custom: break;
        }
        // Calling an empty std::function would throw another type of exception, which callers that
        // catch JsonError would miss.
        if (!special_) Refuse(fmt::format("nothing that stands for a {}", info.className), json);
        special_(JsonAccess::Beside(root_, json), info, to);
    }

private:
    // Members mostly come in the order of the fields.
    static const FieldInfo* FindFrom(size_t start, const std::vector<FieldInfo>& fields, std::string_view name) {
        for (size_t i = start; i < fields.size(); ++i)
            if (fields[i].name == name) return &fields[i];
        for (size_t i = 0; i < start; ++i)
            if (fields[i].name == name) return &fields[i];
        return nullptr;
    }

    static void Floats(Element json, size_t count, float* to) {
        // Only four floats can be a colour; a text for any other count is refused below as no
        // list.
        if (json.is_string() && count == 4) {
            const auto color = Color::Parse(Take<std::string_view>(json, "a text"));
            if (!color) Refuse("a colour like #FF8000", json);
            std::memcpy(to, &*color, sizeof *color);
            return;
        }
        const auto numbers = Take<simdjson::dom::array>(json, "a list of numbers");
        // Checked before anything is stored, as the loop below trusts the count and would write
        // past the field.
        if (numbers.size() != count) Refuse(fmt::format("{} numbers", count), json);
        for (const Element number : numbers) *to++ = float(Take<double>(number, "a number"));
    }

    void List(Element json, const ValueInfo& info, void* list) const {
        const auto items = Take<simdjson::dom::array>(json, "a list");
        // Emptying the list first makes all items new. Otherwise a member absent from the text
        // would keep the value of the old item at that index.
        info.listResize(list, 0);
        // Counted by walking, since the size() of a simdjson array stops at 0xFFFFFF.
        info.listResize(list, size_t(std::distance(items.begin(), items.end())));
        size_t index = 0;
        for (const Element item : items) {
            // A std::vector<bool> packs its items into bits, which have no address, so its listAt
            // is empty. Its items bypass Value, and a null among them is refused instead of
            // skipped.
            if (info.listAt)
                Value(item, *info.element, info.listAt(list, index++));
            else
                (*static_cast<std::vector<bool>*>(list))[index++] = Take<bool>(item, "true or false");
        }
    }

    const Json& root_;
    const ReadSpecialValue& special_;
};

bool IsWritten(const ValueInfo& info) {
    // A list is judged by its items: a list of assets is left out just like a single asset.
    const ValueInfo& value = info.kind == ValueKind::List ? *info.element : info;
    return value.kind != ValueKind::Object && value.kind != ValueKind::Asset && value.kind != ValueKind::Custom;
}

void WriteValue(JsonWriter& writer, const ValueInfo& info, const void* value);

void WriteList(JsonWriter& writer, const ValueInfo& info, const void* list) {
    writer.BeginList();
    for (size_t i = 0; i < info.listSize(list); ++i) {
        if (info.listAt)
            WriteValue(writer, *info.element, info.listAt(const_cast<void*>(list), i));
        else
            writer.Write(bool((*static_cast<const std::vector<bool>*>(list))[i]));
    }
    writer.EndList();
}

void WriteValue(JsonWriter& writer, const ValueInfo& info, const void* value) {
    // The type passed in says how to read the memory and thereby picks the overload of Write.
    const auto write = [&]<class T>(std::type_identity<T>) { writer.Write(*static_cast<const T*>(value)); };
    switch (info.kind) {
    case ValueKind::Bool: return write(std::type_identity<bool>());
    // Enumerations are read from memory as int32_t, so a described one must have that size;
    // TakeEnum's int makes the same demand in reading.
    case ValueKind::Enum:
    case ValueKind::Int32: return write(std::type_identity<int32_t>());
    case ValueKind::UInt32: return write(std::type_identity<uint32_t>());
    case ValueKind::Int64: return write(std::type_identity<int64_t>());
    case ValueKind::Float: return write(std::type_identity<float>());
    case ValueKind::Double: return write(std::type_identity<double>());
    case ValueKind::Text: return write(std::type_identity<std::string>());
    case ValueKind::Record: return WriteRecord(writer, info.record(), value);
    case ValueKind::List: return WriteList(writer, info, value);
    case ValueKind::Floats:
        writer.BeginList();
        for (uint32_t i = 0; i < info.count; ++i) writer.Write(static_cast<const float*>(value)[i]);
        return writer.EndList();
    // IsWritten looks only one list deep. A null for anything deeper keeps the list's length and
    // the text valid.
    default: return writer.Null();
    }
}

}

void ReadRecord(const Json& json, const TypeInfo& type, void* record, const ReadSpecialValue& special) {
    // A missing record is an error, while ReadValue lets a missing value pass. The check must come
    // first, as JsonAccess::Get needs a document.
    if (!json) throw JsonError(fmt::format("expected a {}, found nothing", type.name));
    Reader(json, special).Record(JsonAccess::Get(json), type, record);
}

void ReadValue(const Json& json, const ValueInfo& info, void* value, const ReadSpecialValue& special) {
    if (json) Reader(json, special).Value(JsonAccess::Get(json), info, value);
}

void WriteRecord(JsonWriter& writer, const TypeInfo& type, const void* record) {
    writer.BeginObject();
    for (const FieldInfo& field : type.AllFields()) {
        // The name is left out as well, so reading the text back leaves such a field as it was.
        if (!IsWritten(*field.value)) continue;
        writer.Name(field.name);
        WriteValue(writer, *field.value, field.In(record));
    }
    writer.EndObject();
}

void LogUnreadableRecord(const TypeInfo& type, const JsonError& error) {
    Log::Error("{} can't be read: {}", type.name, error.what());
}
