/*
 * Reads a piece of music from text and turns it into notes with times in seconds. Lines fill parts
 * and sections, and bars go to the section opened last, so a part and a section must stand before
 * the bars that need them. Chords and notes stay text: they are tried while reading, to complain,
 * and worked out again when played, where the reasons are dropped. Playing takes the sections in
 * order, adds notes bar by bar and sorts them at the end. It relies on the names and bar counts
 * that the constructor checks, so a score that drew a complaint must not be played.
 */
#include "tools/sound/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/sound/Instruments.h"

namespace {

constexpr int Octave = 12;
constexpr float UsualLateness = 0.012f;  // seconds: enough to be several people, too little to be heard
constexpr std::string_view Held = "-";
constexpr std::string_view Again = "%";

std::vector<std::string> WordsOf(std::string_view text) {
    std::vector<std::string> words;
    for (std::string& word : Text::Split(text, ' ')) {
        if (!word.empty()) words.push_back(std::move(word));
    }
    return words;
}

// After a single word the rest is empty: a blank that isn't found counts as the end of the line,
// since substr throws beyond it.
std::string_view RestOf(std::string_view line) {
    return Text::Trim(line.substr(std::min(line.find(' '), line.size())));
}

// "c", "f#", "bb" at the beginning of a text, which loses it; -1 for anything else.
int TakeTone(std::string_view& text) {
    constexpr int Tones[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    if (text.empty()) return -1;
    const int letter = text[0] | 0x20;
    if (letter < 'a' || letter > 'g') return -1;
    int tone = Tones[letter - 'a'];
    text.remove_prefix(1);
    while (!text.empty() && (text[0] == '#' || text[0] == 'b')) {
        tone += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    // The octave added first keeps the remainder from going negative: "cb" is 0 - 1 and becomes
    // 11.
    return (tone + Octave) % Octave;
}

// "c4" is the middle of a piano.
int ReadKey(std::string_view text) {
    const std::string_view whole = text;
    // This takes the letter and its signs off the text, so that only the octave is left to parse.
    const int tone = TakeTone(text);
    const auto octave = Numbers::ParseInt(text);
    if (tone < 0 || !octave) return -1;
    // Notes keep the octave of their letter: "cb4" lies below "c4", "b#4" above "b4".
    const int shift = whole.starts_with("cb") ? -1 : whole.starts_with("b#") ? 1 : 0;
    // "c4" gives (4 + 1) * 12 + 0 = 60. "cb4" has tone 11 and shift -1, so it is 48 + 11 = 59;
    // "b#4" has tone 0 and shift 1, so it is 72.
    return (*octave + 1 + shift) * Octave + tone;
}

// A group of steps ends in the bar in which it begins.
bool AreBracketsClosed(std::string_view bars) {
    // SplitBars cuts at "|" without looking at brackets, so a group that crosses a bar line has to
    // be refused before.
    int depth = 0;
    for (const char letter : bars) {
        if (letter == '(') depth++;
        if (letter == ')' && --depth < 0) return false;
        if (letter == '|' && depth > 0) return false;
    }
    return depth == 0;
}

// Steps of the scale above a chord's root, as bass lines and broken chords call them. Where the chord has a third,
// fifth or seventh of its own, they are that.
int StepAbove(const std::vector<int>& chord, int step) {
    // Steps count from 1, and the chord needs three notes or more. Over {0, 3, 7, 10}, step 10 is
    // degree 2 one octave up: 3 + 12 = 15. Step 7 over a triad takes 10 from the scale.
    constexpr int Scale[] = {0, 2, 4, 5, 7, 9, 10};
    const int octaves = (step - 1) / 7;
    const int degree = (step - 1) % 7;
    int above = Scale[degree];
    if (degree == 2) above = chord[1];
    if (degree == 4) above = chord[2];
    if (degree == 6 && chord.size() > 3) above = chord[3];
    return above + octaves * Octave;
}

}  // namespace

Score::Score(std::string_view text, const Complain& complain) {
    int number = 0;
    bool isWhole = true;
    for (const std::string& line : Text::Split(text, '\n')) {
        number++;
        const std::string_view words = Text::Trim(line);
        std::string reason;
        if (!words.empty() && words[0] != '#') ReadLine(words, reason);
        if (reason.empty()) continue;
        complain(number, reason);
        isWhole = false;
    }
    if (!isWhole) return;  // what then doesn't fit together isn't worth telling
    std::string reason;
    for (const auto* order : {&intro_, &form_}) {
        for (const std::string& name : *order) {
            const auto found = sections_.find(name);
            if (found == sections_.end()) {
                reason = fmt::format("there is no section \"{}\"", name);
            } else {
                Check(found->second, reason);
            }
            if (!reason.empty()) {
                complain(0, fmt::format("section {}: {}", name, reason));
                return;
            }
        }
    }
    if (form_.empty()) complain(0, "the music has no form");
}

void Score::ReadLine(std::string_view line, std::string& reason) {
    const std::vector<std::string> words = WordsOf(line);
    const std::string& first = words[0];
    // Takes exactly one number. It must be above 0, as playing divides by the tempo; only the room
    // may be 0, which mixes in no echo. After a complaint, 1 is used so that reading can go on.
    const auto number = [&] {
        const auto value = Numbers::ParseDouble(words.size() == 2 ? words[1] : "");
        const bool isGood = value && (*value > 0 || (*value == 0 && first == "room"));
        if (!isGood) reason = fmt::format("\"{}\" wants a number above 0, not \"{}\"", first, RestOf(line));
        return isGood ? *value : 1;
    };
    if (first == "tempo") {
        tempo_ = number();
    } else if (first == "beats") {
        beats_ = static_cast<int>(number());
    } else if (first == "swing") {
        swing_ = number();
    } else if (first == "room") {
        room_ = static_cast<float>(number());
    } else if (first == "once") {
        loops_ = false;
    } else if (first == "part") {
        ReadPart(words, reason);
    } else if (first == "intro") {
        intro_.assign(words.begin() + 1, words.end());
    } else if (first == "form") {
        form_.assign(words.begin() + 1, words.end());
    } else if (first == "section" && words.size() == 2) {
        // A new name makes a section, a known one is continued. A map doesn't move its elements,
        // so the pointer holds while others are added.
        section_ = &sections_[words[1]];
    } else if (first == "strength" && section_ != nullptr) {
        ReadStrength(words.size() == 2 ? words[1] : "", reason);
    } else {
        // Any other first word is taken for "chords" or the name of a part. A "strength" before
        // the first section also ends up here and is told that it stands outside.
        ReadBars(first, line.substr(first.size()), reason);
    }
}

// A part with an unknown instrument or a bad option is added all the same, so that its bars don't
// bring a second complaint about a missing part.
void Score::ReadPart(const std::vector<std::string>& words, std::string& reason) {
    if (words.size() < 3) {
        reason = "a part needs a name and an instrument";
        return;
    }
    Part part;
    part.name = words[1];
    const auto program = Instruments::Find(words[2]);
    if (!program) reason = fmt::format("nobody plays the \"{}\"", words[2]);
    part.program = program.value_or(0);
    part.late = part.program == Drums ? 0 : UsualLateness;
    for (size_t i = 3; i + 1 < words.size(); i += 2) {
        const std::string& what = words[i];
        const auto number = Numbers::ParseDouble(words[i + 1]);
        // "around" takes a note such as "c3", so there it is no mistake when the number can't be
        // read.
        if (!number && what != "around") reason = fmt::format("\"{}\" is no number for \"{}\"", words[i + 1], what);
        const double value = number.value_or(0);
        if (what == "volume") {
            part.volume = static_cast<int>(value);
        } else if (what == "pan") {
            // From -1 to 1 this gives 1 to 127, with 0 at 64 in the middle.
            part.pan = static_cast<int>(64 + value * 63);
        } else if (what == "around") {
            part.around = ReadKey(words[i + 1]);
            if (part.around < 0) reason = fmt::format("\"{}\" is no note", words[i + 1]);
        } else if (what == "length") {
            part.length = static_cast<float>(value);
        } else if (what == "strum") {
            part.strum = static_cast<float>(value);
        } else if (what == "late") {
            part.late = static_cast<float>(value);
            constexpr float Latest = 0.05f;
            if (part.late < 0 || part.late > Latest) reason = fmt::format("nobody comes {} seconds late", value);
        } else {
            reason = fmt::format("\"{}\" says nothing about a part", what);
        }
    }
    parts_.push_back(part);
}

// "70", or "60>100" for a section that swells.
void Score::ReadStrength(std::string_view text, std::string& reason) {
    const std::vector<std::string> ends = Text::Split(text, '>');
    // Without ">" both ends are the same piece, so "70" stays 70 throughout. What can't be read
    // becomes 0 and fails the test below.
    const int first = Numbers::ParseInt(ends.front()).value_or(0);
    const int last = Numbers::ParseInt(ends.back()).value_or(0);
    if (ends.size() > 2 || std::min(first, last) < 1 || std::max(first, last) > 127) {
        reason = fmt::format("\"{}\" is no strength from 1 to 127", text);
        return;
    }
    section_->strength = first;
    section_->endStrength = last;
}

// Bars are filed under the index of their part in parts_, which the notes carry later. Further
// lines for the same part in a section are added behind the earlier ones.
void Score::ReadBars(const std::string& part, std::string_view text, std::string& reason) {
    if (section_ == nullptr) {
        reason = fmt::format("\"{}\" stands outside of any section", part);
        return;
    }
    std::vector<Bar>* into = &section_->chords;
    const Part* player = nullptr;  // nobody plays the chords
    if (part != "chords") {
        const auto found = std::ranges::find(parts_, part, &Part::name);
        if (found == parts_.end()) {
            reason = fmt::format("there is no part \"{}\"", part);
            return;
        }
        into = &section_->bars[static_cast<size_t>(found - parts_.begin())];
        player = &*found;
    }
    if (!AreBracketsClosed(text)) {
        reason = fmt::format("\"{}\": a bracket is open at the end of a bar, or was never opened", part);
        return;
    }
    const std::vector<Bar> bars = SplitBars(text, *into);
    for (const Bar& bar : bars) {
        for (const Event& event : bar) {
            if (player == nullptr) {
                ReadChord(event.text, reason);
            } else {
                // Only the reason matters here. Which chord will sound isn't looked up yet, so the
                // steps are tried on C major.
                KeysOf(*player, event.text, {0, 0, {0, 4, 7}}, reason);
            }
        }
    }
    into->insert(into->end(), bars.begin(), bars.end());
}

// A bar that is only "%" is played like the one before it.
std::vector<Score::Bar> Score::SplitBars(std::string_view text, const std::vector<Bar>& before) {
    std::vector<Bar> bars;
    for (const std::string& piece : Text::Split(text, '|')) {
        if (Text::IsBlank(piece)) continue;
        // The first bar of a line looks back at the lines before: "c4 | %" followed by "% | e4"
        // makes three bars of c4 and one of e4. Blank pieces were skipped above, so a "|" at
        // either end adds no bar.
        const std::vector<Bar>& earlier = bars.empty() ? before : bars;
        if (Text::Trim(piece) == Again && !earlier.empty()) {
            bars.push_back(earlier.back());
        } else {
            SplitSteps(piece, 0, 1, bars.emplace_back());
        }
    }
    return bars;
}

// The steps of a bar share its time equally, and those in brackets share one step. "-" holds what sounds, "." is
// silent.
void Score::SplitSteps(std::string_view text, double start, double length, Bar& bar) {
    std::vector<std::string> steps;
    int depth = 0;
    for (const char letter : text) {
        // Blanks part steps only outside of brackets. A group stays one step, blanks included, and
        // is split by the call to itself below.
        const bool isBlank = letter == ' ' && depth == 0;
        if (letter == ')') depth--;
        if (steps.empty() || isBlank) {
            if (steps.empty() || !steps.back().empty()) steps.emplace_back();
        }
        if (!isBlank) steps.back() += letter;
        if (letter == '(') depth++;
    }
    std::erase_if(steps, [](const std::string& step) { return Text::IsBlank(step); });
    // In "c4 (e4 g4) - ." each step gets 0.25 of the bar. The group shares its own, so e4 begins
    // at 0.25 and g4 at 0.375, each 0.125 long.
    const double share = length / static_cast<double>(steps.size());
    for (size_t i = 0; i < steps.size(); i++) {
        const double at = start + share * static_cast<double>(i);
        if (steps[i][0] == '(') {
            SplitSteps(std::string_view(steps[i]).substr(1, steps[i].size() - 2), at, share, bar);
        } else if (steps[i] == Held && !bar.empty()) {
            // Lengthens the last event up to the end of this step: in the bar above, g4 grows to
            // 0.5 + 0.25 - 0.375 = 0.375. A "-" with nothing before it in the bar becomes an event
            // of its own, for HoldOn.
            bar.back().length = at + share - bar.back().start;
        } else {
            bar.push_back({at, share, steps[i]});
        }
    }
}

Score::Chord Score::ReadChord(std::string_view text, std::string& reason) {
    struct Kind {
        std::string_view name;
        std::vector<int> steps;
    };
    // No name begins with "#" or "b", which TakeTone would count to the root. Each kind has at
    // least three notes, which StepAbove needs.
    static const std::vector<Kind> kinds = {
        {"", {0, 4, 7}},          {"m", {0, 3, 7}},          {"7", {0, 4, 7, 10}},        {"m7", {0, 3, 7, 10}},
        {"maj7", {0, 4, 7, 11}},  {"dim", {0, 3, 6}},        {"aug", {0, 4, 8}},          {"sus4", {0, 5, 7}},
        {"sus2", {0, 2, 7}},      {"6", {0, 4, 7, 9}},       {"m6", {0, 3, 7, 9}},        {"add9", {0, 4, 7, 14}},
        {"m7b5", {0, 3, 6, 10}},  {"dim7", {0, 3, 6, 9}},    {"5", {0, 7, 12}},           {"9", {0, 4, 7, 10, 14}},
        {"madd9", {0, 3, 7, 14}}, {"m9", {0, 3, 7, 10, 14}}, {"maj9", {0, 4, 7, 11, 14}},
    };
    const std::string_view whole = text;
    Chord chord;
    chord.root = TakeTone(text);
    // "f#m7/c#" has lost its root, 6, and is now "m7/c#": the kind stands before the slash and the
    // bass, 1, after it. Without a bass, the root is used.
    const size_t slash = std::min(text.find('/'), text.size());
    const auto kind = std::ranges::find(kinds, text.substr(0, slash), &Kind::name);
    std::string_view bass = slash < text.size() ? text.substr(slash + 1) : std::string_view();
    chord.bass = bass.empty() ? chord.root : TakeTone(bass);
    if (chord.root < 0 || chord.bass < 0 || kind == kinds.end()) {
        reason = fmt::format("\"{}\" is no chord", whole);
        return {0, 0, {0, 4, 7}};
    }
    chord.steps = kind->steps;
    return chord;
}

// The bars of a part repeat until the chords end, so their number must divide that of the chords:
// 2 bars under 8 chords are played four times, but 3 would break off midway.
void Score::Check(const Section& section, std::string& reason) const {
    if (section.chords.empty()) reason = "it has no chords, which say how long it is";
    for (const auto& [part, bars] : section.bars) {
        if (section.chords.size() % bars.size() != 0) {
            reason =
                fmt::format("{} bars of {} don't fit into {}", bars.size(), parts_[part].name, section.chords.size());
        }
    }
}

// Moves the middle of each beat to swing_ and stretches both halves to fit, while whole beats
// stay. With 0.6, 1.25 becomes 1.3, 1.5 becomes 1.6 and 1.75 becomes 1.8; with 0.5 nothing moves.
double Score::Swing(double beats) const {
    // The small addition makes 2.9999999999, a rounded 3, count as beat 3 and not as the end of
    // beat 2.
    const double beat = std::floor(beats + 1e-9);
    const double part = beats - beat;
    return beat + (part < 0.5 ? part * 2 * swing_ : swing_ + (part - 0.5) * 2 * (1 - swing_));
}

Score::Passage Score::Play(const std::vector<std::string>& order) const {
    Passage passage;
    const double bar = beats_ * 60 / tempo_;
    for (const std::string& name : order) {
        const Section& section = sections_.find(name)->second;
        for (size_t i = 0; i < section.chords.size(); i++) {
            PlayBar(section, i, passage.seconds, passage.notes);
            passage.seconds += bar;
        }
    }
    // Sorting has to wait until here: HoldOn searches from the back for the note a part added
    // last.
    std::ranges::stable_sort(passage.notes, {}, &Note::start);
    return passage;
}

void Score::PlayBar(const Section& section, size_t number, double start, std::vector<Note>& notes) const {
    std::string reason;
    const Bar& chords = section.chords[number];
    const auto strengthAt = [&](double place) {
        // In a section of 8 bars from 60 to 100, the bar with number 4 begins half way, at 80.
        const double done = (static_cast<double>(number) + place) / static_cast<double>(section.chords.size());
        return std::lerp(section.strength, section.endStrength, done);
    };
    for (const auto& [part, bars] : section.bars) {
        for (const Event& event : bars[number % bars.size()]) {
            // The chord that counts is the last one begun by the time of the event: with two in a
            // bar, a note at 0.5 gets the second. The margin absorbs rounding in the added shares.
            const auto isLater = [&](const Event& chord) { return chord.start > event.start + 1e-6; };
            const auto next = std::ranges::find_if(chords, isLater);
            const Chord chord = ReadChord(next == chords.begin() ? chords[0].text : std::prev(next)->text, reason);
            // Only the first event of a bar can be a "-", as SplitSteps adds later ones to the
            // event before them.
            if (event.text == Held) {
                HoldOn(part, start, event.length * beats_ * 60 / tempo_, notes);
            } else {
                PlayEvent(part, event, chord, start, strengthAt(event.start), notes);
            }
        }
    }
}

// A bar that begins with "-" goes on with what ended the last one.
void Score::HoldOn(size_t part, double bar, double seconds, std::vector<Note>& notes) const {
    constexpr double OneChord = 0.1;
    constexpr double Pause = 0.05;
    const auto last = std::find_if(notes.rbegin(), notes.rend(), [&](const Note& note) { return note.part == part; });
    // PlayEvent cut the note to the part's share of its time, and dividing gives the whole back:
    // at 0.9, a note of 2 seconds sounds for 1.8, which is 2 again here and reaches the bar. If
    // the part has no note yet, or paused before the bar, nothing is held.
    if (last == notes.rend() || last->start + last->length / parts_[part].length < bar - Pause) return;
    const double start = last->start;
    // The other notes of a strummed chord began a little before the last one, so all that start
    // less than OneChord before it grow too.
    for (Note& note : notes) {
        if (note.part == part && note.start > start - OneChord) note.length += seconds;
    }
}

// Lateness and variety are worked out from the number of notes so far instead of by chance, so the
// same score gives the same notes each time. Lateness is picked once for the whole chord.
void Score::PlayEvent(size_t number, const Event& event, const Chord& chord, double start, double usual,
                      std::vector<Note>& notes) const {
    const Part& part = parts_[number];
    std::string reason;
    const double beat = 60 / tempo_;
    const double from = event.start * beats_;
    const double onset = start + Swing(from) * beat;
    // The difference of two swung places makes a note reach to where the next begins: with 0.6,
    // the halves of a beat last 0.6 and 0.4 of it.
    const double length = (Swing(from + event.length * beats_) - Swing(from)) * beat;
    // The first beat of a bar is felt most, then the other beats.
    const bool isOnBeat = std::abs(from - std::round(from)) < 1e-6;
    // From a usual 84, the first place in a bar gets 94, another beat 89 and anything between
    // beats 84.
    int strength = static_cast<int>(usual) + (event.start < 1e-6 ? 10 : isOnBeat ? 5 : 0);
    if (event.text.ends_with('!')) strength += 22;
    if (event.text.ends_with('?')) strength -= 30;
    // Who comes late still leaves on time: the next note may be on the same key.
    double late = part.late * static_cast<double>(notes.size() * 104729 % 17) / 16;
    const double end = length * part.length;
    for (const int key : KeysOf(part, event.text, chord, reason)) {
        // No two strokes of a hand are quite the same.
        const int variety = static_cast<int>((notes.size() * 7919) % 9) - 4;
        // A late note loses at its front what it is late, but keeps at least half: with an end of
        // 0.45 seconds, one that is 0.3 late lasts 0.225 and not 0.15.
        notes.push_back(
            {number, onset + late, std::max(end - late, end / 2), key, std::clamp(strength + variety, 1, 127)});
        late += part.strum;
    }
}

// "c5", "c4+e4", "*" for the whole chord, "5" for a step above its root, or the letters of the drums.
std::vector<int> Score::KeysOf(const Part& part, std::string_view text, const Chord& chord, std::string& reason) {
    while (text.ends_with('!') || text.ends_with('?')) text.remove_suffix(1);
    // Without keys PlayEvent adds no note, so a rest needs nothing else.
    if (text == "." || text == Held) return {};
    std::vector<int> keys;
    if (text == "*") {
        for (const int step : chord.steps) {
            // Brings each tone into the octave that begins at around: from 55, A minor (9 with {0,
            // 3, 7}) gives 57, 60 and 64. The added octaves keep the remainder from going
            // negative.
            keys.push_back(part.around + (chord.root + step - part.around % Octave + 3 * Octave) % Octave);
        }
        // From low to high, so that a strum runs upwards.
        std::ranges::sort(keys);
        return keys;
    }
    for (const std::string& one : Text::Split(text, '+')) {
        int key = part.program == Drums ? Instruments::FindDrum(one) : ReadKey(one);
        const auto step = Numbers::ParseInt(one);
        if (part.program != Drums && step && *step > 0) {
            // Step 1 is the bass, while the others count from the root. For "f/c" around 36, "1"
            // gives 36 + 0 = 36 and "5" gives 36 + 5 + 7 = 48.
            const int base = *step == 1 ? chord.bass : chord.root;
            key = part.around + (base - part.around % Octave + Octave) % Octave + StepAbove(chord.steps, *step);
        }
        if (key < 0) reason = fmt::format("\"{}\" is no note", one);
        keys.push_back(key);
    }
    return keys;
}
