#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Bytes.h"

// A value read from JSON text: immutable, cheap to copy, and alive as long as anyone holds it. Comments and trailing
// commas are allowed in the text, objects keep the order of the file, numbers keep the text they were written as.
//
// Reading never fails: an absent key, an index outside the list or a value of another kind reads as "", 0, false,
// an empty list or an empty object, and can be read on (`root["a"]["b"][0].Int()`).
class Json {
  public:
    enum class Kind : uint8_t { Null, Bool, Number, Text, Array, Object };

    Json() = default;

    // Malformed text gives null and one error line that names `source`, the line and the column. Callable from any
    // thread. A byte-order mark is skipped.
    static Json Parse(std::string_view text, std::string_view source);
    // The same without copying: the values keep the blob alive.
    static Json Parse(const Blob& bytes, std::string_view source);

    Kind GetKind() const;
    bool IsNull() const { return GetKind() == Kind::Null; }
    bool IsObject() const { return GetKind() == Kind::Object; }
    bool IsArray() const { return GetKind() == Kind::Array; }
    bool IsText() const { return GetKind() == Kind::Text; }
    explicit operator bool() const { return !IsNull(); }

    // The text form of a scalar: texts raw, numbers as written, "true" or "false"; "" for anything else.
    std::string_view Text() const;
    std::string String() const { return std::string(Text()); }
    std::string String(std::string_view otherwise) const { return std::string(IsNull() ? otherwise : Text()); }
    // Numbers, and texts that hold one; fractions are cut toward zero. `otherwise` stands for an absent value only.
    int32_t Int(int32_t otherwise = 0) const;
    float Float(float otherwise = 0) const;
    double Double(double otherwise = 0) const;
    bool Bool(bool otherwise = false) const;

    // Elements of a list or members of an object, in file order.
    size_t Size() const;
    bool Empty() const { return Size() == 0; }
    Json operator[](size_t index) const;
    Json operator[](int index) const { return index < 0 ? Json() : (*this)[static_cast<size_t>(index)]; }
    Json operator[](std::string_view key) const;
    Json operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    bool Has(std::string_view key) const;
    std::string_view KeyAt(size_t index) const;

    // `for (const Json& element : list)` and `for (auto [key, value] : object.Members())`.
    class Iterator;
    class MemberRange;
    Iterator begin() const;
    Iterator end() const;
    MemberRange Members() const;

    // Where the value stands in its text, counted from 1, for findings with a line number.
    int Line() const;

    // Compact JSON of this value.
    std::string Write() const;

  private:
    struct Node;
    struct Document;
    Json(std::shared_ptr<const Document> document, const Node* node);

    std::shared_ptr<const Document> document_;
    const Node* node_ = nullptr;
};

// Writes JSON piece by piece, compact or with line breaks. Floats are written in their shortest form.
class JsonWriter {
  public:
    explicit JsonWriter(bool readable = false) : readable_(readable) {}

    JsonWriter& BeginObject();
    JsonWriter& EndObject();
    JsonWriter& BeginArray();
    JsonWriter& EndArray();
    JsonWriter& Key(std::string_view key);
    JsonWriter& Value(std::string_view text);
    JsonWriter& Value(const char* text) { return Value(std::string_view(text)); }
    JsonWriter& Value(int32_t number);
    JsonWriter& Value(float number);
    JsonWriter& Value(bool value);
    JsonWriter& Value(const Json& value);

    const std::string& Text() const { return text_; }

  private:
    void Separate();
    void Open(char bracket);
    void Close(char bracket);

    std::string text_;
    bool readable_;
    int depth_ = 0;
    bool first_ = true;
    bool afterKey_ = false;
};
