/*
 * Grades the colours of a whole picture with the settings of one look. Each pixel goes through a
 * gain per channel for brightness and warmth, then saturation around its own light, then contrast
 * around its middle grey. The pixels stay multiplied by alpha throughout, and alpha itself is
 * kept.
 */
#include "tools/places/BattleLook.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace {

// How much deeper the strongest look makes colours, in percent.
constexpr float Saturation = 22;
constexpr float Contrast = 10;

// Shares of red, green and blue in perceived light (Rec. 709). They add up to 1, so saturation
// leaves a grey as it is.
constexpr std::array<float, 3> Lights = {0.2126f, 0.7152f, 0.0722f};

}  // namespace

BattleLook::BattleLook(const Json& looks, std::string_view backdrop)
    : look_(looks[looks.Has(backdrop) ? backdrop : "default"]) {}

void BattleLook::Paint(std::vector<uint32_t>& pixels) const {
    const float strength = look_["strength"].Float();
    const float saturation = 1 + (look_["saturation"].Float() + Saturation * strength) / 100;
    // A contrast of 5 at strength 0.5 gives 1 + (5 + 10 * 0.5) / 100 = 1.1.
    const float contrast = 1 + (look_["contrast"].Float() + Contrast * strength) / 100;
    const float brightness = 1 + look_["brightness"].Float() / 100;
    // A temperature of 40 gives 0.1: red times 1.1, blue times 0.9, green unchanged.
    const float warmth = look_["temperature"].Float() / 400;
    const std::array<float, 3> gains = {(1 + warmth) * brightness, brightness, (1 - warmth) * brightness};
    for (uint32_t& pixel : pixels) {
        const auto alpha = static_cast<float>(pixel >> 24);
        std::array<float, 3> color;
        for (size_t i = 0; i < 3; i++) color[i] = static_cast<float>(pixel >> (8 * i) & 0xff) * gains[i];
        const float light = Lights[0] * color[0] + Lights[1] * color[1] + Lights[2] * color[2];
        pixel &= 0xff000000;
        for (size_t i = 0; i < 3; i++) {
            const float deep = light + (color[i] - light) * saturation;
            // Middle grey is alpha / 2 here, since a channel multiplied by alpha can't exceed
            // alpha. The clamp below keeps to that limit, and the 0.5 rounds.
            const float shown = alpha / 2 + (deep - alpha / 2) * contrast;
            pixel |= static_cast<uint32_t>(std::clamp(shown, 0.0f, alpha) + 0.5f) << (8 * i);
        }
    }
}

std::string BattleLook::ForGame() const {
    return fmt::format("{{\"strength\": {}}}", look_["strength"].Float());
}
