/*
 * Builds the recipe of a creature's cry from its name, its family and its size. The constructor
 * reads named voices from a text file; CryOf then splits the name into syllables, draws a melody
 * from random numbers seeded with the family's id, and sings the layers of three voices for each
 * syllable, one syllable after another. Recipes in the file describe a layer relative to a
 * syllable, and Sing turns that into times and pitches within the whole cry. A voice that the file
 * lacks is replaced by a default recipe instead of failing.
 */
#include "tools/sound/CryBook.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Digest.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SpeciesBook.h"

namespace {

constexpr std::string_view File = "sounds/cries.txt";
constexpr size_t MostSyllables = 3;

// How a syllable is begun, and the vowels that follow.
struct Syllable {
    std::string onset;  // "pop", "hiss", "soft" or empty
    std::vector<std::string> vowels;
};

// Gives the full name of a recipe, which CryOf looks up. Whatever is in neither list counts as
// soft, including spaces, digits and signs.
std::string OnsetOf(char letter) {
    if (std::string_view("bcdgkpqtx").find(letter) != std::string_view::npos) return "onset-pop";
    if (std::string_view("fhsvz").find(letter) != std::string_view::npos) return "onset-hiss";
    return "onset-soft";
}

// A syllable begins at a vowel that follows something else, and further vowels in a row lengthen
// it. Of several consonants the last one decides the onset, and those at the end of the name are
// dropped: "Flourin" gives a soft "o", "u" and a soft "i".
std::vector<Syllable> Spell(std::string_view name) {
    constexpr std::string_view Vowels = "aeiouy";
    std::vector<Syllable> syllables;
    std::string onset;
    bool wasVowel = false;
    for (const char letter : Text::LowerAscii(name)) {
        const bool isVowel = Vowels.find(letter) != Vowels.npos;
        if (!isVowel) {
            onset = OnsetOf(letter);
        } else if (wasVowel) {
            // There is a syllable to extend, since the vowel before has pushed one.
            syllables.back().vowels.emplace_back(1, letter);
        } else {
            syllables.push_back({std::exchange(onset, ""), {std::string(1, letter)}});
        }
        wasVowel = isVowel;
    }
    // CryOf uses the index of a syllable for the notes and bends of the melody, which have room
    // for no more. A name without vowels still gets one syllable.
    if (syllables.size() > MostSyllables) syllables.resize(MostSyllables);
    if (syllables.empty()) syllables.push_back({"", {"a"}});
    return syllables;
}

// The same for all members of a family.
struct Melody {
    std::array<float, MostSyllables> notes{};
    // Factors for the pitch at the beginning, middle and end of each syllable.
    std::array<std::array<float, 3>, MostSyllables> bends{};
    float pitch = 1;
    // Stretches the syllables, so a greater pace is a slower cry.
    float pace = 1;
    float throat = 1;
};

Melody MelodyOf(const SpeciesFamily& family) {
    constexpr std::array<std::array<float, 3>, 6> Bends{{{1, 1.1f, 1.28f},
                                                         {1.2f, 1.08f, 0.85f},
                                                         {0.88f, 1.25f, 1},
                                                         {1, 0.9f, 1.2f},
                                                         {1.3f, 1, 0.95f},
                                                         {0.95f, 1.1f, 0.72f}}};
    constexpr std::array<float, 7> Notes{0.75f, 0.84f, 0.94f, 1, 1.12f, 1.26f, 1.5f};
    // The mask keeps the seed from being negative. The draws below depend on their order: adding
    // or moving one changes the melodies of existing families.
    Random random(static_cast<int32_t>(Digest::Fast(family.id) & 0x7fffffff));
    Melody melody;
    for (size_t i = 0; i < MostSyllables; i++) {
        melody.notes[i] = i == 0 ? 1 : Notes[static_cast<size_t>(random.Int(0, Notes.size()))];
        melody.bends[i] = Bends[static_cast<size_t>(random.Int(0, Bends.size()))];
    }
    // Up to a third of an octave down or up, a factor of about 0.8 to 1.26.
    melody.pitch = std::exp2(random.Float(-0.33f, 0.33f));
    melody.pace = random.Float(0.82f, 1.25f);
    melody.throat = random.Float(0.88f, 1.15f);
    return melody;
}

// 1 for a grown creature of a usual family, less for a young one, more for a great one.
float SizeOf(const Species& species) {
    constexpr std::array<float, 3> Stages{0.74f, 1, 1.32f};
    const SpeciesFamily& family = *species.family;
    // A family with a single stage is sized by its rarity instead: rarity 2 gives 0.8 + 0.22 =
    // 1.02.
    const float stage = family.stages.size() > 1 ? Stages[std::min<size_t>(static_cast<size_t>(species.stage), 2)]
                                                 : 0.8f + 0.11f * static_cast<float>(family.rarity);
    if (family.build == "sturdy" || family.build == "guard") return stage * 1.14f;
    return family.build == "swift" ? stage * 0.88f : stage;
}

// A layer of a voice, sung as one syllable.
SoundRecipe::Layer Sing(SoundRecipe::Layer layer, float start, float length, const std::array<float, 3>& pitches,
                        const Syllable& syllable, float throat) {
    // Start and length in the recipe are parts of the syllable: a layer that starts at 0.5 in a
    // syllable of 0.2 seconds from 0.3 on begins at 0.4.
    layer.start = start + layer.start * length;
    layer.length *= length;
    // The attack isn't scaled with the syllable, so it is held to half the layer, or a short one
    // would hardly reach its full strength.
    layer.attack = std::min(layer.attack, layer.length * 0.5f);
    std::vector<float> points;
    for (size_t i = 0; i < pitches.size(); i++) {
        // Reads the layer's own curve at 0, 0.5 and 1, to match the three bends.
        points.push_back(layer.pitch.Pitch(static_cast<float>(i) / 2) * pitches[i]);
    }
    layer.pitch = Curve(points);
    if (layer.vowels.empty()) layer.vowels = syllable.vowels;
    layer.throat *= throat;
    return layer;
}

}  // namespace

CryBook::CryBook(ContentSource& source) {
    SoundRecipe::ReadAll(source.ReadText(File), voices_,
                         [&](int line, const std::string& reason) { source.Fail(File, line, reason); });
}

const SoundRecipe& CryBook::Find(const std::string& name) const {
    // Static, so that the reference outlives the call.
    static const SoundRecipe none;
    const auto found = voices_.find(name);
    return found == voices_.end() ? none : found->second;
}

SoundRecipe CryBook::CryOf(const Species& species) const {
    const SpeciesFamily& family = *species.family;
    const SoundRecipe& body = Find("body-" + family.plan);
    const SoundRecipe& element = Find("element-" + family.element);
    const Melody melody = MelodyOf(family);
    const float size = SizeOf(species);
    const float throat = melody.throat / std::sqrt(size);

    SoundRecipe cry;
    cry.room = element.room * 0.6f;
    cry.echoTime = element.echoTime;
    cry.echo = element.echo;
    const std::vector<Syllable> syllables = Spell(species.name);
    float start = 0;
    for (size_t i = 0; i < syllables.size(); i++) {
        const Syllable& syllable = syllables[i];
        const bool isLast = i + 1 == syllables.size();
        // The last syllable is held longest. With a pace of 1, a size of 1.32 and two vowels it
        // takes 0.3 * 1.149 * 1.25 = 0.43 seconds. Spell gives at least one vowel, so the
        // subtraction can't wrap.
        const float length = (isLast ? 0.3f : 0.16f) * melody.pace * std::sqrt(size) *
                             (1 + 0.25f * static_cast<float>(syllable.vowels.size() - 1));
        std::array<float, 3> pitches = melody.bends[i];
        for (float& pitch : pitches) pitch *= melody.notes[i] * melody.pitch * body.pitch / size;
        for (const SoundRecipe* voice : {&body, &element, &Find(syllable.onset)}) {
            for (const SoundRecipe::Layer& layer : voice->layers) {
                cry.layers.push_back(Sing(layer, start, length, pitches, syllable, throat));
            }
        }
        // Syllables shorter than 0.25 seconds leave a small gap, longer ones run into the next.
        start += length * 0.92f + 0.02f;
    }
    return cry;
}
