#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonBody.h"

// Reads the text of a jointed body. Everything in it is checked, so that whoever shows the body need not.
class SkeletonReader {
  public:
    explicit SkeletonReader(const SkeletonData::FindSprite& findSprite) : findSprite_(findSprite) {}

    // None when something is wrong; Fault() then says what, with its line.
    std::unique_ptr<SkeletonBody> Read(const Json& text);
    const std::string& Fault() const { return fault_; }

  private:
    void ReadBones(const Json& bones);
    void ReadPictures(const Json& pictures);
    void ReadSlots(const Json& slots);
    void ReadSkins(const Json& skins);
    void ReadAnimations(const Json& animations);
    void ReadTimeLine(SkeletonBody::Animation& animation, std::string_view target, std::string_view change,
                      const Json& keys);
    SkeletonBody::Key ReadKey(SkeletonBody::Change change, const Json& key);

    int PictureNamed(std::string_view name);
    SkeletonBody::Place ReadPlace(const Json& from);
    Vec2 ReadPair(const Json& from, Vec2 otherwise);
    Vec2 ReadScale(const Json& from);
    float ReadNumber(const Json& from, float otherwise = 0);
    Color ReadColor(const Json& from);
    // Keeps the first fault.
    void Fail(const Json& where, std::string_view what);

    const SkeletonData::FindSprite& findSprite_;
    std::unique_ptr<SkeletonBody> body_;
    std::string fault_;
};
