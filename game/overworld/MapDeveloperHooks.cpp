/*
 * Gives the hooks a default instance, so `current` starts out non-null.
 */
#include "game/overworld/MapDeveloperHooks.h"

namespace {

MapDeveloperHooks none;

}  // namespace

MapDeveloperHooks* MapDeveloperHooks::current = &none;
