/*
 * Talks to the account backend and turns whatever comes back into a BackendAnswer, which holds
 * either a result or an error. Login and Call both go through Send, and ReadReply sorts the reply.
 * The session is one ticket shared by the whole program: Login stores it, Call sends it along, and
 * an answer saying it is no longer valid clears it.
 */
#include "game/online/core/BackendClient.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/online/core/OnlineSettings.h"
#include "game/online/core/WebTransport.h"

namespace {

constexpr int StatusOK = 200;
constexpr size_t LongestErrorName = 64;
constexpr size_t LongestErrorMessage = 300;
constexpr size_t LongestTicket = 4096;

// Empty means that nobody is logged in.
std::string sessionTicket;

BackendAnswer Unreachable(std::string message) {
    return {{}, BackendError{PlayFabErrorCode::ConnectionError, "ConnectionError", std::move(message)}};
}

BackendAnswer Unreadable() {
    return {{}, BackendError{PlayFabErrorCode::JsonParseError, "JsonParseError", "The answer could not be read"}};
}

bool IsErrorName(std::string_view name) {
    // The letter is unsigned because isalnum must not get a negative value, and the limit of 0x80
    // keeps out letters that a locale might add.
    const auto isPlain = [](unsigned char letter) { return letter < 0x80 && std::isalnum(letter); };
    return !name.empty() && name.size() <= LongestErrorName && std::ranges::all_of(name, isPlain);
}

// It goes into a header, where a line break would begin another one.
bool IsTicket(std::string_view ticket) {
    const auto isVisible = [](char letter) { return letter > ' ' && letter <= '~'; };
    return !ticket.empty() && ticket.size() <= LongestTicket && std::ranges::all_of(ticket, isVisible);
}

// Messages are logged, so one that repeats a secret of its request loses it.
std::string WithoutSecrets(std::string message, const std::vector<std::string>& secrets) {
    // Secrets go before the text is cut, since one lying across the cut would no longer match and
    // its beginning would stay. The cut counts bytes and can split a character, so MakeValid comes
    // last.
    for (const std::string& secret : secrets) {
        if (!secret.empty()) message = Text::Replace(message, secret, "***");
    }
    return Text::MakeValid(std::string_view(message).substr(0, LongestErrorMessage));
}

// Whatever else comes with status 200 was said by somebody else: the sign-in page of a café, say.
bool IsResult(int status, const Json& root) {
    return status == StatusOK && root["code"].Int() == StatusOK && root["data"].IsObject();
}

BackendAnswer ReadReply(const WebTransport::Reply& reply, const std::vector<std::string>& secrets) {
    // Status 0 means that no HTTP answer came at all, so only the transport can say why.
    if (reply.status == 0) return Unreachable(reply.error);
    const Json root = reply.body.empty() ? Json() : Json::Parse(reply.body, "the backend's answer");
    if (IsResult(reply.status, root)) return {root["data"]};
    const int32_t code = root["errorCode"].Int();
    // Without an error code the backend itself has refused nothing. The transport's error is
    // passed on if there is one, or else the answer counts as unreadable.
    if (code == 0) return reply.error.empty() ? Unreadable() : Unreachable(reply.error);
    const std::string name = root["error"].String();
    // A name with anything but plain letters and digits is replaced by its code, so code 1001 with
    // the name "a b" is called "1001".
    return {{},
            BackendError{static_cast<PlayFabErrorCode>(code), IsErrorName(name) ? name : std::to_string(code),
                         WithoutSecrets(root["errorMessage"].String(), secrets)}};
}

void Send(std::string_view name, std::string fields, const std::string& ticket, BackendClient::Callback callback) {
    // Here the callback runs before Send returns, so callers must be ready for an answer at once.
    if (OnlineSettings::accountAddress.empty() || !WebTransport::current)
        return callback(Unreachable("No address is set for accounts"));
    std::vector<std::string> secrets = {ticket};
    // A request without a ticket is a login, whose secret is the password. It is read here because
    // the next line moves the fields away.
    if (ticket.empty()) secrets.push_back(Json::Parse(fields, name)["Password"].String());
    WebTransport::Request request{fmt::format("{}/Client/{}", OnlineSettings::accountAddress, name), std::move(fields)};
    if (!ticket.empty()) request.headers.emplace_back("X-Authorization", ticket);
    WebTransport::current->Post(std::move(request),
                                [secrets, callback = std::move(callback)](const WebTransport::Reply& reply) {
                                    callback(ReadReply(reply, secrets));
                                });
}

}  // namespace

void BackendClient::Call(std::string_view request, std::string fields, Callback callback) {
    // Keeps the ticket the request was sent with. If A has expired but B has been stored
    // meanwhile, the two differ and B stays.
    const auto answered = [ticket = sessionTicket, callback = std::move(callback)](const BackendAnswer& answer) {
        const bool hasExpired = answer.error && answer.error->code == PlayFabErrorCode::NotAuthenticated;
        if (hasExpired && ticket == sessionTicket) ForgetSession();  // another login may have come between
        callback(answer);
    };
    Send(request, std::move(fields), sessionTicket, answered);
}

void BackendClient::Login(std::string_view request, std::string fields, Callback callback) {
    Send(request, std::move(fields), "", [callback = std::move(callback)](const BackendAnswer& answer) {
        // A failed login leaves an earlier session as it was.
        if (answer.error) return callback(answer);
        const std::string_view ticket = answer.result["SessionTicket"].Text();
        if (!IsTicket(ticket)) return callback(Unreadable());
        // Stored before the callback, which may therefore send its first Call right away.
        sessionTicket = ticket;
        callback(answer);
    });
}

bool BackendClient::IsClientLoggedIn() {
    return !sessionTicket.empty();
}

void BackendClient::ForgetSession() {
    sessionTicket.clear();
}
