/*
 * Draws a speaker's face or upper body as pixels multiplied by alpha. Mini, Bust and Circle each
 * settle on a Crop, and the first two adapt it to the place the game's dialogue tables give that
 * name. Take then poses and models the person, flattens the shot into the crop, moves him aside if
 * one edge cuts him, and adds the rim light. Circle goes on to lay that finished picture over a
 * coloured disc with a rim.
 */
#include "tools/people/PersonPortrait.h"

#include <algorithm>
#include <cmath>

#include "game/data/DialogueTables.h"
#include "tools/art/ClayBrush.h"
#include "tools/art/Studio.h"
#include "tools/people/PersonBearing.h"
#include "tools/people/PersonBody.h"

namespace {

using Picture = PersonPortrait::Picture;

// Which part of a person is seen: the height of the picture's lower edge, and how much of him fits into it.
struct Crop {
    float width, height;  // units of the canvas
    float density;
    float from, tall;  // the person's own units
    float yaw;
    float lineWidth;
    float left = 0, right = 0;  // free space beside it, in units of the canvas
    bool isHead = false;        // no more than a head: nobody has hands there

    // The same picture for somebody who is shown larger than others.
    Crop For(float scale) const {
        // Size shrinks as density grows, so the count of pixels stays the same: MiniCrop at scale
        // 2 becomes 111 by 131 units at density 4, still 444 by 524 pixels. `left` and `right` are
        // not converted, so callers set them afterwards.
        Crop crop = *this;
        crop.width /= scale;
        crop.height /= scale;
        crop.density *= scale;
        return crop;
    }
};

constexpr Crop MiniCrop{222, 262, 2, 25.5f, 53, 16, 0.34f};
constexpr Crop BustCrop{520, 620, 1, 13.5f, 62, 16, 0.3f};
constexpr Crop CircleCrop{200, 200, 1.5f, 39, 36, 12, 0.34f, 0, 0, true};

constexpr float Aside = 1.9f;  // how far from the middle those stand whose hats would be cut

// Whoever is seen from near is less of a doll than on the map.
constexpr float Head = 0.5f, Broad = 1.18f, FaceDown = 4;

// A light from behind, along the edge that lies away from the lamp.
void LightRim(Picture& picture, float line) {
    // A pixel is lit if the body still covers the point `line` pixels to its upper right but no
    // longer the point a little further on. This gives a thin strip just inside the outline, and
    // the outline itself stays dark.
    constexpr float Width = 3.2f, Strength = 0.5f;
    constexpr float Right = 0.92f, Up = 0.39f;
    const std::vector<uint32_t> before = picture.pixels;
    const auto cover = [&](int x, int y, float distance) {
        const int tx = x + static_cast<int>(std::lround(Right * distance));
        const int ty = y - static_cast<int>(std::lround(Up * distance));
        // Beyond the right and upper borders the body counts as going on, or a shoulder cut by the
        // frame would get a bright edge there.
        if (tx >= picture.width || ty < 0) return 1.0f;
        return static_cast<float>(before[static_cast<size_t>(ty) * picture.width + tx] >> 24) / 255;
    };
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            uint32_t& pixel = picture.pixels[static_cast<size_t>(y) * picture.width + x];
            // Half transparent pixels are left out: their colours are multiplied by alpha and must
            // not grow beyond it.
            if (pixel >> 24 < 255) continue;
            const float light = cover(x, y, line) * (1 - cover(x, y, line + Width * picture.density)) * Strength;
            if (light <= 0) continue;
            for (int shift = 0; shift < 24; shift += 8) {
                const uint32_t channel = pixel >> shift & 255;
                // Moves the channel part of the way to white, so it can't overflow into the next
                // one: 155 under a light of 0.5 gains 50.
                const auto more = static_cast<uint32_t>(static_cast<float>(255 - channel) * light);
                pixel += more << shift;
            }
        }
    }
}

bool IsCut(const Picture& picture, int column) {
    for (int y = 0; y < picture.height; y++) {
        if (picture.pixels[static_cast<size_t>(y) * picture.width + column] >> 24 != 0) return true;
    }
    return false;
}

Picture Take(const Recipe& recipe, std::string_view mood, const Crop& crop) {
    // The mood shapes the pose as well as the face. For a head alone, only nod and tilt of that
    // pose are kept.
    PersonBearing::Stature stature = PersonBearing::StatureOf(recipe);
    PersonPose pose = PersonBearing::PoseFor(recipe, mood);
    if (crop.isHead) {
        stature = {"", 1, 3.2f};
        pose = {.nod = pose.nod, .tilt = pose.tilt, .gesture = "rest", .mood = mood};
    }
    Picture picture;
    picture.density = crop.density;
    picture.width = static_cast<int>(std::lround((crop.left + crop.width + crop.right) * crop.density));
    picture.height = static_cast<int>(std::lround(crop.height * crop.density));
    // Children are as large as others here.
    const float scale = static_cast<float>(picture.height) / crop.tall;
    // The crop rises or sinks with the length of torso and legs, so that the face stays at its
    // height: a torso of 1.1 lifts it by 2.1 units.
    const float up = (recipe.Measure("torso") - 1) * 21 + (recipe.Measure("legs") - 1) * 18.5f;
    // Where the person's feet stand, in pixels with y upwards. It is negative as a rule, since the
    // lower edge of the picture cuts him well above the ground.
    Vec2 ground{(crop.left + crop.width / 2) * crop.density, -(crop.from + up) * scale};
    // The shot is taken wider than the picture by `Aside` on both sides, so that the shift below
    // finds pixels there and needs no second shot.
    const Vec2 size{static_cast<float>(picture.width), static_cast<float>(picture.height)}, room{Aside * scale + 1, 1};
    const auto shot = Studio::Take(
        PersonBody::Model(recipe, pose, {crop.lineWidth, Head, stature.neck, Broad * stature.shoulders, FaceDown}),
        {crop.yaw, 3, scale, {-ground - room, size - ground + room}});
    picture.pixels = Studio::Flatten(shot, picture.width, picture.height, ground);
    // Whose hat would be cut stands a little aside.
    const bool isCutLeft = IsCut(picture, 0), isCutRight = IsCut(picture, picture.width - 1);
    // With both sides cut, a step aside would only cut more off the other one, so he stays in the
    // middle.
    if (isCutLeft != isCutRight && !crop.isHead) {
        ground.x += (isCutLeft ? Aside : -Aside) * scale;
        picture.pixels = Studio::Flatten(shot, picture.width, picture.height, ground);
    }
    LightRim(picture, ClayBrush::LineWidth * crop.lineWidth * scale * 1.4f);
    return picture;
}

}  // namespace

PersonPortrait::Picture PersonPortrait::Mini(const Recipe& recipe, std::string_view mood, std::string_view file) {
    // The place found for `file` decides the scale and the free space. A negative x asks for room
    // on the left, a cut on the right for room there.
    const DialogueTables::MiniPlace place = DialogueTables::FindMini(file);
    Crop crop = MiniCrop.For(place.scale / DialogueTables::UsualMiniScale);
    crop.left = std::max(-place.x, 0.0f);
    if (place.clipRight > 0) {
        // The share of the width that is left after the cut. The picture is widened until this
        // share holds all it held before: at 0.8, 222 units get 55.5 more, and 222 is 0.8 of
        // 277.5.
        const float whole = 1 - place.clipRight * place.offset - DialogueTables::CutSoftness;
        crop.right = (crop.left + crop.width) * (1 / whole - 1);
    }
    return Take(recipe, mood, crop);
}

bool PersonPortrait::AreAlike(std::string_view file, std::string_view other) {
    // Mini uses the name for nothing but this entry, so with the same recipe and mood, names that
    // are alike give the same picture.
    return DialogueTables::FindMini(file).name == DialogueTables::FindMini(other).name;
}

PersonPortrait::Picture PersonPortrait::Bust(const Recipe& recipe, std::string_view mood, std::string_view name) {
    const float scale = DialogueTables::GetScaleForFace(name);
    Crop crop = BustCrop.For(scale);
    // Divided by the scale because the crop's units have grown by it: a displacement of -40 at
    // scale 2 is 20 units of 2 pixels each.
    crop.left = static_cast<float>(std::max(-DialogueTables::GetDisplacementForFace(name), 0)) / scale;
    return Take(recipe, mood, crop);
}

PersonPortrait::Picture PersonPortrait::Circle(const Recipe& recipe, std::string_view mood) {
    constexpr float Rim = 7;
    // The crop has to be square, as the radius comes from the width alone.
    Picture picture = Take(recipe, mood, CircleCrop);
    const Rgb back = Mix(recipe.Color("top"), Rgb::Of(0xfff6e0), 0.62f);
    const Rgb rim = Rgb::Of(0x3d4a6e);
    const float radius = static_cast<float>(picture.width) / 2;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            const float dx = static_cast<float>(x) + 0.5f - radius, dy = static_cast<float>(y) + 0.5f - radius;
            const float inside = radius - std::sqrt(dx * dx + dy * dy);
            uint32_t& pixel = picture.pixels[static_cast<size_t>(y) * picture.width + x];
            // Both edges of the rim are softened over one pixel. At density 1.5 the rim is 10.5
            // pixels wide: full up to 9.5 pixels from the edge, gone at 10.5.
            const float cover = std::clamp(inside, 0.0f, 1.0f);
            const float rimPart = std::clamp(Rim * picture.density - inside, 0.0f, 1.0f);
            const float over = static_cast<float>(pixel >> 24) / 255;
            const float backs[] = {back.r, back.g, back.b}, rims[] = {rim.r, rim.g, rim.b};
            uint32_t mixed = static_cast<uint32_t>(cover * 255) << 24;
            for (int i = 0; i < 3; i++) {
                // The person's colour is already multiplied by alpha, so only the background is
                // weighted here. Red is in the lowest byte. The result is multiplied by `cover`,
                // which leaves the corners empty.
                const float color = static_cast<float>(pixel >> (i * 8) & 255) / 255 + backs[i] * (1 - over);
                const float value = (color * (1 - rimPart) + rims[i] * rimPart) * cover;
                mixed |= static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255) << (i * 8);
            }
            pixel = mixed;
        }
    }
    return picture;
}
