#pragma once

#include "engine/graphics/Mesh.h"

// Keeps many small meshes one behind the other, so that they can be changed on their own and handed on as a whole.
class MeshStore {
  public:
    // Where a mesh lies.
    struct Extent {
        uint32_t start = 0, count = 0, room = 0;
    };
    struct Place {
        Extent corners, indices, runs;
    };

    // Replaces what lies there; what needs more room than before moves to the end. True when more has changed than the
    // corners' values, so that lists of indices made from it are out of date.
    bool Put(Place& place, const Mesh& mesh);
    // Takes a mesh over from another store.
    void Copy(Place& place, const MeshStore& from);
    void Clear();

    std::span<Corner> Corners(const Place& place) { return In(corners_, place.corners); }
    std::span<const uint32_t> Indices(const Place& place) { return In(indices_, place.indices); }
    std::span<const Mesh::Run> Runs(const Place& place) { return In(runs_, place.runs); }
    std::span<const Corner> AllCorners() const { return corners_; }

  private:
    template <class T>
    static std::span<T> In(std::vector<T>& all, const Extent& extent) {
        return {all.data() + extent.start, extent.count};
    }
    template <class T>
    bool PutInto(std::vector<T>& all, Extent& extent, std::span<const T> values);

    std::vector<Corner> corners_;
    std::vector<uint32_t> indices_;  // counted from the mesh's own first corner
    std::vector<Mesh::Run> runs_;
};
