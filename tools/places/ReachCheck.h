#pragma once

#include "game/core/Maps.h"
#include "tools/places/CheckedMap.h"
#include "tools/places/ScriptLine.h"

class ContentSource;

// Wherever somebody appears on a map, he gets about: the tile is free, there is a way out, and everybody who has
// something to give or to say can be reached. Furniture answers wherever one asks it.
class ReachCheck {
  public:
    ReachCheck(ContentSource& findings, CheckedMaps& maps) : findings_(findings), maps_(maps) {}

    // Somebody appears at a place. `why`: "a door leads there".
    void Enter(const Maps::Place& place, const char* why, ScriptLine::Place from);
    // The same for whoever may have fought before.
    void Arrive(const Maps::Place& place, const char* why, ScriptLine::Place from);
    // Where new games, warpstones and checkpoints lead.
    void EnterByTables(ContentSource& content);
    // When all places are known.
    void Check();

  private:
    ContentSource& findings_;
    CheckedMaps& maps_;
};
