/*
 * Records what the audio device plays into a file and checks which music was heard, in which order
 * and how loud. Each sound is a generated WAV of one constant level, so a level in the recording
 * identifies its source. SetUp mounts these sounds, starts the recording and then creates the
 * manager, while tests drive the manager's static calls and run frames. Some read the map's source
 * directly for position and volume; others close the device and evaluate the file.
 */
#include <sndfile.h>

#include <cmath>
#include <filesystem>

#include "engine/audio/AudioDevice.h"
#include "engine/interface/EngineClasses.h"
#include "engine/interface/LayoutFile.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "tests/game/SmallGame.h"

namespace {

constexpr int Rate = 48000;

// A sound of one steady level, so that a recording tells which one is heard at which moment.
std::string Steady(double seconds, float level) {
    const auto frames = static_cast<int32_t>(seconds * Rate);
    ByteWriter file;
    const auto header = [&](std::string_view name, int32_t value) {
        file.Raw(name);
        file.Int(value);
    };
    // The size leaves out the first 8 of the 44 bytes of header, hence 36, plus two bytes for each
    // sample.
    header("RIFF", 36 + frames * 2);
    file.Raw("WAVE");
    header("fmt ", 16);
    // Two fields of 16 bits written as one number, low half first: format 1, which is plain PCM,
    // and one channel.
    file.Int(1 | 1 << 16);
    file.Int(Rate);
    file.Int(Rate * 2);
    // Packed in the same way: 2 bytes for a frame and 16 bits for a sample.
    file.Int(2 | 16 << 16);
    header("data", frames * 2);
    // Levels must lie between -1 and 1, or the value would not fit into 16 bits.
    const auto sample = static_cast<int16_t>(level * 32767);
    for (int32_t i = 0; i < frames; ++i) {
        file.Byte(static_cast<uint8_t>(sample));
        file.Byte(static_cast<uint8_t>(sample >> 8));
    }
    return file.Take();
}

class AudioManagerTest : public SmallGame {
  protected:
    void SetUp() override {
        SmallGame::SetUp();
        Mount({{"bgm/a/town-intro.wav", Steady(1, 0.8f)},
               {"bgm/a/town.wav", Steady(0.5, 0.4f)},
               {"bgm/a/town-hall-intro.wav", Steady(1, 0.2f)},
               {"bgm/a/town-hall.wav", Steady(0.5, 0.1f)},
               {"bgm/marlo/battle-final.wav", Steady(0.5, 0)},
               {"sfx-common/spawn.wav", Steady(1, 1)},
               {"bgm/marlo/battle-wild.wav", Steady(0.5, 0.6f)},
               {"bgm/rudo/victory-intro.wav", Steady(1, 1)},
               {"bgm/rudo/victory.wav", Steady(0.5, 0.5f)}});
        AudioDevice::Close();
        // Recording begins before the manager exists, so nothing it plays is missed.
        AudioDevice::Record(recording_.string());
        Object::Create("AudioManager").Add<AudioManager>();
        Run(0.025);
    }
    void TearDown() override {
        SmallGame::TearDown();
        AudioDevice::Close();
        std::filesystem::remove(recording_);
    }

    static const AudioSource& Map() { return AudioManager::Singleton()->MapBGM(); }
    static std::string Playing() { return Map().GetSound() ? Map().GetSound()->Name() : ""; }

    // The levels that were heard one after another. Whatever changes within a tenth of a second, as in a fade, is left
    // out.
    std::vector<float> Heard() {
        // Closing completes the file, so this belongs at the end of a test: nothing is recorded
        // afterwards.
        AudioDevice::Close();
        SF_INFO info{};
        SNDFILE* file = sf_open(recording_.c_str(), SFM_READ, &info);
        std::vector<float> samples(static_cast<size_t>(info.frames) * 2);
        sf_readf_float(file, samples.data(), info.frames);
        sf_close(file);
        std::vector<float> levels;
        size_t since = 0;
        // The recording has two channels, one after the other in each frame; stepping by two looks
        // at the first alone.
        for (size_t i = 0; i < samples.size(); i += 2) {
            // Compares with the start of the run and not with the sample before, so that a slow
            // fade cannot pass for a steady level.
            if (std::abs(samples[i] - samples[since]) > 0.002f) since = i;
            const float level = std::round(samples[i] * 100) / 100;
            // The index counts both channels, so a fifth of the rate is a tenth of a second.
            // Testing for equality reports a run once, however long it is; both indices are even,
            // so the value is always met.
            if (i - since == Rate / 5 && (levels.empty() || levels.back() != level)) levels.push_back(level);
        }
        return levels;
    }

    std::filesystem::path recording_ = std::filesystem::temp_directory_path() / "lumoran-audio-manager-test.wav";
};

}  // namespace

// From the map into a battle, through its victory and back. Every level is that of the sound times the listener's
// volume, and nothing else, above all no silence, lies between an introduction and what follows it.
TEST_F(AudioManagerTest, ABattleInterruptsTheMapsMusic) {
    // Found in spite of its capitals; the files have small letters.
    AudioManager::PlayMapBGM("A/Town-intro");
    AudioManager::PlayMapBGM("a/town-intro");
    Run(1.5);
    EXPECT_EQ(Playing(), "town");
    AudioManager::TryPauseMapBGM();
    AudioManager::StartBattleTheme("marlo/battle-wild");
    Run(1);
    AudioManager::StartVictoryFanfare();
    Run(2);
    AudioManager::StopVictoryFanfare();
    AudioManager::TryResumeMapBGM();
    Run(1);
    // The listener's volume is a half: 0.8 and 0.4 of the town are heard as 0.4 and 0.2, and 0.6
    // of the battle as 0.3. The last level is 0.2 and not 0.4, because the town's music resumes
    // after its introduction instead of starting over.
    EXPECT_EQ(Heard(), (std::vector<float>{0.4f, 0.2f, 0.3f, 0.49f, 0.24f, 0.2f}));
}

TEST_F(AudioManagerTest, TheSameMusicGoesOnAndAnotherOneBegins) {
    AudioManager::PlayMapBGM("a/town");
    Run(0.3);
    AudioManager::PlayMapBGM("a/town-intro");
    // An introduction and the piece it leads into count as the same music, so the position is
    // kept. The flag in the next call forces a new start.
    EXPECT_NEAR(Map().Position(), 0.3, 0.03);
    AudioManager::PlayMapBGM("a/town", true);
    EXPECT_NEAR(Map().Position(), 0, 0.03);
    // Faded out, it comes back without a jump.
    AudioManager::FadeOutBGM(0.1f);
    Run(0.2);
    AudioManager::PlayMapBGM("a/town");
    EXPECT_EQ(Map().GetVolume(), 0);
    Run(0.6);
    EXPECT_EQ(Map().GetVolume(), 1);
    AudioManager::PlayMapBGM("");
    // An empty name leaves the music as it is, while "null" stops it.
    EXPECT_EQ(Playing(), "town");
    AudioManager::PlayMapBGM("null");
    EXPECT_EQ(Playing(), "");

    // The name of one begins like that of the other, whose introduction is under way.
    AudioManager::PlayMapBGM("a/town-intro");
    Run(0.1);
    AudioManager::PlayMapBGM("a/town-hall-intro");
    Run(0.1);
    EXPECT_EQ(Playing(), "town-hall-intro");
    AudioManager::PlayMapBGM("a/nothing");
    // A piece that cannot be found ends the music instead of letting the old one play on.
    EXPECT_EQ(Playing(), "");
}

TEST_F(AudioManagerTest, NoOldFadeSilencesNewMusic) {
    AudioManager::PlayMapBGM("a/town");
    AudioManager::FadeOutBGM(1);
    Run(0.5);
    EXPECT_LT(Map().GetVolume(), 0.8f);
    AudioManager::PlayMapBGM("a/town-hall");
    Run(1);
    // The fade had half a second left when the new piece began; it must not go on to pull this one
    // down.
    EXPECT_FLOAT_EQ(Map().GetVolume(), 1);
    AudioManager::FadeInMapBGM("a/town", 1);
    EXPECT_FLOAT_EQ(Map().GetVolume(), 0);
    Run(0.5);
    Player::game.Fill({.describePlayer = [] { return std::optional<Player>({.volumeBGM = 9}); }});
    AudioManager::RefreshVolumeBGM();
    Run(0.55);
    // The volume was changed in the middle of the fade, which has to end at the new value, 9
    // tenths, and not at 1.
    EXPECT_FLOAT_EQ(Map().GetVolume(), 0.9f);
}

TEST_F(AudioManagerTest, ASoundIsAsLoudWhateverMusicBegins) {
    Player::game.Fill({.describePlayer = [] { return std::optional<Player>({.volumeSFX = 5}); }});
    for (int askers = 0; askers < 5; ++askers) SFX::Play("spawn");
    Run(0.3);
    AudioManager::PlayMapBGM("marlo/battle-final");
    Run(0.3);
    // Level 1 at a volume of 5 tenths and a listener at a half gives 0.25. Five requests at once
    // sound like one, and the music that begins leaves the level alone.
    EXPECT_EQ(Heard(), (std::vector<float>{0.25f}));
}

TEST_F(AudioManagerTest, TheNextSceneGoesOnWithTheSameMusic) {
    RegisterEngineClasses();
    // The assets are global, so they are kept here and put back at the end.
    const LayoutAssets assets = LayoutFile::Assets();
    LayoutFile::SetAssets({.sound = [](std::string_view name) { return AssetDepot::RetrieveBGM(name); }});
    const auto begin = [](std::string_view music) {
        const std::string layout =
            fmt::format(R"({{"audio": {{"sound": "a/{}", "loop": true, "playsAtStart": true}}}})", music);
        Object* scene = LayoutFile::Build(Json::Parse(layout, "scene"), "scene", nullptr);
        // Starts the music at once, so the position can be read before another frame has passed.
        World::StartNew();
        return scene;
    };
    const auto position = [](const Object& scene) { return scene.Get<AudioSource>()->Position(); };
    Object* first = begin("town-intro");
    Run(0.3);
    first->Destroy();
    World::RemoveDestroyed();
    Object* second = begin("town-intro");
    // The source is a new one, but it picks up where the destroyed one with the same sound
    // stopped.
    EXPECT_NEAR(position(*second), 0.3, 0.03);
    second->Get<AudioSource>()->SetVolume(0);
    second->Destroy();
    World::RemoveDestroyed();
    Object* third = begin("town-intro");
    // The one before was silent when it went, so there is nothing to carry on and the music begins
    // anew.
    EXPECT_NEAR(position(*third), 0, 0.03);
    third->Destroy();
    World::RemoveDestroyed();
    EXPECT_NEAR(position(*begin("town")), 0, 0.03);
    Run(0.6);
    // Nothing of the destroyed scenes is left playing.
    EXPECT_EQ(AudioDevice::Playing(), std::vector<std::string>{"town"});
    LayoutFile::SetAssets(assets);
}
