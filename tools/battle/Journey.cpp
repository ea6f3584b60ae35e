/*
 * Turns a folder of kept games into a list of meetings, and brings any one of them back to life.
 * Read tries every file with Resume, which replaces the current game, so the last file's game is
 * in place afterwards. Whoever wants a battle resumes a meeting first and then calls Meet, which
 * builds both sides from the game that is current at that moment.
 */
#include "tools/battle/Journey.h"

#include <algorithm>
#include <set>

#include "engine/core/Files.h"
#include "game/battle/rules/Opponents.h"
#include "game/core/BinaryReader.h"
#include "game/save/SaveData.h"

std::string Journey::Read(const std::filesystem::path& folder) {
    std::error_code error;
    // The set sorts the paths, since a directory is listed in no certain order; the padded numbers
    // then give the order of the meetings.
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) files.insert(entry.path());
    if (error) return folder.string() + " can't be read";
    for (const std::filesystem::path& file : files) {
        // "012_tamer-5-11.dat"
        const std::string name = file.stem().string();
        // Gives "tamer-5-11" here. A name without an underscore is looked up whole, as npos + 1
        // wraps to 0.
        const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(name.substr(name.find('_') + 1));
        const std::string bytes = Files::Read(file).value_or("");
        if (tamer == nullptr || !Resume(bytes)) return file.string() + " is no game before a battle";
        meetings.push_back({tamer, bytes});
    }
    return "";
}

bool Journey::Resume(const std::string& bytes, int32_t harder) {
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData& game = *SaveData::current;
    BinaryReader reader(bytes);
    if (SaveData::ExtractDataAsBINARY(1, game, reader) != SaveData::BinaryExtractionReport::SUCCESS) return false;
    if (harder <= 0) return true;
    game.custom.SetActive(true);
    game.custom.variables[Custom::SETTING_ID::difficulty_extra_weight] = harder;
    for (const UnitPtr& unit : game.party.units) {
        // With 5 levels more and a cap of 50, level 48 becomes 50.
        unit->level = std::min(unit->level + harder, game.GetLevelCap());
        unit->RecalculateInternalStats();
        unit->Restore(true);
    }
    return true;
}

InitializationProfile Journey::Meet(const DatabaseTamers::Entry& tamer) {
    const std::shared_ptr<SaveData> game = SaveData::current;
    return {.tamerData = &tamer,
            .playerParty = {game, &game->party},
            .enemyParty = Opponents::PartyOf(tamer, *game),
            .wildBattle = tamer.isWild,
            .canUseItems = tamer.allowedItems,
            .canUseParty = tamer.allowedParty,
            .scene = tamer.scene};
}
