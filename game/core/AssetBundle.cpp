/*
 * Finds the files that belong to a category and an id across all packs and looks them up by name.
 * Open turns the two into a folder and gathers the files from it; FindFile and AllAssetNames then
 * work on that list alone.
 */
#include "game/core/AssetBundle.h"

#include "engine/core/Text.h"
#include "game/core/ServiceResources.h"

namespace {

constexpr std::string_view FullName = "assets/raw/";

// Categories whose assets stand elsewhere in the packs than their own name says.
struct Alias {
    // In lower case, since it is compared with a lowered name.
    std::string_view category;
    std::string_view folder;
};
constexpr Alias Aliases[] = {
    {"vfx-maps", "vfx/containers"},
    {"vfx-catalogs", "vfx/catalogs"},
    {"monsters", "monsters-front"},
    {"monsters-front-json", "monsters-front"},
};

std::string FolderOf(std::string_view category, std::string_view id) {
    std::string folder = Text::LowerAscii(category);
    // The loop doesn't stop at a match, so a row whose category equals the folder of an earlier
    // row would be applied on top of it.
    for (const Alias& alias : Aliases) {
        if (alias.category == folder) folder = alias.folder;
    }
    std::string name = Text::LowerAscii(id);
    if (folder == "prefabs-ui" && name == "ui-data") name.clear();  // what the choice of a slot leads to: all screens
    if (folder == "maps") {
        // A map's texts and each of its layers are bundles of their own.
        if (name.ends_with("/data")) name.resize(name.size() - 5);
        // "cave/textures/ground" becomes "cave/ground" and so leads to "maps/cave/ground", while
        // "cave/data" leads to "maps/cave".
        name = Text::Replace(name, "/textures/", "/");
    }
    // With one part missing there is no slash: "ui-data" of "prefabs-ui" gives just "prefabs-ui".
    if (folder.empty() || name.empty()) return folder + name;
    return folder + "/" + name;
}

}  // namespace

std::shared_ptr<AssetBundle> AssetBundle::Open(std::string_view category, std::string_view id) {
    auto bundle = std::make_shared<AssetBundle>();
    bundle->folder_ = FolderOf(category, id);
    bundle->name_ = std::string(id.empty() ? category : id);
    for (const auto& pack : ServiceResources::Packs()) {
        if (pack == nullptr) continue;
        const size_t before = bundle->files_.size();
        for (const AssetFile& file : pack->Find(bundle->folder_)) bundle->files_.push_back(&file);
        // The slash keeps out neighbours whose names merely begin alike, such as "maps/cave2" for
        // "maps/cave".
        for (const AssetFile& file : pack->Below(bundle->folder_ + "/")) bundle->files_.push_back(&file);
        if (bundle->files_.size() > before) bundle->packs_.push_back(pack);
    }
    // Null when no pack has a file for it, so callers have to check.
    return bundle->files_.empty() ? nullptr : bundle;
}

std::vector<std::string> AssetBundle::AllAssetNames() const {
    std::vector<std::string> names;
    for (const AssetFile* file : files_) names.push_back(std::string(FullName) + file->name);
    return names;
}

// Takes a full name as AllAssetNames gives it, a path, or a bare name with or without its ending,
// in upper or lower case. The first match wins, so earlier packs go before later ones.
const AssetFile* AssetBundle::FindFile(std::string_view name, Endings endings) const {
    std::string wanted = Text::LowerAscii(name);
    if (wanted.starts_with(FullName)) wanted.erase(0, FullName.size());
    const std::string inside = folder_ + "/" + wanted;
    const auto matches = [&](const AssetFile* file) {
        const std::string_view path = file->Path();
        if (!HasEnding(*file, endings)) return false;
        if (path == inside || file->name == inside || path == wanted || file->name == wanted) return true;
        if (path == folder_ && path.ends_with("/" + wanted)) return true;  // a bundle of one file, in a subfolder
        const std::string_view base = file->BaseName();
        // For "ground.png" and the base "ground" the remaining ".png" has to be the file's own
        // ending.
        return base == wanted || (wanted.starts_with(base) && wanted.substr(base.size()) == file->Ending());
    };
    const auto found = std::ranges::find_if(files_, matches);
    return found == files_.end() ? nullptr : *found;
}
