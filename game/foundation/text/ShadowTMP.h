#pragma once

#include "engine/text/Label.h"

// A shadow behind a label: shows the same text in the same font.
class ShadowTMP : public Registered<ShadowTMP> {
  public:
    static void Declare(Fields<ShadowTMP>& fields);
    void Created() override;
    void Update() override;

  private:
    Ref<Label> sourceLabel_;
    Ref<Label> selfLabel_;
    float updateTimer_ = 1;  // copies in its first frame
};
