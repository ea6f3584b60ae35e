#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Slider.h"
#include "engine/interface/TextField.h"
#include "engine/interface/Toggle.h"
#include "engine/text/Label.h"

// The gallery's page of controls: says in words what was done to them.
class GalleryControls : public Registered<GalleryControls> {
  public:
    static void Declare(Fields<GalleryControls>& fields);
    void Created() override;
    void Update() override;

  private:
    Ref<Label> said_;
    Ref<Button> button_, locked_;
    Ref<Slider> slider_;
    Ref<Toggle> toggle_;
    Ref<TextField> field_, secret_;
    int presses_ = 0;
    std::string typed_;
};
