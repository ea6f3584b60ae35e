/*
 * Runs the choice of a starter as a small state machine on CURRENT_MODE, which UpdateControl reads
 * to decide who handles input. Opening fills the cards and waits in Loading until all of them are
 * ready, then an entrance leads to Browsing; picking a card leads to Confirming, and from there
 * either back to Browsing or on to the gift and the closing. Between these the mode is Animating,
 * in which no input is handled, and the last step of each sequence sets the next mode. The
 * selected slot is shared by both halves: the close-up takes its species and body from it.
 */
#include "game/frontend/starter/UIStarterSelection.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/FirstFriends.h"
#include "game/save/SaveData.h"
#include "game/save/UnitGift.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

using Direction = ManagerInput::Direction;
using Side = WidgetSlotStarter::Side;
using Activation = UITransformStateStorage::Activation;

constexpr const char* Texts = "ui/starter";
constexpr int VisorOrder = 15;
constexpr float ElementSize = 64;
constexpr float DimmedAlpha = 0.8f;
constexpr float LargeBodyScale = WidgetSlotStarter::BodyScale * 1.6f;
constexpr float TallestRandomized = 1000;  // in units of the body
// A floor, not a fixed level: a custom starting level of 1 still gives 6, while 20 gives 20.
constexpr int32_t UsualLevel = 6;
constexpr float TitleWay = 2400;  // out of the widest screen
constexpr int32_t FirstCompanionAchievement = 1;

void TellThatItIsInABox(Unit& unit) {
    constexpr int StoredLine = 18;
    constexpr float SecondsToRead = 5;
    const std::string text = GameStrings::Get("ui/post-capture", StoredLine);
    UINotifications::Add({Text::Replace(text, "[LUMORAN_NAME]", unit.GetNickname()), SecondsToRead, "info"});
}

// It joins the hero, or waits in a box when the party is full.
void Receive(const DatabaseMonsters::Entry& species) {
    // Needs a loaded save, since the pointer is followed without a check.
    SaveData& save = *SaveData::current;
    const int32_t level = save.custom.GetStartingLevelForPlayerUnits();
    const bool isCosmic = Algorithms::ShouldNextWildEncounterBeCosmic(save, nullptr);
    const UnitPtr unit = Unit::Create(species.name, std::max(level, UsualLevel), isCosmic);
    if (save.custom.IsRandomizingStartersInAnyWay()) {
        unit->SetupRandomSkills(1);
        unit->Restore(true);
    }
    if (UnitGift::Give(save, unit) == UnitGift::Home::Storage) TellThatItIsInABox(*unit);
    FirstFriends::Remember(save, FirstFriends::Companion, species);
    save.ReportSeenLumoran(&species);
    save.ReportCapturedLumoran(&species);
    save.achievements.QueueUnlock(FirstCompanionAchievement, true);
}

}  // namespace

void UIStarterSelection::Declare(Fields<UIStarterSelection>& fields) {
    fields("ui_background", &UIStarterSelection::ui_background);
    fields("ui_cursor", &UIStarterSelection::ui_cursor);
    fields("ui_bar", &UIStarterSelection::ui_bar);
    fields("ui_title", &UIStarterSelection::ui_title);
    // PrepareToOpen pairs cards and starters by index and selects the front card, so a change in
    // this number has to go along with the list in StarterOptions.
    fields("slots", &UIStarterSelection::slots).Count(9, 9);
    fields("ui_state_showing", &UIStarterSelection::ui_state_showing);
    fields("ui_state_hidden", &UIStarterSelection::ui_state_hidden);
    fields("confirmationViewport", &UIStarterSelection::confirmationViewport);
    fields("confirmationSkeleton", &UIStarterSelection::confirmationSkeleton);
    fields("confirmationBackgroundDisplay", &UIStarterSelection::confirmationBackgroundDisplay);
    fields("confirmationElement", &UIStarterSelection::confirmationElement);
    fields("confirmationGround", &UIStarterSelection::confirmationGround);
    fields("confirmationDescriptionBox", &UIStarterSelection::confirmationDescriptionBox);
    fields("confirmationQuestionBox", &UIStarterSelection::confirmationQuestionBox);
    fields("confirmationNO", &UIStarterSelection::confirmationNO);
    fields("confirmationYES", &UIStarterSelection::confirmationYES);
    fields("confirmationDescriptionLabel", &UIStarterSelection::confirmationDescriptionLabel);
    fields("confirmationNameLabel", &UIStarterSelection::confirmationNameLabel);
    // RefreshConfirmationCursor picks from these with a bool as index: 0 is plain, 1 is chosen.
    fields("confirmationButtonSprites", &UIStarterSelection::confirmationButtonSprites).Count(2, 2);
}

// --- The lanterns

void UIStarterSelection::Show(ManagerMap& map, const std::string&) {
    mapManager = &map;
    Begin();
}

// Show only adds the map before coming here. The mode stays Animating until the cards are filled,
// and also when the screen gives up for want of starters.
void UIStarterSelection::Begin() {
    CURRENT_MODE = Animating;
    ui_visor = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &Owner());
    ui_visor->SetSortingOrder(VisorOrder);
    ui_visor->Show();
    ui_visor->top->SetActive(false);  // the screen has a title of its own

    StarterOptions options(SaveData::current->custom);
    // Only the list is moved out, so isRandomized can still be read afterwards. The pointers in it
    // lead to entries of the database, not to anything owned by the local options.
    starters = std::move(options.starters);
    shouldRanzomize = options.isRandomized;
    // PrepareToOpen reads one starter for every slot without checking the range, so a shorter list
    // has to stop here.
    if (starters.size() < slots.size()) {
        Log::Error("[UIStarterSelection] Some of the starters don't exist");
        return Close();
    }
    PrepareToOpen();
    CURRENT_MODE = Loading;
    SFX::PlayGenericMenuOpen();
}

// Puts everything where the entrance starts from: the background clear, the title at its hidden
// place, the bar flattened to no height and the cards shrunk to nothing. Populating also resets
// isLoaded on each card, which is what Loading then waits for.
void UIStarterSelection::PrepareToOpen() {
    ui_background->SetColor({1, 1, 1, 0});
    Tween::Fade(*ui_background, 1, 0.3f);
    for (const Ref<Object>& part : {ui_cursor, ui_bar, ui_title}) part->SetActive(false);
    ui_state_hidden->RestoreTargets({ui_title.Get()});
    ui_bar->Rect().SetScale({1, 0});
    confirmationViewport->SetActive(false);
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Rect().SetScale(0);
        slots[i]->Populate(*starters[i], shouldRanzomize);
    }
    currentlySelectedSlot = slots.front();
}

// Animating matches none of these, so presses during a transition are dropped rather than kept for
// later.
void UIStarterSelection::UpdateControl() {
    if (CURRENT_MODE == Loading) return WaitForCards();
    if (CURRENT_MODE == Browsing) return UpdateBrowsing();
    if (CURRENT_MODE == Confirming) UpdateConfirming();
}

// Asked again on each update in Loading. One card that isn't ready holds back the whole entrance.
void UIStarterSelection::WaitForCards() {
    if (std::ranges::all_of(slots, [](const auto& slot) { return slot->isLoaded; })) Enter();
}

// Leaves Loading at once, or the next update would start a second entrance. The cards follow each
// other by 0.1 seconds: the first grows at 0.5, the ninth at 0.5 + 0.8 = 1.3 and is done at 1.55,
// so the cursor and the input come at 1.85, when nothing moves any more.
void UIStarterSelection::Enter() {
    CURRENT_MODE = Animating;
    ui_bar->SetActive(true);
    ui_title->SetActive(true);
    Sequence entrance(*this);
    entrance.Insert(0, Tween::Move(*ui_title, ui_state_showing->GetAnchoredPosition(*ui_title), 0.4f));
    entrance.Insert(0.35, Tween::Scale(*ui_bar, 1, 0.4f));
    for (size_t i = 0; i < slots.size(); ++i) {
        entrance.Insert(0.5 + 0.1 * static_cast<double>(i), Tween::Scale(slots[i]->Owner(), 1, 0.25f));
    }
    entrance.CallAt(1.85, [this] {
        ui_cursor->Rect().SetPosition(currentlySelectedSlot->Rect().Position());
        ui_cursor->SetActive(true);
        // One breath takes 1.2 seconds, 0.6 up to 1.03 and 0.6 back to 1, so a loop ends at the
        // size from which the next one starts.
        Sequence(*ui_cursor)
            .Append(Tween::Scale(*ui_cursor, 1.03f, 0.6f))
            .Append(Tween::Scale(*ui_cursor, 1, 0.6f))
            .SetLoops(-1);
        CURRENT_MODE = Browsing;
        ShowHints();
    });
}

// A step to a neighbour ends the update, so a confirming press in the same frame is not read. A
// tap does both at once: it selects the card, if it is another one, and opens it.
void UIStarterSelection::UpdateBrowsing() {
    if (WidgetSlotStarter* next = FindChosenNeighbour()) return Select(*next);
    WidgetSlotStarter* tapped = FindTappedSlot();
    if (tapped != nullptr && tapped != currentlySelectedSlot.Get()) Select(*tapped);
    if (tapped != nullptr || ManagerInput::ACTION_JUST_PRESSED()) OpenConfirmation();
}

WidgetSlotStarter* UIStarterSelection::FindChosenNeighbour() const {
    constexpr std::pair<Direction, Side> Sides[] = {{Direction::Right, Side::Right},
                                                    {Direction::Left, Side::Left},
                                                    {Direction::Up, Side::Up},
                                                    {Direction::Down, Side::Down}};
    for (const auto& [direction, side] : Sides) {
        // The first pressed direction in the order of Sides decides. If it has no neighbour the
        // answer is none, even when another direction is pressed too, and UpdateBrowsing goes on
        // to taps and the action button.
        if (ManagerInput::DPAD_JUST_PRESSED(direction)) return currentlySelectedSlot->Neighbour(side);
    }
    return nullptr;
}

WidgetSlotStarter* UIStarterSelection::FindTappedSlot() const {
    if (!Configuration::IsGameplayPlatformMobile()) return nullptr;
    const auto found = std::ranges::find_if(slots, [](const auto& slot) { return slot->CheckMobileTrigger(); });
    return found == slots.end() ? nullptr : found->Get();
}

// OpenConfirmation reads the selected slot, so a tapped card has to pass through here before it is
// opened.
void UIStarterSelection::Select(WidgetSlotStarter& slot) {
    currentlySelectedSlot = &slot;
    ui_cursor->Rect().SetPosition(slot.Rect().Position());
    slot.Greet();
    SFX::PlayGenericCursorMove();
}

// Chooses by CURRENT_MODE, so callers set the mode first.
void UIStarterSelection::ShowHints() {
    if (CURRENT_MODE == Confirming) return ui_visor->SetBottomBlocks({{"A", {Texts, 6}}, {"B", {Texts, 7}}});
    ui_visor->SetBottomBlocks({{"A", {Texts, 5}}});
}

// --- The chosen one up close

std::vector<Object*> UIStarterSelection::ConfirmationParts() const {
    // The order counts: OpenConfirmation matches these with its Arrivals by index, so a new part
    // needs a time of its own there.
    return {confirmationGround.Get(), confirmationDescriptionBox.Get(), confirmationQuestionBox.Get(),
            confirmationNO.Get(), confirmationYES.Get()};
}

void UIStarterSelection::OpenConfirmation() {
    constexpr double Arrivals[] = {0.35, 0.5, 0.5, 0.6, 0.7};  // of the parts
    CURRENT_MODE = Animating;
    // With a cursor, "no" is marked at first, so pressing the action button twice in haste doesn't
    // take the creature. Without one, "yes" is the answer that the action button gives.
    confirmationCursorIndex = ManagerInput::IsCursorWanted() ? 0 : 1;
    RefreshConfirmationCursor();
    confirmationViewport->SetActive(true);
    confirmationBackgroundDisplay->SetColor({0, 0, 0, 0});
    const std::vector<Object*> parts = ConfirmationParts();
    // The parts start from their hidden places and are switched on there, before the sequence
    // moves them in. The last one sets out at 0.7 and arrives at 1.25; input opens at 1.35.
    ui_state_hidden->RestoreTargets(parts, Activation::Activate);
    ShowBody(*currentlySelectedSlot->data);
    ShowWords(*currentlySelectedSlot->data);

    Sequence arrival(*this);
    arrival.Insert(0, Tween::Fade(*confirmationBackgroundDisplay, DimmedAlpha, 0.5f));
    for (size_t i = 0; i < parts.size(); ++i) {
        arrival.Insert(Arrivals[i], Tween::Move(*parts[i], ui_state_showing->GetAnchoredPosition(*parts[i]), 0.55f));
    }
    // ShowBody leaves the skeleton disabled, and an earlier close-up has switched its object off,
    // so both have to be turned on again for the creature to be seen.
    arrival.CallAt(0.1, [this] {
        confirmationSkeleton->Owner().SetActive(true);
        confirmationSkeleton->SetEnabled(true);
    });
    arrival.CallAt(0.5, [this] { SFX::PlayGrunt(*currentlySelectedSlot->data); });
    arrival.CallAt(1.35, [this] {
        CURRENT_MODE = Confirming;
        ShowHints();
    });
    SFX::PlayGenericSelect();
}

// Borrows the body that the card already holds. Randomized species are only shrunk here, never
// enlarged: a body of 800 units with a frontScale of 2 is 1600 tall, so the adjustment is 1000 /
// 1600 = 0.625 and the scale 2 * 48 * 0.625 = 60. One that is 900 tall keeps its size. Without a
// body the height is 0 and the adjustment stays 1, which also avoids a division by zero.
void UIStarterSelection::ShowBody(const DatabaseMonsters::Entry& species) {
    confirmationSkeleton->SetEnabled(false);
    confirmationSkeleton->SetData(currentlySelectedSlot->skeleton->GetData());
    confirmationSkeleton->Play("idle", true);
    const auto& body = confirmationSkeleton->GetData();
    const float height = body ? body->Size().y * species.bodyInfo.frontScale : 0;
    const float adjustment = shouldRanzomize && height > TallestRandomized ? TallestRandomized / height : 1;
    confirmationSkeleton->Rect().SetScale(species.bodyInfo.frontScale * LargeBodyScale * adjustment);
}

void UIStarterSelection::ShowWords(const DatabaseMonsters::Entry& species) {
    confirmationDescriptionLabel->SetText(species.GetLocalizedDescription());
    confirmationNameLabel->SetText(Text::Upper(species.GetLocalizedName()));
    const DatabaseElements::Entry* sign = species.GetElementData();
    // A species without element data is passed on with a null icon.
    IconDisplay::Show(*confirmationElement, sign ? sign->GetIcon("circular") : nullptr, ElementSize);
}

// For fingers the colour tells which button goes on.
void UIStarterSelection::RefreshConfirmationCursor() {
    // Without a cursor "yes" is marked whatever the index says. The comparison below gives the
    // sprite's index: with 1 marked, "no" gets sprite 0 and "yes" sprite 1.
    const int32_t marked = ManagerInput::IsCursorWanted() ? confirmationCursorIndex : 1;
    const Ref<Object> buttons[] = {confirmationNO, confirmationYES};
    for (int32_t i = 0; i < 2; ++i) {
        if (Image* image = buttons[i]->Get<Image>()) image->SetSprite(confirmationButtonSprites[marked == i]);
    }
}

// A tap is turned into a cursor position first, so that fingers and buttons share the decision in
// the last line. Going back is asked before that and wins over a "yes" in the same frame.
void UIStarterSelection::UpdateConfirming() {
    const bool isYesTapped = ScreenInput::Tapped(confirmationYES);
    const bool isTapped = isYesTapped || ScreenInput::Tapped(confirmationNO);
    if (isTapped) {
        confirmationCursorIndex = isYesTapped ? 1 : 0;
        RefreshConfirmationCursor();
    }
    if (ScreenInput::Back()) return Cancel();
    if (ManagerInput::DPAD_JUST_PRESSED(Direction::Left) || ManagerInput::DPAD_JUST_PRESSED(Direction::Right)) {
        // With two buttons, left and right both just swap 0 and 1, so the cursor wraps around at
        // either end.
        confirmationCursorIndex = 1 - confirmationCursorIndex;
        SFX::PlayGenericCursorMove();
        return RefreshConfirmationCursor();
    }
    if (!isTapped && !ManagerInput::ACTION_JUST_PRESSED()) return;
    confirmationCursorIndex == 1 ? TakeStarter() : Cancel();
}

void UIStarterSelection::Cancel() {
    CURRENT_MODE = Animating;
    HideConfirmation();
    // The close-up is switched off at 0.55 by HideConfirmation. Browsing has to return after that,
    // or a quickly reopened close-up would be switched off by the end of the old departure.
    Tween::After(*this, 0.6, [this] {
        CURRENT_MODE = Browsing;
        ShowHints();
    });
    SFX::PlayGenericBack();
}

// Shared by cancelling and taking. The parts are set to their shown places first, so that they
// leave from there, and the viewport goes off only after the moves of 0.45 seconds are over.
void UIStarterSelection::HideConfirmation() {
    const std::vector<Object*> parts = ConfirmationParts();
    ui_state_showing->RestoreTargets(parts, Activation::Activate);
    Sequence departure(*this);
    departure.Insert(0, Tween::Fade(*confirmationBackgroundDisplay, 0, 0.45f));
    for (Object* part : parts) {
        departure.Insert(0, Tween::Move(*part, ui_state_hidden->GetAnchoredPosition(*part), 0.45f));
    }
    departure.CallAt(0.55, [this] {
        confirmationViewport->SetActive(false);
        confirmationSkeleton->SetEnabled(false);
        confirmationSkeleton->Owner().SetActive(false);
    });
}

// --- Taking it

void UIStarterSelection::TakeStarter() {
    // Leaving Confirming first keeps a further press from giving a second creature; nothing on
    // this path sets another mode. The gift is made before the animations, so it doesn't depend on
    // their coming to an end.
    CURRENT_MODE = Animating;
    Receive(*currentlySelectedSlot->data);
    HideConfirmation();
    Leave();
    SFX::PlayGenericMenuClose();
}

// Runs alongside HideConfirmation. The background takes longest, 0.8 seconds, and the ninth card
// is gone at 0.4 + 0.25 = 0.65, so at 1.5 both departures are over and the screen can close.
void UIStarterSelection::Leave() {
    ui_cursor->SetActive(false);
    ui_visor->Hide();
    Sequence departure(*this);
    departure.Insert(0, Tween::ScaleY(*ui_bar, 0, 0.5f));
    departure.Insert(0, Tween::MoveBy(*ui_title, {-TitleWay, 0}, 0.4f));
    departure.Insert(0, Tween::Fade(*ui_background, 0, 0.8f));
    for (size_t i = 0; i < slots.size(); ++i) {
        departure.Insert(0.05 * static_cast<double>(i), Tween::Scale(slots[i]->Owner(), 0, 0.25f));
    }
    departure.CallAt(1.5, [this] { Close(); });
}

void UIStarterSelection::Close() {
    // The map is asked to close the screen; with no map set, nothing happens here.
    if (mapManager) mapManager->screens.StarterSelectionMenuRequestsClose(*this);
}
