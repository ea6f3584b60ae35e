/*
 * Writes corrections into the one View that Setup was given: colours, bloom and filter at once,
 * blur and aberration over time through tweens. What switches an effect on asks IsSetup, so it
 * needs both the view and the player's setting. What takes one away asks for the view alone, so an
 * effect can still end after the setting was switched off.
 */
#include "game/overworld/ManagerPostProcessing.h"

#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/data/DatabasePostprocessing.h"

namespace {

constexpr const char* BlurGroup = "postprocessing_blur";
constexpr const char* AberrationGroup = "postprocessing_aberration";
constexpr float SharpDistance = 3, MenuDistance = 0.5f;
constexpr Color RedSky{1, 0.4f, 0.4f, 1};

// 3 gives 0, 1.75 gives 0.5 and 0.5 gives 1. Nothing is clamped, so distances beyond 3 turn
// negative.
float StrengthAt(float distance) {
    return (SharpDistance - distance) / (SharpDistance - MenuDistance);
}

void Change(View& view, float View::*pass, const char* group, float to, float duration) {
    // Two tweens in one group would both write the same field, so the earlier one ends first.
    Tween::Kill(group);
    Tween::Value(
        view, [&view, pass] { return view.*pass; }, [&view, pass](float value) { view.*pass = value; }, to, duration)
        .SetId(group);
}

}  // namespace

void ManagerPostProcessing::Setup(View& view) {
    view_ = &view;
}

bool ManagerPostProcessing::IsSetup() {
    return view_ && Configuration::IsPostProcessingEnabled();
}

void ManagerPostProcessing::ApplyMapPostProcessing(int32_t mapID) {
    if (!view_) return;
    // Comes before every return, so that the last map's colours and a red sky don't stay on a map
    // without a profile.
    view_->grading = {};
    if (!IsSetup()) return;
    const auto* profile = DatabasePostprocessing::GetProfile(mapID);
    if (profile == nullptr) return Log::Info("[ManagerPostProcessing] No profile retrieved for map ID {}", mapID);
    view_->grading = {profile->saturation, profile->contrast, profile->brightness, profile->temperature, profile->tint};
}

// --- Behind menus

void ManagerPostProcessing::Blur(float duration, float target) {
    if (!IsSetup()) return;
    view_->blur = 0;
    Change(*view_, &View::blur, BlurGroup, StrengthAt(target), duration);
}

void ManagerPostProcessing::Unblur(float duration) {
    if (view_) Change(*view_, &View::blur, BlurGroup, 0, duration);
}

void ManagerPostProcessing::DisableBlur() {
    // A tween still running would overwrite the zero.
    Tween::Kill(BlurGroup);
    if (view_) view_->blur = 0;
}

// --- In scenes of the story

void ManagerPostProcessing::Aberration(float duration, float target) {
    if (!IsSetup()) return;
    view_->aberration = 0;
    Change(*view_, &View::aberration, AberrationGroup, target, duration);
}

void ManagerPostProcessing::Unaberration(float duration) {
    if (view_) Change(*view_, &View::aberration, AberrationGroup, 0, duration);
}

void ManagerPostProcessing::DisableAberration() {
    Tween::Kill(AberrationGroup);
    if (view_) view_->aberration = 0;
}

void ManagerPostProcessing::Bloom(const ::Bloom& bloom) {
    if (IsSetup()) view_->bloom = bloom;
}

void ManagerPostProcessing::Unbloom() {
    if (view_) view_->bloom = {};
}

void ManagerPostProcessing::ShowRedSky() {
    // Lasts until ApplyMapPostProcessing resets the whole grading.
    if (IsSetup()) view_->grading.filter = RedSky;
}
