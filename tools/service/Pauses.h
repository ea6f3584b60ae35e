#pragma once

#include <chrono>
#include <map>
#include <mutex>
#include <string>

// Makes guessing slow: after a few failures each further one is followed by a pause that is twice as long as the last.
// Any thread may ask.
class Pauses {
  public:
    using Clock = std::chrono::steady_clock;
    explicit Pauses(std::chrono::seconds longest) : longest_(longest) {}

    // False during a pause. Otherwise it counts as a failure until one of the others is called, so that many tries at
    // once are as many.
    bool Begin(const std::string& what);
    void TakeBack(const std::string& what);
    void Forget(const std::string& what);

  private:
    struct Failures {
        int count = 0;
        Clock::time_point end;  // of the pause after the last one
    };
    std::chrono::seconds longest_;
    std::mutex mutex_;
    std::map<std::string, Failures> failures_;
};
