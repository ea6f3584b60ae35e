/*
 * Ties a shared SkeletonData to one object's own SkeletonPose and draws the result. Animation
 * names are turned into numbers of the present data here, and what may change the picture asks for
 * a redraw. Time goes from Update through Advance into the pose; Paint takes the bones from it and
 * draws slot by slot. The pose is set up on first use, so code that needs it ready goes through
 * Pose(), and only when there is data.
 */
#include "engine/skeleton/SkeletonGraphic.h"

#include "engine/core/Time.h"
#include "engine/graphics/Painter.h"

void SkeletonGraphic::Declare(Fields<SkeletonGraphic>& fields) {
    fields("data", &SkeletonGraphic::data_).Optional();
    fields("animation", &SkeletonGraphic::startAnimation_);
    fields("loops", &SkeletonGraphic::startLoops_);
    fields("skins", &SkeletonGraphic::skins_);
    fields("flipsX", &SkeletonGraphic::flipsX_);
    fields("flipsY", &SkeletonGraphic::flipsY_);
    fields("timeScale", &SkeletonGraphic::timeScale);
    fields("gentle", &SkeletonGraphic::isGentle);
    fields.State(&SkeletonGraphic::pose_);
}

// Needs data_. The pose is empty at first and again after SetData, so the next use sets it up and
// puts on the skins chosen before.
SkeletonPose& SkeletonGraphic::Pose() {
    if (!pose_.IsReady()) {
        pose_.Reset(data_->Body());
        pose_.Wear(data_->Body(), skins_);
    }
    return pose_;
}

void SkeletonGraphic::SetData(std::shared_ptr<SkeletonData> data) {
    data_ = std::move(data);
    // The old pose holds numbers of the old body's animations and pictures, which mean nothing in
    // the new one.
    pose_ = SkeletonPose();
    Redraw();
}

void SkeletonGraphic::Created() {
    Graphic::Created();
    // A copy of a body that moves goes on as it is.
    if (data_ != nullptr && Pose().Playing(0) < 0) Play(startAnimation_, startLoops_);
}

void SkeletonGraphic::Play(std::string_view animation, bool loops, int track) {
    if (data_ == nullptr) return;
    const int found = SkeletonBody::Find(data_->Body().animations, animation);
    if (found < 0) return;
    Pose().Play(data_->Body(), track, {found, loops});
    Redraw();
}

void SkeletonGraphic::Queue(std::string_view animation, bool loops, int track) {
    if (data_ == nullptr) return;
    const int found = SkeletonBody::Find(data_->Body().animations, animation);
    if (found < 0) return;
    Pose().Queue(data_->Body(), track, {found, loops});
    Redraw();
}

void SkeletonGraphic::Stop(int track) {
    // An idle track is left alone: stopping it would start a new blend whenever another track
    // plays.
    if (data_ == nullptr || Playing(track).empty()) return;
    Pose().Stop(data_->Body(), track);
    Redraw();
}

void SkeletonGraphic::ClearTracks() {
    if (data_ == nullptr) return;
    Pose().Clear(data_->Body());
    Redraw();
}

// The view points into data_, so it lasts no longer than that data.
std::string_view SkeletonGraphic::Playing(int track) const {
    const int playing = pose_.Playing(track);
    return playing < 0 ? std::string_view() : data_->Body().animations[static_cast<size_t>(playing)].name;
}

void SkeletonGraphic::SetSkins(const std::vector<std::string>& names) {
    skins_ = names;
    if (data_ != nullptr) Pose().Wear(data_->Body(), skins_);
    Redraw();
}

void SkeletonGraphic::SetFlip(bool x, bool y) {
    flipsX_ = x;
    flipsY_ = y;
    Redraw();
}

void SkeletonGraphic::SetToSetupPose() {
    pose_.Settle();
    Redraw();
}

Vec2 SkeletonGraphic::Stray() {
    if (data_ == nullptr || data_->Body().bones.empty()) return {};
    const Transform& now = Pose().Bones(data_->Body()).front();
    const Transform rest = data_->Body().bones.front().place.ToTransform();
    // With the bone 50 units to the right of its rest, flipsX_ on and an object scale of 2, the
    // way across is 0.5, then -0.5, then -1.
    const Vec2 way = Vec2{now.x - rest.x, now.y - rest.y} * UnitScale;
    return Vec2{flipsX_ ? -way.x : way.x, flipsY_ ? -way.y : way.y} * Rect().Scale();
}

void SkeletonGraphic::Update() {
    Advance(Time::Delta() * timeScale);
}

void SkeletonGraphic::Advance(double seconds) {
    if (data_ != nullptr && Pose().Advance(data_->Body(), static_cast<float>(seconds))) Redraw();
}

void SkeletonGraphic::Paint(Painter& painter) {
    if (data_ == nullptr) return;
    const SkeletonBody& body = data_->Body();
    // Must come before Slots() is read: when the pose is stale, this call renews the slot colours
    // too.
    const std::vector<Transform>& bones = Pose().Bones(body);
    const Transform whole{flipsX_ ? -UnitScale : UnitScale, 0, 0, 0, flipsY_ ? -UnitScale : UnitScale, 0};
    for (size_t i = 0; i < body.slots.size(); ++i) {
        const auto& [picture, color] = pose_.Slots()[i];
        if (picture < 0) continue;
        const auto& [name, sprite, place] = body.pictures[static_cast<size_t>(picture)];
        if (sprite == nullptr || sprite->texture == nullptr) continue;
        const Vec2 corner = -(sprite->pivot * sprite->Size());
        // Works from right to left: picture to bone, bone to body, then body to canvas units, with
        // the flip about the pivot.
        painter.SetPlace(whole * bones[static_cast<size_t>(body.slots[i].bone)] * place);
        painter.Box(*sprite->texture, sprite->pixels, {corner, corner + sprite->Size()}, color);
    }
}
