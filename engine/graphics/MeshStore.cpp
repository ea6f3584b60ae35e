/*
 * Packs many meshes into three vectors, while each mesh's Place records its extents there. Put
 * overwrites a mesh where it lies if the room suffices and otherwise appends it, leaving the old
 * room as a gap until Clear. Copy takes a place that still refers to the other store and rewrites
 * it for this one.
 */
#include "engine/graphics/MeshStore.h"

#include <algorithm>

// True when it has moved or its length has changed.
template <class T>
bool MeshStore::PutInto(std::vector<T>& all, Extent& extent, std::span<const T> values) {
    const auto count = static_cast<uint32_t>(values.size());
    const Extent former = extent;
    if (count > extent.room) {
        // What grows once is likely to grow again.
        const uint32_t room = extent.room == 0 ? count : count + count / 2;
        // 40 values that had room for 30 move to the end and get room for 60.
        extent = {static_cast<uint32_t>(all.size()), count, room};
        all.resize(all.size() + room);
    }
    extent.count = count;
    std::copy(values.begin(), values.end(), all.begin() + extent.start);
    return extent.start != former.start || extent.count != former.count;
}

bool MeshStore::Put(Place& place, const Mesh& mesh) {
    // Compared before anything is written, since PutInto changes both the extents and the values.
    const bool isSame = std::ranges::equal(Indices(place), mesh.indices) && std::ranges::equal(Runs(place), mesh.runs);
    const bool hasMoved = PutInto(corners_, place.corners, std::span(mesh.corners));
    if (isSame) return hasMoved;
    PutInto(indices_, place.indices, std::span(mesh.indices));
    PutInto(runs_, place.runs, std::span(mesh.runs));
    return true;
}

void MeshStore::Copy(Place& place, const MeshStore& from) {
    const auto copy = [this]<class T>(std::vector<T>& all, Extent& extent, const std::vector<T>& source) {
        const std::span<const T> values(source.data() + extent.start, extent.count);
        // Without room PutInto appends, so nothing of this store is overwritten.
        extent = {};
        PutInto(all, extent, values);
    };
    copy(corners_, place.corners, from.corners_);
    copy(indices_, place.indices, from.indices_);
    copy(runs_, place.runs, from.runs_);
}

void MeshStore::Clear() {
    corners_.clear();
    indices_.clear();
    runs_.clear();
}
