#pragma once

#include <vector>

#include "engine/interface/TextField.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/save/creature/Unit.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"

class ManagerMap;

// The older scene after a capture ("ui-scene-capture"), which UIPostBattleCapture has replaced. The creature joins a
// party that has room at once; otherwise the player finds a place for it. Its words are English in every language.
class ManagerCapture : public Registered<ManagerCapture> {
  public:
    static void Declare(Fields<ManagerCapture>& fields);

    // Without a map the scene ends on black.
    void Initialize(UnitPtr captured, ManagerMap* map);

    void ContinueButtonPressed();
    void PartyButtonPressed();
    void PartyReplaceButtonPressed(int32_t index);
    void StorageButtonPressed();
    void CloseButtonPressed();
    void NicknameButtonPressed();
    void NicknameAcceptButtonPressed();
    void NicknameCancelButtonPressed();

    void LoadPartySlots();
    void RefreshReplaceCursor();
    void ExitScene();

    enum State { Choosing, Replacing, Naming, Dialog, Leaving };
    int32_t currentState = Choosing;

    Ref<Object> platform, mainButtonsContainer, partyBox, closeButton, nicknameButton, nicknameBox, replaceCursor;
    Ref<Object> toPartyButton, toStorageButton, continueButton, continueSpacerLeft, continueSpacerRight;
    std::vector<Ref<Object>> partySlots, partyReplaceButtons;
    Ref<SkeletonGraphic> body;
    Ref<FaderLayer> fader;
    Ref<TextField> nicknameInputField;
    Ref<Label> nicknameBubbleLabel;

    void Update() override;

  private:
    void RaisePlatform();
    void MovePlatform(float aside, std::function<void()> arrived = nullptr);
    void ReturnToMainButtons();
    void TellAndLeave(int line);
    void UpdateReplacing();

    UnitPtr capturedUnit;
    Ref<ManagerMap> mapManager;
    Vec2 platformPlace_;
    Tween captureSequence;
    int32_t optionsReplaceIndex = 0;
    ScreenDialogs dialogs_{*this};
};
