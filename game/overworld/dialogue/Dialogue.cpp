/*
 * Runs the speech box on the map, from the raw words of a script to the answer the player picks.
 * ShowText resolves the name, lays out the box and starts with no letters visible; Update then
 * reveals them, reads presses and closes the box through two flags, one frame apart. A question
 * with words needs ShowText first and ShowChoices second, since ShowText forgets earlier answers.
 * ChoicePressed clears the screen and passes the pick on to the events of the map. The faces share
 * this state but are moved in DialogueFaces.cpp.
 */
#include "game/overworld/dialogue/Dialogue.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseNameboxes.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/Lodging.h"
#include "game/save/Whereabouts.h"
#include "game/ui/MobileButtonController.h"

namespace {

constexpr float LetterSeconds = 0.03f;
// The pause between two skips while the button is held, so that boxes don't all rush by in
// consecutive frames.
constexpr float SkipSeconds = 0.15f;
constexpr float ClickVolume = 0.75f;
constexpr float TextBesideMini = 300, TextAlone = 60;
constexpr float PlateOverhang = 4;  // the name begins above the words
constexpr Color Chosen{1, 0.66f, 0, 1};
constexpr Color Listening{0.6f, 0.6f, 0.6f, 1};
constexpr float ChoicesHeight = 285;
constexpr Vec2 CursorShift{-340, 55};

constexpr const char* LeavingGroup = "BOX_LEAVING";
constexpr const char* NameFile = "ui-patch-112/nameboxes";

}  // namespace

void Dialogue::Declare(Fields<Dialogue>& fields) {
    fields("mainCanvas", &Dialogue::mainCanvas);
    fields("bg", &Dialogue::bg);
    fields("leftPortrait", &Dialogue::leftPortrait);
    fields("rightPortrait", &Dialogue::rightPortrait);
    fields("contentBox", &Dialogue::contentBox);
    fields("leftNamePlate", &Dialogue::leftNamePlate);
    fields("rightNamePlate", &Dialogue::rightNamePlate);
    fields("leftNameLabel", &Dialogue::leftNameLabel);
    fields("rightNameLabel", &Dialogue::rightNameLabel);
    fields("contentLabel", &Dialogue::contentLabel);
    fields("leftBoxSprite", &Dialogue::leftBoxSprite);
    fields("rightBoxSprite", &Dialogue::rightBoxSprite);
    fields("middleBoxSprite", &Dialogue::middleBoxSprite);
    fields("middleBoxSpriteINFO", &Dialogue::middleBoxSpriteINFO);
    fields("middleBoxSpriteEVIL", &Dialogue::middleBoxSpriteEVIL);
    fields("choicesContainer", &Dialogue::choicesContainer);
    fields("dialogueClickSource", &Dialogue::dialogueClickSource);
    fields("miniPortrait", &Dialogue::miniPortrait);
    fields("nextSign", &Dialogue::nextSign);
    fields("choiceButtons", &Dialogue::choiceButtons);
    fields("choiceCursor", &Dialogue::choiceCursor);
}

void Dialogue::Created() {
    dialogueClickSource->SetSound(Cache::GetSFXClip("dialogueclick", true, false));
    contentLabel->SetFont(Cache::GetSystemFontNaked());
    left_.image = leftPortrait;
    right_.image = rightPortrait;
    // Kept before PlaceText moves the plate for the first time, as that is where it returns when
    // no small face is shown.
    rightPlatePlace_ = rightNamePlate->Rect().Position();
}

// --- What is said

void Dialogue::ShowText(Message message) {
    haveChoices_ = false;
    shownInFrame_ = Time::Frame();
    // The order matters from here on: ChooseSide hides the plate of an empty name, and PlaceText
    // looks at whether RefreshMiniPortrait has left the small face active.
    message.name = ResolveName(std::move(message.name));
    RefreshMiniPortrait();
    PlaceText();
    ChooseSide(message);
    Open();
    nextSign->SetActive(false);
    // Takes back a close that the last press has asked for, so the box stays for the new words.
    closingOnNextFrame = definitelyClosingOnNextFrame = false;
    contentLabel->SetText(FillIn(std::move(message.text)));
    contentLabel->SetVisibleLetters(0);
    typeTimer_ = 0;
}

// The first box springs up; those that follow stand still.
void Dialogue::Open() {
    constexpr Vec2 Folded{0.97f, 0.8f};
    constexpr double Seconds = 0.2;
    Object& box = contentBox->Owner();
    // While one box follows another without a Close between them, the old time stays, and a finger
    // that came down during the earlier words still counts.
    if (!isOpen_) openedAt_ = Time::Now();
    if (!box.IsActive()) {
        box.Rect().SetScale(Folded);
        Tween::Scale(box, 1, Seconds).SetEase(Ease::OutBack);
    }
    isOpen_ = true;
    // Close may have left a timer that hides the box. It would otherwise strike in the middle of
    // the new words.
    Tween::Kill(LeavingGroup);
    Panel::Show(box, true);
}

// Several steps of a script may lie between two who speak.
void Dialogue::Close() {
    constexpr double SecondsUntilNobodySpeaks = 0.06;
    // A second Close finds the flag already down and starts no second timer.
    if (!std::exchange(isOpen_, false)) return;
    Tween::After(*this, SecondsUntilNobodySpeaks, [this] {
        Panel::Show(contentBox->Owner(), false);
    }).SetId(LeavingGroup);
}

std::string Dialogue::ResolveName(std::string name) {
    // Before it is translated: other languages write it in other letters.
    if (Text::Lower(name).find("vovi") != name.npos) {
        SaveData::current->RefreshCompanionAvailability();
        // This returns before the lookup below, so the name stays exactly as written here, neither
        // translated nor put in capitals.
        if (!SaveData::current->IsVoviAvailable()) return "Atlas";
    }
    // An empty name or one without a line in the table skips the translation and is shown as the
    // script wrote it.
    if (const int32_t line = name.empty() ? 0 : DatabaseNameboxes::GetLocalizationLineNumber(name); line > 0) {
        if (const std::string shown = GameStrings::Get(NameFile, line);
            !shown.empty() && shown != GameStrings::MissingText)
            name = Text::Upper(shown);
    }
    return name;
}

std::string Dialogue::FillIn(std::string text) {
    if (text.empty()) text = "[?]";
    constexpr std::pair<const char*, const char*> Signs[] = {
        {"[sprite=0]", "<sprite=0>"}, {"[sprite=1]", "<sprite=1>"},       {"[sprite=2]", "<sprite=2>"},
        {"[newline]", "\n"},          {"[center]", "<align=\"center\">"}, {"[/center]", "</align>"}};
    for (const auto& [sign, meaning] : Signs) text = Text::Replace(text, sign, meaning);

    const SaveData& save = *SaveData::current;
    // The value is computed only if its sign occurs, which spares the other texts the counting in
    // the save.
    const auto fill = [&text](const char* sign, auto compute) {
        if (text.find(sign) != text.npos) text = Text::Replace(text, sign, std::to_string(compute()));
    };
    fill("[guessed_number]", [&save] { return save.GetVariable("guessed_number"); });
    fill("[current_reputation]", [&save] { return save.ComputeReputation(); });
    fill("[grandmaster_reputation]", [] { return Configuration::GAME_GRANDMASTER_REPUTATION; });
    fill("[owned_fire_lumoran_amount]", [&save] { return save.ComputeOwnedLumoranByElement("fire"); });
    fill("[defeated_thieves_frozen_tundra]", [&save] { return save.GetVariable("defeated_thieves_frozen_tundra"); });
    // When nobody is found, both signs stay in the text as they are.
    if (const auto [box, unit] = Lodging::Find(save); unit != nullptr) {
        // In a sentence a name isn't shouted, as it is on its plate in a battle.
        const std::string species = unit->GetLocalizedDisplayNameFromBaseData();
        // A nickname that equals the species in capitals counts as no name of its own, and the
        // species is written in its normal letters instead.
        const bool isNamed = unit->GetPlainNickname() != Text::Upper(species);
        text = Text::Replace(text, "[moved_out]", isNamed ? unit->GetNickname() : species);
        text = Text::Replace(text, "[moved_out_box]", box->GetName());
    }
    // The bracket is left open in the search so that it matches both [lead] and [lead_home].
    if (const auto* lead = Whereabouts::CurrentLead(save); lead != nullptr && text.find("[lead") != text.npos) {
        text = Text::Replace(text, "[lead]", lead->GetLocalizedName());
        text = Text::Replace(text, "[lead_home]", Whereabouts::Of(*lead, save));
    }
    // Applies only when the dots are the whole text. More of them take longer to appear, one
    // letter at a time, so the silence lasts.
    if (text == "...") text = "............";
    return save.languageID == "french" ? GameStrings::SanitizeFrenchString(text) : text;
}

void Dialogue::PlaceText() {
    Rectangle& text = contentLabel->Rect();
    const bool hasMini = miniPortrait->Owner().IsActive();
    text.SetAnchors({0, 0}, {1, 0});
    // With a small face the words start at 300 and the name at 300 - 4 = 296; alone they start at
    // 60, and the left name at 56.
    const float left = hasMini ? TextBesideMini : TextAlone;
    text.SetOffsetMin({left, 43});
    text.SetOffsetMax({-42, 248});
    // A name stands beside the small face that it belongs to.
    const Vec2 besideMini{left - PlateOverhang, rightPlatePlace_.y};
    // Beside a small face, the right plate is anchored to the left edge of its parent, where that
    // face is. Otherwise it goes back to the right edge.
    const float edge = hasMini ? 0 : 1;
    Rectangle& right = rightNamePlate->Rect();
    right.SetAnchors({edge, 1}, {edge, 1});
    right.SetPivot({edge, 0.5f});
    right.SetPosition(hasMini ? besideMini : rightPlatePlace_);
    leftNamePlate->Rect().SetPosition(besideMini);
}

// Whoever speaks is in the light, and his name stands on his side.
void Dialogue::ChooseSide(const Message& message) {
    // Only the plates need a name. The box sprite and the light on the faces go by the side alone.
    const bool isLeft = message.side == "left" && !message.name.empty();
    const bool isRight = message.side == "right" && !message.name.empty();
    leftNamePlate->SetActive(isLeft);
    rightNamePlate->SetActive(isRight);
    (isRight ? rightNameLabel : leftNameLabel)->SetText(message.name);
    contentBox->SetSprite(message.side == "left"    ? leftBoxSprite
                          : message.side == "right" ? rightBoxSprite
                          : message.style == "info" ? middleBoxSpriteINFO
                          : message.style == "evil" ? middleBoxSpriteEVIL
                                                    : middleBoxSprite);
    // The previous speaker may be in the middle of a nod. Nod stretches only the current one, so
    // the old face would stay stretched.
    if (speaker_ != nullptr) Stretch(*speaker_, 1);
    speaker_ = message.side == "left" ? &left_ : message.side == "right" ? &right_ : nullptr;
    leftPortrait->SetColor(message.side == "right" ? Listening : Color());
    rightPortrait->SetColor(message.side == "left" ? Listening : Color());
}

// --- From frame to frame

bool Dialogue::IsAllShown() const {
    // With no letters at all this is true at once, since 0 >= 0.
    return contentLabel->VisibleLetters() >= contentLabel->LetterCount();
}

void Dialogue::Update() {
    Nod();
    typeTimer_ += Time::Delta();
    superSkipTimer_ -= Time::Delta();
    // A press in frame 1 sets the first flag, frame 2 trades it for the second and reads no input,
    // and frame 3 closes. ShowText or ShowChoices clears both if it comes in between.
    if (closingOnNextFrame) {
        closingOnNextFrame = false;
        definitelyClosingOnNextFrame = true;
        return;
    }
    if (definitelyClosingOnNextFrame) {
        definitelyClosingOnNextFrame = false;
        Close();
    }
    // A question may stand without words.
    const bool isSkipping = isOpen_ && IsSkipHeld();
    // This comes before the input, so a skip can show all the letters here and let Advance turn
    // the page in the same frame.
    if (isOpen_ && typeTimer_ >= LetterSeconds) Reveal(isSkipping);
    if (shownInFrame_ == Time::Frame()) return;
    // While answers are on screen they take the presses, and the box beneath can't be advanced.
    if (IsShowingChoices()) return UpdateChoices();
    if (isOpen_ && (isSkipping || IsAdvancing())) Advance();
}

bool Dialogue::IsSkipHeld() {
    // A yes restarts the timer, so asking twice in one frame would give two different answers.
    // Faces that slide or nudge hold the skip back until they are done.
    if (!ManagerInput::RPAD_IS_PRESSING_X() || superSkipTimer_ > 0) return false;
    for (const char* motion : {"LEFT_MOVING", "RIGHT_MOVING", "FACE_NUDGE"}) {
        if (Tween::IsRunning(motion)) return false;
    }
    superSkipTimer_ = SkipSeconds;
    return true;
}

void Dialogue::Reveal(bool isSkipping) {
    // Set to zero rather than reduced by LetterSeconds, so at most one letter comes per frame. At
    // 60 frames a second, 0.03 is passed on every second frame, about 30 letters a second.
    typeTimer_ = 0;
    // The sign waits for one more step after the last letter, and stays hidden for a question,
    // which is not over yet.
    if (IsAllShown()) return nextSign->SetActive(!haveChoices_);
    contentLabel->SetVisibleLetters(isSkipping ? contentLabel->LetterCount() : contentLabel->VisibleLetters() + 1);
    Click();
}

void Dialogue::Click() {
    // The setting counts in tenths: 5 gives 0.5, and 0.75 * 0.5 = 0.375 before the balance.
    // Without a save it counts as full.
    const float chosen = SaveData::current ? SaveData::current->volumeSFX / 10.0f : 1;
    dialogueClickSource->PlayOnce(dialogueClickSource->GetSound(),
                                  ClickVolume * chosen * AudioManager::GetSFXBalance());
}

// A thumb that leaves the stick, with which the hero came here, turns no page.
bool Dialogue::IsAdvancing() {
    const bool isTapped = std::ranges::any_of(
        Input::Touches(), [this](const Touch& touch) { return touch.ended && touch.since >= openedAt_; });
    return isTapped || ManagerInput::ACTION_JUST_PRESSED() || ManagerInput::BACK_JUST_PRESSED();
}

// One press does one thing: it completes the words, or brings up the answers, or asks for the
// close. With answers pending the box itself stays open.
void Dialogue::Advance() {
    if (!IsAllShown()) {
        contentLabel->SetVisibleLetters(contentLabel->LetterCount());
    } else if (haveChoices_) {
        Panel::Show(*choicesContainer, true);
    } else {
        closingOnNextFrame = true;
    }
}

// --- Questions

void Dialogue::ShowChoices(const std::vector<std::string>& choices) {
    // Answers beyond the number of buttons are dropped from the end of the list and logged. An
    // empty list leaves the screen as it is.
    choicesCount_ = static_cast<int32_t>(std::min(choices.size(), choiceButtons.size()));
    if (choicesCount_ == 0) return;
    if (choices.size() > choiceButtons.size())
        Log::Error("[Dialogue] Only {} of {} answers fit", choiceButtons.size(), choices.size());
    // The answers keep clear of the faces: at the right edge if no face is there, at the left if
    // only the right one is in, in the middle if both are.
    const float x = !IsFaceIn(right_) ? 1 : IsFaceIn(left_) ? 0.5f : 0;
    Rectangle& container = choicesContainer->Rect();
    container.SetPivot({x, 0});
    container.SetAnchors({x, 0}, {x, 0});
    container.SetPosition({0, ChoicesHeight});
    // They fill up from below, so that the first one stands on top.
    for (int32_t i = 0; i < static_cast<int32_t>(choiceButtons.size()); ++i) {
        // With three answers, button 0 at the bottom gets answer 2 and button 2 gets answer 0.
        // Buttons from 3 on are hidden.
        choiceButtons[i]->SetActive(i < choicesCount_);
        if (i < choicesCount_)
            choiceButtons[i]->Find("label")->Get<Label>()->SetText(choices[static_cast<size_t>(choicesCount_ - 1 - i)]);
        Tint(i, i == choicesCount_ - 1);
    }
    choiceIndex_ = choicesCount_ - 1;
    // Placed directly and not through RefreshCursor, which would play the sound of a move.
    choiceCursor->Rect().SetPosition(choiceButtons[choiceIndex_]->Rect().Position() + CursorShift);
    closingOnNextFrame = definitelyClosingOnNextFrame = false;
    haveChoices_ = true;
    nextSign->SetActive(false);
    // Answers to words that are still being typed wait for Advance to show them.
    Panel::Show(*choicesContainer, !isOpen_ || IsAllShown());
    shownInFrame_ = Time::Frame();
}

void Dialogue::UpdateChoices() {
    bool isTaken = ManagerInput::ACTION_JUST_PRESSED();
    for (int32_t i = 0; i < choicesCount_; ++i) {
        const Button* button = choiceButtons[i]->Get<Button>();
        if (button == nullptr || !button->WasTapped()) continue;
        choiceIndex_ = i;
        RefreshCursor();
        isTaken = true;
    }
    // A tap both selects and confirms, while the pad moves first and confirms with the action
    // button.
    if (isTaken) return ChoicePressed(choiceIndex_);
    const bool isDown = ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Down);
    if (!isDown && !ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Up)) return;
    // The index grows upwards, so Down subtracts. With three answers it starts at 2, where Up
    // changes nothing, for the ends don't wrap around.
    choiceIndex_ = std::clamp(choiceIndex_ + (isDown ? -1 : 1), 0, choicesCount_ - 1);
    RefreshCursor();
}

void Dialogue::RefreshCursor() {
    SFX::PlayGenericCursorMove();
    for (int32_t i = 0; i < choicesCount_; ++i) Tint(i, i == choiceIndex_);
    choiceCursor->Rect().SetPosition(choiceButtons[choiceIndex_]->Rect().Position() + CursorShift);
}

void Dialogue::Tint(int32_t button, bool isChosen) {
    if (Image* image = choiceButtons[button]->Get<Image>()) image->SetColor(isChosen ? Chosen : Color());
}

void Dialogue::MakeWay() {
    // Words count as read once a press has set one of the closing flags. Then the box is hidden at
    // once, without the delay of Close, and the Close that Update still makes finds nothing open.
    const bool isUnread = isOpen_ && !closingOnNextFrame && !definitelyClosingOnNextFrame;
    if (isUnread) return;
    isOpen_ = false;
    Panel::Show(contentBox->Owner(), false);
}

void Dialogue::Dismiss() {
    Close();
    Panel::Show(*choicesContainer, false);
    haveChoices_ = false;
}

void Dialogue::ChoicePressed(int32_t button) {
    // Comes before the events are told, since words or answers they show in reply would otherwise
    // be taken away again.
    Dismiss();
    SFX::PlayGenericSelect();
    // Turns the button back into the place in the script's list: of three answers, the top button
    // 2 gives 0. Dismiss leaves choicesCount_ alone, so it still holds here.
    ManagerMap::instance->events.ChoicePressed(static_cast<size_t>(choicesCount_ - 1 - button));
}
