#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

// One request to a web service. It makes progress once a frame on the main thread; dropping the handle aborts it.
// What it carries goes to the given address alone: redirects are not followed, and plain http reaches only this
// machine.
class HttpRequest {
  public:
    struct Options {
        std::string method = "GET";
        std::string url;
        std::string body;
        std::vector<std::pair<std::string, std::string>> headers;
        double timeout = 0;           // seconds; 0 for none
        size_t mostBytes = 16 << 20;  // of the answer, once it is unpacked
    };
    static std::unique_ptr<HttpRequest> Start(Options options);
    ~HttpRequest();

    bool IsDone() const;
    // Empty after success; a transport failure or a status of 300 and above says why.
    const std::string& Error() const;
    int Status() const;  // 0 unless a whole answer came
    const std::string& Response() const;

    // Called by the frame loop in its second step.
    static void StepAll();
    // In scripted runs game time would outrun every server. There a step waits for the answers, a few real seconds for
    // each request at most.
    static void SetScripted(bool scripted);

  private:
    HttpRequest();
    struct Transfer;
    std::unique_ptr<Transfer> transfer_;
};
