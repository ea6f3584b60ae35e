#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Playback;
class Sound;

// Where everything that is heard comes together: the machine's own device, or one in memory that gives the same samples
// whatever the machine. The latter moves on by each frame's own duration; scripted runs and machines without sound use
// it.
class AudioDevice {
  public:
    // To be chosen before anything plays.
    static void UseMemory();
    // Goes over to the machine's own as soon as it is found. A recording stays in memory.
    static void LeaveMemory();
    // Writes what is heard to a file (wav, flac or ogg by its name), which needs the device in memory.
    static void Record(const std::string& path);

    // Looks for the machine's own while the program starts, so that the first sound finds it.
    static void Prepare();
    // Opened when the first sound plays. False while nothing can be heard, which the log tells once.
    static bool Open();
    static void SetVolume(float volume);
    static float Volume();

    // The names of all sounds that play at this moment, for those who check instead of listening.
    static std::vector<std::string> Playing();

    // Once a frame: feeds what plays, and moves the device in memory on.
    static void Advance(double seconds);
    static void Close();

    // Music whose scene has ended plays until the next step, in case that somebody takes it over.
    static void Leave(std::unique_ptr<Playback> playback);
    static std::unique_ptr<Playback> TakeOver(const Sound& sound);  // none unless it is just being left

  private:
    friend class Playback;
    static void Add(Playback& playback);
    static void Remove(Playback& playback);
    static void Note(Playback& playback, const std::string& sound);  // plays this one from here on
    // Takes over a source that nobody needs any more, with what is left of its samples.
    static void FadeAway(uint32_t source, std::vector<uint32_t> buffers, double seconds);
};
