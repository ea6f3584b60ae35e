#pragma once

#include <memory>
#include <string>

#include "Bytes.h"

// A sound that sources play. Short ones are decoded when created, long ones while they play. Shared: what is heard goes
// on when others let go of it.
class Sound {
  public:
    // Damaged bytes give none and one log line. Callable from any thread.
    static std::shared_ptr<Sound> Create(Blob bytes, std::string name);
    ~Sound();

    const std::string& Name() const { return name_; }
    double Seconds() const;

  private:
    Sound() = default;
    friend class AudioSource;
    friend class AudioDevice;
    struct Data;
    std::unique_ptr<Data> data_;
    std::string name_;
};
