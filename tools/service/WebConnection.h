#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <string_view>

#include "tools/service/WebRequest.h"

struct WebAnswer {
    static constexpr int ServerError = 500;

    int status = 200;
    std::string body;  // JSON
    // Told once, when there is nothing left to try: whether all of it went to somebody who was still there.
    std::function<void(bool isDelivered)> settle;

    void AddHead();  // in front of the body, which takes its time where that is large
};

// One client's connection, for one request and its answer. It never waits: whoever owns it asks it to go on when there
// is something to read, or room to write.
class WebConnection {
  public:
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    // How many bytes somebody may send, which the request's head decides.
    using Allowance = std::function<size_t(const WebRequest& head)>;

    WebConnection(int socket, Seconds patience);
    ~WebConnection();
    WebConnection(const WebConnection&) = delete;
    WebConnection& operator=(const WebConnection&) = delete;

    enum class State { Reading, Whole, Writing, Over };
    State GetState() const { return state_; }
    int Socket() const { return socket_; }
    // Between the two it is not waited for, but waits itself.
    bool IsWaitedFor() const { return state_ == State::Reading || state_ == State::Writing; }
    Clock::time_point Began() const { return began_; }
    Clock::time_point End() const { return end_; }
    size_t Held() const { return head_.size() + request_.body.size() + answer_.body.size(); }

    void Read(const Allowance& allowance);
    const WebRequest& Request() const { return request_; }
    void Answer(WebAnswer answer);  // with its head
    void Write();
    bool HasClientLeft() const;

  private:
    void ReadHead(const Allowance& allowance);
    void TakeBody(std::string_view bytes);
    void Settle(bool isDelivered);
    void Allow(size_t bytes);

    int socket_;
    Seconds patience_;
    State state_ = State::Reading;
    Clock::time_point began_, end_;  // when it began to be waited for, and for how long it is
    std::string head_;
    WebRequest request_;
    bool isKept_ = false;  // the body
    size_t missing_ = 0;   // of it
    WebAnswer answer_;
    size_t written_ = 0;
};
