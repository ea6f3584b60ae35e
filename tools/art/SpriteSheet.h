#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"

// Lays many small pictures onto one. The list of places is an object like this, lengths in pixels, y down from the
// upper left corner, the pivot as parts of the sprite's own size, y up:
//
//   { "picture": "zirezu.png", "sprites": { "head": [x, y, width, height, pivot x, pivot y] } }
class SpriteSheet {
  public:
    struct Sprite {
        std::string name;
        int width = 0;
        int height = 0;
        std::vector<uint32_t> pixels;
        Vec2 pivot{0.5f, 0.5f};
    };

    void Add(Sprite sprite) { sprites_.push_back(std::move(sprite)); }
    void Arrange();

    int Width() const { return width_; }
    int Height() const { return height_; }
    std::vector<uint32_t> Pixels() const;
    std::string Picture() const;  // in the packs' quick form
    void WriteList(JsonWriter& out, const std::string& pictureName) const;

  private:
    struct Place {
        int x = 0;
        int y = 0;
    };
    std::vector<Sprite> sprites_;
    std::vector<Place> places_;
    int width_ = 0;
    int height_ = 0;
};
