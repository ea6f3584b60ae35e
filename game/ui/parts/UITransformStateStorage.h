#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// One recorded pose of a screen: where each of its panels stands, how large and how turned it is. A screen has several
// and moves its panels from one to the other. In layouts it is { "poses": "hidden" }, which gathers all nodes that have
// a pose of that name.
//
// An infinite coordinate stands for a place beyond the screen's edge, and is worked out when it is needed. In layouts
// that is { "away": "left" }.
//
// The lists belong together by their places; when their lengths differ, the store is void and nothing happens.
class UITransformStateStorage : public Registered<UITransformStateStorage> {
  public:
    static void Declare(Fields<UITransformStateStorage>& fields);

    std::vector<Ref<Object>> targets;
    std::vector<Vec2> positions;
    std::vector<Vec2> scales;
    std::vector<float> rotations;  // degrees

    enum class Activation { Keep, Activate, Deactivate };
    // In the order of the list, so the last entry of a repeated target counts.
    void RestoreAllTargets(Activation activation = Activation::Keep) const;
    // Targets that the store doesn't know stay as they are.
    void RestoreTargets(const std::vector<Object*>& some, Activation activation = Activation::Keep) const;

    // Of its first entry; the origin, the plain scale and no turn for an unknown target.
    Vec2 GetAnchoredPosition(const Object& target) const;
    Vec2 GetScale(const Object& target) const;
    float GetRotation(const Object& target) const;

    // Records the present pose of all targets.
    void Serialize();
    void Clear();

  private:
    bool IsValid() const;
    int IndexOf(const Object& target) const;  // -1 for none, also in a void store
    void Restore(size_t index, Activation activation) const;
    Vec2 PlaceOf(size_t index) const;
};
