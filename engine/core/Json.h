#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Bytes.h"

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
    static Json Parse(const Blob& bytes, std::string_view source) { return Parse(bytes.view, source); }

    Kind GetKind() const { return node_ == nullptr ? Kind::Null : static_cast<Kind>(node_->kind); }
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
    // Also true for the text "true" in any case, and for numbers other than 0.
    bool Bool(bool otherwise = false) const;

    // Elements of a list or members of an object, in file order.
    size_t Size() const { return IsArray() || IsObject() ? node_->size : 0; }
    bool Empty() const { return Size() == 0; }
    Json operator[](size_t index) const;
    Json operator[](int index) const { return index < 0 ? Json() : (*this)[static_cast<size_t>(index)]; }
    // The first member of that name.
    Json operator[](std::string_view key) const;
    Json operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    bool Has(std::string_view key) const { return Find(key) != nullptr; }
    std::string_view KeyAt(size_t index) const;

    // `for (const Json& element : list)`, also over the values of an object, and
    // `for (const auto& [key, value] : object.Members())`.
    class Iterator;
    class MemberRange;
    Iterator begin() const;
    Iterator end() const;
    MemberRange Members() const;

    // Where the value stands in its text, counted from 1, for findings with a line number.
    int Line() const { return node_ == nullptr ? 0 : static_cast<int>(node_->line); }

    // Compact JSON of this value.
    std::string Write() const;

  private:
    // A value, or the name of a member. All nodes of a text stand in one list, the elements of a list or the names and
    // values of an object next to each other.
    struct Node {
        uint32_t at;    // where its text begins, or its first child
        uint32_t size;  // bytes of its text, or how many children
        uint32_t kind : 3;
        uint32_t line : 29;
    };
    struct Document;
    class Builder;

    Json(std::shared_ptr<const Document> document, const Node* node) : document_(std::move(document)), node_(node) {}
    const Node* Children() const;
    const Node* Find(std::string_view key) const;

    std::shared_ptr<const Document> document_;
    const Node* node_ = nullptr;
};

class Json::Iterator {
  public:
    using iterator_category = std::input_iterator_tag;
    using value_type = Json;
    using difference_type = std::ptrdiff_t;
    using pointer = const Json*;
    using reference = const Json&;

    Iterator() = default;
    reference operator*() const { return value_; }
    pointer operator->() const { return &value_; }
    Iterator& operator++() {
        value_.node_ += step_;
        return *this;
    }
    Iterator operator++(int) {
        Iterator before = *this;
        ++*this;
        return before;
    }
    bool operator==(const Iterator& other) const { return value_.node_ == other.value_.node_; }

  private:
    friend class Json;
    Iterator(Json value, int step) : value_(std::move(value)), step_(step) {}
    Json value_;
    int step_ = 1;
};

// The members of an object in file order.
class Json::MemberRange {
  public:
    struct Member {
        std::string_view key;
        Json value;
    };
    class Iterator {
      public:
        using iterator_category = std::input_iterator_tag;
        using value_type = Member;
        using difference_type = std::ptrdiff_t;
        using pointer = const Member*;
        using reference = const Member&;

        Iterator() = default;
        reference operator*() const { return member_; }
        pointer operator->() const { return &member_; }
        Iterator& operator++() {
            if (++index_ < object_.Size()) Load();
            return *this;
        }
        Iterator operator++(int) {
            Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return index_ == other.index_; }

      private:
        friend class MemberRange;
        Iterator(const Json& object, size_t index) : object_(object), index_(index) {
            if (index_ < object_.Size()) Load();
        }
        void Load();

        Json object_;
        size_t index_ = 0;
        Member member_;
    };

    Iterator begin() const { return Iterator(object_, 0); }
    Iterator end() const { return Iterator(object_, object_.IsObject() ? object_.Size() : 0); }

  private:
    friend class Json;
    explicit MemberRange(Json object) : object_(std::move(object)) {}
    Json object_;
};

inline Json::MemberRange Json::Members() const {
    return MemberRange(*this);
}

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
    JsonWriter& Value(int64_t number);
    JsonWriter& Value(float number);
    JsonWriter& Value(double number);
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
