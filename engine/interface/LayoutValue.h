#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"

class LayoutScope;

// A value of a layout as its node sees it: read like Json, with the parameters of its fragment put in place of
// "{name}". A text that is nothing but "{name}" is the parameter's own value, of whatever kind.
class LayoutValue {
  public:
    LayoutValue() = default;
    LayoutValue(Json json, const LayoutScope& scope);

    explicit operator bool() const { return static_cast<bool>(json_); }
    bool IsText() const { return json_.IsText(); }
    bool IsObject() const { return json_.IsObject(); }
    bool IsArray() const { return json_.IsArray(); }
    bool IsSwitch() const { return json_.GetKind() == Json::Kind::Bool; }
    bool IsNumber() const { return json_.GetKind() == Json::Kind::Number; }

    std::string Text() const;
    float Float(float otherwise = 0) const;
    int Int(int otherwise = 0) const;
    bool Bool(bool otherwise = false) const { return json_.Bool(otherwise); }
    Vec2 Vector(Vec2 otherwise = {}) const;  // [x, y], or one number for both
    Bounds Sides() const;                    // [left, bottom, right, top], or one number for all

    size_t Size() const { return json_.Size(); }
    LayoutValue operator[](size_t index) const;
    LayoutValue operator[](int index) const { return (*this)[static_cast<size_t>(index)]; }
    LayoutValue operator[](std::string_view key) const;
    LayoutValue operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    std::string_view KeyAt(size_t index) const { return json_.KeyAt(index); }

    // What others read as plain JSON, parameters put in.
    Json ToJson() const;
    // File and line, for findings.
    std::string Where() const;
    const LayoutScope& Scope() const { return *scope_; }
    // The same text read with other parameters.
    LayoutValue In(const LayoutScope& scope) const { return {json_, scope}; }

  private:
    Json json_;
    const LayoutScope* scope_ = nullptr;
};
