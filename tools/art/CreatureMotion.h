#pragma once

#include <utility>

#include "engine/core/Json.h"
#include "tools/art/Sculpture.h"

// How creatures move: calm breathing with ears, tails and wings each at their own pace ("idle"), a leap at the
// opponent ("attack"), a blow that drives them back ("hurt") and the last of their strength ("faint"). Lengths follow
// the creature's height in pixels.
class CreatureMotion {
  public:
    // `facing`: -1 when the creature looks to the left, 1 to the right.
    // `breath`: seconds. `eyes`: the slots of open eyes.
    CreatureMotion(const Sculpture& sculpture, float height, float facing, float breath, std::vector<std::string> eyes)
        : sculpture_(sculpture), height_(height), facing_(facing), Breath(breath), eyes_(std::move(eyes)) {}

    // The "animations" object of a jointed body. Bones are named by BoneName.
    void Write(JsonWriter& out) const;
    static std::string BoneName(int joint) { return "b" + std::to_string(joint); }

  private:
    void WriteIdle(JsonWriter& out, int joint) const;
    void WriteAttack(JsonWriter& out, int joint) const;
    void WriteHurt(JsonWriter& out, int joint) const;
    void WriteFaint(JsonWriter& out, int joint) const;
    void WriteSwing(JsonWriter& out, const char* change, float x, float y, float phase, int beats, bool isPair) const;
    void WriteBlink(JsonWriter& out) const;
    void WriteShutEyes(JsonWriter& out, float until, float seconds) const;

    const Sculpture& sculpture_;
    float height_;
    float facing_;
    float Breath;
    std::vector<std::string> eyes_;
};
