/*
 * Holds two tables of poses, one for creatures on four legs and one for those on two, and picks
 * the row a recipe asks for. The rows are put together from named steps and reaches, so a change
 * to one of these shows in each pose that uses it. OfBeast and OfUpright both go through Choose,
 * which reads the trait "pose", while NamesOf lists what a body can be asked for. All of it is
 * constant data, so no call has to come before another.
 */
#include "tools/art/Poses.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Log.h"

namespace {

using Poses::Reach;
using Poses::Step;

// A foot on the ground has its y counted from the floor, so 0 stands on it. A lifted one counts
// from the hip: Pawing, with -0.55, hangs 0.55 leg lengths below it, and without the flag the same
// number would lie under the ground.
constexpr Step Straight{};
constexpr Step Folded{{0.45f, 0, 1.0f}, 0.3f};
constexpr Step Forward{{0.1f, 0, 0.42f}, 0.04f};
constexpr Step Behind{{0.1f, 0, -0.5f}, 0.08f};
constexpr Step Under{{0.06f, 0, 0.06f}, 0.12f};
constexpr Step Pawing{{0.05f, -0.55f, 0.8f}, 0.3f, true};
constexpr Step Striking{{0.1f, -0.1f, 1.1f}, 0.1f, true};
constexpr Step Wide{{0.42f, 0, 0}, 0.14f};
constexpr Step Stretched{{0.85f, 0, 1.0f}};
constexpr Step Flat{{0.12f, 0, 1.05f}};
constexpr Step Splayed{{0.6f, 0, 0.25f}, -0.05f};
constexpr Step Hanging{{0.1f, -0.55f, 0.5f}, 0.2f, true};
constexpr Step Kicking{{0.95f, -0.35f, 0.45f}, 0.1f, true};
constexpr Step Trailing{{0.3f, -0.55f, -0.95f}, 0.1f, true};
constexpr Step Greeting{{0.3f, 0.05f, 0.85f}, 0.15f, true};
constexpr Step Squatting{{0.5f, 0, 0.3f}, 0.4f};

constexpr Reach Loose{{0.42f, -0.5f, 0.06f}, {0.4f, -0.95f, 0.42f}};
constexpr Reach Ready{{0.62f, -0.32f, -0.05f}, {0.82f, -0.74f, 0.36f}};
constexpr Reach Raised{{0.78f, -0.15f, 0.25f}, {1.2f, 0.42f, 0.55f}};
constexpr Reach Outspread{{0.6f, -0.12f, 0.05f}, {1.2f, -0.05f, 0.2f}};
constexpr Reach Punching{{0.4f, -0.15f, 0.6f}, {0.6f, 0, 1.25f}};
constexpr Reach AtHip{{0.9f, -0.4f, -0.1f}, {0.3f, -0.85f, 0.45f}};
constexpr Reach Joined{{0.35f, -0.55f, 0.45f}, {-0.35f, -0.4f, 1.0f}};
constexpr Reach Hugging{{0.8f, -0.02f, 0.35f}, {1.15f, 0.12f, 0.95f}};
constexpr Reach Propped{{0.5f, -0.5f, 0.5f}, {0.25f, -1.15f, 0.85f}};
constexpr Reach Drooping{{0.2f, -0.6f, 0.4f}, {0.25f, -1.15f, 0.75f}};

// The first is for the young, the second for the grown.
constexpr Poses::OnFour OnFourLegs[] = {
    {"stand", 0, 1, 1.05f, {}, {Straight, Straight}, {Straight, Straight}},
    {"stride", 6, 0.92f, 1.3f, {0, 0, 0.15f}, {Straight, Forward}, {Behind, Under}},
    {"sit", 30, 0.05f, 1.45f, {0, -0.05f, -0.1f}, {Straight, Straight}, {Folded, Folded}},
    {"prance", 9, 0.95f, 1.25f, {}, {Straight, Pawing}, {Behind, Under}},
    {"prowl", -5, 0.95f, 1.3f, {0, -0.55f, 0.55f}, {Under, Forward}, {Behind, Under}},
    {"rear", 36, 0.9f, 1.45f, {0, 0.05f, -0.1f}, {Pawing, Striking}, {Behind, Forward}},
    {"lie", 2, 0.02f, 1.35f, {0, -0.08f, 0.05f}, {Flat, Flat}, {Folded, Folded}},
    {"doze", -4, 0.02f, 1.35f, {0, -0.5f, 0.35f}, {Flat, Flat}, {Folded, Folded}},
    {"bow", -40, 1.05f, 1.2f, {0, 0.05f, 0.1f}, {Flat, Flat}, {Straight, Straight}},
    {"beg", 62, 0.04f, 1.5f, {0, 0, 0.1f}, {Hanging, Hanging}, {Folded, Folded}},
    {"splay", 0, 0.72f, 1.05f, {0, 0.05f, 0}, {Splayed, Splayed}, {Splayed, Splayed}},
    {"paw", 30, 0.05f, 1.45f, {0, -0.05f, -0.1f}, {Straight, Greeting}, {Folded, Folded}},
    {"nose", -8, 0.95f, 1.15f, {0, -0.8f, 0.5f}, {Under, Forward}, {Behind, Straight}},
};

// The order of the first two rows matters here as well: "stand" goes to the young and "ready" to
// the grown when the recipe names no pose.
constexpr Poses::OnTwo OnTwoLegs[] = {
    {"stand", 1, 0, {Straight, Straight}, {Loose, Loose}},
    {"ready", 0.95f, 0, {Wide, Wide}, {Ready, Ready}},
    {"sit", 0.12f, 0, {Stretched, Stretched}, {Loose, Loose}},
    {"wave", 1, 0, {Wide, Straight}, {Loose, Raised}},
    {"flex", 0.95f, 0, {Wide, Wide}, {Raised, Raised}},
    {"spread", 1, 0, {Wide, Wide}, {Outspread, Outspread}},
    {"punch", 0.9f, 0.2f, {Behind, Forward}, {Ready, Punching}},
    {"dash", 1, 0.45f, {Trailing, Under}, {Outspread, Punching}},
    {"akimbo", 1, -0.08f, {Wide, Wide}, {AtHip, AtHip}},
    {"shy", 0.95f, 0.1f, {Straight, Straight}, {Joined, Joined}},
    {"droop", 0.8f, 0.4f, {Under, Under}, {Drooping, Drooping}},
    {"dance", 1, 0, {Kicking, Straight}, {Raised, AtHip}},
    {"hug", 1, 0, {Wide, Wide}, {Hugging, Hugging}},
    {"crouch", 0.4f, 0.35f, {Squatting, Squatting}, {Propped, Propped}},
    {"reach", 1.05f, 0.1f, {Straight, Straight}, {Raised, Raised}},
};

// Serves both tables, as it needs only a name in each row. A table must have at least two rows,
// because row 1 is taken without a search.
template <class Pose, size_t Count>
const Pose& Choose(const Pose (&poses)[Count], const Recipe& recipe) {
    const Recipe::Trait* trait = recipe.Find("pose");
    if (trait == nullptr) return poses[recipe.Growth() < 1 ? 0 : 1];
    for (const Pose& pose : poses) {
        if (pose.name == trait->kind) return pose;
    }
    // A misspelt pose stops nothing: it is logged, and the first row is used, for the grown too.
    Log::Error("[Art] {}: a \"{}\" has no pose \"{}\"", recipe.species, recipe.body, trait->kind);
    return poses[0];
}

}  // namespace

// Any other body gets an empty list. The views point at literals in the tables, so they stay valid
// after the call.
std::vector<std::string_view> Poses::NamesOf(std::string_view body) {
    std::vector<std::string_view> names;
    if (body == "beast") std::ranges::transform(OnFourLegs, std::back_inserter(names), &OnFour::name);
    if (body == "upright") std::ranges::transform(OnTwoLegs, std::back_inserter(names), &OnTwo::name);
    return names;
}

const Poses::OnFour& Poses::OfBeast(const Recipe& recipe) {
    return Choose(OnFourLegs, recipe);
}

const Poses::OnTwo& Poses::OfUpright(const Recipe& recipe) {
    return Choose(OnTwoLegs, recipe);
}
