#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Bytes.h"

// A sound that sources play. Short ones are decoded when created, long ones while they play. Shared: what is heard goes
// on when others let go of it.
class Sound {
  public:
    // Damaged bytes give none and one log line. Callable from any thread.
    static std::shared_ptr<Sound> Create(Blob bytes, std::string name);

    const std::string& Name() const { return name_; }
    double Seconds() const;
    bool IsLong() const { return samples_.empty(); }
    // Whoever plays it again and again, or after another sound, begins here. What comes before is only for those who
    // begin in silence.
    double LoopStart() const { return static_cast<double>(loopStart_) / rate_; }

  private:
    Sound() = default;
    friend class SoundReader;

    std::string name_;
    int rate_ = 0;
    int64_t frames_ = 0;
    int64_t loopStart_ = 0;
    std::vector<int16_t> samples_;  // stereo, of a short one
    Blob bytes_;                    // the file of a long one
};
