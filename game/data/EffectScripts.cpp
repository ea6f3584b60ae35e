#include "game/data/EffectScripts.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "game/core/ServiceResources.h"

namespace {

using Motion = EffectScript::Motion;
using Side = EffectScript::Side;

constexpr std::string_view Path = "effects/scripts";

// A motion's name and how many values may stand between its time and its duration.
struct MotionName {
    std::string_view name;
    Motion motion;
    int fewest, most;
};
// The counts leave out the time and the duration, so Shake takes 3 to 5 numbers in all and Jump
// takes 6. ReadStep has room for four values and a duration; a motion with more needs larger
// arrays there.
constexpr MotionName Motions[] = {
    {"MoveX", Motion::MoveX, 1, 1},   {"MoveY", Motion::MoveY, 1, 1}, {"ScaleX", Motion::ScaleX, 1, 1},
    {"ScaleY", Motion::ScaleY, 1, 1}, {"Scale", Motion::Scale, 1, 1}, {"Rotate", Motion::Rotate, 1, 1},
    {"Fade", Motion::Fade, 1, 1},     {"Jump", Motion::Jump, 4, 4},   {"Shake", Motion::Shake, 1, 3},
};

// Takes a line apart, from left to right. The first mistake makes the whole line unreadable.
class ScriptLine {
  public:
    explicit ScriptLine(std::string_view text) : rest_(text) {}

    bool IsGood() const { return problem_.empty(); }
    const std::string& Problem() const { return problem_; }
    bool IsAtEnd() {
        SkipBlanks();
        return rest_.empty();
    }
    bool Take(char expected) {
        SkipBlanks();
        if (!rest_.starts_with(expected)) return false;
        rest_.remove_prefix(1);
        return true;
    }
    // Ends at a blank or a semicolon but not at a colon, so the colon before the steps needs a
    // blank in front of it. At the end of the line the word is empty, which Refuse reports as
    // something lacking.
    std::string_view Word() {
        SkipBlanks();
        return Cut(std::min(rest_.find_first_of(" ;"), rest_.size()));
    }
    std::string Quoted() {
        const bool opens = Take('"');
        const size_t end = rest_.find('"');
        // Nothing is cut off here, so a loop that reads on after a failure has to check IsGood to
        // come to an end.
        if (!opens || end == rest_.npos) return Fail("a name stands in quotation marks here"), "";
        const std::string text(Cut(end));
        rest_.remove_prefix(1);
        return text;
    }
    float Number() { return Number(Word()); }
    float Number(std::string_view word) {
        const auto number = Numbers::ParseDouble(word);
        // The 0 only lets the reader go on; the problem noted by Refuse already dooms the line.
        return number ? static_cast<float>(*number) : (Refuse(word), 0.0f);
    }
    // "a|b", or one number for both.
    std::pair<float, float> Pair(std::string_view word, char separator) {
        // With '|' as separator, "40|60" gives 40 and 60, and "40" gives 40 twice.
        const size_t middle = word.find(separator);
        const float first = Number(word.substr(0, middle));
        return {first, middle == word.npos ? first : Number(word.substr(middle + 1))};
    }
    void Fail(std::string problem) {
        // Later problems often follow from the first, so just the first is kept.
        if (IsGood()) problem_ = std::move(problem);
    }
    // A word that has no meaning where it stands.
    void Refuse(std::string_view word, const std::vector<std::string_view>& known = {}) {
        Fail(word.empty() ? "this line lacks something"
                          : fmt::format("nobody knows what \"{}\" means here{}", word, Spelling::Hint(word, known)));
    }

  private:
    std::string_view Cut(size_t length) {
        const std::string_view piece = rest_.substr(0, length);
        rest_.remove_prefix(length);
        return piece;
    }
    // When nothing but blanks is left, find_first_not_of gives npos, and the minimum then removes
    // them all.
    void SkipBlanks() { rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size())); }

    std::string_view rest_;
    std::string problem_;
};

Side ReadSide(ScriptLine& line, std::string_view value) {
    // A bare "flipx" has no value and flips on both sides.
    if (value.empty()) return Side::Always;
    if (value == "player") return Side::OnPlayer;
    if (value == "!player") return Side::OnEnemy;
    line.Refuse(value, {"player", "!player"});
    return Side::Never;
}

void ReadTint(ScriptLine& line, std::string_view value, std::array<float, 3>& tint) {
    for (float& part : tint) {
        // "1,0.5,0.2" is cut at its commas. With fewer than three parts the value runs empty, and
        // Number refuses the empty word.
        const size_t end = std::min(value.find(','), value.size());
        part = line.Number(value.substr(0, end));
        value.remove_prefix(std::min(end + 1, value.size()));
    }
}

void ReadOption(ScriptLine& line, std::string_view word, EffectScript::Layer& layer) {
    // "life=0.5" splits into "life" and "0.5". Without an equals sign the name is the whole word
    // and the value is empty.
    const size_t equals = std::min(word.find('='), word.size());
    const std::string_view name = word.substr(0, equals);
    const std::string_view value = word.substr(std::min(equals + 1, word.size()));
    const std::pair<std::string_view, float*> numbers[] = {{"pivot", &layer.pivotY},
                                                           {"life", &layer.lifetime},
                                                           {"angle", &layer.angle},
                                                           {"opacity", &layer.opacity},
                                                           {"frame", &layer.speed}};
    for (const auto& [known, number] : numbers) {
        if (name != known) continue;
        *number = line.Number(value);
        return;
    }
    if (name == "flipx") {
        layer.flipX = ReadSide(line, value);
    } else if (name == "flipy") {
        layer.flipY = ReadSide(line, value);
    } else if (name == "tint") {
        // The two options below are compared as whole words, because they take no value: "loop=1"
        // is refused.
        ReadTint(line, value, layer.tint);
    } else if (word == "reverse") {
        layer.reverse = true;
    } else if (word == "loop") {
        layer.loop = true;
    } else {
        // These names serve the hint about a misspelt option. Those in numbers are added by the
        // loop; a new option with a branch of its own has to be added here by hand.
        std::vector<std::string_view> options{"flipx", "flipy", "tint", "reverse", "loop"};
        for (const auto& [known, number] : numbers) options.push_back(known);
        line.Refuse(name, options);
    }
}

// Reads "MoveX 0.5 40 2" as a start at 0.5, one value of 40 and a duration of 2. The semicolon or
// the end of the line stops it.
EffectScript::Step ReadStep(ScriptLine& line) {
    const std::string_view name = line.Word();
    const auto* known = std::ranges::find(Motions, name, &MotionName::name);
    EffectScript::Step step;
    if (known == std::end(Motions)) {
        std::vector<std::string_view> names;
        for (const MotionName& motion : Motions) names.push_back(motion.name);
        return line.Refuse(name, names), step;
    }
    step.motion = known->motion;
    step.when = line.Number();
    float numbers[5];
    int count = 0;
    while (line.IsGood() && count < 5) {
        // Looks ahead on a copy, so that the semicolon stays in the line for ReadLayer, which
        // takes it to see whether another step follows.
        if (ScriptLine ahead = line; ahead.IsAtEnd() || ahead.Take(';')) break;
        numbers[count++] = line.Number();
    }
    // The last one is always the duration.
    step.count = count - 1;
    // With no numbers at all the count is -1, below the fewest of each motion, so the line fails
    // before numbers is indexed with it.
    if (step.count < known->fewest || step.count > known->most) {
        line.Fail(fmt::format("\"{}\" wants {} numbers, the first one its time and the last one its duration", name,
                              known->fewest + 2));
        return step;
    }
    std::copy_n(numbers, step.count, step.values.begin());
    step.duration = numbers[step.count];
    return step;
}

// Reads the fixed parts first, then options in any order, then the steps after a colon. The line
// "Slash" 0.2 10,40|60 1.5 life=1 : Fade 0 0 0.5, with just the name in quotation marks, starts at
// 0.2 with x 10, y 40 on the player and 60 on the enemy, and 1.5 for both scales.
EffectScript::Layer ReadLayer(ScriptLine& line) {
    EffectScript::Layer layer;
    layer.name = line.Quoted();
    layer.when = line.Number();
    const std::string_view place = line.Word();
    const size_t comma = std::min(place.find(','), place.size());
    layer.x = line.Number(place.substr(0, comma));
    std::tie(layer.yOnPlayer, layer.yOnEnemy) = line.Pair(place.substr(std::min(comma + 1, place.size())), '|');
    std::tie(layer.scale.x, layer.scale.y) = line.Pair(line.Word(), '/');
    while (line.IsGood() && !line.IsAtEnd()) {
        if (line.Take(':')) {
            // At least one step has to follow the colon and each semicolon; an empty one is
            // refused as lacking something.
            do layer.steps.push_back(ReadStep(line));
            while (line.IsGood() && line.Take(';'));
            // Catches what a step left over, such as a sixth number after the time of a Jump.
            if (!line.IsAtEnd()) line.Refuse(line.Word());
            break;
        }
        ReadOption(line, line.Word(), layer);
    }
    return layer;
}

EffectScript::Cue ReadSound(ScriptLine& line) {
    EffectScript::Cue cue;
    cue.sound = line.Quoted();
    cue.when = line.Number();
    if (!line.IsAtEnd()) {
        const std::string_view word = line.Word();
        cue.isCommon = word == "common";
        // "common" is the one word that may follow the time of a sound.
        if (!cue.isCommon) line.Refuse(word, {"common"});
        if (!line.IsAtEnd()) line.Refuse(line.Word());
    }
    return cue;
}

}  // namespace

EffectScripts::ByName EffectScripts::scripts_;

float EffectScript::End() const {
    float end = 0;
    for (const Cue& cue : sounds) end = std::max(end, cue.when);
    for (const Layer& layer : layers) {
        end = std::max(end, layer.when);
        // A step's time counts from the start of its layer: a layer at 0.2 with a step at 0.1 that
        // takes 0.5 ends at 0.8. Sounds count by their start alone, and a layer's lifetime isn't
        // considered.
        for (const Step& step : layer.steps) end = std::max(end, layer.when + step.when + step.duration);
    }
    return end;
}

void EffectScripts::Read(std::string_view text, ByName& into, const Complaint& complain) {
    EffectScript* script = nullptr;
    for (int number = 1; !text.empty(); number++) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view content = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        // A '#' marks a comment only in the first column. A line of blanks isn't empty and is
        // reported as lacking something.
        if (content.empty() || content.starts_with('#')) continue;
        if (content[0] != ' ') {
            const auto [place, isNew] = into.try_emplace(std::string(content));
            // The first effect of a name stays. With script null, the lines below a second one are
            // still checked for mistakes but stored nowhere, as are indented lines before the
            // first name.
            script = isNew ? &place->second : nullptr;
            if (!isNew) complain(number, "there are two effects of this name");
            continue;
        }
        ScriptLine line(content);
        // Tested on a copy, because Quoted needs the quotation mark itself. What doesn't begin
        // with one has to begin with the word "sound".
        const bool isSound = !ScriptLine(line).Take('"');
        if (const std::string_view word = isSound ? line.Word() : "sound"; word != "sound")
            line.Refuse(word, {"sound"});
        EffectScript::Cue cue = isSound ? ReadSound(line) : EffectScript::Cue();
        EffectScript::Layer layer = isSound ? EffectScript::Layer() : ReadLayer(line);
        if (!line.IsGood()) {
            complain(number, line.Problem());
        } else if (script != nullptr && isSound) {
            script->sounds.push_back(std::move(cue));
        } else if (script != nullptr) {
            script->layers.push_back(std::move(layer));
        }
    }
}

void EffectScripts::Initialize() {
    // Once scripts are there they are not read again, so pointers from Find stay good. After a
    // failed load the next call tries again.
    if (!scripts_.empty()) return;
    const TextAsset text = ServiceResources::LoadAsset<TextAsset>(Path);
    if (!text) return Log::Error("[QuickFX] The effects are missing.");
    Read(text.bytes.view, scripts_,
         [](int line, const std::string& reason) { Log::Error("[QuickFX] {}:{}: {}", Path, line, reason); });
}

const EffectScript* EffectScripts::Find(std::string_view name) {
    const auto found = scripts_.find(name);
    return found == scripts_.end() ? nullptr : &found->second;
}
