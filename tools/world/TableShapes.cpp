/*
 * Holds the JSON tables against a list of shapes and complains about unknown keys, values of the
 * wrong kind, names that the NameBook objects to, and records that stand twice. For each shape the
 * checker splits the member list, walks from the root of the table down the shape's place, and
 * checks every record that it arrives at. All shapes share one checker, whose file and members are
 * replaced with each of them. The species files have no rows in the list; they come last and are
 * all held against the same members.
 */
#include "tools/world/TableShapes.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/NameBook.h"

namespace {

// "*" in a place stands for every record there. A member is written "key=kind"; where keys are names themselves, "*"
// and their kind stand before it, as in "*item=number". A list holds values of the kind. Kinds are "number", "flag"
// (true or false), "text", "parts" (whose shape follows), and all that NameBook knows, with "_" for a blank. "gate"
// stands for the switches while which something holds.
struct Shape {
    // Rows of one file stand next to each other, since Check() reads a table again whenever this
    // differs from the row before.
    std::string_view file;
    // The steps from the root of the table to the records, with slashes between them. Empty means
    // that the root itself is the record.
    std::string_view place;
    std::string_view members;
};

// What is "parts" in one row is looked into only if another row leads there: "products" of a
// crafter has a row for its items and one for what stands below each item. Without such a row,
// only doubles are found inside. A tamer's party is either one list or an object of several lists,
// so its members are described at two depths.
constexpr Shape Shapes[] = {
    {"data/checkpoints.json", "*/*", "coords=number override_map_target=number gate"},
    {"data/crafters.json", "*", "products=parts"},
    {"data/crafters.json", "*/products", "*item=parts"},
    {"data/crafters.json", "*/products/*", "*item=number"},
    {"data/difficulty.json", "", "events=parts regions=parts"},
    {"data/difficulty.json", "events/*", "weight=number gate"},
    {"data/difficulty.json", "regions/*", "entries=parts maps=number"},
    {"data/difficulty.json", "regions/*/entries/*", "weight=number gate"},
    {"data/distribution.json", "*", "*text=species"},
    {"data/elements.json", "*", "matchups=parts"},
    {"data/elements.json", "*/matchups", "*element=number"},
    {"data/journal.json", "*", "gate"},
    {"data/languages.json", "*", "strings=text code=text letters=text"},
    {"data/maps.json", "*",
     "place=number dark_rows=number allowed_pet=flag allow_checkpoint=flag autobgm=track background=backdrop "
     "parallax=parallax weather=weather liquid=liquid head_icons=parts autosave=parts smart_autobgms=parts "
     "repositions=parts auto_fades=parts"},
    {"data/maps.json", "*/head_icons/*", "entity=number icon=head_icon offset_x=number offset_y=number gate"},
    {"data/maps.json", "*/autosave", "possible=flag disablecases=parts gate"},
    {"data/maps.json", "*/autosave/disablecases/*", "gate"},
    {"data/maps.json", "*/smart_autobgms/*", "file=track gate"},
    {"data/maps.json", "*/repositions/*", "entity=number target=parts gate"},
    {"data/maps.json", "*/auto_fades/*", "color=number gate"},
    {"data/postprocessing.json", "*",
     "saturation=number contrast=number brightness=number temperature=number tint_red=number tint_green=number "
     "tint_blue=number maps=number"},
    {"data/quests.json", "*",
     "file=text body=body direction=direction cyclic=flag reputation=number objectives=parts rewards=parts"},
    {"data/quests.json", "*/objectives/*", "line=number gate"},
    {"data/quests.json", "*/rewards", "*item=number"},
    {"data/rarity.json", "*", "name=text"},
    {"data/resolution.json", "*", "name=text ratio=number elements=parts special_values=parts viewports=parts"},
    {"data/shops.json", "*", "type=text body=body buyer=flag products=parts only-once=item"},
    {"data/shops.json", "*/products", "*item=number"},
    {"data/trades.json", "*",
     "player=text npc=text body-npc=body direction-npc=direction cyclic-npc=flag auto-trader-switch=flag"},
    {"data/warpstones.json", "*",
     "nameLineNumber=number map=number x=number y=number graphic=text switches=number viewport=number "
     "viewport_tablet=number"},
    {"items/items.json", "*", "items=parts copied=flag found=flag equippable=flag worn=flag"},
    {"items/items.json", "*/items/*",
     "code=number values=number grades=parts copied=flag found=flag equippable=flag worn=flag"},
    {"items/items.json", "*/items/*/grades", "*text=number"},
    {"people/people.json", "*", "speaks=flag colors=text shape=text traits=text circles=parts"},
    {"skills/skills.json", "*",
     "element=element power=number cost=number accuracy=number critical=number speed=number fx=effect time=number "
     "far=flag learnt=flag user=parts target=parts"},
    {"skills/skills.json", "*/user", "*text=number"},
    {"skills/skills.json", "*/target", "*text=number"},
    {"tamers/tamers.json", "*",
     "switch=number weight=number party=parts bgm=track scene=text folder=text comment=text wild=flag instant=flag "
     "allowed_capture=flag allowed_defeat=flag allowed_escape=flag allowed_items=flag allowed_party=flag "
     "hide_enemy_levels=flag auto_heal_on_exit_if_initially_alive=flag use_map_difficulty=flag "
     "special_bosses=number do_not_repopulate_skills_for_units=species hp_percentage_modifier=number "
     "sta_percentage_modifier=number multiplier_experience=number multiplier_coins=number checkpoint_override=parts"},
    {"tamers/tamers.json", "*/party", "early=parts regular=parts late=parts"},
    {"tamers/tamers.json", "*/party/*", "name=species difficulty=number skills=skill cores=item"},
    {"tamers/tamers.json", "*/party/*/*", "name=species difficulty=number skills=skill cores=item"},
    {"tamers/tamers.json", "*/checkpoint_override",
     "map_id=number coords=number turn_switches_on=number turn_switches_off=number"},
};

// Those of all families.
constexpr std::string_view FamilyMembers =
    "stages=text element=element knows=element plan=plan build=build rarity=rarity concept=text evolves=number "
    "signature=parts foods=item";
// Is listed among the species files but doesn't hold families, so the loop over them passes it by.
constexpr std::string_view Rules = "species/rules.json";

// Keeps references to the NameBook and to the complain function, so both must outlive it. Check()
// has to set file_ and members_ before anything is visited, as the other methods read them.
class Checker {
  public:
    Checker(NameBook& names, const TableShapes::Complain& complain) : names_(names), complain_(complain) {}

    // Only the kind has its underscores replaced, the key keeps them: "icon=head_icon" becomes the
    // key "icon" with the kind "head icon", while "dark_rows=number" keeps the key "dark_rows".
    void Check(const Json& table, const Shape& shape) {
        file_ = shape.file;
        members_.clear();
        for (const std::string& member : Text::Split(shape.members, ' ')) {
            const size_t sign = member.find('=');
            // "gate" has no sign to be cut at, so it is caught first. It becomes two ordinary
            // keys, and an unknown key in such a record is still noticed.
            if (member == "gate")
                members_.insert(members_.end(), {{"on_switches", "number"}, {"off_switches", "number"}});
            else
                members_.push_back({member.substr(0, sign), Text::Replace(member.substr(sign + 1), "_", " ")});
        }
        Visit(table, shape.place);
    }

  private:
    struct Member {
        std::string key;
        std::string kind;
    };

    void Visit(const Json& value, std::string_view place) {
        if (place.empty()) return CheckRecord(value);
        const std::string_view step = place.substr(0, place.find('/'));
        // Drops the step and the slash behind it. The last step has no slash, so for "*" the sum
        // would be 2 where only 1 character is left; std::min keeps the cut within the text.
        // `step` still points at the same characters and stays valid.
        place.remove_prefix(std::min(step.size() + 1, place.size()));
        if (step != "*") return Visit(value[step], place);
        for (const Json& one : value) Visit(one, place);
    }

    // Looks only at keys that are there; one that a record lacks is not reported.
    void CheckRecord(const Json& record) {
        for (const auto& [key, value] : record.Members()) {
            // The first member decides for the whole record: if it starts with "*", every key is a
            // name and no other member is consulted. There must be a first one, so no shape may
            // have an empty member list.
            const Member& first = members_.front();
            if (first.key[0] == '*') {
                // With "*item=number" and the entry "pear": 3, "pear" is checked as an item and 3
                // as a number.
                CheckName(value, key, first.key.substr(1));
                CheckValue(value, key, first.kind);
                continue;
            }
            const auto member = std::ranges::find(members_, key, &Member::key);
            if (member != members_.end()) {
                CheckValue(value, key, member->kind);
                continue;
            }
            std::vector<std::string_view> known;
            for (const Member& one : members_) known.push_back(one.key);
            complain_(file_, value.Line(),
                      fmt::format("there is no key \"{}\" here{}", key, Spelling::Hint(key, known)));
        }
    }

    // A list passes if each of its values does, so any key may hold one value or several, and an
    // empty list raises no complaint. Each wrong value in a list gets a complaint of its own, with
    // its own line.
    void CheckValue(const Json& value, std::string_view key, std::string_view kind) {
        // Has to come before the other tests: parts are objects or lists of them, and would be
        // refused below as not being one value.
        if (kind == "parts") return;
        if (value.IsArray()) {
            for (const Json& one : value) CheckValue(one, key, kind);
            return;
        }
        const Json::Kind is = value.GetKind();
        const auto want = [&](std::string_view what) {
            complain_(file_, value.Line(), fmt::format("\"{}\" wants {}, not {}", key, what, value.Write()));
        };
        // Both branches are void, which lets the complaint and the return share one expression.
        if (kind == "number") return is == Json::Kind::Number ? void() : want("a number");
        if (kind == "flag") return is == Json::Kind::Bool ? void() : want("true or false");
        // What remains are texts and names. Numbers and flags get past this line too, and are
        // looked up by what Text() gives for them.
        if (is == Json::Kind::Object) return want("one value");
        CheckName(value, value.Text(), kind);
    }

    // `where` only supplies the line for the complaint; the name may be a key or a value. A kind
    // that the NameBook doesn't know is let through, so a new kind in Shapes must be spelled as
    // the NameBook has it, or its names go unchecked.
    void CheckName(const Json& where, std::string_view name, std::string_view kind) {
        if (!NameBook::KnowsKind(kind)) return;
        std::string problem = names_.Check(kind, name);
        if (!problem.empty()) complain_(file_, where.Line(), std::move(problem));
    }

    NameBook& names_;
    const TableShapes::Complain& complain_;
    // A string of its own, because Complain takes a std::string while the shapes hold views.
    std::string file_;
    std::vector<Member> members_;
};

// Of two records with one name the game would read only one.
void FindDoubles(const Json& value, const std::string& file, const TableShapes::Complain& complain) {
    if (value.IsObject()) {
        // Starts afresh for each object, so the same key in two different records is no double. A
        // name that stands three times is reported twice, at its second and third place.
        std::set<std::string_view> names;
        for (const auto& [name, one] : value.Members())
            if (!names.insert(name).second) complain(file, one.Line(), fmt::format("\"{}\" stands here twice", name));
    }
    for (const Json& one : value) FindDoubles(one, file, complain);
}

}  // namespace

void TableShapes::Check(ContentSource& source, NameBook& names, const Complain& complain) {
    Checker checker(names, complain);
    // Empty at first, which makes the first row load its table.
    std::string_view file;
    Json table;
    for (const Shape& shape : Shapes) {
        if (shape.file != file) {
            // The assignment within the call remembers the file for the next row. The seven rows
            // for data/maps.json therefore read it once, and its doubles are reported once.
            table = source.ReadJson(file = shape.file);
            FindDoubles(table, std::string(file), complain);
        }
        checker.Check(table, shape);
    }
    for (const std::string& family : source.List("species", ".json")) {
        if (family == Rules) continue;
        const Json families = source.ReadJson(family);
        FindDoubles(families, family, complain);
        // This shape is only a set of views. `family` outlives the call, and Check() copies the
        // name.
        checker.Check(families, {family, "*", FamilyMembers});
        // FamilyMembers calls "signature" mere parts, so the skills in it need this second walk.
        checker.Check(families, {family, "*/signature", "*text=skill"});
    }
}
