/*
 * Shows one creature on a victory card and rolls its experience in. A Populate without a duration
 * stores the level and the experience needed for the next; a later one with a duration compares
 * the unit with them to see whether it has grown. ShowGain writes the amount gained and, given a
 * unit, starts that second Populate with the same duration.
 */
#include "game/battle/results/SlotTeam.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/battle/results/ResultScreens.h"
#include "game/core/GameStrings.h"
#include "game/ui/parts/ScrambledText.h"

namespace {

// Shared by the rolling numbers and the pop-up of the gain, so they can be addressed together.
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
    shown = &unit;
    labelNickname->SetText(ResultScreens::NameOf(unit));
    ResultScreens::ShowElement(*displayElement, unit, "circular", 52);
    ResultScreens::ShowPreview(*displayFace, unit, 0.5f);
    if (cosmicBorder) cosmicBorder->Owner().SetActive(unit.IsCosmic());
    // An animated call must not store anything, or the old level would be lost before the
    // comparison below.
    if (seconds <= 0) {
        oldLevelValue = unit.level;
        oldNextEXPValue = unit.nextEXP;
    }
    // Stored level 5 with 100 needed, and a unit now at level 6: the card stays at level 5, reads
    // 100 / 100 and the bar fills up. Zeros mean that nothing was stored, and the unit's present
    // numbers are used.
    const bool hasGrown = oldLevelValue > 0 && oldNextEXPValue > 0 && oldLevelValue < unit.level;
    const int32_t level = hasGrown ? oldLevelValue : unit.level;
    const int32_t needed = hasGrown ? oldNextEXPValue : unit.nextEXP;
    const int32_t experience = hasGrown ? needed : unit.exp;
    labelLevel->SetText(Text::Replace(GameStrings::Get("ui/team", LevelLine), "[value]", std::to_string(level)));
    bar->Refresh(experience, needed, ExperienceColor, seconds);
    // After a new level the text stands there at once, while the bar still takes the whole
    // duration.
    Show(experience, hasGrown ? 0 : seconds,
         [this, needed](std::string_view value) { labelExp->SetText(fmt::format("{} / {}", value, needed)); });
}

void SlotTeam::ShowGain(int32_t amount, float seconds, Unit* unit) {
    Show(amount, seconds, [this, text = GameStrings::Get("ui/post-battle", GainLine)](std::string_view value) {
        labelGain->SetText(Text::Replace(text, "[number]", value));
    }).SetEase(Ease::Linear);
    if (seconds > 0) {
        isDoingGainAnimation = true;
        // The flag drops 0.4 s before the roll ends, but not sooner than after 0.1 s: 1.5 s gives
        // 1.1, and 0.3 s gives 0.1.
        Tween::After(*this, std::max(seconds - 0.4f, 0.1f), [this] { isDoingGainAnimation = false; });
    }
    if (unit != nullptr) Populate(*unit, seconds);
    ResultScreens::PopUp(*gainRT, 0.2, 0.15, 1.2f).SetId(Id);
}

// Rolls a number in; without a duration it stands there at once.
Tween SlotTeam::Show(int32_t value, float seconds, std::function<void(std::string_view)> show) {
    const std::string text = std::to_string(value);
    if (seconds > 0) return ScrambledText::Type(*this, text, seconds, std::move(show)).SetId(Id);
    show(text);
    return {};
}
