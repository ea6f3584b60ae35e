#pragma once

#include <cmath>
#include <numbers>

#include "engine/core/Time.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Lets its object drift along its own axes, by the same step in every frame.
class CloudMove : public Registered<CloudMove> {
  public:
    static void Declare(Fields<CloudMove>& fields) { fields("move", &CloudMove::move); }

    void Update() override {
        const float turn = Rect().Rotation() * std::numbers::pi_v<float> / 180;
        const Vec2 step{move.x * std::cos(turn) - move.y * std::sin(turn),
                        move.x * std::sin(turn) + move.y * std::cos(turn)};
        Rect().SetPosition(Rect().Position() + step * static_cast<float>(Time::TargetTicks()));
    }

    Vec2 move;
};
