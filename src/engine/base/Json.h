// JSON texts: reading them value by value, and writing them. Whole records: JsonRecord.h.
#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A value of a parsed text, which it keeps alive. What is missing or of another type gives the default that is passed.
class Json {
public:
    static Json Parse(std::string_view text); // Throws JsonError.
    // Logs what is wrong with the text, naming its source, and returns a missing value.
    static Json TryParse(std::string_view text, std::string_view source);

    Json() = default; // A missing value.
    explicit operator bool() const { return document_ != nullptr; }
    bool IsNull() const;
    bool IsNumber() const;
    bool IsText() const;
    bool IsList() const;
    bool IsObject() const;

    Json operator[](std::string_view member) const;
    Json operator[](size_t index) const;
    std::vector<Json> Items() const;
    struct Member;
    std::vector<Member> Members() const;

    bool AsBool(bool otherwise = false) const;
    int AsInt(int otherwise = 0) const;
    int64_t AsLong(int64_t otherwise = 0) const;
    float AsFloat(float otherwise = 0) const;
    double AsDouble(double otherwise = 0) const;
    std::string_view AsText(std::string_view otherwise = {}) const; // Lives as long as any value of its text.

private:
    friend struct JsonAccess;
    std::shared_ptr<const void> document_;
    std::array<uint64_t, 2> place_ = {}; // The value's position in the document.
};
struct Json::Member {
    std::string name;
    Json value;
};

class JsonWriter {
public:
    void BeginObject() { Begin('{'); }
    void EndObject() { text_ += '}'; }
    void BeginList() { Begin('['); }
    void EndList() { text_ += ']'; }
    void Name(std::string_view name); // Then its value.

    void Null();
    void Write(std::string_view text);
    void Write(const char* text) { Write(std::string_view(text)); }
    void Write(bool value) { WriteRaw(value ? "true" : "false"); }
    template <std::integral T>
    requires(!std::is_same_v<T, bool>) void Write(T number) { WriteNumber(int64_t(number)); }
    void Write(float number);
    void Write(double number);

    const std::string& Text() const { return text_; }
    std::string Take() { return std::move(text_); }

private:
    void Separate();
    void Begin(char bracket);
    void WriteRaw(std::string_view text);
    void WriteNumber(int64_t number);

    std::string text_;
};
