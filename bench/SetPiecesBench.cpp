/*
 * Finds the longest frame in the story's set pieces and times frames of a map with weather. Enter
 * loads a map in a sample game and waits until it is ready; then a set piece is played from a
 * short text of steps, or weather is added and plain frames run. The packs have to be there, and
 * the world is cleared at the end.
 */
#include <benchmark/benchmark.h>

#include "bench/FrameMeter.h"
#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/Background.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ScreensOfMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"

namespace {

using namespace std::string_view_literals;

constexpr double SecondsAFrame = 1.0 / 60;

// None when it can't be entered.
ManagerMap* Enter(int32_t map) {
    if (!PackedContent::Load()) return nullptr;
    GameLayouts::Provide();
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SampleGame::Begin();
    SaveData& save = *SaveData::current;
    save.autoSaveEnabled = false;
    save.SetSwitches(true, 1, 6);
    // Map and position are written into the save before the scene is loaded, because the loading
    // takes its map from there.
    save.mapID = map;
    save.playerX = 12;
    save.playerY = 10;
    World::Load("SceneMap");
    SFX::PlayGenericSelect();
    // At least one frame runs before the flag is read, since the loading may not have begun by
    // then.
    do FrameLoop::RunFrame(SecondsAFrame);
    while (ManagerMap::IsBusyLoadingMap);
    // A save that names another map by now means that the wanted one was not entered.
    return save.mapID == map ? ManagerMap::instance.Get() : nullptr;
}

// The longest frame of a piece's very first showing, in processor time. Numbers among the steps are seconds.
void LongestFrameOfSetPiece(benchmark::State& state, const char* verb, const char* steps) {
    ManagerMap* map = Enter(1);
    if (map == nullptr) return state.SkipWithError("the village can't be entered");
    // As the map does whose script leads the piece.
    ReadAhead upcoming;
    // Asked for ahead and waited for below, in frames of zero seconds that let the background work
    // end without moving the game on.
    if (verb == "epilogue"sv) ScreensOfMap::Prefetch("ui-epilogue", upcoming);
    while (!Background::IsIdle()) FrameLoop::RunFrame(0);
    for (auto _ : state) {
        double longest = 0;
        std::vector<VerbLine> due;
        const auto performDue = [&] {
            // The exchange empties the list before the lines run. The same function is passed to
            // each frame, so without it the steps would be performed again in each one.
            for (const VerbLine& line : std::exchange(due, {})) map->scenes.Perform(line, map->Owner());
        };
        for (const std::string& step : Text::Split(steps, ' ')) {
            // A word gives 0 and is queued; a number plays that many seconds. "start 5 hit 3"
            // queues "dragonfall,start", performs it in the first of about 300 frames, then does
            // the same with "hit" for 3 seconds. Queued steps wait for the next number, so a text
            // of steps has to end with one.
            const float seconds = Numbers::FloatOr(step, 0);
            if (seconds == 0) due.emplace_back(fmt::format("{},{}", verb, step));
            for (double time = 0; time < seconds; time += SecondsAFrame) {
                longest = std::max(longest, FrameMeter::Run(SecondsAFrame, performDue));
                // Looked for after the first frame of each wait, when the queued steps have been
                // performed and the piece has to exist.
                if (time == 0 && map->scenes.Find(verb) == nullptr) state.SkipWithError("the piece is not there");
            }
        }
        // The meter gives milliseconds, while the benchmark takes seconds: 25 becomes 0.025.
        state.SetIterationTime(longest / 1000);
    }
    World::Clear();
}
// Manual time makes the longest frame the reported result. One iteration, because a second showing
// would no longer be the first.
#define SET_PIECE(name, verb, steps)                             \
    BENCHMARK_CAPTURE(LongestFrameOfSetPiece, name, verb, steps) \
        ->UseManualTime()                                        \
        ->Iterations(1)                                          \
        ->Unit(benchmark::kMillisecond)
SET_PIECE(prologue, "prologue", "initialize 66");
SET_PIECE(creation, "creation", "initialize enter-airship fade-in,2 8 zoom,1,1 1 zoom,4,1 2 nickname 2");
SET_PIECE(star, "dragonfall", "start 5 hit 3");
SET_PIECE(deck, "zurov-airship-battle", "initialize fade-in 3 expand,0,1 1 show-durez gfx,fx_map_explosion,0,0,2 2");
SET_PIECE(hit, "zurov-airship-hit", "initialize 22");
SET_PIECE(ferry, "palmaya", "showleft 10");
SET_PIECE(submarine, "submarine", "create godown fadein 10");
SET_PIECE(lighthouse, "zurov-final-battle",
          "initialize show-fighters star-fade-in,5 6 show-durez 1 show-vezizev 1 zoomout,6 6");
SET_PIECE(epilogue, "epilogue", "initialize 47");
SET_PIECE(credits, "credits", "showpartial,190 190");

// A frame of the sea floor, which has a weather and a liquid, with one more weather above it.
void FrameWithWeather(benchmark::State& state, const char* weather) {
    ManagerMap* map = Enter(197);
    if (map == nullptr) return state.SkipWithError("the sea floor can't be entered");
    map->worldEffects.CreateWeather(weather);
    // The map's own weather plus the added one make two, beside one liquid. With fewer, the frames
    // would be too cheap to compare.
    if (map->stage->weatherLayer->ChildCount() != 2 || map->stage->liquidLayer->ChildCount() != 1)
        state.SkipWithError("weather or liquid is missing");
    for (auto _ : state) FrameLoop::RunFrame(SecondsAFrame);
    World::Clear();
}
BENCHMARK_CAPTURE(FrameWithWeather, rain, "rain")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameWithWeather, leaves, "leaves")->Unit(benchmark::kMicrosecond);

}  // namespace
