#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/frontend/WidgetSlotData.h"

class SaveData;
class UIMenuSettings;

// The cards of the four slots, into which the player saves and from which he loads. Nothing is written over without a
// question, and a story that can't be read at the moment needs two of them.
class SettingsSlots {
  public:
    explicit SettingsSlots(UIMenuSettings& tab) : tab_(tab) {}

    void Initialize();  // once
    enum class Purpose { Save, Load };
    void Open(Purpose purpose);
    void Update();

    int32_t dataSlotIndex = 0;
    std::vector<Ref<WidgetSlotData>> ui_submenu_save_slots;

  private:
    void RefreshDataSlots();
    void RefreshDataSlot(int32_t slot);
    void RefreshDataSlotCursor();
    void ShowCards();
    bool TakeTap();
    bool MoveCursor();
    void Close();

    void Save(int32_t slot);
    void PerformSave(int32_t slot);
    void Load(int32_t slot);
    void Enter(std::shared_ptr<SaveData> save);

    UIMenuSettings& tab_;
};
