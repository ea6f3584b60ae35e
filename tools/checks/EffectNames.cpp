#include "tools/checks/EffectNames.h"

#include <fmt/format.h>

#include <set>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "game/data/EffectScripts.h"
#include "tools/effects/EffectBook.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/world/ContentSource.h"

namespace {

using NameSet = std::set<std::string, std::less<>>;

NameSet ReadSounds(ContentSource source, std::string_view set) {
    SoundRecipe::ByName sounds;
    SoundRecipe::ReadAll(source.ReadText(fmt::format("sounds/{}.txt", set)), sounds, [](int, const std::string&) {});
    NameSet names;
    for (const auto& [name, sound] : sounds) names.insert(name);
    return names;
}

}  // namespace

void EffectNames::Check(ContentSource& source) {
    NameSet pictures;
    for (const auto& [name, recipe] : EffectBook::Read(source).recipes) pictures.insert(name);
    const NameSet common = ReadSounds(source.Unheard(), "common"), skills = ReadSounds(source.Unheard(), "skills");
    EffectScripts::ByName scripts;
    for (const std::string& file : source.List("effects/scripts", ".txt")) {
        const std::string text = source.ReadText(file);
        std::set<int> unreadable;
        EffectScripts::Read(text, scripts, [&](int line, const std::string& reason) {
            source.Fail(file, line, reason);
            unreadable.insert(line);
        });
        int number = 0;
        for (const std::string& line : Text::Split(text, '\n')) {
            const size_t from = line.find('"'), to = line.find('"', from + 1);
            if (unreadable.contains(++number) || !line.starts_with(' ') || to == line.npos) continue;
            const std::string name = line.substr(from + 1, to - from - 1);
            const bool isSound = Text::Trim(line).starts_with("sound");
            const NameSet& known = !isSound ? pictures : Text::Trim(line).ends_with("common") ? common : skills;
            if (known.contains(isSound ? name : Text::LowerAscii(name))) continue;
            source.Fail(file, number,
                        fmt::format("there is no {} \"{}\"{}", isSound ? "sound" : "picture", name,
                                    Spelling::Hint(name, {known.begin(), known.end()})));
        }
    }
}
