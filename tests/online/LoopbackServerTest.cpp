#include <fmt/format.h>
#include <gtest/gtest.h>
#include <httplib.h>

#include "engine/core/Files.h"
#include "engine/core/ScratchFolder.h"
#include "tools/service/LoopbackServer.h"

namespace {

class LoopbackServerTest : public testing::Test {
  protected:
    void Restart(double delay = 0) {
        server.emplace(LoopbackServer::Setup{
            .folder = folder.Path(), .codes = "== 123456789 once\nrestore_party", .delay = delay, .patience = 0.2});
    }
    int Connect() const {
        const int port = std::stoi(server->Address().substr(server->Address().rfind(':') + 1));
        const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        const int client = socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        return client;
    }
    void SetUp() override { Restart(); }

    Json Post(const std::string& request, const std::string& body, const httplib::Headers& headers = {}) {
        const auto result =
            httplib::Client(server->Address()).Post("/Client/" + request, headers, body, "application/json");
        return result->body.empty() ? Json() : Json::Parse(result->body, request);
    }
    Json Send(const std::string& request, const std::string& email, const std::string& password) {
        return Post(request, fmt::format(R"({{"TitleId":"t","Email":"{}","Password":"{}"}})", email, password));
    }
    int32_t Redeem(const httplib::Headers& headers = {}) {
        const auto result =
            httplib::Client(server->Address())
                .Put("/api/Function_Redeem", headers, R"({"voucherCode":"123456789"})", "application/json");
        return result && result->status == 200 ? Json::Parse(result->body, "reply")["result"].Int() : -1;
    }

    ScratchFolder folder;
    std::optional<LoopbackServer> server;
};

}  // namespace

TEST_F(LoopbackServerTest, AccountsOutliveARestartAndSessionsDoNot) {
    const std::string ticket =
        Send("RegisterPlayFabUser", "o'ada@a.example", "open sesame")["data"]["SessionTicket"].String();
    EXPECT_EQ(Post("GetAccountInfo", "{}", {{"X-Authorization", ticket}})["code"].Int(), 200);
    EXPECT_EQ(Post("GetUserData", "{}")["code"].Int(), 401);
    EXPECT_EQ(Send("LoginWithGameCenter", "", "")["error"].Text(), "GameCenterAuthenticationFailed");
    Restart();
    EXPECT_EQ(Post("GetAccountInfo", "{}", {{"X-Authorization", ticket}})["code"].Int(), 401);

    const struct {
        const char *request, *email, *password;
        int32_t errorCode;
    } cases[] = {{"LoginWithEmailAddress", "O'Ada@a.example", "open sesame", 0},
                 {"LoginWithEmailAddress", "o'ada@a.example", "open barley", 1142},
                 {"LoginWithEmailAddress", "bodo@a.example", "open sesame", 1001},
                 {"RegisterPlayFabUser", "", "open sesame", 1000},
                 {"RegisterPlayFabUser", "bodo@example", "open sesame", 1005},
                 {"RegisterPlayFabUser", "o'ada@a.example", "open sesame", 1006},
                 {"RegisterPlayFabUser", "bodo@a.example", "short", 1008},
                 {"SendAccountRecoveryEmail", "o'ada@a.example", "", 0}};
    for (const auto& each : cases)
        EXPECT_EQ(Send(each.request, each.email, each.password)["errorCode"].Int(), each.errorCode) << each.email;

    for (const auto& file : std::filesystem::directory_iterator(folder.Path())) {
        EXPECT_EQ(Files::Read(file.path())->find("sesame"), std::string::npos) << file;
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file;
    }
}

TEST_F(LoopbackServerTest, WebPagesAreRefusedAndAUsedCodeStaysUsed) {
    EXPECT_EQ(Redeem({{"Origin", "https://page.example"}}), -1);
    EXPECT_EQ(Redeem({{"Host", "page.example"}}), -1);
    EXPECT_EQ(Redeem(), 1);
    Restart();
    EXPECT_EQ(Redeem(), 4);
}

TEST_F(LoopbackServerTest, ARequestHasFewKeysAndIsWrittenAsAWhole) {
    const httplib::Headers session = {
        {"X-Authorization",
         Send("RegisterPlayFabUser", "ada@a.example", "open sesame")["data"]["SessionTicket"].String()}};
    std::string few = R"("0":"a")";
    for (int key = 1; key < 10; ++key) few += fmt::format(R"(,"{}":"a")", key);
    EXPECT_EQ(Post("UpdateUserData", fmt::format(R"({{"Data":{{{},"10":"a"}}}})", few), session)["code"].Int(), 400);
    EXPECT_EQ(Post("GetUserData", "{}", session)["data"]["Data"].Size(), 0u);
    EXPECT_EQ(Post("UpdateUserData", fmt::format(R"({{"Data":{{{}}}}})", few), session)["code"].Int(), 200);
    EXPECT_EQ(Post("GetUserData", "{}", session)["data"]["Data"].Size(), 10u);

    Database database(folder.Path() / "other.db");
    database.Run("CREATE TABLE words (word TEXT)");
    const auto failHalfWay = [&] {
        database.Run("INSERT INTO words VALUES ('sesame')");
        database.Run("open");
    };
    EXPECT_THROW(database.RunAsOne(failHalfWay), std::runtime_error);
    EXPECT_TRUE(database.Run("SELECT word FROM words").empty());
}

TEST_F(LoopbackServerTest, ACodeWhoseSenderHasLeftIsNotUsedUp) {
    Restart(0.1);
    const int sender = Connect();
    const std::string body = R"({"voucherCode":"123456789"})";
    const std::string request =
        fmt::format("PUT /api/Function_Redeem HTTP/1.1\r\nHost: {}\r\nContent-Length: {}\r\n\r\n{}",
                    server->Address().substr(7), body.size(), body);
    ASSERT_EQ(send(sender, request.data(), request.size(), 0), std::ssize(request));
    close(sender);
    EXPECT_EQ(Redeem(), 1);
    EXPECT_EQ(Redeem(), 4);
}

TEST_F(LoopbackServerTest, SlowSendersAreGivenUp) {
    std::vector<int> senders(40);
    for (int& sender : senders) sender = Connect();
    // Each sends a letter now and then, until it is cut off.
    while (!senders.empty()) {
        std::erase_if(senders, [](int sender) {
            if (send(sender, "P", 1, MSG_NOSIGNAL) == 1) return false;
            close(sender);
            return true;
        });
        usleep(10'000);
    }
    EXPECT_EQ(Redeem(), 1);
}
