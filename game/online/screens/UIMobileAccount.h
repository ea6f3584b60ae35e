#pragma once

#include <functional>
#include <string>

#include "game/online/screens/UIPlayFabAuthenticator.h"
#include "game/ui/parts/ScreenDialogs.h"

// The screen of "SceneMobileAccount": links the account that is signed in to this device, and lets the player sign in
// again to the one that is linked.
class UIMobileAccount : public Registered<UIMobileAccount> {
  public:
    static void Declare(Fields<UIMobileAccount>& fields);
    // Set by the cloud screen before it comes here. It holds for one opening.
    static inline bool ShouldReturnToCloudMenuIfLinkIsSuccessful = false;

    void Show(std::function<void()> onClose);
    void Close();
    void Started() override;
    void Update() override;

    enum class State { IDLE, TRANSITIONING, NOT_LINKED, LINKED, CONFIRM_LINK, ERROR, PLAYFAB_AUTHENTICATOR, CLOSING };
    State currentState = State::IDLE;

    Ref<Object> contents;  // all but the evening
    Ref<Object> _viewNotLinked, _viewLinked, _buttonLink;
    Ref<Label> _labelExplanationUnlinked, _labelExplanationLinked, _labelLinkButton, _labelDisplayName,
        _labelCurrentUser;

  private:
    void RefreshCurrentUser();
    void ShowCurrentUser();
    void Rest(State state);
    void ShowLinkedView();
    void OpenAuthenticator(UIPlayFabAuthenticator::OnClose closed);
    void Verify();
    void BeginLink();
    void AskToLink();
    void TellError(const std::string& text, std::function<void()> then);

    ScreenDialogs dialogs_{*this};
    std::function<void()> closeCallback_;
    Ref<UIPlayFabAuthenticator> playfabAuthenticator_;
    bool shouldReturnToCloudMenuIfLinkIsSuccessful_ = false;
    bool wasLinkSuccessfulInThisSession_ = false;
    float refreshCurrentUserTimer_ = 2;  // the first frame refreshes
};
