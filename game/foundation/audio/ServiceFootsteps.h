#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Turns the hero's steps into sounds: every other step is heard, and four sounds of each ground take turns.
class ServiceFootsteps : public Registered<ServiceFootsteps> {
  public:
    enum class Surface { UNKNOWN, INDOORS, OUTDOORS, SAND, METAL, TALLGRASS };
    static void PlayFootstep(Surface surface);

    void Created() override;

    static inline int stepIndex = 1;  // of the next sound
    static inline bool skipOne = false;

  private:
    static Ref<ServiceFootsteps> instance;
};
