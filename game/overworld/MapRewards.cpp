/*
 * Hands out rewards and shows them: the save data gets them first, then come a notification and a
 * glowing icon that flies to the hero. Find uses the glow that the event brings along, while Give
 * builds its own and may first swap the reward through MineOre or Randomize. A glow with a
 * duration sinks and is destroyed by itself. One without is kept in specialObjectsToDestroyOnExit_
 * until DestroyRewards lets it sink or Clear removes it at once.
 */
#include "game/overworld/MapRewards.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseItems.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"

namespace {

constexpr float FoundSeconds = 3;
constexpr double FlySeconds = 0.7, SinkSeconds = 0.35, GoneSeconds = 0.5;
constexpr float GlowScale = 1.4f, IconScale = 0.4f;
constexpr float GlowPicture = 0.05f;
constexpr float FlightHeight = 64;
constexpr Vec2 AboveTheHero{0, 156};
constexpr const char* GlowFolder = "gfx/_glow";
constexpr const char* Ore = "auto-mine-ore";

// Randomize leaves these as they are.
bool IsKept(const std::string& item) {
    return item == "quest-garbage" || item == "quest-ring" || item.starts_with("tribute-");
}

// Which kind of item a roll of a hundred stands for; nothing for any kind.
const char* CategoryOf(int32_t roll) {
    // The bounds are inclusive: 35 is still a consumable, 36 a trap, 71 a shard and 90 food. From
    // 91 on there is no kind; Randomize has turned 95 and more into coins before it asks.
    if (roll <= 35) return "consumable";
    if (roll <= 70) return "trap";
    if (roll <= 85) return "shard";
    return roll <= 90 ? "food" : "";
}

}  // namespace

void MapRewards::AddIcon(Object& glow, const std::string& item) {
    Object& icon = Object::Create("icon", &glow);
    icon.Rect().SetScale(IconScale);
    Image& image = icon.Add<Image>();
    image.SetSprite(Cache::GetItemIconSprite(item));
    // An item without a picture keeps its icon object, but nothing is drawn.
    image.SetEnabled(image.GetSprite() != nullptr);
    if (image.GetSprite()) image.UseNativeSize();
}

void MapRewards::Find(Entity& event, const Reward& reward) {
    // Comes before the checks for glow and hero, so the item is received even when there is
    // nothing to show.
    SaveData::current->inventory.AddItem(reward.item, reward.quantity);
    const std::string text = GameStrings::Get("items/" + reward.item, reward.quantity == 1 ? 4 : 5);
    UINotifications::Add({Text::Replace(text, "[amount]", std::to_string(reward.quantity)), FoundSeconds, reward.item});
    Object* glow = event.Owner().Find("GLOW");
    const Entity* hero = entities_.Hero();
    if (glow == nullptr || hero == nullptr) return;
    event.overrideDepthY = -1;
    entities_.needEntityDepthUpdate = true;
    AddIcon(*glow, reward.item);
    Tween::Scale(*glow, GlowScale, FlySeconds);
    Tween::Jump(event.Owner(), hero->Rect().Position() + Vec2{-6, 64}, FlightHeight, 1, FlySeconds);
}

void MapRewards::Give(const ScriptRun& run, Kind kind, Reward reward, const Place& place, float duration) {
    // Kept for later, because the reward is replaced below and no longer names the ore when the
    // hero's pose is chosen.
    const bool isOre = reward.item == Ore;
    const SaveData& save = *SaveData::current;
    // Ore brings its own reward and duration in place of the caller's. Whether it is randomized
    // hangs on a setting apart from the one for found items; rewards of another kind stay as they
    // are.
    if (isOre) {
        reward = MineOre(run);
        duration = Configuration::ORE_MINING_NOTIFICATION_DURATION;
        if (save.custom.IsActive() && save.custom.ShouldRandomizeOreBoulders()) reward = Randomize(run, reward);
    } else if (kind == Kind::Found && save.custom.IsActive() && save.custom.ShouldRandomizeOverworldItems()) {
        reward = Randomize(run, reward);
    }
    // Waits until the reward is final, so that the save gets what the message and the icon show.
    // An item without an entry is granted all the same.
    Grant(reward);
    const auto* entry = DatabaseItems::GetEntry(reward.item);
    const std::string text = entry == nullptr      ? "<unknown-item>"
                             : kind == Kind::Found ? entry->GetLocalizedFind(reward.quantity)
                                                   : entry->GetLocalizedReceive(reward.quantity);
    UINotifications::Add({text, duration, reward.item});

    Object& glow = Object::Create("GLOW", stage_->topEntities.Get());
    glow.Rect().SetAnchors({0, 0}, {0, 0});
    glow.Rect().SetPosition(
        {place.x * MapGeometry::TileSize + (place.isShifted ? -32 : 32), place.y * MapGeometry::TileSize + 32});
    Image& image = glow.Add<Image>();
    const Cache::FramesPtr frames = Cache::GetGFXFrames("_glow", GlowFolder);
    // Without frames the glow stays undrawn, but it still carries the icon.
    image.SetEnabled(frames != nullptr && !frames->empty());
    if (image.IsEnabled()) {
        AnimatedImage::Options options;
        options.speed = GlowPicture;
        options.alwaysSetNativeSize = true;
        glow.Add<AnimatedImage>().Execute(frames, options);
    }
    AddIcon(glow, reward.item);
    Tween::Scale(glow, GlowScale, FlySeconds);
    if (Entity* hero = entities_.Hero()) {
        hero->movement->AddActions(isOre ? Mining : std::vector<MovementAction>{{MovementAction::Pose::Victory}});
        Tween::Jump(glow, hero->Rect().Position() + AboveTheHero, FlightHeight, 1, FlySeconds);
    }
    // With 3 seconds it begins to sink at 3, has shrunk by 3.35 and is destroyed at 3.5.
    if (duration > 0) {
        Sink(glow, duration);
        Tween::DestroyAfter(glow, duration + GoneSeconds);
    } else {
        glow.SetName("reward");
        // No duration means that it stays until it is told to go.
        specialObjectsToDestroyOnExit_.push_back(&glow);
    }
    SFX::Play("find-item");
}

void MapRewards::Grant(const Reward& reward) {
    SaveData& save = *SaveData::current;
    // Coins and diamonds are names that lead to the wallet; any other name goes to the inventory
    // as an item.
    if (reward.item == "coins") {
        save.wallet.ReceiveCoins(reward.quantity, true);
        SFX::Play("money-earn");
    } else if (reward.item == "diamonds") {
        save.wallet.ReceiveDiamonds(reward.quantity);
    } else {
        save.inventory.AddItem(reward.item, reward.quantity);
    }
}

void MapRewards::Sink(Object& glow, double at) {
    // Both parts are inserted at the same time, so it shrinks while it moves. At 0 this begins at
    // once.
    Sequence(glow)
        .Insert(at, Tween::Scale(glow, 0.0f, SinkSeconds))
        .Insert(at, Tween::MoveBy(glow, {0, -MapGeometry::TileSize}, SinkSeconds));
}

void MapRewards::DestroyRewards() {
    // The list is emptied before the loop, so a second call cannot let the same glow sink twice. A
    // reference may be empty by now if its object is gone.
    for (const Ref<Object>& glow : std::exchange(specialObjectsToDestroyOnExit_, {})) {
        if (!glow) continue;
        Sink(*glow, 0);
        Tween::DestroyAfter(*glow, GoneSeconds);
    }
}

void MapRewards::Clear() {
    for (const Ref<Object>& glow : std::exchange(specialObjectsToDestroyOnExit_, {})) {
        if (glow) glow->DetachAndDestroy();
    }
}

MapRewards::Reward MapRewards::MineOre(const ScriptRun& run) const {
    SaveData& save = *SaveData::current;
    const auto [item, quantity] = save.mining.MineOre(save.mapID, run.entityID, false);
    // When the mine yields no item or no quantity, a single shard takes its place, so there is
    // always something to show.
    return item != nullptr && quantity > 0 ? Reward{item->id, quantity} : Reward{"shard-fire", 1};
}

// The same event always holds the same thing for the same seed.
MapRewards::Reward MapRewards::Randomize(const ScriptRun& run, Reward reward) const {
    const DatabaseItems::List everything = DatabaseItems::GetItemsThatCanBeFoundByRandomizer();
    const Entity* event = entities_.GetEntityByID(run.entityID);
    // A kept item, an empty list or a missing event leaves the reward unchanged.
    if (IsKept(reward.item) || everything.empty() || event == nullptr) return reward;
    const SaveData& save = *SaveData::current;
    // Map 12, entity 3 at x 5 and y 7 with command 2 give 120000 + 3000 + 500 + 7 + 2 = 123509.
    // The position is the event's present one, so an event that has moved gives another number.
    const int32_t place = save.mapID * 10000 + run.entityID * 1000 + event->x * 100 + event->y + run.CommandIndex();
    // The sum is made in 64 bits and then cut, so a large seed cannot overflow. Every draw below
    // depends on those before it: adding, dropping or reordering one changes what existing seeds
    // yield.
    Random random(static_cast<int32_t>(int64_t{save.custom.GetSeed()} + place));
    const int32_t roll = random.Int(0, 100);
    if (roll >= 95) return {"coins", random.Int(50, 125)};
    const std::string_view category = CategoryOf(roll);
    // No category means that the whole list is open.
    DatabaseItems::List pool = category.empty() ? everything : DatabaseItems::GetEntriesForCategory(category);
    if (pool.empty()) {
        Log::Info("Empty random item pool (type RNG: {}). Using default pool.", roll);
        pool = everything;
    }
    const auto* item = pool[random.Int(0, static_cast<int32_t>(pool.size()))];
    // A category is not limited to what the randomizer may find, so a pick that it may not keeps
    // the first reward.
    if (!item->canRandomizerFind || item->id.empty()) return reward;
    // Must come before quantity and item are replaced, as it asks about the old ones. A single
    // piece stays single, 2 draws with the bounds 1 and 3, and coins or 4 and more draw with 1 and
    // 4, so that a heap of coins does not become a heap of items.
    const bool isMany = reward.item == "coins" || reward.quantity >= 4;
    if (reward.quantity >= 2) reward.quantity = random.Int(1, isMany ? 4 : reward.quantity + 1);
    reward.item = item->id;
    return reward;
}
