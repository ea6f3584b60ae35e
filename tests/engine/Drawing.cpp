/*
 * Builds small scenes, runs a frame and reads the picture back so that tests can compare pixels.
 * SetUp opens the window and starts the renderer before it sets the screen's size, since the size
 * only settles in a frame. Draw keeps its capture in picture_, which At reads, so At tells of the
 * last Draw and not of later changes to the scene.
 */
#include "tests/engine/Drawing.h"

#include <algorithm>
#include <cstdlib>

#include "engine/app/FrameLoop.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/scene/World.h"

void Drawing::SetUp() {
    ASSERT_EQ(Window::Open("test"), "");
    ASSERT_TRUE(Renderer::Start());
    SetScreen(Width, Height);
}

void Drawing::TearDown() {
    World::Clear();
}

void Drawing::SetScreen(int width, int height) {
    Screen::RequestSize(width, height);
    FrameLoop::RunFrame(0.02);  // in which the window tells its size
    Canvas::FollowScreen();
}

Canvas& Drawing::AddCanvas(const std::string& name, int order, Object* parent) {
    Object& object = Object::Create(name, parent);
    Canvas& canvas = object.Add<Canvas>();
    canvas.SetOrder(order);
    canvas.ScaleBy(1);
    if (parent != nullptr) object.Rect().Fill();
    return canvas;
}

Image& Drawing::AddBox(Object& parent, float x, float y, float width, float height, uint32_t rgb) {
    Object& object = Object::Create("box", &parent);
    // With anchors and pivot at the lower left corner, the position is the distance from the
    // parent's lower left corner.
    object.Rect().SetAnchors({0, 0}, {0, 0});
    object.Rect().SetPivot({0, 0});
    object.Rect().SetPosition({x, y});
    object.Rect().SetSize({width, height});
    Image& image = object.Add<Image>();
    // A colour of 0xff8000 gives 1, about 0.502 and 0.
    const auto channel = [rgb](int shift) { return static_cast<float>(rgb >> shift & 0xff) / 255; };
    image.SetColor({channel(16), channel(8), channel(0), 1});
    return image;
}

Image& Drawing::AddSprite(Object& parent, float x, float y, SpritePtr sprite) {
    // The size is read before the sprite is moved into the image.
    const Vec2 size = sprite->Size();
    Image& image = AddBox(parent, x, y, size.x, size.y);
    image.SetSprite(std::move(sprite));
    return image;
}

std::shared_ptr<Texture> Drawing::MakeTexture(const std::vector<std::string>& rows) {
    // The first row sets the width, so there must be at least one row and the others must be as
    // long.
    Bitmap bitmap{static_cast<int>(rows[0].size()), static_cast<int>(rows.size()), {}};
    const std::string letters = "rgbwkh";
    // Red lies in the lowest byte here, unlike in AddBox's rgb. The half transparent white has its
    // colour already multiplied by its alpha.
    const uint32_t colors[] = {0xff0000ff, 0xff00ff00, 0xffff0000, 0xffffffff, 0xff000000, 0x80808080};
    for (const std::string& row : rows)
        for (const char letter : row) {
            const size_t found = letters.find(letter);
            bitmap.pixels.push_back(found == std::string::npos ? 0 : colors[found]);
        }
    return Texture::Create(std::move(bitmap), "drawn");
}

const Bitmap& Drawing::Draw() {
    FrameLoop::RunFrame(0.02);
    return picture_ = Renderer::Capture();
}

int Drawing::Difference(const Bitmap& one, const Bitmap& other) {
    if (one.pixels.size() != other.pixels.size()) return 255;
    int most = 0;
    for (size_t i = 0; i < one.pixels.size(); i++)
        for (int shift = 0; shift < 32; shift += 8)
            most = std::max(most, std::abs(static_cast<int>(one.pixels[i] >> shift & 0xff) -
                                           static_cast<int>(other.pixels[i] >> shift & 0xff)));
    return most;
}

std::string Drawing::At(int x, int y) const {
    // The picture's rows count from the top, so at a height of 90 a y of 0 reads row 89.
    const uint32_t pixel = picture_.At(x, picture_.height - 1 - y);
    const auto part = [pixel](int shift) {
        const int value = static_cast<int>(pixel >> shift & 0xff);
        // With a Step of 2, a part of 253 is told as 255 and a part of 2 as 0, while 128 stays.
        return value <= Step ? 0 : value >= 255 - Step ? 255 : value;
    };
    return fmt::format("#{:02x}{:02x}{:02x}", part(0), part(8), part(16));
}
