/*
 * Computes the samples of a sound from its recipe. Play lets PlayLayer mix the layers into one
 * buffer, a new Tone for each repetition, then cuts the lowest pitches and adds echo and room. The
 * loop is closed last, because the tails of echo and room must be folded into it too. A Tone makes
 * a sample from its source, filters it, roughens it and then shapes its loudness. One Random runs
 * through all of it in a fixed order, so an extra draw anywhere changes what comes after it.
 */
#include "tools/sound/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"
#include "tools/sound/Filter.h"
#include "tools/sound/Room.h"

namespace {

using Layer = SoundRecipe::Layer;
using Source = SoundRecipe::Source;

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;
constexpr int FilterStep = 16;  // samples between two changes of a filter

// Rounds the corner of a saw or square, which would sound dirty otherwise.
float Corner(float phase, float step) {
    // Both phase and step count in turns, step being one sample. The result differs from 0 only
    // within a step of the wrap: it rises to 1 just before and starts at -1 just after, so a saw
    // passes through 0 there instead of leaping from 1 to -1. With step 0 neither branch is taken,
    // so nothing is divided by it.
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float Saw(float phase, float step) {
    return 2 * phase - 1 - Corner(phase, step);
}

float Square(float phase, float step, float width) {
    // The phase as seen from the falling edge, which thus gets a wrap of its own for Corner: with
    // width 0.5, phase 0.5 becomes 0 and 0.2 becomes 0.7.
    const float second = phase < width ? phase + 1 - width : phase - width;
    return (phase < width ? 1.0f : -1.0f) + Corner(phase, step) - Corner(second, step);
}

float Triangle(float phase) {
    return 1 - 4 * std::abs(phase - 0.5f);
}

// A struck bar or bell: tones that are no multiples of each other, the higher the shorter.
float Bell(float turns, float part) {
    constexpr std::array<std::array<float, 2>, 5> Partials{
        {{1, 1}, {2.76f, 0.5f}, {5.4f, 0.3f}, {8.93f, 0.16f}, {0.5f, 0.2f}}};
    float sum = 0;
    for (const auto& [ratio, level] : Partials) {
        // Needs the running count of turns, not just the phase: a tone at 2.76 times the pitch
        // isn't back at its start when the phase wraps, and would click.
        sum += level * std::exp(-part * ratio * 1.2f) * std::sin(turns * ratio * FullTurn);
    }
    return sum * 0.6f;
}

// A plucked string: a short noise that runs in a circle and loses its sharpness.
class PluckedString {
  public:
    // The circle holds one period: 32000 / 440 gives 72 samples. With damp 0 a sample keeps its
    // own value but for the loss of 0.002 a round; with damp 1 it becomes the average of itself
    // and its neighbour, which dulls fastest.
    PluckedString(float pitch, float damp, float rate, Random& random)
        : line_(std::max<size_t>(2, static_cast<size_t>(rate / pitch))), keep_(0.5f + 0.5f * (1 - damp)) {
        for (float& value : line_) value = random.Float(-1, 1);
    }
    float Next() {
        const size_t after = (at_ + 1) % line_.size();
        const float value = line_[at_];
        line_[at_] = (value * keep_ + line_[after] * (1 - keep_)) * 0.998f;
        at_ = after;
        return value;
    }

  private:
    std::vector<float> line_;
    float keep_;
    size_t at_ = 0;
};

// A throat: what the vocal chords give rings in three hollows, whose sizes make the vowel.
class Throat {
  public:
    explicit Throat(const Layer& layer) : layer_(layer) {}

    void Shape(float part, float rate) {
        // Three vowels span 0 to 2, so part 0.75 gives 1.5, halfway from the second to the third.
        // Without vowels the place stays 0.
        const float place = part * static_cast<float>(std::max<size_t>(layer_.vowels.size(), 1) - 1);
        const Vowel& from = Find(static_cast<size_t>(place));
        const Vowel& to = Find(static_cast<size_t>(place) + 1);
        const float t = place - std::floor(place);
        for (size_t i = 0; i < hollows_.size(); i++) {
            // Glides by ratio, as pitches are heard: halfway from 800 to 460 Hz lies about 607,
            // not 630.
            const float frequency = from.hollows[i] * std::pow(to.hollows[i] / from.hollows[i], t);
            hollows_[i].Set(frequency * layer_.throat, 5 + 2 * static_cast<float>(i), rate);
        }
    }
    float Ring(float chords) {
        constexpr std::array<float, 3> Levels{1.6f, 1.1f, 0.6f};
        float sum = 0;
        for (size_t i = 0; i < hollows_.size(); i++) {
            hollows_[i].Step(chords);
            sum += hollows_[i].Band() * Levels[i];
        }
        return sum;
    }

  private:
    struct Vowel {
        char name;
        std::array<float, 3> hollows;
    };
    static constexpr Vowel Vowels[] = {
        {'a', {800, 1250, 2700}}, {'e', {480, 1900, 2600}}, {'i', {310, 2300, 3100}}, {'o', {460, 820, 2600}},
        {'u', {330, 680, 2400}},  {'y', {310, 1700, 2300}}, {'m', {260, 1000, 2200}}, {'r', {500, 1350, 1700}},
    };
    const Vowel& Find(size_t place) const {
        const char name =
            layer_.vowels.empty() ? 'a' : layer_.vowels[std::min(place, layer_.vowels.size() - 1)].c_str()[0];
        // Only a vowel's first letter counts, and an unknown one sounds as the first entry, 'a'.
        const auto found = std::ranges::find(Vowels, name, &Vowel::name);
        return found == std::end(Vowels) ? Vowels[0] : *found;
    }

    const Layer& layer_;
    std::array<Filter, 3> hollows_;
};

// How loud a layer is when `seconds` of it have passed.
float Envelope(const Layer& layer, float seconds) {
    // With length 1.1, attack 0.1, hold 0.5 and fall 2, the moment 0.85 has rest 0.75, so 1 - 0.25
    // / 0.5 = 0.5, squared 0.25. A hold of 1 returns before the division by 1 - hold, and an
    // attack of 0 never gets to its own.
    if (seconds < layer.attack) return seconds / layer.attack;
    const float rest = (seconds - layer.attack) / std::max(layer.length - layer.attack, 0.001f);
    if (rest <= layer.hold) return 1;
    return std::pow(std::max(0.0f, 1 - (rest - layer.hold) / (1 - layer.hold)), layer.fall);
}

// Plays one layer once.
class Tone {
  public:
    // The string is built for any source and draws its noise from random, so building it only when
    // needed would change all later random numbers. It takes its pitch from the start of the curve
    // and doesn't follow it.
    Tone(const Layer& layer, float pitch, float rate, Random& random)
        : layer_(layer),
          pitch_(pitch),
          rate_(rate),
          random_(random),
          throat_(layer),
          string_(layer.pitch.Pitch(0) * pitch, layer.damp, rate, random) {}

    void AddTo(std::vector<float>& samples, size_t from, float level) {
        const auto count = static_cast<size_t>(layer_.length * rate_);
        if (samples.size() < from + count) samples.resize(from + count);
        for (size_t i = 0; i < count; i++) {
            const float part = static_cast<float>(i) / static_cast<float>(count);
            const float seconds = static_cast<float>(i) / rate_;
            // Also true for i = 0, so that pitch and filters are set before the first sample.
            if (i % FilterStep == 0) Retune(part);
            float value = Color(Raw(part, seconds));
            // Comes before the envelope, so the roughness doesn't fade with the loudness. Dividing
            // keeps 1 at 1: with drive 1, 0.5 becomes tanh(1) / tanh(2), about 0.79.
            if (layer_.drive > 0) value = std::tanh(value * (1 + layer_.drive)) / std::tanh(1 + layer_.drive);
            value *= Envelope(layer_, seconds) * level;
            // The start of the curve decides for the whole layer, as with the wobble and the
            // filters.
            if (layer_.shakeRate.At(0) > 0) {
                shake_ += layer_.shakeRate.At(part) / rate_;
                value *= 1 - layer_.shakeDepth.At(part) * (0.5f + 0.5f * std::sin(shake_ * FullTurn));
            }
            samples[from + i] += value;
        }
    }

  private:
    void Retune(float part) {
        hz_ = layer_.pitch.Pitch(part) * pitch_;
        if (layer_.low.At(0) > 0) low_.Set(layer_.low.Pitch(part), layer_.ring, rate_);
        if (layer_.high.At(0) > 0) high_.Set(layer_.high.Pitch(part), layer_.ring, rate_);
        if (layer_.band.At(0) > 0) band_.Set(layer_.band.Pitch(part), layer_.ring, rate_);
        if (layer_.source == Source::Voice) throat_.Shape(part, rate_);
    }

    float Raw(float part, float seconds) {
        float hz = hz_;
        if (layer_.wobbleRate.At(0) > 0) {
            // Summed up sample by sample, so that a changing rate bends the wave without a leap.
            wobble_ += layer_.wobbleRate.At(part) / rate_;
            hz *= std::exp2(layer_.wobbleDepth.At(part) / 12 * std::sin(wobble_ * FullTurn));
        }
        if (layer_.modulator > 0) {
            hz *= 1 + layer_.modulation.At(part) * std::sin(turns_ * layer_.modulator * FullTurn);
        }
        // The upper bound stays below half the rate and keeps the two zones of Corner apart; the
        // lower one stops the phase when the modulation would turn it backwards.
        const float step = std::clamp(hz / rate_, 0.0f, 0.45f);
        turns_ += step;
        const float phase = turns_ - std::floor(turns_);
        switch (layer_.source) {
            case Source::Sine:
                return std::sin(phase * FullTurn);
            case Source::Triangle:
                return Triangle(phase);
            case Source::Square:
                return Square(phase, step, layer_.width.At(part)) * 0.7f;
            case Source::Saw:
                return Saw(phase, step) * 0.8f;
            case Source::Noise:
                return random_.Float(-1, 1);
            case Source::Crackle:
                // Here step is the chance of a spark: 320 a second at a rate of 32000 gives 0.01
                // for each sample.
                return random_.Float(0, 1) < step ? random_.Float(-4, 4) : 0;
            case Source::String:
                return string_.Next();
            case Source::Bell:
                return Bell(turns_, seconds * 4);
            case Source::Voice:
                return throat_.Ring(Saw(phase, step) + random_.Float(-0.12f, 0.12f));
        }
        return 0;
    }

    // Sparks come at random, and each is a tiny noise that is gone after a millisecond.
    float Spark(float chance) {
        spark_ *= 0.94f;
        if (random_.Float(0, 1) < chance) spark_ = random_.Float(0.3f, 1.6f);
        return spark_ * random_.Float(-1, 1);
    }

    // The filters stand in a row and remember what went through, so a sample must pass exactly
    // once, in order.
    float Color(float value) {
        if (layer_.low.At(0) > 0) {
            low_.Step(value);
            value = low_.Low();
        }
        if (layer_.high.At(0) > 0) {
            high_.Step(value);
            value = high_.High();
        }
        if (layer_.band.At(0) > 0) {
            band_.Step(value);
            value = band_.Band() * 1.6f;
        }
        return value;
    }

    const Layer& layer_;
    float pitch_;
    float rate_;
    Random& random_;
    Throat throat_;
    PluckedString string_;
    Filter low_, high_, band_;
    float hz_ = 440;
    float turns_ = 0, wobble_ = 0, shake_ = 0, spark_ = 0;
};

void PlayLayer(const Layer& layer, float pitch, int rate, Random& random, std::vector<float>& samples) {
    float level = layer.level;
    for (int i = 0; i < layer.times; i++) {
        const float late = layer.loose * layer.gap * random.Float(-0.5f, 0.5f);
        // The first one isn't shifted, though its number is drawn. A start below 0 couldn't be
        // turned into a position, hence the max.
        const float start = std::max(0.0f, layer.start + layer.gap * static_cast<float>(i) + (i > 0 ? late : 0));
        const float off = std::exp2(layer.loose * random.Float(-0.5f, 0.5f));
        Tone(layer, pitch * off, static_cast<float>(rate), random)
            .AddTo(samples, static_cast<size_t>(start * static_cast<float>(rate)), level);
        // These add up from one repetition to the next, unlike the random offset: with step 0.5,
        // 440 Hz is followed by 220 and 110.
        pitch *= layer.step;
        level *= layer.fade;
    }
}

// Nobody hears what lies so low, but it takes room from the rest.
void CutRumble(std::vector<float>& samples, int rate) {
    Filter filter;
    filter.Set(28, 0.7f, static_cast<float>(rate));
    for (float& sample : samples) {
        filter.Step(sample);
        sample = filter.High();
    }
}

void AddEcho(const SoundRecipe& sound, int rate, std::vector<float>& samples) {
    constexpr float Silence = 0.02f;
    const auto gap = static_cast<size_t>(sound.echoTime * static_cast<float>(rate));
    // As many echoes as it takes to fall to 0.02, for a strength between 0 and 1: 0.5 needs 5.6,
    // so 6, and the last has 0.016.
    const auto count = static_cast<size_t>(std::ceil(std::log(Silence) / std::log(sound.echo)));
    samples.resize(samples.size() + gap * count);
    // Must run forwards: what lies a gap earlier already holds its own echo, and so one pass makes
    // the whole series.
    for (size_t i = gap; i < samples.size(); i++) samples[i] += samples[i - gap] * sound.echo;
}

// What rings on after the end is heard at the beginning of the next round.
void GoRound(size_t length, std::vector<float>& samples) {
    // A tail longer than the loop goes round several times: with length 10, sample 23 is added to
    // 3. A sound shorter than the loop is filled up with silence.
    for (size_t i = length; i < samples.size(); i++) samples[i % length] += samples[i];
    samples.resize(length);
}

}  // namespace

std::vector<float> Synthesizer::Play(const SoundRecipe& sound, int rate, int seed) {
    Random random(seed);
    std::vector<float> samples;
    for (const Layer& layer : sound.layers) PlayLayer(layer, sound.pitch, rate, random, samples);
    CutRumble(samples, rate);
    if (sound.echo > 0) AddEcho(sound, rate, samples);
    if (sound.room > 0) {
        constexpr float RingsOn = 0.8f;
        // Silence for the walls to ring into, as the loop below gives back no more than it is
        // given.
        samples.resize(samples.size() + static_cast<size_t>(RingsOn * static_cast<float>(rate)));
        Room room(rate, 0.72f, 0.35f);
        for (float& sample : samples) sample += sound.room * room.Step(sample, sample)[0];
    }
    if (sound.loop > 0) GoRound(static_cast<size_t>(sound.loop * static_cast<float>(rate)), samples);
    return samples;
}
