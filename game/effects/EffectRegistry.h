#pragma once

#include <functional>
#include <string_view>

#include "game/effects/QuickFX.h"
#include "game/foundation/assets/ReadAhead.h"

// All effects by their exact names, which are keys of the game's data: those written as text, and the few that need
// code of their own.
namespace EffectRegistry {

// Adds the effect of that name to an object; none when there is no such effect.
QuickFX* AddTo(Object& object, std::string_view name);

// Has workers decode the frames and sounds of an effect that is about to be played.
void Prefetch(std::string_view name, ReadAhead& into);

// Every name, in alphabetical order.
std::vector<std::string> Names();

}  // namespace EffectRegistry
