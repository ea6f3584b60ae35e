#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "game/core/AssetBundle.h"
#include "game/core/Loader.h"

// Pictures and their series. Frames are numbered from 1, and a series ends at the first number that has none.
namespace Loader {

inline constexpr Vec2 StandingPivot{0.5f, 0};

// A picture that several frames in a row share is decoded once.
std::shared_ptr<Texture> DecodeFrame(const Blob& bytes, std::string name, Texture::Shown shown = Texture::Shown::Soon);

// The whole picture of an image file in memory. None when there is none, or when it is damaged, with a log line that
// names `source`.
SpritePtr SpriteFromBytes(const Blob& bytes, std::string source, Vec2 pivot = StandingPivot);
// Paths of the resource tree.
SpritePtr SpriteFromBytesFile(std::string_view path, Vec2 pivot = StandingPivot, int hint = -1);
SpritePtr SpriteFromFile(std::string_view path);
std::vector<SpritePtr> SpritesFromBytesFolder(std::string_view folder);
std::vector<SpritePtr> SpritesFromEmoteAnimation(std::string_view animation);

// Whether a body's frames are kept as sprites and not as plain bytes.
bool IsSpriteBody(std::string_view body);
// The frames of one animation, from the packs or, on editions without resources, from the body's bundle. `bodyPath` is
// "body/direction/animation".
std::vector<SpritePtr> SpritesFromBodyAnimation(const std::shared_ptr<AssetBundle>& bundle, std::string_view bodyPath,
                                                bool areSprites);
std::vector<SpritePtr> SpritesFromBodyAnimation(const std::shared_ptr<AssetBundle>& bundle, std::string_view body,
                                                std::string_view direction, std::string_view animation);
// From the base tree, at most `max` frames; 0 for 100.
std::vector<SpritePtr> SpritesFromBodyAnimation(std::string_view body, std::string_view direction,
                                                std::string_view animation, int max);

}  // namespace Loader
