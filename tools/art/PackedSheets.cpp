/*
 * Draws contact sheets from the pictures in the packs. Each public function names a pack, a
 * folder, a cell size and a test for the series it wants, and Draw does the rest: it groups the
 * file names into series, picks a frame of each, reads them in parallel and lays them out in
 * order. The result is true only if the sheet was written and no chosen picture was empty.
 */
#include "tools/art/PackedSheets.h"

#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <functional>
#include <map>

#include "engine/core/Archive.h"
#include "engine/core/QuickPicture.h"
#include "tools/art/Contact.h"
#include "tools/builder/ContentBuilder.h"
#include "tools/builder/Pack.h"
#include "tools/builder/Parallel.h"

namespace {

// A picture that can't be read has no pixels, which Draw counts as empty.
struct Picture {
    std::vector<uint32_t> pixels;
    int width = 0;
    int height = 0;
};

// Gives pixels with the alpha in the top byte and the colors already multiplied by it, as the
// mixing in ReadWhole needs them.
Picture ReadPng(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return {};
    image.format = PNG_FORMAT_RGBA;
    Picture picture{std::vector<uint32_t>(static_cast<size_t>(image.width) * image.height),
                    static_cast<int>(image.width), static_cast<int>(image.height)};
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return {};
    for (uint32_t& pixel : picture.pixels) {
        const uint32_t alpha = pixel >> 24;
        uint32_t color = alpha << 24;
        // A color of 200 under an alpha of 128 becomes 200 * 128 / 255 = 100.
        for (int shift = 0; shift < 24; shift += 8) color |= ((pixel >> shift & 255) * alpha / 255) << shift;
        pixel = color;
    }
    return picture;
}

Picture ReadPicture(std::string_view bytes) {
    // The bytes decide the format and not the name, so either format may stand under either
    // ending.
    if (!QuickPicture::Is(bytes)) return ReadPng(bytes);
    const auto layout = QuickPicture::ReadLayout(bytes);
    auto pixels = QuickPicture::Unpack(bytes);
    if (!layout || !pixels) return {};
    return {std::move(*pixels), layout->width, layout->height};
}

// A map's ground comes with what lies over its people.
Picture ReadWhole(const Archive& archive, const std::string& name) {
    constexpr std::string_view Ground = "/bottom.png";
    Picture picture = ReadPicture(archive.Read(name).view);
    if (!name.ends_with(Ground)) return picture;
    const Picture top = ReadPicture(archive.Read(name.substr(0, name.size() - Ground.size()) + "/top.png").view);
    // A top that can't be read has no pixels and leaves the ground as it is.
    for (size_t i = 0; i < std::min(top.pixels.size(), picture.pixels.size()); i++) {
        const uint32_t rest = 255 - (top.pixels[i] >> 24);
        uint32_t mixed = top.pixels[i];
        // The ground shows through as far as the top is clear: with a top alpha of 128, a ground
        // value of 200 adds 200 * 127 / 255 = 99. The top's colors don't exceed its alpha, so the
        // sum stays within 255 and doesn't spill into the next channel.
        for (int shift = 0; shift < 32; shift += 8) mixed += (picture.pixels[i] >> shift & 255) * rest / 255 << shift;
        picture.pixels[i] = mixed;
    }
    return picture;
}

// "gfx/_glow/12" -> "gfx/_glow" and 12; the number is 0 for a name without one, and for icons, which are no frames.
std::pair<std::string, int> SplitFrame(const std::string& name) {
    const std::string path = name.substr(0, name.rfind('.'));
    if (path.starts_with("icons-")) return {path, 0};
    const size_t slash = path.rfind('/');
    // Without a slash npos + 1 is 0, and the number is read from the start. A frame called 0
    // counts as unnumbered and forms a series of its own.
    const int number = std::atoi(path.c_str() + slash + 1);
    return number > 0 ? std::pair{path.substr(0, slash), number} : std::pair{path, 0};
}

// One picture from each series of frames: the middle one. `isWanted` is asked with the series' name.
bool Draw(const std::filesystem::path& file, int pack, const std::string& folder, const std::vector<std::string>& names,
          int cell, const std::function<bool(const std::string& series)>& isWanted, bool showsAll = false) {
    const auto packs = ContentBuilder::Folders::Find().packs;
    const auto archive = Archive::Open(packs / (Pack::NameOf(pack) + ".zip"));
    if (!archive) return false;
    std::map<std::string, std::map<int, std::string>> series;
    for (const std::string& name : archive->List(folder)) {
        if (!name.ends_with(".png") && !name.ends_with(".bytes")) continue;
        // With showsAll every full name is its own series, so no frame is left out.
        const auto [group, number] = showsAll ? std::pair(name, 0) : SplitFrame(name);
        const auto isNamed = [&group = group](const std::string& part) {
            return group.find(part) != std::string::npos;
        };
        // Two files with the same series and number, such as 12.png and 12.bytes, fill one place;
        // the one listed later is kept.
        if (isWanted(group) && (names.empty() || std::ranges::any_of(names, isNamed))) series[group][number] = name;
    }
    if (series.empty()) {
        std::puts("the packs hold no such pictures");
        return false;
    }
    std::vector<std::string> chosen;
    for (const auto& [group, frames] : series) {
        // The inner map is sorted by number, so the order in the archive doesn't matter. Of five
        // frames the third is taken, and of four also the third.
        chosen.push_back(std::next(frames.begin(), static_cast<ptrdiff_t>(frames.size() / 2))->second);
    }
    // Has its full size before the threads start: each writes only its own element, and no lock is
    // needed.
    std::vector<Picture> pictures(chosen.size());
    Parallel::ForEach(chosen.size(), [&](size_t i) { pictures[i] = ReadWhole(*archive, chosen[i]); });
    // Makes the sheet wider than high: 40 pictures give the root of 64, so 8 columns and 5 rows.
    const int columns = std::clamp(static_cast<int>(std::ceil(std::sqrt(chosen.size() * 1.6))), 1, 24);
    // 8 columns give cells of 187, while 2 columns would give 750 and are held to 700.
    if (cell == 0) cell = std::clamp(1500 / columns, 110, 700);  // few pictures are shown large
    Contact sheet(cell, columns, static_cast<int>(chosen.size()));
    int empty = 0;
    for (size_t i = 0; i < pictures.size(); i++) {
        const Picture& picture = pictures[i];
        // True for a picture without pixels as well. Its cell stays blank, and the others keep
        // their places.
        const bool isEmpty = std::ranges::all_of(picture.pixels, [](uint32_t pixel) { return pixel == 0; });
        if (isEmpty) {
            std::printf("%s is empty\n", chosen[i].c_str());
            empty++;
        } else {
            sheet.PutFitted(static_cast<int>(i), picture.pixels, picture.width, picture.height);
        }
    }
    // Writing comes first, so the sheet is there to look at even when empty pictures make the
    // result false.
    return sheet.Write(file) && empty == 0;
}

}  // namespace

bool PackedSheets::DrawPeople(const std::filesystem::path& file, const std::vector<std::string>& names) {
    // The test sees the series without its frame number, so one direction and one pose of each
    // body remain.
    return Draw(file, 6, "bodies/", names, 110,
                [](const std::string& series) { return series.ends_with("/down/idle"); });
}

bool PackedSheets::DrawIcons(const std::filesystem::path& file, const std::vector<std::string>& names) {
    return Draw(file, 4, "icons-", names, 110, [](const std::string&) { return true; });
}

bool PackedSheets::DrawInterface(const std::filesystem::path& file, const std::vector<std::string>& names) {
    return Draw(file, 0, "ui/", names, 110, [](const std::string&) { return true; });
}

bool PackedSheets::DrawEffects(const std::filesystem::path& file, const std::vector<std::string>& names) {
    return Draw(file, 6, "gfx/", names, 150, [](const std::string&) { return true; });
}

bool PackedSheets::DrawMaps(const std::filesystem::path& file, const std::vector<std::string>& names) {
    // Only the ground is listed, since ReadWhole lays the top over it.
    return Draw(file, 1, "maps/", names, 480, [](const std::string& series) { return series.ends_with("/bottom"); });
}

bool PackedSheets::DrawFolder(const std::filesystem::path& file, const std::vector<std::string>& names) {
    if (names.empty()) {
        std::puts("which folder?");
        return false;
    }
    const Pack::Place place = Pack::Find(names[0]);
    const bool showsAll = names.back() == "all";  // and not one of each series
    // What stands between the folder and a closing "all" are parts of names to look for; with none
    // of them the whole folder is drawn.
    const std::vector<std::string> parts(names.begin() + 1, names.end() - (showsAll ? 1 : 0));
    return Draw(
        file, std::max(place.pack, 0), place.name, parts, 0, [](const std::string&) { return true; }, showsAll);
}
