#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/scene/Canvas.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"
#include "engine/scene/View.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/map/MapData.h"
#include "game/overworld/ManagerVFX.h"

// What the overworld is played on: the present map's tiles, the layers on which it is painted, and the view of them.
// Whoever paints there is handed this, and beside it only those whom he asks.
class MapStage : public Registered<MapStage> {
  public:
    static void Declare(Fields<MapStage>& fields);

    // The pictures of the map whose data is here now.
    void ShowLayers(const AssetDepot::MapResources& pictures);
    // Takes them away, with all that was laid over them.
    void ClearLayers();
    // An effect at a tile.
    void PlayGFX(std::string_view name, int32_t x, int32_t y, Vec2 scale, Vec2 offset, float delay = 0);
    ManagerVFX* GetVFXManager() const { return zoomContainer->Get<ManagerVFX>(); }

    // The id of tweens and timers that belong to the present map, but to nothing that goes with it. The next map ends
    // them.
    static constexpr const char* OfThisMap = "OF_THIS_MAP";
    // Of those that show and hide the picture over it.
    static constexpr const char* PictureGroup = "PICTURE";

    // The present map; there is always one while the game runs.
    std::shared_ptr<const MapData> data;

    Ref<Canvas> mapCanvas;
    Ref<View> mainVirtualCamera;
    Ref<Object> cameraFocusExternalRT, cameraFocusInternalRT;
    Ref<Object> panZoomContainer, deviceContainer, shakeContainer, zoomContainer;
    Ref<Image> surroundings, parallaxLayer, bottomLayer, topLayer, rtLayer;
    Ref<Object> edgeBelow, grassLayer, particlesBottomRT, bottomEntities, topEntities, superTopEntities;
    Ref<Object> liquidLayer, gfxLayer, weatherLayer, darknessLayer, emotesLayer, specialLayer;
    Ref<Image> pictureDisplay, faderLayer;
    Ref<Object> flashContainer;
    std::vector<SpritePtr> sprites_dustParticles;

  private:
    void ShowParallax();
};
