#pragma once

#include "game/devtools/bars/MapDebugger.h"

// A panel over the map, opened with F1: it sets story switches, jumps to maps and lists the bodies that were loaded.
// `lumoran --show ui-developer-console` starts a game with it.
class DeveloperConsole : public Registered<DeveloperConsole> {
  public:
    static void Declare(Fields<DeveloperConsole>& fields);
    static inline Ref<DeveloperConsole> instance;
    static inline bool loadEvents = true;  // off: maps come without their people

    static void LogAssetDepot(const std::string& message);
    void UpdateControl();
    void TriggerTurnON() { SetTypedSwitch(true); }
    void TriggerTurnOFF() { SetTypedSwitch(false); }
    void TriggerRefreshMapSwitches();

    Ref<Object> container;
    Ref<MapDebugger> mapDebugger;
    Ref<Label> AssetDepotLogLabel;
    Ref<Object> AssetDepostLogScrollRect, AssetDepostLogScrollRectContent;
    Ref<TextField> switchInputField;
    int32_t assetDepotLogSize = 0;

    void Created() override;

  private:
    void SetTypedSwitch(bool value);
};
