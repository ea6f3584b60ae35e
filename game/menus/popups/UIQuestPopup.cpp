/*
 * Shows a quest in a window that springs open, holds it for a reading time and closes it on the
 * player's input. The step field carries the flow: Open ends in Shown and starts the timer,
 * UpdateControl acts in that step alone, and Hide goes through Closing to Closed before the screen
 * is given up.
 */
#include "game/menus/popups/UIQuestPopup.h"

#include "engine/core/Numbers.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/RewardSlots.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/widgets/BodyDisplay.h"

namespace {

constexpr float SecondsToRead = 1.5f;
constexpr float Overshoot = 1.15f;

}  // namespace

void UIQuestPopup::Declare(Fields<UIQuestPopup>& fields) {
    fields("background", &UIQuestPopup::background);
    fields("bodyDisplay", &UIQuestPopup::bodyDisplay).Optional();
    fields("completedMark", &UIQuestPopup::completedMark).Optional();
    fields("dismissHint", &UIQuestPopup::dismissHint).Optional();
    fields("windowRT", &UIQuestPopup::windowRT);
    fields("labelTitle", &UIQuestPopup::labelTitle);
    fields("labelSummary", &UIQuestPopup::labelSummary);
    fields("labelObjective", &UIQuestPopup::labelObjective);
    fields("rewardSlots", &UIQuestPopup::rewardSlots);
}

void UIQuestPopup::Open(const std::string& questID) {
    // The ID arrives as text; anything that isn't a number is looked up as quest 0.
    const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(Numbers::ParseInt(questID).value_or(0));
    if (quest == nullptr) return CloseAsUnknown("quest", questID);
    step = Step::Opening;
    background->SetColor({0, 0, 0, 0});
    // The window starts at no size and grows past its full size to 1.15 before settling at 1.
    windowRT->Rect().SetScale(0);
    Populate(*quest);
    Sequence(*this)
        .Wait(0.1)
        .Append(Tween::Scale(*windowRT, Overshoot, 0.25))
        .Append(Tween::Scale(*windowRT, 1, 0.1))
        .Call([this] {
            // Reached after 0.1 + 0.25 + 0.1 = 0.45 seconds. The timer starts here, so the opening
            // doesn't eat into the reading time.
            step = Step::Shown;
            timer = SecondsToRead;
        })
        .Insert(0.1, Tween::Fade(*background, 0.25f, 0.4))
        .CallAt(0.1, [] { ManagerPostProcessing::Blur(0.7f, 0.5f); });
    if (quest->IsCompleted(*SaveData::current)) SFX::Play("quest-completed");
}

void UIQuestPopup::Populate(const DatabaseQuests::Entry& quest) {
    const DatabaseQuests::Entry::Objective* objective = quest.GetCurrentObjective(*SaveData::current);
    labelTitle->SetText(quest.GetLocalizedTitle());
    labelSummary->SetText(quest.GetLocalizedSummary());
    // A quest without a current objective gets an empty line, which also clears any text left in
    // the label.
    labelObjective->SetText(objective != nullptr ? objective->GetLocalizedText() : "");
    RewardSlots::Show(rewardSlots, quest);
    if (bodyDisplay) BodyDisplay::Show(*bodyDisplay, quest.body, {quest.direction, quest.cyclic});
    if (completedMark) completedMark->SetActive(quest.IsCompleted(*SaveData::current));
}

void UIQuestPopup::UpdateControl() {
    if (step != Step::Shown) return;
    timer -= Time::Delta();
    if (timer > 0) return;
    // UpdateControl comes here each frame once the time is up, so the check keeps the hint from
    // appearing anew every time.
    if (dismissHint && !dismissHint->IsActive()) Panel::Appear(*dismissHint);
    if (!ScreenInput::GoesOn(ScreenInput::Finger::Up)) return;
    Hide();
    SFX::PlayGenericBack();
}

void UIQuestPopup::Hide() {
    // Leaving Shown at once stops further input from starting a second closing sequence.
    step = Step::Closing;
    ManagerPostProcessing::Unblur(0.4f);
    Sequence(*this)
        .Wait(0.1)
        .Append(Tween::Scale(*windowRT, Overshoot, 0.2))
        .Append(Tween::Scale(*windowRT, 0, 0.1))
        .Call([this] {
            // Comes after 0.1 + 0.2 + 0.1 = 0.4 seconds, when the window has shrunk to nothing and
            // the background, faded within 0.3 seconds, is clear.
            step = Step::Closed;
            Close();
        })
        .Insert(0, Tween::Fade(*background, 0, 0.3));
}
