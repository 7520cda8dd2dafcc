/*
 * Copies values between a described record and a protobuf message, pairing their fields by name at
 * run time. Both directions go through ForSharedFields, which passes over fields without a partner
 * or with one of another sort, so these keep the value they had. Numbers travel as int64_t, which
 * lets every supported kind of number meet every other one.
 */
#include "protocol/SharedFields.h"
#include "engine/base/Text.h"
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <map>

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {
// Stage_Id and stageId both become stageid.
std::string PlainName(std::string_view name) {
    return Text::Replace(Text::ToLower(name), "_", "");
}

bool HoldsOneNumber(ValueKind kind) {
    return kind == ValueKind::Bool || kind == ValueKind::Int32 || kind == ValueKind::UInt32 ||
           kind == ValueKind::Int64 || kind == ValueKind::Enum;
}
// Unsigned and floating-point fields of a message don't count, so a record's field of that name is
// passed over.
bool HoldsOneNumber(const FieldDescriptor& field) {
    const auto type = field.cpp_type();
    return !field.is_repeated() && (type == FieldDescriptor::CPPTYPE_INT32 || type == FieldDescriptor::CPPTYPE_INT64 ||
                                    type == FieldDescriptor::CPPTYPE_BOOL || type == FieldDescriptor::CPPTYPE_ENUM);
}
bool HoldsOneText(const FieldDescriptor& field) {
    return !field.is_repeated() && field.cpp_type() == FieldDescriptor::CPPTYPE_STRING;
}

// Calls the action with each field of the record and the one of the message that has its name and can hold its value.
template <class Action> void ForSharedFields(const TypeInfo& type, const Message& message, Action&& action) {
    std::map<std::string, const FieldDescriptor*> byName;
    // Of two fields with the same plain name, the later one in the descriptor wins.
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i)
        byName[PlainName(message.GetDescriptor()->field(i)->name())] = message.GetDescriptor()->field(i);
    for (const FieldInfo& own : type.AllFields()) {
        const auto found = byName.find(PlainName(own.name));
        if (found == byName.end()) continue;
        // Text goes with text and number with number; a mixed pair is skipped without an error.
        const bool fits = own.value->kind == ValueKind::Text
                              ? HoldsOneText(*found->second)
                              : HoldsOneNumber(own.value->kind) && HoldsOneNumber(*found->second);
        if (fits) action(own, found->second);
    }
}

int64_t ReadNumber(const FieldInfo& field, const void* record) {
    const void* value = field.In(record);
    switch (field.value->kind) {
    case ValueKind::Bool: return *static_cast<const bool*>(value);
    case ValueKind::UInt32: return *static_cast<const uint32_t*>(value);
    case ValueKind::Int64: return *static_cast<const int64_t*>(value);
    // Int32 and Enum come here, so an enumeration in a described record must be stored as an int.
    default: return *static_cast<const int*>(value);
    }
}
void WriteNumber(const FieldInfo& field, void* record, int64_t number) {
    void* value = field.In(record);
    switch (field.value->kind) {
    case ValueKind::Bool: *static_cast<bool*>(value) = number != 0; break;
    // A uint32_t of 3'000'000'000 stands in an int32 field as -1'294'967'296; this cast brings the
    // old value back.
    case ValueKind::UInt32: *static_cast<uint32_t*>(value) = uint32_t(number); break;
    case ValueKind::Int64: *static_cast<int64_t*>(value) = number; break;
    // Keeps the low 32 bits only: 2^32 + 5 arrives as 5.
    default: *static_cast<int*>(value) = int(number);
    }
}
}

void Protocol::CopyFields(const TypeInfo& type, const void* record, Message& message) {
    const auto& values = *message.GetReflection();
    ForSharedFields(type, message, [&](const FieldInfo& from, const FieldDescriptor* to) {
        if (from.value->kind == ValueKind::Text)
            return values.SetString(&message, to, *static_cast<const std::string*>(from.In(record)));
        const int64_t number = ReadNumber(from, record);
        switch (to->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT64: return values.SetInt64(&message, to, number);
        case FieldDescriptor::CPPTYPE_BOOL: return values.SetBool(&message, to, number != 0);
        case FieldDescriptor::CPPTYPE_ENUM: return values.SetEnumValue(&message, to, int(number));
        // Just int32 is left for the default, because HoldsOneNumber lets no other type through.
        default: return values.SetInt32(&message, to, int(number));
        }
    });
}

// Goes by the message's schema, not by what is set: a field that is absent from the message
// overwrites the record's with its default.
void Protocol::CopyFields(const Message& message, const TypeInfo& type, void* record) {
    const auto& values = *message.GetReflection();
    ForSharedFields(type, message, [&](const FieldInfo& to, const FieldDescriptor* from) {
        if (to.value->kind == ValueKind::Text) {
            *static_cast<std::string*>(to.In(record)) = values.GetString(message, from);
            return;
        }
        switch (from->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT64: return WriteNumber(to, record, values.GetInt64(message, from));
        case FieldDescriptor::CPPTYPE_BOOL: return WriteNumber(to, record, values.GetBool(message, from));
        case FieldDescriptor::CPPTYPE_ENUM: return WriteNumber(to, record, values.GetEnumValue(message, from));
        default: return WriteNumber(to, record, values.GetInt32(message, from));
        }
    });
}
