/*
 * Covers and shakes the map's whole picture through tweens on the stage's fader, flash and shake
 * layers. Fades share one group and shakes another, so that a new one first kills what is left of
 * its kind, while flashes are objects of their own that end by themselves. LeaveMap leaves the
 * cover opaque; EnterMap has to come later, when SaveData::current already names the new map, and
 * lifts the cover or keeps it.
 */
#include "game/overworld/MapFader.h"

#include "game/data/DatabaseMaps.h"
#include "game/overworld/MapCamera.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* FadeGroup = "SCREEN_FADE";
constexpr const char* ShakeGroup = "MAPSHAKE";
constexpr float HardlyThere = 0.1f;
constexpr Color Black{0, 0, 0, 1};

}  // namespace

void MapFader::Fade(const std::optional<Color>& color, float duration) {
    Tween::Kill(FadeGroup);
    Image& fader = *stage_->faderLayer;
    if (!color) {
        Tween::Fade(fader, 0, duration).SetEase(Ease::Linear).SetId(FadeGroup);
        return;
    }
    // A nearly clear layer takes the new colour at alpha 0, so that only its alpha grows; from 0.1
    // upwards the old tint blends into the new one.
    if (fader.GetColor().a < HardlyThere) fader.SetColor(color->WithAlpha(0));
    Tween::Tint(fader, color->WithAlpha(1), duration).SetEase(Ease::Linear).SetId(FadeGroup);
}

void MapFader::Flash(const Color& color, float fadeIn, float fadeOut) {
    Object& flash = Object::Create("flash", stage_->flashContainer.Get());
    flash.Rect().Fill();
    Image& image = flash.Add<Image>();
    image.SetColor(color.WithAlpha(0));
    Sequence(flash)
        .SetEase(Ease::Linear)
        .Append(Tween::Fade(image, 1, fadeIn))
        .Append(Tween::Fade(image, 0, fadeOut))
        .Call([&flash] { flash.Destroy(); });
}

void MapFader::Shake(ShakeOptions options, float duration) {
    StopShaking();
    options.fadesOut = false;
    camera_.KeepFromEdges(options.strength);
    Tween::Shake(*stage_->shakeContainer, duration, options).SetId(ShakeGroup);
    // In the same group as the shake, or a timer left from an earlier one would release the camera
    // in the middle of the next.
    Tween::After(*stage_, duration, [this] { camera_.KeepFromEdges(0); }).SetId(ShakeGroup);
}

// Puts the map back where it stood before the shaking.
void MapFader::StopShaking() {
    Tween::Kill(ShakeGroup);
    stage_->shakeContainer->Rect().SetPosition({});
    camera_.KeepFromEdges(0);
}

void MapFader::LeaveMap() {
    StopShaking();
    Tween::Kill(FadeGroup);
    // A cover that is already opaque keeps its colour, say the white of a script's fade.
    if (stage_->faderLayer->GetColor().a < 1) stage_->faderLayer->SetColor(Black);
}

void MapFader::EnterMap() {
    Tween::Kill(FadeGroup);
    for (const auto& fade : DatabaseMaps::GetMap(SaveData::current->mapID).autoFades) {
        // The first active fade wins, and no fade-in follows.
        if (fade.IsActive(*SaveData::current)) return stage_->faderLayer->SetColor(fade.color);
    }
    stage_->faderLayer->SetColor(Black);
    // Whoever a scene brings along is in his place before one sees much.
    Tween::Fade(*stage_->faderLayer, 0, EnterSeconds).SetEase(Ease::InQuad).SetId(FadeGroup);
}
