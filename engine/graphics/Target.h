#pragma once

#include <cstdint>

#include "engine/graphics/Bitmap.h"

// A picture in graphics memory that can be drawn into and drawn from.
class Target {
  public:
    Target() = default;
    ~Target();
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    // Takes memory only when the size is another one. The content is lost then.
    void Resize(int width, int height);
    int Width() const { return width_; }
    int Height() const { return height_; }
    uint32_t Texture() const { return texture_; }

    // What follows is drawn into it.
    void Bind() const;
    static void BindScreen();
    // The screen has the same size.
    void CopyToScreen() const;
    // What the present target holds.
    static Bitmap Read(int width, int height);
    void Delete();

  private:
    int width_ = 0;
    int height_ = 0;
    uint32_t texture_ = 0;
    uint32_t framebuffer_ = 0;
};
