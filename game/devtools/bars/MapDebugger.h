#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Slider.h"
#include "engine/interface/TextField.h"
#include "engine/interface/Toggle.h"
#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

// The part of the developer's console that jumps from map to map, lets the hero through walls and tries saturations.
class MapDebugger : public Registered<MapDebugger> {
  public:
    static void Declare(Fields<MapDebugger>& fields);

    void Initialize();
    void SliderChanged();
    void ShowSaturation();  // of the present map; nothing without post-processing

    Ref<TextField> destinationField;
    Ref<Button> go, next, prev;
    Ref<Toggle> collisions;
    Ref<Slider> slider;
    Ref<Label> saturationText;

  private:
    static void JumpTo(int32_t mapID);
};
