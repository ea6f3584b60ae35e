#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// A series of pictures, shared by everyone who shows it.
using FrameList = std::shared_ptr<const std::vector<SpritePtr>>;

// Shows a list of sprites one after another on its object's image, at a fixed number of seconds a picture. Grass,
// people, emotes and every layer of an effect move this way.
//
// What happens at an end is settled in this order: the object is destroyed, the component alone, the last picture
// stays, the direction turns, or it starts over. A long frame takes several steps and shows only the last of them.
class AnimatedImage : public Registered<AnimatedImage> {
  public:
    static void Declare(Fields<AnimatedImage>& fields);

    struct Options {
        float speed = 0.06f;  // seconds a picture; 0 or less shows a still one
        bool destroyObjectOnEnd = false;
        bool destroyComponentOnEnd = false;
        bool reversible = false;  // turns back at the ends instead of starting over
        bool alwaysSetNativeSize = false;
        bool stopOnEnd = false;
        bool startReversing = false;
        bool disableDisplayOnEnd = false;
        bool enableImageDisplay = false;
    };
    // Starts or restarts, and shows the first picture at once.
    void Execute(FrameList frames, const Options& options);
    void RefreshDisplay();
    // Sets the pivot of the image's rectangle; its size is left to the pictures.
    void SetSizeAndPivot(int width, int height, float pivotX, float pivotY);

    const FrameList& Frames() const { return frames_; }

    Ref<Image> imageDisplay;  // the object's own, found at the start; may be taken away
    int32_t frameIndex = 0;
    bool running = false;  // cleared to freeze the picture
    bool forcedSize = false;
    Vec2 forcedSizeDimensions;
    bool resetSpritesheetPivot = false;
    // Takes the image's size once, at the first picture with its native size.
    Ref<Object> rtToApplyFrameSizeDeltaOnFirstFrame;

    void Update() override;
    void Destroyed() override;

  private:
    void UnpackAhead() const;
    bool StepOnce();  // false when the animation has ended
    bool EndOrTurn();
    FrameList frames_;
    Options options_;
    float timer_ = 0;
    bool goingForward_ = true;
};
