#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/Maps.h"
#include "tools/places/MapScript.h"
#include "tools/places/MapSource.h"
#include "tools/places/MapTables.h"
#include "tools/places/Scenery.h"

class ContentSource;
struct Language;

// A map with its events as the game gets them, and what its checks tell each other.
struct CheckedMap {
    // `file`: its map.txt. What is wrong in the map's own sources goes to `findings`; `content` is for looking things
    // up.
    CheckedMap(ContentSource& findings, ContentSource& content, int number, const std::string& file,
               const std::vector<Language>& languages);

    // `part`: of the events.
    void Fail(const Json& part, std::string text) const;

    ContentSource& findings;
    const int number;
    const std::string eventsFile;
    const MapSource source;
    const Scenery scenery;
    const MapTables tables;
    const MapScript script;
    const Json events;

    std::set<std::string> verbs;  // "battle,boss-umbrin"
    std::vector<Maps::Place> entries;
    std::vector<Maps::Place> exits;
    std::set<int> fetched;  // whom scripts move, or start from elsewhere
    bool leavesByItself = false;
};

// By their numbers.
using CheckedMaps = std::map<int, CheckedMap>;
