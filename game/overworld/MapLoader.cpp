/*
 * Moves the game from one map to the next in a routine that fetches and checks the target before
 * it touches the old map. Load keeps one waiting request and starts the routine, whose loop runs
 * LoadMapInternal until nothing waits; a target that fails may put a fallback in the same place,
 * and the loop tries that next. After the checks the order is fixed: the save gets the new place,
 * the old map is cleared, the auto-save is written, memory is freed, then ground, hero and events
 * are built and the cover is lifted. ManagerMap::IsBusyLoadingMap stays set for the whole run.
 */
#include "game/overworld/MapLoader.h"

#include <algorithm>
#include <vector>

#include "engine/app/Application.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Text.h"
#include "engine/graphics/PicturesArrive.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/core/Loader.h"
#include "game/core/Maps.h"
#include "game/core/ServiceResources.h"
#include "game/core/Switches.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/assets/BundleAssetPool.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/ManagerAchievements.h"
#include "game/map/CollisionChecker.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/overworld/MapDeveloperHooks.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapStage.h"
#include "game/save/format/Safeguard.h"
#include "game/save/FrozenBridges.h"
#include "game/save/SaveData.h"

namespace {

constexpr double MillisecondsAFrame = 8;
// Scripted runs do the same in every frame, however fast the machine is.
constexpr int EventsAScriptedFrame = 12;
constexpr float NoticeSeconds = 6;
constexpr double LongestWaitForPictures = 1.5;
constexpr int32_t MuchOfEverything = 100, ManyCoins = 5000;
constexpr size_t TilesToGetAbout = 12;

constexpr const char* LeftBehind[] = {MapStage::PictureGroup, Entity::Movement::TweenGroup, MapStage::OfThisMap};

// Goes on as long as the frame has room for it.
class FrameBudget {
  public:
    // In a scripted run the twelfth call is the first to return true; otherwise the time since
    // this budget was made decides. It never recovers, so the caller has to assign a new one after
    // each frame.
    bool IsSpent() {
        ++count_;
        return Application::GetOptions().IsScripted() ? count_ >= EventsAScriptedFrame
                                                      : stopwatch_.Milliseconds() >= MillisecondsAFrame;
    }

  private:
    Stopwatch stopwatch_;
    int count_ = 0;
};

void ForgetNotices() {
    if (UINotifications::instance) UINotifications::instance->Clear();
}

std::string DamagedGame() {
    return GameStrings::Get("ui-patch-1/data", 41);
}

std::string DamagedPlace() {
    return GameStrings::Get("ui-patch-1/data", 42);
}

void Tell(std::string text) {
    UINotifications::Add({std::move(text), NoticeSeconds, "info"});
}

constexpr const char* Headings[] = {"up", "left", "right", "down"};

bool IsOpen(const ManagerMap& map, const char* heading, MapGeometry::Step tile) {
    return CollisionChecker::Verify(heading, map.stage->data->collisions.At(tile.x, tile.y), tile.x, tile.y);
}

// Not in a niche behind somebody who stands in the way.
bool GetsAboutFrom(const ManagerMap& map, MapGeometry::Step place) {
    // Spreads out from the place, which counts as the first tile, and gives up as soon as 12 are
    // found. The vector is queue and list of visited tiles in one, which is cheap at this length.
    std::vector<MapGeometry::Step> tiles{place};
    for (size_t i = 0; i < tiles.size() && tiles.size() < TilesToGetAbout; ++i) {
        for (const char* heading : Headings) {
            const MapGeometry::Step next = MapGeometry::Next(tiles[i], heading);
            if (!IsOpen(map, heading, next) || map.entities.EventCollisionAt(next.x, next.y)) continue;
            if (std::ranges::find(tiles, next) == tiles.end()) tiles.push_back(next);
        }
    }
    return tiles.size() >= TilesToGetAbout;
}

// The nearest tile where nothing is; a narrow place only where there is no other.
std::optional<MapGeometry::Step> FindRoom(const ManagerMap& map, MapGeometry::Step from, bool isBeyondWalls) {
    // Searches breadth first, so the first tile that passes is also the one with the fewest steps.
    // The start itself is never offered, since it is in the list from the beginning.
    std::optional<MapGeometry::Step> narrow;
    std::vector<MapGeometry::Step> tiles{from};
    for (size_t i = 0; i < tiles.size(); ++i) {
        for (const char* heading : Headings) {
            const MapGeometry::Step next = MapGeometry::Next(tiles[i], heading);
            const bool isOpen = IsOpen(map, heading, next);
            // Beyond walls a closed tile is still passed through as long as the grid holds it,
            // which keeps the search finite.
            if (!isOpen && !(isBeyondWalls && map.stage->data->collisions.Holds(next.x, next.y))) continue;
            if (std::ranges::find(tiles, next) != tiles.end()) continue;
            tiles.push_back(next);
            // The tile is already in the list, so the search goes on past it even when it is
            // closed or has an active event and can't be offered itself.
            if (!isOpen || !map.entities.GetActiveEventsAt(next.x, next.y).empty()) continue;
            if (GetsAboutFrom(map, next)) return next;
            // Only the first narrow one is kept, which is the nearest.
            if (!narrow) narrow = next;
        }
    }
    return narrow;
}

// Since a story was saved, somebody or something may have come to stand where its hero does, or the place may have been
// closed. Then he begins beside it, and beyond a wall when he can't walk to any free place.
void StepAside(ManagerMap& map) {
    Entity* hero = map.player.Hero();
    const MapGeometry::Step place{hero->x, hero->y};
    // He stays where he is when no event blocks his tile and it can be entered in at least one
    // heading.
    if (!map.entities.EventCollisionAt(place.x, place.y) &&
        std::ranges::any_of(Headings, [&](const char* heading) { return IsOpen(map, heading, place); }))
        return;
    std::optional<MapGeometry::Step> room = FindRoom(map, place, false);
    if (!room) room = FindRoom(map, place, true);
    if (!room) return;
    hero->ChangePosition(room->x, room->y);
    map.player.WasPlaced();
}

}  // namespace

void MapLoader::Load(Request request) {
    // Replaces a request that still waits, so of several calls during one load only the last is
    // carried out.
    waiting_ = std::move(request);
    // With a map standing, the routine that is under way picks up the new request. Without one the
    // flag may be left from a run that never got a map, since LoadAll then ends without clearing
    // it, so a routine is started all the same.
    if (std::exchange(ManagerMap::IsBusyLoadingMap, true) && map_.stage->data != nullptr) return;
    map_.Owner().SetActive(true);
    map_.Start([this] { return LoadAll(); }, "load");
}

Routine MapLoader::LoadAll() {
    while (waiting_) {
        // Emptied before the work begins: whatever is in it afterwards is a newer request or a
        // fallback.
        const Request request = *std::exchange(waiting_, std::nullopt);
        Routine one = LoadMapInternal(request);
        co_await one;
    }
    // No place could be entered at all, so the game stays marked as busy and the events aren't
    // woken.
    if (map_.stage->data == nullptr) co_return;
    ManagerMap::IsBusyLoadingMap = false;
    map_.UpdateLoadingSign();
    map_.camera.UpdatePlayerCamera();
    map_.events.Wake();
}

MapLoader::Content MapLoader::Fetch(int32_t mapID) {
    Content content;
    content.resources = Cache::GetMapResources(mapID);
    // Leaves data null, and that is what both callers test.
    if (content.resources == nullptr) return content;
    const AssetDepot::MapResources& from = *content.resources;
    MapData::Texts texts{Loader::JSONFromTextAsset(from.meta),
                         Loader::JSONFromTextAsset(from.collisions),
                         Loader::JSONFromTextAsset(from.grasses),
                         Loader::JSONFromTextAsset(from.grassblocks),
                         from.tags ? Loader::JSONFromTextAsset(from.tags) : Json(),
                         Loader::JSONFromTextAsset(from.events)};
    std::vector<std::string> findings;
    content.data = MapData::Read(texts, findings);
    for (const std::string& finding : findings) Log::Error("[ManagerMap] Map {}: {}", mapID, finding);
    return content;
}

std::optional<Maps::Place> MapLoader::FindFreePlace(Maps::Place wanted) {
    // Asks for the meta text first, so that a number without a map ends here and never reaches
    // Fetch.
    if (!ServiceResources::LoadAsset<TextAsset>(fmt::format("migrated/maps/{}/meta", wanted.map))) return std::nullopt;
    const std::shared_ptr<const MapData> data = Fetch(wanted.map).data;
    if (data == nullptr) return std::nullopt;
    const auto isFree = [&data](int32_t x, int32_t y) { return data->collisions.At(x, y) == MapData::Free; };
    // Counted across plus up or down, with walls ignored: from 5,5 the tile 7,4 is 2 + 1 = 3 away.
    const auto distance = [wanted](Maps::Place it) { return std::abs(it.x - wanted.x) + std::abs(it.y - wanted.y); };
    std::optional<Maps::Place> nearest;
    for (int32_t y = 0; y < data->height; ++y) {
        for (int32_t x = 0; x < data->width; ++x) {
            // A free tile counts only if one of its four neighbours is free too. On the rim this
            // asks for tiles outside the grid, such as x = -1.
            if (!isFree(x, y) || !(isFree(x - 1, y) || isFree(x + 1, y) || isFree(x, y - 1) || isFree(x, y + 1)))
                continue;
            const Maps::Place place{wanted.map, x, y};
            // Only a strictly nearer tile replaces the last one, so among equals the lowest y
            // wins, and then the lowest x.
            if (!nearest || distance(place) < distance(*nearest)) nearest = place;
        }
    }
    return nearest;
}

// A script may put the hero on any tile of a map, since it can also take him off again. A saved place has to have a
// way out: the map may have been redrawn since.
bool MapLoader::CanStand(const MapData& data, const Request& request) const {
    if (!data.collisions.Holds(request.x, request.y)) return false;
    // The stage still has the old map here. A plain request made from a standing map needs no way
    // out; the first map of a session and both fallbacks do.
    if (map_.stage->data != nullptr && request.fallback == Fallback::None) return true;
    // On this grid up is the larger y: from 5,5 it looks at 5,6. One neighbour that is open in its
    // heading, or has a frozen bridge, is enough.
    constexpr std::tuple<const char*, int32_t, int32_t> Ways[] = {
        {"up", 0, 1}, {"down", 0, -1}, {"left", -1, 0}, {"right", 1, 0}};
    return Configuration::DEBUG_POSTPROCESSING_MODE || std::ranges::any_of(Ways, [&](const auto& way) {
               const auto [heading, dx, dy] = way;
               const int32_t x = request.x + dx, y = request.y + dy;
               return CollisionChecker::IsOpen(heading, data.collisions.At(x, y)) ||
                      FrozenBridges::HasBridge(request.mapID, x, y);
           });
}

// To the checkpoint, and failing that to where a new game starts.
void MapLoader::FallBack(const Request& failed) {
    // A request that already waits goes before any fallback.
    if (waiting_) return;
    const SaveData& save = *SaveData::current;
    // Each failure goes one rung down, from the wanted place to the checkpoint and from there to
    // the start of a new game. No rung is tried twice, so the loop in LoadAll comes to an end.
    // After the last the hero stays on the present map or, without one, the story ends.
    if (failed.fallback == Fallback::None) {
        waiting_ = {save.checkpointMapID, save.checkpointX, save.checkpointY, "down", Fallback::Checkpoint};
    } else if (failed.fallback == Fallback::Checkpoint) {
        waiting_ = {Maps::NewGame.map, Maps::NewGame.x, Maps::NewGame.y, "down", Fallback::NewGame};
    } else if (map_.stage->data != nullptr) {
        Stay();
    } else {
        map_.EndStory(DamagedGame());
    }
    // Carried along, so that FinishMap still tells the player when only the second or third place
    // worked.
    if (waiting_) waiting_->wasDamaged = failed.wasDamaged;
}

void MapLoader::Stay() {
    // The old map goes on, so the travellers are shown again and the cover is lifted. Whether
    // there is a battle is asked before the battles are told that it is over.
    if (map_.battles.IsInProgress()) map_.PlayOwnMusic();
    map_.battles.OnExitingBattle();
    for (const int32_t traveller : {Entity::Player, Entity::Pet}) {
        if (Entity* entity = map_.GetEntityByID(traveller)) entity->SetBodyVisible(true);
    }
    map_.fader.Fade(std::nullopt, MapFader::EnterSeconds);
}

Routine MapLoader::LoadMapInternal(Request request) {
    // Stays in the routine across its pauses: EnterMap uses it two frames later, and the loop over
    // the events walks through the same data.
    const Content content = Fetch(request.mapID);
    if (content.data == nullptr) {
        Log::Error("[ManagerMap] Map {} can't be entered", request.mapID);
        // Only a plain request made from a standing map leaves the hero where he is. Without a
        // map, or when this place was itself a fallback, the next place is tried.
        if (map_.stage->data == nullptr || request.fallback != Fallback::None) {
            request.wasDamaged = true;
            FallBack(request);
            co_return;
        }
        Stay();
        // Comes before Tell, or the new notice would vanish with the old ones.
        ForgetNotices();
        Tell(DamagedGame());
        co_return;
    }
    // Here wasDamaged stays as it was: the map could be read, only the tile is no good.
    if (!CanStand(*content.data, request)) {
        Log::Error("[ManagerMap] Nobody can stand on {},{} of map {}", request.x, request.y, request.mapID);
        FallBack(request);
        co_return;
    }
    // Held until the new map stands: the people of the old one still look at its script.
    const std::shared_ptr<const MapData> before = map_.stage->data;
    // The old map is given up from here on. The save has to name the new one first, because
    // SaveIfPossible and the fader's EnterMap look the map up by save.mapID.
    RecordPlace(request);
    LeaveMap();
    co_await NextFrame();

    // Writes the arrival: the place and the checkpoint are already the new ones, though nothing of
    // the map is built yet.
    SaveIfPossible();
    FreeMemory();
    co_await NextFrame();

    EnterMap(content, request);
    co_await NextFrame();

    FrameBudget budget;
    for (const EventScript& script : map_.stage->data->events) {
        if (Configuration::DEBUG_POSTPROCESSING_MODE || !MapDeveloperHooks::current->AreEventsLoaded()) break;
        map_.entities.CreateEvent(script);
        if (!budget.IsSpent()) continue;
        co_await NextFrame();
        // Brings a fresh stopwatch and a count of 0. The spent one would stay spent and leave a
        // single event to each later frame.
        budget = {};
    }
    // Events read their texts as soon as they start.
    ChooseLanguage();
    while (GameStrings::IsLoading()) co_await NextFrame();
    // The map's layers take several frames on their way to the screen.
    co_await PicturesArrive(LongestWaitForPictures);
    // A broken boulder is in nobody's way.
    SaveData::current->mining.CleanupTimers();
    map_.entities.RefreshAllOres();
    // Only the first map has none before it, and then the hero stands where the save put him. This
    // has to follow the events and the ores, since it asks which tiles they block.
    if (before == nullptr) StepAside(map_);
    FinishMap(request);
}

void MapLoader::RecordPlace(const Request& request) const {
    SaveData& save = *SaveData::current;
    save.mapID = request.mapID;
    save.playerX = request.x;
    save.playerY = request.y;
    // Headings are compared in lower case, as in "down" or "left".
    save.playerDirection = Text::LowerAscii(request.direction);
    // A checkpoint names its own map and tile, which needn't be the place of arrival.
    if (const auto* checkpoint = DatabaseMaps::GetMap(request.mapID).GetActiveCheckpoint(save)) {
        const std::string place = fmt::format("{},{},{}", checkpoint->targetMapID, checkpoint->x, checkpoint->y);
        // Map numbers begin at 1 and tiles at 0. With 3,-1,4 the old checkpoint stays, and
        // FallBack goes on using that.
        if (checkpoint->targetMapID < 1 || checkpoint->x < 0 || checkpoint->y < 0) {
            Log::Error("Failed to set checkpoint: [{}]", place);
        } else {
            save.checkpointMapID = checkpoint->targetMapID;
            save.checkpointX = checkpoint->x;
            save.checkpointY = checkpoint->y;
            Log::Info("Checkpoint set: [{}]", place);
        }
    }
    // These run at each change of map and before SaveIfPossible, so the auto-save has their
    // results.
    Safeguard::EnsureTamerRematchTimers(&save);
    Safeguard::EnsureLivingPlayerParty(&save, false);
    save.EnsureKeyItemsFromSwitches();
    save.RefreshCompanionAvailability();
    save.RefreshPlayerGender();
    save.RefreshPickaxe();
    save.RefreshLaterianHunters();
    save.RefreshAbyssalPrerequisitesSwitch();
    if (Configuration::GODMODE) GrantEverything();
    map_.encounters.isCaptureTutorialSceneActive =
        request.mapID == Maps::CaptureTutorial && !save.GetSwitch(Switches::CaptureTutorialBegun);
}

// For developers: there is no need to look for anything.
void MapLoader::GrantEverything() const {
    SaveData& save = *SaveData::current;
    // Adds only what is missing: 70 to a stock of 30, and 0 to one of 120.
    for (const auto& [id, item] : DatabaseItems::data)
        save.inventory.AddItem(id, std::max(MuchOfEverything - save.inventory.GetQuantity(id), 0));
    for (const auto* species : DatabaseMonsters::data) save.ReportSeenLumoran(species);
    save.wallet.coins = std::max(save.wallet.coins, ManyCoins);
}

// Not in the middle of a scene for which the story has lent a party.
void MapLoader::SaveIfPossible() const {
    SaveData& save = *SaveData::current;
    // The save already names the map of arrival, so it is that map's rule which decides.
    if (!save.autoSaveEnabled || save.storedParty || !DatabaseMaps::GetMap(save.mapID).autosave.IsPossible(save))
        return;
    SaveData::SaveCurrent();
}

Routine MapLoader::SaveOnceQuiet() const {
    // Remembers the map for which the save was wanted. If another load begins, the story ends or
    // the map changes during the wait, nothing is written; a new arrival has its own auto-save.
    const int32_t mapID = SaveData::current->mapID;
    do {
        co_await NextFrame();
        if (ManagerMap::IsBusyLoadingMap || SaveData::current == nullptr || SaveData::current->mapID != mapID)
            co_return;
    } while (!map_.player.CanAct());
    SaveIfPossible();
}

// Each part lets go of the old map. Nothing of the new one shows before it is complete.
void MapLoader::LeaveMap() {
    // Tweens go first, before the entities and layers that they move are cleared.
    for (const char* group : LeftBehind) Tween::Kill(group);
    // Covers the picture before the calls below empty it, so nobody sees it come apart.
    map_.fader.LeaveMap();
    map_.camera.LeaveMap();
    map_.player.LeaveMap();
    map_.powers.LeaveMap();
    ForgetNotices();
    ManagerPostProcessing::DisableAberration();
    ManagerPostProcessing::DisableBlur();
    ManagerPostProcessing::Unbloom();
    map_.events.Drop();
    map_.headIcons.Clear();
    map_.entities.Clear();
    map_.encounters.Clear();
    map_.rewards.Clear();
    map_.scenes.Clear();
    map_.stage->ClearLayers();
    map_.picture.Reset();
    // Let go before FreeMemory, which runs a frame later and unloads what is no longer used.
    currentMapResources_ = nullptr;
    if (map_.dialogueManager) map_.dialogueManager->Clear();
    AudioManager::StopBGS();
}

void MapLoader::FreeMemory() const {
    Cache::ClearNonAvatarPetBodyFrames();
    Cache::ClearPicturesOfTheMap();
    Cache::ClearSpineBodyPrefabs();
    Cache::parallaxSprite = Cache::pictureSprite = nullptr;
    AssetDepot::ReleaseNonAvatarPetBodies(true);
    const int64_t allocated = Configuration::GetAllocatedMemory();
    // Shifting by 20 turns bytes into megabytes: 3145728 becomes 3.
    if (allocated > 0 && Configuration::GetTotalMemory() > 0) {
        Log::Info("[MEMORY] [MAP ID {}] Currently Allocated: {} MB with a total of: {} MB.", SaveData::current->mapID,
                  allocated >> 20, Configuration::GetTotalMemory() >> 20);
    }
    // Counted before the question at the end whether to force the unloading, so that this visit
    // can be included.
    ++Configuration::MapsVisitedSinceLastUnload;
    if (Configuration::USE_BUNDLEASSET_POOL) {
        BundleAssetPool::Clear(BundleAssetPool::PoolType::BodySprites);
        BundleAssetPool::Clear(BundleAssetPool::PoolType::BodyTextAssets);
    }
    Configuration::UnloadUnusedAssetsIfPossible(Configuration::ShouldForceUnloadOnMapTransition());
}

// The ground, and the hero on it.
void MapLoader::EnterMap(const Content& content, const Request& request) {
    // Has to be first, since the rest of the load looks up collisions and events through the
    // stage.
    map_.stage->data = content.data;
    currentMapResources_ = content.resources;
    map_.battles.Prefetch();
    map_.screens.Prefetch();
    map_.stage->ShowLayers(*content.resources);
    map_.camera.EnterMap();
    ManagerPostProcessing::ApplyMapPostProcessing(request.mapID);
    MapDeveloperHooks::current->MapLoaded();
    map_.player.EnterMap(request.x, request.y);
    map_.encounters.CreateGrass();
}

void MapLoader::FinishMap(const Request& request) {
    SaveData& save = *SaveData::current;
    map_.encounters.Begin();
    map_.stage->GetVFXManager()->ReloadMapVFX();
    map_.PlayOwnMusic();
    map_.entities.UpdateEntityDepths();
    map_.battles.OnExitingBattle();
    map_.worldEffects.LoadMapLiquid(save.mapID);
    map_.specials.SpecialMapLoad(save.mapID);
    if (!map_.specials.IsVision(save.mapID)) map_.worldEffects.LoadMapWeather(save.mapID);
    map_.headIcons.Refresh();
    save.rematcher.UpdateReloads();
    // Needs the events of this map: a pet whose body already appears among them stays away.
    map_.pet.RefreshPet();
    if (request.isWarp) map_.ArriveByWarpstone();
    map_.player.Hero()->RefreshGrassGhost();
    ManagerAchievements::WantToCheckSwitches();
    // LeaveMap has cleared the notices, so one added any earlier would have been lost.
    if (request.wasDamaged) Tell(DamagedPlace());
    // Last of all, because this may uncover the picture.
    map_.fader.EnterMap();
}

void MapLoader::ChooseLanguage() const {
    // A reference into the save, so the assignment at the end stores the choice.
    std::string& saved = SaveData::current->languageID;
    const GameStrings::Language* wanted = DatabaseLanguages::Get(saved);
    if (wanted == nullptr) wanted = GameStrings::GuessSystemLanguage();
    // With neither a saved nor a guessed language, both the present one and the save stay as they
    // are.
    if (wanted == nullptr) return;
    const GameStrings::Language* present = GameStrings::GetCurrentLanguage();
    // Skipped when the right language is present, or each change of map would set it up again.
    if (present == nullptr || present->id != wanted->id) GameStrings::SetupLanguage(wanted, nullptr, true);
    saved = wanted->id;
}
