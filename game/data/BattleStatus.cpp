/*
 * Keeps the effects of one creature and decides which new ones get in. ApplyEffect clears out what
 * is gone, then sends the effect by its type to the single primary slot or to one of the two
 * lists, where an equal or better one of the same type refuses it. The getters only filter;
 * entries leave on applying, on removal or at the end of a turn. The binary form holds the primary
 * effect alone.
 */
#include "game/data/BattleStatus.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/GameStrings.h"
#include "game/data/LastingEffects.h"

namespace {

using Effect = BattleStatus::Effect;
using EffectPtr = BattleStatus::EffectPtr;
using Effects = BattleStatus::Effects;

constexpr std::string_view Names = "ui/effects";

bool IsGone(const EffectPtr& effect) {
    return !effect->IsThere();
}

Effects CopyOf(const Effects& effects) {
    Effects copies;
    copies.reserve(effects.size());
    for (const EffectPtr& effect : effects) {
        // Effect's copy constructor leaves toDestroy at false, so a marked effect has to be
        // skipped here or the copy would bring it back.
        if (effect->IsThere()) copies.push_back(std::make_shared<Effect>(*effect));
    }
    return copies;
}

Effects WhatIsThereOf(const Effects& effects) {
    Effects there;
    std::ranges::remove_copy_if(effects, std::back_inserter(there), IsGone);
    return there;
}

// The first one that is there.
EffectPtr FirstOf(const Effects& effects, EffectType type) {
    const auto found = std::ranges::find_if(
        effects, [type](const EffectPtr& effect) { return effect->type == type && effect->IsThere(); });
    return found == effects.end() ? nullptr : *found;
}

// Both numbers have to hold up. A present effect with value 2 and 3 turns refuses one with 1 and
// 3, but gives way to one with 1 and 5, although that is weaker.
bool IsAtLeastAsGood(const Effect& present, const Effect& other) {
    return present.value >= other.value && present.duration >= other.duration;
}

bool ApplyTo(Effects& effects, const EffectPtr& effect) {
    if (const EffectPtr present = FirstOf(effects, effect->type)) {
        if (IsAtLeastAsGood(*present, *effect)) return false;
        // The new effect goes to the end of the list instead of taking the old place. Whoever
        // still holds the old pointer keeps an effect that no longer belongs to this status.
        std::erase(effects, present);
    }
    effects.push_back(effect);
    return true;
}

}  // namespace

BattleStatus::BattleStatus(const BattleStatus& other)
    : secondaryEffects(CopyOf(other.secondaryEffects)), backgroundEffects(CopyOf(other.backgroundEffects)) {
    if (const EffectPtr primary = other.GetPrimaryEffect()) primaryEffect = std::make_shared<Effect>(*primary);
}

BattleStatus& BattleStatus::operator=(const BattleStatus& other) {
    // The temporary selects the move assignment, so this doesn't call itself. The copies are
    // complete before the old effects are let go, which also makes assigning a status to itself
    // work.
    return *this = BattleStatus(other);
}

BattleStatus::BattleStatus(BinaryReader& reader) {
    if (reader.Bool()) primaryEffect = std::make_shared<Effect>(reader);
}

void BattleStatus::ToBinary(BinaryWriter& writer) const {
    const EffectPtr primary = GetPrimaryEffect();
    // The flag tells the reading constructor whether an effect follows, so both sides have to
    // change together.
    writer.Bool(primary != nullptr);
    if (primary) primary->ToBinary(writer);
}

bool BattleStatus::ApplyEffect(const EffectPtr& effect) {
    if (effect == nullptr) return false;
    // Has to come first: the check for illnesses below looks at primaryEffect directly, and one
    // that is marked for removal could otherwise still refuse its successor.
    CleanupEffects();
    if (effect->IsSecondary()) return ApplyTo(secondaryEffects, effect);
    if (!effect->IsPrimary()) return ApplyTo(backgroundEffects, effect);
    // A new illness drives out another one; the same one has to be worse.
    const bool isRefused = primaryEffect && primaryEffect->type == effect->type &&
                           effect->duration != Effect::Lasting && IsAtLeastAsGood(*primaryEffect, *effect);
    // Lasting is -1 and would compare as shorter than any number of turns, so a new illness with
    // it skips the comparison: one with 3 turns left gives way to it.
    if (!isRefused) primaryEffect = effect;
    return !isRefused;
}

EffectPtr BattleStatus::GetPrimaryEffect() const {
    return primaryEffect && primaryEffect->IsThere() ? primaryEffect : nullptr;
}

EffectPtr BattleStatus::CheckPrimaryEffect(EffectType type) const {
    const EffectPtr primary = GetPrimaryEffect();
    return primary && primary->type == type ? primary : nullptr;
}

EffectPtr BattleStatus::CheckSecondaryEffect(EffectType type) const {
    return FirstOf(secondaryEffects, type);
}

EffectPtr BattleStatus::CheckBackgroundEffect(EffectType type) const {
    return FirstOf(backgroundEffects, type);
}

Effects BattleStatus::GetSecondaryEffects() const {
    return WhatIsThereOf(secondaryEffects);
}

Effects BattleStatus::GetBackgroundEffects() const {
    return WhatIsThereOf(backgroundEffects);
}

// Takes out every entry of the type, also those that have run out and that CheckSecondaryEffect
// passes over.
void BattleStatus::RemoveSecondaryEffect(EffectType type) {
    std::erase_if(secondaryEffects, [type](const EffectPtr& effect) { return effect->type == type; });
}

void BattleStatus::RemoveBackgroundEffect(EffectType type) {
    std::erase_if(backgroundEffects, [type](const EffectPtr& effect) { return effect->type == type; });
}

void BattleStatus::Clear() {
    RemovePrimaryEffect();
    RemoveSecondaryEffects();
    RemoveBackgroundEffects();
}

void BattleStatus::DecreaseEffectDurations() {
    if (primaryEffect == nullptr && secondaryEffects.empty() && backgroundEffects.empty()) return;
    if (primaryEffect) primaryEffect->DecreaseDuration();
    for (const EffectPtr& effect : secondaryEffects) effect->DecreaseDuration();
    for (const EffectPtr& effect : backgroundEffects) effect->DecreaseDuration();
    // Waits until both loops are through, since erasing within them would invalidate their
    // iterators.
    CleanupEffects();
}

void BattleStatus::CleanupEffects() {
    if (primaryEffect && IsGone(primaryEffect)) primaryEffect = nullptr;
    std::erase_if(secondaryEffects, IsGone);
    std::erase_if(backgroundEffects, IsGone);
}

BattleStatus::Effect::Effect(BinaryReader& reader) {
    // The same order as in ToBinary. toDestroy isn't stored, as BattleStatus doesn't write an
    // effect that is marked.
    type = reader.Text();
    duration = reader.Int();
    value = reader.Int();
    recent = reader.Bool();
}

void BattleStatus::Effect::ToBinary(BinaryWriter& writer) const {
    writer.Text(type.Id());
    writer.Int(duration);
    writer.Int(value);
    writer.Bool(recent);
}

void BattleStatus::Effect::DecreaseDuration() {
    // The first call only clears the flag. A new effect with 2 turns goes 2, 1, 0 over three calls
    // and is gone after the third; negative durations don't count down.
    if (recent) {
        recent = false;
    } else if (duration > 0) {
        --duration;
    }
}

RecordPictures::Picture BattleStatus::Effect::GetIcon() const {
    return type.IsNone() ? nullptr : RecordPictures::link->effectIcon(Text::LowerAscii(type.Id()));
}

std::string BattleStatus::Effect::GetLocalizedName() const {
    if (type.IsNone()) return "<?>";
    // Only types with a record have a line of text; the others show their id in capitals.
    if (const LastingEffect* named = type.Record()) return GameStrings::Get(Names, named->nameLine);
    return Text::Upper(type.Id());
}
