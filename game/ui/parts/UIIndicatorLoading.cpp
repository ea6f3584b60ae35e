/*
 * Puts up one turning sign and lets it run until it is cleared. Show only spawns the prefab; it is
 * Started that claims the shared instance, keeps the object through scene changes and picks the
 * picture, after which Update turns it frame by frame. ClearAllInstances destroys the holder, so
 * that a later Show can bring up a new one.
 */
#include "game/ui/parts/UIIndicatorLoading.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/core/GameStrings.h"
#include "game/ui/UIPrefabLoader.h"

Ref<UIIndicatorLoading> UIIndicatorLoading::instance;

void UIIndicatorLoading::Declare(Fields<UIIndicatorLoading>& fields) {
    fields("spinnerRT", &UIIndicatorLoading::spinnerRT);
    fields("display", &UIIndicatorLoading::display);
    fields("graphics", &UIIndicatorLoading::graphics);
    fields("spinnerRotationSpeed", &UIIndicatorLoading::spinnerRotationSpeed);
}

void UIIndicatorLoading::Show() {
    UIPrefabLoader::Spawn<UIIndicatorLoading>("ui-indicator-loading");
}

void UIIndicatorLoading::ClearAllInstances() {
    if (instance) instance->Owner().Destroy();
    instance = nullptr;
}

void UIIndicatorLoading::Started() {
    // A second copy destroys itself here before it picks a picture, so Show may be called while a
    // sign is already up.
    if (instance) return Owner().Destroy();
    instance = this;
    Owner().Keep();
    ChooseGraphic();
}

void UIIndicatorLoading::ChooseGraphic() {
    // Keeps front() below from being called on an empty list; the image then stays as the prefab
    // has it.
    if (graphics.empty()) return;
    const GameStrings::Language* language = GameStrings::GuessSystemLanguage();
    const auto own = std::ranges::find_if(graphics, [language](const SpritePtr& graphic) {
        // With no known language nothing matches, and the first picture is taken.
        return graphic != nullptr && language != nullptr && Text::EqualsIgnoringCase(graphic->name, language->id);
    });
    display->SetSprite(own == graphics.end() ? graphics.front() : *own);
}

void UIIndicatorLoading::Update() {
    // Scaled by the frame's time: at 360 degrees a second, a frame of 1/60 s turns it by 6.
    spinnerRT->Rect().SetRotation(spinnerRT->Rect().Rotation() + spinnerRotationSpeed * Time::Delta());
}
