/*
 * Fills the panel of one side's creature from a UnitSnapshot and moves it in, out and about.
 * RefreshStatusBox and Enter both go through Write, which sets the texts and then the bars, marks
 * and effect slots; they differ in whether the bars glide or jump. What was shown last is kept, so
 * an unchanged share of health or list of effects isn't animated again. Entering, leaving and
 * shaking share one tween, and a box that has left stays hidden until Enter brings it back.
 */
#include "game/battle/scene/StatusBox.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "game/battle/rules/Battle.h"
#include "game/battle/scene/Holder.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/HxUtils.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/widgets/HealthColor.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr Color StaminaColor{1, 0.92156863f, 0.015686275f, 1};
constexpr float BarSeconds = 0.25f;
// The trail waits until the bar has done its 0.25 seconds, rests a little and then follows, so it
// arrives 0.8 seconds after the hit.
constexpr double TrailDelay = 0.45, TrailSeconds = 0.35;
constexpr float LeavingDistance = 1200;
constexpr float EntranceDistance = 90;
constexpr double BoxEntranceSeconds = 0.25;
constexpr int LevelLine = 3;

}  // namespace

void StatusBox::Declare(Fields<StatusBox>& fields) {
    fields("side", &StatusBox::side);
    fields("nickname", &StatusBox::nickname);
    fields("level", &StatusBox::level);
    fields("hp", &StatusBox::hp);
    fields("sta", &StatusBox::sta);
    fields("rarity", &StatusBox::rarity).Optional();
    fields("hpbar", &StatusBox::hpbar);
    fields("stabar", &StatusBox::stabar);
    fields("hpTrail", &StatusBox::hpTrail);
    fields("element", &StatusBox::element);
    fields("captured", &StatusBox::captured).Optional();
    fields("cosmic", &StatusBox::cosmic).Optional();
    fields("effectSlotTemplate", &StatusBox::effectSlotTemplate);
    fields("meter", &StatusBox::meter);
    fields("spriteCapturedIcon", &StatusBox::spriteCapturedIcon);
    fields("spriteUncapturedIcon", &StatusBox::spriteUncapturedIcon);
    fields.Child("effects/effectSlotTemplate/debug");
    fields.Child("effects/effectSlotTemplate/duration");
}

// ---- What it says

void StatusBox::RefreshStatusBox(const UnitSnapshot& unit) {
    Write(unit, BarSeconds);
}

// With 0 seconds the bars jump to their values. A box that has left is still written, but Show
// keeps it away.
void StatusBox::Write(const UnitSnapshot& unit, float seconds) {
    // Only the enemy's level can be hidden, and then question marks stand in its place.
    const bool hidesLevel = IsEnemys() && Rules().GetState().profile.hideEnemyLevels;
    Show(true);
    nickname->SetText(Markup::Escape(Text::Upper(unit.nickname)));
    level->SetText(Text::Replace(GameStrings::Get("ui/battle-ui", LevelLine), "[value]",
                                 hidesLevel ? "??" : std::to_string(unit.level)));
    RefreshBars(unit, seconds);
    RefreshMarks(unit);
    RefreshEffects(unit);
    // The status comes from the rules' present state and not from the snapshot, unlike the rest of
    // the box.
    if (Holder::instance) Holder::instance->Record(side, Rules().GetState().Fielded(side).battleStatus);
}

void StatusBox::RefreshBars(const UnitSnapshot& unit, float seconds) {
    // A maximum of 0 gives an empty bar instead of a division by zero.
    const float health = unit.maxHP > 0 ? static_cast<float>(unit.hp) / static_cast<float>(unit.maxHP) : 0;
    hp->SetText(fmt::format("{}/{}", unit.hp, unit.maxHP));
    sta->SetText(fmt::format("{}/{}", unit.sta, unit.maxSTA));
    hpbar->Refresh(unit.hp, unit.maxHP, HealthColor(unit.hp, unit.maxHP), seconds);
    stabar->Refresh(unit.sta, unit.maxSTA, StaminaColor, seconds);
    // An unchanged share leaves a trail that is under way alone, so a second refresh doesn't start
    // its delay anew. With 0 seconds it goes on regardless, since the trail must then be set at
    // once.
    if (seconds > 0 && health == shownHealth_) return;
    shownHealth_ = health;
    trail_.Kill();
    if (seconds <= 0) return hpTrail->Rect().SetScale({health, 1});
    // From 40 of 40 to 30 of 40 the trail stays at 1 for 0.45 seconds, then shrinks to 0.75.
    trail_ = Tween::ScaleX(*hpTrail, health, TrailSeconds).SetDelay(TrailDelay);
}

void StatusBox::RefreshMarks(const UnitSnapshot& unit) {
    const bool isWild = IsEnemys() && Rules().GetState().profile.wildBattle;
    IconDisplay::Show(*element, unit.element.empty() ? nullptr : Cache::GetElementIconSprite(unit.element, "circular"),
                      element->Rect().Size().x);
    // A wild creature has no party to tell of, so the mark for captured species takes the meter's
    // part.
    isWild ? meter->Hide() : meter->Show();
    meter->Refresh(unit.partySize, unit.livingInParty);
    if (captured) {
        // Without a loaded save the species counts as not owned.
        const bool wasOwned = SaveData::current && SaveData::current->HasEverOwnedLumoran(unit.species);
        captured->Owner().SetActive(isWild);
        captured->SetSprite(wasOwned ? spriteCapturedIcon : spriteUncapturedIcon);
    }
    if (cosmic) cosmic->SetActive(unit.cosmic);
    if (!rarity) return;
    const DatabaseRarity::Entry* entry = unit.species != nullptr ? unit.species->GetRarityData() : nullptr;
    rarity->SetText(entry != nullptr ? Text::Upper(entry->GetLocalizedName()) : "");
    if (Configuration::IsGameplayPlatformMobile()) rarity->SetAutoSize(5, 30);
}

// Builds the row anew from clones of the template whenever the list differs from the one shown
// last, durations included.
void StatusBox::RefreshEffects(const UnitSnapshot& unit) {
    // What still befalls somebody who has just fainted isn't worth telling.
    if (unit.hp <= 0 || unit.effects == shownEffects_) return;
    // The old list is needed further down to tell which effects are new.
    const std::vector<UnitSnapshot::ShownEffect> before = std::exchange(shownEffects_, unit.effects);
    Object& row = *effectSlotTemplate->Parent();
    // The template stands in the same row as its clones and has to outlast the clearing.
    HxUtils::RemoveAllChildren(row, {effectSlotTemplate.Get()});
    for (const UnitSnapshot::ShownEffect& shown : unit.effects) {
        const BattleStatus::Effect effect(shown.type, shown.duration);
        Object& slot = effectSlotTemplate->Clone(&row);
        slot.SetName("effect-" + shown.type.Id());
        slot.Find("debug")->Get<Label>()->SetText(effect.GetLocalizedName());
        // A duration below 0 shows no number.
        slot.Find("duration")->Get<Label>()->SetText(shown.duration < 0 ? "" : std::to_string(shown.duration));
        if (Object* icon = slot.Find("icon")) {
            IconDisplay::Show(*icon->Get<Image>(), Cache::GetEffectIconSprite(shown.type.Id()), icon->Rect().Size().x);
        }
        // Compared by type alone: an effect that goes from 3 turns to 2 is redrawn but doesn't
        // appear anew.
        const bool isNew = std::ranges::find(before, shown.type, &UnitSnapshot::ShownEffect::type) == before.end();
        isNew ? Panel::Appear(slot) : slot.SetActive(true);
    }
}

// ---- How it moves

void StatusBox::Enter(const UnitSnapshot& unit) {
    // Remembered on the first entrance only, since Leave later moves the box away from it.
    if (!place_) place_ = Rect().Position();
    motion_.Kill();
    // Has to come before Write, whose call of Show does nothing while this is set.
    hasLeft_ = false;
    Write(unit, 0);
    Panel::Appear(Owner(), BoxEntranceSeconds);
    // The enemy's box slides in from 90 to the right of its place, the player's from 90 to the
    // left.
    Rect().SetPosition(*place_ + Vec2{IsEnemys() ? EntranceDistance : -EntranceDistance, 0});
    motion_ = Tween::Move(Owner(), *place_, BoxEntranceSeconds);
}

void StatusBox::Leave(double seconds) {
    hasLeft_ = true;
    // An unfinished entrance or shake is brought to its end first, because MoveBy counts from
    // where the box stands.
    motion_.Kill(TweenEnd::Finish);
    const Vec2 by{IsEnemys() ? LeavingDistance : -LeavingDistance, 0};
    // The fade takes 0.6 of the time, so the box is gone from sight before it has covered the
    // whole way.
    motion_ = Sequence(*this)
                  .Append(Tween::MoveBy(Owner(), by, seconds).SetEase(Ease::InCubic).SetSnapping())
                  .Join(Tween::Fade(Owner().GetOrAdd<Group>(), 0, seconds * 0.6));
}

void StatusBox::Show(bool isShown) {
    if (!hasLeft_) Panel::Show(Owner(), isShown);
}

void StatusBox::Shake() {
    motion_.Kill(TweenEnd::Finish);
    motion_ = Tween::Shake(Owner(), 0.4, {.strength = 30}).SetSnapping();
}
