#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "engine/graphics/Screen.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/scene/Renderer.h"

// A small screen to draw scenes on and look at single pixels. One canvas unit is one pixel, (0, 0) its lower left
// corner.
class Drawing : public testing::Test {
  protected:
    static constexpr int Width = 160;
    static constexpr int Height = 90;

    void SetUp() override;
    void TearDown() override;

    static void SetScreen(int width, int height);
    Canvas& AddCanvas(const std::string& name, int order = 0, Object* parent = nullptr);
    // A box of one colour, or of a sprite, whose lower left corner lies at (x, y) of its parent.
    static Image& AddBox(Object& parent, float x, float y, float width, float height, uint32_t rgb = 0xffffff);
    static Image& AddSprite(Object& parent, float x, float y, SpritePtr sprite);
    // Made of letters, one a pixel: r, g, b, w, k (black), h (white, half seen through), anything else for nothing.
    static std::shared_ptr<Texture> MakeTexture(const std::vector<std::string>& rows);
    static SpritePtr MakeSprite(const std::vector<std::string>& rows) { return Sprite::Of(MakeTexture(rows)); }

    // Runs a frame and looks at the screen.
    const Bitmap& Draw();
    // "#rrggbb" of the last drawn picture; y counts from the bottom. What lacks a step or two to none or all has it.
    std::string At(int x, int y) const;
    // The largest difference of a colour's part, from 0 to 255. The same thing drawn in two ways may differ by a step
    // or two.
    static int Difference(const Bitmap& one, const Bitmap& other);
    static constexpr int Step = 2;

    Bitmap picture_;
};
