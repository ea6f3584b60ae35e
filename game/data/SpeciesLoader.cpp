/*
 * Builds the species records from the monster table and a text with one grunt file a line. Build
 * walks the table in order, lets Read turn each member into a record, and numbers those that were
 * accepted from 1. Read refuses a record for a blank name or a bad element or rarity; other
 * mistakes are logged, and the record stays. Elements, rarities, items and skills are looked up on
 * the way, so their tables must be loaded before.
 */
#include "game/data/SpeciesLoader.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/TableFile.h"

namespace {

using Entry = DatabaseMonsters::Entry;
using Grunts = std::vector<std::string>;

// The numbers of one record, which all have to be there. A missing one counts as 0: without the record, all species
// behind it would change places, and every saved creature would turn into its neighbour.
class Numbered {
  public:
    Numbered(const std::string& name, const Json& json) : name_(name), json_(json) {}

    int32_t Int(std::string_view key) const { return Get(key, Numbers::ParseInt(json_[key].Text())); }
    float Float(std::string_view key) const {
        return static_cast<float>(Get(key, Numbers::ParseDouble(json_[key].Text())));
    }

  private:
    template <class Number>
    Number Get(std::string_view key, std::optional<Number> number) const {
        // The message names both the species and the key, because the 0 that follows can't be told
        // from a 0 in the table.
        if (!number) Log::Error("Monster {} has no number for \"{}\"", name_, key);
        return number.value_or(0);
    }

    // Only a reference, so the name has to outlive this reader. The Json beside it is an object of
    // its own, which lets ReadPlaces pass the result of json["body"] directly.
    const std::string& name_;
    const Json json_;
};

bool ReadElement(const Json& json, Entry& species) {
    // Lowered before the lookup and stored that way, so "Fire" and "fire" are the same element.
    species.element = Text::LowerAscii(json["element"].Text());
    if (Text::IsBlank(species.element)) {
        Log::Error("No element defined for {}!", species.name);
        return false;
    }
    if (!DatabaseElements::Exists(species.element)) {
        Log::Error("Unknown element '{}' for {}!", species.element, species.name);
        return false;
    }
    return true;
}

bool ReadRarity(const Json& json, Entry& species) {
    // A text that is no number becomes 0, which the next line refuses before DatabaseRarity is
    // asked.
    species.rarityIndex = Numbers::ParseInt(json["rarity"].Text()).value_or(0);
    if (species.rarityIndex >= 1 && DatabaseRarity::Exists(species.rarityIndex)) return true;
    Log::Error("Unknown rarity '{}' for {}!", json["rarity"].Text(), species.name);
    return false;
}

void ReadFoods(const Json& foods, Entry& species) {
    for (const Json& food : foods) {
        if (const DatabaseItems::Entry* item = DatabaseItems::GetEntry(food.Text())) {
            species.favoriteFoods.push_back(item);
        } else {
            // Only this food is left out; the species and its other foods stay.
            Log::Error("Unknown food item {} for {}", food.Text(), species.name);
        }
    }
}

void ReadPlaces(const Json& json, Entry& species) {
    const Numbered body(species.name, json["body"]);
    // The values are taken by position, so their order here has to follow the members of bodyInfo;
    // the same goes for shadowInfo below.
    species.bodyInfo = {body.Int("back_x"),  body.Int("back_y"),       body.Int("front_x"),
                        body.Int("front_y"), body.Float("back_scale"), body.Float("front_scale")};
    const Numbered shadow(species.name, json["shadow"]);
    species.shadowInfo = {shadow.Int("back_x"),          shadow.Int("back_y"),         shadow.Int("front_x"),
                          shadow.Int("front_y"),         shadow.Float("back_scale_x"), shadow.Float("back_scale_y"),
                          shadow.Float("front_scale_x"), shadow.Float("front_scale_y")};
}

void ReadSkilltree(const Json& json, Entry& species) {
    // Without skills the tree stays null, and GetTeacher in Species.cpp then turns to the base
    // monster.
    if (!json.IsObject() || json.Empty()) return;
    auto tree = std::make_shared<Entry::Skilltree>();
    // Compares skills by address. Null never gets into the tree, so the answer for a null skill is
    // false, and the message that reads skill->id always has a skill.
    const auto isLearned = [&tree](const DatabaseSkills::Entry* skill) {
        return std::any_of(tree->begin(), tree->end(), [skill](const auto& row) { return row.second == skill; });
    };
    for (const auto& [levelText, value] : json.Members()) {
        const auto level = Numbers::ParseInt(levelText);
        const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(Numbers::IntOr(value.Text()));
        // The level is checked first, since the later branches read *level. When a skill or a
        // level comes twice, the earlier row stays and the later one is dropped.
        if (!level) {
            Log::Error("Monster {} has a skill at a level that is no number: {}", species.name, levelText);
        } else if (isLearned(skill)) {
            Log::Error("Monster {} already learned skill ID {}", species.name, skill->id);
        } else if (tree->Has(*level)) {
            Log::Error("Monster {} already has a skill for level {}", species.name, *level);
        } else if (skill == nullptr) {
            Log::Error("For monster {}, the skill ID doesn't exist!", species.name);
        } else {
            tree->Add(*level, skill);
        }
    }
    species.skilltree = std::move(tree);
}

// None for a record that can't be a species at all.
std::unique_ptr<Entry> Read(std::string_view key, const Json& json) {
    auto species = std::make_unique<Entry>();
    // Set before anything else is read, because the messages of all the readers below name the
    // species.
    species->name = Text::LowerAscii(key);
    if (Text::IsBlank(species->name)) {
        Log::Error("Empty monster name!");
        return nullptr;
    }
    // In capitals, as HasBeenCalled compares them without changing them.
    for (const Json& name : json["foreign_names"]) species->foreignNames.push_back(Text::Upper(name.Text()));
    // Stops at the first failure: with a bad element, the rarity isn't looked at, and only one
    // error is logged.
    if (!ReadElement(json, *species) || !ReadRarity(json, *species)) return nullptr;
    const Numbered numbers(species->name, json);
    species->baseHP = numbers.Int("hp");
    species->baseSTA = numbers.Int("sta");
    species->baseATK = numbers.Int("atk");
    species->baseDEF = numbers.Int("def");
    species->baseSPD = numbers.Int("spd");
    ReadFoods(json["foods"], *species);
    ReadPlaces(json, *species);
    species->evolution.level = numbers.Int("evolves_at");
    species->evolution.targetID = numbers.Int("evolves_to");
    ReadSkilltree(json["skill_tree"], *species);
    const int32_t tier = Numbers::ParseInt(json["tier"].Text()).value_or(0);
    // Anything outside 1 to 4 becomes 0, which leaves the tier to the evolution line: a 3 stays 3,
    // a 5 turns into 0.
    species->overridingTierNumber = tier >= 1 && tier <= 4 ? tier : 0;
    return species;
}

}  // namespace

SpeciesLoader::Records SpeciesLoader::Build(const TextAsset& monsters, const TextAsset& grunts) {
    // Without the grunts asset the list is empty, and no species is given a grunt file here.
    const Grunts gruntsArray = grunts ? Text::Split(Text::WithoutMark(grunts.Text()), '\n') : Grunts();
    Records records;
    for (const auto& [key, json] : TableFile::ParseObject("monsters", monsters).Members()) {
        std::unique_ptr<Entry> species = Read(key, json);
        // A refused record uses up neither a number nor a line of the grunts, so the next species
        // gets both.
        if (species == nullptr) continue;
        if (records.size() < gruntsArray.size())
            species->gruntFile = Text::LowerAscii(Text::Trim(gruntsArray[records.size()]));
        records.push_back(std::move(species));
        // Counted after the record was added, so the first species is 1 and number n stands at
        // index n - 1. Species.cpp ties texts, dragons and unique species to fixed numbers; a new
        // species therefore belongs at the end of the table, where it moves no other.
        records.back()->uniqueID = static_cast<int32_t>(records.size());
    }
    return records;
}
