/*
 * Reads an action from comma-separated text and writes one in the same form.
 */
#include "game/battle/rules/BattleAction.h"

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

BattleAction BattleAction::Parse(std::string_view text) {
    std::vector<std::string> words = Text::Split(Text::LowerAscii(text), ',');
    // Pads with empty words, so that words[1] and words[2] exist even for "rest", and drops what
    // goes beyond three: "skill,45" becomes "skill", "45" and "".
    words.resize(3);
    const std::optional<int32_t> number = Numbers::ParseInt(words[1]);
    if (words[0] == "escape") return Escape();
    if (words[0] == "rest") return Rest();
    if (words[0] == "skill" && number) return Skill(*number);
    if (words[0] == "summon" && number) return Summon(*number);
    if (words[0] == "item") {
        const DatabaseItems::Entry* item = DatabaseItems::GetEntry(words[1]);
        if (const auto index = Numbers::ParseInt(words[2]); item && index) return Item(item, *index);
    }
    return Nothing();
}

std::string BattleAction::ToText() const {
    switch (kind) {
        case Kind::Skill:
            return "skill," + std::to_string(skill);
        case Kind::Summon:
            return "summon," + std::to_string(index);
        case Kind::Item:
            // An action of this kind must carry an item; Parse makes none without one.
            return "item," + item->id + "," + std::to_string(index);
        case Kind::Escape:
            return "escape";
        case Kind::Rest:
            return "rest";
        case Kind::Nothing:
            break;
    }
    return "nothing";
}
