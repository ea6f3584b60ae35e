/*
 * Finds layouts in the content folder of a working copy. The folder is sought once, at the first
 * call; without it, each lookup gives an empty asset.
 */
#include "game/foundation/assets/LayoutSources.h"

#include <fmt/format.h>

#include <optional>

#include "engine/core/Files.h"
#include "engine/interface/LayoutFolder.h"

namespace {

// The packs of a working copy stand in its folder build/content.
std::optional<LayoutFolder> FindSources() {
    std::error_code error;
    // From "root/build/content" two steps up lead to "root", and so to "root/content".
    const std::filesystem::path folder = Files::ContentFolder().parent_path().parent_path() / "content";
    if (!std::filesystem::is_directory(folder / "scenes", error)) return std::nullopt;
    return LayoutFolder(folder);
}

}  // namespace

LayoutAsset LayoutSources::Find(std::string_view folder, std::string_view name) {
    static std::optional<LayoutFolder> sources = FindSources();
    if (!sources) return {};
    return {std::string(name), sources->Find(fmt::format("{}/{}", folder, name))};
}
