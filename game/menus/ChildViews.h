#pragma once

#include <string_view>

#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/text/Label.h"

// Fills the labels and pictures that a template names inside one of its parts. What it leaves out is passed over.
namespace ChildViews {

template <class T>
T* Find(const Object& part, std::string_view path) {
    const Object* child = part.Find(path);
    return child != nullptr ? child->Get<T>() : nullptr;
}
inline void SetText(const Object& part, std::string_view path, std::string_view text) {
    if (Label* label = Find<Label>(part, path)) label->SetText(text);
}
inline void SetColor(const Object& part, std::string_view path, const Color& color) {
    if (Graphic* graphic = Find<Graphic>(part, path)) graphic->SetColor(color);
}
// Switched off without a picture; it keeps its size.
inline void SetIcon(const Object& part, std::string_view path, const SpritePtr& icon) {
    Image* image = Find<Image>(part, path);
    if (image == nullptr) return;
    image->SetSprite(icon);
    image->SetEnabled(icon != nullptr);
}
inline void SetActive(const Object& part, std::string_view path, bool active) {
    if (Object* child = part.Find(path)) child->SetActive(active);
}

}  // namespace ChildViews
