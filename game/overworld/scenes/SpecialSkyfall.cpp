/*
 * Runs a fall in which the people stand still and shake while banks and clouds scroll past them.
 * Started places the picture and starts the shaking, and Update scrolls the layers and keeps the
 * shields on their people. ActivateWinds then opens the shields one by one and lowers the pace
 * that all layers share. The tweens carry one id, by which Kill ends them together.
 */
#include "game/overworld/scenes/SpecialSkyfall.h"

#include "engine/core/Time.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr const char* SkyfallId = "skyfall";
constexpr float BankEnd = 750, CloudEnd = 1350, CloudStart = -1200;
constexpr float WindScale = 1.2f;
constexpr double WindSeconds = 0.7;
constexpr float PaceInTheWind = 0.22f;
constexpr double BrakingSeconds = 6;
constexpr float LakeScale = 0.5f;
constexpr double LakeSeenAt = 4.5, LakeSeconds = 6;

// A layer that passes its end starts again at x 0, and what it overshot is dropped. Clouds that
// start at -1200 and move 80 a tick stand at 1280 after 31 ticks; the next would bring them to
// 1360, past 1350, so they return to -1200.
void Scroll(Object& layer, Vec2 step, float end, float start) {
    const Vec2 place = layer.Rect().Position() + step;
    layer.Rect().SetPosition(place.y > end ? Vec2{0, start} : place);
}

}  // namespace

void SpecialSkyfall::Declare(Fields<SpecialSkyfall>& fields) {
    fields("container", &SpecialSkyfall::container);
    fields("nora", &SpecialSkyfall::nora);
    fields("ross", &SpecialSkyfall::ross);
    fields("vovi", &SpecialSkyfall::vovi);
    fields("lydia", &SpecialSkyfall::lydia);
    fields("leo", &SpecialSkyfall::leo);
    fields("player", &SpecialSkyfall::player);
    fields("windSprite", &SpecialSkyfall::windSprite);
    fields("rightFast", &SpecialSkyfall::rightFast);
    fields("clouds", &SpecialSkyfall::clouds);
    fields("clouds2", &SpecialSkyfall::clouds2);
    fields("leftSide", &SpecialSkyfall::leftSide);
    fields("lake", &SpecialSkyfall::lake);
    fields("rightFastMove", &SpecialSkyfall::rightFastMove);
    fields("cloudsMove", &SpecialSkyfall::cloudsMove);
    fields("clouds2Move", &SpecialSkyfall::clouds2Move);
    fields("leftMove", &SpecialSkyfall::leftMove);
}

// Made afresh for each call, so shields that the map sets later are found too. The last number is
// the second, counted from ActivateWinds, at which the person is caught.
std::array<SpecialSkyfall::Faller, 6> SpecialSkyfall::Fallers() const {
    return {{{player, playerWind, 0},
             {nora, noraWind, 1.5},
             {vovi, voviWind, 2.5},
             {ross, rossWind, 3.5},
             {leo, leoWind, 4.5},
             {lydia, lydiaWind, 5.5}}};
}

void SpecialSkyfall::Started() {
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile != nullptr) {
        container->Rect().SetPosition(profile->skyfallPosition);
        // A scale of 0 or less in the profile leaves the one from the layout.
        if (profile->skyfallScale > 0) container->Rect().SetScale(profile->skyfallScale);
    }
    for (const Faller& faller : Fallers())
        Tween::Shake(*faller.body, 1, {.strength = 3, .fadesOut = false}).SetSnapping().SetLoops(-1).SetId(SkyfallId);
}

void SpecialSkyfall::Update() {
    // Steps tick by tick rather than in one leap, so that the end of a layer is checked after
    // every step.
    for (int tick = 0; tick < Time::TargetTicks(); ++tick) {
        Scroll(*rightFast, rightFastMove * pace, BankEnd, -BankEnd);
        Scroll(*leftSide, leftMove * 2 * pace, BankEnd, -BankEnd);
        Scroll(*clouds, cloudsMove * pace, CloudEnd, CloudStart);
        Scroll(*clouds2, clouds2Move * pace, CloudEnd, CloudStart);
    }
    for (const Faller& faller : Fallers()) {
        // The shields belong to events of the map and not to this picture, so the two meet in
        // world coordinates.
        if (faller.wind) faller.wind->Rect().SetWorldPosition(faller.body->Rect().WorldPosition());
    }
}

void SpecialSkyfall::ActivateWinds() {
    Sequence sequence(*this);
    sequence.SetId(SkyfallId);
    for (const Faller& faller : Fallers()) {
        // The reference is copied and tested when the moment comes, so a missing shield is passed
        // over and the others keep their times.
        sequence.CallAt(faller.caughtAt, [this, wind = faller.wind] {
            if (wind) FireWind(*wind);
        });
    }
    // Runs beside the sequence and starts at once. As the pace sinks from 1 to 0.22, clouds that
    // moved 80 a tick slow down to 17.6.
    Tween::Value(
        *this, [this] { return pace; }, [this](float now) { pace = now; }, PaceInTheWind, BrakingSeconds)
        .SetId(SkyfallId);
    Tween::Scale(*lake, LakeScale, LakeSeconds).SetDelay(LakeSeenAt).SetEase(Ease::OutQuad).SetId(SkyfallId);
}

void SpecialSkyfall::FireWind(Image& wind) const {
    // Only an event without a picture gets the common one, and its size with it. Its own picture
    // stays as it is.
    if (!wind.GetSprite()) {
        wind.SetSprite(windSprite);
        wind.UseNativeSize();
    }
    wind.Rect().SetScale(0.0f);
    wind.Rect().SetPivot({0.5f, 0.5f});
    wind.SetEnabled(true);
    Tween::Scale(wind.Owner(), WindScale, WindSeconds).SetId(SkyfallId);
}

// Update goes on scrolling afterwards, at the pace that was reached by then.
void SpecialSkyfall::Kill() {
    Tween::Kill(SkyfallId);
}
