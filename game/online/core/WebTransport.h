#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// Carries the account backend's requests. The game sends them over HTTP; tests answer them by themselves.
class WebTransport {
  public:
    struct Request {
        std::string url;
        std::string body;  // JSON, sent with POST
        std::vector<std::pair<std::string, std::string>> headers;
    };
    struct Reply {
        int status = 0;  // 0 when no whole answer came
        std::string body;
        std::string error;
    };
    using Answered = std::function<void(const Reply& reply)>;

    virtual ~WebTransport() = default;
    // Answers exactly once, on the main thread, and within a limited time.
    virtual void Post(Request request, Answered answered) = 0;

    static inline std::unique_ptr<WebTransport> current;
};
