/*
 * Plays set pieces outside of their maps and says at which times pictures are taken. The scripted
 * ones are a line of steps that Play turns into a sequence of waits and calls to one MapScenes.
 * The skyfall, the elevator and the weathers need the surroundings of a map, so MapLayer builds a
 * scaled layer for them first. The popups are shown directly on the stage. Every sample leaves its
 * objects to run by themselves, without a control.
 */
#include <fmt/format.h>

#include <memory>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/core/ServiceResources.h"
#include "game/foundation/assets/AssetKinds.h"
#include "game/map/script/VerbLine.h"
#include "game/overworld/scenes/ManagerGenericPopup.h"
#include "game/overworld/scenes/MapScenes.h"
#include "game/overworld/scenes/SpecialSkyfall.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/screen/ViewportLoader.h"

namespace {

// A set piece as a map would lead it: its steps with the seconds between them, and when it is worth a picture.
struct Script {
    const char* name;
    // Goes in front of each step to make a line for MapScenes.
    const char* verb;
    const char* steps;
    // Seconds from the start. In "dragonfall" the hit comes at 5 and the kill at 7.5, so the
    // picture at 7 is the last chance to see it.
    std::vector<double> pictures;
};
// Spaces part the steps, so the arguments of a step are joined by commas alone. Where a text goes
// on in the next line, its first part has to end with a space, or two steps would run into one.
const Script Scripts[] = {
    {"ui-prologue", "prologue", "initialize", {7, 10.5, 14, 23, 32, 44, 56}},
    {"ui-creation",
     "creation",
     "initialize enter-airship fade-in,2 8 zoom,1,1.5 1.5 zoom,2,1 1 zoom,3,1.5 1.5 zoom,4,1",
     {3, 7.8, 9.5, 14}},
    {"dragonfall", "dragonfall", "start 5 hit 2.5 kill", {1.5, 4.8, 7}},
    {"ui-zurov-airship-battle",
     "zurov-airship-battle",
     "initialize fade-in 3 expand,0,1 1 show-durez shrink,0,1 2 gfx,fx_map_explosion,300,0,2 1 show-hero 2 fade-out 2 "
     "kill",
     {2.5, 3.1, 6.3}},
    {"ui-zurov-airship-hit", "zurov-airship-hit", "initialize 19 fade-out 2 kill", {2, 6, 16}},
    {"ui-ship-palmaya", "palmaya", "showleft 6 fadeout 0.5 showright 6 fadeout 0.5 kill", {1, 5, 10}},
    {"submarine",
     "submarine",
     "create godown fadein 10 fadeout 4 destroy create goup fadein 10 fadeout 4 destroy",
     {4, 9.5, 22}},
    {"ui-zurov-final-battle",
     "zurov-final-battle",
     "initialize show-fighters star-fade-in,5 6 flash show-durez 2 shake,1.5,2,10 "
     "gfx,fx_map_explosion,380,-60,3,3,top,0 flash show-vezizev 3 zoomout,6 5 fade-out,2 2 kill",
     {3.8, 7.5, 10.5, 14.5}},
    {"ui-epilogue", "epilogue", "initialize", {7, 17, 37}},
    {"ui-credits", "credits", "showpartial,190", {2, 12, 24, 36, 48, 59, 100, 187}},
};

void Play(Showcase& stage, const Script& script) {
    Object& holder = Object::Create("set piece", &stage.Stage());
    holder.Rect().Fill();
    const auto scenes = std::make_shared<MapScenes>();
    Sequence sequence(holder);
    for (const std::string& step : Text::Split(script.steps, ' ')) {
        // A step that is a number above zero is a wait. Everything else counts as a call, so the
        // seconds in "fade-in,2" are an argument and hold nothing up.
        if (const float seconds = Numbers::FloatOr(step, 0); seconds > 0) {
            sequence.Wait(seconds);
        } else {
            // For "creation" the step "zoom,1,1.5" becomes "creation,zoom,1,1.5".
            const VerbLine line(fmt::format("{},{}", script.verb, step));
            // All calls share one MapScenes, so a later step finds what an earlier one has set up.
            // Each call holds it too, because this function is long over when they run.
            sequence.Call([scenes, line, &holder] { scenes->Perform(line, holder); });
        }
    }
    stage.PictureAt(script.pictures);
}

// What the layers of a map are to the pieces that lie on them.
Object& MapLayer(Showcase& stage) {
    // 21 by 13 tiles of 64, which is 1344 by 832 before scaling.
    constexpr Vec2 Size{21 * 64, 13 * 64};
    constexpr float Zoom = 1080.0f / 700, HeroBelowMiddle = 48;
    Object& screen = Object::Create("map", &stage.Stage());
    screen.Rect().Fill();
    screen.Add<Canvas>().SetOrder(1);
    Object& layer = Object::Create("layer", &screen);
    layer.Rect().SetSize(Size);
    layer.Rect().SetScale(Zoom);
    // The scale of the layer doesn't reach its own position, so the offset is scaled here: 48 *
    // 1080 / 700 is about 74.
    layer.Rect().SetY(HeroBelowMiddle * Zoom);
    return layer;
}

Object* Lay(const std::string& path, Object& layer) {
    const auto layout = ServiceResources::LoadAsset<LayoutAsset>(path);
    // Null when the layout can't be loaded. The skyfall stops then, while an overlay just leaves
    // the bare layer.
    return layout ? layout.Build(&layer) : nullptr;
}

void ShowSkyfall(Showcase& stage) {
    Object& layer = MapLayer(stage);
    const Object* root = Lay("prefabs/skyfall/PREFAB", layer);
    if (root == nullptr) return;
    SpecialSkyfall& fall = *root->Get<SpecialSkyfall>();
    // The winds aren't part of the layout, so each gets an image of its own here, turned off for
    // now. All have to be there before ActivateWinds runs two seconds later; the first picture is
    // taken before that, the others after.
    for (Ref<Image>* wind :
         {&fall.voviWind, &fall.noraWind, &fall.rossWind, &fall.leoWind, &fall.lydiaWind, &fall.playerWind}) {
        *wind = &Object::Create("wind", &layer).Add<Image>();
        (*wind)->SetEnabled(false);
    }
    Tween::After(fall, 2, [&fall] { fall.ActivateWinds(); });
    stage.PictureAt({1, 5, 9});
}

void ShowElevator(Showcase& stage) {
    // The map layer is only made when there is a shaft to hang on it.
    if (Object* shaft = ViewportLoader::Create("elevatorscroll")) shaft->SetParent(&MapLayer(stage));
    stage.PictureAt({1, 5, 9});
}

void ShowOverlay(Showcase& stage, const std::string& path) {
    Object& layer = MapLayer(stage);
    // A plain green stands in for the ground, so that the overlay has something behind it.
    layer.Add<Image>().SetColor({0.3f, 0.5f, 0.35f, 1});
    Lay(path, layer);
    stage.PictureAt({3});
}

}  // namespace

void Samples::AddSetPieces() {
    for (const Script& script : Scripts)
        Showcase::Add(script.name, [&script](Showcase& stage) { Play(stage, script); });
    Showcase::Add("skyfall", ShowSkyfall);
    Showcase::Add("elevatorscroll", ShowElevator);
    for (const char* popup : {"egg", "lantern"}) {
        // The showcase name has a folder in front, while the popup itself is asked for by its
        // short name.
        Showcase::Add(fmt::format("popups/{}", popup),
                      [popup](Showcase& stage) { ManagerGenericPopup::Show(popup, stage.Stage()); });
    }
    for (const char* path : {"weathers/rain", "weathers/snow", "weathers/leaves", "weathers/clouds", "weathers/bubbles",
                             "weathers/miasma-miasmord", "liquids/water", "liquids/lava"})
        Showcase::Add(path, [path](Showcase& stage) { ShowOverlay(stage, path); });
}
