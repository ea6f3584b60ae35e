/*
 * Holds the kinds of faces as a table of measures and finds the one that a person's recipe names.
 * A kind that gives fewer values than there are fields takes the rest from the defaults in the
 * header, so "young" is the plain face. The values go by position, so a new field in the middle of
 * the struct shifts those behind it.
 */
#include "tools/people/Features.h"

#include "tools/art/Recipe.h"

namespace {

// In the order of the fields: eyes, lids, brows, blush, mouth, nose, jaw.
constexpr Features Kinds[] = {
    {"young"},
    {"child", 1.14f, 1.1f, 1, 0, 0.8f, 0.8f, -4, 1.3f, 0.85f, {0.05f, 0.04f, 0.07f}, {0.9f, 0.56f, 0.8f}, 0.34f},
    {"keen", 1.04f, 0.8f, 0.86f, 0.22f, 0.9f, 1.2f, 10, 0.5f, 0.8f, {0.06f, 0.09f, 0.13f}, {0.7f, 0.66f, 0.66f}, 0.38f},
    {"gentle", 0.94f, 0.9f, 0.86f, -0.2f, 0.7f, 1.1f, -10, 0.9f, 1, {0.07f, 0.08f, 0.1f}, {0.8f, 0.66f, 0.72f}, 0.34f},
    {"jolly", 0.74f, 0.7f, 1, 0, 1.2f, 1, -8, 1.5f, 1.45f, {0.15f, 0.12f, 0.16f}, {1.04f, 0.62f, 0.84f}, 0.42f},
    {"rugged", 0.72f, 0.6f, 1, 0, 1.9f, 1.3f, 2, 0, 1.25f, {0.14f, 0.13f, 0.17f}, {0.94f, 0.62f, 0.78f}, 0.46f},
    {"long", 0.8f, 0.9f, 0.76f, 0, 1.1f, 1, 0, 0, 0.9f, {0.08f, 0.17f, 0.17f}, {0.82f, 0.84f, 0.76f}, 0.34f},
    {"old", 0.7f, 0.6f, 0.9f, -0.25f, 1.6f, 1.2f, -14, 1, 1, {0.13f, 0.15f, 0.18f}, {0.9f, 0.6f, 0.76f}, 0.42f, true},
    {"grim",
     0.96f,
     0.6f,
     0.78f,
     0.42f,
     1.7f,
     1.5f,
     22,
     0,
     1.1f,
     {0.08f, 0.2f, 0.26f},
     {0.76f, 0.86f, 0.72f},
     0.36f,
     true},
};

}  // namespace

const Features& Features::Of(const Recipe& recipe) {
    for (const Features& kind : Kinds) {
        if (recipe.Is("face", kind.name)) return kind;
    }
    // A recipe that names none of the kinds gets the first, so "young" has to stay at the top.
    return Kinds[0];
}
