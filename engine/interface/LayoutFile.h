#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/Sound.h"
#include "engine/core/Json.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Object.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/FontAsset.h"

// Where layout files get what they name. The game fills it in; the engine's own answers find nothing.
struct LayoutAssets {
    std::function<SpritePtr(std::string_view name)> sprite;
    std::function<std::shared_ptr<Sound>(std::string_view name)> sound;
    std::function<std::shared_ptr<FontAsset>(std::string_view name)> font;
    std::function<std::shared_ptr<SkeletonData>(std::string_view name)> skeleton;
    std::function<std::optional<std::string>(std::string_view file, int line)> text;
    // Told of labels that show a line of a text file, so that they can follow the language.
    std::function<void(Object& label, std::string_view file, int line)> localize;
    // Told of labels that name their font, for the same reason.
    std::function<void(Object& label, std::string_view font)> followFont;
    std::function<Json(std::string_view name)> layout;  // fragments, other layouts and the "theme"
    std::function<bool(std::string_view platforms)> isPlatform;
    // What a node's `phone` and `safeArea` say, once everything is in place and before any hook runs.
    std::function<void(Object&, const Json& settings)> phoneSetup;
    std::function<void(Object&, const Json& edges)> safeArea;
};

// Builds objects from a layout: a tree of nodes in JSON with comments, where a node's id names the field that it fills.
// Scenes, screens, viewports and pop-ups are all written so. LayoutFile.md beside this file describes the format.
class LayoutFile {
  public:
    static void SetAssets(LayoutAssets assets);
    static const LayoutAssets& Assets();

    // The objects of one layout under `parent`; none, with error lines, when the text is no layout. Its Created hooks
    // have run when this returns.
    static Object* Build(const Json& layout, std::string_view name, Object* parent);

    // Everything that is wrong in a layout, one line a finding, without building anything that stays.
    static std::vector<std::string> Check(const Json& layout, std::string_view name);
};
