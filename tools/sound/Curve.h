#pragma once

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

// A value that changes over the length of a sound: points at equal distances, "440>880>660" in the sources.
class Curve {
  public:
    Curve(float value = 0) : points_{value} {}
    explicit Curve(std::vector<float> points) : points_(std::move(points)) {}

    // `part` runs from 0 to 1.
    float At(float part) const {
        return Between(part, [](float a, float b, float t) { return a + (b - a) * t; });
    }
    // Even to the ear: for pitches and filters, whose points lie above 0.
    float Pitch(float part) const {
        return Between(part, [](float a, float b, float t) { return a * std::pow(b / a, t); });
    }
    Curve operator*(float factor) const {
        Curve scaled = *this;
        for (float& point : scaled.points_) point *= factor;
        return scaled;
    }

  private:
    float Between(float part, auto mix) const {
        const float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(points_.size() - 1);
        const auto index = std::min(static_cast<size_t>(place), points_.size() - 1);
        if (index + 1 == points_.size()) return points_[index];
        return mix(points_[index], points_[index + 1], place - static_cast<float>(index));
    }
    std::vector<float> points_;
};
