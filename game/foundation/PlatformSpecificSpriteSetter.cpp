/*
 * Puts the sprite for the present edition into an image once, when the component is created.
 * PlatformGroup::Choose picks from the declared sprites; the result goes to renderer_sprite,
 * renderer_image or both, and the latter can also take on the sprite's size.
 */
#include "game/foundation/PlatformSpecificSpriteSetter.h"

#include "game/foundation/PlatformGroup.h"

void PlatformSpecificSpriteSetter::Declare(Fields<PlatformSpecificSpriteSetter>& fields) {
    fields("renderer_image", &PlatformSpecificSpriteSetter::renderer_image).Optional();
    fields("renderer_sprite", &PlatformSpecificSpriteSetter::renderer_sprite).Optional();
    fields("default_sprite", &PlatformSpecificSpriteSetter::default_sprite).Optional();
    fields("console_ps4_sprite", &PlatformSpecificSpriteSetter::console_ps4_sprite).Optional();
    fields("console_switch_sprite", &PlatformSpecificSpriteSetter::console_switch_sprite).Optional();
    fields("console_xbox_one_sprite", &PlatformSpecificSpriteSetter::console_xbox_one_sprite).Optional();
    fields("standalone_sprite", &PlatformSpecificSpriteSetter::standalone_sprite).Optional();
    fields("mobile_sprite", &PlatformSpecificSpriteSetter::mobile_sprite).Optional();
    fields("setNativeImageSize", &PlatformSpecificSpriteSetter::setNativeImageSize);
    fields("setNativeImageSizeOnMobile", &PlatformSpecificSpriteSetter::setNativeImageSizeOnMobile);
}

void PlatformSpecificSpriteSetter::Created() {
    // default_sprite stands in only for an edition that Choose does not know. On a PS4 without
    // console_ps4_sprite the choice is empty, not default_sprite.
    const SpritePtr sprite = PlatformGroup::Choose<SpritePtr>(default_sprite, {.standalone = standalone_sprite,
                                                                               .mobile = mobile_sprite,
                                                                               .ps4 = console_ps4_sprite,
                                                                               .xboxOne = console_xbox_one_sprite,
                                                                               .switchConsole = console_switch_sprite});
    // With no sprite chosen, both images keep the picture they already have.
    if (sprite == nullptr) return;
    if (renderer_sprite) renderer_sprite->SetSprite(sprite);
    if (!renderer_image) return;
    renderer_image->SetSprite(sprite);
    const bool isMobile = Configuration::IsGameplayPlatformMobile();
    // The first flag counts on every edition, the second on phones alone. This follows SetSprite,
    // so that the size is that of the new sprite.
    if (setNativeImageSize || (isMobile && setNativeImageSizeOnMobile)) renderer_image->UseNativeSize();
}
