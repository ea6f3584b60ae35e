/*
 * Turns what is known of a battle into requests for a ReadAhead, and shows or plays nothing
 * itself. The opening asks for the backdrop, one creature of each side and the music; after that,
 * each event asks for what its showing will need. LooksOf, EffectOf and TrackOf choose the names
 * and are open to others, so that what is read ahead can match what is shown later.
 */
#include "game/battle/scene/BattleAssets.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/battle/rules/EventStep.h"
#include "game/battle/rules/StoryStep.h"
#include "game/data/BattleEffects.h"
#include "game/data/LastingEffects.h"
#include "game/effects/EffectRegistry.h"
#include "game/save/SaveData.h"

namespace {

using Kind = BattleEvent::Kind;

constexpr int32_t Vezizev = 381;
constexpr std::string_view UsualTrack = "marlo/battle-wild";

void FetchBackground(std::string_view name, ReadAhead& into) {
    into.FetchSkeletons(fmt::format("backgrounds/{}", name));
}

void FetchFirst(const Party* party, BattleSide side, ReadAhead& into) {
    if (party == nullptr || party->units.empty()) return;
    // A negative index is raised to 0, since the cast to size_t would make a huge one of it. The
    // party is not empty here, so 0 exists.
    const Unit& unit = *party->units[static_cast<size_t>(std::max(party->FirstLivingUnitIndex(), 0))];
    BattleAssets::FetchCreature(unit.GetData(), unit.cosmic, side, into);
}

void FetchEvent(const BattleEvent& event, ReadAhead& into) {
    if (EventStep::Of(event).showsEffect) EffectRegistry::Prefetch(BattleAssets::EffectOf(event.effect), into);
    if (event.skill != nullptr) {
        EffectRegistry::Prefetch(event.skill->userFX, into);
        EffectRegistry::Prefetch(event.skill->targetFX, into);
        // An event with a skill must carry an outcome too: it is read without a check.
        if (event.outcome->isUserTooSick || event.outcome->isOppositeTooSick) {
            EffectRegistry::Prefetch(BattleAssets::EffectOf(BattleEffects::Sick), into);
        }
    }
    if (event.skill != nullptr || event.kind == Kind::HurtByEffect || event.kind == Kind::HurtItself) {
        EffectRegistry::Prefetch("fx_generic_impact", into);
    }
    if (event.kind == Kind::FoodThrown) EffectRegistry::Prefetch("fx_eat", into);
    if (event.kind == Kind::TrapThrown) into.FetchFrames("gfx/_capture_blob");

    const bool isPhase = event.step != nullptr && !event.step->phase.background.empty();
    if (isPhase) FetchBackground(event.step->phase.background, into);
    // A phase concerns the player's creature, whichever side the event itself names.
    const BattleSide side = isPhase ? BattleSide::Player : event.side;
    const bool comes =
        event.kind == Kind::Appeared || event.kind == Kind::Summoned || (isPhase && event.step->phase.restoresTheFirst);
    // For an event that brings a creature, the box of that side must be filled; it is not checked.
    if (comes) BattleAssets::FetchCreature(event.BoxOf(side)->species, event.BoxOf(side)->cosmic, side, into);
}

}  // namespace

void BattleAssets::FetchOpening(const InitializationProfile& profile, ReadAhead& into) {
    FetchBackground(profile.background, into);
    FetchFirst(profile.enemyParty.get(), BattleSide::Enemy, into);
    FetchFirst(profile.playerParty.get(), BattleSide::Player, into);
    if (const std::string_view track = TrackOf(profile); !track.empty()) into.FetchSound(fmt::format("bgm/{}", track));
}

void BattleAssets::FetchFor(const BattleEvents& events, ReadAhead& into) {
    for (const BattleEvent& event : events) FetchEvent(event, into);
}

void BattleAssets::FetchCreature(const DatabaseMonsters::Entry* species, bool isCosmic, BattleSide side,
                                 ReadAhead& into) {
    const DatabaseMonsters::Entry* looks = LooksOf(species, side);
    if (looks == nullptr) return;
    // A cosmic creature of the player comes from "monsters-back-cosmic/", a plain enemy from
    // "monsters-front/". The folder follows the creature's own flag, the name follows its looks.
    into.FetchSkeletons(fmt::format("monsters-{}{}/{}", side == BattleSide::Player ? "back" : "front",
                                    isCosmic ? "-cosmic" : "", looks->name));
    into.FetchSound("sfx-grunts/" + looks->gruntFile);
    EffectRegistry::Prefetch("fx_summon", into);
}

const DatabaseMonsters::Entry* BattleAssets::LooksOf(const DatabaseMonsters::Entry* species, BattleSide side) {
    // The disguise needs a loaded save that asks for it, and applies to the player's side alone:
    // as an enemy the same species keeps its own looks. A null species comes back as null.
    const bool isDisguised = species != nullptr && species->uniqueID == Vezizev && side == BattleSide::Player &&
                             SaveData::current && SaveData::current->ShouldForcePlayerVezizevToLookLikeDurez();
    return isDisguised ? DatabaseMonsters::GetEntry("durez") : species;
}

std::string_view BattleAssets::EffectOf(EffectType type) {
    // The id is trimmed and lowered before the search, so ids in the table must be written in
    // lower case to be found.
    const std::string id = Text::LowerAscii(Text::Trim(type.Id()));
    const auto found = std::ranges::find(LastingEffects, id, &LastingEffect::id);
    return found == std::end(LastingEffects) ? "" : found->fx;
}

// A bare name, as a new profile and the test battle have it, names no folder of tracks and stands for the usual one.
std::string_view BattleAssets::TrackOf(const InitializationProfile& profile) {
    // The word "null", in whatever case, counts as no music, like an empty name.
    if (profile.bgm.empty() || Text::EqualsIgnoringCase(profile.bgm, "null")) return "";
    // The view may point into the profile's own string, so it must not outlive the profile.
    return profile.bgm.find('/') == std::string::npos ? UsualTrack : std::string_view(profile.bgm);
}
