#include "engine/app/FramePacer.h"

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/core/Time.h"
#include "engine/graphics/Window.h"

namespace {

constexpr double HighestRate = 60;
constexpr double SameRate = 1.5;       // displays of 59.94 pictures a second call themselves 59 or 60
constexpr double LittleMore = 1.25;    // every second picture of a display with 75 would be far too few
constexpr double SameDuration = 0.25;  // of a frame
constexpr int TooOftenTooSoon = 10;

}  // namespace

double FramePacer::RateFor(int target, double display) {
    if (display <= 0) return target;
    const double even = display / std::max(1.0, std::round(display / target));
    if (std::abs(even - target) < SameRate || (even == display && even <= target * LittleMore)) return even;
    return display / std::ceil(display / (HighestRate + SameRate));
}

void FramePacer::WaitForTurn(bool willPresent) {
    const double display = Window::RefreshRate();
    rate_ = RateFor(Time::TargetRate(), display);
    const bool displayWaits = willPresent && display > 0 && tooSoon_ < TooOftenTooSoon;
    const auto span = [](double seconds) {
        return std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    };
    if (displayWaits) {
        deadline_ = last_ + span(1 / rate_);
        return std::this_thread::sleep_until(deadline_ - span(0.5 / display));
    }
    // From deadline to deadline, so that the time that presenting takes is not added to every frame. A frame that is a
    // little late is made up for by the next; after a long one the count begins anew.
    deadline_ += span(1 / rate_);
    if (const Clock::time_point now = Clock::now(); deadline_ < now - span(1 / rate_)) deadline_ = now;
    std::this_thread::sleep_until(deadline_);
}

double FramePacer::EndFrame() {
    const Clock::time_point now = Clock::now();
    const double seconds = std::chrono::duration<double>(now - last_).count();
    last_ = now;
    const double frames = std::round(seconds * rate_);
    const bool isEven = frames >= 1 && std::abs(seconds * rate_ - frames) < SameDuration;
    if (tooSoon_ < TooOftenTooSoon) tooSoon_ = seconds * rate_ < 1 - SameDuration ? tooSoon_ + 1 : 0;
    return isEven ? frames / rate_ : seconds;
}
