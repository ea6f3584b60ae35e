#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Graphic.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonPose.h"

// Shows a jointed body and moves it. One unit of a body is 1/100 canvas unit before its object's scale; it stands on
// its object's pivot. From one animation to the next it takes a tenth of a second.
class SkeletonGraphic : public Registered<SkeletonGraphic, Graphic> {
  public:
    static void Declare(Fields<SkeletonGraphic>& fields);
    static constexpr float UnitScale = 0.01f;

    void SetData(std::shared_ptr<SkeletonData> data);  // in its setup pose, nothing playing
    const std::shared_ptr<SkeletonData>& GetData() const { return data_; }

    // What the body doesn't know changes nothing.
    void Play(std::string_view animation, bool loops, int track = 0);
    void Queue(std::string_view animation, bool loops, int track = 0);  // after the present one, or its present round
    void Stop(int track);
    void ClearTracks();
    // By so much at once, beside what time does by itself.
    void Advance(double seconds);
    std::string_view Playing(int track = 0) const;  // also when it has come to its end

    void SetSkins(const std::vector<std::string>& names);  // combined; the later one wins a place
    void SetFlip(bool x, bool y);
    bool FlipsX() const { return flipsX_; }
    bool FlipsY() const { return flipsY_; }
    // What it plays when it is created.
    const std::string& StartAnimation() const { return startAnimation_; }
    bool StartLoops() const { return startLoops_; }
    void SetStart(std::string_view animation, bool loops) {
        startAnimation_ = animation;
        startLoops_ = loops;
    }
    // Drops what earlier animations have left; the present one shows at once as it is.
    void SetToSetupPose();

    // How far its first bone, on which all others stand, is from its place at rest; as the object's parent sees it.
    Vec2 Stray();

    float timeScale = 1;  // 0 freezes it

    void Created() override;
    void Update() override;
    void Paint(Painter& painter) override;

  private:
    // Ready for the present data.
    SkeletonPose& Pose();

    std::shared_ptr<SkeletonData> data_;
    SkeletonPose pose_;
    std::string startAnimation_;
    bool startLoops_ = true;
    std::vector<std::string> skins_;
    bool flipsX_ = false;
    bool flipsY_ = false;
};
