#pragma once

#include "Cache.h"
#include "Fields.h"
#include "Image.h"

// A trap on its way through the air.
class ThrowingLumotrap : public Registered<ThrowingLumotrap> {
  public:
    void Initialize(const DatabaseItems::Entry& trap) {
        display = Owner().Get<Image>();
        display->SetSprite(Cache::GetItemIconSprite(trap));
        display->UseNativeSize();
    }

    Ref<Image> display;
};
