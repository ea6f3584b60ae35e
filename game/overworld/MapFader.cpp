#include "game/overworld/MapFader.h"

#include "game/overworld/ManagerMap.h"

namespace {

constexpr const char* ShakeGroup = "MAPSHAKE";
constexpr float HardlyThere = 0.1f;

}  // namespace

void MapFader::Fade(const std::optional<Color>& color, float duration) {
    Tween::Kill(FadeGroup);
    Image& fader = *map_.faderLayer;
    if (!color) {
        Tween::Fade(fader, 0, duration).SetEase(Ease::Linear).SetId(FadeGroup);
        return;
    }
    if (fader.GetColor().a < HardlyThere) fader.SetColor(color->WithAlpha(0));
    Tween::Tint(fader, color->WithAlpha(1), duration).SetEase(Ease::Linear).SetId(FadeGroup);
}

void MapFader::Flash(const Color& color, float fadeIn, float fadeOut) {
    Object& flash = Object::Create("flash", map_.flashContainer.Get());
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
    map_.camera.KeepFromEdges(options.strength);
    Tween::Shake(*map_.shakeContainer, duration, options).SetId(ShakeGroup);
    Tween::After(map_, duration, [this] { map_.camera.KeepFromEdges(0); }).SetId(ShakeGroup);
}

// Puts the map back where it stood before the shaking.
void MapFader::StopShaking() {
    Tween::Kill(ShakeGroup);
    map_.shakeContainer->Rect().SetPosition({});
    map_.camera.KeepFromEdges(0);
}
