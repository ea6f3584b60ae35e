/*
 * Serves one accepted socket through a stream that has a fixed amount of waiting time for the
 * whole connection. The library reads the request and writes the answer by way of that stream, and
 * every wait comes off the same budget. Once it is spent, a read or write that isn't possible at
 * once fails. The socket belongs to the stream, which closes it when the call ends.
 */
#include "tools/service/PatientServer.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <string>
#include <string_view>

namespace {

using Clock = std::chrono::steady_clock;
using Seconds = PatientServer::Seconds;

// One client's connection. It fails once all waits for him, in either direction, have taken too long.
class Connection final : public httplib::Stream {
  public:
    Connection(socket_t socket, Seconds patience) : socket_(socket), patience_(patience) {}
    ~Connection() override {
        shutdown(socket_, SHUT_RDWR);
        close(socket_);
    }

    // Bytes in the buffer have left the system already, so poll wouldn't report them and the wait
    // could be in vain.
    bool is_readable() const override { return !unread_.empty() || WaitFor(POLLIN); }
    bool is_writable() const { return WaitFor(POLLOUT); }
    // What newer versions of the library call them.
    bool wait_readable() const { return is_readable(); }
    bool wait_writable() const { return is_writable(); }
    time_t duration() const { return 0; }

    // Fetches up to 16384 bytes at once and hands them out piece by piece, so that small reads
    // cost no system call while some are left. 0 means that the client has closed his side, -1 a
    // failure or no patience left.
    ssize_t read(char* bytes, size_t size) override {
        if (unread_.empty()) {
            const ssize_t count = WaitFor(POLLIN) ? recv(socket_, buffer_.data(), buffer_.size(), MSG_DONTWAIT) : -1;
            if (count <= 0) return count;
            unread_ = {buffer_.data(), static_cast<size_t>(count)};
        }
        const size_t count = unread_.copy(bytes, size);
        unread_.remove_prefix(count);
        return static_cast<ssize_t>(count);
    }
    ssize_t write(const char* bytes, size_t size) override {
        if (!WaitFor(POLLOUT) || HasClientLeft()) return -1;
        return send(socket_, bytes, size, MSG_DONTWAIT | MSG_NOSIGNAL);
    }

    socket_t socket() const override { return socket_; }
    void get_remote_ip_and_port(std::string&, int&) const override {}  // always this machine
    void get_local_ip_and_port(std::string&, int&) const override {}

  private:
    // The system would take an answer for him all the same.
    bool HasClientLeft() const {
        pollfd file{socket_, POLLRDHUP, 0};
        return poll(&file, 1, 0) > 0;
    }
    bool WaitFor(short event) const {
        const auto begin = Clock::now();
        const double left = std::max(patience_.count(), 0.0);
        pollfd file{socket_, event, 0};
        // Rounded up, so 0.4 ms left still waits 1 ms rather than none. With nothing left, poll
        // just looks: what is ready already still counts.
        const bool isReady = poll(&file, 1, static_cast<int>(std::ceil(left * 1000))) > 0;
        patience_ -= Clock::now() - begin;
        return isReady;
    }

    socket_t socket_;
    std::array<char, 1 << 14> buffer_;
    std::string_view unread_;
    mutable Seconds patience_;  // what is left of it
};

}  // namespace

bool PatientServer::process_and_close_socket(socket_t socket) {
    Connection connection(socket, patience_);
    bool isClosed = false;
    // Each version of the library wants to know more.
    const auto process = [&](auto& stream) {
        const std::string here = "127.0.0.1";
        // The generic lambda is needed to drop the branch that doesn't fit: outside a template
        // both calls would have to compile.
        if constexpr (requires { this->process_request(stream, true, isClosed, nullptr); })
            return this->process_request(stream, true, isClosed, nullptr);
        else
            return this->process_request(stream, here, 0, here, 0, true, isClosed, nullptr);
    };
    return process(connection);
}
