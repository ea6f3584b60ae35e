#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "tools/service/WebConnection.h"

// Answers HTTP requests that come from this machine, one a connection. A single thread gathers all requests and hands
// out all answers; only a whole request takes one of the others. So whoever says nothing, or little, keeps nobody
// waiting, and when places or memory run out, he is the one who has to leave.
class WebServer {
  public:
    struct Setup {
        int port = 0;  // 0 takes a free one
        WebConnection::Seconds patience{5};
        WebConnection::Allowance allowance;  // on the thread that serves everybody, so it must be quick
        std::function<WebAnswer(const WebRequest& request)> answer;  // on any of the others
        // Such requests take half of them at most, so that everything else is answered meanwhile.
        std::function<bool(const WebRequest& request)> isLarge;
    };
    // Takes its port, and throws std::runtime_error when somebody else has it. Whoever comes now waits for Start.
    explicit WebServer(Setup setup);
    void Start();
    // Answers what it has begun to work on.
    ~WebServer();
    WebServer(const WebServer&) = delete;
    WebServer& operator=(const WebServer&) = delete;

    int Port() const { return setup_.port; }

  private:
    void Serve();
    void Wait();
    void Accept();
    void Step(WebConnection& connection);
    void TakeAnswers();
    void MakeRoom();
    bool DropSlowest();
    void Work(bool takesLarge);
    WebAnswer AnswerOf(const WebRequest& request) const;
    void Ring() const;

    Setup setup_;
    int listener_ = -1;
    int bell_ = -1;  // ends the wait of the thread that serves
    std::vector<std::unique_ptr<WebConnection>> connections_;

    std::mutex mutex_;  // for what follows
    std::condition_variable work_;
    std::deque<WebConnection*> asked_, askedForMuch_;
    std::vector<std::pair<WebConnection*, WebAnswer>> answered_;
    bool isClosing_ = false, isClosed_ = false;

    std::vector<std::thread> workers_;
    std::thread thread_;
};
