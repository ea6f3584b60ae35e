/*
 * Owns the single output through which playbacks are heard: either the machine's own device or a
 * loopback one whose samples the program renders itself. The output, the list of playbacks, the
 * fading sources and the search for a device live in one static state. Open picks the output when
 * it is first needed. Advance then replaces a lost device, feeds the playbacks, looks for the real
 * device, fades and renders, in that order. A change of output has its own order: playbacks leave,
 * the old device closes, the new context becomes current, playbacks enter.
 */
#include "engine/audio/AudioDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <future>
#include <map>
#include <thread>
#include <utility>
#include <vector>

#include "engine/audio/Playback.h"
#include "engine/core/Log.h"

namespace {

constexpr int MemoryRate = 48000;
// A change of volume is spread over the samples that are mixed at once. A real device does that now and then; the one
// in memory once a frame.
constexpr double SecondsToMix = 0.1;
constexpr double SecondsBetweenSearches = 5;
constexpr std::chrono::milliseconds LongestWaitForServer(500);

struct Output {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
};

struct FadingSource {
    ALuint source = 0;
    std::vector<ALuint> buffers;
    float level = 0;  // at first, with the listener's volume at that moment
    double seconds = 0, secondsLeft = 0;
};

struct AudioState {
    Output output;
    bool inMemory = false;
    bool isMissed = false;  // the machine's own device, for which the one in memory stands in
    double secondsToSearch = 0;
    // Valid from the start of a search until get() fetches the answer, so valid() tells whether
    // one is under way.
    std::future<Output> search;
    bool isLate = false;  // the sound server has not answered in time
    // Makes Open return false at once until Close resets it, so the failure is logged once.
    bool failed = false;
    float volume = 1;
    double rest = 0;  // of a sample, from frame to frame
    std::vector<int16_t> samples;
    SNDFILE* recording = nullptr;
    std::vector<Playback*> playbacks;
    std::map<const Playback*, std::string> sounds;  // that each played last
    std::vector<std::unique_ptr<Playback>> left;
    std::vector<FadingSource> fading;
};

AudioState& Get() {
    static AudioState audioState;
    return audioState;
}

void EndRecording() {
    if (Get().recording != nullptr) sf_close(Get().recording);
    Get().recording = nullptr;
}

bool OpenMemory() {
    AudioState& audioState = Get();
    const auto open =
        reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    audioState.inMemory = true;
    audioState.output.device = open != nullptr ? open(nullptr) : nullptr;
    if (audioState.output.device == nullptr) return false;
    // Channels, type and rate have to agree with Render, which makes room for two 16-bit samples
    // per frame and counts at MemoryRate. The limiter is decided here, so a recording must be
    // chosen before the device opens.
    const ALCint wanted[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_SHORT_SOFT,
                             ALC_FREQUENCY,
                             MemoryRate,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             ALC_OUTPUT_LIMITER_SOFT,  // costs more than all the mixing, and only a recording is heard
                             audioState.recording != nullptr ? ALC_TRUE : ALC_FALSE,
                             0};
    audioState.output.context = alcCreateContext(audioState.output.device, wanted);
    return audioState.output.context != nullptr;
}

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

// A machine without sound is told of in one line of our own; the libraries below would write ten.
void QuietenLibraries() {
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    // The handle is not closed, so the library stays loaded with the handler in it.
    void* alsa = dlopen("libasound.so.2", RTLD_NOW);
    if (alsa == nullptr) return;
    const auto setHandler = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(alsa, "snd_lib_error_set_handler"));
    if (setHandler != nullptr) setHandler(SayNothing);
}

void Release(const Output& output) {
    if (output.context != nullptr) alcDestroyContext(output.context);
    if (output.device != nullptr) alcCloseDevice(output.device);
}

// Whatever asks a sound server is done beside the game, since it may never answer.
template <typename Request>
auto AskServer(Request request) {
    // The future of a packaged_task doesn't block in its destructor, as one from std::async would,
    // so a caller may drop the answer and go on.
    std::packaged_task<decltype(request())()> task(std::move(request));
    auto answer = task.get_future();
    std::thread(std::move(task)).detach();
    return answer;
}

// All or nothing of the machine's own.
Output OpenReal() {
    const ALCint wanted[] = {ALC_HRTF_SOFT, ALC_FALSE, 0};
    Output output{alcOpenDevice(nullptr)};
    if (output.device != nullptr) output.context = alcCreateContext(output.device, wanted);
    if (output.context == nullptr) Release(std::exchange(output, {}));
    return output;
}

// AL refuses to delete a buffer that is still attached to a source, hence the order: stop, detach,
// delete the source, then its buffers.
void Delete(const FadingSource& faded) {
    alSourceStop(faded.source);
    alSourcei(faded.source, AL_BUFFER, 0);
    alDeleteSources(1, &faded.source);
    alDeleteBuffers(static_cast<ALsizei>(faded.buffers.size()), faded.buffers.data());
}

// What comes next may want another volume of the listener, which is not for those that leave.
void SetLevel(const FadingSource& fading) {
    // The level falls with the square of the time left: of 0.4 over 0.5 s, 0.1 remains after 0.25
    // s. With the listener at 0.5 the gain becomes 0.2, so that 0.1 is heard. The floor of 0.01
    // keeps the division finite when the listener is muted.
    const double rest = fading.secondsLeft > 0 ? fading.secondsLeft / fading.seconds : 0;
    const float level = fading.level * static_cast<float>(rest * rest);
    alSourcef(fading.source, AL_GAIN, std::min(level / std::max(Get().volume, 0.01f), 1.0f));
}

void Fade(double seconds) {
    std::erase_if(Get().fading, [seconds](FadingSource& fading) {
        fading.secondsLeft -= seconds;
        // A silent source lives on for SecondsToMix, since its last change of volume may still be
        // being spread when it is stopped. A fade of 0.5 s is thus deleted after about 0.6 s.
        if (fading.secondsLeft > -SecondsToMix) {
            SetLevel(fading);
            return false;
        }
        Delete(fading);
        return true;
    });
}

// The program ends, but its music doesn't break off.
void FinishFading() {
    constexpr std::chrono::milliseconds Step(10);
    constexpr double Hurry = 3;
    // Each step sleeps 10 ms but counts as 30, so a fade of 0.5 s and its tail are over after
    // about 0.2 s.
    while (!Get().fading.empty()) {
        std::this_thread::sleep_for(Step);
        Fade(std::chrono::duration<double>(Step).count() * Hurry);
    }
}

void CloseDevice() {
    AudioState& audioState = Get();
    // AL calls act on the current context, so this comes before the context is let go.
    for (const FadingSource& fading : audioState.fading) Delete(fading);
    audioState.fading.clear();
    alcMakeContextCurrent(nullptr);
    const Output output = std::exchange(audioState.output, {});
    // Whoever closes anything waits for a server that is being asked.
    if (audioState.inMemory && !audioState.search.valid()) return Release(output);
    AskServer([output] { Release(output); }).wait_for(LongestWaitForServer);
}

void UseContext() {
    alcMakeContextCurrent(Get().output.context);
    alListenerf(AL_GAIN, Get().volume);
}

void MissReal() {
    Get().inMemory = Get().isMissed = true;
    Get().secondsToSearch = SecondsBetweenSearches;
}

// A device can go away while the game runs. What played goes on in memory, so that whoever waits for its end still
// meets it.
void ReplaceLostDevice() {
    AudioState& audioState = Get();
    ALCint connected = ALC_TRUE;
    if (!audioState.inMemory) alcGetIntegerv(audioState.output.device, ALC_CONNECTED, 1, &connected);
    if (connected == ALC_TRUE) return;
    Log::Warning("[Audio] The sound device is gone");
    for (Playback* playback : audioState.playbacks) playback->LeaveDevice();
    // CloseDevice still has to see a real device here, which it closes in another thread; MissReal
    // then makes Open choose memory.
    CloseDevice();
    MissReal();
    if (!AudioDevice::Open()) return;
    for (Playback* playback : audioState.playbacks) playback->EnterDevice();
}

void Search() {
    QuietenLibraries();
    Get().search = AskServer(OpenReal);
}

bool HasFound(std::chrono::milliseconds longestWait = {}) {
    return Get().search.wait_for(longestWait) == std::future_status::ready;
}

// The first sound may wait a little. While the sound server hangs, the whole library does, so all is silent.
bool FindReal() {
    AudioState& audioState = Get();
    if (!audioState.search.valid()) Search();
    // The wait happens once: when isLate is set, later calls only poll, so a hanging server
    // doesn't cost half a second in each frame.
    if (!audioState.isLate && !HasFound(LongestWaitForServer)) {
        audioState.isLate = true;
        Log::Warning("[Audio] The sound server doesn't answer");
    }
    if (!HasFound()) return false;
    audioState.output = audioState.search.get();
    if (audioState.output.device == nullptr) {
        Log::Info("[Audio] There is no sound device");
        // True means that the server has answered, not that it has a device: MissReal sets
        // inMemory, and Open goes on with the one in memory.
        MissReal();
    }
    return true;
}

// Sound servers start anew, and headphones are plugged in again.
void ReturnToRealDevice(double seconds) {
    AudioState& audioState = Get();
    if (!audioState.isMissed) return;
    if (!audioState.search.valid()) {
        // At 0, its first value, the search starts in the next frame after LeaveMemory; a miss
        // sets it to 5 s again.
        audioState.secondsToSearch -= seconds;
        if (audioState.secondsToSearch <= 0) Search();
        return;
    }
    if (!HasFound()) return;
    const Output found = audioState.search.get();
    audioState.secondsToSearch = SecondsBetweenSearches;
    if (found.device == nullptr) return;
    Log::Info("[Audio] A sound device was found");
    for (Playback* playback : audioState.playbacks) playback->LeaveDevice();
    // Must come before the found output is stored, since it closes whatever audioState.output
    // holds.
    CloseDevice();
    audioState.output = found;
    audioState.inMemory = audioState.isMissed = false;
    UseContext();
    for (Playback* playback : audioState.playbacks) playback->EnterDevice();
}

void Render(double seconds) {
    AudioState& audioState = Get();
    audioState.rest += seconds * MemoryRate;
    // The fraction is carried on: at 144 frames a second each needs 333.33 samples, so roughly
    // 333, 333 and 334 are rendered and nothing drifts.
    const int frames = static_cast<int>(audioState.rest);
    audioState.rest -= frames;
    audioState.samples.resize(static_cast<size_t>(frames) * 2);
    static const auto render =
        reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
    render(audioState.output.device, audioState.samples.data(), frames);
}

}  // namespace

void AudioDevice::UseMemory() {
    Get().inMemory = true;
}

void AudioDevice::Prepare() {
    if (!Get().inMemory) Search();
}

void AudioDevice::LeaveMemory() {
    Get().isMissed = Get().inMemory && Get().recording == nullptr;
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
    AudioState& audioState = Get();
    if (audioState.output.context != nullptr) return true;
    if (audioState.failed) return false;
    if (!audioState.inMemory && !FindReal()) return false;
    const bool wasLate = std::exchange(audioState.isLate, false);
    if (audioState.inMemory && !OpenMemory()) {
        CloseDevice();
        audioState.failed = true;
        Log::Error("[Audio] Sounds can't be played");
        return false;
    }
    UseContext();
    // Looping playbacks that started while the server was silent have no source yet; they begin
    // now.
    if (wasLate)
        for (Playback* playback : audioState.playbacks) playback->EnterDevice();
    return true;
}

void AudioDevice::SetVolume(float volume) {
    Get().volume = std::clamp(volume, 0.0f, 1.0f);
    if (Get().output.context != nullptr) alListenerf(AL_GAIN, Get().volume);
}

float AudioDevice::Volume() {
    return Get().volume;
}

std::vector<std::string> AudioDevice::Playing() {
    std::vector<std::string> names;
    for (const Playback* playback : Get().playbacks)
        if (playback->GetState() == Playback::State::Playing) names.push_back(Get().sounds[playback]);
    return names;
}

void AudioDevice::Leave(std::unique_ptr<Playback> playback) {
    // The callback may refer to the owner that lets go of this playback, as AudioSource's does,
    // and the owner may be gone first.
    playback->onNext = nullptr;
    Get().left.push_back(std::move(playback));
}

std::unique_ptr<Playback> AudioDevice::TakeOver(const Sound& sound) {
    // A playback taken over leaves a null slot behind until the next Advance clears the list,
    // hence the test.
    for (std::unique_ptr<Playback>& playback : Get().left)
        if (playback != nullptr && Get().sounds[playback.get()] == sound.Name()) return std::move(playback);
    return nullptr;
}

void AudioDevice::Advance(double seconds) {
    AudioState& audioState = Get();
    // Whatever was not taken over since the last step is destroyed here, and its destructor fades
    // it out.
    audioState.left.clear();
    if (audioState.output.context != nullptr) {
        ReplaceLostDevice();
        for (Playback* playback : audioState.playbacks) playback->Feed();
        ReturnToRealDevice(seconds);
        Fade(seconds);
        // Comes after Feed and Fade, so that this frame's samples already contain their changes.
        if (audioState.inMemory) Render(seconds);
    } else if (audioState.isLate) {
        AudioDevice::Open();  // music waits for the server
    } else if (audioState.recording != nullptr && Open()) {
        Render(seconds);  // silence before the first sound belongs to the recording
    }
    if (audioState.recording == nullptr) return;
    const auto frames = static_cast<sf_count_t>(audioState.samples.size() / 2);
    if (sf_writef_short(audioState.recording, audioState.samples.data(), frames) == frames) return;
    Log::Error("[Audio] The recording ends here: {}", sf_strerror(audioState.recording));
    EndRecording();
}

void AudioDevice::Close() {
    // Done before the loop, since destroying a playback removes it from the list that the loop
    // walks through.
    Get().left.clear();
    for (Playback* playback : Get().playbacks) playback->LeaveDevice();
    EndRecording();
    // The device in memory moves on only when rendered, so there a wait would let nothing be
    // heard.
    if (!Get().inMemory) FinishFading();
    CloseDevice();
    if (Get().search.valid() && HasFound(LongestWaitForServer)) Release(Get().search.get());
    Get().inMemory = Get().isMissed = Get().failed = Get().isLate = false;
    Get().volume = 1;
}

void AudioDevice::Add(Playback& playback) {
    Get().playbacks.push_back(&playback);
}
void AudioDevice::Remove(Playback& playback) {
    std::erase(Get().playbacks, &playback);
    Get().sounds.erase(&playback);
}
void AudioDevice::Note(Playback& playback, const std::string& sound) {
    Get().sounds[&playback] = sound;
}
void AudioDevice::FadeAway(uint32_t source, std::vector<uint32_t> buffers, double seconds) {
    float gain = 0;
    alGetSourcef(source, AL_GAIN, &gain);
    // Stores the level as heard, say gain 0.8 times listener 0.5 = 0.4, so that SetLevel can make
    // up for a later change of the listener's volume. With 0 seconds the source falls silent right
    // away.
    Get().fading.push_back({source, std::move(buffers), gain * Get().volume, seconds, seconds});
    SetLevel(Get().fading.back());
}
