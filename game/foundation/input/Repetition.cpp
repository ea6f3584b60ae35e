#include "game/foundation/input/Repetition.h"

#include <algorithm>

#include "engine/core/Time.h"

namespace {

constexpr double SecondsUntilFirst = 0.35;
constexpr double SecondsBetween = 0.07;
constexpr double SecondsUntilFast = 1.2, SecondsBetweenFast = 0.03;

}  // namespace

void Repetition::Begin() {
    began_ = Time::Now();
    next_ = began_ + SecondsUntilFirst;
    hasRun_ = false;
}

// Late frames are caught up with, but never by two steps at once.
bool Repetition::IsDue(Pace pace) {
    const double now = Time::Now();
    if (now < next_) return false;
    const bool isFast = pace == Pace::Growing && now - began_ >= SecondsUntilFast;
    next_ = std::max(next_ + (isFast ? SecondsBetweenFast : SecondsBetween), now);
    hasRun_ = true;
    return true;
}
