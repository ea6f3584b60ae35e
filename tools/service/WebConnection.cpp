/*
 * Takes one request in and sends one answer out over a socket, in steps that don't block. Read
 * gathers the head until its empty line, then the body, and leaves the state at Whole; Answer puts
 * in the reply, and Write sends as much as the socket takes until nothing is left. Deadlines are
 * set here, but the owner has to enforce them. An answer's settle is called once at most, by Write
 * at the end or else by the destructor.
 */
#include "tools/service/WebConnection.h"

#include <fmt/format.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <utility>

namespace {

constexpr size_t LongestHead = 16 << 10;
constexpr std::string_view HeadEnd = "\r\n\r\n";
// Large bodies get more time, as much as a poor line needs.
constexpr double BytesPerSecond = 256 << 10;

// After a wait that ended for no reason.
bool MayTryAgain() {
    return errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR;
}

}  // namespace

void WebAnswer::AddHead() {
    // The length is taken before the head goes in, so a second call would count the first head as
    // body.
    body.insert(0, fmt::format("HTTP/1.1 {} \r\nContent-Type: application/json\r\nContent-Length: {}\r\n"
                               "Connection: close\r\n\r\n",
                               status, body.size()));
}

WebConnection::WebConnection(int socket, Seconds patience) : socket_(socket), patience_(patience) {
    Allow(0);
}

WebConnection::~WebConnection() {
    Settle(false);
    shutdown(socket_, SHUT_RDWR);
    close(socket_);
}

// By the clock, however busy he keeps the line.
void WebConnection::Allow(size_t bytes) {
    began_ = Clock::now();
    // With 5 s of patience, a body of 1 MiB gets 5 + 4 = 9 s.
    const Seconds time = patience_ + Seconds(static_cast<double>(bytes) / BytesPerSecond);
    end_ = began_ + std::chrono::duration_cast<Clock::duration>(time);
}

void WebConnection::Read(const Allowance& allowance) {
    std::array<char, 1 << 16> bytes;
    const ssize_t count = recv(socket_, bytes.data(), bytes.size(), MSG_DONTWAIT);
    if (count < 0 && MayTryAgain()) return;
    if (count <= 0) {
        state_ = State::Over;
        return;
    }
    const std::string_view read(bytes.data(), static_cast<size_t>(count));
    if (!request_.method.empty()) return TakeBody(read);
    head_ += read;
    ReadHead(allowance);
}

void WebConnection::ReadHead(const Allowance& allowance) {
    const size_t end = head_.find(HeadEnd);
    if (end == std::string::npos && head_.size() <= LongestHead) return;
    // Without an empty line, end is npos and so larger than the limit, which refuses the request
    // too.
    auto request = end <= LongestHead ? WebRequest::Read(std::string_view(head_).substr(0, end)) : std::nullopt;
    if (!request) {
        state_ = State::Over;
        return;
    }
    request_ = std::move(*request);
    missing_ = request_.length;
    // A body that is too long is still read, but dropped, so that the request becomes Whole and
    // gets an answer. Its deadline isn't extended.
    isKept_ = missing_ <= allowance(request_);
    if (isKept_) Allow(missing_);
    // These bytes came along with the head. Even when there is no body they go to TakeBody, which
    // is what makes the request Whole.
    const std::string rest = std::move(head_).substr(end + HeadEnd.size());
    head_.clear();
    TakeBody(rest);
}

// What comes behind it is nobody's business.
void WebConnection::TakeBody(std::string_view bytes) {
    bytes = bytes.substr(0, missing_);
    if (isKept_) request_.body += bytes;
    missing_ -= bytes.size();
    if (missing_ == 0) state_ = State::Whole;
}

void WebConnection::Answer(WebAnswer answer) {
    answer_ = std::move(answer);
    request_.body = std::string();
    Allow(answer_.body.size());
    state_ = State::Writing;
}

void WebConnection::Write() {
    const std::string_view left = std::string_view(answer_.body).substr(written_);
    const ssize_t count = HasClientLeft() ? 0 : send(socket_, left.data(), left.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (count < 0 && MayTryAgain()) return;
    written_ += static_cast<size_t>(std::max<ssize_t>(count, 0));
    if (count > 0 && written_ < answer_.body.size()) return;
    state_ = State::Over;
    Settle(count > 0);
}

// The system would take an answer for him all the same.
bool WebConnection::HasClientLeft() const {
    pollfd file{socket_, POLLRDHUP, 0};
    return poll(&file, 1, 0) > 0;
}

void WebConnection::Settle(bool isDelivered) {
    // Emptied before the call, so it can't be told twice.
    if (const auto settle = std::exchange(answer_.settle, nullptr)) settle(isDelivered);
}
