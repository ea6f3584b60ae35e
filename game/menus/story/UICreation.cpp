/*
 * Carries out the script's commands for the opening dream, with two questions in it that wait for
 * an answer. Perform maps the verb of a line to a method; Zoom walks through a table of stages,
 * and stage 4 opens the avatar window. CURRENT_MODE says which input Update may take, and
 * blockingEventProgress holds the script from the start of a question until its closing animation
 * or reply is done. A look goes into the save as soon as it is selected, a name once a usable one
 * is typed. Initialize has to run before stage 5, whose scale it sets.
 */
#include "game/menus/story/UICreation.h"

#include <optional>

#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseAvatars.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIConfirmationOverlayMobile.h"

namespace {

using Line = const VerbLine&;

struct Stage {
    Vec2 place;
    std::optional<float> scale;  // none: it stays as it is
    std::optional<float> degrees;
};
// The script counts stages from 1, so stage n is entry n - 1. Stage 2 gives a place alone and
// therefore keeps the scale of 2.5 and the tilt of -70.5 degrees that stage 1 left behind.
constexpr Stage Stages[] = {
    {{100, 0}, 2.5f, -70.5f}, {{100, -900}, {}, {}}, {{100, -1650}, 4, -71}, {{-300, -1650}, {}, {}}, {{0, 0}, {}, 0}};
// LastStage must equal the number of entries above, because Zoom reads the table for any stage up
// to it.
constexpr int32_t AvatarStage = 4, LastStage = 5;

constexpr int32_t Columns = 3;
constexpr Vec2 AboveLetters{0, 190};  // where phones show the sleeper while his name is typed

constexpr float WindowIn = 505, WindowOut = 2500;
constexpr float ButtonSeconds = 0.15f, PromptSeconds = 0.35f, PauseSeconds = 0.6f;
constexpr int DialogOrder = 100;
constexpr int32_t LongestName = 14;

// The values are line numbers in the string file "ui/creation" and have to follow it when its
// lines move.
enum TextLine {
    IsThisYou = 4,
    Yes = 5,
    No = 6,
    NameTitle = 9,
    NoName = 15,
    NoNameButton = 16,
    SuggestedName = 17,
    HasNoName = 18
};

std::string Words(TextLine line) {
    return GameStrings::Get("ui/creation", line);
}

// Gives the x at which the window comes to rest: the phone profile's own value, or 505 without a
// profile. In a profile -1 stands for "not set", so it can't serve as a real place.
float WindowPlace() {
    const auto* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr || profile->creationCharacterSelectionWindowXPosition == -1) return WindowIn;
    return static_cast<float>(profile->creationCharacterSelectionWindowXPosition);
}

// Moves a question to the window's side of the screen: the one whom it asks about stays in sight.
void StepAside(Object& box, Image& dimming) {
    constexpr float Right = 440, Scale = 0.86f, Strength = 0.25f, BeyondAnyScreen = 1000;
    box.Rect().SetX(Right);
    box.Rect().SetScale(Scale);
    dimming.Rect().SetSizeOffset({2 * BeyondAnyScreen, BeyondAnyScreen});
    dimming.Owner().GetOrAdd<Group>().SetAlpha(Strength);
}

}  // namespace

void UICreation::Declare(Fields<UICreation>& fields) {
    fields("airshipTranslation", &UICreation::airshipTranslation);
    fields("airshipShake", &UICreation::airshipShake);
    fields("background", &UICreation::background);
    fields("windowAvatars", &UICreation::windowAvatars);
    fields("defeatBody", &UICreation::defeatBody);
    fields("ui_osa_bodies", &UICreation::ui_osa_bodies);
}

void UICreation::Perform(const VerbLine& line) {
    // The number after a verb matches how many arguments its step reads, and arguments start at
    // word 2 of the line. A zoom without a readable stage becomes stage 0, which Zoom turns away.
    static constexpr Step<UICreation> Steps[] = {
        {"initialize", 0, [](UICreation& s, Line) { s.Initialize(); }},
        {"enter-airship", 0, [](UICreation& s, Line) { s.EnterAirship(); }},
        {"fade-in", 1, [](UICreation& s, Line l) { s.FadeIn(Number(l, 2)); }},
        {"fade-out", 1, [](UICreation& s, Line l) { s.FadeOut(Number(l, 2)); }},
        {"zoom", 2, [](UICreation& s, Line l) { s.Zoom(l.Int(2).value_or(0), Number(l, 3)); }},
        {"nickname", 0, [](UICreation& s, Line) { s.GetNickname(); }},
        {"kill", 0, [](UICreation& s, Line) { s.Kill(); }},
    };
    RunStep(*this, Steps, line);
}

void UICreation::Initialize() {
    dialogs_.sortingOrder = DialogOrder;
    dialogs_.stepAside = StepAside;
    defeatBody->Refresh();
    // Both tremble without an end of their own here, so they carry this object as id for Kill to
    // find them.
    Tremble(*airshipShake, 12, 15).SetId(*this);
    Tremble(*background, 5, 5).SetId(*this);
    desiredScaleForEverything_ = ScaleOnPhones(&ServiceMobile::ResolutionProfile::creationSceneScale);
}

// The ship flies out from 1.5 to 4.5 seconds, rests for 0.3, and from 4.8 to 7.3 comes back while
// it shrinks to 0.75.
void UICreation::EnterAirship() {
    Sequence(*this)
        .SetId(*this)
        .Insert(1.5, Tween::Move(*airshipTranslation, {3300, -1500}, 3))
        .Insert(4.8, Tween::Move(*airshipTranslation, {-160, 0}, 2.5))
        .Insert(4.8, Tween::Scale(*airshipTranslation, 0.75f, 2.5));
}

void UICreation::Zoom(int32_t stage, float duration) {
    // The last stage is brought to its end first. If it were cut off halfway, a stage without a
    // scale or tilt of its own would keep a value from somewhere in between. This happens even
    // when the new stage is out of range.
    Tween::Kill(*pictures, TweenEnd::Finish);
    if (stage < 1 || stage > LastStage) return;
    const Stage& to = Stages[stage - 1];
    Tween::Move(*pictures, to.place, duration);
    // Stage 5 has no scale in the table because it depends on the device: it takes the one that
    // Initialize worked out.
    if (to.scale || stage == LastStage)
        Tween::Scale(*pictures, to.scale.value_or(desiredScaleForEverything_), duration);
    // Stage 5 holds 0 degrees, which counts as a given value, so the pictures do turn upright
    // again.
    if (to.degrees) Tween::Rotate(*pictures, *to.degrees, duration);
    if (stage == AvatarStage) OpenAvatarWindow(duration);
}

void UICreation::Update() {
    // Dialogs come first, so that the press that answers a question doesn't also confirm or move
    // the choice behind it.
    if (dialogs_.UpdateControl()) return;
    if (CURRENT_MODE == Mode::CHOOSING_AVATAR) UpdateAvatarChoice();
}

void UICreation::Kill() {
    // Tweens go before the scene does, or a pending step of the avatar window could still run and
    // set the mode again.
    Tween::Kill(*this);
    CURRENT_MODE = Mode::NONE;
    Dissolve();
    StoryScene::Kill();
}

// The touch button belongs to nobody's scene, and would stay.
void UICreation::Destroyed() {
    // An active window is the sign that the button may be showing. CloseAvatarWindow hides the
    // button itself before the window becomes inactive.
    if (windowAvatars && windowAvatars->IsActive()) UIConfirmationOverlayMobile::Hide(0);
}

// --- His look

void UICreation::OpenAvatarWindow(float duration) {
    blockingEventProgress = true;
    CURRENT_MODE = Mode::TRANSITIONING;
    windowAvatars->SetActive(true);
    // It becomes visible near its place: as they pass, its rows of faces would flash.
    Group& window = windowAvatars->GetOrAdd<Group>();
    window.SetAlpha(0);
    // The faces are filled in before the slide, since SelectAvatar needs the list. InQuad keeps
    // the window faint for long: halfway through the time its alpha is 0.25. Input is accepted
    // last, when the window stands still.
    Sequence(*this)
        .SetId(*this)
        .Wait(0.1)
        .Call([this] { FillAvatars(); })
        .Append(Tween::MoveX(*windowAvatars, WindowPlace(), duration))
        .Join(Tween::Fade(window, 1, duration).SetEase(Ease::InQuad))
        .Call([this] {
            SelectAvatar(0);
            CURRENT_MODE = Mode::CHOOSING_AVATAR;
            UIConfirmationOverlayMobile::Show(UIConfirmationOverlayMobile::ButtonPlacement::BOTTOM_RIGHT,
                                              ButtonSeconds);
        });
}

// Rebuilds the list from the database. The order of this walk is what avatarIndex_ counts in.
void UICreation::FillAvatars() {
    ui_osa_bodies->Data.clear();
    for (const auto& [id, avatar] : DatabaseAvatars::data)
        ui_osa_bodies->Data.push_back({.bodyID = id, .isAvatar = true, .noEquip = true});
    ui_osa_bodies->NotifyChanged();
}

void UICreation::UpdateAvatarChoice() {
    // Confirming wins over moving in the same frame, so what gets confirmed is the avatar already
    // shown as selected.
    if (ManagerInput::ACTION_JUST_PRESSED() || UIConfirmationOverlayMobile::CheckForTrigger()) return ConfirmAvatar();
    std::optional<int32_t> wanted;
    // The sum may leave the list, and SelectAvatar brings it back: from index 1 a step of -3 gives
    // -2, which becomes 0. A tap found below replaces the step.
    if (const int step = ScreenInput::GridStep(Columns); step != 0) wanted = avatarIndex_ + step;
    for (int i = 0; i < ui_osa_bodies->VisibleCount(); ++i) {
        const auto* cell = ui_osa_bodies->VisibleViews(i);
        if (cell != nullptr && MobileButtonController::WasTapped(cell->buttonBase)) wanted = cell->ItemIndex;
    }
    if (!wanted) return;
    SFX::PlayGenericCursorMove();
    SelectAvatar(*wanted);
}

void UICreation::SelectAvatar(int32_t index) {
    auto& avatars = ui_osa_bodies->Data;
    // This must come before the clamp, whose upper bound would be -1 for an empty list and so lie
    // below its lower one.
    if (avatars.empty()) return;
    avatarIndex_ = std::clamp(index, 0, static_cast<int32_t>(avatars.size()) - 1);
    const auto& chosen = avatars[static_cast<size_t>(avatarIndex_)];
    // Comparing addresses marks exactly one entry and clears the mark of the previous one.
    for (auto& avatar : avatars) avatar.selected = &avatar == &chosen;
    // The body is written to the save before the gender and the figure are refreshed, so that
    // neither works with the previous choice.
    SaveData::current->playerBody = chosen.bodyID;
    SaveData::current->RefreshPlayerGender();
    if (Entity* hero = ManagerMap::instance ? ManagerMap::instance->player.Hero() : nullptr)
        hero->LoadBody("_avatars/" + chosen.bodyID);
    defeatBody->Refresh();
    ui_osa_bodies->NotifyChanged();
    ui_osa_bodies->ScrollTo(avatarIndex_);
}

void UICreation::ConfirmAvatar() {
    SFX::PlayGenericSelect();
    // Leaving CHOOSING_AVATAR keeps the grid still behind the question. "No" just restores the
    // mode, as window and selection have stayed; "Yes" has nothing to store, since SelectAvatar
    // already did.
    CURRENT_MODE = Mode::CONFIRMATION;
    dialogs_.Ask(Words(IsThisYou), {.text = Words(Yes), .then = [this] { CloseAvatarWindow(); }},
                 {.text = Words(No), .then = [this] { CURRENT_MODE = Mode::CHOOSING_AVATAR; }});
}

void UICreation::CloseAvatarWindow() {
    CURRENT_MODE = Mode::TRANSITIONING;
    UIConfirmationOverlayMobile::Hide(ButtonSeconds);
    // The script goes on only after the window has slid out and is inactive, not at the moment of
    // the answer.
    Tween::MoveX(*windowAvatars, WindowOut, 0.5).OnEnd([this] {
        windowAvatars->SetActive(false);
        blockingEventProgress = false;
    });
}

// --- His name

void UICreation::MakeRoomForLetters(bool isTyping) {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    // The target is counted from stage 4's place, not from where the pictures are now, so repeated
    // calls don't add up: y goes to -1650 + 190 = -1460 for typing and back to -1650.
    Tween::Move(*pictures, Stages[AvatarStage - 1].place + (isTyping ? AboveLetters : Vec2{}), PromptSeconds);
}

void UICreation::AskForName(const std::string& suggestion) {
    blockingEventProgress = true;
    CURRENT_MODE = Mode::NICKNAME;
    MakeRoomForLetters(true);
    const auto accept = [this] {
        CURRENT_MODE = Mode::NONE;
        blockingEventProgress = false;
    };
    const auto refuse = [this] { Tween::After(*this, PauseSeconds, [this] { InsistOnName(); }); };
    // Handles both outcomes of the text box. A cancelled or blank entry leaves the script blocked
    // and leads through InsistOnName to another question; a usable name is stored without the
    // spaces around it, and then the script is released.
    const auto answered = [this, accept, refuse](bool isGiven, const std::string& typed) -> ScreenDialogs::Reply {
        CURRENT_MODE = Mode::TRANSITIONING;
        MakeRoomForLetters(false);
        const std::string_view name = Text::Trim(typed);
        if (!isGiven || Text::IsBlank(name)) return {.then = refuse};
        SaveData::current->playerName = name;
        return {.then = accept};
    };
    dialogs_.AskText({.title = Words(NameTitle),
                      .defaultText = suggestion,
                      .maximumLength = LongestName,
                      .refusal = Words(HasNoName)},
                     answered, PromptSeconds, PromptSeconds);
}

// The second time there is a name to accept.
void UICreation::InsistOnName() {
    // One button leads back to AskForName, this time with the suggested name filled in. Whoever
    // clears it again comes back here, so the circle ends only with a name.
    CURRENT_MODE = Mode::CONFIRMATION;
    const auto askAgain = [this] {
        CURRENT_MODE = Mode::TRANSITIONING;
        Tween::After(*this, PauseSeconds, [this] { AskForName(Words(SuggestedName)); });
    };
    dialogs_.Tell(Words(NoName), {.text = Words(NoNameButton), .then = askAgain});
}
