#include "game/ui/lists/CustomSettingSlot.h"

#include <fmt/format.h>

#include "game/foundation/core/CountedText.h"
#include "game/foundation/core/GameStrings.h"

namespace {

std::string Describe(int32_t line, std::string_view placeholder, int32_t number) {
    const std::string value = fmt::format("<color=#ffff00><b>{}</b></color>", number);
    return CountedText::Fill(GameStrings::Get("ui-patch-112/custom", line), placeholder, number, value);
}

}  // namespace

int32_t CustomSettingSlot::ComputeOptionIndex(const Custom& rules) const {
    for (size_t i = 0; i < options.size(); ++i) {
        const Option& option = options[i];
        const bool isInEffect = isNumber
                                    ? rules.GetVariableIfExistsAndCustomModeIsActive(option.setting, -1) == option.value
                                    : rules.GetToggleIfExistsAndCustomModeIsActive(option.setting, false);
        if (isInEffect) return static_cast<int32_t>(i);
    }
    return -1;
}

void CustomSettingSlot::SetOptionIndex(Custom& rules, int32_t index) const {
    if (options.empty() || index >= static_cast<int32_t>(options.size())) return;
    if (!isNumber) {
        for (size_t i = 0; i < options.size(); ++i) {
            rules.toggles[options[i].setting] = static_cast<int32_t>(i) == index;
        }
    } else if (index < 0) {
        rules.variables.erase(options.front().setting);
    } else {
        const Option& option = options[static_cast<size_t>(index)];
        rules.variables[option.setting] = option.value;
    }
}

void CustomSettingSlot::ChangeOptionNext(Custom& rules) const {
    SetOptionIndex(rules, ComputeOptionIndex(rules) + 1);
}

void CustomSettingSlot::ChangeOptionPrevious(Custom& rules) const {
    const int32_t index = ComputeOptionIndex(rules);
    if (index >= 0) SetOptionIndex(rules, index - 1);
}

std::string CustomSettingSlot::GetCurrentLocalizedDescription(const Custom& rules) const {
    if (isSeed) return Describe(disabledLineNumber, "[custom_seed]", rules.GetSeed());
    const int32_t index = isCopyReport ? 0 : ComputeOptionIndex(rules);
    if (index < 0 || options.empty()) return GameStrings::Get("ui-patch-112/custom", disabledLineNumber);
    const Option& option = options[static_cast<size_t>(index)];
    if (!isNumber && !isCopyReport) return GameStrings::Get("ui-patch-112/custom", option.line);
    return Describe(option.line, "[number]", option.value);
}
