#pragma once

#include "engine/scene/Image.h"

// Gives an image the picture that suits the kind of device, such as a controller's own buttons.
class PlatformSpecificSpriteSetter : public Registered<PlatformSpecificSpriteSetter> {
  public:
    static void Declare(Fields<PlatformSpecificSpriteSetter>& fields);

    Ref<Image> renderer_image;
    Ref<Image> renderer_sprite;  // one in a scene; it keeps its size
    SpritePtr default_sprite;    // of editions that nobody knows
    SpritePtr console_ps4_sprite, console_switch_sprite, console_xbox_one_sprite, standalone_sprite, mobile_sprite;
    bool setNativeImageSize = false;
    bool setNativeImageSizeOnMobile = false;

    void Created() override;
};
