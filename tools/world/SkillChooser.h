#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Json.h"
#include "tools/world/SkillBook.h"

struct SpeciesFamily;

// Decides which skills a family learns and when: weak ones early, strong ones late, most of them of its own element.
// The choice depends on nothing but the family's name, its elements and the skills.
class SkillChooser {
  public:
    // `pattern`: "skills" of species/rules.json.
    SkillChooser(const SkillBook& book, Json pattern) : book_(book), pattern_(std::move(pattern)) {}

    std::map<int, int> Choose(const SpeciesFamily& family) const;  // level to skill

  private:
    using Skill = SkillBook::Skill;
    std::vector<const Skill*> Candidates(const SpeciesFamily& family, std::string_view kind, bool any) const;

    const SkillBook& book_;
    Json pattern_;
};
