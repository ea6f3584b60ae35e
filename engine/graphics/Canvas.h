#pragma once

#include <memory>
#include <vector>

#include "Component.h"
#include "Fields.h"
#include "Vec2.h"
#include "View.h"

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

    // Drawn by a view instead of the screen.
    void SetView(Ref<View> view);
    View* GetView() const { return view_.Get(); }

    // Canvas units and screen pixels (origin at the lower left).
    Vec2 ToScreen(Vec2 worldPoint) const;
    Vec2 FromScreen(Vec2 pixel) const;

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

    // What objects report; cheap and harmless to repeat.
    void ObjectMoved(Object& object);
    void GraphicChanged(Graphic& graphic);
    void TreeChanged();

  private:
    friend class Renderer;
    int order_ = 0;
    bool touchable_ = true;
    Ref<View> view_;
    struct Sheet;
    std::shared_ptr<Sheet> sheet_;
};

// Multiplies its subtree's alpha, and can keep touches away from it or let them pass through to what lies below.
class Group : public Registered<Group> {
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

    void Enabled() override;
    void Disabled() override;

  private:
    float alpha_ = 1;
    bool interactable_ = true;
    bool blocksTouches_ = true;
};

// Cuts off whatever its subtree draws outside its rectangle.
class Mask : public Registered<Mask> {
  public:
    static void Declare(Fields<Mask>& fields);
    void Enabled() override;
    void Disabled() override;
};
