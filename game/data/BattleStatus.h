#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/EffectType.h"
#include "game/data/RecordPictures.h"

class BinaryReader;
class BinaryWriter;

// What battles leave on a creature: at most one primary effect (an illness, which also lasts between battles and is
// saved), a list of secondary effects (a bind, a hex, some good ones), and a list of background effects, by which
// single skills carry their special rules.
//
// Effects are shared: who applies one or finds one may change it in place.
class BattleStatus {
  public:
    class Effect;
    using EffectPtr = std::shared_ptr<Effect>;
    using Effects = std::vector<EffectPtr>;

    BattleStatus() = default;
    // Copies have effects of their own, without their marks for removal.
    BattleStatus(const BattleStatus& other);
    BattleStatus& operator=(const BattleStatus& other);
    BattleStatus(BattleStatus&&) = default;
    BattleStatus& operator=(BattleStatus&&) = default;
    explicit BattleStatus(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    EffectPtr primaryEffect;   // may be none
    Effects secondaryEffects;  // both in the order in which they came
    Effects backgroundEffects;

    // False when there is one of the same kind that is as strong and lasts as long.
    bool ApplyEffect(const EffectPtr& effect);

    // What has run out or is marked for removal isn't there for any of these. They change nothing, so effects can be
    // applied and removed while one goes through a list.
    EffectPtr GetPrimaryEffect() const;
    EffectPtr CheckPrimaryEffect(EffectType type) const;
    EffectPtr CheckSecondaryEffect(EffectType type) const;
    EffectPtr CheckBackgroundEffect(EffectType type) const;
    Effects GetSecondaryEffects() const;
    Effects GetBackgroundEffects() const;
    // The same for an effect of any kind, and faster.
    Effect* Find(EffectType type) const;
    bool Has(EffectType type) const { return Find(type) != nullptr; }

    void RemovePrimaryEffect() { primaryEffect = nullptr; }
    void RemoveSecondaryEffect(EffectType type);
    void RemoveBackgroundEffect(EffectType type);
    void RemoveSecondaryEffects() { secondaryEffects.clear(); }
    void RemoveBackgroundEffects() { backgroundEffects.clear(); }
    void Clear();

    // One turn has passed.
    void DecreaseEffectDurations();
    void CleanupEffects();
};

class BattleStatus::Effect {
  public:
    static constexpr int32_t Lasting = -1;
    static constexpr auto primaryEffectIDs = IdsOfEffects<LastingEffect::Kind::Illness>();
    static constexpr auto secondaryEffectIDs = IdsOfEffects<LastingEffect::Kind::Ailment, LastingEffect::Kind::Boon>();
    static constexpr auto positiveSecondaryEffectIDs = IdsOfEffects<LastingEffect::Kind::Boon>();

    Effect() = default;
    Effect(EffectType type, int32_t duration, int32_t value = 0) : type(type), duration(duration), value(value) {}
    Effect(const Effect& other)
        : type(other.type), duration(other.duration), value(other.value), recent(other.recent) {}
    Effect& operator=(const Effect&) = delete;
    explicit Effect(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    EffectType type;
    int32_t duration = 0;    // turns left; Lasting: until it is removed
    int32_t value = 0;       // how strong it is, or how often it was stacked
    bool recent = true;      // came in this turn, which doesn't count
    bool toDestroy = false;  // goes with the next clean-up

    bool IsPrimary() const { return type.IsPrimary(); }
    bool IsSecondary() const { return type.IsSecondary(); }
    bool IsBackgroundEffect() const { return !IsPrimary() && !IsSecondary(); }
    bool IsPositiveSecondary() const { return type.IsPositiveSecondary(); }
    // Neither run out nor marked for removal. In the background effects last by any number below 0.
    bool IsThere() const {
        return !toDestroy && (duration > 0 || duration == Lasting || (duration < 0 && IsBackgroundEffect()));
    }

    void DecreaseDuration();
    RecordPictures::Picture GetIcon() const;
    std::string GetLocalizedName() const;
};

inline BattleStatus::Effect* BattleStatus::Find(EffectType type) const {
    if (type.IsPrimary()) {
        return primaryEffect && primaryEffect->type == type && primaryEffect->IsThere() ? primaryEffect.get() : nullptr;
    }
    for (const EffectPtr& effect : type.IsSecondary() ? secondaryEffects : backgroundEffects) {
        if (effect->type == type && effect->IsThere()) return effect.get();
    }
    return nullptr;
}
