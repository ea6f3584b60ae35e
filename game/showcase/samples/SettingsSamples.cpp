/*
 * Shows the settings within the menu, either as they open or with one entry already run. The
 * control takes one step at a time: it opens the settings once the menu is at Home, then runs the
 * entry once the settings are at HOME.
 */
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// Opens the menu, its settings, and one of their entries, each as soon as it listens.
void OpenSettings(Showcase& stage, std::string_view entry) {
    const Ref<UIMenu> menu = UIPrefabLoader::Spawn<UIMenu>("ui-menu", &stage.Stage());
    menu->Initialize();
    menu->Show();
    const Ref<UIMenuSettings> settings = menu->Owner().Collect<UIMenuSettings>().front();
    stage.SetControl([menu, settings, entry, isOpen = false]() mutable {
        // The flag lets this happen once, so a player who leaves the settings stays in the menu.
        if (!isOpen && menu->CURRENT_MODE == UIMenu::Home) {
            isOpen = true;
            menu->Open(UIMenu::Settings);
        } else if (!entry.empty() && settings->CURRENT_MODE == UIMenuSettings::Mode::HOME) {
            // The entry is cleared as it is handed over, so coming back to HOME doesn't run it
            // again.
            settings->RunEntry(std::exchange(entry, ""));
        }
    });
}

}  // namespace

void Samples::AddSettings() {
    Showcase::Add("ui-menu-settings", [](Showcase& stage) { OpenSettings(stage, ""); });
    for (const char* entry : {"save", "sfx", "bgm", "language", "checkpoint"}) {
        Showcase::Add(std::string("ui-menu-settings-") + entry,
                      [entry](Showcase& stage) { OpenSettings(stage, entry); });
    }
}
