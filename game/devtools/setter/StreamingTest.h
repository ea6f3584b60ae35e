#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/core/AssetBundle.h"

// Times the loading of a bundle, of a body and of many pictures from it. Each operation logs its milliseconds.
class StreamingTest : public Registered<StreamingTest> {
  public:
    static void Declare(Fields<StreamingTest>& fields);

    void LoadBundle(std::string_view name);
    void LoadMonster(std::string_view species);
    void ExtractSprites(int32_t folders, int32_t iterations);
    void ReleaseSprite();
    void RunAll();  // one of each, with a body that every pack has

    Ref<SkeletonGraphic> skeleton;
    std::shared_ptr<AssetBundle> bundle;
    std::vector<SpritePtr> sprites;
};
