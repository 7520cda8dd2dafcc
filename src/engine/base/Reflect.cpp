#include "engine/base/Reflect.h"
#include "engine/base/Log.h"
#include <charconv>
#include <map>

namespace {
char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}
int CompareIgnoringCase(std::string_view a, std::string_view b) {
    for (size_t i = 0; i < std::min(a.size(), b.size()); ++i)
        if (const int difference = Lower(a[i]) - Lower(b[i])) return difference;
    return int(a.size()) - int(b.size());
}
}

EnumTable::EnumTable(std::string_view name, std::vector<EnumEntry> entries)
    : name_(name), entries_(std::move(entries)), byName_(entries_), byValue_(entries_) {
    std::stable_sort(byName_.begin(), byName_.end(),
                     [](const EnumEntry& a, const EnumEntry& b) { return CompareIgnoringCase(a.name, b.name) < 0; });
    std::stable_sort(byValue_.begin(), byValue_.end(),
                     [](const EnumEntry& a, const EnumEntry& b) { return a.value < b.value; });
}

std::optional<int> EnumTable::Find(std::string_view name) const {
    auto found =
        std::lower_bound(byName_.begin(), byName_.end(), name, [](const EnumEntry& entry, std::string_view key) {
            return CompareIgnoringCase(entry.name, key) < 0;
        });
    for (; found != byName_.end() && CompareIgnoringCase(found->name, name) == 0; ++found)
        if (found->name == name) return found->value;
    return std::nullopt;
}

std::optional<int> EnumTable::FindIgnoringCase(std::string_view name) const {
    if (const auto exact = Find(name)) return exact;
    const auto found =
        std::lower_bound(byName_.begin(), byName_.end(), name, [](const EnumEntry& entry, std::string_view key) {
            return CompareIgnoringCase(entry.name, key) < 0;
        });
    if (found != byName_.end() && CompareIgnoringCase(found->name, name) == 0) return found->value;
    int number = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    if (error == std::errc() && end == name.data() + name.size()) return number;
    return std::nullopt;
}

std::string_view EnumTable::NameOf(int value) const {
    const auto found = std::lower_bound(byValue_.begin(), byValue_.end(), value,
                                        [](const EnumEntry& entry, int key) { return entry.value < key; });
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
    if (base) allFields = base->AllFields();
    allFields.insert(allFields.end(), fields.begin(), fields.end());
}

namespace Reflection {
namespace {
using Getter = const TypeInfo& (*)();
std::map<std::string_view, Getter>& Registered() {
    static std::map<std::string_view, Getter> types;
    return types;
}
}

bool Register(std::string_view name, Getter type) {
    const auto [entry, isNew] = Registered().emplace(name, type);
    if (!isNew && entry->second != type) Log::Error("two classes are described under the name {}", name);
    return true;
}

const TypeInfo* Find(std::string_view className) {
    const auto found = Registered().find(className);
    return found == Registered().end() ? nullptr : &found->second();
}

}
