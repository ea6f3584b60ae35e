#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/Time.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Lets its object rock about the place that its layout gives it: a boat on the waves, a light that breathes.
class Bobbing : public Registered<Bobbing> {
  public:
    static void Declare(Fields<Bobbing>& fields) {
        fields("by", &Bobbing::by);
        fields("degrees", &Bobbing::degrees);
        fields("swell", &Bobbing::swell);
        fields("seconds", &Bobbing::seconds);
    }

    void Created() override {
        place_ = Rect().Position();
        rotation_ = Rect().Rotation();
        scale_ = Rect().Scale();
    }
    void Update() override {
        constexpr float Round = 2 * std::numbers::pi_v<float>;
        turn_ = std::fmod(turn_ + Time::Delta() / seconds * Round, Round);
        Rect().SetPosition(place_ + by * std::sin(turn_));
        Rect().SetRotation(rotation_ + degrees * std::cos(turn_));
        Rect().SetScale(scale_ * (1 + swell * std::sin(turn_)));
    }

    Vec2 by;
    float degrees = 0;
    float swell = 0;    // a share of its size
    float seconds = 4;  // there and back

  private:
    Vec2 place_, scale_;
    float rotation_ = 0;
    float turn_ = 0;
};
