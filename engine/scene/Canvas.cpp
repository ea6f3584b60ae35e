/*
 * Works out how large a sheet of graphics lies on the screen, and passes changes in its subtree on
 * to the display list that draws it. Only the outermost canvas has a scale and fills the screen;
 * nested ones go outwards through Outermost and use its answers. Reports from objects set marks in
 * the list, which does the work when it is next refreshed. Created has to run before any report,
 * since the reports use the list unchecked.
 */
#include "engine/scene/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Screen.h"
#include "engine/scene/DisplayList.h"
#include "engine/scene/DrawOrder.h"
#include "engine/scene/Graphic.h"
#include "engine/scene/Object.h"

namespace {

constexpr Vec2 LayoutSize{1920, 1080};

int knownScreen = -1;

}  // namespace

void Canvas::Declare(Fields<Canvas>& fields) {
    fields("order", &Canvas::order_);
    fields("touchable", &Canvas::touchable_);
    fields("view", &Canvas::view_).Optional();
    fields.State(&Canvas::scaling_);
    fields.State(&Canvas::scalingValue_);
}

void Canvas::SetOrder(int order) {
    if (order_ == order) return;
    order_ = order;
    // Before Created there is no list yet, and Created itself adds the canvas to the draw order.
    if (list_ != nullptr) TreeChanged();
}

void Canvas::SetView(Ref<View> view) {
    view_ = view;
    DrawOrder::Changed();
}

// --- Its place on the screen

void Canvas::ScaleToFit() {
    SetScaling(Scaling::Fit, 0);
}

void Canvas::ScaleToMatch(float widthOrHeight) {
    SetScaling(Scaling::Match, widthOrHeight);
}

void Canvas::ScaleBy(float factor) {
    SetScaling(Scaling::Fixed, factor);
}

void Canvas::SetScaling(Scaling scaling, float value) {
    scaling_ = scaling;
    scalingValue_ = value;
    FillScreen();
}

float Canvas::ScaleFactor() const {
    const Canvas& outermost = Outermost();
    if (&outermost != this) return outermost.ScaleFactor();
    if (const View* view = view_.Get()) return view->PixelsPerUnit();
    return OwnFactor();
}

float Canvas::OwnFactor() const {
    // The lower limit keeps FillScreen, which divides by this, from dividing by zero.
    if (scaling_ == Scaling::Fixed) return std::max(scalingValue_, 0.01f);
    const Vec2 screen = Screen::Size();
    const float width = screen.x / LayoutSize.x;
    const float height = screen.y / LayoutSize.y;
    if (scaling_ == Scaling::Fit) return std::min(width, height);
    // A weighted geometric mean. A screen of 960 x 1080 has the ratios 0.5 and 1: a value of 0.5
    // gives about 0.71, where Fit gives 0.5.
    return std::pow(width, 1 - scalingValue_) * std::pow(height, scalingValue_);
}

const Canvas& Canvas::Outermost() const {
    const Canvas* outermost = this;
    // Each step starts at the parent of the canvas just reached, so this goes from canvas to
    // canvas.
    while (const Object* parent = outermost->Owner().Parent()) {
        if (parent->GetCanvas() == nullptr) break;
        outermost = parent->GetCanvas();
    }
    return *outermost;
}

void Canvas::FillScreen() {
    if (&Outermost() != this) return;
    Rectangle& rectangle = Owner().Rect();
    rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rectangle.SetPivot({0.5f, 0.5f});
    rectangle.SetPosition({});
    // In canvas units: 960 x 1080 pixels at a factor of 0.5 make a rectangle of 1920 x 2160.
    rectangle.SetSize(Screen::Size() / OwnFactor());
}

void Canvas::FollowScreen() {
    if (std::exchange(knownScreen, Screen::ChangeNumber()) == Screen::ChangeNumber()) return;
    for (Canvas* canvas : DrawOrder::Canvases()) canvas->FillScreen();
}

Transform Canvas::ToPixels() const {
    const Canvas& outermost = Outermost();
    if (const View* view = outermost.view_.Get()) return view->ToPixels();
    const Rectangle& rectangle = outermost.Owner().Rect();
    const float factor = outermost.OwnFactor();
    const Vec2 corner = rectangle.LocalBounds().min * factor;
    // Read from the right: world to the rectangle's own units, then scaled, then shifted so that
    // its lower left corner is pixel 0, 0.
    return Transform{factor, 0, -corner.x, 0, factor, -corner.y} * rectangle.ToWorld().Inverse();
}

Vec2 Canvas::ToScreen(Vec2 worldPoint) const {
    return ToPixels().Apply(worldPoint);
}

Vec2 Canvas::FromScreen(Vec2 pixel) const {
    return ToPixels().Inverse().Apply(pixel);
}

// --- Its life

void Canvas::Created() {
    list_ = std::make_shared<DisplayList>(*this);
    Owner().SetCanvas(this);
    DrawOrder::Add(*this);
    FillScreen();
}

void Canvas::Enabled() {
    TreeChanged();
}

void Canvas::Disabled() {
    TreeChanged();
}

void Canvas::Destroyed() {
    DrawOrder::Remove(*this);
    TreeChanged();
    Owner().SetCanvas(nullptr);
}

void Canvas::ObjectMoved(Object& object) {
    if (object.graphic_ != nullptr) list_->MarkMoved(*object.graphic_);
    // A mask's area moves with its object, so the clip areas must be worked out anew.
    if (object.HasScope()) list_->MarkScopes();
}

void Canvas::GraphicChanged(Graphic& graphic) {
    list_->MarkChanged(graphic);
}

void Canvas::TreeChanged() {
    list_->MarkTree();
    DrawOrder::Changed();
    // A change of this very object counts for the canvas around it as well.
    const Object* parent = Owner().Parent();
    if (parent != nullptr && parent->GetCanvas() != nullptr) parent->GetCanvas()->list_->MarkTree();
}

void Canvas::ScopesChanged() {
    list_->MarkScopes();
}

// --- Groups and masks

void Scope::Enabled() {
    // A count, since one object can carry both a group and a mask.
    ++Owner().scopes_;
    // The list collects its scopes while it walks the tree, so one that comes or goes needs a new
    // walk. A changed alpha does not.
    if (Canvas* canvas = Owner().GetCanvas()) canvas->TreeChanged();
}

void Scope::Disabled() {
    --Owner().scopes_;
    if (Canvas* canvas = Owner().GetCanvas()) canvas->TreeChanged();
}

void Group::Declare(Fields<Group>& fields) {
    fields("alpha", &Group::alpha_);
    fields("interactable", &Group::interactable_);
    fields("blocksTouches", &Group::blocksTouches_);
}

void Group::SetAlpha(float alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    if (Canvas* canvas = Owner().GetCanvas()) canvas->ScopesChanged();
}

void Mask::Declare(Fields<Mask>&) {}
