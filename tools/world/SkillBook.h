#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Json.h"

class ContentSource;

// Every skill of skills/skills.json, in the order of its numbers.
class SkillBook {
  public:
    enum class Kind : uint8_t { Attack, Strike, Curse, Help };  // damage alone, with effects; on the foe, on the user

    struct Skill {
        int id = 0;
        std::string element;
        Kind kind = Kind::Attack;
        int power = 0;
        bool isLearnt = true;
        Json record;
    };

    explicit SkillBook(ContentSource& source);

    const std::vector<Skill>& Skills() const { return skills_; }
    const Skill* Find(int id) const;

  private:
    std::vector<Skill> skills_;
};
