#pragma once

#include <cstddef>
#include <vector>

// Divides a page among small rectangles that come and go. The page is a stack of shelves; a shelf holds rectangles of
// about the same height side by side, and melts into its neighbours when it is empty.
class PartAllocator {
  public:
    PartAllocator(int width, int height);

    struct Place {
        int x = 0, y = 0;
    };
    // False when there is no room.
    bool Allocate(int width, int height, Place& place);
    void Free(Place place);
    int Count() const { return count_; }  // of rectangles in use

  private:
    struct Span {
        int x = 0;
        int width = 0;
        bool isUsed = false;
    };
    struct Shelf {
        int y = 0;
        int height = 0;
        std::vector<Span> spans;  // side by side over the whole width
        bool IsEmpty() const { return spans.size() == 1 && !spans[0].isUsed; }
    };

    Shelf* FindShelf(int width, int height);
    static Span* FindSpan(Shelf& shelf, int width);
    void Split(size_t shelf, int height);

    int width_;
    int count_ = 0;
    std::vector<Shelf> shelves_;  // from top to bottom, over the whole height
};
