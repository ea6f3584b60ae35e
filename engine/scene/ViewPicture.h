#pragma once

#include <functional>
#include <memory>

#include "engine/graphics/ChangedArea.h"
#include "engine/graphics/PassPrograms.h"
#include "engine/graphics/Target.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/Rectangle.h"
#include "engine/scene/View.h"

// What a view shows, where it can't go to the screen as it is drawn: passes change it as a whole, or images show it. It
// is kept, so that a picture in which nothing has changed costs one copy at most.
class ViewPicture {
  public:
    static constexpr float DarkestCorner = 0.3f;  // what the strongest full-screen look takes of the light there

    explicit ViewPicture(const View& view) : view_(view) { stale_.AddAll(); }
    ~ViewPicture();

    // Notices what has changed since the last frame; `changed`: on its canvases. The lowest view on the screen has
    // nothing behind it. Behind a full blur what moves may rest for a while, unless somebody wants it `exact`. Returns
    // where the screen has to be drawn again.
    ChangedArea Refresh(const ChangedArea& changed, bool isLowest, bool isExact);
    // Whether the canvases can't simply be drawn on the screen.
    bool IsNeeded() const { return IsImage() || parts_ != 0 || settings_.detail < 1; }
    // Whether it is only drawn smaller and enlarged. What is written on it can be drawn on the screen then.
    bool IsOnlyEnlarged() const { return !IsImage() && parts_ == 0 && settings_.detail < 1; }
    // Whether its corners have been darkened.
    bool IsFramed() const { return (parts_ & PassPrograms::Framed) != 0; }
    // Whether images show it in place of the screen.
    bool IsImage() const { return texture_ != nullptr; }

    // Whether it leaves nothing of what was on the screen before.
    bool Covers() const { return !IsImage() && IsNeeded() && settings_.isLowest; }

    // Corrections that only take light away need no pass: everything is drawn in this light.
    Color Light() const { return IsOnlyDimmed() ? settings_.grading.filter : Color(); }

    // Brings it up to date, in targets of its own. `isPart`: only some of it will be shown.
    void Prepare(const std::function<void()>& drawCanvases, bool isPart);
    // Covers the present target, which has the screen's size.
    void Show();

    const std::shared_ptr<Texture>& GetTexture();

  private:
    // All that decides how the finished picture looks.
    struct Settings {
        Grading grading;
        Bloom bloom;
        float blur = 0, aberration = 0, fullScreenLook = 0;
        bool isLowest = false;
        float detail = 1;  // pixels for each of the screen's, along a side
        bool operator==(const Settings&) const = default;
    };
    // Whether each pixel comes from the one at the same place of the scene.
    bool IsDoneInPlace() const { return (parts_ & ~(PassPrograms::Graded | PassPrograms::Framed)) == 0; }
    bool IsOnlyDimmed() const;
    bool MayRest(bool isExact);
    void DrawScene(const std::function<void()>& drawCanvases);
    void MakeSmall();
    void MakeBlurred();
    void MakeGlow();
    void Finish();
    void Blur(const Target& target, Vec2 reach);

    const View& view_;
    Settings settings_;
    uint32_t parts_ = 0;  // of the last pass
    Transform place_;
    bool hasChanged_ = true;  // since the last frame
    ChangedArea stale_;       // where the scene's target is out of date
    bool isResting_ = false;  // and may stay so
    int restedFrames_ = 0;
    bool isFinished_ = false;  // `finished_` holds the present picture
    Target scene_;
    Target finished_;
    Target small_;  // the scene at a quarter of its size
    // Smaller still, and what they are blurred with.
    Target blurred_;
    Target glow_;
    Target between_;
    uint32_t page_ = 0;
    std::shared_ptr<Texture> texture_;
};
