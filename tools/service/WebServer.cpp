/*
 * One thread owns all connections and polls them, together with the listening socket and an
 * eventfd that serves as a bell. A request that is whole goes as a pointer into one of two queues;
 * a worker takes it, computes the answer without the lock, puts it into answered_ and rings. The
 * serving thread then hands it to the connection and writes. A connection in a worker's hands
 * isn't waited for, and for this reason isn't erased either: that keeps the pointer valid. The
 * queues, the answers and the closing flags are shared under mutex_; connections_ is not.
 */
#include "tools/service/WebServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <stdexcept>

#include "engine/core/Log.h"

namespace {

using Clock = WebConnection::Clock;
using State = WebConnection::State;

constexpr size_t CountOfWorkers = 8;
constexpr size_t MostConnections = 500;
constexpr size_t MostBytesHeld = 256 << 20;

}  // namespace

WebServer::WebServer(Setup setup)
    : setup_(std::move(setup)),
      listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)),
      bell_(eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK)) {
    const int yes = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET,
                        .sin_port = htons(static_cast<uint16_t>(setup_.port)),
                        .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(listener_, place, size) != 0 || listen(listener_, SOMAXCONN) != 0 ||
        getsockname(listener_, place, &size) != 0) {
        // The destructor doesn't run when a constructor throws.
        close(listener_);
        close(bell_);
        throw std::runtime_error("The port is not free");
    }
    setup_.port = ntohs(address.sin_port);
}

void WebServer::Start() {
    // Workers 0, 2, 4 and 6 take large requests too, the others leave them.
    for (size_t i = 0; i < CountOfWorkers; ++i) workers_.emplace_back([this, i] { Work(i % 2 == 0); });
    thread_ = std::thread([this] { Serve(); });
}

// The order matters. The workers end first, so their last answers lie ready and nobody uses the
// connections any more. Then the serving thread makes one more round, which takes these answers
// and tries to send each once. Requests still queued get no answer, and what couldn't be sent
// whole is settled as undelivered when the connections go.
WebServer::~WebServer() {
    {
        const std::lock_guard lock(mutex_);
        isClosing_ = true;
    }
    work_.notify_all();
    for (std::thread& worker : workers_) worker.join();
    {
        const std::lock_guard lock(mutex_);
        isClosed_ = true;
    }
    Ring();
    if (thread_.joinable()) thread_.join();
    connections_.clear();
    close(listener_);
    close(bell_);
}

void WebServer::Ring() const {
    eventfd_write(bell_, 1);
}

// --- The thread that serves everybody

void WebServer::Serve() {
    for (bool isClosed = false; !isClosed;) {
        Wait();
        {
            const std::lock_guard lock(mutex_);
            // Read before the answers are taken: whatever was put there before the flag was set is
            // still handed out in this last round.
            isClosed = isClosed_;
        }
        TakeAnswers();
        std::erase_if(connections_, [now = Clock::now()](const auto& connection) {
            return connection->GetState() == State::Over || (connection->IsWaitedFor() && connection->End() <= now);
        });
        MakeRoom();
    }
}

// Until somebody has something to say, or takes too long.
void WebServer::Wait() {
    // The bell is at 0, the listener at 1, connection i at i + 2.
    std::vector<pollfd> files = {{bell_, POLLIN, 0}, {listener_, POLLIN, 0}};
    auto end = Clock::time_point::max();
    for (const auto& connection : connections_) {
        // A negative number is passed over.
        const int socket = connection->IsWaitedFor() ? connection->Socket() : -1;
        files.push_back({socket, static_cast<short>(connection->GetState() == State::Writing ? POLLOUT : POLLIN), 0});
        if (connection->IsWaitedFor()) end = std::min(end, connection->End());
    }
    using Milliseconds = std::chrono::milliseconds;
    // Rounded up, since waking a fraction of a millisecond early would find nobody overdue and
    // poll again with 0.
    const auto left = std::chrono::ceil<Milliseconds>(std::max(end - Clock::now(), Clock::duration::zero()));
    poll(files.data(), files.size(), end == Clock::time_point::max() ? -1 : static_cast<int>(left.count()));

    // Before Accept, which adds or drops connections and would shift them against files.
    for (size_t i = 0; i < connections_.size(); ++i) {
        if (files[i + 2].revents != 0) Step(*connections_[i]);
    }
    eventfd_t rings;
    // Sets the counter back to 0; otherwise poll would return at once from then on.
    if (files[0].revents != 0) eventfd_read(bell_, &rings);
    if (files[1].revents != 0) Accept();
}

void WebServer::Accept() {
    const int socket = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
    if (socket >= 0) {
        connections_.push_back(std::make_unique<WebConnection>(socket, setup_.patience));
    } else if (errno == EMFILE) {
        // The newcomer stays in the listener's queue, and the file this frees lets him in at a
        // later round.
        DropSlowest();
    }
}

void WebServer::Step(WebConnection& connection) {
    if (connection.GetState() == State::Writing) return connection.Write();
    connection.Read(setup_.allowance);
    if (connection.GetState() != State::Whole) return;
    {
        const std::lock_guard lock(mutex_);
        (setup_.isLarge(connection.Request()) ? askedForMuch_ : asked_).push_back(&connection);
    }
    // All, because a single one woken might be a worker that leaves large requests alone.
    work_.notify_all();
}

void WebServer::TakeAnswers() {
    std::vector<std::pair<WebConnection*, WebAnswer>> answered;
    {
        const std::lock_guard lock(mutex_);
        answered.swap(answered_);
    }
    for (auto& [connection, answer] : answered) {
        connection->Answer(std::move(answer));
        connection->Write();
    }
}

void WebServer::MakeRoom() {
    const auto isTooMuch = [this] {
        size_t held = 0;
        for (const auto& connection : connections_) held += connection->Held();
        return connections_.size() > MostConnections || held > MostBytesHeld;
    };
    while (isTooMuch() && DropSlowest()) continue;
}

// Honest clients are never waited for long. False when all of them wait themselves.
bool WebServer::DropSlowest() {
    const auto slowest = std::ranges::min_element(connections_, {}, [](const auto& connection) {
        // Those that aren't waited for sort last; if one of them still comes first, nobody can be
        // dropped.
        return connection->IsWaitedFor() ? connection->Began() : Clock::time_point::max();
    });
    if (slowest == connections_.end() || !(*slowest)->IsWaitedFor()) return false;
    connections_.erase(slowest);
    return true;
}

// --- The others

void WebServer::Work(bool takesLarge) {
    std::unique_lock lock(mutex_);
    while (true) {
        const auto isLargeNext = [this, takesLarge] { return takesLarge && !askedForMuch_.empty(); };
        work_.wait(lock, [&] { return isClosing_ || isLargeNext() || !asked_.empty(); });
        if (isClosing_) return;
        // If no large one is next, the wait has ended because asked_ holds something, so there is
        // a front to take.
        std::deque<WebConnection*>& asked = isLargeNext() ? askedForMuch_ : asked_;
        WebConnection* const connection = asked.front();
        asked.pop_front();
        lock.unlock();
        // Whoever asks for much and leaves would keep the others waiting.
        WebAnswer answer = connection->HasClientLeft() ? WebAnswer() : AnswerOf(connection->Request());
        answer.AddHead();
        lock.lock();
        answered_.emplace_back(connection, std::move(answer));
        Ring();
    }
}

WebAnswer WebServer::AnswerOf(const WebRequest& request) const {
    try {
        return setup_.answer(request);
    } catch (const std::exception& exception) {
        Log::Error("[Service] {} failed: {}", request.path, exception.what());
        return {WebAnswer::ServerError};
    }
}
