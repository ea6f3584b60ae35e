#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "tools/art/MapScale.h"
#include "tools/places/GroundBook.h"
#include "tools/places/MapSource.h"
#include "tools/places/Paper.h"
#include "tools/places/Shoreline.h"
#include "tools/places/SvgPicture.h"
#include "tools/places/ThingBook.h"

// Paints a map: the ground with all that lies on it, then everything that stands, from the back to the front. What is
// so high that people pass behind it goes on a layer of its own.
class MapPainter {
  public:
    // `details` gives the text of a small picture by its name.
    using DetailText = std::function<std::string(const std::string& name)>;

    MapPainter(const MapSource& map, const GroundBook& grounds, const ThingBook& things, float density,
               DetailText details);

    // What moves is left to others.
    struct Movers {
        std::set<std::string> things;
        bool crowns = false;  // of trees that nothing stands in front of but such trees
    };
    void Paint(const Movers& movers);
    void Paint() { Paint(Movers()); }
    // The crowns that were left out, by the place where they sit on their trunks; y runs up here.
    struct Crown {
        Vec2 at;
        size_t picture = 0;
        float sways = 0;  // degrees
    };
    const std::vector<Crown>& Crowns() const { return crowns_; }
    const std::vector<ThingBook::Picture>& CrownPictures() const { return crownPictures_; }
    // Afterwards: where things of a kind stand, and places that lie on a ground as a detail asks for; y runs up here.
    std::vector<Vec2> FeetOf(std::string_view thing) const;
    // Whether something stands before this place that belongs to a thing with its foot there.
    bool IsHidden(Vec2 place, Vec2 foot) const;
    std::vector<Vec2> PlacesOn(std::string_view ground, const GroundBook::Detail& detail, int seed) const;
    // The ground that one sees in the middle of a tile.
    const GroundBook::Ground& ShownOn(int x, int y) const;
    Vec2 Size() const { return {static_cast<float>(map_.Width()) * MapScale::Tile, static_cast<float>(PaperHeight())}; }
    const Paper& Bottom() const { return bottom_; }
    const Paper& Top() const { return top_; }
    // The map's lowest strip before anything grew or stood on it, as Paper::Pixels() gives it.
    const std::vector<uint32_t>& GroundBelow() const { return groundBelow_; }

  private:
    struct Standing {
        const ThingBook::Thing* thing;
        Vec2 foot;  // on the paper
        size_t look;
        int shade = 0;           // a step of `shades`
        bool isSwaying = false;  // its crown is left out
    };
    struct Lying {
        const GroundBook::Ground* ground;
        Shoreline outline;
    };

    void PaintGrounds();
    void KeepGroundBelow();
    void PaintBase(const GroundBook::Ground& ground);
    void PaintBands(const Lying& lying);
    void TraceTiles(const GroundBook::Ground& ground);
    void PaintPattern(const GroundBook::Ground& ground);
    void Scatter(const GroundBook::Ground& ground, const GroundBook::Detail& detail, int seed);
    // Calls `put` with each place, y down, and a number of chance.
    void FindPlaces(const GroundBook::Ground& ground, const GroundBook::Detail& detail, int seed,
                    const std::function<void(Vec2 place, int column, int row)>& put) const;
    bool IsOn(const GroundBook::Ground& ground, Vec2 place, const GroundBook::Detail& detail) const;
    void FindThings();
    int ShadeOfWood(int x, int y) const;
    void FindSwaying();
    void PaintShadows();
    Vec2 CornerOf(const Standing& standing) const;
    void PaintThing(const Standing& standing);
    void KeepCrown(const Standing& standing, ThingBook::Picture crown);
    const SvgPicture& Detail(const std::string& name);
    int PaperHeight() const { return map_.Height() * MapScale::Tile; }

    const MapSource& map_;
    const GroundBook& grounds_;
    const ThingBook& things_;
    DetailText details_;
    Paper bottom_;
    Paper top_;
    std::vector<uint32_t> groundBelow_;
    const GroundBook::Ground* base_ = nullptr;
    std::vector<Lying> lying_;
    std::vector<Standing> standing_;
    std::vector<Crown> crowns_;
    std::vector<ThingBook::Picture> crownPictures_;
    std::map<std::tuple<const ThingBook::Thing*, size_t, int>, size_t> crownPlaces_;  // by thing, look and shade
    std::map<std::string, SvgPicture> pictures_;
};
