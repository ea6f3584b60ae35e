/*
 * Plays the command lists of a map's events through on paper and notes where somebody would come
 * to stand in something solid, cross an edge, walk backwards or appear hidden. What can have come
 * about is a set of casts, each a state of everybody moved so far; a command turns one set into
 * the next, and branches part it and merge it again. The constructor sorts the events into people,
 * doors and fixed things, which the tile checks consult. Find sets self_ and FollowPage sets
 * startsByItself_ before anything is played, since the steps below read both. Mistakes gather in
 * mistakes_ through Tell.
 */
#include "tools/places/SceneSteps.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/map/MapGeometry.h"
#include "game/map/script/VerbLine.h"
#include "tools/places/EventWriter.h"
#include "tools/places/MapTables.h"
#include "tools/places/WakingPlaces.h"

namespace {

constexpr std::array<std::string_view, 4> Facings{"up", "down", "left", "right"};

std::pair<int, int> Towards(std::string_view direction) {
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    return {step.x, step.y};
}

// Tile is this same pair, and std::pair has no sum of its own, so tiles and steps can be added
// directly.
std::pair<int, int> operator+(const std::pair<int, int>& tile, const std::pair<int, int>& by) {
    return {tile.first + by.first, tile.second + by.second};
}

// By two steps at most. Nobody passes in front of the hero to a tile straight below him.
bool CanComeOut(const std::pair<int, int>& hero, const std::pair<int, int>& to) {
    // Up is positive. For a hero at 5,5 the tiles 5,7 and 6,4 will do, both two steps away; 5,4 is
    // straight below him, 5,5 is his own, and 7,6 is three steps away.
    const int right = to.first - hero.first, up = to.second - hero.second;
    return std::abs(right) + std::abs(up) <= 2 && (right != 0 || up > 0);
}

// Looks at the list itself, not into its branches.
bool LeadsAway(const Json& commands) {
    return std::any_of(commands.begin(), commands.end(),
                       [](const Json& command) { return command["TYPE"].Text() == "TRANSFER"; });
}

// Solid on every page, so whatever has happened.
bool IsAlwaysThere(const Json& event) {
    // Who walks about leaves his tile, so he never counts as fixed. A last page without conditions
    // holds at any time, so there is no state in which no page would apply and the tile would be
    // empty.
    const Json pages = event["PAGES"];
    return !event.Has("WALKER") && std::all_of(pages.begin(), pages.end(), [](const Json& page) {
        return page["COLLISION"].Bool() && page["VISIBLE"].Bool();
    }) && pages[pages.Size() - 1]["CONDITIONS"].Size() == 0;
}

}  // namespace

// Only references to `events` and `tables` are kept, so both have to outlive this object.
SceneSteps::SceneSteps(const Json& events, const MapTables& tables, const std::set<std::string>& people)
    : events_(events), tables_(tables), wakingPlaces_(FindWakingPlaces(events)) {
    for (const auto& [number, event] : events.Members()) {
        const Tile tile{event["X"].Int(), event["Y"].Int()};
        const Json pages = event["PAGES"];
        // The body of the first page alone decides who is one of the people; later pages may look
        // otherwise.
        const std::string body = pages[0]["BODY"].String();
        if (body.starts_with('_') || people.contains(body)) people_.insert(Numbers::IntOr(number));
        // Doors are sorted out first: a solid event that leads away goes into doors_ and never
        // into fixed_, so that CanBeOn lets people stand there even where the ground isn't free.
        if (std::any_of(pages.begin(), pages.end(), [](const Json& page) { return LeadsAway(page["COMMANDS"]); }))
            doors_.insert(tile);
        else if (IsAlwaysThere(event))
            fixed_.emplace(tile, Numbers::IntOr(number));
    }
}

std::vector<SceneSteps::Mistake> SceneSteps::Find() {
    for (const auto& [number, event] : events_.Members()) {
        // Commands that are aimed at the event itself are resolved through this number, and
        // CheckSight asks for its tile, so it has to be set before any page is followed.
        self_ = Numbers::IntOr(number);
        if (event.Has("WALKER")) FollowWalker(event);
        for (const Json& page : event["PAGES"]) FollowPage(event, page);
    }
    // The list is handed over and told_ stays filled, so an object is good for one call: a second
    // one would not repeat what has been told.
    return std::move(mistakes_);
}

// His steps begin anew when they are done, so they have to end where they began.
void SceneSteps::FollowWalker(const Json& event) {
    const Tile start{event["X"].Int(), event["Y"].Int()};
    Body body{start};
    bool endsOnce = false;
    // The keys are parted by dashes, and each step is checked on the way as in a scene. A
    // "killwalker" anywhere among them lifts the demand that he comes back to his start.
    for (const std::string& step : Text::Split(event["WALKER"].Text(), '-')) {
        Step(event, self_, body, Towards(MapGeometry::DirectionOfKey(step)), false);
        endsOnce |= step == "killwalker";
    }
    if (!endsOnce && body.at != start) Tell(event, "walks on and on, since his steps don't lead back");
}

void SceneSteps::FollowPage(const Json& event, const Json& page) {
    startsByItself_ = page["TRIGGER"].Text() == "automatic";
    // Each place from which the hero can start the page gives a cast of its own, so that the scene
    // is checked for all of them.
    Casts casts;
    for (const Tile& tile : HeroesPlaces(event, page)) casts.insert({{EventWriter::Hero, {tile}}});
    // Without a cast there would be nobody to play with, and the commands would go unchecked. One
    // with a hero whose place is unknown stands for "anywhere".
    if (casts.empty()) casts.insert({{EventWriter::Hero, {{}, false}}});
    for (const Cast& cast : Play(page["COMMANDS"], std::move(casts))) CheckEnd(event, cast);
}

void SceneSteps::CheckEnd(const Json& event, const Cast& cast) {
    const auto hero = cast.find(EventWriter::Hero);
    // HeroesPlaces gives no place for an automatic page, so its hero starts out unknown and counts
    // here only after the scene has placed him. Casts that ended in a TRANSFER don't get this far.
    if (!startsByItself_ || hero == cast.end() || !hero->second.isKnown) return;
    if (wakingPlaces_.contains(hero->second.at))
        Tell(event, fmt::format("leaves the hero at {},{}, where he hears that he has lost", hero->second.at.first,
                                hero->second.at.second));
}

// Where he stands, and whether one can be sure that he is there to be seen.
SceneSteps::Body SceneSteps::AtFirst(int who) const {
    const Json event = events_[std::to_string(who)], pages = event["PAGES"];
    // Which page holds at the moment isn't known here, so a single invisible page is enough to
    // make him unseen, and the checks then leave him alone until a command shows him.
    const bool isSeen =
        std::all_of(pages.begin(), pages.end(), [](const Json& page) { return page["VISIBLE"].Bool(); });
    return {{event["X"].Int(), event["Y"].Int()}, true, isSeen};
}

// Beside whom he talks to or what he pushes, or on what he steps. None: anywhere.
std::vector<SceneSteps::Tile> SceneSteps::HeroesPlaces(const Json& event, const Json& page) const {
    const Tile there{event["X"].Int(), event["Y"].Int()};
    const std::string_view trigger = page["TRIGGER"].Text();
    if ((trigger != "ACTION" && trigger != "COLLISION") ||
        page["FLAGS"].Text().find("vision") != std::string_view::npos)
        return {};
    // What isn't solid and lies on free ground is stepped on, so the hero stands on the tile
    // itself. Otherwise he pushes from beside it, as he does to talk.
    if (trigger == "COLLISION" && !page["COLLISION"].Bool() && tables_.IsFree(there.first, there.second))
        return {there};
    const std::string_view properties = event["PROPERTIES"].Text();
    // With a "require-" in the properties only the directions named there count; without one all
    // four do.
    const bool isPicky = properties.find("require-") != properties.npos;
    std::vector<Tile> places;
    for (const std::string_view direction : Facings) {
        if (isPicky && properties.find(fmt::format("require-{}", direction)) == properties.npos) continue;
        // The direction is the one in which the hero looks, so he stands on the opposite side:
        // looking up, he is on the tile below the event.
        const Tile step = Towards(direction), from = there + Tile{-step.first, -step.second};
        if (tables_.IsFree(from.first, from.second) && !fixed_.contains(from)) places.push_back(from);
    }
    return places;
}

// Each command gets what the one before it left. Since casts are kept in a set, ways that come to
// the same result are followed only once from there on.
SceneSteps::Casts SceneSteps::Play(const Json& commands, Casts casts) {
    for (const Json& command : commands) casts = PlayOne(command, std::move(casts));
    return casts;
}

SceneSteps::Casts SceneSteps::PlayOne(const Json& command, Casts casts) {
    const std::string_view type = command["TYPE"].Text();
    // Conditions aren't evaluated; both ways count as possible and start from the same casts. If
    // one way moves somebody and the other does nothing, one cast becomes two.
    if (type == "CONDITIONAL-BRANCH") {
        Casts after = Play(command["TRUE-ACTIONS"], casts);
        after.merge(Play(command["FALSE-ACTIONS"], std::move(casts)));
        return after;
    }
    if (type == "SHOW-CHOICES") {
        Casts after;
        for (const Json& branch : command["BRANCHES"]) after.merge(Play(branch["ACTIONS"], casts));
        return after;
    }
    // The hero is gone, so no cast is left and what follows on this way isn't checked. Casts from
    // the other branch go on after the merge.
    if (type == "TRANSFER") return {};
    if (type == "NATIVE-CALL") {
        // The lines take effect in order. JoinHero hands the casts back as they are for verbs that
        // it doesn't know.
        for (const VerbLine& line : VerbLine::ReadAll(command["TEXT"].Text()))
            casts =
                line.Verb() == "flipspinex" ? Flip(line, std::move(casts)) : JoinHero(command, line, std::move(casts));
        return casts;
    }
    if (type != "MOVE-EVENT" && type != "EVENT-POSITION" && type != "KILL-EVENT") return casts;
    const int target = command["TARGET"].Int(), who = target == EventWriter::Itself ? self_ : target;
    Casts after;
    // Elements of a set can't be changed in place, so each cast is copied, altered and put into a
    // new set.
    for (Cast cast : casts) {
        // Somebody enters the cast when a command first names him, with his place on the map;
        // after that try_emplace leaves his present state alone.
        Body& body = cast.try_emplace(who, AtFirst(who)).first->second;
        if (type == "EVENT-POSITION") {
            body.at = {command["X"].Int(), command["Y"].Int()};
            body.isKnown = true;
            CheckPlace(command, who, body);
        } else if (type == "KILL-EVENT") {
            // He stays in the cast, unseen, since leaving him out would bring him back at his
            // first place with the next command.
            body.isSeen = false;
        } else {
            const bool wasSeen = body.isSeen;
            Move(command, who, body);
            // Only who was unseen before the move and is seen after it has appeared. `body` lies
            // within `cast`, so the cast already holds the new state.
            if (!wasSeen) CheckSight(command, who, body, cast);
        }
        after.insert(std::move(cast));
    }
    return after;
}

SceneSteps::Casts SceneSteps::Flip(const VerbLine& line, Casts casts) const {
    const int target = line.Int(1).value_or(0), who = target == EventWriter::Itself ? self_ : target;
    Casts after;
    for (Cast cast : casts) {
        // The verb sets the side and doesn't toggle it, so doing it twice changes nothing.
        cast.try_emplace(who, AtFirst(who)).first->second.isFlipped = line.Text(2) == "true";
        after.insert(std::move(cast));
    }
    return after;
}

// Who joins the hero stands wherever there is room beside him. Who comes out from behind him does so as well when the
// tile that he is meant for is too far away.
SceneSteps::Casts SceneSteps::JoinHero(const Json& call, const VerbLine& line, Casts casts) {
    if (line.Verb() != "joinplayer" && line.Verb() != "comeout") return casts;
    const int who = line.Int(1).value_or(0);
    Casts after;
    for (Cast cast : casts) {
        // Without a tile in the fields 2 and 3 his place stays unknown, and later steps of his are
        // followed without checks.
        Body body{{}, false};
        const auto hero = cast.find(EventWriter::Hero);
        if (line.Has(3)) {
            body = {{line.Int(2).value_or(0), line.Int(3).value_or(0)}};
            // The tile has to be checked while the body still counts as known, since CheckTile
            // passes over unknown places. Only then is it decided whether he really gets there.
            CheckPlace(call, who, body);
            body.isKnown = hero != cast.end() && hero->second.isKnown && CanComeOut(hero->second.at, body.at);
            if (startsByItself_ && !body.isKnown && hero != cast.end() && hero->second.isKnown)
                Tell(call, fmt::format("nobody comes out to {},{} from behind the hero, who is at {},{}", body.at.first,
                                       body.at.second, hero->second.at.first, hero->second.at.second));
        }
        // Replaces all that was known of him, his flip included.
        cast[who] = body;
        after.insert(std::move(cast));
    }
    return after;
}

void SceneSteps::Move(const Json& command, int who, Body& body) {
    constexpr std::string_view Walk = "move-";
    for (const Json& step : command["SEQUENCE"]) {
        const std::string_view type = step["TYPE"].Text();
        if (type.starts_with(Walk)) {
            // "move-left" gives "left", both for the look and for the step.
            CheckLook(command, who, body, type.substr(Walk.size()));
            Step(command, who, body, Towards(type.substr(Walk.size())), false);
        } else if (type == "jump") {
            Step(command, who, body, {step["X"].Int(), step["Y"].Int()}, true);
        } else if (type.starts_with("visibility-")) {
            body.isSeen = type.ends_with("on");
            // Whoever appears is checked where he is at this moment of the sequence; who vanishes
            // is unseen by now and passes.
            CheckPlace(command, who, body);
        }
    }
}

void SceneSteps::Step(const Json& command, int who, Body& body, Tile by, bool isJump) {
    if (by == Tile{}) return;
    // From an unknown place a step leads to an unknown place, so nothing can be checked. It is a
    // mistake only for the hero of an automatic scene.
    if (!body.isKnown) {
        if (startsByItself_ && who == EventWriter::Hero)
            Tell(command, "moves the hero from wherever he stands when the scene begins by itself; place him first");
        return;
    }
    const Tile from = body.at;
    body.at = from + by;
    // An edge lies between two free tiles with no step from one to the other. If either isn't
    // free, that is left to CheckTile, and a jump may cross edges.
    const bool isClimb = !isJump && tables_.IsFree(from.first, from.second) &&
                         tables_.IsFree(body.at.first, body.at.second) &&
                         !tables_.CanStep(from.first, from.second, body.at.first, body.at.second);
    if (body.isSeen && isClimb)
        Tell(command, fmt::format("leads {} over an edge at {},{}", who == EventWriter::Hero ? "the hero" : "somebody",
                                  body.at.first, body.at.second));
    // Steps are checked for things too, whereas CheckPlace lets them be put on solid tiles.
    if (!IsAbove(who)) CheckTile(command, who, body);
}

// Steps turn people by themselves, but no creature.
void SceneSteps::CheckLook(const Json& command, int who, const Body& body, std::string_view direction) {
    const std::string_view properties = events_[std::to_string(who)]["PROPERTIES"].Text();
    if (!body.isSeen || properties.find("spine") == properties.npos) return;
    // A creature looks left by itself; a flip and a negative scale each turn it, and both together
    // cancel out. Unflipped and without the scale it looks left, so "right" is reported and the
    // text advises true. Up and down always pass.
    const bool looksRight = body.isFlipped != (properties.find("scale,-") != properties.npos);
    if (direction == (looksRight ? "left" : "right"))
        Tell(command,
             fmt::format("number {} walks backwards; \"do flipspinex,{},{}\" turns it", who, who, !body.isFlipped));
}

// Few are taller than the hero. He looks at whoever takes the place of whom he talks to.
void SceneSteps::CheckSight(const Json& command, int who, const Body& body, const Cast& cast) {
    const auto hero = cast.find(EventWriter::Hero);
    if (!body.isSeen || !body.isKnown || hero == cast.end() || !hero->second.isKnown || IsAbove(who)) return;
    // The tile right above the hero is the one that he covers. The event's own first tile is
    // exempt, so that somebody can take its place while the hero talks there.
    if (body.at == hero->second.at + Towards("up") && body.at != AtFirst(self_).at)
        Tell(command,
             fmt::format("number {} appears at {},{}, where the hero hides it", who, body.at.first, body.at.second));
}

// Lights and the like.
bool SceneSteps::IsAbove(int who) const {
    return events_[std::to_string(who)]["PROPERTIES"].Text().find("top") != std::string_view::npos;
}

bool SceneSteps::CanBeOn(int who, const Tile& tile) const {
    // A fixed thing blocks everybody but itself, even on free ground or at a door.
    const auto thing = fixed_.find(tile);
    if (thing != fixed_.end() && thing->second != who) return false;
    return tables_.IsFree(tile.first, tile.second) || doors_.contains(tile);
}

// Things may lie on a table.
void SceneSteps::CheckPlace(const Json& command, int who, const Body& body) {
    if (who == EventWriter::Hero || people_.contains(who)) CheckTile(command, who, body);
}

void SceneSteps::CheckTile(const Json& command, int who, const Body& body) {
    if (!body.isSeen || !body.isKnown || CanBeOn(who, body.at)) return;
    Tell(command, fmt::format("{} comes to stand in something solid at {},{}",
                              who == EventWriter::Hero ? "the hero" : fmt::format("number {}", who), body.at.first,
                              body.at.second));
}

void SceneSteps::Tell(const Json& part, std::string text) {
    // The same command is played for many casts, so a mistake is told once for its line and
    // wording. emplace copies the text, which may therefore be moved afterwards.
    if (told_.emplace(part.Line(), text).second) mistakes_.push_back({part, std::move(text)});
}
