#include <cstdio>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/ScratchFolder.h"
#include "game/save/SaveData.h"
#include "tools/builder/Verbs.h"
#include "tools/checks/HourOfPlay.h"

namespace {

constexpr int32_t UsualHourSeed = 1;
constexpr int32_t Slot = 1;

int errors = 0;

// Everything that the tables and the rules complain about counts against the hour.
void CountErrors(Log::Level level, std::string_view) {
    if (level == Log::Level::Error) ++errors;
}

// Whether the game is the same after it has been in a slot.
bool SurvivesItsSlot(SaveData& save) {
    // Loading decides about these two.
    save.SetSwitch(1001, true);
    save.RefreshPlayerGender();
    const std::string before = save.ComputeInformation();
    if (!SaveData::PerformSaveData(Slot, save)) return false;
    const auto read = SaveData::RetrieveSaveData(Slot);
    const std::string after = read->ComputeInformation();
    std::printf("\n%s", after.c_str());
    return !read->HasErrors() && before == after;
}

}  // namespace

int Verbs::Hour(const std::vector<std::string>& words) {
    Log::SetListener(CountErrors);
    Random::SeedAll(words.empty() ? UsualHourSeed : Numbers::IntOr(words[0]));
    if (!LoadGame() || errors > 0) {
        std::puts("the tables are not in order");
        return 1;
    }
    const auto save =
        HourOfPlay::Play([](std::string_view line) { std::printf("%.*s\n", int(line.size()), line.data()); });
    const ScratchFolder folder;
    Files::SetPersistentFolder(folder.Path());
    const bool isSame = SurvivesItsSlot(*save);
    std::puts(isSame ? "saved and loaded: the same game" : "saved and loaded: not the same game");
    return isSame && errors == 0 ? 0 : 1;
}
