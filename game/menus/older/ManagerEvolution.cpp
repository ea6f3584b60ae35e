/*
 * Plays an evolution as one tween sequence. Initialize loads the bodies of both species onto the
 * platform, shows the earlier one, swaps them halfway and then brings in a window with the text
 * and a close button. The unit is read for its names and not changed. CloseButtonPressed hides the
 * window and fades the scene out.
 */
#include "game/menus/older/ManagerEvolution.h"

#include "engine/text/Label.h"
#include "game/battle/results/ResultScreens.h"
#include "game/core/GameStrings.h"
#include "game/ui/parts/PoseChange.h"

namespace {

constexpr float ChangingBodyScale = 30;

// Moves it away at once; the tween brings it back.
Tween ComeFrom(Object& object, Vec2 offset, double seconds) {
    const Vec2 place = object.Rect().Position();
    object.Rect().SetPosition(place + offset);
    return Tween::Move(object, place, seconds);
}

Ref<Object> LoadBody(const Object& platform, std::string_view child, std::string_view species) {
    // The platform must have a child of this name with a SkeletonGraphic on it, as both are used
    // without a test.
    Object* body = platform.Find(child);
    ResultScreens::LoadBody(*body->Get<SkeletonGraphic>(), DatabaseMonsters::GetEntry(species), false,
                            ChangingBodyScale);
    return body;
}

}  // namespace

void ManagerEvolution::Declare(Fields<ManagerEvolution>& fields) {
    fields("fader", &ManagerEvolution::fader);
    fields("platform", &ManagerEvolution::platform);
    fields("window", &ManagerEvolution::window);
    fields("closeButton", &ManagerEvolution::closeButton);
    fields.Action("CloseButtonPressed", &ManagerEvolution::CloseButtonPressed);
    // These are looked up by path in Initialize instead of being bound to members, so they are
    // declared by name.
    for (const char* child : {"platform/pre-body", "platform/post-body", "window/label"}) fields.Child(child);
}

void ManagerEvolution::Initialize(const UnitPtr& unit, std::string_view preEvolutionID,
                                  std::string_view postEvolutionID) {
    const Ref<Object> before = LoadBody(*platform, "pre-body", preEvolutionID);
    const Ref<Object> after = LoadBody(*platform, "post-body", postEvolutionID);
    PoseChange::Activate({platform, before});
    window->Find("label")->Get<Label>()->SetText(
        GameStrings::Get("ui-patch-4/older", 13, unit->GetNickname(), unit->GetSystemName()));
    // Captured by value, because the swap runs about 4.4 seconds later (1 + 1.4 + 2), long after
    // Initialize has returned.
    const auto change = [before, after] {
        before->SetActive(false);
        after->SetActive(true);
    };
    // The ComeFrom calls run while the sequence is being built, so platform, window and close
    // button are already displaced when the fade begins.
    Sequence(*this)
        .Append(fader->FadeIn(1))
        .Append(ComeFrom(*platform, {0, -1000}, 1.4))
        .Wait(2)
        .Call(change)
        .Append(Tween::JumpBy(*after, {}, 170, 2, 1.2))
        .Wait(1)
        .Call([this] {
            // Window and button are activated only now, while still displaced, and then slide in
            // together.
            PoseChange::Activate({window, closeButton});
        })
        .Append(ComeFrom(*window, {0, 1000}, 1))
        .Join(ComeFrom(*closeButton, {600, -600}, 1));
}

void ManagerEvolution::CloseButtonPressed() {
    PoseChange::Deactivate({closeButton, window});
    fader->FadeOut(1);
}
