/*
 * Wires two buttons to a jointed body: one plays a jump once with the idle motion queued behind
 * it, the other switches the star skin on and off.
 */
#include "engine/gallery/GalleryBodies.h"

void GalleryBodies::Declare(Fields<GalleryBodies>& fields) {
    fields("body", &GalleryBodies::body_);
    fields("jump", &GalleryBodies::jump_);
    fields("dress", &GalleryBodies::dress_);
}

void GalleryBodies::Created() {
    jump_->OnClick([this] {
        body_->Play("jump", false);
        body_->Queue("idle", true);
    });
    dress_->OnClick([this] {
        dressed_ = !dressed_;
        body_->SetSkins(dressed_ ? std::vector<std::string>{"star"} : std::vector<std::string>{});
    });
}
