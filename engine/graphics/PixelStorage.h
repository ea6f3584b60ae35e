#pragma once

#include <cstdint>

// The pixels of textures in graphics memory. They lie there in the order that screens have, blue first, wherever the
// driver knows it: drawing without a graphics card is several times as fast then.
class PixelStorage {
  public:
    // Makes room for that many pixels in a new texture, and binds it.
    static uint32_t Create(int width, int height);
    // Changes a part of the texture that is bound. Rows from top to bottom, 0xAABBGGRR.
    static void Write(int x, int y, int width, int height, const uint32_t* pixels);
};
