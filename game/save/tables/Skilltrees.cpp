/*
 * Answers which skills a species can learn, from its teacher's tree or, in a custom game with
 * random trees, from a shuffled one. GetSkilltree makes that choice, and the lists of possible,
 * random and flat skills are built on the tree it returns. RandomizedTree keeps the shuffled trees
 * of one world in static variables and has a lacking one made by RandomizeSkilltree, which uses a
 * new Shuffler for it. The Shuffler replaces the skills level by level, adds damaging ones, checks
 * for duplicates and gives its tree away, so it serves for one tree only.
 */
#include <algorithm>
#include <bitset>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/Custom.h"

// What a species can learn, and the trees with other skills in them that the custom game mode hands out.

namespace {

using SpeciesEntry = DatabaseMonsters::Entry;
using Skill = DatabaseSkills::Entry;
using Skills = DatabaseSkills::List;
using Skilltree = SpeciesEntry::Skilltree;
using SkilltreePtr = std::shared_ptr<const Skilltree>;

constexpr int32_t Scratch = 45;
constexpr int32_t FirstSkills[] = {Scratch, 82};  // of a species that has nothing to learn
constexpr int32_t HighestLevel = 99;
// Sizes the bitsets below, so skill ids have to lie between 0 and 999: bitset::set throws beyond
// that, and operator[] does not check.
constexpr int HighestSkill = 999;
// Bounds the search for an unused skill, which could otherwise go on forever once a small pool is
// used up.
constexpr int MostSkillDraws = 100;
constexpr int WantedDamagingSkills = 10;
constexpr uint32_t SeedStep = 1000;

// The levels at which a creature with a flat tree takes the next skill.
constexpr int32_t FlatSkillLevels[] = {0,  2,  5,  7,  10, 12, 15, 17, 20, 22, 25, 27, 30, 32, 35,
                                       37, 40, 41, 44, 45, 47, 49, 51, 53, 56, 58, 61, 63, 66, 68,
                                       70, 72, 74, 75, 78, 80, 83, 85, 87, 88, 91, 92, 95, 97, 99};

// Keeps the order of the pool. A drawn index stands for a skill by its position, so another order
// would give other trees for the same seed.
Skills OnlyDamaging(const Skills& skills) {
    Skills damaging;
    std::ranges::copy_if(skills, std::back_inserter(damaging), &Skill::IsDamagingSkill);
    return damaging;
}

// Fills a tree with other skills. The order of the draws is what makes a seed's world, so it never changes.
class Shuffler {
  public:
    Shuffler(int32_t seed, bool keepsElement) : random_(seed), keepsElement_(keepsElement) {}

    SkilltreePtr Shuffle(const Skilltree& original) {
        // Goes through the levels by number, so the draws come in ascending order of level however
        // the table is arranged. Skills outside 0 to 99 are not taken over.
        for (int32_t level = 0; level <= HighestLevel; ++level) {
            if (const Skill* const* skill = original.Find(level)) Replace(level, **skill);
        }
        // Needs the whole tree in place, since it counts how many damaging skills the replacement
        // has brought.
        AddDamagingSkills();
        CheckDuplicates();
        return std::make_shared<const Skilltree>(std::move(tree_));
    }

  private:
    const Skills& PoolFor(const Skill& skill) const {
        return keepsElement_ ? DatabaseSkills::GetAllSkillsOfElement(skill.GetElementData())
                             : DatabaseSkills::GetAllSkillsAsList();
    }

    void Put(int32_t level, const Skill& skill) {
        isUsed_.set(static_cast<size_t>(skill.id));
        tree_.Set(level, &skill);
    }

    // The first skill of a tree has to do damage.
    Skills CandidatesFor(const Skill& original) const {
        const Skills& pool = PoolFor(original);
        if (!tree_.empty()) return pool;
        Skills damaging = OnlyDamaging(pool);
        if (!damaging.empty()) return damaging;
        Log::Warning("Looking for Damaging Skills but found none in available pool");
        return pool;
    }

    // Tries up to 100 draws for a skill that the tree has not used yet. If the pool is empty or
    // the draws bring nothing new, the level keeps its original skill, so no level is lost.
    void Replace(int32_t level, const Skill& original) {
        const Skills candidates = CandidatesFor(original);
        if (candidates.empty()) Log::Error("[MONSTERS] Cannot randomize skills for original skill {}", original.id);
        for (int i = 0; i < MostSkillDraws && !candidates.empty(); ++i) {
            const Skill& drawn = Draw(candidates);
            if (!isUsed_[static_cast<size_t>(drawn.id)]) return Put(level, drawn);
        }
        Put(level, original);
    }

    // Turns skills that do no damage into such that do, until there are enough of them.
    void AddDamagingSkills() {
        std::vector<int32_t> levels;
        for (const auto& [level, skill] : tree_) {
            if (!skill->IsDamagingSkill()) levels.push_back(level);
        }
        // A tree of 12 skills with 5 harmless ones has 7 that do damage, so 3 are missing. With 10
        // or more the result is zero or negative and the loop does not run.
        const int missing = WantedDamagingSkills - static_cast<int>(tree_.size() - levels.size());
        for (int i = 0; i < missing && !levels.empty(); ++i) {
            const auto at = levels.begin() + random_.Int(0, static_cast<int32_t>(levels.size()));
            // Copied before the erase, which invalidates the iterator. Erasing the level also
            // keeps it from being picked twice.
            const int32_t level = *at;
            levels.erase(at);
            const Skills candidates = OnlyDamaging(PoolFor(**tree_.Find(level)));
            for (int draw = 0; draw < MostSkillDraws && !candidates.empty(); ++draw) {
                const Skill& drawn = Draw(candidates);
                if (!isUsed_[static_cast<size_t>(drawn.id)]) Put(level, drawn);
            }
        }
    }

    // Only reports: a tree with duplicates is logged and still used.
    void CheckDuplicates() const {
        std::bitset<HighestSkill + 1> seen;
        for (const auto& [level, skill] : tree_) {
            if (seen[static_cast<size_t>(skill->id)]) return Log::Error("Randomized skilltree has duplicates!");
            seen.set(static_cast<size_t>(skill->id));
        }
    }

    // The candidates must not be empty. Each call moves the generator on, so one draw more or less
    // changes every later pick of this tree.
    const Skill& Draw(const Skills& candidates) {
        return *candidates[static_cast<size_t>(random_.Int(0, static_cast<int32_t>(candidates.size())))];
    }

    Random random_;
    bool keepsElement_;
    std::bitset<HighestSkill + 1> isUsed_;
    Skilltree tree_;
};

// The trees of the world that was asked for last. Each is made when it is first needed; every look at a creature's
// skills comes here.
SkilltreePtr RandomizedTree(const SpeciesEntry& species, const Custom& custom) {
    struct World {
        int32_t seed = 0;
        bool keepsElement = false;
        bool operator==(const World&) const = default;
    };
    static World present;
    static std::unordered_map<const Skilltree*, std::pair<SkilltreePtr, SkilltreePtr>> trees;  // with their originals
    const World world{custom.GetSeed(), custom.ShouldRandomizeSkilltreesButKeepOriginalElement()};
    // The cache holds one world at a time; another seed or element rule empties it, because the
    // trees are looked up by their original alone.
    if (!(world == present)) {
        present = world;
        trees.clear();
    }
    auto& [original, tree] = trees[species.skilltree.get()];
    if (tree == nullptr) {
        // Holding on to the original keeps its memory from being freed, so no other tree can turn
        // up at the address that serves as the key.
        original = species.skilltree;
        tree = species.RandomizeSkilltree(original, world.keepsElement, world.seed);
    }
    return tree;
}

// If both options are set, the one that keeps the element wins, since RandomizedTree passes only
// that flag on.
bool HasRandomTrees(const Custom* custom) {
    return custom != nullptr && custom->IsActive() &&
           (custom->ShouldRandomizeSkilltreesCompletely() || custom->ShouldRandomizeSkilltreesButKeepOriginalElement());
}

}  // namespace

// Without a teacher there is no tree at all; the callers here treat null as nothing to learn.
SkilltreePtr SpeciesEntry::GetSkilltree(const Custom* custom) const {
    const SpeciesEntry* teacher = GetTeacher();
    if (teacher == nullptr) return nullptr;
    return HasRandomTrees(custom) ? RandomizedTree(*teacher, *custom) : teacher->skilltree;
}

Skills SpeciesEntry::GetAllPossibleSkills(int32_t level, const Custom* custom) const {
    const SkilltreePtr tree = GetSkilltree(custom);
    if (tree == nullptr) return {};
    std::vector<std::pair<int32_t, const Skill*>> learned;
    learned.reserve(tree->size());
    for (const auto& row : *tree) {
        if (row.first >= 0 && row.first <= level) learned.push_back(row);
    }
    // Sorted by level so that the skills come in the order in which they are learned, without
    // relying on the order of the table.
    std::ranges::sort(learned, {}, &std::pair<int32_t, const Skill*>::first);
    Skills skills(learned.size());
    std::ranges::transform(learned, skills.begin(), &std::pair<int32_t, const Skill*>::second);
    return skills;
}

// Draws without putting back, so each entry of the pool is taken at most once, and fewer than max
// come back when the pool is smaller. A max below 1 gives an empty list, while an empty pool gives
// FirstSkills.
std::vector<int32_t> SpeciesEntry::GetRandomSkills(int32_t level, int32_t max, const Custom* custom) const {
    std::vector<int32_t> drawn;
    if (max < 1) return drawn;
    Skills pool = GetAllPossibleSkills(level, custom);
    Random random = Random::Fresh();
    while (!pool.empty() && static_cast<int32_t>(drawn.size()) < max) {
        const auto at = pool.begin() + random.Int(0, static_cast<int32_t>(pool.size()));
        drawn.push_back((*at)->id);
        pool.erase(at);
    }
    if (drawn.empty()) drawn.assign(std::begin(FirstSkills), std::end(FirstSkills));
    return drawn;
}

const Skills& SpeciesEntry::GetFlattenedSkillTree(const Custom* custom) const {
    if (flattenedSkillTree != nullptr) return *flattenedSkillTree;
    flattenedSkillTree = std::make_unique<Skills>();
    const SkilltreePtr tree = GetSkilltree(custom);
    if (tree == nullptr) {
        Log::Error("Failed to generate flattened SkillTree for {}", name);
    } else {
        for (const auto& [level, skill] : *tree) flattenedSkillTree->push_back(skill);
    }
    return *flattenedSkillTree;
}

const Skill* SpeciesEntry::GetNextPossibleFlatSkill(int32_t level, const Custom* custom, const Skills* excluded) const {
    constexpr int MostTries = 30;
    const Skills& flat = GetFlattenedSkillTree(custom);
    const size_t count = flat.size();
    if (count == 0) {
        Log::Error("Failed to get a good flat skill for {} at level {} / defaulting to Scratch...", name, level);
        return DatabaseSkills::GetEntry(Scratch);
    }
    size_t index = 0;
    // Moves one skill on for each listed level reached, starting over at the end of the tree.
    // Level 7 passes 2, 5 and 7 and so ends at index 3, or at 0 if the tree has three skills. The
    // listed 0 is not counted, as the loop begins at 1. The binary search needs the levels to stay
    // sorted.
    for (int32_t i = 1; i <= level; ++i) {
        if (std::ranges::binary_search(FlatSkillLevels, i)) index = (index + 1) % count;
    }
    for (int i = 0; i < MostTries; ++i) {
        const Skill* skill = flat[index];
        if (excluded == nullptr || std::ranges::find(*excluded, skill) == excluded->end()) return skill;
        // Does not move on after the last try, so if all the tries hit excluded skills, the one
        // tested last is returned in spite of the exclusion.
        if (i + 1 < MostTries) index = (index + 1) % count;
    }
    return flat[index];
}

SkilltreePtr SpeciesEntry::RandomizeSkilltree(const SkilltreePtr& original, bool keepOriginalElement,
                                              int32_t baseSeed) const {
    if (original == nullptr) return nullptr;
    // Gives each species its own seed within a world: base 123 and uniqueID 7 make 7123. The sum
    // is done unsigned because it may wrap there, whereas signed overflow is undefined.
    const uint32_t seed = static_cast<uint32_t>(baseSeed) + static_cast<uint32_t>(uniqueID) * SeedStep;
    SkilltreePtr tree = Shuffler(static_cast<int32_t>(seed), keepOriginalElement).Shuffle(*original);
    // An empty result would leave the species with nothing, so the original is handed back
    // instead.
    return tree->empty() ? original : tree;
}
