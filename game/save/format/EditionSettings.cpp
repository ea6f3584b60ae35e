/*
 * Picks the settings file for the platform of this program and reports when another window already
 * has it. Choose claims the file, moves games in the console's form out of the shared file, and
 * then switches to its own, which starts as a copy of the shared one. Settings works on one
 * current file at a time, so each step relies on the file chosen last.
 */
#include "game/save/format/EditionSettings.h"

#include <optional>
#include <string>
#include <vector>

#include "engine/core/FileClaim.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "game/core/Configuration.h"

namespace {

constexpr const char* SharedFile = "settings.json";
constexpr const char* KeeperOfGames = "console-ps4";
constexpr int32_t LastSlot = 4;

std::optional<FileClaim> claim;  // on the settings of this edition, until the program ends

std::string FileOf(const std::string& platform) {
    // The platform console-ps4 gets settings-console-ps4.json, and one that doesn't begin with
    // console gets the shared file.
    return platform.starts_with("console") ? "settings-" + platform + ".json" : SharedFile;
}

Files::Path MarkOf(const std::string& file) {
    return (Files::PersistentFolder() / file).replace_extension("lock");
}

// A console's file begins as a copy of the shared one.
bool Found(const std::string& file) {
    const Files::Path &folder = Files::PersistentFolder(), path = folder / file, shared = folder / SharedFile;
    // With neither file there, nothing needs copying, and the path can be used all the same.
    if (Files::Exists(path) || !Files::Exists(shared)) return true;
    const auto bytes = Files::Read(shared);
    const std::string reason = bytes ? Files::ReplaceWith(path, *bytes, true) : "The shared ones can't be read";
    if (!reason.empty()) Log::Error("[Settings] {} could not be written: {}", path.string(), reason);
    return reason.empty();
}

struct Game {
    std::string key, text;
};

// Games that the shared file still holds in the console's form. The other form that a setting can have is JSON.
std::vector<Game> FindSharedGames() {
    std::vector<Game> games;
    for (int32_t slot = 0; slot <= LastSlot; ++slot) {
        const std::string key = "data-" + std::to_string(slot);
        const std::string text = Settings::GetText(key);
        if (!text.empty() && text.front() != '{') games.push_back({key, text});
    }
    return games;
}

bool IsInUseElsewhere(const std::string& file, const std::string& own) {
    // The own file is passed over, since this program already holds the claim on it.
    return file != own && FileClaim(MarkOf(file)).IsElsewhere();
}

// They leave the shared file only once the console's own holds them.
void MoveSharedGames(const std::string& own) {
    std::vector<Game> games = FindSharedGames();
    if (games.empty() || IsInUseElsewhere(SharedFile, own) || IsInUseElsewhere(FileOf(KeeperOfGames), own)) return;
    if (!Found(FileOf(KeeperOfGames))) return;
    Settings::UseFile(FileOf(KeeperOfGames));
    for (const Game& game : games) {
        // A game that the console's file already has in this slot is not overwritten.
        if (!Settings::Has(game.key)) Settings::SetText(game.key, game.text);
    }
    const bool isSaved = Settings::Save();
    // Games whose slot holds another text leave the list and so stay in the shared file. This has
    // to happen before the switch back, while the console's file is current.
    std::erase_if(games, [](const Game& game) { return Settings::GetText(game.key) != game.text; });
    Settings::UseFile(SharedFile);
    if (!isSaved) return;
    for (const Game& game : games) Settings::Remove(game.key);
    Settings::Save();
}

}  // namespace

bool EditionSettings::Choose() {
    const std::string own = FileOf(Configuration::PLATFORM);
    claim.reset();
    // The claim is kept even when false is returned, because CallOtherWindow needs it to reach the
    // other window.
    if (claim.emplace(MarkOf(own)).IsElsewhere()) return false;
    Settings::UseFile(SharedFile);
    MoveSharedGames(own);
    // If the copy failed, the shared file stays in use.
    if (Found(own)) Settings::UseFile(own);
    return true;
}

void EditionSettings::CallOtherWindow() {
    if (claim) claim->CallOther();
}
