#pragma once

#include <string>
#include <vector>

#include "engine/text/Label.h"

// The gallery's page of devices: lights up the buttons that are held, and tells what else the player does.
class GalleryDevices : public Registered<GalleryDevices> {
  public:
    static void Declare(Fields<GalleryDevices>& fields);
    void Created() override;
    void Update() override;

  private:
    std::string Report() const;

    Ref<Object> buttons_;
    Ref<Object> button_;  // copied for each
    Ref<Label> report_;
    std::string lastPressed_ = "none yet";
};
