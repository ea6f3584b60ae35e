#pragma once

#include <vector>

#include "engine/interface/Button.h"
#include "engine/scene/Image.h"
#include "engine/scene/View.h"

// The gallery's page of views: a place seen through a camera of its own, whose picture can be changed as a whole.
class GalleryViews : public Registered<GalleryViews> {
  public:
    static void Declare(Fields<GalleryViews>& fields);
    void Created() override;
    void Destroyed() override;

  private:
    void Turn(size_t pass);

    Ref<View> view_;
    Ref<Image> screen_;                // shows what the view sees
    std::vector<Ref<Button>> passes_;  // named after what they do
    Ref<Object> place_;
    std::vector<float> amounts_;
};
