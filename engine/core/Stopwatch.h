#pragma once

#include <chrono>

// Measures real time, for log lines and benchmarks. Rules never ask it.
class Stopwatch {
  public:
    void Restart() { start_ = std::chrono::steady_clock::now(); }
    double Seconds() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count(); }
    int Milliseconds() const { return static_cast<int>(Seconds() * 1000); }

  private:
    std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
