/*
 * Sends hand-built HTTP requests over plain sockets and splits the replies into status and body.
 * The constructor takes host and port from the printed address; each Send opens a connection of
 * its own, writes the text made by RequestOf and reads until the other side closes. Post, PostAs
 * and Redeem are built on Send and return parsed JSON or a number.
 */
#pragma once

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <string>
#include <string_view>

#include "engine/core/Json.h"

// Speaks HTTP to a service on this machine, as rudely as a test likes.
class WebClient {
  public:
    // What the service prints when it starts.
    explicit WebClient(std::string_view address)
        : host_(address.substr(address.rfind('/') + 1)), port_(std::stoi(host_.substr(host_.rfind(':') + 1))) {}

    int Connect() const {
        // Connects to the loopback interface whatever host was printed; that name is used only for
        // the Host header.
        const sockaddr_in address{.sin_family = AF_INET,
                                  .sin_port = htons(static_cast<uint16_t>(port_)),
                                  .sin_addr = {htonl(INADDR_LOOPBACK)}};
        const int client = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        // Limits every single send and receive to 30 seconds, so a silent service fails a test
        // instead of hanging it.
        const timeval patience{.tv_sec = 30};
        setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(client, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
        return connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0 ? client : -1;
    }

    struct Reply {
        int status = 0;  // 0 when there is none
        std::string body;
        // An empty body gives an empty Json and isn't parsed.
        Json Object() const { return body.empty() ? Json() : Json::Parse(body, "the reply"); }
    };
    // `headers` are whole lines. One of them may take the place of the host.
    Reply Send(std::string_view method, std::string_view path, std::string_view body,
               std::string_view headers = "") const {
        const int client = Connect();
        const std::string request = RequestOf(method, path, body, headers);
        for (size_t sent = 0; sent < request.size();) {
            // One call may take only part of the request. MSG_NOSIGNAL turns a closed connection
            // into an error; otherwise SIGPIPE would end the test program.
            const ssize_t count = send(client, request.data() + sent, request.size() - sent, MSG_NOSIGNAL);
            // Goes on to read all the same, because a service may answer and close before it has
            // taken the whole request.
            if (count <= 0) break;
            sent += static_cast<size_t>(count);
        }
        std::string reply;
        std::array<char, 1 << 16> bytes;
        // Ends when the service closes the connection, on an error or after the timeout.
        // Content-Length in the reply is not looked at.
        for (ssize_t count; (count = recv(client, bytes.data(), bytes.size(), 0)) > 0;)
            reply.append(bytes.data(), static_cast<size_t>(count));
        close(client);
        const size_t head = reply.find("\r\n\r\n");
        if (head == std::string::npos) return {};
        // The number after the first space is the status: "HTTP/1.1 404 Not Found" gives 404. The
        // body starts after the four characters of the blank line.
        return {std::stoi(reply.substr(reply.find(' '))), reply.substr(head + 4)};
    }
    std::string RequestOf(std::string_view method, std::string_view path, std::string_view body,
                          std::string_view headers = "") const {
        // A Host line from the caller replaces the usual one, so the request never carries both.
        const std::string host = headers.find("Host:") == std::string::npos ? "Host: " + host_ + "\r\n" : "";
        return fmt::format("{} {} HTTP/1.1\r\n{}{}Content-Length: {}\r\n\r\n{}", method, path, host, headers,
                           body.size(), body);
    }

    Json Post(std::string_view request, std::string_view body, std::string_view ticket = "") const {
        const std::string header = ticket.empty() ? "" : fmt::format("X-Authorization: {}\r\n", ticket);
        return Send("POST", fmt::format("/Client/{}", request), body, header).Object();
    }
    // For requests that need no session.
    Json PostAs(std::string_view email, std::string_view password, std::string_view request) const {
        // Doubled braces are how fmt writes a single one.
        return Post(request, fmt::format(R"({{"TitleId":"t","Email":"{}","Password":"{}"}})", email, password));
    }
    // What the service says to a voucher's code; -1 when it doesn't care to.
    int32_t Redeem(std::string_view code, std::string_view headers = "") const {
        const std::string body = fmt::format(R"({{"voucherCode":"{}"}})", code);
        // A reply without a body or without a number as its result ends up as -1.
        return Send("PUT", "/api/Function_Redeem", body, headers).Object()["result"].Int(-1);
    }

  private:
    std::string host_;
    int port_;
};
