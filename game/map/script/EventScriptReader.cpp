/*
 * Turns the JSON of a map's events into scripts, from events to pages to conditions and commands.
 * Each command's type is looked up in a table of readers, and choices, branches and blocks read
 * their own lists through ReadCommands again, to any depth. Meanwhile place_ holds the event and
 * page being read, so that a finding from deep inside still tells where it belongs. Letters,
 * blanks and file endings are mostly settled here, before a script runs.
 */
#include "game/map/script/EventScriptReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

Color ReadColor(const Json& command) {
    // The color is always opaque, and its parts are passed on without scaling.
    return {command["R"].Float(), command["G"].Float(), command["B"].Float(), 1};
}

std::string StyleOf(const Json& command) {
    const auto styles = Text::Split(Text::LowerAscii(command["PROPERTIES"].Text()), ';');
    // The order here decides, not the one in the text: "evil;info" gives "info".
    for (const char* style : {"info", "evil"}) {
        if (std::ranges::find(styles, style) != styles.end()) return style;
    }
    return "";
}

// Blank pieces are left out, so "a;;b;" gives two items.
std::vector<VerbLine> ReadItems(std::string_view text) {
    std::vector<VerbLine> items;
    for (const std::string& item : Text::Split(text, ';')) {
        if (!Text::IsBlank(item)) items.emplace_back(item);
    }
    return items;
}

// Two of the words count only in capitals, the third in any letters. "Action" therefore gives
// None, and no finding tells of it.
EventPage::Trigger ReadTrigger(std::string_view text) {
    if (text == "ACTION") return EventPage::Trigger::Action;
    if (text == "COLLISION") return EventPage::Trigger::Collision;
    if (Text::EqualsIgnoringCase(text, "automatic")) return EventPage::Trigger::Automatic;
    return EventPage::Trigger::None;
}

}  // namespace

// One row of the table. The reader is handed over because some commands contain lists of others,
// which it has to read as well.
struct EventScriptReader::Type {
    std::string_view name;
    EventCommand::Kind (*read)(EventScriptReader& reader, const Json& command);
};

const std::vector<EventScriptReader::Type>& EventScriptReader::Types() {
    using Command = EventCommand;
    using Kind = Command::Kind;
    using Reader = EventScriptReader;
    // Built at the first call and kept. Names stand in capitals, because ReadCommand raises the
    // type before it looks here. A row makes exactly one command, which is why SHOW-MESSAGE, which
    // can make several, has none.
    static const std::vector<Type> types{
        {"SHOW-CHOICES", [](Reader& reader, const Json& in) { return reader.ReadChoices(in); }},
        {"SHOW-NOTIFICATION",
         [](Reader&, const Json& in) -> Kind {
             return Command::ShowNotification{in["MESSAGE"].String(), in["DURATION"].Float()};
         }},
        {"SHOW-BUBBLE",
         [](Reader&, const Json& in) -> Kind {
             return Command::ShowBubble{in["TARGET"].Int(), in["BUBBLE"].String(), in["OFFSET-X"].Int(),
                                        in["OFFSET-Y"].Int(), in["DURATION"].Float()};
         }},
        {"CONTROL-SWITCHES",
         [](Reader&, const Json& in) -> Kind {
             return Command::ControlSwitches{{in["ID"].Int(), in["VALUE"].Bool()}, in["REFRESH"].Bool()};
         }},
        {"CONDITIONAL-BRANCH", [](Reader& reader, const Json& in) { return reader.ReadBranch(in); }},
        {"COMMAND-BLOCK",
         [](Reader& reader, const Json& in) -> Kind {
             return Command::CommandBlock{reader.ReadCommands(in["ACTIONS"])};
         }},
        {"NATIVE-CALL",
         [](Reader&, const Json& in) -> Kind { return Command::NativeCall{VerbLine::ReadAll(in["TEXT"].Text())}; }},
        {"DELAY", [](Reader&, const Json& in) -> Kind { return Command::Delay{in["DURATION"].Float()}; }},
        {"MOVE-EVENT",
         [](Reader&, const Json& in) -> Kind {
             return Command::MoveEvent{in["TARGET"].Int(), ReadMoves(in["SEQUENCE"]), in["WAIT-FOR-COMPLETION"].Bool()};
         }},
        {"EVENT-POSITION",
         [](Reader&, const Json& in) -> Kind {
             return Command::EventPosition{in["TARGET"].Int(), in["X"].Int(), in["Y"].Int()};
         }},
        {"FADE-IN-EVENT",
         [](Reader&, const Json& in) -> Kind {
             // Fading in and out are the same command and differ in the alpha they end with, 1
             // here and 0 below.
             return Command::FadeEvent{in["TARGET"].Int(), 1, in["DURATION"].Float(), in["WAIT-FOR-COMPLETION"].Bool()};
         }},
        {"FADE-OUT-EVENT",
         [](Reader&, const Json& in) -> Kind {
             return Command::FadeEvent{in["TARGET"].Int(), 0, in["DURATION"].Float(), in["WAIT-FOR-COMPLETION"].Bool()};
         }},
        {"KILL-EVENT",
         [](Reader&, const Json& in) -> Kind {
             // Only a KILL-TYPE of 0 is permanent.
             return Command::KillEvent{in["TARGET"].Int(), in["KILL-TYPE"].Int() == 0};
         }},
        {"TRANSFER",
         [](Reader&, const Json& in) -> Kind {
             return Command::Transfer{in["ID"].Int(), in["X"].Int(), in["Y"].Int(), in["DIRECTION"].String()};
         }},
        {"FADE-IN-SCREEN",
         [](Reader&, const Json& in) -> Kind {
             // The missing color is what tells this from a fade out, which becomes a FadeScreen
             // too.
             return Command::FadeScreen{std::nullopt, in["DURATION"].Float()};
         }},
        {"FADE-OUT-SCREEN",
         [](Reader&, const Json& in) -> Kind {
             return Command::FadeScreen{ReadColor(in), in["DURATION"].Float()};
         }},
        {"FLASH-SCREEN",
         [](Reader&, const Json& in) -> Kind {
             return Command::FlashScreen{ReadColor(in), in["FADE-IN-DURATION"].Float(),
                                         in["FADE-OUT-DURATION"].Float()};
         }},
        {"SHAKE-SCREEN",
         [](Reader&, const Json& in) -> Kind {
             return Command::ShakeScreen{in["INTENSITY"].Float(), in["DURATION"].Float()};
         }},
        {"PLAY-BGM",
         [](Reader&, const Json& in) -> Kind {
             const std::string_view file = in["FILE"].Text();
             // Cut at the first dot, with letters kept as they are: "Town.Night.ogg" gives "Town".
             // Without a dot the whole name stays.
             return Command::PlayMusic{std::string(file.substr(0, file.find('.')))};
         }},
        {"STOP-BGM", [](Reader&, const Json&) -> Kind { return Command::PlayMusic{}; }},
        {"PLAY-SFX",
         [](Reader&, const Json& in) -> Kind {
             const std::string_view file = in["FILE"].Text();
             // Unlike music, a sound is cut at the last dot and put in small letters:
             // "Door.Open.wav" gives "door.open".
             return Command::PlaySound{Text::LowerAscii(file.substr(0, file.rfind('.')))};
         }},
    };
    return types;
}

std::vector<EventScript> EventScriptReader::ReadAll(const Json& events) {
    std::vector<EventScript> scripts;
    std::set<int32_t> taken;
    for (const auto& [key, event] : events.Members()) {
        place_ = fmt::format("event {}", key);
        const auto id = Numbers::ParseInt(key);
        // Numbers below 1 can't be used, as commands mean the hero by 0 and the event itself by
        // -1. Of two events with the same number the first is kept. The number is noted as taken
        // only after the other checks have passed.
        if (!id || *id < 1 || !taken.insert(*id).second) {
            Find("its number has to be above 0, and its own");
            continue;
        }
        scripts.push_back(ReadEvent(*id, event));
    }
    return scripts;
}

EventScript EventScriptReader::ReadEvent(int32_t id, const Json& event) {
    EventScript script{id, event["X"].Int(), event["Y"].Int()};
    script.properties = ReadItems(Text::LowerAscii(event["PROPERTIES"].Text()));
    script.walker = Text::LowerAscii(Text::Trim(event["WALKER"].Text()));
    int number = 0;
    for (const Json& page : event["PAGES"]) {
        // Counted before the page is looked at, so a skipped page still has its number. If the
        // second is skipped, findings about the next one say page 3, though it is second in the
        // script. The order of pages matters, as the first that holds is chosen.
        place_ = fmt::format("event {}, page {}", id, ++number);
        if (page) script.pages.push_back(ReadPage(page));
    }
    return script;
}

EventPage EventScriptReader::ReadPage(const Json& page) {
    EventPage read;
    read.conditions = ReadConditions(page["CONDITIONS"], Letters::Any);
    read.trigger = ReadTrigger(page["TRIGGER"].Text());
    read.body = page["BODY"].String();
    read.defaultDirection = Text::LowerAscii(page["DEFAULT-DIRECTION"].Text());
    read.visible = page["VISIBLE"].Bool();
    read.collision = page["COLLISION"].Bool();
    read.directionLocked = page["DIRECTION-LOCKED"].Bool();
    read.facesOnTrigger = page["FACE-ON-TRIGGER"].Bool();
    read.restoresDirection = page["RESTORE-DIRECTION-AFTER-TRIGGER"].Bool();
    // Flags keep their letters, while the event's properties are put in small ones.
    read.flags = ReadItems(page["FLAGS"].Text());
    read.commands = ReadCommands(page["COMMANDS"]);
    return read;
}

std::vector<SwitchCondition> EventScriptReader::ReadConditions(const Json& conditions, Letters letters) {
    std::vector<SwitchCondition> read;
    for (const Json& condition : conditions) {
        const std::string_view type = condition["TYPE"].Text();
        // A condition of another type is dropped, which is the same as one that holds. A type
        // written "switch" counts on a page, but in a branch it is left out; if it was the only
        // one there, the branch takes its true side.
        if (letters == Letters::Any ? Text::EqualsIgnoringCase(type, "SWITCH") : type == "SWITCH")
            read.push_back({condition["ID"].Int(), condition["VALUE"].Bool()});
        else
            Find(fmt::format("a condition \"{}\" always holds", type));
    }
    return read;
}

// Never gives null: without commands the list is empty. Runner relies on the difference, since it
// enters an empty list but not a missing one.
EventCommand::List EventScriptReader::ReadCommands(const Json& commands) {
    auto list = std::make_shared<std::vector<EventCommand>>();
    for (const Json& command : commands) ReadCommand(command, *list);
    return list;
}

void EventScriptReader::ReadCommand(const Json& command, std::vector<EventCommand>& into) {
    const std::string type = Text::Upper(Text::Trim(command["TYPE"].Text()));
    if (type == "SHOW-MESSAGE") {
        // Several lines are as many messages.
        const auto lines = Text::Split(command["MESSAGE"].Text(), '\n');
        for (const std::string& line : lines) {
            // Empty lines between others make no message, so "Hi", an empty line and "Bye" give
            // two. A single empty line stays a message. Each of them repeats the name, side and
            // style.
            if (line.empty() && lines.size() > 1) continue;
            into.push_back({EventCommand::ShowMessage{command["NAME"].String(), line,
                                                      Text::LowerAscii(command["SIDE"].Text()), StyleOf(command)}});
        }
        return;
    }
    const auto& types = Types();
    const auto known = std::ranges::find(types, type, &Type::name);
    if (known != types.end()) {
        into.push_back({known->read(*this, command)});
    } else {
        Find(fmt::format("there is no command \"{}\"", type));
        // The command keeps its place in the list, where it uses up a call when the script runs.
        into.push_back({EventCommand::Unknown{type}});
    }
}

EventCommand::Kind EventScriptReader::ReadChoices(const Json& command) {
    EventCommand::ShowChoices choices;
    for (const Json& branch : command["BRANCHES"]) {
        // A blank answer goes together with its actions, and later ones move up: of "Yes", a blank
        // and "No", the last has index 1. The same indices are used when the player chooses.
        if (Text::IsBlank(branch["TEXT"].Text())) continue;
        choices.answers.push_back({branch["TEXT"].String(), ReadCommands(branch["ACTIONS"])});
    }
    if (choices.answers.empty()) Find("a question without answers");
    return choices;
}

EventCommand::Kind EventScriptReader::ReadBranch(const Json& command) {
    EventCommand::ConditionalBranch branch;
    branch.conditions = ReadConditions(command["CONDITIONS"], Letters::Capitals);
    branch.whenTrue = ReadCommands(command["TRUE-ACTIONS"]);
    // Without ELSE, whenFalse stays null even if FALSE-ACTIONS are written.
    if (command["ELSE"].Bool()) branch.whenFalse = ReadCommands(command["FALSE-ACTIONS"]);
    return branch;
}

// Being static, this has no findings to add to: a move of an unknown type is skipped silently.
std::vector<MovementAction> EventScriptReader::ReadMoves(const Json& sequence) {
    using Action = MovementAction;
    std::vector<Action> actions;
    for (const Json& move : sequence) {
        const std::string type = Text::LowerAscii(Text::Trim(move["TYPE"].Text()));
        // What follows the first dash: "move-up" gives "up". Without a dash, find gives npos,
        // which wraps to 0 when 1 is added, so this is the whole word; the branches that use it
        // have checked for the dash.
        const std::string direction = type.substr(type.find('-') + 1);
        if (type.starts_with("move-")) {
            // One move is one step at his own pace, by the defaults of Steps.
            actions.push_back({Action::Steps{direction}});
        } else if (type.starts_with("turn-")) {
            actions.push_back({Action::Idle{direction}});
        } else if (type == "wait") {
            // A wait becomes two actions: he first stands idle in the direction he has, then the
            // time passes.
            actions.push_back({Action::Idle{}});
            actions.push_back({Action::Wait{move["DURATION"].Float()}});
        } else if (type == "jump") {
            actions.push_back({Action::Jump{move["X"].Int(), move["Y"].Int(), static_cast<float>(move["HEIGHT"].Int()),
                                            move["JUMPS"].Int(), move["DURATION"].Float()}});
        } else if (type == "visibility-on" || type == "visibility-off") {
            actions.push_back({Action::Show{type == "visibility-on"}});
        } else if (type == "lock-direction" || type == "unlock-direction") {
            actions.push_back({Action::LockDirection{type == "lock-direction"}});
        } else if (type == "change-speed") {
            // Any speed but 0 means running.
            actions.push_back({Action::ChangePace{move["SPEED"].Int() != 0}});
        }
    }
    return actions;
}

// Puts the place in front, as in "event 12, page 2: a question without answers".
void EventScriptReader::Find(std::string text) {
    findings_.push_back(fmt::format("{}: {}", place_, text));
}
