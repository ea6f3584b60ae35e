#pragma once

#include <condition_variable>
#include <filesystem>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "tools/service/AccountService.h"
#include "tools/service/VoucherService.h"

namespace httplib {
class Server;
struct Request;
struct Response;
}  // namespace httplib

// Serves accounts and vouchers over HTTP for as long as it exists, to programs on this machine only: it listens on
// 127.0.0.1, and refuses what a web page could have sent.
class LoopbackServer {
  public:
    // For trying the game against a bad server: no answer, an empty one, one that is no object, status 500, sessions
    // that have run out as soon as they have begun.
    enum class Answers { Proper, Silent, Empty, Garbled, Error, Expired };
    struct Setup {
        std::filesystem::path folder;  // that keeps its state
        std::string codes;             // the text of the vouchers
        int port = 0;                  // 0 takes a free one
        Answers answers = Answers::Proper;
        double delay = 0;     // seconds before each answer
        double patience = 5;  // seconds for which one client may keep it waiting in all
        size_t largestValue = 8 << 20;
    };
    // Throws std::runtime_error when it can't begin.
    explicit LoopbackServer(Setup setup);
    ~LoopbackServer();

    std::string Address() const;

  private:
    void AddRoutes();
    void RedeemVoucher(const std::string& body, httplib::Response& response);
    bool IsFromThisMachine(const httplib::Request& request) const;
    // Whether the request is left to be answered properly.
    bool Behave(httplib::Response& response);

    Setup setup_;
    AccountService accounts_;
    VoucherService vouchers_;
    std::mutex mutex_;    // one request at a time reaches the accounts
    std::mutex counter_;  // and one the vouchers, until its answer is handed over
    std::condition_variable stopping_;
    bool isStopping_ = false;
    std::unique_ptr<httplib::Server> server_;
    std::thread thread_;
};
