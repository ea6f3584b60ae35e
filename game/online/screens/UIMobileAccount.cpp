/*
 * Shows whether a cloud account is linked on this device and lets the player link one or sign in
 * to it again. Show picks the view from the linked ID, and Update then drives the screen each
 * frame, handing control first to an open dialog, then to the sign-in panel, and only then to its
 * own buttons. currentState decides what input counts: closing is accepted only in NOT_LINKED and
 * LINKED, so each side path has to end in Rest or Close. Where Game Center is used the sign-in
 * panel is skipped; elsewhere it comes before both linking and the check of an account already
 * linked.
 */
#include "game/online/screens/UIMobileAccount.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/frontend/SharedEvening.h"
#include "game/online/core/GameCenter.h"
#include "game/online/core/MobileAccounts.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Linking = "ui-patch-113/account-linking";
constexpr const char* LinkingByEmail = "ui-patch-114/account-linking-email";
constexpr int Question = 18, Yes = 26, No = 27, SignedIn = 29, SignedOut = 30;
constexpr int NotVerified = 20, OtherAccount = 21;  // by e-mail only

// A text that speaks of Game Center on iPhones, and of an e-mail address elsewhere.
struct PlatformLine {
    int gameCenter, email;
};
constexpr PlatformLine Unlinked{7, 4}, Linked{22, 13}, LinkButton{11, 7}, SignInFirst{32, 19};

constexpr float SecondsBetweenRefreshes = 1;

std::string TextOf(PlatformLine line) {
    return GameCenter::IsUsed() ? GameStrings::Get(Linking, line.gameCenter)
                                : GameStrings::Get(LinkingByEmail, line.email);
}

// Texts may carry either placeholder. "[email]" is turned into "[name]" first and the name goes in
// last, so a name that itself contains "[email]" isn't replaced again.
std::string WithName(const char* file, int line, const std::string& name) {
    return Text::Replace(Text::Replace(GameStrings::Get(file, line), "[email]", "[name]"), "[name]",
                         Markup::Escape(name));
}

}  // namespace

void UIMobileAccount::Declare(Fields<UIMobileAccount>& fields) {
    fields("contents", &UIMobileAccount::contents);
    fields("_viewNotLinked", &UIMobileAccount::_viewNotLinked);
    fields("_viewLinked", &UIMobileAccount::_viewLinked);
    fields("_buttonLink", &UIMobileAccount::_buttonLink);
    fields("_labelExplanationUnlinked", &UIMobileAccount::_labelExplanationUnlinked);
    fields("_labelExplanationLinked", &UIMobileAccount::_labelExplanationLinked);
    fields("_labelLinkButton", &UIMobileAccount::_labelLinkButton);
    fields("_labelDisplayName", &UIMobileAccount::_labelDisplayName);
    fields("_labelCurrentUser", &UIMobileAccount::_labelCurrentUser);
}

void UIMobileAccount::Started() {
    Show([this] {
        // Both flags are read when the screen closes, not when it opens, as the link may be made
        // in between. Unless the cloud screen asked for it and a link was really made, the way
        // leads to SceneData.
        const bool returns = shouldReturnToCloudMenuIfLinkIsSuccessful_ && wasLinkSuccessfulInThisSession_;
        SharedEvening::GoTo(returns ? "SceneMobileCloud" : "SceneData", *contents);
    });
}

void UIMobileAccount::Show(std::function<void()> onClose) {
    closeCallback_ = std::move(onClose);
    SFX::PlayGenericMenuOpen();
    Panel::Appear(*contents);
    // Taken and cleared in one step. If it stayed set, a later visit that didn't come from the
    // cloud screen would end there too after a link.
    shouldReturnToCloudMenuIfLinkIsSuccessful_ = std::exchange(ShouldReturnToCloudMenuIfLinkIsSuccessful, false);
    _labelExplanationUnlinked->SetText(TextOf(Unlinked));
    _labelExplanationLinked->SetText(TextOf(Linked));
    _labelLinkButton->SetText(TextOf(LinkButton));
    if (MobileAccounts::RetrieveLinkedAccountID().empty()) {
        _viewNotLinked->SetActive(true);
        _viewLinked->SetActive(false);
        Rest(State::NOT_LINKED);
    } else if (GameCenter::IsUsed()) {
        ShowLinkedView();
        Rest(State::LINKED);
    } else {
        // The result of the sign-in is ignored on purpose: Verify asks MobileAccounts who is
        // signed in now, so a cancelled panel does no harm if the linked account still has its
        // session.
        OpenAuthenticator([this](bool) { Verify(); });
    }
}

void UIMobileAccount::Close() {
    // In CLOSING, Update stops at its state check, so a second trigger can't run the callback
    // again.
    currentState = State::CLOSING;
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton();
    if (closeCallback_) closeCallback_();
}

void UIMobileAccount::Update() {
    // This comes before the early returns, so the label with the current user stays fresh behind
    // dialogs and the sign-in panel.
    RefreshCurrentUser();
    if (dialogs_.UpdateControl()) return;
    if (playfabAuthenticator_) return playfabAuthenticator_->UpdateControl();
    if (currentState != State::NOT_LINKED && currentState != State::LINKED) return;
    if (UICancellationOverlayMobile::CheckForTrigger()) return Close();
    if (currentState == State::NOT_LINKED && ScreenInput::Tapped(_buttonLink)) BeginLink();
}

void UIMobileAccount::RefreshCurrentUser() {
    refreshCurrentUserTimer_ += Time::Delta();
    if (refreshCurrentUserTimer_ >= SecondsBetweenRefreshes) ShowCurrentUser();
}

void UIMobileAccount::ShowCurrentUser() {
    // Every refresh restarts the timer, also the one made right after a sign-in, so the next
    // follows a full second later.
    refreshCurrentUserTimer_ = 0;
    // After a login that failed the session of an earlier one may go on, though nobody knows any more whose it is.
    _labelCurrentUser->SetText(MobileAccounts::GetAuthenticatedPlayerID().empty()
                                   ? GameStrings::Get(Linking, SignedOut)
                                   : WithName(Linking, SignedIn, MobileAccounts::GetNameToShow()));
}

// A state in which the player can leave.
void UIMobileAccount::Rest(State state) {
    // Update accepts a close in the states passed here, so the back button appears along with
    // them. BeginLink and Close hide it again.
    currentState = state;
    ScreenInput::ShowBackButton(0.15f);
}

// Changes the views but not currentState. After a link the dialog is still on its way out, and
// LINKED is set only when it has gone.
void UIMobileAccount::ShowLinkedView() {
    Panel::Show(*_viewNotLinked, false);
    Panel::Show(*_viewLinked, true);
    _labelDisplayName->SetText(Markup::Escape(MobileAccounts::RetrieveLinkedAccountDisplayName()));
}

void UIMobileAccount::TellError(const std::string& text, std::function<void()> then) {
    // ERROR lasts until the player answers, then TRANSITIONING keeps input off. It is up to "then"
    // to call Rest or Close; without that the screen would take no more input.
    currentState = State::ERROR;
    dialogs_.Tell(text, {.atOnce = [this] { currentState = State::TRANSITIONING; }, .then = std::move(then)});
}

// --- Signing in

void UIMobileAccount::OpenAuthenticator(UIPlayFabAuthenticator::OnClose closed) {
    currentState = State::PLAYFAB_AUTHENTICATOR;
    playfabAuthenticator_ = UIPrefabLoader::Spawn<UIPlayFabAuthenticator>("ui-playfab-authenticator", &Owner());
    // If the panel can't be spawned, the caller hears of it at once as a failed sign-in. The state
    // is still PLAYFAB_AUTHENTICATOR then, so "closed" must set the next one in either case.
    if (!playfabAuthenticator_) return closed(false);
    playfabAuthenticator_->Show("", [this, closed](bool successfullyLogged) {
        // Cleared before "closed" runs, because Update passes every frame to the panel as long as
        // this is set and would never reach the buttons.
        playfabAuthenticator_ = nullptr;
        ShowCurrentUser();
        closed(successfullyLogged);
    });
}

void UIMobileAccount::Verify() {
    if (MobileAccounts::IsLinkedAccountSignedIn()) {
        ShowLinkedView();
        return Rest(State::LINKED);
    }
    // Nobody signed in and somebody else signed in get different texts; the second names the
    // account that is expected. Both end by closing the screen.
    TellError(MobileAccounts::GetAuthenticatedPlayerID().empty()
                  ? GameStrings::Get(LinkingByEmail, NotVerified)
                  : WithName(LinkingByEmail, OtherAccount, MobileAccounts::RetrieveLinkedAccountDisplayName()),
              [this] { Close(); });
}

// --- Linking

void UIMobileAccount::BeginLink() {
    ScreenInput::HideBackButton();
    SFX::PlayGenericSelect();
    if (GameCenter::IsUsed()) return AskToLink();
    Panel::Leave(*_viewNotLinked);  // it would stick out below the dialog
    OpenAuthenticator([this](bool successfullyLogged) {
        // The view and its resting state come back first, so a cancelled sign-in leaves the screen
        // usable. AskToLink then moves on from there.
        Panel::Appear(*_viewNotLinked);
        Rest(State::NOT_LINKED);
        // Both conditions count. After a failed login an earlier session may still be valid, and
        // without the first check the player would be asked to link that older account.
        if (successfullyLogged && MobileAccounts::IsPlayerCurrentlyAuthenticated()) AskToLink();
    });
}

void UIMobileAccount::AskToLink() {
    if (!MobileAccounts::IsPlayerCurrentlyAuthenticated())
        return TellError(TextOf(SignInFirst), [this] { Rest(State::NOT_LINKED); });
    // ID and name are copied before the question, so the account that gets linked is the one named
    // in the dialog, even if the session changes while it is open.
    const std::string id = MobileAccounts::GetAuthenticatedPlayerID();
    const std::string name = MobileAccounts::GetNameToShow();
    if (id.empty()) return Rest(State::NOT_LINKED);
    currentState = State::CONFIRM_LINK;
    // The link is registered as soon as Yes is chosen. wasLinkSuccessfulInThisSession_ is what
    // lets the closing callback lead back to the cloud screen.
    const auto link = [this, id, name] {
        currentState = State::TRANSITIONING;
        SFX::PlayGenericSelect();
        MobileAccounts::RegisterLinkedMobileAccountID(id, name);
        wasLinkSuccessfulInThisSession_ = true;
        ShowLinkedView();
    };
    const auto decline = [this] {
        SFX::PlayGenericBack();
        Rest(State::NOT_LINKED);
    };
    dialogs_.Ask(WithName(Linking, Question, name),
                 {GameStrings::Get(Linking, Yes), link, [this] { Rest(State::LINKED); }},
                 {GameStrings::Get(Linking, No), [this] { currentState = State::TRANSITIONING; }, decline},
                 ScreenDialogs::Choice::No);
}
