#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "Color.h"
#include "Vec2.h"

// How a graphic is drawn beyond its colours: frozen, electric, fading in grains. All looks share one parameter block;
// each is a program of its own, built when it is first used. Several graphics may share one look.
class Look {
  public:
    enum class Kind {
        Plain, Glow, Ice, Lightning, Plasma, Noise, Hologram, Waterfall, Ghost, Dissolve, SkyCloud, Burn, Gold, Blend,
        Count
    };
    explicit Look(Kind kind) : kind(kind) {}

    const Kind kind;
    Color color;
    // Meaning by kind, named in Looks.md beside the shaders: strengths, speeds, the four clipped edges of Ghost ...
    std::array<float, 8> values{};
    bool additive = false;

    static Kind Named(std::string_view name);  // Plain when unknown
};
