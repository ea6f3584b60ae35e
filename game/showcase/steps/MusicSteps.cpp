/*
 * Lets a tour control the game's music through one step, whose first word picks an entry from a
 * table and whose later words become that entry's arguments. An unknown word ends in a TourFailure
 * before the music is touched. The same registration gives screen copies a note that names the
 * sound being heard, or an empty one in silence.
 */
#include <algorithm>

#include "engine/app/ScreenCopies.h"
#include "engine/app/Tour.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/showcase/steps/GameSteps.h"

namespace {

struct Operation {
    std::string_view name;
    void (*run)(const TourLine& line);  // what follows its name begins at the second word
};

// The usage text in AddMusic lists the same words by hand, so a new entry has to be added there
// too.
constexpr Operation Operations[] = {
    {"play", [](const TourLine& line) { AudioManager::PlayMapBGM(line.Text(1)); }},
    {"fade-in",
     [](const TourLine& line) { AudioManager::FadeInMapBGM(line.Text(1), static_cast<float>(line.Number(2))); }},
    {"fade-out", [](const TourLine& line) { AudioManager::FadeOutBGM(static_cast<float>(line.Number(1))); }},
    {"pause", [](const TourLine&) { AudioManager::TryPauseMapBGM(); }},
    {"resume", [](const TourLine&) { AudioManager::TryResumeMapBGM(); }},
    {"battle", [](const TourLine& line) { AudioManager::StartBattleTheme(line.Text(1)); }},
    {"victory", [](const TourLine&) { AudioManager::StartVictoryFanfare(); }},
    {"victory-end", [](const TourLine&) { AudioManager::StopVictoryFanfare(); }},
};

void Run(const TourLine& line) {
    const auto found = std::ranges::find(Operations, line.Text(0), &Operation::name);
    if (found == std::end(Operations)) throw TourFailure("there is no music " + line.Text(0));
    found->run(line);
}

// For copies of screens.
std::string DescribeMusic() {
    const AudioManager* music = AudioManager::Singleton();
    if (music == nullptr) return "";
    // The battle's source is asked first, so it is the one named while both are audible. A source
    // that plays at volume 0 counts as silent.
    for (const AudioSource* source : {&music->BattleBGM(), &music->MapBGM()})
        if (source->IsPlaying() && source->GetVolume() > 0) return "music: " + source->GetSound()->Name();
    return "";
}

}  // namespace

void GameSteps::AddMusic() {
    ScreenCopies::AddNote(DescribeMusic);
    Tour::AddStep("music",
                  "music play ID | fade-in ID SECONDS | fade-out SECONDS | pause | resume | battle ID | "
                  "victory | victory-end",
                  Run);
}
