/*
 * Turns a mood and a recipe into a pose for a portrait. PoseFor works in layers, each overriding
 * the gesture of the one before: the mood's general bearing, then the habit of the person's kind
 * of face, then the recipe's own traits. StatureOf looks up the build for that face, whose stoop
 * PoseFor adds to the lean.
 */
#include "tools/people/PersonBearing.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace {

using PersonBearing::Stature;

constexpr std::string_view When = "when-";  // begins a trait that gives somebody a gesture of his own

// The row without a face must stay first, because StatureOf falls back on it.
constexpr Stature Statures[] = {
    {"", 1, 1.5f, 0},          {"child", 0.8f, 1, 0},      {"keen", 0.95f, 1.7f, -3},
    {"gentle", 0.9f, 1.6f, 0}, {"jolly", 1.06f, 0.8f, -2}, {"rugged", 1.1f, 0.8f, 2},
    {"long", 0.9f, 2.6f, 2},   {"old", 0.92f, 0.6f, 9},    {"grim", 1.04f, 2, -3},
};

// How somebody holds himself in a mood, and what his hands do unless his recipe says otherwise.
struct Bearing {
    std::string_view mood, gesture;
    float shrug, lean, sway, turn, nod, tilt;
};
// This table also decides which moods a "when-" trait may name.
constexpr Bearing Bearings[] = {
    {"calm", "rest", 0, 0, 0, 6, 0, 0},           {"happy", "wave", 0.8f, -3, 3, 4, -2, 5},
    {"laughing", "nape", 1.6f, -6, -4, 4, -5, 7}, {"sad", "arm", -2, 7, 3, -4, 9, -6},
    {"angry", "hips", 2, 6, 0, -6, 6, 0},         {"surprised", "palms", 1.6f, -6, -3, 0, -4, 0},
    {"scared", "clutch", 3, -4, -2, 4, 2, -5},    {"thinking", "chin", 0, 2, -3, 4, 0, 7},
    {"sly", "crossed", 0.4f, 3, 4, 14, 5, -7},    {"sleepy", "rub", -1.4f, 4, 0, 0, 8, 7},
    {"firm", "hips", 0.4f, -4, 0, 2, 2, 0},
};

// What people of one kind rather do with their hands.
struct Habit {
    std::string_view face, mood, gesture;
};
// Each pair of face and mood appears once; of two equal pairs the later would win.
constexpr Habit Habits[] = {
    {"child", "happy", "fists"},      {"child", "angry", "fists"},      {"child", "scared", "cheeks"},
    {"keen", "happy", "fist"},        {"keen", "angry", "crossed"},     {"gentle", "happy", "heart"},
    {"gentle", "laughing", "cheeks"}, {"gentle", "surprised", "mouth"}, {"jolly", "laughing", "hips"},
    {"rugged", "angry", "crossed"},   {"rugged", "thinking", "beard"},  {"old", "happy", "heart"},
    {"old", "laughing", "hips"},      {"long", "surprised", "cheeks"},  {"grim", "laughing", "hips"},
    {"grim", "thinking", "beard"},    {"old", "thinking", "beard"},     {"old", "sleepy", "folded"},
    {"gentle", "sleepy", "mouth"},    {"long", "sleepy", "mouth"},
};

}  // namespace

// The result refers to a constant table, so it stays valid after the recipe is gone.
const PersonBearing::Stature& PersonBearing::StatureOf(const Recipe& recipe) {
    for (const Stature& stature : Statures) {
        if (recipe.Is("face", stature.face)) return stature;
    }
    return Statures[0];
}

// Somebody "old" who is "thinking" starts with "chin", gets "beard" from his habit, and would get
// "wave" from a trait "when-thinking:wave". A mood without a bearing keeps the default posture,
// without the stoop.
PersonPose PersonBearing::PoseFor(const Recipe& recipe, std::string_view mood) {
    PersonPose pose;
    pose.mood = mood;
    for (const Bearing& bearing : Bearings) {
        if (bearing.mood != mood) continue;
        pose.gesture = bearing.gesture;
        pose.shrug = bearing.shrug;
        // The stoop comes on top of the mood: for "old" and "thinking" that is 2 + 9 = 11 degrees.
        pose.lean = bearing.lean + StatureOf(recipe).stoop;
        pose.sway = bearing.sway;
        pose.turn = bearing.turn;
        pose.nod = bearing.nod;
        pose.tilt = bearing.tilt;
    }
    for (const Habit& habit : Habits) {
        if (habit.mood == mood && recipe.Is("face", habit.face)) pose.gesture = habit.gesture;
    }
    for (const Recipe::Trait& trait : recipe.traits) {
        if (!trait.name.starts_with(When)) continue;
        const std::string_view own = std::string_view(trait.name).substr(When.size());
        if (own == mood) pose.gesture = trait.kind;
        // Checked for each such trait, not just for the mood asked for, so a misspelled one is
        // reported whichever mood is being posed.
        if (std::ranges::find(Bearings, own, &Bearing::mood) == std::end(Bearings)) {
            Log::Error("[Art] {}: nobody knows the mood of \"{}\"", recipe.species, trait.name);
        }
    }
    return pose;
}
