#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/places/ThingBook.h"
#include "tools/places/TileArea.h"

class ContentSource;
class GroundBook;

// A map as it is written in content/maps/<number>/map.txt: settings, a grid with two characters a tile, and large
// things by name. The page content/maps/README.md explains it. Tiles are counted from the lower left corner.
class MapSource {
  public:
    struct Tile {
        char ground = '.';
        char thing = ' ';
        char under = ' ';  // the raised ground on which tall grass stands
    };
    struct Placed {
        std::string thing;
        int x = 0;
        int y = 0;
        int line = 0;
    };
    // Tiles that are otherwise than their ground says: "free", "blocked" or "tag-6".
    struct Mark {
        std::string what;
        TileArea area;
    };
    struct Stand {
        const ThingBook::Thing* thing;
        int x = 0;
        int y = 0;
    };

    MapSource(ContentSource& source, std::string file);

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Beyond the edges the outermost tiles go on.
    Tile At(int x, int y) const;
    bool Holds(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
    std::string_view Setting(std::string_view name, std::string_view otherwise = "") const;
    const std::vector<Placed>& Things() const { return things_; }
    const std::vector<Mark>& Marks() const { return marks_; }
    const std::map<char, std::string>& Signs() const { return signs_; }  // of things, on this map alone
    bool Uses(std::string_view groundSigns) const;
    // All things: those of the grid, those along the edges of grounds, and those placed by name.
    std::vector<Stand> Standing(const GroundBook& grounds, const ThingBook& things) const;
    const std::string& File() const { return file_; }
    int LineOf(int y) const { return firstLine_ + height_ - 1 - y; }  // in the file

  private:
    void ReadRow(std::string_view row);
    void RaiseGrass();
    int UsualWidth() const;
    // What is wrong with a row; "" for nothing.
    std::string WhyCrooked(const std::vector<Tile>& row) const;
    void ReadThing(ContentSource& source, std::string_view text, int line);

    std::string file_;
    std::map<std::string, std::string, std::less<>> settings_;
    std::vector<std::vector<Tile>> rows_;  // from the top
    std::vector<Placed> things_;
    std::vector<Mark> marks_;
    std::map<char, std::string> signs_;
    int width_ = 0;
    int height_ = 0;
    int firstLine_ = 0;
};
