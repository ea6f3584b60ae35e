/*
 * Gives a thrown trap's image the icon of its item.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"
#include "game/foundation/assets/Cache.h"

// A trap on its way through the air.
class ThrowingLumotrap : public Registered<ThrowingLumotrap> {
  public:
    void Initialize(const DatabaseItems::Entry& trap) {
        display = Owner().Get<Image>();
        display->SetSprite(Cache::GetItemIconSprite(trap));
        // Comes after the sprite is set, since the size is taken from it.
        display->UseNativeSize();
    }

    Ref<Image> display;
};
