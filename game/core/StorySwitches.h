#pragma once

#include <cstdint>

// What records may ask of a game that is being played: how far its story has come. Saved games answer.
class StorySwitches {
  public:
    virtual bool GetSwitch(int32_t id) const = 0;  // false when never set

  protected:
    ~StorySwitches() = default;
};
