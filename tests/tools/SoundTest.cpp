/*
 * Checks the sound tools from measuring and mastering loudness, through recipes for single sounds,
 * to scores and the music played from them. Texts are written inline, and their mistakes are
 * gathered by line number through a callback. Seams are found by joining the samples as a player
 * would and looking for a step steeper than those within the sound itself.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "tools/sound/AudioFiles.h"
#include "tools/sound/Loudness.h"
#include "tools/sound/Orchestra.h"
#include "tools/sound/Score.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/sound/Synthesizer.h"

namespace {

Recording Tone(float hz, float level, double seconds) {
    Recording tone{32000, {{}}};
    for (int i = 0; i < seconds * tone.rate; i++) {
        tone.channels[0].push_back(level *
                                   std::sin(2 * std::numbers::pi_v<float> * hz * static_cast<float>(i) / 32000));
    }
    return tone;
}

// The greatest step from one sample to the next.
float Steepest(const std::vector<float>& samples) {
    float most = 0;
    for (size_t i = 1; i < samples.size(); i++) most = std::max(most, std::abs(samples[i] - samples[i - 1]));
    return most;
}

// At tempo 120 a beat lasts half a second, so the two bars of section A take 4 seconds and the
// form A A takes 8. With late 0 the notes start exactly on time, which lets a test compare them as
// text.
constexpr std::string_view SmallScore = R"(
tempo 120
part lead flute late 0
part bass upright-bass around e2 length 1 late 0
section start
  chords  G
  lead    d5 g5
section A
  chords  C | G/b
  lead    c5 - (e5 g5) . | - c5+e5! . .
  bass    1 5 | - 1
intro start
form A A
)";

}  // namespace

TEST(Loudness, IsThatOfTheBroadcasters) {
    // Their own measure: a tone of 997 Hz at full scale on one of two loudspeakers reads -3.01.
    Recording full = Tone(997, 1, 3);
    full.channels.emplace_back(full.Size());
    EXPECT_NEAR(Loudness::Average(full), -3.01, 0.1);
    // A single channel counts as if both loudspeakers played it: one alone would read about -23 at
    // a tenth of full scale, both together read -20.
    EXPECT_NEAR(Loudness::Average(Tone(997, 0.1f, 3)), -20, 0.1);
}

TEST(Loudness, NothingRisesAboveTheCeiling) {
    for (const bool isLoop : {false, true}) {
        Recording loud = Tone(100, 0.5f, 1);
        // The first 50 samples now reach about 1.23, a short peak right at the start, where a loop
        // comes round from its end.
        for (size_t i = 0; i < 50; i++) loud.channels[0][i] *= 3;
        Mastering::Raise(loud, 12, isLoop);
        EXPECT_LE(loud.Peak(), Mastering::Ceiling * 1.0001f);
        // Without a lower bound, turning everything down to silence would pass too.
        EXPECT_GT(loud.Peak(), Mastering::Ceiling * 0.9f);
    }
}

TEST(Sounds, AreReadWithTheirMistakes) {
    SoundRecipe::ByName sounds;
    std::vector<int> wrong;
    SoundRecipe::ReadAll("pling room 0.2\n  sine 0.2 hz 440>880 times 2 0.1\n  oboe 1\n  noise 0.1 loudly\npling\n",
                         sounds, [&](int line, const std::string&) { wrong.push_back(line); });
    EXPECT_EQ(wrong, (std::vector{3, 4, 5}));
    const SoundRecipe::Layer& layer = sounds["pling"].layers[0];
    // Pitch glides by ratio: halfway from 440 to 880 is 440 times the root of 2, or 622.25, not
    // 660.
    EXPECT_NEAR(layer.pitch.Pitch(0.5f), 622.25f, 0.1f);
    EXPECT_EQ(layer.times, 2);
}

TEST(Sounds, ThatGoRoundHaveNoSeam) {
    SoundRecipe::ByName sounds;
    SoundRecipe::ReadAll("hum loop 0.5\n  sine 1 hz 200 attack 0.5 fall 1\n", sounds, [](int, const std::string&) {});
    std::vector<float> samples = Synthesizer::Play(sounds["hum"], 32000, 1);
    ASSERT_EQ(samples.size(), 16000u);
    const float usual = Steepest(samples);
    // The first samples again after the last, as a loop plays them, put the seam among the steps
    // that are measured.
    samples.insert(samples.end(), samples.begin(), samples.begin() + 10);
    EXPECT_LE(Steepest(samples), usual * 1.05f);
}

TEST(Music, IsPlayedAsItIsWritten) {
    const Score score(SmallScore, [](int line, const std::string& reason) { FAIL() << line << ": " << reason; });
    const Score::Passage body = score.Body();
    EXPECT_DOUBLE_EQ(body.seconds, 8);
    std::string written;
    for (const Score::Note& note : body.notes) {
        if (note.start < 4) written += fmt::format("{}@{:.2f}+{:.2f} ", note.key, note.start, note.length);
    }
    // The lead sounds for 0.9 of its written time: c5 held for two beats lasts 0.90, and e5 and g5
    // share one beat. A dash after a rest stays silent, while the bass carries its 55 across the
    // bar line for 2 seconds. Its last 1 follows the b of G/b, hence 47.
    EXPECT_EQ(written,
              "72@0.00+0.90 48@0.00+1.00 76@1.00+0.22 55@1.00+2.00 79@1.25+0.22 72@2.50+0.45 76@2.50+0.45 "
              "47@3.00+1.00 ");
}

TEST(Music, SwellsAndIsPlayedByPeople) {
    const Score score(
        "part lead flute length 1 late 0.02\npart kit drums\nsection A\nstrength 50>100\nchords G | G | G | G\n"
        "lead d5 d5 d5 d5 | % | % | %\nkit k k k k\nform A\n",
        [](int line, const std::string& reason) { FAIL() << line << ": " << reason; });
    std::vector<Score::Note> lead;
    double latest = 0;
    for (const Score::Note& note : score.Body().notes) {
        // How far the note lies behind its half-second beat: 1.013 gives 0.013. The small addition
        // keeps a start rounded to just under a beat from counting as almost half a second late.
        const double late = note.start - std::floor(note.start / 0.5 + 1e-6) * 0.5;
        if (note.part == 1) {
            EXPECT_NEAR(late, 0, 1e-9);
            continue;
        }
        latest = std::max(latest, late);
        // Whoever strikes the same key again has let it go.
        if (!lead.empty()) {
            EXPECT_LE(lead.back().start + lead.back().length, note.start + 1e-9);
        }
        lead.push_back(note);
    }
    ASSERT_EQ(lead.size(), 16u);
    EXPECT_GT(latest, 0.01);
    EXPECT_LE(latest, 0.02 + 1e-9);
    // Note 12 opens the last of four bars, where an even rise from 50 to 100 has gained 37.5.
    EXPECT_GT(lead[12].strength, lead[0].strength + 25);
}

TEST(Music, GoesOnWithoutASeam) {
    const Score score(SmallScore, [](int, const std::string&) {});
    const Orchestra::Music music = Orchestra::Play(score);
    const size_t start = music.body.loopStart;
    EXPECT_NEAR(music.body.Seconds(), 8 + static_cast<double>(start) / music.body.rate, 0.01);
    for (size_t side = 0; side < 2; side++) {
        // The introduction, then the body twice. On its own, the body begins in silence.
        std::vector<float> heard = music.intro.channels[side];
        // Measured before anything is joined, so a click at a join can't raise its own limit.
        const float usual = std::max(Steepest(heard), Steepest(music.body.channels[side]));
        for (int i = 0; i < 2; i++) {
            heard.insert(heard.end(), music.body.channels[side].begin() + static_cast<ptrdiff_t>(start),
                         music.body.channels[side].end());
        }
        EXPECT_LE(Steepest(heard), usual * 1.01f);
        EXPECT_LT(std::abs(music.body.channels[side][0]), 0.001f);
    }
    // Packed, it is still as long to the last sample.
    const Recording packed = AudioFiles::Read(AudioFiles::WriteOgg(music.body, 0));
    EXPECT_EQ(packed.Size(), music.body.Size());
    EXPECT_EQ(packed.loopStart, start);
}

TEST(Music, MistakesAreToldWithTheirLine) {
    std::vector<int> wrong;
    const Score score(
        "part lead flute\npart tuba kazoo\nsection A\n  chords G | H\n  lead d5 x5\n  drum k\n"
        "  strength 60>200\npart late flute late 1\nform A\n",
        [&](int line, const std::string&) { wrong.push_back(line); });
    // Reading goes on after each mistake, so one pass tells all six, in order.
    EXPECT_EQ(wrong, (std::vector{2, 4, 5, 6, 7, 8}));
}
