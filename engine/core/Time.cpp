/*
 * Turns the length of a real frame into game time. Advance() limits it, then takes whole ticks and
 * fixed steps from it and carries each remainder in a rest of its own to the next frame.
 */
#include "engine/core/Time.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr double LongestFrame = 0.1;
constexpr int UsualRate = 60;
constexpr int FixedRate = 50;

}  // namespace

float Time::delta_ = 0;
double Time::now_ = 0;
int64_t Time::frame_ = 0;
int Time::targetRate_ = UsualRate;
int Time::targetTicks_ = 0;
int Time::fixedSteps_ = 0;
double Time::tickRest_ = 0;
double Time::fixedRest_ = 0;
bool Time::forgive_ = false;

void Time::Advance(double seconds) {
    seconds = std::clamp(seconds, 0.0, LongestFrame);
    // The flag holds for a single frame, and a frame shorter than the usual one keeps its length.
    if (std::exchange(forgive_, false)) seconds = std::min(seconds, 1.0 / targetRate_);
    delta_ = static_cast<float>(seconds);
    now_ += seconds;
    ++frame_;
    // Whole ones are taken at the nearest, so that the small differences between real frames don't show.
    targetTicks_ = TakeWhole(tickRest_, seconds * targetRate_);
    fixedSteps_ = TakeWhole(fixedRest_, seconds * FixedRate);
}

int Time::TakeWhole(double& rest, double more) {
    rest += more;
    // At 50 steps a second, frames of 0.012 s add 0.6 each: the first gives 1 and leaves -0.4, the
    // second gives 0 and leaves 0.2.
    const double whole = std::max(0.0, std::floor(rest + 0.5));
    rest -= whole;
    return static_cast<int>(whole);
}

void Time::Reset() {
    delta_ = 0;
    now_ = 0;
    frame_ = 0;
    targetRate_ = UsualRate;
    targetTicks_ = 0;
    fixedSteps_ = 0;
    tickRest_ = 0;
    fixedRest_ = 0;
    forgive_ = false;
}
