#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"
#include "tools/art/Sculpture.h"

// All creatures as they are described in content/species and content/art/creatures, ready to be modelled.
class CreatureArt {
  public:
    struct Creature {
        std::string name;    // the species' id
        std::string family;  // the first of its line
        std::string element;
        std::string build;
        int stage = 1;
        int stages = 1;
        std::filesystem::path recipeFile;
        Json line;  // the family's recipe
    };

    // Traits that a body plan or the face paints by itself. All others are ready-made parts.
    static constexpr std::string_view PlainTraits[] = {"eyes",   "eye",     "mouth",  "cheeks",  "foot",  "socks",
                                                       "bib",    "under",   "dots",   "stripes", "bands", "hover",
                                                       "floats", "tailtip", "gloves", "pose"};

    // Reads everything below `content`; what is missing or damaged gives an error line.
    explicit CreatureArt(const std::filesystem::path& content);

    // In the order of their numbers.
    const std::vector<Creature>& All() const { return creatures_; }
    const Creature* Find(std::string_view name) const;

    // The head of a creature seen from behind is turned another way, so each side has a model of its own.
    static Sculpture Model(const Creature& creature, bool fromBehind);

  private:
    std::vector<Creature> creatures_;
};
