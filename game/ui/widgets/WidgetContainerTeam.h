#pragma once

#include <functional>
#include <vector>

#include "game/save/Party.h"
#include "game/ui/widgets/WidgetSlotUnit.h"

// The party as six cards in two columns, with a cursor. Whoever shows it hears what the player does with it, and may
// use it to move creatures about.
class WidgetContainerTeam : public Registered<WidgetContainerTeam, UIWidget> {
  public:
    static void Declare(Fields<WidgetContainerTeam>& fields);
    using Action = std::function<void()>;

    enum class EmptySlots { Hidden, Shown };
    enum class Selection { Shown, Hidden };
    // A cursor below 0 stays where it is, or moves back to the last creature.
    void Refresh(const Party& party, int32_t setCursorIndex = -1, EmptySlots emptySlots = EmptySlots::Hidden,
                 Selection selection = Selection::Shown);
    // The frame in which it gets control passes without input.
    void ActivateControl();
    void DeactivateControl();
    void UpdateControl();
    void RefreshCursor();
    void RefreshSlotSprites();

    WidgetSlotUnit* GetCurrentSlotWidget() const;
    int32_t GetCursorIndex() const { return cursorIndex_; }
    void SetCursorIndex(int32_t index);
    int32_t CheckMobileTappedSlot() const;  // -1 for none
    // Lets two cards change places; the cards are back, and want to be filled anew, when it calls back.
    void PerformSlotSwitch(int32_t first, int32_t second, Action done);

    Action action_slotChosen, action_backPressed, action_slotChanged;
    // While the player moves a creature: who it is, and the place that it comes from.
    struct Swapping {
        bool isSwapping = false;
        UnitPtr unit;
    };
    Swapping swappingInformation;
    int32_t swapFocusIndex = -1;

    std::vector<Ref<WidgetSlotUnit>> slots;
    Ref<Object> cursor;
    Ref<Object> emptyNotice;
    Ref<Object> changer, swappingCursor;  // may be missing, like the picture of who is moved
    Ref<Image> changerPreviewDisplay;
    bool useSelectionSprites = false;
    SpritePtr selectionSpriteNormal, selectionSpriteHighlighted;

  private:
    int32_t PartySize() const { return static_cast<int32_t>(party_.size()); }
    bool IsSlot(int32_t index) const { return index >= 0 && index < static_cast<int32_t>(slots.size()); }
    bool IsChoice(int32_t index) const;
    void Move();
    void RefreshChanger();

    std::vector<UnitPtr> party_;  // as it was when it was shown
    int32_t cursorIndex_ = 0;
    bool activationLag_ = false;
    bool showingEmptySlots_ = false;
    bool isHidingSelection_ = false;
};
