/*
 * Turns the text of a scripted battle into flags and answers questions about groups of them. The
 * constructor goes through one table of texts and flags and sets at most one flag;
 * IsNothingSpecial goes through the same table, so a new row counts there at once. Steps and
 * counters only get their starting values here.
 */
#include "game/battle/rules/SceneInfo.h"

#include "engine/core/Numbers.h"

namespace {

constexpr std::string_view ElementSequence[] = {"ghost", "fire", "water", "wind", "electric", "plant", "mineral"};

struct Scene {
    std::string_view text;
    // Points to the member that the row sets, so a new scene needs a row and no code of its own.
    bool SceneInfo::*flag;
    int32_t SceneInfo::*switchID = nullptr;  // stands behind a comma
};
constexpr Scene Scenes[] = {
    {"tutorial-dragon", &SceneInfo::is_tutorial_dragon},
    {"tutorial-capture", &SceneInfo::is_tutorial_capture},
    {"post-game-capture-zurov", &SceneInfo::is_post_game_capture_zurov},
    {"post-game-capture-dragon,", &SceneInfo::is_post_game_capture_dragon, &SceneInfo::post_game_dragon_switch_id},
    {"post-game-capture-primordial,", &SceneInfo::is_post_game_capture_primordial,
     &SceneInfo::post_game_primordial_switch_id},
    {"zurov-final-showdown", &SceneInfo::is_zurov_final_showdown},
    {"zurov-final-showdown-durez", &SceneInfo::is_zurov_final_showdown_durez},
    {"zurov-final-showdown-vezizev", &SceneInfo::is_zurov_final_showdown_vezizev},
    {"zurov-airship-durez", &SceneInfo::is_zurov_airship_durez},
    {"zurov-airship-regular", &SceneInfo::is_zurov_airship_regular},
    {"frosmere-weakened", &SceneInfo::is_frosmere_weakened},
};

}  // namespace

// Keeps the order of the ids; one that the database doesn't know is left out, so the sequence may
// be shorter than the list.
SceneInfo::SceneInfo() {
    for (const std::string_view id : ElementSequence) {
        if (const Element element = DatabaseElements::GetEntry(id)) {
            zurov_airship_regular_element_sequence.push_back(element);
        }
    }
}

SceneInfo::SceneInfo(std::string_view scene) : SceneInfo() {
    for (const Scene& known : Scenes) {
        // Without a switch the whole text must match, so "zurov-final-showdown-durez" isn't taken
        // for "zurov-final-showdown". With one, the beginning up to the comma is enough.
        if (known.switchID == nullptr ? scene != known.text : !scene.starts_with(known.text)) continue;
        this->*known.flag = true;
        if (known.switchID == nullptr) return;
        const std::string_view rest = scene.substr(known.text.size());
        // From "post-game-capture-dragon,12,x" the rest is "12,x" and the number 12. Without a
        // second comma the whole rest is read.
        this->*known.switchID = Numbers::IntOr(rest.substr(0, rest.find(',')));
        return;
    }
}

bool SceneInfo::IsNothingSpecial() const {
    for (const Scene& known : Scenes) {
        if (this->*known.flag) return false;
    }
    // Not a scene of the table, so it has to be asked for by itself.
    return !zurov_airship_regular_healed_himself;
}

bool SceneInfo::IsZurovStory() const {
    return is_zurov_airship_regular || is_zurov_airship_durez || is_zurov_final_showdown ||
           is_zurov_final_showdown_durez || is_zurov_final_showdown_vezizev;
}

// Unlike IsZurovStory this leaves out both airship fights, and takes in the two tutorials.
bool SceneInfo::IsAlwaysHitting() const {
    return is_tutorial_capture || is_tutorial_dragon || is_zurov_final_showdown || is_zurov_final_showdown_durez ||
           is_zurov_final_showdown_vezizev;
}
