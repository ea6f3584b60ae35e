#pragma once

#include "game/battle/rules/SkillUse.h"

// Some battles of the story don't use the ordinary damage: so that a lesson succeeds, and a legend stays one.
class StoryResults {
  public:
    static void Adjust(SkillUse& use);
};
