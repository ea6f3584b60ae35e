#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/data/LastingEffects.h"

// What kind a lasting effect is. Tables and saved games write it as a text, "sleep" or "background66"; in memory it is
// a number, since battles ask for it all the time. Those with names of their own stand in LastingEffects.h, and
// BattleEffects.h tells which of all have a rule.
class EffectType {
  public:
    constexpr EffectType() = default;  // none
    EffectType(std::string_view id);
    EffectType(const std::string& id) : EffectType(std::string_view(id)) {}
    EffectType(const char* id) : EffectType(std::string_view(id)) {}

    // One of LastingEffects. An id that isn't among them doesn't compile.
    static consteval EffectType Named(std::string_view id) {
        for (int place = 0; const LastingEffect& effect : LastingEffects) {
            ++place;
            if (effect.id == id) return Numbered(place);
        }
        throw "There is no such effect";
    }
    static constexpr EffectType Primary(int place) { return Numbered(FirstPrimary + place); }
    static constexpr EffectType Background(int number) { return Numbered(FirstBackground + number); }

    std::string Id() const;  // as it was written
    // None for those in the background.
    constexpr const LastingEffect* Record() const {
        return IsPrimary() || IsSecondary() ? &LastingEffects[number_ - FirstPrimary] : nullptr;
    }

    constexpr bool IsNone() const { return number_ == 0; }
    // An illness. A creature has one at most, and keeps it after the battle.
    constexpr bool IsPrimary() const { return number_ >= FirstPrimary && number_ < FirstSecondary; }
    constexpr bool IsSecondary() const { return number_ >= FirstSecondary && number_ < FirstBackground; }
    constexpr bool IsPositiveSecondary() const { return number_ >= FirstPositive && number_ < FirstBackground; }
    // Something bad, which immunity and cures help against.
    constexpr bool IsAilment() const { return number_ >= FirstPrimary && number_ < FirstPositive; }

    // Among the illnesses, the secondary effects, or those in the background.
    constexpr int Place() const {
        return number_ - (IsPrimary() ? FirstPrimary : IsSecondary() ? FirstSecondary : FirstBackground);
    }

    constexpr bool operator==(const EffectType&) const = default;

  private:
    static constexpr int FirstPrimary = 1;
    static constexpr int FirstSecondary = FirstPrimary + CountEffects(LastingEffect::Kind::Illness);
    static constexpr int FirstPositive = FirstSecondary + CountEffects(LastingEffect::Kind::Ailment);
    static constexpr int FirstBackground = FirstPositive + CountEffects(LastingEffect::Kind::Boon);

    static constexpr EffectType Numbered(int number) {
        EffectType type;
        type.number_ = static_cast<int16_t>(number);
        return type;
    }

    int16_t number_ = 0;
};
