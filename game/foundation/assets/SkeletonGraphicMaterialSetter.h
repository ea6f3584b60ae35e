#pragma once

#include "engine/skeleton/SkeletonGraphic.h"

// Gives a jointed body the look that all of them share.
class SkeletonGraphicMaterialSetter : public Registered<SkeletonGraphicMaterialSetter> {
  public:
    static void Declare(Fields<SkeletonGraphicMaterialSetter>& fields);
    Ref<SkeletonGraphic> skeleton;

    void Execute();
    void Created() override { Execute(); }
};
