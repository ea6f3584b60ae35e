/*
 * Makes a short text leap out of a creature and vanish. Each public call picks a template and a
 * text; Show then clones the template beside the original, fills its labels, sets it on the
 * creature's spawn point for labels and runs one sequence on the copy. The templates stay as they
 * are, and no list of the copies is kept, since each is destroyed by the last step of its own
 * sequence. Several can therefore be in the air at once.
 */
#include "game/battle/scene/FloatingLabels.h"

#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"

namespace {

constexpr int EvasionLine = 95;
constexpr int CriticalLine = 96;
constexpr float JumpHeight = 70;
constexpr double JumpSeconds = 0.3;
constexpr double FadeSeconds = 0.1;

constexpr std::pair<std::string_view, std::string_view> SpecialFonts[] = {
    {"russian", "fonts-runtime-raw/russian-roboto-bold-italic"},
    {"korean", "fonts-runtime-raw/korean-dohyeon-regular"},
    {"japanese", "fonts-runtime-raw/japanese-sourcehanssans-regular"},
    {"thai", "fonts-runtime-raw/thai-baijamjuree-regular"},
    {"chinese-simplified", "fonts-runtime-raw/chinese-simplified-notosans-regular"},
};

std::string WithoutNoBreaks(std::string text) {
    for (const char* tag : {"<nobr>", "</nobr>", "<NOBR>", "</NOBR>"}) text = Text::Replace(text, tag, "");
    return text;
}

}  // namespace

void FloatingLabels::Declare(Fields<FloatingLabels>& fields) {
    fields("labelDamageTemplate", &FloatingLabels::labelDamageTemplate);
    fields("labelEvasionTemplate", &FloatingLabels::labelEvasionTemplate);
    fields("labelCriticalTemplate", &FloatingLabels::labelCriticalTemplate);
    fields("labelHealTemplate", &FloatingLabels::labelHealTemplate);
    fields("labelGenericTemplate", &FloatingLabels::labelGenericTemplate);
}

void FloatingLabels::ShowGeneric(BattleSide side, std::string_view text, const Style& style) {
    Show(*labelGenericTemplate, side, Text::Upper(text), style);
}

void FloatingLabels::ShowDamage(BattleSide side, int32_t amount) {
    Show(*labelDamageTemplate, side, std::to_string(amount), {});
}

void FloatingLabels::ShowHeal(BattleSide side, int32_t amount) {
    // A gain of 0 or less shows nothing, so a caller can pass a plain difference of HP without
    // checking it first.
    if (amount > 0) Show(*labelHealTemplate, side, std::to_string(amount), {});
}

void FloatingLabels::ShowCritical(BattleSide side) {
    Show(*labelCriticalTemplate, side, GameStrings::Get("ui/battle", CriticalLine), {.height = -70});
}

void FloatingLabels::ShowEvasion(BattleSide side) {
    Show(*labelEvasionTemplate, side, GameStrings::Get("ui/battle", EvasionLine), {});
}

void FloatingLabels::Show(const Object& pattern, BattleSide side, std::string_view text, const Style& style) {
    Object& copy = pattern.Clone(pattern.Parent());
    for (Label* label : copy.Collect<Label>()) {
        label->SetText(WithoutNoBreaks(std::string(text)));
        if (style.size > 0) label->SetFontSize(static_cast<float>(style.size));
        SetupSpecialFontForGenericLabel(*label);
    }
    copy.Rect().SetPosition(Manager().FighterOf(side).GetGFXSpawnLocationForLabels());
    copy.SetActive(true);
    // The player's side moves to the right and the enemy's to the left: a distance of 150 becomes
    // +150 for the player and -150 for the enemy.
    const int inward = side == BattleSide::Player ? style.distance : -style.distance;
    const Vec2 by{static_cast<float>(inward), static_cast<float>(style.height)};
    // With the default style a copy lasts 0.3 + 0.5 + 0.1 = 0.9 seconds. Destroying it has to stay
    // the last step, because the steps before it move and fade that same object.
    Sequence(copy)
        .Append(Tween::JumpBy(copy, by, JumpHeight, 1, JumpSeconds).SetSnapping())
        .Wait(style.seconds)
        .Append(Tween::Fade(copy.GetOrAdd<Group>(), 0, FadeSeconds))
        .Call([&copy] { copy.Destroy(); });
}

void FloatingLabels::SetupSpecialFontForGenericLabel(Label& label) {
    const GameStrings::Language* language = GameStrings::GetCurrentLanguage();
    // Without a language, without a row for it in the table, or without a font to load, the label
    // keeps the font of its template.
    if (language == nullptr) return;
    const auto found = std::ranges::find(SpecialFonts, language->id, [](const auto& row) { return row.first; });
    if (found == std::end(SpecialFonts)) return;
    if (auto font = Cache::GetRawFontFromResources(found->second)) label.SetFont(std::move(font));
}
