#include "game/ui/screen/ResolutionProfiles.h"

#include <cmath>

#include "engine/graphics/Screen.h"

namespace {

constexpr float AboutTheSame = 0.1f;

ResolutionProfiles::Values Scaled(float scale) {
    return {scale, scale, 0, 0};
}

}  // namespace

const std::vector<ResolutionProfiles::Entry> ResolutionProfiles::entries = {
    {"iPhone 7 (1334x720)",
     1.7786f,
     1,
     1,
     1,
     1,
     {{"action_button", Scaled(0.85f)},
      {"dialogue_canvas", {0, 0, 1, 0}},
      {"battlefield", Scaled(1)},
      {"battle_ui_canvas", {0, 0, 0, 1}},
      {"map_picture_display", Scaled(1)},
      {"map_top_ui", Scaled(1)}},
     1},
    {"iPhone X (2436x1125)",
     2.1653f,
     1.22f,
     1,
     1.5f,
     1.1818f,
     {{"action_button", Scaled(1.1f)},
      {"dialogue_canvas", {0, 0, 1, 0}},
      {"battlefield", Scaled(1.58f)},
      {"battle_ui_canvas", {0, 0, 0, 1.6f}},
      {"map_picture_display", Scaled(1.83f)},
      {"map_top_ui", Scaled(1.7f)}},
     1.2f},
    {"iPad (2048x1536)",
     1.3333f,
     1.1f,
     1.47f,
     1.4f,
     1.4f,
     {{"action_button", Scaled(1.3f)},
      {"dialogue_canvas", {0, 0, 0, 0}},
      {"battlefield", Scaled(2.05f)},
      {"battle_ui_canvas", {0, 0, 0, 1.8f}},
      {"map_picture_display", Scaled(1)},
      {"map_top_ui", Scaled(1.8f)}},
     1.3f},
};

const ResolutionProfiles::Entry& ResolutionProfiles::GetCurrentProfile() {
    static const Entry& current = []() -> const Entry& {
        const float ratio = Screen::Size().x / Screen::Size().y;
        for (const Entry& entry : entries) {
            if (std::abs(entry.aspectRatio - ratio) <= AboutTheSame) return entry;
        }
        return entries.front();
    }();
    return current;
}
