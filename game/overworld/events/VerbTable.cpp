/*
 * Finds the verb of a script line by its name and runs it. The table is made at the first lookup
 * from the lists of all families and doesn't change afterwards. Run checks the grammar before the
 * verb gets the line; what can't be run is logged, and the script goes on with its next line.
 */
#include "game/overworld/events/VerbTable.h"

#include <unordered_map>

#include "game/map/script/VerbGrammar.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"

namespace {

using VerbsByName = std::unordered_map<std::string_view, VerbTable::Verb>;

const VerbsByName& GetTable() {
    static const VerbsByName table = [] {
        VerbsByName made;
        for (const auto list : {EventVerbs::Flow, EventVerbs::Talk, EventVerbs::Camera, EventVerbs::Sounds,
                                EventVerbs::Bodies, EventVerbs::World, EventVerbs::Items, EventVerbs::Parties,
                                EventVerbs::Checks, EventVerbs::Screens, EventVerbs::Powers}) {
            // The keys are views, so the text of the names must outlive the table. Of two verbs
            // with one name emplace keeps the first.
            for (const VerbTable::Verb& verb : list()) made.emplace(verb.name, verb);
        }
        return made;
    }();
    return table;
}

}  // namespace

Entity* VerbTable::Call::SelfOr(size_t field) const {
    const auto id = line.Int(field);
    // A field that holds no number gives nobody, not the event itself.
    return id ? map.events.Find(*id, run) : nullptr;
}

Entity* VerbTable::Call::ById(size_t field) const {
    const auto id = line.Int(field);
    return id ? map.GetEntityByID(*id) : nullptr;
}

const VerbTable::Verb* VerbTable::Find(std::string_view name) {
    const auto found = GetTable().find(name);
    return found == GetTable().end() ? nullptr : &found->second;
}

std::set<std::string_view> VerbTable::Names() {
    std::set<std::string_view> names;
    for (const auto& [name, verb] : GetTable()) names.insert(name);
    return names;
}

VerbTable::After VerbTable::Run(ManagerMap& map, ScriptRun& run, const VerbLine& line) {
    const Verb* verb = Find(line.Verb());
    const std::string problem = VerbGrammar::Check(line);
    // A faulty line still reaches a known verb if the grammar leaves the judgement to it.
    if (verb == nullptr || (!problem.empty() && !VerbGrammar::IsLeftToVerb(line))) {
        Log::Error("[Entity] \"{}\" {} (map {}, event {})", line.AsWritten(), problem, SaveData::current->mapID,
                   run.entityID);
        return After::NextLine;
    }
    return verb->run({map, run, line, map.GetEntityByID(run.entityID)});
}
