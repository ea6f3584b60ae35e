/*
 * Finds the fonts for labels, from Resources or from the fonts bundle, and keeps what it finds.
 * Preloading fills the two base fonts or at least the bundle, from which the getters can still
 * load a base font later. A language with letters of its own goes past the base fonts to a font
 * from Resources. The outlined font is derived from whichever font that choice yields.
 */
#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"

namespace {

using Font = std::shared_ptr<FontAsset>;

constexpr std::string_view NakedInBundle = "assets/raw/fonts/naked.asset";
constexpr std::string_view StrokeInBundle = "assets/raw/fonts/stroke.asset";

// A failed load is not stored, so the next request for the path tries, and logs, again.
Font FromResources(Cache::ByName<Font>& store, std::string_view path, std::string_view what) {
    if (const auto found = store.find(path); found != store.end()) return found->second;
    Font font = ServiceResources::LoadAsset<FontAsset>(path);
    if (font != nullptr) return store.emplace(path, font).first->second;
    Log::Error("No Resources-Font-{} loaded for path: {}", what, path);
    return nullptr;
}

// Languages that bring letters of their own; empty for all others.
std::string OwnFontOf(std::string_view language) {
    if (language == "japanese" || language == "korean" || language == "thai") {
        return fmt::format("fonts-runtime-tmp/{}", language);
    }
    // Ids that begin with "chinese-" share one font, whatever follows the hyphen.
    return language.starts_with("chinese-") ? "fonts-runtime-tmp/chinese-simplified" : "";
}

// Every label asks for its font; one line tells all of it.
void ReportMissingBundle() {
    static bool isReported = false;
    // The exchange gives the old value, false only at the first call, so the error is logged once
    // per run; Reset does not rearm it.
    if (!std::exchange(isReported, true)) Log::Error("Fonts bundle not preloaded!");
}

// The language's own font comes first and has no fallback: if it fails to load, the result is null
// even when a base font is there. The base is a reference to the Cache's field, so a font loaded
// from the bundle here stays for later calls.
Font SystemFont(Font& base, const AssetDepot::BundlePtr& bundle, std::string_view inBundle, std::string_view name) {
    const GameStrings::Language* language = GameStrings::GetCurrentLanguage();
    const std::string own = language ? OwnFontOf(language->id) : "";
    if (!own.empty()) return Cache::GetTMPFontFromResources(own);
    if (base != nullptr) return base;
    if (bundle == nullptr) {
        ReportMissingBundle();
        return nullptr;
    }
    base = bundle->Load<FontAsset>(inBundle);
    if (base == nullptr) Log::Error("[Cache] Did not find [{}] font asset in bundle!", name);
    return base;
}

}  // namespace

void Cache::PreloadFontsBundleAsync(Done callback) {
    const auto answer = [callback = std::move(callback)] {
        // Raised before the callback, so code running in it already sees the flag. It tells that
        // the attempt has ended, not that fonts were found, since a null bundle ends here as well.
        areFontsPreloaded = true;
        if (callback) callback();
    };
    if (Configuration::ShouldUseResourcesForFonts()) {
        if (FONT_naked == nullptr) FONT_naked = ServiceResources::LoadAsset<FontAsset>("migrated/fonts/naked");
        if (FONT_stroke == nullptr) FONT_stroke = ServiceResources::LoadAsset<FontAsset>("migrated/fonts/stroke");
        // One font of the two is not enough: the code then goes on to the bundle, which replaces
        // both.
        if (FONT_naked != nullptr && FONT_stroke != nullptr) return answer();
        Log::Error("[Cache] Failed to preload Naked and Stroke fonts from Resources. Falling back to Bundles...");
    }
    // With the bundle held nothing more is loaded here; SystemFont takes a missing base font from
    // it on demand.
    if (bundle_fonts != nullptr) return answer();
    // Without a bundle the base fonts stay empty, and labels show their built-in one.
    AssetDepot::RetrieveFontsAssetBundleAsync([answer](const AssetDepot::BundlePtr& bundle) {
        bundle_fonts = bundle;
        if (bundle != nullptr) {
            FONT_naked = bundle->Load<FontAsset>(NakedInBundle);
            FONT_stroke = bundle->Load<FontAsset>(StrokeInBundle);
        }
        answer();
    });
}

std::shared_ptr<FontAsset> Cache::GetSystemFontNaked() {
    return SystemFont(FONT_naked, bundle_fonts, NakedInBundle, "naked");
}

std::shared_ptr<FontAsset> Cache::GetSystemFontStroke() {
    return SystemFont(FONT_stroke, bundle_fonts, StrokeInBundle, "stroke");
}

std::shared_ptr<FontAsset> Cache::GetOutlinedSystemFont() {
    const Font font = GetSystemFontStroke();
    // A font with an outline of its own is returned unchanged, and so is one for which no stroke
    // font is there to copy from.
    if (font == nullptr || font->Outline() > 0 || FONT_stroke == nullptr) return font;
    // Only the last pair of source and outlined copy is kept. When the language changes the source
    // font, the comparison fails and the copy is made anew.
    if (outlinedFont.first != font) {
        outlinedFont = {font, font->WithOutline(FONT_stroke->Outline(), FONT_stroke->OutlineColor())};
    }
    return outlinedFont.second;
}

void Cache::InsertFallbackTMPFontsFromResourcesAsync(Done callback) {
    // The base fonts are read now, so preloading has to come first; an empty one is skipped
    // without a log line.
    const std::pair<std::string_view, Font> targets[] = {{"fallback-general-naked-bold", FONT_naked},
                                                         {"fallback-general-stroke-bold", FONT_stroke}};
    for (const auto& [name, target] : targets) {
        const std::string path = fmt::format("fonts-runtime-tmp/{}", name);
        const Font fallback = target ? ServiceResources::LoadAsset<FontAsset>(path) : nullptr;
        if (fallback == nullptr) continue;
        target->InsertFallback(0, fallback);
        Log::Info("Inserted fallback TMP from Resources: {} (added to {})", fallback->Name(), target->Name());
    }
    // Nothing is awaited: the callback runs before this method returns, even if no fallback was
    // inserted.
    if (callback) callback();
}

std::shared_ptr<FontAsset> Cache::GetTMPFontFromResources(std::string_view path) {
    return FromResources(tmpFontsFromResources, path, "TMP");
}

// Shares its store with GetTMPFontFromResources, so one path gives the same font through both;
// only the log text differs.
std::shared_ptr<FontAsset> Cache::GetRawFontFromResources(std::string_view path) {
    return FromResources(tmpFontsFromResources, path, "Raw");
}

// Reads from the bundle alone, which PreloadFontsBundleAsync must have put in place. A null result
// is not stored.
std::shared_ptr<FontAsset> Cache::GetFont(std::string_view filePath) {
    if (const auto found = fonts.find(filePath); found != fonts.end()) return found->second;
    if (bundle_fonts == nullptr) {
        ReportMissingBundle();
        return nullptr;
    }
    Font font = bundle_fonts->Load<FontAsset>(filePath);
    if (font != nullptr) fonts.emplace(filePath, font);
    return font;
}
