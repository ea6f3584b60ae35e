/*
 * Loads the creatures and their recipes from the content folder and builds a sculpture from one of
 * them on request. The constructor first collects species and recipes by name, then joins them in
 * the sequence of the order file. Model turns a creature's line into a recipe, lets the body plan
 * shape a figure, and adds traits and extra pieces to it.
 */
#include "tools/art/CreatureArt.h"

#include <algorithm>
#include <map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "tools/art/BodyPlans.h"
#include "tools/art/Figure.h"
#include "tools/art/Markings.h"
#include "tools/art/Props.h"

namespace {

std::vector<std::filesystem::path> JsonFiles(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    // With the error code, a folder that can't be opened gives an empty list instead of an
    // exception.
    std::error_code problem;
    for (const auto& entry : std::filesystem::directory_iterator(folder, problem)) {
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    }
    // Directories come in no fixed order, and where two files define the same name the later one
    // wins, so sorting keeps the outcome the same everywhere.
    std::sort(files.begin(), files.end());
    return files;
}

}  // namespace

CreatureArt::CreatureArt(const std::filesystem::path& content) {
    std::map<std::string, Creature> known;
    for (const auto& file : JsonFiles(content / "species")) {
        const Json families = Json::Parse(Files::Read(file).value_or(""), file.string());
        for (const auto& [key, family] : families.Members()) {
            const Json stages = family["stages"];
            for (size_t i = 0; i < stages.Size(); i++) {
                Creature creature{
                    Text::LowerAscii(stages[i].Text()), std::string(key),        family["element"].String(),
                    family["build"].String(),           static_cast<int>(i) + 1, static_cast<int>(stages.Size())};
                // Keyed by the name in lower case, so the order file must spell it that way too.
                // Stages count from 1.
                known[creature.name] = creature;
            }
        }
    }
    std::map<std::string, std::pair<std::filesystem::path, Json>, std::less<>> recipes;
    for (const auto& file : JsonFiles(content / "art/creatures")) {
        const std::string name = file.stem().string();
        const std::string text = Files::Read(file).value_or("");
        if (name == "outlines") {
            Props::LoadOutlines(text, file.string());
        } else if (name.starts_with("parts")) {
            Props::LoadParts(text, file.string());
        } else {
            for (const auto& [family, line] : Json::Parse(text, file.string()).Members()) {
                recipes[std::string(family)] = {file, line};
            }
        }
    }
    for (const std::string& name : Text::Split(Files::Read(content / "species/order.txt").value_or(""), '\n')) {
        const auto found = known.find(std::string(Text::Trim(name)));
        // The order file decides what exists here: species it doesn't list are left out, and lines
        // that match none, such as blank ones, are passed over. A creature without a recipe is
        // still kept.
        if (found == known.end()) continue;
        Creature& creature = found->second;
        if (const auto recipe = recipes.find(creature.family); recipe != recipes.end()) {
            creature.recipeFile = recipe->second.first;
            creature.line = recipe->second.second;
        }
        creatures_.push_back(creature);
    }
}

const CreatureArt::Creature* CreatureArt::Find(std::string_view name) const {
    // The pointer leads into creatures_ and holds only as long as that vector isn't changed.
    for (const Creature& creature : creatures_) {
        if (creature.name == name) return &creature;
    }
    return nullptr;
}

Sculpture CreatureArt::Model(const Creature& creature, bool fromBehind) {
    Recipe recipe(creature.line, creature.name, creature.element, creature.stage, creature.stages);
    Figure figure(recipe, fromBehind);
    const BodyPlan* plan = FindBodyPlan(recipe.body);
    // A missing plan is logged and the sculpture handed back without parts from traits or pieces.
    if (!plan) {
        Log::Error("[Art] {}: there is no body plan \"{}\"", creature.name, recipe.body);
        return std::move(figure.sculpture);
    }
    // From behind the plan's turn counts in full; from the front it is scaled by growth. The
    // recipe's own measure is added to either.
    figure.sculpture.turn = fromBehind ? plan->turnBehind + recipe.Measure("backturn", 0)
                                       : plan->turnGrown * recipe.Growth() + recipe.Measure("frontturn", 0);
    plan->build(figure);
    for (const auto& trait : recipe.traits) {
        // Plain traits are not for Props, which would otherwise be asked to place them.
        if (std::ranges::find(PlainTraits, trait.name) != std::end(PlainTraits)) continue;
        if (!Props::Put(figure, trait))
            Log::Error("[Art] {}: unknown trait \"{}:{}\"", creature.name, trait.name, trait.kind);
    }
    for (const auto& [key, lines] : creature.line["pieces"].Members()) {
        const size_t at = key.find('@');  // "top@2+": pieces for some stages only
        if (at != std::string_view::npos && !Recipe::CountsAt(key.substr(at + 1), creature.stage)) continue;
        std::vector<std::string> texts;
        for (const Json& line : lines) texts.push_back(line.String());
        // Without an '@', `at` is npos and substr gives the whole key.
        Props::BuildAt(figure, key.substr(0, at), texts, 1);
    }
    // A member of a local is not moved on return by itself; without std::move the sculpture would
    // be copied.
    return std::move(figure.sculpture);
}
