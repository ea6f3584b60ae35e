#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/core/Files.h"
#include "engine/core/ScratchFolder.h"
#include "tests/online/WebClient.h"
#include "tools/service/LoopbackServer.h"

namespace {

class LoopbackServerTest : public testing::Test {
  protected:
    void Restart(double delay = 0) {
        server.emplace(LoopbackServer::Setup{
            .folder = folder.Path(), .codes = "== 123456789 once\nrestore_party", .delay = delay, .patience = 0.2});
    }
    void SetUp() override { Restart(); }

    WebClient Client() const { return WebClient(server->Address()); }
    Json Send(const std::string& request, const std::string& email, const std::string& password) {
        return Client().PostAs(email, password, request);
    }
    int32_t Redeem(const char* headers = "") { return Client().Redeem("123456789", headers); }

    ScratchFolder folder;
    std::optional<LoopbackServer> server;
};

}  // namespace

TEST_F(LoopbackServerTest, AccountsOutliveARestartAndSessionsDoNot) {
    const std::string ticket =
        Send("RegisterPlayFabUser", "o'ada@a.example", "open sesame")["data"]["SessionTicket"].String();
    EXPECT_EQ(Client().Post("GetAccountInfo", "{}", ticket)["code"].Int(), 200);
    EXPECT_EQ(Client().Post("GetUserData", "{}")["code"].Int(), 401);
    EXPECT_EQ(Send("LoginWithGameCenter", "", "")["error"].Text(), "GameCenterAuthenticationFailed");
    Restart();
    EXPECT_EQ(Client().Post("GetAccountInfo", "{}", ticket)["code"].Int(), 401);

    const struct {
        const char *request, *email, *password;
        int32_t errorCode;
    } cases[] = {{"LoginWithEmailAddress", "O'Ada@a.example", "open sesame", 0},
                 {"LoginWithEmailAddress", "o'ada@a.example", "open barley", 1142},
                 {"LoginWithEmailAddress", "bodo@a.example", "open sesame", 1001},
                 {"RegisterPlayFabUser", "", "open sesame", 1000},
                 {"RegisterPlayFabUser", "bodo@example", "open sesame", 1005},
                 {"RegisterPlayFabUser", "o'ada@a.example", "open barley", 1006},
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
    EXPECT_EQ(Redeem("Origin: https://page.example\r\n"), -1);
    EXPECT_EQ(Redeem("Host: page.example\r\n"), -1);
    EXPECT_EQ(Redeem(), 1);
    Restart();
    EXPECT_EQ(Redeem(), 4);
}

TEST_F(LoopbackServerTest, ARequestHasFewKeysAndIsWrittenAsAWhole) {
    const std::string session =
        Send("RegisterPlayFabUser", "ada@a.example", "open sesame")["data"]["SessionTicket"].String();
    std::string few = R"("0":"a")";
    for (int key = 1; key < 10; ++key) few += fmt::format(R"(,"{}":"a")", key);
    EXPECT_EQ(Client().Post("UpdateUserData", fmt::format(R"({{"Data":{{{},"10":"a"}}}})", few), session)["code"].Int(),
              400);
    EXPECT_EQ(Client().Post("GetUserData", "{}", session)["data"]["Data"].Size(), 0u);
    EXPECT_EQ(Client().Post("UpdateUserData", fmt::format(R"({{"Data":{{{}}}}})", few), session)["code"].Int(), 200);
    EXPECT_EQ(Client().Post("GetUserData", "{}", session)["data"]["Data"].Size(), 10u);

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
    const int sender = Client().Connect();
    const std::string request = Client().RequestOf("PUT", "/api/Function_Redeem", R"({"voucherCode":"123456789"})");
    ASSERT_EQ(send(sender, request.data(), request.size(), 0), std::ssize(request));
    close(sender);
    EXPECT_EQ(Redeem(), 1);
    EXPECT_EQ(Redeem(), 4);
}

TEST(WebRequestTest, WhatCouldBeReadInTwoWaysIsNotRead) {
    const auto request = WebRequest::Read("PUT /here HTTP/1.1\r\nContent-LENGTH:  12 \r\nEmpty:");
    ASSERT_TRUE(request);
    EXPECT_EQ(request->path, "/here");
    EXPECT_EQ(request->length, 12u);
    EXPECT_TRUE(request->Has("empty"));
    for (const char* head : {"", "PUT", "PUT /a b HTTP/1.1", "PUT /\x01 HTTP/1.1", "PUT / FTP/1.1"})
        EXPECT_FALSE(WebRequest::Read(head)) << head;
    for (const char* header :
         {"", "a", ": b", "a b: c", " folded: b", "a: b\nc: d", "a: 1\r\nA: 2", "Content-Length: -1",
          "Content-Length: +1", "Content-Length:", "Content-Length: 99999999999"})
        EXPECT_FALSE(WebRequest::Read(std::string("PUT / HTTP/1.1\r\n") + header)) << header;
}

TEST_F(LoopbackServerTest, SlowSendersAreGivenUp) {
    std::vector<int> senders(40);
    for (int& sender : senders) sender = Client().Connect();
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
