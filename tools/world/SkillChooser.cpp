/*
 * Builds a family's map from level to skill. The signature skills go in first, then the steps of
 * the pattern fill the levels still free, in the pattern's order. A step gathers candidates of its
 * kind, drops those taken earlier, ranks damaging ones by how near their power is to the level's
 * and draws one by a digest. As a drawn skill is lost to later steps, changing one step can change
 * those after it.
 */
#include "tools/world/SkillChooser.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Digest.h"
#include "engine/core/Numbers.h"
#include "tools/world/SpeciesBook.h"

namespace {

// The power that a damaging skill should have at a level, and how many of the nearest ones are drawn from.
constexpr float FirstPower = 42;
constexpr float PowerPerLevel = 0.95f;
constexpr size_t Choice = 4;

bool Fits(SkillBook::Kind kind, std::string_view wanted) {
    switch (kind) {
        case SkillBook::Kind::Attack:
            return wanted == "attack" || wanted == "strike";
        case SkillBook::Kind::Strike:
            return wanted == "strike";
        case SkillBook::Kind::Curse:
            return wanted == "curse";
        case SkillBook::Kind::Help:
            return wanted == "help";
    }
    return false;
}

}  // namespace

std::vector<const SkillBook::Skill*> SkillChooser::Candidates(const SpeciesFamily& family, std::string_view kind,
                                                              bool any) const {
    std::vector<const Skill*> candidates;
    for (const Skill& skill : book_.Skills()) {
        bool isOwn = skill.element == family.element ||
                     (any && (skill.element == family.secondElement || skill.element == "normal"));
        if (isOwn && skill.isLearnt && Fits(skill.kind, kind)) candidates.push_back(&skill);
    }
    return candidates;
}

std::map<int, int> SkillChooser::Choose(const SpeciesFamily& family) const {
    std::map<int, int> tree;
    std::vector<const Skill*> taken;
    for (auto [level, id] : family.record["signature"].Members()) {
        taken.push_back(book_.Find(id.Int()));
        tree[Numbers::IntOr(level)] = id.Int();
    }
    for (const Json& step : pattern_) {
        int level = step["level"].Int();
        if (tree.contains(level)) continue;  // the family's own
        std::string_view kind = step["kind"].Text();
        bool any = step["any"].Bool();
        std::vector<const Skill*> candidates;
        // An element that has no more of a kind lends from the others.
        for (bool wide = any; candidates.empty(); wide = true) {
            // The first round keeps to the family's element unless the step allows more; if
            // nothing is left, a wide round follows and is the last. A step that still finds
            // nothing leaves its level without a skill.
            candidates = Candidates(family, kind, wide);
            std::erase_if(candidates, [&](const Skill* skill) { return std::ranges::count(taken, skill) > 0; });
            if (wide) break;
        }
        if (candidates.empty()) continue;

        size_t choice = candidates.size();
        if (kind == "attack" || kind == "strike") {
            // At level 20 this is 42 + 19 = 61, so powers of 60 and 65 lie 1 and 4 away.
            float wanted = FirstPower + PowerPerLevel * level;
            // Equally near skills keep the book's order, so the draw below stays repeatable.
            std::ranges::stable_sort(candidates, {},
                                     [=](const Skill* skill) { return std::abs(skill->power - wanted); });
            // At level 1 the remainder below is 0, which is the nearest skill.
            choice = std::min(choice, level == 1 ? 1 : Choice);
        }
        uint64_t draw = Digest::Fast(family.id, level);
        taken.push_back(candidates[draw % choice]);
        tree[level] = taken.back()->id;
    }
    return tree;
}
