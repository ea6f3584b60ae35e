/*
 * Runs the console: a key shows or hides its panel, its buttons set a typed story switch or
 * refresh the event pages, and its log grows with each message. Created sets the instance through
 * which MapTools, MapDebugger and the static log method reach it, so until then they do without a
 * console.
 */
#include "game/devtools/bars/DeveloperConsole.h"

#include "engine/core/Numbers.h"
#include "game/core/Markup.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"

namespace {

constexpr float LineHeight = 20;

}  // namespace

void DeveloperConsole::Declare(Fields<DeveloperConsole>& fields) {
    fields("container", &DeveloperConsole::container);
    fields("mapDebugger", &DeveloperConsole::mapDebugger);
    fields("AssetDepotLogLabel", &DeveloperConsole::AssetDepotLogLabel);
    fields("AssetDepostLogScrollRect", &DeveloperConsole::AssetDepostLogScrollRect);
    fields("AssetDepostLogScrollRectContent", &DeveloperConsole::AssetDepostLogScrollRectContent);
    fields("switchInputField", &DeveloperConsole::switchInputField);
    fields.Action("TriggerTurnON", &DeveloperConsole::TriggerTurnON);
    fields.Action("TriggerTurnOFF", &DeveloperConsole::TriggerTurnOFF);
    fields.Action("TriggerRefreshMapSwitches", &DeveloperConsole::TriggerRefreshMapSwitches);
}

void DeveloperConsole::Created() {
    instance = this;
    // MapDebugger doesn't wire its buttons and slider by itself; without this call they would do
    // nothing.
    mapDebugger->Initialize();
    Owner().Keep();
}

void DeveloperConsole::UpdateControl() {
    if (!ManagerInput::DEVELOPER_CONSOLE_JUST_PRESSED()) return;
    container->SetActive(!container->IsActive());
    if (!container->IsActive()) return;
    // The map and its saturation may have changed while the panel was hidden, so both are read
    // anew each time it opens.
    mapDebugger->destinationField->SetText(std::to_string(SaveData::current->mapID));
    mapDebugger->ShowSaturation();
}

// The log hangs below its window and moves up by a line for each message, so the newest one is the lowest in view.
void DeveloperConsole::LogAssetDepot(const std::string& message) {
    // Messages that come before there is a console are dropped, not stored.
    if (!instance) return;
    Label& log = *instance->AssetDepotLogLabel;
    log.SetText(log.GetText() + Markup::Escape(message) + "\n");
    // The count goes up before it is used: the first message puts the content at 20, the third at
    // 60.
    instance->AssetDepostLogScrollRectContent->Rect().SetPosition({0, LineHeight * ++instance->assetDepotLogSize});
}

void DeveloperConsole::SetTypedSwitch(bool value) {
    const auto id = Numbers::ParseInt(switchInputField->Text());
    // Text that is no number changes no switch.
    if (id && SaveData::current) SaveData::current->SetSwitch(*id, value);
}

void DeveloperConsole::TriggerRefreshMapSwitches() {
    if (ManagerMap::instance && !ManagerMap::IsBusyLoadingMap) ManagerMap::instance->entities.RefreshEventPages();
}
