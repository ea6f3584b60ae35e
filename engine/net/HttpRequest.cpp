/*
 * Runs web requests side by side on one shared libcurl multi handle, without threads of its own.
 * Start sets up a Transfer and adds it to that handle; StepAll moves all of them on and lets
 * Finish record how each one ended. Results are therefore ready only after a StepAll that finds
 * the transfer finished, or at once if no handle could be made. Scripted runs let StepAll wait for
 * answers.
 */
#include "engine/net/HttpRequest.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <chrono>
#include <cstring>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::chrono::seconds PatienceOfScripts(8);
constexpr int MillisecondsOfPoll = 20;

// All transfers of the program, made with the first request: the library takes a while to wake up. Never taken down,
// since a request may outlive everything else.
CURLM* transfers = nullptr;

bool isScripted = false;
// Shared by all requests: each start moves it to eight seconds from then.
Clock::time_point awaitedUntil;

// As the library itself reads the address, so that no other reading can smuggle a host past it.
bool IsLoopback(const std::string& url) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), curl_url_cleanup);
    char* host = nullptr;
    // An address that can't be read counts as remote, which leaves it https only.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return false;
    if (curl_url_get(parts.get(), CURLUPART_HOST, &host, 0) != CURLUE_OK) return false;
    const std::string name = host;
    curl_free(host);
    return name == "127.0.0.1" || name == "[::1]" || name == "localhost";
}

}  // namespace

// The library keeps pointers to this object, its body, its header list and its error buffer, so it
// must stay at one address until the handle is gone.
struct HttpRequest::Transfer {
    Options options;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    bool isDone = false;
    int status = 0;
    std::string error;
    std::string response;
    char reason[CURL_ERROR_SIZE] = "";

    ~Transfer() {
        if (handle != nullptr) {
            // Destroying a request that still runs cancels it. The handle leaves the shared set
            // before it is freed, and the headers and body it points to go after it.
            curl_multi_remove_handle(transfers, handle);
            curl_easy_cleanup(handle);
        }
        curl_slist_free_all(headers);
        explicit_bzero(options.body.data(), options.body.size());  // it may hold a password
    }

    static size_t Receive(char* bytes, size_t, size_t count, void* transfer);
    void SetUp();
    void SetMethod();
    void Finish(CURLcode result);
};

size_t HttpRequest::Transfer::Receive(char* bytes, size_t, size_t count, void* transfer) {
    Transfer& self = *static_cast<Transfer*>(transfer);
    // Written as a subtraction so that no sum can overflow; the response never grows past
    // mostBytes, so the difference isn't negative. With 900 of 1000 bytes filled, 101 more are
    // refused. Taking 0 bytes makes the library stop with CURLE_WRITE_ERROR, which Finish turns
    // into a message.
    if (count > self.options.mostBytes - self.response.size()) return 0;
    self.response.append(bytes, count);
    return count;
}

void HttpRequest::Transfer::SetUp() {
    const bool isLocal = IsLoopback(options.url);
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_URL, options.url.c_str());
    // Plain http is allowed to this machine alone; elsewhere the library refuses it.
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, isLocal ? "http,https" : "https");
    if (isLocal) curl_easy_setopt(handle, CURLOPT_PROXY, "");
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // The option wants milliseconds: 2.5 seconds become 2500.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(options.timeout * 1000));
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, reason);
    SetMethod();

    // Without this a large body waits a second for servers that never say "continue".
    headers = curl_slist_append(headers, "Expect:");
    for (const auto& [name, value] : options.headers) {
        // An empty value has a form of its own; "name:" would take the header out.
        const std::string line = value.empty() ? name + ";" : name + ": " + value;
        headers = curl_slist_append(headers, line.c_str());
    }
    // The library doesn't copy the list, so it is kept until the destructor.
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

void HttpRequest::Transfer::SetMethod() {
    if (options.method == "HEAD") {
        curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
    } else if (options.method != "GET" || !options.body.empty()) {
        // Post fields make the request a POST, and other methods then only replace the word, even
        // a GET that has a body. The size is given because a body may contain zero bytes. The
        // bytes aren't copied but read from options.
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(options.body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, options.body.data());
        if (options.method != "POST") curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, options.method.c_str());
    }
}

void HttpRequest::Transfer::Finish(CURLcode result) {
    long code = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &code);
    status = static_cast<int>(code);
    if (result == CURLE_WRITE_ERROR) {
        // A status may have arrived before the transfer broke off; 0 tells such a failure from an
        // answer.
        status = 0;
        error = "The answer is too long";
    } else if (result != CURLE_OK) {
        status = 0;
        error = reason[0] != '\0' ? reason : curl_easy_strerror(result);
    } else if (status >= 300) {
        // Here status and response stay readable beside the error, as with a 404. Redirects aren't
        // followed, so a 302 ends here too.
        error = fmt::format("The server answered with status {}", status);
    }
    isDone = true;
}

HttpRequest::HttpRequest() = default;

HttpRequest::~HttpRequest() = default;

std::unique_ptr<HttpRequest> HttpRequest::Start(Options options) {
    if (transfers == nullptr) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        transfers = curl_multi_init();
    }
    std::unique_ptr<HttpRequest> request(new HttpRequest);
    request->transfer_ = std::make_unique<Transfer>();
    Transfer& transfer = *request->transfer_;
    // Moved to its final place before SetUp hands out pointers into it.
    transfer.options = std::move(options);
    transfer.handle = curl_easy_init();
    if (transfer.handle == nullptr) {
        // Callers get a request even now, one that is already done and has an error.
        transfer.error = "No transfer could be made";
        transfer.isDone = true;
        return request;
    }
    transfer.SetUp();
    curl_multi_add_handle(transfers, transfer.handle);
    awaitedUntil = Clock::now() + PatienceOfScripts;
    return request;
}

bool HttpRequest::IsDone() const {
    return transfer_->isDone;
}

const std::string& HttpRequest::Error() const {
    return transfer_->error;
}

int HttpRequest::Status() const {
    return transfer_->status;
}

const std::string& HttpRequest::Response() const {
    return transfer_->response;
}

void HttpRequest::SetScripted(bool scripted) {
    isScripted = scripted;
}

void HttpRequest::StepAll() {
    if (transfers == nullptr) return;
    int running = 0;
    curl_multi_perform(transfers, &running);
    // Otherwise a step never waits. Scripts stay here until nothing runs or the time since the
    // latest start is used up; what still runs then goes on in later steps.
    while (isScripted && running > 0 && Clock::now() < awaitedUntil) {
        curl_multi_poll(transfers, nullptr, 0, MillisecondsOfPoll, nullptr);
        curl_multi_perform(transfers, &running);
    }
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(transfers, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        // Leads from the library's handle back to the Transfer that SetUp stored with it.
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
}
