/*
 * Translates script lines into requests to the camera of the map. Camera pairs the verb names with
 * functions that read a point, a tile or an entity and hand it on with a duration. Points and
 * entity positions are cut to whole units first, while tiles go through the map's geometry.
 */
#include <cmath>

#include "game/map/MapGeometry.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"

// Where the picture looks. Positions are units of the map.

namespace {

using Call = VerbTable::Call;

// Cuts towards zero on both sides: 3.7 becomes 3, and -3.7 becomes -3.
Vec2 WholePixels(Vec2 point) {
    return {std::trunc(point.x), std::trunc(point.y)};
}

Vec2 PointOf(const Call& call, size_t field) {
    return WholePixels({call.Number(field), call.Number(field + 1)});
}

Vec2 TileOf(const Call& call, size_t field) {
    return MapGeometry::FeetAt(call.line.Int(field).value_or(0), call.line.Int(field + 1).value_or(0));
}

// With a tile, or to the hero.
void Center(const Call& call) {
    // A pan still under way is stopped first, even if no new target follows because there is no
    // hero.
    call.map.camera.StopPanning();
    const Entity* hero = call.map.player.Hero();
    // A tile needs x, y and seconds besides the verb, hence more than three fields. A shorter line
    // goes to the hero, and its field 1 is the duration.
    if (call.line.Count() > 3)
        call.map.camera.TargetCamera(TileOf(call, 1), call.Seconds(3));
    else if (hero != nullptr)
        call.map.camera.TargetCamera(WholePixels(hero->Rect().Position()), call.Seconds(1));
}

void Target(const Call& call) {
    // The number of fields decides the meaning: four give a tile and seconds, three an entity and
    // seconds. Any other count does nothing.
    if (call.line.Count() == 4) return call.map.camera.TargetCamera(TileOf(call, 1), call.Seconds(3));
    const Entity* entity = call.line.Count() == 3 ? call.ById(1) : nullptr;
    if (entity != nullptr) call.map.camera.TargetCamera(WholePixels(entity->Rect().Position()), call.Seconds(2));
}

void Pan(const Call& call) {
    call.map.camera.PanCamera(PointOf(call, 1), call.Seconds(3));
}

void Zoom(const Call& call) {
    call.map.camera.ZoomCamera(call.Number(1, 1), call.Seconds(2));
}

void PanZoom(const Call& call) {
    // Pan and zoom start together and share the seconds of field 4, so they also end together.
    call.map.camera.PanCamera(PointOf(call, 1), call.Seconds(4));
    call.map.camera.ZoomCamera(call.Number(3, 1), call.Seconds(4));
}

void Constrain(const Call& call, bool isOn) {
    // The flag is set first, so that the camera update that follows at once already finds it.
    call.map.camera.CONSTRAIN_CAMERA = isOn;
    call.map.camera.UpdatePlayerCamera();
}

void ZoomDarkness(const Call& call) {
    // Both fields must be numbers; otherwise the line is logged and the darkness keeps its zoom.
    if (!call.line.Float(1) || !call.line.Float(2))
        return Log::Error("[Entity] Bad arguments for Darkness Zoom change!");
    call.map.camera.ChangeDarknessZoom(call.Number(1), call.Seconds(2));
}

}  // namespace

EventVerbs::List EventVerbs::Camera() {
    using T = VerbTable;
    return {{"unlock_camera", T::Simply<[](const Call& call) { call.map.camera.Release(); }>},
            {"lock_camera", T::Simply<[](const Call& call) { call.map.camera.Follow(); }>},
            {"camera", T::Simply<Center>},
            {"center_camera", T::Simply<Center>},
            {"target", T::Simply<Target>},
            {"panzoom", T::Simply<PanZoom>},
            {"zoom", T::Simply<Zoom>},
            {"pan", T::Simply<Pan>},
            {"constraincamera", T::Simply<[](const Call& call) { Constrain(call, true); }>},
            {"unconstraincamera", T::Simply<[](const Call& call) { Constrain(call, false); }>},
            {"disablemainvirtualcamera", T::Simply<[](const Call& call) { call.map.camera.SetEnabled(false); }>},
            {"enablemainvirtualcamera", T::Simply<[](const Call& call) { call.map.camera.SetEnabled(true); }>},
            {"darkness_activate", T::Simply<[](const Call& call) { call.map.camera.ActivateDarkness(); }>},
            {"darkness_clear", T::Simply<[](const Call& call) { call.map.camera.DeactivateDarkness(); }>},
            {"darkness_zoom", T::Simply<ZoomDarkness>}};
}
