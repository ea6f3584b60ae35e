#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/rules/BattleSide.h"
#include "game/battle/rules/SkillExecutionOutcome.h"

struct StoryStep;

// One thing that happened in a battle and is to be shown. The rules answer with a list of them, in the order in which
// they are to be shown; by then all of it has happened, so whoever shows an event reads the event and never the
// creatures.
struct BattleEvent {
    enum class Kind : uint8_t {
        // The beginning, and opponents who come for one who has fainted
        Appeared,  // `index` comes to the field; `isQuick`: without its entrance
        // Actions
        Redirected,       // will use another skill than it was told
        HeldBack,         // can't act, by `effect`
        Thawed,           // a fire skill has ended its freeze
        HurtItself,       // out of confusion, by `amount`
        SkillUsed,        // `outcome`
        OutOfBreath,      // can't pay for its skill and rests instead
        SwitchRefused,    // by `effect`
        SwitchAnnounced,  // `name` makes room for `otherName`
        Summoned,         // `index` comes to the field
        ItemUsed,         // `item`; on `otherName`, if that is one who waits behind; `effect`: lost on one who is sick
        EscapeRefused,    // by `effect`
        EscapeBegun,      // the player's side tries
        EscapeFailed,
        Escaped,  // the battle is over
        Rested,
        // The end of the turn
        ActionsDone,
        HurtByEffect,    // `effect` takes `amount`; `otherAmount` of it does the opponent good
        HealedByEffect,  // `effect` gives `amount`, which is nothing to a creature in good health
        ThawedByItself,
        CountedDown,  // all effects last one turn less
        // What follows
        GotUpAgain,  // a boss of the story instead of fainting
        Fainted,     // unless it is seen to have done so already
        ReplacementNeeded,
        ReplacementAnnounced,  // `otherName` comes for `name`, who has fainted
        TurnBegun,             // the player may act
        Won,                   // `amount` coins
        Lost,
        // Food and traps
        FoodThrown,  // `item`
        FoodTasted,  // `isLiked`
        TrapThrown,  // `item`
        Caught,
        BrokeFree,
        // Scripted battles
        Story,           // `step`
        ElementChanged,  // of the opponent, to `element`
        StoryEnded,      // and the battle with it
    };

    Kind kind = Kind::Appeared;
    BattleSide side = BattleSide::Player;  // whose creature it is about
    bool isQuick = false;
    bool isLiked = false;
    bool areNamesakes = false;  // the two on the field: only their owners tell them apart
    EffectType effect;
    int32_t amount = 0;
    int32_t otherAmount = 0;
    int32_t index = 0;  // in the party
    const DatabaseSkills::Entry* skill = nullptr;
    const DatabaseItems::Entry* item = nullptr;
    const DatabaseElements::Entry* element = nullptr;
    const StoryStep* step = nullptr;
    std::shared_ptr<const SkillExecutionOutcome> outcome;
    std::string name;  // the creature's, as it was typed
    std::string otherName;
    // By side: what its status box shows from here on. None: nothing new.
    std::array<std::optional<UnitSnapshot>, 2> boxes;

    const std::optional<UnitSnapshot>& BoxOf(BattleSide of) const { return boxes[static_cast<size_t>(of)]; }
};

using BattleEvents = std::vector<BattleEvent>;
