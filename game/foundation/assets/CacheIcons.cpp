/*
 * Finds the icons of items, skills, elements and effects by one shared path: the store, then
 * Resources if configured, then the bundle of that kind. The getters only turn their argument into
 * a key and name the store, bundle and loader to use. Bundles are retrieved when first needed and
 * then stay in the Cache's slots.
 */
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"

namespace {

using Store = Cache::ByName<SpritePtr>;
using AssetDepot::BundlePtr;

// What the four kinds of icons differ in.
struct IconKind {
    std::string_view folder;
    std::string_view what;  // in the log
    // This and the bundle are references to the Cache's own fields, so what FindIcon stores
    // through them outlives the short-lived IconKind.
    Store& store;
    BundlePtr& bundle;
    void (*loadBundle)();
};

// Null means that no source had the icon. This is not remembered, so the next request goes through
// the sources again.
SpritePtr FindIcon(const IconKind& kind, const std::string& name) {
    if (const auto found = kind.store.find(name); found != kind.store.end()) return found->second;
    SpritePtr icon;
    if (Configuration::ShouldUseResourcesForIcons()) {
        icon = ServiceResources::LoadAsset<Sprite>(fmt::format("migrated/{}/{}", kind.folder, name), 4);
        if (icon == nullptr) {
            Log::Error(
                "[AssetDepot] Could not load {} icon Sprite from Resources with ID: {}. Using fallback "
                "AssetBundle...",
                kind.what, name);
        }
    }
    if (icon == nullptr) {
        // Must run before kind.bundle is read, because it fills the very slot that kind.bundle
        // refers to.
        kind.loadBundle();
        icon = kind.bundle ? kind.bundle->Load<Sprite>(name) : nullptr;
    }
    if (icon != nullptr) kind.store.emplace(name, icon);
    return icon;
}

template <class Retrieve>
void Fill(BundlePtr& slot, Retrieve retrieve) {
    // A slot left empty by a failed retrieval is tried again at the next call; a filled one is
    // never replaced here.
    if (slot == nullptr) slot = retrieve();
}

}  // namespace

SpritePtr Cache::GetItemIconSprite(const DatabaseItems::Entry& item) {
    return FindIcon({"icons-items", "item", itemIcons, bundle_itemIcons, LoadItemIconsBundle}, item.id);
}

SpritePtr Cache::GetItemIconSprite(std::string_view item) {
    const DatabaseItems::Entry* entry = DatabaseItems::GetEntry(item);
    // An id the database does not know ends here as null, without touching a bundle.
    return entry ? GetItemIconSprite(*entry) : nullptr;
}

SpritePtr Cache::GetSkillIconSprite(const DatabaseSkills::Entry& skill) {
    return FindIcon({"icons-skills", "skill", skillIcons, bundle_skillIcons, LoadSkillIconsBundle},
                    std::to_string(skill.id));
}

SpritePtr Cache::GetSkillIconSprite(int32_t skill) {
    return DatabaseSkills::DoesEntrytExist(skill) ? GetSkillIconSprite(*DatabaseSkills::GetEntry(skill)) : nullptr;
}

SpritePtr Cache::GetElementIconSprite(const DatabaseElements::Entry& element, std::string_view variant) {
    // Both spellings of the plain variant share one key. For an element with id "fire", "" and
    // "regular" give "fire", while "dark" gives "fire-dark".
    const bool isPlain = variant.empty() || variant == "regular";
    return FindIcon({"icons-elements", "element", elementIcons, bundle_elementIcons, LoadElementIconsBundle},
                    isPlain ? element.id : fmt::format("{}-{}", element.id, variant));
}

SpritePtr Cache::GetElementIconSprite(std::string_view element, std::string_view variant) {
    // The name is lowered before the lookup, so "Fire" and "fire" reach the same entry.
    const DatabaseElements::Entry* entry = DatabaseElements::GetEntry(Text::LowerAscii(element));
    return entry ? GetElementIconSprite(*entry, variant) : nullptr;
}

// Unlike the other kinds there is no database check: an unknown name is searched for in the
// sources and gives null there.
SpritePtr Cache::GetEffectIconSprite(std::string_view effect) {
    return FindIcon({"icons-effects", "effect", effectIcons, bundle_effectIcons, LoadEffectIconsBundle},
                    std::string(effect));
}

void Cache::LoadItemIconsBundle() {
    Fill(bundle_itemIcons, AssetDepot::RetrieveItemIconsBundle);
}

void Cache::LoadSkillIconsBundle() {
    Fill(bundle_skillIcons, AssetDepot::RetrieveSkillIconsBundle);
}

void Cache::LoadElementIconsBundle() {
    Fill(bundle_elementIcons, AssetDepot::RetrieveElementIconsBundle);
}

void Cache::LoadEffectIconsBundle() {
    Fill(bundle_effectIcons, AssetDepot::RetrieveEffectIconsBundle);
}

void Cache::LoadPostprocessingBeautifyBundle() {
    Fill(bundle_postprocessingBeautify, AssetDepot::RetrievePostProcessingBeautifyBundle);
}
