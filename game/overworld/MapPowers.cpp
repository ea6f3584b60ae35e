/*
 * Stages the powers on the map out of the same few parts: a shake, a flash or an effect at the
 * hero, a pause and a pose. Hold and PerformWindJump keep their tweens in pause_ and jump_, and
 * whether these run is what IsHoldingMap and IsWindJumping answer; MapPlayer::CanAct asks the
 * latter before it obeys the player. Delayed steps carry the id MapStage::OfThisMap. Two of the
 * powers also write to the save data, which must be there by then.
 */
#include "game/overworld/MapPowers.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapFader.h"
#include "game/overworld/MapPet.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"

namespace {

constexpr float ShortShake = 0.25f, LongShake = 0.6f;
constexpr float HoldSeconds = 1.5f;
constexpr float SecondsBetweenFires = 0.15f, FireOutSeconds = 0.1f;
constexpr float ClearFireSeconds = 1.3f, ClearFirePose = 1.2f;
constexpr float FlashSeconds = 1.5f, ShortFlashSeconds = 0.1f, SecondsUntilThunder = 0.1f;

}  // namespace

void MapPowers::Shake(float duration) {
    ShakeOptions options;
    options.strength = 25;
    options.vibrato = 5;
    options.randomness = 50;
    fader_.Shake(options, duration);
}

void MapPowers::Hold(float seconds) {
    // The callback is empty on purpose: the tween is there to run, and the map counts as held for
    // as long as it does. A later Hold takes its place.
    pause_ = Tween::After(*stage_, seconds, [] {}).SetId(MapStage::OfThisMap);
    player_.ReleaseControls();
}

// Then he looks at what he has done.
void MapPowers::Pose(float duration) {
    // He ends up looking the way he does at the time of this call.
    if (Entity* hero = entities_.Hero())
        hero->movement->AddActions({{MovementAction::Pose::Victory},
                                    {MovementAction::Wait{duration}},
                                    {MovementAction::Idle{hero->directionName}}});
}

void MapPowers::PlayAtHero(std::string_view effect, float scale, int32_t offsetX, int32_t offsetY) {
    const Entity* hero = entities_.Hero();
    if (hero == nullptr) return;
    stage_->PlayGFX(effect, hero->x, hero->y, {scale, scale},
                    {static_cast<float>(offsetX), static_cast<float>(offsetY)});
}

void MapPowers::Power_ClearFire(std::string_view flagToKill, const std::vector<int32_t>& fires,
                                const std::vector<int32_t>& beacons) {
    // Saved at once, before a single fire has gone out, while the entities themselves stay for the
    // show and are removed at its end.
    SaveData::current->AddPermanentlyKilledFlag(SaveData::current->mapID, flagToKill);
    Shake(ShortShake);

    std::vector<int32_t> burning;
    for (const int32_t id : fires) {
        if (id < 1 || entities_.GetEntityByID(id) == nullptr) continue;
        // Taken from the fires accepted so far, so that skipped ids leave no gap: the first starts
        // at 0 seconds, the second at 0.15 and the third at 0.3.
        const double turn = SecondsBetweenFires * static_cast<double>(burning.size());
        burning.push_back(id);
        // Keeps the id and looks the fire up again, since it may be gone when its turn comes.
        Tween::After(*stage_, turn, [this, id] {
            Entity* fire = entities_.GetEntityByID(id);
            if (fire == nullptr) return;
            // The flame leaps up over the head of a hero who stands in front of it. Whoever stands behind it would have
            // it in his face, so there it stays where it burnt.
            const Entity* hero = entities_.Hero();
            const bool isBehind = hero != nullptr && hero->y > fire->y;
            stage_->PlayGFX("fx_map_fire_clear", fire->x, fire->y - (isBehind ? 1 : 0), {1, 1}, {-16, -16});
            fire->Fade(0, FireOutSeconds);
        }).SetId(MapStage::OfThisMap);
    }
    // Up to eight fires fit into the 1.3 seconds, as 8 * 0.15 is 1.2. From the ninth on, with
    // 1.35, the map is held for longer.
    Hold(std::max(ClearFireSeconds, SecondsBetweenFires * static_cast<float>(burning.size())));
    for (const int32_t id : beacons) {
        Entity* beacon = id < 1 ? nullptr : entities_.GetEntityByID(id);
        // A beacon that is already among the fires is left out, or it would fade and be removed
        // twice.
        if (beacon == nullptr || std::ranges::find(burning, id) != burning.end()) continue;
        burning.push_back(id);
        beacon->Fade(0, ClearFireSeconds);
    }
    Pose(ClearFirePose);
    // The list is copied into the callback, because the local one is gone by the time it runs.
    Tween::After(*stage_, ClearFireSeconds, [this, burning] {
        for (const int32_t id : burning) entities_.KillEntity(id, MapEntities::Stays::UntilNextVisit);
    }).SetId(MapStage::OfThisMap);
}

void MapPowers::PerformWindJump(int32_t targetX, int32_t targetY, float height, float duration) {
    pet_.DisablePetUntilEventsAreCleared();
    // The end of an earlier jump would put him on its own target.
    jump_.Kill();
    Shake(ShortShake);
    PlayAtHero("fx_map_wind_jump", 1, -16, -32);
    Entity* hero = entities_.Hero();
    // The shake and the parting from the pet happen even without a hero.
    if (hero == nullptr) return;
    // In the air he has no ground to stand on, and no shadow.
    hero->movement->AddActions({{MovementAction::Wait{duration}}, {MovementAction::Idle{hero->directionName}}});
    // The idle action above has taken his direction already, so he looks that way again after the
    // landing although he falls facing down.
    hero->Face("down");
    hero->animationName = "fall";
    hero->RefreshAnimation();
    // His tile changes at the landing and not before, and only then does WasPlaced save it.
    // LeaveMap kills the jump, as its end holds the hero by pointer.
    jump_ =
        Sequence(*hero)
            .Append(Tween::Jump(hero->Owner(), hero->ComputeAnchoredPosition(targetX, targetY), height, 1, duration))
            .Call([this, hero, targetX, targetY] {
                hero->ChangePosition(targetX, targetY);
                player_.WasPlaced();
            });
}

void MapPowers::Power_WindJump() {
    Shake(ShortShake);
    PlayAtHero("fx_map_wind_jump", 1, -32, 0);
}

void MapPowers::Power_FreezeWater(int32_t switchID) {
    fader_.Flash(Color(), 0, FlashSeconds);
    Shake(LongShake);
    Hold(HoldSeconds);
    PlayAtHero("fx_map_power_freeze", 2.5f, -24, -128);
    Pose(HoldSeconds);
    // The switch goes first, so that the refresh of the event pages finds it on.
    SaveData::current->SetSwitch(switchID, true);
    entities_.RefreshEventPages();
}

void MapPowers::Power_Thunder() {
    // The shake below starts at once, so the flash comes 0.1 seconds into it.
    Tween::After(*stage_, SecondsUntilThunder, [this] {
        fader_.Flash(Color(), 0, FlashSeconds);
    }).SetId(MapStage::OfThisMap);
    Shake(LongShake);
    Hold(HoldSeconds);
    Pose(HoldSeconds);
}

void MapPowers::Power_Rock() {
    fader_.Flash(Color(), 0, ShortFlashSeconds);
    Shake(LongShake);
    Hold(HoldSeconds);
    PlayAtHero("fx_map_power_smash", 2.5f, -24, -80);
    Pose(HoldSeconds);
}
