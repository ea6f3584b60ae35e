#pragma once

#include <cmath>
#include <numbers>

// A filter whose frequency may change while it works. One step gives all three of its sides.
class Filter {
  public:
    // `ring` above 1 lifts what lies at the frequency itself.
    void Set(float frequency, float ring, float rate) {
        const float most = rate * 0.45f;
        const float g = std::tan(std::numbers::pi_v<float> * (frequency < most ? frequency : most) / rate);
        k_ = 1 / ring;
        a1_ = 1 / (1 + g * (g + k_));
        a2_ = g * a1_;
        a3_ = g * a2_;
    }
    void Step(float input) {
        const float v3 = input - s2_;
        band_ = a1_ * s1_ + a2_ * v3;
        low_ = s2_ + a2_ * s1_ + a3_ * v3;
        s1_ = 2 * band_ - s1_;
        s2_ = 2 * low_ - s2_;
        high_ = input - k_ * band_ - low_;
    }
    float Low() const { return low_; }
    float High() const { return high_; }
    float Band() const { return band_ * k_; }  // as loud at its frequency as what came in

  private:
    float k_ = 1, a1_ = 0, a2_ = 0, a3_ = 0;
    float s1_ = 0, s2_ = 0;
    float low_ = 0, band_ = 0, high_ = 0;
};
