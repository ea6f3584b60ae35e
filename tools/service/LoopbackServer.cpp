/*
 * Answers HTTP requests with the account and voucher services. Answer first tests where a request
 * comes from, then its method and path, then lets Misbehave delay or spoil the reply, and only
 * after that asks a service. The claim on the folder keeps a second server out and carries the
 * port, which FindAddress reads from another process. The destructor wakes the requests that
 * Misbehave still holds.
 */
#include "tools/service/LoopbackServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <thread>

#include "engine/core/Log.h"

namespace {

constexpr std::string_view AccountPath = "/Client/", VoucherPath = "/api/Function_Redeem";
// 9437184 bytes, which leaves 1 MiB around a value of the default largest size, 8 << 20.
constexpr size_t LargestRequest = 9 << 20;
constexpr size_t LargestOfStrangers = 16 << 10;
constexpr std::chrono::minutes LongestSilence(2);
constexpr int Forbidden = 403, NotFound = 404;
constexpr std::chrono::milliseconds PauseOfStart(10);
// 500 pauses of 10 ms: FindAddress gives up after about 5 seconds.
constexpr int LongestStart = 500;  // in pauses

std::string AddressOf(int port) {
    return fmt::format("http://127.0.0.1:{}", port);
}

Files::Path MarkIn(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    return folder / "service.lock";
}

// Before anything in the folder is opened.
const std::filesystem::path& RequireAlone(const FileClaim& claim, const std::filesystem::path& folder) {
    if (!claim.IsElsewhere()) return folder;
    throw std::runtime_error(fmt::format(
        "Another lumoran-service works in {} already: use that one ({}), or give this one a folder of its own",
        folder.string(), AddressOf(claim.Heard())));
}

}  // namespace

// The order of the members in the class matters. claim_ comes before accounts_ and vouchers_, so
// neither is opened in a folder that is taken; server_ comes last, so it is destroyed before the
// members that its callbacks use.
LoopbackServer::LoopbackServer(Setup setup)
    : setup_(std::move(setup)),
      claim_(MarkIn(setup_.folder)),
      accounts_(RequireAlone(claim_, setup_.folder), setup_.largestValue),
      vouchers_(setup_.folder, setup_.codes),
      server_({.port = setup_.port,
               .patience = WebConnection::Seconds(setup_.patience),
               .allowance = [this](const WebRequest& head) { return AllowanceOf(head); },
               .answer = [this](const WebRequest& request) { return Answer(request); },
               .isLarge = [](const WebRequest& request) { return request.path.ends_with("UserData"); }}) {
    server_.Start();
    // Told only once the server has started; until then FindAddress finds a claim without a port
    // and goes on waiting.
    claim_.Tell(server_.Port());
}

LoopbackServer::~LoopbackServer() {
    {
        // Without the mutex, a thread in Misbehave could miss the change between its test and its
        // sleep, and wait out its whole delay.
        const std::lock_guard lock(mutex_);
        isStopping_ = true;
    }
    stopping_.notify_all();
}

std::string LoopbackServer::Address() const {
    return AddressOf(server_.Port());
}

// One that has only begun has no port yet.
std::string LoopbackServer::FindAddress(const std::filesystem::path& folder) {
    for (int pause = 0; pause < LongestStart; ++pause) {
        const FileClaim claim(MarkIn(folder));
        if (!claim.IsElsewhere()) break;
        if (const int32_t port = claim.Heard(); port > 0) return AddressOf(port);
        std::this_thread::sleep_for(PauseOfStart);
    }
    return "";
}

size_t LoopbackServer::AllowanceOf(const WebRequest& head) const {
    return accounts_.HasSession(TicketOf(head)) ? LargestRequest : LargestOfStrangers;
}

WebAnswer LoopbackServer::Answer(const WebRequest& request) {
    if (!IsFromThisMachine(request)) return {Forbidden};
    const bool isForAccounts = request.method == "POST" && request.path.starts_with(AccountPath);
    if (!isForAccounts && (request.method != "PUT" || request.path != VoucherPath)) return {NotFound};
    if (auto answer = Misbehave()) return *std::move(answer);
    if (!isForAccounts) return RedeemVoucher(request.body);
    auto reply = accounts_.Answer(request.path.substr(AccountPath.size()), TicketOf(request), request.body);
    return {reply.status, std::move(reply.body)};
}

// A code is given back when nobody has got what it is good for. The next one at the counter waits for that.
WebAnswer LoopbackServer::RedeemVoucher(const std::string& body) {
    // A semaphore, since the turn may end on another thread than it began on, which a mutex
    // doesn't allow.
    counter_.acquire();
    // Points to nothing: the deleter frees the counter when the last copy is gone, be it on
    // leaving here, also by an exception, or with the `settle` that keeps one.
    const std::shared_ptr<void> turn(nullptr, [this](void*) { counter_.release(); });
    VoucherService::Reply reply = vouchers_.Redeem(body);
    if (reply.code.empty()) return {.body = std::move(reply.text)};
    const auto settle = [this, turn, code = reply.code](bool isDelivered) {
        if (isDelivered) return;
        Log::Info("[Service] Nobody waits for {} any more", code);
        try {
            vouchers_.GiveBack(code);
        } catch (const std::exception& exception) {
            Log::Error("[Service] {} could not be given back: {}", code, exception.what());
        }
    };
    return {.body = std::move(reply.text), .settle = settle};
}

std::string LoopbackServer::TicketOf(const WebRequest& request) const {
    return setup_.answers == Answers::Expired ? "" : std::string(request.Header("x-authorization"));
}

// A browser names the page's origin, or the foreign name that was made to point here. Nobody who means well sends a
// body in pieces or packed, or wants a piece of the answer.
bool LoopbackServer::IsFromThisMachine(const WebRequest& request) const {
    const std::string_view host = request.Header("host");
    const std::string port = fmt::format(":{}", server_.Port());
    if (host != "127.0.0.1" + port && host != "localhost" + port) return false;
    const auto isThere = [&request](const char* name) { return request.Has(name); };
    constexpr const char* Refused[] = {"origin", "range", "content-encoding", "transfer-encoding"};
    return request.Has("content-length") && std::ranges::none_of(Refused, isThere);
}

std::optional<WebAnswer> LoopbackServer::Misbehave() {
    const std::chrono::duration<double> delay =
        setup_.answers == Answers::Silent ? LongestSilence : std::chrono::duration<double>(setup_.delay);
    std::unique_lock lock(mutex_);
    // Lets go of the mutex while waiting, so the delays of several requests run side by side, and
    // ends early when the server stops.
    stopping_.wait_for(lock, delay, [this] { return isStopping_; });
    if (setup_.answers == Answers::Proper || setup_.answers == Answers::Expired) return std::nullopt;
    if (setup_.answers == Answers::Garbled) return WebAnswer{.body = "[1, 2, 3]"};
    // Silent comes here too once its two minutes are over, and gets the same status as Error.
    return WebAnswer{setup_.answers == Answers::Empty ? 200 : WebAnswer::ServerError};
}
