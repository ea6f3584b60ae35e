#pragma once

#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <optional>
#include <semaphore>
#include <string>

#include "engine/core/FileClaim.h"
#include "tools/service/AccountService.h"
#include "tools/service/VoucherService.h"
#include "tools/service/WebServer.h"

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
        double patience = 5;  // seconds that a client has for saying what he wants
        size_t largestValue = 8 << 20;
    };
    // Throws std::runtime_error when it can't begin.
    explicit LoopbackServer(Setup setup);
    ~LoopbackServer();

    std::string Address() const;
    // Of the one that works in that folder, in another process. Empty when there is none.
    static std::string FindAddress(const std::filesystem::path& folder);

  private:
    size_t AllowanceOf(const WebRequest& head) const;
    WebAnswer Answer(const WebRequest& request);
    WebAnswer RedeemVoucher(const std::string& body);
    std::string TicketOf(const WebRequest& request) const;
    bool IsFromThisMachine(const WebRequest& request) const;
    // None when the request is left to be answered properly.
    std::optional<WebAnswer> Misbehave();

    const Setup setup_;
    FileClaim claim_;  // on the folder, and others hear the port from it
    AccountService accounts_;
    VoucherService vouchers_;
    std::binary_semaphore counter_{1};  // one voucher at a time, until its answer is handed over
    std::mutex mutex_;
    std::condition_variable stopping_;
    bool isStopping_ = false;
    WebServer server_;
};
