#pragma once

#include <memory>

#include "engine/audio/Sound.h"
#include "engine/graphics/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/FontAsset.h"
#include "game/core/AssetKind.h"
#include "game/foundation/assets/LayoutAsset.h"
#include "game/foundation/assets/LookProfile.h"
#include "game/foundation/assets/SkeletonMaterial.h"

// How everything that is seen or heard is read from the packs. Several of these texts are ours alone:
//
// A picture "x.png" can have a text "x.sprite" beside it, which says what the pixels don't tell:
//     { "pivot": [0.5, 0], "border": [12, 12, 12, 12], "overhang": [8, 12, 8, 4],
//       "sprites": { "name": [x, y, width, height, pivotX, pivotY] } }
// The last one makes it a sheet of several sprites. Characters and effects stand on their lower edge, all others turn
// about their middle.
//
// A font is { "file": "NotoSans-Bold.ttf", "number": 0, "outline": 0.1, "outlineColor": "#29304D" }: a font file in the
// same folder, or one that is installed.

template <>
struct AssetKind<Sprite> {
    using Handle = SpritePtr;
    static constexpr std::string_view Name = "Sprite";
    static constexpr std::array<std::string_view, 2> Endings{".png", ""};
    static Handle Read(const AssetFile& file);
    static void ReadAll(const AssetFile& file, std::vector<Handle>& into);
};

template <>
struct AssetKind<Sound> {
    using Handle = std::shared_ptr<Sound>;
    static constexpr std::string_view Name = "AudioClip";
    static constexpr std::array<std::string_view, 3> Endings{".wav", ".mp3", ""};
    static Handle Read(const AssetFile& file);
};

template <>
struct AssetKind<LayoutAsset> {
    using Handle = LayoutAsset;
    static constexpr std::string_view Name = "GameObject";
    static constexpr std::array<std::string_view, 2> Endings{".prefab", ""};
    static Handle Read(const AssetFile& file);
};

template <>
struct AssetKind<SkeletonData> {
    using Handle = std::shared_ptr<SkeletonData>;
    static constexpr std::string_view Name = "SkeletonDataAsset";
    static constexpr std::array<std::string_view, 2> Endings{".asset", ""};
    static Handle Read(const AssetFile& file);
};

template <>
struct AssetKind<FontAsset> {
    using Handle = std::shared_ptr<FontAsset>;
    static constexpr std::string_view Name = "FontAsset";
    static constexpr std::array<std::string_view, 2> Endings{".asset", ""};
    static Handle Read(const AssetFile& file);
};

template <>
struct AssetKind<LookProfile> {
    using Handle = LookProfile;
    static constexpr std::string_view Name = "LookProfile";
    static constexpr std::array<std::string_view, 1> Endings{""};
    static Handle Read(const AssetFile& file);
};

template <>
struct AssetKind<SkeletonMaterial> {
    using Handle = SkeletonMaterial;
    static constexpr std::string_view Name = "Material";
    static constexpr std::array<std::string_view, 1> Endings{""};
    static Handle Read(const AssetFile& file);
};
