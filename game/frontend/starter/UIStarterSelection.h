#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "game/frontend/starter/StarterOptions.h"
#include "game/frontend/starter/WidgetSlotStarter.h"
#include "game/overworld/MapScreen.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIVisor.h"

// The choice of the first companion: nine creatures in their lanterns, and the chosen one up close before it is taken.
// There is no way back from it without one.
class UIStarterSelection : public Registered<UIStarterSelection, MapScreen> {
  public:
    static void Declare(Fields<UIStarterSelection>& fields);

    void Show(ManagerMap& map, const std::string& subject) override;
    // The same for who has no map to go back to.
    void Begin();
    void UpdateControl() override;

    enum Mode { Animating, Loading, Browsing, Confirming };
    int32_t CURRENT_MODE = Animating;
    Ref<ManagerMap> mapManager;
    Ref<UIVisor> ui_visor;
    DatabaseMonsters::List starters;  // in the order of the cards
    bool shouldRanzomize = false;
    Ref<WidgetSlotStarter> currentlySelectedSlot;
    int32_t confirmationCursorIndex = 0;  // 0: no, 1: yes

    Ref<Image> ui_background;
    Ref<Object> ui_cursor, ui_bar, ui_title;
    std::vector<Ref<WidgetSlotStarter>> slots;
    Ref<UITransformStateStorage> ui_state_showing, ui_state_hidden;

    Ref<Object> confirmationViewport;
    Ref<SkeletonGraphic> confirmationSkeleton;
    Ref<Image> confirmationBackgroundDisplay, confirmationElement;
    Ref<Object> confirmationGround, confirmationDescriptionBox, confirmationQuestionBox;
    Ref<Object> confirmationNO, confirmationYES;
    Ref<Label> confirmationDescriptionLabel, confirmationNameLabel;
    std::vector<SpritePtr> confirmationButtonSprites;  // plain and chosen

  private:
    // The lanterns
    void PrepareToOpen();
    void WaitForCards();
    void Enter();
    void UpdateBrowsing();
    WidgetSlotStarter* FindChosenNeighbour() const;
    WidgetSlotStarter* FindTappedSlot() const;
    void Select(WidgetSlotStarter& slot);

    // The chosen one up close
    void OpenConfirmation();
    void ShowBody(const DatabaseMonsters::Entry& species);
    void ShowWords(const DatabaseMonsters::Entry& species);
    void UpdateConfirming();
    void RefreshConfirmationCursor();
    void Cancel();
    void HideConfirmation();
    std::vector<Object*> ConfirmationParts() const;

    // Taking it
    void TakeStarter();
    void Leave();
    void Close();
    void ShowHints();
};
