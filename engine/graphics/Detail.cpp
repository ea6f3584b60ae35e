#include "engine/graphics/Detail.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

constexpr std::array<float, 3> Shares = {1, 0.75f, 0.55f};

constexpr double LongestFrame = 0.2;  // beyond, something was loaded
constexpr double LateFrom = 1.25;     // of what a frame may take
constexpr double JudgedSeconds = 1.5;
constexpr double MuchTooOften = 0.5, Rarely = 0.05;  // late, as a share of all frames
constexpr double WorthIt = 0.93;                     // of what a frame took before
constexpr double LongestPatience = 600;

}  // namespace

Detail& Detail::OfWorld() {
    static Detail detail;
    return detail;
}

float Detail::Share() const {
    return Shares[static_cast<size_t>(step_)];
}

void Detail::FrameTook(double seconds, double wanted) {
    if (seconds > LongestFrame) return;
    ++frames_;
    lateFrames_ += seconds > wanted * LateFrom ? 1 : 0;
    seconds_ += seconds;
    if (seconds_ < JudgedSeconds) return;
    Judge(seconds_ / frames_, static_cast<double>(lateFrames_) / frames_, seconds_);
    frames_ = lateFrames_ = 0;
    seconds_ = 0;
}

void Detail::Judge(double mean, double lateShare, double seconds) {
    pause_ -= seconds;
    if (lateShare > MuchTooOften) return Coarser(mean);
    last_ = Last::Nothing;
    calm_ = lateShare < Rarely ? calm_ + seconds : 0;
    if (step_ == 0 || calm_ < patience_) return;
    --step_;
    calm_ = 0;
    last_ = Last::Up;
}

void Detail::Coarser(double mean) {
    calm_ = 0;
    const Last last = std::exchange(last_, Last::Nothing);
    if (last == Last::Up) patience_ = std::min(patience_ * 2, LongestPatience);
    if (last == Last::Down && mean > meanBefore_ * WorthIt) {
        // The world isn't what takes so long.
        step_ = 0;
        pause_ = LongestPatience;
    } else if (pause_ <= 0 && step_ + 1 < static_cast<int>(Shares.size())) {
        ++step_;
        meanBefore_ = mean;
        last_ = Last::Down;
    }
}
