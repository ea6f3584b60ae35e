#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/Time.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Lets its object rock about the place that it has: a boat on the waves, a light or a figure that breathes, a lantern
// on its chain. Whatever else moves the object goes on.
class Bobbing : public Registered<Bobbing> {
  public:
    static void Declare(Fields<Bobbing>& fields) {
        fields("by", &Bobbing::by);
        fields("degrees", &Bobbing::degrees);
        fields("swell", &Bobbing::swell);
        fields("stretch", &Bobbing::stretch);
        fields("seconds", &Bobbing::seconds);
        fields("from", &Bobbing::from);
    }

    void Update() override {
        constexpr float Round = 2 * std::numbers::pi_v<float>;
        turn_ = std::fmod(turn_ + Time::Delta() / seconds, 1.0f);
        const float wave = std::sin((turn_ + from) * Round);
        const Sway now{by * wave, degrees * std::cos((turn_ + from) * Round), 1 + swell * wave, 1 + stretch * wave};
        Rectangle& place = Rect();
        const float feet = place.Pivot().y * place.Size().y * place.Scale().y * (now.tall / last_.tall - 1);
        place.SetPosition(place.Position() + now.way - last_.way + Vec2{0, feet});
        place.SetRotation(place.Rotation() + now.turn - last_.turn);
        place.SetScale(place.Scale() * (now.size / last_.size) * Vec2{1, now.tall / last_.tall});
        last_ = now;
    }

    Vec2 by;
    float degrees = 0;
    float swell = 0;    // a share of its size
    float stretch = 0;  // a share of its height, on feet that stay
    float seconds = 4;  // there and back
    float from = 0;     // where in its round it begins, 0..1

  private:
    struct Sway {
        Vec2 way;
        float turn = 0, size = 1, tall = 1;
    };
    Sway last_;
    float turn_ = 0;
};
