/*
 * Holds a fixed table of scales for three screen shapes and picks the row that fits the running
 * device. GetCurrentProfile compares the screen's width divided by its height with the rows and
 * keeps the chosen one in a static. UIAdapter then looks up its element by name in that row.
 */
#include "game/ui/screen/ResolutionProfiles.h"

#include <cmath>

#include "engine/graphics/Screen.h"

namespace {

using Values = ResolutionProfiles::Values;

constexpr float AboutTheSame = 0.1f;

constexpr Values Scaled(float scale) {
    return {.scaleX = scale, .scaleY = scale};
}

}  // namespace

// The first row doubles as the fallback, so its place matters. The bands that the rows accept,
// about 1.68 to 1.88, 2.07 to 2.27 and 1.23 to 1.43, do not overlap, so the order of the other two
// has no effect.
const std::vector<ResolutionProfiles::Entry> ResolutionProfiles::entries = {
    {
        .name = "iPhone 7 (1334x720)",
        .aspectRatio = 1.7786f,
        .values = {{"action_button", Scaled(0.85f)},
                   {"battle_ui_canvas", {.canvasScaleFactor = 1}},
                   {"battlefield", Scaled(1)},
                   {"dialogue_canvas", {.canvasFit = 1}},
                   {"map_picture_display", Scaled(1)},
                   {"map_top_ui", Scaled(1)}},
    },
    {
        .name = "iPhone X (2436x1125)",
        .aspectRatio = 2.1653f,
        .mapHorizontalScaler = 1.22f,
        .mapGeneralScaler = 1.5f,
        .panZoomZoomModifier = 1.1818f,
        .values = {{"action_button", Scaled(1.1f)},
                   {"battle_ui_canvas", {.canvasScaleFactor = 1.6f}},
                   {"battlefield", Scaled(1.58f)},
                   {"dialogue_canvas", {.canvasFit = 1}},
                   {"map_picture_display", Scaled(1.83f)},
                   {"map_top_ui", Scaled(1.7f)}},
        .specialElevatorScrollScale = 1.2f,
    },
    {
        .name = "iPad (2048x1536)",
        .aspectRatio = 1.3333f,
        .mapHorizontalScaler = 1.1f,
        .mapVerticalScaler = 1.47f,
        .mapGeneralScaler = 1.4f,
        .panZoomZoomModifier = 1.4f,
        .values = {{"action_button", Scaled(1.3f)},
                   {"battle_ui_canvas", {.canvasScaleFactor = 1.8f}},
                   {"battlefield", Scaled(2.05f)},
                   {"dialogue_canvas", {.canvasFit = 0}},
                   {"map_picture_display", Scaled(1)},
                   {"map_top_ui", Scaled(1.8f)}},
        .specialElevatorScrollScale = 1.3f,
    },
};

const ResolutionProfiles::Entry& ResolutionProfiles::GetCurrentProfile() {
    // Worked out at the first call, so the screen must have its size by then; a later change of
    // shape is not noticed.
    static const Entry& current = []() -> const Entry& {
        const float ratio = Screen::Size().x / Screen::Size().y;
        for (const Entry& entry : entries) {
            if (std::abs(entry.aspectRatio - ratio) <= AboutTheSame) return entry;
        }
        // A screen of 1920x1200 has a ratio of 1.6, which is 0.18 from the first row and 0.27 from
        // the third, so it ends here.
        return entries.front();
    }();
    return current;
}
