#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "RecordPictures.h"

class BinaryReader;
class BinaryWriter;

// What battles leave on a creature: at most one primary effect (an illness, which also lasts between battles and is
// saved), a list of secondary effects (a bind, a hex, some good ones), and a list of background effects, by which
// single skills carry their special rules. Known to the game as `Unit::BattleStatus`.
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

    // All of these first drop what has run out. None when there is no such effect; the lists are the live ones.
    EffectPtr GetPrimaryEffect();
    EffectPtr CheckPrimaryEffect(std::string_view type);
    EffectPtr CheckSecondaryEffect(std::string_view type);
    EffectPtr CheckBackgroundEffect(std::string_view type);
    Effects& GetSecondaryEffects();
    Effects& GetBackgroundEffects();

    void RemovePrimaryEffect() { primaryEffect = nullptr; }
    void RemoveSecondaryEffect(std::string_view type);
    void RemoveBackgroundEffect(std::string_view type);
    void RemoveSecondaryEffects() { secondaryEffects.clear(); }
    void RemoveBackgroundEffects() { backgroundEffects.clear(); }
    void Clear();

    // One turn has passed.
    void DecreaseEffectDurations();
    void CleanupEffects();
};

class BattleStatus::Effect {
  public:
    static constexpr std::array<std::string_view, 6> primaryEffectIDs = {"sleep",  "paralyze", "burn",
                                                                         "freeze", "poison",   "demotivated"};
    static constexpr std::array<std::string_view, 16> secondaryEffectIDs = {
        "bind",     "confusion", "hex",   "sick",    "puzzled", "leech",   "inception",  "cursed",
        "provoked", "nervous",   "frail", "recover", "survive", "planted", "invincible", "resting"};
    static constexpr std::array<std::string_view, 5> positiveSecondaryEffectIDs = {"recover", "survive", "planted",
                                                                                   "invincible", "resting"};

    Effect() = default;
    Effect(std::string_view type, int32_t duration, int32_t value = 0) : type(type), duration(duration), value(value) {}
    Effect(const Effect& other)
        : type(other.type), duration(other.duration), value(other.value), recent(other.recent) {}
    Effect& operator=(const Effect&) = delete;
    explicit Effect(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    std::string type;
    int32_t duration = 0;    // turns left; -1: until it is removed
    int32_t value = 0;       // how strong it is, or how often it was stacked
    bool recent = true;      // came in this turn, which doesn't count
    bool toDestroy = false;  // goes with the next clean-up

    bool IsPrimary() const;
    bool IsSecondary() const;
    bool IsBackgroundEffect() const { return !IsPrimary() && !IsSecondary(); }
    bool IsPositiveSecondary() const;

    void DecreaseDuration();
    RecordPictures::Picture GetIcon() const;
    std::string GetLocalizedName() const;
};
