#pragma once

#include "engine/interface/Button.h"
#include "engine/skeleton/SkeletonGraphic.h"

// The gallery's page of jointed bodies: one jumps and dresses up when asked to.
class GalleryBodies : public Registered<GalleryBodies> {
  public:
    static void Declare(Fields<GalleryBodies>& fields);
    void Created() override;

  private:
    Ref<SkeletonGraphic> body_;
    Ref<Button> jump_, dress_;
    bool dressed_ = false;
};
