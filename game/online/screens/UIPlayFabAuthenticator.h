#pragma once

#include <functional>
#include <string>

#include "engine/interface/TextField.h"
#include "engine/text/Label.h"
#include "game/online/core/BackendClient.h"

// The dialog in which the player signs in, makes an account, or asks for a new password. Its owner hands it the input.
class UIPlayFabAuthenticator : public Registered<UIPlayFabAuthenticator> {
  public:
    static void Declare(Fields<UIPlayFabAuthenticator>& fields);
    using OnClose = std::function<void(bool successfullyLogged)>;

    // It closes at once when the desired account, unless that is empty, is signed in already.
    void Show(const std::string& desiredPlayFabAccountID, OnClose onClose);
    void UpdateControl();
    // It destroys itself.
    void Close();

    void DisplayLoginPage();
    void DisplayForgotPage();
    void DisplayRegistrationPage();
    void AttemptLogin(const std::string& email, const std::string& password);
    void AttemptSendResetEmail(const std::string& email);
    void AttemptRegistration(const std::string& email, const std::string& password);

    enum class Status {
        Idle,
        RetrievingAccountInfo,
        ShowingLoginPage,
        ShowingForgotPage,
        ShowingRegistrationPage,
        AttemptingLogin,
        AttemptingRecoveryEmail,
        AttemptingRegistration,
        ShowingLoginError,
        ShowingRecoveryError,
        ShowingRegistrationError,
        ShowingSuccessfulLogin,
        ShowingSuccessfulRecovery,
        ShowingSuccessfulRegistration,
        Exiting
    };
    Status _status = Status::Idle;

    Ref<Object> _viewStatus, _viewLogin, _viewRegister, _viewForgot;
    Ref<Label> _labelStatus;
    Ref<TextField> _fieldLoginEmail, _fieldLoginPassword, _fieldRegisterEmail, _fieldRegisterPassword,
        _fieldForgotEmail;
    Ref<Object> _buttonLoginLogin, _buttonLoginForgot, _buttonLoginRegister, _buttonRegisterRegister, _buttonForgotSend;
    Ref<Object> _buttonStatusDismiss;

    struct Request;  // the statuses and texts of one kind of request

  private:
    void ShowOnly(const Ref<Object>& view, Status status);
    void ShowRunning(Status status, int line);
    BackendClient::Callback Begin(const Request& request, const std::string& email);
    void Finish(const Request& request, const std::string& email, const BackendAnswer& answer);
    bool UpdatePage();
    void DimButtons();

    OnClose onClose_;
    bool successfullyLoggedDuringThisInstance_ = false;
};
