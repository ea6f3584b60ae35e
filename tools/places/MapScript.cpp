#include "MapScript.h"

#include <algorithm>

#include "ContentSource.h"
#include "Numbers.h"
#include "Text.h"

namespace {

constexpr int MostBoxes = 3;     // nobody talks for longer than that
constexpr int WidestText = 122;  // letters that fit into a box beside a face
constexpr float FadeSeconds = 0.3f;
constexpr std::string_view Directions[] = {"down", "up", "left", "right"};

std::string WordsFile(ContentSource& source, const std::string& file) {
    for (const ScriptLine& line : ScriptLine::Read(source.ReadText(file))) {
        if (line.Verb() == "words") return std::string(line.Rest());
    }
    source.Fail(file, 0, "\"words\" has to name the string file of what people say");
    return "npcs/nobody";
}

// Letters, of which those of Japanese are twice as wide.
int WidthOf(std::string_view text) {
    int width = 0;
    for (const char byte : text) {
        const auto value = static_cast<uint8_t>(byte);
        if ((value & 0xc0) != 0x80) width += value >= 0xe3 ? 2 : 1;
    }
    return width;
}

bool IsDirection(std::string_view word) {
    return std::ranges::find(Directions, word) != std::end(Directions);
}

}  // namespace

// Who or what acts. The same words before the name say what kind of actor it is.
struct MapScript::Actor {
    enum class Kind { Person, Thing, Spot, Tamer } kind = Kind::Person;
    int number = 0;
    std::string name;
    std::string body;
    int x = 0;
    int y = 0;
    std::string direction = "down";
    std::string properties;
    std::string walker;
    int sight = 0;  // tiles that a tamer sees
};

MapScript::MapScript(ContentSource& source, std::string file, const std::vector<Language>& languages)
    : source_(source), file_(std::move(file)), languages_(languages), words_(WordsFile(source, file_), languages) {
    folder_ = WordsFile(source, file_);
    out_.BeginObject();
    for (const ScriptLine& line : ScriptLine::Read(source.ReadText(file_))) {
        if (line.Verb() == "words") continue;
        if (line.Verb() == "door") {
            WriteDoors(line);
        } else {
            ReadActor(line);
        }
    }
    out_.EndObject();
}

void MapScript::Fail(const ScriptLine& line, std::string text) {
    source_.Fail(file_, line.number, std::move(text));
}

// "person 2 oswin 12,9 down": kind, number, name, tile, and whatever else its properties are.
void MapScript::ReadActor(const ScriptLine& line) {
    const std::vector<std::string> words = line.Words();
    Actor actor;
    if (words[0] == "thing")
        actor.kind = Actor::Kind::Thing;
    else if (words[0] == "spot")
        actor.kind = Actor::Kind::Spot;
    else if (words[0] == "tamer")
        actor.kind = Actor::Kind::Tamer;
    else if (words[0] != "person")
        return Fail(line, fmt::format("nothing on a map is a \"{}\"", words[0]));
    if (words.size() < 4 || !ReadPlace(line, words, 3, actor)) {
        return Fail(line, "an actor is written like \"person 2 oswin 12,9 down\"");
    }
    actor.number = Numbers::IntOr(words[1]);
    actor.name = words[2];
    if (actor.kind == Actor::Kind::Person || actor.kind == Actor::Kind::Thing) actor.body = actor.name;
    if (actor.kind == Actor::Kind::Tamer) {
        actor.body = "_tamers/" + actor.name;
        actor.sight = 4;
    }
    const auto [known, isNew] = numbers_.try_emplace(actor.number, line.number);
    if (actor.number < 1 || !isNew) {
        return Fail(line, fmt::format("the number {} is taken by line {}", actor.number, known->second));
    }
    for (size_t i = 4; i < words.size(); i++) {
        if (IsDirection(words[i]))
            actor.direction = words[i];
        else
            actor.properties += (actor.properties.empty() ? "" : ";") + words[i];
    }
    Lines lines;
    for (const ScriptLine& inner : line.inner) {
        if (inner.Verb() == "body")
            actor.body = inner.Rest();
        else if (inner.Verb() == "walks")
            actor.walker = inner.Rest();
        else if (inner.Verb() == "sees")
            actor.sight = Numbers::IntOr(inner.Rest());
        else
            lines.push_back(inner);
    }
    WriteActor(actor, lines);
}

bool MapScript::ReadPlace(const ScriptLine&, const std::vector<std::string>& words, size_t at, Actor& actor) {
    if (at >= words.size()) return false;
    const std::vector<std::string> parts = Text::Split(words[at], ',');
    const auto x = Numbers::ParseInt(parts[0]);
    const auto y = parts.size() == 2 ? Numbers::ParseInt(parts[1]) : std::nullopt;
    if (!x || !y) return false;
    actor.x = *x;
    actor.y = *y;
    return true;
}

// "door 21 39,9-11 > 4 0,7 right": one for each tile, from the number on; the tiles behind them run along.
void MapScript::WriteDoors(const ScriptLine& line) {
    const std::vector<std::string> words = line.Words();
    const auto read = [](std::string_view text, int& from, int& to) {
        const size_t dash = text.find('-', 1);
        from = Numbers::IntOr(text.substr(0, dash), -1);
        to = dash == text.npos ? from : Numbers::IntOr(text.substr(dash + 1), -1);
        return from >= 0 && to >= from;
    };
    const auto here = words.size() == 7 ? Text::Split(words[2], ',') : std::vector<std::string>();
    const auto there = words.size() == 7 ? Text::Split(words[5], ',') : std::vector<std::string>();
    int left = 0, right = 0, low = 0, high = 0;
    if (here.size() != 2 || there.size() != 2 || words[3] != ">" || !read(here[0], left, right) ||
        !read(here[1], low, high) || !IsDirection(words[6])) {
        return Fail(line, "a door is written like \"door 21 39,9-11 > 4 0,7 right\"");
    }
    int number = Numbers::IntOr(words[1]);
    for (int y = low; y <= high; y++) {
        for (int x = left; x <= right; x++, number++) {
            if (!numbers_.try_emplace(number, line.number).second)
                Fail(line, fmt::format("the number {} is taken", number));
            out_.Key(std::to_string(number)).BeginObject().Key("X").Value(x).Key("Y").Value(y);
            out_.Key("PROPERTIES").Value("").Key("PAGES").BeginArray().BeginObject();
            out_.Key("CONDITIONS").BeginArray().EndArray().Key("TRIGGER").Value("COLLISION").Key("BODY").Value("");
            out_.Key("DEFAULT-DIRECTION").Value(words[6]).Key("VISIBLE").Value(false).Key("COLLISION").Value(false);
            out_.Key("FLAGS").Value("").Key("COMMANDS").BeginArray();
            WriteTravel(words[4], std::to_string(Numbers::IntOr(there[0]) + x - left),
                        std::to_string(Numbers::IntOr(there[1]) + y - low), words[6]);
            out_.EndArray().EndObject().EndArray().EndObject();
        }
    }
}

void MapScript::WriteTravel(std::string_view map, std::string_view x, std::string_view y, std::string_view direction) {
    out_.BeginObject().Key("TYPE").Value("FADE-OUT-SCREEN").Key("R").Value(0).Key("G").Value(0).Key("B").Value(0);
    out_.Key("DURATION").Value(FadeSeconds).EndObject();
    out_.BeginObject().Key("TYPE").Value("DELAY").Key("DURATION").Value(FadeSeconds + 0.05f).EndObject();
    out_.BeginObject().Key("TYPE").Value("TRANSFER").Key("ID").Value(Numbers::IntOr(map));
    out_.Key("X")
        .Value(Numbers::IntOr(x))
        .Key("Y")
        .Value(Numbers::IntOr(y))
        .Key("DIRECTION")
        .Value(direction)
        .EndObject();
}

void MapScript::WriteActor(const Actor& actor, const Lines& lines) {
    out_.Key(std::to_string(actor.number)).BeginObject().Key("X").Value(actor.x).Key("Y").Value(actor.y);
    out_.Key("PROPERTIES").Value(actor.properties);
    if (!actor.walker.empty()) out_.Key("WALKER").Value(Text::Replace(actor.walker, " ", "-"));
    out_.Key("PAGES").BeginArray();
    const bool hasPages = std::ranges::any_of(lines, [](const ScriptLine& line) { return line.Verb() == "when"; });
    if (actor.kind == Actor::Kind::Tamer) {
        WriteTamer(actor);
    } else if (!hasPages) {
        WritePage(actor, nullptr, lines);
    } else {
        for (const ScriptLine& line : lines) {
            if (line.Verb() == "when" || line.text == "otherwise")
                WritePage(actor, &line, line.inner);
            else
                Fail(line, "belongs below \"when\" or \"otherwise\"");
        }
    }
    out_.EndArray().EndObject();
}

// A page begins with how it looks and starts; the rest are commands.
void MapScript::WritePage(const Actor& actor, const ScriptLine* condition, const Lines& lines) {
    std::string body = actor.body, direction = actor.direction, trigger, flags;
    bool isSolid = !body.empty();
    bool keepsFacing = actor.kind != Actor::Kind::Person;
    Lines commands;
    for (const ScriptLine& line : lines) {
        const std::string_view verb = line.Verb();
        if (verb == "looks") {
            const auto words = line.Words();
            for (size_t i = 1; i < words.size(); i++) (IsDirection(words[i]) ? direction : body) = words[i];
            isSolid = !body.empty();
        } else if (line.text == "hidden") {
            body.clear();
            isSolid = false;
        } else if (line.text == "passable") {
            isSolid = false;
        } else if (line.text == "starts by itself") {
            trigger = "automatic";
        } else if (line.text == "starts when touched") {
            trigger = "COLLISION";
        } else if (verb == "flags") {
            flags = line.Rest();
        } else {
            commands.push_back(line);
        }
    }
    if (trigger.empty()) trigger = commands.empty() ? "NONE" : "ACTION";
    out_.BeginObject();
    WriteConditions(condition ? *condition : ScriptLine(),
                    condition ? Text::Split(condition->Rest(), ' ') : std::vector<std::string>());
    out_.Key("TRIGGER").Value(trigger).Key("BODY").Value(body).Key("DEFAULT-DIRECTION").Value(direction);
    out_.Key("VISIBLE").Value(!body.empty()).Key("COLLISION").Value(isSolid).Key("DIRECTION-LOCKED").Value(false);
    out_.Key("FACE-ON-TRIGGER").Value(!keepsFacing).Key("RESTORE-DIRECTION-AFTER-TRIGGER").Value(!keepsFacing);
    out_.Key("FLAGS").Value(flags).Key("COMMANDS").BeginArray();
    boxes_ = 0;
    WriteCommands(commands);
    out_.EndArray().EndObject();
}

// Tamers all behave alike: they see the hero and want a battle, and after a while another one.
void MapScript::WriteTamer(const Actor& actor) {
    std::string name = actor.name;
    name[0] = Text::Upper(name.substr(0, 1))[0];
    const auto say = [&](const char* words) {
        out_.BeginObject().Key("TYPE").Value("SHOW-MESSAGE").Key("NAME").Value(name).Key("MESSAGE").Value(words);
        out_.Key("SIDE").Value("left").Key("PROPERTIES").Value("").EndObject();
    };
    const auto branch = [&](int id, bool hasElse) {
        out_.BeginObject().Key("TYPE").Value("CONDITIONAL-BRANCH").Key("CONDITIONS").BeginArray().BeginObject();
        out_.Key("TYPE").Value("SWITCH").Key("ID").Value(id).Key("VALUE").Value(true).EndObject().EndArray();
        out_.Key("ELSE").Value(hasElse).Key("TRUE-ACTIONS").BeginArray();
    };
    out_.BeginObject().Key("CONDITIONS").BeginArray().EndArray().Key("TRIGGER").Value("ACTION");
    out_.Key("BODY").Value(actor.body).Key("DEFAULT-DIRECTION").Value(actor.direction);
    out_.Key("VISIBLE").Value(true).Key("COLLISION").Value(true).Key("DIRECTION-LOCKED").Value(false);
    out_.Key("FACE-ON-TRIGGER").Value(true).Key("RESTORE-DIRECTION-AFTER-TRIGGER").Value(true);
    out_.Key("FLAGS").Value(fmt::format("vision,{},1", actor.sight)).Key("COMMANDS").BeginArray();
    WriteVerbs("faceplayer,-1\nmini,autotamer");
    constexpr int HasFought = 700;
    const Json tamers = source_.ReadJson("tamers/tamers.json");
    branch(tamers[Text::Split(actor.properties, ';')[0]]["switch"].Int(), true);
    say("autotamer>3");
    out_.EndArray().Key("FALSE-ACTIONS").BeginArray();
    say("autotamer>1");
    WriteVerbs("battle,auto");
    branch(HasFought, false);
    WriteVerbs("mini,autotamer");
    say("autotamer>2");
    WriteVerbs("refreshheadicons\nrefreshevents");
    out_.EndArray().Key("FALSE-ACTIONS").BeginArray().EndArray().EndObject();
    out_.EndArray().EndObject();
    out_.EndArray().EndObject();
}

// "1301 !1310": the first one on, the second one off.
void MapScript::WriteConditions(const ScriptLine& line, const std::vector<std::string>& switches) {
    out_.Key("CONDITIONS").BeginArray();
    for (const std::string& word : switches) {
        if (word.empty()) continue;
        const bool isOn = word[0] != '!';
        const auto id = Numbers::ParseInt(std::string_view(word).substr(isOn ? 0 : 1));
        if (!id) Fail(line, fmt::format("\"{}\" is no switch", word));
        out_.BeginObject()
            .Key("TYPE")
            .Value("SWITCH")
            .Key("ID")
            .Value(id.value_or(0))
            .Key("VALUE")
            .Value(isOn)
            .EndObject();
    }
    out_.EndArray();
}

void MapScript::WriteCommands(const Lines& lines) {
    for (size_t i = 0; i < lines.size(); i++) {
        const ScriptLine& line = lines[i];
        const std::string_view verb = line.Verb();
        if (line.text.ends_with(':')) {
            WriteSpeech(line);
            continue;
        }
        if (verb == "choice") {
            WriteChoices(lines, i);
        } else if (verb == "if") {
            WriteBranch(lines, i);
        } else if (verb == "move") {
            WriteMoves(line);
        } else if (!WriteSimple(line)) {
            Fail(line, fmt::format("there is no command \"{}\"", verb));
        }
        boxes_ = 0;
    }
}

// "Oswin happy:" with the words below in all languages. "note:" belongs to nobody.
void MapScript::WriteSpeech(const ScriptLine& line) {
    const auto words = Text::Split(std::string_view(line.text).substr(0, line.text.size() - 1), ' ');
    const bool isNote = words[0] == "note";
    if (++boxes_ > MostBoxes) Fail(line, "nobody talks for longer than three boxes");
    if (words.size() > 1) {
        WriteVerbs(fmt::format("mini,{}-{}", Text::LowerAscii(words[0]), words[1]));
    }
    out_.BeginObject().Key("TYPE").Value("SHOW-MESSAGE").Key("NAME").Value(isNote ? "" : words[0]);
    out_.Key("MESSAGE").Value(Keep(line)).Key("SIDE").Value(isNote ? "" : "left");
    out_.Key("PROPERTIES").Value(isNote ? "info" : "").EndObject();
}

std::string MapScript::Keep(const ScriptLine& line) {
    const int number = ++lastWord_;
    std::vector<bool> isGiven(languages_.size());
    for (const ScriptLine& text : line.inner) {
        const auto language = std::ranges::find(languages_, text.Verb(), &Language::code);
        if (language == languages_.end()) {
            Fail(text, fmt::format("\"{}\" is no language", text.Verb()));
            continue;
        }
        const size_t index = static_cast<size_t>(language - languages_.begin());
        isGiven[index] = true;
        if (WidthOf(text.Rest()) > WidestText) Fail(text, "is too long for a box");
        words_.Set(index, number, text.Rest());
    }
    for (size_t i = 0; i < languages_.size(); i++) {
        if (!isGiven[i]) Fail(line, fmt::format("has no text in {}", languages_[i].id));
    }
    texts_.push_back(fmt::format("{}>{}", folder_, number));
    return texts_.back();
}

// Neighbouring choices are offered together. "choice yes" and "choice no" need no words of their own.
void MapScript::WriteChoices(const Lines& lines, size_t& at) {
    out_.BeginObject().Key("TYPE").Value("SHOW-CHOICES").Key("BRANCHES").BeginArray();
    for (; at < lines.size() && lines[at].Verb() == "choice"; at++) {
        const ScriptLine& line = lines[at];
        const std::string_view kind = line.Rest();
        ScriptLine words{line.number, line.text, {}};
        Lines actions;
        for (const ScriptLine& inner : line.inner) {
            const bool isWords =
                kind.empty() && std::ranges::find(languages_, inner.Verb(), &Language::code) != languages_.end();
            (isWords ? words.inner : actions).push_back(inner);
        }
        out_.BeginObject().Key("TEXT");
        out_.Value(kind == "yes" ? "ui/generic>2" : kind == "no" ? "ui/generic>3" : Keep(words));
        out_.Key("ACTIONS").BeginArray();
        boxes_ = 0;
        WriteCommands(actions);
        out_.EndArray().EndObject();
    }
    at--;
    out_.EndArray().EndObject();
}

void MapScript::WriteBranch(const Lines& lines, size_t& at) {
    const ScriptLine& line = lines[at];
    out_.BeginObject().Key("TYPE").Value("CONDITIONAL-BRANCH");
    WriteConditions(line, Text::Split(line.Rest(), ' '));
    const bool hasElse = at + 1 < lines.size() && lines[at + 1].text == "else";
    const int before = boxes_;
    out_.Key("ELSE").Value(hasElse).Key("TRUE-ACTIONS").BeginArray();
    WriteCommands(line.inner);
    out_.EndArray().Key("FALSE-ACTIONS").BeginArray();
    if (hasElse) {
        boxes_ = before;
        WriteCommands(lines[++at].inner);
    }
    out_.EndArray().EndObject();
}

// "move 3 walk up up turn-left wait-0.5": an actor's number, or "me" and "hero".
void MapScript::WriteMoves(const ScriptLine& line) {
    const auto words = line.Words();
    if (words.size() < 3) return Fail(line, "a move is written like \"move hero up up turn-left\"");
    const int target = words[1] == "me" ? -1 : words[1] == "hero" ? 0 : Numbers::IntOr(words[1], -1);
    out_.BeginObject().Key("TYPE").Value("MOVE-EVENT").Key("TARGET").Value(target).Key("SEQUENCE").BeginArray();
    for (size_t i = 2; i < words.size(); i++) {
        const std::string& word = words[i];
        const bool isPace = word == "walk" || word == "run";
        const bool isWait = word.starts_with("wait-");
        out_.BeginObject().Key("TYPE").Value(isPace              ? "change-speed"
                                             : isWait            ? "wait"
                                             : IsDirection(word) ? "move-" + word
                                                                 : word);
        if (isPace) out_.Key("SPEED").Value(word == "run" ? 1 : 0);
        if (isWait) out_.Key("DURATION").Value(Numbers::FloatOr(std::string_view(word).substr(5)));
        out_.EndObject();
    }
    out_.EndArray().Key("WAIT-FOR-COMPLETION").Value(true).EndObject();
}

void MapScript::WriteVerbs(std::string_view verbs) {
    out_.BeginObject().Key("TYPE").Value("NATIVE-CALL").Key("TEXT").Value(verbs).EndObject();
}

void MapScript::WriteSwitch(std::string_view name) {
    const bool isOn = !name.starts_with('!');
    out_.BeginObject().Key("TYPE").Value("CONTROL-SWITCHES").Key("ID").Value(Numbers::IntOr(name.substr(isOn ? 0 : 1)));
    out_.Key("VALUE").Value(isOn).Key("REFRESH").Value(false).EndObject();
}

// Sets a switch when the hero has caught somebody beside his first companion. The game only counts by element.
void MapScript::WriteFriendCheck(int id) {
    constexpr int Found = 1398, HasOne = 1399;
    const auto when = [&](std::initializer_list<int> on, int then) {
        out_.BeginObject().Key("TYPE").Value("CONDITIONAL-BRANCH").Key("CONDITIONS").BeginArray();
        for (const int number : on) {
            out_.BeginObject().Key("TYPE").Value("SWITCH").Key("ID").Value(number).Key("VALUE").Value(true).EndObject();
        }
        out_.EndArray().Key("ELSE").Value(false).Key("TRUE-ACTIONS").BeginArray();
        WriteSwitch(std::to_string(then));
        out_.EndArray().Key("FALSE-ACTIONS").BeginArray().EndArray().EndObject();
    };
    WriteSwitch(fmt::format("!{}", HasOne));
    for (const auto& [element, unused] : source_.ReadJson("data/elements.json").Members()) {
        WriteVerbs(fmt::format("check_owned_lumoran_for_element,{},2,{}", element, Found));
        when({Found}, id);
        WriteVerbs(fmt::format("check_owned_lumoran_for_element,{},1,{}", element, Found));
        when({Found, HasOne}, id);
        when({Found}, HasOne);
    }
}

// Commands of one line.
bool MapScript::WriteSimple(const ScriptLine& line) {
    const std::string_view verb = line.Verb();
    const std::string_view rest = line.Rest();
    const auto words = line.Words();
    const auto word = [&](size_t i, const char* otherwise) {
        return i < words.size() ? words[i] : std::string(otherwise);
    };
    if (verb == "set") {
        for (size_t i = 1; i < words.size(); i++) WriteSwitch(words[i]);
    } else if (verb == "befriended") {
        WriteFriendCheck(Numbers::IntOr(rest));
    } else if (verb == "refresh") {
        WriteVerbs("refreshheadicons\nrefreshevents");
    } else if (verb == "do") {
        WriteVerbs(rest);
    } else if (verb == "gives" || verb == "finds") {  // "gives potion 3"
        WriteVerbs(fmt::format("{},{},{},loot_notification_duration", verb == "gives" ? "reward" : "rewardfound",
                               word(1, ""), word(2, "1")));
        WriteVerbs("wait,loot_wait_after_notification");
    } else if (verb == "wait") {
        out_.BeginObject().Key("TYPE").Value("DELAY").Key("DURATION").Value(Numbers::FloatOr(rest)).EndObject();
    } else if (verb == "sound") {
        out_.BeginObject().Key("TYPE").Value("PLAY-SFX").Key("FILE").Value(fmt::format("{}.wav", rest)).EndObject();
    } else if (verb == "bubble") {  // "bubble hero love 1.5"
        const int target = word(1, "me") == "me" ? -1 : word(1, "") == "hero" ? 0 : Numbers::IntOr(word(1, "-1"), -1);
        out_.BeginObject()
            .Key("TYPE")
            .Value("SHOW-BUBBLE")
            .Key("TARGET")
            .Value(target)
            .Key("BUBBLE")
            .Value(word(2, ""));
        out_.Key("OFFSET-X").Value(0).Key("OFFSET-Y").Value(0).Key("DURATION").Value(Numbers::FloatOr(word(3, "1.2")));
        out_.EndObject();
    } else if (verb == "vanish") {  // for good
        out_.BeginObject()
            .Key("TYPE")
            .Value("KILL-EVENT")
            .Key("TARGET")
            .Value(-1)
            .Key("KILL-TYPE")
            .Value(0)
            .EndObject();
    } else if (verb == "travel" && words.size() == 4) {  // "travel 4 1,9 right"
        const auto place = Text::Split(words[2], ',');
        WriteTravel(words[1], place[0], place.back(), words[3]);
    } else {
        return false;
    }
    return true;
}
