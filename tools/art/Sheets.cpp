#include "Sheets.h"

#include <png.h>

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "CosmicDye.h"
#include "CreatureArt.h"
#include "Digest.h"
#include "Parallel.h"
#include "Studio.h"

namespace {

constexpr uint32_t Meadow = 0xffa6d38f;  // blue, green, red from the top

// Cells of one size in rows, on a plain ground.
class Contact {
  public:
    Contact(int cell, int columns, int count)
        : cell_(cell),
          columns_(columns),
          width_(cell * columns),
          height_(cell * ((count + columns - 1) / columns)),
          pixels_(static_cast<size_t>(width_) * height_) {}

    void Put(int index, const std::vector<uint32_t>& pixels) {
        uint32_t* corner = &pixels_[static_cast<size_t>(index / columns_) * cell_ * width_ + index % columns_ * cell_];
        for (int y = 0; y < cell_; y++) {
            std::memcpy(corner + static_cast<size_t>(y) * width_, &pixels[static_cast<size_t>(y) * cell_], cell_ * 4u);
        }
    }

    bool Write(const std::filesystem::path& file) {
        for (uint32_t& pixel : pixels_) {
            const uint32_t rest = 255 - (pixel >> 24);
            uint32_t mixed = 0xff000000;
            for (int shift = 0; shift < 24; shift += 8) {
                mixed |= std::min(255u, (pixel >> shift & 255) + (Meadow >> shift & 255) * rest / 255) << shift;
            }
            pixel = mixed;
        }
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        image.width = static_cast<png_uint_32>(width_);
        image.height = static_cast<png_uint_32>(height_);
        image.format = PNG_FORMAT_RGBA;
        return png_image_write_to_file(&image, file.c_str(), 0, pixels_.data(), 0, nullptr) != 0;
    }

  private:
    int cell_, columns_, width_, height_;
    std::vector<uint32_t> pixels_;
};

struct Pose {
    const CreatureArt::Creature* creature;
    bool fromBehind = false;
    bool isCosmic = false;
};

std::vector<uint32_t> Picture(const Pose& pose, int cell) {
    const Sculpture sculpture = CreatureArt::Model(*pose.creature, pose.fromBehind);
    const float inside = static_cast<float>(cell) * 0.92f;
    const auto view = Studio::Fit(sculpture, pose.fromBehind ? Studio::FromBehind : Studio::FromFront, inside, inside);
    const Studio::Dye dye =
        pose.isCosmic ? CosmicDye(static_cast<int>(Digest::Fast(pose.creature->family) % 1000)) : Studio::Dye();
    const auto picture = Studio::Take(sculpture, view, {dye})[0];
    const Vec2 center = Studio::Around(picture).Center();
    const float half = static_cast<float>(cell) / 2;
    return Studio::Flatten(picture, cell, cell, Vec2{half, half} - center);
}

// Species, families and recipe files can be named. Few creatures are shown from all sides, many from the front.
bool DrawCreatures(const std::filesystem::path& file, const std::vector<std::string>& names,
                   const std::filesystem::path& content, bool fromBehind) {
    constexpr size_t Few = 4;
    const CreatureArt art(content);
    std::vector<const CreatureArt::Creature*> chosen;
    for (const auto& creature : art.All()) {
        const auto isNamed = [&](const std::string& name) {
            return name == creature.name || name == creature.family || name == creature.recipeFile.stem().string();
        };
        if (creature.line && (names.empty() || std::ranges::any_of(names, isNamed))) chosen.push_back(&creature);
    }
    if (chosen.empty()) {
        std::puts("there is no such creature");
        return false;
    }
    std::vector<Pose> poses;
    for (const auto* creature : chosen) {
        poses.push_back({creature, fromBehind});
        if (chosen.size() > Few) continue;
        poses.push_back({creature, !fromBehind});
        poses.push_back({creature, false, true});
        poses.push_back({creature, true, true});
    }
    const int cell = names.empty() ? 200 : 330;
    Contact sheet(cell, names.empty() ? 20 : chosen.size() > 32 ? 8 : chosen.size() > Few ? 6 : 4, static_cast<int>(poses.size()));
    std::vector<std::vector<uint32_t>> pictures(poses.size());
    Parallel::ForEach(poses.size(), [&](size_t i) { pictures[i] = Picture(poses[i], cell); });
    for (size_t i = 0; i < pictures.size(); i++) sheet.Put(static_cast<int>(i), pictures[i]);
    return sheet.Write(file);
}

bool DrawFronts(const std::filesystem::path& file, const std::vector<std::string>& names,
                const std::filesystem::path& content) {
    return DrawCreatures(file, names, content, false);
}

// The same from behind.
bool DrawBacks(const std::filesystem::path& file, const std::vector<std::string>& names,
               const std::filesystem::path& content) {
    return DrawCreatures(file, names, content, true);
}

struct SheetKind {
    const char* name;
    bool (*draw)(const std::filesystem::path& file, const std::vector<std::string>& names,
                 const std::filesystem::path& content);
};
const SheetKind kinds[] = {
    {"creatures", DrawFronts},
    {"backs", DrawBacks},
};

}  // namespace

bool Sheets::Draw(const std::string& kind, const std::filesystem::path& file, const std::vector<std::string>& names,
                  const std::filesystem::path& content) {
    std::string known;
    for (const SheetKind& sheet : kinds) {
        if (sheet.name == kind) return sheet.draw(file, names, content);
        known += std::string(" ") + sheet.name;
    }
    std::printf("there is no sheet \"%s\", only:%s\n", kind.c_str(), known.c_str());
    return false;
}
