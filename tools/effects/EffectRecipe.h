#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Color.h"

// A value that changes over a picture's life: "40>220>180" passes smoothly through evenly spaced stations.
class Track {
  public:
    Track(float value = 0) : stations_{value} {}
    static bool Read(std::string_view text, Track& into);

    float At(float time) const;

  private:
    std::vector<float> stations_;
};

// What the frames of one effect folder show, as content/effects/pictures/ says it (see the page beside it).
struct EffectRecipe {
    // Colours from dark to white-hot. A shape is filled with one of them and shaded with its neighbours.
    enum Tone { Dark, Deep, Main, Light, Core };
    using Palette = std::array<Color, 5>;

    struct Layer {
        std::string text;  // as it was written
        std::string shape;
        std::map<std::string, Track, std::less<>> numbers;
        std::map<std::string, std::string, std::less<>> words;

        float At(std::string_view name, float time, float otherwise) const {
            const auto found = numbers.find(name);
            return found == numbers.end() ? otherwise : found->second.At(time);
        }
        bool Has(std::string_view name) const { return numbers.contains(name) || words.contains(name); }
    };

    std::string name;
    int width = 900, height = 900;  // in the units in which scripts place pictures
    int frames = 12;
    float fineness = 0.5f;  // pixels a unit
    bool cycles = false;    // the last frame leads to the first
    Palette palette{};
    std::vector<int> order;  // in which frames are shown, where that is not just one after another
    std::vector<Layer> layers;
    int line = 0;

    using Complaint = std::function<void(int line, const std::string& text)>;
    // Reads one file of recipes; palettes and recipes of earlier files can be used.
    struct Book {
        std::map<std::string, Palette, std::less<>> palettes;
        std::map<std::string, EffectRecipe, std::less<>> recipes;
        void Read(std::string_view text, const Complaint& complain);
    };
};
