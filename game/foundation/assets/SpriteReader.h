#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/graphics/Sprite.h"
#include "game/core/AssetPack.h"

// Makes sprites of the packs' pictures, with what the text beside a picture says about it (see AssetKinds.h).
class SpriteReader {
  public:
    static SpritePtr ReadSprite(const AssetFile& file);
    // The sprites of a sheet, or the one that a plain picture is.
    static std::vector<SpritePtr> ReadSprites(const AssetFile& file);

    // The sprites of a sheet that another file describes: { "picture": "x.png", "sprites": {...} }, beside that file.
    using SpriteMap = std::map<std::string, SpritePtr, std::less<>>;
    static SpriteMap Cut(const Json& sheet, const AssetFile& beside);
};
