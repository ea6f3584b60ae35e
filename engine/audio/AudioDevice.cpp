#include "AudioDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <vector>

#include "Log.h"
#include "Playback.h"

namespace {

constexpr int MemoryRate = 48000;

struct State {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool inMemory = false;
    bool failed = false;
    float volume = 1;
    double rest = 0;  // of a sample, from frame to frame
    std::vector<int16_t> samples;
    SNDFILE* recording = nullptr;
    std::vector<Playback*> playbacks;
};

State& Get() {
    static State state;
    return state;
}

void EndRecording() {
    if (Get().recording != nullptr) sf_close(Get().recording);
    Get().recording = nullptr;
}

bool OpenMemory() {
    State& state = Get();
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    state.inMemory = true;
    state.device = open != nullptr ? open(nullptr) : nullptr;
    if (state.device == nullptr) return false;
    const ALCint wanted[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             MemoryRate,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             0};
    state.context = alcCreateContext(state.device, wanted);
    return state.context != nullptr;
}

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

// A machine without sound is told of in one line of our own; the libraries below would write ten.
void QuietenLibraries() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    void* alsa = dlopen("libasound.so.2", RTLD_NOW);
    if (alsa == nullptr) return;
    const auto setHandler = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(alsa, "snd_lib_error_set_handler"));
    if (setHandler != nullptr) setHandler(SayNothing);
}

bool OpenReal() {
    State& state = Get();
    QuietenLibraries();
    state.device = alcOpenDevice(nullptr);
    if (state.device == nullptr) return false;
    const ALCint wanted[] = {ALC_HRTF_SOFT, ALC_FALSE, 0};
    state.context = alcCreateContext(state.device, wanted);
    return state.context != nullptr;
}

void CloseDevice() {
    State& state = Get();
    alcMakeContextCurrent(nullptr);
    if (state.context != nullptr) alcDestroyContext(state.context);
    if (state.device != nullptr) alcCloseDevice(state.device);
    state.context = nullptr;
    state.device = nullptr;
}

// A device can go away while the game runs. What played goes on in memory, so that whoever waits for its end still
// meets it.
void ReplaceLostDevice() {
    State& state = Get();
    ALCint connected = ALC_TRUE;
    if (!state.inMemory) alcGetIntegerv(state.device, ALC_CONNECTED, 1, &connected);
    if (connected == ALC_TRUE) return;
    Log::Warning("[Audio] The sound device is gone");
    for (Playback* playback : state.playbacks) playback->LeaveDevice();
    CloseDevice();
    AudioDevice::UseMemory();
    if (!AudioDevice::Open()) return;
    for (Playback* playback : state.playbacks) playback->EnterDevice();
}

void Render(double seconds) {
    State& state = Get();
    state.rest += seconds * MemoryRate;
    const int frames = static_cast<int>(state.rest);
    state.rest -= frames;
    state.samples.resize(static_cast<size_t>(frames) * 2);
    static const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    render(state.device, state.samples.data(), frames);
}

}  // namespace

void AudioDevice::UseMemory() {
    Get().inMemory = true;
}

void AudioDevice::Record(const std::string& path) {
    UseMemory();
    EndRecording();
    const int format = path.ends_with(".flac")  ? SF_FORMAT_FLAC | SF_FORMAT_PCM_16
                       : path.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS
                                                : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SF_INFO info{0, MemoryRate, 2, format, 0, 0};
    Get().recording = sf_open(path.c_str(), SFM_WRITE, &info);
    if (Get().recording == nullptr) Log::Error("[Audio] {} can't be written: {}", path, sf_strerror(nullptr));
}

bool AudioDevice::Open() {
    State& state = Get();
    if (state.context != nullptr) return true;
    if (state.failed) return false;
    if (state.inMemory || !OpenReal()) {
        CloseDevice();
        if (!state.inMemory) Log::Info("[Audio] There is no sound device");
        if (!OpenMemory()) {
            CloseDevice();
            state.failed = true;
            Log::Error("[Audio] Sounds can't be played");
            return false;
        }
    }
    alcMakeContextCurrent(state.context);
    alListenerf(AL_GAIN, state.volume);
    return true;
}

void AudioDevice::SetVolume(float volume) {
    Get().volume = std::clamp(volume, 0.0f, 1.0f);
    if (Get().context != nullptr) alListenerf(AL_GAIN, Get().volume);
}

float AudioDevice::Volume() {
    return Get().volume;
}

void AudioDevice::Advance(double seconds) {
    State& state = Get();
    if (state.context != nullptr) {
        ReplaceLostDevice();
        for (Playback* playback : state.playbacks) playback->Feed();
        if (state.inMemory) Render(seconds);
    } else if (state.recording != nullptr && Open()) {
        Render(seconds);  // silence before the first sound belongs to the recording
    }
    if (state.recording == nullptr) return;
    const auto frames = static_cast<sf_count_t>(state.samples.size() / 2);
    if (sf_writef_short(state.recording, state.samples.data(), frames) == frames) return;
    Log::Error("[Audio] The recording ends here: {}", sf_strerror(state.recording));
    EndRecording();
}

void AudioDevice::Close() {
    for (Playback* playback : Get().playbacks) playback->LeaveDevice();
    EndRecording();
    CloseDevice();
    Get().inMemory = Get().failed = false;
    Get().volume = 1;
}

void AudioDevice::Add(Playback& playback) {
    Get().playbacks.push_back(&playback);
}
void AudioDevice::Remove(Playback& playback) {
    std::erase(Get().playbacks, &playback);
}
