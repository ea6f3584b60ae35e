#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Color.h"
#include "engine/core/Vec2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

class DisplayList;
class Look;
class Painter;

// Anything that is drawn in an object's rectangle: pictures, labels, skeletal bodies. One an object.
class Graphic : public Component {
  public:
    static void Declare(Fields<Graphic>& fields);

    const Color& GetColor() const { return color_; }
    void SetColor(const Color& color);
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
    // Multiplies the colour when drawn and leaves it as it is, as a pressed or switched-off button wishes.
    const Color& GetShade() const { return shade_; }
    void SetShade(const Color& shade);

    // Whether it can be hit by a touch. A hit can also depend on the picture's own alpha.
    bool IsTarget() const { return isTarget_; }
    void SetTarget(bool isTarget) { isTarget_ = isTarget; }
    virtual bool HitTest(Vec2 point) const;  // in its own units, inside the rectangle

    // How it is drawn beyond its colours; none for plain.
    const std::shared_ptr<Look>& GetLook() const { return look_; }
    void SetLook(std::shared_ptr<Look> look);

    // Draws itself in its own units, whose origin is the pivot. Called only when something has changed.
    virtual void Paint(Painter& painter) = 0;

    // Whether what it shows moves gently, as much does that is always there: it is drawn anew thirty times a second at
    // most, all such graphics in the same frames. Where it is shows at once.
    bool isGentle = false;

    // To be called after any change of what Paint would draw. Does nothing twice a frame.
    void Redraw();

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

  protected:
    Color color_;
    Color shade_;
    bool isTarget_ = false;
    // Set for what is painted for a certain size on the screen, such as letters: it is then asked again when its object
    // or an ancestor is scaled.
    bool mindsScale_ = false;

  private:
    friend class DisplayList;
    std::shared_ptr<Look> look_;
    uint32_t listed_ = 0;  // its number in the canvas's display list
};
