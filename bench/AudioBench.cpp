#include <benchmark/benchmark.h>

#include <vector>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/Playback.h"
#include "engine/gallery/GallerySounds.h"

namespace {

// A frame with the music and all sound effects playing at once, mixing included.
void BusyFrame(benchmark::State& state) {
    AudioDevice::Close();
    AudioDevice::UseMemory();
    const auto tune = GallerySounds::Find("gallery/tune");
    std::vector<Playback> playbacks(21);
    for (Playback& playback : playbacks) playback.Start({tune, true});
    for (auto _ : state) AudioDevice::Advance(0.025);
    playbacks.clear();
    AudioDevice::Close();
}
BENCHMARK(BusyFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
