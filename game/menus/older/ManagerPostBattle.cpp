/*
 * Shows what a won battle brought and leads the player through the windows that follow from it.
 * Execute applies the experience, and ShowCard then puts level-ups and new skills into actionQueue
 * while the cards and coins are animated. Each accepted press of the next button takes one entry
 * from the queue and opens its window, and an empty queue closes the screen. currentState decides
 * which input counts, above all while a skill is being replaced or a question is open. The
 * completion callback runs last, once the background has faded.
 */
#include "game/menus/older/ManagerPostBattle.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScrambledText.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIUtilities.h"
#include "game/ui/widgets/GenericBar.h"

namespace {

constexpr const char* WindowTween = "POST-BATTLE";
// Kept apart from the window tweens so that NextButtonPressed can finish the counting alone.
constexpr const char* CountingTween = "POST-BATTLE-EXP-WINDOW";
constexpr const char* NextButtonPlace = "postBattleNextButton";
constexpr const char* NewSkillPlace = "newSkillWindow";
constexpr const char* ResultTexts = "ui-patch-4/older";
constexpr int DiscardQuestion = 18, ReplaceQuestion = 19;
constexpr int ResultsDialogOrder = 700;
constexpr float WindowScale = 0.85f;
constexpr Vec2 BesideRow{550, 0};
constexpr Color Magenta{1, 0, 1, 1};

Tween RollIn(Label& label, std::string text, double seconds) {
    return ScrambledText::Type(label, std::move(text), seconds,
                               [&label](std::string_view typed) { label.SetText(typed); });
}

Tween Grow(Object& window, double seconds) {
    // A window may be asked to grow while ShrinkAway is still closing it, as when one member's
    // level-up follows another's. Without this the old tween would work against the new one and
    // switch the window off at its end.
    Tween::Kill(window);
    Panel::Appear(window);
    window.Rect().SetScale(0);
    return Tween::Scale(window, WindowScale, seconds);
}

void ShrinkAway(Object& window, double seconds) {
    // The window is switched off after it has shrunk, so the movement stays visible. One that is
    // already inactive is left alone.
    if (window.IsActive()) Tween::Scale(window, 0, seconds).OnEnd([&window] { window.SetActive(false); });
}

std::string LevelText(const Unit& unit) {
    return fmt::format("<color=#ffc000>Lv</color> {}", unit.level);
}

void ShowNameAndLevel(const Object& card, Unit& unit) {
    ChildViews::SetText(card, "name", Text::Upper(unit.GetNickname()));
    ChildViews::SetText(card, "level", LevelText(unit));
}

void FillBarOf(const Object& card, const char* name, int32_t value, int32_t most, const Color& color, float seconds) {
    if (GenericBar* bar = ChildViews::Find<GenericBar>(card, name)) bar->Refresh(value, most, color, seconds);
}

// The prefix is joined to the stat names, so "statsbox/old" fills "statsbox/oldHP",
// "statsbox/oldMP" and so on. One function thus serves both columns of the level-up window.
void ShowStatColumn(const Object& window, const std::string& prefix, Unit& unit) {
    ChildViews::SetText(window, prefix + "HP", std::to_string(unit.GetMaxHP()));
    ChildViews::SetText(window, prefix + "MP", std::to_string(unit.GetMaxSTA()));
    ChildViews::SetText(window, prefix + "ATK", std::to_string(unit.GetATK()));
    ChildViews::SetText(window, prefix + "DEF", std::to_string(unit.GetDEF()));
    ChildViews::SetText(window, prefix + "SPD", Numbers::ToText(unit.GetSPD()));
}

}  // namespace

void ManagerPostBattle::Declare(Fields<ManagerPostBattle>& fields) {
    fields("background", &ManagerPostBattle::background);
    fields("expWindow", &ManagerPostBattle::expWindow);
    fields("levelUpWindow", &ManagerPostBattle::levelUpWindow);
    fields("newSkillWindow", &ManagerPostBattle::newSkillWindow);
    fields("replaceSkillWindow", &ManagerPostBattle::replaceSkillWindow);
    fields("nextButton", &ManagerPostBattle::nextButton);
    fields("replaceCursor", &ManagerPostBattle::replaceCursor);
    fields("slots", &ManagerPostBattle::slots);
    fields("replaceSkillSlots", &ManagerPostBattle::replaceSkillSlots);
    fields("earnedCoinsLabel", &ManagerPostBattle::earnedCoinsLabel);
    fields("totalCoinsLabel", &ManagerPostBattle::totalCoinsLabel);
    fields.Action("NextButtonPressed", &ManagerPostBattle::NextButtonPressed);
}

// --- Experience and coins

void ManagerPostBattle::Execute(std::shared_ptr<BattleRewards> ledger, PostBattleCompletionAction done) {
    if (currentState == State::CLOSING) return;
    rewards = std::move(ledger);
    CompletionAction = std::move(done);
    // Must come before the cards are shown, because ShowCard reads the results of this step and
    // the units' new levels.
    rewards->ApplyExperience();
    ui_confirmation.sortingOrder = ResultsDialogOrder;
    // Both places are recorded before anything moves. The button is lowered by 500 just below and
    // CountCoins brings it back, while ShowReplacement pushes the skill window aside and
    // ShowNewSkill restores it.
    Utilities::RecordAnchoredPosition(*nextButton, NextButtonPlace);
    Utilities::RecordAnchoredPosition(*newSkillWindow, NewSkillPlace);
    Utilities::TranslateAnchoredPositionY(*nextButton, -500);
    background->SetColor({0, 0, 0, 0});
    Tween::Fade(*background, 0.5f, 0.3);

    expWindow->SetActive(true);
    Sequence counting(*this);
    counting.SetId(CountingTween)
        .Append(Tween::Scale(*expWindow, 1.15f, 0.2).SetEase(Ease::Linear))
        .Append(Tween::Scale(*expWindow, 1, 0.1).SetEase(Ease::Linear));
    for (size_t i = 0; i < slots.size(); ++i) {
        // Cards beyond the size of the party are switched off and get no follow-ups.
        slots[i]->SetActive(i < rewards->party->units.size());
        if (slots[i]->IsActive()) ShowCard(i, counting);
    }
    CountCoins(counting);
}

void ManagerPostBattle::ShowCard(size_t index, Sequence& counting) {
    Object& card = *slots[index];
    Unit& unit = *rewards->party->units[index];
    const Unit::ExperienceApplicationResult& result = rewards->experienceApplicationResults[index];
    const bool hasGrown = result.levelUps > 0;
    // The cards appear one after another, 0.15 seconds apart: the first at 0.5, the third at 0.5 +
    // 0.3 = 0.8.
    const double at = 0.5 + 0.15 * static_cast<double>(index);
    ShowNameAndLevel(card, unit);
    ChildViews::SetActive(card, "levelup", hasGrown);
    ChildViews::SetActive(card, "exp", !hasGrown);
    card.Rect().SetScale(0);
    counting.Insert(at, Tween::Scale(card, 1, 0.2));
    if (!hasGrown) {
        ChildViews::SetText(card, "exp", fmt::format("{}<color=#FFFFFF>/</color>{}", unit.exp, unit.nextEXP));
        Label* received = ChildViews::Find<Label>(card, "received");
        // A fainted member, or one that earned nothing, gets no "+XP" text.
        if (received != nullptr && unit.hp > 0 && rewards->experience[index] > 0)
            counting.Insert(at, RollIn(*received, fmt::format("+{}XP", rewards->experience[index]), 0.5));
        return FillBarOf(card, "expbar", unit.exp, unit.nextEXP, Magenta, 0.7f);
    }
    // After a level-up the bar is simply shown full, as 1 of 1, in place of the progress towards
    // the next level.
    FillBarOf(card, "expbar", 1, 1, Magenta, 0.35f);
    // One entry per member, however many levels were gained. The order of the queue is the order
    // of the windows: a member with a full skill list who learns two skills queues LevelUp, Skill,
    // Replace, Skill, Replace.
    actionQueue.push_back({FollowUp::Kind::LevelUp, index});
    for (const DatabaseSkills::Entry* skill : result.newSkills) {
        if (skill == nullptr) continue;
        actionQueue.push_back({FollowUp::Kind::Skill, index, skill});
        if (std::ssize(unit.skills) >= Unit::MostSkills) actionQueue.push_back({FollowUp::Kind::Replace, index, skill});
    }
}

// Works on the labels alone. With 120 coins in the wallet and 30 earned, the total starts at "120"
// and rolls to "150".
void ManagerPostBattle::CountCoins(Sequence& counting) {
    const int64_t coins = SaveData::current->wallet.coins;
    earnedCoinsLabel->SetText("");
    totalCoinsLabel->SetText(std::to_string(coins));
    // The total rolls from 1 to 2.6 seconds, but the button is back by 1.7, so the player can move
    // on before the counting ends.
    counting.Insert(0.6, RollIn(*earnedCoinsLabel, fmt::format("+{}", rewards->coins), 0.8))
        .Insert(1, RollIn(*totalCoinsLabel, std::to_string(coins + rewards->coins), 1.6))
        .Insert(1.3,
                Tween::Move(*nextButton, Utilities::GetRecordedAnchoredPositonn(NextButtonPlace), 0.4).SetSnapping());
}

// --- From window to window

void ManagerPostBattle::Update() {
    // There are no rewards until Execute has been called, and input before that is ignored.
    if (rewards == nullptr || currentState == State::TRANSITIONING || currentState == State::CLOSING) return;
    if (currentState == State::REPLACE_SKILL_WINDOW) return UpdateReplacement();
    // An open dialog gets the input first, so that the press which answers it doesn't also move to
    // the next window.
    if (ui_confirmation.UpdateControl()) return;
    if (ManagerInput::ACTION_JUST_PRESSED() || ManagerInput::BACK_JUST_PRESSED()) NextButtonPressed();
}

void ManagerPostBattle::NextButtonPressed() {
    // A question must be answered in its dialog; the button can't step past it.
    if (currentState == State::CLOSING || currentState == State::CONFIRMATION) return;
    // Brings the cards, numbers and button to their final state at once if the player moves on
    // early.
    Tween::Kill(CountingTween, TweenEnd::FinishAndCall);
    if (actionQueue.empty()) return CloseScreen();
    if (currentState == State::REPLACE_SKILL_WINDOW)
        return AskToLeaveReplacement(GameStrings::Get(ResultTexts, DiscardQuestion), [] {});
    if (currentState == State::EXPERIENCE_WINDOW) ShrinkAway(*expWindow, 0.4);
    // Copied, because pop_front destroys the entry that front refers to.
    const FollowUp next = actionQueue.front();
    actionQueue.pop_front();
    if (next.kind == FollowUp::Kind::LevelUp) return ShowLevelUp(next.partyIndex);
    if (next.kind == FollowUp::Kind::Skill) return ShowNewSkill(*next.skill);
    ShowReplacement(next);
}

void ManagerPostBattle::ShowLevelUp(size_t index) {
    Unit& unit = *rewards->party->units[index];
    const UnitPtr& original = rewards->experienceApplicationResults[index].originalUnitBeforeLevelUp;
    // Without a copy from before the level-up the unit is compared with itself, and both columns
    // show the same numbers.
    Unit& before = original != nullptr ? *original : unit;
    // The window may still be open from the previous member's last skill.
    newSkillWindow->SetActive(false);
    ChildViews::SetText(*levelUpWindow, "beforeLevel", LevelText(before));
    ChildViews::SetText(*levelUpWindow, "afterLevel", LevelText(unit));
    if (const Object* card = levelUpWindow->Find("slot")) {
        ShowNameAndLevel(*card, unit);
        FillBarOf(*card, "hpbar", unit.GetHP(), unit.GetMaxHP(), {0, 1, 0, 1}, 0.5f);
        ChildViews::SetText(*card, "hp", fmt::format("{}/{}", unit.GetHP(), unit.GetMaxHP()));
        ChildViews::SetText(*card, "mp", fmt::format("{}<color=#ffffff>/</color>{}", unit.GetSTA(), unit.GetMaxSTA()));
    }
    ShowStatColumn(*levelUpWindow, "statsbox/old", before);
    ShowStatColumn(*levelUpWindow, "statsbox/new", unit);
    Grow(*levelUpWindow, 0.4);
    currentState = State::LEVEL_UP_WINDOW;
}

void ManagerPostBattle::ShowNewSkill(const DatabaseSkills::Entry& skill) {
    ShrinkAway(*levelUpWindow, 0.3);
    // An earlier replacement may have left the window pushed to the side.
    Utilities::RestoreAnchoredPosition(*newSkillWindow, NewSkillPlace);
    Grow(*newSkillWindow, 0.3).SetId(WindowTween);
    ChildViews::SetText(*newSkillWindow, "name", skill.GetLocalizedName());
    ChildViews::SetText(*newSkillWindow, "descriptionarea/label", skill.GetLocalizedDescription());
    currentState = State::NEW_SKILL_WINDOW;
}

void ManagerPostBattle::CloseScreen() {
    // Set first, because Execute, Update and NextButtonPressed all turn back in this state.
    // Nothing can then reopen a window or start the closing twice.
    currentState = State::CLOSING;
    Tween::Kill(CountingTween);
    Panel::Leave(*nextButton);
    for (const Ref<Object>& window : {expWindow, newSkillWindow, replaceSkillWindow, levelUpWindow})
        ShrinkAway(*window, 0.4);
    // The fade takes 0.6 seconds and the windows shrink in 0.4, so the callback comes after they
    // are gone.
    Tween::Fade(*background, 0, 0.6).OnEnd(CompletionAction);
}

// Stops the tweens under the two ids. The state, the queue and the background's fade are left as
// they are, and the completion callback isn't called.
void ManagerPostBattle::Kill() {
    Tween::Kill(WindowTween);
    Tween::Kill(CountingTween);
}

// --- A new skill in the place of an old one

void ManagerPostBattle::ShowReplacement(const FollowUp& replacement) {
    // The unit and the skill are kept in fields because the choice is made in later updates, after
    // the queue entry is gone.
    incomingReplacingSkillUnit = rewards->party->units[replacement.partyIndex];
    incomingReplacingSkill = replacement.skill->id;
    Tween::MoveX(*newSkillWindow, 600, 0.5).SetId(WindowTween);
    const std::vector<int32_t>& skills = incomingReplacingSkillUnit->skills;
    for (size_t i = 0; i < replaceSkillSlots.size(); ++i) {
        const DatabaseSkills::Entry* skill = i < skills.size() ? DatabaseSkills::GetEntry(skills[i]) : nullptr;
        replaceSkillSlots[i]->SetActive(skill != nullptr);
        if (skill == nullptr) continue;
        ChildViews::SetText(*replaceSkillSlots[i], "name", skill->GetLocalizedName());
        ChildViews::SetText(*replaceSkillSlots[i], "description", skill->GetLocalizedDescription());
    }
    Grow(*replaceSkillWindow, 0.3);
    MoveReplaceCursor(0);
    currentState = State::REPLACE_SKILL_WINDOW;
}

void ManagerPostBattle::UpdateReplacement() {
    if (ManagerInput::ACTION_JUST_PRESSED()) {
        SFX::PlayGenericSelect();
        AskToLeaveReplacement(GameStrings::Get(ResultTexts, ReplaceQuestion), [this] {
            // The cursor is read when the player agrees. It can't have moved since the question,
            // as UpdateReplacement doesn't run during confirmation.
            incomingReplacingSkillUnit->skills[static_cast<size_t>(replaceCursorIndex)] = incomingReplacingSkill;
        });
    } else if (ManagerInput::BACK_JUST_PRESSED()) {
        SFX::PlayGenericBack();
        NextButtonPressed();
    } else if (const int step = ScreenInput::ListStep(); step != 0) {
        SFX::PlayGenericCursorMove();
        MoveReplaceCursor(replaceCursorIndex + step);
    }
}

void ManagerPostBattle::MoveReplaceCursor(int32_t to) {
    const auto rows = std::min(static_cast<int32_t>(replaceSkillSlots.size()), Unit::MostSkills);
    // Adding the number of rows makes the cursor wrap both ways. With 4 rows, -1 becomes 3 and 4
    // becomes 0. There must be at least one row, and a step may not go back by more than all the
    // rows.
    replaceCursorIndex = (to + rows) % rows;
    const Vec2 row = replaceSkillSlots[static_cast<size_t>(replaceCursorIndex)]->Rect().Position();
    replaceCursor->Rect().SetPosition(row + BesideRow);
}

void ManagerPostBattle::AskToLeaveReplacement(std::string_view question, std::function<void()> agreed) {
    currentState = State::CONFIRMATION;
    // The order matters: the change to the skills is made first, then the windows leave, and the
    // state must be IDLE before NextButtonPressed, which ignores calls during confirmation.
    // Declining returns to the list with the cursor where it was.
    const auto leave = [this, agreed = std::move(agreed)] {
        agreed();
        for (const Ref<Object>& window : {newSkillWindow, replaceSkillWindow}) Panel::Leave(*window);
        currentState = State::IDLE;
        NextButtonPressed();
    };
    ui_confirmation.Warn(question, {.then = leave}, {.then = [this] { currentState = State::REPLACE_SKILL_WINDOW; }});
}
