/*
 * Shows a separately built layout through a view and lets buttons switch effects on that view.
 * Created builds the place, ties its canvas to the view and puts the view's picture on the screen
 * image. A press leads to Turn, which finds the effect by the button's name and tweens its amount
 * between 0 and 1.
 */
#include "engine/gallery/GalleryViews.h"

#include <algorithm>

#include "engine/gallery/GalleryArt.h"
#include "engine/interface/LayoutFile.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"

namespace {

constexpr float TurnSeconds = 0.4f;

struct Pass {
    std::string_view name;
    void (*set)(View& view, float amount);
};

// Each setter turns an amount from 0 to 1 into the view's own units: Zoom takes the half height
// from 270 at 0 to 120 at 1.
constexpr Pass Passes[] = {
    {"Blur", [](View& view, float amount) { view.blur = amount; }},
    {"Faded",
     [](View& view, float amount) {
         view.grading.saturation = -80 * amount;
         view.grading.temperature = 60 * amount;
     }},
    {"Bloom", [](View& view, float amount) { view.bloom.intensity = amount; }},
    {"Aberration", [](View& view, float amount) { view.aberration = amount; }},
    {"Painted", [](View& view, float amount) { view.fullScreenLook = amount; }},
    {"Zoom", [](View& view, float amount) { view.halfHeight = 270 - 150 * amount; }},
};

}  // namespace

void GalleryViews::Declare(Fields<GalleryViews>& fields) {
    fields("view", &GalleryViews::view_);
    fields("screen", &GalleryViews::screen_);
    fields("passes", &GalleryViews::passes_);
}

void GalleryViews::Created() {
    place_ = LayoutFile::Build(LayoutFile::Assets().layout("gallery/meadow"), "gallery/meadow", nullptr);
    if (place_) place_->Get<Canvas>()->SetView(view_);
    screen_->SetSprite(view_->Picture());
    const Vec2 size = screen_->GetSprite()->Size(), room = screen_->Rect().Size();
    // The smaller ratio keeps the proportions and fits both sides: 960 x 540 in a room of 480 x
    // 480 becomes 480 x 270.
    screen_->Rect().SetSize(size * std::min(room.x / size.x, room.y / size.y));

    // One amount for each button, under the same index; Turn relies on both lists being equally
    // long.
    amounts_.resize(passes_.size());
    for (size_t i = 0; i < passes_.size(); ++i) passes_[i]->OnClick([this, i] { Turn(i); });
}

void GalleryViews::Destroyed() {
    if (place_) place_->Destroy();
}

void GalleryViews::Turn(size_t pass) {
    for (const Pass& known : Passes) {
        if (passes_[pass]->Owner().Name() != known.name) continue;
        // The tween calls this after Turn has returned. Holding `known` by reference works because
        // the table is static.
        const auto set = [this, pass, &known](float amount) {
            amounts_[pass] = amount;
            known.set(*view_, amount);
        };
        // The present amount decides, even in the middle of a change: 0.6 goes to 0, and 0.3 goes
        // to 1.
        const float wanted = amounts_[pass] > 0.5f ? 0.0f : 1.0f;
        const char* box = wanted > 0 ? "gallery/button-chosen" : "gallery/button";
        passes_[pass]->Owner().Get<Image>()->SetSprite(GalleryArt::Find(box));
        Tween::Value(
            *view_, [this, pass] { return amounts_[pass]; }, set, wanted, TurnSeconds);
    }
}
