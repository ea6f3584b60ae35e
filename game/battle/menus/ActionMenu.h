#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"
#include "game/battle/scene/BattlePart.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/ui/parts/Panel.h"

// The first choice of a turn: skills, items, team or running, with a rest and, in the wild, a catch beside them. Its
// four buttons lie as those of a controller do, and each is pressed by its own.
class ActionMenu : public Registered<ActionMenu, BattlePart> {
  public:
    static void Declare(Fields<ActionMenu>& fields);

    void Prepare();
    // Dims what the battle doesn't allow at the moment.
    void Show();
    void Hide();
    bool IsShown() const { return Panel::IsShown(*actionsBox); }
    void UpdateControl();
    void UpdateRestCommandSystem();
    void RunButtonPressed();

    // Where the lower face button confirms, it also opens the skills.
    Object& GetPlatformSpecificSkillsButton() const;
    Object& GetPlatformSpecificRunButton() const;

    Ref<Object> actionsBox, actionButtonTEAM, actionButtonINVENTORY, actionButtonRUN, actionButtonSKILLS;
    Ref<LocalizedLabel> localizedSkillsButtonLabel, localizedRunButtonLabel;
    Ref<Object> captureBox, restButton;
    Ref<Image> captureBoxMiddle, captureBoxL, captureBoxR;

    // What a finger or the mouse can press for each action.
    std::vector<Ref<Object>> _mobileDelegateButtons_SKILLS, _mobileDelegateButtons_ITEMS, _mobileDelegateButtons_TEAM,
        _mobileDelegateButtons_RUN;

  private:
    bool DidMobileTriggerSkillsButton() const;
    bool DidMobileTriggerInventoryButton() const;
    bool DidMobileTriggerTeamButton() const;
    bool DidMobileTriggerRunButton() const;
    void UpdateCaptureButton();

    Tween entrance_;
};
