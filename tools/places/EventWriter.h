#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Json.h"
#include "tools/places/ScriptLine.h"

// Writes the events of a map, and remembers which line of a script each part of them comes from.
class EventWriter : public JsonWriter {
  public:
    // Whom commands mean besides the numbers of others.
    static constexpr int Itself = -1, Hero = 0;

    EventWriter() : JsonWriter(true) {}

    // For what is written from now on.
    void ComesFrom(ScriptLine::Place place) {
        line_ += static_cast<int>(std::count(Text().begin() + counted_, Text().end(), '\n'));
        counted_ = static_cast<std::ptrdiff_t>(Text().size());
        origins_.push_back({line_, place});
    }

    // `part`: an object of the text once it was read again.
    ScriptLine::Place OriginOf(const Json& part) const {
        const auto after = std::ranges::lower_bound(origins_, part.Line(), {}, &Origin::after);
        return after == origins_.begin() ? ScriptLine::Place() : std::prev(after)->place;
    }

  private:
    struct Origin {
        int after;  // a line of the text written
        ScriptLine::Place place;
    };
    std::vector<Origin> origins_;
    int line_ = 1;
    std::ptrdiff_t counted_ = 0;
};
