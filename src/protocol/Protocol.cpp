/*
 * Encodes, decodes, packs, compares, hashes and prints messages through protobuf's reflection,
 * without code for single message types. Hashing and printing walk the set fields, and VisitValue
 * hands over each value in its own type, so that overloads of HashOf and WriteValue pick the
 * treatment. Where a message must be normalised before it is encoded or compared, ChangeAll works
 * on a copy and the caller's message stays as it is. Bytes that don't parse, payloads of another
 * type and times out of range end in Protocol::Error.
 */
#include "protocol/Protocol.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/records/Encoding.h"
#include <algorithm>
#include <bit>
#include <climits>
#include <cmath>
#include <fmt/format.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/unknown_field_set.h>
#include <google/protobuf/util/time_util.h>
#include <memory>
#include <vector>

using google::protobuf::EnumDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;
using google::protobuf::UnknownField;
using google::protobuf::UnknownFieldSet;

using Protocol::Any;
using Protocol::Message;
using Protocol::Timestamp;

namespace {
// A type of its own, so that overloads can tell an enumeration from a plain int and look up the
// member's name.
struct EnumValue {
    const EnumDescriptor& type;
    int number;
};

// Hands a value of a field to the visitor as its own type. The index counts in lists only.
template <class Visitor>
void VisitValue(const Message& message, const FieldDescriptor& field, int index, Visitor&& visit) {
    const Reflection& values = *message.GetReflection();
    const bool inList = field.is_repeated();
    switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
        return visit(inList ? values.GetRepeatedInt32(message, &field, index) : values.GetInt32(message, &field));
    case FieldDescriptor::CPPTYPE_INT64:
        return visit(inList ? values.GetRepeatedInt64(message, &field, index) : values.GetInt64(message, &field));
    case FieldDescriptor::CPPTYPE_BOOL:
        return visit(inList ? values.GetRepeatedBool(message, &field, index) : values.GetBool(message, &field));
    case FieldDescriptor::CPPTYPE_FLOAT:
        return visit(inList ? values.GetRepeatedFloat(message, &field, index) : values.GetFloat(message, &field));
    case FieldDescriptor::CPPTYPE_ENUM:
        return visit(EnumValue{*field.enum_type(), inList ? values.GetRepeatedEnumValue(message, &field, index)
                                                          : values.GetEnumValue(message, &field)});
    case FieldDescriptor::CPPTYPE_STRING:
        return visit(inList ? values.GetRepeatedString(message, &field, index) : values.GetString(message, &field));
    case FieldDescriptor::CPPTYPE_MESSAGE:
        return visit(inList ? values.GetRepeatedMessage(message, &field, index) : values.GetMessage(message, &field));
    // Unsigned and double fields end here. A new kind of field needs a case above, and overloads
    // of HashOf and WriteValue that accept it.
    default: throw Protocol::Error("no message of the service has a field like " + field.full_name());
    }
}

std::vector<const FieldDescriptor*> SetFields(const Message& message) {
    std::vector<const FieldDescriptor*> fields;
    // ListFields sorts by field number and leaves out unset fields and empty lists. Unknown fields
    // aren't among them and need care of their own.
    message.GetReflection()->ListFields(message, &fields);
    return fields;
}
int CountValues(const Message& message, const FieldDescriptor& field) {
    return field.is_repeated() ? message.GetReflection()->FieldSize(message, &field) : 1;
}

// Changes a message and all messages in it.
void ChangeAll(Message& message, void (*change)(Message&)) {
    // The message itself comes first, so fields that the change clears are no longer listed below.
    // Only set fields are visited, because MutableMessage would create an absent message and so
    // change the encoding.
    change(message);
    const Reflection& values = *message.GetReflection();
    for (const FieldDescriptor* field : SetFields(message)) {
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        for (int i = 0; i < CountValues(message, *field); ++i)
            ChangeAll(field->is_repeated() ? *values.MutableRepeatedMessage(&message, field, i)
                                           : *values.MutableMessage(&message, field),
                      change);
    }
}

std::string EncodeChanged(const Message& message, void (*change)(Message&)) {
    const std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    ChangeAll(*copy, change);
    return copy->SerializeAsString();
}

void ClearNegativeZeros(Message& message) {
    const Reflection& values = *message.GetReflection();
    for (const FieldDescriptor* field : SetFields(message)) {
        // The comparison with 0 holds for -0 as well. Lists are left alone: ClearField would empty
        // the whole list, not drop one element.
        const bool isFloat = field->cpp_type() == FieldDescriptor::CPPTYPE_FLOAT && !field->is_repeated();
        if (isFloat && values.GetFloat(message, field) == 0) values.ClearField(&message, field);
    }
}

// Unknown fields keep the order of their arrival, which has no meaning.
void Sort(UnknownFieldSet& fields) {
    std::vector<const UnknownField*> order;
    for (int i = 0; i < fields.field_count(); ++i) order.push_back(&fields.field(i));
    // Stable, because values of the same number may form a list whose order counts: 7, 3, 7
    // becomes 3, 7, 7 with both 7s in their former order. The pointers lead into the old set,
    // which therefore must live until the copies are made.
    std::ranges::stable_sort(order, {}, &UnknownField::number);
    UnknownFieldSet sorted;
    for (const UnknownField* field : order) sorted.AddField(*field);
    fields.Swap(&sorted);
}
void SortUnknownFields(Message& message) {
    Sort(*message.GetReflection()->MutableUnknownFields(&message));
}

int HashOf(int value) {
    return value;
}
int HashOf(int64_t value) {
    // Folds the upper half into the lower one, so that both count: 2^32 + 5 gives 5 ^ 1 = 4.
    return int(value ^ (value >> 32));
}
int HashOf(float value) { // -0 counts as 0, as in the encoding.
    // Goes through the bits of a double: 1.0f gives 0x3FF00000, as the lower half of its bits is
    // 0.
    return value == 0 ? 0 : HashOf(std::bit_cast<int64_t>(double(value)));
}
int HashOf(const EnumValue& value) {
    return value.number;
}
int HashOf(const std::string& value) {
    return int(Text::Hash(value));
}
int HashOf(const Message& value) {
    return Protocol::Hash(value);
}

int HashOfField(const Message& message, const FieldDescriptor& field) {
    // Unsigned, so that overflow wraps around. The factor makes the order in a list count: [1, 2]
    // gives 31 × 1 + 2 = 33, [2, 1] gives 63. A bool goes to the overload for int.
    uint32_t hash = 0;
    for (int i = 0; i < CountValues(message, field); ++i)
        VisitValue(message, field, i, [&](const auto& value) { hash = 31 * hash + uint32_t(HashOf(value)); });
    return int(hash);
}

void WriteMessage(JsonWriter& json, const Message& message);

// Serves bool, int and text. For the types below, the plain overloads win over the template.
template <class T> void WriteValue(JsonWriter& json, const T& value) {
    json.Write(value);
}
void WriteValue(JsonWriter& json, int64_t value) { // Many readers of JSON know doubles only.
    json.Write(std::to_string(value));
}
void WriteValue(JsonWriter& json, float value) {
    // JSON has no literals for these three values, so they are written as text.
    std::isfinite(value) ? json.Write(value)
                         : json.Write(std::isnan(value) ? "NaN"
                                      : value > 0       ? "Infinity"
                                                        : "-Infinity");
}
void WriteValue(JsonWriter& json, const EnumValue& value) {
    // A number that the schema doesn't name, from a newer service for example, is written as it
    // is.
    const auto* member = value.type.FindValueByNumber(value.number);
    member ? json.Write(member->name()) : json.Write(value.number);
}
void WriteValue(JsonWriter& json, const Message& value) {
    if (const auto* time = dynamic_cast<const Timestamp*>(&value))
        return json.Write(google::protobuf::util::TimeUtil::ToString(*time));
    WriteMessage(json, value);
}

void WriteMessage(JsonWriter& json, const Message& message) {
    json.BeginObject();
    if (const auto* payload = dynamic_cast<const Any*>(&message)) {
        json.Name("@type"), json.Write(payload->type_url());
        // The payload may hold bytes that aren't valid text.
        json.Name("value"), json.Write(EncodeBase64(payload->value()));
        return json.EndObject();
    }
    for (const FieldDescriptor* field : SetFields(message)) {
        json.Name(field->name());
        if (field->is_repeated()) json.BeginList();
        for (int i = 0; i < CountValues(message, *field); ++i)
            VisitValue(message, *field, i, [&](const auto& value) { WriteValue(json, value); });
        if (field->is_repeated()) json.EndList();
    }
    json.EndObject();
}
}

std::string Protocol::Encode(const Message& message) {
    using namespace std::string_view_literals;
    // The suffix keeps all four bytes. Without it the view would end at the first null byte, and
    // an empty view is found in every message.
    constexpr std::string_view negativeZero = "\0\0\0\x80"sv;
    std::string encoded = message.SerializeAsString();
    // A quick test that spares most messages the copy. The four bytes may also turn up by chance
    // in other data; then the copy merely has nothing to clear.
    return encoded.find(negativeZero) == encoded.npos ? encoded : EncodeChanged(message, ClearNegativeZeros);
}

void Protocol::Decode(std::string_view bytes, Message& message) {
    // The limit keeps the cast to int from overflowing. Parsing clears the message first, so after
    // a failed parse its former content is gone.
    if (bytes.size() > INT_MAX || !message.ParseFromArray(bytes.data(), int(bytes.size())))
        throw Error(fmt::format("expected a {}, found {} bytes that are none", message.GetTypeName(), bytes.size()));
}

Any Protocol::Pack(const Message& message) {
    Any payload;
    payload.set_type_url("type.googleapis.com/" + message.GetTypeName());
    payload.set_value(Encode(message));
    return payload;
}

void Protocol::Unpack(const Any& payload, Message& message) {
    const std::string_view url = payload.type_url();
    // Only the part after the last slash counts. Without a slash, rfind gives npos, npos + 1 is 0,
    // and the whole text is compared.
    if (url.substr(url.rfind('/') + 1) != message.GetTypeName())
        throw Error(fmt::format("expected a payload of type {}, found {}", message.GetTypeName(), url));
    Decode(payload.value(), message);
}

// Messages of different types can have the same bytes, two empty ones for instance, hence the
// comparison of descriptors. Sorting keeps the arrival order of unknown fields out of the result.
bool Protocol::Equals(const Message& a, const Message& b) {
    // The runtime writes floats by their bits, so that only equal messages have the same bytes.
    return a.GetDescriptor() == b.GetDescriptor() &&
           EncodeChanged(a, SortUnknownFields) == EncodeChanged(b, SortUnknownFields);
}

// An empty message gives 1, and one with a single int field of 5 gives 1 ^ 5 = 4. Field numbers
// don't enter the hash, so equal values in different fields collide; use Equals to decide.
int Protocol::Hash(const Message& message) {
    int hash = 1;
    for (const FieldDescriptor* field : SetFields(message)) hash ^= HashOfField(message, *field);
    UnknownFieldSet unknown;
    // A copy, since Sort rearranges its argument and the message is const.
    unknown.MergeFrom(message.GetReflection()->GetUnknownFields(message));
    if (unknown.empty()) return hash;
    Sort(unknown);
    std::string bytes;
    unknown.SerializeToString(&bytes);
    return hash ^ HashOf(bytes);
}

std::string Protocol::ToText(const Message& message) {
    JsonWriter json;
    WriteValue(json, message);
    return json.Take();
}

namespace {
constexpr int64_t TicksPerSecond = 10'000'000;
constexpr int64_t SecondsToUnixTime = 62'135'596'800; // The start of 1970, counted from that of year 1.
constexpr int64_t SecondsToYear10000 = 315'537'897'600;
}

Timestamp Protocol::ToTimestamp(int64_t ticks) {
    // The upper limit is about 3.16 × 10^18 ticks, which still fits into int64_t.
    if (ticks < 0 || ticks >= SecondsToYear10000 * TicksPerSecond)
        throw Error(fmt::format("expected a time in the years 1 to 9999, found {} ticks", ticks));
    Timestamp time;
    time.set_seconds(ticks / TicksPerSecond - SecondsToUnixTime);
    // Ticks aren't negative here, so the remainder isn't either, as a Timestamp demands even
    // before 1970. A remainder of 15 ticks gives 1500 ns.
    time.set_nanos(int(ticks % TicksPerSecond) * 100);
    return time;
}

int64_t Protocol::ToTicks(const Timestamp& time) {
    const bool isInYears =
        time.seconds() >= -SecondsToUnixTime && time.seconds() < SecondsToYear10000 - SecondsToUnixTime;
    if (!isInYears || time.nanos() < 0 || time.nanos() >= 1'000'000'000)
        throw Error(
            fmt::format("expected a time in the years 1 to 9999, found {} s and {} ns", time.seconds(), time.nanos()));
    // The checks above keep the sum and product from overflowing. Parts below 100 ns are dropped:
    // 1550 ns become 15 ticks, which ToTimestamp turns into 1500 ns.
    return (time.seconds() + SecondsToUnixTime) * TicksPerSecond + time.nanos() / 100;
}
