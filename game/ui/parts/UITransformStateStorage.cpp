/*
 * Stores poses in four parallel lists and puts them back onto their targets. Both the restoring
 * methods and the getters pass through PlaceOf, which turns infinite coordinates into real places,
 * so moving to a pose and asking for it give the same position. Serialize fills the lists from the
 * targets as they stand, and IsValid guards the readers against lists that don't match.
 */
#include "game/ui/parts/UITransformStateStorage.h"

#include <algorithm>
#include <cmath>

#include "game/ui/parts/ScreenEdge.h"

void UITransformStateStorage::Declare(Fields<UITransformStateStorage>& fields) {
    fields("targets", &UITransformStateStorage::targets);
    fields("positions", &UITransformStateStorage::positions);
    fields("scales", &UITransformStateStorage::scales);
    fields("rotations", &UITransformStateStorage::rotations);
}

bool UITransformStateStorage::IsValid() const {
    const size_t count = targets.size();
    // Restore and PlaceOf index all the lists without a check of their own, so their callers have
    // to come through here first, directly or by way of IndexOf.
    return positions.size() == count && scales.size() == count && rotations.size() == count;
}

int UITransformStateStorage::IndexOf(const Object& target) const {
    const auto found = std::ranges::find(targets, &target, [](const Ref<Object>& one) { return one.Get(); });
    // Finds the first entry of a repeated target, so RestoreTargets uses that one, while
    // RestoreAllTargets ends with the last.
    return found == targets.end() || !IsValid() ? -1 : static_cast<int>(found - targets.begin());
}

Vec2 UITransformStateStorage::PlaceOf(size_t index) const {
    const Vec2 place = positions[index];
    // Gives -1 or 1 for an infinite coordinate by its sign, and 0 for a finite one.
    const auto edge = [](float coordinate) { return std::isinf(coordinate) ? std::copysign(1.0f, coordinate) : 0.0f; };
    const Vec2 edges{edge(place.x), edge(place.y)};
    // Without an infinite coordinate, or without an object to measure, the stored place is
    // returned as it is.
    if (edges == Vec2{} || targets[index] == nullptr) return place;
    const Vec2 beyond = ScreenEdge::Beyond(*targets[index], edges);
    // Each axis is replaced on its own: (-infinity, 40) has the edges (-1, 0), so x comes from
    // ScreenEdge and y stays 40.
    return {edges.x != 0 ? beyond.x : place.x, edges.y != 0 ? beyond.y : place.y};
}

void UITransformStateStorage::Restore(size_t index, Activation activation) const {
    Object* target = targets[index].Get();
    if (target == nullptr) return;
    target->Rect().SetPosition(PlaceOf(index));
    target->Rect().SetScale(scales[index]);
    target->Rect().SetRotation(rotations[index]);
    // Comes after the pose is set, so a target that is switched on already stands in its place.
    if (activation != Activation::Keep) target->SetActive(activation == Activation::Activate);
}

void UITransformStateStorage::RestoreAllTargets(Activation activation) const {
    if (!IsValid()) return;
    for (size_t i = 0; i < targets.size(); ++i) Restore(i, activation);
}

void UITransformStateStorage::RestoreTargets(const std::vector<Object*>& some, Activation activation) const {
    for (const Object* target : some) {
        const int index = target != nullptr ? IndexOf(*target) : -1;
        if (index >= 0) Restore(static_cast<size_t>(index), activation);
    }
}

Vec2 UITransformStateStorage::GetAnchoredPosition(const Object& target) const {
    const int index = IndexOf(target);
    return index < 0 ? Vec2{} : PlaceOf(static_cast<size_t>(index));
}

Vec2 UITransformStateStorage::GetScale(const Object& target) const {
    const int index = IndexOf(target);
    return index < 0 ? Vec2{1, 1} : scales[static_cast<size_t>(index)];
}

float UITransformStateStorage::GetRotation(const Object& target) const {
    const int index = IndexOf(target);
    return index < 0 ? 0 : rotations[static_cast<size_t>(index)];
}

void UITransformStateStorage::Serialize() {
    // The targets stay and the other lists are rebuilt in their order, one entry each, which makes
    // the store valid again even if the lengths differed before.
    positions.clear();
    scales.clear();
    rotations.clear();
    for (const Ref<Object>& target : targets) {
        const Rectangle& rect = target->Rect();
        positions.push_back(rect.Position());
        scales.push_back(rect.Scale());
        rotations.push_back(rect.Rotation());
    }
}

void UITransformStateStorage::Clear() {
    targets.clear();
    positions.clear();
    scales.clear();
    rotations.clear();
}
