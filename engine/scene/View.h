#pragma once

#include <span>

#include "engine/core/Vec2.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

class ViewPicture;

// Corrections of a view's picture.
struct Grading {
    float saturation = 0;  // -100..100, like contrast and temperature
    float contrast = 0;
    float brightness = 0;
    float temperature = 0;
    Color filter;
    bool operator==(const Grading&) const = default;
};

struct Bloom {
    float intensity = 0;
    float threshold = 0.9f;
    float softKnee = 0.5f;
    float clamp = 65472;
    float diffusion = 7;
    float anamorphicRatio = 0;
    Color color;
    bool fast = true;
    bool operator==(const Bloom&) const = default;
};

// A camera: shows canvases of its own with a place, a zoom, limits and something to follow, and may change their
// picture as a whole. Views are drawn first, the screen's canvases above them, so a blurred map lies behind a sharp
// menu.
class View : public Registered<View> {
  public:
    static void Declare(Fields<View>& fields);
    View();

    // Half the height of what it shows, in canvas units; a smaller number shows things larger. 0 for as much as a
    // canvas on the screen shows.
    float halfHeight = 540;
    Vec2 center;
    Ref<Object> follows;     // its world position is the centre while it exists
    bool isLimited = false;  // what it shows stays inside `limits`; on an axis where those are smaller they are centred
    Bounds limits;

    Grading grading;
    Bloom bloom;
    float blur = 0;            // 0 sharp .. 1 as behind menus
    float aberration = 0;      // 0..1
    float fullScreenLook = 0;  // how strongly it darkens towards the corners, as during battles; 0..1

    Vec2 ToWorld(Vec2 pixel) const;
    Vec2 ToScreen(Vec2 worldPoint) const;
    Bounds Shown() const;
    float PixelsPerUnit() const;
    // From the units of its canvases' outermost objects to screen pixels.
    Transform ToPixels() const;

    // What it shows as a picture of the size that a canvas has on this screen. From the first call on images show it,
    // and the view itself is not seen any more.
    SpritePtr Picture() const;

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    // In the order in which they are drawn, which is that of their creation.
    static std::span<View* const> All();

    ViewPicture& Painted() const { return *picture_; }  // for the renderer

  private:
    std::shared_ptr<ViewPicture> picture_;
};
