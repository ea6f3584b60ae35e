/*
 * Turns the script of one map into the JSON of its events. The constructor does it all: it reads
 * the shared scripts and the map's own, puts them in the place of the lines that use them, notes
 * who is there, and only then writes one actor after the other. An actor's line yields an event
 * for each of its tiles, with numbers counting up, and each event has pages with their conditions.
 * Lines that set something about an actor or a page are taken out first; what remains goes to
 * commands_.
 */
#include "tools/places/MapScript.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/places/TileArea.h"
#include "tools/world/ContentSource.h"

namespace {

// Eight "use" lines may lead into each other, the ninth is refused. This also stops a script that
// uses itself.
constexpr int DeepestUse = 8;  // scripts within scripts
constexpr std::string_view UsualSight = "4";
constexpr int MostSightUpwards = 2;
constexpr std::string_view CreatureLook = "looks-at-hero";  // the script by which a creature turns to the hero

// The constructor needs the name to build words_, before it reads the lines for itself. The first
// "words" line counts. Without one a name is given back all the same, so that the rest of the
// script can still be read.
std::string WordsFile(ContentSource& source, const std::string& file) {
    for (const ScriptLine& line : ScriptLine::Read(source.ReadText(file), file)) {
        if (line.Verb() == "words") return std::string(line.Rest());
    }
    source.Fail(file, 1, "\"words\" has to name the string file of what people say");
    return "npcs/nobody";
}

// "$1", "$2" ... become the words behind the script's name. What is wrong with them is the fault of the line that uses
// the script.
void FillIn(std::vector<ScriptLine>& lines, const ScriptLine& use) {
    const std::vector<std::string> words = use.Words();
    for (ScriptLine& line : lines) {
        // Asked before the words are filled in, since that takes the "$" away.
        if (line.text.find('$') != line.text.npos) line.place = use.place;
        // In "use greet oswin" the verb is word 0 and the script's name word 1, so "$1" becomes
        // word 2, "oswin". A "$2" stays as it is if the line has no word for it.
        for (size_t i = 2; i < words.size(); i++)
            line.text = Text::Replace(line.text, fmt::format("${}", i - 1), words[i]);
        FillIn(line.inner, use);
    }
}

// "when" has its switches behind it, but "otherwise" has to stand alone: "otherwise ada" begins no
// page.
bool IsPage(const ScriptLine& line) {
    return line.Verb() == "when" || line.text == "otherwise";
}

void Append(std::string& list, std::string_view item) {
    if (!list.empty()) list += ';';
    list += item;
}

}  // namespace

// Who or what acts.
struct MapScript::Actor {
    int number = 0;
    TileArea::Tile tile;
    ScriptCommands::Owner owner;
    std::string body;
    std::string direction = "down";
    std::string properties;
    std::string walker;
    std::string sight{UsualSight};  // of a tamer
    bool turns = false;             // to whom he talks to
    bool isCreature = false;        // has only two sides, and turns by a script

    // Whether the line says something about him, and is no command.
    bool Take(const ScriptLine& line) {
        // "sees" is taken only if a property "tamer-..." has filled owner.tamer, so ReadActor has
        // to go through the properties before it offers lines to Take. Otherwise the line stays
        // with the rest and may reach Page::Take.
        if (line.Verb() == "body")
            body = line.Rest();
        else if (line.Verb() == "walks")
            walker = Text::Replace(line.Rest(), " ", "-");
        else if (line.Verb() == "sees" && !owner.tamer.empty())
            sight = line.Rest();
        else
            return false;
        return true;
    }
};

// How an actor looks and starts while some switches hold.
struct MapScript::Page {
    std::string body;
    std::string direction;
    std::string trigger;
    std::string flags;
    int distance = 0;  // at which it starts
    bool isSolid = false;
    bool turns = false;
    bool isLocked = false;
    bool isShown = true;

    // "4": so many tiles ahead; "4 3": in a lane of that width.
    void See(std::string_view sight) {
        const std::vector<std::string> words = Text::Split(sight, ' ');
        distance = Numbers::IntOr(words[0]);
        // "4 3" becomes "vision,4,3", and "4" becomes "vision,4,1". WritePage needs the distance,
        // here 4, for a check of its own.
        Append(flags, fmt::format("vision,{},{}", words[0], words.size() > 1 ? words[1] : "1"));
    }

    // Whether the line says something about the page, and is no command.
    bool Take(const ScriptLine& line) {
        if (line.Verb() == "looks") {
            for (const std::string& word : Text::Split(line.Rest(), ' '))
                (CommandForm::IsDirection(word) ? direction : body) = word;
            // Lines work in their order, and this makes whoever has a body solid again: "passable"
            // has to stand below "looks" to have an effect.
            isSolid = !body.empty();
        } else if (line.text == "hidden") {
            // Without a body the page is written as not visible. "offstage" gets there through
            // isShown instead and keeps the body.
            body.clear();
            isSolid = false;
        } else if (line.text == "offstage") {
            isShown = isSolid = turns = false;
        } else if (line.text == "passable" || line.text == "solid") {
            isSolid = line.text == "solid";
        } else if (line.text == "keeps facing") {
            turns = false;
            isLocked = true;
        } else if (line.text == "starts by itself") {
            trigger = "automatic";
        } else if (line.text == "starts when touched") {
            trigger = "COLLISION";
        } else if (line.text == "starts when called") {
            trigger = "NONE";
        } else if (line.Verb() == "sees") {
            See(line.Rest());
        } else if (line.Verb() == "flags") {
            Append(flags, Text::Replace(line.Rest(), " ", ";"));
        } else {
            return false;
        }
        return true;
    }
};

// The members' order in the class matters: words_ is built from file_, as the parameter has been
// moved from by then, and commands_ is given cast_ and out_, which therefore stand above it.
MapScript::MapScript(ContentSource& source, std::string file, const std::vector<Language>& languages)
    : source_(source),
      file_(std::move(file)),
      words_(source, WordsFile(source, file_), languages),
      commands_(source, words_, cast_, out_) {
    const Lines shared = ReadLines(Common), own = ReadLines(file_);
    // The map's own scripts come second and replace shared ones of the same name, even where
    // another shared script uses them, since "use" lines are looked up only later.
    ReadScripts(shared);
    ReadScripts(own);
    Lines lines;
    for (const ScriptLine& line : own) {
        if (line.Verb() != "words" && line.Verb() != "script") lines.push_back(line);
    }
    // Has to come before Meet, since a script may itself bring people or doors.
    lines = Expand(lines);
    for (const ScriptLine& line : lines) Meet(line);
    out_.BeginObject();
    for (const ScriptLine& line : lines) line.Verb() == "door" ? ReadDoors(line) : ReadActor(line);
    out_.EndObject();
}

void MapScript::Fail(const ScriptLine& line, std::string text) {
    source_.Fail(line.place.file, line.place.line, std::move(text));
}

// Everything below such a line is lost, and whatever others ask of it.
void MapScript::FailToRead(const ScriptLine& line, std::string text) {
    source_.FailToRead(line.place.file, line.place.line, std::move(text));
}

MapScript::Lines MapScript::ReadLines(std::string_view file) {
    Lines lines = ScriptLine::Read(source_.ReadText(file), file);
    const auto look = [&](const auto& self, const Lines& all) -> void {
        for (const ScriptLine& line : all) {
            if (line.isCrooked) Fail(line, "stands further in than one line above it and less than the next");
            self(self, line.inner);
        }
    };
    look(look, lines);
    return lines;
}

// Scripts may be about people who stand further down.
void MapScript::Meet(const ScriptLine& line) {
    // Counts numbers as ReadActor and ReadDoors do, one more for each tile: "door 21 39,9-11"
    // enters 21, 22 and 23. A change there is needed here too. Lines that can't be read are passed
    // over, as those two report them. If a number comes twice, the first name stays.
    const std::vector<std::string> words = line.Words();
    const bool isDoor = words[0] == "door";
    const size_t place = isDoor ? 2 : 3;
    const auto area = words.size() > place ? TileArea::Read(words[place]) : std::nullopt;
    const auto number = words.size() > place ? Numbers::ParseInt(words[1]) : std::nullopt;
    if (!area || !number) return;
    for (size_t i = 0; i < area->Tiles().size(); i++)
        cast_.emplace(*number + static_cast<int>(i), isDoor ? words[0] : words[2]);
}

void MapScript::ReadScripts(const Lines& lines) {
    for (const ScriptLine& line : lines) {
        if (line.Verb() == "script") scripts_[std::string(line.Rest())] = line.inner;
    }
}

MapScript::Lines MapScript::Expand(const Lines& lines, int depth) {
    Lines expanded;
    for (const ScriptLine& line : lines) {
        if (line.Verb() != "use") {
            // Lines further in keep the depth, which counts scripts and not indentation.
            expanded.push_back({line.place, line.text, Expand(line.inner, depth)});
            continue;
        }
        const std::string_view name = line.Rest().substr(0, line.Rest().find(' '));
        const auto script = scripts_.find(name);
        if (script == scripts_.end() || depth == DeepestUse) {
            Fail(line, fmt::format("the script \"{}\" is missing, or uses itself", name));
            continue;
        }
        // A copy, as the words of this one use are written into it. They are filled in before the
        // script is expanded, so that a "use" within it can hand on its "$1".
        Lines used = script->second;
        FillIn(used, line);
        for (ScriptLine& one : Expand(used, depth + 1)) expanded.push_back(std::move(one));
    }
    return expanded;
}

// "person 2 oswin 12,9 down": kind, number, name, tiles, and whatever else its properties are.
void MapScript::ReadActor(const ScriptLine& line) {
    const std::vector<std::string> words = line.Words();
    const std::string& kind = words[0];
    if (kind != "person" && kind != "thing" && kind != "spot" && kind != "tamer" && kind != "creature")
        return FailToRead(line, fmt::format("nothing on a map is a \"{}\"", kind));
    // The number is only parsed if the tiles could be read, so one check covers both, and lines
    // that are too short as well.
    const auto area = words.size() > 3 ? TileArea::Read(words[3]) : std::nullopt;
    const auto number = area ? Numbers::ParseInt(words[1]) : std::nullopt;
    if (!number) return FailToRead(line, "an actor is written like \"person 2 oswin 12,9 down\"");
    Actor actor;
    actor.number = *number;
    actor.owner.name = words[2];
    actor.owner.isSomebody = kind != "thing" && kind != "spot";
    // The empty body of a spot makes it neither visible nor solid, unless a page gives it a look.
    actor.body = kind == "spot" ? "" : kind == "tamer" ? "_tamers/" + words[2] : words[2];
    actor.turns = kind == "person" || kind == "tamer";
    actor.isCreature = kind == "creature";
    if (actor.isCreature) actor.properties = "spine";
    for (size_t i = 4; i < words.size(); i++) {
        if (CommandForm::IsDirection(words[i]))
            actor.direction = words[i];
        else
            AddProperty(line, words[i], actor);
        if (words[i].starts_with("tamer-")) actor.owner.tamer = words[i];
    }
    Lines lines;
    // What is said about the actor holds for all his pages. It has to go from the lines here,
    // since WriteActor refuses whatever stands beside a "when".
    for (const ScriptLine& inner : line.inner) {
        if (!actor.Take(inner))
            lines.push_back(inner);
        else
            CheckWords(inner);
    }
    // A tamer without lines, or whose last line is a "when", gets a final page on which he
    // challenges. If an "otherwise" or a plain command comes last, nothing is added.
    if (kind == "tamer" && (lines.empty() || lines.back().Verb() == "when"))
        lines.push_back({line.place, "otherwise", {{line.place, "challenges", {}}}});
    for (const TileArea::Tile tile : area->Tiles()) {
        actor.tile = tile;
        actor.owner.isInCorner = tile.x == 0 && tile.y == 0;
        WriteActor(line, actor, lines);
        actor.number++;
    }
}

// "door 21 39,9-11 > 5 0,7 right": one for each tile; the tiles behind them run along. Its pages keep it shut.
void MapScript::ReadDoors(const ScriptLine& line) {
    const std::vector<std::string> words = line.Words();
    const bool isWhole = words.size() == 7 && words[3] == ">" && CommandForm::IsDirection(words[6]);
    const auto here = isWhole ? TileArea::Read(words[2]) : std::nullopt;
    const auto there = isWhole ? TileArea::Read(words[5]) : std::nullopt;
    const auto number = isWhole ? Numbers::ParseInt(words[1]) : std::nullopt;
    if (!here || !there || !number) return FailToRead(line, "a door is written like \"door 21 39,9-11 > 4 0,7 right\"");
    Actor actor;
    actor.number = *number;
    actor.owner.name = "door";
    actor.direction = words[6];
    for (const TileArea::Tile tile : here->Tiles()) {
        // The goal moves along with the tile: in the example above, 39,10 is one above the lowest
        // tile, 39,9, so it leads to 0,8. Of the area behind the door only the lower left corner
        // counts.
        const std::string travel = fmt::format("travel {} {},{} {}", words[4], there->left + tile.x - here->left,
                                               there->low + tile.y - here->low, words[6]);
        Lines pages = line.inner;
        pages.push_back({line.place, "otherwise", {{line.place, travel, {}}}});
        // Put first, so that a line of the page itself, such as "starts when called", can still
        // overrule it.
        for (ScriptLine& page : pages) page.inner.insert(page.inner.begin(), {line.place, "starts when touched", {}});
        actor.tile = tile;
        WriteActor(line, actor, pages);
        actor.number++;
    }
}

void MapScript::AddProperty(const ScriptLine& line, const std::string& property, Actor& actor) {
    CheckWord(line, property, VerbGrammar::Kind::Property);
    Append(actor.properties, property);
}

void MapScript::CheckWord(const ScriptLine& line, const std::string& word, VerbGrammar::Kind kind) {
    const std::string problem = VerbGrammar::Check(VerbLine(word), kind);
    if (!problem.empty()) Fail(line, fmt::format("\"{}\" {}", word, problem));
}

// Those of a line that says something about an actor or a page.
void MapScript::CheckWords(const ScriptLine& line) {
    if (const std::string problem = line.WhyNotAlone(); !problem.empty()) return Fail(line, problem);
    using Kind = VerbGrammar::Kind;
    std::vector<std::string> words = line.Words();
    const std::string verb = words[0];
    words.erase(words.begin());
    if (verb == "walks") {
        for (const std::string& step : words) CheckWord(line, step, Kind::Step);
    } else if (verb == "flags") {
        for (const std::string& flag : words) CheckWord(line, flag, Kind::Flag);
    } else if (verb == "sees") {
        // "sees 4 3" is checked as the flag that it becomes, "vision,4,3".
        CheckWord(line, "vision," + Text::Join(words, ","), Kind::Flag);
    } else if (verb == "looks" && (words.empty() || words.size() > 2)) {
        Fail(line, "a look is written like \"looks ada left\"");
    }
}

void MapScript::WriteActor(const ScriptLine& line, const Actor& actor, const Lines& lines) {
    // The line is kept so that a clash can name it. After a "door 21" on three tiles, a person 23
    // is refused; only the event with the taken number is left out.
    const auto [known, isNew] = numbers_.try_emplace(actor.number, line.place.line);
    if (actor.number < 1 || !isNew)
        return Fail(line, fmt::format("the number {} is {}", actor.number,
                                      actor.number < 1 ? "below 1" : fmt::format("taken by line {}", known->second)));
    out_.ComesFrom(line.place);
    out_.Key(std::to_string(actor.number)).BeginObject().Key("NAME").Value(actor.owner.name);
    out_.Key("X").Value(actor.tile.x).Key("Y").Value(actor.tile.y).Key("PROPERTIES").Value(actor.properties);
    if (!actor.walker.empty()) out_.Key("WALKER").Value(actor.walker);
    out_.Key("PAGES").BeginArray();
    // Without any page, all lines together make one that has no condition. Once there is a page, a
    // plain line beside it is refused, as it would belong to none.
    if (std::ranges::none_of(lines, IsPage)) {
        WritePage(actor, {}, lines);
    } else {
        for (const ScriptLine& page : lines) {
            if (IsPage(page))
                WritePage(actor, page, page.inner);
            else
                FailToRead(page, "belongs below \"when\" or \"otherwise\"");
        }
    }
    out_.EndArray().EndObject();
}

void MapScript::WritePage(const Actor& actor, const ScriptLine& condition, const Lines& lines) {
    Page page{.body = actor.body, .direction = actor.direction, .isSolid = !actor.body.empty(), .turns = actor.turns};
    Lines commands;
    for (const ScriptLine& line : lines) {
        // Take leaves this line among the commands; here it only gives the page the tamer's sight.
        if (line.Verb() == "challenges") page.See(actor.sight);
        if (!page.Take(line))
            commands.push_back(line);
        else
            CheckWords(line);
    }
    // The distance is above 0 only if one of the lines has set it, so there is a first line to
    // blame. UsualSight is 4: a tamer who looks up and challenges needs a "sees" of 2 or less.
    if (!page.body.empty() && page.direction == "up" && page.distance > MostSightUpwards)
        Fail(lines.front(),
             fmt::format("whoever calls from {} tiles below stands behind his own words", page.distance));
    if (page.trigger.empty()) page.trigger = commands.empty() ? "NONE" : "ACTION";
    // The turning goes before the creature's own commands. "ACTION" is only chosen just above,
    // when there are commands, so lines.front() exists. This "use" stands in no file, so it missed
    // the constructor's Expand and needs one here. "keeps facing" sets isLocked and so prevents
    // it.
    if (actor.isCreature && page.trigger == "ACTION" && !page.isLocked) {
        Lines look = Expand({{lines.front().place, fmt::format("use {}", CreatureLook), {}}});
        look.insert(look.end(), commands.begin(), commands.end());
        commands = std::move(look);
    }
    if (condition.Verb() == "when" && condition.Rest().empty()) Fail(condition, "\"when\" names no switch");
    if (!condition.text.empty()) out_.ComesFrom(condition.place);
    out_.BeginObject();
    commands_.WriteConditions(condition, condition.Rest());
    out_.Key("TRIGGER").Value(page.trigger).Key("BODY").Value(page.body).Key("DEFAULT-DIRECTION").Value(page.direction);
    out_.Key("VISIBLE").Value(page.isShown && !page.body.empty()).Key("COLLISION").Value(page.isSolid);
    out_.Key("DIRECTION-LOCKED").Value(page.isLocked);
    out_.Key("FACE-ON-TRIGGER").Value(page.turns).Key("RESTORE-DIRECTION-AFTER-TRIGGER").Value(page.turns);
    out_.Key("FLAGS").Value(page.flags).Key("COMMANDS").BeginArray();
    commands_.Write(commands, actor.owner);
    out_.EndArray().EndObject();
}
