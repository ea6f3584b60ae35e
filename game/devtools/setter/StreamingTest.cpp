/*
 * Measures loading by hand: a bundle is opened and kept, then a skeleton and sprites are read from
 * it, and finally the sprites are let go. The bundle has to be opened first, because the later
 * steps read from it.
 */
#include "game/devtools/setter/StreamingTest.h"

#include <fmt/format.h>

#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/AssetKinds.h"

void StreamingTest::Declare(Fields<StreamingTest>& fields) {
    fields("skeleton", &StreamingTest::skeleton);
    fields.Action("RunAll", &StreamingTest::RunAll);
}

void StreamingTest::LoadBundle(std::string_view name) {
    const Stopwatch watch;
    bundle = AssetBundle::Open("", name);
    Log::Info("Loaded bundle {}ms", watch.Milliseconds());
}

void StreamingTest::LoadMonster(std::string_view species) {
    const Stopwatch watch;
    skeleton->SetData(bundle ? bundle->Load<SkeletonData>(fmt::format("{}_SkeletonData", species)) : nullptr);
    skeleton->Play("idle", true);
    // Showing the skeleton is put off through a tween of zero seconds, so it is not part of the
    // time logged below.
    Tween::After(*this, 0, [this] {
        skeleton->Owner().SetActive(true);
        skeleton->SetEnabled(true);
    });
    Log::Info("Loaded monster {}ms", watch.Milliseconds());
}

void StreamingTest::ExtractSprites(int32_t folders, int32_t iterations) {
    const Stopwatch watch;
    // Folders and files count from 1: (2, 3) asks for six sprites, from 1/1.png to 2/3.png.
    // Without a bundle the loop is skipped.
    for (int32_t folder = 1; bundle && folder <= folders; ++folder) {
        for (int32_t number = 1; number <= iterations; ++number)
            sprites.push_back(bundle->Load<Sprite>(fmt::format("Assets/stress/{}/{}.png", folder, number)));
    }
    Log::Info("Loaded sprites {}ms", watch.Milliseconds());
}

void StreamingTest::ReleaseSprite() {
    const Stopwatch watch;
    // Cleared before the unloading, which could not count sprites still held here as unused.
    sprites.clear();
    Configuration::UnloadUnusedAssetsIfPossible(false);
    Log::Info("Released sprites {}ms", watch.Milliseconds());
}

void StreamingTest::RunAll() {
    LoadBundle("monsters-front/zirezu");
    LoadMonster("zirezu");
    ExtractSprites(1, 1);
    ReleaseSprite();
}
