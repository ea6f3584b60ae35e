#include <gtest/gtest.h>
#include <netinet/tcp.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <fstream>
#include <map>
#include <set>
#include <thread>

#include "engine/core/ScratchFolder.h"
#include "game/online/core/BackendClient.h"
#include "game/online/core/OnlineSettings.h"
#include "game/online/core/WebTransport.h"
#include "tests/online/ServiceProcess.h"
#include "tools/service/Database.h"

namespace {

constexpr const char* VictimsEmail = "ada@wickmoor.example";
constexpr const char* VictimsPassword = "open sesame";
constexpr const char *Once = "123456780", *Always = "123456781";

// The service that friends use, and somebody who means it harm.
class IntruderTest : public testing::Test {
  protected:
    void SetUp() override {
        ASSERT_EQ(
            Files::ReplaceWith(folder_.Path() / "codes.txt",
                               fmt::format("== {} once\nrestore_party\n== {} always\nrestore_party", Once, Always)),
            "");
        service_.emplace(Options({"--codes", folder_.Path() / "codes.txt"}), LogFile());
        ASSERT_TRUE(service_->FirstLine().starts_with("http://127.0.0.1:")) << Log();
        client_.emplace(service_->FirstLine());
    }
    void Stop() { service_.reset(); }

    std::vector<std::string> Options(const std::vector<std::string>& more = {}) const {
        std::vector<std::string> options = {"--folder", State()};
        options.insert(options.end(), more.begin(), more.end());
        return options;
    }
    std::filesystem::path State() const { return folder_.Path() / "state"; }
    std::filesystem::path LogFile() const { return folder_.Path() / "log"; }
    std::string Log() const { return Files::Read(LogFile()).value_or(""); }
    ServiceProcess& Service() { return *service_; }
    const WebClient& Client() const { return *client_; }

    int32_t Ask(const char* request, std::string_view password, std::string_view email = VictimsEmail) const {
        return Client().PostAs(email, password, request)["errorCode"].Int(0);
    }
    int32_t LogIn(std::string_view password) const { return Ask("LoginWithEmailAddress", password); }
    std::string Register() const {
        return Client().PostAs(VictimsEmail, VictimsPassword, "RegisterPlayFabUser")["data"]["SessionTicket"].String();
    }
    int32_t Store(const char* key, size_t bytes, std::string_view ticket) const {
        const std::string body = fmt::format(R"({{"Data":{{"{}":"{}"}}}})", key, std::string(bytes, 'a'));
        return Client().Post("UpdateUserData", body, ticket)["code"].Int();
    }
    std::string RequestForStories(std::string_view ticket) const {
        return Client().RequestOf("POST", "/Client/GetUserData", R"({"Keys":["stories"]})",
                                  fmt::format("X-Authorization: {}\r\n", ticket));
    }

  private:
    ScratchFolder folder_;
    std::optional<ServiceProcess> service_;
    std::optional<WebClient> client_;
};

// The word that a letter holds.
std::string WordOf(std::string_view letter) {
    const size_t at = letter.find("Sign in with ");
    return at == std::string::npos ? "" : std::string(letter.substr(at + 13, 14));
}

class ClientTransport final : public WebTransport {
  public:
    explicit ClientTransport(const WebClient& client) : client_(client) {}
    void Post(Request request, Answered answered) override {
        const std::string header =
            request.headers.empty() ? "" : fmt::format("X-Authorization: {}\r\n", request.headers[0].second);
        const size_t voucher = request.url.find("/api/");
        const auto reply =
            voucher == std::string::npos
                ? client_.Send("POST", request.url.substr(request.url.find("/Client/")), request.body, header)
                : client_.Send("PUT", request.url.substr(voucher), request.body);
        answered({reply.status, reply.body});
    }

  private:
    const WebClient& client_;
};

constexpr size_t MB = 1 << 20;

}  // namespace

TEST_F(IntruderTest, NobodyGetsMoreThanTheAnswer) {
    for (const char* range : {"bytes=0-900000000", "bytes=900-", "bytes=-900000000", "bytes=0-1,5-9"}) {
        const auto reply = Client().Send("PUT", "/api/Function_Redeem", fmt::format(R"({{"voucherCode":"{}"}})", Once),
                                         fmt::format("Range: {}\r\n", range));
        EXPECT_GE(reply.status, 400) << range;
        EXPECT_LT(reply.body.size(), 100u) << range;
    }
    EXPECT_EQ(Client().Redeem(Once), 1);
}

TEST_F(IntruderTest, AForgottenPasswordIsReplacedByItsOwnerOnly) {
    const std::string session = Register();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Ask("SendAccountRecoveryEmail", ""), 0);
    const std::string letters = Files::Read(State() / "outbox.txt").value_or("");
    EXPECT_EQ(std::ranges::count(letters, '\n'), 1) << "one letter is enough for a while";
    EXPECT_TRUE(letters.starts_with("20")) << "it has its time";
    // The clock was a year ahead when it was written.
    Database(State() / "accounts.db").Run("UPDATE words SET time = time + 31536000");
    EXPECT_EQ(Ask("SendAccountRecoveryEmail", ""), 0);
    EXPECT_EQ(std::ranges::count(Files::Read(State() / "outbox.txt").value_or(""), '\n'), 2);
    const std::string word = WordOf(letters);
    EXPECT_EQ(Ask("RegisterPlayFabUser", "bodo's own", "bodo@wickmoor.example"), 0);
    EXPECT_EQ(Ask("LoginWithEmailAddress", word, "bodo@wickmoor.example"), 1142);
    EXPECT_EQ(LogIn(word), 0);
    EXPECT_EQ(LogIn(word), 1142) << "it works once";
    EXPECT_EQ(LogIn(VictimsPassword), 0) << "whoever remembers it is not locked out";

    // Whoever runs the service can help too, while it runs.
    ServiceProcess helper(Options({"--new-password", VictimsEmail}), LogFile());
    EXPECT_EQ(helper.WaitForEnd(), 0);
    EXPECT_EQ(LogIn(WordOf(helper.FirstLine()) + " open barley"), 0);
    EXPECT_EQ(LogIn("open barley"), 0);
    EXPECT_EQ(LogIn(VictimsPassword), 1142);
    EXPECT_EQ(Client().Post("GetAccountInfo", "{}", session)["code"].Int(), 401) << "old sessions have ended";
    EXPECT_EQ(ServiceProcess(Options({"--new-password", "nobody@wickmoor.example"}), LogFile()).WaitForEnd(), 1);
}

TEST_F(IntruderTest, OnlyTheAgreedAnswerCountsAsStored) {
    WebTransport::current = std::make_unique<ClientTransport>(Client());
    OnlineSettings::Read(Service().FirstLine());
    const auto ask = [](const char* request) {
        bool isDone = false;
        BackendClient::Call(request, R"({"Data":{"story":"once upon a time"}})",
                            [&](const BackendAnswer& answer) { isDone = !answer.error; });
        return isDone;
    };
    BackendClient::Login(
        "RegisterPlayFabUser",
        fmt::format(R"({{"TitleId":"t","Email":"{}","Password":"{}"}})", VictimsEmail, VictimsPassword), [](auto&) {});
    EXPECT_TRUE(ask("UpdateUserData"));
    // The same service answers there with status 200 and an object of another kind.
    EXPECT_FALSE(ask("../api/Function_Redeem"));
    BackendClient::ForgetSession();
    WebTransport::current.reset();
}

TEST_F(IntruderTest, WhoeverSaysNothingKeepsNobodyWaiting) {
    Register();
    std::vector<int> silent(200);
    for (int& client : silent) client = Client().Connect();
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(LogIn(VictimsPassword), 0);
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(10));
    for (const int client : silent) close(client);
}

TEST_F(IntruderTest, NothingIsReadForThoseWhoHaveLeft) {
    const std::string ticket = Register();
    ASSERT_EQ(Store("stories", 8 * MB, ticket), 200);
    const std::string request = RequestForStories(ticket);
    const int64_t before = Service().Count("io", "rchar:");
    for (int i = 0; i < 20; ++i) {
        const int client = Client().Connect();
        const int yes = 1;
        setsockopt(client, IPPROTO_TCP, TCP_CORK, &yes, sizeof yes);  // what he asks and his farewell arrive together
        send(client, request.data(), request.size(), MSG_NOSIGNAL);
        close(client);
    }
    EXPECT_EQ(LogIn(VictimsPassword), 0);
    EXPECT_LT(Service().Count("io", "rchar:") - before, 8 * MB);
}

TEST_F(IntruderTest, WhoeverAsksForMuchKeepsNobodyWaiting) {
    const std::string ticket = Register();
    ASSERT_EQ(Store("stories", 8 * MB, ticket), 200);
    const std::string request = RequestForStories(ticket);
    const int64_t before = Service().Count("io", "rchar:");
    std::vector<int> greedy(30);
    for (int& client : greedy) {
        client = Client().Connect();
        send(client, request.data(), request.size(), MSG_NOSIGNAL);
    }
    EXPECT_EQ(Client().Redeem(Always), 1);
    EXPECT_LT(Service().Count("io", "rchar:") - before, 100 * MB) << "most of them still wait";
    for (const int client : greedy) close(client);
}

TEST_F(IntruderTest, StrangersCannotFillTheMemory) {
    const int64_t before = Service().Count("status", "VmHWM:");
    const std::string lines[] = {std::string(MB, 'a'), "a: b\r\n"};
    for (const std::string& line : lines) {
        std::string much;
        while (much.size() < MB) much += line;
        const int client = Client().Connect();
        send(client, "PUT / HTTP/1.1\r\n", 16, MSG_NOSIGNAL);
        size_t sent = 0;
        while (sent < 100 * MB && send(client, much.data(), much.size(), MSG_NOSIGNAL) > 0) sent += much.size();
        EXPECT_LT(sent, 50 * MB);
        close(client);
    }
    // Large bodies whose last letter never comes.
    const std::string request =
        Client().RequestOf("POST", "/Client/UpdateUserData", std::string(9 * MB, 'a'), "X-Authorization: guess\r\n");
    std::vector<int> clients(10);
    for (int& client : clients) {
        client = Client().Connect();
        for (size_t sent = 0; sent < request.size() - 1;) {
            const ssize_t count = send(client, request.data() + sent, request.size() - 1 - sent, MSG_NOSIGNAL);
            if (count <= 0) break;
            sent += static_cast<size_t>(count);
        }
    }
    EXPECT_LT(Service().Count("status", "VmHWM:") - before, 50 << 10);
    for (const int client : clients) close(client);
    EXPECT_EQ(Client().Redeem(Always), 1);
}

TEST_F(IntruderTest, GuessingTakesLongAndLeavesATrace) {
    Register();
    std::map<int32_t, int> passwords, codes;
    for (int i = 0; i < 30; ++i) ++passwords[LogIn(fmt::format("guess {}", i))];
    EXPECT_GE(passwords[1142], 5);
    EXPECT_GE(passwords[1199], 15);
    // A code that works doesn't make up for the others.
    for (int i = 0; i < 60; ++i) ++codes[Client().Redeem(i % 4 == 3 ? Always : std::to_string(200'000'000 + i))];
    EXPECT_GE(codes[5], 5);
    EXPECT_GE(codes[3], 30);

    const std::string log = Log();
    EXPECT_EQ(std::ranges::count(log, '\n'), passwords[1142] + codes[5]) << log;
    EXPECT_EQ(log.find("guess"), std::string::npos);
    EXPECT_EQ(log.find("200000"), std::string::npos);
    // Its owner gets in all the same.
    EXPECT_EQ(Ask("SendAccountRecoveryEmail", ""), 0);
    EXPECT_EQ(LogIn(WordOf(Files::Read(State() / "outbox.txt").value_or(""))), 0);
}

TEST_F(IntruderTest, ManyCanRegisterAtOnceAndTryAgain) {
    const auto registerAll = [this] {
        std::atomic<int> failures = 0;
        std::vector<std::thread> friends;
        for (int i = 0; i < 12; ++i) {
            friends.emplace_back([&, i] {
                // Each of them taps twice.
                const std::string email = fmt::format("friend{}@wickmoor.example", i / 2);
                failures += Ask("RegisterPlayFabUser", VictimsPassword, email) != 0;
            });
        }
        for (std::thread& one : friends) one.join();
        return failures.load();
    };
    EXPECT_EQ(registerAll(), 0);
    EXPECT_EQ(registerAll(), 0);
    EXPECT_EQ(Ask("RegisterPlayFabUser", "another one", "friend2@wickmoor.example"), 1006);
}

TEST_F(IntruderTest, AnAccountHasItsLimitAndOnlyWhatIsAskedForIsRead) {
    const std::string ticket = Register();
    EXPECT_EQ(Store("stories", 8 * MB, ticket), 200) << "the largest copy fits";
    EXPECT_EQ(Store("stories", 8 * MB, ticket), 200) << "and so does the next one in its place";
    Store("more", 8 * MB - 1000, ticket);
    EXPECT_EQ(Store("too much", 8 * MB, ticket), 400);
    EXPECT_LT(std::filesystem::file_size(State() / "accounts.db"), 40 * MB);

    const int64_t before = Service().Count("io", "rchar:");
    EXPECT_EQ(Client().Post("GetUserData", R"({"Keys":["missing"]})", ticket)["data"]["Data"].Size(), 0u);
    EXPECT_LT(Service().Count("io", "rchar:") - before, 1 << 20);
}

TEST_F(IntruderTest, AFullDiskGivesNothingAway) {
    Service().FillDisk(true);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Client().Redeem(Once), -1);
    EXPECT_EQ(Client().Redeem(Always), 1);
    Service().FillDisk(false);
    EXPECT_EQ(Client().Redeem(Once), 1);
    EXPECT_EQ(Client().Redeem(Once), 4);
}

TEST_F(IntruderTest, ASecondServiceAndADamagedFileSaySo) {
    ServiceProcess second(Options(), LogFile());
    EXPECT_EQ(second.FirstLine(), "");
    EXPECT_EQ(second.WaitForEnd(), 1);
    EXPECT_NE(Log().find("already"), std::string::npos);
    EXPECT_EQ(Store("stories", MB, Register()), 200) << "the first one goes on";

    // Half of the file is lost.
    Stop();
    const auto file = State() / "accounts.db";
    const auto size = static_cast<std::streamoff>(std::filesystem::file_size(file));
    {
        std::fstream bytes(file, std::ios::binary | std::ios::in | std::ios::out);
        bytes.seekp(size / 2);
        bytes << std::string(static_cast<size_t>(size - size / 2), '\xff');
    }
    const size_t known = Log().size();
    EXPECT_EQ(ServiceProcess(Options(), LogFile()).WaitForEnd(), 1);
    const std::string complaint = Log().substr(known);
    EXPECT_NE(complaint.find("damaged"), std::string::npos) << complaint;
    EXPECT_EQ(std::ranges::count(complaint, '\n'), 1) << complaint;
}
