/*
 * Loads single pictures and numbered series of frames, from the resource tree or from a body's
 * bundle. Image files kept as plain bytes go through DecodeFrame, which reuses the last texture
 * when the next frame has the same bytes. Series are gathered by asking for 1, 2, 3 and so on
 * until a frame is null, so the single loaders must answer a missing frame with null. Body frames
 * loaded through the overloads that take a bundle are also entered in sets of the Cache when the
 * memory settings ask for it.
 */
#include "game/foundation/assets/LoaderSprites.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetKinds.h"
#include "game/foundation/assets/BackgroundAssetBundleLoader.h"
#include "game/foundation/assets/BundleAssetPool.h"
#include "game/foundation/assets/Cache.h"

namespace {

using BundlePtr = std::shared_ptr<AssetBundle>;
using Series = std::vector<SpritePtr>;
using Pool = BundleAssetPool::PoolType;

constexpr int MostBodyFrames = 100;
constexpr int MostEmoteFrames = 99;

template <class Load>
Series Gather(int most, Load load) {
    Series frames;
    for (int number = 1; number <= most; ++number) {
        SpritePtr frame = load(number);
        // A gap ends the series: with files 1, 2 and 4 it has two frames.
        if (frame == nullptr) break;
        frames.push_back(std::move(frame));
    }
    return frames;
}

SpritePtr FrameFromResources(const std::string& path, bool isSprite) {
    if (isSprite) return ServiceResources::LoadAsset<Sprite>(path, 6);
    return Loader::SpriteFromBytesFile(path, Loader::StandingPivot, 6);
}

SpritePtr FrameFromBundle(const BundlePtr& bundle, const std::string& name, bool isSprite) {
    const std::string path = name + (isSprite ? ".png" : ".bytes");
    // Asked first, because each series shorter than the limit runs one number past its end.
    if (!bundle->Contains(path)) return nullptr;
    if (!isSprite) {
        return Loader::SpriteFromBytes(BundleAssetPool::LoadOrRead<TextAsset>(Pool::BodyTextAssets, bundle, path).bytes,
                                       path);
    }
    if (Configuration::USE_COROUTINE_ASSETBUNDLE_LOADING)
        return BackgroundAssetBundleLoader::RequestAsset(bundle, path);
    return BundleAssetPool::LoadOrRead<Sprite>(Pool::BodySprites, bundle, path);
}

void KeepFrame(const SpritePtr& frame, bool isSprite) {
    if (isSprite && Configuration::MEMORY_UNLOAD_BODY_FRAMES) Cache::bodyFramesThatAreAssets.insert(frame);
    // The two sets keep loaded sprites apart from those made out of bytes, and each has its own
    // setting.
    if (!isSprite && Configuration::MEMORY_DESTROY_BODY_FRAMES) Cache::bodyFramesThatAreGenerated.insert(frame);
}

}  // namespace

// Packs keep such a picture once, so that its bytes lie at the same place.
std::shared_ptr<Texture> Loader::DecodeFrame(const Blob& bytes, std::string name, Texture::Shown shown) {
    // One entry for each thread, so no lock is needed. Its pointers are weak and keep neither the
    // bytes nor the texture alive.
    static thread_local struct {
        const char* place = nullptr;
        std::weak_ptr<const void> owner;
        std::weak_ptr<Texture> texture;
    } latest;
    // The place alone proves little, as freed memory can be used again for other bytes; therefore
    // the owner has to match too. A texture found here keeps the name and the `shown` of its first
    // decoding.
    if (latest.place == bytes.view.data() && latest.owner.lock() == bytes.owner) {
        if (std::shared_ptr<Texture> texture = latest.texture.lock()) return texture;
    }
    std::shared_ptr<Texture> texture = Texture::Decode(bytes, std::move(name), shown);
    latest = {bytes.view.data(), bytes.owner, texture};
    return texture;
}

SpritePtr Loader::SpriteFromBytes(const Blob& bytes, std::string source, Vec2 pivot) {
    if (!bytes) return nullptr;
    const std::shared_ptr<Texture> texture = DecodeFrame(bytes, std::move(source));
    return texture ? Sprite::Of(texture, pivot) : nullptr;
}

SpritePtr Loader::SpriteFromBytesFile(std::string_view path, Vec2 pivot, int hint) {
    return SpriteFromBytes(ServiceResources::LoadAsset<TextAsset>(path, hint).bytes, std::string(path), pivot);
}

SpritePtr Loader::SpriteFromFile(std::string_view path) {
    return ServiceResources::LoadAsset<Sprite>(path);
}

std::vector<SpritePtr> Loader::SpritesFromBytesFolder(std::string_view folder) {
    // Without a limit of its own; the first missing number ends it.
    return Gather(std::numeric_limits<int>::max(),
                  [&](int number) { return SpriteFromBytesFile(fmt::format("{}/{}", folder, number)); });
}

std::vector<SpritePtr> Loader::SpritesFromEmoteAnimation(std::string_view animation) {
    return Gather(MostEmoteFrames,
                  [&](int number) { return SpriteFromFile(fmt::format("emotes/{}/{}", animation, number)); });
}

bool Loader::IsSpriteBody(std::string_view body) {
    return body.find('$') != body.npos || body.starts_with("_fillers/main/") || body.starts_with("_pets") ||
           body.starts_with("_avatars");
}

std::vector<SpritePtr> Loader::SpritesFromBodyAnimation(const BundlePtr& bundle, std::string_view bodyPath,
                                                        bool areSprites) {
    const bool usesResources = Configuration::ShouldUseResourcesForBodyFrames();
    // Without resources the frames can come from the bundle alone, so no bundle means no frames.
    if (!usesResources && bundle == nullptr) return {};
    const std::string path = Text::LowerAscii(bodyPath);
    Series frames;
    bool tookLast = false;
    for (int number = 1; number <= MostBodyFrames; ++number) {
        const std::string name = fmt::format("{}/{}", path, number);
        // When halving, each frame that was taken makes the next number pass unread: of four
        // frames, 1 and 3 are taken, 2 and 4 skipped, and the missing 5 ends the series. The limit
        // counts numbers, not frames, so at most 50 come back.
        if (Configuration::ShouldOnlyLoadHalfOfTheBodySprites() && tookLast) {
            Log::Info("[Loader] Skipping {}{}", usesResources ? "frame migrated/bodies/" : "bundle frame ", name);
            tookLast = false;
            continue;
        }
        SpritePtr frame = usesResources ? FrameFromResources("migrated/bodies/" + name, areSprites)
                                        : FrameFromBundle(bundle, "assets/raw/bodies/" + name, areSprites);
        if (frame == nullptr) break;
        // Comes before the move below, which leaves `frame` empty.
        KeepFrame(frame, areSprites);
        frames.push_back(std::move(frame));
        tookLast = true;
    }
    return frames;
}

std::vector<SpritePtr> Loader::SpritesFromBodyAnimation(const BundlePtr& bundle, std::string_view body,
                                                        std::string_view direction, std::string_view animation) {
    return SpritesFromBodyAnimation(bundle, fmt::format("{}/{}/{}", body, direction, animation), IsSpriteBody(body));
}

std::vector<SpritePtr> Loader::SpritesFromBodyAnimation(std::string_view body, std::string_view direction,
                                                        std::string_view animation, int max) {
    // Reads plain bytes whatever IsSpriteBody says, and doesn't enter the frames in the Cache's
    // sets.
    return Gather(max <= 0 ? MostBodyFrames : max, [&](int number) {
        return SpriteFromBytesFile(fmt::format("bodies/{}/{}/{}/{}", body, direction, animation, number));
    });
}
