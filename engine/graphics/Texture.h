#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Vec2.h"
#include "engine/graphics/Bitmap.h"

class PixelGrid;

// A picture that can be drawn: a part of an atlas page for small ones, pieces of its own for large ones. Its pixels
// reach the graphics memory when it is first drawn, large ones a few pieces a frame, and it shows when all are there.
// Shared: released when nobody shows it any more.
class Texture {
  public:
    static std::shared_ptr<Texture> Create(Bitmap bitmap, std::string name);
    // Later: somebody says beforehand when. AtOnce: the frame that shows it first waits for it, though it is large.
    enum class Shown { Soon, Later, AtOnce };
    // Decodes without keeping a large picture as a whole, which saves most of the time and memory. Callable from any
    // thread, like Bitmap::Decode. None when the header is damaged; the pixels follow from the workers.
    static std::shared_ptr<Texture> Decode(const Blob& bytes, std::string name, Shown shown = Shown::Soon);
    // A picture that somebody else draws, with its lowest row first. The page is released with it.
    static std::shared_ptr<Texture> OfPage(uint32_t page, int width, int height, std::string name);
    ~Texture();

    int Width() const { return width_; }
    int Height() const { return height_; }
    float Density() const { return density_; }  // pixels a unit of the canvas
    const std::string& Name() const { return name_; }
    size_t MemoryBytes() const;
    // Width and height of all that exist, the oldest first.
    static std::vector<std::pair<int, int>> LoadedSizes();

    // One drawable rectangle of the picture: where it lies on its page, and where in the picture (pixels, y down).
    struct Piece {
        uint32_t page = 0;  // of the renderer
        Bounds uv;
        Bounds pixels;
        bool isOpaque = false;
    };
    // Places it on a page if it isn't yet. What is empty is left out. None as long as a large one is on its way.
    const std::vector<Piece>& Pieces() const;
    // The same without any empty places, however small, for pictures that stand upright and show nothing but
    // themselves.
    const std::vector<Piece>& Blocks() const;
    bool IsReady() const;
    // Sends large ones on their way before they are shown.
    void Prepare() const { Pieces(); }
    // Has the workers unpack one that waits for it.
    void WillBeShown() const;
    // Whether large ones are on their way to a screen that is being drawn.
    static bool AreSomeUnderway();
    // In scripted runs each frame waits for the pictures that it shows, however large they are. None is ever underway
    // then: what is drawn, and how fast, takes no game time.
    static void SetAwaited(bool awaited);
    static bool AreAwaited();
    // Sends the next pieces of those on their way; all of them when `all` is set. False when none was on its way.
    static bool UploadSome(bool all);
    // Lets go of the pixels of those that were there at the last call already and that nobody has shown since. They are
    // unpacked once more when they are needed.
    static void PutAwayUnshown();

    // Kept for pictures whose hits depend on their alpha.
    float AlphaAt(int x, int y) const;

  private:
    Texture() = default;
    static std::shared_ptr<Texture> Create(PixelGrid pixels, std::string name);
    static void UnpackNext();

    struct State;
    uint64_t age_ = 0;
    int width_ = 0;
    int height_ = 0;
    float density_ = 1;
    std::string name_;
    std::unique_ptr<State> state_;
};
