/*
 * Allocate has FindShelf choose or split off a shelf, takes the first unused span that is wide
 * enough and cuts the rest off as a new span. Free goes the other way, melting spans first and
 * then shelves. Spans cover their shelf and shelves cover the page without gaps, so a rectangle's
 * corner is enough to find it again.
 */
#include "engine/graphics/PartAllocator.h"

#include <algorithm>

namespace {

// Shelves get heights of few kinds, so that they are used again.
int ShelfHeight(int height) {
    // Rounds up: 22 becomes 24, 33 becomes 40, 130 becomes 144, and 300 stays.
    const int step = height <= 32 ? 4 : height <= 128 ? 8 : height <= 256 ? 16 : 1;
    return (height + step - 1) / step * step;
}

// Merges an unused element with unused neighbours.
template <class List, class IsFree, class Merge>
void MeltTogether(List& list, size_t at, IsFree isFree, Merge merge) {
    // The later neighbour goes first, since erasing it leaves `at` valid. One step to each side is
    // enough, because unused neighbours never remain side by side.
    if (at + 1 < list.size() && isFree(list[at + 1])) {
        merge(list[at], list[at + 1]);
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(at) + 1);
    }
    if (at > 0 && isFree(list[at - 1])) {
        merge(list[at - 1], list[at]);
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(at));
    }
}

}  // namespace

PartAllocator::PartAllocator(int width, int height) : width_(width) {
    shelves_.push_back({0, height, {{0, width, false}}});
}

bool PartAllocator::Allocate(int width, int height, Place& place) {
    Shelf* shelf = FindShelf(width, height);
    if (shelf == nullptr) return false;
    // Never null here: FindShelf has checked the width, and an empty shelf is one span over the
    // whole width.
    Span* span = FindSpan(*shelf, width);
    place = {span->x, shelf->y};
    span->isUsed = true;
    ++count_;
    if (const int left = span->width - width; left > 0) {
        span->width = width;
        const auto next = shelf->spans.begin() + (span - shelf->spans.data()) + 1;
        // The insertion may move the spans, so `span` must not be used after it.
        shelf->spans.insert(next, {place.x + width, left, false});
    }
    return true;
}

PartAllocator::Shelf* PartAllocator::FindShelf(int width, int height) {
    if (width > width_) return nullptr;
    Shelf* best = nullptr;
    // The number of shelves stands for no empty one found.
    size_t bestEmpty = shelves_.size();
    for (size_t i = 0; i < shelves_.size(); i++) {
        Shelf& shelf = shelves_[i];
        if (shelf.height < height) continue;
        if (shelf.IsEmpty()) {
            if (bestEmpty == shelves_.size() || shelf.height < shelves_[bestEmpty].height) bestEmpty = i;
        } else if ((best == nullptr || shelf.height < best->height) && FindSpan(shelf, width) != nullptr) {
            best = &shelf;
        }
    }
    const int wanted = ShelfHeight(height);
    // A used shelf comes first if it is no higher than wanted, then an empty one, and a higher
    // used one only as a last resort. For height 22 a used shelf of 24 is taken at once, one of 40
    // only when no empty shelf fits.
    if (best != nullptr && (best->height <= wanted || bestEmpty == shelves_.size())) return best;
    if (bestEmpty == shelves_.size()) return nullptr;
    if (shelves_[bestEmpty].height > wanted) Split(bestEmpty, wanted);
    // Looked up anew by index, since Split may have moved the shelves.
    return &shelves_[bestEmpty];
}

PartAllocator::Span* PartAllocator::FindSpan(Shelf& shelf, int width) {
    for (Span& span : shelf.spans)
        if (!span.isUsed && span.width >= width) return &span;
    return nullptr;
}

void PartAllocator::Split(size_t shelf, int height) {
    // A shelf at y 4 with height 1020, split at 24, leaves one at y 28 with height 996.
    const int y = shelves_[shelf].y + height;
    const int left = shelves_[shelf].height - height;
    shelves_[shelf].height = height;
    shelves_.insert(shelves_.begin() + static_cast<std::ptrdiff_t>(shelf) + 1, {y, left, {{0, width_, false}}});
}

void PartAllocator::Free(Place place) {
    const auto shelf = std::ranges::find(shelves_, place.y, &Shelf::y);
    if (shelf == shelves_.end()) return;
    const auto span = std::ranges::find(shelf->spans, place.x, &Span::x);
    // Unknown places and those already freed change nothing, not even the count.
    if (span == shelf->spans.end() || !span->isUsed) return;
    span->isUsed = false;
    --count_;
    MeltTogether(
        shelf->spans, static_cast<size_t>(span - shelf->spans.begin()), [](const Span& one) { return !one.isUsed; },
        [](Span& one, const Span& next) { one.width += next.width; });
    if (!shelf->IsEmpty()) return;
    // The upper shelf survives with its y and its single unused span, so adding the heights is
    // enough.
    MeltTogether(
        shelves_, static_cast<size_t>(shelf - shelves_.begin()), [](const Shelf& one) { return one.IsEmpty(); },
        [](Shelf& one, const Shelf& next) { one.height += next.height; });
}
