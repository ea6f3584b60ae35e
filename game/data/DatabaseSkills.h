#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/Table.h"
#include "game/data/BattleStatus.h"
#include "game/data/DatabaseElements.h"
#include "game/data/ShortMap.h"

class Unit;

// Every skill that a creature can use in a battle, with the effects that it may leave behind.
class DatabaseSkills {
  public:
    class Entry;
    using List = std::vector<const Entry*>;

    // By id. Ids are 1 to 999.
    static const Table<int32_t, Entry>& data;

    // Reading the table again gives new records; the old ones stay valid for those who hold them.
    static void Initialize();

    static const Entry* GetEntry(int32_t id);
    static bool DoesEntrytExist(int32_t id);
    static const Table<int32_t, Entry>& GetData() { return data; }
    // These two leave out skills without an element, and go by id.
    static const List& GetAllSkillsAsList();
    static const List& GetAllSkillsOfElement(const DatabaseElements::Entry* element);
};

class DatabaseSkills::Entry {
  public:
    // An effect that a skill may put on its user or its target.
    class EffectInfo {
      public:
        EffectInfo() = default;
        explicit EffectInfo(const Json& json);
        EffectInfo(int32_t chance, int32_t durationMin, int32_t durationMax)
            : chance(chance), durationMin(durationMin), durationMax(durationMax) {}

        EffectType id;
        int32_t chance = 0;       // percent
        int32_t durationMin = 0;  // turns; -1: it lasts
        int32_t durationMax = 0;
        bool needsToHurtTarget = false;
        std::vector<int32_t> presetValues;

        bool IsPrimary() const { return id.IsPrimary(); }
        bool IsSecondary() const { return id.IsSecondary(); }

        // The effect as it lands on a creature, not yet a part of its status. Written where creatures are known
        // (SkillEffects.cpp).
        BattleStatus::EffectPtr Generate(Unit& receiver) const;
    };
    using Effects = ShortMap<std::string, EffectInfo>;  // by effect id

    int32_t id = 0;
    int32_t cost = 0;  // stamina
    int32_t speed = 0;
    int32_t accuracy = 0;        // percent; -1: always hits, for skills that do no damage
    int32_t criticalChance = 0;  // percent
    std::string element;
    std::string userFX;  // class names of visual effects
    std::string targetFX;
    bool targetHurtAnimation = false;
    float target_hurt_animation_delay = 0;  // seconds
    bool damageTarget = false;
    int32_t damageTargetPower = 0;
    float executionDuration = 0;  // seconds
    bool userEffectDependent = false;
    bool targetEffectDependent = false;
    bool mirror = false;
    Effects userEffects;
    Effects targetEffects;

    bool IsDamagingSkill() const { return damageTarget || damageTargetPower > 0; }
    const std::string& GetElement() const { return element; }
    const DatabaseElements::Entry* GetElementData() const { return DatabaseElements::GetEntry(element); }
    std::string GetLocalizedName() const;  // in capitals
    std::string GetLocalizedDescription() const;
};
