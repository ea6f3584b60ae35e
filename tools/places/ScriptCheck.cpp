/*
 * Holds the events of a map against the names, texts, verbs and ground that exist, and reports
 * what doesn't fit through the map's Fail. Run goes from each event to its pages and through their
 * nested commands, then has SceneSteps follow the movements. On the way it notes in the CheckedMap
 * where exits are, which events are fetched and which verbs occur, and tells the ReachCheck where
 * doors and wind lead. The tables from the constructor serve for all maps, while Run renews
 * ownTexts_ and missed_ for each, and CheckEvent sets properties_ for CheckSwitch.
 */
#include "tools/places/ScriptCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/core/SwitchNumbers.h"
#include "game/map/script/VerbGrammar.h"
#include "tools/people/PersonPortrait.h"
#include "tools/places/ReachCheck.h"
#include "tools/places/SceneSteps.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"
#include "tools/world/TextIndex.h"

using Maps::Place;

namespace {

// Lets another event follow.
bool IsStart(const VerbLine& line) {
    return line.Verb() == "execute" || line.Verb() == "pass_on";
}

}  // namespace

ScriptCheck::ScriptCheck(ContentSource& content, NameBook& names, const TextIndex& texts, ReachCheck& reach)
    : names_(names), texts_(texts), reach_(reach), objects_(content.ReadJson("people/objects.json")) {
    const Json people = content.ReadJson("people/people.json");
    for (const auto& [name, body] : people.Members()) {
        people_.emplace(name);
        // Only these have moods; CheckFace allows the others no more than their one face.
        if (body["speaks"].Bool()) speakers_.emplace(name);
    }
    const Json tamers = content.ReadJson("tamers/tamers.json");
    // From the switch to its tamer, as CheckSwitch has only the number of the switch to go by.
    for (const auto& [id, tamer] : tamers.Members()) owners_.emplace(tamer["switch"].Int(), id);
}

void ScriptCheck::Run(CheckedMap& map) {
    ownTexts_ = {map.script.Texts().begin(), map.script.Texts().end()};
    // Begins anew with each map, so a missing name is reported once on every map that uses it.
    missed_.clear();
    for (const auto& [id, event] : map.events.Members()) CheckEvent(map, id, event);
    for (SceneSteps::Mistake& mistake : SceneSteps(map.events, map.tables, people_).Find())
        map.Fail(mistake.part, std::move(mistake.text));
}

void ScriptCheck::CheckEvent(CheckedMap& map, std::string_view id, const Json& event) {
    const Place place{map.number, event["X"].Int(), event["Y"].Int()};
    if (!map.source.Holds(place.x, place.y)) map.Fail(event, "stands outside of the map");
    for (const std::string& property : Text::Split(event["PROPERTIES"].Text(), ';')) {
        for (const char* kind : {"tamer", "trade"}) {
            // `kind` is a plain pointer, and comparing it with a literal would compare addresses;
            // the string_view compares the letters. The property is looked up whole, with its
            // prefix.
            if (property.starts_with(kind == std::string_view("trade") ? "trader-" : "tamer-"))
                NeedName(map, event, kind, property);
        }
    }
    // Has to be set before the commands are checked, since CheckSwitch reads from it whether this
    // event is the tamer himself.
    properties_ = event["PROPERTIES"].String();
    const bool isCreature = event["PROPERTIES"].Text().starts_with("spine");
    bool isSolid = false;
    for (const Json& page : event["PAGES"]) {
        isSolid |= page["COLLISION"].Bool();
        const std::string_view body = page["BODY"].Text();
        // For a creature "companion" and "guest" are no names of species, so they aren't looked
        // up.
        if (!body.empty() && !(isCreature && (body == "companion" || body == "guest")))
            NeedName(map, page, isCreature ? "species" : "body", body);
        if (!isCreature) CheckLook(map, page);
        // Who turns to the hero when spoken to is taken for a person, who needs ground to stand
        // on. The place is that of the event, the same for all pages.
        if (page["FACE-ON-TRIGGER"].Bool() && !body.empty()) CheckStand(map, event, place);
        // CheckCommands adds to the exits, also from within branches, so a greater number
        // afterwards shows that this very page leads away.
        const size_t exits = map.exits.size();
        CheckCommands(page["COMMANDS"], map, place);
        CheckEnd(map, page["COMMANDS"], id);
        CheckNews(map, page);
        if (page["TRIGGER"].Text() == "automatic" && map.exits.size() > exits) map.leavesByItself = true;
    }
    // One solid page is enough, since it may be the one that holds when somebody slides by.
    if (isSolid && map.tables.IsOnSlide(place.x, place.y))
        map.Fail(event, "stands in the way of people who slide on ice, and can't stop them");
}

// Who starts himself again has to change something first.
void ScriptCheck::CheckEnd(const CheckedMap& map, const Json& commands, std::string_view id) {
    for (const Json& command : commands) {
        // From a switch or a choice on, the next round may go otherwise, so the search ends here
        // without a complaint.
        if (command["TYPE"].Text() == "CONTROL-SWITCHES" || command["BRANCHES"].Size() > 0) return;
        for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
            const VerbLine verb(line);
            if (!IsStart(verb)) continue;
            // Both its own number and -1 mean the event itself: in event 12, an "execute" with 12
            // or -1 as its first field is reported.
            if (verb.Text(1) == id || verb.Text(1) == "-1") return map.Fail(command, "starts itself again and again");
        }
    }
}

// Who has told something once would tell it again as long as he doesn't choose his page anew.
void ScriptCheck::CheckNews(const CheckedMap& map, const Json& page) {
    // The last switch turned on that closes this page and hasn't been followed by anything that
    // ends or renews it.
    Json told;
    for (const Json& command : page["COMMANDS"]) {
        const std::string_view type = command["TYPE"].Text();
        const bool isOver = type == "TRANSFER" || type == "KILL-EVENT" ||
                            command["TEXT"].Text().find("refreshevents") != std::string_view::npos;
        // Only what comes after the switch helps: a refresh before it clears nothing that is still
        // to come.
        if (isOver) told = {};
        if (type != "CONTROL-SWITCHES" || !command["VALUE"].Bool()) continue;
        for (const Json& condition : page["CONDITIONS"]) {
            // If the page demands that switch 700 is off and its commands turn 700 on, the page no
            // longer fits, but goes on until it is chosen anew. Turning a switch off is not looked
            // at.
            if (condition["ID"].Int() == command["ID"].Int() && !condition["VALUE"].Bool()) told = command;
        }
    }
    if (!told.Empty()) map.Fail(told, "would happen again at once: \"refresh\" is missing after it");
}

void ScriptCheck::NeedName(const CheckedMap& map, const Json& part, std::string_view kind, std::string_view name) {
    // An empty answer means that the name exists.
    std::string problem = names_.Check(kind, name);
    // Somebody who doesn't exist has many pages and lines.
    if (!problem.empty() && missed_.insert(problem).second) map.Fail(part, std::move(problem));
}

// Things have pictures for some directions only, and would not be there in the others.
void ScriptCheck::CheckLook(const CheckedMap& map, const Json& page) {
    const std::string_view body = page["BODY"].Text(), direction = page["DEFAULT-DIRECTION"].Text();
    // Only bodies listed among the objects are held to this. "left" is looked up as "right", so an
    // object needs no entry of its own for it.
    if (objects_.Has(body) && !objects_[body].Has(direction == "left" ? "right" : direction))
        map.Fail(page, fmt::format("nobody sees a {} that looks {}", body, direction));
}

// People stand on free ground, and not behind the crown of a tree.
void ScriptCheck::CheckStand(const CheckedMap& map, const Json& event, const Place& place) {
    if (!map.tables.IsFree(place.x, place.y)) map.Fail(event, "stands where nobody can");
    for (const auto& [thing, x, y] : map.source.Standing(map.scenery.Grounds(), map.scenery.Things())) {
        // Rows count upwards, so a positive number lies behind the foot of the thing. One that is
        // 2 wide, stands at 4,3 and hides 2 covers the columns 4 and 5 in the rows 4 and 5, but
        // not its own row 3.
        const int behind = place.y - y;
        if (place.x >= x && place.x < x + thing->wide && behind > 0 && behind <= thing->text["hides"].Int())
            map.Fail(event, fmt::format("stands behind the {} at {},{}", thing->name, x, y));
    }
}

void ScriptCheck::CheckCommands(const Json& commands, CheckedMap& map, const Place& place) {
    for (const Json& command : commands) {
        const std::string_view type = command["TYPE"].Text();
        if (type == "TRANSFER") {
            // The exit is where the event stands, not where it leads; the destination goes to the
            // ReachCheck.
            map.exits.push_back(place);
            reach_.Arrive({command["ID"].Int(), command["X"].Int(), command["Y"].Int()}, "a door leads there",
                          map.script.OriginOf(command));
        } else if (type == "SHOW-MESSAGE") {
            CheckText(command, command["MESSAGE"].String(), map);
            if (const std::string_view name = command["NAME"].Text(); !name.empty())
                NeedName(map, command, "speaker", name);
        } else if (type == "CONTROL-SWITCHES") {
            CheckSwitch(command, map);
        } else if (type == "MOVE-EVENT" || type == "EVENT-POSITION") {
            // The number is kept as written, so one that means the event itself isn't resolved
            // here.
            map.fetched.insert(command["TARGET"].Int());
        } else if (type == "SHOW-BUBBLE") {
            NeedName(map, command, "bubble", command["BUBBLE"].Text());
        } else if (type == "PLAY-BGM" || type == "PLAY-SFX") {
            const std::string_view file = command["FILE"].Text();
            // Names are listed without their ending: "rain.ogg" is looked up as "rain". Without a
            // dot rfind gives npos, and substr then takes the whole name.
            NeedName(map, command, type == "PLAY-BGM" ? "track" : "sound", file.substr(0, file.rfind('.')));
        } else if (type == "NATIVE-CALL") {
            // One call may hold several verbs, one to a line, and each is checked and noted by
            // itself.
            for (const std::string& line : Text::Split(command["TEXT"].Text(), '\n')) {
                CheckVerb(command, line, map, place);
                map.verbs.insert(line);
            }
        }
        for (const Json& branch : command["BRANCHES"]) {
            // What the hero can choose is a text like any message and has to exist as well.
            CheckText(branch, branch["TEXT"].String(), map);
            CheckCommands(branch["ACTIONS"], map, place);
        }
        // Both sides of a condition are gone through, since either can come about. A command
        // without such a list has nothing to go through, which ends the recursion.
        for (const char* inner : {"ACTIONS", "TRUE-ACTIONS", "FALSE-ACTIONS"}) {
            CheckCommands(command[inner], map, place);
        }
    }
}

void ScriptCheck::CheckSwitch(const Json& command, const CheckedMap& map) {
    const int id = command["ID"].Int();
    const std::string free = fmt::format("{} to {} are free", SwitchNumbers::FirstFree, SwitchNumbers::LastFree);
    // What happens has to be remembered.
    if (id < SwitchNumbers::First || id > SwitchNumbers::Last)
        map.Fail(command, fmt::format("switch {} is forgotten when a story is loaded; {}", id, free));
    // A tamer's switch says whether he is beaten, and nobody but himself may turn it on.
    const auto owner = owners_.find(id);
    // Turning a switch off says of nobody that he is beaten, so only turning on is looked at. 0
    // counts as nobody's switch.
    if (id == 0 || owner == owners_.end() || !command["VALUE"].Bool()) return;
    // The tamer's id in the properties of the event shows that it is himself.
    if (properties_.find(owner->second) != properties_.npos) return;
    map.Fail(command, fmt::format("switch {} says that {} is beaten; {}", id, owner->second, free));
}

void ScriptCheck::CheckText(const Json& part, const std::string& text, const CheckedMap& map) {
    // Texts written in the map's own script come first, as they need not have the form with a ">".
    if (text.starts_with("autotamer") || ownTexts_.contains(text)) return;
    // The part before the ">" names the texts and the part after it is the number: "harbour>12"
    // asks for number 12 of "harbour". Without a ">" no lookup is tried and the text counts as
    // missing.
    const size_t sign = text.find('>');
    if (sign == text.npos || !texts_.Has(text.substr(0, sign), Numbers::IntOr(text.substr(sign + 1)))) {
        map.Fail(part, fmt::format("there is no text \"{}\"", text));
    }
}

// Whom and what a verb names has to exist.
void ScriptCheck::CheckVerb(const Json& command, const std::string& text, CheckedMap& map, const Place& place) {
    const VerbLine line(text);
    const std::string problem = VerbGrammar::Check(line);
    // Has to return here: further down Int(1) and Int(2) are dereferenced without a test, which
    // relies on the grammar having found those fields.
    if (!problem.empty()) return map.Fail(command, fmt::format("\"{}\" {}", text, problem));
    for (const int32_t id : VerbGrammar::EventsIn(line)) {
        // Only numbers above 0 are looked up on the map; -1, for one, is the event itself.
        if (id > 0 && !map.events.Has(std::to_string(id)))
            map.Fail(command, fmt::format("nobody on this map has the number {}", id));
    }
    // The first field of these is a name.
    constexpr std::pair<std::string_view, std::string_view> Named[] = {{"shop", "shop"},
                                                                       {"crafting", "crafter"},
                                                                       {"trade", "trade"},
                                                                       {"quest", "quest"},
                                                                       {"rewardspopup", "quest"},
                                                                       {"banner", "banner"},
                                                                       {"popup", "popup"},
                                                                       {"weather", "weather"},
                                                                       {"bgm", "track"},
                                                                       {"sfx", "sound"},
                                                                       {"battle", "tamer"},
                                                                       {"reward", "item"},
                                                                       {"rewardfound", "item"},
                                                                       {"find", "item"},
                                                                       {"consume_item", "item"},
                                                                       {"check_item", "item"},
                                                                       {"check_owned_lumoran_for_element", "element"}};
    // These words stand where a name could and are settled elsewhere, so they must not be looked
    // up.
    constexpr std::string_view Calculated[] = {"auto", "auto-mine-ore", "companion", "guest"};
    const std::string& what = line.Text(1);
    for (const auto& [verb, kind] : Named) {
        // A verb that isn't in the table passes, and so do its names.
        if (verb == line.Verb() && std::ranges::find(Calculated, what) == std::end(Calculated))
            NeedName(map, command, kind, what);
    }
    if (line.Verb() == "mini" && !what.empty() && what != "autotamer") CheckFace(map, command, what);
    if (line.Verb() == "battle" && !line.Text(2).empty()) NeedName(map, command, "backdrop", line.Text(2));
    // The face is written with "_" here, while CheckFace parts name and mood at a "-":
    // "oswin_happy" becomes "oswin-happy".
    if (line.Verb() == "face" && line.Has(2)) CheckFace(map, command, Text::Replace(line.Text(2), "_", "-"));
    // Some take the hero elsewhere.
    constexpr std::string_view Ways[] = {"wind", "perform_abyssal_magic_maze_transfer", "go_to_titlescreen"};
    if (std::ranges::find(Ways, line.Verb()) != std::end(Ways)) map.exits.push_back(place);
    // Who is started by another event counts as fetched, just as who is moved or placed by one.
    if (IsStart(line)) map.fetched.insert(*line.Int(1));
    // The wind names only a tile, so it stays on the map of the event; its first two fields are x
    // and y.
    if (line.Verb() == "wind")
        reach_.Arrive({place.map, *line.Int(1), *line.Int(2)}, "the wind leads there", map.script.OriginOf(command));
}

// "oswin-happy", or "nell" for somebody with one face.
void ScriptCheck::CheckFace(const CheckedMap& map, const Json& command, const std::string& face) {
    // The last dash parts the mood from the name, so a name may have dashes itself:
    // "old-man-happy" gives "old-man" and "happy".
    const size_t dash = face.rfind('-');
    const std::string name = face.substr(0, dash);
    // Without the person there is no use in judging the mood, so only the name is reported.
    if (!names_.Has("body", name)) return NeedName(map, command, "body", name);
    // A name alone is enough, for speakers too.
    if (dash == face.npos) return;
    const std::string mood = face.substr(dash + 1);
    const std::vector<std::string_view> moods(std::begin(PersonPortrait::Moods), std::end(PersonPortrait::Moods));
    // Comes before the search among the moods, as even a mood that exists is wrong for somebody
    // with one face.
    if (!speakers_.contains(name))
        map.Fail(command, fmt::format("{} has no moods, but one face: \"plain\"", name));
    else if (std::ranges::find(moods, mood) == moods.end())
        map.Fail(command, fmt::format("there is no face \"{}\"{}", face, Spelling::Hint(mood, moods)));
}
