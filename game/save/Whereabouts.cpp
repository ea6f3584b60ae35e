/*
 * Tells where a species can be met and picks the next missing one to hint at. Both start from
 * GroundsOf, which turns the distribution table and the present save into a list of places with
 * their residents, in the table's order. HomesOf searches that list, and FirstHomesOf drops
 * species whose younger form is the better target. NextLead stores its choice in a story variable,
 * where CurrentLead finds it again, so repeated calls walk through the candidates.
 */
#include "game/save/Whereabouts.h"

#include <algorithm>
#include <vector>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/core/ListedText.h"
#include "game/data/DatabaseMaps.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDistribution.h"

namespace {

using Species = Whereabouts::Species;

constexpr const char* Texts = "ui/whereabouts";
constexpr const char* PlaceNames = "other/banners";
enum Line { SeenInLine = 1, GrowsUpLine = 2, AnywhereLine = 3 };

constexpr size_t MostPlaces = 2;
constexpr size_t NearestLeads = 6;

// A map with something to meet, and who comes there by now.
struct Ground {
    // Several maps can share one name, and HomesOf uses this to list it once.
    int32_t place;     // the line of its name
    int32_t distance;  // how many grounds come before it on the way
    DatabaseMonsters::List residents;

    // Compares addresses, so the species must be the database's own entry and not a copy.
    bool IsHomeOf(const Species& species) const { return std::ranges::find(residents, &species) != residents.end(); }
};

// One's own rules may have moved everybody, and let those out who have grown up.
DatabaseMonsters::List ResidentsOf(const SaveData& save, int32_t mapID, const DatabaseDistribution::Entry& map) {
    DatabaseMonsters::List residents;
    for (const auto& [block, ordinary] : map.blocks) {
        for (const Species* species : *DatabaseDistribution::GetInhabitants(mapID, block, save)) {
            residents.push_back(species);
            // Someone may get in twice this way, which does no harm, as the list is only searched.
            const auto relatives =
                save.custom.AllowHighTierEncounters() ? species->GetEvolutionLine() : species->GetLowerTierEntries();
            residents.insert(residents.end(), relatives.begin(), relatives.end());
        }
    }
    const auto isOn = [&save](int32_t id) { return save.GetSwitch(id); };
    for (const SpecialLocations::Visitor& visitor : SpecialLocations::VisitorsOf(mapID)) {
        const Species* species = DatabaseMonsters::GetEntry(visitor.species);
        // A visitor without switches is always there; otherwise every one of them must be on.
        if (species != nullptr && std::ranges::all_of(visitor.switches, isOn)) residents.push_back(species);
    }
    return residents;
}

// Those of the first roads first.
std::vector<Ground> GroundsOf(const SaveData& save) {
    std::vector<Ground> grounds;
    for (const auto& [mapID, map] : DatabaseDistribution::data) {
        const int32_t place = DatabaseMaps::GetMap(mapID).place;
        if (place == 0 || map.blocks.empty()) continue;  // without grass nobody comes by
        // The size before adding is the number of grounds kept so far, so the first gets 0 and
        // skipped maps don't count.
        grounds.push_back({place, static_cast<int32_t>(grounds.size()), ResidentsOf(save, mapID, map)});
    }
    return grounds;
}

std::vector<const Ground*> HomesOf(const Species& species, const std::vector<Ground>& grounds, size_t most) {
    std::vector<const Ground*> homes;
    for (const Ground& ground : grounds) {
        if (homes.size() == most) break;
        const bool isNew = std::ranges::find(homes, ground.place, &Ground::place) == homes.end();
        if (isNew && ground.IsHomeOf(species)) homes.push_back(&ground);
    }
    return homes;
}

// None for whom a little one that is met sooner is the shorter way.
std::vector<const Ground*> FirstHomesOf(const Species& species, const std::vector<Ground>& grounds, size_t most) {
    std::vector<const Ground*> homes = HomesOf(species, grounds, most);
    const auto younger = species.GetLowerTierEntries();
    if (homes.empty() || younger.empty()) return homes;
    // If the younger one is first met at place 4 and this species at place 9, the result is empty
    // and the younger one is the hint. If both begin at the same place, the homes stay.
    const std::vector<const Ground*> sooner = HomesOf(*younger.front(), grounds, 1);
    return sooner.empty() || sooner.front()->place == homes.front()->place ? homes : std::vector<const Ground*>{};
}

bool HasOwnedYounger(const Species& species, const SaveData& save) {
    return std::ranges::any_of(species.GetLowerTierEntries(),
                               [&save](const Species* younger) { return save.HasEverOwnedLumoran(younger); });
}

bool AreAllAnywhere(const SaveData& save) {
    return save.custom.ShouldRandomizeMonsterEncountersCompletely();
}

}  // namespace

// Tries the answers in order: anywhere, then places, then the one it grows up from. An empty text
// remains when there is neither a place nor a younger form.
std::string Whereabouts::Of(const Species& species, const SaveData& save) {
    if (AreAllAnywhere(save)) return GameStrings::Get(Texts, AnywhereLine);
    std::vector<std::string> places;
    const std::vector<Ground> grounds = GroundsOf(save);
    // Whoever has had one already may want to lure another.
    const auto homes = save.HasEverOwnedLumoran(&species) ? HomesOf(species, grounds, MostPlaces)
                                                          : FirstHomesOf(species, grounds, MostPlaces);
    for (const Ground* home : homes) places.push_back(GameStrings::Get(PlaceNames, home->place));
    if (!places.empty())
        return Text::Replace(GameStrings::Get(Texts, SeenInLine), "[places]", ListedText::Join(places));
    const auto younger = species.GetLowerTierEntries();
    return younger.empty()
               ? ""
               : Text::Replace(GameStrings::Get(Texts, GrowsUpLine), "[name]", younger.back()->GetLocalizedName());
}

const Species* Whereabouts::NextLead(SaveData& save, Among among) {
    using Lead = std::pair<int32_t, const Species*>;  // by how near they live
    std::vector<Lead> wild, grownUp;
    const std::vector<Ground> grounds = GroundsOf(save);
    for (const Species* species : DatabaseMonsters::data) {
        if (save.HasEverOwnedLumoran(species)) continue;
        if (among == Among::Loners && species->GetEvolutionLine().size() > 1) continue;
        const std::vector<const Ground*> homes = FirstHomesOf(*species, grounds, 1);
        // With fully random encounters everybody counts as wild, and those without a home get
        // distance 0.
        if (!homes.empty() || AreAllAnywhere(save))
            wild.emplace_back(homes.empty() ? 0 : homes.front()->distance, species);
        else if (HasOwnedYounger(*species, save))
            grownUp.emplace_back(0, species);
    }
    // Those who have to be raised come up only when nobody is left to be met in the wild.
    std::vector<Lead>& leads = wild.empty() ? grownUp : wild;
    // Stable, so equals keep the database's order and the round stays the same from call to call.
    std::ranges::stable_sort(leads, {}, &Lead::first);
    if (among == Among::Missing && leads.size() > NearestLeads) leads.resize(NearestLeads);
    // Goes on after the current lead and starts over at the end: with A, B, C and C as current, A
    // is next. A lead that has been owned meanwhile is no longer in the list, so the round starts
    // at the first.
    auto next = std::ranges::find(leads, CurrentLead(save), &Lead::second);
    if (next != leads.end()) ++next;
    if (next == leads.end()) next = leads.begin();
    const Species* lead = leads.empty() ? nullptr : next->second;
    // 0 is stored when nobody is left, which replaces the former lead.
    save.SetVariable(Variable, lead == nullptr ? 0 : lead->uniqueID);
    return lead;
}

const Species* Whereabouts::CurrentLead(const SaveData& save) {
    return DatabaseMonsters::GetEntry(save.GetVariable(Variable));
}
