/*
 * Lets a developer tune the present colour grading with the direction keys. Each row of Lines
 * joins a caption, a step and the way to one value, so drawing and changing follow the same table.
 * Update moves the selection or changes the selected value and redraws after either. Changes go
 * straight into the grading in use, and nothing here stores them.
 */
#include "game/devtools/bars/UIDebugPostprocessing.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

struct Line {
    const char* caption;
    float step;
    // Gives a reference, so that Redraw can read the value and Update can add to it through the
    // same function.
    float& (*of)(Grading& grading);
};
constexpr Line Lines[] = {{"Saturation: ", 2, [](Grading& it) -> float& { return it.saturation; }},
                          {"Contrast: ", 2, [](Grading& it) -> float& { return it.contrast; }},
                          {"Brightness: ", 2, [](Grading& it) -> float& { return it.brightness; }},
                          {"Red tint: ", 0.025f, [](Grading& it) -> float& { return it.filter.r; }},
                          {"Green tint: ", 0.025f, [](Grading& it) -> float& { return it.filter.g; }},
                          {"Blue tint: ", 0.025f, [](Grading& it) -> float& { return it.filter.b; }},
                          {"Temperature: ", 2, [](Grading& it) -> float& { return it.temperature; }}};
constexpr int32_t LineCount = std::size(Lines);
constexpr Color Selected{1, 1, 0, 1};

}  // namespace

void UIDebugPostprocessing::Declare(Fields<UIDebugPostprocessing>& fields) {
    // Redraw uses one index for labels and Lines, so the layout has to bring exactly one label for
    // each row.
    fields("labels", &UIDebugPostprocessing::labels).Count(LineCount, LineCount);
    fields("mapLabel", &UIDebugPostprocessing::mapLabel);
}

void UIDebugPostprocessing::Started() {
    if (!Configuration::DEBUG_POSTPROCESSING_MODE) return Owner().Destroy();
    instance = this;
    Owner().Keep();
    Redraw();
}

void UIDebugPostprocessing::Redraw() {
    Grading* grading = ManagerPostProcessing::GetColorGrading();
    // Without a grading the rows are emptied but keep their places and colours, and the map number
    // is still written.
    for (int32_t i = 0; i < LineCount; ++i) {
        labels[i]->SetText(grading ? Lines[i].caption + Numbers::ToText(Lines[i].of(*grading)) : "");
        labels[i]->SetColor(i == index_ ? Selected : Color());
    }
    if (SaveData::current) mapLabel->SetText(fmt::format("MAP ID: {}", SaveData::current->mapID));
}

void UIDebugPostprocessing::Update() {
    if (const int step = ScreenInput::ListStep(); step != 0) {
        // LineCount is added first because the remainder of a negative number is negative in C++.
        // With seven rows, up from row 0 gives (0 - 1 + 7) % 7 = 6, and down from row 6 gives 0.
        index_ = (index_ + step + LineCount) % LineCount;
        Redraw();
    }
    const float sign = ScreenInput::Left() ? -1 : ScreenInput::Right() ? 1 : 0;
    Grading* grading = ManagerPostProcessing::GetColorGrading();
    if (sign == 0 || grading == nullptr) return;
    // Left on a red tint of 1 makes it 0.975; on a saturation of 10 it makes 8.
    Lines[index_].of(*grading) += sign * Lines[index_].step;
    Redraw();
}
