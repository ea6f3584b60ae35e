#pragma once

#include "engine/text/Label.h"
#include "game/core/StandaloneButtonMapping.h"

// The key beside a hint, on editions that are played with a keyboard. It shows itself once its screen switches it on.
class StandaloneButtonIndicator : public Registered<StandaloneButtonIndicator> {
  public:
    static void Declare(Fields<StandaloneButtonIndicator>& fields);

    Ref<Object> content;
    Ref<Label> label;
    StandaloneButtonMapping::ButtonType targetButtonType = StandaloneButtonMapping::ButtonType::D_PAD_UP;
    int32_t updateCode = -1;  // of the mapping that is shown

    void Created() override;
    void Update() override;

  private:
    void Refresh();
};
