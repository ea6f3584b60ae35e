/*
 * Turns the text of sound recipes into SoundRecipe values. ReadAll goes through the lines: an
 * unindented one opens a sound in the caller's map, an indented one goes to ReadLayer and joins
 * the sound opened last. Both hand their words to ReadWords, which finds a keyword in a table and
 * lets the reader there take its values from the same Words. They share one reason string per
 * line: once text stands in it, no further keyword of that line is read, and ReadAll passes it on.
 */
#include "tools/sound/SoundRecipe.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

using Layer = SoundRecipe::Layer;
using Source = SoundRecipe::Source;

// The words of one line, taken one after the other. The first that is no number where one belongs is the mistake.
class Words {
  public:
    // Empty pieces are dropped, so that several blanks in a row count as one.
    Words(std::string_view text, std::string& reason) : reason_(reason) {
        for (std::string& word : Text::Split(text, ' ')) {
            if (!word.empty()) words_.push_back(std::move(word));
        }
    }
    bool AtEnd() const { return next_ == words_.size(); }
    std::string Next() { return AtEnd() ? "" : words_[next_++]; }

    Curve NextCurve() {
        std::vector<float> points;
        for (const std::string& point : Text::Split(Next(), '>')) points.push_back(ToNumber(point));
        return Curve(std::move(points));
    }
    float NextNumber() { return ToNumber(Next()); }

  private:
    // A bad number leaves its reason behind and counts as 1, so that the reader can finish;
    // ReadWords then stops before the next keyword.
    float ToNumber(const std::string& word) {
        const auto number = Numbers::ParseDouble(word);
        if (!number) reason_ = fmt::format("\"{}\" stands where a number belongs", word);
        return static_cast<float>(number.value_or(1));
    }

    std::vector<std::string> words_;
    size_t next_ = 0;
    std::string& reason_;
};

struct SourceWord {
    std::string_view word;
    Source source;
};
constexpr SourceWord Sources[] = {
    {"sine", Source::Sine},     {"triangle", Source::Triangle}, {"square", Source::Square},
    {"saw", Source::Saw},       {"noise", Source::Noise},       {"crackle", Source::Crackle},
    {"string", Source::String}, {"bell", Source::Bell},         {"voice", Source::Voice},
};

// A keyword and the function that reads what follows it. The function must take exactly the words
// that belong to it, since ReadWords takes the next one for a keyword.
template <class What>
struct Word {
    std::string_view word;
    void (*read)(What& what, Words& words);
};

constexpr Word<Layer> LayerWords[] = {
    {"at", [](Layer& layer, Words& words) { layer.start = words.NextNumber(); }},
    {"hz", [](Layer& layer, Words& words) { layer.pitch = words.NextCurve(); }},
    {"level", [](Layer& layer, Words& words) { layer.level = words.NextNumber(); }},
    {"attack", [](Layer& layer, Words& words) { layer.attack = words.NextNumber(); }},
    {"hold", [](Layer& layer, Words& words) { layer.hold = words.NextNumber(); }},
    {"fall", [](Layer& layer, Words& words) { layer.fall = words.NextNumber(); }},
    {"low", [](Layer& layer, Words& words) { layer.low = words.NextCurve(); }},
    {"high", [](Layer& layer, Words& words) { layer.high = words.NextCurve(); }},
    {"band", [](Layer& layer, Words& words) { layer.band = words.NextCurve(); }},
    {"ring", [](Layer& layer, Words& words) { layer.ring = words.NextNumber(); }},
    {"width", [](Layer& layer, Words& words) { layer.width = words.NextCurve(); }},
    {"damp", [](Layer& layer, Words& words) { layer.damp = words.NextNumber(); }},
    {"vowel", [](Layer& layer, Words& words) { layer.vowels = Text::Split(words.Next(), '>'); }},
    {"throat", [](Layer& layer, Words& words) { layer.throat = words.NextNumber(); }},
    {"drive", [](Layer& layer, Words& words) { layer.drive = words.NextNumber(); }},
    {"step", [](Layer& layer, Words& words) { layer.step = words.NextNumber(); }},
    {"fade", [](Layer& layer, Words& words) { layer.fade = words.NextNumber(); }},
    {"loose", [](Layer& layer, Words& words) { layer.loose = words.NextNumber(); }},
    {"wobble",
     [](Layer& layer, Words& words) {
         layer.wobbleRate = words.NextCurve();
         layer.wobbleDepth = words.NextCurve();
     }},
    {"shake",
     [](Layer& layer, Words& words) {
         layer.shakeRate = words.NextCurve();
         layer.shakeDepth = words.NextCurve();
     }},
    {"bend",
     [](Layer& layer, Words& words) {
         layer.modulator = words.NextNumber();
         layer.modulation = words.NextCurve();
     }},
    {"times",
     [](Layer& layer, Words& words) {
         // A fraction is cut off: "times 2.9 0.1" plays twice, 0.1 seconds apart.
         layer.times = static_cast<int>(words.NextNumber());
         layer.gap = words.NextNumber();
     }},
};

// The level here is in decibels, while a layer's level is a factor on its samples.
constexpr Word<SoundRecipe> SoundWords[] = {
    {"level", [](SoundRecipe& sound, Words& words) { sound.level = words.NextNumber(); }},
    {"loop", [](SoundRecipe& sound, Words& words) { sound.loop = words.NextNumber(); }},
    {"pitch", [](SoundRecipe& sound, Words& words) { sound.pitch = words.NextNumber(); }},
    {"room", [](SoundRecipe& sound, Words& words) { sound.room = words.NextNumber(); }},
    {"echo",
     [](SoundRecipe& sound, Words& words) {
         sound.echoTime = words.NextNumber();
         sound.echo = words.NextNumber();
     }},
};

template <class What>
void ReadWords(What& what, Words& words, const auto& known, std::string& reason) {
    while (!words.AtEnd() && reason.empty()) {
        const std::string word = words.Next();
        const auto found = std::ranges::find(known, word, &Word<What>::word);
        if (found == std::end(known)) {
            reason = fmt::format("nobody knows what \"{}\" means here", word);
        } else {
            found->read(what, words);
        }
    }
}

}  // namespace

SoundRecipe::Layer SoundRecipe::ReadLayer(std::string_view text, std::string& reason) {
    Words words(text, reason);
    Layer layer;
    const std::string source = words.Next();
    const auto found = std::ranges::find(Sources, source, &SourceWord::word);
    if (found == std::end(Sources)) {
        reason = fmt::format("there is no source of sound called \"{}\"", source);
        return layer;
    }
    layer.source = found->source;
    // The length has no keyword and must follow the source: "noise 0.4 low 900>200" gives 0.4
    // seconds, then the reader for "low" takes both points as one curve.
    layer.length = words.NextNumber();
    ReadWords(layer, words, LayerWords, reason);
    return layer;
}

void SoundRecipe::ReadAll(std::string_view text, ByName& into, const Complain& complain) {
    SoundRecipe* sound = nullptr;
    int number = 0;
    for (const std::string& line : Text::Split(text, '\n')) {
        // Counted before anything is skipped, so that the number fits the line in the text.
        number++;
        const std::string_view words = Text::Trim(line);
        if (words.empty() || words[0] == '#') continue;
        std::string reason;
        if (line[0] == ' ') {
            if (sound != nullptr) sound->layers.push_back(ReadLayer(words, reason));
        } else {
            // Without a blank, find gives npos and the name is the whole line. "thunder level -3"
            // ends its name at 7, and the rest becomes two words.
            const size_t end = std::min(words.find(' '), words.size());
            const auto [place, isNew] = into.try_emplace(std::string(words.substr(0, end)));
            // With a reason already there, ReadWords reads nothing, so the words of a repeated
            // name don't change the sound that came first.
            if (!isNew) reason = "this sound stands here twice";
            // Entries of a std::map stay where they are when others are added, so the pointer
            // holds for the layers that follow.
            sound = &place->second;
            Words rest(words.substr(end), reason);
            ReadWords(*sound, rest, SoundWords, reason);
        }
        // The reading goes on after a complaint, so one pass can report mistakes in several lines.
        if (!reason.empty()) complain(number, reason);
    }
}
