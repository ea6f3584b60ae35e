#pragma once

#include <vector>

#include "engine/core/Vec2.h"
#include "tools/places/ThingBook.h"

// Which places of a map are covered by what always stays where it is, as its things are looked at from the front to the
// back.
class Foreground {
  public:
    explicit Foreground(Vec2 size);

    // A picture as it lies on the paper, its upper left corner at `corner`; y runs down.
    struct Laid {
        const ThingBook::Picture& picture;
        float density;
        Vec2 corner;
    };
    // What it shows from this height downwards covers all that is laid behind it.
    void Cover(const Laid& laid, float from);
    // Whether nothing covers what it shows above this height, nor comes so near to it.
    bool IsFree(const Laid& laid, float until, float distance) const;

  private:
    template <class Visit>
    static bool ForEachPixel(const Laid& laid, float from, float until, Visit visit);
    bool IsCovered(Vec2 place) const;

    int columns_;
    int rows_;
    std::vector<bool> covered_;
};
