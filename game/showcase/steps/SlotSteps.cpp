/*
 * Prepares save slots in good and bad conditions, and a disk that takes no more, so that a tour
 * can show how the game deals with them. A slot is always cleared first and then filled by the
 * function that the table holds for the requested word. Most contents start from a sample story
 * written through the game's own saving, which the unreadable ones then change on disk.
 */
#include <sys/resource.h>

#include <algorithm>
#include <filesystem>

#include "engine/app/Tour.h"
#include "engine/core/Files.h"
#include "game/core/Switches.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"
#include "game/showcase/steps/GameSteps.h"

namespace {

using Path = std::filesystem::path;

void WriteStory(int32_t slot) {
    // The sample game takes the place of the current one just for the writing. The running game is
    // put back before a failure is thrown, so it survives either way.
    const auto playing = SaveData::current;
    SampleGame::Begin();
    const bool isWritten = SaveData::SaveCurrent(slot);
    SaveData::current = playing;
    if (!isWritten) throw TourFailure("the slot could not be written");
}

// Stories that can't be read are made of one that can.
void Spoil(int32_t slot, void (*spoil)(std::string& bytes)) {
    WriteStory(slot);
    const Path path = SaveData::ComputeDataSavePathForDesktopAndMobile(slot);
    std::string bytes = Files::Read(path).value_or("");
    spoil(bytes);
    Files::ReplaceWith(path, bytes);
}

// What is no file can neither be read nor deleted.
void Block(int32_t slot) {
    // A folder stands where the file should be, and the folder inside keeps it from being empty,
    // so a plain removal of a single path fails too.
    std::filesystem::create_directories(SaveData::ComputeDataSavePathForDesktopAndMobile(slot) / "full");
}

void WonStory(int32_t slot) {
    WriteStory(slot);
    const auto save = SaveData::RetrieveSaveData(slot);
    save->SetSwitch(Switches::StoryWon, true);
    SaveData::PerformSaveData(slot, *save);
}

// "damaged" keeps the first half of the bytes, 500 of 1000, and "newer" raises the first byte by
// one. "empty" has nothing to do, since the slot was cleared before.
constexpr std::pair<std::string_view, void (*)(int32_t slot)> Contents[] = {
    {"empty", [](int32_t) {}},
    {"story", WriteStory},
    {"won", WonStory},
    {"damaged", [](int32_t slot) { Spoil(slot, [](std::string& bytes) { bytes.resize(bytes.size() / 2); }); }},
    {"newer", [](int32_t slot) { Spoil(slot, [](std::string& bytes) { ++bytes[0]; }); }},
    {"stuck", Block},
};

void PrepareSlot(const TourLine& line) {
    const auto slot = line.Integer(0);
    const auto content = std::ranges::find(Contents, line.Text(1), [](const auto& entry) { return entry.first; });
    if (content == std::end(Contents)) throw TourFailure("no slot holds " + line.Text(1));
    std::error_code error;
    // Removes a whole folder as well as a file, and so also clears what "stuck" left behind. A
    // slot that holds nothing is no error.
    std::filesystem::remove_all(SaveData::ComputeDataSavePathForDesktopAndMobile(slot), error);
    content->second(slot);
}

// Files can't grow any more, as on a full disk.
void FillDisk(const TourLine& line) {
    constexpr rlim_t NextToNothing = 350;  // less than any saved game
    struct rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit changes. The hard one stays, so the process may raise its own limit back
    // to it later; any word but "full" does that. The limit holds for the whole process, not just
    // for saves.
    limit.rlim_cur = line.Text(0) == "full" ? NextToNothing : limit.rlim_max;
    setrlimit(RLIMIT_FSIZE, &limit);
}

}  // namespace

void GameSteps::AddSlots() {
    Tour::AddStep("slot", "slot NUMBER empty|story|won|damaged|newer|stuck", PrepareSlot);
    Tour::AddStep("disk", "disk full|free", FillDisk);
}
