/*
 * Applies, finds, ages and removes the effects on a creature. ApplyEffect sorts each effect by its
 * type into the primary place or one of the two lists, and refuses it if what is there is at least
 * as good. The getters clean up before they answer, so callers don't get effects that have run
 * out, whereas the public fields may still hold them. Once a turn DecreaseEffectDurations counts
 * down and cleans up. Only the primary effect is written to saves.
 */
#include "BattleStatus.h"

#include <algorithm>

#include "BinaryReader.h"
#include "BinaryWriter.h"
#include "GameStrings.h"
#include "Text.h"

namespace {

using Effect = BattleStatus::Effect;
using EffectPtr = BattleStatus::EffectPtr;
using Effects = BattleStatus::Effects;

// DecreaseDuration lowers only numbers above 0, so this one stays as it is until the effect is
// removed.
constexpr int32_t Lasting = -1;
constexpr std::string_view Names = "ui/effects";

Effects CopyOf(const Effects& effects) {
    Effects copies;
    copies.reserve(effects.size());
    // Each pointer is dereferenced, so the lists must not hold null; ApplyEffect keeps it out.
    for (const EffectPtr& effect : effects) copies.push_back(std::make_shared<Effect>(*effect));
    return copies;
}

Effects::const_iterator FindType(const Effects& effects, std::string_view type) {
    return std::ranges::find_if(effects, [type](const EffectPtr& effect) { return effect->type == type; });
}

EffectPtr FirstOf(const Effects& effects, std::string_view type) {
    const auto found = FindType(effects, type);
    return found == effects.end() ? nullptr : *found;
}

bool IsAtLeastAsGood(const Effect& present, const Effect& other) {
    // Being lower in one respect is enough to lose: value 3 for 1 turn gives way to value 1 for 4
    // turns.
    return present.value >= other.value && present.duration >= other.duration;
}

// Keeps one effect of each type. A replacement goes to the end of the list, and the caller's own
// object is stored, not a copy.
bool ApplyTo(Effects& effects, const EffectPtr& effect) {
    const auto present = FindType(effects, effect->type);
    if (present != effects.end()) {
        if (IsAtLeastAsGood(**present, *effect)) return false;
        effects.erase(present);
    }
    effects.push_back(effect);
    return true;
}

bool HasRunOut(const EffectPtr& effect) {
    return effect->toDestroy || (effect->duration <= 0 && effect->duration != Lasting);
}

// Background effects can last by any number below 0.
bool HasBackgroundRunOut(const EffectPtr& effect) {
    return effect->toDestroy || effect->duration == 0;
}

// Where an id stands in its list; -1 when it isn't there.
int IndexIn(const auto& ids, std::string_view type) {
    const auto found = std::ranges::find(ids, type);
    return found == ids.end() ? -1 : static_cast<int>(found - ids.begin());
}

}  // namespace

BattleStatus::BattleStatus(const BattleStatus& other)
    : primaryEffect(other.primaryEffect ? std::make_shared<Effect>(*other.primaryEffect) : nullptr),
      secondaryEffects(CopyOf(other.secondaryEffects)),
      backgroundEffects(CopyOf(other.backgroundEffects)) {}

BattleStatus& BattleStatus::operator=(const BattleStatus& other) {
    // The temporary makes this call the move assignment; assigning `other` directly would call
    // this operator again without end. Since the copy is finished first, assigning an object to
    // itself works too.
    return *this = BattleStatus(other);
}

BattleStatus::BattleStatus(BinaryReader& reader) {
    if (reader.Bool()) primaryEffect = std::make_shared<Effect>(reader);
}

void BattleStatus::ToBinary(BinaryWriter& writer) const {
    writer.Bool(primaryEffect != nullptr);
    if (primaryEffect) primaryEffect->ToBinary(writer);
}

bool BattleStatus::ApplyEffect(const EffectPtr& effect) {
    if (effect == nullptr) return false;
    // What is neither secondary nor primary becomes a background effect, so a misspelled type ends
    // up there without a warning.
    if (effect->IsSecondary()) return ApplyTo(secondaryEffects, effect);
    if (!effect->IsPrimary()) return ApplyTo(backgroundEffects, effect);
    // A new illness drives out another one; the same one has to be worse.
    const bool isRefused = primaryEffect && primaryEffect->type == effect->type && effect->duration != Lasting &&
                           IsAtLeastAsGood(*primaryEffect, *effect);
    // A lasting effect is exempt from the comparison, where its -1 would lose to any number of
    // turns left. A burn of value 1 for 2 turns is refused while one of value 1 for 3 turns is
    // present, but poison replaces it.
    if (!isRefused) primaryEffect = effect;
    return !isRefused;
}

EffectPtr BattleStatus::GetPrimaryEffect() {
    CleanupEffects();
    return primaryEffect;
}

EffectPtr BattleStatus::CheckPrimaryEffect(std::string_view type) {
    CleanupEffects();
    return primaryEffect && primaryEffect->type == type ? primaryEffect : nullptr;
}

EffectPtr BattleStatus::CheckSecondaryEffect(std::string_view type) {
    return FirstOf(GetSecondaryEffects(), type);
}

EffectPtr BattleStatus::CheckBackgroundEffect(std::string_view type) {
    return FirstOf(GetBackgroundEffects(), type);
}

Effects& BattleStatus::GetSecondaryEffects() {
    CleanupEffects();
    return secondaryEffects;
}

Effects& BattleStatus::GetBackgroundEffects() {
    CleanupEffects();
    return backgroundEffects;
}

void BattleStatus::RemoveSecondaryEffect(std::string_view type) {
    // Removes all entries of the type and leaves others alone, even those that have run out.
    std::erase_if(secondaryEffects, [type](const EffectPtr& effect) { return effect->type == type; });
}

void BattleStatus::RemoveBackgroundEffect(std::string_view type) {
    std::erase_if(backgroundEffects, [type](const EffectPtr& effect) { return effect->type == type; });
}

void BattleStatus::Clear() {
    RemovePrimaryEffect();
    RemoveSecondaryEffects();
    RemoveBackgroundEffects();
}

void BattleStatus::DecreaseEffectDurations() {
    if (primaryEffect) primaryEffect->DecreaseDuration();
    for (const EffectPtr& effect : secondaryEffects) effect->DecreaseDuration();
    for (const EffectPtr& effect : backgroundEffects) effect->DecreaseDuration();
    // Cleaning up after the countdown lets an effect go in the same call in which it reaches 0.
    CleanupEffects();
}

void BattleStatus::CleanupEffects() {
    if (primaryEffect && HasRunOut(primaryEffect)) primaryEffect = nullptr;
    std::erase_if(secondaryEffects, HasRunOut);
    std::erase_if(backgroundEffects, HasBackgroundRunOut);
}

// The order of reading has to match ToBinary. The mark for removal isn't saved and starts as
// false.
BattleStatus::Effect::Effect(BinaryReader& reader) {
    type = reader.Text();
    duration = reader.Int();
    value = reader.Int();
    recent = reader.Bool();
}

void BattleStatus::Effect::ToBinary(BinaryWriter& writer) const {
    writer.Text(type);
    writer.Int(duration);
    writer.Int(value);
    writer.Bool(recent);
}

bool BattleStatus::Effect::IsPrimary() const {
    return IndexIn(primaryEffectIDs, type) >= 0;
}

bool BattleStatus::Effect::IsSecondary() const {
    return IndexIn(secondaryEffectIDs, type) >= 0;
}

bool BattleStatus::Effect::IsPositiveSecondary() const {
    return IndexIn(positiveSecondaryEffectIDs, type) >= 0;
}

void BattleStatus::Effect::DecreaseDuration() {
    // The first call only takes away this mark. A new effect with duration 1 thus survives one
    // call and is dropped in the second.
    if (recent) {
        recent = false;
    } else if (duration > 0) {
        --duration;
    }
}

RecordPictures::Picture BattleStatus::Effect::GetIcon() const {
    if (type.empty()) return nullptr;
    return RecordPictures::Get(RecordPictures::effectIcon, Text::LowerAscii(type));
}

std::string BattleStatus::Effect::GetLocalizedName() const {
    // Each illness has a line for its name and one for what it does.
    constexpr int FirstPrimaryLine = 2;
    constexpr int FirstSecondaryLine = 15;
    if (type.empty()) return "<?>";
    if (const int index = IndexIn(primaryEffectIDs, type); index >= 0) {
        return GameStrings::Get(Names, FirstPrimaryLine + 2 * index);
    }
    if (const int index = IndexIn(secondaryEffectIDs, type); index >= 0) {
        return GameStrings::Get(Names, FirstSecondaryLine + index);
    }
    // Background effects have no line of their own and show their type in capitals.
    return Text::Upper(type);
}
