/*
 * Formats the rectangle of its own object as one log line when the bound action is called. Each
 * pair of numbers goes through a small local formatter, and nothing is changed or kept.
 */
#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Logs everything about its object's rectangle.
class RTInspector : public Registered<RTInspector> {
  public:
    static void Declare(Fields<RTInspector>& fields) {
        fields.Action("PrintRectTransformDetails", &RTInspector::PrintRectTransformDetails);
    }

    void PrintRectTransformDetails() {
        const auto text = [](Vec2 pair) { return fmt::format("({}, {})", pair.x, pair.y); };
        const Rectangle& it = Rect();
        // The values must stay in the order of the labels. "Rect" takes the last two pairs: the
        // lower corner of the local bounds, then the size.
        Log::Info(
            "AnchorMin: {} / AnchorMax: {} / AnchorPos: {} / SizeDelta: {} / OffsetMin: {} / OffsetMax: {} / Rect: {} "
            "{}",
            text(it.AnchorMin()), text(it.AnchorMax()), text(it.Position()), text(it.SizeOffset()),
            text(it.OffsetMin()), text(it.OffsetMax()), text(it.LocalBounds().min), text(it.Size()));
    }
};
