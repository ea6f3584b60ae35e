/*
 * Holds what drawn components have in common and passes changes on to the canvas above the object,
 * if there is one. A new colour or shade reports only this graphic, while a new look and switching
 * on or off report a change of the tree.
 */
#include "engine/scene/Graphic.h"

#include "engine/scene/Canvas.h"
#include "engine/scene/Object.h"

void Graphic::Declare(Fields<Graphic>& fields) {
    fields("color", &Graphic::color_);
    fields("target", &Graphic::isTarget_);
    fields.State(&Graphic::shade_);
    fields.State(&Graphic::look_);
}

void Graphic::SetColor(const Color& color) {
    if (color_ == color) return;
    color_ = color;
    Redraw();
}

void Graphic::SetShade(const Color& shade) {
    if (shade_ == shade) return;
    shade_ = shade;
    Redraw();
}

void Graphic::SetLook(std::shared_ptr<Look> look) {
    if (look_ == look) return;
    look_ = std::move(look);
    Redraw();
    // Draw calls are split by look.
    if (Canvas* canvas = Owner().GetCanvas()) canvas->TreeChanged();
}

bool Graphic::HitTest(Vec2) const {
    return true;
}

void Graphic::Redraw() {
    if (Canvas* canvas = Owner().GetCanvas()) canvas->GraphicChanged(*this);
}

void Graphic::Created() {
    Owner().graphic_ = this;
}

void Graphic::Enabled() {
    if (Canvas* canvas = Owner().GetCanvas()) canvas->TreeChanged();
}

void Graphic::Disabled() {
    if (Canvas* canvas = Owner().GetCanvas()) canvas->TreeChanged();
}

void Graphic::Destroyed() {
    // A graphic created later may have taken the place, and its pointer has to stay.
    if (Owner().graphic_ == this) Owner().graphic_ = nullptr;
}
