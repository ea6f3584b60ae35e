/*
 * Has background workers decode assets and offers the results by path to whoever asks through
 * Find. The assets belong to the ReadAhead that fetched them, while the common table has weak
 * pointers and so keeps nothing alive. The Fetch methods differ in kind, path and filter, and
 * share one template that starts a job for each file not yet ready. When the last owner of an
 * asset goes, Find gives null for it.
 */
#include "game/foundation/assets/ReadAhead.h"

#include <map>
#include <mutex>
#include <set>
#include <vector>

#include "engine/core/Background.h"
#include "engine/core/Text.h"
#include "game/core/ServiceResources.h"
#include "game/foundation/assets/AssetKinds.h"

namespace {

constexpr std::string_view InterfaceFolder = "ui/";

// The kind is kept because the template Find casts from void; an asset of another type under the
// same path must not pass.
struct ReadyAsset {
    std::type_index kind;
    std::weak_ptr<const void> asset;
};

std::mutex readyMutex;
std::map<std::string, ReadyAsset, std::less<>> readyAssets;

void OfferAsset(std::string_view path, std::type_index kind, const std::shared_ptr<const void>& asset) {
    const std::lock_guard lock(readyMutex);
    readyAssets.insert_or_assign(std::string(path), ReadyAsset{kind, asset});
}

}  // namespace

struct ReadAhead::Held {
    std::set<std::string> requests;
    std::vector<std::shared_ptr<const void>> assets;

    ~Held() {
        // Let go first, so that the weak pointers in the table expire and the sweep finds them. It
        // also happens before the lock, so that no asset is destroyed under it. What another
        // ReadAhead holds stays in the table.
        assets.clear();
        const std::lock_guard lock(readyMutex);
        std::erase_if(readyAssets, [](const auto& entry) { return entry.second.asset.expired(); });
    }
};

ReadAhead::ReadAhead() : held_(std::make_shared<Held>()) {}

// One job a file, so that all workers share a long series.
template <class T, class Filter>
void ReadAhead::Fetch(std::string_view path, Filter isWanted) {
    const std::string prefix = Text::LowerAscii(path);
    // The same path is worked through once for each ReadAhead; later calls return here.
    if (!held_->requests.insert(prefix).second) return;
    const auto packs =
        prefix.starts_with(InterfaceFolder) ? std::vector{ServiceResources::BasePack()} : ServiceResources::Packs();
    for (const std::shared_ptr<const AssetPack>& pack : packs) {
        if (pack == nullptr) continue;
        // A slash at the end means all files below the folder, otherwise the files of that one
        // path.
        for (const AssetFile& file : prefix.ends_with('/') ? pack->Below(prefix) : pack->Find(prefix)) {
            if (!isWanted(file)) continue;
            // Already decoded for somebody else: holding it too keeps it ready after the other
            // lets go.
            if (std::shared_ptr<T> ready = Find<T>(file.Path())) {
                held_->assets.push_back(std::move(ready));
                continue;
            }
            // Both functions hold the pack, because `file` is a reference into it. The holder is
            // weak, so a job doesn't prolong the life of a ReadAhead, and a result that comes
            // after its end is dropped.
            Background::Run([pack, &file] { return AssetKind<T>::Read(file); },
                            [pack, &file, holder = std::weak_ptr(held_)](AssetHandle<T> asset) {
                                const std::shared_ptr<Held> held = holder.lock();
                                if (held == nullptr || asset == nullptr) return;
                                OfferAsset(file.Path(), typeid(T), asset);
                                held->assets.push_back(std::move(asset));
                            });
        }
    }
}

void ReadAhead::FetchFrames(std::string_view folder) {
    Fetch<Sprite>(std::string(folder) + "/",
                  [](const AssetFile& file) { return file.Ending() == ".png" || file.Ending() == ".bytes"; });
}

void ReadAhead::FetchSkeletons(std::string_view folder) {
    Fetch<SkeletonData>(std::string(folder) + "/", [](const AssetFile& file) { return file.Ending() == ".asset"; });
}

void ReadAhead::FetchSkeleton(std::string_view path) {
    Fetch<SkeletonData>(path, [](const AssetFile&) { return true; });
}

void ReadAhead::FetchInterface(std::string_view beginning) {
    const std::shared_ptr<const AssetPack> base = ServiceResources::BasePack();
    if (base == nullptr) return;
    for (const AssetFile& file : base->Below(InterfaceFolder)) {
        // Compares the bare file name, so `beginning` must not contain a folder.
        if (file.BaseName().starts_with(beginning)) FetchPicture(file.Path());
    }
}

void ReadAhead::FetchPicture(std::string_view path) {
    Fetch<Sprite>(path, [](const AssetFile& file) { return file.Ending() == ".png"; });
}

void ReadAhead::FetchSound(std::string_view path) {
    Fetch<Sound>(path, [](const AssetFile&) { return true; });
}

std::shared_ptr<const void> ReadAhead::Find(std::string_view path, std::type_index kind) {
    const std::lock_guard lock(readyMutex);
    const auto found = readyAssets.find(path);
    return found != readyAssets.end() && found->second.kind == kind ? found->second.asset.lock() : nullptr;
}
