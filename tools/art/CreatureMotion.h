#pragma once

#include "Json.h"
#include "Sculpture.h"

// How creatures move: calm breathing with ears, tails and wings each at their own pace ("idle"), and a leap at the
// opponent ("attack"). Lengths follow the creature's height in pixels.
class CreatureMotion {
  public:
    // `facing`: -1 when the creature looks to the left, 1 to the right.
    CreatureMotion(const Sculpture& sculpture, float height, float facing)
        : sculpture_(sculpture), height_(height), facing_(facing) {}

    // The "animations" object of a jointed body. Bones are named by BoneName.
    void Write(JsonWriter& out) const;
    static std::string BoneName(int joint) { return "b" + std::to_string(joint); }

  private:
    void WriteIdle(JsonWriter& out, int joint) const;
    void WriteAttack(JsonWriter& out, int joint) const;

    const Sculpture& sculpture_;
    float height_;
    float facing_;
};
