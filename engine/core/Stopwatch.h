#pragma once

#include <chrono>

// Measures real time, for log lines and benchmarks. Rules never ask it.
class Stopwatch {
  public:
    // Scripted runs stop them all, so that two of their logs are equal.
    static inline bool areStopped = false;

    void Restart() { start_ = std::chrono::steady_clock::now(); }
    double Seconds() const {
        return areStopped ? 0 : std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count();
    }
    int Milliseconds() const { return static_cast<int>(Seconds() * 1000); }

  private:
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
