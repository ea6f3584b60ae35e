/*
 * Counts tries by key and refuses a key while its pause lasts, with one lock around each operation
 * on the shared map.
 */
#include "tools/service/Pauses.h"

#include <algorithm>

namespace {

constexpr int FreeFailures = 5;
constexpr int MostDoublings = 20;
// After so many of the longest pauses without a failure, all is forgotten.
constexpr int PausesOfCalm = 4;

}  // namespace

bool Pauses::Begin(const std::string& what) {
    const std::lock_guard lock(mutex_);
    const auto now = Clock::now();
    std::erase_if(failures_, [&](const auto& entry) { return entry.second.end + PausesOfCalm * longest_ < now; });
    Failures& failures = failures_[what];
    if (now < failures.end) return false;
    // The first four tries cost nothing, the fifth 1 s, the sixth 2 s, the seventh 4 s, up to the
    // longest. The cap keeps the shift within an int.
    const int doublings = std::min(++failures.count - FreeFailures, MostDoublings);
    failures.end = doublings < 0 ? now : now + std::min(std::chrono::seconds(1 << doublings), longest_);
    return true;
}

void Pauses::TakeBack(const std::string& what) {
    const std::lock_guard lock(mutex_);
    const auto failures = failures_.find(what);
    if (failures == failures_.end()) return;
    --failures->second.count;
    failures->second.end = Clock::now();
}

void Pauses::Forget(const std::string& what) {
    const std::lock_guard lock(mutex_);
    failures_.erase(what);
}
