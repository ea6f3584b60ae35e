#include "SlotTeam.h"

#include <algorithm>
#include <cmath>

#include "GameStrings.h"
#include "ResultScreens.h"
#include "Text.h"

namespace {

constexpr const char* Id = "post_battle";
constexpr Color ExperienceColor{0.3f, 0.89f, 1, 1};
constexpr int LevelLine = 37, GainLine = 8;

}  // namespace

void SlotTeam::Declare(Fields<SlotTeam>& fields) {
    fields("labelNickname", &SlotTeam::labelNickname);
    fields("labelExp", &SlotTeam::labelExp);
    fields("labelLevel", &SlotTeam::labelLevel);
    fields("labelGain", &SlotTeam::labelGain);
    fields("displayFace", &SlotTeam::displayFace);
    fields("displayElement", &SlotTeam::displayElement);
    fields("cosmicBorder", &SlotTeam::cosmicBorder).Optional();
    fields("bar", &SlotTeam::bar);
    fields("gainRT", &SlotTeam::gainRT);
}

void SlotTeam::Populate(Unit& unit, float seconds) {
    labelNickname->SetText(ResultScreens::NameOf(unit));
    ResultScreens::ShowElement(*displayElement, unit, "circular", 52);
    ResultScreens::ShowPreview(*displayFace, unit, 0.5f);
    if (cosmicBorder) cosmicBorder->Owner().SetActive(unit.IsCosmic());
    if (seconds <= 0) {
        oldLevelValue = unit.level;
        oldEXPValue = unit.exp;
        oldNextEXPValue = unit.nextEXP;
    }
    const bool hasGrown = oldLevelValue > 0 && oldNextEXPValue > 0 && oldLevelValue < unit.level;
    if (hasGrown) return ShowExperience(oldLevelValue, oldNextEXPValue, oldNextEXPValue, seconds);
    ShowExperience(unit.level, unit.exp, unit.nextEXP, seconds);
}

void SlotTeam::ShowExperience(int32_t level, int32_t experience, int32_t needed, float seconds) {
    labelLevel->SetText(Text::Replace(GameStrings::Get("ui/team", LevelLine), "[value]", std::to_string(level)));
    bar->Refresh(experience, needed, ExperienceColor, seconds);
    Roll(oldEXPValue, experience, seconds,
         [this, needed](int32_t value) { labelExp->SetText(fmt::format("{} / {}", value, needed)); });
}

void SlotTeam::ShowGain(int32_t amount, float seconds, Unit* unit) {
    const auto show = [this, text = GameStrings::Get("ui/post-battle", GainLine)](int32_t value) {
        labelGain->SetText(Text::Replace(text, "[number]", std::to_string(value)));
    };
    Roll(0, amount, seconds, show).SetEase(Ease::Linear);
    if (seconds > 0) {
        isDoingGainAnimation = true;
        Tween::After(*this, std::max(seconds - 0.4f, 0.1f), [this] { isDoingGainAnimation = false; });
    }
    if (unit != nullptr) Populate(*unit, seconds);
    ResultScreens::PopUp(*gainRT, 0.2, 0.15, 1.2f).SetId(Id);
}

// Counts from one number to the other; without a duration it shows the last one at once.
Tween SlotTeam::Roll(int32_t from, int32_t to, float seconds, std::function<void(int32_t)> show) {
    show(seconds > 0 ? from : to);
    if (seconds <= 0) return {};
    const auto count = [from, to, show = std::move(show)](float part) {
        show(static_cast<int32_t>(std::lround(from + static_cast<double>(to - from) * part)));
    };
    return Tween::Value(
               *this, [] { return 0.0f; }, count, 1, seconds)
        .SetId(Id);
}
