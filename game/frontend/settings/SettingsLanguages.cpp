/*
 * Runs the panel in which the player picks the language of the game. Open fills the list once,
 * marks the language in use and then hands the input to Update by way of the tab's mode. Picking a
 * row loads its texts in LOADING_LANGUAGE; when they are there, the names of the storage boxes are
 * translated, the choice is noted in the save and the panel takes input again. The row under the
 * cursor, languageCursorIndex, and the row marked as selected are separate: moving changes the
 * first, and a finished load the second.
 */
#include "game/frontend/settings/SettingsLanguages.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "game/core/Configuration.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIMenu.h"

namespace {

using Mode = UIMenuSettings::Mode;

constexpr const char* Names = "ui-patch-1/language";
constexpr double SecondsUntilPaper = 0.1;  // has come in below the panel
// Ids in lower case, each with the line that holds its name. A supported language without an entry
// here gets no row.
constexpr std::pair<std::string_view, int32_t> Lines[] = {
    {"english", 6},
    {"french", 8},
    {"german", 10},
    {"italian", 11},
    {"spanish", 12},
    {"spanish-latam", 13},
    {"portuguese", 14},
    {"portuguese-brazil", 15},
    {"russian", 16},
    {"japanese", 17},
    {"korean", 18},
    {"chinese-simplified", 19},
    {"chinese-traditional", 20},
    {"thai", 21},
};

// Only languages whose texts there are: a row that does nothing would help no one.
std::vector<OSA_ItemModel_UIMenuSettingsLanguages> Rows() {
    std::vector<OSA_ItemModel_UIMenuSettingsLanguages> rows;
    for (const std::string& supported : Configuration::SUPPORTED_LANGUAGES) {
        const std::string id = Text::LowerAscii(supported);
        const auto* line = std::ranges::find(Lines, id, &std::pair<std::string_view, int32_t>::first);
        if (line == std::end(Lines) || !Configuration::IsLanguageSupportedAndAllowed(id)) continue;
        // The id goes into the row as well, since Pick looks the language up by it and not by the
        // name shown.
        if (DatabaseLanguages::Exists(id)) rows.push_back({Names, line->second, false, id});
    }
    return rows;
}

}  // namespace

void SettingsLanguages::Open() {
    tab_.BeginPanel();
    Panel::Appear(*tab_.ui_submenu_language, Panel::Briefly, SecondsUntilPaper);
    InitializeOSA_Languages([this] {
        // The order matters: the first call moves the index to the language in use, and the second
        // shows the cursor there. The mode comes last, so no input arrives before the rows are in
        // place.
        RefreshLanguageSelection();
        RefreshLanguageCursor();
        tab_.CURRENT_MODE = Mode::SUBMENU_LANGUAGE;
    });
}

void SettingsLanguages::InitializeOSA_Languages(std::function<void()> ready) {
    // Later openings find the rows already there and go on at once, without a routine.
    if (initializedOSA_Languages_) return ready();
    const auto fill = [this, ready = std::move(ready)]() -> Routine {
        // Items are set only when the list reports that it is initialized, and the flag follows
        // them, so it stands for a filled list.
        co_await Until([this] { return tab_.osa_languages->IsInitialized(); });
        tab_.osa_languages->SetItems(Rows());
        initializedOSA_Languages_ = true;
        ready();
    };
    tab_.Start(fill, "languages");
}

void SettingsLanguages::RefreshLanguageSelection() {
    const GameStrings::Language* current = GameStrings::GetCurrentLanguage();
    if (current == nullptr) return;
    auto& rows = tab_.osa_languages->Data;
    const auto found =
        std::ranges::find(rows, Text::LowerAscii(current->id), &OSA_ItemModel_UIMenuSettingsLanguages::language);
    // If the language in use has no row, the cursor stays where it was and the loop below clears
    // every mark.
    if (found != rows.end()) languageCursorIndex = static_cast<int32_t>(found - rows.begin());
    for (auto& row : rows) row.selected = found != rows.end() && &row == &*found;
    tab_.osa_languages->NotifyChanged();
}

void SettingsLanguages::RefreshLanguageCursor() {
    tab_.osa_languages->Select(languageCursorIndex);
    // The row is selected in any case, but the list scrolls only while it is active in the scene.
    if (tab_.osa_languages->Owner().IsActiveInTree()) tab_.osa_languages->ScrollTo(languageCursorIndex);
}

void SettingsLanguages::Update() {
    if (ScreenInput::Back()) return Close();
    const bool isTapped = TakeTap();
    // A tap moves the cursor and picks the row in the same frame. Without one, a step uses up the
    // frame, so a press that comes with it doesn't pick.
    if (!isTapped && MoveCursor()) return;
    if (isTapped || ManagerInput::ACTION_JUST_PRESSED()) Pick();
}

bool SettingsLanguages::TakeTap() {
    const int tapped = ScreenInput::TappedRow(*tab_.osa_languages, &UIMenuSettingsLanguagesViewHolder::buttonBase);
    if (tapped >= 0) MoveCursorTo(tapped);
    return tapped >= 0;
}

bool SettingsLanguages::MoveCursor() {
    const int32_t to = languageCursorIndex + ScreenInput::ListStep();
    // The list doesn't wrap around: with 14 rows, a step down from row 13 gives 14 and is turned
    // down. False lets Update go on to the action button.
    if (to == languageCursorIndex || to < 0 || to >= std::ssize(tab_.osa_languages->Data)) return false;
    MoveCursorTo(to);
    return true;
}

void SettingsLanguages::MoveCursorTo(int32_t row) {
    languageCursorIndex = row;
    SFX::PlayGenericCursorMove();
    RefreshLanguageCursor();
}

void SettingsLanguages::Pick() {
    const auto& rows = tab_.osa_languages->Data;
    // Also covers an empty list, where the index 0 is already past the end.
    if (languageCursorIndex >= static_cast<int32_t>(rows.size())) return;
    const GameStrings::Language* language =
        DatabaseLanguages::Get(Text::LowerAscii(rows[static_cast<size_t>(languageCursorIndex)].language));
    if (language == nullptr) return;
    // Set before the load begins, because Finish sets the mode back; the other way round, a load
    // that finished at once would leave the tab stuck in LOADING_LANGUAGE.
    tab_.CURRENT_MODE = Mode::LOADING_LANGUAGE;
    // The names of the boxes are fetched while the callback is made, still in the old language.
    // TranslateBoxes needs them after the change, when they could no longer be asked for.
    GameStrings::SetupLanguage(
        language,
        [this, tab = Ref<UIMenuSettings>(&tab_), id = language->id, boxes = StorageSystem::NamesOfBoxes()] {
            // The menu may be gone by the time the texts are loaded. Everything below reaches
            // through tab_, so it must not run then.
            if (tab.Live() == nullptr) return;
            SaveData::current->storage.TranslateBoxes(boxes);
            Finish(id);
        },
        false);
}

// Labels with texts of their own follow by themselves; the frame around the menu is written by whoever shows it.
void SettingsLanguages::Finish(const std::string& language) {
    SaveData::current->languageID = language;
    Log::Info("SELECTED: {}", language);
    // Now that the current language has changed, the mark moves to the new row.
    RefreshLanguageSelection();
    tab_.ui_menu->RefreshVisor();
    tab_.RefreshHeader();
    SFX::PlayGenericSelect();
    Configuration::UnloadUnusedAssetsIfPossible(true);
    // The panel stays open after a choice, so another language can be tried right away.
    tab_.CURRENT_MODE = Mode::SUBMENU_LANGUAGE;
}

void SettingsLanguages::Close() {
    tab_.EndPanel();
    tab_.ui_menu->SwitchRightCover(false);
    Panel::Leave(*tab_.ui_submenu_language);
    // Hands the input back to the tab, once the panel has been told to leave.
    tab_.CURRENT_MODE = Mode::HOME;
}
