/*
 * Turns a body's text into data that many can share, and answers questions about it by name. The
 * text is parsed to Json first, then a SkeletonReader makes the body from it; a failure at either
 * step ends in a null pointer and a log line, so a SkeletonData given out has a complete body. The
 * body is const from then on, and each question searches its lists afresh.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/skeleton/SkeletonBody.h"
#include "engine/skeleton/SkeletonReader.h"

namespace {

template <class T>
std::vector<std::string> Names(const std::vector<T>& elements) {
    std::vector<std::string> names;
    for (const T& element : elements) names.push_back(element.name);
    return names;
}

}  // namespace

std::shared_ptr<SkeletonData> SkeletonData::Create(const Blob& text, std::string name, const FindSprite& sprite) {
    const Json json = Json::Parse(text, name);
    return json ? Create(json, std::move(name), sprite) : nullptr;  // which has been logged
}

std::shared_ptr<SkeletonData> SkeletonData::Create(const Json& text, std::string name, const FindSprite& sprite) {
    SkeletonReader reader(sprite);
    auto body = reader.Read(text);
    if (body == nullptr) {
        Log::Error("[Skeleton] {} can't be shown, {}", name, reader.Fault());
        return nullptr;
    }
    // The constructor is private, so std::make_shared could not call it.
    std::shared_ptr<SkeletonData> data(new SkeletonData());
    data->name_ = std::move(name);
    data->body_ = std::move(body);
    return data;
}

// Stands here because the header only declares SkeletonBody, and unique_ptr needs the whole type
// to delete it.
SkeletonData::~SkeletonData() = default;

Vec2 SkeletonData::Size() const {
    return body_->size;
}

std::vector<std::string> SkeletonData::AnimationNames() const {
    return Names(body_->animations);
}

bool SkeletonData::HasAnimation(std::string_view name) const {
    return SkeletonBody::Find(body_->animations, name) >= 0;
}

float SkeletonData::AnimationSeconds(std::string_view name) const {
    const int found = SkeletonBody::Find(body_->animations, name);
    // -1 must be caught before the cast, which would make it a huge index.
    return found < 0 ? 0 : body_->animations[static_cast<size_t>(found)].seconds;
}

std::vector<std::string> SkeletonData::SkinNames() const {
    return Names(body_->skins);
}

bool SkeletonData::HasSkin(std::string_view name) const {
    return SkeletonBody::Find(body_->skins, name) >= 0;
}
