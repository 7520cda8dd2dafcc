// The run-time registry of types. A class describes its members once; templates, JSON, tables, database rows, copies
// and calls by name all work on these descriptions.
//
//     struct Row { int Id = 0; std::string Name; DESCRIBE_RECORD(Row, void, Id, Name) };      // last in the class
//     class Lamp : public Component { …; DESCRIBE(Lamp, Component, labelTime, OnClicked_Ok) };
//     enum class Mode { Day, Night };  DESCRIBE_ENUM(Mode, Day, Night)
#pragma once
#include "engine/base/Asset.h"
#include "engine/base/ForEach.h"
#include "engine/base/Math.h"
#include <bit>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// ---- Enumerations ----

struct EnumEntry {
    std::string_view name;
    int value;
};

class EnumTable {
public:
    EnumTable(std::string_view name, std::vector<EnumEntry> entries);
    std::string_view Name() const { return name_; }
    std::span<const EnumEntry> Entries() const { return entries_; }

    std::optional<int> Find(std::string_view name) const;             // Exact names only.
    std::optional<int> FindIgnoringCase(std::string_view name) const; // Names in any case, or a decimal number.
    std::string_view NameOf(int value) const;                         // Empty: no such member.
    std::string Write(int value) const; // A value without a member is written as its number.

private:
    std::string_view name_;
    std::vector<EnumEntry> entries_, byName_, byValue_;
};

template <class E>
concept DescribedEnum = requires(E e) {
    { EnumTableOf(e) } -> std::same_as<const EnumTable&>;
};
template <DescribedEnum E> std::optional<E> ParseEnum(std::string_view text) {
    const auto value = EnumTableOf(E{}).FindIgnoringCase(text);
    return value ? std::optional(E(*value)) : std::nullopt;
}
template <DescribedEnum E> std::optional<E> ParseEnumStrictly(std::string_view text) {
    const auto value = EnumTableOf(E{}).Find(text);
    return value ? std::optional(E(*value)) : std::nullopt;
}
template <DescribedEnum E> std::string EnumText(E value) {
    return EnumTableOf(E{}).Write(int(value));
}

// ---- Values ----

enum class ValueKind : uint8_t {
    Bool,
    Int32,
    UInt32,
    Int64,
    Float,
    Double,
    Text,
    Enum,   // `names` lists its members.
    Floats, // `count` of them in a row: vectors, colours, rectangles.
    Record, // `record` describes its fields.
    List,   // `element` describes its items, and the list operations reach them.
    Object, // A Ref<T> or MaybeRef<T>; `className` is T.
    Asset,  // An AssetRef<T>; `className` is T.
    Custom, // Read and written by a converter that the layer of the type registers.
};

struct ValueInfo {
    ValueKind kind;
    uint32_t size;                   // Bytes.
    uint32_t count = 1;              // The number of floats.
    std::string_view className = {}; // The class that a handle refers to, or that of a custom value.
    bool mayBeEmpty = false;         // A MaybeRef.
    const EnumTable* names = nullptr;
    const TypeInfo& (*record)() = nullptr;
    const ValueInfo* element = nullptr;
    size_t (*listSize)(const void* list) = nullptr;
    void (*listResize)(void* list, size_t size) = nullptr;
    void* (*listAt)(void* list, size_t index) = nullptr; // Null for a list of bools.
    void (*copy)(void* to, const void* from) = nullptr;
    bool (*equal)(const void* a, const void* b) = nullptr; // Null if the type has no comparison.
};

namespace Reflection {
// The name of a type that may still be incomplete.
template <class T> constexpr std::string_view NameOf() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr size_t start = text.find("T = ") + 4;
    constexpr std::string_view rest = text.substr(start, text.find_first_of(";]", start) - start);
    constexpr size_t scope = rest.rfind("::");
    return scope == std::string_view::npos ? rest : rest.substr(scope + 2);
}
template <class T> struct Floats : std::integral_constant<int, 0> {};
template <class T> struct ListOf : std::false_type {};
template <class T> struct ListOf<std::vector<T>> : std::true_type {};
template <class T> struct HandleOf : std::false_type {};
template <class T> struct HandleOf<Ref<T>> : std::true_type { using Target = T; };
template <class T> struct HandleOf<MaybeRef<T>> : HandleOf<Ref<T>> {};
template <class T> struct AssetOf : std::false_type {};
template <class T> struct AssetOf<AssetRef<T>> : std::true_type { using Target = T; };
}

template <class T> const ValueInfo& ValueInfoOf();

template <class T> ValueInfo MakeValueInfo() {
    using namespace Reflection;
    ValueInfo info{ValueKind::Custom, sizeof(T)};
    if constexpr (std::is_same_v<T, bool>)
        info.kind = ValueKind::Bool;
    else if constexpr (std::is_enum_v<T>) {
        static_assert(sizeof(T) == 4 && DescribedEnum<T>, "an int-sized enumeration with DESCRIBE_ENUM beside it");
        info.kind = ValueKind::Enum, info.names = &EnumTableOf(T{});
    } else if constexpr (std::is_same_v<T, float>)
        info.kind = ValueKind::Float;
    else if constexpr (std::is_same_v<T, double>)
        info.kind = ValueKind::Double;
    else if constexpr (std::is_integral_v<T>) {
        static_assert(sizeof(T) >= 4 && (sizeof(T) == 4 || std::is_signed_v<T>), "int, unsigned or 64-bit int");
        info.kind = sizeof(T) == 8 ? ValueKind::Int64 : std::is_signed_v<T> ? ValueKind::Int32 : ValueKind::UInt32;
    } else if constexpr (std::is_same_v<T, std::string>)
        info.kind = ValueKind::Text;
    else if constexpr (Floats<T>::value > 0)
        info.kind = ValueKind::Floats, info.count = Floats<T>::value;
    else if constexpr (HandleOf<T>::value) {
        using Target = typename HandleOf<T>::Target;
        info.kind = ValueKind::Object, info.className = NameOf<Target>();
        info.mayBeEmpty = std::is_same_v<T, MaybeRef<Target>>;
    } else if constexpr (AssetOf<T>::value)
        info.kind = ValueKind::Asset, info.className = NameOf<typename AssetOf<T>::Target>();
    else if constexpr (ListOf<T>::value) {
        info.kind = ValueKind::List, info.element = &ValueInfoOf<typename T::value_type>();
        info.listSize = [](const void* list) { return static_cast<const T*>(list)->size(); };
        info.listResize = [](void* list, size_t size) { static_cast<T*>(list)->resize(size); };
        if constexpr (!std::is_same_v<typename T::value_type, bool>)
            info.listAt = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
    } else if constexpr (requires { T::StaticType(); })
        info.kind = ValueKind::Record, info.record = &T::StaticType;
    else
        info.className = NameOf<T>();
    if constexpr (std::is_copy_assignable_v<T>)
        info.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (!ListOf<T>::value && requires(const T& a) { bool(a == a); })
        info.equal = [](const void* a, const void* b) {
            return bool(*static_cast<const T*>(a) == *static_cast<const T*>(b));
        };
    return info;
}
template <class T> const ValueInfo& ValueInfoOf() {
    static const ValueInfo info = MakeValueInfo<T>();
    return info;
}

// ---- Classes ----

struct FieldInfo {
    std::string_view name;
    uint32_t offset;
    const ValueInfo* value;

    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

// An argument for a method that is called by name.
struct CallArgument {
    int number = 0;
    std::string_view text = {};
    Ref<Object> object = {};
};

struct MethodInfo {
    enum class Takes : uint8_t { Nothing, Number, Text, Object };
    std::string_view name;
    Takes takes;
    std::array<char, 16> method; // The bytes of the pointer to member.
    void (*call)(Object* target, const std::array<char, 16>& method, const CallArgument& argument);

    void Call(Object* target, const CallArgument& argument = {}) const { call(target, method, argument); }
};

struct TypeInfo {
    std::string_view name;
    const TypeInfo* base = nullptr;
    size_t size = 0;
    std::vector<FieldInfo> fields;   // Without those of the bases, in the order described.
    std::vector<MethodInfo> methods; // Without those of the bases.
    Object* (*create)() = nullptr;   // Null for classes that can't be made by name.
    unsigned hooks = 0;              // Bits of the hooks that the class overrides; set by the layer that defines them.
    int order = 0;                   // Place in the passes over all components.
    void (*afterReading)(void* record) = nullptr; // The fix-up after a record was read.

    bool Is(const TypeInfo& other) const;
    const FieldInfo* FindField(std::string_view name) const;              // Searches the bases, too.
    const MethodInfo* FindMethod(std::string_view name) const;            // Searches the bases, too.
    const std::vector<FieldInfo>& AllFields() const { return allFields; } // Bases first.

    // For DESCRIBE.
    std::vector<FieldInfo> allFields;
    void GatherFields();
    template <class C, class M> void Add(std::string_view memberName, M C::*member) {
        if constexpr (std::is_function_v<M>)
            methods.push_back(MakeMethod(memberName, member));
        else
            fields.push_back({memberName, uint32_t(std::bit_cast<ptrdiff_t>(member)), &ValueInfoOf<M>()});
    }
    template <class C> void Finish() {
        size = sizeof(C);
        GatherFields();
        if constexpr (std::is_base_of_v<Object, C> && std::is_default_constructible_v<C> && !std::is_abstract_v<C>)
            create = []() -> Object* { return new C; };
        if constexpr (requires(TypeInfo & type) { C::template DescribeHooks<C>(type); })
            C::template DescribeHooks<C>(*this);
        if constexpr (requires(C & record) { record.AfterReading(); })
            afterReading = [](void* record) { static_cast<C*>(record)->AfterReading(); };
    }

private:
    template <class C, class R> static MethodInfo MakeMethod(std::string_view name, R (C::*method)()) {
        return Pack<C>(name, method, MethodInfo::Takes::Nothing,
                       [](C* target, R (C::*call)(), const CallArgument&) { (target->*call)(); });
    }
    template <class C, class R, class A> static MethodInfo MakeMethod(std::string_view name, R (C::*method)(A)) {
        using Value = std::remove_cvref_t<A>;
        using Takes = MethodInfo::Takes;
        constexpr Takes takes = std::is_integral_v<Value> || std::is_enum_v<Value> ? Takes::Number
                                : std::is_constructible_v<Value, std::string_view> ? Takes::Text
                                                                                   : Takes::Object;
        return Pack<C>(name, method, takes, [](C* target, R (C::*call)(A), const CallArgument& argument) {
            if constexpr (takes == Takes::Number)
                (target->*call)(Value(argument.number));
            else if constexpr (takes == Takes::Text)
                (target->*call)(Value(argument.text));
            else
                (target->*call)(static_cast<std::remove_pointer_t<Value>*>(argument.object.Get()));
        });
    }
    template <class C, class M, class F>
    static MethodInfo Pack(std::string_view name, M method, MethodInfo::Takes takes, F) {
        MethodInfo info{
            name, takes, {}, [](Object* target, const std::array<char, 16>& bytes, const CallArgument& argument) {
                M call;
                std::memcpy(&call, bytes.data(), sizeof call);
                F{}(static_cast<C*>(target), call, argument);
            }};
        static_assert(sizeof method <= sizeof info.method);
        std::memcpy(info.method.data(), &method, sizeof method);
        return info;
    }
};

namespace Reflection {
bool Register(std::string_view name, const TypeInfo& (*type)()); // Called by DESCRIBE at program start.
const TypeInfo* Find(std::string_view className);                // Null if no described class has this name.

template <class C, class Base> TypeInfo Begin(std::string_view name) {
    TypeInfo type;
    type.name = name;
    if constexpr (!std::is_void_v<Base>) type.base = &Base::StaticType();
    return type;
}
}

#define DESCRIBE_MEMBER(Class, member) type.Add(#member, &Class::member);
#define DESCRIBE_DEPENDENT(Class, member) type.Add(#member, &Described::member);
// For classes of objects: names the members at the end of the class. Nothing is compiled from it but in the one source
// that says DESCRIBED(Class); forgotten, it is a link error.
#define DESCRIBE(Class, Base, ...)                                                                                     \
public:                                                                                                                \
    using Super = Base;                                                                                                \
    static const ::TypeInfo& StaticType();                                                                             \
    const ::TypeInfo& GetType() const {                                                                                \
        return StaticType();                                                                                           \
    }                                                                                                                  \
                                                                                                                       \
private:                                                                                                               \
    template <class Described> static void DescribeMembers([[maybe_unused]] ::TypeInfo& type) {                        \
        FOR_EACH(DESCRIBE_DEPENDENT, Class __VA_OPT__(, ) __VA_ARGS__)                                                 \
    }
#define DESCRIBED(Class)                                                                                               \
    const ::TypeInfo& Class::StaticType() {                                                                            \
        static const ::TypeInfo info = [] {                                                                            \
            ::TypeInfo type = ::Reflection::Begin<Class, Class::Super>(#Class);                                        \
            Class::DescribeMembers<Class>(type);                                                                       \
            type.Finish<Class>();                                                                                      \
            return type;                                                                                               \
        }();                                                                                                           \
        return info;                                                                                                   \
    }                                                                                                                  \
    static const bool described##Class = ::Reflection::Register(#Class, &Class::StaticType);
// The same at once, for classes of objects that live in one source.
#define DESCRIBE_HERE(Class, Base, ...)                                                                                \
public:                                                                                                                \
    const ::TypeInfo& GetType() const {                                                                                \
        return StaticType();                                                                                           \
    }                                                                                                                  \
    DESCRIBE_RECORD(Class, Base __VA_OPT__(, ) __VA_ARGS__)                                                            \
    inline static const bool described_ = ::Reflection::Register(#Class, &Class::StaticType);
// For plain records, which are found through what holds them and may have a GetType of their own.
#define DESCRIBE_RECORD(Class, Base, ...)                                                                              \
public:                                                                                                                \
    using Super = Base;                                                                                                \
    static const ::TypeInfo& StaticType() {                                                                            \
        static const ::TypeInfo info = [] {                                                                            \
            ::TypeInfo type = ::Reflection::Begin<Class, Base>(#Class);                                                \
            FOR_EACH(DESCRIBE_MEMBER, Class __VA_OPT__(, ) __VA_ARGS__)                                                \
            type.Finish<Class>();                                                                                      \
            return type;                                                                                               \
        }();                                                                                                           \
        return info;                                                                                                   \
    }                                                                                                                  \
                                                                                                                       \
private:

#define DESCRIBE_ENUM_MEMBER(Enum, member) {#member, int(Enum::member)},
#define DESCRIBE_ENUM(Enum, ...)                                                                                       \
    inline const ::EnumTable& EnumTableOf(Enum) {                                                                      \
        static const ::EnumTable table{#Enum, {FOR_EACH(DESCRIBE_ENUM_MEMBER, Enum, __VA_ARGS__)}};                    \
        return table;                                                                                                  \
    }
// The same inside a class.
#define DESCRIBE_NESTED_ENUM(Enum, ...) friend DESCRIBE_ENUM(Enum, __VA_ARGS__)
