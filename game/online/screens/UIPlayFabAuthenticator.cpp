/*
 * Runs a sign-in dialog as a state machine on _status, with three pages of text fields and one
 * view for waiting and results. The owner calls Show once and then UpdateControl, which reads the
 * taps; a page's button leads through UpdatePage to one of the Attempt methods. There Begin shows
 * the wait and makes the callback that hands the answer to Finish, whose message stays until it is
 * dismissed or cancelled. A callback first checks that the dialog still lives and that its status
 * is still the one the request set, and otherwise drops the answer.
 */
#include "game/online/screens/UIPlayFabAuthenticator.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/Canvas.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/MobileAccounts.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

// What differs between the kinds of request, so that Begin and Finish can serve them all. The
// lines are numbers within SignInTexts, and errorLines holds only the errors that have a text of
// their own.
struct UIPlayFabAuthenticator::Request {
    Status running, succeeded, failed;
    int runningLine, successLine;
    std::map<PlayFabErrorCode, int> errorLines;
};

namespace {

using Request = UIPlayFabAuthenticator::Request;
using enum UIPlayFabAuthenticator::Status;
using enum PlayFabErrorCode;

constexpr const char* SignInTexts = "ui-patch-114/playfab-authenticator";
constexpr int Checking = 22, OtherError = 28;
constexpr Color Black{0, 0, 0, 1}, Green{0, 1, 0, 1}, Red{1, 0, 0, 1};

// These objects live as long as the program, which the callback made by Begin needs: it keeps a
// reference to its request until the answer comes.
const Request Login{AttemptingLogin,
                    ShowingSuccessfulLogin,
                    ShowingLoginError,
                    30,
                    31,
                    {{InvalidParams, 27}, {AccountNotFound, 27}, {InvalidEmailOrPassword, 27}}};
const Request Recovery{AttemptingRecoveryEmail,
                       ShowingSuccessfulRecovery,
                       ShowingRecoveryError,
                       34,
                       35,
                       {{InvalidEmailAddress, 24}, {InvalidParams, 24}}};
const Request Registration{
    AttemptingRegistration,
    ShowingSuccessfulRegistration,
    ShowingRegistrationError,
    32,
    33,
    {{InvalidParams, 41}, {InvalidEmailAddress, 24}, {EmailAddressNotAvailable, 23}, {InvalidPassword, 26}}};

std::string Explain(const Request& request, const BackendError& error) {
    const auto line = request.errorLines.find(error.code);
    if (line != request.errorLines.end()) return GameStrings::Get(SignInTexts, line->second);
    return Text::Replace(GameStrings::Get(SignInTexts, OtherError), "[code]", error.name);
}

}  // namespace

void UIPlayFabAuthenticator::Declare(Fields<UIPlayFabAuthenticator>& fields) {
    using Self = UIPlayFabAuthenticator;
    fields("_viewStatus", &Self::_viewStatus);
    fields("_viewLogin", &Self::_viewLogin);
    fields("_viewRegister", &Self::_viewRegister);
    fields("_viewForgot", &Self::_viewForgot);
    fields("_labelStatus", &Self::_labelStatus);
    fields("_fieldLoginEmail", &Self::_fieldLoginEmail);
    fields("_fieldLoginPassword", &Self::_fieldLoginPassword);
    fields("_fieldRegisterEmail", &Self::_fieldRegisterEmail);
    fields("_fieldRegisterPassword", &Self::_fieldRegisterPassword);
    fields("_fieldForgotEmail", &Self::_fieldForgotEmail);
    fields("_buttonLoginLogin", &Self::_buttonLoginLogin);
    fields("_buttonLoginForgot", &Self::_buttonLoginForgot);
    fields("_buttonLoginRegister", &Self::_buttonLoginRegister);
    fields("_buttonRegisterRegister", &Self::_buttonRegisterRegister);
    fields("_buttonForgotSend", &Self::_buttonForgotSend);
    fields("_buttonStatusDismiss", &Self::_buttonStatusDismiss);
}

void UIPlayFabAuthenticator::Show(const std::string& desiredPlayFabAccountID, OnClose onClose) {
    onClose_ = std::move(onClose);
    ScreenInput::ShowBackButton(0.15f);
    Panel::Appear(Owner());
    // Without a session there is no account to compare with the desired one, so nothing is
    // requested.
    if (!BackendClient::IsClientLoggedIn()) return DisplayLoginPage();
    ShowRunning(RetrievingAccountInfo, Checking);
    MobileAccounts::RetrievePlayFabAccountInfo(
        [dialog = Ref<UIPlayFabAuthenticator>(this), desiredPlayFabAccountID](const BackendAnswer& answer) {
            if (!dialog.Live() || dialog->_status != RetrievingAccountInfo) return;
            const std::string_view id = answer.result["AccountInfo"]["PlayFabId"].Text();
            // An empty id never counts as a match, not even when the desired account is empty too.
            // Both cases lead to the login page.
            !id.empty() && id == desiredPlayFabAccountID ? dialog->Close() : dialog->DisplayLoginPage();
        });
}

void UIPlayFabAuthenticator::Close() {
    // The exchange makes a second call return at once, so the owner is told only once. Exiting
    // also stops UpdateControl from acting and makes callbacks still under way drop their answers.
    if (std::exchange(_status, Exiting) == Exiting) return;
    ScreenInput::HideBackButton(0.1f);
    if (onClose_) onClose_(successfullyLoggedDuringThisInstance_);
    Panel::Discard(Owner());
}

// --- Pages

// No page keeps what was typed into it, least of all a password.
void UIPlayFabAuthenticator::ShowOnly(const Ref<Object>& view, Status status) {
    _status = status;
    for (const Ref<Object>& each : {_viewStatus, _viewLogin, _viewRegister, _viewForgot})
        Panel::Show(*each, each == view);
    for (const Ref<TextField>& field :
         {_fieldLoginEmail, _fieldLoginPassword, _fieldRegisterEmail, _fieldRegisterPassword, _fieldForgotEmail}) {
        field->Release();  // its page may still be leaving
        field->SetText("");
    }
    // The status view comes without this sound, since Finish plays its own when the answer
    // arrives.
    if (view != _viewStatus) SFX::PlayGenericMenuClose();
}

void UIPlayFabAuthenticator::DisplayLoginPage() {
    // ShowRunning has hidden the back button for the account check, and that check doesn't pass
    // through Finish, which would bring it back. This must come before ShowOnly, which overwrites
    // the status asked for here.
    if (_status == RetrievingAccountInfo) ScreenInput::ShowBackButton(0.1f);
    ShowOnly(_viewLogin, ShowingLoginPage);
}

void UIPlayFabAuthenticator::DisplayForgotPage() {
    ShowOnly(_viewForgot, ShowingForgotPage);
}

void UIPlayFabAuthenticator::DisplayRegistrationPage() {
    ShowOnly(_viewRegister, ShowingRegistrationPage);
}

// --- Requests

void UIPlayFabAuthenticator::AttemptLogin(const std::string& email, const std::string& password) {
    // Begin is evaluated as an argument, so the running status is set before the request starts.
    // An answer given at once would still find the status it expects.
    MobileAccounts::AttemptPlayFabAuthentication(email, password, Begin(Login, email));
}

void UIPlayFabAuthenticator::AttemptSendResetEmail(const std::string& email) {
    MobileAccounts::AttemptSendResetEmail(email, Begin(Recovery, email));
}

void UIPlayFabAuthenticator::AttemptRegistration(const std::string& email, const std::string& password) {
    MobileAccounts::AttemptPlayFabRegistration(email, password, Begin(Registration, email));
}

// Until the answer comes nobody can go back, and no button offers it.
void UIPlayFabAuthenticator::ShowRunning(Status status, int line) {
    ShowOnly(_viewStatus, status);
    ScreenInput::HideBackButton(0.1f);
    _labelStatus->SetText(GameStrings::Get(SignInTexts, line));
    _labelStatus->SetColor(Black);
    _buttonStatusDismiss->SetActive(false);
}

BackendClient::Callback UIPlayFabAuthenticator::Begin(const Request& request, const std::string& email) {
    ShowRunning(request.running, request.runningLine);
    // The email is captured by value, because the caller's string is gone by the time the answer
    // comes.
    return [dialog = Ref<UIPlayFabAuthenticator>(this), &request, email](const BackendAnswer& answer) {
        if (dialog.Live() && dialog->_status == request.running) dialog->Finish(request, email, answer);
    };
}

void UIPlayFabAuthenticator::Finish(const Request& request, const std::string& email, const BackendAnswer& answer) {
    if (answer.error) {
        // The status view is still up from ShowRunning, so only the text, the colour and the
        // buttons have to change. Leaving the running status is also what lets UpdateControl react
        // to input again.
        _status = request.failed;
        SFX::PlayGenericMenuClose();
        _labelStatus->SetText(Explain(request, *answer.error));
    } else {
        _status = request.succeeded;
        SFX::PlayGenericSelect();
        // Escaped, so that nothing typed into the address is taken for markup by the label.
        _labelStatus->SetText(GameStrings::Get(SignInTexts, request.successLine) + "\n" + Markup::Escape(email));
    }
    _labelStatus->SetColor(answer.error ? Red : Green);
    _buttonStatusDismiss->SetActive(true);
    ScreenInput::ShowBackButton(0.1f);
}

// --- Input

void UIPlayFabAuthenticator::UpdateControl() {
    const bool isDismissed = ScreenInput::Tapped(_buttonStatusDismiss);
    const bool isCancelled = UICancellationOverlayMobile::CheckForTrigger();
    switch (_status) {
        case ShowingSuccessfulLogin:
        case ShowingSuccessfulRegistration:
            // Set before Close, which passes it to the owner, so both ways out report success. A
            // sent recovery email doesn't count, as it signs nobody in.
            successfullyLoggedDuringThisInstance_ = true;
            if (isDismissed || isCancelled) Close();
            return;
        case ShowingLoginError:
        case ShowingRecoveryError:
        case ShowingRegistrationError:
        case ShowingSuccessfulRecovery:
            // Dismissing leads to the login page whichever request it was, even after a failed
            // registration, while cancelling ends the whole dialog.
            if (isDismissed) return DisplayLoginPage();
            if (isCancelled) Close();
            return;
        case ShowingLoginPage:
        case ShowingForgotPage:
        case ShowingRegistrationPage:
            DimButtons();
            // A tapped button wins over a cancel in the same update, so a request that has just
            // begun isn't closed again.
            if (!UpdatePage() && isCancelled) Close();
            return;
        // While a request runs, input is ignored, so a wait ends only with its answer.
        default:
            return;
    }
}

// The golden buttons are pale until what they need has been typed in.
void UIPlayFabAuthenticator::DimButtons() {
    // Spaces alone don't make an email, but they do count in a password. UpdatePage tests the same
    // way, so a pale button does nothing when tapped.
    const auto isFilled = [](const Ref<TextField>& field) { return !Text::Trim(field->Text()).empty(); };
    const auto show = [](const Ref<Object>& button, bool isReady) {
        Group& look = button->GetOrAdd<Group>();
        const auto step = static_cast<float>(Time::Delta() / Panel::Briefly);
        // The alpha moves by the share of Panel::Briefly that has passed and stays between 0.5 and
        // 1. If a frame takes a tenth of that time, a button goes from pale to full in five
        // frames.
        look.SetAlpha(std::clamp(look.GetAlpha() + (isReady ? step : -step), 0.5f, 1.0f));
    };
    show(_buttonLoginLogin, isFilled(_fieldLoginEmail) && !_fieldLoginPassword->Text().empty());
    show(_buttonForgotSend, isFilled(_fieldForgotEmail));
    show(_buttonRegisterRegister, isFilled(_fieldRegisterEmail) && !_fieldRegisterPassword->Text().empty());
}

// Only the buttons of the shown page can be tapped. True when one was. The texts are copied, since the fields are
// emptied when a request begins.
bool UIPlayFabAuthenticator::UpdatePage() {
    // Only emails are trimmed; passwords are sent exactly as typed.
    const auto emailOf = [](const Ref<TextField>& field) { return std::string(Text::Trim(field->Text())); };
    if (ScreenInput::Tapped(_buttonLoginLogin)) {
        const std::string email = emailOf(_fieldLoginEmail), password = _fieldLoginPassword->Text();
        // With a field still empty nothing is sent, but the tap counts as handled and true is
        // returned.
        if (!email.empty() && !password.empty()) AttemptLogin(email, password);
    } else if (ScreenInput::Tapped(_buttonLoginForgot)) {
        DisplayForgotPage();
    } else if (ScreenInput::Tapped(_buttonLoginRegister)) {
        DisplayRegistrationPage();
    } else if (ScreenInput::Tapped(_buttonForgotSend)) {
        if (const std::string email = emailOf(_fieldForgotEmail); !email.empty()) AttemptSendResetEmail(email);
    } else if (ScreenInput::Tapped(_buttonRegisterRegister)) {
        const std::string email = emailOf(_fieldRegisterEmail), password = _fieldRegisterPassword->Text();
        if (!email.empty() && !password.empty()) AttemptRegistration(email, password);
    } else {
        return false;
    }
    return true;
}
