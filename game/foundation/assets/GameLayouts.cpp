/*
 * Gives the engine's layout code the lookups that turn names in a layout into sprites, sounds,
 * fonts, texts and further layouts. Provide installs them in LayoutFile as a set of functions.
 * Layouts are sought in the working copy before the packs, so building, checking and prefetching
 * see what was last saved there. Pictures pass through two shared caches: one holds them for good,
 * the other merely remembers those still in use. Prefetch walks a layout without building it and
 * hands the names it finds to a ReadAhead.
 */
#include "game/foundation/assets/GameLayouts.h"

#include <set>

#include "engine/core/Text.h"
#include "engine/interface/LayoutFile.h"
#include "engine/text/FontFiles.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LayoutSources.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/foundation/text/RuntimeFontSetter.h"

namespace {

constexpr std::string_view Stroke = "stroke";

// In the base tree, or else in the packs.
template <class T>
AssetHandle<T> FindByPath(std::string_view path) {
    if (auto asset = ServiceResources::LoadAsset<T>(path)) return asset;
    return ServiceResources::LoadAsset<T>(fmt::format("migrated/{}", path));
}

bool HasFolder(std::string_view name) {
    return name.find('/') != name.npos;
}

// They stay, since every other screen shows them again.
Cache::ByName<SpritePtr>& InterfaceSprites() {
    static Cache::ByName<SpritePtr> sprites;
    return sprites;
}

// Shared by all layouts that show it.
SpritePtr FindSprite(std::string_view name) {
    // Weak, so that a picture with a folder in its name goes when its last user does; the entry
    // stays behind and is filled again at the next request.
    static Cache::ByName<std::weak_ptr<const Sprite>> known;
    Cache::ByName<SpritePtr>& interface = InterfaceSprites();
    if (const auto found = interface.find(name); found != interface.end()) return found->second;
    std::weak_ptr<const Sprite>& slot = known[std::string(name)];
    SpritePtr sprite = slot.lock();
    if (sprite != nullptr) return sprite;
    sprite = FindByPath<Sprite>(HasFolder(name) ? std::string(name) : fmt::format("ui/{}", name));
    slot = sprite;
    // A miss isn't kept, so the same name is searched again next time. A plain name that was found
    // moves to the lasting cache and is answered from there.
    if (sprite != nullptr && !HasFolder(name)) interface.emplace(name, sprite);
    return sprite;
}

std::shared_ptr<Sound> FindSound(std::string_view name) {
    return HasFolder(name) ? FindByPath<Sound>(name) : Cache::GetSFXClip(name, true, false);
}

std::shared_ptr<FontAsset> FindFont(std::string_view name) {
    if (HasFolder(name)) return FindByPath<FontAsset>(name);
    // Until the fonts are there, both plain names get the built-in one; FollowFont leaves a
    // component on the label that knows which of the two was meant.
    if (!Cache::AreFontsPreloaded()) return FontAsset::BuiltIn();
    return name == Stroke ? Cache::GetOutlinedSystemFont() : Cache::GetSystemFontNaked();
}

// Labels that are older than the texts get theirs later.
std::optional<std::string> FindText(std::string_view file, int line) {
    // An empty text stands for "not yet", while nullopt stands for a line that the loaded texts
    // don't have.
    if (!GameStrings::HasTexts()) return "";
    std::string text = GameStrings::Get(file, line);
    if (text == GameStrings::MissingText) return std::nullopt;
    return text;
}

void Localize(Object& label, std::string_view file, int line) {
    auto& localized = label.GetOrAdd<LocalizedLabel>();
    localized.targetFile = file;
    localized.targetLine = line;
}

void FollowFont(Object& label, std::string_view font) {
    // A font given by path is fixed and follows nothing. A setter that is already there keeps its
    // mode, even when this font asks for the other one.
    if (HasFolder(font) || label.Get<RuntimeFontSetter>() != nullptr) return;
    label.Add<RuntimeFontSetter>().targetMode =
        font == Stroke ? RuntimeFontSetter::Mode::STROKE : RuntimeFontSetter::Mode::NAKED;
}

LayoutAsset FindScene(std::string_view name) {
    if (LayoutAsset saved = LayoutSources::Find("scenes", name)) return saved;
    return ServiceResources::LoadAsset<LayoutAsset>(fmt::format("scenes/{}", name));
}

// Fragments, other screens, and the theme, which is needed before the packs have arrived.
Json FindLayout(std::string_view name) {
    // The order decides between equal names: a saved screen comes first, then a scene, saved or
    // packed, and last a packed screen.
    if (const LayoutAsset saved = LayoutSources::Find("screens", name)) return saved.layout;
    if (const LayoutAsset early = FindScene(name)) return early.layout;
    return ServiceResources::LoadAsset<LayoutAsset>(fmt::format("migrated/prefabs-ui/{}", name), 4).layout;
}

// "phone", "not-phone", "desktop", "console" or a platform string, several of them parted by blanks.
bool IsPlatform(std::string_view platforms) {
    // One matching word is enough: "phone console" holds on a phone as well as on a console. An
    // empty list holds nowhere.
    for (const std::string& platform : Text::Split(platforms, ' ')) {
        if (platform == "phone" && Configuration::IsGameplayPlatformMobile()) return true;
        if (platform == "not-phone" && !Configuration::IsGameplayPlatformMobile()) return true;
        if (platform == "desktop" && Configuration::IsGameplayPlatformStandalone()) return true;
        if (platform == "console" && Configuration::PLATFORM.starts_with("console-")) return true;
        if (platform == Configuration::PLATFORM) return true;
    }
    return false;
}

// Any text may name a picture, since parts take them as parameters; those that don't are not found.
void FetchAssetsOf(const Json& node, ReadAhead& into) {
    if (node.IsText() && node.Text().starts_with("bgm/")) {
        into.FetchSound(node.Text());
    } else if (node.IsText()) {
        // Pictures in the lasting cache need no reading. For the others a text "panel" asks for
        // "ui/panel".
        if (!InterfaceSprites().contains(node.Text())) into.FetchPicture(fmt::format("ui/{}", node.Text()));
    } else if (node.IsArray()) {
        for (const Json& element : node) FetchAssetsOf(element, into);
    } else if (node.IsObject()) {
        for (const auto& [key, value] : node.Members()) {
            if (key == "id" || key == "name") continue;
            // A part is replaced by the layout it names, so the walk goes on inside it. Parts must
            // not contain each other in a circle, as nothing here would end the recursion.
            FetchAssetsOf(key == "part" ? FindLayout(value.Text()) : value, into);
        }
    }
}

void CollectParts(const Json& node, std::set<std::string>& parts) {
    if (node.Has("part")) parts.insert(node["part"].String());
    for (const Json& child : node["children"]) CollectParts(child, parts);
}

}  // namespace

std::vector<std::string> GameLayouts::FindFaults() {
    constexpr std::string_view Folder = "prefabs-ui/";
    std::set<std::string> names, parts;
    for (const auto& pack : ServiceResources::Packs()) {
        // Cuts the folder off, so "prefabs-ui/rows/entry" becomes "rows/entry", the form in which
        // parts are named. The set merges a layout that several packs have.
        for (const AssetFile& file : pack->Below(Folder)) names.emplace(file.Path().substr(Folder.size()));
    }
    // Has to be finished for all layouts before the first check, since any of them may use a piece
    // that sorts earlier.
    for (const std::string& name : names) CollectParts(FindLayout(name), parts);
    std::vector<std::string> faults;
    for (const std::string& name : names) {
        // A piece in a folder that no layout uses is still checked by itself.
        if (HasFolder(name) && parts.contains(name)) continue;
        for (std::string& fault : LayoutFile::Check(FindLayout(name), name)) faults.push_back(std::move(fault));
    }
    return faults;
}

void GameLayouts::Prefetch(std::string_view name, ReadAhead& into) {
    FetchAssetsOf(FindLayout(name), into);
}

SpritePtr GameLayouts::Picture(std::string_view name) {
    return FindSprite(name);
}

void GameLayouts::Provide() {
    // Starts from the present set, so that a lookup not replaced here stays as it is.
    LayoutAssets assets = LayoutFile::Assets();
    assets.sprite = FindSprite;
    assets.sound = FindSound;
    assets.font = FindFont;
    assets.skeleton = [](std::string_view name) { return FindByPath<SkeletonData>(name); };
    assets.text = FindText;
    assets.localize = Localize;
    assets.followFont = FollowFont;
    assets.layout = FindLayout;
    assets.isPlatform = IsPlatform;
    LayoutFile::SetAssets(std::move(assets));
    FontFiles::Bring([]() -> std::shared_ptr<const Archive> {
        const auto base = ServiceResources::BasePack();
        // Points at the pack's archive but shares ownership of the whole pack, so the archive
        // can't go away while the fonts hold it.
        return base != nullptr ? std::shared_ptr<const Archive>(base, &base->Files()) : nullptr;
    });
}

bool GameLayouts::HasScene(std::string_view name) {
    // Tells that a layout is stored under the name, not that it can be built.
    return static_cast<bool>(FindScene(name));
}

std::vector<std::string> GameLayouts::FindDamaged(const AssetPack& pack, std::string_view folder) {
    std::vector<std::string> damaged;
    for (const AssetFile& file : pack.Below(folder)) {
        if (!file.Read()) damaged.emplace_back(file.BaseName());
    }
    return damaged;
}

bool GameLayouts::BuildScene(std::string_view name) {
    const LayoutAsset scene = FindScene(name);
    return scene && scene.Build(nullptr) != nullptr;
}
