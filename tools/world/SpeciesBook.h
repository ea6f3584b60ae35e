#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Json.h"

class ContentSource;

// A family of Lumoran: what its members have in common, and their names from the first stage to the last. Texts can
// show another name.
struct SpeciesFamily {
    std::string id;                   // the first stage's id
    std::vector<std::string> stages;  // names: "Pippo"; in lower case they are the ids
    std::string element;
    std::string secondElement;  // it learns a few skills of this one, too
    std::string plan;           // "four-legged", "bird" ...
    std::string build;          // how its strength is shared out
    int rarity = 1;
    std::string concept_;  // what the artist draws
    std::string file;
    int line = 0;
    Json record;
};

// One species at its number, which saves keep: its position in species/order.txt.
struct Species {
    int number = 0;  // from 1
    std::string id;
    std::string name;
    const SpeciesFamily* family = nullptr;
    int stage = 0;  // from 0
};

// All families, and all species in their frozen order.
class SpeciesBook {
  public:
    static constexpr const char* RulesFile = "species/rules.json";  // lies among the files of families

    explicit SpeciesBook(ContentSource& source);

    const std::vector<SpeciesFamily>& Families() const { return families_; }
    const std::vector<Species>& All() const { return all_; }
    const Species* Find(std::string_view id) const;

  private:
    void ReadFamilies(ContentSource& source, const std::string& file);
    void ReadOrder(ContentSource& source);

    std::vector<SpeciesFamily> families_;
    std::vector<Species> all_;
    std::unordered_map<std::string, size_t> positions_;
};
