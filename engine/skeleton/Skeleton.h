#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Vec2.h"
#include "engine/graphics/Sprite.h"

class Json;
struct SkeletonBody;

// The description of a jointed body: bones, the pictures on them, skins, and animations as time lines. Read once and
// shared by all that show it. Skeleton.md beside this file describes the format.
class SkeletonData {
  public:
    // `sprite` finds the pictures by the names that the text uses. Damaged text gives none and one log line; callable
    // from any thread when `sprite` is.
    using FindSprite = std::function<SpritePtr(std::string_view name)>;
    static std::shared_ptr<SkeletonData> Create(const Blob& text, std::string name, const FindSprite& sprite);
    // The same for a text that has been parsed already.
    static std::shared_ptr<SkeletonData> Create(const Json& text, std::string name, const FindSprite& sprite);
    ~SkeletonData();

    const std::string& Name() const { return name_; }
    Vec2 Size() const;  // at rest, in units of the body
    std::vector<std::string> AnimationNames() const;
    bool HasAnimation(std::string_view name) const;
    float AnimationSeconds(std::string_view name) const;  // 0 when there is none
    std::vector<std::string> SkinNames() const;
    bool HasSkin(std::string_view name) const;

    const SkeletonBody& Body() const { return *body_; }

  private:
    SkeletonData() = default;
    std::unique_ptr<const SkeletonBody> body_;
    std::string name_;
};
