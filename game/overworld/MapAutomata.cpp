/*
 * Sends the hero through a list of maps on a timer. Activate sets list, timer, index and flag
 * together; Update counts the frame times and hands the next map to JumpTo, which passes a free
 * tile on to the travel function. The flag is static, so it is shared by all instances, while list
 * and timer belong to each.
 */
#include "game/overworld/MapAutomata.h"

#include "engine/core/Time.h"
#include "game/overworld/MapLoader.h"

namespace {

constexpr float SecondsOnAMap = 2;
constexpr int32_t ArrivalTile = 8;
// A map that stands here several times is loaded as often in each round.
const std::vector<int32_t> automataMapsMainland{
    20,  17,  18,  21,  22,  65,  74,  95, 95,  109, 151, 152, 196, 207, 219, 46,  24,  17, 18, 20,  20, 465,
    465, 464, 461, 455, 380, 379, 371, 20, 357, 356, 347, 331, 329, 325, 294, 291, 275, 20, 20, 257, 5};
const std::vector<int32_t> automataMapsAbyssal{477, 479, 479, 479, 480, 481, 484, 487, 492, 495, 496, 496, 497,
                                               498, 501, 505, 505, 505, 508, 512, 513, 514, 516, 520, 520, 520,
                                               523, 523, 525, 527, 528, 529, 529, 479, 496, 479, 500};

}  // namespace

void MapAutomata::ActivateAutomataAll() {
    std::vector<int32_t> automataMaps = automataMapsMainland;
    automataMaps.insert(automataMaps.end(), automataMapsAbyssal.begin(), automataMapsAbyssal.end());
    Activate(std::move(automataMaps));
}

void MapAutomata::ActivateAutomataMainland() {
    Activate(automataMapsMainland);
}

void MapAutomata::ActivateAutomataAbyssal() {
    Activate(automataMapsAbyssal);
}

void MapAutomata::DeactivateAutomata() {
    Activate({});
}

// An empty list switches the automaton off. Otherwise the first jump comes two seconds later.
void MapAutomata::Activate(std::vector<int32_t> maps) {
    automataMapsTarget_ = std::move(maps);
    automataTimer_ = 0;
    automataIndex_ = 0;
    automataActive = !automataMapsTarget_.empty();
}

void MapAutomata::Update() {
    if (!automataActive) return;
    automataTimer_ += Time::Delta();
    if (automataMapsTarget_.empty() || automataTimer_ < SecondsOnAMap) return;
    Log::Warning("WARNING::: AUTOMATA IS ACTIVE!!!");
    automataTimer_ = 0;
    // At most one round, so a list without any existing map can't loop forever. The index moves on
    // before the jump, so a map that fails isn't the first one tried next time; with three maps it
    // runs 0, 1, 2, 0.
    for (size_t tried = 0; tried < automataMapsTarget_.size(); ++tried) {
        const int32_t mapID = automataMapsTarget_[automataIndex_];
        automataIndex_ = (automataIndex_ + 1) % automataMapsTarget_.size();
        if (JumpTo({mapID, ArrivalTile, ArrivalTile})) return;
    }
}

bool MapAutomata::JumpTo(Maps::Place place) {
    const std::optional<Maps::Place> free = MapLoader::FindFreePlace(place);
    if (free) travel_(*free);
    return free.has_value();
}
