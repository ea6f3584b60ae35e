#pragma once

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"
#include "tools/art/Sculpture.h"

// How creatures move: calm breathing with ears, tails and wings each at their own pace ("idle"), a leap at the
// opponent ("attack"), a blow that drives them back ("hurt") and the last of their strength ("faint"). Lengths follow
// the creature's height. "asleep" only shuts the eyes, and plays above the others.
class CreatureMotion {
  public:
    // One creature as it is pictured, in pixels, y up.
    struct Body {
        float height = 0;
        float facing = 1;               // -1 when it looks to the left
        float hover = 0;                // how far its lowest part is above the ground
        std::vector<Vec2> pivots;       // of its joints
        std::vector<std::string> eyes;  // the slots of its open eyes
    };
    // What tells it from others while it rests. Times in seconds.
    struct Habits {
        float breath = 2.6f;
        float blinkAt = 1.8f;
        bool blinksTwice = false;
    };

    CreatureMotion(const Sculpture& sculpture, Body body, Habits habits);

    // The "animations" object of a jointed body. Bones are named by BoneName.
    void Write(JsonWriter& out) const;
    static std::string BoneName(int joint) { return "b" + std::to_string(joint); }

    struct Track;

  private:
    void WriteIdle(JsonWriter& out, int joint) const;
    enum class Legs { Carry, GiveWay };
    void WriteAct(JsonWriter& out, std::span<const Track> act, Legs legs) const;
    void WriteTrack(JsonWriter& out, const Track& track, float side) const;
    void Sink(int joint, std::vector<Track>& tracks) const;
    float LegsMiddle() const;
    void WriteSwing(JsonWriter& out, const char* change, float x, float y, float phase, int beats, bool isPair) const;
    // Each pair shuts the eyes from the first time to the second.
    void WriteShutEyes(JsonWriter& out, const std::vector<std::pair<float, float>>& times) const;
    float HipHeight(int joint) const { return body_.pivots[joint].y - body_.pivots[0].y; }

    const Sculpture& sculpture_;
    Body body_;
    Habits habits_;
    float sinks_ = 0;  // how far the body comes down when its legs give way
};
