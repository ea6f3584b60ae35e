/*
 * Holds the tables that fit dialogue pictures to their places, and searches them by the picture's
 * name. Scale and displacement go by how a name begins, the places of small pictures by the exact
 * name or by a part of the path. The searches keep no state, and a picture that isn't listed gets
 * a usual value instead of an error.
 */
#include "game/data/DialogueTables.h"

namespace {

constexpr DialogueTables::FaceScale scaler[] = {
    {"ross", 1.08f},     {"mentor", 1.5f},  {"nora", 1.2f},          {"amelie", 1},         {"mirelle", 1.3f},
    {"heroine", 1.25f},  {"hero", 1.2f},    {"guard-female", 1.35f}, {"guard-male", 1.35f}, {"alfred", 1.3f},
    {"cooper", 1.3f},    {"videll", 1.25f}, {"admin", 1.3f},         {"minion-male", 1.3f}, {"minion-female", 1.35f},
    {"atlanta", 1.25f},  {"liam", 1.4f},    {"eliza", 1.3f},         {"ron", 1.35f},        {"finn", 1.25f},
    {"jin", 1.25f},      {"fenrir", 1.4f},  {"mayor", 1.3f},         {"xanders", 1.4f},     {"leo", 1.35f},
    {"lydia", 0.95f},    {"mylo", 1.45f},   {"nadine", 1.25f},       {"merida", 1.4f},      {"kingston", 1.35f},
    {"ivan", 1.5f},      {"atlas", 1.15f},  {"nolan", 1.3f},         {"riley", 1.3f},       {"derek", 1.35f},
    {"zetta", 1.35f},    {"hector", 1.35f}, {"trashman", 1.4f},      {"garen", 1.4f},       {"celine", 1.15f},
    {"hannah", 1.3f},    {"hilda", 1.4f},   {"julia", 1.32f},        {"lobo", 1.35f},       {"miasmord", 1.35f},
    {"orvek", 1.45f},    {"shaman", 1.3f},  {"remus", 1.3f},         {"pyrrovane", 1.32f},  {"nihilune", 2.5f},
    {"nimbralis", 1.7f}, {"scaldur", 1.5f}, {"noxalynx", 1.3f},      {"magmarel", 1.6f},    {"decayon", 1.25f},
    {"aurelyn", 1.2f},
};

constexpr DialogueTables::FaceShift displacements[] = {
    {"amelie", -130},   {"guard-female", 0}, {"edward", -90},   {"bonnie", -40},    {"megadarkness", -150},
    {"leo", -70},       {"lydia", -100},     {"mylo", -130},    {"hector", -150},   {"mentor", -120},
    {"hero", -80},      {"shaman", -150},    {"claive", -250},  {"logan", -150},    {"nurse", -220},
    {"nihilune", -200}, {"nimbralis", 0},    {"scaldur", -250}, {"noxalynx", -120}, {"magmarel", 0},
};

// The order matters where one name contains another: "hero" stands before "heroine", so
// "faces/heroine_sad" matches both and ends with the -5 of "heroine".
constexpr DialogueTables::MiniPlace miniAdjustments[] = {
    {"amelie", -45, 0, 1, 0.439f, 1}, {"atlanta", -47, 0, 1, 0.443f, 1},   {"atlas", -25, 0, 1, 0, 1},
    {"vovi", 10, 0, 1, 0, 1},         {"mirelle", 11, 0, 1, 0, 1},         {"edward", -13, 0, 1, 0.313f, 0.28f},
    {"eliza", -47, 0, 1, 0.372f, 1},  {"finn", -19, 0, 1, 0, 1},           {"hero", -100, 0, 1, 0, 1},
    {"heroine", -5, 0, 1, 0, 1},      {"lobo", -88, 0, 1, 0.265f, 0.313f}, {"lydia-angry", -56, 0, 1, 0, 0.313f},
    {"lydia", 5, 0, 1, 0, 0.313f},    {"mentor", -51, 0, 1, 0, 0.313f},    {"nora", -29, 0, 1, 0, 0.313f},
    {"ross", 6, 0, 1, 0, 0.313f},     {"xanders", -46, 0, 1, 0.295f, 1},   {"bonnie", -55, 0, 1, 0.443f, 1},
    {"leo", -55, 0, 1, 0.59f, 1},     {"skillmaster", 0, 0, 1, 0, 1},
};

// Several faces may share one replacement: "vovi_firedup", "vovi_laugh" and "vovi_laugh2" all
// become "atlas_happy".
constexpr DialogueTables::Replacement voviToAtlasFaceConversionTable[] = {
    {"vovi", "atlas"},
    {"vovi_talking", "atlas"},
    {"vovi_scared", "atlas_scared"},
    {"vovi_scared2", "atlas_scared"},
    {"vovi_surprised", "atlas_scared"},
    {"vovi_suspicious", "atlas_intrigued"},
    {"vovi_suspicious2", "atlas_intrigued"},
    {"vovi_thinking", "atlas_intrigued"},
    {"vovi_firedup", "atlas_happy"},
    {"vovi_laugh", "atlas_happy"},
    {"vovi_laugh2", "atlas_happy"},
    {"vovi_facepalm", "atlas_angry"},
};

}  // namespace

std::span<const DialogueTables::Replacement> DialogueTables::VoviToAtlas() {
    // The span points to the constant table itself, so it stays valid for the whole run.
    return voviToAtlasFaceConversionTable;
}

float DialogueTables::GetScaleForFace(std::string_view face) {
    float scale = 1;
    for (const FaceScale& known : scaler) {
        // The search goes on after a match, so a later entry overrides an earlier one.
        // "ross_happy" gets 1.08, and a face that no entry begins keeps 1.
        if (face.starts_with(known.face)) scale = known.scale;
    }
    return scale;
}

int32_t DialogueTables::GetDisplacementForFace(std::string_view face) {
    int32_t displacement = 0;
    for (const FaceShift& known : displacements) {
        // Searched like the scale: "amelie_sad" gets -130, an unlisted face 0.
        if (face.starts_with(known.face)) displacement = known.displacement;
    }
    return displacement;
}

DialogueTables::MiniPlace DialogueTables::FindMini(std::string_view file) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole text is the name.
    const std::string_view name = file.substr(file.rfind('/') + 1);
    // What an unlisted picture gets. Its scale is 1.4, whereas each listed place has 1.
    MiniPlace found{"", 0, 0, UsualMiniScale, 0, 0};
    for (const MiniPlace& place : miniAdjustments) {
        // An exact name ends the search at once: "faces/lydia-angry" gets -56 and doesn't go on to
        // "lydia", which occurs in it too.
        if (place.name == name) return place;
        // This looks through the whole path, so a name in the folder part matches as well.
        if (file.find(place.name) != file.npos) found = place;
    }
    return found;
}
