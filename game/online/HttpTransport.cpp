/*
 * Hands each request to an HttpRequest and lets a routine look at it once a frame, until the
 * caller gets either the answer or an error.
 */
#include "game/online/HttpTransport.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/net/HttpRequest.h"

namespace {

constexpr double SecondsOfPatience = 30;
constexpr size_t LargestAnswer = 9 << 20;  // the largest cloud copy and what is around it

Routine Await(std::unique_ptr<HttpRequest> request, WebTransport::Answered answered) {
    const double end = Time::Now() + SecondsOfPatience;
    // Waits at least one frame, so the caller is never answered from within Post.
    do {
        co_await NextFrame();
    } while (!request->IsDone() && Time::Now() < end);
    WebTransport::Reply reply{.error = "The server did not answer in time"};
    // Asked again, because an answer that arrives in the very last frame still counts.
    if (request->IsDone()) reply = {request->Status(), request->Response(), request->Error()};
    // The finished or abandoned transfer is let go before the callback, which may start another
    // one.
    request.reset();
    answered(reply);
}

}  // namespace

void HttpTransport::Post(Request request, Answered answered) {
    request.headers.emplace_back("Content-Type", "application/json");
    auto transfer = HttpRequest::Start({.method = "POST",
                                        .url = std::move(request.url),
                                        .body = std::move(request.body),
                                        .headers = std::move(request.headers),
                                        .mostBytes = LargestAnswer});
    Routines::Start(Await(std::move(transfer), std::move(answered)));
}
