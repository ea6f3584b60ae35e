/*
 * Keeps skeleton texts that were parsed early in a map under a mutex, until Take hands each out
 * once. Preload and Take meet through the key, so whoever preloads must use the form that KeyOf
 * makes.
 */
#include "game/foundation/assets/ParsedSkeletons.h"

#include <map>
#include <mutex>

namespace {

constexpr std::string_view FrontFolder = "monsters-front/";
constexpr std::string_view NameEnd = "_skeletondata";

std::mutex mutex;
std::map<std::string, Json, std::less<>> texts;

// Under which a creature's front is parsed ahead; empty for all other bodies.
std::string KeyOf(const AssetFile& file) {
    std::string_view name = file.BaseName();
    if (!file.name.starts_with(FrontFolder) || !name.ends_with(NameEnd)) return "";
    name.remove_suffix(NameEnd.size());
    // "monsters-front/zirezu_skeletondata" gives "zirezu-front".
    return std::string(name) + "-front";
}

}  // namespace

void ParsedSkeletons::Preload(const std::string& key, std::string_view text) {
    {
        const std::lock_guard lock(mutex);
        if (texts.contains(key)) return;
    }
    // Parsed without the lock, so that other threads needn't wait. If two parse the same key at
    // once, the first to finish is kept.
    Json parsed = Json::Parse(text, key);
    const std::lock_guard lock(mutex);
    if (parsed) texts.try_emplace(key, std::move(parsed));
}

Json ParsedSkeletons::Take(const AssetFile& file) {
    const std::string key = KeyOf(file);
    if (!key.empty()) {
        const std::lock_guard lock(mutex);
        if (const auto found = texts.find(key); found != texts.end()) return texts.extract(found).mapped();
    }
    return Json::Parse(file.Read(), file.name);
}
