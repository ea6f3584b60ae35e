#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

// Shows the text of its object's label letter by letter, over and over.
class GalleryTypist : public Registered<GalleryTypist> {
  public:
    void Update() override;

  private:
    float letters_ = 0;
};
