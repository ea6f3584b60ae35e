/*
 * Multiplies the bones' places from parent to child into transforms, for a moving pose as well as
 * for Measure, which finds the room that the pictures take at rest.
 */
#include "engine/skeleton/SkeletonBody.h"

#include <algorithm>
#include <cmath>

// Scales first, then turns by degrees, then shifts: with a turn of 90 and a scale of (2, 1), the
// point (1, 0) lands (0, 2) away from the place's own position.
Transform SkeletonBody::Place::ToTransform() const {
    const float radians = turn * 0.017453292f;
    const float cosine = turn == 0 ? 1 : std::cos(radians), sine = turn == 0 ? 0 : std::sin(radians);
    return {cosine * scale.x, -sine * scale.y, at.x, sine * scale.x, cosine * scale.y, at.y};
}

// One pass is enough: a parent has a smaller number than its children, so its transform is ready.
void SkeletonBody::PlaceBones(std::span<const Place> places, std::span<Transform> transforms) const {
    for (size_t i = 0; i < bones.size(); ++i) {
        const Transform own = places[i].ToTransform();
        transforms[i] = bones[i].parent < 0 ? own : transforms[static_cast<size_t>(bones[i].parent)] * own;
    }
}

Vec2 SkeletonBody::Measure() const {
    std::vector<Place> places;
    for (const Bone& bone : bones) places.push_back(bone.place);
    std::vector<Transform> transforms(bones.size());
    PlaceBones(places, transforms);

    constexpr float Far = 1e9f;
    // Inside out, so that the first corner sets both ends. If no picture counts, min stays above
    // max and the size is zero.
    Bounds all{{Far, Far}, {-Far, -Far}};
    for (const Slot& slot : slots) {
        if (slot.picture < 0) continue;
        const Picture& picture = pictures[static_cast<size_t>(slot.picture)];
        if (picture.sprite == nullptr) continue;
        const Transform place = transforms[static_cast<size_t>(slot.bone)] * picture.place;
        const Vec2 size = picture.sprite->Size();
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
            const Vec2 at = place.Apply((corner - picture.sprite->pivot) * size);
            all.min = {std::min(all.min.x, at.x), std::min(all.min.y, at.y)};
            all.max = {std::max(all.max.x, at.x), std::max(all.max.y, at.y)};
        }
    }
    return all.min.x <= all.max.x ? all.Size() : Vec2{};
}
