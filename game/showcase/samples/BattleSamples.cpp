/*
 * Registers sample battles and one element indicator. An opener makes its profile, with newly
 * created enemy units, when it is run and not when it is registered, so opening it again starts
 * with a fresh enemy party. The profile then goes through the local Open, which prepares the
 * player's side, to BattleStage::Open. Story battles share one path: a row of StorySamples gives
 * the differences, and OpenStory adjusts the current save before it builds the profile.
 */
#include "game/battle/scene/UIZurovElementIndicator.h"
#include "game/core/Switches.h"
#include "game/save/SaveData.h"
#include "game/showcase/BattleStage.h"
#include "game/showcase/samples/Samples.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

struct Opponent {
    const char* species;
    int32_t level;
};

// The units stand in the order of the list, so a Tamer's first is the snoozel.
std::shared_ptr<Party> PartyOf(std::initializer_list<Opponent> opponents) {
    auto party = std::make_shared<Party>();
    for (const Opponent& opponent : opponents)
        party->units.push_back(Unit::Create(opponent.species, opponent.level, false));
    return party;
}

InitializationProfile Wild(Opponent opponent = {"perfunk", 30}) {
    return {.enemyParty = PartyOf({opponent}),
            .bgm = "marlo/battle-wild",
            .instantlyShowFirstEnemy = true,
            .wildBattle = true};
}

InitializationProfile Tamer() {
    return {.enemyParty = PartyOf({{"snoozel", 24}, {"grubbo", 22}, {"perfunk", 26}}),
            .background = "desert",
            .bgm = "marlo/battle-tamer",
            .canEscape = false};
}

// The last of the sample's party would sleep for ever, and so could hold up the battle.
void Open(Showcase& stage, InitializationProfile profile) {
    // The sample's party must have at least one unit for back().
    SaveData::current->party.units.back()->ClearBattleStatus();
    BattleStage::Open(stage, std::move(profile));
}

// One battle for each text that a scene can have.
struct StorySample {
    const char* name;
    // Handed to the profile whole, with the number that may follow a comma. The name leaves that
    // out: "post-game-capture-dragon,386" is opened as "battle-post-game-capture-dragon".
    const char* scene;
    Opponent opponent;
    const char* background;
    // Decides more than the kind of battle: OpenStory also takes the music, the escape and the
    // hiding of levels from it.
    bool isWild;
};
constexpr StorySample StorySamples[] = {
    {"tutorial-dragon", "tutorial-dragon", {"skywyrne", 40}, "pinewoods", false},
    {"tutorial-capture", "tutorial-capture", {"grubbo", 3}, "pinewoods", true},
    {"frosmere-weakened", "frosmere-weakened", {"frosmere", 30}, "snow", false},
    {"post-game-capture-zurov", "post-game-capture-zurov", {"protozurov", 30}, "final-showdown", true},
    {"post-game-capture-dragon", "post-game-capture-dragon,386", {"frosmere", 30}, "drake", true},
    {"post-game-capture-primordial", "post-game-capture-primordial,387", {"scaldur", 30}, "desert", true},
    {"zurov-airship-durez", "zurov-airship-durez", {"durez", 30}, "drake", false},
    {"zurov-airship-regular", "zurov-airship-regular", {"protozurov", 20}, "drake", false},
    {"zurov-final-showdown", "zurov-final-showdown", {"protozurov", 20}, "final-showdown", false},
    {"zurov-final-showdown-durez", "zurov-final-showdown-durez", {"durez", 30}, "final-showdown", false},
    {"zurov-final-showdown-vezizev", "zurov-final-showdown-vezizev", {"vezizev", 25}, "final-showdown", false},
};

void OpenStory(Showcase& stage, const StorySample& sample) {
    SaveData::current->SetSwitch(Switches::PlayerIsMale, true);
    // Compared as a string_view, since == on two char pointers would compare addresses and not the
    // text.
    if (std::string_view(sample.opponent.species) == "vezizev") {
        // It feels only what is strong against its element: here are a plant, a wind, an electric and a psychic attack.
        for (const UnitPtr& unit : SaveData::current->party.units) unit->skills = {8, 17, 9, 18};
        // Comes after the swap, so that it works on the new skills.
        SaveData::current->party.RestoreAllUnits(false);
    }
    // For "tutorial-capture", which is wild, this gives the wild music, an escape and visible
    // levels; for "tutorial-dragon" the final music, no escape and hidden levels. Defeat is
    // allowed in both.
    Open(stage, {.enemyParty = PartyOf({sample.opponent}),
                 .background = sample.background,
                 .bgm = sample.isWild ? "marlo/battle-wild" : "marlo/battle-final",
                 .instantlyShowFirstEnemy = true,
                 .wildBattle = sample.isWild,
                 .canEscape = sample.isWild,
                 .allowDefeat = true,
                 .hideEnemyLevels = !sample.isWild,
                 .scene = sample.scene});
}

}  // namespace

void Samples::AddBattles() {
    Showcase::Add("ui-battle", [](Showcase& stage) { Open(stage, Wild()); });
    Showcase::Add("battle-tamer", [](Showcase& stage) { Open(stage, Tamer()); });
    for (const StorySample& sample : StorySamples) {
        // Captured by reference, which holds after the loop because it refers to the element of
        // StorySamples, an array that lasts as long as the program.
        Showcase::Add(fmt::format("battle-{}", sample.name), [&sample](Showcase& stage) { OpenStory(stage, sample); });
    }
    Showcase::Add("ui-indicator-zurov-element", [](Showcase& stage) {
        auto* indicator = UIPrefabLoader::Spawn<UIZurovElementIndicator>("ui-indicator-zurov-element", &stage.Stage());
        if (indicator != nullptr) indicator->SetupElement(DatabaseElements::GetEntry("fire"));
    });
}
