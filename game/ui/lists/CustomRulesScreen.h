#pragma once

#include <functional>
#include <string_view>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/ui/lists/CustomSettingSlot.h"

class UIVisor;

// The screen on which the rules of the custom game mode are chosen, as the pause menu opens it and its own list asks
// it. The template "ui-custom-configuration" brings the screen itself.
class CustomRulesScreen : public Component {
  public:
    virtual void Show(UIVisor* parentVisor, std::function<void()> opened, bool isInitialSetup,
                      std::function<void()> closed) = 0;
    virtual void UpdateControl() = 0;

    virtual SpritePtr GetIconSprite(std::string_view iconName) const = 0;
    virtual bool IsSettingSlotToggable(const CustomSettingSlot& slot) const = 0;  // at this moment

    SpritePtr selectedSlotSprite, unselectedSlotSprite;
};
