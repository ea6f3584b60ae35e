/*
 * Builds one Look from the fields of the layout as soon as the component is created, hands it to
 * the Graphic on the same object, and then destroys the component. The values are copied at that
 * moment, so changing the fields later has no effect on the picture.
 */
#include "game/ui/screen/AutoShaderComponentSetup.h"

#include "engine/graphics/Look.h"
#include "engine/scene/Graphic.h"
#include "engine/scene/Object.h"
#include "game/core/Configuration.h"

void AutoShaderComponentSetup::Declare(Fields<AutoShaderComponentSetup>& fields) {
    fields("setupSkyCloud", &AutoShaderComponentSetup::setupSkyCloud);
    fields("skyCloud_OffsetX", &AutoShaderComponentSetup::skyCloud_OffsetX);
    fields("skyCloud_OffsetY", &AutoShaderComponentSetup::skyCloud_OffsetY);
    fields("skyCloud_Zoom", &AutoShaderComponentSetup::skyCloud_Zoom);
    fields("skyCloud_Intensity", &AutoShaderComponentSetup::skyCloud_Intensity);
    fields("skyCloud_AutoScrollX", &AutoShaderComponentSetup::skyCloud_AutoScrollX);
    fields("skyCloud_AutoScrollSpeedX", &AutoShaderComponentSetup::skyCloud_AutoScrollSpeedX);
    fields("skyCloud_AutoScrollY", &AutoShaderComponentSetup::skyCloud_AutoScrollY);
    fields("skyCloud_AutoScrollSpeedY", &AutoShaderComponentSetup::skyCloud_AutoScrollSpeedY);
    fields("skyCloud_Fading", &AutoShaderComponentSetup::skyCloud_Fading);
    fields("setupGhost", &AutoShaderComponentSetup::setupGhost);
    fields("ghostSmoothness", &AutoShaderComponentSetup::ghostSmoothness);
    fields("ghostClipLeft", &AutoShaderComponentSetup::ghostClipLeft);
    fields("ghostClipRight", &AutoShaderComponentSetup::ghostClipRight);
    fields("ghostClipUp", &AutoShaderComponentSetup::ghostClipUp);
    fields("ghostClipDown", &AutoShaderComponentSetup::ghostClipDown);
    fields("ghostFading", &AutoShaderComponentSetup::ghostFading);
}

void AutoShaderComponentSetup::Created() {
    // Raised for as long as the look is built and set, and lowered again below. The method has no
    // early return in between; one added there would leave the flag up.
    Configuration::IS_LOADING_SHADER_COMPONENT_AT_RUNTIME = true;
    std::shared_ptr<Look> look;
    if (setupGhost) {
        look = std::make_shared<Look>(Look::Kind::Ghost);
        // The values are told apart by their position alone: the four clips, a fixed 1, then
        // smoothness and fading. The order must stay in step with whatever reads a Ghost look.
        look->values = {ghostClipLeft, ghostClipRight, ghostClipUp, ghostClipDown, 1, ghostSmoothness, ghostFading};
    } else if (setupSkyCloud) {
        // An axis whose scrolling is off gets speed 0, whatever its speed field says: with
        // skyCloud_AutoScrollX false and a speed of 0.5, x is still 0.
        const Vec2 speed{skyCloud_AutoScrollX ? skyCloud_AutoScrollSpeedX : 0,
                         skyCloud_AutoScrollY ? skyCloud_AutoScrollSpeedY : 0};
        look = std::make_shared<Look>(Look::Kind::SkyCloud);
        look->values = {skyCloud_OffsetX, skyCloud_OffsetY, skyCloud_Zoom,  skyCloud_Intensity,
                        speed.x,          speed.y,          skyCloud_Fading};
    }
    // An object without a Graphic, or a setup with both switches off, changes nothing, and the
    // component is removed all the same.
    if (Graphic* picture = Owner().Get<Graphic>(); picture != nullptr && look != nullptr) picture->SetLook(look);
    Configuration::IS_LOADING_SHADER_COMPONENT_AT_RUNTIME = false;
    Destroy();
}
