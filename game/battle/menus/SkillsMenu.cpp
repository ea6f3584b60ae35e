/*
 * Shows the skills of the player's fielded creature and turns the chosen one into the action of
 * the turn. SkillsButtonPressed fills the box and sets the cursor, UpdateControl finds a slot from
 * taps, steps or the confirm button, and SkillButtonPressed closes the menu and passes the skill
 * on. All of them look slots up through SkillIn, where null stands for an empty slot. The card
 * with the details follows the cursor, or on phones the finger that holds a button.
 */
#include "game/battle/menus/SkillsMenu.h"

#include "engine/core/Time.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/rules/SkillCost.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr int32_t Slots = Unit::MostSkills;
constexpr Vec2 SkillCursorOffset{-460, 6};
constexpr float WatermarkAlpha = 0.2f;
constexpr double ReadingSeconds = 0.4;

void ShowIcon(Image& image, const SpritePtr& icon) {
    // The width of the image sets the size, so each place in the layout decides how large its icon
    // gets.
    IconDisplay::Show(image, icon, image.Rect().Size().x);
}

}  // namespace

void SkillsMenu::Declare(Fields<SkillsMenu>& fields) {
    fields("skillsBox", &SkillsMenu::skillsBox);
    fields("skillCursor", &SkillsMenu::skillCursor);
    fields("skillKey", &SkillsMenu::skillKey);
    fields("skillButtons", &SkillsMenu::skillButtons).Count(Slots, Slots);
    fields("widget_infoSkill", &SkillsMenu::widget_infoSkill);
    fields("sprite_skillSlotNormal", &SkillsMenu::sprite_skillSlotNormal);
    fields("sprite_skillSlotHighlighted", &SkillsMenu::sprite_skillSlotHighlighted);
    fields("costColor", &SkillsMenu::costColor);
    fields("tooCostlyColor", &SkillsMenu::tooCostlyColor);
    // RefreshSkillsBox finds these children by name in every button, so a name changed here has to
    // change there too.
    for (const char* child : {"name", "cost", "stamina", "element", "badge"}) {
        fields.Child(std::string("skillsBox/skill-0/") + child);
    }
}

const DatabaseSkills::Entry* SkillsMenu::SkillIn(int32_t slot) const {
    const std::vector<int32_t>& known = Rules().GetState().Fielded(BattleSide::Player).skills;
    // Any number is allowed: -1 and slots past the last known skill give null, and callers use
    // that to mean nothing.
    const bool isFilled = slot >= 0 && slot < static_cast<int32_t>(known.size());
    return isFilled ? DatabaseSkills::GetEntry(known[static_cast<size_t>(slot)]) : nullptr;
}

// ---- Opening and closing

void SkillsMenu::SkillsButtonPressed() {
    // Where the battle forbids skills, the press is ignored and the action menu stays.
    if (!Rules().GetState().profile.canUseSkills) return;
    BattleMenus& menus = *Manager().menus;
    Manager().ReportMoment(StoryMoment::SkillsOpened);
    SetStatus(BattleUIStatus::SKILLS_MENU);
    menus.curtains->ShowSkills(BattleMenus::CurtainSeconds);
    menus.actions->Hide();
    menus.SayWhatNow();
    Panel::Show(*menus.backButton, true);
    // Whoever fights now may know fewer skills than the last one.
    optionSkillIndex_ = SkillIn(lastSkillSlotIndex_) != nullptr ? lastSkillSlotIndex_ : 0;
    Panel::Show(*skillsBox, true);
    // Needs optionSkillIndex_ to be settled, as the cursor's refresh below picks the highlighted
    // button and the card by it.
    RefreshSkillsBox();
    RefreshSkillsBoxCursor();
    SFX::PlayGenericCursorMove();
    // In the lesson the overlay for cancelling isn't offered.
    if (Rules().GetState().infoScene.is_tutorial_capture) return;
    UICancellationOverlayMobile::Show(UICancellationOverlayMobile::ButtonPlacement::TOP_RIGHT_BATTLE_SKILL, 0.2f);
}

void SkillsMenu::Hide(float backButtonSeconds) {
    Panel::Show(*skillsBox, false);
    // No slot has the number -1, so this hides the card.
    PopulateSkillInfo(-1);
    Manager().menus->ClearStage();
    UICancellationOverlayMobile::Hide(backButtonSeconds);
}

void SkillsMenu::CancelSkillsMenu() {
    // Cancelling leaves lastSkillSlotIndex_ alone, so the menu opens next time on the skill last
    // used and not on the one last looked at.
    Hide(0.2f);
    Manager().menus->ReturnToActionMenu();
    Manager().ReportMoment(StoryMoment::SkillsLeft);
    SFX::PlayGenericBack();
}

void SkillsMenu::SkillButtonPressed(int32_t slot) {
    const DatabaseSkills::Entry* skill = SkillIn(slot);
    // A press on an empty slot does nothing and leaves the menu open.
    if (skill == nullptr) return;
    lastSkillSlotIndex_ = slot;
    Hide(0);
    SFX::PlayGenericSelect();
    Manager().ReportMoment(StoryMoment::SkillChosen);
    Manager().PlayerActionReady(BattleAction::Skill(skill->id));
}

// ---- Input

void SkillsMenu::UpdateControl() {
    // When the finger has only been reading a card, its release is not looked at as a tap.
    const int tapped = FollowFinger() ? -1 : ScreenInput::TappedOf(skillButtons);
    const int step = ScreenInput::ListStep();
    if (tapped >= 0 || step != 0) {
        // Adding Slots keeps the sum from going negative: from slot 0 a step of -1 leads to the
        // last slot, and from there a step of 1 leads to 0. Empty slots aren't skipped.
        optionSkillIndex_ = tapped >= 0 ? tapped : (optionSkillIndex_ + step + Slots) % Slots;
        RefreshSkillsBoxCursor();
    }
    // A step only moves the cursor. Should a tap or confirmation come in the same frame, nothing
    // is chosen.
    if (step != 0) return SFX::PlayGenericCursorMove();
    if (tapped >= 0 || ScreenInput::Confirm()) return SkillButtonPressed(optionSkillIndex_);
    if (ScreenInput::Back() || ManagerInput::SHOULDER_RIGHT_JUST_PRESSED()) {
        SFX::PlayGenericBack();
        CancelSkillsMenu();
    }
}

// The card takes its time, so it doesn't flash up at each tap. True when the finger leaves a skill whose card was there
// for long enough to be read: that chooses nothing.
bool SkillsMenu::FollowFinger() {
    if (!Configuration::IsGameplayPlatformMobile()) return false;
    // With no button held this is the end of the list, so the slot is one past the last button and
    // stands for no finger at all.
    const auto held = std::ranges::find_if(skillButtons, MobileButtonController::IsBeingHeld<Object>);
    const auto slot = static_cast<int32_t>(held - skillButtons.begin());
    // Only a change goes on from here, so the time and the card stay untouched while the finger
    // rests.
    if (std::exchange(heldSlot_, slot) == slot) return false;
    Object& card = widget_infoSkill->Owner();
    const bool isReading = Panel::IsShown(card);
    PopulateSkillInfo(slot);
    // The card appears slowly only if it was hidden. Sliding from one skill to another swaps its
    // text at once.
    if (!isReading && Panel::IsShown(card)) Panel::Appear(card, 0.1, 0.15);
    // The clock restarts with every change of slot, so only the last held button counts. Lifting
    // the finger after 0.5 seconds gives true, after 0.2 false, and the tap then chooses the
    // skill.
    const double seconds = Time::Now() - std::exchange(heldSince_, Time::Now());
    return held == skillButtons.end() && seconds >= ReadingSeconds;
}

// ---- What is shown

// A skill that the creature can't pay for can be chosen all the same: the creature then rests.
void SkillsMenu::RefreshSkillsBox() {
    Unit& unit = Rules().GetState().Fielded(BattleSide::Player);
    for (int32_t slot = 0; slot < Slots; ++slot) {
        const Object& button = *skillButtons[static_cast<size_t>(slot)];
        const DatabaseSkills::Entry* skill = SkillIn(slot);
        // An empty slot costs 0, which also keeps its price from getting the warning color below.
        const int32_t cost = skill != nullptr ? SkillCost::For(unit, *skill) : 0;
        button.Get<Image>()->SetAlpha(skill != nullptr ? 1 : 0.5f);
        button.Find("name")->Get<Label>()->SetText(skill != nullptr ? skill->GetLocalizedName() : "");
        button.Find("stamina")->SetActive(skill != nullptr);
        Label& price = *button.Find("cost")->Get<Label>();
        price.SetText(skill != nullptr ? std::to_string(cost) : "");
        // A cost equal to the stamina can still be paid: with 5 left, 5 has the normal color and 6
        // the other.
        price.SetColor(cost > unit.GetSTA() ? tooCostlyColor : costColor);

        const auto icon = [skill](const char* variant) {
            // Null for an empty slot goes to ShowIcon as well, so a slot doesn't keep the icon of
            // a creature fielded before.
            return skill != nullptr ? Cache::GetElementIconSprite(skill->element, variant) : nullptr;
        };
        Image& watermark = *button.Find("element")->Get<Image>();
        ShowIcon(watermark, icon("minimal"));
        watermark.SetAlpha(WatermarkAlpha);
        ShowIcon(*button.Find("badge")->Get<Image>(), icon("circular"));
    }
}

void SkillsMenu::RefreshSkillsBoxCursor() {
    const Ref<Object> chosen = skillButtons[static_cast<size_t>(optionSkillIndex_)];
    for (const Ref<Object>& button : skillButtons) {
        button->Get<Image>()->SetSprite(button == chosen ? sprite_skillSlotHighlighted : sprite_skillSlotNormal);
    }
    // Set from the button's own position, so the cursor follows the layout: 460 to its left and 6
    // higher.
    skillCursor->Rect().SetPosition(chosen->Rect().Position() + SkillCursorOffset);
    skillKey->SetActive(SkillIn(optionSkillIndex_) != nullptr);
    // On phones the card is hidden here, because FollowFinger shows it only while a button is
    // held.
    PopulateSkillInfo(Configuration::IsGameplayPlatformMobile() ? -1 : optionSkillIndex_);
}

void SkillsMenu::PopulateSkillInfo(int32_t slot) {
    const DatabaseSkills::Entry* skill = SkillIn(slot);
    if (skill != nullptr) {
        widget_infoSkill->Populate(skill);
        const Unit& unit = Rules().GetState().Fielded(BattleSide::Player);
        // Comes after Populate, which is given only the skill. The cost shown is the one for this
        // creature, the same as on the button.
        widget_infoSkill->ui_sta->SetText(std::to_string(SkillCost::For(unit, *skill)));
    }
    Panel::Show(widget_infoSkill->Owner(), skill != nullptr);
}
