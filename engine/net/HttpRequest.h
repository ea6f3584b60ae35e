#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

// One request to a web service. It makes progress once a frame on the main thread; dropping the handle aborts it.
class HttpRequest {
  public:
    struct Options {
        std::string method = "GET";
        std::string url;
        std::string body;
        std::vector<std::pair<std::string, std::string>> headers;
        double timeout = 0;  // seconds; 0 for none
    };
    static std::unique_ptr<HttpRequest> Start(Options options);
    ~HttpRequest();

    bool IsDone() const;
    // Empty after success; a transport failure or a status of 400 and above says why.
    const std::string& Error() const;
    int Status() const;
    const std::string& Response() const;

    // Called by the frame loop in its second step.
    static void StepAll();

  private:
    HttpRequest();
    struct Transfer;
    std::unique_ptr<Transfer> transfer_;
};
