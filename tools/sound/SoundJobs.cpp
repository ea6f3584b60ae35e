#include "tools/sound/SoundJobs.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/Digest.h"
#include "game/core/Configuration.h"
#include "tools/builder/Job.h"
#include "tools/sound/AudioFiles.h"
#include "tools/sound/CryBook.h"
#include "tools/sound/Loudness.h"
#include "tools/sound/Orchestra.h"
#include "tools/sound/Score.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/sound/Synthesizer.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SpeciesBook.h"

namespace {

constexpr int Rate = 32000;
constexpr int CryRate = 24000;
constexpr double Level = -15;  // dB, at the loudest moment

constexpr std::string_view Music = "music/";
constexpr std::string_view End = ".txt";
constexpr double MusicLevel = -19;     // dB, on the average
constexpr float MusicQuality = 0.25f;  // the least that keeps all up to half of the rate

constexpr std::string_view Ambience = "sounds/ambience.txt";
constexpr double AmbienceLevel = -32;  // dB, on the average

// Cuts off what nobody hears at the end, and lets the rest end gently.
void Trim(std::vector<float>& samples) {
    constexpr size_t Gentle = 1600;
    float peak = 0;
    for (const float sample : samples) peak = std::max(peak, std::abs(sample));
    while (!samples.empty() && std::abs(samples.back()) < peak * 0.008f) samples.pop_back();
    const size_t count = std::min(Gentle, samples.size() / 8);
    for (size_t i = 0; i < count; i++) {
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(count);
    }
}

Recording Record(const SoundRecipe& sound, std::string_view name, int rate = Rate) {
    const int seed = static_cast<int>(Digest::Fast(name) & 0x7fffffff);
    Recording recording{rate, {Synthesizer::Play(sound, rate, seed)}};
    if (sound.loop == 0) Trim(recording.channels[0]);
    Mastering::Raise(recording, Level + sound.level - Loudness::Strongest(recording), sound.loop > 0);
    return recording;
}

// A quarter of the size, unless it sounds of too many sparks: those don't survive the packing.
std::string WriteSmall(const Recording& recording) {
    constexpr double Heard = 0.25;
    std::string packed = AudioFiles::WritePacked(recording);
    const double lost = Loudness::Strongest(recording) - Loudness::Strongest(AudioFiles::Read(packed));
    return std::abs(lost) < Heard ? std::move(packed) : AudioFiles::WriteExact(recording);
}

// All sounds of one file in content/sounds/ become the folder of the same name.
void MakeSounds(ContentSource& source, const std::string& set, bool isPacked) {
    const std::string file = "sounds/" + set + ".txt";
    SoundRecipe::ByName sounds;
    SoundRecipe::ReadAll(source.ReadText(file), sounds,
                         [&](int line, const std::string& reason) { source.Fail(file, line, reason); });
    if (!source.Output().Findings().empty()) return;
    for (const auto& [name, sound] : sounds) {
        source.Output().Add(fmt::format("migrated/sfx-{}/{}.wav", set, name),
                            isPacked ? WriteSmall(Record(sound, name)) : AudioFiles::WriteExact(Record(sound, name)));
    }
}

// What a place sounds like all the time. Each loop becomes a track "ambience/NAME", which lies far below the music.
void MakeAmbience(ContentSource& source) {
    SoundRecipe::ByName sounds;
    SoundRecipe::ReadAll(source.ReadText(Ambience), sounds, [&](int line, const std::string& reason) {
        source.Fail(std::string(Ambience), line, reason);
    });
    if (!source.Output().Findings().empty()) return;
    for (const auto& [name, sound] : sounds) {
        const int seed = static_cast<int>(Digest::Fast(name) & 0x7fffffff);
        Recording recording{Rate, {Synthesizer::Play(sound, Rate, seed)}};
        Mastering::Raise(recording, AmbienceLevel + sound.level - Loudness::Average(recording), true);
        // In a hum, every trace of packing would be heard where it begins again.
        source.Output().Add("migrated/bgm/ambience/" + name, AudioFiles::WriteExact(recording));
    }
}

void MakeCries(ContentSource& source, const std::string& element) {
    const CryBook cries(source);
    ContentSource unheard = source.Unheard();
    const SpeciesBook book(unheard);
    for (const Species& species : book.All()) {
        if (species.family->element != element || !source.Output().Findings().empty()) continue;
        source.Output().Add(fmt::format("migrated/sfx-grunts/{}.wav", species.id),
                            WriteSmall(Record(cries.CryOf(species), species.id, CryRate)));
    }
}

std::string TrackOf(const std::string& file) {
    return file.substr(Music.size(), file.size() - Music.size() - End.size());
}

// How loud the game plays what isn't the music of maps and battles, as long as the player leaves the settings alone.
struct Scene {
    std::string_view tracks;  // how their names begin
    double volume;            // 1: as it was recorded
    double wanted = 0;        // dB, against all other music
};
constexpr double UsualSetting = 0.5;
constexpr Scene Scenes[] = {
    // Also accompanies the credits, as the music of a map, and stands between the two.
    {"title/theme", Configuration::MASTER_VOLUME_TITLE * 0.5, -1.5},
    // The narrator stands out from the music below.
    {"story/prologue", Configuration::MASTER_VOLUME_PROLOGUE * 0.825, -5},
    {"voices/prologue", Configuration::MASTER_VOLUME_PROLOGUE},
    {"voices/epilogue", Configuration::MASTER_VOLUME_GENERAL},
    {"brol/evolution-buildup", Configuration::MASTER_VOLUME_GENERAL * 0.75},
};

// What the game turns down is made louder by as much.
double LevelOf(const std::string& file) {
    const std::string track = TrackOf(file);
    const auto gain = [](double volume) { return 20 * std::log10(volume); };
    for (const Scene& scene : Scenes) {
        if (track.starts_with(scene.tracks))
            return MusicLevel + scene.wanted -
                   gain(scene.volume / (Configuration::MASTER_VOLUME_GENERAL * UsualSetting));
    }
    const auto adjustment = Configuration::AUDIO_MAP_ADJUSTMENTS.find(track);
    const bool isAdjusted = adjustment != Configuration::AUDIO_MAP_ADJUSTMENTS.end();
    return isAdjusted ? MusicLevel - gain(adjustment->second / Configuration::MASTER_VOLUME_GENERAL) : MusicLevel;
}

// "music/rudo/shop.txt" becomes the track "rudo/shop". The game turns its own volume up for some tracks and down for
// others; the recordings make up for that, so that in the end all are equally loud.
void MakeMusic(ContentSource& source, const std::string& file) {
    const std::string track = TrackOf(file);
    const Score score(source.ReadText(file),
                      [&](int line, const std::string& reason) { source.Fail(file, line, reason); });
    if (!source.Output().Findings().empty()) return;
    Orchestra::Music music = Orchestra::Play(score);
    const double more = LevelOf(file) - Loudness::Average(music.body);
    for (Recording* part : {&music.intro, &music.body}) {
        if (part->Size() == 0) continue;
        Mastering::Raise(*part, more, score.Loops() && part == &music.body);
        source.Output().Add(fmt::format("migrated/bgm/{}{}", track, part == &music.intro ? "-intro" : ""),
                            AudioFiles::WriteOgg(*part, MusicQuality));
    }
}

}  // namespace

void AddSoundJobs(JobList& jobs) {
    // What one hears all the time is kept as it is; among thunder and roars nobody hears what packing costs.
    const std::pair<std::string, bool> sets[] = {{"common", false}, {"skills", true}};
    for (const auto& [set, isPacked] : sets) {
        jobs.Add({.name = "sounds " + set,
                  .sources = {"sounds/" + set + ".txt"},
                  .make = [set = set, isPacked = isPacked, content = jobs.Content()](JobOutput& output) {
                      ContentSource source(content, output);
                      MakeSounds(source, set, isPacked);
                  }});
    }
    jobs.Add({.name = "sounds ambience",
              .sources = {std::string(Ambience)},
              .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  MakeAmbience(source);
              }});
    for (const std::string element :
         {"normal", "fire", "water", "plant", "electric", "mineral", "wind", "psychic", "ghost"}) {
        jobs.Add({.name = "cries " + element,
                  .sources = {"sounds/cries.txt", "species"},
                  .make = [element, content = jobs.Content()](JobOutput& output) {
                      ContentSource source(content, output);
                      MakeCries(source, element);
                  }});
    }
    JobOutput none;
    for (const std::string& file : ContentSource(jobs.Content(), none).List(Music, End)) {
        jobs.Add({.name = file,
                  .sources = {file},
                  .settings = std::to_string(LevelOf(file)),
                  .make = [file, content = jobs.Content()](JobOutput& output) {
                      ContentSource source(content, output);
                      MakeMusic(source, file);
                  }});
    }
}
