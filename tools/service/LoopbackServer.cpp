#include "tools/service/LoopbackServer.h"

#include "engine/core/Log.h"
#include "tools/service/PatientServer.h"

namespace {

constexpr const char* Loopback = "127.0.0.1";
constexpr const char* JsonType = "application/json";
constexpr size_t LargestRequest = 9 << 20;
constexpr size_t CountOfThreads = 16;
constexpr std::chrono::minutes LongestSilence(2);
constexpr int Forbidden = 403, ServerError = 500;

const std::filesystem::path& Made(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    return folder;
}

}  // namespace

LoopbackServer::LoopbackServer(Setup setup)
    : setup_(std::move(setup)),
      accounts_(Made(setup_.folder), setup_.largestValue),
      vouchers_(setup_.folder, setup_.codes),
      server_(std::make_unique<PatientServer>(PatientServer::Seconds(setup_.patience))) {
    server_->new_task_queue = [] { return new httplib::ThreadPool(CountOfThreads); };
    server_->set_payload_max_length(LargestRequest);
    // The library's own options would let a second program share the port.
    server_->set_socket_options([](int socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    AddRoutes();
    if (setup_.port == 0) {
        setup_.port = server_->bind_to_any_port(Loopback);
    } else if (!server_->bind_to_port(Loopback, setup_.port)) {
        setup_.port = -1;
    }
    if (setup_.port < 0) throw std::runtime_error("The port is not free");
    thread_ = std::thread([this] { server_->listen_after_bind(); });
    while (!server_->is_running()) std::this_thread::yield();
}

LoopbackServer::~LoopbackServer() {
    {
        const std::lock_guard lock(mutex_);
        isStopping_ = true;
    }
    stopping_.notify_all();
    server_->stop();
    thread_.join();
}

std::string LoopbackServer::Address() const {
    return fmt::format("http://{}:{}", Loopback, setup_.port);
}

void LoopbackServer::AddRoutes() {
    using httplib::Request, httplib::Response;
    using Handling = httplib::Server::HandlerResponse;
    server_->set_pre_routing_handler([this](const Request& request, Response& response) {
        if (IsFromThisMachine(request)) return Handling::Unhandled;
        response.status = Forbidden;
        return Handling::Handled;
    });
    server_->set_exception_handler([](const Request& request, Response& response, std::exception_ptr failure) {
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& exception) {
            Log::Error("[Service] {} failed: {}", request.path, exception.what());
        }
        response.status = ServerError;
    });
    server_->Post(R"(/Client/(\w{1,64}))", [this](const Request& request, Response& response) {
        if (!Behave(response)) return;
        const std::lock_guard lock(mutex_);
        const std::string ticket =
            setup_.answers == Answers::Expired ? "" : request.get_header_value("X-Authorization");
        const auto reply = accounts_.Answer(request.matches[1].str(), ticket, request.body);
        response.status = reply.status;
        response.set_content(reply.body, JsonType);
    });
    server_->Put("/api/Function_Redeem", [this](const Request& request, Response& response) {
        if (Behave(response)) RedeemVoucher(request.body, response);
    });
}

// The library tells at the response's end whether all of it was written.
void LoopbackServer::RedeemVoucher(const std::string& body, httplib::Response& response) {
    const auto turn = std::make_shared<std::unique_lock<std::mutex>>(counter_);
    const auto reply = std::make_shared<const VoucherService::Reply>(vouchers_.Redeem(body));
    if (reply->code.empty()) return response.set_content(reply->text, JsonType);
    const auto isWritten = std::make_shared<bool>(false);
    const auto write = [reply, isWritten](size_t offset, size_t length, httplib::DataSink& sink) {
        return *isWritten = sink.write(reply->text.data() + offset, length);
    };
    const auto settle = [this, turn, reply, isWritten](bool isWhole) {
        if (!isWhole || !*isWritten) return Log::Info("[Service] Nobody waits for {} any more", reply->code);
        try {
            vouchers_.MarkUsed(reply->code);
        } catch (const std::exception& exception) {
            Log::Error("[Service] {} could not be marked as used: {}", reply->code, exception.what());
        }
    };
    response.set_content_provider(reply->text.size(), JsonType, write, settle);
}

// A browser names the page's origin, or the foreign name that was made to point here. The limit of a body's size holds
// only for one that comes whole and unpacked.
bool LoopbackServer::IsFromThisMachine(const httplib::Request& request) const {
    const std::string host = request.get_header_value("Host");
    const std::string port = fmt::format(":{}", setup_.port);
    return (host == Loopback + port || host == "localhost" + port) && !request.has_header("Origin") &&
           request.has_header("Content-Length") && !request.has_header("Content-Encoding") &&
           !request.has_header("Transfer-Encoding");
}

bool LoopbackServer::Behave(httplib::Response& response) {
    const std::chrono::duration<double> delay =
        setup_.answers == Answers::Silent ? LongestSilence : std::chrono::duration<double>(setup_.delay);
    std::unique_lock lock(mutex_);
    stopping_.wait_for(lock, delay, [this] { return isStopping_; });
    if (setup_.answers == Answers::Garbled) response.set_content("[1, 2, 3]", JsonType);
    if (setup_.answers == Answers::Error || setup_.answers == Answers::Silent) response.status = ServerError;
    return setup_.answers == Answers::Proper || setup_.answers == Answers::Expired;
}
