#pragma once

#include <vector>

#include "engine/interface/Button.h"
#include "engine/scene/Object.h"

// The gallery's page of motions: every pace side by side, and the things that a tween can do to a picture.
class GalleryMotion : public Registered<GalleryMotion> {
  public:
    static void Declare(Fields<GalleryMotion>& fields);
    void Created() override;

  private:
    void Go();

    std::vector<Ref<Object>> runners_;  // one for each pace, in the order of Ease
    std::vector<Ref<Object>> actors_;   // named after what they do
    Ref<Button> go_;
};
