#pragma once

#include <functional>
#include <string>

#include "game/online/core/CloudBlob.h"
#include "game/online/core/StorySide.h"
#include "game/online/screens/WidgetStorySides.h"
#include "game/ui/parts/ScreenDialogs.h"

// The screen of "SceneMobileCloud": tells what the cloud holds, and sends the four slots up or brings them down, each
// after two questions. Trouble with the account leads to the account's screen.
class UIMobileCloud : public Registered<UIMobileCloud> {
  public:
    static void Declare(Fields<UIMobileCloud>& fields);
    using Action = std::function<void()>;

    void Show(Action onClose);
    void Close();
    void CheckAccount();
    // The callback comes once it is known what the cloud holds, which may be nothing or what can't be read.
    void DownloadDataFromCloud(Action successCallback);
    void Started() override;
    void Update() override;

    enum class State {
        Idle,
        Transitioning,
        ErrorPrompt,
        Closing,
        CheckingCloudData,
        FailedToAccessCloud,
        InternalCloudError,
        CorruptedCloudDataError,
        NewerCloudDataVersionError,
        IdleWithNoCloudData,
        IdleWithCloudData,
        ConfirmationPrompt,
        ReplacingLocalData,
        ReplaceSuccessful,
        UploadingDataToCloud,
        UploadSuccessful,
        UploadFailed
    };
    State currentState = State::Idle;

    Ref<Object> contents;  // all but the evening
    Ref<Object> _viewAuthenticated, _uploadButton, _downloadButton;
    Ref<Label> _labelDisplayName, _labelStatus;
    Ref<Group> _buttonGroup, _downloadGroup, _uploadGroup;

  private:
    struct Questions {
        int first, second, yes;  // lines
        WidgetStorySides::Goes goes;
        bool replacesAny = true;
    };
    void SetStatus(State state, int line);
    void TakeCloudData(bool requestSuccessful, const CloudBlob::Content& content, const Action& successCallback);
    bool CanUpload() const;
    void Tell(State state, const std::string& text, Action then);
    void SendToAccountScreen(const std::string& text);
    // When nobody is signed in, or somebody else than the linked account.
    void AskToSignIn();
    void AskTwice(Questions questions, Action action);
    std::string DescribeLoss(WidgetStorySides::Goes goes) const;
    void ShowSides(WidgetStorySides::Goes goes);
    // When something was lost, it says also that it is kept.
    void TellSuccess(State state, int line);

    void BeginUpload();
    void Upload();
    void FinishUpload(bool uploadRequestSuccessful, bool accountsMatched);
    void BeginRestore();
    void Restore();

    ScreenDialogs dialogs_{*this};
    Action onClose_;
    CloudBlob::Content cloud_;  // as it was seen last
    StorySide here_;
    bool losesStories_ = false;  // what the player has agreed to
};
