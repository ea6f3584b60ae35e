/*
 * Polls the start-up each frame, base first and database second, and does nothing else until both
 * are done. From then on a press of right or left sets the next language. The order is that of
 * SUPPORTED_LANGUAGES, running round at both ends.
 */
#include "game/showcase/TextPage.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/GameInitialization.h"

void TextPage::Declare(Fields<TextPage>& fields) {
    fields("page", &TextPage::page_);
}

void TextPage::Started() {
    // Needs a GameInitialization to exist by now.
    GameInitialization::instance->BeginBaseInitialization();
}

void TextPage::Update() {
    GameInitialization& start = *GameInitialization::instance;
    if (start.GetBaseInitializationStatus().completed) start.BeginDatabaseInitialization();
    if (!start.GetDatabaseInitializationStatus().completed) return;
    page_->SetActive(true);
    if (ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Right)) ShowLanguage(1);
    if (ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Left)) ShowLanguage(-1);
}

// The next one of those that the packs have.
void TextPage::ShowLanguage(int step) {
    const auto& languages = Configuration::SUPPORTED_LANGUAGES;
    const int count = static_cast<int>(languages.size());
    const auto present = std::ranges::find(languages, GameStrings::GetCurrentLanguage()->id);
    // The last round, i == count, comes back to the current language.
    for (int i = 1; i <= count; ++i) {
        // The added count * i keeps the index from going negative: of 4 languages, one step left
        // of place 0 gives 0 - 1 + 4 = 3, the last.
        const int index = static_cast<int>(present - languages.begin()) + step * i + count * i;
        const std::string& language = languages[static_cast<size_t>(index % count)];
        if (DatabaseLanguages::Exists(language)) {
            return GameStrings::SetupLanguage(DatabaseLanguages::Get(language), nullptr, false);
        }
    }
}
