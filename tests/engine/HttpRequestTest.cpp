/*
 * Runs HttpRequest against a small web server on a thread of its own and checks what is sent, what
 * comes back and how failures are told. A test starts a request with a path that picks the answer,
 * and Finish drives it on the test's thread through StepAll until it is done. The server keeps the
 * last request it read, shared between the two threads under a mutex. Each test declares its
 * Server first, so the requests are destroyed before it and no open connection keeps its thread
 * from ending.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <mutex>
#include <thread>

#include "engine/net/HttpRequest.h"

namespace {

// A web server of one connection at a time on the loopback. It answers by path and keeps what it was sent.
class Server {
  public:
    Server() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        // The address starts out as zeros, so the port is 0 and the system picks a free one.
        // getsockname then reads back which one it was, for the URL.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        // Listening begins before the thread does, so a client that connects early waits in the
        // queue instead of being turned away.
        listen(socket_, 8);
        thread_ = std::thread([this] { Serve(); });
    }
    ~Server() {
        // The shutdown makes the blocked accept fail, which ends the loop in Serve. The socket is
        // closed only after the join, so the thread never works on a closed descriptor.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string Url(const std::string& path) const { return url_ + path; }
    // Returns a copy made under the lock, as the server's thread may replace the text at any
    // moment.
    std::string Received() {
        std::lock_guard lock(mutex_);
        return received_;
    }

  private:
    void Serve() {
        // The close stands in the loop's last clause so that it also runs after the continue
        // below.
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            const std::string request = ReadRequest(client);
            // From "GET /good HTTP/1.1" the first cut leaves "GET /good" and the second "/good".
            const std::string path = request.substr(0, request.find(" HTTP")).substr(request.find('/'));
            {
                // Stored before the answer goes out, so a test that has its answer can already
                // read the request.
                std::lock_guard lock(mutex_);
                received_ = request;
            }
            char byte;
            if (path == "/silent") {
                // Reads until the client closes its end and never answers. Until then no other
                // connection gets its turn.
                while (recv(client, &byte, 1, 0) > 0) {
                }
                continue;
            }
            const std::string answer = Answers().contains(path) ? Answers().at(path) : Answers().at("/missing");
            // With MSG_NOSIGNAL, a client that has gone makes send fail instead of ending the
            // process with SIGPIPE.
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }

    // Collects the request until the blank line after the headers and as many body bytes as
    // Content-Length names have arrived. A length counts only if it stands before that blank line;
    // without one the body is taken as empty.
    static std::string ReadRequest(int client) {
        std::string request;
        char buffer[4096];
        while (true) {
            const size_t head = request.find("\r\n\r\n");
            const size_t length = request.find("Content-Length: ");
            // The name with its colon and space is 16 characters long, and the number follows.
            const size_t body = length < head ? std::stoul(request.substr(length + 16)) : 0;
            if (head != std::string::npos && request.size() >= head + 4 + body) return request;
            const ssize_t count = recv(client, buffer, sizeof buffer, 0);
            // The added slash gives Serve something to find even when nothing arrived; without one
            // its substr would throw.
            if (count <= 0) return request + "/";
            request.append(buffer, count);
        }
    }

    static const std::map<std::string, std::string>& Answers() {
        // The body of /good is 12 bytes but 11 characters, as é takes two bytes in UTF-8. The
        // answer of /torn promises 100 bytes and ends after 4.
        static const std::map<std::string, std::string> answers = {
            {"/good", "HTTP/1.1 200 OK\r\nContent-Length: 12\r\nConnection: close\r\n\r\n{\"ok\": \"é\"}"},
            {"/moved", "HTTP/1.1 302 Found\r\nLocation: /good\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"},
            {"/file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"},
            {"/missing", "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\nConnection: close\r\n\r\nnone"},
            {"/torn", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\nConnection: close\r\n\r\nhalf"},
        };
        return answers;
    }

    int socket_;
    std::string url_;
    std::thread thread_;
    std::mutex mutex_;
    std::string received_;
};

// Steps the requests for at most 5,000 rounds of a millisecond or more, so a stuck one fails the
// test instead of hanging it. A request must not be done before the first step, not even one with
// an unusable address.
void Finish(const HttpRequest& request) {
    EXPECT_FALSE(request.IsDone());
    for (int frame = 0; frame < 5000 && !request.IsDone(); ++frame) {
        HttpRequest::StepAll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(request.IsDone());
}

}  // namespace

TEST(HttpRequestTest, SendsWhatItWasGivenAndReadsTheAnswer) {
    Server server;
    const auto get = HttpRequest::Start({.url = server.Url("/good")});
    Finish(*get);
    EXPECT_EQ(get->Error(), "");
    EXPECT_EQ(get->Status(), 200);
    EXPECT_EQ(get->Response(), "{\"ok\": \"é\"}");

    const auto put = HttpRequest::Start({.method = "PUT",
                                         .url = server.Url("/good"),
                                         .body = R"({"voucherCode":"123456789"})",
                                         .headers = {{"Content-Type", "application/json"}, {"X-Empty", ""}}});
    Finish(*put);
    const std::string sent = server.Received();
    EXPECT_TRUE(sent.starts_with("PUT /good HTTP/1.1\r\n")) << sent;
    EXPECT_TRUE(sent.ends_with("\r\n\r\n{\"voucherCode\":\"123456789\"}")) << sent;
    EXPECT_NE(sent.find("Content-Type: application/json\r\n"), std::string::npos);
    EXPECT_NE(sent.find("X-Empty:"), std::string::npos);

    // Far larger than the server's buffer of 4,096 bytes, so the body has to arrive in many pieces
    // and still be whole.
    const std::string large(300000, 'x');
    const auto post = HttpRequest::Start({.method = "POST", .url = server.Url("/good"), .body = large});
    Finish(*post);
    EXPECT_EQ(post->Error(), "");
    EXPECT_TRUE(server.Received().starts_with("POST ") && server.Received().ends_with("\r\n\r\n" + large));
}

TEST(HttpRequestTest, FailuresSayWhy) {
    Server server;
    const auto missing = HttpRequest::Start({.url = server.Url("/missing")});
    Finish(*missing);
    EXPECT_EQ(missing->Status(), 404);
    EXPECT_NE(missing->Error(), "");
    EXPECT_EQ(missing->Response(), "none");

    for (const std::string& url : {server.Url("/torn"), server.Url("/file"), std::string("http://127.0.0.1:1/"),
                                   std::string("file:///etc/passwd"), std::string("no address")}) {
        const auto request = HttpRequest::Start({.url = url});
        Finish(*request);
        EXPECT_NE(request->Error(), "") << url;
        // A local password file would contain the word root, so its absence shows that no file was
        // read in place of a web page.
        EXPECT_EQ(request->Response().find("root"), std::string::npos);
    }
}

TEST(HttpRequestTest, NothingGoesElsewhereAndNothingEndlessComesBack) {
    Server server;
    const auto moved = HttpRequest::Start({.url = server.Url("/moved")});
    Finish(*moved);
    EXPECT_EQ(moved->Status(), 302);
    EXPECT_NE(moved->Error(), "");

    // The answer has 12 bytes and only 5 are allowed.
    const auto large = HttpRequest::Start({.url = server.Url("/good"), .mostBytes = 5});
    Finish(*large);
    EXPECT_EQ(large->Error(), "The answer is too long");

    for (const char* url : {"http://127.0.0.2:1/", "http://localhost@127.0.0.2:1/"}) {
        const auto plain = HttpRequest::Start({.url = url});
        Finish(*plain);
        EXPECT_NE(plain->Error().find("Protocol"), std::string::npos) << plain->Error();
    }
}

TEST(HttpRequestTest, TimesOutAndCanBeDropped) {
    Server server;
    const auto slow = HttpRequest::Start({.url = server.Url("/silent"), .timeout = 0.05});
    Finish(*slow);
    EXPECT_NE(slow->Error(), "");

    auto dropped = HttpRequest::Start({.url = server.Url("/silent")});
    const auto other = HttpRequest::Start({.url = server.Url("/good")});
    while (!server.Received().starts_with("GET /silent")) HttpRequest::StepAll();
    HttpRequest::StepAll();
    // If the silent request holds the server's only turn, the other one can finish only once
    // dropping it has closed its connection.
    dropped = nullptr;
    Finish(*other);
    EXPECT_EQ(other->Error(), "");
}
