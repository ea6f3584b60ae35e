/*
 * Draws maps, things and backdrops from their sources into one PNG each, and prints what is wrong
 * with the sources. The three functions work alike: a `JobOutput` gathers findings while content
 * is read, and `Tell` prints them and stops the drawing if there are any. `DrawMap` also lists
 * tiles that look different from what they are, lays the painter's two layers over each other, and
 * can add a grid with events or cut out a part. All return false if a needed name is missing or
 * something was found, and otherwise whether the picture could be written.
 */
#include "tools/places/PlacesSheet.h"

#include <cmath>
#include <cstdio>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/art/Contact.h"
#include "tools/art/MapScale.h"
#include "tools/places/Company.h"
#include "tools/places/HiddenTiles.h"
#include "tools/places/MapPainter.h"
#include "tools/places/MapScript.h"
#include "tools/places/MapTables.h"
#include "tools/world/ContentSource.h"

namespace {

// Rows count from the bottom of the map, but the paper's y grows downwards. In a map 10 tiles
// high, row 0 therefore begins 9 tiles below the top.
void NumberTiles(Paper& paper, const MapSource& map) {
    cairo_t* pen = paper.Pen();
    cairo_set_line_width(pen, 1);
    cairo_set_font_size(pen, 20);
    for (int y = 0; y < map.Height(); y++) {
        for (int x = 0; x < map.Width(); x++) {
            const double left = x * MapScale::Tile, top = (map.Height() - 1 - y) * MapScale::Tile;
            paper.SetColor({1, 1, 1}, 0.35f);
            cairo_rectangle(pen, left, top, MapScale::Tile, MapScale::Tile);
            cairo_stroke(pen);
            // Only tiles with even x and y are labelled, one in four, which leaves "24,16" room to
            // run on into the next tile.
            if (x % 2 || y % 2) continue;
            paper.SetColor({}, 0.8f);
            // Cairo puts the baseline of a text at this point, so the label stands in the lower
            // left corner.
            cairo_move_to(pen, left + 3, top + MapScale::Tile - 4);
            cairo_show_text(pen, (std::to_string(x) + "," + std::to_string(y)).c_str());
        }
    }
}

// Who and what acts, by its number; and a dot on every tile that is in the way.
void MarkTiles(Paper& paper, const MapSource& map, const MapTables& tables, const Json& events) {
    cairo_t* pen = paper.Pen();
    // The middle of a tile on the paper, with y turned round: in a map 10 high, row 0 has its
    // middle 9.5 tiles below the top.
    const auto middle = [&](int x, int y) {
        return Vec2{(x + 0.5f) * MapScale::Tile, (map.Height() - y - 0.5f) * MapScale::Tile};
    };
    paper.SetColor({0.7f, 0, 0}, 0.6f);
    for (int i = 0; i < map.Width() * map.Height(); i++) {
        const int x = i % map.Width(), y = i / map.Width();
        if (tables.IsFree(x, y)) continue;
        paper.Ellipse(middle(x, y), {5, 5});
        cairo_fill(pen);
    }
    cairo_set_font_size(pen, 28);
    for (const auto& [number, event] : events.Members()) {
        const Vec2 place = middle(event["X"].Int(), event["Y"].Int());
        paper.SetColor({0.2f, 0.1f, 0.5f}, 0.85f);
        paper.Ellipse(place, {24, 24});
        cairo_fill(pen);
        paper.SetColor({1, 1, 1});
        // Moves the start left by 9 units per digit, so that the number stands about in the middle
        // of its disc: "12" begins 18 units left of it.
        cairo_move_to(pen, place.x - 9.0f * static_cast<float>(number.size()), place.y + 10);
        cairo_show_text(pen, std::string(number).c_str());
        // Showing a text leaves a current point behind it. Clearing the path lets the next disc
        // begin without a line from there.
        cairo_new_path(pen);
    }
}

// "10,4,20,12": the part of a map from that tile on, so many tiles wide and high.
bool WriteCut(const Paper& all, const MapSource& map, std::string_view area, const std::filesystem::path& file) {
    // What the words leave out keeps these values: "10,4" begins at tile 10,4 and is as wide and
    // high as the whole map. Words after the fourth are ignored.
    int numbers[4] = {0, 0, map.Width(), map.Height()};
    const auto words = Text::Split(area, ',');
    for (size_t i = 0; i < std::min<size_t>(words.size(), 4); i++) numbers[i] = Numbers::IntOr(words[i]);
    const auto& [x, y, wide, high] = numbers;
    Paper part(wide * MapScale::Tile, high * MapScale::Tile, all.Density());
    // The cut is made by shifting the whole picture. "10,4,20,12" in a map 30 high moves it 10
    // tiles left and 30 - 4 - 12 = 14 tiles up, so row 15, the highest one wanted, comes to the
    // top.
    part.Lay(all.Pixels(), all.PixelWidth(), all.PixelHeight(),
             Vec2{static_cast<float>(-x), static_cast<float>(y + high - map.Height())} * MapScale::Tile);
    return part.WritePng(file);
}

// True if there was nothing to tell. Findings stay in the output, so a second call would print
// them again; `DrawMap` can call it twice because it goes on only if the first found none.
bool Tell(const JobOutput& output) {
    for (const auto& finding : output.Findings()) {
        std::printf("%s:%d: %s\n", finding.file.c_str(), finding.line, finding.text.c_str());
    }
    return output.Findings().empty();
}

}  // namespace

bool PlacesSheet::DrawMap(const std::filesystem::path& file, const std::vector<std::string>& words,
                          const std::filesystem::path& content) {
    if (words.empty()) {
        std::puts("which map?");
        return false;
    }
    JobOutput output;
    ContentSource source(content, output);
    const MapSource map(source, "maps/" + words[0] + "/map.txt");
    const bool isNumbered = words.size() > 1 && words[1] == "grid";
    // "grid" draws at 0.6; any other second word is read as the density itself, and without one it
    // is 1.
    const float density = isNumbered ? 0.6f : words.size() > 1 ? std::stof(words[1]) : 1.0f;
    ThingBook::LoadParts(source);
    const Scenery scenery(source, map, density);
    // Stops before the costly painting if map or scenery already have findings. The second call
    // below catches what comes up later.
    if (!Tell(output)) return false;
    MapPainter painter(map, scenery.Grounds(), scenery.Things(), density, scenery.Details(source));
    // Has to come before the searches for hidden and overlaid tiles and before the layers are
    // laid, since they all take what is painted here.
    painter.Paint();
    const MapTables tables(map, scenery.Grounds(), scenery.Things());
    // This list and the next two are only hints: they are printed, but don't count as findings, so
    // the picture is still written.
    for (const auto& [x, y] : HiddenTiles::Find(map, scenery, painter.Top()))
        std::printf("nobody sees the hero at %d,%d\n", x, y);
    for (const auto& [x, y] : HiddenTiles::FindBare(map, scenery, density))
        std::printf("nothing is to be seen at %d,%d, but nobody can go there\n", x, y);
    for (const auto& [x, y] : HiddenTiles::FindOverlaid(map, scenery, painter))
        std::printf("%d,%d shows another ground than it has\n", x, y);
    Paper all(map.Width() * MapScale::Tile, map.Height() * MapScale::Tile, density);
    // The bottom goes first, so that the top layer covers it.
    all.Lay(painter.Bottom());
    all.Lay(painter.Top());
    if (isNumbered) {
        NumberTiles(all, map);
        const std::vector<Language> languages = ReadLanguages(source);
        ContentSource unheard = source.Unheard();
        const MapScript script(unheard, "maps/" + words[0] + "/events.txt", languages);
        MarkTiles(all, map, tables, Json::Parse(script.Events(), "events"));
    }
    if (!Tell(output)) return false;
    return words.size() > 2 ? WriteCut(all, map, words[2], file) : all.WritePng(file);
}

bool PlacesSheet::DrawThings(const std::filesystem::path& file, const std::vector<std::string>& names,
                             const std::filesystem::path& content) {
    JobOutput output;
    ContentSource source(content, output);
    ThingBook::LoadParts(source);
    const Scenery scenery(source, 1.5f);
    const ThingBook& things = scenery.Things();
    if (!Tell(output)) return false;
    std::vector<const ThingBook::Picture*> pictures;
    for (const auto& thing : things.All()) {
        // No names at all means every thing. Each look of a thing gets a cell of its own.
        if (!names.empty() && std::ranges::find(names, thing.name) == names.end()) continue;
        // These point to pictures that `things` hands out, so the scenery has to live until the
        // sheet is filled.
        for (size_t i = 0; i < thing.looks; i++) pictures.push_back(&things.Look(thing, i));
    }
    // Makes the sheet wider than high: 24 pictures give the root of 36, so 6 columns, and 1500 / 6
    // = 250 for each. The lower bound keeps the division from meeting zero when no picture
    // matches.
    const int columns = std::clamp(static_cast<int>(std::ceil(std::sqrt(pictures.size() * 1.5))), 1, 10);
    Contact sheet(1500 / columns, columns, static_cast<int>(pictures.size()));
    for (size_t i = 0; i < pictures.size(); i++) {
        sheet.PutFitted(static_cast<int>(i), pictures[i]->pixels, pictures[i]->width, pictures[i]->height);
    }
    return sheet.Write(file);
}

bool PlacesSheet::DrawBackdrop(const std::filesystem::path& file, const std::vector<std::string>& names,
                               const std::filesystem::path& content) {
    if (names.empty()) {
        std::puts("which backdrop?");
        return false;
    }
    JobOutput output;
    ContentSource source(content, output);
    const std::string from = "backgrounds/" + names[0] + ".json";
    const Json layers = source.ReadJson(from);
    Company company(content);
    BackdropPainter painter = company.Painter(source);
    Paper screen(1920, 1080, 1.0f);
    for (const auto& [layer, parts] : layers.Members()) {
        // Members that are no lists are not layers and are passed over. Each layer covers those
        // laid before it.
        if (parts.GetKind() == Json::Kind::Array) painter.Paint(parts, "content/" + from).Lay(screen);
    }
    // Told only now, because painting can add findings too; with any of them no file is written.
    return Tell(output) && screen.WritePng(file);
}
