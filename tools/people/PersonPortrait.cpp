#include "PersonPortrait.h"

#include <algorithm>
#include <cmath>

#include "DialogueTables.h"
#include "PersonBody.h"
#include "Studio.h"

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

    // The same picture for somebody who is shown larger than others.
    Crop For(float scale) const {
        Crop crop = *this;
        crop.width /= scale;
        crop.height /= scale;
        crop.density *= scale;
        return crop;
    }
};

constexpr Crop miniCrop{190, 180, 2, 29, 73, 10, 0.62f};
constexpr Crop bustCrop{520, 620, 1, 6, 88, 16, 0.5f};
constexpr Crop circleCrop{200, 200, 1.5f, 32, 62, 8, 0.62f};

Picture Take(const Recipe& recipe, std::string_view mood, const Crop& crop) {
    PersonPose pose;
    pose.mood = mood;
    pose.armLeft = pose.armRight = {2, 9, 12};
    Picture picture;
    picture.density = crop.density;
    picture.width = static_cast<int>(std::lround((crop.left + crop.width + crop.right) * crop.density));
    picture.height = static_cast<int>(std::lround(crop.height * crop.density));
    // Children are as large as others here.
    const float scale = static_cast<float>(picture.height) / crop.tall;
    const float up = (recipe.Measure("torso") - 1) * 21 + (recipe.Measure("legs") - 1) * 18.5f;
    const auto shot = Studio::Take(PersonBody::Model(recipe, pose, crop.lineWidth), {crop.yaw, 3, scale});
    picture.pixels = Studio::Flatten(shot, picture.width, picture.height,
                                     {(crop.left + crop.width / 2) * crop.density, -(crop.from + up) * scale});
    return picture;
}

// Lets the lower edge run out, where the shoulders are cut off.
void FadeBelow(Picture& picture, float share) {
    const int rows = static_cast<int>(static_cast<float>(picture.height) * share);
    for (int row = 0; row < rows; row++) {
        const uint32_t strength = static_cast<uint32_t>(255 * row / rows);
        uint32_t* line = &picture.pixels[static_cast<size_t>(picture.height - 1 - row) * picture.width];
        for (int x = 0; x < picture.width; x++) {
            uint32_t faded = 0;
            for (int shift = 0; shift < 32; shift += 8) faded |= ((line[x] >> shift & 255) * strength / 255) << shift;
            line[x] = faded;
        }
    }
}

}  // namespace

PersonPortrait::Picture PersonPortrait::Mini(const Recipe& recipe, std::string_view mood, std::string_view file) {
    const DialogueTables::MiniPlace place = DialogueTables::FindMini(file);
    Crop crop = miniCrop.For(place.scale / DialogueTables::UsualMiniScale);
    crop.left = std::max(-place.x, 0.0f);
    if (place.clipRight > 0) {
        const float whole = 1 - place.clipRight * place.offset - DialogueTables::CutSoftness;
        crop.right = (crop.left + crop.width) * (1 / whole - 1);
    }
    Picture picture = Take(recipe, mood, crop);
    FadeBelow(picture, 0.05f);
    return picture;
}

PersonPortrait::Picture PersonPortrait::Bust(const Recipe& recipe, std::string_view mood, std::string_view name) {
    const float scale = DialogueTables::GetScaleForFace(name);
    Crop crop = bustCrop.For(scale);
    crop.left = static_cast<float>(std::max(-DialogueTables::GetDisplacementForFace(name), 0)) / scale;
    return Take(recipe, mood, crop);
}

PersonPortrait::Picture PersonPortrait::Circle(const Recipe& recipe, std::string_view mood) {
    constexpr float Rim = 7;
    Picture picture = Take(recipe, mood, circleCrop);
    const Rgb back = Mix(recipe.Color("top"), Rgb::Of(0xfff6e0), 0.62f);
    const Rgb rim = Rgb::Of(0x3d4a6e);
    const float radius = static_cast<float>(picture.width) / 2;
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            const float dx = static_cast<float>(x) + 0.5f - radius, dy = static_cast<float>(y) + 0.5f - radius;
            const float inside = radius - std::sqrt(dx * dx + dy * dy);
            uint32_t& pixel = picture.pixels[static_cast<size_t>(y) * picture.width + x];
            const float cover = std::clamp(inside, 0.0f, 1.0f);
            const float rimPart = std::clamp(Rim * picture.density - inside, 0.0f, 1.0f);
            const float over = static_cast<float>(pixel >> 24) / 255;
            const float backs[] = {back.r, back.g, back.b}, rims[] = {rim.r, rim.g, rim.b};
            uint32_t mixed = static_cast<uint32_t>(cover * 255) << 24;
            for (int i = 0; i < 3; i++) {
                const float color = static_cast<float>(pixel >> (i * 8) & 255) / 255 + backs[i] * (1 - over);
                const float value = (color * (1 - rimPart) + rims[i] * rimPart) * cover;
                mixed |= static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255) << (i * 8);
            }
            pixel = mixed;
        }
    }
    return picture;
}
