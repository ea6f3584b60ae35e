#pragma once

#include <cstdint>

class SkillDamage;
struct SkillUse;

// What a single skill does beyond its figures in the table: a row for each that has a rule, a show or a meaning of its
// own. Whoever adds one writes it here; the rules, the scene and the opponents follow the row.
struct SpecialSkill {
    enum class Show : uint8_t { None, Quake, Mirage, Specter, Flash, SuperSlam, MindShake };
    // What opponents think of it, beside its power.
    enum class Hint : uint8_t { None, HealsTheUser, KillsTheUser };

    int32_t skill = 0;
    int32_t accuracyOnTheWeak = 0;            // in points, when the target is down to a fifth
    int32_t effectChance = 0;                 // of all its effects on the target, whatever protects it; 0: as usual
    int32_t powerPerCharge = 0;               // for each time in a row that it was used
    float recoil = 0;                         // the share of a critical hit that its user takes
    void (SkillDamage::*onHit)() = nullptr;   // changes what the blow does
    void (*afterwards)(SkillUse&) = nullptr;  // whether it has hit or not
    Show show = Show::None;
    Hint hint = Hint::None;

    // A row without anything for ordinary skills.
    static const SpecialSkill& Of(int32_t skill);
};
