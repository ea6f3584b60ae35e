/*
 * Shows one creature and lets the player move a cursor over its buttons or its cores. Populate
 * fills the parts and resets the cursor; between ActivateControl and DeactivateControl,
 * UpdateControl turns input into a new cursorIndex_ and has RefreshCursor redraw it. Both views
 * share that index, which means a HomeButton in one and a core slot in the other. Which meaning
 * holds is read from whether the home view's object is active, so the view has to be switched
 * before the cursor is drawn.
 */
#include "game/ui/widgets/WidgetInfoUnit.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/HxUtils.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr int32_t CoreSlots = 4;
constexpr float ElementIconSize = 64;
constexpr float SkillIconSize = 75;
constexpr float CoreIconSize = 100;
constexpr float BodyScale = 30 * 0.85f;
constexpr float LargestBodyScale = 66;  // keeps the widest clear of the values, and the tallest of the name
constexpr double SecondsUntilBodyShows = 0.1;
constexpr int32_t Vezizev = 381;
constexpr Vec2 SmallCursorPlace{-125, 0};  // from the middle of a small button
constexpr Color ChosenText{1, 1, 1, 1};
constexpr Color PlainText{0, 0, 0, 1};

// Vezizev hides behind another shape while the story wants it, and is as large as that.
const DatabaseMonsters::Entry* SpeciesForScale(const DatabaseMonsters::Entry& species) {
    // Without a save, or if the other shape's entry cannot be found, the creature keeps its own
    // scale.
    const bool isHidden = species.uniqueID == Vezizev && SaveData::current != nullptr &&
                          SaveData::current->ShouldForcePlayerVezizevToLookLikeDurez();
    const DatabaseMonsters::Entry* shown = isHidden ? DatabaseMonsters::GetEntry("durez") : nullptr;
    return shown != nullptr ? shown : &species;
}

void Pulse(Object& cursor) {
    // A pulse that was stopped half-way leaves the cursor shrunk, so it starts from 1 again. The
    // loop has no end; RefreshCursor stops it through the cursor, which serves as its id.
    cursor.Rect().SetScale(1);
    Sequence(cursor)
        .SetId(cursor)
        .Append(Tween::Scale(cursor, 0.9f, 0.5f))
        .Append(Tween::Scale(cursor, 1, 0.5f))
        .SetLoops(-1);
}

void Sway(Object& cursor) {
    // The steps are relative, 15 to the right and 15 back, so the cursor must be put in its place
    // before this runs.
    Sequence(cursor)
        .SetId(cursor)
        .Append(Tween::MoveBy(cursor, {15, 0}, 0.5f))
        .Append(Tween::MoveBy(cursor, {-15, 0}, 0.5f))
        .SetLoops(-1);
}

}  // namespace

void WidgetInfoUnit::Declare(Fields<WidgetInfoUnit>& fields) {
    fields("ui_stats", &WidgetInfoUnit::ui_stats);
    fields("ui_body", &WidgetInfoUnit::ui_body);
    fields("ui_nickname", &WidgetInfoUnit::ui_nickname);
    fields("ui_element", &WidgetInfoUnit::ui_element);
    fields("ui_skills_slots", &WidgetInfoUnit::ui_skills_slots);
    fields("ui_cores_slots_auras", &WidgetInfoUnit::ui_cores_slots_auras).Optional();
    // This row and ui_core_slots are walked with one index, so both are held to four entries.
    fields("ui_cores_slots", &WidgetInfoUnit::ui_cores_slots).Count(CoreSlots, CoreSlots);
    fields("ui_skills", &WidgetInfoUnit::ui_skills);
    fields("ui_cores", &WidgetInfoUnit::ui_cores);
    fields("ui_button_main", &WidgetInfoUnit::ui_button_main);
    fields("ui_button_nickname", &WidgetInfoUnit::ui_button_nickname);
    fields("ui_button_release", &WidgetInfoUnit::ui_button_release);
    fields("ui_button_mobile_options", &WidgetInfoUnit::ui_button_mobile_options);
    fields("ui_cursor_big", &WidgetInfoUnit::ui_cursor_big);
    fields("ui_cursor_small", &WidgetInfoUnit::ui_cursor_small);
    fields("ui_cursor_cores", &WidgetInfoUnit::ui_cursor_cores);
    fields("ui_big_slot_sprites", &WidgetInfoUnit::ui_big_slot_sprites).Count(2, 2);
    fields("ui_small_button_sprites", &WidgetInfoUnit::ui_small_button_sprites).Count(2, 2);
    fields("ui_view_home", &WidgetInfoUnit::ui_view_home);
    fields("ui_view_cores", &WidgetInfoUnit::ui_view_cores);
    fields("ui_core_slots", &WidgetInfoUnit::ui_core_slots).Count(CoreSlots, CoreSlots);
    fields("ui_rarity_tag", &WidgetInfoUnit::ui_rarity_tag).Optional();
}

// --- What it shows

void WidgetInfoUnit::Populate(const UnitPtr& unit, const Buttons& buttons) {
    if (unit == nullptr) return;
    RefreshStats(*unit);
    RefreshCores(*unit);
    cursorIndex_ = -1;
    RefreshCursor();
    // RefreshCursor touches these two just while the home view shows, so they are put away here
    // for the cores view as well.
    ui_cursor_big->SetActive(false);
    ui_cursor_small->SetActive(false);
    ui_nickname->SetText(Text::Upper(unit->GetNickname()));
    const DatabaseMonsters::Entry* species = unit->GetData();
    const DatabaseElements::Entry* element = species ? species->GetElementData() : nullptr;
    IconDisplay::Show(*ui_element, element ? element->GetIcon() : nullptr, ElementIconSize);
    ShowBody(*unit);
    ShowSkills(*unit);
    ShowRarityTag(*unit);
    ShowButtons(buttons);
}

void WidgetInfoUnit::ShowBody(const Unit& unit) {
    const DatabaseMonsters::Entry* species = unit.GetData();
    // The skeleton is fetched by species and cosmic flag, so both must match before the body on
    // show can be kept. Levels or nicknames make no difference to it.
    const bool isShown = species == currentMonsterSkeletonBeingDisplayed_ && unit.IsCosmic() == isBodyCosmic_;
    if (species == nullptr || isShown) return;
    currentMonsterSkeletonBeingDisplayed_ = species;
    isBodyCosmic_ = unit.IsCosmic();
    HxUtils::ClearSkeletonMemory(ui_body.Get(),
                                 {.clearComponent = true, .disableComponent = true, .clearSkeletonData = true});
    // BodyScale is 25.5: a frontScale of 2 gives 51, while 3 would give 76.5 and is held at 66.
    // The other shape lends its scale here; the skeleton below is still asked for by the
    // creature's own name.
    ui_body->Rect().SetScale(std::min(SpeciesForScale(*species)->bodyInfo.frontScale * BodyScale, LargestBodyScale));
    ui_body->SetData(AssetDepot::RetrieveMonsterSkeleton(
        species->name, AssetDepot::MonsterSkeletonModelType::Scaled_Front, unit.IsCosmic(), true));
    ui_body->Play("idle", true);
    ui_body->SetEnabled(true);
    Panel::Appear(ui_body->Owner(), Panel::Briefly, SecondsUntilBodyShows);
}

void WidgetInfoUnit::ShowSkills(const Unit& unit) {
    for (size_t i = 0; i < ui_skills_slots.size(); ++i) {
        // A creature may know fewer skills than there are slots, and an id of 0 or less is an
        // empty place. Both pass no sprite, so that the icon of the creature before does not stay.
        const bool isKnown = i < unit.skills.size() && unit.skills[i] > 0;
        IconDisplay::Show(*ui_skills_slots[i], isKnown ? Cache::GetSkillIconSprite(unit.skills[i]) : nullptr,
                          SkillIconSize);
    }
}

void WidgetInfoUnit::ShowRarityTag(const Unit& unit) {
    if (!ui_rarity_tag) return;
    ui_rarity_tag->SetActive(true);
    // Whatever the tag is called, what gets written on it is the level, after a word from the
    // game's texts.
    const Object* value = ui_rarity_tag->Find("value-level");
    if (Label* label = value ? value->Get<Label>() : nullptr) {
        label->SetText(fmt::format("{} {}", GameStrings::Get("ui/stats", 3), unit.level));
    }
}

void WidgetInfoUnit::ShowOptionsButton(bool isOffered) {
    ui_button_mobile_options->SetActive(isOffered && Configuration::IsGameplayPlatformMobile());
}

void WidgetInfoUnit::ShowButtons(const Buttons& buttons) {
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    ShowOptionsButton(buttons.mobileOptions);
    for (const Ref<Image>& button : {ui_button_main, ui_button_nickname, ui_button_release}) {
        // On phones these three stay hidden, whatever areHidden says.
        button->Owner().SetActive(!isPhone && !buttons.areHidden);
    }
}

void WidgetInfoUnit::RefreshCores(const Unit& unit) {
    // The aura holders are optional. Unless there are as many as icons, none is touched, which
    // keeps the index inside the list.
    const bool hasAuras = ui_cores_slots_auras.size() == ui_cores_slots.size();
    for (size_t i = 0; i < ui_core_slots.size(); ++i) {
        const DatabaseItems::Entry* core = unit.GetCore(static_cast<int32_t>(i));
        if (core != nullptr) {
            ui_core_slots[i]->Populate(core);
        } else {
            ui_core_slots[i]->Clear();
        }
        IconDisplay::Show(*ui_cores_slots[i], core ? Cache::GetItemIconSprite(*core) : nullptr, CoreIconSize);
        if (hasAuras) CoreAuraHolder::RefreshAura(ui_cores_slots_auras[i].Get(), core);
    }
}

void WidgetInfoUnit::Clear() {
    ui_nickname->SetText("");
    ui_stats->Clear();
    // Forgetting the species makes the next ShowBody load the body again, even for the same
    // creature.
    currentMonsterSkeletonBeingDisplayed_ = nullptr;
}

// --- Control

void WidgetInfoUnit::ShowView(View view) {
    ui_view_home->SetActive(view == View::Home);
    ui_view_cores->SetActive(view == View::Cores);
}

void WidgetInfoUnit::ActivateControl(View view, const UnitPtr& unit, int32_t startIndex) {
    controllable_ = true;
    // The index is taken unchecked: a HomeButton for the home view, a slot from 0 to 3 for the
    // cores. An index outside these leaves nothing chosen.
    cursorIndex_ = startIndex;
    ShowView(view);
    if (view == View::Cores && unit != nullptr) RefreshCores(*unit);
    RefreshCursor();
}

void WidgetInfoUnit::DeactivateControl() {
    controllable_ = false;
    ShowView(View::Home);
    // No button has the index -1, so in the home view, shown just before, both cursors go away.
    cursorIndex_ = -1;
    RefreshCursor();
}

void WidgetInfoUnit::UpdateControl() {
    if (!controllable_) return;
    if (IsHomeShown()) return UpdateHome();
    UpdateCores();
}

// The two large buttons lie side by side; of the three small ones the first is their neighbour, the others below it.
void WidgetInfoUnit::UpdateHome() {
    int32_t to = cursorIndex_;
    if (ManagerInput::DPAD_JUST_PRESSED(Direction::Left)) {
        // Nickname lies below Main, so its left neighbour is Cores and not Main, as counting down
        // would give. In the same way, right of Main starts over at Skills instead of going down
        // to Nickname.
        to = cursorIndex_ == Nickname ? Cores : cursorIndex_ - 1;
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Right)) {
        to = cursorIndex_ == Main ? Skills : cursorIndex_ + 1;
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Up) && cursorIndex_ >= Nickname) {
        to = cursorIndex_ - 1;
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Down) && (cursorIndex_ == Main || cursorIndex_ == Nickname)) {
        to = cursorIndex_ + 1;
    } else {
        // A direction that leads nowhere from here, such as up from a large button, makes no sound
        // and redraws nothing.
        return;
    }
    SFX::PlayGenericCursorMove();
    // Skills to Release are 0 to 4. Left from Skills gives -1 and lands on Main; right from
    // Release gives 5 and comes round to Skills.
    cursorIndex_ = to < 0 ? Main : to >= HomeButtons ? Skills : to;
    RefreshCursor();
}

void WidgetInfoUnit::UpdateCores() {
    int32_t to = cursorIndex_;
    const auto tapped = std::ranges::find_if(ui_core_slots, [](const Ref<WidgetSlotCore>& slot) {
        return Configuration::IsGameplayPlatformMobile() && MobileButtonController::WasTapped(slot);
    });
    const bool isTapped = tapped != ui_core_slots.end();
    const bool left = ManagerInput::DPAD_JUST_PRESSED(Direction::Left);
    const bool right = ManagerInput::DPAD_JUST_PRESSED(Direction::Right);
    if (isTapped) to = static_cast<int32_t>(tapped - ui_core_slots.begin());
    if (!isTapped && !left && !right) return;
    // Both presses count as 1 or 0. The row does not go round: right on slot 3 gives 4 and is held
    // at 3, yet callback and sound still follow.
    cursorIndex_ = std::clamp(to + right - left, 0, CoreSlots - 1);
    RefreshCursor();
    // The listener runs from a copy, so it may replace or empty the action while it is being
    // called. The index is already the new one by then, and GetCursorIndex returns it.
    if (const auto changed = action_on_core_slot_changed) changed(isTapped);
    SFX::PlayGenericCursorMove();
}

bool WidgetInfoUnit::MobileTriggeredViewSkills() const {
    // This and the next two just report a tap. They change neither view nor cursor, so it is up to
    // the caller to act.
    return MobileButtonController::WasTapped(ui_skills);
}
bool WidgetInfoUnit::MobileTriggeredViewCores() const {
    return MobileButtonController::WasTapped(ui_cores);
}
bool WidgetInfoUnit::MobileTriggeredContextMenu() const {
    return MobileButtonController::WasTapped(ui_button_mobile_options);
}

// --- Cursors

const Ref<Image>& WidgetInfoUnit::ButtonAt(int32_t index) const {
    // The order must match HomeButton, as the index is used unchecked and has to be from 0 to 4.
    // The array holds pointers to the members, so the returned reference outlives it.
    const Ref<Image>* buttons[] = {&ui_skills, &ui_cores, &ui_button_main, &ui_button_nickname, &ui_button_release};
    return *buttons[index];
}

void WidgetInfoUnit::RefreshCursor() {
    // Pulse and sway loop for ever. They are stopped first, or the old one would go on moving the
    // cursor against the new one.
    for (const Ref<Object>& cursor : {ui_cursor_big, ui_cursor_small, ui_cursor_cores}) Tween::Kill(*cursor);
    if (IsHomeShown()) {
        RefreshHomeCursor();
    } else {
        RefreshCoresCursor();
    }
    RefreshButtonColors();
}

void WidgetInfoUnit::RefreshHomeCursor() {
    const bool isBig = cursorIndex_ == Skills || cursorIndex_ == Cores;
    const bool isSmall = cursorIndex_ >= Main && cursorIndex_ < HomeButtons;
    for (int32_t i = 0; i < HomeButtons; ++i) {
        const auto& sprites = i <= Cores ? ui_big_slot_sprites : ui_small_button_sprites;
        // The comparison serves as the index: 0 is the plain sprite, 1 the chosen one.
        ButtonAt(i)->SetSprite(sprites[i == cursorIndex_]);
    }
    ui_cursor_big->SetActive(isBig);
    ui_cursor_small->SetActive(isSmall);
    if (isBig) {
        ui_cursor_big->Rect().SetPosition(ButtonAt(cursorIndex_)->Rect().Position());
        Pulse(*ui_cursor_big);
    } else if (isSmall) {
        // The place is set anew and not moved on from the last one, so a sway that was cut short
        // leaves no offset behind.
        ui_cursor_small->Rect().SetPosition(ButtonAt(cursorIndex_)->Rect().Position() + SmallCursorPlace);
        Sway(*ui_cursor_small);
    }
}

void WidgetInfoUnit::RefreshCoresCursor() {
    // The highlights are set before the range is checked, so an index of -1 still takes the old
    // one away.
    for (int32_t i = 0; i < CoreSlots; ++i) ui_core_slots[static_cast<size_t>(i)]->Highlight(i == cursorIndex_);
    if (cursorIndex_ < 0 || cursorIndex_ >= CoreSlots) return;
    ui_cursor_cores->Rect().SetPosition(ui_core_slots[static_cast<size_t>(cursorIndex_)]->Rect().Position());
    Pulse(*ui_cursor_cores);
}

void WidgetInfoUnit::RefreshButtonColors() {
    for (const int32_t index : {Main, Nickname, Release}) {
        const Object& button = ButtonAt(index)->Owner();
        // A button that is hidden or has no label is passed over. The two large buttons have no
        // caption that is coloured here.
        const Object* caption = button.IsActive() ? button.Find("label") : nullptr;
        Label* label = caption != nullptr ? caption->Get<Label>() : nullptr;
        if (label != nullptr) label->SetColor(index == cursorIndex_ ? ChosenText : PlainText);
    }
}
