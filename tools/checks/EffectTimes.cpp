/*
 * Works out how long the effect of each skill can be seen and reports skills whose turn is
 * shorter. Recipes and scripts are read first, since a layer's length depends on both: the script
 * says when it starts and moves, the recipe how many frames it has. The longest layer decides.
 */
#include "tools/checks/EffectTimes.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/data/EffectScripts.h"
#include "tools/effects/EffectBook.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SkillBook.h"

namespace {

// A picture has gone when it has shown all its frames, or after the last motion of one that stays; or else it has
// faded before.
float GoneAfter(const EffectScript::Layer& layer, const EffectRecipe& recipe) {
    // An order of frames replaces the plain count: 4 pictures played in an order of 10 last 10
    // frames.
    const size_t frames = recipe.order.empty() ? recipe.frames : recipe.order.size();
    const bool stays = layer.loop || layer.lifetime > 0;
    // Speed is the time of one frame, so 10 frames at 0.05 take 0.5 seconds.
    float gone = stays ? 0 : static_cast<float>(frames) * layer.speed;
    const EffectScript::Step* lastFade = nullptr;
    for (const EffectScript::Step& step : layer.steps) {
        if (stays) gone = std::max(gone, step.when + step.duration);
        // The last fade in the list counts, as an earlier one may be undone by it.
        if (step.motion == EffectScript::Motion::Fade) lastFade = &step;
    }
    const bool vanishes = lastFade != nullptr && lastFade->values[0] == 0;
    // Fading to 0 can only shorten the time: with a fade from 0.3 that takes 0.1, those 0.5
    // seconds become 0.4. A fade to another value changes nothing.
    return vanishes ? std::min(gone, lastFade->when + lastFade->duration) : gone;
}

float Length(const EffectScript& script, const EffectRecipe::Book& book) {
    float end = 0;
    for (const EffectScript::Layer& layer : script.layers) {
        const auto recipe = book.recipes.find(Text::LowerAscii(layer.name));
        // A layer without a recipe adds no time; EffectNames reports missing pictures.
        if (recipe != book.recipes.end()) end = std::max(end, layer.when + GoneAfter(layer, recipe->second));
    }
    return end;
}

}  // namespace

void EffectTimes::Check(ContentSource& findings) {
    constexpr float WindUp = 0.35f;  // before the effect begins
    constexpr float Unseen = 0.2f;   // of the last, faint pictures
    ContentSource source = findings.Unheard();
    const EffectRecipe::Book book = EffectBook::Read(source);
    EffectScripts::ByName scripts;
    // All files fill one map before any skill is looked up, so a skill's script may be in any of
    // them.
    for (const std::string& file : source.List("effects/scripts", ".txt"))
        EffectScripts::Read(source.ReadText(file), scripts, [](int, const std::string&) {});
    const SkillBook skills(source);
    for (const SkillBook::Skill& skill : skills.Skills()) {
        const auto script = scripts.find("fx_" + skill.record["fx"].String());
        if (script == scripts.end()) continue;
        // An effect of 1 second needs 0.35 + 1 - 0.2 = 1.15 seconds: a turn of 1.2 passes, one of
        // 1.1 is reported.
        const float needed = WindUp + Length(script->second, book) - Unseen;
        const float turn = skill.record["time"][1].Float();
        if (turn >= needed) continue;
        findings.Fail("skills/skills.json", skill.record.Line(),
                      fmt::format("the effect of skill {} is still seen after its turn, which wants {:.2f} seconds",
                                  skill.id, needed));
    }
}
