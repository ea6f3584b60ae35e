/*
 * Decides whether a name can be shown, and suggests similar ones when it can't. Know gathers the
 * names anew on each call from the pages, effects, templates and asset packs, then ranks them by
 * Distance if there is no match.
 */
#include "game/showcase/Exhibits.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "engine/core/Text.h"
#include "game/core/ServiceResources.h"
#include "game/effects/EffectRegistry.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr std::string_view Pages[] = {
    "gallery", "effects", "test-battle", "SETTER", "ui-developer-console", "ui-mobile-debug-buttons"};
constexpr size_t MostSuggested = 3;

// The set merges names that come from several sources and keeps them in alphabetical order, which
// later settles ties among the suggestions.
std::set<std::string> AllNames() {
    std::set<std::string> names(std::begin(Pages), std::end(Pages));
    for (const std::string& effect : EffectRegistry::Names()) names.insert(effect);
    for (const auto& [template_, open] : Showcase::All()) names.insert(template_);
    std::vector<std::shared_ptr<const AssetPack>> packs = ServiceResources::Packs();
    packs.push_back(ServiceResources::BasePack());
    for (const std::shared_ptr<const AssetPack>& pack : packs) {
        if (pack == nullptr) continue;
        for (const std::string_view folder : {"scenes/", "migrated/prefabs-ui/"}) {
            // The folder is cut off, so "scenes/a/b" is known as "a/b".
            for (const AssetFile& file : pack->Below(folder)) names.emplace(file.Path().substr(folder.size()));
        }
    }
    return names;
}

// How many letters have to be added, taken out or changed.
size_t Distance(std::string_view from, std::string_view to) {
    // One row of the usual table is enough: row[j] is the distance from the letters of `from` read
    // so far to the first j letters of `to`. From "at" to "cat" the row goes from 0 1 2 3 over 1 1
    // 1 2 to 2 2 2 1, and the answer is 1.
    std::vector<size_t> row(to.size() + 1);
    std::iota(row.begin(), row.end(), size_t{0});
    for (size_t i = 0; i < from.size(); ++i) {
        size_t corner = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < to.size(); ++j) {
            const size_t changed = corner + (from[i] == to[j] ? 0 : 1);
            // `corner` keeps the old value before it is overwritten. It serves as "taken out" in
            // the next line and as the diagonal for the next letter.
            corner = row[j + 1];
            row[j + 1] = std::min({changed, row[j] + 1, corner + 1});
        }
    }
    return row.back();
}

}  // namespace

bool Exhibits::Know(std::string_view name) {
    const std::set<std::string> names = AllNames();
    // Prefabs that the loader finds by itself are accepted too, even if they aren't in the list
    // and so can't be suggested.
    if (names.contains(std::string(name)) || UIPrefabLoader::Exists(name)) return true;
    std::vector<std::string> nearest(names.begin(), names.end());
    std::ranges::stable_sort(nearest, {}, [name](const std::string& one) {
        // Who knows only a part of the name finds it as well.
        return one.find(name) != one.npos ? 0 : Distance(name, one);
    });
    // There may be fewer names than suggestions, and resizing must not add empty ones.
    nearest.resize(std::min(nearest.size(), MostSuggested));
    fmt::print(stderr, "There is no {} to show. Did you mean {}?\n", name, Text::Join(nearest, ", "));
    return false;
}

bool Exhibits::IsPage(std::string_view name) {
    return std::ranges::find(Pages, name) != std::end(Pages);
}
