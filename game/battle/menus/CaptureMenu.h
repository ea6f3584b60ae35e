#pragma once

#include "game/battle/scene/BattlePart.h"
#include "game/data/DatabaseItems.h"
#include "game/foundation/assets/ReadAhead.h"

// The way to a catch: the chances with what speaks for them, and from there the list of traps or that of food. While
// the player looks through either, the chances follow the cursor.
class CaptureMenu : public Registered<CaptureMenu, BattlePart> {
  public:
    static void Declare(Fields<CaptureMenu>& fields) {
        fields("captureScreenRT", &CaptureMenu::captureScreenRT).Optional();
    }

    void CaptureButtonPressed();
    // For a layout that has a screen of trap slots: "regular", "elemental" or "golden".
    void CaptureSlotPressed(std::string_view type);
    void UpdateChoice();
    void UpdateTraps();
    void UpdateFood();

    Ref<Object> captureScreenRT;  // may be missing

  private:
    using Item = DatabaseItems::Entry;

    bool IsLesson() const;
    void RefreshChances(const Item* trap, const Item* extraFood);
    void Close();
    void OpenList(std::string_view category, float asideSeconds, float listSeconds, BattleUIStatus next);
    void LeaveList(float centerSeconds, float listSeconds);
    // The item that the player has taken from the open list in this frame. Otherwise the list gets the input.
    const Item* PollList();
    // Everything makes room for the throw.
    void CloseForThrow(float windowSeconds, std::function<void()> then);

    ReadAhead hand_;
};
