#include "game/save/Whereabouts.h"

#include <algorithm>
#include <vector>

#include "engine/core/Text.h"
#include "game/data/DatabaseDistribution.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/core/GameStrings.h"
#include "game/save/SaveData.h"

namespace {

using Species = Whereabouts::Species;

constexpr const char* Texts = "ui/whereabouts";
constexpr const char* PlaceNames = "other/banners";
enum Line { SeenInLine = 1, GrowsUpLine = 2 };

constexpr size_t MostPlaces = 2;
constexpr size_t NearestLeads = 6;

// The younger stages of a family come along with the older ones.
bool BringsAlong(const Species& older, const Species& species) {
    const auto younger = older.GetLowerTierEntries();
    return &older == &species || std::ranges::find(younger, &species) != younger.end();
}

// A map with something to meet, and the rare ones who come to it by now.
struct Ground {
    int32_t place;  // the line of its name
    const DatabaseDistribution::Entry* map;
    std::vector<std::string_view> visitors;

    bool IsHomeOf(const Species& species) const {
        for (const auto& [block, inhabitants] : map->blocks) {
            const auto isFamily = [&species](const Species* one) { return BringsAlong(*one, species); };
            if (std::ranges::any_of(inhabitants, isFamily)) return true;
        }
        return std::ranges::find(visitors, Text::LowerAscii(species.name)) != visitors.end();
    }
};

// Those of the first roads first.
std::vector<Ground> GroundsOf(const SaveData& save) {
    const auto isOn = [&save](int32_t id) { return save.GetSwitch(id); };
    std::vector<Ground> grounds;
    for (const auto& [mapID, map] : DatabaseDistribution::data) {
        const int32_t place = DatabaseMaps::GetMap(mapID).place;
        if (place == 0 || map.blocks.empty()) continue;  // without grass nobody comes by
        Ground& ground = grounds.emplace_back(Ground{place, &map, {}});
        for (const SpecialLocations::Visitor& visitor : SpecialLocations::VisitorsOf(mapID)) {
            if (std::ranges::all_of(visitor.switches, isOn)) ground.visitors.push_back(visitor.species);
        }
    }
    return grounds;
}

std::vector<int32_t> PlacesOf(const Species& species, const std::vector<Ground>& grounds, size_t most) {
    std::vector<int32_t> places;
    for (const Ground& ground : grounds) {
        if (places.size() == most) break;
        const bool isNew = std::ranges::find(places, ground.place) == places.end();
        if (isNew && ground.IsHomeOf(species)) places.push_back(ground.place);
    }
    // A little one that is met sooner is the shorter way to a big one.
    const auto younger = species.GetLowerTierEntries();
    if (places.empty() || younger.empty()) return places;
    const std::vector<int32_t> sooner = PlacesOf(*younger.front(), grounds, 1);
    return sooner.empty() || sooner.front() == places.front() ? places : std::vector<int32_t>{};
}

}  // namespace

std::string Whereabouts::Of(const Species& species, const SaveData& save) {
    std::string places;
    for (const int32_t place : PlacesOf(species, GroundsOf(save), MostPlaces))
        places += (places.empty() ? "" : ", ") + GameStrings::Get(PlaceNames, place);
    if (!places.empty()) return Text::Replace(GameStrings::Get(Texts, SeenInLine), "[places]", places);
    const auto younger = species.GetLowerTierEntries();
    return younger.empty()
               ? ""
               : Text::Replace(GameStrings::Get(Texts, GrowsUpLine), "[name]", younger.back()->GetLocalizedName());
}

const Species* Whereabouts::NextLead(SaveData& save, Among among) {
    using Lead = std::pair<int32_t, const Species*>;  // by place
    std::vector<Lead> wild, grownUp;
    const std::vector<Ground> grounds = GroundsOf(save);
    for (const Species* species : DatabaseMonsters::data) {
        if (save.HasEverOwnedLumoran(species)) continue;
        if (among == Among::Loners && species->GetEvolutionLine().size() > 1) continue;
        const std::vector<int32_t> places = PlacesOf(*species, grounds, 1);
        if (!places.empty())
            wild.emplace_back(places.front(), species);
        else if (!species->GetLowerTierEntries().empty())
            grownUp.emplace_back(0, species);
    }
    std::vector<Lead>& leads = wild.empty() ? grownUp : wild;
    std::ranges::stable_sort(leads, {}, &Lead::first);
    if (among == Among::Missing && leads.size() > NearestLeads) leads.resize(NearestLeads);
    auto next = std::ranges::find(leads, CurrentLead(save), &Lead::second);
    if (next != leads.end()) ++next;
    if (next == leads.end()) next = leads.begin();
    const Species* lead = leads.empty() ? nullptr : next->second;
    save.SetVariable(Variable, lead == nullptr ? 0 : lead->uniqueID);
    return lead;
}

const Species* Whereabouts::CurrentLead(const SaveData& save) {
    return DatabaseMonsters::GetEntry(save.GetVariable(Variable));
}
