#pragma once

#include <compare>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Json.h"

class MapTables;
class VerbLine;

// Follows everybody whom the scenes of a map place and lead somewhere, and whoever walks about by himself. Nothing in
// the game holds them up: who is sent through a wall walks through it.
class SceneSteps {
  public:
    struct Mistake {
        Json part;  // of the events
        std::string text;
    };

    // The events of a map as the game gets them; `people`: the bodies of those who can't stand in anything.
    SceneSteps(const Json& events, const MapTables& tables, const std::set<std::string>& people);
    std::vector<Mistake> Find();

  private:
    using Tile = std::pair<int, int>;
    struct Body {
        Tile at;
        bool isKnown = true;  // where he stands
        bool isSeen = true;
        bool isFlipped = false;  // a creature's jointed body, which looks left by itself
        auto operator<=>(const Body&) const = default;
    };
    // Whoever the scene has moved, by his number; and all that can have come about, since scenes part and come
    // together.
    using Cast = std::map<int, Body>;
    using Casts = std::set<Cast>;

    void FollowWalker(const Json& event);
    void FollowPage(const Json& event, const Json& page);
    void CheckEnd(const Json& event, const Cast& cast);
    std::vector<Tile> HeroesPlaces(const Json& event, const Json& page) const;
    Casts Play(const Json& commands, Casts casts);
    Casts PlayOne(const Json& command, Casts casts);
    Casts Flip(const VerbLine& line, Casts casts) const;
    Casts JoinHero(const Json& call, const VerbLine& line, Casts casts);
    Body AtFirst(int who) const;
    void Move(const Json& command, int who, Body& body);
    void Step(const Json& command, int who, Body& body, Tile by, bool isJump);
    void CheckLook(const Json& command, int who, const Body& body, std::string_view direction);
    void CheckSight(const Json& command, int who, const Body& body, const Cast& cast);
    bool CanBeOn(int who, const Tile& tile) const;
    bool IsAbove(int who) const;
    void CheckPlace(const Json& command, int who, const Body& body);
    void CheckTile(const Json& command, int who, const Body& body);
    void Tell(const Json& part, std::string text);

    const Json& events_;
    const MapTables& tables_;
    const std::set<Tile> wakingPlaces_;
    std::set<int> people_;
    std::set<Tile> doors_;
    std::map<Tile, int> fixed_;  // things that are always there and in the way
    std::set<std::pair<int, std::string>> told_;
    std::vector<Mistake> mistakes_;
    int self_ = 0;
    bool startsByItself_ = false;
};
