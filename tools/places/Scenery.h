#pragma once

#include <string>

#include "engine/core/Json.h"
#include "tools/places/GroundBook.h"
#include "tools/places/MapPainter.h"
#include "tools/places/ThingBook.h"

class ContentSource;
class MapSource;

// The grounds, things and small pictures that a map is made of: those of content/places, changed and added to by the
// lands that it names (content/places/lands). The things of all lands can be had everywhere, by name.
class Scenery {
  public:
    // For what is painted outside of any map.
    Scenery(ContentSource& source, float density);
    Scenery(ContentSource& source, const MapSource& map, float density);

    const GroundBook& Grounds() const { return grounds_; }
    const ThingBook& Things() const { return things_; }
    const Json& Life() const { return life_; }
    int Grass() const { return grass_; }  // the kind that grows here

    // "tuft-1", or in another colour "tuft-1:c9b45a". What is missing is reported to `source`.
    MapPainter::DetailText Details(ContentSource& source) const;
    // Changes whenever the map would be painted otherwise, and only then.
    std::string Fingerprint(ContentSource& source, const MapSource& map) const;

  private:
    void Read(ContentSource& source, const MapSource* map, float density);

    GroundBook grounds_{Json()};
    ThingBook things_{Json(), 1};
    Json life_;
    std::string dye_;  // of all that the lands don't describe themselves
    int grass_ = 1;
};
