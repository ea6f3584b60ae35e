#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "engine/core/Color.h"
#include "engine/core/Vec2.h"

// What can be changed about a look while it shows.
struct LookSettings {
    // Meaning by kind, named in Looks.md beside this file: strengths, speeds, the four clipped edges of Ghost ...
    Color color;
    std::array<float, 8> values{};
    bool additive = false;
    bool operator==(const LookSettings&) const = default;
};

// How a graphic is drawn beyond its colours: frozen, electric, fading in grains. All looks share one parameter block;
// each is a program of its own, built when it is first used. Several graphics may share one look. Its settings can be
// changed at any time and show in the next frame.
class Look : public LookSettings {
  public:
    enum class Kind {
        Plain,
        Glow,
        Ice,
        Lightning,
        Plasma,
        Noise,
        Hologram,
        Waterfall,
        Ghost,
        Dissolve,
        SkyCloud,
        Burn,
        Gold,
        Blend,
        Shadow,
        Count
    };
    // With the kind's usual colour and values.
    explicit Look(Kind kind);

    const Kind kind;

    // Whether it changes by itself from frame to frame.
    bool IsMoving() const;

    static Kind Named(std::string_view name);  // Plain when unknown
};
