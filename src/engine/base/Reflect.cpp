/*
 * Answers lookups by name and value in the descriptions of enumerations and classes. An EnumTable
 * searches sorted copies of its entries; a TypeInfo walks from the class up through its bases.
 * Classes register a function rather than a finished description, which is built when first asked
 * for.
 */
#include "engine/base/Reflect.h"
#include "engine/base/Log.h"
#include <charconv>
#include <map>

namespace {
char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}
bool ComesBefore(std::string_view a, std::string_view b) {
    return std::ranges::lexicographical_compare(a, b, {}, Lower, Lower);
}
// Those whose names differ from this one in case alone, the first described first.
auto Alike(const std::vector<EnumEntry>& byName, std::string_view name) {
    // Works only on a list sorted by ComesBefore.
    return std::ranges::equal_range(byName, name, ComesBefore, &EnumEntry::name);
}
}

EnumTable::EnumTable(std::string_view name, std::vector<EnumEntry> entries)
    : name_(name), entries_(std::move(entries)), byName_(entries_), byValue_(entries_) {
    // Stable, so that among alike names or equal values the first described comes first and wins.
    std::ranges::stable_sort(byName_, ComesBefore, &EnumEntry::name);
    std::ranges::stable_sort(byValue_, {}, &EnumEntry::value);
}

std::optional<int> EnumTable::Find(std::string_view name) const {
    for (const EnumEntry& entry : Alike(byName_, name))
        if (entry.name == name) return entry.value;
    return std::nullopt;
}

std::optional<int> EnumTable::FindIgnoringCase(std::string_view name) const {
    if (const auto exact = Find(name)) return exact;
    if (const auto alike = Alike(byName_, name); !alike.empty()) return alike.front().value;
    int number = 0;
    // The whole text must be a number: 12 is read, 12a is not. It needn't be a member's value.
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    if (error == std::errc() && end == name.data() + name.size()) return number;
    return std::nullopt;
}

std::string_view EnumTable::NameOf(int value) const {
    const auto found = std::ranges::lower_bound(byValue_, value, {}, &EnumEntry::value);
    return found != byValue_.end() && found->value == value ? found->name : std::string_view();
}

std::string EnumTable::Write(int value) const {
    const auto name = NameOf(value);
    return name.empty() ? std::to_string(value) : std::string(name);
}

bool TypeInfo::Is(const TypeInfo& other) const {
    for (const TypeInfo* type = this; type; type = type->base)
        if (type == &other) return true;
    return false;
}

const FieldInfo* TypeInfo::FindField(std::string_view wanted) const {
    // A field of the class hides one of the same name in a base.
    for (const TypeInfo* type = this; type; type = type->base)
        for (const FieldInfo& field : type->fields)
            if (field.name == wanted) return &field;
    return nullptr;
}

const MethodInfo* TypeInfo::FindMethod(std::string_view wanted) const {
    for (const TypeInfo* type = this; type; type = type->base)
        for (const MethodInfo& method : type->methods)
            if (method.name == wanted) return &method;
    return nullptr;
}

void TypeInfo::GatherFields() {
    // The base is already complete, since Begin took it from StaticType.
    if (base) allFields = base->AllFields();
    allFields.insert(allFields.end(), fields.begin(), fields.end());
}

namespace Reflection {
namespace {
using Getter = const TypeInfo& (*)();
// Made at first use, because registration runs while static variables are initialised, in no fixed
// order across sources. The keys are views, so the names must outlive the map.
std::map<std::string_view, Getter>& Registered() {
    static std::map<std::string_view, Getter> types;
    return types;
}
}

bool Register(std::string_view name, Getter type) {
    const auto [entry, isNew] = Registered().emplace(name, type);
    // The first one stays; the same function registered again is no error.
    if (!isNew && entry->second != type) Log::Error("two classes are described under the name {}", name);
    return true;
}

const TypeInfo* Find(std::string_view className) {
    const auto found = Registered().find(className);
    return found == Registered().end() ? nullptr : &found->second();
}

}
