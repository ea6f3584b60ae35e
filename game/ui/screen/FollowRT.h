#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Keeps its rectangle like another one, value by value, with some padding on each.
class FollowRT : public Registered<FollowRT> {
  public:
    static void Declare(Fields<FollowRT>& fields);

    Ref<Object> target;
    bool CopyAnchorMin = false;
    Vec2 AnchorMinPadding;
    bool CopyAnchorMax = false;
    Vec2 AnchorMaxPadding;
    bool CopyAnchoredPosition = false;
    Vec2 AnchoredPositionPadding;
    bool CopySizeDelta = false;
    Vec2 SizeDeltaPadding;

    void Execute();
    void Update() override { Execute(); }
};
