#pragma once

#include <memory>

#include "engine/core/Vec2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Rectangle.h"
#include "engine/scene/View.h"

class DisplayList;
class Graphic;

// A sheet that its subtree is drawn on. Canvases have one global order whatever their nesting: higher draws above and
// is hit first, equal ones follow the tree. The outermost canvas scales its content so that 1920 x 1080 units always
// fit the screen; a nested one only has an order of its own. It keeps what it drew and draws it again for nothing
// while nothing in it changes.
class Canvas : public Registered<Canvas> {
  public:
    static void Declare(Fields<Canvas>& fields);

    int GetOrder() const { return order_; }
    void SetOrder(int order);

    // Scaling of an outermost canvas: the smaller ratio (default), a mix of both ratios (0 width, 1 height), or fixed.
    void ScaleToFit();
    void ScaleToMatch(float widthOrHeight);
    void ScaleBy(float factor);
    float ScaleFactor() const;

    // Whether touches reach it.
    void SetTouchable(bool touchable) { touchable_ = touchable; }
    bool IsTouchable() const { return touchable_; }

    // Drawn by a view instead of the screen, and not at all when that is gone. A nested canvas goes with the one it
    // lies in.
    void SetView(Ref<View> view);
    View* GetView() const { return Outermost().view_.Get(); }

    // Canvas units and screen pixels (origin at the lower left).
    Vec2 ToScreen(Vec2 worldPoint) const;
    Vec2 FromScreen(Vec2 pixel) const;
    // From the units of the outermost object to screen pixels.
    Transform ToPixels() const;

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

    // What objects report; cheap and harmless to repeat.
    void ObjectMoved(Object& object);
    void GraphicChanged(Graphic& graphic);
    void TreeChanged();
    void ScopesChanged();  // groups and masks
    void ParentChanged() { FillScreen(); }

    // Gives outermost canvases their size when that of the screen has changed. Called early in each frame.
    static void FollowScreen();

  private:
    friend class DisplayList;
    friend class DrawOrder;
    enum class Scaling : int32_t { Fit, Match, Fixed };
    void SetScaling(Scaling scaling, float value);
    void FillScreen();
    float OwnFactor() const;
    const Canvas& Outermost() const;
    bool HasLostView() const { return view_.Key() != 0 && view_ == nullptr; }

    int32_t order_ = 0;
    bool touchable_ = true;
    Scaling scaling_ = Scaling::Fit;
    float scalingValue_ = 0;
    Ref<View> view_;
    std::shared_ptr<DisplayList> list_;
};

// Changes how everything on and below its object is drawn.
class Scope : public Component {
  public:
    void Enabled() override;
    void Disabled() override;
};

// Multiplies its subtree's alpha, and can keep touches away from it or let them pass through to what lies below.
class Group : public Registered<Group, Scope> {
  public:
    static void Declare(Fields<Group>& fields);

    float GetAlpha() const { return alpha_; }
    void SetAlpha(float alpha);
    // Off: elements below get no clicks but still stop them.
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    bool IsInteractable() const { return interactable_; }
    // Off: touches pass through, also when the group is invisible it blocks them otherwise.
    void SetBlocksTouches(bool blocks) { blocksTouches_ = blocks; }
    bool BlocksTouches() const { return blocksTouches_; }

  private:
    float alpha_ = 1;
    bool interactable_ = true;
    bool blocksTouches_ = true;
};

// Cuts off whatever its subtree draws outside its rectangle.
class Mask : public Registered<Mask, Scope> {
  public:
    static void Declare(Fields<Mask>& fields);
};
