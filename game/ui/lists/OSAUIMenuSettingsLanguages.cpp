/*
 * Fills the rows of the language list, where the colour shows the language in use and the cursor
 * the selected entry, so the two marks can stand on different rows.
 */
#include "game/ui/lists/OSAUIMenuSettingsLanguages.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/ui/lists/RowColors.h"

void OSAUIMenuSettingsLanguages::UpdateViewsHolder(UIMenuSettingsLanguagesViewHolder& views,
                                                   const OSA_ItemModel_UIMenuSettingsLanguages& model) {
    const GameStrings::Language* language = GameStrings::GetCurrentLanguage();
    views.localization->targetFile = model.textTargetFile;
    views.localization->targetLine = model.textTargetLine;
    views.localization->RefreshLocalization();
    // Only the id is lowered here. With no current language no row is coloured.
    views.buttonBase->SetColor(RowColors::Of(language && model.language == Text::LowerAscii(language->id)));
    views.cursor->SetActive(model.selected);
}
