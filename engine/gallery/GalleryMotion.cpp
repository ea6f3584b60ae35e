/*
 * Runs two sets of tweens at once: runners cross the page together, each with its own easing,
 * while every actor performs the act in the table that bears its name. Created plays it all and
 * binds the button to the same Go, so a press starts it over.
 */
#include "engine/gallery/GalleryMotion.h"

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"

namespace {

constexpr float RunsFrom = -150;
constexpr float RunsTo = 290;
constexpr float Duration = 1.2f;

struct Act {
    std::string_view name;
    void (*begin)(Object& actor);
};

constexpr Act Acts[] = {
    {"jumps",
     [](Object& actor) {
         // The offset is zero, so the actor lands where it took off.
         Tween::JumpBy(actor, {0, 0}, 90, 2, Duration);
     }},
    {"shakes", [](Object& actor) { Tween::Shake(actor, Duration, {.strength = 24}); }},
    {"punched",
     [](Object& actor) {
         Tween::Punch(actor, {50, 0}, Duration);
     }},
    {"turns", [](Object& actor) { Tween::RotateBy(actor, 720, Duration); }},
    {"grows",
     [](Object& actor) {
         Sequence(actor).Append(Tween::Scale(actor, 1.5f, Duration / 2)).Append(Tween::Scale(actor, 1, Duration / 2));
     }},
    {"fades",
     [](Object& actor) {
         Image& image = *actor.Get<Image>();
         Sequence(actor).Append(Tween::Fade(image, 0, Duration / 2)).Append(Tween::Fade(image, 1, Duration / 2));
     }},
};

}  // namespace

void GalleryMotion::Declare(Fields<GalleryMotion>& fields) {
    fields("runners", &GalleryMotion::runners_);
    fields("actors", &GalleryMotion::actors_);
    fields("go", &GalleryMotion::go_);
}

void GalleryMotion::Created() {
    go_->OnClick([this] { Go(); });
    Go();
}

void GalleryMotion::Go() {
    Tween::Kill(TweenId(*this), TweenEnd::Finish);
    for (size_t i = 0; i < runners_.size(); ++i) {
        // Killing with Finish leaves earlier runs at their end, so the runner has to be put back
        // before it moves again.
        runners_[i]->Rect().SetX(RunsFrom);
        // The index itself becomes the easing, so the list has to keep the order of Ease and can't
        // be longer than it.
        Tween::MoveX(*runners_[i], RunsTo, Duration).SetEase(static_cast<Ease>(i)).SetId(*this);
    }
    for (const Ref<Object>& actor : actors_)
        for (const Act& act : Acts)
            if (actor->Name() == act.name) act.begin(*actor);
}
