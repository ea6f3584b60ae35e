#include "engine/graphics/Detail.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/Log.h"

namespace {

struct Step {
    float share;
    double from;  // how many times as long as it may a frame has to take for it
};
constexpr Step Steps[] = {{1, 0}, {0.6f, 1.35}, {0.45f, 1.8}};
constexpr int LastStep = static_cast<int>(std::size(Steps)) - 1;

constexpr double LongestFrame = 0.2;  // beyond, something was loaded, unless all of them take so long
constexpr double JudgedSeconds = 1.5;
constexpr int FewestFrames = 5;  // to judge by
constexpr double InTime = 1.05;
constexpr double WorthIt = 0.93;  // of what a frame took before
constexpr double LongestPatience = 600;

}  // namespace

Detail& Detail::OfWorld() {
    static Detail detail;
    return detail;
}

float Detail::Share() const {
    return Steps[step_].share;
}

void Detail::FrameTook(double seconds, double wanted) {
    const bool wasLong = std::exchange(wasLong_, seconds > LongestFrame);
    if (wasLong_ && !wasLong) return;
    ++frames_;
    seconds_ += seconds;
    if (seconds_ < JudgedSeconds || frames_ < FewestFrames) return;
    const int former = step_;
    Judge(seconds_ / frames_, wanted);
    if (step_ != former) Log::Info("[Detail] From here on the world is drawn at {:.0f} %", 100 * Share());
    frames_ = 0;
    seconds_ = 0;
}

void Detail::Judge(double mean, double wanted) {
    pause_ -= seconds_;
    const Last last = std::exchange(last_, Last::Nothing);
    const bool isSlow = mean > wanted * Steps[std::min(step_ + 1, LastStep)].from;
    calm_ = mean < wanted * InTime ? calm_ + seconds_ : 0;
    const bool wasInVain = last == Last::Down && mean > meanBefore_ * WorthIt;
    if (wasInVain && !std::exchange(isDoubtful_, true)) {
        last_ = Last::Down;  // one unlucky moment says little
        return;
    }
    isDoubtful_ = false;
    if (wasInVain) {
        // The world isn't what takes so long.
        --step_;
        pause_ = LongestPatience;
    } else if (isSlow && pause_ <= 0 && step_ < LastStep) {
        if (last == Last::Up) patience_ = std::min(patience_ * 2, LongestPatience);
        ++step_;
        meanBefore_ = mean;
        last_ = Last::Down;
    } else if (step_ > 0 && calm_ >= patience_) {
        --step_;
        calm_ = 0;
        last_ = Last::Up;
    }
}
