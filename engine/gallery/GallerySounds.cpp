/*
 * Makes sounds by arithmetic from short strings of notes. Find looks up a score by name, Play
 * computes its samples and writes them behind a WAV header, and NoteAt gives the level of one
 * voice at one moment. Nothing is kept, so each successful Find computes the whole sound again.
 */
#include "engine/gallery/GallerySounds.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr int Rate = 44100;
constexpr float Loudness = 0.3f;
constexpr float Turn = 6.2831853f;

// Notes one after another, in half tones above the middle C; letters are single beats, "." a rest.
struct Score {
    std::string_view name;
    float beat;   // seconds
    float decay;  // how fast a note fades, per second
    std::string_view melody;
    std::string_view bass;
};

constexpr Score Scores[] = {
    {"gallery/click", 0.05f, 40, "t", ""},
    {"gallery/chime", 0.12f, 6, "mqtx", ""},
    {"gallery/intro", 0.25f, 4, "e.h.l.m.", "a...a..."},
    {"gallery/tune", 0.25f, 4, "m.lhe.h.l.heh...m.lhe.h.q.mlh...", "a...f...h...h...a...f...h...c..."},
};

float NoteAt(std::string_view notes, float decay, float beat, float seconds, float octave) {
    float sum = 0;
    const auto last = static_cast<int>(seconds / beat);
    // Notes ring on over later ones, but only the current beat and the six before it are summed.
    // With a beat of 0.25 and a decay of 4, a note drops out after 1.75 s, at exp(-7) or about a
    // thousandth of its level.
    for (int at = std::max(0, last - 6); at <= last && at < static_cast<int>(notes.size()); ++at) {
        if (notes[at] == '.') continue;
        const float since = seconds - static_cast<float>(at) * beat;
        // Twelve letters make an octave: 'a' gives 261.63 Hz and 'm' twice that. The bass passes
        // -1 and sounds an octave lower.
        const float pitch = 261.63f * std::exp2(static_cast<float>(notes[at] - 'a') / 12 + octave);
        // Rises over the first 5 ms, as a sudden start would click.
        const float attack = std::min(1.0f, since * 200);
        const float wave = std::sin(Turn * pitch * since) + 0.25f * std::sin(2 * Turn * pitch * since);
        sum += wave * attack * std::exp(-decay * since);
    }
    return sum;
}

std::string Play(const Score& score) {
    // The melody alone sets the length: 8 letters of 0.25 s give 88200 frames. A shorter bass is
    // silent after its end.
    const auto frames = static_cast<int>(score.beat * static_cast<float>(score.melody.size()) * Rate);
    const int release = std::min(frames, Rate / 50);  // ends at rest, so that repetitions join without a crack
    ByteWriter file;
    const auto header = [&](std::string_view name, int value) {
        file.Raw(name);
        file.Int(value);
    };
    // 36 is what follows this number before the samples: 4 bytes of "WAVE", 24 of the format chunk
    // and 8 of the data chunk's head.
    header("RIFF", 36 + frames * 2);
    file.Raw("WAVE");
    header("fmt ", 16);
    file.Int(1 | 1 << 16);  // plain samples, one channel
    file.Int(Rate);
    file.Int(Rate * 2);
    file.Int(2 | 16 << 16);  // two bytes, sixteen bits each
    header("data", frames * 2);
    for (int i = 0; i < frames; ++i) {
        const float seconds = static_cast<float>(i) / Rate;
        const float level = NoteAt(score.melody, score.decay, score.beat, seconds, 0) +
                            0.8f * NoteAt(score.bass, score.decay / 2, score.beat, seconds, -1);
        const float fade = std::min(1.0f, static_cast<float>(frames - i) / static_cast<float>(release));
        // Overlapping notes can add up to more than 1, which has to be clamped before the cast as
        // it wouldn't fit into 16 bits.
        const auto sample = static_cast<int16_t>(std::clamp(level * fade * Loudness, -1.0f, 1.0f) * 32767);
        file.Byte(static_cast<uint8_t>(sample & 255));
        file.Byte(static_cast<uint8_t>(sample >> 8 & 255));
    }
    return file.Take();
}

}  // namespace

std::shared_ptr<Sound> GallerySounds::Find(std::string_view name) {
    const auto* score = std::ranges::find(Scores, name, &Score::name);
    return score == std::end(Scores) ? nullptr : Sound::Create(Blob::Of(Play(*score)), std::string(name));
}
