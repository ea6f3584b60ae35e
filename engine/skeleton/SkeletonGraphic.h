#pragma once

#include <memory>
#include <string_view>

#include "Fields.h"
#include "Graphic.h"
#include "Skeleton.h"

// Shows a jointed body and moves it. One unit of a body is 1/100 canvas unit before its object's scale.
class SkeletonGraphic : public Registered<SkeletonGraphic, Graphic> {
  public:
    static void Declare(Fields<SkeletonGraphic>& fields);
    static constexpr float UnitScale = 0.01f;

    void SetData(std::shared_ptr<SkeletonData> data);  // in its setup pose, nothing playing
    const std::shared_ptr<SkeletonData>& GetData() const { return data_; }

    void Play(std::string_view animation, bool loops, int track = 0);
    void Queue(std::string_view animation, bool loops, int track = 0);  // after the present one
    void ClearTracks();
    std::string_view Playing(int track = 0) const;

    void SetSkins(const std::vector<std::string>& names);  // combined; the later one wins a place
    void SetFlip(bool x, bool y);
    void SetToSetupPose();

    float timeScale = 1;  // 0 freezes it

    void Created() override;
    void Update() override;
    void Paint(Painter& painter) override;

  private:
    std::shared_ptr<SkeletonData> data_;
    struct Pose;
    std::shared_ptr<Pose> pose_;
};
