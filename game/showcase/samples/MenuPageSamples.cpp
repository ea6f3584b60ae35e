/*
 * Puts the menu's pages, the luring screen and the storage into the showcase, each as a name with
 * a function that fills a stage. Such a function spawns a template on the stage, shows it, and
 * leaves a control with the stage that is run again and again. The controls look at the screen
 * anew on each run, so those of the menu and the plain storage also bring back a screen that was
 * closed. The menu pages change the current save first, so one has to be loaded by then.
 */
#include "game/core/Switches.h"
#include "game/data/DatabaseJournal.h"
#include "game/menus/database/UILuring.h"
#include "game/menus/database/UIMenuDatabase.h"
#include "game/menus/storage/UIStorage.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// Far enough for every page to have something on it: the whole journal, one quest done and one begun.
void AdvanceStory() {
    SaveData& save = *SaveData::current;
    save.SetSwitch(Switches::LuresAllowed, true);
    save.petBody = "_pets/kitten";
    for (const auto& [id, page] : DatabaseJournal::data) save.SetSwitches(true, page.onSwitches);
    // Without this entry the story just stays at the journal's switches. An entry that is found
    // needs at least one objective.
    if (const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(2)) {
        save.SetSwitches(true, quest->objectives.front().onSwitches);
    }
}

// As soon as the menu listens, and again whenever the page was left.
void OpenPage(Showcase& stage, UIMenu::HomeButton page) {
    // The switches come before the menu, so that its pages find them set however early they read
    // the save.
    AdvanceStory();
    const Ref<UIMenu> menu = UIPrefabLoader::Spawn<UIMenu>("ui-menu", &stage.Stage());
    menu->Initialize();
    menu->Show();
    stage.SetControl([menu, page] {
        // Two checks on the same run: a closed menu is shown again, and its page follows once the
        // mode is Home, on this run or a later one.
        if (!menu->IsOpen()) menu->Show();
        if (menu->CURRENT_MODE == UIMenu::Home) menu->Open(page);
    });
}

void ShowLuring(Showcase& stage) {
    auto* database = UIPrefabLoader::Spawn<UIMenuDatabase>("ui-menu-database", &stage.Stage());
    // Luring wants a database menu to refer to, but that menu shouldn't be seen here.
    database->Owner().SetActive(false);
    const Ref<UILuring> luring = UIPrefabLoader::Spawn<UILuring>("ui-luring", &stage.Stage());
    luring->Show(*database, *DatabaseMonsters::data.front(), [&stage] { stage.Report("closed"); });
    stage.SetControl([luring] {
        if (luring) luring->UpdateControl();
    });
}

UIStorage& ShowStorage(Showcase& stage) {
    const Ref<UIStorage> storage = UIPrefabLoader::Spawn<UIStorage>("ui-storage", &stage.Stage());
    storage->Show(nullptr);
    stage.SetControl([storage] {
        // A finished storage is shown anew before its control runs, so the sample never ends.
        if (storage->CURRENT_MODE == UIStorage::Mode::FINISHED) storage->Show(nullptr);
        storage->UpdateControl();
    });
    return *storage;
}

void ShowOpenBox(Showcase& stage) {
    // ShowStorage runs while the capture is made, so its control is set first and this one takes
    // its place. A storage that finishes here is not shown again.
    stage.SetControl([storage = Ref(&ShowStorage(stage)), isOpen = false]() mutable {
        // The flag is only touched once the mode is HOME, so the box is entered on the first such
        // run and not when the player comes back from it.
        if (storage->CURRENT_MODE == UIStorage::Mode::HOME && !std::exchange(isOpen, true)) storage->HomeEnterBox();
        storage->UpdateControl();
    });
}

}  // namespace

void Samples::AddMenuPages() {
    constexpr std::pair<const char*, UIMenu::HomeButton> Pages[] = {{"ui-menu-team", UIMenu::Team},
                                                                    {"ui-menu-inventory", UIMenu::Inventory},
                                                                    {"ui-menu-database", UIMenu::Database},
                                                                    {"ui-menu-profile", UIMenu::Profile},
                                                                    {"ui-menu-journal", UIMenu::Journal}};
    for (const auto& [name, page] : Pages) {
        // The page is copied, as the array is gone when the sample is run.
        Showcase::Add(name, [page = page](Showcase& stage) { OpenPage(stage, page); });
    }
    Showcase::Add("ui-luring", ShowLuring);
    Showcase::Add("ui-storage", ShowStorage);
    Showcase::Add("ui-storage-box", ShowOpenBox);
}
