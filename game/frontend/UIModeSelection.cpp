/*
 * Offers a new game either as the plain story or with rules of one's own, and keeps track of the
 * choice in currentState. Show resets the parts and starts Open, which ends in Story; before that,
 * UpdateControl ignores the player. UpdateControl then moves between the two buttons, or passes
 * control on to the rules menu while that is open. Both choices write into SaveData::current,
 * which must therefore be the new game by then. The story loads the map, while the rules menu can
 * still lead back through the callback given to Show.
 */
#include "game/frontend/UIModeSelection.h"

#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr Color Chosen{1, 1, 1, 1};
constexpr Color NotChosen{0.5f, 0.5f, 0.5f, 0.5f};
constexpr Vec2 CursorPlace{-605, 0};  // beside the chosen button
constexpr double Quick = 0.2;

// Assigning a fresh Custom first drops rules left from an earlier visit to the rules menu that was
// cancelled. SaveData::current is used without a test, so it must be set before a choice is made.
void BeginGame(bool withRules) {
    SaveData::current->custom = Custom();
    SaveData::current->custom.SetActive(withRules);
    SFX::PlayGenericMenuOpen();
}

}  // namespace

void UIModeSelection::Declare(Fields<UIModeSelection>& fields) {
    fields("background", &UIModeSelection::background);
    fields("decorsTop", &UIModeSelection::decorsTop);
    fields("decorsBottom", &UIModeSelection::decorsBottom);
    fields("buttonStory", &UIModeSelection::buttonStory);
    fields("buttonCustom", &UIModeSelection::buttonCustom);
    fields("labelTitle", &UIModeSelection::labelTitle);
    fields("cursor", &UIModeSelection::cursor);
    fields("containerGroup", &UIModeSelection::containerGroup);
}

void UIModeSelection::Show(std::function<void()> shown, std::function<void()> cancelled) {
    currentState = Transitioning;
    onCancelCallback_ = std::move(cancelled);
    cursor->SetActive(false);
    // Just the height is folded; the width stays at 1, so the panel opens vertically.
    background->Rect().SetScale({1, 0});
    labelTitle->Rect().SetScale(0);
    buttonStory->Rect().SetScale(0);
    buttonCustom->Rect().SetScale(0);
    buttonStory->SetColor(Chosen);
    buttonCustom->SetColor(NotChosen);
    decorsTop->SetAlpha(0);
    decorsBottom->SetAlpha(0);
    Start(Open(std::move(shown)), "opening");
}

// The panel unfolds, then what is on it appears piece by piece.
Routine UIModeSelection::Open(std::function<void()> shown) {
    // The condition refers to a local of this coroutine, which stays alive in the coroutine's
    // frame while it waits.
    const Tween unfolding = Tween::Scale(*background, 1, Quick);
    co_await Until([&unfolding] { return !unfolding.IsRunning(); });
    Sequence pieces(*this);
    // The pieces overlap. The decorations fade from 0 to 0.4 seconds, the title grows from 0.1 to
    // 0.3, the story button from 0.25 to 0.45 and the other from 0.5 to 0.7, when the sequence
    // ends.
    pieces.Insert(0, Tween::Fade(*decorsTop, 1, 0.4)).Insert(0, Tween::Fade(*decorsBottom, 1, 0.4));
    pieces.Insert(0.1, Tween::Scale(labelTitle->Owner(), 1, Quick));
    pieces.Insert(0.25, Tween::Scale(buttonStory->Owner(), 1, Quick));
    pieces.Insert(0.5, Tween::Scale(buttonCustom->Owner(), 1, Quick));
    co_await Until([&pieces] { return !pieces.IsRunning(); });
    // The state has to change before RefreshCursor, which does nothing outside Story and
    // CustomMode.
    currentState = Story;
    RefreshCursor();
    if (shown) shown();
}

void UIModeSelection::RefreshCursor() {
    if (currentState != Story && currentState != CustomMode) return;
    const bool isStory = currentState == Story;
    buttonStory->SetColor(isStory ? Chosen : NotChosen);
    buttonCustom->SetColor(isStory ? NotChosen : Chosen);
    cursor->Rect().SetPosition((isStory ? buttonStory : buttonCustom)->Rect().Position() + CursorPlace);
    cursor->SetActive(true);
}

void UIModeSelection::UpdateControl() {
    if (currentState == ChoosingRules) {
        if (customConfigurationMenu_) customConfigurationMenu_->UpdateControl();
        return;
    }
    if (currentState != Story && currentState != CustomMode) return;
    const bool isStory = currentState == Story;
    // Just the direction towards the other button counts, Down from the story and Up from the
    // rules, so the choice doesn't wrap around.
    if (ManagerInput::DPAD_JUST_PRESSED(isStory ? Direction::Down : Direction::Up)) {
        currentState = isStory ? CustomMode : Story;
        SFX::PlayGenericCursorMove();
        RefreshCursor();
    } else if (ManagerInput::ACTION_JUST_PRESSED()) {
        SFX::Play("p1-ui-shop-open");
        Choose(static_cast<State>(currentState));
    }
}

void UIModeSelection::Choose(State choice) {
    // Keeps a second press during the fade from choosing again. The choice travels as a parameter
    // because currentState no longer holds it.
    currentState = Transitioning;
    Tween::Fade(*containerGroup, 0, Quick).SetOwner(*this).OnEnd([this, choice] {
        choice == Story ? BeginStory() : OpenRules();
    });
}

void UIModeSelection::BeginStory() {
    BeginGame(false);
    World::Load("SceneMap");
}

void UIModeSelection::OpenRules() {
    BeginGame(true);
    const auto cancel = [this] {
        currentState = Transitioning;
        if (customConfigurationMenu_) customConfigurationMenu_->Owner().Destroy();
        // Runs a copy, so the function being called stays alive even if the member is replaced or
        // destroyed meanwhile.
        if (const auto cancelled = onCancelCallback_) cancelled();
    };
    customConfigurationMenu_ = UIPrefabLoader::Spawn<CustomRulesScreen>("ui-custom-configuration", &Owner());
    // Without the menu the choice counts as cancelled at once; the test inside cancel then skips
    // the destruction.
    if (!customConfigurationMenu_) return cancel();
    // The state stays Transitioning until the menu runs the second callback; from then on
    // UpdateControl passes control to it.
    customConfigurationMenu_->Show(
        nullptr, [this] { currentState = ChoosingRules; }, true, cancel);
}
