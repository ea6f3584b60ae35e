/*
 * Presents a captured creature and lets the player name it and place it in the party or in
 * storage, with CURRENT_MODE deciding which input Update reads. Show wraps the unit in
 * capturedUnit and SlideIn brings the panels; a press then leads through OfferOptions to the
 * choice. Naming returns to that choice, and a party that refuses the creature opens the team
 * window to pick who makes room. Once capturedUnit reports success, TellAndClose shows the message
 * and Close fades out and runs the completion.
 */
#include "game/battle/results/UIPostBattleCapture.h"

#include "engine/core/Text.h"
#include "game/battle/results/ResultScreens.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/ManagerAchievements.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr const char* CaptureTexts = "ui/post-capture";
// Places of the texts within CaptureTexts. They must follow the text table when it changes.
constexpr int CapturedLine = 1, JoinsLine = 14, StoredLine = 18, NicknameQuestion = 22, FullTeamQuestion = 26;

constexpr float CapturedBodyScale = 30 * 1.15f;
constexpr Vec2 ButtonCursorPlace{-210, 0};  // from the middle of a button
constexpr float BackdropAlpha = 0.87f;

}  // namespace

void UIPostBattleCapture::Declare(Fields<UIPostBattleCapture>& fields) {
    fields("headerMain", &UIPostBattleCapture::headerMain);
    fields("headerInfo", &UIPostBattleCapture::headerInfo);
    fields("panelA", &UIPostBattleCapture::panelA);
    fields("panelB", &UIPostBattleCapture::panelB);
    fields("panelC", &UIPostBattleCapture::panelC);
    fields("panelD", &UIPostBattleCapture::panelD);
    fields("descriptionBoxes", &UIPostBattleCapture::descriptionBoxes);
    fields("platform", &UIPostBattleCapture::platform);
    fields("continueHint", &UIPostBattleCapture::continueHint);
    fields("promptBox", &UIPostBattleCapture::promptBox);
    fields("statsBox", &UIPostBattleCapture::statsBox);
    fields("labelHeader", &UIPostBattleCapture::labelHeader);
    fields("labelDescription", &UIPostBattleCapture::labelDescription);
    fields("skeleton", &UIPostBattleCapture::skeleton);
    fields("buttonParty", &UIPostBattleCapture::buttonParty);
    fields("buttonStorage", &UIPostBattleCapture::buttonStorage);
    fields("buttonNickname", &UIPostBattleCapture::buttonNickname);
    fields("cursorRT", &UIPostBattleCapture::cursorRT);
    fields("state_showing", &UIPostBattleCapture::state_showing);
    fields("state_hidden", &UIPostBattleCapture::state_hidden);
    // The sprites are picked by a bool in RefreshOptionsCursor: 0 is the plain button, 1 the
    // chosen one.
    fields("spritesButtonHighlights", &UIPostBattleCapture::spritesButtonHighlights).Count(2, 2);
    fields("replaceScreenBG", &UIPostBattleCapture::replaceScreenBG);
    fields("fader", &UIPostBattleCapture::fader);
    fields("replacePrompt", &UIPostBattleCapture::replacePrompt);
    fields("replaceTeamWindow", &UIPostBattleCapture::replaceTeamWindow);
    // FitPhone looks this child up by its path and uses it directly, so it has to exist.
    fields.Child("Canvas/bg");
}

// --- Coming and going

void UIPostBattleCapture::Show(const Unit& unit, Action completion) {
    CURRENT_MODE = Animating;
    completionCallback = std::move(completion);
    dialogs_.prefab = ResultScreens::DialogPrefab;
    dialogs_.sortingOrder = ResultScreens::DialogOrder;
    AudioManager::StartVictoryFanfare();
    FitPhone();
    // This has to come before the texts and the stats, which read the creature through
    // capturedUnit.
    capturedUnit.emplace(unit, SaveData::current);
    // The parts for a full party stay out of the way until OpenReplacement brings them.
    PoseChange::Deactivate({replaceScreenBG, replaceTeamWindow, replacePrompt});

    const DatabaseMonsters::Entry* species = unit.GetData();
    ResultScreens::LoadBody(*skeleton, species, unit.IsCosmic(), CapturedBodyScale);
    labelHeader->SetText(About(CapturedLine));
    // An unknown species gets an empty description instead of a lookup through null.
    labelDescription->SetText(species ? species->GetLocalizedDescription() : "");
    statsBox->Populate(*capturedUnit->Get(), StatLabels::Stats::Raw);
    SlideIn();
}

// On mobile the background is doubled in any case. The right-hand panels change only if the
// profile gives a scale above zero; zero or less leaves them alone.
void UIPostBattleCapture::FitPhone() {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    Owner().Find("Canvas/bg")->Rect().SetScale(2);
    const auto* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    Object* right = Owner().Find("Canvas/container-safe-area/right");
    if (profile == nullptr || profile->postCaptureRightPanelsScaleOverride <= 0 || right == nullptr) return;
    right->MoveFirst();
    right->Rect().SetScale(profile->postCaptureRightPanelsScaleOverride);
}

// Out of the white in which the battle has ended.
void UIPostBattleCapture::SlideIn() {
    // Everything starts from the hidden pose, and the prompt and the buttons, which are not named
    // below, stay there until OfferOptions. The last arrival starts at 0.6 and takes 0.6 seconds,
    // so at 1.35 the screen is at rest and may take a press.
    state_hidden->RestoreAllTargets();
    continueHint->SetActive(true);
    PoseChange(*this)
        .StateMove(*state_showing, {platform, headerMain}, 1.2)
        .Arrive(*state_showing, {panelA}, 0.6)
        .Arrive(*state_showing, {panelB}, 0.6, 0.15)
        .Arrive(*state_showing, {panelC}, 0.6, 0.3)
        .Arrive(*state_showing, {panelD}, 0.6, 0.45)
        .Arrive(*state_showing, {headerInfo}, 0.6, 0.4)
        .Arrive(*state_showing, {statsBox}, 0.6, 0.5)
        .Arrive(*state_showing, {descriptionBoxes}, 0.6, 0.6)
        .Insert(0, fader->FadeIn(0.5, FaderLayer::White))
        .CallAt(1.35, [this] {
            CURRENT_MODE = Presented;
            ManagerAchievements::WantToCheckMonsters();
        });
}

void UIPostBattleCapture::Close() {
    CURRENT_MODE = Animating;
    // The body is released behind the finished fade; done earlier, it would vanish in plain sight.
    // The completion is moved to a local first, so it runs once and survives if its owner destroys
    // this screen.
    fader->FadeOut(2, FaderLayer::Black, [this] {
        CURRENT_MODE = Finished;
        ResultScreens::ReleaseBody(*skeleton);
        if (const Action completion = std::exchange(completionCallback, nullptr)) completion();
    });
}

// An open dialog takes the whole frame. Animating, Naming, Dialog and Finished match none of the
// tests below, so nothing happens in them.
void UIPostBattleCapture::Update() {
    if (dialogs_.UpdateControl()) return;
    if (CURRENT_MODE == Choosing) return UpdateOptions();
    if (CURRENT_MODE == Replacing) return UpdateReplacement();
    if (CURRENT_MODE == Presented && ScreenInput::GoesOn(ScreenInput::Finger::Up)) OfferOptions();
}

// The name is read anew on each call, so texts made after a renaming carry the new one.
std::string UIPostBattleCapture::About(int line) const {
    return Text::Replace(GameStrings::Get(CaptureTexts, line), "[LUMORAN_NAME]",
                         ResultScreens::NameOf(*capturedUnit->Get()));
}

// --- The three options

void UIPostBattleCapture::OfferOptions() {
    CURRENT_MODE = Animating;
    Panel::Show(*continueHint, false);
    SFX::PlayGenericSelect();
    // SlideBy is relative, so a second run would push the platform and the header up twice. Only
    // Presented leads here, and SlideIn alone sets that mode. The last button arrives at 0.65 +
    // 0.5 = 1.15, just before the choice opens at 1.25.
    PoseChange(*this)
        .SlideBy({0, 160}, {platform}, 0.5)
        .SlideBy({0, 125}, {headerMain}, 0.5, 0.25)
        .StateMove(*state_showing, {promptBox}, 0.5, 0.35)
        .StateMove(*state_showing, {buttonParty}, 0.5, 0.45)
        .StateMove(*state_showing, {buttonNickname}, 0.5, 0.55)
        .StateMove(*state_showing, {buttonStorage}, 0.5, 0.65)
        .CallAt(1.25, [this] {
            optionsCursorIndex = ToParty;
            RefreshOptionsCursor();
            CURRENT_MODE = Choosing;
        });
}

// A tap moves the cursor to a button, and chooses the one that has it already.
void UIPostBattleCapture::UpdateOptions() {
    // The place in this list is used as the option itself, so the order must match the values of
    // ToParty, ToStorage and Nickname, as it must in RefreshOptionsCursor.
    const int tapped = ScreenInput::TappedOf(std::vector{buttonParty, buttonStorage, buttonNickname});
    const int32_t moved = tapped >= 0 ? tapped : ReadOptionsCursor();
    if (moved != optionsCursorIndex) {
        optionsCursorIndex = moved;
        SFX::PlayGenericCursorMove();
        return RefreshOptionsCursor();
    }
    if (tapped >= 0 || ScreenInput::Confirm()) Choose();
}

// Down leads to storage and right to the nickname from anywhere. Left leaves only the nickname and
// up only storage, both for the party. Without a move the current option comes back, which
// UpdateOptions takes as no change.
int32_t UIPostBattleCapture::ReadOptionsCursor() const {
    if (ScreenInput::Down()) return ToStorage;
    if (ScreenInput::Right()) return Nickname;
    if (ScreenInput::Left()) return optionsCursorIndex == Nickname ? ToParty : optionsCursorIndex;
    return ScreenInput::Up() && optionsCursorIndex == ToStorage ? ToParty : optionsCursorIndex;
}

void UIPostBattleCapture::RefreshOptionsCursor() {
    int32_t option = ToParty;
    for (const Ref<Image>& button : {buttonParty, buttonStorage, buttonNickname}) {
        const bool isChosen = option++ == optionsCursorIndex;
        button->SetSprite(spritesButtonHighlights[isChosen]);
        if (isChosen) cursorRT->Rect().SetPosition(button->Rect().Position() + ButtonCursorPlace);
    }
    Panel::Show(*cursorRT, true);
}

// When the boxes refuse it the choice stays open: the creature must not get lost.
void UIPostBattleCapture::Choose() {
    SFX::PlayGenericSelect();
    if (optionsCursorIndex == Nickname) return AskForNickname();
    // A refusal by JoinParty is taken as a full party, so the player picks who leaves it.
    if (optionsCursorIndex == ToParty) return capturedUnit->JoinParty() ? TellAndClose(JoinsLine) : OpenReplacement();
    // On a refusal the mode is still Choosing, so the next frame reads the options again.
    if (capturedUnit->GoToStorage()) TellAndClose(StoredLine);
}

void UIPostBattleCapture::AskForNickname() {
    CURRENT_MODE = Naming;
    const auto rename = [this](const std::string& name) {
        // A refused name leaves the creature, the header and the stats as they were.
        if (!capturedUnit->Rename(name)) return;
        labelHeader->SetText(About(CapturedLine));
        statsBox->Populate(*capturedUnit->Get(), StatLabels::Stats::Raw);
    };
    dialogs_.AskName({.title = GameStrings::Get(CaptureTexts, NicknameQuestion),
                      .defaultText = ResultScreens::NameOf(*capturedUnit->Get()),
                      .accepted = rename,
                      .then = [this] { CURRENT_MODE = Choosing; }});
}

// What could be chosen leaves behind the dialog, or else it would be offered once more when that closes.
void UIPostBattleCapture::TellAndClose(int line) {
    CURRENT_MODE = Dialog;
    // The team window is not in this list: after a replacement it stays in view behind the message
    // and shows the new team.
    for (Object* choice : {promptBox.Get(), &buttonParty->Owner(), &buttonStorage->Owner(), &buttonNickname->Owner(),
                           cursorRT.Get(), replacePrompt.Get()})
        Panel::Show(*choice, false);
    dialogs_.Tell(About(line), {.then = [this] { Close(); }});
}

// --- Who makes room in a full party

void UIPostBattleCapture::OpenReplacement() {
    CURRENT_MODE = Animating;
    // The team is filled in before the window moves, so it arrives with the current party and the
    // cursor on the first slot.
    RefreshTeam(0);
    ResultScreens::Cover(*replaceScreenBG, ResultScreens::TransparentBlack);
    // Show or an earlier CloseReplacement has deactivated these two, so they are put in the hidden
    // pose again before they arrive.
    PoseChange::Put(*state_hidden, {replacePrompt, replaceTeamWindow});
    Panel::Show(*headerInfo, !Configuration::IsGameplayPlatformMobile());  // the back button lies there
    ScreenInput::ShowBackButton(ResultScreens::BackButtonSeconds);
    PoseChange(*this)
        .Arrive(*state_showing, {replacePrompt, replaceTeamWindow}, 0.5, 0.1)
        .Insert(0, Tween::Fade(*replaceScreenBG, BackdropAlpha, 0.4))
        .CallAt(0.7, [this] { CURRENT_MODE = Replacing; });
}

// Fingers need no cursor.
void UIPostBattleCapture::RefreshTeam(int32_t cursorIndex) {
    using Selection = WidgetContainerTeam::Selection;
    replaceTeamWindow->Refresh(SaveData::current->party, cursorIndex, WidgetContainerTeam::EmptySlots::Hidden,
                               Configuration::IsGameplayPlatformMobile() ? Selection::Hidden : Selection::Shown);
}

void UIPostBattleCapture::UpdateReplacement() {
    // One action a frame: a tap asks about the tapped slot, confirm about the slot under the
    // cursor, and the cursor moves only if neither these nor back was given.
    if (const int32_t tapped = replaceTeamWindow->CheckMobileTappedSlot(); tapped >= 0) return AskToReplace(tapped);
    if (ScreenInput::Confirm()) return AskToReplace(replaceTeamWindow->GetCursorIndex());
    if (ScreenInput::Back()) return CloseReplacement();
    replaceTeamWindow->UpdateControl();
}

void UIPostBattleCapture::AskToReplace(int32_t index) {
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    // An index outside the party is ignored and the mode stays Replacing. The test also makes the
    // later cast to size_t valid.
    if (index < 0 || index >= std::ssize(units)) return;
    CURRENT_MODE = Dialog;
    ScreenInput::HideBackButton();
    std::string question = GameStrings::Get(CaptureTexts, FullTeamQuestion);
    question = Text::Replace(question, "[FIRST_LUMORAN]", ResultScreens::NameOf(*units[static_cast<size_t>(index)]));
    question = Text::Replace(question, "[SECOND_LUMORAN]", ResultScreens::NameOf(*capturedUnit->Get()));
    // Serves both a "no" and a replacement that fails; in either case the creature has no place
    // yet, so the choice must open again with its back button.
    const auto chooseAgain = [this] {
        CURRENT_MODE = Replacing;
        ScreenInput::ShowBackButton(ResultScreens::BackButtonSeconds);
    };
    const auto replace = [this, index, chooseAgain] {
        if (!capturedUnit->Replace(index)) return chooseAgain();
        // The window is filled again before the message, so the newcomer is seen in the slot it
        // has taken.
        RefreshTeam(index);
        TellAndClose(JoinsLine);
    };
    dialogs_.Ask(question, {.leadsTo = replace}, {.then = chooseAgain}, ScreenDialogs::Choice::No);
}

// The way back to the options, which were never hidden, with the cursor still on the party. The
// window leaves in 0.4 seconds and is deactivated at 0.5; sooner, it would disappear on its way.
void UIPostBattleCapture::CloseReplacement() {
    CURRENT_MODE = Animating;
    ScreenInput::HideBackButton(ResultScreens::BackButtonSeconds);
    SFX::PlayGenericBack();
    Panel::Show(*headerInfo, true);
    PoseChange(*this)
        .StateMove(*state_hidden, {replacePrompt, replaceTeamWindow}, 0.4)
        .DeactivateAt(0.5, {replaceScreenBG, replacePrompt, replaceTeamWindow})
        .Insert(0, Tween::Fade(*replaceScreenBG, 0, 0.4))
        .CallAt(0.5, [this] { CURRENT_MODE = Choosing; });
}
