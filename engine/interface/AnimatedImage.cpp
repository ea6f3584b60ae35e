/*
 * Plays a list of sprites on an Image by counting time. Execute sets the list, the options and the
 * first index and draws; from then on Update adds up frame time, StepOnce moves frameIndex once
 * for each full interval, and EndOrTurn decides what happens when the index leaves the list.
 * RefreshDisplay is the one place that puts a sprite on the image, and it checks the index itself.
 */
#include "engine/interface/AnimatedImage.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/Object.h"

namespace {

// What is shorter could not be counted off a frame's time any more.
constexpr float ShortestPicture = 0.0001f;
constexpr int32_t PicturesAhead = 4;

}  // namespace

void AnimatedImage::Declare(Fields<AnimatedImage>& fields) {
    fields("imageDisplay", &AnimatedImage::imageDisplay).Optional();
    fields("frameIndex", &AnimatedImage::frameIndex);
    fields("running", &AnimatedImage::running);
    fields("forcedSize", &AnimatedImage::forcedSize);
    fields("forcedSizeDimensions", &AnimatedImage::forcedSizeDimensions);
    fields("resetSpritesheetPivot", &AnimatedImage::resetSpritesheetPivot);
    fields("rtToApplyFrameSizeDeltaOnFirstFrame", &AnimatedImage::rtToApplyFrameSizeDeltaOnFirstFrame).Optional();
    fields.State(&AnimatedImage::frames_);
    fields.State(&AnimatedImage::options_);
    fields.State(&AnimatedImage::timer_);
    fields.State(&AnimatedImage::goingForward_);
}

void AnimatedImage::Execute(FrameList frames, const Options& options) {
    frames_ = std::move(frames);
    options_ = options;
    timer_ = 0;
    goingForward_ = !options.startReversing;
    // Backwards it starts at the far end: 5 frames give index 4. An empty list gives -1, which
    // RefreshDisplay turns away.
    frameIndex = goingForward_ || frames_ == nullptr ? 0 : static_cast<int32_t>(frames_->size()) - 1;
    imageDisplay = Owner().Get<Image>();
    running = true;
    if (options.enableImageDisplay && imageDisplay) imageDisplay->SetEnabled(true);
    RefreshDisplay();
}

void AnimatedImage::RefreshDisplay() {
    Image* image = imageDisplay.Get();
    // While the image is disabled nothing is drawn, yet Update goes on counting, so the series
    // does not pause.
    if (frames_ == nullptr || image == nullptr || !image->IsEnabled()) return;
    if (frameIndex < 0 || frameIndex >= static_cast<int32_t>(frames_->size())) return;

    image->SetSprite((*frames_)[frameIndex]);
    UnpackAhead();
    if (options_.alwaysSetNativeSize) {
        image->UseNativeSize();
        if (Object* follower = rtToApplyFrameSizeDeltaOnFirstFrame.Get()) {
            follower->Rect().SetSize(image->Rect().Size());
            // Clearing the reference is what makes this happen once; later pictures leave the
            // follower's size alone.
            rtToApplyFrameSizeDeltaOnFirstFrame = nullptr;
        }
    }
    if (forcedSize) image->Rect().SetSize(forcedSizeDimensions);
    if (resetSpritesheetPivot) image->UseNativeSizeAndPivot();
}

// A long series would take much memory if all of it was unpacked beforehand.
void AnimatedImage::UnpackAhead() const {
    // Covers the present picture and the next four in the direction of play. It does not wrap:
    // going forward from index 7 of 10, it reaches 7, 8 and 9 and returns.
    for (int32_t ahead = 0; ahead <= PicturesAhead; ++ahead) {
        const int32_t next = frameIndex + (goingForward_ ? ahead : -ahead);
        if (next < 0 || next >= static_cast<int32_t>(frames_->size())) return;
        const SpritePtr& sprite = (*frames_)[next];
        if (sprite && sprite->texture) sprite->texture->WillBeShown();
    }
}

void AnimatedImage::SetSizeAndPivot(int, int, float pivotX, float pivotY) {
    if (imageDisplay) imageDisplay->Rect().SetPivot({pivotX, pivotY});
}

void AnimatedImage::Update() {
    // A speed of 0 must not get past here, as the loop below would never use up the timer.
    if (!running || options_.speed < ShortestPicture) return;
    timer_ += Time::Delta();
    if (timer_ < options_.speed) return;
    while (timer_ >= options_.speed) {
        // The remainder is kept, so the pace does not depend on the frame rate: at 0.06 a picture,
        // a timer of 0.15 makes two steps and leaves about 0.03.
        timer_ -= options_.speed;
        if (!StepOnce()) return;
    }
    RefreshDisplay();
}

bool AnimatedImage::StepOnce() {
    frameIndex += goingForward_ ? 1 : -1;
    const int32_t count = frames_ == nullptr ? 0 : static_cast<int32_t>(frames_->size());
    return (frameIndex >= 0 && frameIndex < count) || EndOrTurn();
}

bool AnimatedImage::EndOrTurn() {
    if (options_.destroyObjectOnEnd) {
        Owner().Destroy();
        return false;
    }
    if (options_.destroyComponentOnEnd) {
        Destroy();
        return false;
    }
    if (options_.stopOnEnd) {
        running = false;
        if (options_.disableDisplayOnEnd && imageDisplay) imageDisplay->SetEnabled(false);
        return false;
    }
    const int32_t last = frames_ == nullptr ? -1 : static_cast<int32_t>(frames_->size()) - 1;
    if (options_.reversible) {
        // The end picture is not shown twice. With 4 frames, going forward past 3 continues at 2,
        // and going back past 0 continues at 1; a single frame stays at 0.
        frameIndex = goingForward_ ? std::max(last - 1, 0) : std::min(last, 1);
        goingForward_ = !goingForward_;
    } else {
        frameIndex = goingForward_ ? 0 : last;
    }
    return true;
}

void AnimatedImage::Destroyed() {
    frames_ = nullptr;
    running = false;
}
