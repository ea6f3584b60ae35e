/*
 * Runs a choice in two steps: element buttons grow in, and a pressed one gives way to a rising
 * platform with a yes and a no button. Open has to come first, since it binds the buttons and
 * records the platform's resting place, from which the later rise is worked out. Yes ends the
 * screen, while no sinks the platform and brings the buttons back.
 */
#include "game/menus/older/ManagerStarterSelection.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/core/GameStrings.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/UIUtilities.h"

namespace {

constexpr const char* StarterTexts = "ui/starter-selection";
constexpr const char* Platform = "starter_platform";
constexpr Vec2 Sunk{0, -1000};
constexpr std::string_view StarterElements[] = {"normal", "fire", "water", "plant"};

}  // namespace

void ManagerStarterSelection::Declare(Fields<ManagerStarterSelection>& fields) {
    fields("buttonsContainer", &ManagerStarterSelection::buttonsContainer);
    fields("headerWindowRT", &ManagerStarterSelection::headerWindowRT);
    fields("platformRT", &ManagerStarterSelection::platformRT);
    fields("finalButtonsRT", &ManagerStarterSelection::finalButtonsRT);
    fields("mainButtons", &ManagerStarterSelection::mainButtons);
    fields.Action("YesButtonPressed", &ManagerStarterSelection::YesButtonPressed);
    fields.Action("NoButtonPressed", &ManagerStarterSelection::NoButtonPressed);
}

void ManagerStarterSelection::Open(const std::string&) {
    BindNames(*buttonsContainer, [this](const std::string& name) { StarterButtonPressed(name); });
    // A place that is already recorded is kept, so a platform that stands elsewhere by now can't
    // replace it.
    if (!Utilities::HasRecordedAnchoredPosition(Platform)) Utilities::RecordAnchoredPosition(*platformRT, Platform);
    ShowButtons(0.15, 0.1);
}

void ManagerStarterSelection::ShowButtons(double firstSeconds, double furtherSeconds) {
    platformRT->SetActive(false);
    Panel::Show(*buttonsContainer, true);
    for (size_t i = 0; i < mainButtons.size(); ++i) {
        mainButtons[i]->Rect().SetScale(0);
        // Each button takes longer than the one before: with 0.15 and 0.1 the third needs 0.15 +
        // 0.1 * 2 = 0.35 seconds.
        Tween::Scale(*mainButtons[i], 1, firstSeconds + furtherSeconds * static_cast<double>(i));
    }
}

void ManagerStarterSelection::StarterButtonPressed(const std::string& element) {
    const std::string chosen = Text::LowerAscii(element);
    // Children of the container with other names are bound too, and end here. "Fire" passes,
    // because it was put in lower case first.
    if (std::ranges::find(StarterElements, chosen) == std::end(StarterElements)) return;
    unitSystemNameToReceive = chosen;
    Panel::Show(*buttonsContainer, false);
    ChildViews::SetText(*headerWindowRT, "label", GameStrings::Get(StarterTexts, 2, Text::Upper(chosen)));
    const Vec2 place = Utilities::GetRecordedAnchoredPositonn(Platform);
    platformRT->SetActive(true);
    platformRT->Rect().SetPosition(place + Sunk);
    // The yes and no buttons wait until the platform has arrived.
    Tween::Move(*platformRT, place, 1).SetSnapping().SetId(Platform).OnEnd([this] {
        Panel::Show(*finalButtonsRT, true);
    });
}

void ManagerStarterSelection::YesButtonPressed() {
    constexpr int32_t Level = 5;
    // The exchange tests and sets the flag in one go, so a second press can't add a second
    // creature.
    if (std::exchange(LEAVING_SCENE, true)) return;
    Panel::Show(*finalButtonsRT, false);
    std::vector<UnitPtr>& party = SaveData::current->party.units;
    if (std::ssize(party) < Party::MostUnits) party.push_back(Unit::Create("shellim", Level, false));
    Close();
}

void ManagerStarterSelection::NoButtonPressed() {
    if (LEAVING_SCENE) return;
    Panel::Show(*finalButtonsRT, false);
    ChildViews::SetText(*headerWindowRT, "label", GameStrings::Get(StarterTexts, 1));
    // The buttons return only after the platform has sunk, because ShowButtons switches the
    // platform off at once.
    Tween::MoveBy(*platformRT, Sunk, 0.35).SetId(Platform).OnEnd([this] { ShowButtons(0.2, 0.2); });
}
