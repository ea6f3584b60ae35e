/*
 * Turns the lines of a script into the JSON commands of an event and tells of the mistakes it
 * finds on the way. Write resets the state and hands the lines to WriteLines, which gives
 * speeches, choices and conditions to methods of their own and looks up other verbs in the table
 * of WriteSimple; nested lines come back to WriteLines. All of it goes to `out_` in the order of
 * the calls, so an object that Begin opens has to be closed before the next command. `course_`
 * holds what a script has left open, such as a gift held up, a camera sent away or a battle just
 * ended; branches start from the same copy of it and are joined afterwards.
 */
#include "tools/places/ScriptCommands.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/core/Color.h"
#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/core/Switches.h"
#include "tools/places/TileArea.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr int MostBoxes = 3;    // nobody talks for longer than that
constexpr int MostAnswers = 6;  // the buttons in screens/ui-dialogue.ui.json
constexpr float FadeSeconds = 0.3f;
constexpr float SecondsOfReturn = 0.35f;  // until the map has come out of the dark that a battle ends in
constexpr float NoticeSeconds = 4;
constexpr std::string_view Yes = "ui/generic>2", No = "ui/generic>3";
constexpr std::string_view PictureOfButton = "<sprite=button-";
constexpr std::string_view RefreshAll = "refreshheadicons\nrefreshevents";

// The game's own switches, by the names that scripts may call them.
constexpr std::pair<std::string_view, int> NamedSwitches[] = {{"so", Switches::CheckHolds},
                                                              {"owned", Switches::HasItem},
                                                              {"traded", Switches::HasTraded},
                                                              {"beaten", Switches::TamerBeaten},
                                                              {"won", Switches::BattleOver}};

// A name from the table goes first, then a number; nothing comes back for a word that is neither.
std::optional<int> ReadSwitch(std::string_view word) {
    for (const auto& [name, id] : NamedSwitches) {
        if (name == word) return id;
    }
    const auto id = Numbers::ParseInt(word);
    // An empty optional compares as less than 0, so this one test turns away unreadable words as
    // well as 0 and negative numbers.
    return id > 0 ? id : std::nullopt;
}

// Compares whole words, since a plain search in the text would find "!12" in "!120" too.
bool Names(std::string_view switches, std::string_view word) {
    const std::vector<std::string> words = Text::Split(switches, ' ');
    return std::ranges::find(words, word) != words.end();
}

std::string NoSwitch(std::string_view word) {
    std::vector<std::string_view> names;
    for (const auto& [name, id] : NamedSwitches) names.push_back(name);
    return fmt::format("\"{}\" is no switch{}", word, Spelling::Hint(word, names));
}

constexpr std::string_view PlainSteps[] = {"visibility-off", "visibility-on", "lock-direction", "unlock-direction"};

std::string NoStep(std::string_view step) {
    // Serves the hint alone: Step decides for itself what it takes. "wait-1" and "jump:1,0" are
    // samples of steps that carry numbers, so that a slip in such a step still finds something
    // similar.
    std::vector<std::string_view> known(std::begin(PlainSteps), std::end(PlainSteps));
    for (const char* more : {"up", "down", "left", "right", "turn-up", "turn-down", "turn-left", "turn-right", "walk",
                             "run", "hop", "wait-1", "jump:1,0"})
        known.push_back(more);
    return fmt::format("there is no step \"{}\"{}", step, Spelling::Hint(step, known));
}

// Adds three keys to the object that is open in `out`, so it has to be called between Begin and
// EndObject. Apart from the two names, a colour is read as hex digits; what can't be read becomes
// the default Color.
void WriteColor(JsonWriter& out, std::string_view name) {
    const Color color = Color::FromHex(name == "white"   ? "ffffff"
                                       : name == "black" ? "000000"
                                                         : name)
                            .value_or(Color());
    out.Key("R").Value(color.r).Key("G").Value(color.g).Key("B").Value(color.b);
}

}  // namespace

// The words of a command's line; the first is its verb.
class ScriptCommands::Fields {
  public:
    explicit Fields(const ScriptLine& whole) : line(whole), words(whole.Words()) {}

    std::string Word(size_t i, std::string_view otherwise = "") const {
        return i < words.size() ? words[i] : std::string(otherwise);
    }
    float Number(size_t i, float otherwise) const { return Numbers::FloatOr(Word(i), otherwise); }
    // "me", "hero" or an actor's number.
    int Actor(size_t i) const {
        // Whatever is neither "hero" nor a number means the event itself: "me", but also a word
        // that was left out, as in a bare "hide".
        return Word(i) == "hero" ? EventWriter::Hero : Numbers::IntOr(Word(i), EventWriter::Itself);
    }

    // A reference, not a copy: the line has to live as long as these fields. FadeActor may pass a
    // line made on the spot because Move is done with it before the statement ends.
    const ScriptLine& line;
    const std::vector<std::string> words;
};

ScriptCommands::ScriptCommands(ContentSource& source, ScriptWords& words, const CommandForm::Cast& cast,
                               EventWriter& out)
    : source_(source), words_(words), cast_(cast), out_(out) {}

void ScriptCommands::Fail(const ScriptLine& line, std::string text) {
    source_.Fail(line.place.file, line.place.line, std::move(text));
}

void ScriptCommands::Write(const Lines& lines, const Owner& owner) {
    // Everything that one script could hand on to the next is set anew here.
    owner_ = owner;
    boxes_ = 0;
    // Nothing has been said yet, so a script may open with "choice yes"; the question may have
    // been asked before it.
    isQuestion_ = true;
    course_ = {.isInCorner = owner.isInCorner};
    WriteLines(lines);
    // The end of a script settles what is still open: the hero turns back to a giver, and a camera
    // that is still away is told as a mistake.
    TurnBackToGiver();
    ExpectCameraBack();
}

// Speeches skip the end of the loop, so boxes are counted only over speeches in a row; any other
// command sets the count back to 0.
void ScriptCommands::WriteLines(const Lines& lines) {
    for (size_t i = 0; i < lines.size(); i++) {
        const ScriptLine& line = lines[i];
        out_.ComesFrom(line.place);
        if (line.text.ends_with(':')) {
            Speech(line);
            continue;
        }
        if (line.Verb() == "choice") {
            Choices(lines, i);
        } else if (line.Verb() == "else") {
            Fail(line, "\"else\" has to follow an \"if\", without words of its own");
        } else if (line.Verb() == "if") {
            if (line.Rest().empty()) Fail(line, "\"if\" names no switch");
            // An "else" belongs to the "if" only as the very next line and without further words.
            // Its body steps `i` past it, or the loop would meet it again and tell it as one
            // without an "if".
            const bool hasElse = i + 1 < lines.size() && lines[i + 1].text == "else";
            // Several switches have to hold together, so a single "!" before the phone switch
            // keeps phones out of the first part.
            const bool isThenForPhones = !Names(line.Rest(), fmt::format("!{}", Switches::IsPhone));
            // The other part is free of phones only if the phone switch is the sole condition.
            // With "12" beside it, a phone gets there too whenever 12 is off.
            const bool isElseForPhones = line.Rest() != std::to_string(Switches::IsPhone);
            Branch(
                line, line.Rest(), [&] { WriteFor(isThenForPhones, line.inner); },
                hasElse ? Body([&] { WriteFor(isElseForPhones, lines[++i].inner); }) : Body());
        } else {
            WriteSimple(line);
        }
        boxes_ = 0;
    }
}

// Only ever narrows: inside a part that phones can't reach, a nested "if" can't let them in again.
// The old value is put back for the lines that follow.
void ScriptCommands::WriteFor(bool arePhones, const Lines& lines) {
    const bool before = std::exchange(isForPhones_, isForPhones_ && arePhones);
    WriteLines(lines);
    isForPhones_ = before;
}

void ScriptCommands::WriteSimple(const ScriptLine& line) {
    using S = ScriptCommands;
    struct Command {
        std::string_view verb;
        std::string_view form;
        void (S::*write)(const Fields&);
    };
    // One row for each verb: its form, which is checked before anything is written, and the method
    // that writes it. Where two verbs share a method, such as "show" and "hide", it tells them
    // apart by word 0.
    static constexpr Command Commands[] = {{"challenges", "", &S::Challenge},
                                           {"set", "switch...", &S::Set},
                                           {"gives", "item [count]", &S::Reward},
                                           {"finds", "item [count]", &S::Reward},
                                           {"move", "who step...", &S::Move},
                                           {"send", "who step...", &S::Move},
                                           {"place", "who tile [direction]", &S::Place},
                                           {"show", "[who] [seconds]", &S::FadeActor},
                                           {"hide", "[who] [seconds]", &S::FadeActor},
                                           {"vanish", "[who]", &S::Remove},
                                           {"remove", "[who]", &S::Remove},
                                           {"bubble", "who bubble [seconds] [higher]", &S::Bubble},
                                           {"travel", "map tile direction [color]", &S::Travel},
                                           {"fade", "in|out [seconds] [color]", &S::Fade},
                                           {"flash", "[seconds] [color]", &S::Flash},
                                           {"shake", "[seconds] [strength]", &S::Shake},
                                           {"camera", "back|tile [seconds]", &S::Camera},
                                           {"enter", "left|right picture", &S::Portrait},
                                           {"leave", "left|right", &S::Portrait},
                                           {"music", "track", &S::Music},
                                           {"sound", "sound", &S::Sound},
                                           {"wait", "seconds", &S::Wait},
                                           {"refresh", "", &S::Refresh},
                                           {"battle", "opponent [backdrop]", &S::Battle},
                                           {"do", "verbs...", &S::Do}};
    const auto command = std::ranges::find(Commands, line.Verb(), &Command::verb);
    if (command == std::end(Commands)) {
        std::vector<std::string_view> known{"if", "else", "choice", "use"};
        for (const Command& one : Commands) known.push_back(one.verb);
        return Fail(line, fmt::format("there is no command \"{}\"{}", line.Verb(), Spelling::Hint(line.Verb(), known)));
    }
    // Only "challenges" may have lines below it; Challenge plays them after a victory.
    std::string problem = command->write == &S::Challenge ? "" : line.WhyNotAlone();
    // A method runs only once its line has passed this check. Place and Travel rely on that: they
    // use the tile they read without asking whether there is one.
    if (problem.empty()) problem = CommandForm::Check(line.Words(), command->form, cast_);
    if (!problem.empty()) return Fail(line, problem);
    (this->*command->write)(Fields(line));
}

// Leaves the object open for further keys; the caller has to close it.
JsonWriter& ScriptCommands::Begin(std::string_view type) {
    return out_.BeginObject().Key("TYPE").Value(type);
}

// One text can hold several calls, parted by line breaks as in `RefreshAll`.
void ScriptCommands::Verbs(std::string_view verbs) {
    Begin("NATIVE-CALL").Key("TEXT").Value(verbs).EndObject();
}

// The change asks for no refresh by itself. A script that needs one says "refresh" after it, and
// Challenge adds one after a victory.
void ScriptCommands::Switch(int id, bool isOn) {
    Begin("CONTROL-SWITCHES").Key("ID").Value(id).Key("VALUE").Value(isOn).Key("REFRESH").Value(false).EndObject();
}

void ScriptCommands::Delay(float seconds) {
    Begin("DELAY").Key("DURATION").Value(seconds).EndObject();
    // A long enough wait covers the return from a battle, so Message needs no wait of its own.
    // Waits are looked at singly: two of 0.2 seconds last 0.4 together, yet neither reaches 0.35
    // and the mark stays.
    if (seconds >= SecondsOfReturn) course_.comesFromBattle = false;
}

void ScriptCommands::Message(std::string_view name, std::string_view address, std::string_view side,
                             std::string_view style) {
    // The first box after a battle waits until the map is back. The wait itself clears the mark,
    // so the boxes after it come at once.
    if (course_.comesFromBattle) Delay(SecondsOfReturn);
    Begin("SHOW-MESSAGE").Key("NAME").Value(name).Key("MESSAGE").Value(address);
    out_.Key("SIDE").Value(side).Key("PROPERTIES").Value(style).EndObject();
}

void ScriptCommands::FadeOut(std::string_view color, float seconds) {
    WriteColor(Begin("FADE-OUT-SCREEN"), color);
    out_.Key("DURATION").Value(seconds).EndObject();
    // Waits a little longer than the fade, 0.35 seconds for one of 0.3, so that the next command
    // doesn't start before the screen is covered.
    Delay(seconds + 0.05f);
}

// "12 !won" becomes two conditions: 12 is on and the switch named "won" is off.
void ScriptCommands::WriteConditions(const ScriptLine& line, std::string_view switches) {
    out_.Key("CONDITIONS").BeginArray();
    for (const std::string& word : Text::Split(switches, ' ')) {
        // Two spaces in a row give an empty word, which has no first letter to look at.
        if (word.empty()) continue;
        const bool isOn = word[0] != '!';
        const auto id = ReadSwitch(std::string_view(word).substr(isOn ? 0 : 1));
        if (!id) Fail(line, NoSwitch(word));
        Begin("SWITCH").Key("ID").Value(id.value_or(0)).Key("VALUE").Value(isOn).EndObject();
    }
    out_.EndArray();
}

// Both parts start from the same state, as only one of them is played. Without an "else" the state
// from before is joined with that of the first part, for then the part may be skipped altogether.
void ScriptCommands::Branch(const ScriptLine& line, std::string_view switches, const Body& then,
                            const Body& otherwise) {
    Begin("CONDITIONAL-BRANCH");
    WriteConditions(line, switches);
    // The count of boxes goes on into the branch: who has had two just before an "if" has one left
    // when it begins.
    const int before = boxes_;
    const Course course = course_;
    out_.Key("ELSE").Value(static_cast<bool>(otherwise)).Key("TRUE-ACTIONS").BeginArray();
    then();
    out_.EndArray().Key("FALSE-ACTIONS").BeginArray();
    boxes_ = before;
    // Keeps how the first part ended and winds back to the start for the second.
    const Course other = std::exchange(course_, course);
    if (otherwise) otherwise();
    course_ = course_.Join(other);
    out_.EndArray().EndObject();
}

// Phones name no buttons: where others see a picture, their sentence would have a gap.
std::string ScriptCommands::Keep(const ScriptLine& line) {
    const auto namesButton = [](const ScriptLine& text) { return text.text.find(PictureOfButton) != text.text.npos; };
    const auto found = std::ranges::find_if(line.inner, namesButton);
    // `isForPhones_` means that a phone may get here, not that only phones do. So a button is
    // refused in lines without any condition too.
    if (isForPhones_ && found != line.inner.end())
        Fail(*found, fmt::format("shows a button, and phones have none; ask first: \"do checkplatform\", \"if !{}\"",
                                 Switches::IsPhone));
    return words_.Keep(line);
}

// "Oswin happy:" or "Oswin happy right:", with the words below. Who is written small is nobody.
void ScriptCommands::Speech(const ScriptLine& line) {
    std::vector<std::string> words = Text::Split(std::string_view(line.text).substr(0, line.text.size() - 1), ' ');
    const std::string name = words[0];
    if (name == "notice") {
        // A notice is no box of talk: it returns before the gift, the speaker and the count of
        // boxes are touched.
        Begin("SHOW-NOTIFICATION").Key("MESSAGE").Value(Keep(line));
        out_.Key("DURATION").Value(NoticeSeconds).EndObject();
        return;
    }
    // If the giver himself speaks, he turns to the hero and the gift is settled. If someone else
    // speaks first, he only stops holding it up; he still has to turn back, which his own next
    // words or TurnBackToGiver see to.
    if (course_.gift != Gift::None && Text::LowerAscii(name) == owner_.name) {
        Verbs("faceme,0");
        course_.gift = Gift::None;
    } else if (course_.gift == Gift::HoldsItUp) {
        Verbs("anim,0,idle");
        course_.gift = Gift::LooksAway;
    }
    // Oswin, Oswin and then another speaker count 1, 2, 1; a fourth box in a row by the same one
    // is a mistake.
    boxes_ = name == speaker_ ? boxes_ + 1 : 1;
    speaker_ = name;
    // Kept for a "choice yes" that may follow: a question mark anywhere in these words will do.
    isQuestion_ =
        std::ranges::any_of(line.inner, [](const ScriptLine& text) { return text.text.find('?') != text.text.npos; });
    if (boxes_ > MostBoxes) Fail(line, "nobody talks for longer than three boxes");
    // The side is taken out first, so it may stand before or after the mood, and what remains is a
    // name with at most one more word.
    const bool isRight = std::erase(words, "right") > 0;
    if (words.size() > 2) Fail(line, fmt::format("\"{}\" is neither a mood nor a side", words[2]));
    const std::string mood = words.size() > 1 ? words[1] : "";
    // "Oswin happy" gives "mini,oswin-happy" and "Oswin plain" gives "mini,oswin". This is written
    // before each box, also without a mood, so the picture of the box before doesn't stay.
    Verbs(mood.empty()      ? "mini"
          : mood == "tamer" ? "mini,autotamer"
          : mood == "plain" ? fmt::format("mini,{}", Text::LowerAscii(name))
                            : fmt::format("mini,{}-{}", Text::LowerAscii(name), mood));
    if (name == "note" || name == "evil" || name == "voice")
        Message("", Keep(line), "", name == "note" ? "info" : name == "evil" ? "evil" : "");
    else
        Message(name, Keep(line), isRight ? "right" : "left", "");
}

// Neighbouring choices are offered together. "choice yes" and "choice no" need no words of their own.
void ScriptCommands::Choices(const Lines& lines, size_t& at) {
    const size_t first = at;
    // Only the first of the choices is looked at, and only for "yes".
    if (!isQuestion_ && lines[first].Rest() == "yes")
        Fail(lines[first], "says yes to no question: the last words before it ask nothing");
    const Course before = course_;
    std::optional<Course> after;
    Begin("SHOW-CHOICES").Key("BRANCHES").BeginArray();
    for (; at < lines.size() && lines[at].Verb() == "choice"; at++) {
        const ScriptLine& line = lines[at];
        std::string_view kind = line.Rest();
        out_.ComesFrom(line.place);
        if (!kind.empty() && kind != "yes" && kind != "no") {
            Fail(line, fmt::format("a choice is \"yes\", \"no\" or has words of its own, not \"{}\"", kind));
            // Told already; with a kind that is known the writing can go on.
            kind = "no";
        }
        ScriptLine words{line.place, line.text, {}};
        Lines actions;
        // Lines of text become the words on the button, the others what happens once it is
        // pressed. The words keep the place of their choice, so that mistakes in them are told
        // there.
        for (const ScriptLine& inner : line.inner) (words_.IsText(inner) ? words.inner : actions).push_back(inner);
        out_.BeginObject().Key("TEXT");
        out_.Value(kind == "yes" ? std::string(Yes) : kind == "no" ? std::string(No) : Keep(words));
        out_.Key("ACTIONS").BeginArray();
        boxes_ = 0;
        // Each answer starts from the state at the question, not from where the answer written
        // before it ended.
        course_ = before;
        WriteLines(actions);
        // Joins the ends of the answers alone. The state at the question stays out, unlike in a
        // Branch without "else", where nothing may happen at all.
        after = after ? after->Join(course_) : course_;
        out_.EndArray().EndObject();
    }
    course_ = after.value_or(before);
    if (at - first > MostAnswers)
        Fail(lines[first], fmt::format("a question has no more than {} answers", MostAnswers));
    // The loop stopped one line past the last choice, and WriteLines steps on by itself; without
    // this a line would be skipped.
    at--;
    out_.EndArray().EndObject();
}

// What all tamers do. The game turns their switch off again a while after their defeat; then they ask for a rematch,
// and after the story some of them can bring a grown-up team to it.
void ScriptCommands::Challenge(const Fields& fields) {
    const Json tamers = source_.ReadJson("tamers/tamers.json");
    const Json tamer = tamers[owner_.tamer];
    if (!tamer) return;  // which his own line is told for
    // Keeps everything from the first dash on: "young-7" has its grown-up team under "grown-7".
    const std::string grown = "grown" + owner_.tamer.substr(owner_.tamer.find('-'));
    const std::string name = Text::Upper(owner_.name.substr(0, 1)) + owner_.name.substr(1);
    const auto say = [&](std::string_view address) { Message(name, address, "left", ""); };
    // A battle and what follows a victory. The lines below "challenges" are written anew for each
    // fight: twice for a tamer without a grown-up team, four times for one with it.
    const auto fight = [&](std::string_view team) {
        Verbs(fmt::format("battle,{}", team));
        course_.comesFromBattle = true;
        Branch(fields.line, "won", [&] {
            // The grown-up team has no switch of its own: it is the same tamer who then takes a rest.
            if (team == grown) Switch(tamer["switch"].Int(), true);
            Verbs("mini,autotamer");
            say("autotamer>2");
            WriteLines(fields.line.inner);
            Verbs(RefreshAll);
        });
    };
    // Each answer with the team that it calls; none: he only says what he says ever after.
    using Answer = std::pair<std::string_view, std::string_view>;
    const auto offer = [&](std::string_view question, std::initializer_list<Answer> answers) {
        say(question);
        Begin("SHOW-CHOICES").Key("BRANCHES").BeginArray();
        for (const auto& [text, team] : answers) {
            out_.BeginObject().Key("TEXT").Value(text).Key("ACTIONS").BeginArray();
            team.empty() ? say("autotamer>3") : fight(team);
            out_.EndArray().EndObject();
        }
        out_.EndArray().EndObject();
    };
    const Body offerUsual = [&] { offer("tamers/rematch>1", {{Yes, "auto"}, {No, ""}}); };
    const Body offerGrown = [&] {
        offer("tamers/rematch>2", {{"tamers/rematch>3", grown}, {"tamers/rematch>4", "auto"}, {No, ""}});
    };
    // Without a grown-up team there is nothing to choose, so the question about the story is left
    // out of the script.
    const Body rematch = [&] {
        if (!tamers[grown]) return offerUsual();
        Branch(fields.line, std::to_string(Switches::StoryWon), offerGrown, offerUsual);
    };
    const Body attack = [&] {
        Begin("SHOW-BUBBLE")
            .Key("TARGET")
            .Value(EventWriter::Itself)
            .Key("BUBBLE")
            .Value("surprise")
            .Key("DURATION")
            .Value(1)
            .EndObject();
        Delay(0.5f);
        say("autotamer>1");
        fight("auto");
    };
    Verbs("autocheckbeatentamer\nfaceplayer,-1\nfaceme,0\nmini,autotamer");
    // Three cases, in this order: with his own switch on he only says his last words; otherwise
    // "beaten" leads to the rematch; with neither on he attacks.
    Branch(
        fields.line, tamer["switch"].Text(), [&] { say("autotamer>3"); },
        [&] { Branch(fields.line, "beaten", rematch, attack); });
}

void ScriptCommands::Set(const Fields& fields) {
    for (size_t i = 1; i < fields.words.size(); i++) {
        const bool isOn = !fields.words[i].starts_with('!');
        const auto id = ReadSwitch(std::string_view(fields.words[i]).substr(isOn ? 0 : 1));
        if (!id) Fail(fields.line, NoSwitch(fields.words[i]));
        Switch(id.value_or(0), isOn);
    }
}

// "gives potion 3"
void ScriptCommands::Reward(const Fields& fields) {
    // An event that starts in the corner is let off by "place me" earlier in the script; "finds"
    // needs no giver and isn't held up.
    if (fields.Word(0) == "gives" && course_.isInCorner)
        Fail(fields.line, "comes flying from the map's corner; first \"place me\" where the giver stands");
    // Without a count it is one: "gives potion" becomes
    // "reward,potion,1,loot_notification_duration".
    Verbs(fmt::format("{},{},{},loot_notification_duration", fields.Word(0) == "gives" ? "reward" : "rewardfound",
                      fields.Word(1), fields.Word(2, "1")));
    Verbs("wait,loot_wait_after_notification");
    course_.gift = Gift::HoldsItUp;
}

// Who has nothing more to say can still be spoken to at once. Across a counter the script itself turns the hero.
void ScriptCommands::TurnBackToGiver() {
    // The mark is cleared for things as well as people, but only somebody can turn.
    if (std::exchange(course_.gift, Gift::None) != Gift::None && owner_.isSomebody) Verbs("faceme,0");
}

// "move 3 walk up*2 turn-left wait-0.5"; "send" goes on without waiting.
void ScriptCommands::Move(const Fields& fields) {
    Begin("MOVE-EVENT").Key("TARGET").Value(fields.Actor(1)).Key("SEQUENCE").BeginArray();
    for (size_t i = 2; i < fields.words.size(); i++) {
        const std::vector<std::string> parts = Text::Split(fields.words[i], '*');
        const int times = parts.size() > 1 ? Numbers::IntOr(parts[1]) : 1;
        // "up*2" is written as two steps and "up" as one; "up*0" and "up*2*3" are mistakes.
        if (times < 1 || parts.size() > 2) Fail(fields.line, NoStep(fields.words[i]));
        for (int done = 0; done < times; done++) Step(fields.line, parts[0]);
    }
    out_.EndArray().Key("WAIT-FOR-COMPLETION").Value(fields.Word(0) == "move").EndObject();
    // Only the last step counts: after "turn-left up" the hero has walked on, and the giver still
    // has to turn back.
    if (fields.Actor(1) == EventWriter::Hero && fields.words.back().starts_with("turn-")) course_.gift = Gift::None;
}

void ScriptCommands::Step(const ScriptLine& line, std::string_view step) {
    constexpr std::string_view Wait = "wait-", Turn = "turn-", Jump = "jump:";
    if (CommandForm::IsDirection(step)) {
        Begin(fmt::format("move-{}", step));
    } else if (step == "walk" || step == "run") {
        Begin("change-speed").Key("SPEED").Value(step == "run" ? 1 : 0);
    } else if (step.starts_with(Wait)) {
        const auto seconds = Numbers::ParseDouble(step.substr(Wait.size()));
        if (!seconds) Fail(line, NoStep(step));
        Begin("wait").Key("DURATION").Value(static_cast<float>(seconds.value_or(0)));
    } else if (step == "hop" || step.starts_with(Jump)) {
        // A hop is a jump to the same tile, lower and in half the time.
        const bool isHop = step == "hop";
        const std::vector<std::string> by = Text::Split(isHop ? "0,0" : step.substr(Jump.size()), ',');
        const auto x = Numbers::ParseInt(by.front()), y = Numbers::ParseInt(by.back());
        // The count has to be checked along with the numbers: "jump:3" has the same word in front
        // and at the back and would pass as 3,3.
        if (by.size() != 2 || !x || !y) Fail(line, NoStep(step));
        Begin("jump").Key("JUMPTYPE").Value("relative").Key("X").Value(x.value_or(0));
        out_.Key("Y").Value(y.value_or(0)).Key("HEIGHT").Value(isHop ? 28 : 72).Key("JUMPS").Value(1);
        out_.Key("DURATION").Value(isHop ? 0.25 : 0.5);
    } else {
        const bool isTurn = step.starts_with(Turn) && CommandForm::IsDirection(step.substr(Turn.size()));
        if (!isTurn && std::ranges::find(PlainSteps, step) == std::end(PlainSteps)) Fail(line, NoStep(step));
        Begin(step);
    }
    out_.EndObject();
}

// "place 3 12,9 left"
void ScriptCommands::Place(const Fields& fields) {
    // From here on the event stands on a proper tile, and "gives" is allowed.
    if (fields.Actor(1) == EventWriter::Itself) course_.isInCorner = false;
    const auto tile = TileArea::Read(fields.Word(2));
    Begin("EVENT-POSITION").Key("TARGET").Value(fields.Actor(1));
    out_.Key("X").Value(tile->left).Key("Y").Value(tile->low).EndObject();
    if (!CommandForm::IsDirection(fields.Word(3))) return;
    // Step writes only entries of a sequence, so even a single turn needs a move around it.
    Begin("MOVE-EVENT").Key("TARGET").Value(fields.Actor(1)).Key("SEQUENCE").BeginArray();
    Step(fields.line, "turn-" + fields.Word(3));
    out_.EndArray().EndObject();
}

// "hide 3 0.5".
void ScriptCommands::FadeActor(const Fields& fields) {
    const bool isShown = fields.Word(0) == "show";
    const std::string who = fields.Word(1, "me");
    const float seconds = fields.Number(2, FadeSeconds);
    const auto fade = [&](std::string_view type, float duration) {
        Begin(type).Key("TARGET").Value(fields.Actor(1)).Key("DURATION").Value(duration).EndObject();
        Delay(duration);
    };
    // Who is shown is first faded out in an instant while still invisible. Otherwise he would
    // stand there in full as soon as he is switched on, before the slow fade in begins.
    fade("FADE-OUT-EVENT", isShown ? 0.02f : seconds);
    // Move reads its words from a line, so one is made up for it, and a missing name has to be
    // written out as "me" to keep the step in its place.
    Move(Fields({fields.line.place, fmt::format("send {} visibility-{}", who, isShown ? "on" : "off"), {}}));
    if (isShown) fade("FADE-IN-EVENT", seconds);
}

// Who vanishes is gone for good; who is removed is back when the map is entered again.
void ScriptCommands::Remove(const Fields& fields) {
    Begin("KILL-EVENT").Key("TARGET").Value(fields.Actor(1));
    out_.Key("KILL-TYPE").Value(fields.Word(0) == "vanish" ? 0 : 1).EndObject();
}

// "bubble hero love 1.5"; for who is taller than people, "bubble me love 1.5 75"
void ScriptCommands::Bubble(const Fields& fields) {
    Begin("SHOW-BUBBLE").Key("TARGET").Value(fields.Actor(1)).Key("BUBBLE").Value(fields.Word(2));
    out_.Key("OFFSET-X").Value(0).Key("OFFSET-Y").Value(static_cast<int>(fields.Number(4, 0)));
    out_.Key("DURATION").Value(fields.Number(3, 1.2f)).EndObject();
}

// "travel 5 1,9 right", behind black or the colour that follows
void ScriptCommands::Travel(const Fields& fields) {
    const auto tile = TileArea::Read(fields.Word(2));
    FadeOut(fields.Word(4, "black"), FadeSeconds);
    // Giver and camera belong to the map that is left, so neither has to be settled at the end any
    // more.
    course_.gift = Gift::None;
    course_.glance = nullptr;
    Begin("TRANSFER").Key("ID").Value(Numbers::IntOr(fields.Word(1))).Key("X").Value(tile->left);
    out_.Key("Y").Value(tile->low).Key("DIRECTION").Value(fields.Word(3)).EndObject();
}

// "fade out 1 white", "fade in"
void ScriptCommands::Fade(const Fields& fields) {
    const float seconds = fields.Number(2, FadeSeconds);
    if (fields.Word(1) == "out") return FadeOut(fields.Word(3, "black"), seconds);
    Begin("FADE-IN-SCREEN").Key("DURATION").Value(seconds).EndObject();
    Delay(seconds);
}

// "flash 0.5 ffe08a"
void ScriptCommands::Flash(const Fields& fields) {
    WriteColor(Begin("FLASH-SCREEN"), fields.Word(2, "white"));
    // The number sets only how long the flash takes to go. No wait is written here; a script that
    // wants one adds "wait".
    out_.Key("FADE-IN-DURATION").Value(0.05).Key("FADE-OUT-DURATION").Value(fields.Number(1, 0.5f)).EndObject();
}

// "shake 0.5 12": seconds and strength
void ScriptCommands::Shake(const Fields& fields) {
    Begin("SHAKE-SCREEN").Key("DURATION").Value(fields.Number(1, 0.5f));
    out_.Key("INTENSITY").Value(fields.Number(2, 12)).EndObject();
}

// "camera 12,9 1.5", "camera back"
void ScriptCommands::Camera(const Fields& fields) {
    const float seconds = fields.Number(2, 1);
    const bool isBack = fields.Word(1) == "back";
    Verbs(isBack ? fmt::format("camera,{}", seconds) : fmt::format("camera,{},{}", fields.Word(1), seconds));
    Delay(seconds);
    // Comes after the wait, so that the camera has finished its way back first.
    if (isBack) Verbs("lock_camera");
    // Remembers the line that sent the camera away, so that ExpectCameraBack can point at it.
    course_.glance = isBack ? nullptr : &fields.line;
}

void ScriptCommands::ExpectCameraBack() {
    // Takes the mark away as it tells, so a camera missed at a "refresh" isn't told again at the
    // end of the script.
    if (const ScriptLine* glance = std::exchange(course_.glance, nullptr))
        Fail(*glance, "the camera doesn't follow the hero again: \"camera back\" or \"do lock_camera\" is missing");
}

// "enter left oswin_happy", "leave left"
void ScriptCommands::Portrait(const Fields& fields) {
    const std::string side = fields.Word(1);
    // The picture is set before the side comes in: "enter left oswin_happy" gives
    // "face,left,oswin_happy" and then "enter,left".
    Verbs(fields.Word(0) == "enter" ? fmt::format("face,{},{}\nenter,{}", side, fields.Word(2), side) : "exit," + side);
}

// "music tobren/sad", "music off", "music back"
void ScriptCommands::Music(const Fields& fields) {
    // Scripts name tracks without their ending, "tobren/sad" for "tobren/sad.ogg"; "back" and
    // "off" are therefore no names for a track.
    const std::string track = fields.Word(1);
    if (track == "back")
        Verbs("autobgm");
    else if (track == "off")
        Begin("STOP-BGM").EndObject();
    else
        Begin("PLAY-BGM").Key("FILE").Value(track + ".ogg").EndObject();
}

void ScriptCommands::Sound(const Fields& fields) {
    Begin("PLAY-SFX").Key("FILE").Value(fields.Word(1) + ".wav").EndObject();
}

void ScriptCommands::Wait(const Fields& fields) {
    // Goes through Delay, so a wait of 0.35 seconds or more also spares the next box its own after
    // a battle.
    Delay(fields.Number(1, 0));
}

void ScriptCommands::Refresh(const Fields&) {
    // Settles the same two things as the end of a script, before the refresh is written.
    TurnBackToGiver();
    ExpectCameraBack();
    Verbs(RefreshAll);
}

// Afterwards the map's own music plays again, whichever the battle had.
void ScriptCommands::Battle(const Fields& fields) {
    Verbs(fields.words.size() > 2 ? fmt::format("battle,{},{}", fields.Word(1), fields.Word(2))
                                  : "battle," + fields.Word(1));
    Verbs("autobgm");
    course_.comesFromBattle = true;
}

void ScriptCommands::Do(const Fields& fields) {
    // These calls go past the commands above, so the camera is followed here by their names, up to
    // the first comma. The last one counts: "unlock_camera lock_camera" leaves nothing open.
    for (const std::string& call : Text::Split(fields.line.Rest(), ' ')) {
        const std::string_view verb = std::string_view(call).substr(0, call.find(','));
        if (verb == "camera" || verb == "unlock_camera") course_.glance = &fields.line;
        if (verb == "lock_camera") course_.glance = nullptr;
    }
    Verbs(fields.line.Rest());
}
