/*
 * Translates the instrument names and drum letters of scores into numbers, by searching two fixed
 * tables from front to back. A name has to match exactly, capitals included, and the first match
 * wins, so a name should stand in its table once.
 */
#include "tools/sound/Instruments.h"

#include <algorithm>

#include "tools/sound/Score.h"

namespace {

struct Numbered {
    std::string_view name;
    int number;
};

// Programs count from 0, where the usual General MIDI lists count from 1: the violin is 41 there
// and 40 here. "drums" is no program but carries the mark Score::Drums.
constexpr Numbered Programs[] = {
    {"drums", Score::Drums}, {"piano", 0},         {"electric-piano", 4}, {"harpsichord", 6},
    {"celesta", 8},          {"glockenspiel", 9},  {"music-box", 10},     {"vibraphone", 11},
    {"marimba", 12},         {"xylophone", 13},    {"bells", 14},         {"dulcimer", 15},
    {"organ", 16},           {"church-organ", 19}, {"accordion", 21},     {"harmonica", 22},
    {"guitar", 24},          {"steel-guitar", 25}, {"jazz-guitar", 26},   {"muted-guitar", 28},
    {"rock-guitar", 29},     {"upright-bass", 32}, {"bass", 33},          {"picked-bass", 34},
    {"slap-bass", 36},       {"synth-bass", 38},   {"violin", 40},        {"cello", 42},
    {"tremolo", 44},         {"pizzicato", 45},    {"harp", 46},          {"timpani", 47},
    {"strings", 48},         {"slow-strings", 49}, {"choir", 52},         {"voice", 53},
    {"trumpet", 56},         {"trombone", 57},     {"tuba", 58},          {"horn", 60},
    {"brass", 61},           {"sax", 65},          {"oboe", 68},          {"english-horn", 69},
    {"bassoon", 70},         {"clarinet", 71},     {"piccolo", 72},       {"flute", 73},
    {"recorder", 74},        {"pan-flute", 75},    {"whistle", 78},       {"ocarina", 79},
    {"square-lead", 80},     {"saw-lead", 81},     {"warm-pad", 89},      {"choir-pad", 91},
    {"glass-pad", 92},       {"sweep-pad", 95},    {"ice-rain", 96},      {"crystal", 98},
    {"echo-drops", 102},     {"sitar", 104},       {"banjo", 105},        {"koto", 107},
    {"kalimba", 108},        {"fiddle", 110},      {"steel-drums", 114},  {"woodblock", 115},
    {"taiko", 116},          {"seashore", 122},
};

// Keys of the drum set, not programs. The letters a, d and n are still free.
constexpr Numbered Drums[] = {
    {"k", 36}, {"s", 38}, {"x", 37}, {"p", 39}, {"h", 42}, {"f", 44}, {"o", 46}, {"t", 43},
    {"m", 47}, {"w", 50}, {"c", 49}, {"r", 51}, {"b", 54}, {"l", 56}, {"g", 70}, {"i", 81},
    {"j", 80}, {"u", 63}, {"v", 64}, {"y", 76}, {"z", 77}, {"e", 55}, {"q", 69},
};

}  // namespace

// Empty for an unknown name, rather than a special number: 0 is already the piano.
std::optional<int> Instruments::Find(std::string_view name) {
    const auto found = std::ranges::find(Programs, name, &Numbered::name);
    return found == std::end(Programs) ? std::nullopt : std::optional(found->number);
}

// The whole text is compared, so "ks" finds nothing although both letters exist. No drum has a
// negative key, which leaves -1 free to mean none.
int Instruments::FindDrum(std::string_view letter) {
    const auto found = std::ranges::find(Drums, letter, &Numbered::name);
    return found == std::end(Drums) ? -1 : found->number;
}
