/*
 * Makes the object for a tile of grass and plays one of four series of pictures on it. Changes of
 * state go through Play, which also notes whether the tile is at rest; DistributionMachine relies
 * on that to pass over tiles that need no clearing. The pictures are fetched by type on first use
 * and shared by the tiles of that type.
 */
#include "game/overworld/Grass.h"

#include "game/foundation/assets/Cache.h"
#include "game/foundation/assets/LoaderSprites.h"
#include "game/map/MapGeometry.h"

namespace {

constexpr float RegularSeconds = 1, StepSeconds = 0.08f, ShakeSeconds = 0.025f;

struct Series {
    const char* name;
    int count;
};
// The counts say how many files are asked for, numbered from 1: for type 2, step reads
// grasses/2/step/1 to grasses/2/step/4.
constexpr Series Animations[] = {{"regular", 1}, {"step", 4}, {"splash", 3}, {"shake", 5}};

// The pictures of a kind of grass are loaded once and kept.
const Cache::ByName<Cache::FramesPtr>& FramesOf(int32_t type) {
    const std::string name = std::to_string(type);
    const auto known = Cache::grasses.find(name);
    if (known != Cache::grasses.end()) return known->second;
    Cache::ByName<Cache::FramesPtr>& all = Cache::grasses[name];
    for (const Series& series : Animations) {
        auto frames = std::make_shared<Cache::Frames>();
        for (int number = 1; number <= series.count; ++number) {
            const std::string path = fmt::format("grasses/{}/{}/{}", name, series.name, number);
            // Whatever the loader gives is kept, even null, so that each series has as many
            // entries as its count and Play can ask for the front one.
            frames->push_back(Loader::SpriteFromBytesFile(path, Loader::StandingPivot));
        }
        all.emplace(series.name, std::move(frames));
    }
    return all;
}

}  // namespace

Grass& Grass::Create(Object& layer, const MapData::GrassTile& tile) {
    Object& object = Object::Create("GRASS", &layer);
    object.Rect().SetAnchors({0, 0}, {0, 0});
    object.Rect().SetPivot({0.5f, 0});
    object.Rect().SetSizeOffset({MapGeometry::TileSize, MapGeometry::TileSize});
    object.Rect().SetPosition(MapGeometry::GrassAt(tile.x, tile.y));
    object.Add<Image>();
    Grass& grass = object.Add<Grass>();
    grass.x = tile.x;
    grass.y = tile.y;
    grass.grassID = tile.type;
    grass.blockID = tile.block;
    grass.animator_ = &object.Add<AnimatedImage>();
    grass.animator_->forcedSize = true;
    grass.animator_->forcedSizeDimensions = {MapGeometry::TileSize, MapGeometry::TileSize};
    // Play reads grassID and uses animator_, so both have to be set before it.
    grass.Play("regular", RegularSeconds, false);
    return grass;
}

bool Grass::AssignWildEncounter(std::string_view species) {
    const DatabaseMonsters::Entry* entry = DatabaseMonsters::GetEntry(species);
    if (entry == nullptr) {
        Play("regular", RegularSeconds, false);
        return false;
    }
    currentEncounter_ = {entry};
    Play("shake", ShakeSeconds, true);
    return true;
}

void Grass::RemoveWildEncounter() {
    currentEncounter_ = {};
    Play("regular", RegularSeconds, false);
}

void Grass::Step() {
    Play("step", StepSeconds, false);
}

// A tile that stands still is not asked again every frame.
void Grass::Play(std::string_view animation, float speed, bool endless) {
    // Only the name decides. After a step has played to its end the tile still counts as not at
    // rest, until regular is played again.
    isAtRest_ = animation == "regular";
    // The result of find is used unchecked, so the name has to be one of those in Animations.
    const Cache::FramesPtr& frames = FramesOf(grassID).find(animation)->second;
    const bool isThere = frames->front() != nullptr;
    Owner().Get<Image>()->SetEnabled(isThere);
    // A type without a first picture for this series shows nothing while it would play, yet
    // isAtRest_ has already been set.
    if (!isThere) return;
    AnimatedImage::Options options;
    options.speed = speed;
    options.reversible = endless;
    // Of the series played here only shake is endless; step runs once and halts.
    options.stopOnEnd = !endless;
    animator_->Execute(frames, options);
    // With its single picture regular turns the animator off, while step with four turns it on
    // again.
    animator_->SetEnabled(frames->size() > 1);
}
