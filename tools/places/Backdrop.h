#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"
#include "tools/places/BattleLook.h"
#include "tools/places/Paper.h"

// One layer of a battle's backdrop in the making: pictures that stand still, and others that move gently. Lengths are
// in units of the canvas from the middle of the screen, y up. It is drawn larger than common screens; the widest and
// highest ones enlarge it a little.
class Backdrop {
  public:
    static constexpr float HalfWidth = 1650;
    static constexpr float HalfHeight = 730;

    // What lies below `floor` is hidden by another layer and needn't be kept.
    explicit Backdrop(float floor = -HalfHeight) : floor_(floor) {}

    // A picture that may be shown in several places.
    struct Picture {
        int width = 0;
        int height = 0;
        std::vector<uint32_t> pixels;
        Vec2 pivot;  // pixels from its lower left
    };
    enum class Motion { None, Drift, Fall, Sway, Bob, Twinkle, Spin };
    struct Moving {
        Vec2 at;
        float scale = 1;
        Motion motion = Motion::None;
        float seconds = 4;  // of one there and back
        float amount = 1;   // degrees, units or a share of its strength
        float phase = 0;    // 0..1
        bool isMirrored = false;
        float turn = 0;  // degrees, counter-clockwise
    };

    // What stands still is drawn here, over everything so far; y runs down from the upper left corner.
    Paper& Still();
    static Vec2 ToPaper(Vec2 place) { return {place.x + HalfWidth, HalfHeight - place.y}; }

    int AddPicture(Picture picture);
    void Add(int picture, const Moving& moving);

    // From here down to the lower edge, what stands still lets nothing shine through.
    float SolidFrom();

    // Changes the colours of all pictures.
    void Paint(const BattleLook& look);

    // Everything as it lies at rest, with `middle` in the middle of the paper.
    void Lay(Paper& paper, Vec2 middle = {}, float zoom = 1);
    // As a jointed body with its sheet of pictures. All that moves does so in one animation.
    std::string Body(const std::string& pictureName, const std::string& animation);
    std::string Sheet() const { return sheet_; }

  private:
    struct Item {
        int picture;
        Moving moving;
    };
    void FinishStill();
    void WriteMotions(JsonWriter& out, const std::string& animation) const;

    float floor_;
    std::vector<Picture> pictures_;
    std::vector<Item> items_;
    std::unique_ptr<Paper> still_;
    std::string sheet_;
};
