/*
 * Puts a map's pictures into the layers of the scene and takes them out again. ShowLayers splits
 * the bottom picture into the map and the ground below it, sizes the containers and goes on to the
 * parallax; data must be set before, since the sizes come from it. ClearLayers undoes panning and
 * zoom and empties layers for the next map. PlayGFX puts effects into gfxLayer, at once or after a
 * delay.
 */
#include "game/overworld/MapStage.h"

#include <utility>

#include "engine/graphics/Screen.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/data/DatabaseMaps.h"
#include "game/effects/QuickFX.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LoaderSprites.h"
#include "game/map/MapGeometry.h"
#include "game/save/SaveData.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

// A layer without a picture is switched off, so null is a valid sprite here.
void Show(Image& layer, const SpritePtr& sprite) {
    layer.SetSprite(sprite);
    layer.SetEnabled(sprite != nullptr);
}

// The map itself, and the ground that hangs on below it.
std::pair<SpritePtr, SpritePtr> Divide(const SpritePtr& picture, float mapHeight) {
    if (picture == nullptr || picture->texture == nullptr) return {};
    // Copies that share the texture and differ in their pixel rectangles; the picture passed in is
    // left as it was.
    auto map = std::make_shared<Sprite>(*picture), ground = std::make_shared<Sprite>(*picture);
    // A ratio, so the picture's own resolution does not matter. If the map were 300 high with 100
    // of ground, the share would be 0.75: of 400 rows starting at 0, the map ends at 300 and the
    // ground starts at 301.
    const float share = mapHeight / (mapHeight + MapGeometry::GroundBelow);
    map->pixels.max.y = picture->pixels.min.y + picture->pixels.Size().y * share;
    ground->pixels.min.y = map->pixels.max.y + 1;  // or a line would show of what stands at the edge
    return {map, ground};
}

float ScaleOfDevice() {
    if (const auto* profile = ServiceMobile::PhoneProfile()) return profile->mapScale;
    if (Configuration::IsGameplayPlatformMobile())
        Log::Error("[MAP] [MOBILE] No resolution profile! Device dimensions: {} x {}", Screen::Size().x,
                   Screen::Size().y);
    return 1;
}

}  // namespace

// ShowLayers and ClearLayers use their layers without a check for null, so these have to be filled
// in before the first map is shown.
void MapStage::Declare(Fields<MapStage>& fields) {
    fields("mapCanvas", &MapStage::mapCanvas);
    fields("mainVirtualCamera", &MapStage::mainVirtualCamera);
    fields("cameraFocusExternalRT", &MapStage::cameraFocusExternalRT);
    fields("cameraFocusInternalRT", &MapStage::cameraFocusInternalRT);
    fields("panZoomContainer", &MapStage::panZoomContainer);
    fields("deviceContainer", &MapStage::deviceContainer);
    fields("shakeContainer", &MapStage::shakeContainer);
    fields("zoomContainer", &MapStage::zoomContainer);
    fields("surroundings", &MapStage::surroundings);
    fields("edgeBelow", &MapStage::edgeBelow);
    fields("parallaxLayer", &MapStage::parallaxLayer);
    fields("bottomLayer", &MapStage::bottomLayer);
    fields("topLayer", &MapStage::topLayer);
    fields("rtLayer", &MapStage::rtLayer);
    fields("grassLayer", &MapStage::grassLayer);
    fields("particlesBottomRT", &MapStage::particlesBottomRT);
    fields("bottomEntities", &MapStage::bottomEntities);
    fields("topEntities", &MapStage::topEntities);
    fields("superTopEntities", &MapStage::superTopEntities);
    fields("liquidLayer", &MapStage::liquidLayer);
    fields("gfxLayer", &MapStage::gfxLayer);
    fields("weatherLayer", &MapStage::weatherLayer);
    fields("darknessLayer", &MapStage::darknessLayer);
    fields("emotesLayer", &MapStage::emotesLayer);
    fields("specialLayer", &MapStage::specialLayer);
    fields("pictureDisplay", &MapStage::pictureDisplay);
    fields("faderLayer", &MapStage::faderLayer);
    fields("flashContainer", &MapStage::flashContainer);
    fields("sprites_dustParticles", &MapStage::sprites_dustParticles);
}

void MapStage::ShowLayers(const AssetDepot::MapResources& pictures) {
    const auto [map, ground] = Divide(pictures.bottomLayer, data->height * MapGeometry::TileSize);
    for (const Object* strip : edgeBelow->Children()) Show(*strip->Get<Image>(), ground);
    Show(*bottomLayer, map);
    Show(*topLayer, pictures.topLayer);
    Show(*rtLayer, pictures.rtLayer);
    panZoomContainer->Rect().SetSize({data->width * MapGeometry::TileSize, data->height * MapGeometry::TileSize});
    deviceContainer->Rect().SetScale(ScaleOfDevice());
    ShowParallax();
}

void MapStage::ShowParallax() {
    const int32_t mapID = SaveData::current->mapID;
    const std::string& name = DatabaseMaps::GetMap(mapID).parallax;
    if (!name.empty()) Cache::parallaxSprite = Loader::SpriteFromBytesFile("parallaxes/" + name, {0.5f, 0.5f});
    Show(*parallaxLayer, Cache::parallaxSprite);
    const auto* profile = ServiceMobile::PhoneProfile();
    // A profile without a positive scale falls back to 1, as 0 would make the picture vanish. The
    // scale is set on each call, so the sky's does not stay for the next map.
    const bool isSky = mapID == Maps::Sky && profile != nullptr && profile->skyfallBGScale > 0;
    parallaxLayer->Rect().SetScale(isSky ? profile->skyfallBGScale : 1);
}

void MapStage::ClearLayers() {
    panZoomContainer->Rect().SetScale(1.0f);
    panZoomContainer->Rect().SetPosition({});
    for (const auto& picture : {bottomLayer, topLayer, rtLayer, pictureDisplay}) picture->SetSprite(nullptr);
    for (const Object* strip : edgeBelow->Children()) strip->Get<Image>()->SetSprite(nullptr);
    pictureDisplay->Owner().SetActive(false);
    GetVFXManager()->Clear();
    // Effects that still play go with gfxLayer, and the lift or the sky with specialLayer.
    for (const auto& layer : {weatherLayer, liquidLayer, specialLayer, gfxLayer}) layer->DestroyChildren();
}

void MapStage::PlayGFX(std::string_view name, int32_t x, int32_t y, Vec2 scale, Vec2 offset, float delay) {
    // The name is copied, since the text behind the view may be gone when a delayed effect starts.
    // Tiles become pixels before the offset is added: x 3 and an offset of 4 give 3 * TileSize +
    // 4.
    const auto play = [this, name = std::string(name), scale,
                       at = offset + Vec2{x * MapGeometry::TileSize, y * MapGeometry::TileSize}] {
        if (const Ref<QuickFX> effect = QuickFX::Play(name, *gfxLayer, at.x, at.y)) effect->Rect().SetScale(scale);
    };
    if (delay <= 0) return play();
    Tween::After(*this, delay, play).SetId(OfThisMap);
}
