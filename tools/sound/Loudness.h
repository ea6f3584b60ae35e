#pragma once

#include <array>
#include <span>
#include <vector>

// A sound on its way into a file: one channel or two, full scale at 1.
struct Recording {
    int rate = 44100;
    std::vector<std::vector<float>> channels;
    size_t loopStart = 0;  // of one that goes round: after its end, it goes on here

    size_t Size() const { return channels.empty() ? 0 : channels[0].size(); }
    double Seconds() const { return static_cast<double>(Size()) / rate; }
    float Peak() const;
};

// How loud something is to the ear, after the broadcasters' recommendation BS.1770, in dB below full scale.
namespace Loudness {

constexpr double Silence = -70;

// Of the whole: for music. Pauses don't count.
double Average(const Recording& recording);
// Of the loudest moment: for sounds that are over at once. A moment is as long as the ear takes to hear how loud
// something is, so a very short click counts as quiet.
double Strongest(const Recording& recording);

}  // namespace Loudness

// Brings recordings to one loudness without letting any clip.
namespace Mastering {

constexpr float Ceiling = 0.89f;  // one dB below full scale

// Changes the level by so many dB. What would rise above the ceiling is turned down around its peak; `isLoop` when it
// goes round.
void Raise(Recording& recording, double decibels, bool isLoop);

}  // namespace Mastering
