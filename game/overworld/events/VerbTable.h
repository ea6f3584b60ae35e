#pragma once

#include <set>
#include <string_view>
#include <vector>

#include "game/map/script/ScriptHost.h"

class Entity;
class ManagerMap;

// All that the little language of events can say. Each family of verbs stands in a file of its own and adds itself.
class VerbTable {
  public:
    using After = ScriptHost::After;
    // One line that is being run, and what it can reach.
    struct Call {
        ManagerMap& map;
        ScriptRun& run;
        const VerbLine& line;
        Entity* event;  // whose script it is; none once it is gone

        // The event itself for -1, everybody else by his number.
        Entity* SelfOr(size_t field) const;
        // -1 is the pet here.
        Entity* ById(size_t field) const;
        float Number(size_t field, float otherwise = 0) const { return line.Float(field).value_or(otherwise); }
        float Seconds(size_t field, float otherwise = 0) const { return Number(field, otherwise); }
    };

    struct Verb {
        std::string_view name;
        After (*run)(const Call& call);
    };
    // A verb that always goes on with the next line.
    template <auto Run>
    static After Simply(const Call& call) {
        Run(call);
        return After::NextLine;
    }

    static After Run(ManagerMap& map, ScriptRun& run, const VerbLine& line);
    static const Verb* Find(std::string_view name);
    static std::set<std::string_view> Names();
};
