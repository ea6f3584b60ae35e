/*
 * Adds an element to both groups or takes one away, at the press of a button.
 */
#include "engine/gallery/GalleryLayouts.h"

namespace {

void AddTo(Object& group) {
    // The first child is the pattern for new ones, so a group must never become empty.
    group.Child(0)->Clone(&group);
}

void TakeFrom(Object& group) {
    // Removes the last child but keeps the pattern.
    if (group.ChildCount() > 1) group.Child(group.ChildCount() - 1)->DetachAndDestroy();
}

}  // namespace

void GalleryLayouts::Declare(Fields<GalleryLayouts>& fields) {
    fields("row", &GalleryLayouts::row_);
    fields("cells", &GalleryLayouts::cells_);
    fields("more", &GalleryLayouts::more_);
    fields("fewer", &GalleryLayouts::fewer_);
}

void GalleryLayouts::Created() {
    more_->OnClick([this] {
        AddTo(*row_);
        AddTo(*cells_);
    });
    fewer_->OnClick([this] {
        TakeFrom(*row_);
        TakeFrom(*cells_);
    });
}
