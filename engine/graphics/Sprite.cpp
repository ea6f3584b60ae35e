/*
 * Makes a sprite that shows a whole texture under its name; without a texture, name and size keep
 * their defaults.
 */
#include "engine/graphics/Sprite.h"

SpritePtr Sprite::Of(std::shared_ptr<Texture> texture, Vec2 pivot) {
    auto sprite = std::make_shared<Sprite>();
    if (texture != nullptr) {
        sprite->name = texture->Name();
        sprite->pixels.max = {static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    }
    sprite->texture = std::move(texture);
    sprite->pivot = pivot;
    return sprite;
}
