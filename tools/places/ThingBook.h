#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"
#include "tools/places/ThingModel.h"

class ContentSource;

// What stands on maps: trees, houses, fences, furniture. Each is modelled from the pieces that creatures are made of,
// and described in content/places/things.json; 1 is the width of a tile there.
class ThingBook {
  public:
    using Picture = ThingModel::Picture;
    struct Thing {
        std::string name;
        int wide = 1;  // tiles that it takes, from its own to the right
        int deep = 1;  // and upwards
        bool isBlocked = true;
        bool isFlat = false;  // lies below everything that stands
        std::string free;     // tiles it leaves free, like "1,0"
        Vec2 foot;            // where it stands, from its tile's lower left corner
        float over = 40;      // what is higher hides people
        Vec2 shadow;          // half its width and height
        Vec2 shadowShift;
        Json text;
        size_t models = 1;  // there are several of the same kind ...
        size_t looks = 1;   // ... and of each several builds; the first ones are as their models
        Vec2 strays;        // how far from its place chance may put it
        float sways = 0;    // how far the wind bends what is higher than people, in degrees
    };

    // The outlines and parts from which things are built; to be read before any of them is looked at.
    static void LoadParts(ContentSource& source);

    ThingBook(const Json& file, float density);

    const std::vector<Thing>& All() const { return things_; }
    const Thing* Find(char sign) const;
    const Thing* Find(std::string_view name) const;
    // The sign stands for that thing from now on; false without such a one.
    bool GiveSign(std::string_view name, char sign);

    // Modelled when it is first asked for. From any thread.
    const Picture& Look(const Thing& thing, size_t look) const;
    // The height above its foot from which it hides people: the crown of a small tree begins lower.
    float OverOf(const Thing& thing, size_t look) const;
    // Seen from the ground and not from above, `size` pixels a unit.
    Picture LookFromAfar(const Thing& thing, size_t look, float size) const;

  private:
    Picture Model(const Thing& thing, size_t look, float density, float pitch) const;

    static Vec2 BuildOf(const Thing& thing, size_t look);

    struct Drawn {
        std::once_flag once;
        Picture picture;
    };
    float density_;
    std::vector<Thing> things_;
    std::map<char, size_t> signs_;  // on the grid, with the places of their things
    std::vector<std::vector<std::unique_ptr<Drawn>>> drawn_;
};
