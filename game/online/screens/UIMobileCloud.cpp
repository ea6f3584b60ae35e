#include "game/online/screens/UIMobileCloud.h"

#include <utility>

#include "engine/scene/World.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/core/Configuration.h"
#include "game/foundation/core/GameStrings.h"
#include "game/foundation/core/Markup.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/SlotRestore.h"
#include "game/online/screens/UIMobileAccount.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using State = UIMobileCloud::State;
using Report = CloudBlob::Report;

constexpr int SignInFirst = 11, Checking = 21, OddAnswer = 25, Newer = 26, Corrupted = 27, NoSaves = 28, HasSaves = 29;
constexpr int NothingToUpload = 35, No = 39, Replacing = 41, Restored = 42, Uploading = 43, Uploaded = 44;
constexpr int NotUploaded = 45, OtherAccount = 46, DamagedSlot = 47, NotRestored = 48;
constexpr float AlphaWhileChecking = 0.35f, AlphaWithoutRestore = 0.3f;

std::string Line(int line) {
    return GameStrings::Get("ui-patch-113/cloud-backups", line);
}

// iPhones have words of their own.
std::string PlatformLine(int ofIPhones, int ofOthers) {
    return GameCenter::IsUsed() ? Line(ofIPhones) : GameStrings::Get("ui-patch-114/cloud-backups-email", ofOthers);
}

// One slot that can't be restored stands in the way of all four.
std::pair<State, int> Judge(const CloudBlob::Content& content) {
    if (std::ranges::count(content.reports, Report::EXCEPTION_UNKNOWN) > 0)
        return {State::CorruptedCloudDataError, Corrupted};
    if (std::ranges::count(content.reports, Report::ABORTED_DATA_IS_FROM_NEWER_VERSION) > 0)
        return {State::NewerCloudDataVersionError, Newer};
    bool hasSave = false, isInconsistent = false;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i) {
        const bool isThere = content.saveDataSlots[i] != nullptr, isRead = content.reports[i] == Report::SUCCESS;
        hasSave = hasSave || (isThere && isRead);
        isInconsistent = isInconsistent || isThere != isRead;
    }
    if (!hasSave) return {State::IdleWithNoCloudData, NoSaves};
    if (isInconsistent) return {State::InternalCloudError, OddAnswer};
    return {State::IdleWithCloudData, HasSaves};
}

bool HasLocalSave() {
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot) {
        if (SaveData::DoesSaveDataExist(slot)) return true;
    }
    return false;
}

}  // namespace

void UIMobileCloud::Declare(Fields<UIMobileCloud>& fields) {
    fields("_viewAuthenticated", &UIMobileCloud::_viewAuthenticated);
    fields("_uploadButton", &UIMobileCloud::_uploadButton);
    fields("_downloadButton", &UIMobileCloud::_downloadButton);
    fields("_labelDisplayName", &UIMobileCloud::_labelDisplayName);
    fields("_labelStatus", &UIMobileCloud::_labelStatus);
    fields("_buttonGroup", &UIMobileCloud::_buttonGroup);
    fields("_downloadGroup", &UIMobileCloud::_downloadGroup);
    fields("_uploadGroup", &UIMobileCloud::_uploadGroup);
}

// --- Opening and closing

void UIMobileCloud::Started() {
    Show([] { World::Load("SceneData"); });
}

void UIMobileCloud::Show(Action onClose) {
    onClose_ = std::move(onClose);
    SFX::PlayGenericMenuOpen();
    _viewAuthenticated->SetActive(false);
    CheckAccount();
}

void UIMobileCloud::Close() {
    currentState = State::Transitioning;
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton();
    if (onClose_) onClose_();
}

void UIMobileCloud::CheckAccount() {
    downloadedSaveSlots_ = {};
    if (MobileAccounts::RetrieveLinkedAccountID().empty()) {
        return Tell(State::ErrorPrompt, PlatformLine(7, 3), [] {
            ScreenInput::HideBackButton();
            UIMobileAccount::ShouldReturnToCloudMenuIfLinkIsSuccessful = true;
            World::Load("SceneMobileAccount");
        });
    }
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    _labelDisplayName->SetText(Markup::Escape(MobileAccounts::GetNameToShow()));
    _viewAuthenticated->SetActive(true);
    ScreenInput::ShowBackButton(0.15f);
    DownloadDataFromCloud(nullptr);
}

void UIMobileCloud::Update() {
    const bool isCommitted = currentState == State::Transitioning || currentState == State::ReplacingLocalData;
    if (!isCommitted && UICancellationOverlayMobile::CheckForTrigger()) return Close();
    if (dialogs_.UpdateControl() || !CanUpload()) return;
    if (ScreenInput::Tapped(_uploadButton)) return BeginUpload();
    if (currentState == State::IdleWithCloudData && ScreenInput::Tapped(_downloadButton)) BeginRestore();
}

bool UIMobileCloud::CanUpload() const {
    return currentState >= State::InternalCloudError && currentState <= State::IdleWithCloudData;
}

// --- What the cloud holds

void UIMobileCloud::SetStatus(State state, int line) {
    currentState = state;
    _labelStatus->SetText(Line(line));
    _buttonGroup->SetAlpha(CanUpload() ? 1 : AlphaWhileChecking);
    _uploadGroup->SetAlpha(1);
    _downloadGroup->SetAlpha(CanUpload() && state != State::IdleWithCloudData ? AlphaWithoutRestore : 1);
}

void UIMobileCloud::DownloadDataFromCloud(Action successCallback) {
    downloadedSaveSlots_ = {};
    SetStatus(State::CheckingCloudData, Checking);
    CloudCopy::FetchCloudData([screen = Ref<UIMobileCloud>(this), successCallback](bool requestSuccessful,
                                                                                   const CloudBlob::Content& content) {
        if (screen.Live() && screen->currentState == State::CheckingCloudData)
            screen->TakeCloudData(requestSuccessful, content, successCallback);
    });
}

void UIMobileCloud::TakeCloudData(bool requestSuccessful, const CloudBlob::Content& content,
                                  const Action& successCallback) {
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();  // the session has run out
    if (!requestSuccessful && !Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) {
        currentState = State::FailedToAccessCloud;
        return _labelStatus->SetText(PlatformLine(22, 6));
    }
    const auto [state, line] = Judge(content);
    SetStatus(state, line);
    if (state != State::IdleWithCloudData) return;
    downloadedSaveSlots_ = content.saveDataSlots;
    if (successCallback) successCallback();
}

// --- Dialogs

void UIMobileCloud::Tell(State state, const std::string& text, Action then) {
    currentState = state;
    dialogs_.Tell(text, {.atOnce = [this] { currentState = State::Transitioning; }, .then = std::move(then)});
}

void UIMobileCloud::SendToAccountScreen(const std::string& text) {
    Tell(State::ErrorPrompt, text, [] {
        ScreenInput::HideBackButton(0.1f);
        World::Load("SceneMobileAccount");
    });
}

void UIMobileCloud::AskToSignIn() {
    if (MobileAccounts::GetAuthenticatedPlayerID().empty()) return SendToAccountScreen(Line(SignInFirst));
    SFX::PlayGenericBack();
    SendToAccountScreen(Line(OtherAccount));
}

// Whatever stands in the other place is replaced.
void UIMobileCloud::AskTwice(Questions questions, Action action) {
    const State before = std::exchange(currentState, State::ConfirmationPrompt);
    const auto answered = [this] { currentState = State::Transitioning; };
    const ScreenDialogs::Reply no{Line(No), answered, [this, before] { currentState = before; }};
    const auto warn = [this, questions, action = std::move(action), answered, no] {
        currentState = State::ConfirmationPrompt;
        dialogs_.Warn(Line(questions.second), {Line(questions.yes), answered, action}, no);
    };
    dialogs_.Ask(Line(questions.first), {Line(questions.yes), answered, warn}, no, ScreenDialogs::Choice::No);
}

// --- Up

void UIMobileCloud::BeginUpload() {
    const State before = currentState;
    if (!HasLocalSave())
        return Tell(State::ErrorPrompt, Line(NothingToUpload), [this, before] { currentState = before; });
    if (!CloudCopy::CanReadLocalSlots())
        return Tell(State::ErrorPrompt, Line(DamagedSlot), [this, before] { currentState = before; });
    AskTwice({.first = 18, .second = 31, .yes = 38}, [this] { Upload(); });
}

void UIMobileCloud::Upload() {
    SetStatus(State::UploadingDataToCloud, Uploading);
    CloudCopy::UploadSaveDataToCloud([screen = Ref<UIMobileCloud>(this)](bool successful, bool accountsMatched) {
        if (screen.Live() && screen->currentState == State::UploadingDataToCloud)
            screen->FinishUpload(successful, accountsMatched);
    });
}

void UIMobileCloud::FinishUpload(bool uploadRequestSuccessful, bool accountsMatched) {
    if (uploadRequestSuccessful) {
        SFX::PlayGenericMenuOpen();
        return Tell(State::UploadSuccessful, Line(Uploaded), [this] { Close(); });
    }
    if (!accountsMatched || !MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    SFX::PlayGenericBack();
    SendToAccountScreen(Line(NotUploaded));
}

// --- Down

// It fetches again, so that what comes down is what the cloud holds now.
void UIMobileCloud::BeginRestore() {
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    DownloadDataFromCloud([this] { AskTwice({.first = 19, .second = 32, .yes = 37}, [this] { Restore(); }); });
}

void UIMobileCloud::Restore() {
    SetStatus(State::ReplacingLocalData, Replacing);
    if (SlotRestore::Replace(downloadedSaveSlots_)) {
        SFX::PlayGenericMenuOpen();
        return Tell(State::ReplaceSuccessful, Line(Restored), [this] { Close(); });
    }
    SFX::PlayGenericBack();
    Tell(State::ErrorPrompt, Line(NotRestored), [this] { SetStatus(State::IdleWithCloudData, HasSaves); });
}
