/*
 * Fills a table of texts for one language in a chain of routines: folders come from the resource
 * tree or else from bundles, are parsed into the table, and files still absent from it are
 * borrowed from other languages before the bundles are given back. The steps of a load share one
 * `Delivery`, whose counter serves first the bundles and then the parsing, so they must run one
 * after the other. `LoadNow` takes a short way of resource tree and parsing, without bundles or
 * borrowing.
 */
#include "game/core/LanguageLoader.h"

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/ServiceResources.h"
#include "game/core/StringFolders.h"

namespace {

using TextTable = LanguageLoader::Table;

constexpr int FramesAfterLoad = 2;
constexpr int FramesAfterBundles = 10;

void Store(std::vector<StringFolders::File> files, TextTable& into) {
    for (auto& [id, lines] : files) {
        // The first file under an id stays; a second one leaves the table as it was and is only
        // logged.
        const auto [place, isNew] = into.try_emplace(id, std::move(lines));
        if (!isNew) Log::Error("Failed to add file lines to concurrent dictionary for ID: {}", place->first);
    }
}

std::vector<StringFolders::Folder> ReadBundles(const std::vector<AssetDepot::BundlePtr>& bundles) {
    std::vector<StringFolders::Folder> folders;
    for (size_t i = 0; i < bundles.size(); ++i) {
        const std::string_view name = StringFolders::Names()[i];
        if (bundles[i] == nullptr) {
            Log::Error("No string folder bundle retrieved: {}", name);
        } else {
            // Names without a bundle are left out, so this list can be shorter than the list of
            // names, and its places need not match theirs.
            folders.push_back({std::string(name), bundles[i]->LoadAll<TextAsset>()});
        }
    }
    return folders;
}

Routine UnloadBundles(std::string stringsFolder) {
    const auto names = StringFolders::Names();
    size_t count = 0;
    for (const std::string_view name : names) {
        count += AssetDepot::RemoveBundle("strings/" + stringsFolder, name, true, 0);
    }
    co_await Frames(FramesAfterBundles);
    if (count == names.size()) {
        Log::Info("Unloaded all language bundles - {} out of {}", count, names.size());
    } else {
        Log::Error("Did not unload all language bundles - {} out of {}", count, names.size());
    }
}

// What is on its way for one load. Shared with the answers, which may come later than anyone waits for them.
struct Delivery {
    std::vector<AssetDepot::BundlePtr> bundles;
    std::vector<StringFolders::Folder> folders;
    size_t missing = 0;
};
using DeliveryPtr = std::shared_ptr<Delivery>;

// A folder that nobody can deliver leaves its texts missing and holds nothing up.
Routine LoadBundles(std::string stringsFolder, bool isAsync, DeliveryPtr delivery) {
    const auto names = StringFolders::Names();
    delivery->bundles.resize(names.size());
    // Set to the full count before the first request, so that an answer which comes at once can't
    // bring it to 0 while others have yet to be asked for. Without `isAsync` it is 0 and the wait
    // below ends at its first check.
    delivery->missing = isAsync ? names.size() : 0;
    for (size_t i = 0; i < names.size(); ++i) {
        if (isAsync) {
            AssetDepot::RetrieveStringsFolderAsync(stringsFolder, names[i],
                                                   [delivery, i](AssetDepot::BundlePtr bundle) {
                                                       delivery->bundles[i] = std::move(bundle);
                                                       --delivery->missing;
                                                   });
        } else {
            delivery->bundles[i] = AssetDepot::RetrieveStringsFolder(stringsFolder, names[i]);
        }
    }
    co_await Until([&delivery] { return delivery->missing == 0; });
    delivery->folders = ReadBundles(delivery->bundles);
}

Routine ParseFolders(bool isAsync, DeliveryPtr delivery, std::shared_ptr<TextTable> into) {
    // The work in the background reads the folders by their place, so the list must stay as it is
    // until the counter is back at 0.
    const size_t count = delivery->folders.size();
    delivery->missing = isAsync ? count : 0;
    for (size_t i = 0; i < count; ++i) {
        if (isAsync) {
            Background::Run([delivery, i] { return StringFolders::Parse(delivery->folders[i]); },
                            [delivery, into](std::vector<StringFolders::File> files) {
                                Store(std::move(files), *into);
                                --delivery->missing;
                            });
        } else {
            Store(StringFolders::Parse(delivery->folders[i]), *into);
        }
    }
    co_await Until([&delivery] { return delivery->missing == 0; });
}

void Borrow(const std::string& id, const DatabaseLanguages::Entry& language, TextTable& into) {
    for (const std::string& name : Configuration::SUPPORTED_LANGUAGES) {
        const DatabaseLanguages::Entry* other = DatabaseLanguages::Get(name);
        if (other == nullptr || other->id == language.id) continue;
        const std::string path = fmt::format("migrated/strings/{}/{}", other->stringsFolder, id);
        const auto text = ServiceResources::LoadAsset<TextAsset>(path);
        if (!text) continue;
        Log::Error("[GameStrings] The texts \"{}\" are damaged in {} and shown in {}", id, language.id, name);
        // For the id "ui/shop" the folder is "ui". The first other language that has the file ends
        // the search, so the order of SUPPORTED_LANGUAGES decides who lends.
        return Store(StringFolders::Parse({id.substr(0, id.find('/')), {text}}), into);
    }
}

// What is damaged in one language is read in another.
void BorrowDamaged(const DatabaseLanguages::Entry& language, TextTable& into) {
    const std::string folder = "strings/" + language.stringsFolder + "/";
    for (const auto& pack : ServiceResources::Packs()) {
        for (const AssetFile& file : pack ? pack->Below(folder) : std::span<const AssetFile>()) {
            // With a `stringsFolder` of "en", the 11 letters of "strings/en/" are cut from
            // "strings/en/ui/shop", which leaves the id "ui/shop".
            const std::string id(file.Path().substr(folder.size()));
            if (!into.contains(id)) Borrow(id, language, into);
        }
    }
}

}  // namespace

Routine LanguageLoader::Load(DatabaseLanguages::Entry language, bool isAsync, std::shared_ptr<TextTable> into) {
    const auto delivery = std::make_shared<Delivery>();
    if (Configuration::ShouldUseResourcesForStrings()) {
        delivery->folders = StringFolders::ReadResources(language.stringsFolder);
    }
    // Noted before `LoadBundles` fills the same list; asked afterwards, it would be false and the
    // bundles would never be unloaded.
    const bool usesBundles = delivery->folders.empty();
    if (usesBundles) co_await LoadBundles(language.stringsFolder, isAsync, delivery);
    co_await ParseFolders(isAsync, delivery, into);
    // Must follow the parsing: any earlier, texts that are still on their way would be taken for
    // damaged ones.
    BorrowDamaged(language, *into);
    co_await Frames(FramesAfterLoad);
    if (usesBundles) co_await UnloadBundles(language.stringsFolder);
}

LanguageLoader::Table LanguageLoader::LoadNow(const DatabaseLanguages::Entry& language) {
    TextTable table;
    for (const StringFolders::Folder& folder : StringFolders::ReadResources(language.stringsFolder)) {
        Store(StringFolders::Parse(folder), table);
    }
    return table;
}
