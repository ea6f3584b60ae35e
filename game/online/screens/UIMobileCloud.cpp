/*
 * Copies the save slots between this device and the cloud account, in either direction. Opening
 * checks the account and fetches the cloud copy, Judge turns that into a state and a status line,
 * and the state decides which buttons work. Both buttons fetch the copy afresh, ask the player
 * twice through AskTwice and only then replace anything. cloud_ holds the copy last fetched, which
 * the questions, the upload and the restore all rely on. currentState also filters late answers: a
 * reply that arrives after the screen has moved on is dropped.
 */
#include "game/online/screens/UIMobileCloud.h"

#include <fmt/format.h>

#include <utility>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/ListedText.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/frontend/SharedEvening.h"
#include "game/online/core/CloudCopy.h"
#include "game/online/core/KeptStories.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PremiumCatalogue.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/SlotRestore.h"
#include "game/online/screens/UIMobileAccount.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using State = UIMobileCloud::State;
using Report = CloudBlob::Report;

// These are line numbers in the cloud-backups text file read by CloudLine, as are the bare numbers
// given to AskTwice further down. They have to move along with the lines of that file.
constexpr int SignInNeeded = 11, CheckingCloud = 21, OddAnswer = 25, Newer = 26, Corrupted = 27, NoSaves = 28,
              HasSaves = 29;
constexpr int NothingToUpload = 35, NotNow = 39, Replacing = 41, Restored = 42, Uploading = 43, Uploaded = 44;
constexpr int NotUploaded = 45, LinkedToAnother = 46, DamagedSlot = 47, NotRestored = 48, NotKept = 49;
constexpr int PagesWouldBeLost = 57, GoodsWouldBeLost = 58, OldOnesAreKept = 59, SentMeanwhile = 60;
constexpr const char *UsualDialog = "ui-confirmation", *DialogWithStories = "ui-cloud-question";
constexpr float AlphaWhileChecking = 0.35f, AlphaWithoutRestore = 0.3f;

std::string CloudLine(int line) {
    return GameStrings::Get("ui-patch-113/cloud-backups", line);
}

// iPhones have words of their own.
std::string LineForDevice(int ofIPhones, int ofOthers) {
    return GameCenter::IsUsed() ? CloudLine(ofIPhones) : GameStrings::Get("ui-patch-114/cloud-backups-email", ofOthers);
}

// One slot that can't be restored stands in the way of all four.
std::pair<State, int> Judge(const CloudBlob::Content& content) {
    // Corruption is looked for before newer data and wins if both occur: one slot of each kind
    // gives CorruptedCloudDataError.
    if (std::ranges::count(content.reports, Report::EXCEPTION_UNKNOWN) > 0)
        return {State::CorruptedCloudDataError, Corrupted};
    if (std::ranges::count(content.reports, Report::ABORTED_DATA_IS_FROM_NEWER_VERSION) > 0)
        return {State::NewerCloudDataVersionError, Newer};
    bool hasSave = false, isInconsistent = false;
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i) {
        // A slot is consistent if it has data and was read, or has neither. Data without SUCCESS,
        // or SUCCESS without data, is odd.
        const bool isThere = content.saveDataSlots[i] != nullptr, isRead = content.reports[i] == Report::SUCCESS;
        hasSave = hasSave || (isThere && isRead);
        isInconsistent = isInconsistent || isThere != isRead;
    }
    // This comes before the check for oddities, so those are reported only if at least one slot is
    // whole. With slot 1 whole and slot 2 a SUCCESS without data the result is InternalCloudError;
    // without slot 1 it would be NoSaves.
    if (!hasSave) return {State::IdleWithNoCloudData, NoSaves};
    if (isInconsistent) return {State::InternalCloudError, OddAnswer};
    return {State::IdleWithCloudData, HasSaves};
}

bool HasLocalSave() {
    // SaveData counts slots from 1, while the arrays of the cloud copy start at 0.
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot) {
        if (SaveData::DoesSaveDataExist(slot)) return true;
    }
    return false;
}

// "Silver Lumobox, 2 × Lucky Core"
std::string ListGoods(const std::vector<std::string>& products) {
    // A vector instead of a map keeps the order in which the products first appear: the codes A,
    // B, A become "2 × A" and then "B".
    std::vector<std::pair<std::string, int>> counts;
    for (const std::string& code : products) {
        const auto known = std::ranges::find(counts, code, &std::pair<std::string, int>::first);
        known != counts.end() ? void(++known->second) : void(counts.emplace_back(code, 1));
    }
    std::vector<std::string> names;
    for (const auto& [code, count] : counts) {
        const auto* product = PremiumCatalogue::FindPremiumProductDefintionWithID(code);
        // A code that the catalogue doesn't know has no title to show and is left out of the list.
        if (product == nullptr) continue;
        const std::string title = product->LocalizedTitle();
        names.push_back(count == 1 ? title : fmt::format("{} × {}", count, title));
    }
    return ListedText::Join(names);
}

}  // namespace

void UIMobileCloud::Declare(Fields<UIMobileCloud>& fields) {
    fields("contents", &UIMobileCloud::contents);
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
    Show([this] { SharedEvening::GoTo("SceneData", *contents); });
}

void UIMobileCloud::Show(Action onClose) {
    onClose_ = std::move(onClose);
    SFX::PlayGenericMenuOpen();
    Panel::Appear(*contents);
    // Hidden until CheckAccount has found the linked account signed in.
    _viewAuthenticated->SetActive(false);
    CheckAccount();
}

void UIMobileCloud::Close() {
    // Transitioning keeps Update from closing twice, and it also makes a fetch or upload still
    // under way drop its answer.
    currentState = State::Transitioning;
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton();
    if (onClose_) onClose_();
}

void UIMobileCloud::CheckAccount() {
    cloud_ = {};
    if (MobileAccounts::RetrieveLinkedAccountID().empty()) {
        return Tell(State::ErrorPrompt, LineForDevice(7, 3), [this] {
            ScreenInput::HideBackButton();
            // The flag has to be set before the scene changes, as the account screen takes it when
            // it opens. SendToAccountScreen doesn't set it: with an account already linked, that
            // screen offers no link to come back from.
            UIMobileAccount::ShouldReturnToCloudMenuIfLinkIsSuccessful = true;
            SharedEvening::GoTo("SceneMobileAccount", *contents);
        });
    }
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    _labelDisplayName->SetText(Markup::Escape(MobileAccounts::GetNameToShow()));
    _viewAuthenticated->SetActive(true);
    ScreenInput::ShowBackButton(0.15f);
    DownloadDataFromCloud(nullptr);
}

void UIMobileCloud::Update() {
    // Leaving is possible in all other states, even with a dialog open or an upload running.
    // During a restore it isn't.
    const bool isCommitted = currentState == State::Transitioning || currentState == State::ReplacingLocalData;
    if (!isCommitted && UICancellationOverlayMobile::CheckForTrigger()) return Close();
    // An open dialog gets the input first. After that the upload button works in each state
    // CanUpload admits, the download button only when there is something whole to restore.
    if (dialogs_.UpdateControl() || !CanUpload()) return;
    if (ScreenInput::Tapped(_uploadButton)) return BeginUpload();
    if (currentState == State::IdleWithCloudData && ScreenInput::Tapped(_downloadButton)) BeginRestore();
}

bool UIMobileCloud::CanUpload() const {
    // This relies on the order of the enumerators in State. A state inserted between these two
    // would allow uploads as well.
    return currentState >= State::InternalCloudError && currentState <= State::IdleWithCloudData;
}

// --- What the cloud holds

void UIMobileCloud::SetStatus(State state, int line) {
    // The state is set first because CanUpload reads it below.
    currentState = state;
    _labelStatus->SetText(CloudLine(line));
    Panel::Dim(_buttonGroup->Owner(), CanUpload() ? 1 : AlphaWhileChecking);
    _uploadGroup->SetAlpha(1);
    // The download group is dimmed on its own only when uploading is possible but restoring isn't.
    // While both are barred it goes back to 1 and the shared group does the dimming.
    Panel::Dim(_downloadGroup->Owner(), CanUpload() && state != State::IdleWithCloudData ? AlphaWithoutRestore : 1);
}

void UIMobileCloud::DownloadDataFromCloud(Action successCallback) {
    // The old copy is dropped at once, so a failed fetch leaves nothing behind that could be taken
    // for the present contents.
    cloud_ = {};
    SetStatus(State::CheckingCloudData, CheckingCloud);
    // The answer may come when the screen is gone or busy with something else, hence the Ref and
    // the check of the state. Without them it could overwrite the state of a dialog or touch a
    // dead object.
    CloudCopy::FetchCloudData([screen = Ref<UIMobileCloud>(this), successCallback](bool requestSuccessful,
                                                                                   const CloudBlob::Content& content) {
        if (screen.Live() && screen->currentState == State::CheckingCloudData)
            screen->TakeCloudData(requestSuccessful, content, successCallback);
    });
}

void UIMobileCloud::TakeCloudData(bool requestSuccessful, const CloudBlob::Content& content,
                                  const Action& successCallback) {
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();  // the session has run out
    // A failed request ends here without the callback, so no upload or restore follows it. Only
    // the debugging switch lets it go on to be judged.
    if (!requestSuccessful && !Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) {
        currentState = State::FailedToAccessCloud;
        return _labelStatus->SetText(LineForDevice(22, 6));
    }
    const auto [state, line] = Judge(content);
    SetStatus(state, line);
    // Has to be stored before the callback, as AskTwice compares this copy with the local stories.
    // The callback runs whatever Judge found, so it must look at currentState itself.
    cloud_ = content;
    if (successCallback) successCallback();
}

// --- Dialogs

void UIMobileCloud::Tell(State state, const std::string& text, Action then) {
    currentState = state;
    // Set each time, because AskTwice leaves the dialog with stories selected.
    dialogs_.prefab = UsualDialog;
    // After the answer the screen stays in Transitioning until "then" sets another state or
    // leaves.
    dialogs_.Tell(text, {.atOnce = [this] { currentState = State::Transitioning; }, .then = std::move(then)});
}

void UIMobileCloud::SendToAccountScreen(const std::string& text) {
    Tell(State::ErrorPrompt, text, [this] {
        ScreenInput::HideBackButton(0.1f);
        SharedEvening::GoTo("SceneMobileAccount", *contents);
    });
}

void UIMobileCloud::AskToSignIn() {
    // With no player signed in a request to sign in is enough. Otherwise the session belongs to
    // another account than the linked one, and the text says so.
    if (MobileAccounts::GetAuthenticatedPlayerID().empty()) return SendToAccountScreen(CloudLine(SignInNeeded));
    SFX::PlayGenericBack();
    SendToAccountScreen(CloudLine(LinkedToAnother));
}

// Whatever stands in the other place is replaced. Both times the player sees what that is. Where nothing stands, haste
// can do no harm.
void UIMobileCloud::AskTwice(Questions questions, Action action) {
    // here_ and losesStories_ outlive this call: the second question shows the same sides, and the
    // message of success depends on whether stories were replaced.
    here_ = StorySide::Here();
    const StorySide cloud = StorySide::InCloud(cloud_);
    // The side that gets replaced is the one asked. For a restore that is this device, for an
    // upload the cloud.
    losesStories_ =
        questions.goes == WidgetStorySides::Goes::Here ? here_.WouldLoseAny(cloud) : cloud.WouldLoseAny(here_);
    // DescribeLoss reads losesStories_, so it can't be called any earlier.
    const std::string loss = questions.replacesAny ? DescribeLoss(questions.goes) : "";
    dialogs_.prefab = DialogWithStories;
    // Remembered so that No, at either question, returns to the state the fetch ended in and the
    // buttons work again.
    const State before = std::exchange(currentState, State::ConfirmationPrompt);
    const auto answered = [this] { currentState = State::Transitioning; };
    const ScreenDialogs::Reply no{CloudLine(NotNow), answered, [this, before] { currentState = before; }};
    // Runs after AskTwice has returned, so it captures all it needs by value. Only the Yes of this
    // second question carries the action; the first one merely leads here. If something is
    // replaced it is put as a warning.
    const auto askAgain = [this, questions, loss, action = std::move(action), answered, no] {
        currentState = State::ConfirmationPrompt;
        const auto ask = questions.replacesAny ? &ScreenDialogs::Warn : &ScreenDialogs::Ask;
        (dialogs_.*ask)(CloudLine(questions.second) + loss, {CloudLine(questions.yes), answered, action}, no,
                        ScreenDialogs::Choice::No);
        // Called anew for each question and only once its dialog is up, since ShowSides fills the
        // widgets it finds under the owner at that moment.
        ShowSides(questions.goes);
    };
    dialogs_.Ask(CloudLine(questions.first) + loss,
                 {.text = CloudLine(questions.yes), .atOnce = answered, .leadsTo = askAgain}, no,
                 ScreenDialogs::Choice::No);
    ShowSides(questions.goes);
}

std::string UIMobileCloud::DescribeLoss(WidgetStorySides::Goes goes) const {
    // Each part begins with its own line break, so the result can be appended to a question as it
    // is, and stays empty if nothing is lost.
    std::string loss = losesStories_ ? "\n" + CloudLine(PagesWouldBeLost) : "";
    const bool goesHere = goes == WidgetStorySides::Goes::Here;
    // Purchases matter only on the way down: those made here but not in the cloud copy would
    // vanish with the local saves. An upload takes them along, so it never lists any.
    const std::string goods = goesHere ? ListGoods(PurchaseLog::ListNotInCloud()) : "";
    if (!goods.empty()) loss += "\n" + Text::Replace(CloudLine(GoodsWouldBeLost), "[goods]", goods);
    return loss;
}

void UIMobileCloud::ShowSides(WidgetStorySides::Goes goes) {
    for (WidgetStorySides* sides : Owner().Collect<WidgetStorySides>())
        sides->Show(here_, StorySide::InCloud(cloud_), goes);
}

// Behind the message the screen is seen once more, when nothing is under way any longer.
void UIMobileCloud::TellSuccess(State state, int line) {
    _labelStatus->SetText(CloudLine(HasSaves));
    SFX::PlayGenericMenuOpen();
    Tell(state, losesStories_ ? CloudLine(line) + "\n" + CloudLine(OldOnesAreKept) : CloudLine(line),
         [this] { Close(); });
}

// --- Up

// Both ways it looks again first: another device may have sent its stories up since.
void UIMobileCloud::BeginUpload() {
    const State before = currentState;
    if (!HasLocalSave())
        return Tell(State::ErrorPrompt, CloudLine(NothingToUpload), [this, before] { currentState = before; });
    // Local obstacles are told before anything is fetched, and the message leads back to the state
    // from before.
    if (!CloudCopy::CanReadLocalSlots())
        return Tell(State::ErrorPrompt, CloudLine(DamagedSlot), [this, before] { currentState = before; });
    DownloadDataFromCloud([this] {
        // The state is the one just judged. Anything but an empty cloud counts as replaced, also a
        // copy that is corrupted or from a newer version, so those get the warning too.
        const bool isEmpty = currentState == State::IdleWithNoCloudData;
        AskTwice({.first = isEmpty ? 61 : 18,
                  .second = isEmpty ? 62 : 31,
                  .yes = 38,
                  .goes = WidgetStorySides::Goes::Cloud,
                  .replacesAny = !isEmpty},
                 [this] { Upload(); });
    });
}

// What it replaces is kept first, whatever becomes of this screen or the game meanwhile.
void UIMobileCloud::Upload() {
    bool areKept = true;
    // Stored slots count from 1, so block 0 is kept as slot 1. After the first failure the rest is
    // skipped, since the upload won't take place anyway.
    for (size_t i = 0; i < CloudBlob::CountOfSlots; ++i)
        areKept = areKept && KeptStories::Keep(i + 1, cloud_.blocks[i]);
    if (!areKept) {
        SFX::PlayGenericBack();
        // Nothing has been sent yet. Fetching again brings the screen back to a state that fits
        // what the cloud holds.
        return Tell(State::ErrorPrompt, CloudLine(NotKept), [this] { DownloadDataFromCloud(nullptr); });
    }
    // Of a copy that can't be read at all there is nothing to keep.
    losesStories_ = losesStories_ && cloud_.blocks != CloudBlob::Blocks();
    SetStatus(State::UploadingDataToCloud, Uploading);
    const Ref<UIMobileCloud> screen(this);
    // If the player has left in the meantime, the outcome is no longer shown.
    const auto answered = [screen](bool successful, bool accountsMatched) {
        if (screen.Live() && screen->currentState == State::UploadingDataToCloud)
            screen->FinishUpload(successful, accountsMatched);
    };
    // For a cloud copy that is no longer the one the player agreed to replace. It starts over with
    // BeginUpload, so both questions are asked again about the new contents.
    const auto hasChanged = [screen] {
        if (!screen.Live() || screen->currentState != State::UploadingDataToCloud) return;
        screen->_labelStatus->SetText(CloudLine(CheckingCloud));  // nothing goes up, and it looks again at once
        screen->Tell(State::ErrorPrompt, CloudLine(SentMeanwhile), [screen] { screen->BeginUpload(); });
    };
    // The sum identifies the copy that was shown in the questions and kept above; the agreement
    // holds for that one alone.
    CloudCopy::UploadSaveDataToCloud(answered, CloudCopy::Agreement{cloud_.sum, hasChanged});
}

void UIMobileCloud::FinishUpload(bool uploadRequestSuccessful, bool accountsMatched) {
    if (uploadRequestSuccessful) return TellSuccess(State::UploadSuccessful, Uploaded);
    // An account that doesn't match is checked before the general failure, because the player can
    // mend it by signing in and gets a text that says so.
    if (!accountsMatched || !MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    SFX::PlayGenericBack();
    SendToAccountScreen(CloudLine(NotUploaded));
}

// --- Down

void UIMobileCloud::BeginRestore() {
    if (!MobileAccounts::IsLinkedAccountSignedIn()) return AskToSignIn();
    DownloadDataFromCloud([this] {
        // The fresh look may have found the copy gone or unreadable. The status line already tells
        // that, so the restore just ends here.
        if (currentState != State::IdleWithCloudData) return;
        const bool isEmpty = !HasLocalSave();
        AskTwice({.first = isEmpty ? 63 : 19,
                  .second = isEmpty ? 64 : 32,
                  .yes = 37,
                  .goes = WidgetStorySides::Goes::Here,
                  .replacesAny = !isEmpty},
                 [this] { Restore(); });
    });
}

void UIMobileCloud::Restore() {
    // This state bars Update from closing the screen until the outcome is told.
    SetStatus(State::ReplacingLocalData, Replacing);
    if (SlotRestore::Replace(cloud_.saveDataSlots, cloud_.savedAt))
        return TellSuccess(State::ReplaceSuccessful, Restored);
    SFX::PlayGenericBack();
    // The copy is still in cloud_, so after the message the screen returns to IdleWithCloudData
    // and the player can try again.
    Tell(State::ErrorPrompt, CloudLine(NotRestored), [this] { SetStatus(State::IdleWithCloudData, HasSaves); });
}
