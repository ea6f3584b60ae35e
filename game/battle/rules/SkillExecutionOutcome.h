#pragma once

#include <cstdint>
#include <vector>

#include "game/battle/rules/UnitSnapshot.h"

// All that comes of one use of a skill. The turn applies it at once; the screen shows it later.
struct SkillExecutionOutcome {
    using Effects = std::vector<const DatabaseSkills::Entry::EffectInfo*>;

    Unit* userTrueReference = nullptr;
    Unit* oppositeTrueReference = nullptr;
    UnitSnapshot userBeginningUnit;  // after paying for the skill
    UnitSnapshot oppositeBeginningUnit;
    UnitSnapshot userConclusionSnapshot;
    UnitSnapshot oppositeConclusionSnapshot;
    int32_t userHPChange = 0;  // below 0: damage
    int32_t oppositeHPChange = 0;
    int32_t userMPChange = 0;  // stamina
    int32_t oppositeMPChange = 0;
    bool oppositeEvades = false;
    bool oppositeCritical = false;
    bool oppositeEffectiveMessage = false;
    bool oppositeNotEffectiveMessage = false;
    bool oppositeForceHurtAnimation = false;  // also without damage
    bool userFailedMessage = false;           // the effects that the skill is for didn't come
    bool oppositeFailedMessage = false;
    bool isUserTooSick = false;  // for the HP that it would have got
    bool isOppositeTooSick = false;
    Effects userEffectsToApply;
    Effects oppositeEffectsToApply;
    bool refreshUserStatusBox = false;
    bool refreshOppositeStatusBox = false;
    bool isUserThePlayer = false;
    bool oppositeShowZeroDamage = false;
    bool isUserFainting = false;  // to be shown; bosses of the story get up again instead
    bool isOppositeFainting = false;
};
