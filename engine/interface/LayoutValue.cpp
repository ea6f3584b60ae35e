/*
 * Couples a piece of JSON with the scope whose parameters it is read with. The constructor swaps a
 * text that is only "{name}" for the parameter's value, and parameters inside longer texts are put
 * in when Text is called. Children get the scope of their parent, so the same happens at any
 * depth.
 */
#include "engine/interface/LayoutValue.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "engine/interface/LayoutScope.h"

LayoutValue::LayoutValue(Json json, const LayoutScope& scope) : json_(std::move(json)), scope_(&scope) {
    if (!json_.IsText() || !scope.HasParameters()) return;
    // The parameter brings its own scope along. An unknown name leaves an empty value without a
    // scope.
    if (const std::string_view name = LayoutScope::NameIn(json_.Text()); !name.empty()) *this = scope.Value(name);
}

std::string LayoutValue::Text() const {
    // The kind is tested first, because an empty value has no scope to ask.
    if (!json_.IsText() || !scope_->HasParameters()) return json_.String();
    return scope_->PutIn(json_.Text());
}

float LayoutValue::Float(float otherwise) const {
    // Text puts the parameters in before the number is read: "1{n}" with n = 2 gives 12.
    return json_.IsText() ? Numbers::FloatOr(Text(), otherwise) : json_.Float(otherwise);
}

int LayoutValue::Int(int otherwise) const {
    return json_.IsText() ? Numbers::IntOr(Text(), otherwise) : json_.Int(otherwise);
}

Vec2 LayoutValue::Vector(Vec2 otherwise) const {
    if (IsArray()) return {(*this)[0].Float(), (*this)[1].Float()};
    return json_ ? Vec2{Float(), Float()} : otherwise;
}

Bounds LayoutValue::Sides() const {
    const Vec2 low = Vector();
    // [1, 2, 3, 4] gives the corners {1, 2} and {3, 4}; a single 5 gives 5 on all four sides.
    return {low, IsArray() ? Vec2{(*this)[2].Float(), (*this)[3].Float()} : low};
}

LayoutValue LayoutValue::operator[](size_t index) const {
    return json_ ? LayoutValue(json_[index], *scope_) : LayoutValue();
}

LayoutValue LayoutValue::operator[](std::string_view key) const {
    return json_ ? LayoutValue(json_[key], *scope_) : LayoutValue();
}

namespace {

void Write(const LayoutValue& value, JsonWriter& writer) {
    if (value.IsObject()) {
        writer.BeginObject();
        for (size_t i = 0; i < value.Size(); ++i) Write(value[i], writer.Key(value.KeyAt(i)));
        writer.EndObject();
    } else if (value.IsArray()) {
        writer.BeginArray();
        for (size_t i = 0; i < value.Size(); ++i) Write(value[i], writer);
        writer.EndArray();
    } else if (value.IsText()) {
        writer.Value(value.Text());
    } else {
        writer.Value(value.ToJson());
    }
}

}  // namespace

Json LayoutValue::ToJson() const {
    // What can hold no parameters is handed on as it is. Write relies on this: it calls ToJson for
    // numbers and the like, which must not lead back into Write.
    const bool isWhole = !json_ || !scope_->HasParameters() || !(IsText() || IsArray() || IsObject());
    if (isWhole) return json_;
    JsonWriter writer;
    Write(*this, writer);
    return Json::Parse(writer.Text(), scope_->Source());
}

std::string LayoutValue::Where() const {
    if (scope_ == nullptr) return "";
    // Without a line number only the source is named.
    return json_.Line() > 0 ? fmt::format("{}:{}", scope_->Source(), json_.Line()) : scope_->Source();
}
