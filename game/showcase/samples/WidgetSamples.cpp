/*
 * Shows single widgets on an empty stage, filled from the current save. Each function spawns a
 * widget, fills it, activates its control where it has one to activate, and lets the stage call
 * UpdateControl from then on. The item sample joins three widgets by callbacks: the category bar
 * fills the grid, and the grid's cursor fills the card. The party needs at least one unit for the
 * skill and unit samples.
 */
#include "engine/interface/LayoutFile.h"
#include "game/save/SaveData.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/widgets/WidgetCategoriesItems.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetContainerSkills.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoItem.h"
#include "game/ui/widgets/WidgetInfoUnit.h"

namespace {

const UnitPtr& FirstUnit() {
    // A reference into the party, so it only holds while the list of units stays as it is.
    return SaveData::current->party.units.front();
}

template <class T>
Ref<T> SpawnWidget(Showcase& stage, std::string_view prefab, Vec2 place = {}) {
    T* widget = UIPrefabLoader::Spawn<T>(prefab, &stage.Stage());
    widget->Rect().SetPosition(place);
    return widget;
}

void ShowSkills(Showcase& stage) {
    const auto skills = SpawnWidget<WidgetContainerSkills>(stage, "widgets/skills");
    skills->Populate(FirstUnit());
    skills->AllowSwapping(nullptr);
    stage.SetControl([skills] { skills->UpdateControl(); });
}

void ShowTeam(Showcase& stage) {
    const auto team = SpawnWidget<WidgetContainerTeam>(stage, "widgets/team");
    team->Refresh(SaveData::current->party, 0, WidgetContainerTeam::EmptySlots::Shown);
    team->ActivateControl();
    stage.SetControl([team] { team->UpdateControl(); });
}

void ShowUnit(Showcase& stage) {
    const auto info = SpawnWidget<WidgetInfoUnit>(stage, "widgets/unit-info");
    // The widget gets its unit before control is activated, so the view has something to show.
    info->Populate(FirstUnit(), {.mobileOptions = true});
    info->ActivateControl(WidgetInfoUnit::View::Home, FirstUnit(), WidgetInfoUnit::Skills);
    stage.SetControl([info] { info->UpdateControl(); });
}

void ShowCores(Showcase& stage) {
    ShowUnit(stage);
    // ShowUnit has just put this widget on the stage and given it a control. Only the view
    // changes, from Home to Cores, and that control goes on driving it.
    WidgetInfoUnit* info = stage.Stage().Collect<WidgetInfoUnit>().front();
    info->ActivateControl(WidgetInfoUnit::View::Cores, FirstUnit(), 0);
}

// The bar, the grid and the card, as the bag has them.
void ShowItems(Showcase& stage) {
    const auto categories = SpawnWidget<WidgetCategoriesItems>(stage, "widgets/categories", {-400, 420});
    const auto items = SpawnWidget<WidgetContainerItemsOSA>(stage, "widgets/items", {-500, -80});
    const auto card = SpawnWidget<WidgetInfoItem>(stage, "widgets/item-card", {320, -60});
    // The callbacks below keep this reference, so the save has to outlast the widgets.
    const Inventory& bag = SaveData::current->inventory;
    items->action_cursorMoved = [items, card, &bag] {
        const DatabaseItems::Entry* item = items->GetCurrentItem();
        // An empty cell has no item, and then the card is cleared instead of keeping the last one.
        item != nullptr ? card->Refresh(bag, *item, true) : card->Clear();
    };
    const auto fill = [items, categories, &bag] { items->Refresh(bag, categories->GetCategory(), {}); };
    // Set before the first category is chosen, because nothing else here fills the grid.
    categories->action_categoryChanged = fill;
    categories->ActivateControl();
    categories->SetCategory(2);
    stage.SetControl([items, categories] {
        // The bar goes first, so a change of category reaches the grid before the grid handles its
        // own input.
        categories->UpdateControl();
        items->UpdateControl();
    });
}

}  // namespace

void Samples::AddWidgets() {
    Showcase::Add("widgets/skills", ShowSkills);
    Showcase::Add("widgets/team", ShowTeam);
    Showcase::Add("widgets/unit-info", ShowUnit);
    Showcase::Add("widgets/unit-cores", ShowCores);
    // The three pieces only make sense together, so each name shows them all.
    for (const char* piece : {"widgets/items", "widgets/categories", "widgets/item-card"}) {
        Showcase::Add(piece, ShowItems);
    }
}
