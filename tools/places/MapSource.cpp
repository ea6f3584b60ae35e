/*
 * Reads the text of a map into settings, rows of tiles, things and marks, and answers questions
 * about them. The constructor goes through the lines once, evens out the rows, raises grass and
 * checks where things stand. That order matters, since At relies on rows that are all width_ long.
 * Rows are stored from the top while y counts from the bottom, so whoever touches rows_ by y has
 * to turn it round.
 */
#include "tools/places/MapSource.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "engine/core/Text.h"
#include "tools/places/GroundBook.h"
#include "tools/world/ContentSource.h"

MapSource::MapSource(ContentSource& source, std::string file) : file_(std::move(file)) {
    enum class Part { Settings, Grid, Things } part = Part::Settings;
    int number = 0;
    for (std::string& line : Text::Split(source.ReadText(file_), '\n')) {
        number++;
        if (line.starts_with("==")) {
            // The first "==" opens the grid, the second the things, and more of them change
            // nothing. Line numbers count from 1, and the first row stands right below the "==".
            part = part == Part::Settings ? Part::Grid : Part::Things;
            if (part == Part::Grid) firstLine_ = number + 1;
            continue;
        }
        // Rows are taken before "#" and blanks at the ends are cut off, as these are characters of
        // tiles here.
        if (part == Part::Grid) {
            ReadRow(line);
            continue;
        }
        const std::string text(Text::Trim(std::string_view(line).substr(0, line.find('#'))));
        if (text.empty()) continue;
        if (part == Part::Things) {
            ReadThing(source, text, number);
        } else if (const auto words = Text::Split(text, ' '); words.size() == 3 && words[0] == "sign") {
            signs_[words[1][0]] = words[2];
        } else {
            // Without a blank the whole text is the name and the value is empty. A later line of
            // the same name replaces an earlier one.
            const size_t blank = std::min(text.find(' '), text.size());
            settings_[text.substr(0, blank)] = Text::Trim(std::string_view(text).substr(blank));
        }
    }
    height_ = static_cast<int>(rows_.size());
    width_ = UsualWidth();
    for (size_t i = 0; i < rows_.size(); ++i) {
        const std::string problem = WhyCrooked(rows_[i]);
        // All that stands on the map may have moved: what else seems wrong isn't worth telling.
        if (!problem.empty()) source.FailToRead(file_, firstLine_ + static_cast<int>(i), problem);
        // Cut off or filled up with default tiles, so that At can reach each column below width_
        // even after a fault.
        rows_[i].resize(static_cast<size_t>(width_));
    }
    RaiseGrass();
    if (width_ == 0) source.Fail(file_, 0, "the map has no tiles");
    for (const Placed& thing : things_) {
        if (!Holds(thing.x, thing.y))
            source.Fail(file_, thing.line, fmt::format("the {} stands outside of the map", thing.thing));
    }
}

// That of most rows.
int MapSource::UsualWidth() const {
    std::map<int, int> counts;
    for (const auto& row : rows_) counts[static_cast<int>(row.size())]++;
    // The widths are sorted and the first of equals wins: two rows of 19 tiles and two of 20 give
    // 19.
    const auto most = std::ranges::max_element(counts, {}, [](const auto& one) { return one.second; });
    return most == counts.end() ? 0 : most->first;
}

std::string MapSource::WhyCrooked(const std::vector<Tile>& row) const {
    const auto wide = static_cast<int>(row.size());
    if (wide != width_) return fmt::format("this row has {} tiles, others have {}", wide, width_);
    const auto gap = std::ranges::find(row, ' ', &Tile::ground);
    if (gap == row.end()) return "";
    return fmt::format("tile {} of this row has no ground: a tile is two characters", gap - row.begin());
}

void MapSource::ReadRow(std::string_view row) {
    std::vector<Tile> tiles;
    // A last tile may lack its second character: five characters make three tiles, the third with
    // a blank for its thing.
    for (size_t i = 0; i < row.size(); i += 2) tiles.push_back({row[i], i + 1 < row.size() ? row[i + 1] : ' '});
    rows_.push_back(std::move(tiles));
}

// Tall grass with nothing but a terrace around it stands on that, or else one would have to climb down into it.
void MapSource::RaiseGrass() {
    constexpr std::string_view Grass = "12345678", Raised = "^%";
    std::set<std::pair<int, int>> known;
    for (int y = 0; y < height_; y++) {
        for (int x = 0; x < width_; x++) {
            if (Grass.find(At(x, y).ground) == Grass.npos || !known.emplace(x, y).second) continue;
            std::vector<std::pair<int, int>> patch{{x, y}};
            bool isRaised = true;
            // The patch grows while it is gone through, hence the index and the copied tile. The
            // loop goes on after isRaised is lost, or else the rest would later count as a patch
            // of its own and might be raised.
            for (size_t i = 0; i < patch.size(); i++) {
                const auto [fromX, fromY] = patch[i];
                for (const auto& next :
                     {std::pair{fromX + 1, fromY}, {fromX - 1, fromY}, {fromX, fromY + 1}, {fromX, fromY - 1}}) {
                    // Beyond the edge At gives the same grass tile again, so the edge doesn't
                    // speak against raising, and Holds keeps such tiles out of the patch.
                    const char ground = At(next.first, next.second).ground;
                    if (Grass.find(ground) == Grass.npos)
                        isRaised = isRaised && Raised.find(ground) != Raised.npos;
                    else if (Holds(next.first, next.second) && known.insert(next).second)
                        patch.push_back(next);
                }
            }
            for (const auto& [column, row] : patch) {
                if (isRaised)
                    rows_[static_cast<size_t>(height_ - 1 - row)][static_cast<size_t>(column)].under = Raised[0];
            }
        }
    }
}

// "well 12,9", or several: "well 12,9 3-5,1"
void MapSource::ReadThing(ContentSource& source, std::string_view text, int line) {
    const std::vector<std::string> words = Text::Split(text, ' ');
    const std::string& name = words[0];
    // Runs at least once, so that a name without tiles is refused too.
    for (size_t i = 1; i < std::max<size_t>(words.size(), 2); i++) {
        const auto area = i < words.size() ? TileArea::Read(words[i]) : std::nullopt;
        if (!area) return source.Fail(file_, line, "a thing is written like \"well 12,9\"");
        if (name == "free" || name == "blocked" || name.starts_with("tag-")) {
            marks_.push_back({name, *area});
            continue;
        }
        for (const TileArea::Tile tile : area->Tiles()) things_.push_back({name, tile.x, tile.y, line});
    }
}

bool MapSource::Uses(std::string_view groundSigns) const {
    const auto isOne = [&](Tile tile) { return groundSigns.find(tile.ground) != groundSigns.npos; };
    return std::ranges::any_of(rows_, [&](const auto& row) { return std::ranges::any_of(row, isOne); });
}

std::vector<MapSource::Stand> MapSource::Standing(const GroundBook& grounds, const ThingBook& things) const {
    std::vector<Stand> all;
    const auto add = [&](const ThingBook::Thing* thing, int x, int y) {
        if (thing) all.push_back({thing, x, y});
    };
    for (int y = 0; y < height_; y++) {
        for (int x = 0; x < width_; x++) {
            add(things.Find(At(x, y).thing), x, y);
            const auto* ground = grounds.Find(At(x, y).ground);
            if (!ground) continue;
            for (const GroundBook::Rim& rim : ground->rims) {
                // A rim only stands where the ground on its side is blocked.
                const auto* beyond = grounds.Find(At(x + rim.dx, y + rim.dy).ground);
                if (beyond && beyond->isBlocked) add(things.Find(rim.thing), x, y);
            }
        }
    }
    // Named things come last. MapTables follows this order, so where things overlap, a later one
    // can overrule an earlier one.
    for (const Placed& placed : things_) add(things.Find(placed.thing), placed.x, placed.y);
    return all;
}

MapSource::Tile MapSource::At(int x, int y) const {
    if (width_ == 0) return {};
    // With 20 rows, y 0 is row 19. y -1 would be row 20 and is brought back to 19.
    const int row = std::clamp(height_ - 1 - y, 0, height_ - 1);
    return rows_[static_cast<size_t>(row)][static_cast<size_t>(std::clamp(x, 0, width_ - 1))];
}

std::string_view MapSource::Setting(std::string_view name, std::string_view otherwise) const {
    const auto found = settings_.find(name);
    return found == settings_.end() ? otherwise : std::string_view(found->second);
}
