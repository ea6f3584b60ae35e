#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Bytes.h"
#include "Vec2.h"

// A decoded picture in memory: rows from top to bottom, four bytes a pixel, colours multiplied by alpha.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;

    explicit operator bool() const { return width > 0; }

    // Decodes a PNG, or the builder's own quick form. Callable from any thread; damaged bytes give an empty bitmap and
    // one log line that names `source`. The size is checked before memory is taken.
    static Bitmap Decode(const Blob& bytes, std::string_view source);
    std::string ToPng() const;
};

// A picture that can be drawn: a part of an atlas page for small ones, pieces of its own for large ones. Its pixels
// reach the graphics memory when it is first drawn, large ones a few pieces a frame. Shared: released when nobody
// shows it any more.
class Texture {
  public:
    static std::shared_ptr<Texture> Create(Bitmap bitmap, std::string name);
    ~Texture();

    int Width() const { return width_; }
    int Height() const { return height_; }
    const std::string& Name() const { return name_; }
    size_t MemoryBytes() const;

    // One drawable rectangle of the picture: where it lies on its page, and where in the picture (pixels, y down).
    struct Piece {
        uint32_t page = 0;  // of the renderer
        Bounds uv;
        Bounds pixels;
    };
    // Places it on a page if it isn't yet. Empty pieces are left out.
    const std::vector<Piece>& Pieces() const;

    // Kept for pictures whose hits depend on their alpha, and for copying.
    float AlphaAt(int x, int y) const;

  private:
    Texture() = default;
    struct State;
    int width_ = 0;
    int height_ = 0;
    std::string name_;
    std::unique_ptr<State> state_;
};
