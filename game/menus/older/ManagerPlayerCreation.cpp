/*
 * Takes the hero's name from a text field into the current save, then asks for confirmation and
 * fades out before closing. Both buttons lead through the same steps, and an empty name stops them
 * with a message.
 */
#include "game/menus/older/ManagerPlayerCreation.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "game/core/GameStrings.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* NameTexts = "ui/create-player";

}  // namespace

void ManagerPlayerCreation::Declare(Fields<ManagerPlayerCreation>& fields) {
    fields("genderButtons", &ManagerPlayerCreation::genderButtons);
    fields("nameField", &ManagerPlayerCreation::nameField);
    fields("fader", &ManagerPlayerCreation::fader);
}

void ManagerPlayerCreation::Open(const std::string&) {
    BindNames(*genderButtons, [this](const std::string& name) { GenderButtonPressed(name); });
    if (nameField->placeholder) nameField->placeholder->SetText(GameStrings::Get(NameTexts, 1));
}

void ManagerPlayerCreation::GenderButtonPressed(const std::string& gender) {
    if (!Text::EqualsIgnoringCase(gender, "MALE") && !Text::EqualsIgnoringCase(gender, "FEMALE")) return;
    // Trimming comes before the check, so a name of nothing but spaces counts as empty.
    const std::string name = Text::Upper(Text::Trim(nameField->Text()));
    if (name.empty()) return Tell(GameStrings::Get(NameTexts, 2), GameStrings::GenericOK());
    SaveData::current->playerName = name;
    Ask(GameStrings::Get(NameTexts, 5), GameStrings::GenericYES(), GameStrings::GenericNO(), [this] {
        // The field is disabled so that the name can't be edited during the 0.6 second fade, after
        // which Close runs.
        LEAVING_SCENE = true;
        nameField->SetEnabled(false);
        fader->FadeOut(0.6f, Black, [this] { Close(); });
    });
}
