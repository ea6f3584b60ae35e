/*
 * Turns an effect's name into a component on an object, or into a list of files to load early.
 * Names are first compared with a small table of classes written in code, then looked up among the
 * scripts, which all share ScriptedFX. The component's script runs later, from QuickFX::Started,
 * so callers still have time to set its fields.
 */
#include "game/effects/EffectRegistry.h"

#include "engine/core/Text.h"
#include "game/data/EffectScripts.h"
#include "game/effects/fx_map_rock.h"
#include "game/effects/fx_summon.h"
#include "game/effects/ScriptedFX.h"
#include "game/foundation/assets/Cache.h"

namespace {

struct OwnClass {
    std::string_view name;
    QuickFX& (*addTo)(Object& object);
};

// One instance of this template for each class gives the table plain function pointers of the same
// type, so T must derive from QuickFX.
template <class T>
QuickFX& Add(Object& object) {
    return object.Add<T>();
}

constexpr OwnClass OwnClasses[] = {
    {"fx_map_rock", Add<fx_map_rock>},
    {"fx_summon", Add<fx_summon>},
};

}  // namespace

QuickFX* EffectRegistry::AddTo(Object& object, std::string_view name) {
    for (const OwnClass& known : OwnClasses) {
        if (known.name == name) return &known.addTo(object);
    }
    // Called ahead of each lookup, so that none depends on the start-up step having run.
    EffectScripts::Initialize();
    const EffectScript* script = EffectScripts::Find(name);
    if (script == nullptr) return nullptr;
    ScriptedFX& effect = object.Add<ScriptedFX>();
    // Must be set before the effect starts, as ScriptedFX::Execute uses it without a test.
    effect.script = script;
    return &effect;
}

void EffectRegistry::Prefetch(std::string_view name, ReadAhead& into) {
    const auto fetchFrames = [&into](std::string_view folder) {
        const std::string path = "gfx/" + Text::LowerAscii(folder);
        // The path has to match the one QuickFX::Spawn builds: "Rock" gives "gfx/rock" in both.
        // Folders already in the cache are not read again.
        if (!Cache::gfxFrames.contains(path)) into.FetchFrames(path);
    };
    if (name == "fx_summon") return fetchFrames(fx_summon::Folder());
    EffectScripts::Initialize();
    const EffectScript* script = EffectScripts::Find(name);
    if (script == nullptr) return;
    for (const EffectScript::Layer& layer : script->layers) fetchFrames(layer.name);
    for (const EffectScript::Cue& cue : script->sounds) {
        into.FetchSound((cue.isCommon ? "sfx-common/" : "sfx-skills/") + cue.sound);
    }
}

std::vector<std::string> EffectRegistry::Names() {
    EffectScripts::Initialize();
    std::vector<std::string> names;
    for (const OwnClass& known : OwnClasses) names.emplace_back(known.name);
    for (const auto& [name, script] : EffectScripts::All()) names.push_back(name);
    std::ranges::sort(names);
    return names;
}
