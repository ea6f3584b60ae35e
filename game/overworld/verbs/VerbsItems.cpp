/*
 * Turns script lines into finds, rewards, ore and used-up items. For a reward, Give puts together
 * three answers read from the same line, what it is (RewardOf), where it appears (PlaceOf) and how
 * long it is shown (DurationOf), and passes them to the map's rewards with the kind fixed by the
 * verb. The ore verbs write to the current save first and then let the hero move, if there is one.
 */
#include "game/core/Configuration.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"

// What the hero finds, gets, mines and gives away.

namespace {

using Call = VerbTable::Call;
using Reward = MapRewards::Reward;

// Replaces the whole reward, whatever its amount: a line for 3 golden traps gives 500 coins, not
// 1500.
constexpr int32_t CoinsForGoldenTrap = 500;

Reward RewardOf(const Call& call) {
    Reward reward{call.line.Text(1), call.line.Int(2).value_or(1)};
    // The golden ones are sold on phones.
    if (Configuration::IsGameplayPlatformMobile() && reward.item == "lumotrap-golden" &&
        !Configuration::IsMapAllowedToGiveGoldenLumotrapsOnMobile(SaveData::current->mapID))
        return {"coins", CoinsForGoldenTrap};
    return reward;
}

float DurationOf(const Call& call) {
    // A number wins over a word; an unknown word is logged and counts as 0 seconds.
    if (const auto seconds = call.line.Float(3)) return *seconds;
    if (call.line.Text(3) == "loot_notification_duration") return Configuration::LOOT_NOTIFICATION_DURATION;
    Log::Error("Unknown static reward notification duration: {}", call.line.Text(3));
    return 0;
}

MapRewards::Place PlaceOf(const Call& call) {
    const Entity* hero = call.map.player.Hero();
    // The verb is word 0, so six words mean that both coordinates were written. Otherwise the
    // event's own tile is taken, or a default Place when there is no event.
    if (call.line.Count() != 6)
        return call.event ? MapRewards::Place{call.event->x, call.event->y} : MapRewards::Place{};
    const int32_t x = call.line.Int(4).value_or(0), y = call.line.Int(5).value_or(0);
    // -1 -1 means the hero's tile. Without a hero the pair is passed on as it stands.
    if (x == -1 && y == -1 && hero != nullptr) return {hero->x, hero->y, true};
    return {x, y, true};
}

template <MapRewards::Kind kind>
void Give(const Call& call) {
    call.map.rewards.Give(call.run, kind, RewardOf(call), PlaceOf(call), DurationOf(call));
}

void Find(const Call& call) {
    if (call.event != nullptr) call.map.rewards.Find(*call.event, {call.line.Text(1), call.line.Int(2).value_or(1)});
}

void MineEmpty(const Call& call) {
    SaveData& save = *SaveData::current;
    save.mining.MineOre(save.mapID, call.run.entityID, false);
    if (Entity* hero = call.map.player.Hero()) {
        hero->movement->AddAction({MovementAction::Pose::Mine});
        call.run.delayTimer = 0.5f;
    }
}

void HealAtOre(const Call& call) {
    SaveData& save = *SaveData::current;
    save.party.RestoreAllUnits(false);
    save.mining.MineOre(save.mapID, call.run.entityID, true);
    Entity* hero = call.map.player.Hero();
    if (hero == nullptr) return;
    hero->movement->AddActions(MapRewards::Mining);
    call.map.stage->PlayGFX("fx_map_heal", hero->x, hero->y, {1.1f, 1.1f}, {-16, 48});
}

void Consume(const Call& call) {
    // A missing or negative amount is passed as 0.
    SaveData::current->inventory.Consume(call.line.Text(1), std::max(call.line.Int(2).value_or(0), 0));
}

}  // namespace

EventVerbs::List EventVerbs::Items() {
    using T = VerbTable;
    return {{"find", T::Simply<Find>},
            {"reward", T::Simply<Give<MapRewards::Kind::Received>>},
            {"rewardfound", T::Simply<Give<MapRewards::Kind::Found>>},
            {"destroyreward", T::Simply<[](const Call& call) { call.map.rewards.DestroyRewards(); }>},
            {"destroyrewards", T::Simply<[](const Call& call) { call.map.rewards.DestroyRewards(); }>},
            {"mine_empty_boulder", T::Simply<MineEmpty>},
            {"orehealing", T::Simply<HealAtOre>},
            {"consume_item", T::Simply<Consume>}};
}
