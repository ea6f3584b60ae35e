/*
 * Loads the frames and spine prefabs of bodies on first request and keeps them. Frames are looked
 * up by key, then loaded, and if there are none, borrowed from the opposite side while the body is
 * marked as mirrored. Frame lists are kept even when empty, until they are cleared by key; a
 * prefab that failed to load isn't kept.
 */
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/ServiceAssetDepot.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LoaderSprites.h"

namespace {

constexpr int FramesToKeepSpineBodies = 3;

// Avatars that dig for ore have bodies of their own.
std::string BodyFor(std::string_view body, std::string_view animation) {
    // "_avatars/a" with "mine" becomes "_avatars_mining/a". Loading and the questions about
    // mirroring both go through here, so they agree on the name.
    const bool isMiner = animation == "mine" && body.starts_with("_avatars/");
    return isMiner ? Text::Replace(body, "_avatars/", "_avatars_mining/") : std::string(body);
}

// None for those that face up or down.
std::string_view OtherSideOf(std::string_view direction) {
    if (direction == "left") return "right";
    return direction == "right" ? "left" : "";
}

// The body has to come first, since clearing picks keys by how they begin.
std::string KeyOf(std::string_view body, std::string_view direction, std::string_view animation) {
    return fmt::format("{}/{}/{}", body, direction, animation);
}

template <class... Arguments>
void Tell(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    if (Cache::superVerboseActivity) Log::Info(text, std::forward<Arguments>(arguments)...);
}

// Asked for once, also when it can't be had. Editions that read frames from the packs need none.
AssetDepot::BundlePtr BundleOf(const std::string& body) {
    // Returns before the store is touched, so bodyBundles gets no entry in this case.
    if (Configuration::ShouldUseResourcesForBodyFrames()) return nullptr;
    if (const auto known = Cache::bodyBundles.find(body); known != Cache::bodyBundles.end()) return known->second;
    const AssetDepot::BundlePtr bundle = AssetDepot::RetrieveBodyBundle(body);
    Tell("Cache: loaded body bundle [{}]", body);
    return Cache::bodyBundles.emplace(body, bundle).first->second;
}

// The pointer is never null, only the list may be empty; callers rely on that and test empty()
// alone.
Cache::FramesPtr LoadFrames(const std::string& body, std::string_view direction, std::string_view animation) {
    return std::make_shared<const Cache::Frames>(
        Loader::SpritesFromBodyAnimation(BundleOf(body), body, direction, animation));
}

}  // namespace

Cache::FramesPtr Cache::GetBodyFrames(std::string_view bodyName, std::string_view direction, std::string_view animation,
                                      bool allowHorizontalMirroring) {
    const std::string body = BodyFor(bodyName, animation);
    const std::string key = KeyOf(body, direction, animation);
    // An empty list counts as found, so missing frames aren't loaded again until their key is
    // cleared.
    if (const auto found = bodyFrames.find(key); found != bodyFrames.end()) return found->second;

    FramesPtr frames = LoadFrames(body, direction, animation);
    // BodyFor changes the name only for mining avatars, so a different name is proof enough.
    const bool isMiner = body != bodyName;
    const std::string_view otherSide = OtherSideOf(direction);
    // Miners may borrow even when the caller doesn't allow mirroring.
    if (frames->empty() && !otherSide.empty() && (allowHorizontalMirroring || isMiner)) {
        frames = BorrowBodyFrames(body, otherSide, animation);
    }
    Tell("Cache: loaded body frames [{}]", key);
    // Borrowed frames stand under two keys that share one list: if "a/left/walk" has none of its
    // own, it points to the list of "a/right/walk".
    return bodyFrames.emplace(key, frames).first->second;
}

Cache::FramesPtr Cache::BorrowBodyFrames(const std::string& body, std::string_view side, std::string_view animation) {
    const std::string key = KeyOf(body, side, animation);
    const auto known = bodyFrames.find(key);
    const bool isKnown = known != bodyFrames.end();
    const FramesPtr frames = isKnown ? known->second : LoadFrames(body, side, animation);
    // Leaves before the mark is set, so a body with no frames on either side isn't reported as
    // mirrored because of this request.
    if (frames->empty()) return frames;
    // Stored under its own side as well, which spares a later request for that side the load.
    if (!isKnown) bodyFrames.emplace(key, frames);
    (side == "right" ? horizontallyMirroredBodiesFromRight : horizontallyMirroredBodiesFromLeft).insert(body);
    Tell("Cache: mirrored ({}) using {} ({}) frames for  [{}] - {}", OtherSideOf(side), isKnown ? "existing" : "new",
         side, body, animation);
    return frames;
}

// The animation serves only to choose between the normal and the mining body; the mark itself is
// kept per body.
bool Cache::IsBodyMirroredHorizontallyFromRight(std::string_view body, std::string_view animation) {
    return horizontallyMirroredBodiesFromRight.contains(BodyFor(body, animation));
}

bool Cache::IsBodyMirroredHorizontallyFromLeft(std::string_view body, std::string_view animation) {
    return horizontallyMirroredBodiesFromLeft.contains(BodyFor(body, animation));
}

int Cache::ClearNonAvatarPetBodyFrames() {
    // Keys are gathered first because ClearBodyFrames erases from the very map that is being
    // walked. The prefix "_avatars" covers "_avatars_mining" too.
    std::vector<std::string> keys;
    for (const auto& [key, frames] : bodyFrames) {
        if (!key.starts_with("_avatars") && !key.starts_with("_pets")) keys.push_back(key);
    }
    return ClearBodyFrames(keys);
}

// A frame that two lists share counts once.
int Cache::Release(const SpritePtr& frame) {
    return static_cast<int>(bodyFramesThatAreAssets.erase(frame) + bodyFramesThatAreGenerated.erase(frame));
}

// Counts frames and not lists. Keys that are unknown or given twice are passed over.
int Cache::ClearBodyFrames(const std::vector<std::string>& keys) {
    int count = 0;
    for (const std::string& key : keys) {
        const auto found = bodyFrames.find(key);
        if (found == bodyFrames.end()) continue;
        // Has to come before the erase, which may destroy the list being walked.
        for (const SpritePtr& frame : *found->second) count += Release(frame);
        bodyFrames.erase(found);
    }
    return count;
}

// Compares plain text: "cat" also takes "cat2/left/walk", while "cat/" takes the frames of that
// one body.
int Cache::ClearBodyFramesBeginningWith(std::string_view prefix) {
    std::vector<std::string> keys;
    for (const auto& [key, frames] : bodyFrames) {
        if (key.starts_with(prefix)) keys.push_back(key);
    }
    return ClearBodyFrames(keys);
}

// Tries the store, then the resources if they are switched on, then the bundle. Only a prefab that
// was really loaded is stored, so a failure is tried afresh at the next request.
LayoutAsset Cache::GetSpineBodyPrefab(std::string_view body) {
    if (const auto found = spineBodies.find(body); found != spineBodies.end()) return found->second;
    if (Configuration::ShouldUseResourcesForSpineBodies()) {
        const std::string path = fmt::format("migrated/bodies-spine/{}/prefab", body);
        if (LayoutAsset prefab = ServiceResources::LoadAsset<LayoutAsset>(path, 6)) {
            return spineBodies.emplace(body, prefab).first->second;
        }
        Log::Error("[AssetDepot] Could not load Spine Body from Resources with name: {}. Using fallback AssetBundle...",
                   body);
    }
    const AssetDepot::BundlePtr bundle = AssetDepot::RetrieveSpineBodyBundle(body);
    if (bundle == nullptr || !bundle->Contains("prefab")) {
        Log::Error("[Cache] Could not retrieve spine body: {}", body);
        return {};
    }
    LayoutAsset prefab = bundle->Load<LayoutAsset>("prefab");
    // Scheduled before the prefab is checked, so that the bundle is also let go when the prefab is
    // empty.
    ServiceAssetDepot::ScheduleDeletion(bundle, false, FramesToKeepSpineBodies, false);
    if (!prefab) {
        Log::Error("[Cache] Null prefab for spine body: {}", body);
        return {};
    }
    return spineBodies.emplace(body, prefab).first->second;
}

void Cache::ClearSpineBodyPrefabs() {
    spineBodies.clear();
}
