/*
 * Adds the tour steps that set up creatures and check what the game holds. "hurt", "knows" and
 * "stock" write straight into the present game. "holds" turns a part of it into a list of words
 * and compares that with the list in the tour's line. "audit begin" notes creatures, items and
 * friendship points, and a later "audit check" counts them again and looks for something that was
 * lost, doubled or made from nothing. A step that isn't satisfied throws TourFailure.
 */
#include <algorithm>
#include <map>
#include <set>

#include "engine/app/Tour.h"
#include "engine/core/Text.h"
#include "game/core/Switches.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"
#include "game/showcase/steps/GameSteps.h"

namespace {

using Words = std::vector<std::string>;

// Tours count from 1.
template <class T>
auto& Numbered(std::vector<T>& list, double number) {
    // Compared as a double before the cast, so 0 or a negative number fails here instead of
    // wrapping round to a huge index. A fraction is cut off afterwards: 2.7 in a list of three
    // gives the second entry.
    if (number < 1 || number > static_cast<double>(list.size()))
        throw TourFailure(fmt::format("there is no {}", number));
    return *list[static_cast<size_t>(number) - 1];
}

void Hurt(const TourLine& line) {
    Numbered(GameSteps::PresentGame().party.units, line.Number(0)).hp = line.Integer(1);
}

void SetSkills(const TourLine& line) {
    std::vector<int32_t>& skills = Numbered(GameSteps::PresentGame().party.units, line.Number(0)).skills;
    // The given skills replace the old ones, in the order of the line.
    skills.clear();
    for (size_t i = 1; i < line.Count(); ++i) skills.push_back(line.Integer(i));
}

void Store(const TourLine& line) {
    // Called only because it throws when no game is being played.
    GameSteps::PresentGame();
    SampleGame::FillStorage(line.Integer(0));
}

// ---- What is held

Words NamesOf(const std::vector<UnitPtr>& units) {
    Words names;
    // An empty slot becomes "-", so that the names after it keep their positions in the list.
    for (const UnitPtr& unit : units)
        names.push_back(unit ? fmt::format("{} {}", unit->GetNickname(), unit->level) : "-");
    return names;
}

Words BodiesOnMap() {
    Words bodies;
    // The order is fixed: id 0 first, then the pet. An entity that isn't on the map is left out,
    // without a "-" in its place.
    for (const int32_t id : {0, int32_t{Entity::Pet}}) {
        const Entity* entity = ManagerMap::instance ? ManagerMap::instance->GetEntityByID(id) : nullptr;
        if (entity != nullptr) bodies.push_back(entity->bodyName);
    }
    return bodies;
}

Words FindHeld(const TourLine& line) {
    SaveData& save = GameSteps::PresentGame();
    const std::string& what = line.Text(0);
    Words held;
    if (what == "party") return NamesOf(save.party.units);
    if (what == "bodies") return BodiesOnMap();
    if (what == "box") {
        held = NamesOf(Numbered(save.storage.boxes, line.Number(1)).units);
        // Only as many slots as the expected list names are compared, so a line needn't spell out
        // a whole box. With "A 5, B 7" the first two slots count and later ones are ignored. The
        // minimum keeps a longer list from adding empty words.
        held.resize(std::min(held.size(), Text::Split(line.Text(2), ',').size()));
    } else if (what == "skills") {
        for (const int32_t id : Numbered(save.party.units, line.Number(1)).skills) held.push_back(std::to_string(id));
    } else if (what == "cores") {
        for (const auto* core : Numbered(save.party.units, line.Number(1)).cores) held.push_back(core ? core->id : "-");
    } else {
        throw TourFailure(fmt::format("usage: {}", line.usage));
    }
    return held;
}

void ExpectHeld(const TourLine& line) {
    const std::string held = Text::Join(FindHeld(line), ", ");
    // The expected list is the last word of the line, whichever kind was asked for. It must match
    // to the letter, with ", " between the entries and in the same order.
    if (held != line.Text(line.Count() - 1)) throw TourFailure(fmt::format("it holds \"{}\"", held));
}

// ---- Audits

struct Possessions {
    // Holds the units themselves and not their names, so two creatures of the same species and
    // level stay two.
    std::set<UnitPtr> units;
    std::map<std::string, int32_t, std::less<>> items;  // worn cores too
    int32_t friendship = 0;
};

Possessions CountPossessions() {
    const SaveData& save = GameSteps::PresentGame();
    // Starts from the bag and adds the worn cores below, so that putting a core on or taking it
    // off changes no count.
    Possessions all{.items = save.inventory.content, .friendship = save.GetFriendshipPoints()};
    const auto add = [&all](const UnitPtr& unit) {
        if (unit == nullptr) return;
        if (!all.units.insert(unit).second) throw TourFailure(unit->name + " is in two places");
        for (const DatabaseItems::Entry* core : unit->cores) {
            if (core != nullptr) ++all.items[core->id];
        }
    };
    std::ranges::for_each(save.party.units, add);
    for (const StorageSystem::BoxPtr& box : save.storage.boxes) std::ranges::for_each(box->units, add);
    return all;
}

// Each release pays friendship, which tells it from a loss.
void CompareCreatures(const Possessions& before, const Possessions& now) {
    constexpr int32_t FriendshipOfCosmic = 100;
    // This needs both ranges in the same order, which the sets provide. Creatures may be missing
    // from the later set, but none may be new.
    if (!std::ranges::includes(before.units, now.units)) throw TourFailure("a creature has appeared");
    int32_t due = 0;
    for (const UnitPtr& unit : before.units) {
        // One cosmic creature and two others released make 102 points due. The gain must be
        // exactly that, so points earned or spent in another way during the audit fail it too.
        if (!now.units.contains(unit)) due += unit->IsCosmic() ? FriendshipOfCosmic : 1;
    }
    if (now.friendship - before.friendship != due) throw TourFailure("a creature is gone without having been released");
    const std::vector<UnitPtr>& party = GameSteps::PresentGame().party.units;
    if (party.empty() || party.size() > Party::MostUnits || std::ranges::count(party, nullptr) > 0) {
        throw TourFailure("the party is empty, too large or has a gap");
    }
}

// Takes copies because the lookup with [] adds a 0 for each item that isn't held.
void CompareItems(Possessions before, Possessions now) {
    for (const auto& [id, item] : DatabaseItems::data) {
        const int32_t had = before.items[id], has = now.items[id];
        const bool isUsedUp = item.category == "consumable" || item.category == "food";
        // No item may grow in number, and only consumables and food may shrink: 5 to 3 passes for
        // food and fails for a core.
        if (has > had || (has < had && !isUsedUp)) throw TourFailure(fmt::format("{} {} have become {}", had, id, has));
    }
}

void Audit(const TourLine& line) {
    // Lives on between the steps. A check doesn't replace it, so several checks in a row measure
    // from the same beginning. Without a beginning it is empty, and a creature held now counts as
    // one that has appeared.
    static Possessions before;
    if (line.Text(0) == "begin") {
        GameSteps::PresentGame().SetSwitch(Switches::CollectingFriendship, true);
        before = CountPossessions();
        return;
    }
    const Possessions now = CountPossessions();
    CompareCreatures(before, now);
    CompareItems(before, now);
    Log::Info("[Tour] {} of {} creatures were released", before.units.size() - now.units.size(), before.units.size());
}

}  // namespace

void GameSteps::AddCreatures() {
    Tour::AddStep("hurt", "hurt MEMBER HP", Hurt);
    Tour::AddStep("knows", "knows MEMBER SKILL ...", SetSkills);
    Tour::AddStep("stock", "stock COUNT", Store);
    Tour::AddStep("holds", "holds party|bodies|box NUMBER|skills MEMBER|cores MEMBER \"list\"", ExpectHeld);
    Tour::AddStep("audit", "audit begin|check", Audit);
}
