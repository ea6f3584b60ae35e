/*
 * Checks lines of the event language against tables of rules that are written as short strings. On
 * first use the four tables are parsed into maps from a word to its grammar, which are then kept.
 * Check looks up the first word of a line and tries its forms in turn; one that fits is enough.
 * IsLeftToVerb tries a second set of forms, and EventsIn walks the first form that fits to pick
 * out the event numbers. All three rest on Fits, which goes through the line and a form side by
 * side.
 */
#include "game/map/script/VerbGrammar.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <span>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/map/script/MovementAction.h"

namespace {

// A form lists the fields: N a whole number, E that of an event on the map, F any number, T a text, S a text that may
// be empty, B "true" or "false", M a movement with all its fields, or a word as it stands. "|" parts what may stand in
// one field, " / " the forms of a verb. After a field, "?" says that it may be missing and "*" that any number of them
// may follow; "..." stands for anything.
struct Rule {
    // Several names parted by spaces share the same forms.
    std::string_view verbs;
    std::string_view forms;
    // Forms for IsLeftToVerb alone; Check doesn't look at them. "wait,soon" is bad for Check, as
    // "soon" is no number, but "..." leaves it to the verb.
    std::string_view formsLeftToVerb = "";
};

// VerbLine::ReadAll lowers the case of its lines and names are compared exactly, so the names and
// words in these tables have to be in lower case.
constexpr Rule VerbRules[] = {
    // Flow and talk
    {"execute pass_on killwalker", "E"},
    {"wait", "F / ore_mining_wait_after_notification|loot_wait_after_notification", "..."},
    {"log", "T ..."},
    {"refreshevents disablepet", ""},
    {"face", "T S S?"},
    {"enter exit", "T F?"},
    {"dark clear", "F?"},
    {"mini", "S?"},
    // Camera and sound
    {"unlock_camera lock_camera constraincamera unconstraincamera disablemainvirtualcamera enablemainvirtualcamera",
     ""},
    {"camera center_camera", "F / N N F"},
    {"target", "E F / N N F"},
    {"panzoom", "F F F F"},
    {"zoom", "F F"},
    {"pan", "F F F"},
    {"darkness_activate darkness_clear autobgm stopbgs", ""},
    {"darkness_zoom", "F F", "..."},
    {"bgm sfx bgs", "T"},
    {"fadeoutbgm", "F"},
    {"fadeinbgm", "F / T F"},
    // Bodies
    {"anim", "E M"},
    {"spineanim", "E T B / E T T B"},
    {"spine", "E T"},
    {"flipspinex", "E B"},
    {"spine_dark_red", "E", "..."},
    {"batch", "appear|disappear|up|down E E*"},
    {"batch_fade", "F F E E*"},
    {"batch_visible", "B E*"},
    {"displacerelative", "E N N"},
    {"tweenmove tweenmoverelative pixelmove pixelmoverelative", "E N N F"},
    {"rotateby rotateto pivot scale", "E F F"},
    {"comeout", "E / E N N"},
    {"faceplayer facedefault joinplayer goback enable_head_icon disable_head_icon refresh_ore", "E"},
    {"faceme", "E E?"},
    {"refreshheadicons refresh_head_icons clearheadicons unglow", ""},
    // The world
    {"spawn vanish", "E F? F? F?"},
    {"start_time_freeze", "E*"},
    {"stop_time_freeze start_evil_red stop_evil_red unbloom show_red_sky battletransition battlereturn", ""},
    {"freeze_entities unfreeze_entities electrify_entities unelectrify_entities", "E E*"},
    {"tint_world", "F F F F E*"},
    {"weather", "T"},
    {"bloom", "F F F F F F F F F B"},
    {"show_picture", "T F"},
    {"kill_picture", "F"},
    {"gfx", "T N N F F F F F?"},
    // Items and the party
    {"find consume_item check_item", "T N"},
    {"reward rewardfound", "T N F|loot_notification_duration / T N F|loot_notification_duration N N",
     "T N T / T N T N N"},
    {"mine_empty_boulder orehealing destroyreward destroyrewards restore_party restoreparty", ""},
    {"replace_party_for_durez replace_party_for_vezizev restore_party_from_durez receive_durez_endgame", ""},
    {"restore_party_by_percentage unlock_achievement lock_achievement", "N"},
    // Battles, checks and powers
    {"battle", "T S?"},
    {"checkbeatentamer checkbeatentamertwice", "T"},
    {"autocheckbeatentamer autocheckbeatentamertwice checkplatform check_platform", ""},
    {"check_can_mine_ore check_has_vezizev check_full_encyclopedia check_can_use_eliza_postgame", ""},
    {"check_grandmaster_reputation check_nihilune_willing_to_fight power_freezewater", "N"},
    {"check_player_direction", "up|down|left|right"},
    {"check_here", "E"},
    {"check_owned_lumoran_for_element", "T N N"},
    {"check_known_lumoran", "N"},
    {"next_lead", "missing|loners"},
    {"check_defeated_tundra_thieves", "N N"},
    {"set_grass_encounter", "N N T"},
    {"power_clearfire", "T T T"},
    {"wind", "N N F F"},
    {"power_windjump power_thunder power_rock", ""},
    {"perform_abyssal_magic_maze_transfer", "N", "..."},
    // Screens
    {"quest rewardspopup", "N"},
    {"banner", "T N S?"},
    {"shop crafting trade popup", "T"},
    {"autotrader storage starterselection numberguessing warp learning tutorial_rewards_collection", ""},
    {"ask_rating_if_not_yet_said_yes go_to_titlescreen perform_epilogue_save remember", ""},
    // Set pieces
    {"dragonfall", "start|hit|kill"},
    {"zurov-airship-hit", "initialize|fade-in|fade-out|kill"},
    {"zurov-airship-battle",
     "initialize|fade-in|fade-out|on|off|show-durez|show-hero|activate|deactivate|kill / expand|shrink N F / "
     "gfx T F F F"},
    {"zurov-final-battle",
     "initialize|show-fighters|flash|show-durez|show-vezizev|activate|deactivate|kill / "
     "fade-in|fade-out|star-fade-in|zoomout F / shake F F N / gfx T F F F F T F"},
    {"epilogue", "initialize|kill"},
    {"credits", "showfull|kill / showpartial F"},
    {"creation", "initialize|enter-airship|nickname|kill / fade-in|fade-out F / zoom N F"},
    {"prologue", "initialize"},
    {"submarine", "create|destroy|godown|goup|fadein|fadeout"},
    {"palmaya", "showleft|showright|fadeout F? / kill", "showleft|showright|fadeout S"},
    {"skyfallshields skyfallkill", ""},
};

// A name that ends in "*" stands for all that begin so.
constexpr Rule PropertyRules[] = {
    {"auto0 auto1 auto2 auto3 cyclic-idle ore spine require-up require-down require-left require-right", ""},
    {"top supertop noscale up1 up2 up3 down1 down2 down3 left1 left2 left3 right1 right2 right3", ""},
    {"ghost dragonhologram portal-eliza aura-tenebrae-origin flag-* tamer-* trader-*", ""},
    {"glow", "F? F? F?"},
    {"pivot scale", "F F"},
    {"pixeloffset", "N N"},
    {"depth", "N up?"},
    {"wide", "N?"},
};

constexpr Rule FlagRules[] = {{"vision", "N N?"}, {"idlespeed", "F"}, {"anim", "M"}, {"spineanim", "T"}};

constexpr Rule StepRules[] = {{"2 4 6 8 down left right up walk run killwalker", ""}, {"wait", "F"}};

using Form = std::vector<std::string>;

// The view points to the literal in the rule, which lives as long as the program. Check words its
// message from it, while the parsed forms do the matching.
struct Grammar {
    std::string_view asWritten;
    std::vector<Form> forms, formsLeftToVerb;
};

// It begins with one empty form, so "" gives a form without fields, which fits a bare verb. "F / N
// N F" gives two forms, one of a single field and one of three.
std::vector<Form> ReadForms(std::string_view text) {
    std::vector<Form> forms(1);
    for (const std::string& word : Text::Split(text, ' ')) {
        if (word == "/") {
            forms.emplace_back();
        } else if (!word.empty()) {
            forms.back().push_back(word);
        }
    }
    return forms;
}

using Grammars = std::map<std::string, Grammar, std::less<>>;

Grammars ReadRules(std::span<const Rule> rules) {
    Grammars made;
    for (const Rule& rule : rules) {
        Grammar grammar{rule.forms, ReadForms(rule.forms), {}};
        // Without such forms the list has to stay empty, so that no line is left to the verb.
        // ReadForms would turn "" into a form without fields, and that would accept a bare verb.
        if (!rule.formsLeftToVerb.empty()) grammar.formsLeftToVerb = ReadForms(rule.formsLeftToVerb);
        // A name that is listed twice in a table keeps its first grammar, since emplace doesn't
        // overwrite.
        for (const std::string& verb : Text::Split(rule.verbs, ' ')) made.emplace(verb, grammar);
    }
    return made;
}

const Grammars& GrammarsOf(VerbGrammar::Kind kind) {
    // The tables stand in the order of Kind, whose value is the index. They are built once and
    // never changed, so pointers and views into them stay valid.
    static const std::array all{ReadRules(VerbRules), ReadRules(PropertyRules), ReadRules(FlagRules),
                                ReadRules(StepRules)};
    return all[static_cast<size_t>(kind)];
}

// An exact name wins over a pattern. "flag-door" isn't in the map itself, so the loop finds
// "flag-*" and compares the beginning with "flag-".
const Grammar* FindGrammar(const Grammars& grammars, std::string_view name) {
    if (const auto found = grammars.find(name); found != grammars.end()) return &found->second;
    for (const auto& [known, grammar] : grammars) {
        if (known.ends_with('*') && name.starts_with(std::string_view(known).substr(0, known.size() - 1)))
            return &grammar;
    }
    return nullptr;
}

// One fitting kind is enough: for "F|loot_notification_duration" both "2.5" and that very word
// will do. Whatever is none of the letters has to equal the text, and S takes even an empty field,
// though Fits has made sure that the field is there.
bool FieldFits(const VerbLine& line, size_t field, std::string_view kinds) {
    const std::string& text = line.Text(field);
    return std::ranges::any_of(Text::Split(kinds, '|'), [&](const std::string& kind) {
        if (kind == "N" || kind == "E") return line.Int(field).has_value();
        if (kind == "F") return line.Float(field).has_value();
        if (kind == "B") return text == "true" || text == "false";
        return kind == "S" || (kind == "T" ? !text.empty() : text == kind);
    });
}

// Calls `visit` with each field and what may stand in it; false as soon as one doesn't fit.
template <class Visit>
bool Fits(const VerbLine& line, const Form& form, const Visit& visit) {
    // Field 0 is the verb, which has been looked up already.
    size_t field = 1;
    for (std::string_view kinds : form) {
        if (kinds == "...") return true;
        // A movement gets all that is left of the line, so M has to be the last field of a form;
        // anything behind it would not be looked at.
        if (kinds == "M") return MovementAction::Read(line.From(field)).has_value();
        const bool repeats = kinds.ends_with('*'), mayLack = repeats || kinds.ends_with('?');
        if (mayLack) kinds.remove_suffix(1);
        // Where the line ends, an optional field settles that the form fits, without a look at the
        // rest of it. So no required field may follow one with "?" or "*".
        if (!line.Has(field)) return mayLack;
        // This takes one field, or with "*" all that remain. For "freeze_entities,3,4,5" and "E
        // E*", the first E takes 3 and the second goes on through 4 and 5.
        do {
            if (!FieldFits(line, field, kinds)) return false;
            visit(field++, kinds);
        } while (repeats && line.Has(field));
    }
    // Fields left over spoil the fit: "zoom,1,2,3" doesn't fit "F F".
    return !line.Has(field);
}

bool FitsAny(const VerbLine& line, const std::vector<Form>& forms) {
    return std::ranges::any_of(forms, [&](const Form& form) { return Fits(line, form, [](auto...) {}); });
}

// "N F? / T" reads "integer, number? or text".
std::string Describe(std::string_view forms) {
    static const std::map<char, std::string_view> words = {{'N', "integer"},  {'E', "integer"}, {'F', "number"},
                                                           {'T', "text"},     {'S', "text"},    {'B', "true|false"},
                                                           {'M', "movement"}, {' ', ","}};
    std::string described;
    // Going letter by letter leaves whole words alone, because the keys are capitals and the words
    // in the rules have none.
    for (const char letter : forms) {
        const auto word = words.find(letter);
        described += word != words.end() ? word->second : std::string_view(&letter, 1);
    }
    // The blanks have become commas by now, so the " / " between two forms reads ",/,".
    return forms.empty() ? "nothing" : Text::Replace(described, ",/,", " or ");
}

}  // namespace

// For "weather" without a field this gives "has a bad field: the verb takes text". A word that
// isn't in the table gets a hint made from the known ones instead.
std::string VerbGrammar::Check(const VerbLine& line, Kind kind) {
    constexpr std::string_view Names[] = {"verb", "property", "flag", "step"};
    const std::string_view name = Names[static_cast<size_t>(kind)];
    const Grammar* grammar = FindGrammar(GrammarsOf(kind), line.Verb());
    if (grammar == nullptr)
        return fmt::format("begins with no known {}{}", name, Spelling::Hint(line.Verb(), Verbs(kind)));
    if (FitsAny(line, grammar->forms)) return "";
    return fmt::format("has a bad field: the {} takes {}", name, Describe(grammar->asWritten));
}

// This doesn't ask whether Check accepts the line: "wait,5" is left to the verb too, since "..."
// takes anything.
bool VerbGrammar::IsLeftToVerb(const VerbLine& line) {
    const Grammar* grammar = FindGrammar(GrammarsOf(Kind::Verb), line.Verb());
    return grammar != nullptr && FitsAny(line, grammar->formsLeftToVerb);
}

// The views point to the keys of the kept maps, so they outlast the call. They come sorted, and
// patterns such as "flag-*" are among them as they are written.
std::vector<std::string_view> VerbGrammar::Verbs(Kind kind) {
    std::vector<std::string_view> verbs;
    for (const auto& [verb, grammar] : GrammarsOf(kind)) verbs.push_back(verb);
    return verbs;
}

std::vector<int32_t> VerbGrammar::EventsIn(const VerbLine& line) {
    std::vector<int32_t> events;
    const Grammar* grammar = FindGrammar(GrammarsOf(Kind::Verb), line.Verb());
    if (grammar == nullptr) return events;
    for (const Form& form : grammar->forms) {
        // A form that fails halfway may have noted events already. "target,7,2,3" notes 7 for "E
        // F", then fails on the third field; "N N F" fits, and the line is about no event.
        events.clear();
        const auto note = [&](size_t field, std::string_view kinds) {
            // Fits has cut off "?" and "*", so "E?" and "E*" arrive as "E" too. It calls this only
            // after the field was read as a whole number, so the value is there.
            if (kinds == "E") events.push_back(*line.Int(field));
        };
        if (Fits(line, form, note)) return events;
    }
    return {};
}
