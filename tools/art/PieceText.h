#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/art/Vec3.h"

// One line of a part's text, taken apart: "+egg r=1,2,1 at=0,1,0 c=coat m=rings:5,.3,dark flat".
class PieceText {
  public:
    explicit PieceText(std::string_view line);

    const std::string& Shape() const { return shape_; }
    bool Joins() const { return joins_; }  // "+": melts with the piece before

    bool Has(std::string_view key) const { return values_.contains(key); }
    std::string_view Word(std::string_view key, std::string_view otherwise = "") const;
    float Number(std::string_view key, float otherwise) const;
    std::vector<float> Numbers(std::string_view key) const;
    // One number stands for all three.
    Vec3 Triple(std::string_view key, Vec3 otherwise) const;
    // Groups of numbers: "0,1,2/3,4,5". "!" behind a group is kept as one more number, 1.
    std::vector<std::vector<float>> Groups(std::string_view key) const;
    const std::vector<std::string>& Markings() const { return markings_; }

    static std::vector<float> ReadNumbers(std::string_view text);

  private:
    std::string shape_;
    bool joins_ = false;
    std::map<std::string, std::string, std::less<>> values_;
    std::vector<std::string> markings_;
};
