#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"

// How one visual effect plays: pictures that appear at their times and move, and sounds. Written as text, one block an
// effect (see content/effects/README.md):
//
//     fx_headbutt
//       "_normal_impact" 0 0,180 0.3 pivot=0.5 : Scale 0 1 0.2; Shake 0.1 50 40 10 0.2
//       sound "explosion1" 0
struct EffectScript {
    // A switch that may depend on the side on which the effect is shown.
    enum class Side : uint8_t { Never, Always, OnPlayer, OnEnemy };
    static bool Holds(Side side, bool onPlayer) {
        return side == Side::Always || side == (onPlayer ? Side::OnPlayer : Side::OnEnemy);
    }

    enum class Motion : uint8_t { MoveX, MoveY, ScaleX, ScaleY, Scale, Rotate, Fade, Jump, Shake };
    // One motion of a layer; its time counts from the layer's appearance.
    struct Step {
        Motion motion{};
        float when = 0;
        std::array<float, 4> values{};  // as the motion takes them
        int count = 0;                  // of the values that were given
        float duration = 0;
    };

    struct Layer {
        std::string name;  // of the folder with its frames
        float when = 0;
        float x = 0;
        float yOnPlayer = 0, yOnEnemy = 0;
        Vec2 scale{1, 1};
        float pivotY = 0;
        float speed = 0.04f;  // seconds a frame
        float lifetime = 0;
        float angle = 0;
        float opacity = 1;
        std::array<float, 3> tint{1, 1, 1};
        Side flipX = Side::Never;
        Side flipY = Side::Never;
        bool reverse = false;
        bool loop = false;
        std::vector<Step> steps;
    };

    struct Cue {
        std::string sound;
        float when = 0;
        bool isCommon = false;
    };

    std::vector<Layer> layers;  // in the order in which they are made
    std::vector<Cue> sounds;

    // When the last step ends or the last sound begins.
    float End() const;
};

// All effects that are written as text, by name.
class EffectScripts {
  public:
    // Reads the packed text, unless that was done before.
    static void Initialize();
    // None for an unknown name.
    static const EffectScript* Find(std::string_view name);

    using ByName = std::map<std::string, EffectScript, std::less<>>;
    static const ByName& All() { return scripts_; }

    // Reads one text. What can't be understood is left out and told with its line.
    using Complaint = std::function<void(int line, const std::string& text)>;
    static void Read(std::string_view text, ByName& into, const Complaint& complain);

  private:
    static ByName scripts_;
};
