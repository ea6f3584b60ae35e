#include "tools/sound/Orchestra.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>
#include <set>
#include <stdexcept>

#include "tools/sound/Room.h"

namespace {

constexpr const char* SoundFont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";
constexpr size_t Block = 64;  // samples between which the synthesizer takes no orders
constexpr double Tail = 4;    // seconds after which nothing rings on
constexpr int DrumChannel = 9;

int ChannelOf(size_t part, bool isDrums) {
    if (isDrums) return DrumChannel;
    return static_cast<int>(part) < DrumChannel ? static_cast<int>(part) : static_cast<int>(part) + 1;
}

using Settings = std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)>;
using Synth = std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)>;

Settings MakeSettings() {
    Settings settings(new_fluid_settings(), delete_fluid_settings);
    fluid_settings_setnum(settings.get(), "synth.sample-rate", Orchestra::Rate);
    fluid_settings_setnum(settings.get(), "synth.gain", 0.5);
    fluid_settings_setint(settings.get(), "synth.reverb.active", 0);
    fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
    fluid_settings_setint(settings.get(), "synth.polyphony", 128);
    fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
    return settings;
}

Synth MakeSynth(fluid_settings_t* settings) {
    Synth synth(new_fluid_synth(settings), delete_fluid_synth);
    if (fluid_synth_sfload(synth.get(), SoundFont, 1) < 0) {
        throw std::runtime_error(std::string("there is no sound font ") + SoundFont);
    }
    return synth;
}

// The samples of an instrument are unpacked when somebody chooses it, and thrown away when nobody has it any more. This
// one chooses what others will, and never lets go, so that all unpacking is done once.
void KeepSamples(const std::vector<Score::Part>& parts) {
    constexpr int Channels = 256;
    constexpr int Drums = 128 + DrumChannel;
    static std::mutex mutex;
    static const Settings settings = [] {
        Settings many = MakeSettings();
        fluid_settings_setint(many.get(), "synth.midi-channels", Channels);
        return many;
    }();
    static const Synth keeper = MakeSynth(settings.get());
    static std::set<int> kept;
    const std::lock_guard lock(mutex);
    for (const Score::Part& part : parts) {
        const bool isDrums = part.program == Score::Drums;
        if (!kept.insert(part.program).second) continue;
        fluid_synth_program_change(keeper.get(), isDrums ? Drums : part.program, isDrums ? 0 : part.program);
    }
}

Synth Assemble(fluid_settings_t* settings, const std::vector<Score::Part>& parts) {
    KeepSamples(parts);
    Synth synth = MakeSynth(settings);
    for (size_t i = 0; i < parts.size(); i++) {
        const int channel = ChannelOf(i, parts[i].program == Score::Drums);
        if (parts[i].program != Score::Drums) fluid_synth_program_change(synth.get(), channel, parts[i].program);
        fluid_synth_cc(synth.get(), channel, 7, parts[i].volume);
        fluid_synth_cc(synth.get(), channel, 10, parts[i].pan);
    }
    return synth;
}

struct Order {
    size_t at = 0;  // in blocks
    bool isOn = false;
    int channel = 0;
    int key = 0;
    int strength = 0;
};

std::vector<Order> OrdersOf(const Score& score, const Score::Passage& passage) {
    const auto blockAt = [](double seconds) {
        return static_cast<size_t>(std::llround(seconds * Orchestra::Rate / Block));
    };
    std::vector<Order> orders;
    for (const Score::Note& note : passage.notes) {
        const int channel = ChannelOf(note.part, score.Parts()[note.part].program == Score::Drums);
        const size_t start = blockAt(note.start);
        orders.push_back({start, true, channel, note.key, note.strength});
        orders.push_back({std::max(start + 1, blockAt(note.start + note.length)), false, channel, note.key, 0});
    }
    // A key is let go before it is struck again.
    std::ranges::stable_sort(
        orders, [](const Order& a, const Order& b) { return a.at != b.at ? a.at < b.at : a.isOn < b.isOn; });
    return orders;
}

// The passage with all that rings on after it.
Recording Perform(const Score& score, const Score::Passage& passage, size_t length) {
    const Settings settings = MakeSettings();
    const Synth synth = Assemble(settings.get(), score.Parts());
    const std::vector<Order> orders = OrdersOf(score, passage);
    const size_t size = length + static_cast<size_t>(Tail * Orchestra::Rate) / Block * Block;
    Recording recording{Orchestra::Rate, {std::vector<float>(size), std::vector<float>(size)}};
    auto order = orders.begin();
    for (size_t at = 0; at < size; at += Block) {
        for (; order != orders.end() && order->at * Block <= at; ++order) {
            if (order->isOn) {
                fluid_synth_noteon(synth.get(), order->channel, order->key, order->strength);
            } else {
                fluid_synth_noteoff(synth.get(), order->channel, order->key);
            }
        }
        fluid_synth_write_float(synth.get(), Block, recording.channels[0].data(), static_cast<int>(at), 1,
                                recording.channels[1].data(), static_cast<int>(at), 1);
    }
    Room room(Orchestra::Rate, 0.62f, 0.45f);
    for (size_t i = 0; i < size; i++) {
        float& left = recording.channels[0][i];
        float& right = recording.channels[1][i];
        const auto [backLeft, backRight] = room.Step(left, right);
        left += backLeft * score.Room();
        right += backRight * score.Room();
        // Whatever is left at the very end fades, so that nothing clicks.
        const float toEnd = static_cast<float>(size - i) / (0.5f * Orchestra::Rate);
        left *= std::min(1.0f, toEnd);
        right *= std::min(1.0f, toEnd);
    }
    return recording;
}

size_t LengthOf(const Score::Passage& passage) {
    return static_cast<size_t>(std::llround(passage.seconds * Orchestra::Rate / Block)) * Block;
}

// The first round begins in silence. What rings on after its end is heard at the beginning of the next, which therefore
// follows until it has died away; from there on all rounds are alike.
Recording GoRound(const Recording& played, size_t length) {
    Recording round = played;
    round.loopStart = played.Size() - length;
    for (auto& samples : round.channels) {
        for (size_t i = length; i < samples.size(); i++) samples[i] += samples[i - length];
    }
    return round;
}

}  // namespace

Orchestra::Music Orchestra::Play(const Score& score) {
    const Score::Passage bodyNotes = score.Body();
    const size_t length = LengthOf(bodyNotes);
    const Recording body = Perform(score, bodyNotes, length);
    if (!score.Loops()) return {{}, body};

    Music music{{}, GoRound(body, length)};
    const Score::Passage introNotes = score.Intro();
    if (introNotes.notes.empty()) return music;

    // The introduction goes on into the first seconds of the body, until all its own notes have died away; there the
    // body takes over, at the place where its further rounds begin.
    const size_t before = LengthOf(introNotes);
    const Recording intro = Perform(score, introNotes, before);
    const size_t more = intro.Size() - before;
    music.intro = intro;
    for (size_t side = 0; side < body.channels.size(); side++) {
        for (size_t i = 0; i < more; i++) music.intro.channels[side][before + i] += body.channels[side][i];
    }
    return music;
}
