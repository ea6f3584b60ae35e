#include "engine/interface/Glide.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double Friction = 2;          // a second: how quickly a free glide slows down
constexpr double SpringRate = 12;       // a second: how quickly it returns from beyond an end
constexpr double Slowest = 15;          // slower than this it stands
constexpr double Closest = 0.5;         // nearer than this it is at the end
constexpr double SeenSpeed = 60;        // a unit a frame: slower than this, and
constexpr double SeenWay = 10;          // nearer than this to an end, it seems to stand
constexpr double SpeedMemory = 0.04;    // seconds over which the finger's speed is taken
constexpr double WheelRate = 18;        // a second: how quickly the wheel's way is made
constexpr double Unwillingness = 0.55;  // how much of the finger's way it follows just beyond an end

}  // namespace

void Glide::SetRange(double end, double view) {
    end_ = std::max(0.0, end);
    view_ = std::max(1.0, view);
    if (!isHeld_ && speed_ == 0) position_ = std::clamp(position_, 0.0, end_);
}

void Glide::JumpTo(double position) {
    position_ = std::clamp(position, 0.0, end_);
    speed_ = wheel_ = 0;
    isHeld_ = false;
}

bool Glide::IsSeenMoving() const {
    return !isHeld_ && (wheel_ != 0 || std::abs(speed_) > SeenSpeed || std::abs(Beyond()) > SeenWay);
}

double Glide::Beyond() const {
    return position_ < 0 ? position_ : std::max(0.0, position_ - end_);
}

// Beyond an end it falls behind the finger and never gets farther than one view.
double Glide::Yielding(double position) const {
    const double beyond = position < 0 ? position : std::max(0.0, position - end_);
    const double way = std::abs(beyond) * Unwillingness;
    return position - beyond + std::copysign(way * view_ / (way + view_), beyond);
}

void Glide::Hold(double point) {
    // Caught beyond an end, it goes on from where it is: the inverse of Yielding.
    const double beyond = Beyond();
    const double shown = std::min(std::abs(beyond), view_ * 0.99);
    held_ = position_ - beyond + std::copysign(shown * view_ / (view_ - shown) / Unwillingness, beyond);
    heldAt_ = point + held_;
    measured_ = held_;
    speed_ = wheel_ = 0;
    isHeld_ = true;
}

void Glide::Follow(double point) {
    if (isHeld_) held_ = heldAt_ - point;
}

void Glide::LetGo() {
    if (!isHeld_) return;
    position_ = Yielding(held_);
    isHeld_ = false;
    if (std::abs(speed_) < Slowest) speed_ = 0;
}

bool Glide::Step(double seconds) {
    if (seconds <= 0) return false;
    const double former = position_;
    if (isHeld_) {
        const double speed = (held_ - measured_) / seconds;
        speed_ += (speed - speed_) * (1 - std::exp(-seconds / SpeedMemory));
        measured_ = held_;
        position_ = Yielding(held_);
    } else {
        StepFree(seconds);
    }
    return position_ != former;
}

void Glide::StepFree(double seconds) {
    if (wheel_ != 0) {
        const double part = std::abs(wheel_) < Closest ? wheel_ : wheel_ * (1 - std::exp(-seconds * WheelRate));
        wheel_ -= part;
        position_ = std::clamp(position_ + part, 0.0, end_);
        return;
    }
    if (const double beyond = Beyond(); beyond != 0) {
        // A spring without overshoot, solved exactly.
        const double pull = speed_ + SpringRate * beyond;
        const double fading = std::exp(-SpringRate * seconds);
        const double next = (beyond + pull * seconds) * fading;
        speed_ = (speed_ - SpringRate * pull * seconds) * fading;
        position_ += next - beyond;
        if (std::abs(next) >= Closest || std::abs(speed_) >= Slowest) return;
        position_ = std::clamp(position_, 0.0, end_);
        speed_ = 0;
        return;
    }
    const double fading = std::exp(-Friction * seconds);
    position_ += speed_ * (1 - fading) / Friction;
    speed_ = std::abs(speed_ * fading) < Slowest ? 0 : speed_ * fading;
}
