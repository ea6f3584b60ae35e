/*
 * Moves the hand that holds a trap, throws the trap and, except on phones, runs a short game of
 * pressing buttons in order. Throw dresses the hand, draws the prompts and lets Listen start the
 * clock; Update then counts down and passes presses to Answer, until Finish sends the hand off and
 * calls back. The state ties this together: presses count only while Listening, and Animating
 * holds them off during movements. successPoints is both the score and the index of the next
 * prompt.
 */
#include "game/battle/results/UIHand.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/battle/results/ResultScreens.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ButtonSign.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/input/PlayerDevice.h"
#include "game/ui/parts/Panel.h"

namespace {

// One row serves the drawing, the test for a press and the picture, so the three cannot disagree
// about a button.
struct Option {
    std::string_view name;
    bool (*isPressed)();
    std::string_view button;
};
constexpr Option possibleSequenceOptions[] = {
    {"A", ManagerInput::RPAD_JUST_PRESSED_A, "RPAD-A"},
    {"B", ManagerInput::RPAD_JUST_PRESSED_B, "RPAD-B"},
    {"X", ManagerInput::RPAD_JUST_PRESSED_X, "RPAD-X"},
    {"Y", ManagerInput::RPAD_JUST_PRESSED_Y, "RPAD-Y"},
};

constexpr std::string_view tannedSkinAvatarBodies[] = {"female-0004", "female-0009", "female-0022", "female-0023",
                                                       "female-0024", "male-0004",   "male-0009",   "male-0021",
                                                       "male-0023",   "male-0024"};

constexpr const char* MovementId = "ui_hand_movement";
constexpr Vec2 OutOfSight{-1500, -1500};  // from its resting place
constexpr int Prompts = 8;
// 45 degrees, so that eight right answers make one full turn.
constexpr float DegreesAPrompt = 360.0f / Prompts;
// Phones have no prompts to answer, so their time is just a short wait before the hand leaves.
constexpr float GameSeconds = 6, PhoneSeconds = 0.5f;

void Spark(AnimatedImage& layer, float speed) {
    layer.Owner().SetActive(true);
    // Finish fades the energy layer to nothing, so its colour has to be made opaque again for the
    // next throw.
    layer.Owner().Get<Image>()->SetColor({1, 1, 1, 1});
    layer.Execute(Cache::GetGFXFrames("_capture_energy", "gfx/_capture_energy"), {.speed = speed,
                                                                                  .alwaysSetNativeSize = true,
                                                                                  .stopOnEnd = true,
                                                                                  .disableDisplayOnEnd = true,
                                                                                  .enableImageDisplay = true});
}

}  // namespace

void UIHand::Declare(Fields<UIHand>& fields) {
    fields("timerBox", &UIHand::timerBox);
    fields("handRT", &UIHand::handRT);
    fields("circle", &UIHand::circle);
    fields("handSkeleton", &UIHand::handSkeleton);
    // With fewer slots there would be fewer prompts, and the eight points that end the game early
    // could not be reached.
    fields("slots", &UIHand::slots).Count(Prompts, Prompts);
    fields("labelTimer", &UIHand::labelTimer);
    fields("camera", &UIHand::camera);
    fields("stage", &UIHand::stage);
    fields("renderDisplay", &UIHand::renderDisplay);
    fields("animation_energy", &UIHand::animation_energy);
    fields("animation_launch", &UIHand::animation_launch);
    fields("basePositionHand_x", &UIHand::basePositionHand_x);
    fields("basePositionHand_y", &UIHand::basePositionHand_y);
}

// --- Coming and going

void UIHand::Prefetch(ReadAhead& into) {
    into.FetchSkeleton("ui/hand-body");
    into.FetchInterface("hand-");
}

void UIHand::Show(Action arrived) {
    state = State::Animating;
    // Only a canvas that lies in no other can be drawn by a camera of its own.
    stage->Detach();
    renderDisplay->SetSprite(camera->Picture());
    renderDisplay->Owner().SetActive(true);
    handSkeleton->Play("idle", true);
    timerBox->SetActive(false);
    circle->Rect().SetScale(0);
    handRT->Rect().SetPosition(RestingPlace() + OutOfSight);
    // Show and Hide share this id, so a movement still under way ends here and two of them never
    // pull at the hand at once.
    Tween::Kill(MovementId);
    Tween::Move(*handRT, RestingPlace(), 0.7).SetSnapping().SetOwner(*this).SetId(MovementId).OnEnd([arrived] {
        if (arrived) arrived();
    });
}

void UIHand::Hide(float seconds, Action left) {
    state = State::Animating;
    circle->SetActive(false);
    Tween::Kill(MovementId);
    Tween::Move(*handRT, RestingPlace() + OutOfSight, seconds).SetOwner(*this).SetId(MovementId).OnEnd([this, left] {
        state = State::Idle;
        if (left) left();
    });
}

void UIHand::ClearHandSkeleton() {
    ResultScreens::ReleaseBody(*handSkeleton);
}

void UIHand::Destroyed() {
    // Show has detached the stage from its parent, so it has to be destroyed explicitly along with
    // this component.
    if (stage) stage->Destroy();
}

// --- What it wears

std::string UIHand::SkinOr(std::string wanted, std::string fallback) const {
    // The fallback is returned without a check, and also when the skeleton has no data yet.
    const auto& data = handSkeleton->GetData();
    return data != nullptr && data->HasSkin(wanted) ? wanted : fallback;
}

std::string UIHand::GetArmSkinForBody(std::string_view body) const {
    const bool isTanned = std::ranges::count(tannedSkinAvatarBodies, body) > 0;
    return SkinOr(isTanned ? "arm-tanned" : "arm-fair", "arm-fair");
}

std::string UIHand::GetSleeveSkinForBody(std::string_view body) const {
    return SkinOr("sleeves/" + std::string(body), "sleeves/male-default");
}

// No trap gives the empty skins, and a trap whose own skin is missing gives the regular ones. Each
// of the three parts falls back by itself, so a trap with a body but no bands keeps its body.
UIHand::LumotrapSkins UIHand::GetLumotrapSkinsForItem(const DatabaseItems::Entry* trap) const {
    const auto skin = [&](const std::string& kind) {
        return trap != nullptr ? SkinOr(kind + trap->id, kind + "lumotrap-regular") : kind + "lumotrap-empty";
    };
    return {skin("lumotraps/"), skin("bands_off/"), skin("bands_on/")};
}

void UIHand::RefreshHandSkins(const DatabaseItems::Entry* trap, std::string_view body, bool activated) {
    const LumotrapSkins skins = GetLumotrapSkinsForItem(trap);
    Wear({GetArmSkinForBody(body), GetSleeveSkinForBody(body), skins.body, activated ? skins.bandsOn : skins.bandsOff});
}

// Dresses the hand in only a fair arm and the trap's body, without sleeve or bands;
// RefreshHandSkins is the one that dresses it fully.
void UIHand::UpdateLumotrap(const DatabaseItems::Entry* trap) {
    Wear({"arm-fair", GetLumotrapSkinsForItem(trap).body});
}

void UIHand::Wear(const std::vector<std::string>& skins) {
    handSkeleton->SetSkins(skins);
    // The pose is reset after the skins have changed, so that the parts shown come from the new
    // ones.
    handSkeleton->SetToSetupPose();
}

// --- The throw

void UIHand::Throw(const DatabaseItems::Entry& trap, std::string_view body, Action thrown, Action finished) {
    RefreshHandSkins(&trap, body, true);
    successPoints = 0;
    // Kept in a member because Finish calls it, long after this method has returned.
    finishCallback = std::move(finished);
    DrawPrompts();
    circle->Rect().SetScale(0);
    circle->SetActive(false);
    const auto release = [this, thrown = std::move(thrown)] {
        handSkeleton->Play("capture", false);
        handSkeleton->Queue("capture_idle", true);
        Spark(*animation_launch, 0.035f);
        if (thrown) thrown();
    };
    const auto offerPrompts = [this] {
        handSkeleton->Play("capture_idle2", true);
        // Phones get the waiting pose but never the circle.
        if (Configuration::IsGameplayPlatformMobile()) return;
        circle->SetActive(true);
        Tween::Scale(*circle, 1, 0.3);
    };
    // The release comes at 0 s, the prompts at 1.8 s and the listening at 2.3 s. The circle needs
    // 0.3 s to grow, so it has its full size before a press counts.
    Sequence(*this).Call(release).Wait(1.8).Call(offerPrompts).Wait(0.5).Call([this] { Listen(); });
}

// Not from the rules' stream: the same seed has to give the same battle without a screen.
void UIHand::DrawPrompts() {
    sequence.clear();
    for (const Ref<Object>& slot : slots) {
        const Option& drawn =
            possibleSequenceOptions[Random::Presentation().Int(0, std::ssize(possibleSequenceOptions))];
        sequence.push_back(drawn.name);
        // Right answers shrink their slots to 0, so each draw has to bring them back.
        slot->Rect().SetScale(1);
        slot->Find("icon")->Get<ButtonSign>()->SetButton(drawn.button);
    }
    circle->Rect().SetRotation(0);
    KeepIconsUpright();
}

SpritePtr UIHand::IconSpriteForOption(std::string_view option) {
    const auto found = std::ranges::find(possibleSequenceOptions, option, &Option::name);
    return found == std::end(possibleSequenceOptions) ? nullptr : PlayerDevice::PictureOf(found->button);
}

// --- The game

void UIHand::Listen() {
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    timer = isPhone ? PhoneSeconds : GameSeconds;
    Panel::Show(*timerBox, !isPhone);
    state = State::Listening;
}

// Empty when there is nothing to press: on phones, outside Listening and after the last prompt. No
// button has an empty name, so Answer can compare without a further check.
std::string_view UIHand::GetWantedButton() const {
    const bool listens = state == State::Listening && !Configuration::IsGameplayPlatformMobile();
    return listens && successPoints < std::ssize(sequence) ? sequence[static_cast<size_t>(successPoints)] : "";
}

void UIHand::Update() {
    // The clock runs in every state, so the turn after a right answer costs time too; the end of
    // the game still waits until the state is Listening again.
    const bool hasTime = UpdateCountdown();
    if (state != State::Listening) return;
    if (!hasTime || successPoints >= Prompts) return Finish();
    if (Configuration::IsGameplayPlatformMobile()) return;
    // One press counts in a frame, the first in the table: A and B together answer as A.
    for (const Option& option : possibleSequenceOptions) {
        if (option.isPressed()) return Answer(option.name);
    }
}

// False when the time is up.
bool UIHand::UpdateCountdown() {
    timer = std::max(timer - Time::Delta(), 0.0f);
    const auto seconds = static_cast<int32_t>(timer);
    // 4.25 s shows as 4 and a small .25. Less than a hundredth, such as 0.004 s, gives 0 and 0 and
    // already counts as time up.
    const auto hundredths = static_cast<int32_t>((timer - static_cast<float>(seconds)) * 100);
    if (Panel::IsShown(*timerBox)) labelTimer->SetText(fmt::format("{}<size=60%>.{:02}</size>", seconds, hundredths));
    return seconds > 0 || hundredths > 0;
}

// A wrong button costs nothing but time.
void UIHand::Answer(std::string_view button) {
    handSkeleton->Play("contraction", false);
    handSkeleton->Queue("capture_idle2", true);
    if (button != GetWantedButton()) return SFX::Play("capture-minigame-fail");
    Spark(*animation_energy, 0.05f);
    SFX::Play("capture-minigame-success");
    // Holds further presses off until the circle has turned.
    state = State::Animating;
    // The slot is taken before the count goes up, and the turn uses the new count: the first right
    // answer shrinks slot 0 and turns the circle to 45 degrees.
    Tween::Scale(*slots[static_cast<size_t>(successPoints++)], 0, 0.2);
    Tween::RotateFully(*circle, static_cast<float>(successPoints) * DegreesAPrompt, 0.1)
        .OnStep([this] { KeepIconsUpright(); })
        .OnEnd([this] { state = State::Listening; });
}

void UIHand::KeepIconsUpright() {
    // The icons turn against the circle, 45 degrees by -45, and this runs at every step of the
    // turn so that they don't tilt on the way.
    for (const Ref<Object>& slot : slots) slot->Rect().SetRotation(-circle->Rect().Rotation());
}

void UIHand::Finish() {
    // Leaving Listening at once keeps Update from calling this again in the next frame.
    state = State::Animating;
    Panel::Show(*timerBox, false);
    // Circle and sparks are gone after 0.25 s, the hand leaves from 0.2 to 0.9 s, and the callback
    // follows at 1 s.
    Sequence(*this)
        .Insert(0, Tween::Scale(*circle, 0, 0.25))
        .Insert(0, Tween::Fade(*animation_energy->Owner().Get<Image>(), 0, 0.25))
        .Insert(0.2, Tween::Move(*handRT, RestingPlace() + OutOfSight, 0.7))
        .CallAt(1, [this] {
            state = State::Idle;
            // The member is emptied before the call, so the callback runs once and may itself
            // start another throw without losing the new one.
            if (const Action finished = std::exchange(finishCallback, nullptr)) finished();
        });
}
