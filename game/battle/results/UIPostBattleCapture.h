#pragma once

#include <functional>
#include <optional>

#include "engine/skeleton/SkeletonGraphic.h"
#include "game/battle/results/InfoStats_PostBattleCapture.h"
#include "game/battle/rules/CapturedUnit.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/widgets/WidgetContainerTeam.h"

// The screen after a capture ("ui-post-capture"): it presents the new creature and finds a name and a place for it. It
// needs nothing of the battle and ends on black; whoever spawned it stops the fanfare and destroys it.
class UIPostBattleCapture : public Registered<UIPostBattleCapture> {
  public:
    static void Declare(Fields<UIPostBattleCapture>& fields);
    using Action = std::function<void()>;

    // Works on a copy of `unit`.
    void Show(const Unit& unit, Action completion);
    void Close();

    enum Mode { Animating = 1, Presented, Choosing, Dialog, Replacing, Finished, Naming };
    int32_t CURRENT_MODE = Animating;
    // The party above the boxes, the nickname to their right.
    enum Option { ToParty, ToStorage, Nickname };
    int32_t optionsCursorIndex = ToParty;

    Ref<Object> headerMain, headerInfo, panelA, panelB, panelC, panelD, descriptionBoxes, platform, continueHint,
        promptBox;
    Ref<InfoStats_PostBattleCapture> statsBox;
    Ref<Label> labelHeader, labelDescription;
    Ref<SkeletonGraphic> skeleton;
    Ref<Image> buttonParty, buttonStorage, buttonNickname;
    Ref<Object> cursorRT;
    Ref<UITransformStateStorage> state_showing, state_hidden;
    std::vector<SpritePtr> spritesButtonHighlights;  // plain and chosen
    Ref<Image> replaceScreenBG;
    Ref<FaderLayer> fader;
    Ref<Object> replacePrompt;
    Ref<WidgetContainerTeam> replaceTeamWindow;

    void Update() override;

  private:
    void FitPhone();
    void SlideIn();
    void OfferOptions();
    void UpdateOptions();
    int32_t ReadOptionsCursor() const;
    void RefreshOptionsCursor();
    void Choose();
    void AskForNickname();
    void TellAndClose(int line);
    std::string About(int line) const;

    void OpenReplacement();
    void RefreshTeam(int32_t cursorIndex);
    void UpdateReplacement();
    void AskToReplace(int32_t index);
    void CloseReplacement();

    std::optional<CapturedUnit> capturedUnit;
    ScreenDialogs dialogs_{*this};
    Action completionCallback;
};
