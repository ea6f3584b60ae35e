/*
 * Makes saves that start at a chosen point of the story, or reads them from an asset, and writes
 * them to slots. MakeCheckpoint fills a new save from one row of a table; WriteCheckpoint and
 * WriteRichGame then make it the current game through Preparation while they add to it and save
 * it, after which the running game is put back. A checkpoint, import or teleport that was written
 * ends in GoToTitle, which drops the running game.
 */
#include "game/devtools/menu/PreparedSaves.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "game/core/BinaryReader.h"
#include "game/core/ServiceResources.h"
#include "game/devtools/menu/SaveEdits.h"
#include "game/devtools/menu/UIDebugger.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/overworld/MapLoader.h"

namespace {

constexpr int32_t TestSlot = 4, SecondTestSlot = 3;
// The upper end of what a checkpoint clears. A switch above it keeps the value a new SaveData
// gives it.
constexpr int32_t HighestSwitch = 1500;
constexpr int32_t CompanionLevel = 5, RichLevel = 95, RichCoins = 50000, RichItems = 200;

// Which switches are on beside those of the main story; each stage has those of the one before.
enum class Stage { Beginning, Early, Middle, Late, Finale };
struct SwitchRange {
    Stage from;
    int32_t first, last;
};
// The first stage at which each range is on; it stays on in later stages. 349 is listed twice,
// alone from Late and with 350 and 351 from Finale. 547 is left out between two ranges and so
// stays off.
constexpr SwitchRange SideSwitches[] = {{Stage::Middle, 401, 420}, {Stage::Late, 501, 546}, {Stage::Late, 548, 689},
                                        {Stage::Late, 335, 343},   {Stage::Late, 349, 349}, {Stage::Late, 358, 367},
                                        {Stage::Finale, 349, 351}};

struct Checkpoint {
    std::string_view name;
    Maps::Place place;
    int32_t lastSwitch;  // of the main story, which counts from 1
    Stage stage;
};
constexpr Checkpoint Checkpoints[] = {
    {"StarterSelection", {8, 10, 1}, 5, Stage::Beginning},
    {"CaptureTutorial", {11, 16, 22}, 9, Stage::Early},
    {"EarlyGame", {5, 18, 14}, 13, Stage::Early},
    {"FrozenCavern", {35, 10, 11}, 28, Stage::Early},
    {"Alfred", {46, 11, 21}, 44, Stage::Middle},
    {"MegaDarkness", {52, 6, 11}, 55, Stage::Middle},
    {"Endgame", {24, 10, 15}, 315, Stage::Late},
    {"ToIgnitia", {65, 1, 15}, 58, Stage::Middle},
    {"CinderhornFight", {74, 20, 10}, 74, Stage::Middle},
    {"XandersDrake", {112, 7, 11}, 98, Stage::Middle},
    {"ZurovReveal", {118, 11, 6}, 113, Stage::Middle},
    {"SkyFall", {130, 10, 6}, 113, Stage::Middle},
    {"FrozenBunker", {160, 5, 15}, 123, Stage::Middle},
    {"ToCadium", {177, 15, 14}, 154, Stage::Middle},
    {"LateraiRevelation", {223, 10, 22}, 188, Stage::Middle},
    {"Deathrays", {276, 12, 1}, 290, Stage::Middle},
    {"JunglowPlan", {254, 12, 13}, 218, Stage::Middle},
    {"CadiumMiasmord", {265, 7, 4}, 267, Stage::Middle},
    {"ZurovTower", {458, 11, 7}, 324, Stage::Finale},
    {"ZurovMountain", {463, 8, 10}, 327, Stage::Finale},
    {"PostGame", {458, 12, 7}, 332, Stage::Finale},
};

const Checkpoint& Find(std::string_view name) {
    // The name must be one of the table's, as the result of the search is dereferenced at once.
    return *std::ranges::find(Checkpoints, name, &Checkpoint::name);
}

void Put(SaveData& save, Maps::Place wanted) {
    // If no free place is found, the wanted one is used as it is.
    const Maps::Place place = MapLoader::FindFreePlace(wanted).value_or(wanted);
    save.mapID = place.map;
    save.playerX = place.x;
    save.playerY = place.y;
}

// Makes a game the current one for a while, so that new creatures follow its rules.
class Preparation {
  public:
    explicit Preparation(std::shared_ptr<SaveData> save)
        : running_(std::exchange(SaveData::current, std::move(save))) {}
    ~Preparation() { SaveData::current = running_; }

  private:
    std::shared_ptr<SaveData> running_;
};

// Writes nothing itself, so whatever is to be kept must have been saved before.
void GoToTitle(UIDebugger& menu) {
    menu.Close();
    AudioManager::Reset();
    World::Load("SceneTitle");
    SaveData::current = nullptr;
}

void WriteRichGame(std::string_view name, int32_t slot) {
    // If the slot can't be cleared, nothing is built and the current game is never swapped.
    if (!SaveData::DeleteSaveData(slot)) return;
    const Preparation preparation(PreparedSaves::MakeCheckpoint(name, slot));
    SaveData& save = *SaveData::current;
    SaveEdits::SetStrongParty(save, RichLevel);
    SaveEdits::GiveCoins(save, RichCoins);
    SaveEdits::GiveEveryAtLevel(save, RichLevel);
    if (slot == TestSlot) {
        SaveEdits::GiveAllItems(save, SaveEdits::Specials::With, RichItems);
    } else {
        for (const char* item : {"elixir-max", "lumotrap-golden", "lumotrap-regular"})
            save.inventory.AddItem(item, RichItems);
    }
    SaveData::SaveCurrent();
}

}  // namespace

std::shared_ptr<SaveData> PreparedSaves::MakeCheckpoint(std::string_view name, int32_t slot) {
    const Checkpoint& checkpoint = Find(name);
    const auto save = std::make_shared<SaveData>(slot);
    save->playerName = name;
    Put(*save, checkpoint.place);
    // Everything is cleared first, then the story and side ranges are turned on; the other way
    // round would wipe them. "Alfred" has 44 and Middle, so 1 to 44 and 401 to 420 end up on and
    // the rest up to 1500 off.
    save->SetSwitches(false, 1, HighestSwitch);
    save->SetSwitches(true, 1, checkpoint.lastSwitch);
    for (const SwitchRange& range : SideSwitches) {
        if (checkpoint.stage >= range.from) save->SetSwitches(true, range.first, range.last);
    }
    save->equipment.ResetEquipment();
    return save;
}

void PreparedSaves::WriteCheckpoint(UIDebugger& menu, std::string_view name) {
    {
        // The inner block makes Preparation put the running game back before GoToTitle drops it.
        // In one scope, its destructor would run last and bring the old game back at the title.
        // The early return on a failed save restores the running game the same way.
        const Preparation preparation(MakeCheckpoint(name, TestSlot));
        if (Find(name).stage != Stage::Beginning)
            SaveData::current->party.units.push_back(Unit::Create("pippo", CompanionLevel, false));
        if (!SaveData::SaveCurrent()) return;
    }
    GoToTitle(menu);
}

void PreparedSaves::Import(UIDebugger& menu, std::string_view file) {
    using Report = SaveData::BinaryExtractionReport;
    const auto save = std::make_shared<SaveData>(TestSlot);
    // Stays NONE when the asset is missing, so that case is reported like a failed extraction.
    Report report = Report::NONE;
    if (const TextAsset asset = ServiceResources::LoadAsset<TextAsset>(fmt::format("debug_save_files/{}", file))) {
        BinaryReader reader(asset.Text());
        report = SaveData::ExtractDataAsBINARY(TestSlot, *save, reader);
    }
    if (report != Report::SUCCESS)
        return menu.Tell(fmt::format("Failed to extract. Report: {}", SaveData::NameOf(report)),
                         UIDebugger::QuickClose);
    // The callback shares ownership of the extracted save, which would otherwise be destroyed when
    // this function returns. The menu is held by reference and must outlive the message.
    menu.Tell("Successfully extracted. Now saving...", UIDebugger::QuickClose, [&menu, save] {
        if (SaveData::PerformSaveData(TestSlot, *save)) GoToTitle(menu);
    });
}

void PreparedSaves::Teleport(UIDebugger& menu, Maps::Place place) {
    if (!SaveData::current) return;
    SaveData& save = *SaveData::current;
    // A copy of the three values, not references, so a failed save can put the hero back where he
    // stood.
    const auto before = std::tuple(save.mapID, save.playerX, save.playerY);
    Put(save, place);
    if (SaveData::SaveCurrent()) return GoToTitle(menu);
    std::tie(save.mapID, save.playerX, save.playerY) = before;
}

// Each slot is handled alone: if one can't be cleared, the other is still tried.
void PreparedSaves::WriteRichGames() {
    WriteRichGame("EarlyGame", SecondTestSlot);
    WriteRichGame("Endgame", TestSlot);
}
