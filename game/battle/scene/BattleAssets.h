#pragma once

#include <string_view>

#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/InitializationProfile.h"
#include "game/foundation/assets/ReadAhead.h"

// Knows which assets a battle is about to need, so that workers can read them before a frame has to wait.
namespace BattleAssets {

void FetchOpening(const InitializationProfile& profile, ReadAhead& into);
void FetchFor(const BattleEvents& events, ReadAhead& into);
// Its body, its cry and its entrance.
void FetchCreature(const DatabaseMonsters::Entry* species, bool isCosmic, BattleSide side, ReadAhead& into);

// The species whose body and cry a creature has on that side: the story can disguise one.
const DatabaseMonsters::Entry* LooksOf(const DatabaseMonsters::Entry* species, BattleSide side);
// The visual effect of a lasting one; empty for those in the background.
std::string_view EffectOf(EffectType type);
// Empty when the battle has no music of its own.
std::string_view TrackOf(const InitializationProfile& profile);

}  // namespace BattleAssets
