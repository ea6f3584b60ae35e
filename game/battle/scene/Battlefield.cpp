/*
 * Scales the battlefield to fill the window, sets its backdrop and look, and plays effects,
 * flashes and shakes on it. Effects go into ContainerTopFX, marked with their side, and that mark
 * is how FadeEffects later finds those of a leaving creature. Where an effect appears and how
 * large it is comes from the side's Fighter, so a creature must be placed before effects are
 * played on it. Flashes run on copies of their own, while the shake and the darkening each keep
 * one tween that a new call ends first.
 */
#include "game/battle/scene/Battlefield.h"

#include "engine/core/Log.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/effects/QuickFX.h"
#include "game/foundation/assets/Cache.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

// Together 6 seconds: the effect's tweens are ended after 5, and its object is destroyed 1 second
// later.
constexpr double StatusEffectSeconds = 5, StatusEffectAfterglow = 1;
constexpr float FlashScale = 50;

}  // namespace

void Battlefield::Declare(Fields<Battlefield>& fields) {
    fields("view", &Battlefield::view);
    fields("masterWindow", &Battlefield::masterWindow);
    fields("battlefieldRT", &Battlefield::battlefieldRT);
    fields("battleBackground", &Battlefield::battleBackground);
    fields("bottomBattlefieldFader", &Battlefield::bottomBattlefieldFader);
    fields("flashTemplate", &Battlefield::flashTemplate);
    fields("ContainerBottomFX", &Battlefield::ContainerBottomFX);
    fields("ContainerTopFX", &Battlefield::ContainerTopFX);
}

void Battlefield::Created() {
    // A phone's profile replaces the least scale. Update then applies it at once.
    if (const auto* profile = ServiceMobile::PhoneProfile()) usualScale_ = profile->battleScale;
    Update();
}

// Windows may be wider or higher than any backdrop.
void Battlefield::Update() {
    // The parent is measured, because the window's own scale is the very thing set below.
    const Vec2 screen = masterWindow->Parent()->Rect().Size();
    const std::shared_ptr<SkeletonData>& ground = battleBackground->groundSkeleton->GetData();
    const Vec2 reach = ground ? ground->Size() : screen;
    // The larger ratio wins, so that neither direction leaves a gap. A screen of 2400 by 1080 over
    // a ground of 2000 by 1200 gives 1.2 and 0.9, hence 1.2. Without a ground both ratios are 1.
    masterWindow->Rect().SetScale(std::max({usualScale_, screen.x / reach.x, screen.y / reach.y}));
}

void Battlefield::LoadBackground(std::string_view name, BattleBackground::Previous previous) {
    battleBackground->LoadSpineBackground(name, previous);
    if (Configuration::IsPostProcessingEnabled()) ApplyLook(name);
}

// What a profile doesn't name, and everything when there is none, stays as it was painted.
void Battlefield::ApplyLook(std::string_view name) {
    LookProfile look = Cache::GetPostprocessingProfileBeautify(name);
    if (!look) {
        Log::Info("No specific battle postprocessing profile found - trying DEFAULT profile...");
        look = Cache::GetPostprocessingProfileBeautify("default");
    }
    if (!look) Log::Info("No battle postprocessing profile loaded");
    // Assigned even when no profile was found, so that the look of the last place doesn't linger
    // on this one.
    view->fullScreenLook = look.values["strength"].Float();
    view->grading = {.saturation = look.values["saturation"].Float(),
                     .contrast = look.values["contrast"].Float(),
                     .brightness = look.values["brightness"].Float(),
                     .temperature = look.values["temperature"].Float()};
}

void Battlefield::Play(const Effect& effect) {
    const Fighter& fighter = Manager().FighterOf(effect.on);
    const float size = fighter.GetGFXScale();
    // Upward offsets shrink with the creature, sideways ones don't: the 195 of a summoning light
    // becomes 117 at a size of 0.6.
    const Vec2 at = Vec2{fighter.GetSpawnPosition().x, fighter.GetGFXSpawnLocation().y} + effect.offset * Vec2{1, size};
    const bool isLimited = effect.seconds > 0;
    const Ref<QuickFX> playing = QuickFX::Play(effect.name, *ContainerTopFX, at.x, at.y, effect.scale.x * size,
                                               effect.scale.y * size, isLimited);
    if (!playing) return;
    playing->onPlayer = effect.on == BattleSide::Player;
    // Without a time limit, nothing here ends or destroys the effect.
    if (!isLimited) return;
    Tween::After(*playing, effect.seconds, [playing] { playing->KillTweens(); });
    Tween::DestroyAfter(playing->Owner(), effect.seconds + effect.afterglow);
}

void Battlefield::FadeEffects(BattleSide side, double seconds) {
    for (QuickFX* effect : ContainerTopFX->Collect<QuickFX>()) {
        if (effect->onPlayer != (side == BattleSide::Player)) continue;
        // Fading the group takes all pictures of an effect along at once.
        Tween::Fade(effect->Owner().Add<Group>(), 0, seconds).SetEase(Ease::InCubic);
        Tween::DestroyAfter(effect->Owner(), seconds);
    }
}

void Battlefield::PerformStatusEffectAnimation(BattleSide side, EffectType type) {
    const std::string_view name = BattleAssets::EffectOf(type);
    if (name.empty()) return;
    // The enemy's effects are mirrored to face the other way.
    const float facing = side == BattleSide::Player ? 1 : -1;
    Play({.name = std::string(name),
          .on = side,
          .scale = {facing, 1},
          .seconds = StatusEffectSeconds,
          .afterglow = StatusEffectAfterglow});
}

void Battlefield::PerformFlash(const Flash& flash) {
    // A copy for each flash lets several overlap; it destroys itself as the last step.
    Object& copy = flashTemplate->Owner().Clone(flashTemplate->Owner().Parent());
    Image& image = *copy.Get<Image>();
    // One without a fade-in hides what changes in this very frame.
    image.SetColor(flash.color.WithAlpha(flash.in > 0 ? 0 : flash.peak));
    copy.Rect().SetScale(FlashScale);
    copy.SetActive(true);
    Sequence(copy)
        .Append(Tween::Fade(image, flash.peak, flash.in))
        .Wait(flash.hold)
        .Append(Tween::Fade(image, 0, flash.out))
        .Call([&copy] { copy.Destroy(); });
}

// Three jolts that die away: with six heavy ones, every edge of a bright scene would flicker.
void Battlefield::ShakeBattlefield() {
    struct Jolt {
        float by;
        double seconds;
    };
    // From a rest of 1 it swells to 1.05, 1.03 and 1.015 and returns after each, in 0.75 seconds
    // altogether.
    constexpr Jolt Jolts[] = {{0.05f, 0.09}, {0.03f, 0.08}, {0.015f, 0.1}};
    constexpr double Back = 0.16;
    // Finishing the old shake puts the scale back to rest before that is read below. Read in
    // mid-jolt, it would leave the battlefield too large for good.
    shake_.Kill(TweenEnd::Finish);
    const float rest = battlefieldRT->Rect().Scale().x;
    Sequence shake(*this);
    for (const Jolt& jolt : Jolts) {
        shake.Append(Tween::Scale(*battlefieldRT, rest + jolt.by, jolt.seconds));
        shake.Append(Tween::Scale(*battlefieldRT, rest, Back));
    }
    shake_ = shake;
}

void Battlefield::SpecterEffect(Fighter& fighter) {
    fighter.InvisibleEffect();
    specter_.Kill();
    bottomBattlefieldFader->SetColor({0, 0, 0, 0});
    bottomBattlefieldFader->Owner().SetActive(true);
    // Dark at 0.4, held until 0.8 and light again at 1.2 seconds. The fighter starts to return at
    // 0.7, while it is still dark.
    specter_ = Sequence(*this)
                   .Insert(0, Tween::Fade(*bottomBattlefieldFader, 0.6f, 0.4))
                   .Insert(0.8, Tween::Fade(*bottomBattlefieldFader, 0, 0.4))
                   .CallAt(1.4, [this] { bottomBattlefieldFader->Owner().SetActive(false); });
}
