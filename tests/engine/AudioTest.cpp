/*
 * Plays sounds of known level into a recording and compares it sample by sample, to pin down how
 * pieces follow each other, loop, fade, pause and are streamed. The helpers write a sound file
 * with libsndfile and load it from its bytes; a test then moves the device on by hand with Run and
 * asks Heard for the result. Heard closes the device to finish the recording, so it comes after
 * the last Run of a test. The device tests run in child processes, where they can set the
 * environment, and the last test feeds in damaged files.
 */
#include <gtest/gtest.h>
#include <sndfile.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/Playback.h"
#include "engine/audio/SoundReader.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

constexpr int Rate = 48000;  // of the device in memory

std::filesystem::path Scratch(const char* name) {
    return std::filesystem::temp_directory_path() / name;
}

// The samples of all channels are interleaved. The file takes a detour over the disk, and only its
// bytes are kept.
std::string FileOf(const std::vector<float>& samples, int channels, int rate, int format, const char* comment = "") {
    const auto path = Scratch("lumoran-audio-test");
    SF_INFO info{0, rate, channels, format, 0, 0};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    sf_set_string(file, SF_STR_COMMENT, comment);
    sf_write_float(file, samples.data(), static_cast<sf_count_t>(samples.size()));
    sf_close(file);
    std::string bytes = Files::Read(path).value();
    std::filesystem::remove(path);
    return bytes;
}

// A sound of one steady level, so that a recording shows which one is heard at which sample.
std::shared_ptr<Sound> Steady(int frames, float level, int channels = 2, int rate = Rate) {
    const std::vector<float> samples(static_cast<size_t>(frames) * static_cast<size_t>(channels), level);
    const std::string file = FileOf(samples, channels, rate, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
    return Sound::Create(Blob::Of(file), "steady");
}

class AudioTest : public testing::Test {
  protected:
    AudioTest() {
        // A device left open by an earlier test has to go before the recording can begin. The path
        // is ready here, since members are initialized before the body runs.
        AudioDevice::Close();
        AudioDevice::Record(recording_.string());
    }
    ~AudioTest() override {
        AudioDevice::Close();
        std::filesystem::remove(recording_);
    }

    static void Run(double seconds) {
        // Forty steps make a second, so Run(0.25) takes ten. Rounding keeps a product just below a
        // whole number from losing a step.
        for (int frames = static_cast<int>(std::lround(seconds * 40)); frames > 0; --frames)
            AudioDevice::Advance(0.025);
    }

    // The level of each sample of the left side.
    std::vector<float> Heard() {
        AudioDevice::Close();
        SF_INFO info{};
        SNDFILE* file = sf_open(recording_.c_str(), SFM_READ, &info);
        std::vector<float> both(static_cast<size_t>(info.frames) * 2);
        sf_readf_float(file, both.data(), info.frames);
        sf_close(file);
        std::vector<float> left;
        for (size_t i = 0; i < both.size(); i += 2) left.push_back(both[i]);
        // The device holds everything back by the same short time.
        const auto first = std::ranges::find_if(left, [](float level) { return std::abs(level) > 0.01f; });
        // Sample 0 of the result is therefore the first one louder than 0.01, and a recording of
        // pure silence gives an empty list.
        left.erase(left.begin(), first);
        return left;
    }

    static void ExpectLevel(const std::vector<float>& heard, size_t from, size_t to, float level) {
        // A failed ASSERT leaves only this function, and the test goes on. This one keeps the loop
        // from reading past the end.
        ASSERT_LE(to, heard.size());
        for (size_t i = from; i < to; ++i) ASSERT_NEAR(heard[i], level, 0.001) << "at sample " << i;
    }

    std::filesystem::path recording_ = Scratch("lumoran-audio-test-heard.wav");
};

TEST_F(AudioTest, TheNextSoundBeginsAtTheVerySampleAtWhichTheFirstEnds) {
    Playback playback;
    // A step of 0.025 s is 1200 samples. Neither length is a multiple of it, so the change falls
    // inside a step, where a device that switches only between steps would be caught.
    playback.Start({Steady(10007, 0.5f), false});
    playback.SetNext({Steady(5003, -0.25f), true});
    bool told = false;
    // Only the second piece loops, so the flag shows that the call was given the new piece and not
    // the one that ended.
    playback.onNext = [&](const Playback::Piece& piece) { told = piece.loops; };
    Run(0.1);
    EXPECT_FALSE(told);
    EXPECT_NEAR(playback.Position(), 0.1, 0.001);
    Run(0.9);
    EXPECT_TRUE(told);
    // After 48000 samples, 37993 belong to the second sound. Seven passes of 5003 take 35021 of
    // them, which leaves 2972, or about 0.062 s.
    EXPECT_NEAR(playback.Position(), std::fmod(1.0 - 10007.0 / Rate, 5003.0 / Rate), 0.001);

    const auto heard = Heard();
    ExpectLevel(heard, 0, 10007, 0.5f);
    ExpectLevel(heard, 10007, heard.size(), -0.25f);
}

TEST_F(AudioTest, ALoopThatIsSwitchedOffEndsWithItsPass) {
    Playback playback;
    playback.Start({Steady(Rate / 10, 0.5f), true});
    Run(0.25);
    // A pass lasts 0.1 s, so at 0.25 s the third one is half over. It still plays to its end at
    // 0.3 s, and nothing follows.
    playback.SetLoop(false);
    Run(0.25);
    EXPECT_EQ(playback.GetState(), Playback::State::Idle);
    const auto heard = Heard();
    // Newer devices let what is stopped die away for a moment, over what follows.
    constexpr size_t Moment = 64;
    ExpectLevel(heard, 0, Rate / 4, 0.5f);
    ExpectLevel(heard, Rate / 4 + Moment, Rate * 3 / 10, 0.5f);
    ExpectLevel(heard, Rate * 3 / 10 + Moment, heard.size(), 0);
}

TEST_F(AudioTest, FurtherRoundsBeginWhereTheFileSays) {
    std::vector<float> samples(Rate / 10, 0.25f);
    // Only the added samples get the new level: 4800 at 0.25 are followed by 9600 at 0.5. The
    // comment in the file names sample 4800 as the start of further rounds, so the quieter part is
    // heard just once.
    samples.resize(Rate * 3 / 10, 0.5f);
    const std::string file = FileOf(samples, 1, Rate, SF_FORMAT_WAV | SF_FORMAT_PCM_16, "loop 4800");
    Playback playback;
    playback.Start({Sound::Create(Blob::Of(file), "round"), true});
    Run(1);
    const auto heard = Heard();
    ExpectLevel(heard, 0, Rate / 10, 0.25f);
    ExpectLevel(heard, Rate / 10, heard.size(), 0.5f);
}

// A sudden step is heard as a click.
TEST_F(AudioTest, NothingBreaksOff) {
    Playback playback;
    // From here on each action would cause a jump if it took effect at once: pausing, resuming,
    // seeking, replacing one sound by another and stopping.
    playback.Start({Steady(Rate, 0.5f), true}, Playback::Beginning::Soft);
    Run(0.1);
    playback.Pause();
    Run(0.1);
    playback.Resume();
    Run(0.1);
    playback.SetPosition(0.5);
    Run(0.1);
    playback.Start({Steady(Rate, -0.5f), true}, Playback::Beginning::Soft);
    Run(0.1);
    playback.Stop();
    Run(0.2);
    const auto heard = Heard();
    // With at most 0.01 between neighbours, the change from 0.5 to -0.5 has to be spread over at
    // least a hundred samples.
    for (size_t i = 1; i < heard.size(); ++i) ASSERT_NEAR(heard[i], heard[i - 1], 0.01) << "at sample " << i;
    EXPECT_EQ(heard.back(), 0);
}

TEST_F(AudioTest, MusicDiesAwayAndShortSoundsEnd) {
    Playback music, sound;
    music.Start({Steady(Rate, 0.5f), true});
    Run(1);
    music.Stop();
    sound.Start({Steady(Rate, -0.25f), false});
    AudioDevice::SetVolume(0.5f);  // for what begins now
    Run(0.25);
    sound.Stop();
    Run(0.5);
    // Nobody asked to hear this one after all.
    music.Start({Steady(Rate, 0.5f), true});
    music.Stop();
    Run(0.1);
    const auto heard = Heard();
    // The music fades over half a second along a square: halfway through, a quarter of its 0.5 is
    // left, which is 0.125. The short sound began after the volume was halved and gives -0.125, so
    // the two cancel out.
    EXPECT_NEAR(heard[Rate * 5 / 4 - 1], 0.5f / 4 - 0.25f / 2, 0.02);
    // At 0.3 s of the fade 0.4 is left, and its square is 0.16. The short sound must be silent
    // already, 0.05 s after its stop.
    EXPECT_NEAR(heard[Rate * 5 / 4 + Rate / 20], 0.5f * 0.16f, 0.02);
    // This stretch includes the music that was started and stopped without a step between. It must
    // not fade out, as it was never heard.
    ExpectLevel(heard, Rate * 8 / 5, heard.size(), 0);
}

TEST_F(AudioTest, PauseKeepsThePlace) {
    Playback playback;
    playback.Start({Steady(Rate / 2, 0.5f, 1), false});
    Run(0.2);
    playback.Pause();
    Run(0.2);
    EXPECT_EQ(playback.GetState(), Playback::State::Paused);
    EXPECT_NEAR(playback.Position(), 0.2, 0.001);
    playback.Resume();
    Run(0.2);
    EXPECT_NEAR(playback.Position(), 0.4, 0.001);
    playback.SetPosition(0.1);
    EXPECT_NEAR(playback.Position(), 0.1, 0.001);
    // From 0.1 s on, 0.4 s of the sound are left, so half a second carries it past its end.
    Run(0.5);
    EXPECT_EQ(playback.GetState(), Playback::State::Idle);
}

TEST_F(AudioTest, LongSoundsAreStreamedAndOtherRatesFit) {
    Playback playback;
    playback.Start({Steady(Rate * 8, 0.5f), false});
    // 22050 samples at this rate last one second, so the second sound ends nine seconds after the
    // start: it is still playing at 8.5 s and over at 9.1 s.
    playback.SetNext({Steady(22050, -0.25f, 1, 22050), false});
    Run(8.5);
    EXPECT_EQ(playback.GetState(), Playback::State::Playing);
    Run(0.6);
    EXPECT_EQ(playback.GetState(), Playback::State::Idle);
    const auto heard = Heard();
    ExpectLevel(heard, 0, Rate * 8, 0.5f);
    // Converting the rate blurs the edges of the sound, so a hundred samples on either side are
    // left out.
    ExpectLevel(heard, Rate * 8 + 100, Rate * 9 - 100, -0.25f);
}

TEST_F(AudioTest, DamagedSoundsGiveNoneAndOneLine) {
    LogCapture log;
    EXPECT_EQ(Sound::Create(Blob::Of("no sound at all"), "broken.wav"), nullptr);
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_TRUE(log.Contains("broken.wav"));
}

// Seconds, after which something hangs even on a machine that has much else to do.
constexpr unsigned Patience = 240;

// In a process of its own, whose library has asked no server yet.
TEST(AudioDeviceTest, AHangingSoundServerHoldsNobodyUpAndMusicWaitsForIt) {
    // In this style the child starts the program afresh instead of just being forked, so no state
    // of the sound library comes along from earlier tests.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [] {
        // If anything hangs, the signal ends the child, which then doesn't exit with 0 as
        // expected.
        alarm(Patience);
        sockaddr_un address{AF_UNIX, "lumoran-silent-server"};
        // A socket address has room for only about a hundred bytes, so the socket is bound by a
        // short name relative to this directory.
        std::filesystem::current_path(std::filesystem::temp_directory_path());
        // A socket file left over from an earlier run would make bind fail.
        unlink(address.sun_path);
        const int server = socket(AF_UNIX, SOCK_STREAM, 0);
        bind(server, reinterpret_cast<const sockaddr*>(&address), sizeof address);
        // Nobody ever accepts: a client can connect, but waits in vain for an answer.
        listen(server, 1);
        // Both variables have to be set before the first Playback makes the library look for a
        // device.
        setenv("PULSE_SERVER", ("unix:" + std::filesystem::absolute(address.sun_path).string()).c_str(), 1);
        setenv("ALSOFT_DRIVERS", "pulse", 1);
        Playback effect, music;
        effect.Start({Steady(Rate, 0.5f)});
        music.Start({Steady(Rate, 0.5f), true});
        AudioDevice::Advance(0.025);
        // While the server is silent, the effect is given up at once, but the music stays at its
        // beginning to be played later.
        if (effect.GetState() != Playback::State::Idle || music.Position() > 0) _exit(1);
        // Closing the socket ends the wait for the server. The music must then get going, however
        // long that takes within the alarm.
        close(server);
        unlink(address.sun_path);
        while (music.Position() == 0) AudioDevice::Advance(0.001);
        _exit(0);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "doesn't answer");
}

TEST(AudioDeviceTest, WhatPlaysGoesOnWhenTheMachinesOwnDeviceIsFound) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto play = [] {
        alarm(Patience);
        setenv("ALSOFT_DRIVERS", "null", 1);  // which works everywhere, and gives no sound
        AudioDevice::UseMemory();
        Playback playback;
        // Each turn of the loop below plays 0.0001 s, so a minute of sound lasts for 600000 turns
        // and doesn't run out while the device is being looked for.
        playback.Start({Steady(Rate * 60, 0.5f)});
        AudioDevice::LeaveMemory();
        for (const LogCapture log; !log.Contains("device was found");) AudioDevice::Advance(0.0001);
        // This one moves on by itself.
        for (const double before = playback.Position(); playback.Position() <= before;) usleep(1000);
        _exit(playback.GetState() == Playback::State::Playing ? 0 : 1);
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

// Whatever a damaged file claims to be, reading it ends, and takes no more memory than a short sound may.
TEST(SoundTest, ThousandsOfDamagedFilesDoNoHarm) {
    std::vector<float> tone(6000);
    for (size_t i = 0; i < tone.size(); ++i) tone[i] = std::sin(static_cast<float>(i) * 0.05f);
    const LogCapture log;
    // A fixed seed gives the same damage in every run, so a failure can be repeated.
    Random random(7);
    for (const int format : {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_FLAC | SF_FORMAT_PCM_16,
                             SF_FORMAT_OGG | SF_FORMAT_VORBIS, SF_FORMAT_OGG | SF_FORMAT_OPUS}) {
        const std::string whole = FileOf(tone, 1, Rate, format);
        // If the undamaged file didn't load, the damaged ones would prove nothing.
        ASSERT_NE(Sound::Create(Blob::Of(whole), "whole"), nullptr) << std::hex << format;
        for (int i = 0; i < 1000; ++i) {
            std::string bytes = whole;
            // The upper bound of Int is excluded, so the value is 1 to 255 and each change really
            // alters its byte. Every other round keeps to the start of the file, where the headers
            // are.
            for (int changes = random.Int(1, 8); changes > 0; --changes)
                bytes[random.Int(0, std::min<int>(bytes.size(), i % 2 == 0 ? 200 : 1 << 20))] ^= random.Int(1, 256);
            if (i % 5 == 0) bytes.resize(random.Int(0, static_cast<int>(bytes.size())));
            const auto sound = Sound::Create(Blob::Of(std::move(bytes)), "damaged");
            // Both outcomes are fine. What still loads is read from its middle, so that seeking
            // and decoding meet the damage too.
            if (sound == nullptr) continue;
            SoundReader reader(sound, Rate, sound->Seconds() / 2);
            std::vector<int16_t> samples;
            reader.Read(samples, Rate);
        }
    }
}

}  // namespace
