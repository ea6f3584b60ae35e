#pragma once

#include <span>
#include <string>
#include <string_view>

#include "game/battle/rules/SceneInfo.h"
#include "game/battle/rules/StoryStep.h"

// The scripts of the battles that tell something, row by row.
struct StoryTables {
    static constexpr std::string_view Hero = "hero-circle";  // the portrait beside his words

    struct Script {
        bool SceneInfo::*scene;
        int32_t SceneInfo::*step;
        std::string_view file;  // of its lines
        std::span<const StoryStep> steps;
    };
    // None for a battle without one.
    static const Script* Find(const SceneInfo& scene);
    // What is said. Some lines speak differently to girls.
    static std::string TextOf(const StoryStep& step);

    // What a boss that changes its element does while it has one: two of three times the first skill.
    struct ElementSkills {
        std::string_view element;
        int32_t usual;
        int32_t other;
    };
    static const ElementSkills* FindSkills(std::string_view element);
};
