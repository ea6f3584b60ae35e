#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "tools/art/Rgb.h"

// How one creature is to look: its body plan, colours, measures and traits, read from content/art/creatures/*.json.
//
//   "embrin": { "body": "beast", "colors": "coat=ff822d belly=ffe6bd", "shape": "legs=1.2 head=1.1",
//               "traits": "ears:fox tail:brush*1.2 socks wings:bat@3 horns:nub@2+" }
//
// One entry describes a whole evolution line. "name:kind*size" is a trait; "@2" gives it to the second stage alone,
// "@2+" from there on, "@1-2" to the first two. Bodies, colours and measures can be given in the same way:
// "coat@3=902020".
class Recipe {
  public:
    struct Trait {
        std::string name;  // "ears"
        std::string kind;  // "fox"; may be empty
        float size = 1;
    };

    Recipe(const Json& line, std::string species, std::string element, int stage, int stages);

    // Whether "2", "2+" or "1-2" names the stage.
    static bool CountsAt(std::string_view range, int stage);

    // 0 for the youngest of a line, 1 for one that is grown up.
    float Growth() const { return growth_; }
    int Stage() const { return stage_; }

    Rgb Color(std::string_view name) const;
    bool HasColor(std::string_view name) const { return colors_.contains(std::string(name)); }
    float Measure(std::string_view name, float otherwise = 1) const;
    const Trait* Find(std::string_view name) const;
    bool Is(std::string_view name, std::string_view kind) const;

    // Two different creatures never roll alike where a recipe leaves something open.
    int Seed() const { return seed_; }

    std::string species;
    std::string body;
    std::string element;
    std::vector<Trait> traits;

  private:
    // The pieces of a text that count at this stage, without their "@".
    std::vector<std::string> Pieces(std::string_view text) const;

    std::map<std::string, Rgb> colors_;
    std::map<std::string, float> measures_;
    int stage_;
    float growth_;
    int seed_;
};
