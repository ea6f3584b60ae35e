#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Routine.h"

// What happens between the program's start and the title, one step a frame. Each library adds its own steps; their
// order is fixed here, since a table may read all those of earlier steps:
//
//     Startup::Add(Startup::Step::Skills, "DatabaseSkills", DatabaseSkills::Initialize);
//
// A step to which nobody adds anything is passed over.
class Startup {
  public:
    enum class Step {
        Services,  // when the start-up object comes to life, all in one frame
        Base,      // paths, rate of frames
        Languages,
        FirstVolume,
        LanguageSetup,
        TitleBundle,
        DataBundle,
        SoundEffects,
        Quests,
        Skills,
        Warpstones,
        Maps,
        Resolutions,
        Elements,
        Rarity,
        Items,
        Monsters,
        SkeletonPreloading,
        Distribution,
        Journal,
        Shops,
        Trades,
        Avatars,
        Pets,
        Tamers,
        Crafters,
        Difficulty,
        Postprocessing,
        Nameboxes,
        Input,
        SkeletonMaterial,
        Fonts,
        NakedFont,
        StrokeFont,
        FallbackFonts,
        MasterVolume,
        CollectionRewards,
        Count
    };

    // Done when it returns. Then `message` is logged with the time that it took, unless it is empty.
    static void Add(Step step, std::string message, std::function<void()> work);
    // Done when it calls `done`, which it does exactly once, whatever happens.
    using Done = std::function<void()>;
    static void AddWaiting(Step step, std::string message, std::function<void(Done done)> work);

    // What a step has to do, at once.
    static void Do(Step step);
    // All steps from one to another, one a frame.
    static Routine Run(Step first, Step last);
    // For tools and tests: all steps that were added, before it returns.
    static void RunNow();

    // Logs how long it took since the last ping. Silent before the clock was started and after it was stopped.
    static void StartStopwatch();
    static void KillStopwatch();
    static void PingStopwatch(std::string_view message);
};
