/*
 * Reads and writes one rule of the custom game mode through the maps of switches and numbers in
 * Custom, and puts its state into words. ComputeOptionIndex finds the option in effect,
 * SetOptionIndex stores another, and the next and previous steps combine the two. No index is kept
 * here: each call derives it from the rules. Describe serves both the coloured description and the
 * plain summary, which differ in how they mark numbers.
 */
#include "game/ui/lists/CustomSettingSlot.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"

namespace {

constexpr const char* Texts = "ui-patch-112/custom";
constexpr int32_t SummaryLine = 158;

using MarkNumber = std::string (*)(int32_t number);

std::string InColor(int32_t number) {
    return fmt::format("<color=#ffff00><b>{}</b></color>", number);
}

std::string AsItIs(int32_t number) {
    return std::to_string(number);
}

std::string Describe(const CustomSettingSlot& slot, const Custom& rules, MarkNumber mark) {
    // The bare number goes along with its marked-up text, so the colour tags stay out of the value
    // itself.
    const auto withNumber = [mark](int32_t line, std::string_view placeholder, int32_t number) {
        return CountedText::Fill(GameStrings::Get(Texts, line), placeholder, number, mark(number));
    };
    if (slot.isSeed) return withNumber(slot.disabledLineNumber, "[custom_seed]", rules.GetSeed());
    // A copy report has no state to look up and uses its first option for the wording.
    const int32_t index = slot.isCopyReport ? 0 : slot.ComputeOptionIndex(rules);
    if (index < 0 || slot.options.empty()) return GameStrings::Get(Texts, slot.disabledLineNumber);
    const CustomSettingSlot::Option& option = slot.options[static_cast<size_t>(index)];
    if (!slot.isNumber && !slot.isCopyReport) return GameStrings::Get(Texts, option.line);
    return withNumber(option.line, "[number]", option.value);
}

}  // namespace

std::string CustomSettingSlot::GetTitle() const {
    return GameStrings::Get(Texts, titleLineNumber);
}

int32_t CustomSettingSlot::ComputeOptionIndex(const Custom& rules) const {
    for (size_t i = 0; i < options.size(); ++i) {
        const Option& option = options[i];
        // A number is in effect when its stored value equals the option's, a switch when it is on.
        // The first match wins.
        const bool isInEffect = isNumber
                                    ? rules.GetVariableIfExistsAndCustomModeIsActive(option.setting, -1) == option.value
                                    : rules.GetToggleIfExistsAndCustomModeIsActive(option.setting, false);
        if (isInEffect) return static_cast<int32_t>(i);
    }
    return -1;
}

void CustomSettingSlot::SetOptionIndex(Custom& rules, int32_t index) const {
    // Stepping past the last option ends here and changes nothing; -1 passes and means none.
    if (options.empty() || index >= static_cast<int32_t>(options.size())) return;
    if (!isNumber) {
        for (size_t i = 0; i < options.size(); ++i) {
            // Writes the switch of each option, so that one at most is on. With three options,
            // index 1 stores off, on, off, and -1 turns all three off.
            rules.toggles[options[i].setting] = static_cast<int32_t>(i) == index;
        }
    } else if (index < 0) {
        // The options share one number, so erasing it under the first option's setting is enough
        // to have none in effect.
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
    // From the first option this goes to -1, which switches the rule off. From -1 it goes no
    // further.
    if (index >= 0) SetOptionIndex(rules, index - 1);
}

std::string CustomSettingSlot::GetCurrentLocalizedDescription(const Custom& rules) const {
    return Describe(*this, rules, InColor);
}

std::string CustomSettingSlot::Summarize(const Custom& rules) const {
    const std::string text = Text::Replace(GameStrings::Get(Texts, SummaryLine), "[rule]", GetTitle());
    // A seed appears as its bare number here, without the sentence that Describe would put around
    // it.
    return Text::Replace(text, "[choice]", isSeed ? AsItIs(rules.GetSeed()) : Describe(*this, rules, AsItIs));
}
