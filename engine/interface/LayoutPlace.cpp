/*
 * Sets the rectangle of a node's object from the keys of the node. An anchor, by name or in
 * numbers, gives the span within the parent; size, position and insets are then worked out for
 * each axis and written at the end. The object's picture may give the size, so its Image must have
 * its sprite before Apply is called.
 */
#include "engine/interface/LayoutPlace.h"

#include "engine/interface/LayoutReader.h"
#include "engine/scene/Image.h"

namespace {

struct Anchor {
    std::string_view name;
    Vec2 min, max;
};

constexpr Anchor Anchors[] = {
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"left", {0, 0.5f}, {0, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},        {"top", {0.5f, 1}, {0.5f, 1}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},       {"top-left", {0, 1}, {0, 1}},
    {"top-right", {1, 1}, {1, 1}},          {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},       {"fill", {0, 0}, {1, 1}},
    {"fill-x", {0, 0.5f}, {1, 0.5f}},       {"fill-x-top", {0, 1}, {1, 1}},
    {"fill-x-bottom", {0, 0}, {1, 0}},      {"fill-y", {0.5f, 0}, {0.5f, 1}},
    {"fill-y-left", {0, 0}, {0, 1}},        {"fill-y-right", {1, 0}, {1, 1}},
};

Anchor ReadAnchor(LayoutReader& reader, const LayoutValue& value) {
    // Without an anchor, or with an unknown name, the node stands in the centre.
    if (!value) return Anchors[0];
    if (value.IsArray()) {
        // Two numbers are a point, four are the lower and the upper corner.
        const Vec2 min = value.Vector();
        return {"", min, value.Size() == 4 ? Vec2{value[2].Float(), value[3].Float()} : min};
    }
    for (const Anchor& anchor : Anchors)
        if (value.Text() == anchor.name) return anchor;
    reader.Report(value, "there is no anchor {}", value.Text());
    return Anchors[0];
}

// Keeps one axis away from the parent's two edges, as far as it touches them.
void Inset(float anchorMin, float anchorMax, float low, float high, float pivot, float& size, float& position) {
    // A stretched axis loses the size it was given. With insets of 10 and 30 and a pivot of 0.5
    // the size becomes -40 and the position moves by 5 - 15 = -10. An anchor point strictly
    // between the edges ignores insets.
    if (anchorMin != anchorMax) {
        size = -low - high;
        position += low * (1 - pivot) - high * pivot;
    } else if (anchorMin == 0) {
        position += low;
    } else if (anchorMin == 1) {
        position -= high;
    }
}

// A node without a size is as large as its picture.
Vec2 ReadSize(const Object& object, const LayoutValue& size) {
    if (size) return size.Vector();
    const Image* image = object.Get<Image>();
    return image != nullptr && image->GetSprite() != nullptr ? image->GetSprite()->Size() : Vec2{};
}

}  // namespace

void LayoutPlace::Apply(LayoutReader& reader, Object& object, const LayoutNode& node, Vec2 shift) {
    const Anchor anchor = ReadAnchor(reader, node["anchor"]);
    // By its name an anchor is also the point of the node that is put there.
    const Vec2 ownPoint = anchor.name.empty() ? Vec2{0.5f, 0.5f} : (anchor.min + anchor.max) / 2;
    // "fill-x-top" spans {0, 1} to {1, 1}, so its pivot is {0.5, 1}; an anchor in numbers has the
    // centre. A given pivot wins.
    const Vec2 pivot = node["pivot"].Vector(ownPoint);
    Vec2 size = ReadSize(object, node["size"]);
    Vec2 position = node["pos"].Vector() + shift;

    const Bounds inset = node["inset"].Sides();
    Inset(anchor.min.x, anchor.max.x, inset.min.x, inset.max.x, pivot.x, size.x, position.x);
    Inset(anchor.min.y, anchor.max.y, inset.min.y, inset.max.y, pivot.y, size.y, position.y);

    Rectangle& rect = object.Rect();
    rect.SetAnchors(anchor.min, anchor.max);
    rect.SetPivot(pivot);
    rect.SetSizeOffset(size);
    rect.SetPosition(position);
    rect.SetScale(node["scale"].Vector({1, 1}));
    rect.SetRotation(node["rot"].Float());
}
