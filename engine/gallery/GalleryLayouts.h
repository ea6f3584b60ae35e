#pragma once

#include "engine/interface/Button.h"
#include "engine/scene/Object.h"

// The gallery's page of layout groups: adds to them and takes away, and the rest moves along.
class GalleryLayouts : public Registered<GalleryLayouts> {
  public:
    static void Declare(Fields<GalleryLayouts>& fields);
    void Created() override;

  private:
    Ref<Object> row_, cells_;
    Ref<Button> more_, fewer_;
};
