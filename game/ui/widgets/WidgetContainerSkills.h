#pragma once

#include <functional>
#include <vector>

#include "game/save/creature/Unit.h"
#include "game/ui/widgets/WidgetInfoSkill.h"

// The four skills of one creature. The player may change their order: a first press marks a card, a second one swaps it
// with the card that is then under the cursor. Where skills are learned again, the first press already is the choice.
class WidgetContainerSkills : public Registered<WidgetContainerSkills, UIWidget> {
  public:
    static void Declare(Fields<WidgetContainerSkills>& fields);

    void Populate(const UnitPtr& unit);
    // Needs both cursors in the layout. `changed` is called after each swap or, when learning, each choice.
    void AllowSwapping(std::function<void()> changed, int32_t overrideIndex = -1);
    void DisallowSwapping();
    void UpdateControl();
    bool IsSwapping() const { return cursorSelectedRT && cursorSelectedRT->IsActive(); }  // a card is marked
    void CancelSwapping();
    void ResetCanvasGroups() { Dim(-1); }
    int32_t GetCursorIndex() const { return cursorIndex_; }

    std::vector<Ref<WidgetInfoSkill>> slots;
    Ref<Object> cursorNormalRT;
    Ref<Object> cursorSelectedRT;  // on the marked card
    bool learningMenu = false;

  private:
    bool HasCursors() const { return cursorNormalRT && cursorSelectedRT; }
    void RefreshCursors();
    void MoveBy(int32_t step);
    bool TakeTaps();
    void Mark();
    void Swap();
    void Unmark();
    // All cards but the marked one are fully visible; -1 for none.
    void Dim(int32_t marked);

    int32_t cursorIndex_ = 0;
    int32_t selectedIndex_ = 0;
    bool swappingAllowed_ = false;
    UnitPtr latestUnit_;
    std::function<void()> callbackOnSkillSwap_;
};
