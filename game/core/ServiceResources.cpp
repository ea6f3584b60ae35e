/*
 * Keeps the base pack and the numbered resource packs in one shared state and looks files up in
 * them. The packs get there from a folder, from archives handed over, or one by one in a routine
 * that waits for downloads. A pack that fails to open from a folder or download keeps its place as
 * null, so that pack numbers stay true. Paths that begin with "migrated/" are sought in the
 * numbered packs, all others in the base alone.
 */
#include "game/core/ServiceResources.h"

#include <algorithm>
#include <future>
#include <optional>

#include "engine/core/Background.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/AssetPackDelivery.h"
#include "game/core/Configuration.h"

namespace {

constexpr std::string_view Packed = "migrated/";
// Counted from 1, like the hints: `MountAssetPackResources` compares it with the size of the list
// just after a pack was added.
constexpr size_t PackOfTexts = 4;

struct State {
    std::shared_ptr<const AssetPack> base;
    // Tells "not looked yet" from "looked and found none", so that a base that is not there is
    // sought only once.
    bool hasLookedForBase = false;
    std::vector<std::shared_ptr<const AssetPack>> packs;
    ServiceResources::Status status = ServiceResources::Status::Unknown;
    ServiceResources::Error latestError = ServiceResources::Error::None;
    int mounted = 0;
};

State& Get() {
    static State state;
    return state;
}

bool IsDelivered() {
    return Configuration::PLATFORM == "mobile-android";
}

std::shared_ptr<const AssetPack> OpenIn(const std::filesystem::path& folder, const std::string& name) {
    const std::filesystem::path file = folder / (name + ".zip");
    // A zip wins over a folder of the same name. This runs on several threads at once in
    // `MountFolder`, so it must not touch the shared state.
    return AssetPack::Open(Files::Exists(file) ? file : folder / name);
}

const AssetPack* Base() {
    State& state = Get();
    if (!state.hasLookedForBase) {
        state.hasLookedForBase = true;
        state.base = OpenIn(Files::ContentFolder(), "base");
    }
    return state.base.get();
}

// Without "migrated/", in lower case.
std::string PathInPack(std::string_view path) {
    return Text::LowerAscii(Text::Replace(path, Packed, ""));
}

template <class... Arguments>
void Tell(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    if (Configuration::LogAssetPackBehavior) {
        Log::Write(Log::Level::Warning, fmt::format(text, std::forward<Arguments>(arguments)...));
    }
}

// The folders of all languages' texts, as they were found in their pack.
void DescribeGroups(const AssetPack& pack) {
    std::map<std::string, int> sizes;
    int described = 0;
    for (const AssetFile& file : pack.Below("strings/")) {
        const size_t language = file.name.find('/') + 1;
        const size_t folder = file.name.find('/', language);
        if (folder == std::string::npos || folder == language) continue;
        // For "strings/en/ui/shop.txt", `language` is 8 and `folder` is 10; the next slash stands
        // at 13, so the group is "strings/en/ui". A file right below the language has no such
        // slash and becomes a group by its whole name.
        const std::string group = file.name.substr(0, file.name.find('/', folder + 1));
        ++sizes[group];
        // Only the first five files get a line in the log, but all of them are counted.
        if (++described > 5) continue;
        Log::Warning("[ServiceResources] Added (assets/assetpacksraw/{}/{}) to group ID {}", pack.Name(), file.name,
                     group);
    }
    for (const auto& [group, size] : sizes) {
        Log::Warning("[ServiceResources] AssetGroup ID {} uses resource pack ID {} which has {} entries.", group,
                     PackOfTexts, size);
    }
}

// The pack in which a search begins, counted from 0. It goes on to the last one and never back.
size_t FirstPack(std::string_view path, int hint) {
    const auto& packs = Get().packs;
    if (!IsDelivered()) return 0;
    const bool isHinted = hint >= 1 && hint <= static_cast<int>(packs.size());
    // A hint of 3 begins at index 2, so the first two packs are not asked, whatever they hold.
    if (Configuration::AllowAssetPackLoadingHints && isHinted) return static_cast<size_t>(hint - 1);
    if (!Configuration::UseCachedAssetPackAssetNames) return 0;
    for (size_t i = 0; i < packs.size(); ++i) {
        if (packs[i] == nullptr || packs[i]->Find(path).empty()) continue;
        Tell("[ServiceResources] Cached pack found for LoadAsset: {} in pack #{}", path, i + 1);
        return i;
    }
    return 0;
}

// True when one of the pack's files was taken.
bool SearchPack(const AssetPack& pack, std::string_view path, std::span<const std::string_view> endings,
                const std::function<bool(const AssetFile&)>& take) {
    const std::span<const AssetFile> files = pack.Find(path);
    // While the behaviour is logged, a pack without the path still goes through the endings, so
    // that the log shows each path that was tried.
    if (files.empty() && !Configuration::LogAssetPackBehavior) return false;
    // The order of the endings decides which file is preferred, not the order in the pack. A file
    // that `take` refuses doesn't end the search.
    for (const std::string_view ending : endings) {
        Tell("[ServiceResources] Path: assets/assetpacksraw/{}/{}{}", pack.Name(), path, ending);
        for (const AssetFile& file : files) {
            // The sizes must add up exactly: "ui/shop" with ".txt" asks for a name of 11 letters,
            // so nothing can stand between path and ending.
            const bool isMeant = file.name.size() == path.size() + ending.size() && file.name.ends_with(ending);
            if (!isMeant || !take(file)) continue;
            Tell("[ServiceResources] FOUND for path: assets/assetpacksraw/{}/{}", pack.Name(), file.name);
            return true;
        }
    }
    return false;
}

}  // namespace

bool ServiceResources::MountFolder(const std::filesystem::path& folder) {
    State& state = Get();
    // Each has thousands of names to learn, so they are opened side by side.
    std::vector<std::future<std::shared_ptr<const AssetPack>>> opening;
    for (int i = 1; i <= CountOfPacks; ++i) {
        opening.push_back(std::async(std::launch::async, OpenIn, folder, "resources_" + std::to_string(i)));
    }
    state.base = OpenIn(folder, "base");
    state.hasLookedForBase = true;
    state.packs.clear();
    // Taken in the order in which they were started, so "resources_1" lands at index 0 no matter
    // which one is ready first.
    for (auto& pack : opening) state.packs.push_back(pack.get());
    state.mounted =
        static_cast<int>(std::ranges::count_if(state.packs, [](const auto& pack) { return pack != nullptr; }));
    state.status = state.mounted == CountOfPacks ? Status::Ready : Status::ErrorMountingPlayAssetPacks;
    state.latestError = state.mounted == CountOfPacks ? Error::None : Error::NotAllBundlesWereLoaded;
    // The status speaks of the numbered packs alone. False together with `Ready` therefore means
    // that the base is missing.
    return state.status == Status::Ready && state.base != nullptr;
}

bool ServiceResources::MountFolder() {
    return MountFolder(Files::ContentFolder());
}

void ServiceResources::Mount(std::shared_ptr<const Archive> base,
                             const std::vector<std::shared_ptr<const Archive>>& packs) {
    State& state = Get();
    const auto open = [](const std::shared_ptr<const Archive>& archive) {
        return archive ? std::make_shared<const AssetPack>(archive) : nullptr;
    };
    state = State();
    state.base = open(base);
    state.hasLookedForBase = true;
    for (const auto& archive : packs) state.packs.push_back(open(archive));
    state.mounted = static_cast<int>(packs.size());
    state.status = Status::Ready;
}

void ServiceResources::Unmount() {
    // The base counts as not looked for again, and where packs are not delivered, the next call of
    // `Packs` mounts the content folder anew.
    Get() = State();
}

void ServiceResources::StartMountingInBackground(std::vector<AndroidAssetPackData> packs) {
    Routines::Start(MountAssetPackResources(std::move(packs)), "ServiceResources");
}

Routine ServiceResources::MountAssetPackResources(std::vector<AndroidAssetPackData> packs) {
    State& state = Get();
    state.packs.clear();
    state.mounted = 0;
    state.status = Status::MountingPlayAssetPacks;
    co_await NextFrame();
    for (const AndroidAssetPackData& data : packs) {
        const std::shared_ptr<AssetPackRequest> request = data.packDownloadRequest;
        // The place is taken before the wait. If the second pack fails, the third still stands at
        // index 2, where a hint of 3 looks for it; searches in the meantime skip the null.
        state.packs.push_back(nullptr);
        co_await Until([&request] { return request->IsDone(); });
        Log::Warning("[ServiceResources] AssetPack {} will check for download request...", data.name);
        if (request->GetStatus() != AssetPackRequest::Status::Available) {
            Log::Error("[ServiceResources] AssetPack {} download request had error: {}", data.name,
                       AssetPackRequest::NameOf(request->GetError()));
            Fail(Error::PackDownloadRequestFailed);
            continue;
        }
        // Two kinds of nothing: an empty optional means that no answer has come yet, a null
        // pointer inside it that the pack could not be opened.
        const auto opened = std::make_shared<std::optional<std::shared_ptr<const AssetPack>>>();
        Background::Run([file = request->File()] { return AssetPack::Open(file); },
                        [opened](std::shared_ptr<const AssetPack> pack) { *opened = std::move(pack); });
        co_await Until([&opened] { return opened->has_value(); });
        if (**opened == nullptr) {
            Log::Error("[ServiceResources] AssetPack {} bundle load request returned null.", data.name);
            Fail(Error::BundleLoadRequestFailed);
            continue;
        }
        Log::Warning("[ServiceResources] AssetPack {} successfully loaded with bundle: {}", data.name,
                     (**opened)->Name());
        state.packs.back() = **opened;
        ++state.mounted;
        if (state.packs.size() == PackOfTexts) DescribeGroups(*state.packs.back());
    }
    // A single failure keeps `mounted` below the number of packs. The error noted in the loop is
    // then replaced by `NotAllBundlesWereLoaded`, so the particular one can be read only while the
    // routine still runs.
    if (state.mounted == static_cast<int>(packs.size())) {
        Log::Warning("[ServiceResources] All bundles successfully loaded!");
        state.status = Status::Ready;
        state.latestError = Error::None;
    } else {
        Log::Error("[ServiceResources] Failed to load all AssetPack bundles: {} out of {}", state.mounted,
                   packs.size());
        Fail(Error::NotAllBundlesWereLoaded);
    }
}

void ServiceResources::Fail(Error error) {
    Get().status = Status::ErrorMountingPlayAssetPacks;
    Get().latestError = error;
}

ServiceResources::Status ServiceResources::GetStatus() {
    return Get().status;
}

ServiceResources::Error ServiceResources::GetLatestError() {
    return Get().latestError;
}

std::string_view ServiceResources::NameOf(Error error) {
    constexpr std::string_view Names[] = {"None", "PackDownloadRequestFailed", "BundleLoadRequestFailed",
                                          "NotAllBundlesWereLoaded", "MountException"};
    // The error's number picks the name, so the names must stand in the order of the enum.
    return Names[static_cast<size_t>(error)];
}

int ServiceResources::CountMountedAssetPacks() {
    return Get().mounted;
}

bool ServiceResources::AreResourcesAvailable() {
    return Configuration::IsGameplayPlatformMobile();
}

const std::vector<std::shared_ptr<const AssetPack>>& ServiceResources::Packs() {
    // After a mount from the folder, failed packs stand in the list as null, so it is no longer
    // empty and the attempt is not repeated with each call.
    if (Get().packs.empty() && !IsDelivered()) MountFolder();
    return Get().packs;
}

std::shared_ptr<const AssetPack> ServiceResources::BasePack() {
    // `Base` comes first because it may still have to open the pack; only then is there something
    // to share.
    return Base() != nullptr ? Get().base : nullptr;
}

void ServiceResources::Search(std::string_view path, std::span<const std::string_view> endings, std::string_view kind,
                              int hint, const std::function<bool(const AssetFile&)>& take) {
    if (!path.starts_with(Packed)) {
        if (const AssetPack* base = Base()) SearchPack(*base, Text::LowerAscii(path), endings, take);
        return;
    }
    const auto& packs = Packs();
    const std::string name = PathInPack(path);
    if (endings.size() == 1) {
        Tell("[ServiceResources] Unrecognized Asset Type: {} for asset {} - using empty extensions.", kind, path);
    }
    for (size_t i = FirstPack(name, hint); i < packs.size(); ++i) {
        // `take` runs while the list is being walked by reference, so it must not mount or unmount
        // anything.
        if (packs[i] != nullptr && SearchPack(*packs[i], name, endings, take)) return;
    }
}

std::span<const AssetFile> ServiceResources::FindGroup(std::string_view path) {
    if (!path.starts_with("migrated/strings/")) return {};
    const std::string name = PathInPack(path);
    // Only a whole folder is a group: "strings/en/ui" has two slashes, while "strings/en/ui/shop"
    // has three and gets nothing.
    if (std::ranges::count(name, '/') != 2) return {};
    for (const auto& pack : Packs()) {
        // The slash at the end keeps a neighbour such as "strings/en/ui2" out. The first pack with
        // files answers alone, and the span owns none of them.
        const auto files = pack ? pack->Below(name + "/") : std::span<const AssetFile>();
        if (files.empty()) continue;
        Tell("[ServiceResources] Will loadAll ({}) with AssetGroup...", name);
        return files;
    }
    return {};
}
