/*
 * Runs the scene after a capture as a small state machine around currentState. Initialize tries to
 * put the creature into the party, and the result decides whether the continue button or the party
 * and storage buttons appear. From Choosing the player can go to Replacing or Naming, where the
 * platform slides aside to make room for a box, and come back through ReturnToMainButtons. A place
 * that has been found leads through TellAndLeave to ExitScene. Most handlers first compare the
 * state with the one they belong to, so a late or doubled press does nothing.
 */
#include "game/menus/older/ManagerCapture.h"

#include "engine/core/Text.h"
#include "engine/interface/Button.h"
#include "game/battle/results/ResultScreens.h"
#include "game/battle/rules/CapturedUnit.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/GenericConfirmation.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr const char* PlatformId = "capture-platform-movement";
constexpr float CaughtBodyScale = 24 * 2;
// Added to the x of the platform's resting place while the party box or the nickname box is open;
// an offset of 0 brings it back.
constexpr float Aside = 500;
constexpr int DialogOrder = 110;
// Counted in UTF-16 units after the name is put in capitals: 12 pass, 13 are refused.
constexpr int32_t LongestNickname = 12;
constexpr Vec2 CursorPlace{940, 0};  // from a replace button

constexpr const char* CaptureTexts = "ui-patch-4/older";
constexpr int NoNicknameLine = 9, LongNicknameLine = 10, JoinedLine = 11, StoredLine = 12;

}  // namespace

void ManagerCapture::Declare(Fields<ManagerCapture>& fields) {
    fields("platform", &ManagerCapture::platform);
    fields("mainButtonsContainer", &ManagerCapture::mainButtonsContainer);
    fields("partyBox", &ManagerCapture::partyBox);
    fields("closeButton", &ManagerCapture::closeButton);
    fields("nicknameButton", &ManagerCapture::nicknameButton);
    fields("nicknameBox", &ManagerCapture::nicknameBox);
    fields("replaceCursor", &ManagerCapture::replaceCursor);
    fields("toPartyButton", &ManagerCapture::toPartyButton);
    fields("toStorageButton", &ManagerCapture::toStorageButton);
    fields("continueButton", &ManagerCapture::continueButton);
    fields("continueSpacerLeft", &ManagerCapture::continueSpacerLeft);
    fields("continueSpacerRight", &ManagerCapture::continueSpacerRight);
    // Both lists need one object for each possible party place, since Initialize and the replace
    // cursor index them up to Party::MostUnits without looking at their size.
    fields("partySlots", &ManagerCapture::partySlots).Count(Party::MostUnits, Party::MostUnits);
    fields("partyReplaceButtons", &ManagerCapture::partyReplaceButtons).Count(Party::MostUnits, Party::MostUnits);
    fields("body", &ManagerCapture::body);
    fields("fader", &ManagerCapture::fader);
    fields("nicknameInputField", &ManagerCapture::nicknameInputField);
    fields("nicknameBubbleLabel", &ManagerCapture::nicknameBubbleLabel);
    fields.Action("ContinueButtonPressed", &ManagerCapture::ContinueButtonPressed);
    fields.Action("PartyButtonPressed", &ManagerCapture::PartyButtonPressed);
    fields.Action("StorageButtonPressed", &ManagerCapture::StorageButtonPressed);
    fields.Action("CloseButtonPressed", &ManagerCapture::CloseButtonPressed);
    fields.Action("NicknameButtonPressed", &ManagerCapture::NicknameButtonPressed);
    fields.Action("NicknameAcceptButtonPressed", &ManagerCapture::NicknameAcceptButtonPressed);
    fields.Action("NicknameCancelButtonPressed", &ManagerCapture::NicknameCancelButtonPressed);
}

// --- Coming and going

void ManagerCapture::Initialize(UnitPtr captured, ManagerMap* map) {
    capturedUnit = std::move(captured);
    mapManager = map;
    dialogs_.sortingOrder = DialogOrder;
    // The old nickname has to go before the bubble label reads the name a few lines below.
    capturedUnit->ResetNickname();
    capturedUnit->ClearBattleStatus();
    nicknameBubbleLabel->SetText(capturedUnit->GetNickname());
    for (int32_t i = 0; i < Party::MostUnits; ++i) {
        // The index is captured by value, so each button keeps its own number after the loop has
        // moved on.
        partyReplaceButtons[static_cast<size_t>(i)]->Get<Button>()->OnClick(
            [this, i] { PartyReplaceButtonPressed(i); });
    }
    ResultScreens::LoadBody(*body, capturedUnit->GetData(), false, CaughtBodyScale);
    RaisePlatform();

    // Joining is tried before the player sees any button. If it succeeds, the continue button and
    // its spacers are shown; if not, the two buttons that ask for a place take their turn.
    const bool hasJoined = CapturedUnit::JoinParty(capturedUnit, *SaveData::current);
    for (const Ref<Object>& part : {continueButton, continueSpacerLeft, continueSpacerRight})
        part->SetActive(hasJoined);
    for (const Ref<Object>& button : {toPartyButton, toStorageButton}) button->SetActive(!hasJoined);
}

void ManagerCapture::RaisePlatform() {
    // The resting place is noted before the platform is shifted 1000 down. MovePlatform measures
    // from this value, so reading it later would make the shifted place the new home.
    platformPlace_ = platform->Rect().Position();
    platform->Rect().SetPosition(platformPlace_ - Vec2{0, 1000});
    platform->SetActive(true);
    // Read now and copied into the callback, because the callback itself moves the container 600
    // down before it lets it rise again.
    const Vec2 buttonsPlace = mainButtonsContainer->Rect().Position();
    const auto showButtons = [this, buttonsPlace] {
        mainButtonsContainer->Rect().SetPosition(buttonsPlace - Vec2{0, 600});
        mainButtonsContainer->SetActive(true);
        Tween::Move(*mainButtonsContainer, buttonsPlace, 1.5);
    };
    // Fade, pause, platform, then buttons: the buttons start to rise only when the platform has
    // arrived.
    captureSequence = Sequence(*this)
                          .Append(fader->FadeIn(1.5, FaderLayer::White))
                          .Wait(0.3)
                          .Append(Tween::Move(*platform, platformPlace_, 2.2).SetSnapping())
                          .Call(showButtons);
}

void ManagerCapture::MovePlatform(float aside, std::function<void()> arrived) {
    // Ends the entrance at once, including its callback, so the platform stands at its place and
    // the main buttons have been shown before the new move begins. Callers must therefore hide
    // those buttons after this call, not before.
    captureSequence.Kill(TweenEnd::FinishAndCall);
    // An earlier slide under the same id would otherwise pull the platform towards another place
    // at the same time.
    Tween::Kill(PlatformId);
    // The target is counted from the resting place, not from where the platform is now, so
    // repeated moves don't add up: 500 twice still ends 500 to the side.
    Tween move = Tween::Move(*platform, platformPlace_ + Vec2{aside, 0}, 0.4).SetId(PlatformId);
    if (arrived) move.OnEnd(std::move(arrived));
}

void ManagerCapture::ExitScene() {
    // Set first, so that presses during the fade are turned away; ContinueButtonPressed tests for
    // this very state.
    currentState = Leaving;
    // An entrance that is still running would work against the fade out and could bring the main
    // buttons back.
    captureSequence.Kill();
    PoseChange::Deactivate({mainButtonsContainer, nicknameButton, closeButton});
    Sequence(*this).Append(fader->FadeOut(1.5)).Wait(0.3).Call([this] {
        // The body is let go once the screen is dark and before the scene's owner is destroyed.
        ResultScreens::ReleaseBody(*body);
        if (!mapManager) return;
        Owner().Destroy();
        mapManager->battles.ExecuteBattleExit();
    });
}

void ManagerCapture::Update() {
    // An open dialog has the first claim on the input; while it does, neither the replace cursor
    // nor the continue shortcut reacts.
    if (dialogs_.UpdateControl()) return;
    if (currentState == Replacing) return UpdateReplacing();
    // The confirm key stands for the continue button only while that button can be seen. With a
    // full party it is hidden, so the key can't skip the choice of a place.
    if (currentState == Choosing && continueButton->IsActiveInTree() && ScreenInput::Confirm()) ContinueButtonPressed();
}

// --- A place for it

void ManagerCapture::ContinueButtonPressed() {
    if (currentState == Leaving) return;
    SFX::PlayGenericSelect();
    ExitScene();
}

void ManagerCapture::StorageButtonPressed() {
    // The state is tested first, so nothing is stored outside Choosing. If storing fails, the
    // buttons stay and the player can choose again.
    if (currentState != Choosing || !CapturedUnit::GoToStorage(capturedUnit, *SaveData::current)) return;
    mainButtonsContainer->SetActive(false);
    TellAndLeave(StoredLine);
}

void ManagerCapture::TellAndLeave(int line) {
    // No replace, storage, nickname or close handler accepts this state, so the creature can't be
    // placed a second time while the message is open.
    currentState = Dialog;
    dialogs_.Tell(GameStrings::Get(CaptureTexts, line, ResultScreens::NameOf(*capturedUnit)),
                  {.then = [this] { ExitScene(); }});
}

void ManagerCapture::PartyButtonPressed() {
    if (currentState != Choosing) return;
    // Must come before the buttons are hidden: it may finish the entrance, whose callback shows
    // the main buttons again.
    MovePlatform(Aside);
    currentState = Replacing;
    optionsReplaceIndex = 0;
    LoadPartySlots();
    PoseChange::Deactivate({mainButtonsContainer, nicknameButton});
    PoseChange::Activate({partyBox, closeButton});
    RefreshReplaceCursor();
}

void ManagerCapture::LoadPartySlots() {
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    for (size_t i = 0; i < partySlots.size(); ++i) {
        partySlots[i]->SetActive(i < units.size());
        partyReplaceButtons[i]->SetActive(i < units.size());
        // Places past the end of the party are hidden above and must not be read: with 4 units,
        // slots 0 to 3 are filled and the rest are skipped.
        if (i >= units.size()) continue;
        partySlots[i]->Find("nickname")->Get<Label>()->SetText(ResultScreens::NameOf(*units[i]));
        partySlots[i]->Find("level")->Get<Label>()->SetText(fmt::format("Lv. {}", units[i]->level));
    }
}

void ManagerCapture::RefreshReplaceCursor() {
    const Object& button = *partyReplaceButtons[static_cast<size_t>(optionsReplaceIndex)];
    // A button at x 100 puts the cursor at x 1040, on the same height.
    replaceCursor->Rect().SetPosition(button.Rect().Position() + CursorPlace);
}

void ManagerCapture::UpdateReplacing() {
    if (ScreenInput::Confirm()) return PartyReplaceButtonPressed(optionsReplaceIndex);
    if (ManagerInput::BACK_JUST_PRESSED()) {
        SFX::PlayGenericBack();
        return CloseButtonPressed();
    }
    const int step = ScreenInput::ListStep();
    if (step == 0) return;
    // Party::MostUnits is added before the remainder because % keeps the sign in C++. A step of -1
    // from 0 gives the last index, and a step of 1 from the last gives 0.
    optionsReplaceIndex = (optionsReplaceIndex + step + Party::MostUnits) % Party::MostUnits;
    SFX::PlayGenericCursorMove();
    RefreshReplaceCursor();
}

void ManagerCapture::PartyReplaceButtonPressed(int32_t index) {
    // Serves both the mouse and the confirm key. If the exchange fails, the state stays Replacing
    // and the box stays open for another try.
    if (currentState != Replacing || !CapturedUnit::Replace(capturedUnit, index, *SaveData::current)) return;
    PoseChange::Deactivate({partyBox, closeButton});
    MovePlatform(0);
    SFX::PlayGenericSelect();
    TellAndLeave(JoinedLine);
}

void ManagerCapture::CloseButtonPressed() {
    if (currentState != Replacing) return;
    PoseChange::Deactivate({closeButton, partyBox});
    ReturnToMainButtons();
}

// Nothing can be chosen while the platform is on its way.
void ManagerCapture::ReturnToMainButtons() {
    // Dialog is used here without a message, as the state in which the choices are turned away.
    currentState = Dialog;
    MovePlatform(0, [this] {
        // Buttons and state return together on arrival, so a visible button is also one that
        // works.
        PoseChange::Activate({mainButtonsContainer, nicknameButton});
        currentState = Choosing;
    });
}

// --- A name for it

void ManagerCapture::NicknameButtonPressed() {
    if (currentState != Choosing) return;
    // Comes before the hiding for the same reason as in PartyButtonPressed: finishing the entrance
    // may show the main buttons.
    MovePlatform(Aside);
    currentState = Naming;
    PoseChange::Deactivate({nicknameButton, mainButtonsContainer, closeButton});
    nicknameBox->SetActive(true);
    nicknameInputField->SetText(Text::Upper(capturedUnit->nickname));
    nicknameInputField->Focus();
}

void ManagerCapture::NicknameAcceptButtonPressed() {
    if (currentState != Naming) return;
    const std::string name = Text::Upper(nicknameInputField->Text());
    if (name.empty()) {
        // An empty name is not accepted. After the OK the field is filled with the creature's
        // system name; the callback holds its own references and tests the field, which may be
        // gone by then.
        GenericConfirmation::CreateOK(GameStrings::Get(CaptureTexts, NoNicknameLine), GameStrings::GenericOK(),
                                      [field = nicknameInputField, unit = capturedUnit] {
                                          if (field) field->SetText(Text::Upper(unit->GetSystemName()));
                                      });
    } else if (Text::Utf16Length(name) > LongestNickname) {
        // The state stays Naming and the text is left alone, so the player can shorten it and
        // accept again.
        GenericConfirmation::CreateOK(GameStrings::Get(CaptureTexts, LongNicknameLine), GameStrings::GenericOK(),
                                      nullptr);
    } else {
        // Escaped so that typed characters are shown as they are and not read as markup by a
        // label.
        capturedUnit->SetNickname(Markup::Escape(name));
        nicknameBubbleLabel->SetText(capturedUnit->GetNickname());
        // Accepting leaves by the same way as cancelling. The state is still Naming here, which
        // the called method requires.
        NicknameCancelButtonPressed();
    }
}

void ManagerCapture::NicknameCancelButtonPressed() {
    if (currentState != Naming) return;
    nicknameBox->SetActive(false);
    ReturnToMainButtons();
}
