#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "tools/art/Rgb.h"

class MapSource;

// The kinds of ground of content/places/grounds.json: their signs on a map, and how they are drawn. Later ones lie over
// earlier ones.
class GroundBook {
  public:
    struct Band {
        float depth = 0;  // from how far inside its edge on, in units; below 0 it reaches over the edge
        Rgb color;
    };
    // Patches of another tone.
    struct Patch {
        Rgb color;
        float size = 4;  // tiles
        float share = 0.4f;
    };
    // Small pictures that lie about.
    struct Detail {
        std::vector<std::string> pictures;
        float spacing = 64;
        float share = 0.5f;
        float from = 8;        // units inside the edge ...
        float until = 1e6f;    // ... but no farther
        bool isBelow = false;  // only along its lower edge
        float sides = 0;       // units to its left and right, and ...
        float rise = 0;        // ... so far above its foot, that have to lie on this ground, too
        float clear = 7;       // units away from what lies over this ground
        float clump = 0;       // tiles from one place where there are many to the next; 0: evenly
    };
    // A thing that stands along one edge, wherever nobody can go on: a railing.
    struct Rim {
        int dx = 0;
        int dy = 0;
        std::string thing;
    };
    struct Ground {
        std::string name;
        std::string signs;
        bool isBlocked = false;
        int height = 0;       // one can't step from one height to another ...
        bool isRamp = false;  // ... but on these
        int tag = 0;          // what the game knows its tiles by: 6 is ice
        float wobble = 8;
        bool isSquare = false;  // fills its tiles to the edge, like floors do
        bool isClose = false;   // its outline keeps to the tiles, as that of hedges and beds does
        bool frays = false;     // a way that ends in the open leaves trodden spots there
        std::string pattern;    // a picture that is repeated all over it
        std::vector<Band> bands;
        std::vector<Patch> patches;
        std::vector<Detail> details;
        std::vector<Rim> rims;
        Json text;
        int seed = 0;
        bool Covers(char sign) const { return signs.find(sign) != signs.npos; }
        bool Covers(char sign, char under) const { return Covers(sign) || (height > 0 && Covers(under)); }
    };

    explicit GroundBook(const Json& file);

    const std::vector<Ground>& All() const { return grounds_; }
    const Ground* Find(char sign) const;  // the uppermost
    const Ground* Find(std::string_view name) const;
    const Ground& Base(const MapSource& map) const;  // that lies everywhere on it

  private:
    std::vector<Ground> grounds_;
};
