#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"

// The backend's published error codes that the game tells apart, and two for what goes wrong on the way.
enum class PlayFabErrorCode : int32_t {
    ConnectionError = 2,
    JsonParseError = 3,
    InvalidParams = 1000,
    AccountNotFound = 1001,
    InvalidEmailAddress = 1005,
    EmailAddressNotAvailable = 1006,
    InvalidPassword = 1008,
    NotAuthenticated = 1074,
    InvalidEmailOrPassword = 1142,
};

struct BackendError {
    PlayFabErrorCode code{};
    std::string name;  // of the code: letters and digits only, so that it can be shown
    std::string message;
};

// The result of a request, or why there is none.
struct BackendAnswer {
    Json result;
    std::optional<BackendError> error;
};

// Speaks to the backend that keeps accounts and their data. It holds the session of the last login, in memory only:
// after every start the player is signed out, and so he is once the backend no longer knows the session.
class BackendClient {
  public:
    using Callback = std::function<void(const BackendAnswer& answer)>;

    // `fields` is a JSON object. A login sends no session, and its success begins a new one.
    static void Call(std::string_view request, std::string fields, Callback callback);
    static void Login(std::string_view request, std::string fields, Callback callback);

    static bool IsClientLoggedIn();
    static void ForgetSession();
};
