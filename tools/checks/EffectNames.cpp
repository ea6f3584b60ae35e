/*
 * Reads the effect recipes, the two sound sets and the effect scripts, and reports names in them
 * that lead nowhere. The recipes come first: their names are the pictures a script may ask for,
 * and their layers are checked for shapes and odd value names. Then each script goes through the
 * game's own reader for its syntax, and once more as plain text for the quoted names. Findings go
 * to the source that the caller hands in.
 */
#include "tools/checks/EffectNames.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/data/EffectScripts.h"
#include "tools/effects/EffectBook.h"
#include "tools/effects/EffectFields.h"
#include "tools/effects/EffectShapes.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/world/ContentSource.h"

namespace {

using NameSet = std::set<std::string, std::less<>>;

NameSet ReadSounds(ContentSource source, std::string_view set) {
    SoundRecipe::ByName sounds;
    // The empty callback drops what the reader complains about; only the names matter here.
    SoundRecipe::ReadAll(source.ReadText(fmt::format("sounds/{}.txt", set)), sounds, [](int, const std::string&) {});
    NameSet names;
    for (const auto& [name, sound] : sounds) names.insert(name);
    return names;
}

std::vector<std::string> ValuesIn(const EffectRecipe::Layer& layer) {
    std::vector<std::string> values;
    for (const auto& [name, track] : layer.numbers) values.push_back(name);
    for (const auto& [name, word] : layer.words) values.push_back(name);
    return values;
}

// Shapes that nobody can draw, and values that are nearly what many others have.
void CheckShapes(ContentSource& source, const EffectRecipe::Book& book) {
    constexpr std::string_view Pictures = "effects/pictures";
    constexpr int Many = 3;
    // Counted over all recipes before any layer is judged, once for each layer that has the value.
    std::map<std::string, int> uses;
    for (const auto& [name, recipe] : book.recipes) {
        for (const EffectRecipe::Layer& layer : recipe.layers) {
            for (const std::string& value : ValuesIn(layer)) ++uses[value];
        }
    }
    // These views point into the keys of uses, so that map has to outlive them and keep its
    // entries.
    std::vector<std::string_view> known;
    for (const auto& [value, count] : uses) {
        if (count >= Many) known.push_back(value);
    }
    const std::vector<std::string> props = source.List("effects/props", ".svg");
    for (const auto& [name, recipe] : book.recipes) {
        for (const EffectRecipe::Layer& layer : recipe.layers) {
            const std::string prop = fmt::format("effects/props/{}.svg", layer.shape);
            // A shape is good if any of three places has it: the fields, the shapes, or a drawing
            // among the props.
            if (!EffectFields::Find(layer.shape) && !EffectShapes::Find(layer.shape) &&
                !std::ranges::count(props, prop))
                source.Fail(Pictures, 0, fmt::format("there is no \"{}\", as {} wants", layer.shape, name));
            for (const std::string& value : ValuesIn(layer)) {
                // Only a name used once is suspect, and only if it resembles one used at least
                // three times. A name used twice is neither reported nor offered as a hint.
                const std::string hint = uses[value] == 1 ? Spelling::Hint(value, known) : "";
                if (!hint.empty()) source.Fail(Pictures, 0, fmt::format("nobody else has \"{}\"{}", value, hint));
            }
        }
    }
}

}  // namespace

void EffectNames::Check(ContentSource& source) {
    NameSet pictures;
    const EffectRecipe::Book book = EffectBook::Read(source);
    for (const auto& [name, recipe] : book.recipes) pictures.insert(name);
    CheckShapes(source, book);
    const NameSet common = ReadSounds(source.Unheard(), "common"), skills = ReadSounds(source.Unheard(), "skills");
    EffectScripts::ByName scripts;
    for (const std::string& file : source.List("effects/scripts", ".txt")) {
        const std::string text = source.ReadText(file);
        // Lines the reader has already reported are left out below, so that none is reported
        // twice.
        std::set<int> unreadable;
        EffectScripts::Read(text, scripts, [&](int line, const std::string& reason) {
            source.Fail(file, line, reason);
            unreadable.insert(line);
        });
        int number = 0;
        for (const std::string& line : Text::Split(text, '\n')) {
            // Without any quote, from is npos and from + 1 wraps to 0, so the second search fails
            // too and the line is skipped.
            const size_t from = line.find('"'), to = line.find('"', from + 1);
            // The number has to go up first in this condition, or skipped lines would not be
            // counted and later findings would name the wrong line.
            if (unreadable.contains(++number) || !line.starts_with(' ') || to == line.npos) continue;
            const std::string name = line.substr(from + 1, to - from - 1);
            const bool isSound = Text::Trim(line).starts_with("sound");
            // An indented line such as: sound "hit" common, is looked up in the common set;
            // without the last word, in the skills. Other indented lines with a quoted name count
            // as pictures.
            const NameSet& known = !isSound ? pictures : Text::Trim(line).ends_with("common") ? common : skills;
            // Sounds have to match to the letter, while picture names are put in lower case first.
            if (known.contains(isSound ? name : Text::LowerAscii(name))) continue;
            source.Fail(file, number,
                        fmt::format("there is no {} \"{}\"{}", isSound ? "sound" : "picture", name,
                                    Spelling::Hint(name, {known.begin(), known.end()})));
        }
    }
}
