#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Vec2.h"

class Paper;
struct _RsvgHandle;

// A small vector picture of our own. Its shapes have colours as they stand, so that any viewer shows them; those with a
// class take another one from a style: ".petal{fill:#fff}". It may be drawn by one thread at a time.
class SvgPicture {
  public:
    // Damaged text gives an error line and an empty picture.
    SvgPicture(std::string_view text, std::string_view source, std::string_view style = "");

    Vec2 Size() const { return size_; }
    // The middle of its lower edge comes to lie on `foot`.
    void Stand(Paper& paper, Vec2 foot, float scale = 1, bool isMirrored = false) const;
    void Draw(Paper& paper, Vec2 corner, Vec2 size) const;

  private:
    std::shared_ptr<_RsvgHandle> handle_;
    Vec2 size_;
};
