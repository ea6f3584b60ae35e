#pragma once

#include <functional>
#include <memory>

#include "engine/graphics/Target.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/View.h"
#include "engine/scene/Rectangle.h"

// What a view shows, where it can't go to the screen as it is drawn: passes change it as a whole, or images show it. It
// is kept, so that a picture in which nothing has changed costs one copy at most.
class ViewPicture {
  public:
    explicit ViewPicture(const View& view) : view_(view) {}
    ~ViewPicture();

    // Notices what has changed since the last frame; `hasChanged`: its canvases have. The lowest view on the screen has
    // nothing behind it. True when the picture is another.
    bool Refresh(bool hasChanged, bool isLowest);
    // Whether the canvases can't simply be drawn on the screen.
    bool IsNeeded() const { return IsImage() || parts_ != 0; }
    // Whether images show it in place of the screen.
    bool IsImage() const { return texture_ != nullptr; }

    // Whether it leaves nothing of what was on the screen before.
    bool Covers() const { return !IsImage() && IsNeeded() && settings_.isLowest; }

    // Brings it up to date, in targets of its own.
    void Prepare(const std::function<void()>& drawCanvases);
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
        bool operator==(const Settings&) const = default;
    };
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
    bool isSceneStale_ = true;
    int veiled_ = 0;
    bool owed_ = false;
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
